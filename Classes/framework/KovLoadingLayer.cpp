#include "Classes/framework/KovLoadingLayer.h"

#include <cmath>

#include "Classes/framework/KovAnimationManager.h"
#include "Classes/framework/KovJsonManager.h"
#include "Classes/framework/KovResManager.h"
#include "Classes/framework/KovSoundManager.h"
#include "Classes/ui/Place.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Random.h"

using namespace engine;

// Design pixels, the first three below the middle of the screen.
constexpr float kTextBelow = 130, kBarBelow = 200, kTipBelow = 270;
constexpr float kBarWidth = 660, kFillWidth = 550;
constexpr int kTipOutline = 3;  // without it the doors' machinery makes it hard to read
constexpr float kTipKerning = -4;
constexpr float kOrnamentRise = 18;  // above the door's lower edge
constexpr float kOrnamentInset = 50, kOrnamentShake = 45;
constexpr Color kDim{0, 0, 0, 127}, kTipColor{126, 161, 169};

constexpr int kCloseSound = 136200057, kOpenSound = 136200056;

static void playSound(int id) { KovSoundManager::sharedInstance()->PlaySoundEffect(id); }

KovLoadingLayer* KovLoadingLayer::create() { return make<KovLoadingLayer>(); }

bool KovLoadingLayer::init() {
    ColorLayer::init(kDim, director().visibleSize());
    enableTouch(true);
    wings_ = {createWing(true), createWing(false)};
    createBar();
    showBar(false);
    setVisible(false);
    // Read now rather than while the doors move.
    for (const char* animation : {"Loading_Light", "Loading_Sprite"}) {
        KovAnimationManager::sharedInstance()->animationWithName(animation, 0.1f);
    }
    return true;
}

// --- what it is made of ---

KovLoadingLayer::Wing KovLoadingLayer::createWing(bool left) {
    const Size screen = contentSize();
    const float inwards = left ? 1.0f : -1.0f, edge = left ? 0 : screen.width;
    Wing wing;
    wing.inwards = inwards;
    wing.door = placePicture(this, "Image/Loading/Loading_Door.png", {{}, {left ? 1.0f : 0, 0.5f}});
    wing.ornament = placePicture(this, "Image/Loading/Loading_Object.png", {{}, {left ? 0 : 1.0f, 0}});
    wing.door->setFlippedX(!left);
    wing.ornament->setFlippedX(!left);

    wing.doorOpen = {edge, screen.height / 2};
    wing.doorShut = {screen.width / 2, screen.height / 2};
    const Size door = wing.door->contentSize();
    const float height = (screen.height - door.height) / 2 + scaled(kOrnamentRise);
    wing.ornamentOpen = {edge - inwards * wing.ornament->contentSize().width, height};
    wing.ornamentShut = {screen.width / 2 + inwards * (scaled(kOrnamentInset) - door.width), height};
    return wing;
}

void KovLoadingLayer::createBar() {
    const Point middle = Point{contentSize().width, contentSize().height} * (director().contentScale() / 2);
    text_ = placePicture(this, "Image/Loading/Loading_Text.png", {middle - Point{0, kTextBelow}});

    NineSlice* const bar =
        placeNineSlice(this, "Image/Loading/Loading_ProgressBG.png", {}, {middle - Point{0, kBarBelow}});
    const float height = bar->frame() ? bar->frame()->sourceSize().height : 0;
    bar->setContentSize(scaled(Size{kBarWidth, height}));
    bar_ = bar;
    Node* const start = placePicture(bar, "Image/Loading/Loading_ProgressLeft.png", {{}, {0, 0}});
    barMiddle_ = placeNineSlice(bar, "Image/Loading/Loading_ProgressMiddle.png", {}, {{}, {0, 0}});
    barMiddle_->setPosition(start->contentSize().width, 0);
    barEnd_ = placePicture(bar, "Image/Loading/Loading_ProgressRight.png", {{}, {0, 0}});
    setProgress(0);

    Lettering letters;
    letters.color = kTipColor;
    letters.outline = kTipOutline;
    letters.kerning = kTipKerning;
    tip_ = placeLabel(this, "", letters, {middle - Point{0, kTipBelow}});
}

void KovLoadingLayer::showBar(bool visible) {
    for (Node* part : {text_.get(), bar_.get(), static_cast<Node*>(tip_)}) part->setVisible(visible);
}

void KovLoadingLayer::setProgress(float part) {
    barMiddle_->setContentSize({std::floor(scaled(kFillWidth) * part + 1), std::floor(bar_->contentSize().height)});
    barEnd_->setPosition(barMiddle_->position().x + barMiddle_->contentSize().width, 0);
}

