/*
 * Draws the card of one rival and leads from it to his details or to a fight. init builds the
 * lasting parts once, and setData replaces the copy in enemy_ and redraws what hangs on facts_.
 * Both buttons read enemy_ at the tap, so they act on the rival set last. A fight goes by way of
 * the formation screen to the arena manager's challenge.
 */
#include "Classes/pvp/arena/KovArenaEnemyLayer.h"

#include "Classes/battle/FormationStore.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/pvp/DuelParts.h"
#include "Classes/pvp/arena/KovArenaEnemyDetail.h"
#include "Classes/pvp/arena/KovArenaManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/icons/Portrait.h"

using namespace engine;

constexpr Size kCard{190, 284};
constexpr Spot kStands{{95, 280}, {0.5f, 1}}, kHead{{95, 226}}, kName{{95, 154}}, kFightButton{{95, 40}};
constexpr Spot kLevel{{112, 22}};  // on the portrait's ring
constexpr float kRankY = 120, kFightY = 91, kCaptionX = 18, kValueX = 172, kNameWidth = 170, kButtonScale = 0.78f;
constexpr Lettering kNameLetters{24, kIceBlue}, kCaptionLetters{22, kPaleBlue}, kValueLetters{22, kCream},
    kLevelLetters{22, {75, 226, 247}};
constexpr const char* kArenaScene = "5";

KovArenaEnemyLayer* KovArenaEnemyLayer::create() { return make<KovArenaEnemyLayer>(); }

bool KovArenaEnemyLayer::init() {
    setContentSize(scaled(kCard));
    pDetailButton = KovMovableSprite::create();
    setStretchedImage(*pDetailButton, "Image/Public/BG/Public_V2_XinXiKuang02.png", kCard);
    pDetailButton->setClickEvent(this, [this] { onDetailButton(); });
    place(this, pDetailButton, middle());
    placePicture(this, "Arena_Stands.png", kStands);
    // Stands between the stands and the fight button in the order of drawing; setData empties and
    // refills this node without disturbing that order.
    addChild(facts_ = Node::create());
    pFightButton = placeButton(this, "Public_V2_Btn_FIGHT_N.png", kFightButton, [this] { onBattleButton(); });
    pFightButton->setScale(kButtonScale);
    return true;
}

// Captions start 18 pixels from the left edge and values end 18 from the right one (190 - 172), so
// numbers of different length stay flush.
static void placeLine(Node* card, const char* caption, int value, float y) {
    placeLabel(card, text(caption), kCaptionLetters, {{kCaptionX, y}, {0, 0.5f}});
    placeLabel(card, std::to_string(value), kValueLetters, {{kValueX, y}, {1, 0.5f}});
}

void KovArenaEnemyLayer::setData(const KovArenaEnemy* enemy) {
    // The pointer need only hold during this call: the arena screen passes elements of a list that
    // the manager refills.
    enemy_ = enemy ? std::optional(*enemy) : std::nullopt;
    facts_->removeAllChildren();
    pFightButton->setVisible(enemy);
    if (!enemy) return;
    place(facts_, createCutOut(headPicture(enemy->sIcon), "Arena_HeadMask.png"), kHead);
    placeLabel(placePicture(facts_, "Arena_HeadBg.png", kHead), std::to_string(enemy->nLevel), kLevelLetters, kLevel);
    fitWidth(placeLabel(facts_, enemy->sName, kNameLetters, kName), kNameWidth);
    placeLine(facts_, "Arena_Enemy_Rank", enemy->nRank, kRankY);
    placeLine(facts_, "Arena_Enemy_Fight", enemy->nFight, kFightY);
}

void KovArenaEnemyLayer::onBattleButton() {
    if (!enemy_) return;
    // Used-up fights come before the cool-down, so a player with both reads the first warning.
    if (arena().getnChallengeTimes() >= arena().getnMaxChallengeTimes())
        return KovWarningBox::show(text("Arena_Warning_1"));
    if (arena().getnCountDown() > 0) return KovWarningBox::show(text("Arena_Warning_2"));
    play(UiSound::ok);
    // Rank and id are copied at the tap, because this card can be given another rival while the
    // formation screen is open.
    const auto fight = [rank = enemy_->nRank, guid = enemy_->sId](KovBaseView& screen) {
        arena().challenge(rank, guid, [asker = Weak<KovBaseView>(&screen)] {
            // The refusal comes later, when the player may have left: only a formation screen that
            // still lives and lies on top is popped.
            if (asker && asker.get() == scenes().getCurrentView()) scenes().popView();
        });
    };
    features().formation({BattleType_Formation::arena, generalFormation(), kArenaScene, fight});
}

void KovArenaEnemyLayer::onDetailButton() {
    if (enemy_) scenes().pushPopupLayer(KovArenaEnemyDetail::create(*enemy_), KovAnimationType::grow);
}
