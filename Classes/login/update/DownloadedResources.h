#pragma once
#include <string>
#include <vector>

#include "Classes/login/update/ResourceManager2.h"

// The folder of downloaded resources, whose files go before those of the pack. An update gathers beside it until it is
// whole: one that breaks off changes nothing, and the next one finds what has come so far.
namespace DownloadedResources {

void use();  // before the game reads its first file; a newer pack does away with them

// Says where the files of an update go, and forgets what other updates have left there. False for a name that leads
// out of the folder, or can't be a file in it.
bool prepare(std::vector<SResourceItem2>& update, bool isClean);
double gatheredBytes();
void forgetUpdate();

bool replace(bool isClean);  // by what has gathered; a clean update leaves nothing of the old

std::string packagePath(const std::string& name);  // where the installer finds it; empty for a name that won't do

void makeDirOrFile(const std::string& path);  // the folders that a file lies in; fit for every thread

}  // namespace DownloadedResources
