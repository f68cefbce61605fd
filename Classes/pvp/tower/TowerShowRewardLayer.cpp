/*
 * Shows a small card beside a tower box with what it brings: dollars, tower coins if there are
 * any, and a last row with fixed words. init stores the raw amounts, picks the side of the box for
 * the card and ties the rows to the level message. showLines builds the whole card from the stored
 * amounts, so it can run again at each new level.
 */
#include "Classes/pvp/tower/TowerShowRewardLayer.h"

#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/pvp/tower/KovPvpTowerManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/Place.h"
#include "engine/app/Director.h"

using namespace engine;

constexpr Size kSize{210, 132};
constexpr float kRightOfBox = 30, kLeftOfBox = -250, kAboveOrBelow = 20;
constexpr float kRightPart = 0.66f, kLowerPart = 1 / 3.f;  // of the screen
constexpr float kIconX = 32, kIconSize = 34, kWordsX = 58, kThreeLines = 37, kTwoLines = 50;
constexpr Lettering kLetters{24, {247, 150, 78}};

TowerShowRewardLayer* TowerShowRewardLayer::create(int dollars, int towerCoins, Point box) {
    return make<TowerShowRewardLayer>(dollars, towerCoins, box);
}

// The card keeps to the side of the box that has room for it.
bool TowerShowRewardLayer::init(int dollars, int towerCoins, Point box) {
    KovBasePopupLayer::init(KovLayerIndex::towerShowReward, true);
    nCoin = dollars;
    // Zero stands for no tower coins: showLines then leaves out their row and spaces the other two
    // wider.
    nTowerCoin = pvpTower().getbRewardTowerCoin() ? towerCoins : 0;

    const Size screen = director().visibleSize(), size = scaled(kSize);
    const bool isLow = box.y < screen.height * kLowerPart;
    // The card is 210 wide. At a scale of 1 and a screen 960 wide, a box at x = 700 (beyond 633.6)
    // gets its card from 450 to 660, and one at x = 300 gets it from 330 to 540.
    const Point at = box + scaled(Point{box.x >= screen.width * kRightPart ? kLeftOfBox : kRightOfBox,
                                        isLow ? kAboveOrBelow : -kAboveOrBelow});
    pUILayer = KovRootUILayer::DrawRootUILayer(size.width, size.height, at.x / screen.width, at.y / screen.height,
                                               isLow ? kBottomLeft : kTopLeft, false);
    addUIRect({0, 0, size.width, size.height});
    follow(this, {"MSG_LEVEL_Update"}, [this] { showLines(); });
    return true;
}

void TowerShowRewardLayer::showLines() {
    const int level = KovProtagonistManager::sharedInstance()->GetCommander()->getnLevel();
    std::vector<std::pair<const char*, std::string>> lines;
    lines.emplace_back("Public_V2_Func_MeiYuan.png", formatText("x%d", {towerDollars(nCoin, level)}));
    if (nTowerCoin != 0) lines.emplace_back("Public_Func_PaTaBi_Xiao.png", formatText("x%d", {nTowerCoin}));
    lines.emplace_back("Public_Func_WeiZhiWuPin_DaiKuang.png", text("Tower_Desc4"));

    // A level message brings showLines back, and the old card would otherwise stay beneath the new
    // one.
    pUILayer->removeAllChildren();
    Node* const card = placeNineSlice(pUILayer, "Image/Public/BG/Public_ShuoMingKuang.png", kSize, middle());
    const float pitch = nTowerCoin != 0 ? kThreeLines : kTwoLines;
    // Centres the rows on the card's middle, 66: three rows stand at 103, 66 and 29, two at 91 and
    // 41.
    float y = (kSize.height + pitch * static_cast<float>(lines.size() - 1)) / 2;
    for (const auto& [picture, words] : lines) {
        fitWidth(placePicture(card, picture, {{kIconX, y}}), kIconSize);
        placeLabel(card, words, kLetters, {{kWordsX, y}, {0, 0.5f}});
        y -= pitch;
    }
}

void TowerShowRewardLayer::shouldClose() {
    play(UiSound::close);
    close();
}
