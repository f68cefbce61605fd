/*
 * Packs glyph pictures onto shelves, rows of fixed height on square pages. add takes the lowest
 * shelf that fits, else opens a new one, on a new page if the last is full. tidy drops all pages
 * and raises the edition, by which holds tells old places from present ones.
 */
#include "engine/text/GlyphAtlas.h"

#include <algorithm>

namespace engine {

constexpr int kGap = 2;  // empty pixels between neighbours, since smooth scaling looks one pixel beyond
constexpr size_t kMostPages = 8;

GlyphPlace GlyphAtlas::add(const Image& picture) {
    GlyphPlace place;
    place.edition = edition_;
    const int width = picture.width + kGap, height = picture.height + kGap;
    if (picture.empty() || width + kGap > kPageSize || height + kGap > kPageSize) return place;

    Shelf* found = nullptr;
    for (Shelf& shelf : shelves_) {
        // A picture must fill three quarters of the shelf's height, or small letters would waste
        // tall shelves: 20 does not go on 32, since 80 < 96.
        const bool fits = height <= shelf.height && height * 4 >= shelf.height * 3 && shelf.used + width <= kPageSize;
        if (fits && (!found || shelf.height < found->height)) found = &shelf;
    }
    if (!found) {
        if (pages_.empty() || nextY_ + height > kPageSize) {
            Image empty{kPageSize, kPageSize, false, std::vector<uint8_t>(size_t{4} * kPageSize * kPageSize)};
            pages_.push_back(Texture::create(std::move(empty)));
            nextY_ = kGap;
        }
        // 22 becomes 24, but never more than the page has left.
        const int rounded = std::min((height + 7) / 8 * 8, kPageSize - nextY_);  // room for slightly taller neighbours
        shelves_.push_back({pages_.back(), nextY_, rounded, kGap});
        nextY_ += rounded;
        found = &shelves_.back();
    }
    place.page = found->page;
    place.x = static_cast<uint16_t>(found->used);
    place.y = static_cast<uint16_t>(found->y);
    place.width = static_cast<uint16_t>(picture.width);
    place.height = static_cast<uint16_t>(picture.height);
    found->used += width;
    place.page->setPart(place.x, place.y, picture);
    return place;
}

bool GlyphAtlas::tidy() {
    if (pages_.size() <= kMostPages) return false;
    pages_.clear();
    shelves_.clear();
    ++edition_;
    return true;
}

}  // namespace engine
