/*
 * Closes two doors over the screen, runs a load behind them and opens them again. start stores the
 * load and, unless the doors are shut or closing already, begins a chain of timed calls:
 * showAnimation, showLight, showSpark and onDoorsShut, which hands the stored load to
 * KovResManager. Its reports come back to onLoadCallback, which moves the bar and, after the last
 * one, opens the doors if asked and calls the requester. The state in doors_ decides what start,
 * finish and cancel do, so each change of it has to go with the animation that it names.
 */
#include "Classes/framework/loading/KovLoadingLayer.h"

#include <algorithm>
#include <cmath>

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/framework/loading/KovAnimationManager.h"
#include "Classes/framework/loading/KovResManager.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/nodes/NineSlice.h"

using namespace engine;

// Design pixels, the first three below the middle of the screen.
constexpr float kTextBelow = 140, kBarBelow = 200, kTipBelow = 270;
constexpr float kBarWidth = 660, kFillWidth = 550;
constexpr float kTipSize = 24;
constexpr float kOrnamentRise = 18;  // above the door's lower edge
constexpr float kOrnamentInset = 50, kOrnamentShake = 45;
constexpr Color kDim{0, 0, 0, 127}, kTipColor{126, 161, 169};

constexpr const char *kLight = "Loading_Light", *kSpark = "Loading_Sprite";
constexpr float kLightDelay = 0.1f, kSparkDelay = 0.05f;
constexpr int kCloseSound = 136200057, kOpenSound = 136200056;

// With a content scale of 2, 50 design pixels become 25 points.
static float points(float designPixels) { return designPixels / director().contentScale(); }
static void closeSound() { KovSoundManager::sharedInstance()->PlaySoundEffect(kCloseSound); }
static void openSound() { KovSoundManager::sharedInstance()->PlaySoundEffect(kOpenSound); }

// A Sprite or a NineSlice; an empty one when its picture is missing, for the game must load all the same.
template <class Part>
static Part* addPart(Node* parent, const char* file, Point anchor) {
    Part* part = Part::create(std::string("Image/Loading/") + file);
    if (!part) part = Part::create();
    part->setAnchor(anchor);
    parent->addChild(part);
    return part;
}

KovLoadingLayer* KovLoadingLayer::create() { return make<KovLoadingLayer>(); }

bool KovLoadingLayer::init() {
    ColorLayer::init(kDim, director().visibleSize());
    enableTouch(true);
    wings_ = {createWing(true), createWing(false)};
    createBar();
    showBar(false);
    setVisible(false);
    // Read now rather than while the doors move.
    for (const char* name : {kLight, kSpark})
        KovAnimationManager::sharedInstance()->animationWithName(name, kLightDelay);
    return true;
}

// --- what it is made of ---

KovLoadingLayer::Wing KovLoadingLayer::createWing(bool left) {
    const Size screen = contentSize();
    const float inwards = left ? 1.0f : -1.0f, edge = left ? 0 : screen.width;
    Wing wing;
    wing.inwards = inwards;
    // The left door hangs by its right edge and the right one by its left. At x = 0 and x = screen
    // width they are therefore just out of sight, and with both at the middle their edges meet.
    wing.door = addPart<Sprite>(this, "Loading_Door.png", {left ? 1.0f : 0, 0.5f});
    wing.ornament = addPart<Sprite>(this, "Loading_Object.png", {left ? 0 : 1.0f, 0});

    // On a screen that is wider or higher than the doors were drawn for, they grow with it.
    const Size drawn = wing.door->contentSize();
    // A screen of 1200 x 800 and a door of 500 x 640 give the largest of 1, 600 / 500 = 1.2 and
    // 800 / 640 = 1.25, so 1.25. A missing picture has no size to divide by and keeps 1.
    const float scale =
        drawn == Size{} ? 1 : std::max({1.0f, screen.width / 2 / drawn.width, screen.height / drawn.height});
    for (Sprite* part : {wing.door.get(), wing.ornament.get()}) {
        part->setFlippedX(!left);
        part->setScale(scale);
    }

    const Size door = drawn * scale;
    // The door is centred, so its lower edge is at half the difference of the heights. That is
    // below zero for a door higher than the screen: 800 and 1000 give -100, plus the rise.
    const float height = (screen.height - door.height) / 2 + points(kOrnamentRise);
    wing.doorOpen = {edge, screen.height / 2};
    wing.doorShut = {screen.width / 2, screen.height / 2};
    // One full width outside the screen's edge, on the wing's own side.
    wing.ornamentOpen = {edge - inwards * wing.ornament->contentSize().width * scale, height};
    // This is the inset counted from the door's outer edge. On a screen 1200 wide with doors of
    // 625 and a content scale of 1, the left ornament stands at 600 + 50 - 625 = 25 and the right
    // one at 1175.
    wing.ornamentShut = {screen.width / 2 + inwards * (points(kOrnamentInset) - door.width), height};
    return wing;
}

