/*
 * Ties an invisible touch-taking node on the device layer to the life of a block: entering the
 * stage puts it up, leaving takes it down.
 */
#include "Classes/framework/screens/TouchBlock.h"

#include "Classes/framework/screens/KovSceneManager.h"
#include "engine/actions/Action.h"
#include "engine/input/Input.h"

using namespace engine;

constexpr int kCoverTag = 10087;  // on the device layer

TouchBlock* TouchBlock::create() { return make<TouchBlock>(); }

TouchBlock* TouchBlock::againstDoubleTap() {
    constexpr float kSeconds = 0.3f;
    TouchBlock* const block = create();
    block->run(sequence({delay(kSeconds), removeSelf()}));
    return block;
}

bool TouchBlock::isAnyUp() {
    const Node* const device = scenes().getpDeviceLayer();
    return device && device->childByTag(kCoverTag);
}

void TouchBlock::onEnter() {
    Node::onEnter();
    cover_ = Node::create();
    cover_->listenToTouches({[](Touch&) { return true; }, {}, {}, {}, true});
    // All covers share one tag, so isAnyUp() holds until the last of several blocks has gone.
    scenes().getpDeviceLayer()->addChild(cover_, DeviceZ::waiting, kCoverTag);
    input().cancelTouches();
}

void TouchBlock::onExit() {
    // The cover hangs on the device layer, not below this node, so it must be removed by hand.
    if (const Ref<Node> cover = std::exchange(cover_, nullptr)) cover->removeFromParent();
    Node::onExit();
}
