/*
 * Keeps the VIP level, the goods for real money and the state of the two cards in step with the
 * server. init subscribes to the messages first and then reads the tables, which the handlers need
 * to find a good by its id. Each handler stores what a message says and then posts a notification,
 * so observers read the new state from the manager. The month card also changes without such a
 * message: fetching its reward uses up the day, and a new day uses it up if nothing was fetched.
 */
#include "Classes/player/KovRechargeManager.h"

#include <tinyxml2.h>

#include <algorithm>

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "character.pb.h"
#include "engine/base/Notifications.h"
#include "engine/files/Files.h"
#include "resources.pb.h"

using namespace engine;
using namespace RuvEntity;

// bHasFirstReward doesn't come from the table: onFirstUpdate sets it from what the server says
// about this player.
KovRechargeGood::KovRechargeGood(const TableRow& row)
    : nId(row.i("Id")),
      sName(row.s("Title")),
      nType(row.i("Type")),
      nRmb(row.i("RechargeRmb")),
      nRewardGold(row.i("RechargeGold")),
      nRewardFirst(row.i("FirstReward")),
      nRewardExtra(row.i("ExtraReward")),
      bIsRecommand(row.b("Recommand")),
      bAuditOnly(row.b("AuditOnly")),
      nOrder(row.i("Order")) {}

static void tellGoods() { notifications().post("MSG_Recharge_GoodsUpdated"); }

void KovRechargeManager::init() {
    observe<CMD_VIP_STC_BASEINFO>(this, [this](const auto& message) { onVipUpdate(message); });
    observe<CMD_RECHARGE_STC_SENDINFO>(this, [this](const auto& message) { onFirstUpdate(message); });
    observe<CMD_RECHARGE_STC_SENDMONTHINFO>(this, [this](const auto& message) { onMonthCardUpdate(message); });
    observe<CMD_RECHARGE_STC_SENDEXTREMEINFO>(this, [this](const auto& message) { onUltimateUpdate(message); });
    // The second handler gets a result code instead of a purchase. It has to lift the waiting
    // layer itself, as onRechargeResult does for a purchase that went through.
    observe<CMD_RECHARGE_STC_RECHARGERESPONSE>(
        this, [this](const auto& message) { onRechargeResult(message); },
        [](int, const auto&) { return scenes().SetWaitNetLayer(false), false; });
    observe(this, GLOB_STC_NEWDAY, [this] { onDailyUpdate(); });

    // Without readable privileges nVipMaxLevel isn't set, and getTotalExpByLevel depends on it, so
    // the tables are left unread and there are no goods.
    if (loadPrivileges()) loadTables();
}

// --- tables ---

bool KovRechargeManager::loadPrivileges() {
    const std::string text = files().read("i18n/Data/XmlData/Vip_Privilege.xml");
    // The elements kept below belong to this document, so it has to be a member: with a local one
    // they would dangle after the return. The text may go, as the parser works on its own copy.
    pPrivilegeDoc = std::make_shared<tinyxml2::XMLDocument>();
    if (pPrivilegeDoc->Parse(text.data(), text.size()) != tinyxml2::XML_SUCCESS) return false;
    pPrivilegeRoot = pPrivilegeDoc->RootElement();
    if (!pPrivilegeRoot) return false;
    const char* const kPage = "Privilege";
    for (auto* page = pPrivilegeRoot->FirstChildElement(kPage); page; page = page->NextSiblingElement(kPage)) {
        vPrivileges.push_back(page);
    }
    // There is one page for each level from 1 on, so their number is also the highest level.
    nVipMaxLevel = static_cast<int>(vPrivileges.size());
    return true;
}

void KovRechargeManager::loadTables() {
    for (const TableRow& row : Table("Vip_LevelConfig")) {
        // The position in vVipExp serves as the level later, so the rows have to come in the order
        // of levels, starting with 0.
        vVipExp.push_back(row.i("VipExp"));
        // This stands in until the server's first onVipUpdate, for a player at level 0.
        if (row.i("VipLevel") == 0) nVipMaxExp = row.i("VipExp");
        mapEliteBuyCount.emplace(row.i("VipLevel"), row.i("MaxBuyChapterTimes"));
    }
    for (const TableRow& row : Table("Recharge_BaseConfig")) vGoods.emplace_back(row);
    nMonthCardReward = KovJsonManager::getGlobalConfig("MonthCardDayReward").i();
}

