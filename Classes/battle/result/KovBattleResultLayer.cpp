/*
 * Builds the popup that ends a battle, in a winning or a losing form. A loss is laid out at once,
 * with its hints and buttons. A victory runs as a chain of actions: the units' cells are made
 * first and the soldiers' hidden, then the stars drop one after another, and `showRewards` lets
 * the items and the soldiers appear side by side. The buttons of a victory come only after the
 * last item, and the hold on level news ends when both branches are through. The cells kept in
 * `commander_` and `soldiers_` link the early layout to the later gain of experience.
 */
#include "Classes/battle/result/KovBattleResultLayer.h"

#include <algorithm>
#include <tuple>

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/WayBack.h"
#include "Classes/battle/result/FailureHints.h"
#include "Classes/battle/result/KovBattleCell.h"
#include "Classes/battle/result/KovBattleStatisticLayer.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/widgets/Looping.h"
#include "engine/actions/Action.h"
#include "engine/widgets/ScrollView.h"

using namespace engine;

constexpr Point kCorner{0, 0};
constexpr const char* kPanel = "Image/Public/BG/Public_ErJiMianBanDi_1.png";
constexpr Size kWinPanel{805, 570}, kLossPanel{795, 550};
constexpr Spot kWinPanelSpot{{182, 5}, kCorner}, kLossPanelSpot{{185, 11}, kCorner};

constexpr Spot kLight{{165, 550}}, kWinTitle{{165, 500}, {0.5f, 0}}, kLossTitle{{20, 600}, {0, 1}};
constexpr Spot kTip{{541, 536}};
constexpr float kTipWidth = 440;

constexpr Point kStars[] = {{101, 492}, {165, 492}, {229, 492}};
constexpr int kMostStars = std::size(kStars), kStarZ = 1;
constexpr uint8_t kStarOpacity = 76;
constexpr float kStarHigh = 2.5f, kStarLow = 0.8f;                         // scales
constexpr float kStarFalls = 0.3f, kStarPops = 0.05f, kAfterStars = 0.4f;  // seconds

constexpr Spot kCommanderFrame{{55, 205}, kCorner}, kCommander{{70, 110}, kCorner};
constexpr Point kFirstRow{339, 410}, kSecondRow{339, 258};
constexpr size_t kInFirstRow = 3;
constexpr float kSoldierStep = 157.5f, kSoldierSeconds = 0.2f;

constexpr Spot kCaption{{325, 142}, {0.5f, 0}}, kDollars{{325, 118}}, kItems{{325, 20}, {0.5f, 0}};
constexpr float kDollarScale = 0.55f, kItemScale = 0.8f, kItemSize = 72, kItemGap = 13, kItemSeconds = 0.2f;
// 5.5 * 72 + 5 * 13 = 461 wide: five whole items with their gaps, and half of the sixth.
constexpr Size kItemsView{5.5f * kItemSize + 5 * kItemGap, 76};  // half an item shows that more follow

constexpr Point kWinConfirm{625, 14}, kAgain{625, 77}, kWinStatistics{638, 140}, kStatisticsWithoutAgain{638, 77};
constexpr Point kLossConfirm{587, 36}, kLossStatistics{613, 476};  // in line with the advice
constexpr int kWinGuideMenu = 1340046, kLossGuideMenu = 1340045;

constexpr Lettering kTipLetters{30, {75, 226, 247}}, kCaptionLetters{24, kPaleBlue},
    kDollarLetters{24, {238, 227, 163}}, kConfirmLetters{30, {73, 24, 14}}, kAgainLetters{26, {21, 12, 9}},
    kStatisticsLetters{26, {255, 255, 255}, 3, {39, 57, 81}, -4};

KovBattleResultLayer* KovBattleResultLayer::create(KovBattleResult result, BattleType type, int stars,
                                                   bool canPlayAgain, bool showTips) {
    return make<KovBattleResultLayer>(result, type, stars, canPlayAgain, showTips);
}

