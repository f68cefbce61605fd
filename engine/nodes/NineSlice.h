#pragma once
#include <string>

#include "engine/draw/SpriteFrame.h"
#include "engine/nodes/Node.h"

namespace engine {

// A picture whose corners keep their size while its middle stretches. Cap insets name the stretching part in pixels
// from the upper left corner; without them it is the middle third.
class NineSlice : public Node {
public:
    static NineSlice* create();  // no picture: a sized container
    static NineSlice* create(const std::string& file, Rect capInsets = {});
    static NineSlice* createWithFrameName(const std::string& name, Rect capInsets = {});
    bool init();
    bool init(SpriteFrame* frame, Rect capInsets);

    void setFrame(SpriteFrame* frame);  // keeps the size
    SpriteFrame* frame() const { return frame_; }
    void setFlipped(bool x, bool y) { setMirrored(x, y); }  // turns the children too

protected:
    ~NineSlice() override = default;

    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;

private:
    Ref<SpriteFrame> frame_;
    Rect capInsets_;
};

}  // namespace engine
