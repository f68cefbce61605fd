/*
 * Picks up to two different hints by chance and draws a box for each on the panel, with title,
 * picture and text. Ids are taken to run from 1 to the count that the battle reports.
 */
#include "Classes/battle/result/FailureHints.h"

#include "Classes/battle/KovBattleManager.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/ui/Place.h"
#include "engine/base/Random.h"

using namespace engine;

constexpr Size kBox{330, 358};
constexpr Point kFirstBox{63, 107};
constexpr float kBoxStep = 340;
constexpr float kCaption = -30, kPicture = -58, kContent = -268;  // from the top of the box
constexpr float kCaptionScale = 0.6f, kTitleWidth = 170;
constexpr Lettering kTitleLetters{26, kPaleBlue}, kContentLetters{22, kPaleBlue, 0, {}, 0, {298, 0}};

// Both ends count: from 3 to 5 the remainder is 0 to 2. The last must not lie below the first.
static int between(int first, int last) {
    return first + static_cast<int>(randomNumber() % static_cast<uint32_t>(last - first + 1));
}

std::vector<int> drawFailureHints(int count) {
    if (count < 1) return {};
    if (count == 1) return {1};
    const int first = between(1, count);
    // The second id comes from the larger side of the first, so it differs without a redraw. Out
    // of 5, a first of 4 leaves 1 to 3, and a first of 2 leaves 3 to 5.
    return {first, first > count / 2 ? between(1, first - 1) : between(first + 1, count)};
}

static Spot fromTop(float y, float anchorY) { return {{0, y}, {0.5f, anchorY}, 0, Node::kNoTag, {0.5f, 1}}; }

void placeFailureHints(Node* panel) {
    Point at = kFirstBox;
    for (const int id : drawFailureHints(battle().getnFailureDataCount())) {
        const KOVFailureData* const hint = battle().getFailureDataById(id);
        // A missing hint leaves no gap, since the place moves on only after a box is drawn.
        if (!hint) continue;
        Node* const box = placeNineSlice(panel, "Image/Public/BG/Public_V2_XinXiKuang01.png", kBox, {at, {0, 0}});
        placePicture(box, "Public_V2_Frame_LanSeMingZiKuang.png", fromTop(kCaption, 0.5f))->setScale(kCaptionScale, 1);
        fitWidth(placeLabel(box, hint->getsTitle(), kTitleLetters, fromTop(kCaption, 0.5f)), kTitleWidth);
        placePicture(box, hint->getsPNG(), fromTop(kPicture, 1));
        placeLabel(box, hint->getsContent(), kContentLetters, fromTop(kContent, 1));
        at.x += kBoxStep;
    }
}
