/*
 * Keeps the day's exchange counts and the tables of costs and yields, and sends the orders for
 * exchanges. The tables are filled in init and only read afterwards. The counts come from the
 * server's pushes and answers, except that a new day sets those made back to 0. Listeners read the
 * new values through the getters, so the values are stored before a notification is posted.
 */
#include "Classes/economy/factory/KovDollarFactoryManager.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/data/Table.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovRechargeManager.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "resources.pb.h"

using namespace engine;
using namespace RuvEntity;

void KovDollarFactoryManager::init() {
    initGoldLevelTemplate(Table("GoldHandLevel_Config"));
    initGoldCountTemplate(Table("GoldHandTime_Config"));
    observe<CMD_GOLDHAND_STC_GOLDHANDINFO>(this, [this](const auto& push) { onDollarFactoryInfo_Res(push.info()); });
    observe(this, GLOB_STC_NEWDAY, [this] { onNewDay(); });
}

// --- the tables ---

KovGoldLevelTemplate::KovGoldLevelTemplate(const TableRow& row) : nBaseCoin(row.i("BasePaperMoney")) {}

KovGoldCountTemplate::KovGoldCountTemplate(const TableRow& row)
    : nGoldRequire(row.i("GoldRequirement")), fIncreaseRate(row.f("IncreaseRate")) {}

void KovDollarFactoryManager::initGoldLevelTemplate(const Table& table) {
    // emplace keeps the first row of a key; a later row with the same level changes nothing.
    for (const TableRow& row : table) mapLevelTemplates.emplace(row.i("Level"), row);
}

void KovDollarFactoryManager::initGoldCountTemplate(const Table& table) {
    for (const TableRow& row : table) mapCountTemplates.emplace(row.i("GoldHandTime"), row);
}

int KovDollarFactoryManager::getDollarValue(int level) const {
    const KovGoldLevelTemplate* const row = lookUp(mapLevelTemplates, level);
    return row ? row->getnBaseCoin() : 0;
}

int KovDollarFactoryManager::getGoldCost(int count) const {
    const KovGoldCountTemplate* const row = lookUp(mapCountTemplates, count);
    return row ? row->getnGoldRequire() : 0;
}

float KovDollarFactoryManager::getDollarIncreaseRate(int count) const {
    const KovGoldCountTemplate* const row = lookUp(mapCountTemplates, count);
    return row ? row->getfIncreaseRate() : 0;
}

int KovDollarFactoryManager::priceOf(DollarFactoryType type) const {
    int64_t gold = 0;
    // Sums the costs of the exchanges that come next: with 3 made, ten means the counts 4 to 13.
    // The sum of count and i is reckoned in 64 bits, so it cannot overflow before it is narrowed.
    // Counts beyond the table add 0.
    for (int64_t i = 1; i <= exchangesOf(type); ++i) gold += getGoldCost(bounded(nCostCount + i));
    return bounded(gold);
}

int KovDollarFactoryManager::dollarsOf(DollarFactoryType type, int level) const {
    int dollars = 0;
    for (int64_t i = 1; i <= exchangesOf(type); ++i) {
        const float more = static_cast<float>(getDollarValue(level)) * getDollarIncreaseRate(bounded(nCostCount + i));
        // The fraction is cut off after each exchange, not once at the end. With a base of 101 and
        // a rate of 1.5 twice, 151.5 becomes 151 and 302.5 becomes 302, where a single cut would
        // give 303.
        dollars = bounded(static_cast<int64_t>(static_cast<float>(dollars) + more));
    }
    return dollars;
}

// --- what the server tells ---

void KovDollarFactoryManager::takeCounts(const GoldHandInfo& info) {
    nCostCount = bounded(int64_t{info.count()});
    nTotalCount = bounded(int64_t{info.tottime()});
}

void KovDollarFactoryManager::onDollarFactoryInfo_Res(const GoldHandInfo& info) {
    takeCounts(info);
    notifications().post("MSG_DollarFactory_CountChange");
    logInfo("dollar factory: %d of %d exchanges made", nCostCount, nTotalCount);
}

void KovDollarFactoryManager::onNewDay() {
    // The allowed total stays as it was until the server sends another.
    nCostCount = 0;
    notifications().post("MSG_DollarFactory_CountChange");
}

// --- exchanges ---

void KovDollarFactoryManager::onDollarFactory_Req(DollarFactoryType type) {
    CMD_GOLDHAND_CTS_FETCHCOIN message;
    // The enum carries the protocol's own numbers, so a cast is enough; renumbering it would
    // change what is ordered.
    message.set_type(static_cast<FetchCoinType>(type));
    // Nothing is counted at sending; the counts change only with the answer. onRefusal returns
    // nothing, so the comma supplies the handler's true.
    request(this, message)
        .answer<CMD_GOLDHAND_STC_REQUESTCOINRESPONSE>([this](const auto& reply) { onDollarFactory_Res(reply); },
                                                      [](int result, const auto&) { return onRefusal(result), true; })
        .send();
}

void KovDollarFactoryManager::onDollarFactory_Res(const CMD_GOLDHAND_STC_REQUESTCOINRESPONSE& reply) {
    // List and counts must both be in place before the post: the playback subtracts the length of
    // the list from the count to find where it starts.
    vMultiplyList.assign(reply.multipiles().begin(), reply.multipiles().end());
    takeCounts(reply.info());
    notifications().post("MSG_DollarFactory_Success");
}

void KovDollarFactoryManager::onRefusal(int result) {
    if (result == GOLDHAND_TimeLimit) return onCountError();
    if (result == GOLDHAND_NotEnoughGold) return onGoldError();
    features().toast(std::to_string(result));
}

void KovDollarFactoryManager::onCountError() {
    const KovRechargeManager& vip = *KovRechargeManager::sharedInstance();
    // At the highest VIP level there is no higher one to offer, so a plain message has to do.
    if (vip.getnVipCurrentLevel() == vip.getnVipMaxLevel()) return features().toast(text("DF_Count_Error_1"));
    features().offerVip(text("DF_Count_Error"));
}

void KovDollarFactoryManager::onGoldError() { features().offerRecharge(text("DF_Gold_Error")); }
