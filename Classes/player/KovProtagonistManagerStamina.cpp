// Stamina, and more of it for gold: the offer, and why there may be none.
#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/KovRechargeManager.h"
#include "errorcode.pb.h"
#include "resources.pb.h"

using namespace RuvEntity;

// Both questions use this text, so it carries everything the player decides on: the price of the
// next purchase, the stamina that one purchase brings, and the purchases made so far.
static std::string offer() {
    const KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    return text("Stamina_Buy_Info", player.getGoldBuyStamaina(),
                KovJsonManager::getGlobalConfig("EachBuyAddStamina").i(), player.getpStamina()->getnHasBuyCount());
}

static void buy() { KovProtagonistManager::sharedInstance()->onBuyStamina_Req(); }

static void showLackOfGold() { features().offerRecharge(text("LACK_OF_GOLD")); }

// At the highest VIP level there is nothing left to offer, so a toast has to do. Below it the way
// out is a higher VIP level, and the offer names the purchases already made.
static void showLackOfPurchases() {
    const KovRechargeManager& vip = *KovRechargeManager::sharedInstance();
    if (vip.getnVipCurrentLevel() >= vip.getnVipMaxLevel()) return features().toast(text("Stamina_Buy_MaxVipError"));
    const int bought = KovProtagonistManager::sharedInstance()->getpStamina()->getnHasBuyCount();
    features().offerVip(text("Stamina_Buy_Error", bought));
}

void KovProtagonistManager::observeStamina() {
    observe<CMD_STAMINA_STC_SENDSTAMINAINFO>(this, [this](const auto& message) { onStaminaEvent(message); });
    observe<CMD_STAMINA_STC_BUYSTAMINARESPONSE>(this, Ignore(),
                                                [](int result, const auto&) { return onBuyStamina_Res(result), true; });
}

void KovProtagonistManager::onStaminaEvent(const CMD_STAMINA_STC_SENDSTAMINAINFO& message) {
    stamina_.setnCoolTime(message.nextaddtime());
    stamina_.setnHasBuyCount(message.hasbuycount());
    stamina_.setnTotalBuyCount(message.totalcount());
    // This comes last because checkTime reads nCoolTime; called earlier, it would count the next
    // point from the previous message's time.
    stamina_.checkTime(message.currstamina(), message.currmaxstamina());
}

int KovProtagonistManager::getGoldBuyStamaina() const { return staminaPrices().priceAfter(stamina_.getnHasBuyCount()); }

void KovProtagonistManager::onBuyStamina() {
    // The bound is the configured one, not the player's current maximum, so stamina can be bought
    // past the point where it stops coming back. It is tested before the count: a full player
    // hears of that even with no purchases left.
    if (stamina_.getnCurrStamina() >= KovJsonManager::getGlobalConfig("StaminaTheoryLimit").i()) {
        play(UiSound::refuse);
        features().toast(text("Stamina_Max"));
    } else if (stamina_.getnHasBuyCount() >= stamina_.getnTotalBuyCount()) {
        showLackOfPurchases();
    } else {
        features().question(offer(), buy);
    }
}

// No limit is tested on this way. If one is reached, the server's refusal comes to
// onBuyStamina_Res.
void KovProtagonistManager::onLackOfStamina() { features().question(text("Lack_Of_Stamina", offer()), buy); }

void KovProtagonistManager::onBuyStamina_Req() {
    // The price is computed again here, since the purchase count may have changed while the
    // question was open.
    if (nDiamond < getGoldBuyStamaina()) return showLackOfGold();
    request(this, CMD_STAMINA_CTS_BUYSTAMINA()).awaiting<CMD_STAMINA_STC_BUYSTAMINARESPONSE>().send();
}

// A refusal with another code shows nothing here. A success doesn't arrive here either; count and
// stamina are set in onStaminaEvent.
void KovProtagonistManager::onBuyStamina_Res(int refusal) {
    if (refusal == STAMINA_BuyCountLimit) showLackOfPurchases();
    if (refusal == STAMINA_BeyondLimit) features().toast(text("Stamina_Buy_Error_Full"));
    if (refusal == STAMINA_NotEnoughGold) showLackOfGold();
}
