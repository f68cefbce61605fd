#include "server/pvp/Monsters.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "randommonster.pb.h"
#include "server/battle/Formation.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/player/Units.h"

using namespace RuvEntity;

namespace server {

constexpr int kHighestLevel = 99;    // of a monster
constexpr size_t kKindsAtATime = 5;  // the latest that a level knows; earlier gangs are too small for his army
constexpr int kChestsForGold = 2;

// Empty while none stands there; also when the table has lost its row, and then the next one takes its place.
static TableRow visitorOf(const Player& player) {
    return table("RandomMonster_Config").find("Id", player.monsters.monster);
}

static bool hasHadEnough(const Player& player) { return player.monsters.today >= setting("RandomMonsterDayMaxWaves"); }

static int fightOf(const std::vector<int>& gang, int level, int quality) {
    int fight = 0;
    for (const int id : gang) {
        Soldier member = recruit(id, {});
        member.level = level;
        member.quality = std::max(member.quality, quality);
        fight += infoOf(member).fight();
    }
    return fight;
}

// A column in percent of its gang's fight, as a round sum.
static int dollarsIn(const char* column, const Visits& visit, const TableRow& monster) {
    return fightOf(monster.numbers("Gang", ','), visit.level, visit.quality) * monster.i(column) / 1000 * 10;
}

static Good priceOf(const Visits& visit, const TableRow& monster) {
    const int gold = monster.i("BribeGold");
    return gold > 0 ? Good{Gold, gold} : Good{Coin, dollarsIn("BribeCoin", visit, monster)};
}

// --- coming ---

// That of the player's soldiers on average, as far as this kind can have it.
static int qualityFor(const Player& player, const TableRow& monster) {
    int sum = 0;
    for (const std::string& guid : player.formation.soldiers) {
        if (const Soldier* const soldier = findSoldier(player, guid)) sum += soldier->quality;
    }
    const int average = sum / std::max(1, static_cast<int>(player.formation.soldiers.size()));
    const TableRow kind = table("Solr_Soldier").find("Id", monster.i("MonsterID"));
    return std::max(kind.i("Quality"), std::min(average, kind.i("MaxQuality")));
}

// The highest at which its gang is no stronger than the row allows; 0 when it is too strong even at the first.
static int levelFor(int playersFight, const TableRow& monster, int quality) {
    const std::vector<int> gang = monster.numbers("Gang", ',');
    const int most = playersFight * monster.i("Strength") / 100;
    int low = 0, high = kHighestLevel;
    while (low < high) {
        const int level = (low + high + 1) / 2;
        if (fightOf(gang, level, quality) <= most)
            low = level;
        else
            high = level - 1;
    }
    return low;
}

// The rows rise in strength: one that is too much for the player leaves the city to the one before.
static void choose(Player& player) {
    std::vector<TableRow> known;
    for (const TableRow& monster : table("RandomMonster_Config")) {
        if (player.level >= monster.i("MinLevel")) known.push_back(monster);
    }
    if (known.empty()) return;
    const int fight = fightOf(player, {player.formation.form, player.formation.soldiers, {}});
    Visits& visit = player.monsters;
    visit.level = 0;
    for (size_t n = known.size() - engine::randomNumber() % std::min(known.size(), kKindsAtATime);
         n-- > 0 && visit.level == 0;) {
        visit.monster = known[n].i("Id");
        visit.quality = qualityFor(player, known[n]);
        visit.level = levelFor(fight, known[n], visit.quality);
    }
    visit.level = std::max(visit.level, 1);
}

void mayBringMonster(Session& session, Player& player) {
    Visits& visit = player.monsters;
    const int64_t now = engine::wallClock().seconds();
    if (player.guid.empty() || player.level < setting("RandomMonsterOpenLevel")) return;
    if (visitorOf(player) || hasHadEnough(player)) return;
    if (visit.nextAt == 0) visit.nextAt = now + setting("RandomMonsterPause");
    if (now < visit.nextAt) return;
    choose(player);
    if (visitorOf(player)) sendMonster(session, player);
}

void sendMonster(Session& session, const Player& player) {
    const Visits& visit = player.monsters;
    const TableRow monster = visitorOf(player);
    CMD_RANDOMMONSTER_STC_SENDMONSTER offer;
    offer.set_bcompleted(!monster);
    offer.set_monsterid(monster.i("MonsterID"));
    offer.set_bossid(monster.i("MonsterID"));
    for (const int line : monster.numbers("Talk")) offer.add_talkcontent(line);
    offer.set_todayprogress(visit.today);
    offer.set_totalprogress(visit.counted);
    offer.set_coin(dollarsIn("Coin", visit, monster));
    offer.set_quality(visit.quality);
    const Good price = priceOf(visit, monster);
    if (price.type == Gold) offer.set_bribegold(static_cast<int>(price.amount));
    if (price.type == Coin) offer.set_bribecoin(static_cast<int>(price.amount));
    session.push(offer);
}

// --- going ---

static bool fillsTheCount(const Visits& visit) { return visit.counted + 1 >= setting("RandomMonsterRewardTotalWaves"); }

// What its chests hold by their quality, and the collection's reward if this is the last monster for it.
static std::map<int, int> itemsOf(const Visits& visit, int chests) {
    std::vector<int> choice;
    int pieces = 0;
    for (const TableRow& chest : table("RandomMonster_Chest")) {
        if (chest.i("Quality") <= visit.quality) choice = chest.numbers("Items"), pieces = chest.i("Pieces");
    }
    std::map<int, int> items;
    for (int n = 0; n < chests * pieces && !choice.empty(); ++n)
        ++items[choice[engine::randomNumber() % choice.size()]];
    if (fillsTheCount(visit)) ++items[setting("RandomMonsterTotalWavesRewardItemID")];
    return items;
}

static void driveOut(Session& session, Player& player) {
    Visits& visit = player.monsters;
    visit.monster = 0;
    visit.counted = fillsTheCount(visit) ? 0 : visit.counted + 1;
    ++visit.today;
    visit.nextAt = engine::wallClock().seconds() + setting("RandomMonsterPause");
    sendMonster(session, player);
}

static ErrorCode whyNone(const Player& player) {
    return hasHadEnough(player) ? Randommonster_DayMax : Randommonster_Completed;
}

static void challenge(Session& session, Player& player, const CMD_RANDOMMONSTER_CTS_CHALLENGE&) {
    const Visits& visit = player.monsters;
    const TableRow monster = visitorOf(player);
    if (!monster) return session.reply(whyNone(player));
    const Spoils spoils{dollarsIn("Coin", visit, monster), itemsOf(visit, 1)};
    openPveBattle(
        session, player, BST_Random,
        {visit.monster, {monster.numbers("Gang", ',')}, visit.level, visit.quality, monster.i("MonsterID"), spoils});
}

void settleMonster(Session& session, Player& player, const Outcome& outcome) {
    if (outcome.isWon) driveOut(session, player);
}

// Dollars buy its chest; gold buys its dollars too, and a second chest.
static ErrorCode bribe(Session& session, Player& player, const CMD_RANDOMMONSTER_CTS_BRIBE& request) {
    const Visits& visit = player.monsters;
    const TableRow monster = visitorOf(player);
    if (!monster) return whyNone(player);
    if (request.monsterid() != monster.i("MonsterID")) return Randommonster_Completed;
    const Good price = priceOf(visit, monster);
    if (const ErrorCode shortage = pay(session, player, {price})) return shortage;

    if (player.battle.source == BST_Random) player.battle = {};  // or its report would drive the monster out again
    Goods gift;
    if (price.type == Gold) gift.push_back({Coin, dollarsIn("Coin", visit, monster)});
    for (const auto& [item, count] : itemsOf(visit, price.type == Gold ? kChestsForGold : 1))
        gift.push_back({Item, count, item});
    give(session, player, gift);
    CMD_RANDOMMONSTER_STC_BRIBEREWARD reward;
    addTo(*reward.mutable_rewards(), gift);
    session.push(reward);
    driveOut(session, player);
    return Success;
}

void addMonsters(Handlers& handlers) {
    handlers.add(challenge);
    handlers.add(bribe);
}

}  // namespace server
