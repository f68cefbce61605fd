/*
 * Keeps the server's last offer of a monster and tells the rest of the game when it changes. Once
 * init has run, two server messages drive it: an offer is copied into the fields and announced,
 * or, if marked completed, ends the visit; a bribe's reward is stored and then ends the visit too.
 * Ending it only sets bCompleted, so the values stay readable while visitor() gives null.
 */
#include "Classes/pvp/monster/KovRandomMosterManager.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/data/Table.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "randommonster.pb.h"

using namespace engine;
using namespace RuvEntity;

void KovRandomMosterManager::init() {
    loadTalkContain();
    observe<CMD_RANDOMMONSTER_STC_SENDMONSTER>(this, [this](const auto& offer) { onRandomMoster_Res(offer); });
    observe<CMD_RANDOMMONSTER_STC_BRIBEREWARD>(this, [this](const auto& gift) { onBribeSucceed_Res(gift); });
}

void KovRandomMosterManager::loadTalkContain() {
    for (const TableRow& row : Table("RandomTalkContain")) lines_[row.i("ID")] = row.s("TalkContain");
}

std::string KovRandomMosterManager::getTalkInfoById(int id) const { return lookUp(lines_, id, ""); }

const SolrBaseSoldier* KovRandomMosterManager::visitor() const {
    if (bCompleted || MainSceneMosterId == 0) return nullptr;
    const SolrBaseSoldier* const kind = KovProtagonistManager::sharedInstance()->GetSoldierById(MainSceneMosterId);
    // An id without a template counts as no visitor, so callers need only the null check.
    if (!kind) logWarning("the monster %d is in no table", MainSceneMosterId);
    return kind;
}

void KovRandomMosterManager::onRandomMoster_Res(const CMD_RANDOMMONSTER_STC_SENDMONSTER& offer) {
    // Leaves before anything is copied, so a closing message does not overwrite the last offer's
    // values.
    if (offer.bcompleted()) return withdraw();
    bCompleted = false;
    MainSceneMosterId = offer.monsterid();
    BossId = offer.bossid();
    // The sum is made in 64 bits so that adding 1 cannot overflow before bounded() takes it. A
    // reported 0 is kept as 1.
    TodayProgress = bounded(int64_t{offer.todayprogress()} + 1);
    TotalProgress = offer.totalprogress();
    Coin = offer.coin();
    Quality = offer.quality();
    TalkContainList.assign(offer.talkcontent().begin(), offer.talkcontent().end());
    if (offer.bribecoin() != 0) BribeCost = offer.bribecoin(), BribeCostType = kInDollars;
    // Written second, so the price in gold wins if an offer carries both.
    if (offer.bribegold() != 0) BribeCost = offer.bribegold(), BribeCostType = kInGold;
    // Posted last, because listeners read the new values back from this object.
    notifications().post("MSG_MainViewMosterShow");
}

void KovRandomMosterManager::withdraw() {
    bCompleted = true;
    notifications().post("MSG_MainViewMosterRemove");
}

void KovRandomMosterManager::onBribe_Req() {
    CMD_RANDOMMONSTER_CTS_BRIBE message;
    message.set_monsterid(MainSceneMosterId);
    // This answer only ends the request; the gifts come in the separate message that init
    // observes.
    request(this, message).answer<CMD_RANDOMMONSTER_STC_BRIBE>().send();
}

void KovRandomMosterManager::onBribeSucceed_Res(const CMD_RANDOMMONSTER_STC_BRIBEREWARD& gift) {
    RewardList.clear();
    for (const KovReward& reward : readRewards(gift.rewards())) {
        // An item without a template is logged and dropped, while rewards of other types are kept
        // as they are.
        if (reward.getnType() == Item && !reward.getpProp())
            logWarning("an item that a monster has left is in no table");
        else
            RewardList.push_back(reward);
    }
    // Must come before withdraw(): the popup decides on the removal message whether to close, by a
    // flag that this one sets.
    notifications().post("MSG_RandomMoster_BirbeSucceed");
    withdraw();
}
