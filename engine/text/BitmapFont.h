#pragma once
#include <string>
#include <unordered_map>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

// What a text .fnt file says about a sheet of drawn glyphs. Measures are pixels of that sheet.
class BitmapFont : public Object {
public:
    struct Glyph {
        Rect onSheet;
        float left = 0, top = 0;  // from the pen and from the line's upper edge
        float advance = 0;
    };

    static BitmapFont* find(const std::string& file);  // null and a line in the log when missing
    static void forgetFiles();                         // labels keep theirs
    bool init(const std::string& file);

    const Glyph* glyph(char32_t character) const;  // null for what was not drawn
    float lineHeight() const { return lineHeight_; }
    const std::string& sheet() const { return sheet_; }

protected:
    ~BitmapFont() override = default;

private:
    std::unordered_map<char32_t, Glyph> glyphs_;
    float lineHeight_ = 0;
    std::string sheet_;
};

}  // namespace engine
