#pragma once
#include <array>
#include <string>

#include "engine/nodes/Sprite.h"

// A picture whose colours go through a matrix; grey unless it is given another one.
class KovFilterSprite : public engine::Sprite {
public:
    using Matrix = std::array<float, 16>;  // column by column

    static KovFilterSprite* create();  // empty until it gets a frame
    // Null when the picture is missing.
    static KovFilterSprite* create(const std::string& file);
    static KovFilterSprite* create(const std::string& file, engine::Rect part);
    static KovFilterSprite* createWithTexture(engine::Texture* texture);
    static KovFilterSprite* createWithTexture(engine::Texture* texture, engine::Rect part);
    static KovFilterSprite* createWithSpriteFrame(engine::SpriteFrame* frame);
    static KovFilterSprite* createWithSpriteFrameName(const std::string& name);

    void setFilterMat(const Matrix& matrix);

protected:
    engine::Material material() const override;

private:
    Matrix matrix_{0.3f,  0.3f,  0.3f,  0,      // red
                   0.59f, 0.59f, 0.59f, 0.59f,  // green
                   0.11f, 0.11f, 0.11f, 0,      // blue
                   0,     0,     0,     1};
};
