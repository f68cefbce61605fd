#pragma once
#include <array>

#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/framework/screens/KovBaseView.h"

namespace engine {
class Label;
}
class KovArenaEnemyLayer;
class KovCountDown;

// The arena: the player's defence on the left, and on the right his ranks, three rivals, the fights that he has left
// and the way to records, shop, ranking and rules.
class KovArenaLayer : public KovBaseView {
public:
    static KovArenaLayer* create();
    bool init();

    void willShow() override;
    void willHide() override;

private:
    void addDefence();
    void addRivals();
    void addFightsBar();
    void addButtonBar();

    void onDataUpdate();
    void showFights();
    void onCD();
    void onEnemyUpdate();
    void onNotifyChange();

    static void onRefreshButton();
    static void onBuyButton();
    static void onBuyConfirm();
    static void onResetButton();
    static void onResetConfirm();
    static void onSkillButton();
    static void onArmyButton();
    static void onRecordButton();
    static void onRewardButton();
    static void onRankButton();
    static void onRuleButton();

    HeldSheets sheets_{"i18n/Image/Arena/Arena.plist", "Image/Arena/Arena.plist"};
    engine::Node *panel_ = nullptr, *skills_ = nullptr, *soldiers_ = nullptr, *numbers_ = nullptr;
    engine::Label *prefix_ = nullptr, *times_ = nullptr, *cd_ = nullptr;
    engine::Node *buyButton_ = nullptr, *resetButton_ = nullptr, *recordButton_ = nullptr;
    std::array<KovArenaEnemyLayer*, 3> cards_{};
    engine::Weak<KovCountDown> clock_;  // while a cool-down is shown
};
