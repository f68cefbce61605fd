#pragma once
#include "Classes/ui/fields/KovSNTextFieldTTFCursor.h"
#include "Classes/ui/fields/TextBox.h"

// A box to type one line into. The text, its rules and the keyboard's callback are the cursor's:
//
//     field->getpTTFCursor()->setnLimitFontCount(8);
class KovSNTextFieldTTFLayer : public TextBox {
public:
    // In points. Without a picture, or when that is missing, there is no frame. A font size of 0 fits the height.
    static KovSNTextFieldTTFLayer* create(const std::string& frameImage = {},
                                          const std::string& fontFile = engine::kGameFont, float fontSize = 0,
                                          engine::Size size = {}, engine::HAlign align = engine::HAlign::left);
    static KovSNTextFieldTTFLayer* create(const std::string& frameImage, engine::Size size, const std::string& fontName,
                                          engine::Color color, float fontSize);
    bool init(const std::string& frameImage, const std::string& fontFile, float fontSize, engine::Size size,
              engine::HAlign align);

    KovSNTextFieldTTFCursor* getpTTFCursor() const { return pTTFCursor; }

private:
    engine::Ref<KovSNTextFieldTTFCursor> pTTFCursor;
};
