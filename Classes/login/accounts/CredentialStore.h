#pragma once
#include <string>

// Passwords and tokens for files that others may come to read. What one device has sealed, only that device opens: its
// key lies in a file that nobody but the user can read.
std::string sealSecret(const std::string& secret);   // "" when it can't be kept
std::string openSecret(const std::string& content);  // "" when it can't be read; what was never sealed stays as it is
