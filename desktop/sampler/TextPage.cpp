/*
 * Builds three panels side by side on one page: single labels in different letterings, text blocks
 * that wrap, and rows of bitmap digits that count up. The builders share nothing but the panel
 * measures, and each starts one kStep further right than the one before. The first two read static
 * tables, so a new sample there is a new table row. The digits are made by index and then changed
 * by a repeating callback registered on the page.
 */
#include <string>

#include "Classes/ui/markup/KovEasyRichLabel.h"
#include "desktop/sampler/Pages.h"
#include "desktop/sampler/Parts.h"
#include "engine/base/Scheduler.h"

using namespace engine;

namespace sampler {

constexpr Size kPanel{344, kPageHeight};
// A panel's width and a gap of 12, so the panels begin at x = 0, 356 and 712.
constexpr float kStep = kPanel.width + 12, kMargin = 20;

struct Line {
    const char* words;
    float y;
    Lettering lettering;
};

const Line kLetters[] = {
    {"Small and quiet", 396, {18, kPale}},
    {"Ready for orders", 360, {24, kPale}},
    {"Fire at will!", 314, {34, {255, 255, 255}, 2, {176, 52, 40}, -2}},
    {"VICTORY", 250, {60, kGold, 3, {122, 66, 16}, -3}},
    {"letters close", 194, {24, kPale, 0, kInk, -1}},
    {"letters apart", 160, {24, kPale, 0, kInk, 6}},
    {"集合！准备出发", 118, {30, {247, 125, 58}, 2, kInk}},
    {"çà et là, größer, señor", 78, {22, kPale}},
};

constexpr const char* kColoured = "Take *169*223*234|three *255*234*172|bridges*125*219*125";
constexpr float kColouredSize = 24, kColouredY = 40;

const struct {
    HAlign align;
    const char* words;
} kBlocks[] = {
    {HAlign::left, "A text that is too long for its line goes on in the next one, word by word."},
    {HAlign::center, "It may stand in the middle, as titles and hints like to do."},
    {HAlign::right, "Or lean on the right edge, where numbers and prices live."},
};
constexpr Size kBlock{304, 126};

constexpr int kFonts = 6;
// Six rows 66 apart put the last one at 388 - 5 * 66 = 58, still inside the panel.
constexpr float kDigitsTop = 388, kDigitsStep = 66, kDigitsClose = -3;

static void letters(Node* page) {
    Node* part = panel(page, {0, 0, kPanel.width, kPanel.height}, "LETTERS");
    for (const Line& line : kLetters) placeLabel(part, line.words, line.lettering, {{kMargin, line.y}, {0, 0.5f}});
    place(part, KovEasyRichLabel::create(kColoured, scaled(kColouredSize)), {{kMargin, kColouredY}, {0, 0.5f}});
}

static void blocks(Node* page) {
    Node* part = panel(page, {kStep, 0, kPanel.width, kPanel.height}, "BLOCKS");
    float top = kPageHeight - 50;
    for (const auto& block : kBlocks) {
        // The anchor {0, 1} makes top the upper edge of the frame, so each following block goes
        // 126 + 12 = 138 lower.
        Node* frame =
            placeNineSlice(part, "Image/Public/BG/Public_V2_XinXiKuang06.png", kBlock, {{kMargin, top}, {0, 1}});
        Lettering lettering{20, kPale};
        // A width of 280 in a block of 304 leaves 12 on either side once the label stands in the
        // middle.
        lettering.box = {kBlock.width - 24, 0};
        lettering.align = block.align;
        placeLabel(frame, block.words, lettering, {{kBlock.width / 2, kBlock.height / 2}});
        top -= kBlock.height + 12;
    }
}

static void digits(Node* page) {
    Node* part = panel(page, {2 * kStep, 0, kPanel.width, kPanel.height}, "DIGITS");
    std::vector<BitmapLabel*> counters;
    for (int i = 0; i < kFonts; ++i) {
        const std::string font = "Image/Public/HurtNumber/shuzi" + std::to_string(i + 1) + ".fnt";
        BitmapLabel* digits =
            placeDigits(part, font, "0", {{kPanel.width / 2, kDigitsTop - kDigitsStep * static_cast<float>(i)}});
        digits->setKerning(kDigitsClose);
        counters.push_back(digits);
    }
    // The callback keeps plain pointers to labels that live under the page, so it must not run
    // after they are gone. The count is part of the closure and starts from 0 with each page
    // built.
    scheduler().every(page, "count", 0.1f, [counters, count = 0](float) mutable {
        ++count;
        // Row i counts in steps of 7 * i + 1, that is 1, 8, 15, 22, 29 and 36. After ten calls the
        // first row reads 10 and the last 360, so short and long numbers are seen together.
        for (size_t i = 0; i < counters.size(); ++i)
            counters[i]->setText(std::to_string(count * static_cast<int>(7 * i + 1)));
    });
}

void textPage(Node* page) {
    letters(page);
    blocks(page);
    digits(page);
}

}  // namespace sampler
