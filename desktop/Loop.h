#pragma once
#include "desktop/ScriptPlayer.h"
#include "desktop/Surface.h"

// Plays the game, and the script if there is one, until the script ends or the window is closed. Answers the exit code.
// Nobody watches where `window` is null.
int playGame(Surface* window, bool fast, ScriptPlayer* script);

// Ends playGame after this frame, as a closed window does.
void leaveGame();

// A frame of 1/60 s at whatever speed the machine allows. Answers whether there is a new picture.
bool stepFast(ScriptPlayer* script);
