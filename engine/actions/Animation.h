#pragma once
#include <vector>

#include "engine/base/Object.h"
#include "engine/draw/SpriteFrame.h"

namespace engine {

// Frames shown one after the other. Shared by everybody who plays it: a new delay holds for all.
class Animation : public Object {
public:
    static Animation* create(std::vector<Ref<SpriteFrame>> frames, float delay, int loops = 1);
    bool init(std::vector<Ref<SpriteFrame>> frames, float delay, int loops);

    const std::vector<Ref<SpriteFrame>>& frames() const { return frames_; }
    float delay() const { return delay_; }
    void setDelay(float seconds) { delay_ = seconds; }
    int loops() const { return loops_; }

protected:
    ~Animation() override = default;

private:
    std::vector<Ref<SpriteFrame>> frames_;
    float delay_ = 0;
    int loops_ = 1;
};

}  // namespace engine
