#pragma once
#include <string>

namespace server {

enum class WritingFault { none, empty, tooLong, illegal };

// The one check for all that players write: valid UTF-8, no control characters, more than blanks, and at most so many
// characters. Each feature answers a fault with a code of its own.
WritingFault checkWriting(const std::string& text, size_t mostCharacters);

}  // namespace server
