#pragma once
#include "Classes/commander/soldiers/ArmySheets.h"
#include "Classes/commander/soldiers/SoldierLists.h"
#include "Classes/framework/screens/KovBaseView.h"

namespace engine {
class TableCell;
class TableView;
}  // namespace engine
class SoldierCard;

// The list of soldiers, two cards in a row: first the kinds that can be recruited now, then the player's own, and below
// a title the kinds that still lack handbooks. While it is covered it only notes that something has changed.
class KovSoldierRecruitLayer : public KovBaseView {
public:
    static KovSoldierRecruitLayer* create();
    bool init();

    void willShow() override;

private:
    void initBG();
    void onTabBtnClick(SoldierTab tab);
    void refresh();

    int titleRow() const;
    int numberOfCellsInTableView() const;
    engine::TableCell* tableCellAtIndex(int row);
    static engine::TableCell* initCell();
    void fillAboveTitle(SoldierCard& card, size_t index);
    void fillWithRecruit(SoldierCard& card, const SolrBaseSoldier& kind, int guideMenu);

    static void onSoldierLayerClick_Has(const std::string& guid);
    void onSoldierLayerClick_Not(const SolrBaseSoldier& kind);
    void onAddSoliderConfirm_Ok(int templateId);
    void onAddSoliderSuccess();
    static void onForbearBtnClick();
    static void onRetiredBtnClick();

    ArmySheets sheets_;
    engine::TableView* pTableView = nullptr;
    SoldierTab tab_ = SoldierTab::all;
    SoldierLists lists_;
    bool isStale_ = false;
    int recruit_ = 0;  // the template that was asked for last
};
