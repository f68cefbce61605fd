#pragma once
#include <string>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "engine/draw/Texture.h"

namespace engine {

// A part of a texture: a picture of a sheet, or a whole file. Measures are pixels.
class SpriteFrame : public Object {
public:
    static SpriteFrame* create(Texture* texture, Rect rect);
    static SpriteFrame* create(Texture* texture);                 // all of it
    static SpriteFrame* createFromFile(const std::string& file);  // null when missing
    bool init(Texture* texture, Rect rect, bool rotated, Point offset, Size sourceSize, std::string name);

    Texture* texture() const { return texture_; }
    const Rect& rect() const { return rect_; }   // upright, from the texture's upper left corner
    bool isRotated() const { return rotated_; }  // lies in the texture turned 90 degrees clockwise
    Point offset() const { return offset_; }     // of the trimmed part's centre, y up
    Size sourceSize() const { return sourceSize_; }
    const std::string& name() const { return name_; }  // what scripts find it by

protected:
    ~SpriteFrame() override = default;

private:
    Ref<Texture> texture_;
    Rect rect_;
    bool rotated_ = false;
    Point offset_;
    Size sourceSize_;
    std::string name_;
};

}  // namespace engine
