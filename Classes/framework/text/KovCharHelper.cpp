/*
 * Groups the bytes of UTF-8 text into characters and tests whether a text is made of ASCII digits
 * or letters. Both parsers begin with length 1 and raise it only where the first byte and the
 * bytes behind it agree, so a caller that steps by the length gets on through damaged text, too.
 * Positions are offsets in bytes, not in characters, and nothing is kept between calls.
 */
#include "Classes/framework/text/KovCharHelper.h"

#include <algorithm>

// What a first byte says of its character's length; 1 for bytes that begin none.
static int lengthAfter(char lead) {
    const auto byte = static_cast<unsigned char>(lead);
    if (byte >= 0xC0 && byte < 0xE0) return 2;
    if (byte >= 0xE0 && byte < 0xF0) return 3;
    if (byte >= 0xF0 && byte < 0xF8) return 4;
    return 1;
}

static bool isDigit(char c) { return c >= '0' && c <= '9'; }
static bool isLetter(char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); }

bool KovCharHelper::CheckByBinary(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) == 0x80; }

bool KovCharHelper::ParseCharByIndex(const std::string& text, int position, int& length) {
    length = 1;
    if (position < 0 || position >= static_cast<int>(text.size())) return false;
    const auto start = text.begin() + position;
    const int wanted = lengthAfter(*start);
    // The room left is tested first, so that all_of() can't run past the end: a text that breaks
    // off after E4 BD wants 3 bytes, has 2, and keeps length 1.
    if (wanted <= text.end() - start && std::all_of(start + 1, start + wanted, CheckByBinary)) length = wanted;
    return true;
}

bool KovCharHelper::ParseCharByIndex_reverse(const std::string& text, int position, int& length) {
    length = 1;
    if (position < 0 || position >= static_cast<int>(text.size())) return false;
    int start = position;
    while (start > 0 && position - start < 3 && CheckByBinary(text[static_cast<size_t>(start)])) --start;
    const int found = position - start + 1;
    // With E4 BD A0 and the position on A0, the loop goes back two bytes and found is 3, as E4
    // demands. From BD found is only 2, so the length stays 1: the position must be a character's
    // last byte.
    if (lengthAfter(text[static_cast<size_t>(start)]) == found) length = found;
    return true;
}

bool KovCharHelper::IsAllNumber(const std::string& text) { return std::all_of(text.begin(), text.end(), isDigit); }
bool KovCharHelper::IsAllCharacter(const std::string& text) { return std::all_of(text.begin(), text.end(), isLetter); }
bool KovCharHelper::IsNumberOrCharacter(const std::string& text) {
    return std::all_of(text.begin(), text.end(), [](char c) { return isDigit(c) || isLetter(c); });
}
