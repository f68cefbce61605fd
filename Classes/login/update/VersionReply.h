#pragma once
#include <string>
#include <vector>

#include "Classes/login/update/ResourceManager2.h"

// What the update service says about the versions that it was told.
struct VersionReply {
    enum Flag { newResources = 1, upToDate = 2, newPackage = 3, serverFault = 4 };

    int nReplayType = 0;          // a Flag, or one that this version does not know
    std::string resourceVersion;  // that the game will have
    bool isClean = false;         // resources that were downloaded before have to go
    double totalSize = 0;         // bytes

    std::vector<SResourceItem2> resources;
    std::string packageUrl, packageMd5;
};

// A member that is missing or of another kind stays empty. False when the text is no reply at all.
bool readVersionReply(const std::string& text, VersionReply& reply);
