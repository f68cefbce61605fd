/*
 * Builds a framed input field and turns taps into keyboard focus. init() centres a clipping node
 * in the frame, puts the caller's text inside and registers the touch callbacks. It has to succeed
 * first, because the touch handler and the accessors go through text_ without a check.
 */
#include "Classes/ui/fields/TextBox.h"

#include "Classes/ui/Place.h"
#include "engine/nodes/ClipNode.h"

using namespace engine;

constexpr float kMargin = 10;   // left and right of the text, design pixels
constexpr float kOverhang = 4;  // slanted letters reach beyond their place

Size TextBox::innerSize(Size size, float marginY) {
    return {size.width - scaled(2 * kMargin), size.height - scaled(2 * marginY)};
}

bool TextBox::init(const std::string& frameImage, Size size, TypedText* text) {
    if (!text) return false;
    NineSlice::init();
    if (!frameImage.empty()) setFrame(SpriteFrame::createFromFile(frameImage));
    setContentSize(size);
    text_ = text;
    const float overhang = scaled(kOverhang);
    ClipNode* const clip = ClipNode::create({text->getm_ShowSize().width + 2 * overhang, text->getm_ShowSize().height});
    clip->setAnchor(0.5f, 0.5f);
    clip->setPosition(size.width / 2, size.height / 2);
    addChild(clip);
    Node* const area = Node::create();
    // Makes up for the wider clip: with 4 pixels added on either side, the text starts at 4 and
    // stays centred.
    area->setPosition(overhang, 0);
    area->addChild(text);
    clip->addChild(area);
    listenToTouches({[this](Touch& touch) { return onTouchBegan(touch); },
                     [this](Touch& touch) { onTouchMoved(touch); },
                     [this](Touch& touch) { onTouchEnded(touch); },
                     {}});
    return true;
}

bool TextBox::onTouchBegan(Touch& touch) {
    containsWorldPoint(touch.location()) ? text_->attachWithIME() : text_->detachWithIME();
    return false;
}
