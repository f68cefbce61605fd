/*
 * Lets a label rise and fade by two actions that run side by side; the fading one also removes it
 * at the end.
 */
#include "Classes/ui/widgets/KovLabelMoving.h"

#include "Classes/framework/screens/KovSceneManager.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr Spot kPlace{{-118, -30}, {0, 0}, 0, Node::kNoTag, {0.5f, 0.5f}};
constexpr Lettering kWords{30, {83, 244, 86}, 3, {10, 83, 38}, -4};
constexpr float kRise = 190, kDuration = 1.5f;

Label* KovLabelMoving::create(const std::string& words, const Lettering& lettering, float wait, float rise,
                              float duration) {
    Label* const label = createLabel(words, lettering);
    label->setAnchor(0, 0);
    label->setOpacity(0);
    // A duration of 2 gives half a second of fading in, one of standing and half a second of
    // fading out, as long as the rise lasts.
    label->run(sequence({delay(wait), fadeIn(duration / 4), delay(duration / 2), fadeOut(duration / 4), removeSelf()}));
    label->run(sequence({delay(wait), moveBy(duration, scaled(Point{0, rise}))}));
    return label;
}

void KovLabelMoving::show(const std::string& words) {
    // With no such layer the words are dropped.
    Node* const layer = scenes().getpDeviceLayer();
    if (layer) place(layer, create(words, kWords, 0, kRise, kDuration), kPlace);
}
