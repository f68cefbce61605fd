#pragma once
#include <string>

namespace engine {
class Node;
}

constexpr const char* kLoginBackdrop = "Image/Login/Login_BG.png";

// A picture in the middle of the game area, enlarged where it would leave a strip of the screen bare.
void placeBackdrop(engine::Node* parent, const std::string& picture);
