/*
 * Reads a text .fnt file into a table of glyphs and remembers each font by its full path.
 * BitmapFont::find is the way in: it answers a known font or has init parse the file line by line,
 * where the first word decides what a line holds. Text layout can then ask glyph for single
 * characters.
 */
#include "engine/text/BitmapFont.h"

#include <cmath>
#include <cstdlib>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine {

static float number(const std::string& line, const char* key) {
    // The space and the '=' make the whole key match, so "x" is not found in "xoffset=5". A
    // missing key counts as 0.
    const std::string mark = ' ' + std::string(key) + '=';
    const size_t at = line.find(mark);
    return at == std::string::npos ? 0 : std::strtof(line.c_str() + at + mark.size(), nullptr);
}

static std::unordered_map<std::string, Ref<BitmapFont>> known;

void BitmapFont::forgetFiles() { known.clear(); }

BitmapFont* BitmapFont::find(const std::string& file) {
    const std::string path = files().fullPath(file);
    if (const auto found = known.find(path); found != known.end()) return found->second;
    BitmapFont* const font = path.empty() ? nullptr : make<BitmapFont>(file);
    if (!font) {
        logMissing("font", file);
        return nullptr;
    }
    // Entered on success only, so a missing font is looked for, and logged, each time.
    known[path] = font;
    return font;
}

bool BitmapFont::init(const std::string& file) {
    std::istringstream content(files().read(file));
    for (std::string line; std::getline(content, line);) {
        const std::string kind = line.substr(0, line.find(' '));
        if (kind == "common") {
            lineHeight_ = number(line, "lineHeight");
        } else if (kind == "page") {
            // 6 is the length of file=" with its quote; the name runs up to the closing quote.
            const size_t first = line.find("file=\""), begin = first + 6;
            if (first == std::string::npos) return false;
            sheet_ = file.substr(0, file.rfind('/') + 1) + line.substr(begin, line.find('"', begin) - begin);
        } else if (kind == "char") {
            const Rect onSheet{number(line, "x"), number(line, "y"), number(line, "width"), number(line, "height")};
            glyphs_[static_cast<char32_t>(std::lround(number(line, "id")))] = {
                onSheet, number(line, "xoffset"), number(line, "yoffset"), number(line, "xadvance")};
        }
    }
    // Without a line height or a sheet nothing could be set; a font without glyphs is accepted.
    return lineHeight_ > 0 && !sheet_.empty();
}

// The pointer lasts as long as the font, whose table no longer changes after init.
const BitmapFont::Glyph* BitmapFont::glyph(char32_t character) const {
    const auto found = glyphs_.find(character);
    return found == glyphs_.end() ? nullptr : &found->second;
}

}  // namespace engine
