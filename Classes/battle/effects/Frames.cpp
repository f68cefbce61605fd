/*
 * Makes sprites that already run a named animation, either once with removal at the end or
 * forever. Both take a private copy of the shared animation, so that the pace can be set for one
 * sprite alone.
 */
#include "Classes/battle/effects/Frames.h"

#include "Classes/framework/loading/KovAnimationManager.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr float kFrameSeconds = 0.1f;  // unless the table says otherwise

static Animation* ownCopy(const std::string& name, float speed) {
    const Animation* const shared = KovAnimationManager::sharedInstance()->animationWithName(name, kFrameSeconds);
    // Dividing the delay sets the pace: 0.1 seconds a frame becomes 0.05 at speed 2.
    return shared ? Animation::create(shared->frames(), shared->delay() / speed) : nullptr;
}

static Sprite* firstFrameOf(const Animation* animation) {
    return animation ? Sprite::createWithFrame(animation->frames().front()) : Sprite::create();
}

Sprite* playFramesOnce(const std::string& name, float speed, std::function<void()> ended) {
    Animation* const animation = ownCopy(name, speed);
    Sprite* const sprite = firstFrameOf(animation);
    // A missing animation still gets a step, so that the callback is called and the sprite
    // removed; a chain that waits for the end doesn't stall.
    std::vector<ActionRef> steps{animation ? animate(animation) : delay(0)};
    // Called before the removal, while the sprite is still in its place.
    if (ended) steps.push_back(call(std::move(ended)));
    steps.push_back(removeSelf());
    sprite->run(sequence(std::move(steps)));
    return sprite;
}

Sprite* playFramesForever(const std::string& name, float speed) {
    Animation* const animation = ownCopy(name, speed);
    Sprite* const sprite = firstFrameOf(animation);
    if (animation) sprite->run(forever(animate(animation)));
    return sprite;
}
