#pragma once
#include "Classes/framework/screens/KovBasePopupLayer.h"
#include "Classes/ui/Place.h"

// Base of the popups that are built by code on one stretched panel. Unless told otherwise, a tap beside the panel and
// the button on its corner close it alike.
class FramedPopup : public KovBasePopupLayer {
public:
    void shouldClose() override;  // with the sound of closing, and shrinking

protected:
    // `picture` is a file of "Image/Public/BG/"; lengths are design pixels of the game area.
    void initPanel(KovLayerIndex index, const std::string& picture, engine::Size size, const Spot& spot = middle());
    void addCloseButton();

    engine::NineSlice* pPanel = nullptr;
};
