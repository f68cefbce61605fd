#pragma once
#include <string>

#include "Classes/ui/KovRootUILayer.h"
#include "engine/nodes/Sprite.h"

// A picture that stands directly on the device layer, at a place given as parts of the screen.
class KovRootSprite : public engine::Sprite {
public:
    static KovRootSprite* create(const std::string& file);
    static KovRootSprite* createWithSpriteFrame(engine::SpriteFrame* frame);
    static KovRootSprite* createWithSpriteFrameName(const std::string& name);

    // The types behind kBottomCenter count as kBottomLeft.
    static KovRootSprite* DrawRSByFile(const std::string& file, float relX, float relY, ROOTACHTYPE type);
    static KovRootSprite* DrawRSBySpriteFrameName(const std::string& name, float relX, float relY, ROOTACHTYPE type);
};
