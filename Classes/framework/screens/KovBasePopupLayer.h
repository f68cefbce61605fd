#pragma once
#include <vector>

#include "Classes/framework/screens/KovAnimationType.h"
#include "Classes/framework/screens/Screen.h"

// Base of the dialogs over a view. `init` puts the popup on the device layer; the dialog adds its panel as `pUILayer`,
// and KovSceneManager::pushPopupLayer opens it. Panels made of markup have `openPanel`.
class KovBasePopupLayer : public Screen {
public:
    // A transparent popup doesn't dim what lies below. An untouchable one lets touches through.
    virtual bool init(KovLayerIndex index, bool transparent = false, bool touchable = true);

    // Closes this popup, also while others lie over it.
    void close(KovAnimationType animation = KovAnimationType::none);

    virtual void shouldClose() {}  // a tap that began outside all rectangles
    virtual void didTouched() {}   // a tap while there are none

    // What counts as inside, in the panel's space.
    void addUIRect(engine::Rect rect) { vUIRects.push_back(rect); }
    void clearUIRect() { vUIRects.clear(); }

    bool isTransparent() const { return bTransparent; }

private:
    bool isOutside(const engine::Touch& touch) const;

    std::vector<engine::Rect> vUIRects;
    bool bTransparent = false, bTouchOutside = false;
};
