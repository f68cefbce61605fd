/*
 * Opens font files with FreeType and hands out shared Font objects, one for each face, size and
 * outline width. find resolves a name to a cached face; glyph then reads index and advance from
 * the font's tables, and picture renders only when the atlas no longer holds the glyph at that
 * phase. Faces, stroker and atlas sit in one process-wide Library, of which hasLetters uses
 * nothing.
 */
#include "engine/text/Font.h"

#include <ft2build.h>
#include FT_ADVANCES_H
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_SIZES_H
#include FT_STROKER_H

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/text/Label.h"

namespace engine {

namespace {

constexpr float kLargest = 400;  // keeps a letter well inside a page
constexpr float kEvenFrom = 40;  // pixels; from here on a quarter of a pixel cannot be seen

struct Library {
    FT_Library types = nullptr;
    FT_Stroker stroker = nullptr;
    GlyphAtlas atlas;
    std::unordered_map<std::string, FT_Face> faces;  // by full path; null for what is no font
    // Keyed by face, size in 64ths of a pixel and outline width.
    std::map<std::tuple<FT_Face, int, int>, std::unique_ptr<Font>> fonts;

    Library() {
        FT_Init_FreeType(&types);
        FT_Stroker_New(types, &stroker);
    }
};

// Never destroyed: its textures would outlive the screen that they belong to.
Library& library() {
    static Library& library = *new Library;
    return library;
}

bool isFileName(const std::string& name) {
    const size_t dot = name.rfind('.');
    if (dot == std::string::npos) return false;
    const std::string ending = name.substr(dot + 1);
    return ending == "ttf" || ending == "otf" || ending == "ttc" || ending == "TTF";
}

FT_Face openFace(FT_Library types, const std::string& path) {
    FT_Face face = nullptr;
    if (FT_New_Face(types, path.c_str(), 0, &face) != 0) return nullptr;
    if (FT_IS_SCALABLE(face)) return face;
    FT_Done_Face(face);
    return nullptr;
}

FT_Face findFace(const std::string& name) {
    const std::string path = files().fullPath(name);
    if (!path.empty()) {
        // The null goes in first, so a file that is no font is opened once and remembered as such
        // until forgetFiles.
        const auto [known, isNew] = library().faces.try_emplace(path, nullptr);
        if (isNew) known->second = openFace(library().types, path);
        if (known->second) return known->second;
    }
    logMissing("font", name);
    return nullptr;
}

Image toImage(const FT_Bitmap& bitmap) {
    Image image{static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), false, {}};
    image.pixels.resize(size_t{4} * bitmap.width * bitmap.rows);
    uint8_t* pixel = image.pixels.data();
    for (unsigned y = 0; y < bitmap.rows; ++y) {
        // Rows are found through the pitch, as FreeType may pad them beyond the width. Each
        // coverage byte fills all four channels: 128 becomes white at half strength, already
        // multiplied by its alpha.
        const unsigned char* row = bitmap.buffer + static_cast<std::ptrdiff_t>(y) * bitmap.pitch;
        for (unsigned x = 0; x < bitmap.width; ++x, pixel += 4) std::fill_n(pixel, 4, row[x]);
    }
    return image;
}

}  // namespace

Font* Font::find(const std::string& name, float size, int outline) {
    const FT_Face face = findFace(isFileName(name) ? name : kGameFont);
    if (!face) return nullptr;
    // FreeType counts in 64ths, so 12.5 becomes 800. Rounding also lets nearly equal sizes share
    // one Font.
    const int size64 = static_cast<int>(std::lround(std::clamp(size, 1.0f, kLargest) * 64));
    outline = std::clamp(outline, 0, static_cast<int>(kLargest) / 8);
    std::unique_ptr<Font>& font = library().fonts[{face, size64, outline}];
    if (!font) font = std::make_unique<Font>(face, size64, outline);
    return font.get();
}

// The faces are not closed, because existing Fonts still point to them. The next find opens the
// file again, and the new face makes a new key and so a new Font.
void Font::forgetFiles() { library().faces.clear(); }

