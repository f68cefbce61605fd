#pragma once
#include <vector>

#include "Classes/battle/hud/KovScienceskillIcon.h"

// The lower right corner of a battle: the commander's energy, and around it the science skills that he has brought.
// A marker tells whose turn it is while he casts by himself.
class SkillBar : public engine::Node {
public:
    static constexpr engine::Size kSize{580, 150};

    static SkillBar* create();
    bool init();

    const std::vector<engine::Ref<KovScienceskillIcon>>& getvSSkillIcons() const { return vSSkillIcons; }  // by slot

    void showEnergy();
    void UpdateAutoFreeSkillTitle(int slot);
    void hideMarker() { pAtuoRSTitle->setVisible(false); }
    void onSelfCommanderDeadEvent();

private:
    void addEnergyBar(bool isGrey, float percentage);

    std::vector<engine::Ref<KovScienceskillIcon>> vSSkillIcons;
    engine::Ref<engine::ProgressNode> pEnergyProgress;
    engine::Ref<engine::Label> pEnergyLabel;
    engine::Ref<engine::Sprite> pAtuoRSTitle;
};