// --- the doors ---

void KovLoadingLayer::stopMoving() {
    stopAllActions();
    for (const Wing& wing : wings_) {
        wing.door->stopAllActions();
        wing.ornament->stopAllActions();
    }
}

void KovLoadingLayer::closeDoors() {
    stopMoving();
    if (doors_ == Doors::open) {
        for (const Wing& wing : wings_) {
            wing.door->setPosition(wing.doorOpen);
            wing.ornament->setPosition(wing.ornamentOpen);
        }
    }
    doors_ = Doors::closing;
    setOpacity(kDim.a);
    setVisible(true);
    for (const Wing& wing : wings_) {
        const Point shake{wing.inwards * scaled(kOrnamentShake), 0};
        wing.door->run(easeExponentialOut(moveTo(0.3f, wing.doorShut)));
        wing.ornament->run(sequence(
            {delay(0.1f), moveTo(0.2f, wing.ornamentShut), moveBy(0.05f, Point{} - shake), moveBy(0.05f, shake)}));
    }
    const auto locked = [this] {
        const float seconds = playOnce("Loading_Sprite", 0.05f);
        run(sequence({delay(seconds), call([this] { doLoad(); })}));
    };
    run(sequence({delay(0.1f), call([] { playSound(kCloseSound); }), delay(0.1f),
                  call([this] { playOnce("Loading_Light", 0.1f); }), delay(0.2f), call(locked)}));
}

void KovLoadingLayer::openDoors() {
    stopMoving();
    doors_ = Doors::opening;
    for (const Wing& wing : wings_) {
        wing.ornament->run(moveTo(0.3f, wing.ornamentOpen));
        wing.door->run(sequence({delay(0.3f), easeExponentialOut(moveTo(0.4f, wing.doorOpen))}));
    }
    const auto opened = [this] {
        doors_ = Doors::open;
        setVisible(false);
        notifications().post("MSG_NewerGuide_PlaySound");
    };
    run(sequence({delay(0.2f), call([] { playSound(kOpenSound); }), delay(0.1f), fadeOut(0.4f), call(opened)}));
}

float KovLoadingLayer::playOnce(const char* name, float frameSeconds) {
    KovAnimationManager& manager = *KovAnimationManager::sharedInstance();
    Animation* const animation = manager.animationWithName(name, frameSeconds);
    Sprite* const sprite = manager.spriteWithAnimationName(name);
    if (!animation || !sprite) return 0;
    sprite->setPosition(contentSize().width / 2, contentSize().height / 2);
    sprite->setOpacity(0);
    sprite->run(fadeIn(0.1f));
    sprite->run(sequence({animate(animation), removeSelf()}));
    addChild(sprite);
    return animation->delay() * static_cast<float>(animation->frames().size());
}

// --- the load ---

void KovLoadingLayer::start(Load load) {
    KovResManager::sharedInstance()->cancel(this);
    load_ = std::move(load);
    if (load_.showProgress) setProgress(0);
    if (doors_ == Doors::shut)
        doLoad();
    else if (doors_ != Doors::closing)
        closeDoors();
}

void KovLoadingLayer::doLoad() {
    if (doors_ != Doors::shut) {
        doors_ = Doors::shut;
        showBar(true);
        const int tips = KovJsonManager::getLoadingWPCount();
        const bool hasTip = load_.showProgress && tips > 0;
        const int tip = hasTip ? static_cast<int>(randomNumber() % static_cast<uint32_t>(tips)) + 1 : 0;
        tip_->setText(hasTip ? KovJsonManager::getLoadingWarmPrompt(tip) : "");
    }
    KovResManager::sharedInstance()->loadMultiAsync(load_.files, load_.steps, this,
                                                    [this](const KovResResult& result) { onLoaded(result); });
}

void KovLoadingLayer::onLoaded(const KovResResult& result) {
    const int done = result.nLoaded + result.nFailed;
    if (load_.showProgress && result.nTotal > 0)
        setProgress(static_cast<float>(done) / static_cast<float>(result.nTotal));
    if (done < result.nTotal) return;

    logInfo("Failed: %d Loaded: %d Total: %d", result.nFailed, result.nLoaded, result.nTotal);
    const Load load = std::exchange(load_, {});
    const Ref<Object> target(load.target.get());
    if (load.finishWhenDone || !target) finish();  // nobody else would open the doors
    if (target && load.callback) load.callback();
}

void KovLoadingLayer::finish() {
    if (doors_ == Doors::open || doors_ == Doors::opening) return;
    showBar(false);
    openDoors();
}

void KovLoadingLayer::cancel() {
    KovResManager::sharedInstance()->cancel(this);
    load_ = {};
    finish();
}
