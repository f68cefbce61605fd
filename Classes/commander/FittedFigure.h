#pragma once
#include "Classes/player/units/UnitTemplates.h"
#include "engine/skeleton/Skeleton.h"

// A unit at rest, as large as its box allows, standing on the node's place. Without a figure it is an empty node.
class FittedFigure : public engine::Node {
public:
    static constexpr engine::Size kUsualBox{150, 170};  // design pixels

    static FittedFigure* create(const UnitTemplate& kind, engine::Size box = kUsualBox);
    bool init(const UnitTemplate& kind, engine::Size box);

    // The answer to a tap: one of its actions, drawn by chance. Nothing while the last one still plays.
    void playAction();

private:
    engine::Skeleton* skeleton_ = nullptr;
};
