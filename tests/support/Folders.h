#pragma once
#include <string>

// Where things lie on this machine. One file alone is told, so that the others compile alike in every build folder.
extern const std::string kResourceFolder, kPictureFolder, kSourceFolder;
