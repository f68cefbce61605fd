// Stamina for gold: the offer, and why there may be none.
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

static std::string offer() {
    const KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    return text("Stamina_Buy_Info", player.getGoldBuyStamaina(),
                KovJsonManager::getGlobalConfig("EachBuyAddStamina").i(), player.getpStamina()->getnHasBuyCount());
}

static void buy() { KovProtagonistManager::sharedInstance()->onBuyStamina_Req(); }

static void showLackOfGold() { features().offerRecharge(text("LACK_OF_GOLD")); }

static void showLackOfPurchases() {
    const KovRechargeManager& vip = *KovRechargeManager::sharedInstance();
    if (vip.getnVipCurrentLevel() >= vip.getnVipMaxLevel()) return features().toast(text("Stamina_Buy_MaxVipError"));
    const int bought = KovProtagonistManager::sharedInstance()->getpStamina()->getnHasBuyCount();
    features().offerVip(text("Stamina_Buy_Error", bought));
}

int KovProtagonistManager::getGoldBuyStamaina() const { return staminaPrices().price(stamina_.getnHasBuyCount() + 1); }

void KovProtagonistManager::onBuyStamina() {
    if (stamina_.getnCurrStamina() >= KovJsonManager::getGlobalConfig("StaminaTheoryLimit").i()) {
        play(UiSound::refuse);
        features().toast(text("Stamina_Max"));
    } else if (stamina_.getnHasBuyCount() >= stamina_.getnTotalBuyCount()) {
        showLackOfPurchases();
    } else {
        features().question(offer(), buy);
    }
}

void KovProtagonistManager::onLackOfStamina() { features().question(text("Lack_Of_Stamina", offer()), buy); }

void KovProtagonistManager::onBuyStamina_Req() {
    if (nDiamond < getGoldBuyStamaina()) return showLackOfGold();
    const auto refused = [](int result, const auto&) {
        if (result == STAMINA_BuyCountLimit) showLackOfPurchases();
        if (result == STAMINA_BeyondLimit) features().toast(text("Stamina_Buy_Error_Full"));
        if (result == STAMINA_NotEnoughGold) showLackOfGold();
        return true;
    };
    request(this, CMD_STAMINA_CTS_BUYSTAMINA()).answer<CMD_STAMINA_STC_BUYSTAMINARESPONSE>(Ignore(), refused).send();
}