bool KovBattleResultLayer::init(KovBattleResult result, BattleType type, int stars, bool canPlayAgain, bool showTips) {
    KovBasePopupLayer::init(KovLayerIndex::battleResult);
    pUILayer = KovRootUILayer::drawPanel();
    type_ = type;
    canPlayAgain_ = canPlayAgain;
    // The cap keeps `dropStar` inside `kStars`, which has three places. Whatever is not a victory
    // goes to the failure form, which tells a defeat from a battle that ran out of time.
    if (result == KovBattleResult::victory)
        showVictory(std::min(stars, kMostStars), showTips);
    else
        showFailure(result);
    return true;
}

void KovBattleResultLayer::showFailure(KovBattleResult result) {
    panel_ = placeNineSlice(pUILayer, kPanel, kLossPanel, kLossPanelSpot);
    const bool isDefeat = result == KovBattleResult::defeat;
    placePicture(panel_, isDefeat ? "i18n/Image/BattleUI/BUResultLose.png" : "i18n/Image/BattleUI/BUResultTimeOut.png",
                 kLossTitle);
    placeFailureHints(panel_);
    addButtons(kLossConfirm, kLossGuideMenu, kLossStatistics);
}

// --- a victory ---

void KovBattleResultLayer::showVictory(int stars, bool showTips) {
    // Null for other kinds of battle and when there is no field, so each later test of `chapter`
    // also asks whether this is a chapter at all.
    const FieldFacts* const chapter = type_ == BattleType::chapter && battle().field() ? &*battle().field() : nullptr;
    panel_ = placeNineSlice(pUILayer, kPanel, kWinPanel, kWinPanelSpot);
    place(panel_, createTurningLight(), kLight);
    placePicture(panel_, "i18n/Image/BattleUI/BUResultWin.png", kWinTitle);
    // `showTips` wins when both reasons hold. Otherwise the second text appears only for a
    // repeatable chapter field that was won with fewer than three stars.
    if (showTips || (chapter && chapter->isRepeatable && stars < kMostStars))
        fitWidth(placeLabel(panel_, text(showTips ? "Batel_Tips" : "Batel_Tips_2"), kTipLetters, kTip), kTipWidth);

    // The cells are made here, long before their bars run, because they keep the values that the
    // units have at this moment.
    addArmsInfo();
    Sprite* const caption = placePicture(panel_, "Public_V2_Frame_LanSeMingZiKuang.png", kCaption);
    placeLabel(caption, text("Batel_GetReward"), kCaptionLetters, middle());
    placeLine(panel_,
              {createSign("Public_V2_Func_MeiYuan.png", kDollarScale),
               createLabel(formatText("%+d", {battle().getnAllDropCoin()}), kDollarLetters)},
              kDollars);

    // Without stars to drop, the rewards start at once. That also holds for a chapter field that
    // can't be repeated, whatever its stars. Past this line `stars` is from 1 to 3, which
    // `dropStar` relies on to end.
    if (stars <= 0 || (chapter && !chapter->isRepeatable)) return showRewards();
    for (const Point at : kStars) placePicture(panel_, "Public_Func_XingXing2.png", {at});
    dropStar(0, stars);
}

// Puts the best first: higher quality, then level, experience and stars. The template id is
// negated, so that among equals the lower id leads. The comparison has to stay strict, as the sort
// requires.
static bool CompareResultArms(const KovUnitData* a, const KovUnitData* b) {
    const auto rank = [](const KovUnitData* unit) {
        return std::tuple(unit->getnQuality(), unit->getnLevel(), unit->getnExp(), unit->getnStar(),
                          -unit->getnTemplateId());
    };
    return rank(a) > rank(b);
}

