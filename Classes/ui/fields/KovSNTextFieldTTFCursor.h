#pragma once
#include "Classes/ui/fields/TypedText.h"

// One line of typed text. What is typed into a text that is too long for its place stays in sight, with the caret
// behind it.
class KovSNTextFieldTTFCursor : public TypedText {
public:
    // In points. A font size of 0 fits the height.
    static KovSNTextFieldTTFCursor* create(const std::string& fontFile, float fontSize, engine::Size showSize,
                                           engine::HAlign align = engine::HAlign::left);
    bool init(const std::string& fontFile, float fontSize, engine::Size showSize, engine::HAlign align);

    void setbIsPassword(bool hidden);  // as stars, but for the letter just typed

    void setText(const std::string& shown) override;
    void deleteBackward() override;
    void keyboardDidHide() override;

protected:
    void insert(const std::string& added) override;
    void arrange() override;

private:
    void hideLast();

    float align_ = 0;  // 0 is left, 1 is right
    bool bIsPassword = false;
    bool bAutoTime = false;  // the letter just typed can still be read
};
