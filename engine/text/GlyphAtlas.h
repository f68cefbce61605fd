#pragma once
#include <cstdint>
#include <vector>

#include "engine/draw/Texture.h"

namespace engine {

// Where a glyph's picture lies. Good for as long as the atlas keeps its pages; see GlyphAtlas::holds.
struct GlyphPlace {
    Texture* page = nullptr;  // null: nothing to draw
    uint16_t x = 0, y = 0, width = 0, height = 0;
    uint32_t edition = 0;
};

// The pictures of all glyphs in use, on a few large textures, so that most texts of a screen share one call.
class GlyphAtlas {
public:
    static constexpr int kPageSize = 1024;

    GlyphPlace add(const Image& picture);
    bool holds(const GlyphPlace& place) const { return place.edition == edition_; }

    // Starts anew when a long session has gathered more than a screen can need; glyphs come back as they are drawn.
    // Not while a frame is drawn. True when it did.
    bool tidy();

private:
    struct Shelf {
        Texture* page;
        int y, height, used;
    };

    std::vector<Ref<Texture>> pages_;
    std::vector<Shelf> shelves_;
    int nextY_ = 0;  // on the last page
    uint32_t edition_ = 1;
};

}  // namespace engine
