/*
 * Stretches one sprite across its area and moves it from top to foot in an endless sequence of
 * actions.
 */
#include "Classes/ui/widgets/KovScanLineLayer.h"

#include "engine/actions/Action.h"

using namespace engine;

KovScanLineLayer* KovScanLineLayer::create(Size size) { return make<KovScanLineLayer>(size); }

bool KovScanLineLayer::init(Size size) {
    line_ = Sprite::createWithFrameName("Public_Dec_GeHangSaoMiao.png");
    if (!line_) return false;
    setContentSize(size);
    line_->setAnchor(0, 0);
    line_->setScale(size.width / line_->contentSize().width, 1);
    addChild(line_);
    setLineTop();
    return true;
}

void KovScanLineLayer::setLineTop() {
    const Point top{0, contentSize().height - line_->contentSize().height};
    // The running loop has to stop first, or two of them would move the line at once.
    line_->stopAllActions();
    // A round takes 3.1 seconds: 2.5 of falling, 0.1 of fading out and 0.5 of waiting. The jump
    // back to the top happens while the line is faded out.
    line_->run(forever(sequence(
        {moveTo(0, top), fadeTo(0, 0), together({fadeIn(0.1f), moveTo(2.5f, {})}), fadeOut(0.1f), delay(0.5f)})));
}
