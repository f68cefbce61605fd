#pragma once
#include <string>

namespace server {

class Players;

// Whether this is the password of an account that was registered here. Any other is its channel's affair, and welcome.
bool mayLogIn(Players& players, const std::string& account, const std::string& password);

}  // namespace server
