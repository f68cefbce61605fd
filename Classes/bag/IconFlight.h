#pragma once
#include <functional>
#include <vector>

#include "Classes/ui/icons/KovIcon.h"

constexpr float kIconFlightTime = 0.35f;  // seconds until the target shines

// How the making of an item is shown: a copy of each source hops up and dives into the target, which then shines. The
// copies fly on `stage`, which holds all of them. No touch is taken until `then` is called; a stage that leaves
// earlier lifts the block and calls nothing.
void flyIcons(engine::Node* stage, const std::vector<KovIcon*>& sources, KovIcon* target,
              std::function<void()> then = {});
