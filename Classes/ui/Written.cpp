/*
 * Fits text of any length into a given room by cutting, shrinking or wrapping it. Sizes are
 * measured in points, while the widths and heights passed in by callers are design pixels.
 */
#include "Classes/ui/Written.h"

#include <algorithm>

#include "engine/text/Utf8.h"

std::string cutToFit(const std::string& written, float most, const std::function<float(const std::string&)>& sizeOf) {
    std::string words = written, shown = written;
    // Cuts in proportion and measures again with the "…": 40 bytes of size 200 with a `most` of
    // 100 become 20 bytes less one character. Each round shortens the words, so it ends at the
    // latest when none are left.
    for (float size; (size = sizeOf(shown)) > most && !words.empty(); shown = words + "…") {
        words.resize(static_cast<size_t>(static_cast<float>(words.size()) * most / size));
        engine::removeLastCharacter(words);  // which may have been cut
    }
    return shown;
}

std::string inOneLine(std::string written) {
    std::replace(written.begin(), written.end(), '\n', ' ');
    return written;
}

engine::Label* createWritten(const std::string& written, const Lettering& lettering, float width) {
    constexpr float kSmallest = 0.5f;
    const engine::TextStyle style = textStyle(lettering);
    const auto widthOf = [&](const std::string& words) { return engine::measureText(words, style).width; };
    // Allows twice the width, as fitWidth() may halve it: for a room of 100, words of 150 only
    // shrink, while words of 400 are first cut to 200.
    engine::Label* const label =
        createLabel(cutToFit(inOneLine(written), scaled(width) / kSmallest, widthOf), lettering);
    fitWidth(label, width);
    return label;
}

engine::Label* placeWritten(engine::Node* parent, const std::string& written, const Lettering& lettering,
                            const Spot& spot, float width) {
    engine::Label* const label = createWritten(written, lettering, width);
    place(parent, label, spot);
    return label;
}

void fitRoom(engine::Label* words, const Lettering& lines, float height) {
    if (words->contentSize().width > scaled(lines.box.width)) words->setStyle(textStyle(lines));
    // Reads the height after the style has changed, since wrapping makes the words higher.
    words->setScale(std::min(1.0f, scaled(height) / words->contentSize().height));
}
