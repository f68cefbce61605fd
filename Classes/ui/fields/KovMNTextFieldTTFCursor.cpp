/*
 * Lays typed text out in several lines and keeps a caret anywhere within it. The caret is a byte
 * offset into the typed text plus the index of its line. Edits move the offset and pass the new
 * text to the base; setText then breaks it into lines and finds the caret's line, and arrange
 * places the caret and scrolls to it. Taps set both values directly and need only arrange.
 */
#include "Classes/ui/fields/KovMNTextFieldTTFCursor.h"

#include <algorithm>

#include "Classes/ui/Place.h"
#include "engine/text/Utf8.h"

using namespace engine;

KovMNTextFieldTTFCursor* KovMNTextFieldTTFCursor::create(Size showSize, float fontSize, const std::string& fontName,
                                                         Color color) {
    return make<KovMNTextFieldTTFCursor>(showSize, fontSize, fontName, color);
}

bool KovMNTextFieldTTFCursor::init(Size showSize, float fontSize, const std::string& fontName, Color color) {
    if (!TypedText::init(showSize, fontName, fontSize, color)) return false;
    setAnchor(0, 1);
    getpDefultFont()->setAnchor(0, 0.5f);
    return true;
}

float KovMNTextFieldTTFCursor::widthOf(size_t begin, size_t end) const {
    return measureText(getString().substr(begin, end - begin), style()).width;
}

void KovMNTextFieldTTFCursor::ResetLabelPosition() {
    const std::string& text = getString();
    const float room = getm_ShowSize().width - scaled(2 * kCaretGap);
    // There is at least one line even for empty text, which the other methods rely on when they
    // index lines_.
    lines_ = {{0, 0}};
    for (size_t at = 0; at < text.size();) {
        const size_t begin = at;
        const bool isLineEnd = nextCharacter(text, at) == '\n';
        Line& line = lines_.back();
        // The line break belongs to neither line: "ab\ncd" gives the byte ranges 0 to 2 and 3 to
        // 5.
        if (isLineEnd) {
            lines_.push_back({at, at});
        } else if (begin > line.begin && widthOf(line.begin, at) > room) {
            lines_.push_back({begin, at});
        } else {
            line.end = at;
        }
    }
}

void KovMNTextFieldTTFCursor::setText(const std::string&) {
    ResetLabelPosition();
    // Where a long line was wrapped, its end equals the next one's begin, and the caret stays on
    // the upper line.
    nHangIndex = 0;
    while (nHangIndex + 1 < lines_.size() && lines_[nHangIndex].end < at_) ++nHangIndex;
    std::string shown;
    for (const Line& line : lines_) {
        if (&line != &lines_.front()) shown += '\n';
        shown += getString().substr(line.begin, line.end - line.begin);
    }
    TypedText::setText(shown);
}

void KovMNTextFieldTTFCursor::setString(const std::string& text) {
    at_ = text.size();
    TypedText::setString(text);
}

void KovMNTextFieldTTFCursor::insert(const std::string& added) {
    std::string text = getString();
    text.insert(at_, added);
    // The offset must be right before the base gets the text, since setText and arrange read it.
    at_ += added.size();
    TypedText::setString(text);
}

void KovMNTextFieldTTFCursor::deleteBackward() {
    std::string before = getString().substr(0, at_);
    removeLastCharacter(before);
    const std::string text = before + getString().substr(at_);
    at_ = before.size();
    TypedText::setString(text);
}

void KovMNTextFieldTTFCursor::arrange() {
    // The distance from the text's top to the lower edge of the caret's line. With a pitch of 20
    // and a window 60 high, the fifth line has 100, so the text's top may stand from 100 to 140.
    const float height = contentSize().height, below = static_cast<float>(nHangIndex + 1) * pitch();
    getpCursorTTF()->setPosition(widthOf(lines_[nHangIndex].begin, at_) + scaled(kCaretGap),
                                 height - below + pitch() / 2);
    getpDefultFont()->setPosition(0, height - pitch() / 2);
    // The caret's line is always in sight.
    scrollTo(std::max(below, std::min(position().y, below - pitch() + getm_ShowSize().height)));
}

void KovMNTextFieldTTFCursor::scrollTo(float top) {
    // The anchor is the upper left corner. Text 100 high in a window of 60 moves between 60, its
    // beginning, and 100, its end; shorter text stays at the top.
    setPosition(0, std::clamp(top, getm_ShowSize().height, std::max(getm_ShowSize().height, contentSize().height)));
}

void KovMNTextFieldTTFCursor::moveCaretToStart() {
    at_ = nHangIndex = 0;
    arrange();
}

void KovMNTextFieldTTFCursor::moveCaretTo(Point inWorld) {
    const Point place = convertToNodeSpace(inWorld);
    const float line = (contentSize().height - place.y) / pitch();
    // Points above or below the text count as its first or last line.
    nHangIndex = static_cast<size_t>(std::clamp(line, 0.0f, static_cast<float>(lines_.size() - 1)));
    at_ = lines_[nHangIndex].begin;
    for (size_t next = at_; at_ < lines_[nHangIndex].end; at_ = next) {
        nextCharacter(getString(), next);
        // The caret goes to the nearer side of a letter: between edges at 10 and 20, a tap at 14
        // lands before it and one at 16 behind it.
        const float left = widthOf(lines_[nHangIndex].begin, at_), right = widthOf(lines_[nHangIndex].begin, next);
        if (place.x < (left + right) / 2) break;
    }
    arrange();
}
