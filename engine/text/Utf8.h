#pragma once
#include <string>

namespace engine {

// The character that begins at `at`, which moves behind it. Damaged bytes read as U+FFFD, one at a time.
char32_t nextCharacter(const std::string& text, size_t& at);

// Takes the last character off; an empty text stays as it is.
void removeLastCharacter(std::string& text);

}  // namespace engine
