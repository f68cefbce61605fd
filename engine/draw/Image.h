#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

// Decoded pixels, rows from the top, RGBA with colours multiplied by alpha. A plain value, fit for any thread.
struct Image {
    int width = 0, height = 0;
    bool opaque = false;  // no pixel lets anything through, so it can be drawn without blending
    std::vector<uint8_t> pixels;

    bool empty() const { return pixels.empty(); }
};

// PNG or JPEG, told apart by content. Empty for anything that cannot be read.
Image decodeImage(const std::string& bytes);
// The size alone, from the first bytes; 0x0 when it is no picture.
Size imageSize(const std::string& bytes);
// Whether all of it is there, as it was written; far quicker than decoding it.
bool isWholeImage(const std::string& bytes);
// For screenshots: an ordinary PNG file. False when it cannot be written.
bool writePng(const Image& image, const std::string& path);

}  // namespace engine
