/*
 * Shows a message on the device layer that fades in, fades out and takes itself away, so a caller
 * has nothing to keep or close.
 */
#include "Classes/ui/KovWarningBox.h"

#include <algorithm>

#include "Classes/framework/KovSceneManager.h"
#include "Classes/ui/Place.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr const char* kFrame = "Public_Frame_JingShiKuang_1.png";
constexpr Lettering kWords{30, {181, 242, 255}};
constexpr float kRoomForWords = 590;
constexpr float kFade = 0.5f;

Sprite* KovWarningBox::create(const std::string& words) {
    Sprite* const box = createPicture(kFrame);
    Label* const label = placeLabel(box, words, kWords, middle());
    // Shrinks only: 1180 wide in a room of 590 gives 0.5. The floor of 1 keeps words of no width
    // from dividing by zero.
    label->setScale(std::min(1.0f, scaled(kRoomForWords) / std::max(1.0f, label->contentSize().width)));
    label->run(sequence({delay(kFade), fadeOut(kFade)}));
    box->setOpacity(0);
    box->run(sequence({fadeIn(kFade), fadeOut(kFade), removeSelf()}));
    return box;
}

void KovWarningBox::show(const std::string& words) {
    if (Node* const layer = scenes().getpDeviceLayer()) place(layer, create(words), middle());
}
