/*
 * Turns table rows into kinds of mine, keeps the time of a mine that is being dug, and checks a
 * slot's limits against the player's level and VIP level.
 */
#include "Classes/pvp/mining/KovMine.h"

#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/Table.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/KovRechargeManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "common.pb.h"
#include "engine/base/Clock.h"

using namespace engine;

// The table gives TotalTime in minutes: 90 becomes 5400 seconds, multiplied in 64 bits before it
// is bounded.
KovMineTemplate::KovMineTemplate(const TableRow& row)
    : nId(row.i("ID")),
      nType(row.i("Type")),
      nQuality(row.i("Quality")),
      nTotalTime(bounded(row.i("TotalTime") * 60LL)),
      sName(row.s("Name")),
      sExtra(row.s("ExtraReward")),
      yield{row.i("RewardType") == RuvEntity::Item, row.i("YieldBonus")} {
    reward.setnType(row.i("RewardType"));
    if (yield.isItem) reward.setpProp(KovPropManager::sharedInstance()->getPropTemplateById(row.i("RewardPropId")));
}

Color KovMineTemplate::getnColor() const {
    constexpr Color kColors[] = {{169, 223, 234}, {125, 219, 125}, {42, 131, 252}, {172, 116, 255}};
    // A quality outside 1 to 3 takes the first colour.
    return kColors[nQuality >= 1 && nQuality <= 3 ? nQuality : 0];
}

KovMine::~KovMine() {
    if (pCountDown) pCountDown->destroy();
}

// Storing the end instead of the rest lets the rest shrink without a timer. Set to 60, it reads 40
// after 20 seconds, and 0 once the end has passed.
void KovMine::setnRestTime(int seconds) { endsAt_ = wallClock().seconds() + seconds; }

int KovMine::getnRestTime() const { return std::max(bounded(endsAt_ - wallClock().seconds()), 0); }

void KovMine::startCountDown(int nextGain, std::function<void()> due) {
    // A new gain replaces the one awaited, and a gain below 1 just ends the wait.
    if (pCountDown) pCountDown->stop();
    if (nextGain < 1) return;
    if (!pCountDown) pCountDown = KovCountDown::create();
    pCountDown->start(nextGain, nextGain, this, [due = std::move(due)](int) { due(); });
}

bool KovMineSlot::isLevelValid() const {
    return KovProtagonistManager::sharedInstance()->GetCommander()->getnLevel() >= nLevelLimit;
}

bool KovMineSlot::isVipValid() const {
    return KovRechargeManager::sharedInstance()->getnVipCurrentLevel() >= nVipLimit;
}
