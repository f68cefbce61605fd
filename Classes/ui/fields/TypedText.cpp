/*
 * Holds a field's text, filters what is typed and keeps caret and placeholder in step with both
 * text and keyboard. insertText() strips line ends, asks accepts() and leaves the rest to the
 * subclass's insert(); setText() and the keyboard callbacks refresh the display through
 * showCaret(). While the text equals offered_, it counts as empty for the limits, and the next
 * accepted input replaces it.
 */
#include "Classes/ui/fields/TypedText.h"

#include <algorithm>

#include "Classes/framework/device/Device.h"
#include "Classes/framework/text/KovCharHelper.h"
#include "Classes/ui/Place.h"
#include "engine/base/Log.h"
#include "engine/base/Scheduler.h"

using namespace engine;

constexpr Color kPlaceholderColor{122, 122, 122};
constexpr float kRoom = 4;      // above and below letters that fit the height, design pixels
constexpr float kBlink = 0.3f;  // seconds
constexpr const char* kBlinkTimer = "caret";

bool TypedText::init(Size showSize, const std::string& font, float fontSize, Color color) {
    m_ShowSize = showSize;
    TextStyle style;
    style.font = font;
    style.size = fontSize > 0 ? fontSize : showSize.height - scaled(kRoom);
    style.color = color;
    TextStyle quiet = style;
    quiet.color = kPlaceholderColor;
    // Without its font a field shows nothing, yet its screen goes on.
    pDefultFont = new Label;
    pDefultFont->init("", quiet);
    pCursorTTF = new Label;
    pCursorTTF->init("|", style);
    pCursorTTF->setVisible(false);
    addChild(pDefultFont);
    addChild(pCursorTTF);
    // The labels are made before this, as setText() reaches showCaret(), which uses both
    // unchecked.
    TextField::init("", style);
    return true;
}

void TypedText::setpCallFuncND(Object* owner, std::function<void(bool)> call) {
    pCallObj = owner;
    pCallFuncND = std::move(call);
}

static int characterCount(const std::string& text) {
    int count = 0;
    // Advances by each character's own length, so one of several bytes counts once.
    for (int at = 0, length = 0; KovCharHelper::ParseCharByIndex(text, at, length); at += length) ++count;
    return count;
}

void TypedText::offer(const std::string& text) {
    setString(text);
    offered_ = text;
}

// Deleting from an offer makes it differ from offered_: of "Player" the remaining "Playe" counts
// towards the limits.
std::string TypedText::kept() const { return getString() == offered_ ? "" : getString(); }

bool TypedText::CheckCanContinueInput(const std::string& added) const {
    return nLimitFontCount < 0 || characterCount(kept() + added) <= nLimitFontCount;
}

// A character of three bytes uses up three of this limit, but one of the other.
bool TypedText::CheckCanContinueInput1(const std::string& added) const {
    return nLimitFontCount1 < 0 || static_cast<int>(kept().size() + added.size()) <= nLimitFontCount1;
}

bool TypedText::accepts(const std::string& added) const {
    if (!CheckCanContinueInput(added) || !CheckCanContinueInput1(added)) return false;

    // With both flags set the input has to pass both; the first rule broken gives the message.
    const char* refusal = nullptr;
    if (CheckStringContainEmoji(added)) {
        refusal = "Input text can,t contain emoji!!!";
    } else if (bIsSimple && !KovCharHelper::IsNumberOrCharacter(added)) {
        refusal = "InputLimted only number and character";
    } else if (bIsNumber && !KovCharHelper::IsAllNumber(added.substr(0, 1))) {
        refusal = "InputLimted is number is True";
    }
    if (refusal) logInfo("%s", refusal);
    return !refusal;
}

void TypedText::insertText(const char* text, size_t length) {
    std::string added(text, length);
    // Noted before stripping: "ab\n" inserts "ab" and closes, "a\nb" inserts "ab" and stays open.
    // Refused text closes the keyboard too if it ends the line.
    const bool isDone = !added.empty() && added.back() == '\n';
    added.erase(std::remove(added.begin(), added.end(), '\n'), added.end());
    if (!added.empty() && accepts(added)) {
        // Reached only by accepted input, so a refused key leaves the offer standing.
        if (getString() == offered_) setString("");
        offered_.clear();
        insert(added);
    }
    if (isDone) detachWithIME();
}

void TypedText::setText(const std::string& shown) {
    Label::setText(shown);
    showCaret();
    arrange();
}

// Steady while somebody types, so that it can be followed.
void TypedText::showCaret() {
    const bool isOpen = input().hasKeyboard(this);
    pDefultFont->setVisible(!isOpen && getString().empty());
    pCursorTTF->setVisible(isOpen);
    // Restarting on each change gives the caret a full 0.3 seconds before it next blinks.
    scheduler().cancel(this, kBlinkTimer);
    if (isOpen) scheduler().every(this, kBlinkTimer, kBlink, [this](float) { updateCursor1(); });
}

void TypedText::updateCursor1() { pCursorTTF->setVisible(!pCursorTTF->isVisible()); }

void TypedText::keyboardWillShow() {
    showCaret();
    arrange();
    tell(true);
}

void TypedText::keyboardDidHide() {
    showCaret();
    tell(false);
}

void TypedText::tell(bool isOpen) {
    // Local copies keep owner and function alive during the call, even if it sets another
    // callback.
    const Ref<Object> owner(pCallObj.get());
    const auto call = pCallFuncND;
    if (owner && call) call(isOpen);
}
