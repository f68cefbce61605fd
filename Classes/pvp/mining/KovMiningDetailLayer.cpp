/*
 * Shows the facts of one kind of mine and leads on to the formation screen. That screen is handed
 * a function that begins the dig with the chosen slot and kind. Once the mine has begun, the
 * formation screen and the views above the root are popped.
 */
#include "Classes/pvp/mining/KovMiningDetailLayer.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/items/KovPropManager.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr Size kPanel{760, 440}, kFacts{375, 225};
constexpr Spot kPicture{{185, 236}}, kFactsAt{{538, 236}}, kBegin{{kPanel.width / 2, 62}};
constexpr float kMargin = 22, kFirstFact = 187, kFactPitch = 50;
// Both divisions drop the rest: 9000 seconds show as 2 and a bonus of 2500 shows as 2%.
constexpr int kHour = 3600, kPercent = 1000;

KovMiningDetailLayer* KovMiningDetailLayer::create(int slotId, int templateId) {
    return make<KovMiningDetailLayer>(slotId, templateId);
}

// Both the answer to the dig and the news of the slots can lead here. Whichever comes second finds
// the formation gone or no longer the current view, and pops nothing more.
static void closeAfterDig(const Weak<KovBaseView>& formation) {
    if (!formation || scenes().getCurrentView() != formation.get()) return;
    scenes().popView();
    scenes().popToRootView();
}

static void onBeginButton(int slotId, const KovMineTemplate& kind) {
    play(UiSound::ok);
    const auto dig = [slotId, id = kind.nId](KovBaseView& screen) {
        const auto begun = [formation = Weak<KovBaseView>(&screen)] { closeAfterDig(formation); };
        // The answer may be lost with the line, which then brings the mines as they are.
        notifications().observe(&screen, "MSG_Mine_SlotUpdated", [slotId, begun](Object*) {
            if (mining().getSlotById(slotId)->pMine) begun();
        });
        // The observer is in place before the request goes out, so news that follows the request
        // finds it.
        mining().beginDig(slotId, id, begun);
    };
    // The last function gives the screen the hourly output for a fight value, so it needs to know
    // nothing of mines.
    features().formation({BattleType_Formation::miningDig, mining().newDigFormation(), kMineScene, dig,
                          [&kind](int fight) { return kind.getOutputByFight(fight); }});
}

// An item is told by its name, a reward without one by its icon.
static Node* createYield(const KovReward& reward) {
    const KovPropTemplate* const item = reward.getpProp();
    return item ? createLabel(item->getsName(), kMineValue) : createSign(reward.getIcon());
}

bool KovMiningDetailLayer::init(int slotId, int templateId) {
    const KovMineTemplate* const kind = mining().getTemplateById(templateId);
    if (!kind) return false;
    placeMineName(initTitled(KovLayerIndex::miningDetail, kPanel, ""), *kind, 28, middle());
    placeSmallMine(pPanel, *kind, kPicture);

    const auto value = [](const std::string& words) { return createLabel(words, kMineValue); };
    const std::pair<const char*, Node*> facts[] = {
        {"Mining_Format_10", createYield(kind->reward)},
        {"Mining_Format_11", value(std::to_string(kind->nTotalTime / kHour) + text("Mining_Format_45"))},
        {"Mining_Format_12", value(std::to_string(kind->yield.bonus / kPercent) + "%")},
        {"Mining_Format_13", value(kind->sExtra)},
    };
    Node* const box = placeNineSlice(pPanel, kMineBox, kFacts, kFactsAt);
    // The four rows stand at 187, 137, 87 and 37. A line wider than 375 - 2 * 22 = 331 is fitted
    // to the box.
    float y = kFirstFact;
    for (const auto& [caption, fact] : facts) {
        fitWidth(placeLine(box, {createCaption(caption), fact}, {{kMargin, y}, {0, 0.5f}}), kFacts.width - 2 * kMargin);
        y -= kFactPitch;
    }
    placeButton(pPanel, "Mining_SetFormation_N.png", kBegin, [slotId, kind] { onBeginButton(slotId, *kind); });
    return true;
}
