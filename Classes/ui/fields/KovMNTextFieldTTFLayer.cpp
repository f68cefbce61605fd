#include "Classes/ui/fields/KovMNTextFieldTTFLayer.h"

using namespace engine;

constexpr float kMarginY = 8;  // design pixels

KovMNTextFieldTTFLayer* KovMNTextFieldTTFLayer::create(const std::string& frameImage, Size size, float fontSize,
                                                       const std::string& fontName, Color color) {
    return make<KovMNTextFieldTTFLayer>(frameImage, size, fontSize, fontName, color);
}

bool KovMNTextFieldTTFLayer::init(const std::string& frameImage, Size size, float fontSize, const std::string& fontName,
                                  Color color) {
    cursor_ = KovMNTextFieldTTFCursor::create(innerSize(size, kMarginY), fontSize, fontName, color);
    return TextBox::init(frameImage, size, cursor_);
}

bool KovMNTextFieldTTFLayer::onTouchBegan(Touch& touch) {
    const bool wasOpen = input().hasKeyboard(cursor_);
    TextBox::onTouchBegan(touch);
    if (!containsWorldPoint(touch.location())) return false;
    topBefore_ = cursor_->position().y;
    if (!wasOpen) cursor_->moveCaretTo(touch.location());
    return wasOpen;
}

void KovMNTextFieldTTFLayer::onTouchMoved(Touch& touch) {
    const float dragged = convertToNodeSpace(touch.location()).y - convertToNodeSpace(touch.start()).y;
    cursor_->scrollTo(topBefore_ + dragged);
}

void KovMNTextFieldTTFLayer::onTouchEnded(Touch& touch) { cursor_->moveCaretTo(touch.location()); }
