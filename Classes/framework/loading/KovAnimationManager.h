#pragma once
#include <string>
#include <unordered_map>

#include "engine/actions/Animation.h"
#include "engine/nodes/Sprite.h"

// The frame animations of the animation table by name. Each is built once, with its sheet, and stays until that
// is removed.
class KovAnimationManager {
public:
    static KovAnimationManager* sharedInstance();

    // Null when the table or the sheet lacks it. `delay` (seconds a frame) counts when the table gives none, and then
    // for all who play this animation.
    engine::Animation* animationWithName(const std::string& name, float delay);
    // A sprite that shows the first frame, to run the animation on.
    engine::Sprite* spriteWithAnimationName(const std::string& name);

    static std::string sheetOf(const std::string& name) { return "Image/Animation/" + name + ".plist"; }
    void removeForSheet(const std::string& sheet);  // who plays its animation plays on
    void removeAll();

private:
    engine::Animation* find(const std::string& name);

    std::unordered_map<std::string, engine::Ref<engine::Animation>> animations_;
};
