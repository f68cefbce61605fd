#pragma once
#include <vector>

#include "Classes/battle/BattleType.h"
#include "Classes/framework/screens/KovBasePopupLayer.h"
#include "engine/actions/Action.h"

class KovBattleCell;

// How the battle has ended, what it has brought, and the way back. It has to be made before the report goes out: its
// bars start from what the units had then.
class KovBattleResultLayer : public KovBasePopupLayer {
public:
    static KovBattleResultLayer* create(KovBattleResult result, BattleType type, int stars, bool canPlayAgain,
                                        bool showTips);
    bool init(KovBattleResult result, BattleType type, int stars, bool canPlayAgain, bool showTips);

private:
    void showVictory(int stars, bool showTips);
    void showFailure(KovBattleResult result);
    void addArmsInfo();

    // A victory unfolds: the stars; then the items and the buttons, and beside them the soldiers and their experience.
    // After all that comes the news of a level.
    void dropStar(int index, int stars);
    void showRewards();
    engine::ActionRef showItems();
    void addExp();
    void addVictoryButtons();

    void addButtons(engine::Point confirm, int guideMenu, engine::Point statistics);
    void onOkClickEvent();
    void onStatisticsClick();
    void onOneMoreClick();

    BattleType type_ = BattleType::chapter;
    bool canPlayAgain_ = false;
    bool isLeaving_ = false;  // the doors keep new fingers away, but not one that rests on a button already
    engine::Node* panel_ = nullptr;
    KovBattleCell* commander_ = nullptr;
    std::vector<KovBattleCell*> soldiers_;
};
