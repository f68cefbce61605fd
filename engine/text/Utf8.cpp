/*
 * Steps through UTF-8 text forwards and cuts it from the end. nextCharacter needs `at` to be
 * inside the text and moves it by at least one byte, so loops end on damaged text too.
 */
#include "engine/text/Utf8.h"

namespace engine {

static bool isContinuation(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) == 0x80; }

char32_t nextCharacter(const std::string& text, size_t& at) {
    constexpr char32_t kDamaged = 0xFFFD;
    const auto first = static_cast<unsigned char>(text[at++]);
    if (first < 0x80) return first;
    const size_t more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
    // Stray continuation bytes and leads of overlong forms lie below C2; leads above F4 would pass
    // 10FFFF.
    if (first < 0xC2 || first > 0xF4 || at + more > text.size()) return kDamaged;
    // Strips the length bits. E4 B8 AD: E4 leaves 4, then six bits from each further byte give
    // 4E2D.
    char32_t character = first & (0x3Fu >> more);
    for (size_t i = 0; i < more; ++i) {
        if (!isContinuation(text[at + i])) return kDamaged;
        character = character << 6 | (static_cast<unsigned char>(text[at + i]) & 0x3Fu);
    }
    constexpr char32_t kLeast[] = {0, 0x80, 0x800, 0x10000};  // that needs so many bytes
    const bool isSurrogate = character >= 0xD800 && character <= 0xDFFF;
    if (character < kLeast[more] || character > 0x10FFFF || isSurrogate) return kDamaged;
    at += more;
    return character;
}

void removeLastCharacter(std::string& text) {
    while (!text.empty()) {
        // Continuation bytes go until the lead byte has gone too.
        const bool goesOn = isContinuation(text.back());
        text.pop_back();
        if (!goesOn) return;
    }
}

}  // namespace engine
