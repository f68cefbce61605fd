#pragma once
#include "Classes/player/skills/BaseSkill.h"
#include "engine/base/Geometry.h"

// How a skill gets from its caster to its targets, by the number that the table gives it. Lengths are design pixels,
// times seconds at normal speed.
enum class Trajectory {
    straight,  // these two turn with their flight,
    curved,
    none,
    straightUpright,  // and these don't
    curvedUpright,
    falling,
    overArea,
    onTarget,
    sweep,
    bombers,
    helicopters,
    charge,
    missiles,
};

inline Trajectory trajectoryOf(const KovBaseSkill& skill) {
    return static_cast<Trajectory>(skill.getnTrajectoryType());
}

bool needsTargets(Trajectory trajectory);  // the others are shown also where nobody stands

// The table's time if it gives one, else the bullet's own; one without a speed lands at once.
float flightTime(const KovBaseSkill& skill, engine::Point from, engine::Point to);

// A sweep falls from top to bottom of the field, and strikes each unit as it passes.
constexpr float kSweepTop = 770, kSweepBottom = -130;
float sweepTimeTo(const KovBaseSkill& skill, float height);

// From a figure's anchor to another of its points; both are parts of its size. Rivals look the other way.
engine::Point offsetOnFigure(engine::Point point, engine::Point anchor, engine::Size size, bool looksRight);
