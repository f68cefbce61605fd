/*
 * Lets the player spend experience items on a soldier and counts the result locally. `init` copies
 * the soldier's level and experience and the counts of the items; each tap passes `onPropClick`
 * and `onItemUse`, which change only these copies and then animate the bar and the cell. Nothing
 * is reported until `shouldClose` hands the list of uses to KovPropManager. Cells find their item
 * by position, so `vUseItems` must keep its order and length while the popup is open.
 */
#include "Classes/commander/soldiers/KovExpUpPopLayer.h"

#include <algorithm>

#include "Classes/bag/feeding/Feeding.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/icons/UnitNodes.h"
#include "Classes/ui/lists/Grid.h"
#include "Classes/ui/widgets/ExperienceBar.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr Size kPanel{613, 540}, kSoldierBox{466, 130}, kListBox{534, 276};
constexpr float kMiddle = kPanel.width / 2, kSoldier = 440, kLimit = 353, kList = 194, kTips = 34;
// In the soldier's box.
constexpr Point kIcon{30, 20}, kName{158, 98}, kLevel{410, 62}, kExpMark{176, 62}, kBar{142, 12};
constexpr float kNameWidth = 280, kBadgeRise = 40;
constexpr Spot kBadge{{75, 48}, {0.5f, 0.5f}, 2}, kGlow{{75, 65}, {0.5f, 0.5f}, 1};

constexpr Grid::Layout kGrid{{530, 268}, 3, {160, 130}, {60, 34}};
constexpr Spot kGain{{45, -30}, {0.5f, 0}}, kUsed{{95, 45}, {0, 0.5f}};  // on an item's icon
constexpr Lettering kUsedLetters{26, {252, 238, 77}, 2};
constexpr float kUsedSize = 1.3f, kUsedStays = 0.3f, kUsedGoes = 0.1f;
// Measured at rest: a label fitted to 54 / 1.3, about 41.5, is 54 wide while it is enlarged.
constexpr float kUsedWidth = 54 / kUsedSize;  // the list cuts off what is wider in its last column

// An item on offer, with what it gives.
class KovExpUpPopLayer::ItemCell : public KovIcon {
public:
    bool init() override {
        KovIcon::init();
        gain_ = placeLabel(this, "", {22, kGainGreen}, kGain);
        used_ = placeLabel(this, "", kUsedLetters, kUsed);
        return true;
    }

    // Also stops and hides the count left by `showUse`, so a cell that is filled anew doesn't show
    // the uses of an earlier item.
    void show(const KovSoldierExpUseData& item) {
        setProp(item.getpProp());
        setCount(item.getnCount(), true);
        gain_->setText(text("Batel_EXP_ADD", item.getnExp()));
        used_->stopAllActions();
        used_->setOpacity(0);
    }

    void showUse(const KovSoldierExpUseData& item) {
        setCount(item.getnCount(), true);
        // Taps can follow faster than the 0.4 seconds of the effect; an old sequence still running
        // would shrink and fade the new number too early.
        used_->stopAllActions();
        // The total used since the popup opened, not the last tap alone: 10 at the start and 7
        // left gives X3.
        used_->setText(formatText("X%d", {item.getnSrcCount() - item.getnCount()}));
        used_->setOpacity(255);
        fitWidth(used_, kUsedWidth);
        // Read after the fit, because a long number may rest at a smaller scale; the label starts
        // at 1.3 times this and shrinks back to it while it fades.
        const float atRest = used_->scaleX();
        used_->setScale(atRest * kUsedSize);
        used_->run(sequence({delay(kUsedStays), together({scaleTo(kUsedGoes, atRest), fadeOut(kUsedGoes)})}));
    }

private:
    Label *gain_ = nullptr, *used_ = nullptr;
};

KovExpUpPopLayer* KovExpUpPopLayer::create(KovArms& soldier) { return make<KovExpUpPopLayer>(soldier); }

// Both counts start equal. Later uses lower only the first, so their difference tells how many
// were spent.
static std::vector<KovSoldierExpUseData> experienceItems() {
    std::vector<KovSoldierExpUseData> items;
    for (const KovProp* const prop : KovPropManager::sharedInstance()->getPropByType(PropType::consumable)) {
        if (prop->getnUseType() != kExperienceUse) continue;
        KovSoldierExpUseData& item = items.emplace_back();
        item.setpProp(prop);
        item.setnCount(prop->getnCount());
        item.setnSrcCount(prop->getnCount());
        item.setnExp(prop->getnActionValue());
    }
    return items;
}

bool KovExpUpPopLayer::init(KovArms& soldier) {
    sInstanceId = soldier.getsInstanceID();
    nShowLevel = soldier.getnLevel();
    nShowExp = soldier.getnExp();
    vUseItems = experienceItems();
    // The rules and the items must be there before the two build methods run: the bar is created
    // with the rules, and the grid asks for the number of items.
    rules_ = LevelRules::ofSoldiers();

    initPanel(KovLayerIndex::expUpPop, "Public_ErJiMianBanDi_1.png", kPanel);
    addCloseButton();
    placeLabel(pPanel, text("SINFO_Text1", KovCommandManager::sharedInstance()->getCurrentSoldierMaxLevel()),
               {22, kAmber}, {{kMiddle, kLimit}});
    placeLabel(pPanel, text("SREC_ExpUse_Tips"), {22, kDimBlue}, {{kMiddle, kTips}});
    buildSoldier(soldier);
    buildList();
    return true;
}

