#pragma once
#include <vector>

#include "engine/nodes/Node.h"

class SkillButton;
class SkillSheet;

// The skills that the commander has by his forms, and the chosen one shown by himself. There is nothing to raise here.
class KovCommanderSkillLayer : public engine::Node {
public:
    static KovCommanderSkillLayer* create();
    bool init();

private:
    void placeButtons();
    void setSelectIndex(int skillIndex);
    void initRightContent(int skillIndex);

    std::vector<SkillButton*> buttons_;  // tagged with their skills' indexes
    SkillSheet* sheet_ = nullptr;
    int selected_ = -1;  // the index of the chosen skill
};
