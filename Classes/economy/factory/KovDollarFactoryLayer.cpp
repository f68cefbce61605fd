/*
 * Shows the exchange panel and plays back the exchanges that the server has made. A click passes
 * the checks of count and gold, for ten exchanges a popup too, and then goes to the manager, which
 * sends the request. A changed count or level refreshes the panel at rest, while a success message
 * queues one step per multiplier, and runNext plays them one by one. isPlaying_ keeps the two
 * apart: while it is set, refreshes are dropped and the buttons are off, and finishAnimation makes
 * up for the refresh at the end.
 */
#include "Classes/economy/factory/KovDollarFactoryLayer.h"

#include "Classes/economy/factory/KovDollarFactoryManager.h"
#include "Classes/economy/factory/KovTenTimesChekcLayer.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/loading/KovAnimationManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "Classes/ui/widgets/KovImageHelper.h"
#include "Classes/ui/widgets/Looping.h"
#include "engine/actions/Action.h"

using namespace engine;
using Type = DollarFactoryType;

constexpr Size kFrame{630, 550}, kBoard{595, 500}, kResult{400, 124};
constexpr float kMiddle = kFrame.width / 2;
constexpr Point kFrameAt{568, 10}, kFoot{0.5f, 0}, kPlate{kMiddle, 524}, kHistory{kMiddle, 30}, kHeap{84, -6};
constexpr Point kCount{kMiddle, 456}, kGold{215, 415}, kDollars{415, 415}, kArrow{kMiddle, 405}, kUnderIcon{0, -38};
constexpr Point kOnce{232, 318}, kTen{398, 318}, kResultAt{kMiddle, 417};
constexpr float kIconScale = 0.62f, kArrowFrameSeconds = 0.5f, kMachineFrameSeconds = 0.2f;
constexpr ButtonCaption kOnceWords{{30, {24, 0, 0}}, {0, 3}}, kTenWords{{26, {24, 0, 0}}, {0, 3}};
constexpr struct {
    const char* animation;
    float y;
} kMachine[] = {{"Dollar_Above", 240}, {"Dollar_Below", 206}, {"Dollar_Axis", 204}};

// The flying words are written as large as they come to rest, so that they stay sharp.
constexpr Lettering kLuck{36, {255, 162, 0}, 3, {198, 57, 34}, -3}, kGain{29, {255, 229, 90}, 2, {97, 30, 30}, -2};
constexpr float kLuckY = 80, kGainY = 36, kLoneGainY = 60, kFirstScale = 1 / 1.8f, kLargestScale = 1.75f, kRise = 60;
// A step must outlast its result, so that one result panel is gone 0.1 seconds before the next one
// comes to the same place.
constexpr float kStepSeconds = 1.1f, kResultSeconds = 1;
constexpr int kCoinsSound = 136200041;

static KovDollarFactoryManager& factory() { return *KovDollarFactoryManager::sharedInstance(); }
static int level() { return player().GetCommander()->getnLevel(); }

void KovDollarFactoryLayer::open() {
    const KovLayerIndex current = scenes().getCurrentViewIndex();
    if (current == KovLayerIndex::dollarFactory) return;
    current == KovLayerIndex::recharge ? scenes().switchView(create()) : scenes().pushView(create());
}

// The opening level itself is enough. The check stands before make, so no layer is built for a
// player who is turned away.
KovDollarFactoryLayer* KovDollarFactoryLayer::create() {
    const int openLevel = KovJsonManager::getGlobalConfig("DollarFactoryOpenLevel").i();
    if (level() >= openLevel) return make<KovDollarFactoryLayer>();
    KovWarningBox::show(text("DF_NotOpen", openLevel));
    return nullptr;
}

bool KovDollarFactoryLayer::init() {
    KovBaseView::init(KovLayerIndex::dollarFactory);
    bars = kReturnBar | kResourceBar;
    pUILayer = KovRootUILayer::drawPanel(true);
    frame_ = placeNineSlice(pUILayer, "Image/Public/BG/Public_BG_2.png", kFrame, {kFrameAt, kFoot});
    addMachine();
    addDisplay();
    addButtons();
    history_ = ExchangeHistory::create();
    place(frame_, history_, {kHistory, kFoot});
    placePicture(frame_, "DollarFac_Dec.png", {kHeap, {1, 0}});
    placeNamePlate(frame_, "DollarFactory.png", {kPlate});

    // The handlers write to the labels and buttons, so they are registered only after the add
    // methods have made these.
    follow(this, {"MSG_DollarFactory_CountChange", "MSG_LEVEL_Update"}, [this] { onUpdateCountInfo(); });
    notifications().observe(this, "MSG_DollarFactory_Success", [this](Object*) { runAnimation(); });
    return true;
}

// --- what stands there ---

