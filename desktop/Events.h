#pragma once
#include <string>

struct WindowState {
    bool closed = false, hidden = false;
};

// Hands all that the player did since the last call to the game. Positions in the window become those of the frame that
// it shows, whatever its size is now.
void readEvents(int frameWidth, int frameHeight, WindowState& window);

std::string clipboardText();
void showTextInput(bool on);
