/*
 * Runs one handler on a tap and, once held for 0.7 seconds, again every 0.2.
 */
#include "Classes/bag/feeding/Feeding.h"

constexpr float kHoldSeconds = 0.7f;

void feedOnTapAndHold(KovMovableSprite& button, engine::Object* target, const KovMovableSprite::Handler& feed) {
    button.setClickEvent(target, feed);
    button.setRepeatEvent(target, feed, kHoldSeconds, kFeedingSeconds);
}
