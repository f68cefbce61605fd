/*
 * Compares the damage of both sides in two columns of a popup. Each side's units are copied and
 * sorted, and the highest damage among all of them becomes the full length of a bar, so bars can
 * be compared across the columns as well. The longer list sets the panel's height. Both columns go
 * through the same `addCell`; only their `StatisticColumn` differs.
 */
#include "Classes/battle/result/KovBattleStatisticLayer.h"

#include <algorithm>
#include <tuple>

#include "Classes/battle/KovBattleManager.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/KovIcon.h"

using namespace engine;
using Records = KovBattleManager::Records;

// A panel is 75 per row plus 100, so seven rows give 625 and just fit, while eight give 700 and
// are scaled by 625 / 700, about 0.89.
constexpr float kWidth = 630, kRow = 75, kBesideRows = 100, kMostHeight = 625;
// The box is 97 lower than the panel, which leaves 75 per row and 3 more. With the first middle at
// -39, half a row is 37.5 and 1.5 stays free above the rows and below them.
constexpr float kMargin = 20, kAroundBox = 97;
constexpr float kFirstRow = -39, kTitle = -45;  // middles, from the top of the box and of the panel
constexpr float kBar = -14, kNumber = -3;       // from the middle of a row
constexpr float kIconScale = 0.7f;
constexpr Point kUpperLeft{0, 1};
constexpr float kTitleSize = 24;
constexpr Lettering kNumberLetters{22, {255, 255, 255}};

// `titleX` counts from the left of the panel, the other positions from the left of the box inside
// it.
struct StatisticColumn {
    const char *title, *ground, *filling;
    Color color;
    float titleX, iconX, barX, numberX;
    bool isMirrored;
};
// The box is 630 - 2 * 20 = 590 wide, and the rival's icon, bar and number mirror the player's in
// it: 590 - 185 = 405 for the bar. Who moves one has to move its counterpart.
constexpr StatisticColumn kOwn{
    "Batel_Self", "Image/Army/Army_Pro_Di_Lan.png", "Image/Army/Army_Pro_Lan.png", kPaleBlue, 207, 45, 185, 270, false},
    kRival{"Batel_Rival",
           "Image/Army/Army_Pro_Di_Cheng.png",
           "Image/Army/Army_Pro_Cheng.png",
           {247, 124, 57},
           427,
           545,
           405,
           320,
           true};

// The commander first, then the soldiers as they stand.
static bool CompareStatisticArms(KovUnitData* a, KovUnitData* b) {
    const auto rank = [](KovUnitData* unit) {
        return std::tuple(unit->getbIsArms(), battle().kindOf(*unit).getnSpaceArgu(), -unit->getnFight(),
                          -unit->getnQuality(), -unit->getnLevel(), unit->getnTemplateId());
    };
    return rank(a) < rank(b);
}

// A tutorial gives empty lists for both sides, which leaves a panel of 100 with nothing but the
// two titles.
static Records doData(const KovBattleManager::Side& side, BattleType type) {
    Records units = isTutorial(type) ? Records{} : side.all();
    std::stable_sort(units.begin(), units.end(), CompareStatisticArms);
    return units;
}

static int highestHurt(const Records& units) {
    int highest = 0;
    for (const KovUnitData* const unit : units) highest = std::max(highest, unit->getnBattleHurt());
    return highest;
}

// Measures from the upper left corner of the parent, so `y` is negative further down.
static Spot fromTop(float x, float y, Point anchor = {0.5f, 0.5f}) {
    return {{x, y}, anchor, 0, Node::kNoTag, kUpperLeft};
}

static void addCell(Node* box, KovUnitData* unit, int highest, const StatisticColumn& column, float y) {
    KovIcon* const icon = KovIcon::create();
    // The flag decides which cast is valid, so it has to be asked before the unit is given to the
    // icon.
    if (unit->getbIsArms())
        icon->setArms(static_cast<KovArms*>(unit));
    else
        icon->setCommander(static_cast<KovCommander*>(unit));
    icon->setScale(kIconScale);
    place(box, icon, fromTop(column.iconX, y));

    const int hurt = unit->getnBattleHurt();
    Sprite* const ground = placePicture(box, column.ground, fromTop(column.barX, y + kBar));
    // The filling is a child of the ground and is flipped along with it, so the rival's bar grows
    // from right to left. The number belongs to the box and stays readable.
    if (column.isMirrored) ground->setScale(-1, 1);
    // Some damage here means that `highest` is above 0 too, so the division below is sound. A unit
    // without damage shows the bare ground.
    if (hurt > 0) {
        Sprite* const filling = placePicture(ground, column.filling, {{0, 0}, {0, 0}});
        const Size whole = filling->contentSize();
        // Cuts the picture instead of squeezing it: 300 of at most 1200 shows its left quarter.
        // The casts matter, as whole numbers would divide to 0.
        filling->setTextureRect(
            {0, 0, whole.width * static_cast<float>(hurt) / static_cast<float>(highest), whole.height});
    }
    // The player's numbers end at their `numberX` and the rival's begin there, so longer numbers
    // grow away from the middle.
    placeLabel(box, std::to_string(hurt), kNumberLetters,
               fromTop(column.numberX, y + kNumber, {column.isMirrored ? 0.f : 1.f, 0}));
}

KovBattleStatisticLayer* KovBattleStatisticLayer::create(BattleType type) {
    return make<KovBattleStatisticLayer>(type);
}

bool KovBattleStatisticLayer::init(BattleType type) {
    KovBasePopupLayer::init(KovLayerIndex::battleStatistic);
    pUILayer = KovRootUILayer::drawPanel();
    const Records own = doData(battle().ownSide(), type), rivals = doData(battle().lastRivalSide(), type);
    const int highest = std::max(highestHurt(own), highestHurt(rivals));

    const float height = kRow * static_cast<float>(std::max(own.size(), rivals.size())) + kBesideRows;
    Node* const panel =
        placeNineSlice(pUILayer, "Image/Public/BG/Public_V2_ErJiMianBanDi01.png", {kWidth, height}, middle());
    // Has to come before the rectangle is read, so that the rectangle fits the panel as it is
    // shown.
    panel->setScale(std::min(1.f, kMostHeight / height));  // a wave may be larger than a formation
    addUIRect(panel->boundingBox());
    Node* const box = placeNineSlice(panel, "Image/Public/BG/Public_V2_XinXiKuang01.png",
                                     {kWidth - 2 * kMargin, height - kAroundBox}, {{kMargin, kMargin}, {0, 0}});
    const auto addColumn = [&](const StatisticColumn& column, const Records& units) {
        placeLabel(panel, text(column.title), {kTitleSize, column.color}, fromTop(column.titleX, kTitle));
        for (size_t row = 0; row < units.size(); ++row)
            addCell(box, units[row], highest, column, kFirstRow - kRow * static_cast<float>(row));
    };
    addColumn(kOwn, own);
    addColumn(kRival, rivals);

    placeCloseButton(panel, [this] { onCloseBtnClick(); });
    return true;
}

void KovBattleStatisticLayer::onCloseBtnClick() {
    play(UiSound::close);
    close();
}
