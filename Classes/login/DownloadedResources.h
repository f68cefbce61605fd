#pragma once
#include <vector>

#include "Classes/login/ResourceManager2.h"

// The folder of downloaded resources, whose files go before those of the pack. An update gathers beside it until it is
// whole: one that breaks off changes nothing, and the next one finds what has come so far.
namespace DownloadedResources {

void use();  // before the game reads its first file

// Says where the files of an update go, and forgets what earlier ones have left there. False for a name that leads
// elsewhere.
bool prepare(std::vector<SResourceItem2>& update, bool isClean);
double spaceForUpdate();  // bytes, with those that it holds already

bool replace(bool isClean);  // by the update; a clean one leaves nothing of the old

}  // namespace DownloadedResources
