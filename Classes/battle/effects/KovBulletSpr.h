#pragma once
#include "engine/nodes/Sprite.h"

class KovBulletTempData;

// A bullet with the flame behind it, heard as it is made. Whoever makes it lets it fly.
class KovBulletSpr : public engine::Sprite {
public:
    static KovBulletSpr* create(const KovBulletTempData* data);  // null without data, or with nothing to show
    bool init(const KovBulletTempData* data);
};
