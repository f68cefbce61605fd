/*
 * Lays out and draws text from the ready-made glyph pictures of one font sheet. The same walk over
 * the characters, eachGlyph, gives measure its width and draw its positions, so size and picture
 * agree. The walk counts in sheet pixels; both callers divide by the content scale.
 */
#include "engine/text/BitmapLabel.h"

#include <algorithm>

#include "engine/app/Director.h"
#include "engine/draw/Quad.h"
#include "engine/text/TextLayout.h"
#include "engine/text/Utf8.h"

namespace engine {

BitmapLabel* BitmapLabel::create(const std::string& fontFile, const std::string& text, float kerning) {
    return make<BitmapLabel>(fontFile, text, kerning);
}

bool BitmapLabel::init(const std::string& fontFile, const std::string& text, float kerning) {
    font_ = BitmapFont::find(fontFile);
    if (!font_) return false;
    sheet_ = SpriteFrame::createFromFile(font_->sheet());
    if (!sheet_) return false;
    text_ = text;
    kerning_ = usableLength(kerning);
    setAnchor(0.5f, 0.5f);
    measure();
    return true;
}

void BitmapLabel::setText(const std::string& text) {
    if (text == text_) return;
    text_ = text;
    measure();
}

void BitmapLabel::setKerning(float designPixels) {
    kerning_ = usableLength(designPixels);
    measure();
}

template <class Visit>
float BitmapLabel::eachGlyph(const Visit& visit) const {
    if (!font_) return 0;
    float pen = 0;
    for (size_t at = 0; at < text_.size();) {
        // nextCharacter moves `at` on, so a character without a glyph is passed over, pen unmoved,
        // and the loop still ends.
        const BitmapFont::Glyph* glyph = font_->glyph(nextCharacter(text_, at));
        if (!glyph) continue;
        visit(*glyph, pen + glyph->left);
        pen += glyph->advance + kerning_;
    }
    // The last glyph added a kerning that nothing follows. Without glyphs a kerning of 3 would
    // answer -3, hence the floor.
    return std::max(0.0f, pen - kerning_);
}

void BitmapLabel::measure() {
    changed();
    if (!font_) return;
    const float width = eachGlyph([](const BitmapFont::Glyph&, float) {});
    // Called by the base's name, since the override here ignores sizes.
    Node::setContentSize(Size{width, font_->lineHeight()} / director().contentScale());
}

void BitmapLabel::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    const float scale = 1 / director().contentScale();
    const Transform fromPixels = toWorld * Transform{scale, 0, 0, scale, 0, 0};
    const Color ink = inkOf(color(), opacity);
    eachGlyph([&](const BitmapFont::Glyph& glyph, float left) {
        Quad quad = quadOf(*sheet_, glyph.onSheet);
        quad.left = left;
        quad.right = left + glyph.onSheet.width;
        // y counts upwards: line height 30 and glyph top 4 put the upper edge at 26.
        quad.top = font_->lineHeight() - glyph.top;
        quad.bottom = quad.top - glyph.onSheet.height;
        place(quad, fromPixels, ink, canvas.quads({sheet_->texture()}));
    });
}

}  // namespace engine
