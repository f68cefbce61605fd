// The card draw. A lottery type sells a good, and its cards come with it: each from a row of its box in
// CardLottery_Pool, chosen by weight. The items of a hot row take turns, and only those whose turn it is can be drawn.
#include "server/economy/Draws.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "server/State.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Banners.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/player/Guides.h"
#include "server/player/Lessons.h"
#include "server/player/Units.h"

using namespace engine;
using namespace RuvEntity;

namespace server {

constexpr int kDailyDraw = 0, kVipDraw = 4;  // lottery types
enum Hot { never, ofTheWeek, ofTheDay };

static const Table& lotteries() { return table("CardLottery_LotteryConfig"); }
static const Table& pool() { return table("CardLottery_Pool"); }

// --- free draws ---

// The daily type has some each day, with a wait between them; another has one after each wait.
static LotteryInfo infoOf(const Player& player, const TableRow& lottery) {
    const int type = lottery.i("LotteryType");
    const auto found = player.freeDraws.find(type);
    const FreeDraws draws = found == player.freeDraws.end() ? FreeDraws() : found->second;
    // A time that has passed gives 0. The upper bound keeps the wait within FreeWait even if the
    // clock was set back or the table now has a shorter one.
    const int64_t wait = std::clamp<int64_t>(draws.nextAt - wallClock().seconds(), 0, lottery.i("FreeWait"));
    // For the daily type this is what remains of the day's number, even while a wait runs: 5 free
    // and 2 used give 3. For the others it is 1 or 0, and 1 only once the wait is over.
    const int left = type == kDailyDraw ? lottery.i("FreeCount") - draws.used : lottery.i("FreeCount") > 0 && wait == 0;

    LotteryInfo info;
    info.set_type(static_cast<uint32_t>(type));
    info.set_remiantime(static_cast<uint32_t>(wait));
    info.set_remaincount(static_cast<uint32_t>(std::max(left, 0)));
    return info;
}

CMD_CARDLOTTERY_STC_LOTTERYINFO freeDraws(const Player& player) {
    CMD_CARDLOTTERY_STC_LOTTERYINFO message;
    for (const TableRow& lottery : lotteries()) *message.add_info() = infoOf(player, lottery);
    return message;
}

// Without its entry the daily type has neither used draws nor a wait. The other types keep theirs,
// as their waits run on across days.
void renewFreeDraws(Player& player) { player.freeDraws.erase(kDailyDraw); }

// --- what is in the boxes ---

static int soldierOn(int card) {  // 0: it is none of a soldier
    const TableRow item = table("Prop_ItemPrototype").find("Id", card);
    return isSoldierCard(item) ? item.i("ActionId") : 0;
}

static std::vector<int> itemsOf(const TableRow& row, int day) {
    constexpr size_t kHotADay = 3;
    constexpr int kDaysSinceMonday = 3;  // of the first day of 1970
    const std::vector<int> all = row.numbers("Items");
    if (row.i("Hot") == never || all.empty()) return all;
    // The turn changes on Mondays: day 3, a Sunday, gives 6 / 7 = 0, and day 4 gives 7 / 7 = 1.
    // After the last item the first one follows.
    if (row.i("Hot") == ofTheWeek) return {all[static_cast<size_t>((day + kDaysSinceMonday) / 7) % all.size()]};
    std::vector<int> hot;
    // Each day moves on by three and wraps around: of 5 items, day 0 has those at 0, 1 and 2, and
    // day 1 those at 3, 4 and 0. A row with fewer than three shows each of its items once.
    for (size_t i = 0; i < std::min(kHotADay, all.size()); ++i)
        hot.push_back(all[(static_cast<size_t>(day) * kHotADay + i) % all.size()]);
    return hot;
}

static CMD_CARDLOTTERY_STC_HOTRESPONSE hotItems(Session&, Player& player, const CMD_CARDLOTTERY_CTS_HOTREQUEST&) {
    CMD_CARDLOTTERY_STC_HOTRESPONSE reply;
    for (const TableRow& row : pool()) {
        if (row.i("Hot") == never) continue;
        // The same function and the same day decide what can be drawn, so this list agrees with
        // the boxes.
        for (const int item : itemsOf(row, player.day)) {
            HotInfo& info = *reply.add_hotinfos();
            info.set_type(row.i("Hot"));
            info.set_itemid(item);
        }
    }
    return reply;
}

static bool isOfNewSoldier(const Player& player, int card) {
    const int soldier = soldierOn(card);
    return soldier != 0 && !ownsKind(player, soldier);
}

bool holdsNewSoldier(const Player& player, Lottery type) {
    for (const TableRow& row : pool()) {
        const std::vector<int> items = itemsOf(row, player.day);
        const auto isNew = [&player](int card) { return isOfNewSoldier(player, card); };
        // Two neighbouring types share a box, since the division drops the remainder: types 2 and
        // 3 both draw from box 1.
        if (row.i("Box") == type / 2 && std::any_of(items.begin(), items.end(), isNew)) return true;
    }
    return false;
}

// The tutorial leads past the card of a new soldier in one of its draws, and counts on it in the other.
static std::vector<int> itemsFor(const Player& player, int type, const TableRow& row) {
    std::vector<int> items = itemsOf(row, player.day);
    const bool wantsNone = type == kYellowDraw && isFollowing(player, kYellowLesson);
    const bool wantsNew = type == kBlueDraw && isFollowing(player, kBlueLesson);
    // While the yellow lesson runs, soldier cards go out whether or not he owns the soldier. While
    // the blue one runs, cards that aren't for soldiers go out as well, because they can't be of a
    // new one.
    const auto isWrong = [&](int card) {
        return (wantsNone && soldierOn(card) != 0) || (wantsNew && !isOfNewSoldier(player, card));
    };
    items.erase(std::remove_if(items.begin(), items.end(), isWrong), items.end());
    return items;
}

// Adds none when the box has nothing of that kind.
static void addCard(const Player& player, Goods& cards, int type, bool isSure) {
    // A row weighs nothing if it is of another box, isn't marked Sure when that is asked for, or
    // has no items left after the lesson's filter. A row with a positive weight therefore has an
    // item to pick.
    const auto weightOf = [&](const TableRow& row) {
        const bool fits =
            row.i("Box") == type / 2 && (!isSure || row.b("Sure")) && !itemsFor(player, type, row).empty();
        return fits ? std::max(row.i("Weight"), 0) : 0;
    };
    int total = 0;
    for (const TableRow& row : pool()) total += weightOf(row);
    // This also keeps the remainder below from dividing by zero.
    if (total == 0) return;
    int lot = static_cast<int>(randomNumber() % static_cast<uint32_t>(total));
    for (const TableRow& row : pool()) {
        // Weights are taken off the lot until it falls below 0. With weights 10, 0 and 30, a lot
        // of 25 goes to 15, stays at 15 and then drops to -15, so the third row is drawn. A row
        // without weight can't be hit.
        if ((lot -= weightOf(row)) >= 0) continue;
        const std::vector<int> items = itemsFor(player, type, row);
        return cards.push_back({Item, row.i("Count"), items[randomNumber() % items.size()]});
    }
}

// --- drawing ---

static void announceSoldiers(PracticeServer& server, const Player& player, const Goods& cards) {
    constexpr int kDrawnBanner = 1;
    for (const Good& card : cards) {
        if (const int soldier = soldierOn(card.item))
            announce(server, kDrawnBanner, {player.name, table("Solr_Soldier").find("Id", soldier).s("Name")});
    }
}

static ErrorCode buy(Session& session, Player& player, const TableRow& lottery, Goods& cards) {
    const int type = lottery.i("LotteryType"), count = lottery.i("Cards");
    if (!lottery || player.level < setting("LotteryOpenLevel")) return CardLottery_Fail;
    if (type == kVipDraw && vip(player).viplevel() < setting("VipLotteryOpenLevel")) return CardLottery_Fail;
    // The cards are drawn before anything is paid, the sure ones first. With 10 cards and 1 sure,
    // the first comes from the rows marked Sure and the other 9 from the whole box.
    for (int i = 0; i < count; ++i) addCard(player, cards, type, i < lottery.i("SureCards"));
    // addCard() adds nothing when no row fits, so a short hand means that the box can't serve this
    // draw. It is refused while the player still has his money and his free draw.
    if (static_cast<int>(cards.size()) < count) return CardLottery_Fail;

    const LotteryInfo free = infoOf(player, lottery);
    // Both are needed: the daily type can have draws left while its wait still runs.
    if (free.remaincount() > 0 && free.remiantime() == 0) {
        FreeDraws& draws = player.freeDraws[type];
        if (type == kDailyDraw) ++draws.used;
        draws.nextAt = wallClock().seconds() + lottery.i("FreeWait");
    } else {
        // Whatever isn't priced in coins costs gold.
        const RewardType currency = lottery.i("GoodCurrencyType") == Coin ? Coin : Gold;
        if (const ErrorCode shortage = pay(session, player, {{currency, lottery.i("GoodPrice")}})) return shortage;
    }

    // The good that is sold goes into this copy alone, so the reply and the banners speak of the
    // cards only.
    Goods gain = cards;
    gain.push_back({Item, lottery.i("GoodCount"), lottery.i("GoodId")});
    give(session, player, gain);
    countDeed(session, player, Deed::draw, count, type / 2);
    announceSoldiers(session.server, player, cards);
    return Success;
}

static CMD_CARDLOTTERY_STC_DRAWRESPONSE draw(Session& session, Player& player,
                                             const CMD_CARDLOTTERY_CTS_DRAW& request) {
    const TableRow lottery = lotteries().find("LotteryType", std::to_string(request.type()));
    CMD_CARDLOTTERY_STC_DRAWRESPONSE reply;
    Goods cards;
    reply.set_result(buy(session, player, lottery, cards));
    // A refused draw may have left some cards in the list, and they were not given, so they must
    // not be told. The info below is read after the purchase and shows the new wait.
    if (reply.result() == Success) addTo(*reply.mutable_rewards(), cards);
    *reply.mutable_info() = infoOf(player, lottery);
    return reply;
}

void addDraws(Handlers& handlers) {
    handlers.add(draw);
    handlers.add(hotItems);
}

}  // namespace server
