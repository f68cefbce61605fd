#include "Classes/ui/widgets/KovFilterSprite.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/FrameCache.h"

using namespace engine;

KovFilterSprite* KovFilterSprite::create() { return make<KovFilterSprite>(); }

KovFilterSprite* KovFilterSprite::create(const std::string& file) {
    return createWithSpriteFrame(SpriteFrame::createFromFile(file));
}

KovFilterSprite* KovFilterSprite::create(const std::string& file, Rect part) {
    return createWithTexture(textures().get(file), part);
}

KovFilterSprite* KovFilterSprite::createWithTexture(Texture* texture) {
    return texture ? createWithSpriteFrame(SpriteFrame::create(texture)) : nullptr;
}

KovFilterSprite* KovFilterSprite::createWithTexture(Texture* texture, Rect part) {
    return texture ? createWithSpriteFrame(SpriteFrame::create(texture, part)) : nullptr;
}

KovFilterSprite* KovFilterSprite::createWithSpriteFrame(SpriteFrame* frame) {
    return frame ? make<KovFilterSprite>(frame) : nullptr;
}

KovFilterSprite* KovFilterSprite::createWithSpriteFrameName(const std::string& name) {
    return createWithSpriteFrame(frames().get(name));
}

void KovFilterSprite::setFilterMat(const Matrix& matrix) {
    matrix_ = matrix;
    changed();
}

Material KovFilterSprite::material() const {
    static const Program* const program =
        Canvas::program("FILTERSPRITE_MODE", "fiterMat", "gl_FragColor = fiterMat * (texel * tint);");
    Material material = Sprite::material();
    material.program = program;
    material.matrix = matrix_.data();
    return material;
}
