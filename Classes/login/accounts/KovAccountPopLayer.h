#pragma once
#include <string>

#include "engine/nodes/Layer.h"
#include "engine/nodes/NineSlice.h"

class KeyboardLift;

// Base of the popups over the account screens. Only its button closes one, so that nothing typed is lost.
class KovAccountPopLayer : public engine::ColorLayer {
protected:
    bool initPopup(const char* title);  // the id of its words
    void onClose();

    engine::NineSlice* pBG = nullptr;  // the panel
    KeyboardLift* lift_ = nullptr;     // of the panel
};
