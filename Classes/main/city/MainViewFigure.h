#pragma once
#include <functional>

#include "Classes/ui/guide/KovGuideMenuItem.h"
#include "engine/nodes/Layer.h"
#include "engine/skeleton/Skeleton.h"

class UnitTemplate;

// A unit that stands in the city, breathes, and can be touched: one of the formation, the reward of an
// event, a monster.
class MainViewFigure : public engine::Layer {
public:
    // Null when the tables lack its display model.
    static MainViewFigure* create(const UnitTemplate& kind, float scale, std::function<void()> touched);
    bool init(const UnitTemplate& kind, float scale, std::function<void()> touched);

    void addShadow(int armorType);

    KovGuideMenuItem* getpMenuItem() const { return pMenuItem; }
    bool isOnGround() const { return isOnGround_; }

protected:
    // With a size and a place for its feet of its own, in points.
    void init(const UnitTemplate& kind, engine::Size size, engine::Point feet, float scale,
              std::function<void()> touched);

    engine::Ref<engine::Skeleton> skeleton_;  // null when its files are missing

private:
    engine::Ref<KovGuideMenuItem> pMenuItem;
    engine::Point feet_;
    bool isOnGround_ = true;
};
