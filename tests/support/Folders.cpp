/*
 * Takes the folders from the build's macros, in this one place.
 */
#include "tests/support/Folders.h"

const std::string kResourceFolder = BUILD "/resources", kPictureFolder = BUILD "/pictures", kSourceFolder = SOURCES;