void KovExpUpPopLayer::buildSoldier(KovArms& soldier) {
    Node* const box =
        placeNineSlice(pPanel, "Image/Public/BG/Public_V2_XinXiKuang01.png", kSoldierBox, {{kMiddle, kSoldier}});
    KovIcon* const icon = KovIcon::create();
    icon->setArms(&soldier);
    icon->setStar(soldier.getnStar());
    place(box, icon, {kIcon, {0, 0}});
    Node* const name =
        getSoldierNameLayer(player().getSolrSoldierQuality(soldier.getnTemplateId(), soldier.getnQuality()), false);
    fitWidth(name, kNameWidth);
    place(box, name, {kName, {0, 0.5f}});
    placePicture(box, "Public_V2_Func_EXP_Xiao.png", {kExpMark});
    Label* const level = placeLabel(box, "", {26, kBrightBlue}, {kLevel, {1, 0.5f}});

    pExpBar = ExperienceBar::create(FillBar::kWide, rules_);
    place(box, pExpBar, {kBar, {0, 0}});
    // The rules are captured by value, so the lambda doesn't depend on the popup. Experience is
    // capped at the need for display: 120 of 100 reads 100/100.
    pExpBar->words = [rules = rules_](Experience shown, bool isFull) {
        const int need = rules.needOf(shown.level);
        return isFull ? text("S_EXP_FULL") : formatText("%d/%d", {std::min(shown.exp, need), need});
    };
    pExpBar->onShown = [level](Experience shown, bool) { level->setText(text("LEVEL", shown.level)); };
    pExpBar->onLevelUp = [box](bool shines) {
        floatLevelUp(box, kBadge, kBadgeRise);
        if (shines) flashLevelUp(box, kGlow);
    };
    // Comes after the callbacks are set, since the level label is created empty and gets its text
    // only through `onShown`.
    pExpBar->show({nShowLevel, nShowExp});
}

void KovExpUpPopLayer::buildList() {
    const auto createCell = [this] {
        ItemCell* const cell = make<ItemCell>();
        // Used both for a single tap and for holding, so `onPropClick` may run many times in a row
        // and has to check the count each time.
        feedOnTapAndHold(*cell, this, [this, cell] { onPropClick(*cell); });
        return cell;
    };
    const auto fillCell = [this](ItemCell& cell, int index) { cell.show(vUseItems.at(static_cast<size_t>(index))); };
    Grid* const grid =
        Grid::create<ItemCell>(kGrid, {[this] { return static_cast<int>(vUseItems.size()); }, createCell, fillCell});
    place(placeNineSlice(pPanel, "Image/Public/BG/Public_V2_YeQianDiChen.png", kListBox, {{kMiddle, kList}}), grid,
          middle());
    grid->reload();
    if (vUseItems.empty()) placeLabel(pPanel, text("Pack_Use_Warning"), {26, kDimBlue}, {{kMiddle, kList}});
}

void KovExpUpPopLayer::onPropClick(ItemCell& cell) {
    // The cell's tag is the index in `vUseItems`. An item that is used up stays in the list with a
    // count of 0, so the indexes of the others don't shift, and a further tap on it is refused
    // here.
    KovSoldierExpUseData& item = vUseItems.at(static_cast<size_t>(cell.tag()));
    if (item.getnCount() < 1) return KovWarningBox::refuse(text("Pack_Use_Warning"));
    onItemUse(item, cell);
}

void KovExpUpPopLayer::onItemUse(KovSoldierExpUseData& item, ItemCell& cell) {
    const int useLevel = item.getpProp()->getnUseLevel();
    // It is the commander's level that has to reach the item's use level, not the soldier's. This
    // check and the one for full experience come before any change, so a refused tap costs
    // nothing.
    if (player().GetCommander()->getnLevel() < useLevel)
        return KovWarningBox::refuse(text("Pack_Detail_UseLevel", useLevel));
    const Experience before{nShowLevel, nShowExp};
    if (rules_.isFull(before)) return KovWarningBox::refuse(text("SREC_ExpUse_Exp_Full"));

    const Experience after = afterGain(before, item.getnExp(), rules_);
    // Stored at once, while the bar is still moving, so that the next tap goes on from the true
    // result and not from what the bar shows.
    nShowLevel = after.level;
    nShowExp = after.exp;
    item.setnCount(item.getnCount() - 1);
    pExpBar->doUpEffect(before, after, kFeedingSeconds);
    cell.showUse(item);
}

// Puts the items that give least first; those that give the same may come in either order.
static bool CompareSoldierExpUse(const KovSoldierExpUseData& a, const KovSoldierExpUseData& b) {
    return a.getnExp() < b.getnExp();
}

void KovExpUpPopLayer::shouldClose() {
    std::vector<KovSoldierExpUseData> uses = vUseItems;  // the list keeps its order while the popup shrinks
    std::sort(uses.begin(), uses.end(), CompareSoldierExpUse);
    // The whole list is handed over, also items that were not touched, whose two counts are still
    // equal.
    KovPropManager::sharedInstance()->soldierUseProp(uses, sInstanceId);
    FramedPopup::shouldClose();
}
