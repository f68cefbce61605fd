/*
 * Stores the frames, delay and number of rounds; init also accepts an empty list of frames, with
 * which Animate ends at once.
 */
#include "engine/actions/Animation.h"

namespace engine {

Animation* Animation::create(std::vector<Ref<SpriteFrame>> frames, float delay, int loops) {
    return make<Animation>(std::move(frames), delay, loops);
}

bool Animation::init(std::vector<Ref<SpriteFrame>> frames, float delay, int loops) {
    frames_ = std::move(frames);
    delay_ = delay;
    loops_ = loops;
    return true;
}

}  // namespace engine
