/*
 * Shows a short framed message that fades in, fades out and removes itself, so callers keep no
 * hold on it. Refuse adds a sound before show, which puts the new box on the device layer.
 */
#include "Classes/ui/boxes/KovWarningBox.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/ui/Written.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr const char* kFrame = "Public_Frame_JingShiKuang_1.png";
constexpr Lettering kWords{30, {181, 242, 255}, 2};
constexpr Size kRoom{560, 60};
constexpr Lettering kManyWords{24, kWords.color, 2, kWords.outlineColor, 0, {kRoom.width, 0}, HAlign::center, 28};
constexpr float kFade = 0.5f;

Sprite* KovWarningBox::create(const std::string& words) {
    Sprite* const box = createPicture(kFrame);
    Label* const label = placeLabel(box, words, kWords, middle());
    fitRoom(label, kManyWords, kRoom.height);
    // It has a second only: it comes at once and goes late, so that there is time to read.
    label->run(sequence({delay(kFade), easeExponentialIn(fadeOut(kFade))}));
    box->setOpacity(0);
    // With a fade of 0.5 the box lives 0.5 + 0.5 = 1 second, and the label's delay and fade end at
    // the same moment.
    box->run(sequence({easeExponentialOut(fadeIn(kFade)), easeExponentialIn(fadeOut(kFade)), removeSelf()}));
    return box;
}

void KovWarningBox::show(const std::string& words) {
    // Without a device layer nothing is created and the message is dropped, though refuse has
    // already played its sound.
    if (Node* const layer = scenes().getpDeviceLayer()) place(layer, create(words), middle());
}

void KovWarningBox::refuse(const std::string& words) {
    play(UiSound::refuse);
    show(words);
}