// The result points into vGoods, so it holds only until that vector is replaced or grows. It is
// null for an unknown id.
KovRechargeGood* KovRechargeManager::getGoodById(int id) {
    const auto isMeant = [id](const KovRechargeGood& good) { return good.getnId() == id; };
    const auto found = std::find_if(vGoods.begin(), vGoods.end(), isMeant);
    return found == vGoods.end() ? nullptr : &*found;
}

int KovRechargeManager::getTotalExpByLevel(int level) const {
    if (level < 1 || vVipExp.empty()) return 0;
    // A level begins where the one before it ends, hence level - 1. With three levels and {10, 30,
    // 60, 100}, level 1 gives 10 and level 3 gives 60. Level 4 is past the highest: its index 4 is
    // cut to 3 and gives 100.
    const auto index = static_cast<size_t>(level <= nVipMaxLevel ? level - 1 : level);
    return vVipExp[std::min(index, vVipExp.size() - 1)];
}

int KovRechargeManager::getMaxEliteBuyCount() const { return lookUp(mapEliteBuyCount, nVipCurrentLevel, 0); }

// --- VIP ---

void KovRechargeManager::onVipUpdate(const CMD_VIP_STC_BASEINFO& message) {
    // This must be decided before nVipCurrentLevel is overwritten. From level 2, a message with
    // level 3 opens the popup if isupdate is 1; with another value the level is just stored.
    const bool hasRisen = message.isupdate() == 1 && message.viplevel() > nVipCurrentLevel;
    if (hasRisen) features().vipLevelUp(message.viplevel());
    nVipCurrentLevel = message.viplevel();
    nVipCurrentExp = message.curexp();
    nVipMaxExp = message.maxexp();
    notifications().post("MSG_Recharge_VipUpdated");
}

// --- purchases, which are made outside the game ---

void KovRechargeManager::onFirstUpdate(const CMD_RECHARGE_STC_SENDINFO& message) {
    for (const RechargeInfo& info : message.infos()) {
        // Goods that the table doesn't hold are skipped, and goods that the message doesn't name
        // keep their flag.
        if (KovRechargeGood* good = getGoodById(info.goodsid())) good->setbHasFirstReward(info.havefirstreward() > 0);
    }
    tellGoods();
}

// What it brought comes by itself.
void KovRechargeManager::onRechargeResult(const CMD_RECHARGE_STC_RECHARGERESPONSE& message) {
    scenes().SetWaitNetLayer(false);
    const KovRechargeGood* good = getGoodById(message.goodsid());
    // A good that isn't in the table ends in the last branch, which needs nothing but the numbers
    // of the response.
    if (good && good->isUltimateCard())
        features().newsBox(text("Recharge_Format_15", message.vipexp()));
    else if (good && good->isMonthCard())
        features().newsBox(text("Recharge_Format_9", message.vipexp()));
    else
        features().newsBox(text("Recharge_Format_8", message.gold(), message.vipexp()));
}

// --- the cards ---

void KovRechargeManager::onUltimateUpdate(const CMD_RECHARGE_STC_SENDEXTREMEINFO& message) {
    bIsUltimateCardValid = message.bhavebuy();
    tellGoods();
}

void KovRechargeManager::onMonthCardUpdate(const CMD_RECHARGE_STC_SENDMONTHINFO& message) {
    nMonthCardRemain = message.remaindays();
    bMonthCardFetched = message.todayhaveget();
    tellGoods();
}

void KovRechargeManager::fetchMonthCardReward() {
    request(this, CMD_RECHARGE_CTS_GETMONTHREWARD())
        .answer<CMD_RECHARGE_STC_GETMONTHREWARDRESPONSE>([this](const auto&) { onMonthCardResult(); })
        .send();
}

void KovRechargeManager::onMonthCardResult() {
    // The day is used up at the fetch: with 5 days left, 4 remain. The subtraction is done in 64
    // bits so that it can't overflow.
    nMonthCardRemain = bounded(nMonthCardRemain - 1LL);
    bMonthCardFetched = true;
    tellGoods();
}

void KovRechargeManager::onDailyUpdate() {
    if (nMonthCardRemain <= 0) return;
    // The flag is cleared for the new day, and its old value decides. Fetched yesterday, 5 days
    // had already become 4 and stay 4; not fetched, they go from 5 to 4 now. Counting in both
    // cases would cost the player two days.
    if (!std::exchange(bMonthCardFetched, false)) --nMonthCardRemain;
    tellGoods();
}
