/*
 * Builds a popup for the reward of one fight: a box with a sentence chosen by the outcome, a line
 * of icons with their counts below it, and a button that closes the popup. show() makes the layer
 * and pushes it; the rewards are read only while init builds the line.
 */
#include "Classes/pvp/mining/KovMiningLogReward.h"

#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"

using namespace engine;

constexpr Size kPanel{610, 310}, kBox{530, 165};
constexpr Spot kBoxAt{{kPanel.width / 2, 194}}, kConfirm{{kPanel.width / 2, 58}};
constexpr Point kWords{0, 28}, kRewards{0, -44};  // from the middle of the box
// Shared by the words, which wrap at it, and the rewards, which are fitted into it. In the 530
// wide box it leaves 30 on either side.
constexpr float kWidth = 470;
constexpr Lettering kWordsLetters{24, kPaleBlue, 0, {}, 0, {kWidth, 0}, HAlign::center};

void KovMiningLogReward::show(const std::vector<KovReward>& rewards, bool win) {
    scenes().pushPopupLayer(make<KovMiningLogReward>(rewards, win));
}

bool KovMiningLogReward::init(const std::vector<KovReward>& rewards, bool win) {
    initPanel(KovLayerIndex::miningLogReward, "Public_V2_ErJiMianBanDi01.png", kPanel);
    clearUIRect();
    Node* const box = placeNineSlice(pPanel, kMineBox, kBox, kBoxAt);
    placeLabel(box, text(win ? "Mining_Format_46" : "Mining_Format_47"), kWordsLetters, middle(kWords));
    Pieces line;
    for (const KovReward& reward : rewards) {
        line.push_back(createSign(reward.getIcon()));
        line.push_back(createLabel(formatText("X%d", {reward.getnCount()}), kMineValue));
    }
    fitWidth(placeLine(box, line, middle(kRewards)), kWidth);
    placeButton(pPanel, "Public_Btn_Huang_N.png", kConfirm, text("CONFIRM"), kOnGoldButton, [this] { shouldClose(); });
    return true;
}
