/*
 * Shows the mines that can be robbed as a row of cards and leads from a card to the rob popup. The
 * layer changes no data itself: it asks the manager for a list, and the manager's notification has
 * onMineUpdate rebuild the whole row. A mine that can still be robbed gets a clickable picture, a
 * clock and its output, any other one just a stamp. Loot from a fight waits in the manager until a
 * notification has this layer take it and show it.
 */
#include "Classes/pvp/mining/KovMiningOtherLayer.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/screens/TouchBlock.h"
#include "Classes/framework/text/Text.h"
#include "Classes/pvp/mining/KovMiningRobLayer.h"
#include "engine/base/Notifications.h"
#include "msgcode.pb.h"

using namespace engine;

constexpr Size kPanel{1050, 560}, kCard{285, 400}, kCardBox{285, 330};
constexpr float kCardsY = 90;
constexpr Spot kRations{{40, 44}, {0, 0.5f}}, kTips{{kPanel.width / 2, 290}};
// On a card.
constexpr float kMiddle = kCard.width / 2, kOwnerWidth = 250, kNameSize = 24;
// These are measured inside the card. The box is 330 high and starts at 70, so it ends at the
// card's top edge of 400 and leaves the strip below it for the lines at 48 and 16.
constexpr Spot kCardBoxAt{{0, 70}, {0, 0}}, kOwner{{kMiddle, 372}}, kPicture{{kMiddle, 232}}, kName{{kMiddle, 96}},
    kStamp{{kMiddle, 220}, {0.5f, 0.5f}, 1}, kTime{{kMiddle, 48}}, kOutput{{kMiddle, 16}};
constexpr Lettering kCardCaption{22, kDimBlue};

KovMiningOtherLayer* KovMiningOtherLayer::create() { return make<KovMiningOtherLayer>(); }

bool KovMiningOtherLayer::init() {
    // The handler must not capture anything, since initOffer takes a plain function pointer.
    initOffer(KovLayerIndex::miningOther, kPanel, "Mining_RobTitle.png", mining().getOtherRefreshes(),
              [] { mining().refreshOther(); });
    addChild(TouchBlock::againstDoubleTap());  // "Refresh" lies below "Rob"
    place(pPanel, RationsLine::create(), kRations);
    // The cards have a node of their own, so that onMineUpdate can clear them without touching the
    // heading, the button or the rations.
    place(pPanel, cards_ = Node::create(), {{}, {0, 0}});
    notifications().observe(this, "MSG_Mine_RobUpdated", [this](Object*) { onMineUpdate(); });
    notifications().observe(this, "MSG_Mine_CheckRobReward", [](Object*) { onShowReward(); });
    // Not during the fight for one of them: the server replaces an offer that has run out, and its loot with it.
    observe(this, RuvEntity::CRT_STC_SendInfoFinish, [] {
        if (scenes().getCurrentViewIndex() == KovLayerIndex::mining) mining().refreshOtherEx();
    });
    // Asked for after the observers are in place, so that the answer finds them.
    mining().refreshOtherEx();
    return true;
}

// Builds all cards anew, because a new list may hold other mines or the same ones in another
// state.
void KovMiningOtherLayer::onMineUpdate() {
    cards_->removeAllChildren();
    const std::vector<Ref<KovMine>>& mines = mining().getvOtherMines();
    if (mines.empty()) placeLabel(cards_, text("Mining_Format_25"), kMineTips, kTips);
    const auto count = static_cast<float>(mines.size());
    // The free width is shared out evenly between the cards and at both ends. Three cards leave
    // 1050 - 855 = 195 for four gaps, rounded down to 48, so the cards start at 48, 381 and 714.
    // With no mines the divisor is still 1, and the loop doesn't run.
    const float gap = std::floor((kPanel.width - kCard.width * count) / (count + 1));
    float x = gap;
    for (const Ref<KovMine>& mine : mines) {
        place(cards_, KovMiningOtherMine::create(*mine), {{x, kCardsY}, {0, 0}});
        x += kCard.width + gap;
    }
}

// Taking the loot empties the manager's list, so a second notification finds nothing and opens no
// second window.
void KovMiningOtherLayer::onShowReward() {
    const std::vector<KovReward> loot = mining().takeRobRewards();
    if (!loot.empty()) features().rewards(loot, text("Mining_Format_24"));
}

KovMiningOtherMine* KovMiningOtherMine::create(const KovMine& mine) { return make<KovMiningOtherMine>(mine); }

// Reads the mine once and keeps no reference to it; a later change shows when the layer replaces
// the card.
bool KovMiningOtherMine::init(const KovMine& mine) {
    const KovMineTemplate& kind = *mine.pTemplate;
    setContentSize(scaled(kCard));
    placeNineSlice(this, "Image/Public/BG/Public_V2_XinXiKuang03.png", kCardBox, kCardBoxAt);
    fitWidth(placeLabel(this, mine.sPlayerName, {}, kOwner), kOwnerWidth);
    placeMineName(this, kind, kNameSize, kName);
    // A mine that is no longer robbable has no click handler and ends here, without time and
    // output.
    if (!mine.isRobbable()) {
        placeSmallMine(this, kind, kPicture);
        placePicture(this, mine.bRobbed ? "Mining_StampRobbed.png" : "Mining_StampFetched.png", kStamp);
        return true;
    }
    // The handler holds a copy of the id rather than the mine, which may have left the list by the
    // time of the tap.
    placeSmallMine(this, kind, kPicture, [id = mine.sId] {
        play(UiSound::ok);
        scenes().pushPopupLayer(KovMiningRobLayer::create(id));
    });
    const auto caption = [](const char* id) { return createLabel(text(id), kCardCaption); };
    placeLine(this, {caption("Mining_Format_26"), createClock(mine)}, kTime);
    // This is the whole output; the share a robber gets of it is worked out in KovMiningRobLayer.
    placeLine(this, {caption("Mining_Format_27"), createSign(kind.reward.getIcon()), createNumber(mine.nOutput)},
              kOutput);
    return true;
}
