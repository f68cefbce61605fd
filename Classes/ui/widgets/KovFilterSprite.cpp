/*
 * Draws sprites through a colour matrix, grey unless told otherwise. A KovFilterSprite carries its
 * own matrix, while setGrey puts the shared grey one on ordinary sprites. The create functions for
 * files, textures and frame names lead to createWithSpriteFrame, which answers null for a missing
 * frame.
 */
#include "Classes/ui/widgets/KovFilterSprite.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/FrameCache.h"

using namespace engine;

// Each line holds what one input channel adds to the outputs. Pure red becomes 0.3 in red, green
// and blue alike; the three weights add up to 1, so white stays white.
static constexpr KovFilterSprite::Matrix kGrey{0.3f,  0.3f,  0.3f,  0,      // red
                                               0.59f, 0.59f, 0.59f, 0.59f,  // green
                                               0.11f, 0.11f, 0.11f, 0,      // blue
                                               0,     0,     0,     1};

static const Program* filter() {
    // A function static, so the program is requested once, at first use, and shared by all
    // sprites.
    static const Program* const program =
        Canvas::program("FILTERSPRITE_MODE", "fiterMat", "gl_FragColor = fiterMat * (texel * tint);");
    return program;
}

// The program is given the address of this sprite's own matrix_, which setFilterMat later
// overwrites in place.
KovFilterSprite::KovFilterSprite() : matrix_(kGrey) { setProgram(filter(), matrix_.data()); }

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

void setGrey(Node& button, bool isGrey) {
    // Children come first, so those of a KovFilterSprite are reached too, although the sprite
    // itself is skipped below and keeps its own matrix.
    for (Node* const part : button.children()) setGrey(*part, isGrey);
    auto* const picture = dynamic_cast<Sprite*>(&button);
    if (!picture || dynamic_cast<KovFilterSprite*>(picture)) return;
    isGrey ? picture->setProgram(filter(), kGrey.data()) : picture->setProgram(nullptr);
}
