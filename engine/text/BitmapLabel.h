#pragma once
#include <string>

#include "engine/nodes/Node.h"

namespace engine {

class BitmapFont;

// Text in drawn glyphs, such as fight values and damage; anchored at its centre.
class BitmapLabel : public Node {
public:
    static BitmapLabel* create(const std::string& fontFile, const std::string& text, float kerning = 0);
    bool init(const std::string& fontFile, const std::string& text, float kerning);

    const std::string& text() const { return text_; }
    void setText(const std::string& text);
    void setKerning(float designPixels);

protected:
    ~BitmapLabel() override;
    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;

private:
    Ref<Object> font_;
    std::string text_;
    float kerning_ = 0;
};

}  // namespace engine
