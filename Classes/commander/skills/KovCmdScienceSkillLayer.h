#pragma once
#include "Classes/framework/screens/KovBaseView.h"

class FloatingTexts;
class Grid;
class KovScienceSkill;
class SkillSheet;
class SplitPanel;

// The skills that the commander takes into battle: what the chosen one does, and its next level for dollars and skill
// points. Until his level allows raising them, the view only shows.
class KovCmdScienceSkillLayer : public KovBaseView {
public:
    static KovCmdScienceSkillLayer* create();
    bool init();

    void willShow() override;

private:
    void refresh();
    void initList();
    void setSelectSkill(int position);
    void initRightContent();
    void placeOffer(const KovScienceSkill& skill);
    void onSkillUpClick(int templateId);
    void onUpdateUi(engine::Object* raised);

    SplitPanel* panel_ = nullptr;
    Grid* list_ = nullptr;
    SkillSheet* sheet_ = nullptr;
    FloatingTexts* gains_ = nullptr;
    bool mayRaise_ = false;
    int selected_ = 0;
    int requested_ = -1;  // the template that was to be raised last
};
