// What flies: bullets, and the shows that are whole figures.
#include <algorithm>
#include <cmath>

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/effects/BattleEffects.h"
#include "Classes/battle/effects/KovBulletSpr.h"
#include "Classes/player/skills/BaseSkill.h"
#include "Classes/ui/Place.h"
#include "engine/actions/Action.h"
#include "engine/skeleton/Skeleton.h"

using namespace engine;

constexpr float kDegreesInRadian = 180 / 3.1415926f;
constexpr int kStrongestEasing = 100;
constexpr float kEasingPerRate = 20;
constexpr float kDownwards = 90, kHoverScale = 2, kHoverSeconds = 1.8f;
constexpr int kShowZ = 41;
constexpr float kShowStays = 0.02f;
constexpr const char* kShows[] = {"hlyz", "gsjq", "zkdd"};  // by BattleEffects::Show
constexpr const char* kCharge = "zbkc";
constexpr const char* kShowAnimation = "animation";

namespace {

// Bullets are drawn pointing right, so a mirrored one points left before it is turned.
void pointAlong(Node& bullet, Point way) {
    // Turning the way around makes up for the mirroring: a mirrored bullet that flies straight
    // left gets the way to the right, and so a rotation of 0.
    if (bullet.scaleX() < 0) way = way * -1;
    // Rotation runs clockwise and atan2 counterclockwise, hence the minus: straight down is -90
    // for atan2 and becomes 90.
    bullet.setRotation(-std::atan2(way.y, way.x) * kDegreesInRadian);
}

// Keeps a bullet's nose on the curve whose first control point is its start. Both points count from there.
class FollowCurve : public TimedAction {
public:
    FollowCurve(float seconds, Point control, Point end) : TimedAction(seconds), control_(control), end_(end) {}

    // This is the curve's derivative without its factor 3 * part, which changes the length but not
    // the direction. At part 0 the nose points to the control point, and at part 1 from the
    // control point to the end.
    void update(float part) override { pointAlong(*node_, control_ * (2 - 3 * part) + end_ * part); }

private:
    Point control_, end_;
};

// The sign picks the kind of easing and the size its rate: -60 eases out at rate 3, 40 eases in at
// rate 2, and 0 leaves the flight even. The clamp keeps the rate at 5 or below.
ActionRef eased(TimedActionRef flight, const KovBaseSkill& skill) {
    const int easing = std::clamp(skill.getnBulletASpeed(), -kStrongestEasing, kStrongestEasing);
    const float rate = static_cast<float>(std::abs(easing)) / kEasingPerRate;
    return easing < 0 ? easeOut(flight, rate) : easing > 0 ? easeIn(flight, rate) : flight;
}

void leaveAfter(Node& bullet, ActionRef flight) { bullet.run(sequence({std::move(flight), removeSelf()})); }

std::string fileOfShow(const std::string& name, const char* ending) { return "Image/Skeleton/" + name + ending; }

}  // namespace

// Shortens the way to the target by the ratio and turns it about the start. The angle changes sign
// for a flight to the left: with ratio 0.5 and 90 degrees, targets at (100, 0) and (-100, 0) seen
// from the start both give (0, 50).
Point GetBulletBezierControl2Point(Point from, Point to, float ratio, float degrees) {
    const float angle = (from.x <= to.x ? degrees : -degrees) / kDegreesInRadian;
    const float cos = std::cos(angle), sin = std::sin(angle);
    const Point way = (to - from) * ratio;
    return from + Point{way.x * cos - way.y * sin, way.y * cos + way.x * sin};
}

// --- bullets ---

KovBulletSpr* BattleEffects::addBullet(Point at, const KovBaseSkill& skill) {
    KovBulletSpr* const bullet = KovBulletSpr::create(battle().GetBulletDataFromId(skill.getnBulletId()));
    if (!bullet) return nullptr;
    bullet->setPosition(at);
    bullets_->addChild(bullet);
    return bullet;
}

