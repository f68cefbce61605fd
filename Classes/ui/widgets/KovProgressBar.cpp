/*
 * Lays out a row of equal sprites once, then shows a value by swapping their frames between the
 * lit and the unlit one.
 */
#include "Classes/ui/widgets/KovProgressBar.h"

#include "engine/app/Director.h"
#include "engine/draw/FrameCache.h"

using namespace engine;

KovProgressBar* KovProgressBar::create(const std::string& fore, const std::string& back, float maxWidth) {
    return make<KovProgressBar>(fore, back, maxWidth);
}

bool KovProgressBar::init(const std::string& fore, const std::string& back, float maxWidth) {
    fore_ = frames().get(fore);
    back_ = frames().get(back);
    if (!fore_ || !back_) return false;
    const Size one = back_->sourceSize() / director().contentScale();
    constexpr float kRounding = 0.001f;  // what fits exactly does so at every content scale
    // Segments of 10 in a width of 105 make 10. A quotient that comes out as 9.9999 would be cut
    // to 9 without the small addition.
    const int count = static_cast<int>(maxWidth / one.width + kRounding);
    for (int i = 0; i < count; ++i) {
        Sprite* const segment = Sprite::createWithFrame(back_);
        segment->setAnchor(0, 0);
        segment->setPosition(static_cast<float>(i) * one.width, 0);
        addChild(segment);
        segments_.push_back(segment);
    }
    // The bar is as wide as its segments, 100 in that case, not as the width it was offered.
    setContentSize({static_cast<float>(count) * one.width, one.height});
    return true;
}

void KovProgressBar::setValue(float value) {
    // A segment that is reached in part is lit: 0.25 of 10 segments is 2.5, which lights three.
    // Zero lights none.
    const float lit = value * static_cast<float>(segments_.size());
    for (size_t i = 0; i < segments_.size(); ++i) segments_[i]->setFrame(static_cast<float>(i) < lit ? fore_ : back_);
}
