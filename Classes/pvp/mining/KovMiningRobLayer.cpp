/*
 * Shows one foreign mine before an attack and starts the choice of a formation for it. The popup
 * remembers just the mine's id and looks the mine up again on each update, filling two boxes with
 * loot, time, fight value and defenders. Rations decide both the look of the button and whether a
 * tap goes on to the formation screen, from where the robbery itself is requested.
 */
#include "Classes/pvp/mining/KovMiningRobLayer.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/pvp/DuelParts.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/widgets/KovFilterSprite.h"

using namespace engine;

constexpr Size kPanel{600, 600}, kFacts{540, 104}, kBoardBox{540, 268};
constexpr float kMiddle = kPanel.width / 2;
constexpr Spot kFactsAt{{kMiddle, 470}}, kBoardAt{{kMiddle, 274}}, kRations{{kMiddle, 116}}, kRob{{kMiddle, 56}},
    kCost{{424, 56}, {0, 0.5f}};
constexpr Spot kLoot{{40, 72}, {0, 0.5f}}, kTime{{40, 32}, {0, 0.5f}}, kFight{{500, 52}, {1, 0.5f}};  // in their box
constexpr Lettering kCostLetters{22, kOrange};

// Having exactly the cost is enough. The button's look and its handler both ask here, so that they
// can't disagree.
static bool hasRations() { return mining().rations().points() >= mining().getnRobRationCost(); }

KovMiningRobLayer* KovMiningRobLayer::create(const std::string& mineId) { return make<KovMiningRobLayer>(mineId); }

bool KovMiningRobLayer::init(const std::string& mineId) {
    const KovMine* const mine = mining().getOtherMineById(mineId);
    // The list may have changed between the drawing of the card and the tap on it, so the mine is
    // checked before anything is built.
    if (!mine || !mine->isRobbable()) return false;
    // The pointer above serves only this method. Later lists may hold another object for the same
    // id, or none.
    mineId_ = mineId;
    initTitled(KovLayerIndex::miningRob, kPanel, mine->sPlayerName + text("Mining_Format_29"));
    // The two boxes stay, and onMineUpdate renews what is in them; init itself leaves them empty.
    facts_ = placeNineSlice(pPanel, kMineBox, kFacts, kFactsAt);
    board_ = placeNineSlice(pPanel, kMineBox, kBoardBox, kBoardAt);
    place(pPanel, RationsLine::create(), kRations);
    Node* const rob = placeButton(pPanel, "Mining_Rob_N.png", kRob, [this] { onRobButton(); });
    // Grey is only the look. The handler tests the rations again and tells the player why it
    // refuses.
    follow(this, {"MSG_Mine_RationUpdated"}, [rob] { setGrey(*rob, !hasRations()); });
    Label* const cost = createLabel(std::to_string(mining().getnRobRationCost()), kCostLetters);
    placeLine(pPanel, {createCaption("Mining_Format_32"), cost, createSign(kRationSign)}, kCost);
    follow(this, {"MSG_Mine_RobUpdated"}, [this] { onMineUpdate(); });
    return true;
}

void KovMiningRobLayer::onMineUpdate() {
    const KovMine* const mine = mining().getOtherMineById(mineId_);
    // Leaves before the boxes are cleared, as there is nothing to fill them with.
    if (!mine || !mine->isRobbable()) return close();
    facts_->removeAllChildren();
    board_->removeAllChildren();
    // Shows the share, not the whole: an output of 1550 at 15 percent gives 232, rounded down.
    const int loot = robShare(mine->nOutput, mining().getnRobBasePercentage());
    placeLine(facts_,
              {createCaption("Mining_Format_30"), createSign(mine->pTemplate->reward.getIcon()), createNumber(loot)},
              kLoot);
    placeLine(facts_, {createCaption("Mining_Format_31"), createClock(*mine)}, kTime);
    place(facts_, createFightValue(mine->nOriginalFight, kMineFightScale), kFight);
    place(board_, createDefenderBoard(mine->defender), middle());
}

void KovMiningRobLayer::onRobButton() const {
    if (!hasRations()) return KovWarningBox::refuse(text("Mining_Format_35"));
    play(UiSound::ok);
    // The handler takes a copy of the id and not this popup, so it doesn't depend on the popup
    // still being there when it runs.
    features().formation({BattleType_Formation::miningRob, generalFormation(), kMineScene,
                          [id = mineId_](KovBaseView&) { mining().rob(id); }});
}
