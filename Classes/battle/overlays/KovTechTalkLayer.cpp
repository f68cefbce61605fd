/*
 * Writes up to three lines of rich text and an optional tap hint on the strip, with the player's
 * commander as speaker. Closing it asks for the next step without naming one, so the receiver must
 * keep count.
 */
#include "Classes/battle/overlays/KovTechTalkLayer.h"

#include "Classes/battle/BattleTables.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/markup/KovEasyRichLabel.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr float kFirstLineY[] = {56, 78, 94};  // of one, two and three lines
constexpr float kLineStep = 36;
constexpr Point kClickTextAt{-206, 22};  // from the lower right corner
constexpr const char* kNoText = "0";

KovTechTalkLayer* KovTechTalkLayer::create(const KovTechStepData& step) { return make<KovTechTalkLayer>(step); }

bool KovTechTalkLayer::init(const KovTechStepData& step) {
    openStrip(KovLayerIndex::techTalk, commander());
    const auto write = [this](const std::string& words, Point at, Point from = {}) {
        // Words for which no label is created are left out.
        if (Node* const label = KovEasyRichLabel::create(words, scaled(kWordsSize)))
            place(pUILayer, label, {at, {0, 0}, kWordsZ, kNoTag, from});
    };

    // Lines that are "0" drop out before the layout, so the rest move up without a gap.
    std::vector<std::string> lines;
    for (const std::string& line : {step.getsText1(), step.getsText2(), step.getsText3()}) {
        if (line != kNoText) lines.push_back(line);
    }
    // The count picks the first height: two lines stand at 78 and 42, three at 94, 58 and 22. With
    // none the loop doesn't run, and the table isn't read.
    for (size_t i = 0; i < lines.size(); ++i)
        write(lines[i], {kWordsX, kFirstLineY[lines.size() - 1] - kLineStep * static_cast<float>(i)});
    if (step.getsClickText() != kNoText) write(step.getsClickText(), kClickTextAt, {1, 0});
    return true;
}

void KovTechTalkLayer::askForNext() const { notifications().post("MSG_BATTLE_PushTechStep"); }
