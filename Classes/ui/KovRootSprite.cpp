/*
 * Creates sprites from a file or a named frame and can put them straight on the device layer. Both
 * Draw functions create first and leave the placing to placeOnDevice.
 */
#include "Classes/ui/KovRootSprite.h"

#include "Classes/framework/screens/KovSceneManager.h"
#include "engine/app/Director.h"
#include "engine/draw/FrameCache.h"

using namespace engine;

KovRootSprite* KovRootSprite::create(const std::string& file) {
    return createWithSpriteFrame(SpriteFrame::createFromFile(file));
}

KovRootSprite* KovRootSprite::createWithSpriteFrame(SpriteFrame* frame) {
    // Without a frame the answer is null, and placeOnDevice hands that null on to the caller.
    return frame ? make<KovRootSprite>(frame) : nullptr;
}

KovRootSprite* KovRootSprite::createWithSpriteFrameName(const std::string& name) {
    return createWithSpriteFrame(frames().get(name));
}

static KovRootSprite* placeOnDevice(KovRootSprite* sprite, float relX, float relY, ROOTACHTYPE type) {
    if (!sprite) return nullptr;
    const Size screen = director().frameSize();
    // The comparison relies on the order of the enum: kCenter passes, while kTopCenter comes after
    // the limit and gets {0, 0}.
    sprite->setAnchor(type <= kBottomCenter ? anchorOf(type) : Point{});
    // Parts of the screen become points: 0.5 on a width of 1000 is 500.
    sprite->setPosition(relX * screen.width, relY * screen.height);
    scenes().getpDeviceLayer()->addChild(sprite);
    return sprite;
}

KovRootSprite* KovRootSprite::DrawRSByFile(const std::string& file, float relX, float relY, ROOTACHTYPE type) {
    return placeOnDevice(create(file), relX, relY, type);
}

KovRootSprite* KovRootSprite::DrawRSBySpriteFrameName(const std::string& name, float relX, float relY,
                                                      ROOTACHTYPE type) {
    return placeOnDevice(createWithSpriteFrameName(name), relX, relY, type);
}
