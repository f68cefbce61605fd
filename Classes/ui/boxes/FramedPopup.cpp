/*
 * Sets up a popup on one stretched panel and gives it a common way to close. initPanel() has to
 * run before addCloseButton(), which needs the panel.
 */
#include "Classes/ui/boxes/FramedPopup.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/PanelParts.h"

void FramedPopup::initPanel(KovLayerIndex index, const std::string& picture, engine::Size size, const Spot& spot) {
    KovBasePopupLayer::init(index);
    pUILayer = KovRootUILayer::drawPanel();
    pPanel = placeNineSlice(pUILayer, "Image/Public/BG/" + picture, size, spot);
    addUIRect(pPanel->boundingBox());
}

void FramedPopup::addCloseButton() {
    // Goes through the virtual call, so a class that overrides shouldClose() changes this button
    // as well.
    placeCloseButton(pPanel, [this] { shouldClose(); });
}

void FramedPopup::shouldClose() {
    play(UiSound::close);
    close(KovAnimationType::shrink);
}
