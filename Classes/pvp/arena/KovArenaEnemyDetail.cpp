/*
 * Shows one rival in a framed popup: name, portrait, rank, wins, strength and the formation that
 * he defends with. init draws it all once from the rival passed in and stores nothing of him, so
 * later news doesn't reach an open popup.
 */
#include "Classes/pvp/arena/KovArenaEnemyDetail.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/pvp/DuelParts.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/Portrait.h"

using namespace engine;

constexpr Size kPanel{555, 480}, kBoardGround{511, 272};
constexpr Spot kTitle{{kPanel.width / 2, 440}}, kPortrait{{80, 360}}, kBoard{{kPanel.width / 2, 158}};
constexpr Point kRank{150, 384}, kWins{360, 384}, kFight{150, 338};
constexpr float kWordGap = 10;
constexpr Lettering kCaptionLetters{24, kPaleBlue}, kValueLetters{24, kCream};
constexpr int kOpenSound = 136200016, kCloseSound = 136200017;

KovArenaEnemyDetail* KovArenaEnemyDetail::create(const KovArenaEnemy& enemy) {
    return make<KovArenaEnemyDetail>(enemy);
}

// Takes the value as a node, since the strength comes from createFightValue and not from a plain
// label. The point is the middle of the line's left end.
static void addFact(Node* panel, const char* caption, Node* value, Point at) {
    placeLine(panel, {createLabel(text(caption), kCaptionLetters), value}, {at, {0, 0.5f}}, kWordGap);
}

bool KovArenaEnemyDetail::init(const KovArenaEnemy& enemy) {
    initPanel(KovLayerIndex::arenaEnemyDetail, "Public_ShuoMingKuang.png", kPanel);
    placeTitle(pPanel, enemy.sName, kTitle);
    place(pPanel, createPortrait(enemy.sIcon, enemy.nLevel), kPortrait);
    addFact(pPanel, "Arena_Enemy_Rank", createLabel(std::to_string(enemy.nRank), kValueLetters), kRank);
    addFact(pPanel, "Arena_WinCountPrefix", createLabel(std::to_string(enemy.nWinCount), kValueLetters), kWins);
    addFact(pPanel, "Arena_Enemy_Fight", createFightValue(enemy.nFight), kFight);
    // The frame is 41 pixels wider and 28 higher than kDefenderBoard, which leaves an even margin
    // around the centred board.
    place(placeNineSlice(pPanel, "Image/Public/BG/Public_V2_XinXiKuang02.png", kBoardGround, kBoard),
          createDefenderBoard(enemy), middle());
    playSound(kOpenSound);
    return true;
}

// Shrinks away as the counterpart of the growing with which the rival's card opens it.
void KovArenaEnemyDetail::shouldClose() {
    playSound(kCloseSound);
    close(KovAnimationType::shrink);
}
