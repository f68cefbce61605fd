#pragma once
#include "Classes/framework/screens/PopupHost.h"
#include "engine/nodes/Sprite.h"

// Base of the full screens within a scene, opened with KovSceneManager::pushView. `init` sets up background and mask;
// the screen adds its panel as `pUILayer`.
class KovBaseView : public PopupHost {
public:
    static constexpr const char* kCommonBackground = "Image/MainScene/Main_CommonBg.png";

    // No background for null. The mask keeps touches from what lies below, a dark one also dims it.
    virtual bool init(KovLayerIndex index, const char* bgImage = kCommonBackground, bool hasMask = true,
                      bool darkMask = false);

    void willShow() override;
    void willHide() override;

    virtual bool isReturnAnimate() { return false; }  // whether the main scene's return button slides it away

protected:
    // What the main scene lays over this view while it shows.
    enum Bar : unsigned { kReturnBar = 1, kResourceBar = 2, kMenuBar = 4 };
    unsigned bars = 0;

    engine::Ref<engine::Sprite> pBgSprite;

private:
    void showBars(bool visible) const;
};
