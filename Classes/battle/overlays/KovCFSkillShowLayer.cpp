/*
 * Shows a casting commander enlarged over a dark layer, one figure for each side. AddSkeleton()
 * fills a side, reveals the layer and sets a timer on the battle's clock; when it fires, that side
 * is emptied. The layer hides and posts its message once both sides are empty.
 */
#include "Classes/battle/overlays/KovCFSkillShowLayer.h"

#include <algorithm>

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/effects/Frames.h"
#include "Classes/battle/units/UnitFigure.h"
#include "Classes/ui/Place.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr Color kDark{0, 0, 0, 180};
constexpr float kZoom = 1.3f;
constexpr float kLeap = 30;      // must not carry his cap into his bar
constexpr float kHeadroom = 18;  // from the bar's lower edge
constexpr float kSinkRate = 2;

KovCFSkillShowLayer* KovCFSkillShowLayer::create() { return make<KovCFSkillShowLayer>(); }

bool KovCFSkillShowLayer::init() {
    ColorLayer::init(kDark, director().visibleSize());
    setVisible(false);
    return true;
}

void KovCFSkillShowLayer::AddSkeleton(bool isLeft, const CmadBaseCommander& commander, Point at, float healthRatio,
                                      const std::string& animation, float seconds) {
    // Refers to the member itself, not to a copy; the timer below keeps this reference to know
    // which side to clear.
    Ref<Node>& avatar = isLeft ? pAvatar_L : pAvatar_R;
    if (avatar) return;

    UnitFigure* const figure = UnitFigure::create(commander, isLeft);
    figure->setPosition(at);
    figure->UpdateBloodRect(healthRatio, false);
    figure->liftBar(scaled(kLeap));
    figure->setSpeed(battle().speed());  // or the shorter close-up of a quick battle would end in mid-gesture
    figure->play(animation, false);
    figure->run(sequence({scaleTo(seconds / 2, kZoom), scaleTo(seconds / 2, 1)}));
    // One who flies would grow beyond the top of the screen, so he sinks meanwhile.
    const float top = at.y + (figure->bar().y + scaled(kHeadroom)) * kZoom;
    // Taking a screen scale of 1, a height of 640, feet at 500 and a bar at 100, the top is 500 +
    // 118 * 1.3 = 653.4, so he sinks by 13.4. One who has room enough stays at his height.
    const Point lowered{at.x, at.y - std::max(top - contentSize().height, 0.0f)};
    // Down in the first half and back in the second, in time with the growing and shrinking.
    figure->run(sequence({easeOut(moveTo(seconds / 2, lowered), kSinkRate), moveTo(seconds / 2, at)}));
    Sprite* const flash = playFramesOnce("CFSkillEffect", battle().speed());
    flash->setPosition(figure->feet());
    figure->addChild(flash);

    addChild(avatar = figure);
    setVisible(true);
    battle().clock().once(figure, BattleTimer::closeUp, seconds, [this, &avatar] { onEndSkeletonAnimation(avatar); });
}

void KovCFSkillShowLayer::onEndSkeletonAnimation(Ref<Node>& avatar) {
    // The side is emptied before the check below, so the last figure to go finds both null.
    std::exchange(avatar, nullptr)->removeFromParent();
    if (pAvatar_L || pAvatar_R) return;
    setVisible(false);
    notifications().post("MSG_BATTLE_FSShowLayerRemove");
}
