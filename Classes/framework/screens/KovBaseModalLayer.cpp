/*
 * Builds the mask and a content layer of its size, and puts both on the device layer at the modal
 * height, the content second so that it lies above.
 */
#include "Classes/framework/screens/KovBaseModalLayer.h"

#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/screens/Mask.h"

using namespace engine;

KovBaseModalLayer* KovBaseModalLayer::create(KovLayerIndex index, bool transparent) {
    return make<KovBaseModalLayer>(index, transparent);
}

bool KovBaseModalLayer::init(KovLayerIndex index, bool transparent) {
    nIndex = index;
    pMaskLayer = createMask(!transparent);
    setContentSize(pMaskLayer->contentSize());
    addChild(pMaskLayer);
    enableTouch(true);

    Node* const device = scenes().getpDeviceLayer();
    device->addChild(this, DeviceZ::modal);
    pContentLayer = Layer::create(contentSize());
    device->addChild(pContentLayer, DeviceZ::modal);
    return true;
}

void KovBaseModalLayer::onExit() {
    // The content layer is a sibling, not a child, so it must be removed here. Clearing the field
    // first makes a second call harmless.
    if (const Ref<Layer> content = std::exchange(pContentLayer, nullptr)) content->removeFromParent();
    Layer::onExit();
}
