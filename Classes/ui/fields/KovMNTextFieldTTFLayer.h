#pragma once
#include "Classes/ui/fields/KovMNTextFieldTTFCursor.h"
#include "Classes/ui/fields/TextBox.h"

// A box to type several lines into. While the keyboard is open a tap moves the caret and a drag scrolls. The text, its
// rules and the keyboard's callback are the cursor's.
class KovMNTextFieldTTFLayer : public TextBox {
public:
    // In points. Without a picture, or when that is missing, there is no frame.
    static KovMNTextFieldTTFLayer* create(const std::string& frameImage, engine::Size size, float fontSize,
                                          const std::string& fontName = engine::kGameFont, engine::Color color = {});
    bool init(const std::string& frameImage, engine::Size size, float fontSize, const std::string& fontName,
              engine::Color color);

    KovMNTextFieldTTFCursor* getpTTFCursor() const { return pTTFCursor; }
    const std::string& getsAllText() const { return pTTFCursor->getString(); }
    void SetString(const std::string& text) { pTTFCursor->setString(text); }  // leaves the caret behind it
    void ResetStartCursor() { pTTFCursor->moveCaretToStart(); }

protected:
    bool onTouchBegan(engine::Touch& touch) override;
    void onTouchMoved(engine::Touch& touch) override;
    void onTouchEnded(engine::Touch& touch) override;

private:
    engine::Ref<KovMNTextFieldTTFCursor> pTTFCursor;
    engine::Point Layeroldpoint;  // where the text stood before the present drag
};