void KovBattleResultLayer::addArmsInfo() {
    // A tutorial gets no cells, so `commander_` stays null and `soldiers_` empty; the later steps
    // cope with both.
    if (isTutorial(type_)) return;
    // This is a copy of the list, so sorting it leaves the order within the side as it was.
    KovBattleManager::Records units = battle().ownSide().all();
    std::stable_sort(units.begin(), units.end(), CompareResultArms);
    for (KovUnitData* const unit : units) {
        KovBattleCell* const cell = KovBattleCell::create(*unit);
        if (!unit->getbIsArms()) {
            place(placePicture(panel_, "Public_V2_Frame_ZhiHuiGuanZanShiDiKuang.png", kCommanderFrame), cell,
                  kCommander);
            commander_ = cell;
            continue;
        }
        // The number of soldiers placed so far gives the next place. The fifth finds 4 in the
        // list, so it goes to the second row, column 4 - 3 = 1, at x = 339 + 157.5 = 496.5.
        const bool isInFirst = soldiers_.size() < kInFirstRow;
        const auto column = static_cast<float>(isInFirst ? soldiers_.size() : soldiers_.size() - kInFirstRow);
        place(panel_, cell, {(isInFirst ? kFirstRow : kSecondRow) + Point{kSoldierStep * column, 0}, kCorner});
        // The place is taken now, but the soldier is shown only when his turn comes in
        // `showRewards`.
        cell->setVisible(false);
        soldiers_.push_back(cell);
    }
}

// Drops one star and lets its action call this method for the next, until `index` reaches `stars`.
// With three stars they start at about 0, 0.3 and 0.6 seconds; the last lands at 0.9, and the
// rewards follow at 1.3.
void KovBattleResultLayer::dropStar(int index, int stars) {
    if (index == stars) {
        run(sequence({delay(kAfterStars), call([this] { showRewards(); })}));
        return;
    }
    Sprite* const star = placePicture(panel_, "Public_Func_XingXing_1.png", {kStars[index], {0.5f, 0.5f}, kStarZ});
    star->setOpacity(kStarOpacity);
    star->setScale(kStarHigh);
    // The call stands before the last scaling, so the next star already falls while this one pops
    // up to its full size.
    star->run(sequence({together({scaleTo(kStarFalls, kStarLow), fadeIn(kStarFalls)}),
                        call([this, index, stars] { dropStar(index + 1, stars); }), scaleTo(kStarPops, 1)}));
}

// Two branches run together: the items with the buttons after them, and the soldiers with the
// experience after them. Five soldiers take 5 * 0.2 seconds, and the bars another 1.3, so their
// branch lasts 2.3. The closing call waits for the longer branch.
void KovBattleResultLayer::showRewards() {
    std::vector<ActionRef> steps;
    for (KovBattleCell* const cell : soldiers_) {
        steps.push_back(call([cell] { cell->setVisible(true); }));
        steps.push_back(delay(kSoldierSeconds));
    }
    steps.push_back(call([this] { addExp(); }));
    // Holds the sequence open while the bars run, since `addExp` only starts them.
    steps.push_back(delay(KovBattleCell::kGainSeconds));
    const auto onAllShown = [] { KovProtagonistManager::sharedInstance()->setbHoldsLevelNews(false); };
    run(sequence({together({showItems(), sequence(std::move(steps))}), call(onAllShown)}));
}

namespace {

struct KovBattleReward {
    const KovPropTemplate* item;
    int nCount;
};

}  // namespace

// Without those that no table knows.
static std::vector<KovBattleReward> droppedItems() {
    std::vector<KovBattleReward> rewards;
    for (const auto& [id, count] : battle().drops()) {
        if (const KovPropTemplate* item = KovPropManager::sharedInstance()->getPropTemplateById(id))
            rewards.push_back({item, count});
    }
    return rewards;
}

// `left` is the item's left edge in the list, and the icon is placed by its middle: the first at
// 36, the second at 85 + 36 = 121.
static void dropItem(ScrollView* list, const KovBattleReward& reward, float left) {
    KovIcon* const icon = KovIcon::create();
    icon->setPropTemplate(reward.item);
    icon->setCount(reward.nCount);
    icon->showTips(true);
    place(list->container(), icon, {{left + kItemSize / 2, kItemsView.height / 2}});
    icon->run(scaleTo(kItemSeconds, kItemScale));
}

