/*
 * Compares two states of a soldier and shows what differs, for a star or for a quality. The step
 * decides three things together: how the changes are found, which word the title begins with, and
 * where the columns stand. The changes are collected first, because their number sets the height
 * of the box and of the whole panel. The title then plays its own short animation, which nothing
 * else waits for.
 */
#include "Classes/commander/soldiers/KovSoldierAdvanceLayer.h"

#include "Classes/framework/text/Text.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/units/ValueTable.h"
#include "Classes/ui/widgets/Looping.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr float kWidth = 597, kAroundRows = 290, kRowsWidth = 484, kRow = 35, kRowsMargin = 12.5f;
constexpr Point kTop{0.5f, 1}, kFoot{0.5f, 0};
// Title and portraits are measured from the panel's top, rows and button from its foot, so they
// keep their distances whatever the height.
constexpr Spot kTitle{{0, -48}, {0.5f, 0.5f}, 1, Node::kNoTag, kTop}, kRows{{0, 92}, kFoot, 0, Node::kNoTag, kFoot},
    kButton{{0, 20}, kFoot, 0, Node::kNoTag, kFoot};
constexpr float kPortraitsY = -138, kPortraitX = 115;
constexpr float kLetters = 22;
constexpr int kButtonGuide = 1340022;

// The two words of the title fly in from the sides, a little too far.
constexpr float kOvershoot = 5;
// Together half a second: the glow fades in until 0.2, the words fly from 0.1 to 0.4, and they
// swing back until 0.5.
constexpr float kGlowTime = 0.2f, kWordWait = 0.1f, kWordFlight = 0.3f, kWordRebound = 0.1f, kFrameTime = 0.1f;

namespace {

struct Change {
    std::string name, before, now;
};

// Where a row's name ends, its old value and the arrow have their middles, and its new value begins.
struct Columns {
    float name, before, arrow, now;
};
constexpr Columns kStarColumns{172, 205, 262, 295}, kQualityColumns{172, 222, 290, 330};

}  // namespace

static std::vector<Change> initStarRichText(const KovArms& before, const KovArms& now) {
    std::vector<Change> changes;
    for (const UnitValue value : kUnitValues) {
        const ValueRow& row = rowOf(value);
        // Only a changed growth makes a row. The unit's value may differ without one, and is then
        // not told.
        if (row.ofGrowth(before) == row.ofGrowth(now)) continue;
        changes.push_back({text(row.growthName), formatText("%.1f", {growthFactor(row.ofGrowth(before))}),
                           formatText("%.1f(%s+%d)", {growthFactor(row.ofGrowth(now)), text(row.name),
                                                      textArgument(row.ofUnit(now) - row.ofUnit(before))})});
    }
    return changes;
}

// Here the values themselves are compared and shown as whole numbers; growths play no part.
static std::vector<Change> initQualityRichText(const KovArms& before, const KovArms& now) {
    std::vector<Change> changes;
    for (const UnitValue value : kUnitValues) {
        const ValueRow& row = rowOf(value);
        if (row.ofUnit(before) != row.ofUnit(now))
            changes.push_back({text(row.name), std::to_string(row.ofUnit(before)), std::to_string(row.ofUnit(now))});
    }
    return changes;
}

static void placeChanges(Node* frame, const std::vector<Change>& changes, const Columns& x) {
    // The middle of the first row, counted from the top. With two rows the frame is 95 high: 95 -
    // 12.5 - 17.5 = 65, then 30, which leaves 12.5 free below as well.
    float y = designSize(frame).height - kRowsMargin - kRow / 2;
    for (const Change& change : changes) {
        placeLabel(frame, change.name + "：", {kLetters}, {{x.name, y}, {1, 0.5f}});
        placeLabel(frame, change.before, {kLetters, kCream}, {{x.before, y}});
        placePicture(frame, "Public_V2_Func_JianTou_XiaoDuan.png", {{x.arrow, y}});
        placeLabel(frame, change.now, {kLetters, kGainGreen}, {{x.now, y}, {0, 0.5f}});
        y -= kRow;
    }
}

KovSoldierAdvanceLayer* KovSoldierAdvanceLayer::create(KovArms& before, KovArms& now, Step step) {
    return make<KovSoldierAdvanceLayer>(before, now, step);
}