void BattleEffects::CreateBulletAni(const Shot& shot, const KovBaseSkill& skill) {
    KovBulletSpr* const bullet = addBullet(shot.from, skill);
    if (!bullet) return;
    // A negative width mirrors the bullet. It must be set before pointAlong, which reads the sign
    // of the scale.
    bullet->setScale(shot.isFlipped ? -shot.scale : shot.scale, shot.scale);
    if (shot.isStraight) {
        if (shot.rotates) pointAlong(*bullet, shot.to - shot.from);
        return leaveAfter(*bullet, eased(moveTo(shot.seconds, shot.to), skill));
    }

    // The skill gives the depth in percent of the way, so 50 puts the control point at half the
    // distance.
    const float depth = static_cast<float>(skill.getnTrajectoryArg1()) / 100;
    const Point control =
        GetBulletBezierControl2Point(shot.from, shot.to, depth, static_cast<float>(skill.getnTrajectoryArg2()));
    if (shot.rotates) {
        // At depth 0 the control point falls on the start and gives no direction, so the bullet is
        // aimed at the target instead.
        pointAlong(*bullet, (depth > 0 ? control : shot.to) - shot.from);
        // The turn runs beside the flight, and must have the same seconds and easing, or the nose
        // would run ahead of the curve or lag behind it.
        bullet->run(eased(new FollowCurve(shot.seconds, control - shot.from, shot.to - shot.from), skill));
    }
    leaveAfter(*bullet, eased(bezierTo(shot.seconds, shot.from, control, shot.to), skill));
}

void BattleEffects::CreateSpecialBullet1(Point from, Point to, float seconds, const KovBaseSkill& skill) {
    KovBulletSpr* const bullet = addBullet(from, skill);
    if (!bullet) return;
    // The nose points down whatever the way to the target is.
    bullet->setRotation(kDownwards);
    leaveAfter(*bullet, eased(moveTo(seconds, to), skill));
}

void BattleEffects::CreateSpecialBullet2(Point at, const KovBaseSkill& skill) {
    KovBulletSpr* const bullet = addBullet(at, skill);
    if (!bullet) return;
    bullet->setScale(kHoverScale);
    leaveAfter(*bullet, delay(kHoverSeconds / battle().speed()));
}

void BattleEffects::CreateSpecialBullet3(Point from, Point to, float seconds, const KovBaseSkill& skill) {
    // Flies at an even pace, without the skill's easing, and isn't turned towards its target.
    if (KovBulletSpr* const bullet = addBullet(from, skill)) leaveAfter(*bullet, moveTo(seconds, to));
}

// --- shows ---

std::vector<std::string> BattleEffects::files() {
    std::vector<std::string> all{fileOfShow(kCharge, ".atlas")};
    for (const char* const show : kShows) all.push_back(fileOfShow(show, ".atlas"));
    return all;
}

Skeleton* BattleEffects::addShow(const std::string& name, Point at, bool looksRight, int z) {
    Skeleton* const show = Skeleton::create(fileOfShow(name, ".json"), fileOfShow(name, ".atlas"), scaled(1));
    if (!show) return nullptr;
    show->setTimeScale(battle().speed());
    show->setFlippedX(!looksRight);
    show->setPosition(at);
    // Shows hang on the field itself and not among the bullets, so each caller has to see to their
    // removal.
    field_.addChild(show, z);
    return show;
}

void BattleEffects::CreateSpecialBullet_HLYZ(Point at, bool looksRight, Show kind) {
    // The kinds count from 1 and the names from 0, so missiles, which is 3, takes the last name. A
    // new kind needs its name at the same place in the list.
    Skeleton* const show = addShow(kShows[static_cast<size_t>(kind) - 1], at, looksRight, kShowZ);
    if (!show) return;
    // The callback only starts a short delay that ends in removal, so the skeleton isn't destroyed
    // while it is still calling its own onEnd.
    const auto onAnimateEnd_HLYZ = [show](int, const std::string&) { leaveAfter(*show, delay(kShowStays)); };
    show->onEnd = onAnimateEnd_HLYZ;
    // Without the animation no end would be told, and the show would stay on the field, so it is
    // removed at once.
    if (!show->setAnimation(0, kShowAnimation, false)) show->removeFromParent();
}

void BattleEffects::CreateSpecialBullet_ZBKC(Point from, Point to, bool looksRight, int z, float seconds) {
    Skeleton* const show = addShow(kCharge, from, looksRight, z);
    if (!show) return;
    // The animation loops for as long as the flight lasts; the end of the move removes the figure.
    show->setAnimation(0, kShowAnimation, true);
    leaveAfter(*show, moveTo(seconds, to));
}