// Places the empty list at once and returns the action that fills it; nothing drops until the
// caller runs that action. Without any items only the call for the buttons is left.
ActionRef KovBattleResultLayer::showItems() {
    ScrollView* const list = ScrollView::create(scaled(kItemsView), ScrollView::Direction::horizontal);
    std::vector<ActionRef> steps;
    float left = 0;
    for (const KovBattleReward& reward : droppedItems()) {
        // `left` is captured by value, so each step keeps its own position while the loop moves
        // on.
        steps.push_back(call([list, reward, left] { dropItem(list, reward, left); }));
        steps.push_back(delay(kItemSeconds));
        left += kItemSize + kItemGap;
    }
    // Takes off the gap after the last item; without items the result would be -13, hence the
    // lower limit of 0. Three items give 3 * 85 - 13 = 242, so the view shrinks to that width. Six
    // give 497, more than 461, so the view stays at its full width and the list scrolls and
    // bounces.
    const float width = std::max(0.f, left - kItemGap);
    list->setViewSize(scaled(Size{std::min(width, kItemsView.width), kItemsView.height}));
    list->setInnerSize(scaled(Size{width, kItemsView.height}));
    list->setBounces(width > kItemsView.width);
    place(panel_, list, kItems);
    steps.push_back(call([this] { addVictoryButtons(); }));
    return sequence(std::move(steps));
}

// Only for the eye: what the units really have is the server's to say.
void KovBattleResultLayer::addExp() {
    // A battle without a field falls back to the defaults of `FieldFacts`. The first clear changes
    // only the soldiers' gain, not the commander's.
    const FieldFacts field = battle().field().value_or(FieldFacts{});
    if (commander_) commander_->addExp(field.commanderExp);
    for (KovBattleCell* const cell : soldiers_)
        cell->addExp(field.isFirstClear ? field.firstSoldierExp : field.soldierExp);
}

// --- buttons ---

void KovBattleResultLayer::addVictoryButtons() {
    // Fighting again takes both the caller's leave and the commander's level from the global
    // config. Without that button, the one for statistics moves down into its place.
    const int level = KovProtagonistManager::sharedInstance()->GetCommander()->getnLevel();
    const bool hasAgain = canPlayAgain_ && level >= KovJsonManager::getGlobalConfig("ChallengeAgain_OpenLevel").i();
    addButtons(kWinConfirm, kWinGuideMenu, hasAgain ? kWinStatistics : kStatisticsWithoutAgain);
    if (!hasAgain) return;
    placeButton(panel_, "Public_V2_Btn_Cheng_N.png", {kAgain, kCorner}, text("Batel_Onemore"), kAgainLetters,
                [this] { onOneMoreClick(); });
}

// Shared by both forms, which differ in the places and in the menu id that the confirm button
// carries for the guide.
void KovBattleResultLayer::addButtons(Point confirm, int guideMenu, Point statistics) {
    placeButton(panel_, "Public_V2_Btn_ChaKan_Duan_N.png", {statistics, kCorner}, text("Batel_Statistics"),
                kStatisticsLetters, [this] { onStatisticsClick(); });
    placeButton(panel_, "Public_V2_Btn_Huang_N.png", {confirm, kCorner}, text("CONFIRM"), kConfirmLetters, [this] {
        onOkClickEvent();
    })->SetMenuId(guideMenu);
}

void KovBattleResultLayer::onOkClickEvent() {
    // Set before leaving, because the handlers for statistics and for fighting again test it and
    // then do nothing.
    isLeaving_ = true;
    play(UiSound::ok);
    leaveBattle(type_, true);
}

void KovBattleResultLayer::onStatisticsClick() {
    if (isLeaving_) return;
    play(UiSound::ok);
    scenes().pushPopupLayer(KovBattleStatisticLayer::create(type_));
}

void KovBattleResultLayer::onOneMoreClick() {
    if (isLeaving_) return;
    play(UiSound::ok);
    leaveToFightAgain();
}
