/*
 * Makes sprite frames for a given area, a whole texture or a picture file. The create functions
 * fill in an upright, untrimmed frame, and init() takes the full set of values.
 */
#include "engine/draw/SpriteFrame.h"

namespace engine {

static Rect wholeOf(const Texture& texture) {
    return {0, 0, static_cast<float>(texture.pixelWidth()), static_cast<float>(texture.pixelHeight())};
}

SpriteFrame* SpriteFrame::create(Texture* texture, Rect rect) {
    return make<SpriteFrame>(texture, rect, false, Point{}, Size{rect.width, rect.height}, "");
}

SpriteFrame* SpriteFrame::create(Texture* texture) { return texture ? create(texture, wholeOf(*texture)) : nullptr; }

SpriteFrame* SpriteFrame::createFromFile(const std::string& file) {
    Texture* const texture = textures().get(file);
    if (!texture) return nullptr;
    const Rect whole = wholeOf(*texture);
    // Does not go through create(), which would leave the name empty; here the file serves as the
    // name.
    return make<SpriteFrame>(texture, whole, false, Point{}, Size{whole.width, whole.height}, file);
}

bool SpriteFrame::init(Texture* texture, Rect rect, bool rotated, Point offset, Size sourceSize, std::string name) {
    texture_ = texture;
    rect_ = rect;
    rotated_ = rotated;
    offset_ = offset;
    sourceSize_ = sourceSize;
    name_ = std::move(name);
    // A frame without a texture counts as failed.
    return texture != nullptr;
}

}  // namespace engine
