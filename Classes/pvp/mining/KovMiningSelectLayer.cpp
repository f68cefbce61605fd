/*
 * Offers the kinds of empty mines for one slot and hands the chosen kind, together with that slot,
 * to the detail popup. The offer belongs to the manager; each update clears this popup's own node
 * and places the buttons again. Where they stand depends on how many there are.
 */
#include "Classes/pvp/mining/KovMiningSelectLayer.h"

#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/pvp/mining/KovMiningDetailLayer.h"

using namespace engine;

constexpr Size kPanel{975, 600};
// With a single row the mines stand at 325; two rows stand at 432 and 432 - 228 = 204.
constexpr float kOnlyRow = 325, kUpperRow = 432, kRowPitch = 228;
constexpr Spot kName{{0, 16}, {0.5f, 0.5f}, 1, Node::kNoTag, {0.5f, 0}};

KovMiningSelectLayer* KovMiningSelectLayer::create(int slotId) { return make<KovMiningSelectLayer>(slotId); }

bool KovMiningSelectLayer::init(int slotId) {
    nSlotId = slotId;
    initOffer(KovLayerIndex::miningSelect, kPanel, "Mining_SelectTitle.png", mining().getEmptyRefreshes(),
              [] { mining().refreshEmpty(); });
    // Holds just the mines, so that an update can clear it without removing the heading and the
    // refresh button.
    place(pPanel, offer_ = Node::create(), {{}, {0, 0}});
    follow(this, {"MSG_Mine_EmptyUpdated"}, [this] { onMineUpdate(); });
    return true;
}

// One mine stands in the middle, and two share a single row at a quarter and three quarters of the
// width, which is 243.75 and 731.25. From three on they fill rows of two from the left, so index 2
// starts the lower row. There is room for two rows: index 4 would come to y = -24.
static Point placeOf(size_t index, size_t count) {
    if (count == 1) return {kPanel.width / 2, kOnlyRow};
    const size_t row = index / 2;
    return {kPanel.width * (index % 2 == 0 ? 0.25f : 0.75f),
            count == 2 ? kOnlyRow : kUpperRow - kRowPitch * static_cast<float>(row)};
}

void KovMiningSelectLayer::onMineUpdate() {
    offer_->removeAllChildren();
    const std::vector<const KovMineTemplate*>& kinds = mining().getvEmptyMines();
    if (kinds.empty()) placeLabel(offer_, text("Mining_Format_7"), kMineTips, {{kPanel.width / 2, kOnlyRow}});
    for (size_t n = 0; n < kinds.size(); ++n) {
        // The handler copies the id, because the list that `kinds` refers to is the manager's and
        // changes with the next offer.
        KovMovableSprite* const button = placeSmallMine(offer_, *kinds[n], {placeOf(n, kinds.size())},
                                                        [this, id = kinds[n]->nId] { onMineButton(id); });
        // The plate is a child of the button, so it goes wherever the button goes.
        placeNameBoard(button, *kinds[n], kName);
    }
}

void KovMiningSelectLayer::onMineButton(int templateId) const {
    play(UiSound::ok);
    // Nothing is dug yet: this only passes on the two ids that the next popup needs.
    scenes().pushPopupLayer(KovMiningDetailLayer::create(nSlotId, templateId), KovAnimationType::grow);
}
