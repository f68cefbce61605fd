/*
 * Turns the bytes of PNG and JPEG files into premultiplied RGBA pixels, and writes such pixels
 * back out as PNG. The public functions choose a format by the first bytes and hand over to its
 * helpers; failure ends in an empty image, a size of 0x0 or false. A size must pass isAllowed()
 * before memory is taken for its pixels. libpng reports errors by return value, while libjpeg
 * jumps back into readJpeg(), which dictates the order of steps there.
 */
#include "engine/draw/Image.h"

#include <jpeglib.h>
#include <png.h>
#include <zlib.h>

#include <algorithm>
#include <csetjmp>
#include <cstring>

#include "engine/files/Files.h"

namespace engine {

// No phone draws a larger one; damaged or hostile headers ask for gigabytes.
constexpr unsigned kLongestEdge = 8192;

static bool isAllowed(size_t width, size_t height) {
    return width > 0 && height > 0 && width <= kLongestEdge && height <= kLongestEdge;
}

static Image blank(unsigned width, unsigned height) {
    Image image;
    image.width = static_cast<int>(width);
    image.height = static_cast<int>(height);
    image.pixels.resize(size_t{4} * width * height);
    return image;
}

// --- PNG ---

constexpr size_t kPngMark = 8, kChunkFrame = 12;  // bytes; a chunk's length, name and checksum stand round its content

static bool isPng(const std::string& bytes) {
    return bytes.size() >= kPngMark && std::memcmp(bytes.data(), "\x89PNG\r\n\x1a\n", kPngMark) == 0;
}

// Reads four bytes, the most significant first: 00 00 01 00 gives 256. The caller makes sure they
// exist. The cast keeps bytes above 127 from being taken as negative, which would spoil the higher
// bits.
static size_t pngNumber(const std::string& bytes, size_t at) {
    size_t value = 0;
    for (size_t i = at; i < at + 4; ++i) value = value << 8 | static_cast<uint8_t>(bytes[i]);
    return value;
}

static bool isWholePng(const std::string& bytes) {
    for (size_t at = kPngMark; at + kChunkFrame <= bytes.size();) {
        // A chunk at 8 with 13 bytes of content ends at 8 + 12 + 13 = 33, where the next one
        // begins.
        const size_t length = pngNumber(bytes, at), end = at + kChunkFrame + length;
        if (end > bytes.size()) return false;
        const auto* const named = reinterpret_cast<const Bytef*>(bytes.data() + at + 4);
        // The checksum covers the name and the content but not the length, and fills the chunk's
        // last four bytes.
        if (crc32(0, named, static_cast<uInt>(length + 4)) != pngNumber(bytes, end - 4)) return false;
        if (bytes.compare(at + 4, 4, "IEND") == 0) return true;
        at = end;
    }
    return false;
}

// Multiplies colours by alpha. False when some pixel lets something through.
static bool premultiply(std::vector<uint8_t>& pixels) {
    bool opaque = true;
    for (size_t i = 0; i < pixels.size(); i += 4) {
        const unsigned alpha = pixels[i + 3];
        if (alpha == 255) continue;
        opaque = false;
        for (size_t channel = i; channel < i + 3; ++channel) {
            // Adding 127 rounds to the nearest: 255 at alpha 128 becomes 32767 / 255 = 128.
            pixels[channel] = static_cast<uint8_t>((pixels[channel] * alpha + 127) / 255);
        }
    }
    return opaque;
}

static Image decodePng(const std::string& bytes) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return {};
    png.format = PNG_FORMAT_RGBA;
    Image image;
    if (isAllowed(png.width, png.height)) {
        image = blank(png.width, png.height);
        if (png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr)) {
            image.opaque = premultiply(image.pixels);
            return image;
        }
    }
    // Needed when the size was refused, since begin_read has taken memory by then. After
    // png_image_finish_read nothing is left to free, and the call does no harm.
    png_image_free(&png);
    return {};
}

// --- JPEG ---

namespace {

// The library reports errors by a call that must not return.
struct JpegErrors : jpeg_error_mgr {
    std::jmp_buf way;

