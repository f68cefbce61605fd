#pragma once
#include <string>

#include "engine/draw/Quad.h"
#include "engine/nodes/Node.h"

namespace engine {

// A picture on the stage, anchored at its centre. Its size is that of the untrimmed picture, in points.
class Sprite : public Node {
public:
    static Sprite* create();                                    // empty until it gets a frame
    static Sprite* create(const std::string& file);             // null when missing
    static Sprite* create(const std::string& file, Rect part);  // in pixels, from the upper left corner
    static Sprite* createWithFrame(SpriteFrame* frame);         // null gives null
    static Sprite* createWithFrameName(const std::string& name);
    static Sprite* createWithTexture(Texture* texture);
    bool init();
    bool init(SpriteFrame* frame);

    SpriteFrame* frame() const { return frame_; }
    void setFrame(SpriteFrame* frame);  // null is ignored: the old picture stays
    void setFrameName(const std::string& name);
    void setTexture(const std::string& file);

    // The part of the frame that is shown, in points from its lower left corner; bars cut themselves to length with it.
    // The content size follows.
    Rect textureRect() const { return shown_; }
    void setTextureRect(Rect part);

    void setFlippedX(bool flipped);  // the picture only, not what stands on it
    void setFlippedY(bool flipped);
    void setBlend(Blend blend);

    // Draws it with a program of the caller's, until null brings the usual one back. The matrix has to outlive the
    // sprite.
    void setProgram(const Program* program, const float* matrix = nullptr);
    const Program* program() const { return program_; }

protected:
    ~Sprite() override = default;

    void draw(Canvas& canvas, const Transform& toWorld, float opacity) override;

private:
    friend class ProgressNode;

    void measure();  // after every change of frame, part or mirroring
    Material material() const { return {frame_->texture(), blend_, program_, matrix_}; }

    Ref<SpriteFrame> frame_;
    Rect shown_;
    Quad quad_{};
    Blend blend_ = Blend::normal;
    const Program* program_ = nullptr;
    const float* matrix_ = nullptr;
    bool flippedX_ = false, flippedY_ = false;
};

}  // namespace engine
