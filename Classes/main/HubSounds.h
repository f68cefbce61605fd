#pragma once
#include "Classes/framework/device/UiSound.h"

// The effects of the main scene.
namespace HubSound {
constexpr UiSound none{0}, enter{136200001}, unfold{136200002}, fold{136200003}, back{136200007}, popup{136200010},
    tap{136200012};
}
