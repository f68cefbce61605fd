#pragma once
#include <string>

struct WindowState {
    bool closed = false, hidden = false;
    bool isStale = false;  // no longer shows what was last presented, or has another size
};

// Hands all that the player did since the last call to the game. Positions in the window become those of the frame that
// it shows, whatever its size is now.
void readEvents(int frameWidth, int frameHeight, WindowState& window);

std::string clipboardText();
void showTextInput(bool on);
