#pragma once
#include <optional>
#include <vector>

#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/framework/screens/KovBaseView.h"
#include "Classes/pvp/ranking/RankingRow.h"

class Grid;
class RankingMenu;

// The rankings: a menu of lists on the left, and on the right the chosen one under the player's own entry. A row opens
// that commander's formation, or the guild's card, where the list has one to show.
class KovRankingListLayer : public KovBaseView {
public:
    using Type = RuvEntity::RankingListType;

    static KovRankingListLayer* create(Type type);  // null, and a word to the player, below the list's level
    static void show(int type);
    bool init(Type type);

    void willShow() override;
    void willHide() override;

private:
    void initBG();
    void initList();
    void askAgain();

    void refreshUI();
    void initSelfInfo();
    void fillRow(RankingRow& row, int index);

    void onRuleClick();
    void onShowTips(int index);
    void onAddTipsLayer();

    HeldSheets sheets_{"Image/RankList/RankList.plist"};
    engine::Node* pBackPanel = nullptr;
    RankingMenu* menu_ = nullptr;
    RankingRow* pSelfPanel = nullptr;
    KovMovableSprite* ruleButton_ = nullptr;
    Grid* pTableView = nullptr;
    engine::Label* pEmptyLabel = nullptr;

    std::optional<Type> nCurType;  // none before the first list has come
    std::vector<RankingEntry> entries_;
    RankingEntry own_;
    bool isCovered_ = true, isStale_ = false;
};
