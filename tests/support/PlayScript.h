#pragma once
#include <string>

#include "desktop/ScriptPlayer.h"

// Plays a script on what the engine runs now, and fails the test where the script fails. Its pictures go to a folder of
// the build that is named after the test.
void playScript(const std::string& script);

// The same for scripts that are to fail: answers what the player said.
std::string failureOf(const std::string& script);
