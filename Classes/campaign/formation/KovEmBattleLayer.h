#pragma once
#include "Classes/framework/FormationSetup.h"
#include "Classes/framework/screens/KovBaseView.h"
#include "Classes/ui/widgets/KovMovableSprite.h"

// The last screen before a battle of any kind: the units and skills that will fight it, the ways to their two pickers,
// and the button that begins it. Which formation that is, and what the button does, its opener says.
class KovEmBattleLayer : public KovBaseView {
public:
    static void open(const FormationSetup& setup);
    static KovEmBattleLayer* create(const FormationSetup& setup);
    bool init(const FormationSetup& setup);

    bool isReturnAnimate() override { return nPrevIndex == KovLayerIndex::bfDetail; }

private:
    enum Subject { kSkills, kUnits };
    // What stands on the screen for either subject; a tap on the board or on its hint opens the picker.
    struct Board {
        KovMovableSprite* pAdjustItem = nullptr;
        engine::Node *pNewTitle = nullptr, *chosen = nullptr;
    };

    engine::Node* addBoard(engine::Node* frame, Subject subject, engine::Point at, engine::Size size);
    void addScene(engine::Node* frame);
    bool isDigging() const { return static_cast<bool>(setup_.output); }

    void UpdateCellList();

    void onRectBtnClick(Subject subject);
    void onReturnBtnClick();
    void onActionEnd();
    void ResetSkillNoNew();
    void ResetArmsNoNew();

    FormationSetup setup_;
    Board boards_[2];
    engine::BitmapLabel* pFightLabel = nullptr;
    engine::Label* pKaiCaiSpeedLabel = nullptr;  // only for digging
};
