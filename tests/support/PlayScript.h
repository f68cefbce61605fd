#pragma once
#include <string>

#include "desktop/ScriptPlayer.h"

// Plays a script on what the engine runs now, and fails the test where the script fails. Its pictures go to a folder of
// the build that is named after the test, and the texts on each must pass findTextFaults (TextCheck.h).
void playScript(const std::string& script);

// The same for scripts that are to fail: answers what the player said.
std::string failureOf(const std::string& script);

// For the rest of this test, a text that holds these words is meant to be as it is, and where it is.
void allowText(const std::string& part);
