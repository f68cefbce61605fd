#pragma once
#include <string>
#include <utility>

#include "Classes/framework/data/Table.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "engine/skeleton/Skeleton.h"

// Something that stands in the guild's town: a building to be touched, or scenery. What has an animation plays it a few
// times, rests for a while, and begins again.
class KovGuildBuilding : public engine::Layer {
public:
    static KovGuildBuilding* create(const TableRow& row);  // null for a type that nobody knows
    bool init(const TableRow& row);

    bool isOpen() const { return isOpen_; }
    KovMovableSprite* button() const { return button_; }  // null for scenery

private:
    enum Type { picture, building, blinking, decoration };
    using Range = std::pair<int, int>;  // the second is never reached, unless it is the first

    engine::Node* createFigure(const TableRow& row, engine::Size ground);
    void addButton(const TableRow& row);
    void setTitle(const std::string& title);
    void showAnimation();

    bool isOpen_ = false;
    KovMovableSprite* button_ = nullptr;

    engine::Ref<engine::Skeleton> skeleton_;
    std::string animation_;  // while it rests: the same with a 2 at its end
    Range restTime_, playCount_;
    int playsLeft_ = 0;
};