    JpegErrors() {
        jpeg_std_error(this);
        // The library's own handler would end the process. `err` points at this very object, so
        // the cast finds the place to jump to.
        error_exit = [](j_common_ptr jpeg) { std::longjmp(static_cast<JpegErrors*>(jpeg->err)->way, 1); };
        output_message = [](j_common_ptr) {};
    }
};

}  // namespace

static bool isJpeg(const std::string& bytes) { return bytes.compare(0, 3, "\xff\xd8\xff") == 0; }

// Leaves the image empty when it cannot be read. Without `pixels` it stops at the size.
static void readJpeg(const std::string& bytes, bool pixels, Image& image) {
    jpeg_decompress_struct jpeg;
    JpegErrors errors;
    jpeg.err = &errors;
    // Comes before the first library call, so that each of them has somewhere to jump back to. It
    // yields 0 at first and 1 after an error, when rows decoded so far are dropped too.
    if (setjmp(errors.way)) {
        jpeg_destroy_decompress(&jpeg);
        image = {};
        return;
    }
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(bytes.data()), static_cast<unsigned long>(bytes.size()));
    jpeg_read_header(&jpeg, TRUE);
    if (isAllowed(jpeg.image_width, jpeg.image_height)) {
        image.width = static_cast<int>(jpeg.image_width);
        image.height = static_cast<int>(jpeg.image_height);
        if (pixels) {
            image = blank(jpeg.image_width, jpeg.image_height);
            image.opaque = true;
            // A libjpeg-turbo format that fills the fourth byte with 255, so the rows fit the
            // image as they are and need no premultiplying.
            jpeg.out_color_space = JCS_EXT_RGBA;
            jpeg_start_decompress(&jpeg);
            while (jpeg.output_scanline < jpeg.output_height) {
                JSAMPROW row = image.pixels.data() + size_t{4} * jpeg.output_width * jpeg.output_scanline;
                jpeg_read_scanlines(&jpeg, &row, 1);
            }
        }
    }
    jpeg_destroy_decompress(&jpeg);
}

// --- either ---

Image decodeImage(const std::string& bytes) {
    if (isPng(bytes)) return decodePng(bytes);
    Image image;
    if (isJpeg(bytes)) readJpeg(bytes, true, image);
    return image;
}

Size imageSize(const std::string& bytes) {
    Image image;
    // Signature 8, length 4, name 4, width 4 and height 4 make 24 bytes. A shorter PNG fails the
    // JPEG test as well and gives 0x0.
    if (isPng(bytes) && bytes.size() >= 24) {
        const size_t width = pngNumber(bytes, 16), height = pngNumber(bytes, 20);  // the first chunk is the header
        if (isAllowed(width, height)) return {static_cast<float>(width), static_cast<float>(height)};
    } else if (isJpeg(bytes)) {
        readJpeg(bytes, false, image);
    }
    return {static_cast<float>(image.width), static_cast<float>(image.height)};
}

bool isWholeImage(const std::string& bytes) {
    constexpr const char* kJpegEnd = "\xff\xd9";
    return isPng(bytes) ? isWholePng(bytes) : isJpeg(bytes) && bytes.rfind(kJpegEnd) != bytes.npos;
}

bool writePng(const Image& image, const std::string& path) {
    std::vector<uint8_t> straight = image.pixels;
    for (size_t i = 0; i < straight.size(); i += 4) {
        const unsigned alpha = straight[i + 3];
        if (alpha == 0 || alpha == 255) continue;
        for (size_t channel = i; channel < i + 3; ++channel) {
            // Undoes premultiply(), rounding to the nearest: 100 at alpha 128 becomes 25564 / 128
            // = 199, which premultiplies to 100 again. The limit catches colours greater than
            // their alpha.
            straight[channel] = static_cast<uint8_t>(std::min(255u, (straight[channel] * 255 + alpha / 2) / alpha));
        }
    }
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(image.width);
    png.height = static_cast<png_uint_32>(image.height);
    png.format = PNG_FORMAT_RGBA;
    png.flags = PNG_IMAGE_FLAG_FAST;
    // An upper bound for the file. The write replaces it with the true length, to which the string
    // is then cut.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::string file(size, '\0');
    if (image.empty() || !png_image_write_to_memory(&png, file.data(), &size, 0, straight.data(), 0, nullptr))
        return false;
    file.resize(size);
    return writeFile(path, file);
}

}  // namespace engine
