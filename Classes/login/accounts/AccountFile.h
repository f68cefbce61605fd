#pragma once
#include <vector>

#include "Classes/login/KovLoginData.h"

// The accounts that this device remembers, the last one first. Passwords in the file are sealed, and one that
// the player doesn't want to be remembered isn't there.
std::vector<KovLoginData> readAccountList();  // none when the file is missing or damaged
bool writeAccountList(const std::vector<KovLoginData>& accounts, const KovLoginData& current);
