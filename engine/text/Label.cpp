/*
 * Keeps a text with its style and leaves placing and drawing to a TextLayout. Changes that can
 * move letters go through arrange, which lays out again and takes over the new size; a new text
 * colour only marks the label as changed.
 */
#include "engine/text/Label.h"

#include "engine/draw/Quad.h"
#include "engine/text/TextLayout.h"

namespace engine {

Label* Label::create(const std::string& text, const TextStyle& style) { return make<Label>(text, style); }

Label::Label() : layout_(std::make_unique<TextLayout>()) {}
Label::~Label() = default;

bool Label::init(const std::string& text, const TextStyle& style) {
    text_ = text;
    style_ = style;
    setAnchor(0.5f, 0.5f);
    return arrange();
}

bool Label::arrange() {
    // Emptying the atlas is not allowed while a frame is drawn, so neither is arrange.
    if (Font::tidy()) changed();
    if (!layout_->arrange(text_, style_)) return false;
    changed();  // letters, if not size
    Node::setContentSize(layout_->size());
    return true;
}

void Label::setText(const std::string& text) {
    if (text == text_) return;
    text_ = text;
    arrange();
}

void Label::setStyle(const TextStyle& style) {
    const TextStyle before = std::exchange(style_, style);
    // A missing font leaves the old layout in place, so the old style has to return with it.
    if (!arrange()) style_ = before;
}

void Label::setTextColor(Color color) {
    if (color == style_.color) return;
    style_.color = color;
    changed();
}

void Label::setBox(Size box) {
    style_.box = box;
    arrange();
}

int Label::lineCount() const { return layout_->lineCount(); }

static Color tinted(Color text, Color node) {
    // Multiplies as fractions of 255: 200 tinted by 128 gives 100.
    const auto part = [](int own, int tint) { return static_cast<uint8_t>(own * tint / 255); };
    return {part(text.r, node.r), part(text.g, node.g), part(text.b, node.b), part(text.a, node.a)};
}

void Label::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    if (opacity == 0 || color().a == 0) return;
    // The outline picture is a filled, thicker letter, so it must be drawn before the letter
    // itself.
    if (style_.outline > 0) layout_->draw(canvas, toWorld, inkOf(tinted(style_.outlineColor, color()), opacity), true);
    layout_->draw(canvas, toWorld, inkOf(tinted(style_.color, color()), opacity), false);
}

Size measureText(const std::string& text, const TextStyle& style) {
    static TextLayout& layout = *new TextLayout;  // keeps its memory for the next text
    return layout.arrange(text, style) ? layout.size() : Size{};
}

}  // namespace engine
