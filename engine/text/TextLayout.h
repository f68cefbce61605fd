#pragma once
#include <string>
#include <vector>

#include "engine/text/Font.h"
#include "engine/text/Label.h"

namespace engine {

// A length that letters can be laid out with: at most some screens long, and 0 for what is no number.
float usableLength(float length);

// Where each letter of a text stands. Origin is the lower left corner of the whole block.
class TextLayout {
public:
    // False when the style's font is missing; nothing has changed then.
    bool arrange(const std::string& text, const TextStyle& style);

    Size size() const { return size_; }
    int lineCount() const { return static_cast<int>(lines_.size()); }

    // The letters, or the outline that lies beneath them.
    void draw(Canvas& canvas, Transform toWorld, Color ink, bool outline) const;

private:
    struct Letter {
        Glyph *fill, *outline;
        float x, y;  // of the pen, in whole pixels once aligned
        int phase;
    };
    struct Line {
        size_t first;  // letter
        float width;
    };

    void breakLines(const std::string& text, float maxWidth, float outline, float spacing);
    void align(const TextStyle& style, float outline, float pitch);

    Font *font_ = nullptr, *outlineFont_ = nullptr;
    std::vector<Letter> letters_;
    std::vector<Line> lines_;
    Size size_;
};

}  // namespace engine