void KovLoadingLayer::createBar() {
    const auto belowMiddle = [this](float by) {
        return Point{contentSize().width / 2, contentSize().height / 2 - points(by)};
    };
    pTextSprite = addPart<Sprite>(this, "Loading_Text.png", {0.5f, 0.5f});
    pTextSprite->setPosition(belowMiddle(kTextBelow));

    pProgressBg = addPart<NineSlice>(this, "Loading_ProgressBG.png", {0.5f, 0.5f});
    pProgressBg->setContentSize({points(kBarWidth), pProgressBg->contentSize().height});
    pProgressBg->setPosition(belowMiddle(kBarBelow));
    const Node* const pProgressLeft = addPart<Sprite>(pProgressBg, "Loading_ProgressLeft.png", {0, 0});
    pProgressMiddle = addPart<NineSlice>(pProgressBg, "Loading_ProgressMiddle.png", {0, 0});
    pProgressMiddle->setPosition(pProgressLeft->contentSize().width, 0);
    pProgressRight = addPart<Sprite>(pProgressBg, "Loading_ProgressRight.png", {0, 0});
    // Needs the middle and the right piece, so it comes after both are made.
    setProgress(0);

    TextStyle style;
    style.size = points(kTipSize);
    style.color = kTipColor;
    pTipLabel = Label::create("", style);
    // An empty label stands in, because the later calls use pTipLabel without a check.
    if (!pTipLabel) pTipLabel = new Label;
    pTipLabel->setPosition(belowMiddle(kTipBelow));
    addChild(pTipLabel);
}

void KovLoadingLayer::showBar(bool visible) {
    for (Node* part : {pTextSprite.get(), pProgressBg.get(), static_cast<Node*>(pTipLabel)}) part->setVisible(visible);
}

void KovLoadingLayer::setProgress(float ratio) {
    // The extra 1 keeps the middle piece from having no width: at a content scale of 1 it is 1
    // wide at ratio 0, 276 at 0.5 and 551 at 1. The right piece is then moved to its end.
    pProgressMiddle->setContentSize(
        {std::floor(points(kFillWidth) * ratio + 1), std::floor(pProgressBg->contentSize().height)});
    pProgressRight->setPosition(pProgressMiddle->position().x + pProgressMiddle->contentSize().width, 0);
}

// --- the doors ---

void KovLoadingLayer::stopMoving() {
    // The layer's own actions hold the timed calls. Left running, the end of an earlier opening
    // would hide the layer while the doors close again.
    stopAllActions();
    for (const Wing& wing : wings_) {
        wing.door->stopAllActions();
        wing.ornament->stopAllActions();
    }
}

// Doors that are still opening turn back from where they are.
void KovLoadingLayer::showAnimation() {
    stopMoving();
    // createWing works out the places but sets none, so the first closing depends on this too.
    if (doors_ == Doors::open) {
        for (const Wing& wing : wings_) {
            wing.door->setPosition(wing.doorOpen);
            wing.ornament->setPosition(wing.ornamentOpen);
        }
    }
    doors_ = Doors::closing;
    // The last opening faded the layer out.
    setOpacity(kDim.a);
    setVisible(true);
    for (const Wing& wing : wings_) {
        const Point shake{wing.inwards * points(kOrnamentShake), 0};
        wing.door->run(easeExponentialOut(moveTo(0.3f, wing.doorShut)));
        // The ornament arrives at 0.3 s together with the door, then jerks outwards and back, and
        // rests at 0.4 s exactly where it is shut.
        wing.ornament->run(sequence(
            {delay(0.1f), moveTo(0.2f, wing.ornamentShut), moveBy(0.05f, Point{} - shake), moveBy(0.05f, shake)}));
    }
    // Counted from the start, the sound comes at 0.1 s, the light at 0.2 s and the spark at 0.4 s,
    // when the ornament has come to rest. The chain goes on in showSpark.
    run(sequence({delay(0.1f), call(closeSound), delay(0.1f), call([this] { showLight(); }), delay(0.2f),
                  call([this] { showSpark(); })}));
}

void KovLoadingLayer::showLight() { playOnce(kLight, kLightDelay, 0); }

void KovLoadingLayer::showSpark() {
    // Ten frames of 0.05 s hold the load back for 0.5 s. Without the animation this is 0, and the
    // load still begins.
    const float seconds = playOnce(kSpark, kSparkDelay, 0.1f);
    run(sequence({delay(seconds), call([this] { onDoorsShut(); })}));
}

