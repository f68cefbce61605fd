/*
 * Gives a button a lowered pressed picture and hangs both pictures on chains that end at the same
 * rail.
 */
#include "Classes/ui/widgets/KovLinkMenuItem.h"

#include <algorithm>

using namespace engine;

constexpr float kChainOverlap = 14;  // with the sign's eye

KovLinkMenuItem* KovLinkMenuItem::create(const std::string& picture, float pulled) {
    return make<KovLinkMenuItem>(picture, pulled);
}

bool KovLinkMenuItem::init(const std::string& picture, float pulled) {
    KovMovableSprite::init();
    fLinkOffset = pulled;
    setImage(createPicture(picture), createPicture(picture));
    // Comes after setImage, which puts the pictures it adds at the origin.
    getSelectSprite()->setPosition(0, -scaled(pulled));
    return true;
}

static void addChain(Node* sign, float rail) {
    const float foot = designSize(sign).height - kChainOverlap;
    Node* const chain = placePicture(sign, "Image/Dungeons/Resource/Dung_Chain.png",
                                     {{0, foot}, {0.5f, 0}, 0, Node::kNoTag, {0.5f, 0}});
    // For a sign 100 high and a rail at 200 the foot is 86, so a chain 57 high is drawn at twice
    // its height.
    chain->setScale(1, (rail - foot) / std::max(1.f, designSize(chain).height));
}

void KovLinkMenuItem::hangFrom(float rail) {
    addChain(getNormalSprite(), rail);
    addChain(getSelectSprite(), rail + fLinkOffset);
}
