#pragma once
#include <vector>

#include "Classes/login/KovLoginData.h"

// The accounts that this device remembers, the last one first. Passwords in the file are sealed.
std::vector<KovLoginData> readAccountList();  // none when the file is missing or damaged
bool writeAccountList(const std::vector<KovLoginData>& accounts, const KovLoginData& current);
