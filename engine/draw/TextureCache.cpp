/*
 * Maps each full path to one shared texture, so different names that lead to the same file share
 * one picture. A look-up turns the name into its full path, answers from the map or creates the
 * texture. Entries that came through add are marked, and sweeps for room pass them by; the rest go
 * once the map holds their last reference.
 */
#include <iterator>
#include <utility>

#include "engine/app/Director.h"
#include "engine/base/Log.h"
#include "engine/draw/Texture.h"
#include "engine/files/Files.h"

namespace engine {

// Pixels that may gather before unused pictures go: four times the largest screen full of them.
constexpr int64_t kRoom = int64_t{4} * 2560 * 1440;
// From this many pixels on, decoding a picture takes longer than starting a thread for it.
constexpr int kLargePicture = 256 * 256;

Texture* TextureCache::get(const std::string& file) {
    const std::string path = files().fullPath(file);
    if (const auto known = textures_.find(path); known != textures_.end()) return known->second.texture;
    Texture* const texture = path.empty() ? nullptr : Texture::createFromFile(path);
    if (texture) {
        // This runs before the new picture is stored, so the sweep can't take it. The sum leaves
        // the new one out and must exceed 14,745,600 pixels.
        if (pixels() > kRoom) dropUnused();
        textures_[path].texture = texture;
        // 256 by 256 is just enough; 256 by 255 is left to the first draw.
        if (director().isDrawing() && texture->pixelWidth() * texture->pixelHeight() >= kLargePicture)
            texture->decodeAhead();
    } else {
        logMissing("picture", file);
    }
    return texture;
}

void TextureCache::add(const std::string& fullPath, Image image) {
    const auto known = textures_.find(fullPath);
    Texture* const texture = known == textures_.end() ? Texture::createFromFile(fullPath) : known->second.texture.get();
    if (!texture) return logMissing("picture", fullPath);
    // A picture that get brought in earlier is marked here too, and its users keep the same
    // object.
    textures_[fullPath] = {texture, true};
    if (image.empty()) return;
    texture->takePixels(std::move(image));
    if (director().isDrawing()) texture->handle();
}

void TextureCache::remove(const std::string& file) { textures_.erase(files().fullPath(file)); }

int64_t TextureCache::pixels() const {
    int64_t pixels = 0;
    for (const auto& [path, entry] : textures_)
        pixels += int64_t{entry.texture->pixelWidth()} * entry.texture->pixelHeight();
    return pixels;
}

void TextureCache::dropUnused() {
    for (auto entry = textures_.begin(); entry != textures_.end();) {
        const bool isUnused = !entry->second.added && entry->second.texture.isOnlyOwner();
        entry = isUnused ? textures_.erase(entry) : std::next(entry);
    }
}

void TextureCache::clear() {
    // The map is already empty while the loop runs, and the old entries live until it ends.
    // Pictures without other owners are not worth decoding.
    for (const auto& [path, entry] : std::exchange(textures_, {})) {
        if (!entry.texture.isOnlyOwner()) entry.texture->decode();
    }
}

TextureCache& textures() {
    static TextureCache cache;
    return cache;
}

}  // namespace engine
