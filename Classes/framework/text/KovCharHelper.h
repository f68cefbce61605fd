#pragma once
#include <string>

// How the bytes of typed text group into characters, and what kind they are. Damaged bytes count as one character each.
class KovCharHelper {
public:
    static bool CheckByBinary(char byte);  // inside a character, not its first byte
    // The length of the character that begins, or ends, at a byte. False behind the end of the text.
    static bool ParseCharByIndex(const std::string& text, int position, int& length);
    static bool ParseCharByIndex_reverse(const std::string& text, int position, int& length);

    // Of ASCII alone; true for an empty text.
    static bool IsAllNumber(const std::string& text);
    static bool IsAllCharacter(const std::string& text);
    static bool IsNumberOrCharacter(const std::string& text);
};
