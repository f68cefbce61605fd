/*
 * Builds a message box with a single button and opens it as a popup. Show calls inform and inform
 * calls create, so all three end in the same box.
 */
#include "Classes/ui/boxes/KovErrorBox.h"

#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/ui/boxes/Box.h"

constexpr engine::Point kButtonAt{181, 38};

Panel* KovErrorBox::create(const std::string& message, GuardedCall confirmed) {
    // The handler's key must equal the button's id in the markup, or the button stays without a
    // call.
    return createBox(KovLayerIndex::errorBox, message, panelButton("okButton", kButtonAt, kGoldButton, text("CONFIRM")),
                     {{"okButton", Panel::closing(UiSound::cancel, std::move(confirmed))}});
}

Panel* KovErrorBox::inform(const std::string& message, GuardedCall confirmed) {
    Panel* const box = create(message, std::move(confirmed));
    scenes().pushPopupLayer(box, KovAnimationType::grow);
    return box;
}

Panel* KovErrorBox::show(const std::string& message, GuardedCall confirmed) {
    scenes().uncover();
    return inform(message, std::move(confirmed));
}
