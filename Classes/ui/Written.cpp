#include "Classes/ui/Written.h"

#include <algorithm>

#include "engine/text/Utf8.h"

std::string inOneLine(std::string written) {
    std::replace(written.begin(), written.end(), '\n', ' ');
    return written;
}

engine::Label* createWritten(const std::string& written, const Lettering& lettering, float width) {
    constexpr float kSmallest = 0.5f;
    std::string words = inOneLine(written);
    engine::Label* const label = createLabel(words, lettering);
    for (const float most = scaled(width) / kSmallest; label->contentSize().width > most && !words.empty();) {
        words.resize(static_cast<size_t>(static_cast<float>(words.size()) * most / label->contentSize().width));
        engine::removeLastCharacter(words);  // which may have been cut
        label->setText(words + "…");
    }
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
    words->setScale(std::min(1.0f, scaled(height) / words->contentSize().height));
}
