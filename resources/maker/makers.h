#pragma once

#include <string>

#include "paint.h"

// Writes PATH.png and PATH.fnt: figures for labels that show only numbers.
void writeDigits(const std::string& path, const Line& line, const Library& library);

// Writes PATH.json, PATH.atlas and PATH.png of a figure with the line's own colours and gear.
void writeSkeleton(const std::string& path, const Line& line, const Library& library);

// Writes one sound as a mono wave file.
void writeSound(const std::string& file, const Line& line);
