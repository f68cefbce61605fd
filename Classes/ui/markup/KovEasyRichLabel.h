#pragma once
#include <string>

#include "engine/nodes/Node.h"

// A line of texts in several colours, written "words*red*green*blue|words*red*green*blue".
class KovEasyRichLabel : public engine::Node {
public:
    static KovEasyRichLabel* create(const std::string& text, float fontSize);  // in points
    bool init(const std::string& text, float fontSize);
};
