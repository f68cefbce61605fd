#pragma once
#include "engine/nodes/Node.h"

class KovArms;
class SolrBaseSoldier;
class Tabs;

// What there is to read of a soldier, under two tabs: his traits, growth and values, or who he is and what he can do.
class SoldierPages : public engine::Node {
public:
    static SoldierPages* create();
    bool init();

    void show(KovArms& soldier);  // on the tab that is open; his skills keep their scroll place

private:
    enum Tab { kBaseInfo, kSkills };

    void fill();
    void onBaseInfoTabClick(const KovArms& soldier);
    void onSkillTabClick();

    Tabs* tabs_ = nullptr;
    engine::Node* pTabContent = nullptr;
    std::string guid_;
    const SolrBaseSoldier* kind_ = nullptr;
};
