/*
 * Draws one good as a tile that can be filled again and again. The ground and the tap are set up
 * once in init(); everything that depends on the good hangs on a node of its own, which show()
 * empties and rebuilds. A month card or an ultimate card gets a line of status and a tag, anything
 * else its gold and bonus.
 */
#include "Classes/economy/vip/KovRechargeGoodsCell.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovRechargeManager.h"
#include "Classes/ui/Line.h"

using namespace engine;

constexpr float kMiddle = 105, kWordsWidth = 176, kGoldHeight = 56, kBonusGap = 6;
constexpr Spot kPicture{{kMiddle, 68}, {0.5f, 0}}, kTitle{{kMiddle, 23}}, kStatus{{kMiddle, 55}};
constexpr Spot kTag{{202, 72}, {1, 0}}, kBadge{{0, 176}, {0, 1}};
constexpr Color kLilac{195, 165, 255};
constexpr Lettering kTitleLetters{24, kCream}, kStatusLetters{20, kLilac}, kGoldLetters{26, kAmber},
    kBonusLetters{22, kLilac};

// An ultimate card goes by its own name. The others show the price in figures, followed by words
// that differ for the month card.
static std::string titleOf(const KovRechargeGood& good) {
    if (good.isUltimateCard()) return good.getsName();
    return std::to_string(good.getnRmb()) + text(good.isMonthCard() ? "Recharge_Format_11" : "Recharge_Format_10");
}

static std::string monthCardStatus() {
    const KovRechargeManager& recharge = *KovRechargeManager::sharedInstance();
    // A running card tells the days left; with 0 days it tells instead how much it gives.
    if (const int days = recharge.getnMonthCardRemain(); days > 0)
        return text("Recharge_Format_6") + std::to_string(days) + text("Recharge_Format_7");
    return text("Recharge_Format_1") + std::to_string(recharge.getnMonthCardReward()) + text("Recharge_Format_2");
}

KovRechargeGoodsCell* KovRechargeGoodsCell::create() { return make<KovRechargeGoodsCell>(); }

bool KovRechargeGoodsCell::init() {
    KovMovableSprite::init();
    setImage(createPicture("Recharge_BG_N.png"), createPicture("Recharge_BG_S.png"));
    setClickEvent(this, [] {
        play(UiSound::money);
        sayNotOpen();
    });
    // Kept apart from the button's own pictures, so that show() can clear it without taking them
    // away.
    content_ = Node::create();
    addChild(content_, 1);
    return true;
}

void KovRechargeGoodsCell::show(const KovRechargeGood& good) {
    content_->removeAllChildren();
    // The file name follows the id: good 3 needs Recharge_Goods_3.png.
    placePicture(content_, "Recharge_Goods_" + std::to_string(good.getnId()) + ".png", kPicture);
    fitWidth(placeLabel(content_, titleOf(good), kTitleLetters, kTitle), kWordsWidth);
    if (good.isMonthCard())
        showCard(monthCardStatus(), "Recharge_MonthCardTips.png");
    else if (good.isUltimateCard())
        showCard(text("Recharge_Format_14"), "Recharge_UltimateTips.png");
    else
        showGold(good);
    if (good.getbIsRecommand()) placePicture(content_, "i18n/Image/Recharge/Recharge_Recommand.png", kBadge);
}

void KovRechargeGoodsCell::showCard(const std::string& status, const char* tag) {
    fitWidth(placeLabel(content_, status, kStatusLetters, kStatus), kWordsWidth);
    placePicture(content_, tag, kTag);
}

void KovRechargeGoodsCell::showGold(const KovRechargeGood& good) {
    // The two bonuses are alternatives and don't add up. With 300 for the first purchase and 50
    // extra, the tile shows 300 while the first reward is open, and 50 afterwards.
    const bool isFirst = good.getbHasFirstReward() && good.getnRewardFirst() > 0;
    const int bonus = isFirst ? good.getnRewardFirst() : good.getnRewardExtra();
    Node* const gold = createLabel(std::to_string(good.getnRewardGold()), kGoldLetters);
    // Without a bonus there is no label, and the line gets null in its place.
    Node* const extra = bonus > 0 ? createLabel(text("Recharge_Format_12", bonus), kBonusLetters) : nullptr;
    placeLine(content_, {gold, extra}, {{kMiddle, kGoldHeight}}, kBonusGap);
}
