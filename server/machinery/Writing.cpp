/*
 * Checks a text character by character and answers the first fault it meets; whether it is only
 * blanks shows at the end.
 */
#include "server/machinery/Writing.h"

#include <algorithm>
#include <utility>

#include "engine/text/Utf8.h"

namespace server {

static bool isLegal(char32_t character) {
    // This is Unicode's replacement character, so a text that really contains it is refused as
    // well.
    constexpr char32_t kDamaged = 0xFFFD;
    const bool isControl = character < ' ' || (character >= 0x7F && character <= 0x9F);
    return !isControl && character != kDamaged;
}

// All that leaves no mark, such as the wide space of a Chinese keyboard.
static bool isBlank(char32_t character) {
    constexpr std::pair<char32_t, char32_t> kBlanks[] = {{' ', ' '},       {0xA0, 0xA0},     {0xAD, 0xAD},
                                                         {0x2000, 0x200F}, {0x2028, 0x202F}, {0x205F, 0x206F},
                                                         {0x3000, 0x3000}, {0xFEFF, 0xFEFF}};
    return std::any_of(std::begin(kBlanks), std::end(kBlanks),
                       [=](const auto& range) { return character >= range.first && character <= range.second; });
}

WritingFault checkWriting(const std::string& text, size_t mostCharacters) {
    bool isEmpty = true;
    for (size_t at = 0, count = 0; at < text.size();) {
        // Moves `at` on, as the loop itself doesn't.
        const char32_t character = engine::nextCharacter(text, at);
        if (!isLegal(character)) return WritingFault::illegal;
        // Blanks count too: with a limit of three, three spaces are `empty`, but four are
        // `tooLong`.
        if (++count > mostCharacters) return WritingFault::tooLong;
        isEmpty = isEmpty && isBlank(character);
    }
    return isEmpty ? WritingFault::empty : WritingFault::none;
}

}  // namespace server
