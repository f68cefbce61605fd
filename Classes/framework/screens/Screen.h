#pragma once
#include <map>
#include <string>

#include "Classes/framework/data/Property.h"
#include "Classes/framework/screens/KovLayerIndex.h"
#include "engine/nodes/Layer.h"

// What scenes, views and popups have in common. The scene manager calls the hooks; none of them has to be overridden,
// and who overrides one calls its base.
class Screen : public engine::Layer {
public:
    using ParamMap = std::map<std::string, std::string>;

    virtual void willShow();      // on screen from now on, also again
    virtual void willHide();      // covered by another screen, or about to leave
    virtual void willLoad() {}    // the scene around it comes back
    virtual void willUnload() {}  // another scene covers the one around it

    // What two neighbours tell each other when one opens over the other, and when it closes again.
    virtual void getParamForNext(KovLayerIndex /*next*/, ParamMap&) {}
    virtual void setParamFromPrev(KovLayerIndex /*previous*/, const ParamMap&) {}
    virtual void getParamForPrev(KovLayerIndex /*previous*/, ParamMap&) {}
    virtual void setParamFromNext(KovLayerIndex /*next*/, const ParamMap&) {}

    KOV_PROPERTY(KovLayerIndex, nIndex)
    KOV_PROPERTY(KovLayerIndex, nPrevIndex)  // of what was on top when this one opened

    engine::Node* getpUILayer() const { return pUILayer; }
    engine::Node* getpMaskLayer() const { return pMaskLayer; }

    void onExit() override;

protected:
    ~Screen() override;

    // The panel, mostly a KovRootUILayer. It lives on the device layer, above all scenes, and leaves with its screen.
    engine::Ref<engine::Node> pUILayer;
    engine::Ref<engine::Node> pMaskLayer;  // dims what lies below and takes its touches

private:
    void removeParts();
};
