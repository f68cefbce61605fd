#include "Classes/framework/screens/Screen.h"

#include "engine/base/Notifications.h"

void Screen::willShow() {
    if (pUILayer) pUILayer->setVisible(true);
}

void Screen::willHide() {
    if (pUILayer) pUILayer->setVisible(false);
}

// Somebody may hold the screen a little longer; no news reaches it then, for its parts have gone.
void Screen::onExit() {
    engine::notifications().removeAll(this);
    removeParts();
    Layer::onExit();
}

// A screen that was made but never opened has had no exit.
Screen::~Screen() { removeParts(); }

void Screen::removeParts() {
    for (engine::Ref<engine::Node>* part : {&pUILayer, &pMaskLayer}) {
        if (const engine::Ref<engine::Node> leaving = std::exchange(*part, nullptr)) leaving->removeFromParent();
    }
}
