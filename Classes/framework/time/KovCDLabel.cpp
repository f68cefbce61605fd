/*
 * Shows a time left as a clock and keeps it current. start() writes the first value itself and
 * sets a countdown going, whose reports lead through onCD() back to show(); onExit() ends that
 * countdown.
 */
#include "Classes/framework/time/KovCDLabel.h"

#include <algorithm>

#include "Classes/framework/text/Text.h"

using namespace engine;

std::string clockText(int seconds) {
    const int left = std::max(seconds, 0);
    // The LL makes each field a long long, the whole number that TextArgument holds. Hours run on
    // past a day: 93909 seconds give 26:05:09.
    return formatText("%02d:%02d:%02d", {left / 3600LL, left / 60 % 60LL, left % 60LL});
}

KovCDLabel* KovCDLabel::create(const std::string& text, const TextStyle& style) {
    return make<KovCDLabel>(text, style);
}

KovCDLabel* KovCDLabel::createWithTTF(const std::string& text, const std::string& fontFile, float fontSize,
                                      Size dimensions, HAlign horizontal, VAlign vertical) {
    TextStyle style;
    style.font = fontFile;
    style.size = fontSize;
    style.box = dimensions;
    style.align = horizontal;
    style.valign = vertical;
    return create(text, style);
}

void KovCDLabel::start(int seconds) {
    if (!countDown) countDown = KovCountDown::create();
    show(seconds);
    if (seconds > 0)
        countDown->start(seconds, 1, this, [this](int) { onCD(); });
    else
        countDown->stop();
}

void KovCDLabel::onExit() {
    if (countDown) countDown->destroy();
    // Cleared as well, so that a later start() creates a new countdown, one that the device layer
    // ticks again.
    countDown = nullptr;
    Label::onExit();
}
