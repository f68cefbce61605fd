/*
 * Builds a popup that sets the old best rank above the new one, with the places gained beside it
 * and the gold below. The three numbers come in through create and are shown as given: the popup
 * asks neither the manager nor the server for anything.
 */
#include "Classes/pvp/arena/KovArenaRewardLayer.h"

#include "Classes/framework/text/Text.h"
#include "Classes/pvp/DuelParts.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/widgets/Looping.h"

using namespace engine;

constexpr Size kPanel{580, 390}, kRanks{460, 130};
constexpr float kMiddle = kPanel.width / 2;
// In a panel 390 high, the title and the light behind it are centred 20 above the top edge.
constexpr Spot kPanelAt{{568, 290}}, kLight{{kMiddle, 410}, {0.5f, 0.5f}, -1}, kTitle{{kMiddle, 410}};
constexpr Spot kRanksAt{{kMiddle, 266}}, kCaption{{kMiddle - 10, 162}, {1, 0.5f}}, kPlate{{kMiddle, 162}, {0, 0.5f}};
constexpr Spot kTip{{kMiddle, 114}}, kConfirm{{kMiddle, 54}};
// On the box of ranks.
constexpr float kOldY = 93, kNewY = 39, kTitleEnd = 178, kNumberX = 190;
constexpr Spot kArrow{{330, kNewY}}, kGain{{350, kNewY}, {0, 0.5f}};
// On the plate.
constexpr Spot kGoldSign{{28, 20}}, kGold{{170, 20}, {1, 0.5f}};
constexpr float kGoldScale = 0.45f, kDigitKerning = -5;

// The new rank has to be the smaller number. The arrow points up whatever is passed, and the gain
// beside it would otherwise be zero or negative.
KovArenaRewardLayer* KovArenaRewardLayer::create(int oldBestRank, int newBestRank, int gold) {
    return make<KovArenaRewardLayer>(oldBestRank, newBestRank, gold);
}

// The title ends at 178 and the digits begin at 190, so both rows line up however long their
// titles and numbers are.
static void placeRank(Node* box, const char* title, const char* font, int rank, float y) {
    placePicture(box, title, {{kTitleEnd, y}, {1, 0.5f}});
    placeDigits(box, font, std::to_string(rank), {{kNumberX, y}, {0, 0.5f}})->setKerning(kDigitKerning);
}

bool KovArenaRewardLayer::init(int oldBestRank, int newBestRank, int gold) {
    initPanel(KovLayerIndex::arenaReward, "Public_V2_ErJiMianBanDi01.png", kPanel, kPanelAt);
    clearUIRect();
    place(pPanel, createTurningLight(), kLight);
    placePicture(pPanel, "Arena_HighestRank.png", kTitle);

    Node* const box = placeNineSlice(pPanel, "Image/Public/BG/Public_V2_XinXiKuang06.png", kRanks, kRanksAt);
    placeRank(box, "Arena_PrefixHighestRank.png", "Image/Public/HurtNumber/shuzi6.fnt", oldBestRank, kOldY);
    placeRank(box, "Arena_PrefixCurrentRank.png", "Image/Public/HurtNumber/shuzi5.fnt", newBestRank, kNewY);
    place(box, createRankArrow(true), kArrow);
    // Ranks improve downwards, so the gain is old minus new: from 120 to 95 shows (25).
    placeLabel(box, formatText("(%d)", {int64_t{oldBestRank} - newBestRank}), {26, kGainGreen}, kGain);

    placeLabel(pPanel, text("Arena_RankReward"), {24}, kCaption);
    Node* const plate = placePicture(pPanel, "Public_V2_Frame_ShuZhiKuang.png", kPlate);
    placePicture(plate, "Public_V2_Func_HuangJin.png", kGoldSign)->setScale(kGoldScale);
    placeLabel(plate, std::to_string(gold), {28, kCream}, kGold);
    placeLabel(pPanel, text("Arena_RankTips"), {20, kAmber}, kTip);
    placeButton(pPanel, "Public_V2_Btn_Huang_N.png", kConfirm, text("CONFIRM"), kOnGoldButton,
                [this] { onOkButton(); });
    return true;
}
