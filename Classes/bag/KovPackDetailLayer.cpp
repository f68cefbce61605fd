/*
 * Shows one item's details as a single scrolling table. init gathers the soldiers and the
 * battlefields, flattens them together with the exchange products into rows_, and only then
 * creates the table, whose callbacks turn an index back into a section and a number within it.
 * rows_ is complete before reload asks for it and is not changed afterwards. In a titled section
 * number 0 is the title, and the entries start at number 1.
 */
#include "Classes/bag/KovPackDetailLayer.h"

#include <algorithm>

#include "Classes/bag/KovPackDetailCell.h"
#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/PanelParts.h"

using namespace engine;
using Cell = KovPackDetailCell;

constexpr Size kSize{750, 520}, kView{Cell::kWidth, 430};
constexpr Point kTitleAt{375, 482}, kViewAt{95, 20};

// Indexed by Section, so the order here must follow that enum. The height is that of an entry row,
// since titles have one of their own; the icon row has no title, hence the null.
constexpr struct {
    const char* title;
    size_t columns;
    float height;
} kLooks[] = {{nullptr, 1, Cell::kIconHeight},
              {"Pack_Detail_Soldier", 2, Cell::kPairHeight},
              {"Pack_Detail_Exchange", 2, Cell::kPairHeight},
              {"Pack_Detail_BF", 1, Cell::kFieldHeight},
              {"Pack_Detail_BF", 1, Cell::kInfoHeight}};

// Ascending by quality, then by id, so that soldiers of equal quality still have a fixed order.
static bool PackDetail_SortSoldier(const KovSolrSoldierQuality* a, const KovSolrSoldierQuality* b) {
    return std::pair(a->getnQuality(), a->getnId()) < std::pair(b->getnQuality(), b->getnId());
}

void KovPackDetailLayer::show(int itemId) {
    if (const KovProp* item = KovPropManager::sharedInstance()->getPropById(itemId))
        scenes().pushPopupLayer(make<KovPackDetailLayer>(*item), KovAnimationType::grow);
}

bool KovPackDetailLayer::init(const KovProp& item) {
    item_ = &item;
    // Without an equipment template wearers_ stays empty, and addSection then leaves out the whole
    // section.
    if (const KovEquipTemplate* gear = item.getpEquipTemplate())
        wearers_ = KovProtagonistManager::sharedInstance()->getSoldierByEquipId(gear->getnId());
    std::sort(wearers_.begin(), wearers_.end(), PackDetail_SortSoldier);
    campaign().getBFListByProp(fields_, item.getnId());

    rows_ = {{kIcon, 0}};
    addSection(kWearers, wearers_.size());
    addSection(kProducts, item.vExchangeTargets.size());
    addSection(kFields, fields_.size());
    // The bool counts as 0 or 1 entries. The words stand in for missing fields, so these two
    // sections never appear together and can share a title.
    addSection(kSource, fields_.empty() && !item.getsGainFrom().empty());

    initPanel(KovLayerIndex::packDetail, "Public_V2_ErJiMianBanDi01.png", kSize);
    placeTitle(pPanel, item.getsFullName(), {kTitleAt});
    addCloseButton();
    TableView* const table = TableView::create(scaled(kView));
    const auto rowAt = [this](int index) { return rows_[static_cast<size_t>(index)]; };
    table->setSource({[this] { return static_cast<int>(rows_.size()); },
                      [=](int index) { return tableCellSizeForIndex(rowAt(index)); },
                      [=](TableView& view, int index) { return tableCellAtIndex(view, rowAt(index)); }});
    place(pPanel, table, {kViewAt, {0, 0}});
    table->reload();
    return true;
}

void KovPackDetailLayer::addSection(Section section, size_t entries) {
    if (entries == 0) return;
    const size_t columns = kLooks[section].columns;
    // The entry rows are rounded up, and "<=" adds the title as number 0. Five soldiers in two
    // columns give (5 + 1) / 2 = 3 rows, so the numbers run from 0 to 3.
    for (size_t number = 0; number <= (entries + columns - 1) / columns; ++number) rows_.push_back({section, number});
}

Size KovPackDetailLayer::tableCellSizeForIndex(const Row& row) {
    const bool isTitle = row.section != kIcon && row.number == 0;
    return scaled(Size{Cell::kWidth, isTitle ? Cell::kTitleHeight : kLooks[row.section].height});
}

engine::TableCell* KovPackDetailLayer::tableCellAtIndex(TableView& table, const Row& row) const {
    Cell* cell = static_cast<Cell*>(table.dequeue());
    if (!cell) cell = make<Cell>();
    // A dequeued cell still holds the nodes of the row that it showed before.
    cell->removeAllChildren();

    const auto addPair = [&](const auto& entries, auto add) {
        // Number 1 starts at entry 0 and number 3 at entry 4, so with five entries the last row
        // fills only its left column. The 2 must agree with the columns in kLooks.
        for (size_t column = 0, index = 2 * (row.number - 1); column < 2 && index < entries.size(); ++column, ++index)
            (cell->*add)(*entries[index], static_cast<int>(column));
    };
    if (row.section == kIcon) {
        cell->setIcon(*item_);
    } else if (row.number == 0) {
        cell->setTitle(text(kLooks[row.section].title));
    } else if (row.section == kWearers) {
        addPair(wearers_, &Cell::setSoldier);
    } else if (row.section == kProducts) {
        addPair(item_->vExchangeTargets, &Cell::setExchange);
    } else if (row.section == kFields) {
        cell->setBF(*fields_[row.number - 1], *item_);
    } else {
        cell->setInfo(*item_);
    }
    return cell;
}
