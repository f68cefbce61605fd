#pragma once
#include <vector>

#include "Classes/ui/fields/TypedText.h"

// Typed text in as many lines as it needs. The caret stands wherever the player has put it, and what doesn't fit
// scrolls.
class KovMNTextFieldTTFCursor : public TypedText {
public:
    // In points. A font size of 0 fits one line to the height.
    static KovMNTextFieldTTFCursor* create(engine::Size showSize, float fontSize, const std::string& fontName,
                                           engine::Color color);
    bool init(engine::Size showSize, float fontSize, const std::string& fontName, engine::Color color);

    void moveCaretTo(engine::Point inWorld);  // between the letters that are nearest
    void moveCaretToStart();
    void scrollTo(float top);  // the text's upper edge, as far as there is text to show

    void setString(const std::string& text) override;
    void setText(const std::string& shown) override;
    void deleteBackward() override;

protected:
    void insert(const std::string& added) override;
    void arrange() override;

private:
    struct Line {
        size_t begin, end;  // bytes of the typed text
    };

    float widthOf(size_t begin, size_t end) const;
    void ResetLabelPosition();  // breaks the text into lines
    float pitch() const { return getpCursorTTF()->contentSize().height; }

    std::vector<Line> lines_;
    size_t at_ = 0, nHangIndex = 0;  // the caret: behind so many bytes, on that line
};
