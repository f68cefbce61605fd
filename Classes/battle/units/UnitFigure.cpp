/*
 * Draws a unit as a skeleton with a health bar above it. wear looks up the model, places the bar
 * by it and puts in a new skeleton, which takes over the speed and direction held here, so these
 * survive a change of body. Later calls reach the skeleton worn at the time, and are harmless when
 * none could be loaded. The bar is two strips over a background: the front one shows the health at
 * once, the red one behind it catches up after a blow.
 */
#include "Classes/battle/units/UnitFigure.h"

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/rules/Flight.h"
#include "Classes/player/units/UnitTemplates.h"
#include "Classes/ui/Place.h"
#include "engine/actions/Action.h"
#include "engine/base/Log.h"

using namespace engine;

constexpr Size kBar{76, 12};
constexpr int kBodyZ = 1, kBarZ = 2;
constexpr int kMainTrack = 0, kFlinchTrack = 1;
constexpr float kOldBodySeconds = 0.1f, kRedStays = 1, kRedFades = 1;

// The bars lie in the middle of what is round them, which is larger on a rival's, and are cut on the right.
constexpr Spot inFrame(int z) { return {{-kBar.width / 2, 0}, {0, 0.5f}, z, Node::kNoTag, {0.5f, 0.5f}}; }

static void cut(Sprite& bar, float share) {
    // The share is of the width, from the left: 0.25 keeps 19 of the 76 units, before scaling.
    bar.setTextureRect({0, 0, scaled(kBar.width) * share, scaled(kBar.height)});
}

UnitFigure* UnitFigure::create(const UnitTemplate& kind, bool isOwn) { return make<UnitFigure>(kind, isOwn); }

bool UnitFigure::init(const UnitTemplate& kind, bool isOwn) {
    isOwn_ = isOwn;
    setPassesOpacity(true);
    pBloodBG = placePicture(this, isOwn ? "Image/BattleUI/BUBloodBG.png" : "Image/BattleUI/BURivalBloodBG.png",
                            {{}, {0.5f, 0.5f}, kBarZ});
    pBloodBG->setPassesOpacity(true);
    pRBloodBar = placePicture(pBloodBG, "Image/BattleUI/BUBloodRBar.png", inFrame(0));
    pGBloodBar = placePicture(pBloodBG, "Image/BattleUI/BUBloodGBar.png", inFrame(1));
    wear(kind);
    return true;
}

void UnitFigure::wear(const UnitTemplate& kind) {
    const KovBUModelData* const known = battle().GetModelDataFromId(kind.getnSkeletonArgId());
    if (!known) logWarning("加载数据模型出错，错误Id为%d", kind.getnSkeletonArgId());
    model_ = known ? *known : KovBUModelData();
    const Size size = model_.getsModelSize();
    // Puts the bar's lower edge on the model's top: with the anchor at 0.25 of a height of 100,
    // that is 75 up, plus half a bar.
    pBloodBG->setPosition(0, (1 - model_.gettAnBPoint().y) * size.height + scaled(kBar.height / 2));

    if (pSkeleton) removeOldSkeleton();
    const std::string file = "Image/Skeleton/" + kind.getsSkeletonId();
    pSkeleton = Skeleton::create(file + ".json", file + ".atlas", scaled(1));
    if (!pSkeleton) return;
    pSkeleton->setPosition(offsetOnFigure({0.5f, 0}, model_.gettAnPoint(), size, isOwn_));
    // An own figure is flipped while it is turned, a rival's while it isn't.
    pSkeleton->setFlippedX(isOwn_ == isTurned_);
    pSkeleton->setTimeScale(speed_);
    pSkeleton->onEnd = [this](int track, const std::string&) {
        // Flinches run on the other track and must not report the end of what play started.
        if (track == kMainTrack && onEnd) onEnd();
    };
    addChild(pSkeleton, kBodyZ);
}

void UnitFigure::removeOldSkeleton() {
    // The old body is still shown for 0.1 s; an animation ending on it must not be taken for one
    // of the new body.
    pSkeleton->onEnd = nullptr;
    pSkeleton->run(sequence({delay(kOldBodySeconds), removeSelf()}));
}

void UnitFigure::play(const std::string& animation, bool loops) {
    if (pSkeleton && !pSkeleton->setAnimation(kMainTrack, animation, loops))
        logMissing("animation of a figure", animation);
}

void UnitFigure::flinch() {
    if (pSkeleton) pSkeleton->setAnimation(kFlinchTrack, "under", false);
}

void UnitFigure::turnAround() {
    isTurned_ = !isTurned_;
    if (pSkeleton) pSkeleton->setFlippedX(isOwn_ == isTurned_);
}

void UnitFigure::setSpeed(float speed) {
    speed_ = speed;
    if (pSkeleton) pSkeleton->setTimeScale(speed);
}

Rect UnitFigure::bar() const {
    const Size size = scaled(kBar);
    const Point middle = pBloodBG->position();
    return {middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height};
}

void UnitFigure::UpdateBloodRect(float health, bool isBlow) {
    health_ = health;
    cut(*pGBloodBar, health);
    if (!isBlow) return cut(*pRBloodBar, health);
    // A second blow during the wait cuts just the front strip. From 1 to 0.7 to 0.5, red stays at
    // 1 and then drops straight to 0.5, the last health_.
    if (std::exchange(bReducingBlood, true)) return;
    pRBloodBar->run(sequence({delay(kRedStays), fadeOut(kRedFades), call([this] { onReduceBloodEnd(); })}));
}

void UnitFigure::onReduceBloodEnd() {
    bReducingBlood = false;
    pRBloodBar->setOpacity(255);
    cut(*pRBloodBar, health_);
}
