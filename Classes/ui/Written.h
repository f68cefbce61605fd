#pragma once
#include <functional>
#include <string>

#include "Classes/ui/Place.h"

// What players have written, for places that are one line high and not endless.

// As much of it as is no larger than `most` by this measure; what loses its end says so with "…".
std::string cutToFit(const std::string& written, float most, const std::function<float(const std::string&)>& sizeOf);
std::string inOneLine(std::string written);  // its line ends become spaces
// Made smaller where it would be wider than `width` design pixels. What would be less than half its size loses its end.
engine::Label* createWritten(const std::string& written, const Lettering& lettering, float width);
engine::Label* placeWritten(engine::Node* parent, const std::string& written, const Lettering& lettering,
                            const Spot& spot, float width);
// Words that are wider than these lines go onto several of them, smaller still where that would be higher than
// `height`.
void fitRoom(engine::Label* words, const Lettering& lines, float height);
