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

    KovFilterSprite();
    void setFilterMat(const Matrix& matrix);

private:
    Matrix matrix_;
};

// Draws all pictures of a button in grey, or in their own colours again; its words and nine-slices keep theirs, and so
// does a picture that it gets later. Grey means "not now", and the button still answers, to say why.
void setGrey(engine::Node& button, bool isGrey);
