/*
 * Turns a label into an input field. typed_ and textColor_ hold the real text and colour, while
 * the label shows what refresh derives from them, so each change has to end there. Keyboard input
 * goes through the virtual setString, where an heir can step in.
 */
#include "engine/text/TextField.h"

#include "engine/text/Utf8.h"

namespace engine {

constexpr Color kPlaceholderColor{160, 160, 160};

TextField* TextField::create(const std::string& placeholder, const TextStyle& style) {
    return make<TextField>(placeholder, style);
}

bool TextField::init(const std::string& placeholder, const TextStyle& style) {
    placeholder_ = placeholder;
    textColor_ = style.color;
    if (!Label::init(placeholder, style)) return false;
    refresh();
    return true;
}

bool TextField::attachWithIME() { return input().attachKeyboard(this); }
bool TextField::detachWithIME() { return input().detachKeyboard(this); }

void TextField::onExit() {
    // Asked first, so that detachWithIME, which heirs may override, is not called for a field
    // without the keyboard.
    if (input().hasKeyboard(this)) detachWithIME();
    Label::onExit();
}

void TextField::setString(const std::string& text) {
    typed_ = text;
    refresh();
}

void TextField::setTextColor(Color color) {
    textColor_ = color;
    refresh();
}

void TextField::setPassword(bool hidden) {
    password_ = hidden;
    refresh();
}

void TextField::insertText(const char* text, size_t length) {
    const std::string added(text, length);
    const size_t lineEnd = added.find('\n');
    // "ab\ncd" adds "ab" and closes the keyboard; a leading line end only closes it.
    if (lineEnd != 0) setString(typed_ + added.substr(0, lineEnd));
    if (lineEnd != std::string::npos) detachWithIME();
}

void TextField::deleteBackward() {
    std::string shorter = typed_;
    removeLastCharacter(shorter);
    setString(shorter);
}

void TextField::refresh() {
    // The base's setter is named because this class's own would store the placeholder colour and
    // call refresh without end.
    Label::setTextColor(typed_.empty() ? kPlaceholderColor : textColor_);
    if (typed_.empty()) {
        setText(placeholder_);
    } else if (password_) {
        std::string stars;
        // One star for each character, not each byte: "é" gives one.
        for (size_t at = 0; at < typed_.size(); nextCharacter(typed_, at)) stars += '*';
        setText(stars);
    } else {
        setText(typed_);
    }
}

}  // namespace engine
