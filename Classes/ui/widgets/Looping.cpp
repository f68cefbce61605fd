#include "Classes/ui/widgets/Looping.h"

#include "Classes/framework/loading/KovAnimationManager.h"
#include "engine/actions/Action.h"

using namespace engine;

Sprite* createLooping(const std::string& animation, float frameSeconds, float pauseSeconds) {
    KovAnimationManager& manager = *KovAnimationManager::sharedInstance();
    Animation* const round = manager.animationWithName(animation, frameSeconds);
    if (!round) return Sprite::create();
    Sprite* const sprite = manager.spriteWithAnimationName(animation);
    sprite->run(forever(sequence({animate(round), delay(pauseSeconds)})));
    return sprite;
}
