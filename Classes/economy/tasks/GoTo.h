#pragma once
#include "Classes/economy/tasks/KovTask.h"

// Opens the screen where something is done, above whatever is open, or says why the player can't go there yet. The
// campaign's map reminds him of the task, if there is one.
void goTo(KovTaskPlayType where, const KovTask* task = nullptr);