void KovDollarFactoryLayer::addMachine() {
    Node* const board = placeNineSlice(frame_, "DollarFac_HeiSeBianDiBan.png", kBoard, middle({0, -7}));
    placePicture(board, "DollarFac_Bg.png", middle());
    for (const auto& [animation, y] : kMachine) {
        Sprite* const part = KovAnimationManager::sharedInstance()->spriteWithAnimationName(animation);
        // A part whose animation is lacking is left out, so machine_ may hold fewer entries than
        // kMachine and must not be read by fixed positions.
        if (!part) continue;
        place(frame_, part, {{kMiddle, y}, kFoot});
        // The name is kept as a bare pointer, which holds because it points to a literal in
        // kMachine.
        machine_.emplace_back(part, animation);
    }
}

void KovDollarFactoryLayer::addDisplay() {
    // Returns the label, which show() fills later; the icon needs no further care. The label
    // stands 38 below its icon: for the gold at (215, 415) that is (215, 377).
    const auto addAmount = [this](const char* icon, Point at) {
        placePicture(frame_, icon, {at})->setScale(kIconScale);
        return placeLabel(frame_, "", {24, kCream}, {at + kUnderIcon});
    };
    count_ = placeLabel(frame_, "", {22, kPaleBlue}, {kCount});
    cost_ = addAmount("Public_V2_Func_HuangJin.png", kGold);
    dollars_ = addAmount("Public_V2_Func_MeiYuan.png", kDollars);
    place(frame_, createLooping("Dollar_Arrow", kArrowFrameSeconds), {kArrow});
}

// A plain function pointer is enough, because the click handlers are static: they work on the
// manager and the player and touch nothing of this layer.
static MenuItem* createButton(const std::string& picture, const std::string& words, const ButtonCaption& caption,
                              Point at, void (*clicked)()) {
    MenuItem* const button =
        KovImageHelper::CreateMenuItem(picture + "_N.png", picture + "_S.png", words, caption, caption, true);
    button->setCallback([clicked](MenuItem*) { clicked(); });
    button->setAnchor(0.5f, 0.5f);
    button->setPosition(scaled(at));
    return button;
}

void KovDollarFactoryLayer::addButtons() {
    // The order matters: onUpdateCountInfo greys the first button by the runs left for one
    // exchange and the second by those for ten.
    buttons_ = {createButton("Public_Btn_Huang", text("DF_Use"), kOnceWords, kOnce, onOneBtnClick),
                createButton("Public_Btn_Cheng", text("DF_Use_Ten"), kTenWords, kTen, onTenBtnClick)};
    place(frame_, Menu::create(buttons_), {{0, 0}, {0, 0}});
}

// Serves both rest and playback. At rest the figures are those of the next exchange, in playback
// those of the one being played; the allowed total is the manager's current one in both cases.
void KovDollarFactoryLayer::show(int count, int gold, int dollars) {
    count_->setText(text("DF_Count", count, factory().getnTotalCount()));
    cost_->setText(std::to_string(gold));
    dollars_->setText(std::to_string(dollars));
}

void KovDollarFactoryLayer::onUpdateCountInfo() {
    if (isPlaying_) return;  // its end catches up
    show(factory().getnCostCount(), factory().priceOf(Type::once), factory().dollarsOf(Type::once, level()));
    // Grey tells only of the runs left. A lack of gold does not show here; it comes out in
    // checkGold after a click.
    setGrey(*buttons_[0], !hasRuns(Type::once));
    setGrey(*buttons_[1], !hasRuns(Type::ten));
}

// --- orders ---

bool KovDollarFactoryLayer::hasRuns(Type type) {
    // Ten exchanges are all or nothing: with 12 allowed and 5 made, the 7 left are enough for one
    // exchange but not for ten.
    return factory().getnTotalCount() - factory().getnCostCount() >= exchangesOf(type);
}

bool KovDollarFactoryLayer::checkCount(Type type) {
    if (hasRuns(type)) return true;
    KovDollarFactoryManager::onCountError();
    return false;
}

bool KovDollarFactoryLayer::checkGold(Type type) {
    // The price in gold is held against what the player object calls diamonds.
    if (player().getnDiamond() >= factory().priceOf(type)) return true;
    KovDollarFactoryManager::onGoldError();
    return false;
}

void KovDollarFactoryLayer::onOneBtnClick() {
    // The count is checked before the gold, and the check stops at the first failure, so the
    // player hears of one lack at a time.
    if (!checkCount(Type::once) || !checkGold(Type::once)) return;
    play(UiSound::ok);
    factory().onDollarFactory_Req(Type::once);
}

