#pragma once
#include <memory>
#include <string>

#include "engine/nodes/Node.h"

namespace engine {

class TextLayout;

enum class HAlign { left, center, right };
enum class VAlign { top, center, bottom };

constexpr const char* kGameFont = "Data/Langmanyayuan.ttf";

// How a text looks. `size`, `outline` and `box` are points; `kerning` and `lineHeight` are design pixels, which the
// label divides by the content scale itself.
struct TextStyle {
    float size = 24;
    Color color;
    int outline = 0;  // width
    Color outlineColor{0, 0, 0};
    float kerning = 0;     // added between letters
    float lineHeight = 0;  // 0: the font's own
    Size box;              // 0: as wide or high as the text; a width wraps it
    HAlign align = HAlign::left;
    VAlign valign = VAlign::top;
    std::string font = kGameFont;  // names that are no file mean the game's font
};

// A line or block of text, anchored at its centre. Every setter leaves the content size right.
class Label : public Node {
public:
    static Label* create(const std::string& text, const TextStyle& style = {});  // null when the font file is missing
    Label();
    bool init(const std::string& text, const TextStyle& style);

    const std::string& text() const { return text_; }
    virtual void setText(const std::string& text);
    const TextStyle& style() const { return style_; }
    void setStyle(const TextStyle& style);
    virtual void setTextColor(Color color);
    void setBox(Size box);
    int lineCount() const;

    void setContentSize(Size) override {}  // a label measures itself

protected:
    ~Label() override;
    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;

private:
    bool arrange();

    std::string text_;
    TextStyle style_;
    std::unique_ptr<TextLayout> layout_;
};

// What a text would measure, without a label: width and height in points.
Size measureText(const std::string& text, const TextStyle& style);

}  // namespace engine
