/*
 * Fills a sampler page with text fields: a column of one-line fields, each with another rule or
 * alignment, and a larger field for several lines. The one-line column is driven by a table, so a
 * new kind of field is a new row there.
 */
#include "Classes/ui/fields/KovMNTextFieldTTFLayer.h"
#include "Classes/ui/fields/KovSNTextFieldTTFLayer.h"
#include "desktop/sampler/Pages.h"
#include "desktop/sampler/Parts.h"

using namespace engine;

namespace sampler {

constexpr Rect kOneLine{0, 0, 522, kPageHeight}, kManyLines{534, 0, 522, kPageHeight};
constexpr const char* kFrame = "Image/Public/BG/Public_V2_ShuRuKuangDikuang.png";
// Six rows, 66 apart, run from 382 down to 52; a seventh would fall below the panel.
constexpr float kSize = 24, kTop = 382, kStep = 66, kWordsX = 20, kFieldX = 212, kMargin = 20;
// A field begins at 212 and ends at 502, which leaves 20 of the panel's 522. The note is 522 less
// a margin of 20 on either side.
constexpr Size kField{290, 50}, kNote{482, 270};
// The note reaches from 138 to 408, above the line that tells the keyboard's state.
constexpr float kNoteY = 138, kStateY = 80;

const struct {
    const char *words, *placeholder;
    HAlign align;
    // A plain function pointer, which works because the lambdas below capture nothing.
    void (*setRule)(KovSNTextFieldTTFCursor* text);
} kFields[] = {
    {"a name", "8 characters", HAlign::left, [](auto* text) { text->setnLimitFontCount(8); }},
    {"a number", "digits", HAlign::left, [](auto* text) { text->setbIsNumber(true); }},
    {"a code", "letters and digits", HAlign::left, [](auto* text) { text->setbIsSimple(true); }},
    {"a password", "secret", HAlign::left, [](auto* text) { text->setbIsPassword(true); }},
    {"in the middle", "a slogan", HAlign::center, [](auto*) {}},
    {"on the right", "a price", HAlign::right, [](auto*) {}},
};

static void oneLine(Node* page) {
    Node* part = panel(page, kOneLine, "ONE LINE");
    float y = kTop;
    for (const auto& row : kFields) {
        placeLabel(part, row.words, {20, kPale}, {{kWordsX, y}, {0, 0.5f}});
        auto* field = KovSNTextFieldTTFLayer::create(kFrame, kGameFont, scaled(kSize), scaled(kField), row.align);
        field->getpDefultFont()->setText(row.placeholder);
        // The rule goes to the cursor inside the field, which holds the text, not to the frame
        // around it.
        row.setRule(field->getpTTFCursor());
        place(part, field, {{kFieldX, y}, {0, 0.5f}});
        y -= kStep;
    }
}

static void manyLines(Node* page) {
    Node* part = panel(page, kManyLines, "SEVERAL LINES");
    auto* field = KovMNTextFieldTTFLayer::create(kFrame, scaled(kNote), scaled(kSize));
    field->getpTTFCursor()->getpDefultFont()->setText("a letter home");
    place(part, field, {{kMargin, kNoteY}, {0, 0}});
    Label* state = caption(part, "Tap into a field", {kManyLines.width / 2, kStateY});
    // The label is both the target of the callback and what it writes to.
    field->getpTTFCursor()->setpCallFuncND(
        state, [state](bool isOpen) { state->setText(isOpen ? "The keyboard is open" : "The keyboard is closed"); });
}

void fieldsPage(Node* page) {
    oneLine(page);
    manyLines(page);
}

}  // namespace sampler
