/*
 * Holds the state of the card draw between the server and the screens: table rows with their free
 * draws, hot items, rewards and the open box. Answers are first written into the fields and then
 * announced by a message, because the screens read the fields when it arrives. A ticking clock
 * counts the waiting times down locally, so a draw can turn free without word from the server.
 */
#include "Classes/economy/draw/KovTakeCardManager.h"

#include <algorithm>
#include <utility>

#include "Classes/Network/Request.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/player/items/KovPropManager.h"
#include "Item.pb.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"
#include "engine/base/Random.h"

using namespace engine;
using namespace RuvEntity;

constexpr int kClockSeconds = 30 * 24 * 3600;
constexpr int kHotOfTheWeek = 1;

KovLotteryData::KovLotteryData(const TableRow& row)
    : nGoodCurrencyType(row.i("GoodCurrencyType")),
      nGoodId(row.i("GoodId")),
      nGoodPrice(row.i("GoodPrice")),
      nFreeCount(row.i("FreeCount")),
      sDesc(row.s("Desc")) {}

std::string KovLotteryData::getGoodName() const {
    const KovPropTemplate* const good = KovPropManager::sharedInstance()->getPropTemplateById(nGoodId);
    return good ? good->getsName() : "";
}

static void askForBoxes() { notifications().post("MSG_TCard_OnBoxRefresh"); }

void KovTakeCardManager::init() {
    // Should two rows share a LotteryType, emplace keeps the first.
    for (const TableRow& row : Table("CardLottery_LotteryConfig")) mapLotteryData.emplace(row.i("LotteryType"), row);

    observe<CMD_CARDLOTTERY_STC_LOTTERYINFO>(this, [this](const auto& message) { onTakeCardInfo_Res(message); });
    observe(this, GLOB_STC_NEWDAY, [this] { onClearHotItem(); });
    // Nobody tells of a midnight that has passed while the line was down.
    observe(this, CRT_STC_SendInfoFinish, [this] { vHotDayItemList.clear(); });
    notifications().observe(this, "MSG_Public_Update_RedPoint", [this](Object*) { onCheckFreeStatus(); });

    pCountDown = KovCountDown::create();
    // Serves only as a ticker: the callback ignores the number it gets, and onRefreshTime measures
    // by the wall clock, so late ticks lose no time.
    pCountDown->start(kClockSeconds, 1, this, [this](int) { onRefreshTime(); });
}

const KovLotteryData* KovTakeCardManager::getLotteryConfigByType(int type) const {
    return lookUp(mapLotteryData, type);
}

void KovTakeCardManager::openBox(KovBoxType box) {
    // With blue open, a tap on yellow leaves nPreBox blue and nCurrentBox yellow. Both must be set
    // before the post, as the cabinet looks up nPreBox to know what to roll up.
    nPreBox = std::exchange(nCurrentBox, box);
    notifications().post("MSG_TCard_OnCheckClick");
}

// --- free draws ---

void KovTakeCardManager::onTakeCardInfo_Res(const CMD_CARDLOTTERY_STC_LOTTERYINFO& message) {
    for (const LotteryInfo& info : message.info()) setFreeDraws(info);
    onCheckFreeStatus();
}

void KovTakeCardManager::setFreeDraws(const LotteryInfo& info) {
    onRefreshTime();  // or a pause that is not yet counted would be taken off a time that is told after it
    const auto found = mapLotteryData.find(bounded(info.type()));
    if (found == mapLotteryData.end()) return;
    found->second.setnRemianTime(bounded(info.remiantime()));
    found->second.setnRemainCount(bounded(info.remaincount()));
}

void KovTakeCardManager::onRefreshTime() {
    // countedUntil_ moves even if the clock was set back, so counting goes on from the new time
    // and no wait grows. A wait of 100 is 97 after 3 seconds and 0, not -100, after a pause of
    // 200.
    const int64_t now = wallClock().seconds(), passed = now - std::exchange(countedUntil_, now);
    if (passed <= 0) return;
    bool hasEnded = false;
    for (auto& [type, row] : mapLotteryData) {
        if (row.getnRemianTime() == 0) continue;
        row.setnRemianTime(bounded(std::max<int64_t>(row.getnRemianTime() - passed, 0)));
        if (row.getnRemianTime() > 0) continue;
        // The blue box earns one free draw by waiting, and isFree needs a count as well as an
        // ended wait. The other types keep the count they have.
        if (type == oneDrawOf(KovBoxType::blue)) row.setnRemainCount(1);
        hasEnded = true;
    }
    if (hasEnded) onCheckFreeStatus();
}

void KovTakeCardManager::onCheckFreeStatus() {
    bFreeStatus = std::any_of(mapLotteryData.begin(), mapLotteryData.end(),
                              [](const auto& entry) { return entry.second.isFree(); });
    notifications().post("MSG_TCard_OnRedPoint");
}

void KovTakeCardManager::onClearHotItem() {
    vHotDayItemList.clear();
    // The yellow box gets its daily FreeCount back, with no wait. Blue is left to its own clock.
    if (const auto daily = mapLotteryData.find(oneDrawOf(KovBoxType::yellow)); daily != mapLotteryData.end()) {
        daily->second.setnRemainCount(daily->second.getnFreeCount());
        daily->second.setnRemianTime(0);
    }
    onCheckFreeStatus();
}

// --- drawing ---

void KovTakeCardManager::onTakeCard_Req(int type, bool buyAgain) {
    CMD_CARDLOTTERY_CTS_DRAW message;
    message.set_type(static_cast<uint32_t>(type));
    const auto refused = [buyAgain](int, const auto&) {
        if (buyAgain) askForBoxes();  // the result has closed on an empty cabinet
        return false;
    };
    // The result layer derives its box and title from this, so it is set before an answer can
    // come.
    nBuyType = type;
    request(this, message)
        .answer<CMD_CARDLOTTERY_STC_DRAWRESPONSE>([this](const auto& reply) { onTakeCard_Res(reply); }, refused)
        .send();
}

void KovTakeCardManager::onTakeCard_Res(const CMD_CARDLOTTERY_STC_DRAWRESPONSE& message) {
    vRewardList = readRewards(message.rewards());
    changeRewardPosition();
    setFreeDraws(message.info());
    // Posted only after the list is read and shuffled, since the result layer copies it while
    // being created.
    notifications().post("MSG_TCard_OnGetReward");
    onCheckFreeStatus();
}

// The certain prize shouldn't always lie in the same place.
void KovTakeCardManager::changeRewardPosition() {
    // With no rewards the body doesn't run, so nothing is divided by a size of 0.
    for (KovReward& reward : vRewardList) std::swap(reward, vRewardList[randomNumber() % vRewardList.size()]);
}

// --- hot items ---

void KovTakeCardManager::onTakeCardHotItem_Req() {
    // The day's list doubles as the mark that an answer is in, so clearing it is what makes the
    // next call ask the server.
    if (!vHotDayItemList.empty()) return askForBoxes();
    request(this, CMD_CARDLOTTERY_CTS_HOTREQUEST())
        .answer<CMD_CARDLOTTERY_STC_HOTRESPONSE>([this](const auto& reply) { onTakeCardHotItem_Res(reply); })
        .send();
}

void KovTakeCardManager::onTakeCardHotItem_Res(const CMD_CARDLOTTERY_STC_HOTRESPONSE& message) {
    for (const HotInfo& info : message.hotinfos()) {
        if (info.type() == kHotOfTheWeek)
            nHotWeekItem = info.itemid();
        else
            vHotDayItemList.push_back(info.itemid());
    }
    askForBoxes();
}
