#pragma once
#include <cstdint>
#include <string>

namespace server {

class Players;

// Whether the request may cost the time that a password's hash takes.
bool isSignIn(int32_t request);

// Whether this is the password of an account that was registered here. Any other is its channel's affair, and welcome.
bool mayLogIn(Players& players, const std::string& account, const std::string& password);

}  // namespace server