void KovLoadingLayer::onDoorsShut() {
    doors_ = Doors::shut;
    director().setCovered(true);
    const auto tips = static_cast<uint32_t>(load_.bShowProgress ? KovJsonManager::getLoadingWPCount() : 0);
    // Tips are numbered from 1: with 5 of them, a random 12 gives 12 % 5 + 1 = 3. A count of 0 has
    // to be caught first, as it can't be a divisor.
    pTipLabel->setText(tips ? KovJsonManager::getLoadingWarmPrompt(static_cast<int>(randomNumber() % tips) + 1) : "");
    showBar(true);
    doLoad();
}

void KovLoadingLayer::hideAnimation() {
    stopMoving();
    doors_ = Doors::opening;
    director().setCovered(false);
    showBar(false);
    // The ornaments leave first, and the doors follow at 0.3 s. They are open at 0.7 s, when the
    // layer has faded out and its last call comes.
    for (const Wing& wing : wings_) {
        wing.ornament->run(moveTo(0.3f, wing.ornamentOpen));
        wing.door->run(sequence({delay(0.3f), easeExponentialOut(moveTo(0.4f, wing.doorOpen))}));
    }
    run(sequence({delay(0.2f), call(openSound), delay(0.1f), fadeOut(0.4f), call([this] { hideAnimationEnd(); })}));
}

void KovLoadingLayer::hideAnimationEnd() {
    doors_ = Doors::open;
    setVisible(false);
    notifications().post("MSG_NewerGuide_PlaySound");
}

float KovLoadingLayer::playOnce(const char* name, float frameSeconds, float fadeSeconds) {
    KovAnimationManager& manager = *KovAnimationManager::sharedInstance();
    // init asked for both animations with the light's delay, so the spark gets its own only here,
    // unless the table sets one.
    Animation* const animation = manager.animationWithName(name, frameSeconds);
    if (!animation) return 0;
    // Not null, since the same lookup has just found the animation.
    Sprite* const sprite = manager.spriteWithAnimationName(name);
    sprite->setPosition(contentSize().width / 2, contentSize().height / 2);
    sprite->setOpacity(0);
    sprite->run(sequence({together({fadeIn(fadeSeconds), animate(animation)}), removeSelf()}));
    addChild(sprite);
    return animation->delay() * static_cast<float>(animation->frames().size());
}

// --- the load ---

void KovLoadingLayer::start(Load load) {
    input().cancelTouches();  // a finger that rests on a button would click it behind the doors
    // Comes before load_ is replaced, so that no report of the old load is taken for one of the
    // new.
    KovResManager::sharedInstance()->cancel(this);
    load_ = std::move(load);
    if (load_.bShowProgress) setProgress(0);
    // Closing doors need nothing more: onDoorsShut will pick up whatever load_ holds by then.
    // Doors that are open or opening have to close first.
    if (doors_ == Doors::shut)
        doLoad();
    else if (doors_ != Doors::closing)
        showAnimation();
}

void KovLoadingLayer::doLoad() {
    // The layer passes itself as the target, which is how cancel finds these items again and why
    // no report comes once the layer is gone.
    KovResManager::sharedInstance()->loadMultiAsync(load_.vFileList, load_.vStepList, this,
                                                    [this](const KovResResult& result) { onLoadCallback(result); });
}

void KovLoadingLayer::onLoadCallback(const KovResResult& result) {
    const int done = result.nLoaded + result.nFailed;
    // An empty load reports once with a total of 0. It must not divide by that, and it passes the
    // next test as done.
    if (load_.bShowProgress && result.nTotal > 0)
        setProgress(static_cast<float>(done) / static_cast<float>(result.nTotal));
    if (done < result.nTotal) return;

    logInfo("Failed: %d Loaded: %d Total: %d", result.nFailed, result.nLoaded, result.nTotal);
    // load_ is emptied before the callback, which may call start and fill it again. The Ref keeps
    // the target alive until its callback returns.
    const Load load = std::exchange(load_, {});
    const Ref<Object> target(load.pTarget.get());
    if (load.bFinishWhenDone || !target) finish();  // nobody else would open the doors
    if (target && load.callback) load.callback();
}

void KovLoadingLayer::finish() {
    // hideAnimation changes the state to opening, so the second test fails after it. Doors that
    // are open or opening are left alone.
    if (doors_ == Doors::shut) hideAnimation();
    if (doors_ == Doors::closing) load_.bFinishWhenDone = true;  // its load is still to come, and somebody waits for it
}

void KovLoadingLayer::cancel() {
    KovResManager::sharedInstance()->cancel(this);
    load_ = {};
    // While the doors close, this also stops the chain that would have led to onDoorsShut.
    if (doors_ == Doors::closing || doors_ == Doors::shut) hideAnimation();
}
