/*
 * Makes sprites that already carry their actions, so that a caller has only to place them. The
 * animated ones get their frames by name from the shared animation manager.
 */
#include "Classes/ui/widgets/Looping.h"

#include "Classes/framework/loading/KovAnimationManager.h"
#include "Classes/ui/Place.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr float kLightTurn = 15, kLightSeconds = 0.5f;

Sprite* createLooping(const std::string& animation, float frameSeconds, float pauseSeconds) {
    KovAnimationManager& manager = *KovAnimationManager::sharedInstance();
    Animation* const round = manager.animationWithName(animation, frameSeconds);
    // An empty sprite instead of null, so that the caller can place it without a check.
    if (!round) return Sprite::create();
    Sprite* const sprite = manager.spriteWithAnimationName(animation);
    sprite->run(forever(sequence({animate(round), delay(pauseSeconds)})));
    return sprite;
}

Sprite* createOnce(const std::string& animation, float frameSeconds, std::function<void()> then) {
    Animation* const frames = KovAnimationManager::sharedInstance()->animationWithName(animation, frameSeconds);
    Sprite* const sprite = frames ? Sprite::createWithFrame(frames->frames().front()) : Sprite::create();
    // The callback runs before the sprite removes itself. A delay of 0 fills the place of a
    // missing animation or callback.
    sprite->run(sequence({frames ? animate(frames) : delay(0), then ? call(std::move(then)) : delay(0), removeSelf()}));
    return sprite;
}

Sprite* createTurningLight() {
    Sprite* const light = createPicture("Image/Public/Public_Light_Rotation.png");
    // Each turn is relative to the last, so the steps of 15 add up to a steady rotation.
    light->run(forever(rotateBy(kLightSeconds, kLightTurn)));
    return light;
}