void KovDollarFactoryLayer::onTenBtnClick() {
    if (!checkCount(Type::ten) || !checkGold(Type::ten)) return;
    play(UiSound::ok);
    // The lambda keeps the very figures that the popup shows, so that onTenBtnCheck_Ok can compare
    // them with those of the moment of consent.
    const int gold = factory().priceOf(Type::ten), dollars = factory().dollarsOf(Type::ten, level());
    scenes().pushPopupLayer(
        KovTenTimesChekcLayer::create(gold, dollars, [gold, dollars] { onTenBtnCheck_Ok(gold, dollars); }));
}

// Midnight may have changed the offer while it stood; then the player is asked again.
void KovDollarFactoryLayer::onTenBtnCheck_Ok(int offeredGold, int offeredDollars) {
    // A level gained meanwhile can change the dollars as well. If both sums still agree, the order
    // goes out without a new look at count or gold; a refusal by the server is then told by the
    // manager.
    if (offeredGold != factory().priceOf(Type::ten) || offeredDollars != factory().dollarsOf(Type::ten, level()))
        return onTenBtnClick();
    factory().onDollarFactory_Req(Type::ten);
}

// --- the playback ---

void KovDollarFactoryLayer::runAnimation() {
    // Counted back from the answer: a new day may have begun since the request.
    int count = factory().getnCostCount() - static_cast<int>(factory().getvMultiplyList().size());
    // Steps still waiting from an earlier answer are taken off too, so the shown count goes on
    // without a jump. With 13 made, 10 multipliers and an empty queue it becomes 3, and runNext
    // raises it to 4 for the first step.
    nShownCount = count - static_cast<int>(steps_.size());
    for (const int multiplier : factory().getvMultiplyList()) {
        // Raised in a statement of its own, because the order in which the arguments below are
        // evaluated is not fixed, and cost and rate must belong to the same exchange.
        const float rate = factory().getDollarIncreaseRate(++count);
        steps_.emplace_back(factory().getGoldCost(count),
                            dollarsOfExchange(factory().getDollarValue(level()), multiplier, rate), multiplier);
    }
    // An answer that comes during playback only lengthens the queue. Going on from here would
    // start a second chain of runNext, and both would take steps from the one queue.
    if (std::exchange(isPlaying_, true)) return;

    for (MenuItem* button : buttons_) button->setEnabled(false);
    for (const auto& [part, name] : machine_)
        part->run(
            forever(animate(KovAnimationManager::sharedInstance()->animationWithName(name, kMachineFrameSeconds))));
    runNext();
}

// Plays one step and calls itself again after 1.1 seconds, so ten exchanges take 11 seconds. The
// call that finds the queue empty ends the playback, which gives the last step its full time too.
void KovDollarFactoryLayer::runNext() {
    if (steps_.empty()) return finishAnimation();
    ++nShownCount;
    history_->add(steps_.front());
    onRound(steps_.front());
    // Dropped only now, since onRound reads the step by reference.
    steps_.pop_front();
    frame_->run(sequence({delay(kStepSeconds), call([this] { runNext(); })}));
}

// The words swell from about 0.56 of their size to 1.75, settle at 1, rise and fade. The times add
// up to 1 second, just as long as the panel stands; the label is not removed by itself but goes
// with the panel.
static void letFly(Node* panel, const std::string& words, const Lettering& lettering, float y) {
    Node* const label = placeLabel(panel, words, lettering, {{kResult.width / 2, y}});
    label->setScale(kFirstScale);
    label->run(sequence({scaleTo(0.2f, kLargestScale), scaleTo(0.1f, 1), delay(0.2f),
                         moveBy(0.3f, scaled(Point{0, kRise})), fadeOut(0.2f)}));
}

void KovDollarFactoryLayer::onRound(const KovDollarResult& result) {
    playSound(kCoinsSound);
    show(nShownCount, result.getnGold(), result.getnDollar());

    Node* const panel = placeNineSlice(frame_, "DollarFac_HeiDi.png", kResult, {kResultAt});
    // A multiplier of 1 is no luck: the gain then stands alone at 60, near the middle of the
    // panel's 124. With luck there are two lines, at 80 and 36.
    const bool isLucky = result.getnMultiply() > 1;
    if (isLucky) letFly(panel, text("DF_Multiply", result.getnMultiply()), kLuck, kLuckY);
    letFly(panel, text("DF_GetDollar", result.getnDollar()), kGain, isLucky ? kGainY : kLoneGainY);
    panel->run(sequence({delay(kResultSeconds), removeSelf()}));
}

void KovDollarFactoryLayer::finishAnimation() {
    // Must be cleared before onUpdateCountInfo, which otherwise returns at once and leaves the
    // last step's figures standing.
    isPlaying_ = false;
    for (MenuItem* button : buttons_) button->setEnabled(true);
    for (const auto& [part, name] : machine_) part->stopAllActions();
    onUpdateCountInfo();
}
