#pragma once
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/text/GlyphAtlas.h"

struct FT_FaceRec_;
struct FT_SizeRec_;

namespace engine {

// Drawn where its left edge and its top stand off the pen, in pixels; `top` counts upwards from the baseline.
struct GlyphPicture {
    GlyphPlace place;
    int16_t left = 0, top = 0;
};

struct Glyph {
    // Small letters are drawn anew for each quarter of a pixel, or they stand unevenly.
    static constexpr int kPhases = 4;

    unsigned index = 0;
    float advance = 0;
    GlyphPicture pictures[kPhases];
};

// A font file at one size and outline width (0 is the filled letter). Measures come from the file's tables and cost
// next to nothing; glyphs are drawn when they are first seen. Lives as long as the process.
class Font {
public:
    // Null and a line in the log when the file is missing. A name that is no file name means the game's font.
    static Font* find(const std::string& name, float size, int outline = 0);
    static void forgetFiles();  // labels keep theirs
    // Whether this file at least holds the letters from A to z. Fit for every thread.
    static bool hasLetters(const std::string& path);
    // Whether glyph pictures were dropped to save memory, so that the next frame has to be drawn anew.
    static bool tidy();

    Font(FT_FaceRec_* face, int size64, int outline);
    Font(const Font&) = delete;

    Glyph& glyph(char32_t character);
    // `phase` in quarters of a pixel to the right.
    const GlyphPicture& picture(Glyph& glyph, int phase);
    int phases() const { return phases_; }
    float ascent() const { return ascent_; }
    float height() const { return height_; }  // from one line to the next, in whole pixels

private:
    void render(Glyph& glyph, int phase);

    FT_FaceRec_* face_;
    FT_SizeRec_* size_ = nullptr;
    int outline_, phases_;
    float ascent_ = 0, height_ = 0, scale_ = 0;
    Glyph* common_[128] = {};
    std::unordered_map<char32_t, Glyph> glyphs_;
};

}  // namespace engine
