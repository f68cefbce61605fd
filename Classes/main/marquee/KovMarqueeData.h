#pragma once
#include <string>
#include <vector>

#include "Classes/framework/data/Property.h"
#include "Classes/framework/data/Table.h"

// One announcement as it reads, colour by colour.
struct MarqueeWords {
    std::string words;
    engine::Color color;
};
using KovMarqueeData = std::vector<MarqueeWords>;

// How one kind of announcement reads: fixed words, and between them what the server sends, such as names.
class KovMarqueeFormatData {
public:
    explicit KovMarqueeFormatData(const TableRow& row);

    // Ends before the first of them that has no colour.
    KovMarqueeData compose(const std::vector<std::string>& sent) const;

    KOV_READONLY(int, nRepeatCount)
    KOV_READONLY(std::vector<engine::Color>, vColorList)  // of what is sent
    KOV_READONLY(std::vector<std::string>, vParamsList)   // the fixed words
};
