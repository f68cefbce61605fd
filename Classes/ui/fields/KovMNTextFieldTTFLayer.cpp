/*
 * Puts the multi-line cursor into a framed box and turns touches into caret moves and scrolling. A
 * drag is measured from where the text stood when the touch began.
 */
#include "Classes/ui/fields/KovMNTextFieldTTFLayer.h"

using namespace engine;

constexpr float kMarginY = 8;  // design pixels

KovMNTextFieldTTFLayer* KovMNTextFieldTTFLayer::create(const std::string& frameImage, Size size, float fontSize,
                                                       const std::string& fontName, Color color) {
    return make<KovMNTextFieldTTFLayer>(frameImage, size, fontSize, fontName, color);
}

bool KovMNTextFieldTTFLayer::init(const std::string& frameImage, Size size, float fontSize, const std::string& fontName,
                                  Color color) {
    pTTFCursor = KovMNTextFieldTTFCursor::create(innerSize(size, kMarginY), fontSize, fontName, color);
    return TextBox::init(frameImage, size, pTTFCursor);
}

bool KovMNTextFieldTTFLayer::onTouchBegan(Touch& touch) {
    // Read before the base handles the touch, which may change who has the keyboard. The touch
    // that opens it places the caret at once and isn't followed further.
    const bool wasOpen = input().hasKeyboard(pTTFCursor);
    TextBox::onTouchBegan(touch);
    if (!containsWorldPoint(touch.location())) return false;
    Layeroldpoint = pTTFCursor->position();
    if (!wasOpen) pTTFCursor->moveCaretTo(touch.location());
    return wasOpen;
}

void KovMNTextFieldTTFLayer::onTouchMoved(Touch& touch) {
    // Measured from the start of the touch, not from the last move, so nothing adds up.
    const float dragged = convertToNodeSpace(touch.location()).y - convertToNodeSpace(touch.start()).y;
    pTTFCursor->scrollTo(Layeroldpoint.y + dragged);
}

void KovMNTextFieldTTFLayer::onTouchEnded(Touch& touch) { pTTFCursor->moveCaretTo(touch.location()); }
