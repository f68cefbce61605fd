/*
 * Spends items on soldiers against local copies: init takes the level and experience of those who
 * can still rise into shares_, useItem applies a tap to one share and to remaining_, and
 * onCloseButton hands the whole list to useProp. The soldiers themselves aren't changed here. The
 * grid's cells only display shares and find theirs by index.
 */
#include "Classes/bag/feeding/KovPackUseLayer.h"

#include <algorithm>
#include <tuple>

#include "Classes/bag/ItemPane.h"
#include "Classes/bag/feeding/KovPackUseCellItem.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/lists/Grid.h"

using namespace engine;

constexpr Size kPanel{1020, 565}, kListBox{900, 432};
constexpr float kMiddle = kPanel.width / 2, kHead = 518, kList = 266, kTips = 31;
constexpr float kIconX = 90, kIconSize = 0.6f, kCountX = 130;
constexpr Grid::Layout kGrid{{870, 420}, 2, {440, 155}, {0, 4}};

KovPackUseLayer* KovPackUseLayer::createWithProp(const KovProp& item) { return make<KovPackUseLayer>(item); }

// The best soldiers first.
static bool PackUse_Sort(const KovPackUseData& a, const KovPackUseData& b) {
    // Tuples compare from left to right, so quality 5 at level 10 comes before quality 4 at level
    // 60.
    const auto rank = [](const KovArms& soldier) {
        return std::tuple(soldier.getnQuality(), soldier.getnLevel(), soldier.getnStar(), soldier.getnFight(),
                          soldier.getnTemplateId());
    };
    return rank(*a.getpArms()) > rank(*b.getpArms());
}

static std::vector<KovPackUseData> soldiersBelowLastLevel() {
    const KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    std::vector<KovPackUseData> shares;
    for (KovArms* const soldier : player.GetArms()) {
        if (soldier->getnLevel() >= player.getSoliderMaxLevel()) continue;
        KovPackUseData& share = shares.emplace_back();
        share.setpArms(soldier);
        share.setnLevel(soldier->getnLevel());
        share.setnExp(soldier->getnExp());
    }
    // Soldiers of equal rank keep the order of GetArms.
    std::stable_sort(shares.begin(), shares.end(), PackUse_Sort);
    return shares;
}

bool KovPackUseLayer::init(const KovProp& item) {
    item_ = &item;
    remaining_ = item.getnCount();
    rules_ = LevelRules::ofSoldiers();
    // Cells refer to shares by index, so the list must keep its size and order from here on. It
    // and rules_ are set before buildList, which uses both.
    shares_ = soldiersBelowLastLevel();

    initPanel(KovLayerIndex::packUse, "Public_V2_ErJiMianBanDi01.png", kPanel);
    clearUIRect();
    placeCloseButton(pPanel, [this] { onCloseButton(); });
    placeTitle(pPanel, item.getsFullName(), {{kMiddle, kHead}});
    place(pPanel, createItemIcon(&item, kIconSize), {{kIconX, kHead}});
    count_ = placeFact(pPanel, text("Pack_Use_Count"), remaining_, {kCountX, kHead});
    placeLabel(pPanel, text("Pack_Use_Tips"), {22, kDimBlue}, {{kMiddle, kTips}});
    buildList();
    return true;
}

void KovPackUseLayer::buildList() {
    const auto createCell = [this] {
        KovPackUseCellItem* const cell = KovPackUseCellItem::create(rules_);
        // The handler holds the cell, not a share, since the same cell can be filled again for
        // another soldier.
        feedOnTapAndHold(*cell, this, [this, cell] { onArmsClick(*cell); });
        return cell;
    };
    const auto fillCell = [this](KovPackUseCellItem& cell, int index) {
        cell.refresh(shares_.at(static_cast<size_t>(index)));
    };
    Grid* const grid = Grid::create<KovPackUseCellItem>(
        kGrid, {[this] { return static_cast<int>(shares_.size()); }, createCell, fillCell});
    place(placeNineSlice(pPanel, "Image/Public/BG/Public_V2_YeQianDiChen.png", kListBox, {{kMiddle, kList}}), grid,
          middle());
    grid->reload();
    if (shares_.empty()) placeLabel(pPanel, text("Pack_Use_Nobody"), {26, kDimBlue}, {{kMiddle, kList}});
}

void KovPackUseLayer::onArmsClick(KovPackUseCellItem& cell) {
    if (remaining_ < 1) return KovWarningBox::refuse(text("Pack_Use_Warning"));
    // The tag is the index of the share that the cell shows now; at() throws if there is none.
    useItem(shares_.at(static_cast<size_t>(cell.tag())), cell);
}

void KovPackUseLayer::useItem(KovPackUseData& share, KovPackUseCellItem& cell) {
    const Experience before{share.getnLevel(), share.getnExp()};
    // Checked before anything is spent: a soldier can be full by the rules while still below the
    // last level, and so be in the list.
    if (rules_.isFull(before)) return KovWarningBox::refuse(text("Prop_Format_4"));
    const Experience after = afterGain(before, item_->getnActionValue(), rules_);
    // Stored at once, not when the bar arrives, so that the next feeding of a held card starts
    // from this result.
    share.setnLevel(after.level);
    share.setnExp(after.exp);
    share.setnUseCount(share.getnUseCount() + 1);
    count_->setText(std::to_string(--remaining_));
    cell.doUpEffect(before, after, share.getnUseCount());
}

void KovPackUseLayer::onCloseButton() {
    // Goes first, as shares_ belongs to the popup. It is called even if no item was given.
    KovPropManager::sharedInstance()->useProp(shares_, item_->getnId());
    shouldClose();
}
