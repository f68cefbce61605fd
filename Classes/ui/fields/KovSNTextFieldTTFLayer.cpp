/*
 * Puts the one-line cursor into a framed box. Init makes the cursor first, in the inner size of
 * the frame, because the base takes it as its content.
 */
#include "Classes/ui/fields/KovSNTextFieldTTFLayer.h"

using namespace engine;

KovSNTextFieldTTFLayer* KovSNTextFieldTTFLayer::create(const std::string& frameImage, const std::string& fontFile,
                                                       float fontSize, Size size, HAlign align) {
    return make<KovSNTextFieldTTFLayer>(frameImage, fontFile, fontSize, size, align);
}

KovSNTextFieldTTFLayer* KovSNTextFieldTTFLayer::create(const std::string& frameImage, Size size,
                                                       const std::string& fontName, Color color, float fontSize) {
    // Uses the other create with its default alignment, left; the colour can follow only once the
    // cursor exists.
    KovSNTextFieldTTFLayer* const field = create(frameImage, fontName, fontSize, size);
    if (field) field->pTTFCursor->setTextColor(color);
    return field;
}

bool KovSNTextFieldTTFLayer::init(const std::string& frameImage, const std::string& fontFile, float fontSize, Size size,
                                  HAlign align) {
    pTTFCursor = KovSNTextFieldTTFCursor::create(fontFile, fontSize, innerSize(size), align);
    return TextBox::init(frameImage, size, pTTFCursor);
}
