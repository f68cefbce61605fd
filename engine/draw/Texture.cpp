/*
 * Holds a picture from its header to its upload. A texture made from a file reads just its size at
 * first; the pixels arrive through decodeAhead(), takePixels() or, at the latest, decode(). They
 * wait in `pending_` until upload() hands them to OpenGL and frees them, after which `handle_`
 * stands for the picture.
 */
#include "engine/draw/Texture.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <fstream>
#include <future>
#include <iterator>
#include <utility>

#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine {

Texture* Texture::create(Image image) { return make<Texture>(std::move(image)); }
Texture* Texture::createFromFile(const std::string& path) { return make<Texture>(path); }

bool Texture::init(Image image) {
    width_ = image.width;
    height_ = image.height;
    pending_ = std::move(image);
    return !pending_.empty();
}

bool Texture::init(const std::string& path) {
    path_ = path;
    std::ifstream file(path, std::ios::binary);
    std::string bytes(4096, '\0');  // enough for all but photographs with a long preface
    file.read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    bytes.resize(static_cast<size_t>(file.gcount()));
    Size size = imageSize(bytes);
    if (size == Size{}) {
        // A short read leaves the stream failed, but these iterators take from its buffer directly
        // and still deliver the rest.
        bytes.append(std::istreambuf_iterator<char>(file), {});
        size = imageSize(bytes);
    }
    width_ = static_cast<int>(size.width);
    height_ = static_cast<int>(size.height);
    return size != Size{};
}

Texture::~Texture() {
    if (handle_) glDeleteTextures(1, &handle_);
}

// Writes to the uploaded texture, or into the waiting pixels if there is none yet. The part must
// lie wholly inside the picture.
void Texture::setPart(int x, int y, const Image& part) {
    if (handle_) {
        glBindTexture(GL_TEXTURE_2D, handle_);
        glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, part.width, part.height, GL_RGBA, GL_UNSIGNED_BYTE, part.pixels.data());
        return;
    }
    const auto rowLength = static_cast<std::ptrdiff_t>(part.width) * 4;
    for (int row = 0; row < part.height; ++row) {
        const auto from = part.pixels.begin() + row * rowLength;
        std::copy(from, from + rowLength, pending_.pixels.begin() + (std::ptrdiff_t{y + row} * width_ + x) * 4);
    }
}

void Texture::takePixels(Image image) {
    // Drops pixels that come too late or in another size, since width_ and height_ are already
    // settled.
    if (!handle_ && pending_.empty() && image.width == width_ && image.height == height_) pending_ = std::move(image);
}

struct Texture::Decoding {
    std::future<Image> image;
};

void Texture::decodeAhead() {
    decoding_ = std::make_shared<Decoding>();
    // The task gets its own copy of the path and does not touch this object. It may run on another
    // thread or be put off until decode() asks for the result.
    decoding_->image = std::async([path = path_] { return decodeImage(files().read(path)); });
}

void Texture::decode() {
    if (handle_) return;
    // A future gives its result once, so it is taken out of `decoding_` here. An empty result
    // leads to another try from the file below.
    if (decoding_) pending_ = std::exchange(decoding_, nullptr)->image.get();
    if (pending_.empty()) pending_ = decodeImage(files().read(path_));
}

unsigned Texture::upload() {
    decode();
    if (pending_.empty()) {
        logMissing("picture", path_);  // its header was sound, its pixels are not
        // One transparent pixel takes the picture's place. width_ and height_ keep the header's
        // values, so whatever was laid out by them stays put.
        pending_ = {1, 1, false, {0, 0, 0, 0}};
    }
    opaque_ = pending_.opaque;
    glGenTextures(1, &handle_);
    glBindTexture(GL_TEXTURE_2D, handle_);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, pending_.width, pending_.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 pending_.pixels.data());
    pending_ = {};
    return handle_;
}

}  // namespace engine
