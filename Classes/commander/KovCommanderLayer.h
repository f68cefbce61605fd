#pragma once
#include "Classes/framework/screens/KovBaseView.h"

class SplitPanel;

// The commander's view, with a tab for his gear and one for the skills that he always has. A tab's page is built anew
// each time it is chosen.
class KovCommanderLayer : public KovBaseView {
public:
    static KovCommanderLayer* create();
    bool init();

    void willShow() override;

private:
    void onEquipTabClick();
    void onSkillTabClick();
    void showPage(engine::Node* page, float split);

    SplitPanel* panel_ = nullptr;
    engine::Node* page_ = nullptr;
};
