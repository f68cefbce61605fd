#pragma once
#include <string>

#include "engine/draw/SpriteFrame.h"
#include "engine/nodes/Node.h"
#include "engine/text/BitmapFont.h"

namespace engine {

// Text in drawn glyphs, such as fight values and damage; anchored at its centre.
class BitmapLabel : public Node {
public:
    // Null when the font or its sheet is missing.
    static BitmapLabel* create(const std::string& fontFile, const std::string& text, float kerning = 0);
    bool init(const std::string& fontFile, const std::string& text, float kerning);

    const std::string& text() const { return text_; }
    void setText(const std::string& text);
    void setKerning(float designPixels);

    void setContentSize(Size) override {}  // a label measures itself

protected:
    ~BitmapLabel() override = default;

    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;

private:
    void measure();
    template <class Visit>
    float eachGlyph(const Visit& visit) const;  // answers the width

    Ref<BitmapFont> font_;
    Ref<SpriteFrame> sheet_;
    std::string text_;
    float kerning_ = 0;
};

}  // namespace engine
