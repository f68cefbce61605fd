#pragma once
#include <functional>

#include "engine/nodes/Node.h"

// Two pictures of words that meet on the node's place in a glow, sparkle, and rise away. It calls `done` and leaves.
engine::Node* createWordBanner(const char* first, const char* second, std::function<void()> done);
