/*
 * Shows a banner for one feature, with its picture and a line of two coloured texts. Both ways of
 * showing it end in `open` and differ in the shop id: kNoShop gives a plain banner, another id
 * wraps the same banner in a button that leads to that shop. Its exit posts a message, whichever
 * way it went.
 */
#include "Classes/commander/levels/KovOpenHintLayer.h"

#include "Classes/commander/levels/HintPicture.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr int kNoShop = -1, kTraderHint = 1350012;
constexpr Spot kPicture{{175, 100}}, kWords{{432, 88}};
constexpr float kPictureSide = 130, kWordsWidth = 320;

constexpr const char* kLine = R"(
<Layer height="30">
  <Label size="30" color="247,125,58">%s</Label><Label size="30" color="75,226,247" marginLeft="10">%s</Label>
</Layer>)";

static void open(const KovCMDOpenHint& hint, int shopId) {
    scenes().pushPopupLayer(make<KovOpenHintLayer>(hint, shopId), KovAnimationType::grow);
}

void KovOpenHintLayer::show(const KovCMDOpenHint& hint) { open(hint, kNoShop); }

void KovOpenHintLayer::showTrader(int shopId) {
    // If no hint is found for the trader, nothing opens.
    if (const auto* hint = KovProtagonistManager::sharedInstance()->getOpenHintById(kTraderHint)) open(*hint, shopId);
}

static void addContent(Node* banner, const KovCMDOpenHint& hint) {
    place(banner, createHintPicture(hint, kPictureSide), kPicture);
    // The line is built from markup; if that gives no node, the banner goes without words. A
    // longer line is fitted to 320 once it is placed.
    if (Node* line = KovRichLayer::createWithContent(markup(kLine, hint.getsContent(), hint.getsAction()))) {
        place(banner, line, kWords);
        fitWidth(line, kWordsWidth);
    }
}

bool KovOpenHintLayer::init(const KovCMDOpenHint& hint, int shopId) {
    KovBasePopupLayer::init(KovLayerIndex::openHint);
    play(UiSound::box);
    pUILayer = KovRootUILayer::drawPanel();
    Sprite* const banner = createPicture("Image/CommScene/CMD_LH_Bg.png");
    addContent(banner, hint);
    if (shopId == kNoShop) return place(pUILayer, banner, middle()), true;

    KovMovableSprite* const button = KovMovableSprite::create();
    button->setImage(banner, nullptr, true);
    button->setClickEvent(this, [this, shopId] { onEnterShop(shopId); });
    place(pUILayer, button, middle());
    // The rectangle is taken after placing, because a bounding box depends on the node's position.
    addUIRect(button->boundingBox());
    return true;
}

// It may also go with its screen.
void KovOpenHintLayer::onExit() {
    KovBasePopupLayer::onExit();
    notifications().post("MSG_CMD_Hint_Close");
}

void KovOpenHintLayer::onEnterShop(int shopId) {
    // The banner closes before the shop opens. `shopId` came by value, so it doesn't depend on the
    // banner or its button still being there.
    shouldClose();
    features().shop(shopId);
}
