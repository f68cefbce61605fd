/*
 * Draws a bar by cropping the filling's picture to the share reached, or by swapping it for a full
 * picture. Three labels lie on the same spot, one for each style of lettering, and showWords
 * leaves text in one of them at most. Every show call sets pictures and words together, so no
 * state is left over from the call before.
 */
#include "Classes/ui/widgets/FillBar.h"

#include <algorithm>

#include "Classes/framework/GameConstants.h"

using namespace engine;

// The first lie half on the groove and half on the filling, the others on gold only.
constexpr Lettering kWords{22, {255, 255, 255}, 3, {44, 32, 28}, -3}, kEnoughWords{22, kDarkBrown},
    kFullWords{22, {241, 255, 178}, 3, {161, 44, 25}, -3};

FillBar* FillBar::create(const Look& look) { return make<FillBar>(look); }

bool FillBar::init(const Look& look) {
    setContentSize(placePicture(this, look.ground, {{0, 0}, {0, 0}})->contentSize());
    full_ = placePicture(this, look.whenFull, middle());
    filling_ = placePicture(this, look.filling, {{0, 0}, {0, 0}});
    // The filling is anchored at its lower left corner and put on that of the centred full
    // picture, so it grows to the right and ends where the full one does.
    filling_->setPosition(full_->boundingBox().x, full_->boundingBox().y);
    words_ = placeLabel(this, "", kWords, middle({}, 1));
    enoughWords_ = placeLabel(this, "", kEnoughWords, middle({}, 1));
    fullWords_ = placeLabel(this, "", kFullWords, middle({}, 1));
    show(0, 0, "");
    return true;
}

void FillBar::show(int value, int maximum, const std::string& words) {
    // A value of 3 out of 10 gives 0.3, so a filling 200 wide is cut to 60. Values beyond the
    // maximum count as 1, negative ones as 0.
    const float part = maximum > 0 ? std::clamp(static_cast<float>(value) / static_cast<float>(maximum), 0.f, 1.f) : 0;
    const Size whole = full_->contentSize();
    filling_->setTextureRect({0, 0, whole.width * part, whole.height});
    filling_->setVisible(part > 0);
    full_->setVisible(false);
    showWords(words_, words);
}

void FillBar::showCount(int value, int maximum) {
    show(value, maximum, std::to_string(value) + "/" + std::to_string(maximum));
}

void FillBar::showFull(const std::string& words) {
    fill();
    showWords(fullWords_, words);
}

void FillBar::showEnough(const std::string& words) {
    fill();
    showWords(enoughWords_, words);
}

void FillBar::fill() {
    filling_->setVisible(false);
    full_->setVisible(true);
}

void FillBar::showWords(const Label* in, const std::string& words) {
    for (Label* const label : {words_, enoughWords_, fullWords_}) label->setText(label == in ? words : "");
}
