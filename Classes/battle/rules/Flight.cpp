/*
 * Answers how long a skill's shot is under way and where on a figure it starts or lands, from the
 * skill's table values and plain geometry.
 */
#include "Classes/battle/rules/Flight.h"

#include <cmath>

using namespace engine;

static bool hasFixedTime(const KovBaseSkill& skill) { return skill.getfActiveBuffTime() >= 0.01f; }

// A speed of 0 gives no flight at all instead of a division by zero.
static float timeFor(float distance, float speed) { return speed > 0 ? distance / speed : 0; }

bool needsTargets(Trajectory trajectory) {
    return trajectory != Trajectory::falling && trajectory != Trajectory::overArea && trajectory != Trajectory::sweep &&
           trajectory != Trajectory::charge;
}

float flightTime(const KovBaseSkill& skill, Point from, Point to) {
    if (hasFixedTime(skill)) return skill.getfActiveBuffTime();
    return timeFor((to - from).length(), static_cast<float>(skill.getnBulletISpeed()));
}

float sweepTimeTo(const KovBaseSkill& skill, float height) {
    const float speed = hasFixedTime(skill) ? (kSweepTop - kSweepBottom) / skill.getfActiveBuffTime()
                                            : static_cast<float>(skill.getnBulletISpeed());
    // A fixed time of 2 seconds makes a speed of 900 / 2 = 450, so a unit at height 320 is struck
    // after 1 second. The speed loses its fraction, and one below 1 strikes at once.
    return timeFor(kSweepTop - height, std::trunc(speed));
}

Point offsetOnFigure(Point point, Point anchor, Size size, bool looksRight) {
    const Point part = point - anchor;
    return {(looksRight ? part.x : -part.x) * size.width, part.y * size.height};
}
