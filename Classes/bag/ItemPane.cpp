/*
 * Builds the parts of an item's panel: frame, title, icon, facts and description. createItemPane()
 * fills the upper part, and callers add the rest with placeFact() and placeItemInfo(). The info is
 * written downwards from zero on a page of its own, as its height is known only once all the
 * blocks are placed.
 */
#include "Classes/bag/ItemPane.h"

#include "Classes/framework/text/Text.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/units/ValueTable.h"

using namespace engine;

constexpr Size kFrame{445, 560}, kIconBox{380, 114}, kInfoBox{380, 254};
constexpr Point kTitle{kItemPane.width / 2, 503}, kIconBoxAt{kItemPane.width / 2, 411}, kIcon{14, 12};
constexpr Spot kInfoBoxAt{{kItemPane.width / 2, 346}, {0.5f, 1}};
constexpr float kFactGap = 8, kDollarSize = 0.4f;

constexpr float kWidth = 380, kMargin = 20, kBlockGap = 12;
constexpr float kValueRow = 35, kValueColumn = 170, kNumberX = 62;
constexpr Size kParagraph{kWidth - 2 * kMargin, 0};
constexpr Lettering kDescription{22, kCyan, 0, {}, 0, kParagraph}, kInfo{22, kDimBlue, 0, {}, 0, kParagraph};

Node* createPaneFrame() {
    Node* const pane = Node::create();
    pane->setContentSize(scaled(kItemPane));
    placeNineSlice(pane, "Image/Public/BG/Public_V2_Diban_JianBianDi.png", kItemPane, middle());
    placeBigFrame(pane, "Image/Public/BG/Public_BG_3.png", kFrame, middle());
    return pane;
}

Node* createItemPane(const KovProp& item) {
    Node* const pane = createPaneFrame();
    placeTitle(pane, item.getsFullName(), {kTitle});
    KovIcon* const icon = createItemIcon(&item);
    place(placeNineSlice(pane, "Image/Public/BG/Public_V2_XinXiKuang02.png", kIconBox, {kIconBoxAt}), icon,
          {kIcon, {0, 0}});
    placeNineSlice(pane, "Image/Public/BG/Public_V2_XinXiKuang01.png", kInfoBox, kInfoBoxAt);
    return pane;
}

Label* placeFact(Node* parent, const std::string& caption, int number, Point at, bool isDollars) {
    Node* const sign = isDollars ? createSign("Public_V2_Func_MeiYuan.png", kDollarSize) : nullptr;
    Label* const value = createLabel(std::to_string(number), {24, kCream});
    placeLine(parent, {createLabel(caption, {}), sign, value}, {at, {0, 0.5f}}, kFactGap);
    return value;
}

// These two write below `top`, and answer where the next block begins.

static float addValues(Node* page, const KovEquipTemplate& gear, float top) {
    // Two values share a row, and `top` moves down only for the first of them. From 0, three
    // values take rows at -35 and -70, and the next block begins at -70 - 12 = -82.
    int count = 0;
    for (const auto& [name, amount] : changesOf(gear)) {
        const bool beginsRow = count++ % 2 == 0;
        if (beginsRow) top -= kValueRow;
        // The y is the middle of the row, as the texts are anchored at half their height.
        const Point at{kMargin + (beginsRow ? 0 : kValueColumn), top + kValueRow / 2};
        placeLabel(page, text(name), {22, kCyan}, {at, {0, 0.5f}});
        placeLabel(page, formatText("%+d", {amount}), {22, kCream}, {at + Point{kNumberX, 0}, {0, 0.5f}});
    }
    // Without values no gap is left either, so the next block starts right at `top`.
    return count > 0 ? top - kBlockGap : top;
}

static float addParagraph(Node* page, const std::string& words, const Lettering& lettering, float top) {
    if (words.empty()) return top;
    // The room taken depends on how the words wrap, so it is measured on the placed label. One
    // that is 60 high, begun at -82, answers -82 - 60 - 12 = -154.
    return top - designSize(placeLabel(page, words, lettering, {{kMargin, top}, {0, 1}})).height - kBlockGap;
}

Node* placeItemInfo(Node* parent, const KovProp& item, Point top) {
    Node* const page = Node::create();
    const KovEquipTemplate* const gear = item.getpEquipTemplate();
    const float below = gear ? addValues(page, *gear, 0) : addParagraph(page, item.getsDesc(), kDescription, 0);
    // The blocks lie below zero, so the end of the last one, negated, is the height. It includes
    // the gap after that block.
    const float height = -addParagraph(page, item.getsInfo(), kInfo, below);

    Node* const info = Node::create();
    info->setContentSize(scaled(Size{kWidth, height}));
    // Lifts the page by its full height: its zero line comes to the upper edge of the info, and
    // the blocks fall between there and 0.
    place(info, page, {{0, height}});
    place(parent, info, {top, {0.5f, 1}});
    return info;
}
