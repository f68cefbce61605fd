#pragma once
#include "Classes/ui/widgets/KovMovableSprite.h"

// A sign that the finger pulls down, and with it the chain that it may hang on. Lengths are design pixels.
class KovLinkMenuItem : public KovMovableSprite {
public:
    static KovLinkMenuItem* create(const std::string& picture, float pulled);
    using KovMovableSprite::init;
    bool init(const std::string& picture, float pulled);

    void hangFrom(float rail);  // so far above the sign's foot

private:
    float fLinkOffset = 0;
};
