/*
 * Turns a text into pen positions and draws the letters in runs that share a texture page. arrange
 * picks the fonts; breakLines then fills letters_ and lines_, with x counted from each line's left
 * edge, and align moves the letters into the box and snaps them to pixels and phases. A line
 * stores only its first letter and ends where the next begins; spaces move the pen but leave no
 * letter. draw asks the font for each picture anew, which refills an emptied atlas.
 */
#include "engine/text/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <string_view>

#include "engine/app/Director.h"
#include "engine/draw/Quad.h"
#include "engine/text/Utf8.h"

namespace engine {

constexpr float kOutlineRoom = 1.75f;  // widths between outlined letters, or they would hide each other's rims
constexpr float kLongest = 100000;     // keeps the sums over any text finite

// Letters that may stand at either end of a line, whatever stands beside them.
static bool isIdeograph(char32_t c) {
    return (c >= 0x2E80 && c < 0xD7B0) || (c >= 0xF900 && c < 0xFFF0) || c >= 0x20000;
}
static bool opens(char32_t c) { return std::u32string_view(U"（【《「『“‘([{").find(c) != std::u32string_view::npos; }
static bool closes(char32_t c) {
    return std::u32string_view(U"，。、；：？！）】》」』”’…,.;:?!)]}%").find(c) != std::u32string_view::npos;
}

// A space stays with the line before it. Two Latin letters never part, but an ideograph may part
// from either neighbour unless a bracket or stop would be stranded: "ab cd" breaks only before the
// c.
static bool mayBreakBetween(char32_t before, char32_t after) {
    if (after == ' ') return false;
    if (before == ' ') return true;
    return (isIdeograph(before) || isIdeograph(after)) && !opens(before) && !closes(after);
}

static bool isInvisible(char32_t c) {
    return c < ' ' || c == 0x7F || (c >= 0x200B && c <= 0x200F) || c == 0xFE0F || c == 0xFEFF;
}

// clamp would let a NaN through, as every comparison with it is false.
float usableLength(float length) { return std::isnan(length) ? 0 : std::clamp(length, -kLongest, kLongest); }

bool TextLayout::arrange(const std::string& text, const TextStyle& style) {
    const float fontSize = usableLength(style.size);
    Font* const font = Font::find(style.font, fontSize);
    if (!font) return false;
    font_ = font;
    // Same face and size, hence the same advances: one pen position serves both the letter and its
    // outline.
    outlineFont_ = style.outline > 0 ? Font::find(style.font, fontSize, style.outline) : nullptr;

    const float scale = director().contentScale();
    const float outline = usableLength(static_cast<float>(std::max(style.outline, 0)));
    size_ = {usableLength(style.box.width), usableLength(style.box.height)};
    // Kerning comes in design pixels and is divided by the scale; an outline of 2 adds another
    // 3.5.
    breakLines(text, size_.width, outline, usableLength(style.kerning / scale) + kOutlineRoom * outline);
    const float pitch = style.lineHeight > 0 ? std::round(usableLength(style.lineHeight / scale)) : font_->height();

    if (size_.width <= 0) {
        size_.width = 0;
        // The 0.01 absorbs rounding noise, so that 50.004 becomes 50 and not 51.
        for (const Line& line : lines_) size_.width = std::max(size_.width, std::ceil(line.width - 0.01f));
    }
    if (size_.height <= 0) {
        // Three lines at a pitch of 28 with an outline of 2 make 88.
        size_.height = lines_.empty() ? 0 : static_cast<float>(lines_.size()) * pitch + 2 * outline;
    }
    align(style, outline, pitch);
    return true;
}

void TextLayout::breakLines(const std::string& text, float maxWidth, float outline, float spacing) {
    letters_.clear();
    lines_.clear();
    if (text.empty()) return;
    letters_.reserve(text.size());
    lines_.push_back({0, 0});

    // Of the present line: where the next letter goes, and the end of the last visible one.
    float pen = outline, inked = 0;
    // The latest place where the present line may break: the first letter that would move down,
    // the pen there, and how far the visible letters before it reach.
    struct {
        size_t letter = 0;  // 0: nowhere yet
        float pen = 0, inked = 0;
    } gap;
    char32_t before = 0;

    const auto endLine = [&](size_t next, float width) {
        lines_.back().width = std::max(0.0f, width);
        lines_.push_back({next, 0});
        gap.letter = 0;
    };
    // The pen already stands one spacing beyond the last character, so that is taken off. Wrapped
    // lines count only visible letters, or trailing spaces would push centred and right-aligned
    // text aside.
    const auto fullWidth = [&] {  // a free text keeps its last spaces
        return maxWidth > 0 || !before ? inked : pen - spacing + outline;
    };

    for (size_t at = 0; at < text.size();) {
        const char32_t c = nextCharacter(text, at);
        if (c == '\n') {
            endLine(letters_.size(), fullWidth());
            pen = outline;
            inked = 0;
            before = 0;
            continue;
        }
        if (isInvisible(c)) continue;

        Glyph& glyph = font_->glyph(c);
        if (before && mayBreakBetween(before, c)) gap = {letters_.size(), pen, inked};
        const bool isFirst = letters_.size() == lines_.back().first;
        // The first letter of a line is placed however narrow the box is, so no line stays empty
        // for want of room.
        if (maxWidth > 0 && c != ' ' && !isFirst && pen + glyph.advance + outline > maxWidth + 0.01f) {
            // No break lies within this line, so it is cut right before this letter, even inside a
            // word.
            if (gap.letter <= lines_.back().first) gap = {letters_.size(), pen, inked};
            // Copied because endLine resets the gap.
            const size_t letter = gap.letter;
            const float shift = gap.pen - outline;
            endLine(letter, gap.inked);
            // Letters already placed beyond the gap belong to the new line. With no outline and a
            // gap at pen 60, a letter at 75 moves to 15; the pen and the inked end follow.
            for (size_t i = letter; i < letters_.size(); ++i) letters_[i].x -= shift;
            pen -= shift;
            inked -= shift;
        }
        if (c != ' ') {
            letters_.push_back({&glyph, outlineFont_ ? &outlineFont_->glyph(c) : nullptr, pen, 0, 0});
            inked = pen + glyph.advance + outline;
        }
        pen += glyph.advance + spacing;
        before = c;
    }
    lines_.back().width = std::max(0.0f, fullWidth());
}

void TextLayout::align(const TextStyle& style, float outline, float pitch) {
    const float block = static_cast<float>(lines_.size()) * pitch;
    float top = size_.height - outline;
    // y counts upwards: a block of 56 in a box of 100 starts at 78, with 22 free above and below.
    if (style.valign == VAlign::center) top = (size_.height + block) / 2;
    if (style.valign == VAlign::bottom) top = block + outline;

    const int phases = font_->phases();
    for (size_t i = 0; i < lines_.size(); ++i) {
        const size_t end = i + 1 < lines_.size() ? lines_[i + 1].first : letters_.size();
        const float spare = size_.width - lines_[i].width;
        const float left = style.align == HAlign::left ? 0 : style.align == HAlign::right ? spare : spare / 2;
        const float middle = top - (static_cast<float>(i) + 0.5f) * pitch;
        // Centres the font's own height within the pitch. First line, top 100, pitch 40, height
        // 28, ascent 21: middle 80, baseline 80 + 14 - 21 = 73.
        const float baseline = std::round(middle + font_->height() / 2 - font_->ascent());
        for (size_t j = lines_[i].first; j < end; ++j) {
            Letter& letter = letters_[j];
            const float steps = std::round((letter.x + left) * static_cast<float>(phases));
            // With four phases 10.3 becomes 41 steps, so x 10 and phase 1. floor keeps the phase
            // from going negative, as it is an array index: -0.25 becomes x -1 and phase 3.
            letter.x = std::floor(steps / static_cast<float>(phases));
            letter.phase = static_cast<int>(steps - letter.x * static_cast<float>(phases));
            letter.y = baseline;
        }
    }
}

static uint16_t onPage(int pixel) {
    // Maps 0 to 1024 onto 0 to 65535, rounded to the nearest: 512 gives 32768.
    return static_cast<uint16_t>((pixel * 65535 + GlyphAtlas::kPageSize / 2) / GlyphAtlas::kPageSize);
}

// `rim` adds the empty pixels around the glyph.
static Quad quadFor(const GlyphPicture& picture, float x, float y, int rim) {
    const GlyphPlace& from = picture.place;
    const float left = x + static_cast<float>(picture.left - rim), top = y + static_cast<float>(picture.top + rim);
    const int width = from.width + 2 * rim, height = from.height + 2 * rim;
    // Places start at least kGap, 2 pixels, from the page's edge, so a rim of 1 stays on the page
    // and off the neighbours.
    const uint16_t u = onPage(from.x - rim), farU = onPage(from.x - rim + width);
    const uint16_t v = onPage(from.y - rim), farV = onPage(from.y - rim + height);
    // Corners run lower left, lower right, upper left, upper right. Rows on the page count
    // downwards, so the lower corners take farV.
    return {left,
            top - static_cast<float>(height),
            left + static_cast<float>(width),
            top,
            {u, farU, u, farU},
            {farV, farV, v, v}};
}

void TextLayout::draw(Canvas& canvas, Transform toWorld, Color ink, bool outline) const {
    const bool upright = toWorld.a == 1 && toWorld.d == 1 && toWorld.b == 0 && toWorld.c == 0;
    if (upright) {
        // Whole offsets let the pixels of unscaled letters meet those of the target instead of
        // blurring between two.
        toWorld.tx = std::round(toWorld.tx);
        toWorld.ty = std::round(toWorld.ty);
    }
    const int rim = upright ? 0 : 1;  // turned or scaled letters fade out over their edge pixels
    Font* const font = outline ? outlineFont_ : font_;
    const auto picture = [&](const Letter& letter) -> const GlyphPicture& {
        return font->picture(outline ? *letter.outline : *letter.fill, letter.phase);
    };

    for (size_t next = 0; next < letters_.size();) {
        // Finding the run's end also renders its missing pictures, so the run's length and page
        // are settled before corners are requested. Letters without a picture form runs of their
        // own and are skipped.
        Texture* const page = picture(letters_[next]).place.page;
        const size_t first = next;
        while (next < letters_.size() && picture(letters_[next]).place.page == page) ++next;
        if (!page) continue;
        Vertex* corners = canvas.quads({page}, static_cast<int>(next - first));
        for (size_t i = first; i < next; ++i, corners += 4) {
            const Letter& letter = letters_[i];
            place(quadFor(picture(letter), letter.x, letter.y, rim), toWorld, ink, corners);
        }
    }
}

}  // namespace engine
