#include "server/machinery/Writing.h"

#include "engine/text/Utf8.h"

namespace server {

static bool isLegal(char32_t character) {
    constexpr char32_t kDamaged = 0xFFFD;
    const bool isControl = character < ' ' || (character >= 0x7F && character <= 0x9F);
    return !isControl && character != kDamaged;
}

WritingFault checkWriting(const std::string& text, size_t mostCharacters) {
    for (size_t at = 0, count = 0; at < text.size();) {
        if (!isLegal(engine::nextCharacter(text, at))) return WritingFault::illegal;
        if (++count > mostCharacters) return WritingFault::tooLong;
    }
    return text.find_first_not_of(' ') == text.npos ? WritingFault::empty : WritingFault::none;
}

}  // namespace server
