#pragma once
#include <string>

#include "engine/nodes/Layer.h"

class CmadBaseCommander;

// The close-up of a commander who casts, over the darkened field. Hidden while it shows nobody; it posts
// "MSG_BATTLE_FSShowLayerRemove" when both sides are done.
class KovCFSkillShowLayer : public engine::ColorLayer {
public:
    static KovCFSkillShowLayer* create();
    bool init();

    // Nothing happens while that side shows somebody. The seconds are those of the battle's clock.
    void AddSkeleton(bool isLeft, const CmadBaseCommander& commander, engine::Point at, float healthRatio,
                     const std::string& animation, float seconds);

private:
    void onEndSkeletonAnimation(engine::Ref<engine::Node>& avatar);

    engine::Ref<engine::Node> pAvatar_L, pAvatar_R;  // null while that side shows nobody
};