bool Font::hasLetters(const std::string& path) {
    FT_Library types = nullptr;
    if (FT_Init_FreeType(&types) != 0) return false;
    const FT_Face face = openFace(types, path);
    const auto isDrawn = [face](char32_t letter) {
        const FT_UInt index = FT_Get_Char_Index(face, letter);
        // Index 0 is the font's missing glyph; an outline without points is a letter that exists
        // but shows nothing.
        return index && FT_Load_Glyph(face, index, FT_LOAD_NO_SCALE) == 0 && face->glyph->outline.n_points > 0;
    };
    // Goes by character code, so the six signs between Z and a are asked for as well. Without a
    // face the letter stays at A and the answer is false.
    char32_t letter = 'A';
    while (face && letter <= 'z' && isDrawn(letter)) ++letter;
    FT_Done_FreeType(types);  // and the face
    return letter > 'z';
}

bool Font::tidy() { return library().atlas.tidy(); }

Font::Font(FT_Face face, int size64, int outline) : face_(face), outline_(outline) {
    // Fonts of different sizes share one face, and the active FT_Size decides how it loads glyphs.
    // Each Font therefore owns one, and render must activate it again before loading.
    FT_New_Size(face, &size_);
    FT_Activate_Size(size_);
    // At 72 dots per inch a point is one pixel, so size64 means 64ths of a pixel.
    FT_Set_Char_Size(face, 0, size64, 72, 72);
    const float size = static_cast<float>(size64) / 64;
    phases_ = size < kEvenFrom ? Glyph::kPhases : 1;
    scale_ = size / static_cast<float>(face->units_per_EM);
    const float ascent = static_cast<float>(face->ascender) * scale_,
                descent = static_cast<float>(-face->descender) * scale_;
    height_ = std::round(std::max(ascent + descent, static_cast<float>(face->height) * scale_));
    // Spare height is split evenly above and below. Ascent 19.2, descent 4.8 and a face height of
    // 27.6 give a height of 28 and an ascent of 19.2 + 2, rounded to 21.
    ascent_ = std::round(ascent + (height_ - ascent - descent) / 2);
}

Glyph& Font::glyph(char32_t character) {
    // A short cut for ASCII into glyphs_. These pointers, and those that layouts keep, stay good
    // because an unordered_map does not move its elements as it grows.
    if (character < 128 && common_[character]) return *common_[character];
    const auto [found, isNew] = glyphs_.try_emplace(character);
    Glyph& glyph = found->second;
    if (isNew) {
        glyph.index = FT_Get_Char_Index(face_, character);
        FT_Fixed advance = 0;
        // Font units times scale_ need no active size and keep the fractions of a pixel.
        if (FT_Get_Advance(face_, glyph.index, FT_LOAD_NO_SCALE, &advance) == 0) {
            glyph.advance = static_cast<float>(advance) * scale_;
        }
        if (character < 128) common_[character] = &glyph;
    }
    return glyph;
}

const GlyphPicture& Font::picture(Glyph& glyph, int phase) {
    // A new picture carries edition 0 and the atlas starts at 1, so first use and use after a tidy
    // both end in render.
    if (!library().atlas.holds(glyph.pictures[phase].place)) render(glyph, phase);
    return glyph.pictures[phase];
}

void Font::render(Glyph& glyph, int phase) {
    FT_Activate_Size(size_);
    FT_Glyph drawn = nullptr;
    Image image;
    GlyphPicture& picture = glyph.pictures[phase];
    // Light hinting shifts outlines only vertically, which leaves the sideways phases intact.
    // Embedded bitmaps are refused, as the stroker needs an outline.
    if (FT_Load_Glyph(face_, glyph.index, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) == 0 &&
        FT_Get_Glyph(face_->glyph, &drawn) == 0) {
        if (outline_ > 0) {
            FT_Stroker_Set(library().stroker, outline_ * 64, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
            // `false` takes the outer border, so the result is the whole letter grown by the
            // outline width, not a hollow ring. `true` frees the glyph that it replaces.
            FT_Glyph_StrokeBorder(&drawn, library().stroker, false, true);
        }
        // In 64ths of a pixel: phase 1 of 4 shifts by 16.
        FT_Vector shift{phase * 64 / Glyph::kPhases, 0};
        if (FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, &shift, true) == 0) {
            const auto bitmap = reinterpret_cast<FT_BitmapGlyph>(drawn);
            image = toImage(bitmap->bitmap);
            picture.left = static_cast<int16_t>(bitmap->left);
            picture.top = static_cast<int16_t>(bitmap->top);
        }
        FT_Done_Glyph(drawn);
    }
    // Runs even when nothing was rendered: add stamps the present edition on every place, so a
    // failed glyph is not tried again at each draw.
    picture.place = library().atlas.add(image);
}

}  // namespace engine
