#pragma once
#include <string>

#include "Classes/economy/tasks/KovTask.h"

// Opens the screen where something is done, above whatever is open, or says why the player can't go there yet. The
// campaign's map reminds him of the task, if there is one.
void goTo(KovTaskPlayType where, const KovTask* task = nullptr);
std::string whyNotTo(KovTaskPlayType where, const KovTask* task = nullptr);  // empty when he can
