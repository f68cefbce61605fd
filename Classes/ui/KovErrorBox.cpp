/*
 * Clears the screen of covering layers and then opens a box with a single button, through the
 * shared openBox.
 */
#include "Classes/ui/KovErrorBox.h"

#include "Classes/framework/KovSceneManager.h"
#include "Classes/ui/Box.h"

constexpr engine::Point kButtonAt{181, 38};

Panel* KovErrorBox::show(const std::string& message, std::function<void()> confirmed) {
    scenes().uncover();
    return openBox(KovLayerIndex::errorBox, message,
                   {{"okButton", kButtonAt, kGoldButton, text("CONFIRM"), UiSound::cancel, std::move(confirmed)}});
}