bool KovSoldierAdvanceLayer::init(KovArms& before, KovArms& now, Step step) {
    const std::vector<Change> changes =
        step == kStar ? initStarRichText(before, now) : initQualityRichText(before, now);
    // Two changes give 2 * 12.5 + 2 * 35 = 95 and a panel of 290 + 95 = 385. With no change the
    // box is still 25 high, and empty.
    const float rowsHeight = 2 * kRowsMargin + kRow * static_cast<float>(changes.size());
    initPanel(KovLayerIndex::soldierAdvance, "Public_ErJiMianBanDi_1.png", {kWidth, kAroundRows + rowsHeight});
    clearUIRect();

    createTitle(step == kStar ? "i18n/Image/PublicUI/Public_V2_JunXian.png"
                              : "i18n/Image/PublicUI/Public_V2_PinZhi.png");
    placePortrait(before, -kPortraitX);
    placePicture(pPanel, "Public_V2_Func_JianTou_Chang.png", {{0, kPortraitsY}, {0.5f, 0.5f}, 0, kNoTag, kTop});
    placePortrait(now, kPortraitX);
    placeChanges(placeNineSlice(pPanel, "Image/Public/BG/Public_V2_XinXiKuang01.png", {kRowsWidth, rowsHeight}, kRows),
                 changes, step == kStar ? kStarColumns : kQualityColumns);
    placeButton(pPanel, "Public_V2_Btn_Huang_N.png", kButton, text("CONFIRM"), kOnGoldButton, [this] {
        onCloseClick();
    })->SetMenuId(kButtonGuide, pUILayer);
    return true;
}

void KovSoldierAdvanceLayer::placePortrait(KovArms& soldier, float x) {
    KovIcon* const icon = KovIcon::create();
    icon->setArms(&soldier);
    icon->setStar(soldier.getnStar());
    place(pPanel, icon, {{x, kPortraitsY}, {0.5f, 0.5f}, 0, kNoTag, kTop});
}

// From the left for a `side` of -1, from the right for 1; the two words meet at `seam`.
static void flyIn(Node* plate, Sprite* word, float side, Point seam) {
    // Each word is anchored at its inner edge, so that both edges end exactly on the seam. On a
    // plate 400 wide the left word starts with its right edge 200 left of the seam, flies to 5
    // beyond it, and returns.
    place(plate, word, {seam + Point{side * designSize(plate).width / 2, 0}, {side < 0 ? 1.f : 0.f, 0.5f}});
    word->setOpacity(0);
    word->run(
        sequence({delay(kWordWait),
                  together({fadeIn(kWordFlight), moveTo(kWordFlight, scaled(seam - Point{side * kOvershoot, 0}))}),
                  moveTo(kWordRebound, scaled(seam))}));
}

void KovSoldierAdvanceLayer::createTitle(const char* picture) {
    Sprite* const plate = placePicture(pPanel, "Public_V2_Frame_LanSeMingZiKuang.png", kTitle);
    for (const char* name : {"Public_V2_Ani_BeiGuang_01.png", "Public_V2_Ani_BeiGuang_02.png"}) {
        Sprite* const glow = placePicture(plate, name, middle());
        glow->setOpacity(0);
        glow->run(fadeIn(kGlowTime));
    }

    Sprite* const first = createPicture(picture);
    Sprite* const second = createPicture("i18n/Image/PublicUI/Public_V2_TiSheng.png");
    const Size size = designSize(plate);
    // Places the seam so that the pair is centred, not the seam itself. On a plate of 400 with
    // words of 100 and 140 it is at 180: the words cover 80 to 180 and 180 to 320, with 80 free on
    // both sides.
    const Point seam{(size.width + designSize(first).width - designSize(second).width) / 2, size.height / 2};
    flyIn(plate, first, -1, seam);
    flyIn(plate, second, 1, seam);

    const auto addShine = [plate] { place(plate, createOnce("UpEffect", kFrameTime), middle()); };
    // The shine comes 0.4 seconds in, when the words have met and begin to swing back. It is added
    // only then, so it lies over them and its frames don't start early.
    plate->run(sequence({delay(kWordWait + kWordFlight), call(addShine)}));
}

void KovSoldierAdvanceLayer::onCloseClick() { close(KovAnimationType::shrink); }
