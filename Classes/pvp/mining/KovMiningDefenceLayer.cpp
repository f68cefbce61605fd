/*
 * Shows the hourly output, the fight value and the formation of the mine in one slot, all as they
 * are when the popup opens. Afterwards it only watches whether the slot still holds that mine.
 */
#include "Classes/pvp/mining/KovMiningDefenceLayer.h"

#include "Classes/framework/text/Text.h"
#include "Classes/pvp/DuelParts.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr Size kPanel{550, 500}, kFacts{500, 110}, kBoardBox{500, 272};
constexpr Spot kFactsAt{{kPanel.width / 2, 365}}, kBoardAt{{kPanel.width / 2, 162}};
constexpr Point kOutput{0, 24}, kFight{0, -20};  // from the middle of their box

KovMiningDefenceLayer* KovMiningDefenceLayer::create(int slotId) { return make<KovMiningDefenceLayer>(slotId); }

bool KovMiningDefenceLayer::init(int slotId) {
    const KovMineSlot* const slot = mining().getSlotById(slotId);
    if (!slot || !slot->pMine) return false;
    const KovMine& mine = *slot->pMine;
    initTitled(KovLayerIndex::miningDefence, kPanel, text("Mining_Format_19"));

    Node* const facts = placeNineSlice(pPanel, kMineBox, kFacts, kFactsAt);
    Pieces output = hourlyOutput(mine);
    // The caption joins the pieces of the output so that they are centred as one line.
    output.insert(output.begin(), createCaption("Mining_Format_21"));
    placeLine(facts, output, middle(kOutput));
    place(facts, createFightValue(mine.nOriginalFight, kMineFightScale), middle(kFight));
    place(placeNineSlice(pPanel, kMineBox, kBoardBox, kBoardAt), createDefenderBoard(Defender::of(mine.diggers)),
          middle());
    // A new list from the server replaces the mine object, so the id is copied and compared
    // instead of the reference. The same id under a new object leaves the popup open.
    notifications().observe(this, "MSG_Mine_SlotUpdated", [this, slot, id = mine.sId](Object*) {
        if (!slot->pMine || slot->pMine->sId != id) close();
    });
    return true;
}
