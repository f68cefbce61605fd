/*
 * Keeps one line of typed text in its place, with the caret at the end, and can hide it as a
 * password. Insert marks the new letter as readable and starts a timer; setText shows it behind
 * the stars until hideLast clears the mark and redraws.
 */
#include "Classes/ui/fields/KovSNTextFieldTTFCursor.h"

#include <algorithm>
#include <cmath>

#include "Classes/ui/Place.h"
#include "engine/base/Log.h"
#include "engine/base/Scheduler.h"
#include "engine/text/Utf8.h"

using namespace engine;

constexpr float kShowsLast = 1;  // seconds

KovSNTextFieldTTFCursor* KovSNTextFieldTTFCursor::create(const std::string& fontFile, float fontSize, Size showSize,
                                                         HAlign align) {
    return make<KovSNTextFieldTTFCursor>(fontFile, fontSize, showSize, align);
}

bool KovSNTextFieldTTFCursor::init(const std::string& fontFile, float fontSize, Size showSize, HAlign align) {
    align_ = align == HAlign::left ? 0 : align == HAlign::center ? 0.5f : 1;
    if (!TypedText::init(showSize, fontFile, fontSize)) return false;
    setAnchor(0, 0.5f);
    getpDefultFont()->setAnchor(align_, 0.5f);
    return true;
}

void KovSNTextFieldTTFCursor::setbIsPassword(bool hidden) {
    bIsPassword = hidden;
    setPassword(hidden);
}

void KovSNTextFieldTTFCursor::insert(const std::string& added) {
    if (bIsPassword) {
        // Refuses input that begins with a byte outside ASCII.
        if (static_cast<unsigned char>(added[0]) >= 0x80) return logInfo("InputLimted is password is True");
        // Set before setString, because setText reads it.
        bAutoTime = true;
        scheduler().once(this, "hide", kShowsLast, [this] { hideLast(); });
    }
    setString(getString() + added);
}

void KovSNTextFieldTTFCursor::deleteBackward() {
    bAutoTime = false;  // or the letter before would come to light
    TypedText::deleteBackward();
}

void KovSNTextFieldTTFCursor::keyboardDidHide() {
    hideLast();
    TypedText::keyboardDidHide();
}

void KovSNTextFieldTTFCursor::hideLast() {
    if (std::exchange(bAutoTime, false)) refresh();
}

void KovSNTextFieldTTFCursor::setText(const std::string& shown) {
    if (!bAutoTime || shown.empty()) return TypedText::setText(shown);
    std::string before = getString();
    removeLastCharacter(before);
    // One star gives way to the last letter: for "abc", "***" becomes "**c".
    TypedText::setText(shown.substr(1) + getString().substr(before.size()));
}

void KovSNTextFieldTTFCursor::arrange() {
    const float gap = scaled(kCaretGap), width = contentSize().width, spare = getm_ShowSize().width - width;
    // The rightmost start that leaves room for the caret. With a place of 200, text of 100 and a
    // gap of 2, right-aligned text starts at 96 instead of 100. Text of 260 starts at -64, which
    // shows its end while typing.
    const float last = spare - 2 * gap;  // leaves the caret its place
    float x = std::min(spare * align_, last);
    if (last < 0 && !input().hasKeyboard(this)) x = 0;  // what a screen sets is read from its beginning
    const float middle = contentSize().height / 2;
    setPosition(std::floor(x), getm_ShowSize().height / 2);
    getpCursorTTF()->setPosition(width + gap, middle);
    getpDefultFont()->setPosition(0, middle);
}
