#pragma once
#include "engine/app/Director.h"
#include "engine/nodes/Layer.h"

// What lies between a screen and the ones below it, as large as the whole screen. A clear one draws nothing.
inline engine::ColorLayer* createMask(bool dark) {
    constexpr uint8_t kDark = 204;
    return engine::ColorLayer::create({0, 0, 0, dark ? kDark : uint8_t{0}}, engine::director().visibleSize());
}
