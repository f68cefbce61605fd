#include "Classes/framework/Screen.h"

void Screen::willShow() {
    if (pUILayer) pUILayer->setVisible(true);
}

void Screen::willHide() {
    if (pUILayer) pUILayer->setVisible(false);
}

void Screen::onExit() {
    for (engine::Ref<engine::Node>* part : {&pUILayer, &pMaskLayer}) {
        if (const engine::Ref<engine::Node> leaving = std::exchange(*part, nullptr)) leaving->removeFromParent();
    }
    Layer::onExit();
}
