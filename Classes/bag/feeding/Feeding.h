#pragma once
#include "Classes/ui/widgets/KovMovableSprite.h"

// What the popups have in common in which soldiers are given experience items.

inline constexpr float kFeedingSeconds = 0.2f;  // that a bar takes for one item

void feedOnTapAndHold(KovMovableSprite& button, engine::Object* target, const KovMovableSprite::Handler& feed);
