/*
 * Splits a string at its bars into segments and puts a label for each non-empty segment to the
 * right of the one before.
 */
#include "Classes/ui/markup/KovEasyRichLabel.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/framework/text/TextHelpers.h"
#include "engine/text/Label.h"

using namespace engine;

KovEasyRichLabel* KovEasyRichLabel::create(const std::string& text, float fontSize) {
    return make<KovEasyRichLabel>(text, fontSize);
}

bool KovEasyRichLabel::init(const std::string& text, float fontSize) {
    const auto colour = [](const std::string& number) { return static_cast<uint8_t>(std::atoi(number.c_str())); };
    std::string rest = text;
    Size size;
    for (std::string& segment : getCmdParts(rest, '|')) {
        if (segment.empty()) continue;
        std::vector<std::string> fields = getCmdParts(segment, '*');
        // "Win*255*0" is filled up to Win, 255, 0, 255 and so reads as magenta.
        fields.resize(std::max<size_t>(fields.size(), 4), "255");  // words without a colour are white
        TextStyle style;
        style.size = fontSize;
        style.color = {colour(fields[1]), colour(fields[2]), colour(fields[3])};
        Label* const label = Label::create(fields[0], style);
        if (!label) return false;
        label->setAnchor(0, 0);
        // The width so far is the next label's x: after labels 30 and 20 wide the third stands at
        // 50. The height ends as that of the tallest.
        label->setPosition(size.width, 0);
        addChild(label);
        size = {size.width + label->contentSize().width, std::max(size.height, label->contentSize().height)};
    }
    setContentSize(size);
    return true;
}
