#pragma once

#include <string>
#include <vector>

#include "style.h"

// The part of a picture that is not empty, and how far its centre lies from the picture's (y up).
struct Trimmed {
    std::string name;
    Picture picture;
    int x = 0, y = 0, width = 0, height = 0;
    double offsetX = 0, offsetY = 0;
};
Trimmed trim(const std::string& name, const Picture& picture);

struct Place {
    int x, y;
};

// Lays trimmed pictures out with empty pixels between them, no larger than a texture may be.
Picture pack(const std::vector<Trimmed>& parts, std::vector<Place>& places, const std::string& name);

// Writes PATH.png and PATH.plist.
void writeSheet(const std::string& path, const std::vector<Trimmed>& frames);
