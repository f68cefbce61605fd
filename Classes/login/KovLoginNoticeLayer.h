#pragma once
#include <string>

// News from the login server, to be read before the game begins.
namespace KovLoginNoticeLayer {

void show(const std::string& title, const std::string& content);

}  // namespace KovLoginNoticeLayer
