#pragma once
#include <vector>

#include "engine/nodes/Sprite.h"

// A bar of equal segments, as many of them lit as the value says.
class KovProgressBar : public engine::Node {
public:
    // Names of sheet frames; as many segments as fit the width in points. Null when a frame is missing.
    static KovProgressBar* create(const std::string& fore, const std::string& back, float maxWidth);
    bool init(const std::string& fore, const std::string& back, float maxWidth);

    void setValue(float value);  // 0 to 1

private:
    engine::Ref<engine::SpriteFrame> fore_, back_;
    std::vector<engine::Sprite*> segments_;
};
