/*
 * Answers requests for the ranking lists and for the formation of somebody in them, and closes the
 * ranked day. The lists are put together anew for a request: arena places come from the ladder,
 * guilds from liveliestGuilds, and a fight list merges the players with the made commanders, whose
 * totals are kept in players.madeTotals. closeRankedDay records in dayEnd where the players stood
 * and then has the rewards paid. rankAtDayEnd reads that record, both for those rewards and for
 * the change of rank that an entry shows.
 */
#include "server/pvp/Rankings.h"

#include <algorithm>
#include <utility>

#include "Classes/framework/data/Lookup.h"
#include "Classes/player/units/UnitTemplates.h"
#include "Classes/pvp/ranking/RankingLists.h"
#include "server/Time.h"
#include "server/battle/Formation.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/player/Units.h"
#include "server/pvp/Ladder.h"
#include "server/pvp/RankRewards.h"
#include "server/pvp/Rivals.h"
#include "server/social/Guilds.h"

using namespace RuvEntity;

namespace server {

namespace {

constexpr int kListed = 50;
constexpr RankingListType kFightLists[] = {Fight_All, Fight_Sky, Fight_Ground, Fight_TotalStar};

// The guid is tested too, so nobody() and a player who has no commander yet are kept out whatever
// the level setting says.
bool isOpen(RankingListType list, const Player& player) {
    return !player.guid.empty() && player.level >= setting(rankingList(list).openLevel);
}

// --- who stands where in a fight list ---

int totalOf(const Strength& strength, RankingListType list) {
    switch (list) {
        case Fight_Sky:
            return strength.sky;
        case Fight_Ground:
            return strength.ground;
        case Fight_TotalStar:
            return strength.stars;
        default:
            // Fight_All ends up here. It is the only total that includes the commander's own
            // strength.
            return strength.commander + strength.sky + strength.ground;
    }
}

// The first call fills all fight lists in one pass over the made strengths, and later calls read
// what it stored. The totals keep the order of madeStrengths, which everybodyIn needs for its
// numbers.
const std::vector<int>& madeTotals(Players& players, RankingListType list) {
    if (players.madeTotals.empty()) {
        for (const Strength& strength : madeStrengths(players)) {
            for (const RankingListType each : kFightLists) players.madeTotals[each].push_back(totalOf(strength, each));
        }
    }
    return players.madeTotals[list];
}

struct Contender {
    int total;
    Player* player;  // null for a made commander,
    int number;      // who is made only if he is listed
};

// Equals keep their order, so a player stands ahead of the made commanders who are as strong as he.
void sortBestFirst(std::vector<Contender>& all) {
    std::stable_sort(all.begin(), all.end(), [](const auto& a, const auto& b) { return a.total > b.total; });
}

// Players alone, best first. closeRankedDay takes a player's place in this order as the number of
// players ahead of him.
std::vector<Contender> playersIn(Players& players, RankingListType list) {
    std::vector<Contender> all;
    for (Player* player : players.commanders()) {
        if (isOpen(list, *player)) all.push_back({totalOf(strengthOf(*player), list), player, 0});
    }
    sortBestFirst(all);
    return all;
}

std::vector<Contender> everybodyIn(Players& players, RankingListType list) {
    std::vector<Contender> all = playersIn(players, list);
    int number = 0;
    // The number is the commander's place in madeTotals, counted from 1, and must be given before
    // sorting, since madeCommander is later asked by it. With a player at 500 and made totals of
    // 700, 500 and 300, the order becomes made 1, the player, made 2, made 3.
    for (const int total : madeTotals(players, list)) all.push_back({total, nullptr, ++number});
    sortBestFirst(all);
    return all;
}

// --- the lists ---

// The replies have no result. What can't be answered gets a whole one that names nobody.
const Player& nobody() {
    static const Player none = [] {
        Player player;
        player.level = 0;
        return player;
    }();
    return none;
}

template <class Entry>
void describe(Entry& entry, Players& players, const Player& player, RankingListType list, int rank) {
    const int before = rankAtDayEnd(players, player, list);
    entry.set_rank(static_cast<uint32_t>(rank));
    // Negative means a climb: from 8 to 5 gives -3. Without a rank at the last day's end the
    // change is 0, not a jump from nowhere.
    entry.set_changerank(before > 0 ? rank - before : 0);
    entry.set_icon(player.icon);
    entry.set_level(static_cast<uint32_t>(player.level));
    entry.set_name(player.name);
    entry.set_guid(player.guid);
}

ArenaCharacter arenaEntry(Players& players, const Player& player, int rank) {
    ArenaCharacter entry;
    describe(entry, players, player, Arena_RealTime, rank);
    // Rank 0 goes with nobody(), who has no defence to reckon.
    entry.set_totalfight(rank > 0 ? static_cast<uint32_t>(fightOf(player, defenceOf(player))) : 0);
    return entry;
}

FightCharacter fightEntry(Players& players, const Player& player, RankingListType list, int rank, int total) {
    FightCharacter entry;
    describe(entry, players, player, list, rank);
    entry.set_total(static_cast<uint32_t>(total));
    return entry;
}

CMD_RANKINGLIST_STC_SENDRANKARENA arenaList(Players& players, const Player& asker) {
    CMD_RANKINGLIST_STC_SENDRANKARENA reply;
    const bool mayAsk = isOpen(Arena_RealTime, asker);
    const int own = mayAsk ? rankOf(players.world, asker.guid) : 0;
    *reply.mutable_myarenarankinfo() = arenaEntry(players, own > 0 ? asker : nobody(), own);
    // mayAsk stands in the condition, so somebody below the opening level gets a reply with an
    // empty list. A rank without a holder is left out, and those behind it keep their own numbers.
    for (int rank = 1; mayAsk && rank <= kListed; ++rank) {
        if (const Player* holder = holderOf(players, rank)) *reply.add_ranklist() = arenaEntry(players, *holder, rank);
    }
    return reply;
}

CMD_RANKINGLIST_STC_SENDRANKFIGHT fightList(Players& players, const Player& asker, RankingListType list) {
    CMD_RANKINGLIST_STC_SENDRANKFIGHT reply;
    reply.set_type(list);
    *reply.mutable_myfightcharacter() = fightEntry(players, nobody(), list, 0, 0);
    if (!isOpen(list, asker)) return reply;
    int rank = 0;
    for (const auto& [total, player, number] : everybodyIn(players, list)) {
        ++rank;
        // Compares addresses, so the asker has to be the very object that players.commanders()
        // hands out, not a copy.
        if (player == &asker) *reply.mutable_myfightcharacter() = fightEntry(players, asker, list, rank, total);
        // Goes on instead of stopping, because the asker may stand behind the last listed rank and
        // still needs his own entry. Made commanders back there are never built.
        if (rank > kListed) continue;
        const Player& listed = player ? *player : madeCommander(players, number);
        *reply.add_ranklist() = fightEntry(players, listed, list, rank, total);
    }
    return reply;
}

// The name stays empty when no member is Leader or when findRival doesn't find him.
std::string leaderOf(Players& players, const Guild& guild) {
    for (const auto& [guid, position] : guild.members) {
        const Player* const member = position == Leader ? findRival(players, guid) : nullptr;
        if (member) return member->name;
    }
    return {};
}

CMD_RANKINGLIST_STC_SENDRANKLEAGUEVATALITY guildList(Players& players, const Player& asker) {
    CMD_RANKINGLIST_STC_SENDRANKLEAGUEVATALITY reply;
    if (!isOpen(League_Vitality, asker)) return reply;
    int rank = 0;
    for (const M_LeagueInfo& info : liveliestGuilds(players)) {
        // at() throws for an unknown guid, so liveliestGuilds may only name guilds that are in the
        // world.
        const Guild& guild = players.world.guilds.at(info.sguid());
        const bool isOwn = guild.members.count(asker.guid) > 0;
        // The rank is raised for each guild, also for those skipped. The asker's guild at rank 73
        // passes and fills myleague, but the test below keeps it out of the list.
        if (++rank > kListed && !isOwn) continue;
        Rank_LeagueInfo entry;
        entry.set_rank(rank);
        entry.set_leaguename(guild.name);
        entry.set_leadername(leaderOf(players, guild));
        entry.set_icon(guild.emblem);
        entry.set_memberscount(info.number());
        entry.set_logan(guild.slogan);
        entry.set_vatality(info.liveness_3());
        if (isOwn) *reply.mutable_myleague() = entry;
        if (rank <= kListed) *reply.add_leaguelist() = entry;
    }
    return reply;
}

void sendList(Session& session, Player& player, const CMD_RANKINGLIST_CTS_GETRANK& request) {
    Players& players = session.server.players;
    if (request.type() == Arena_RealTime)
        session.push(arenaList(players, player));
    else if (request.type() == League_Vitality)
        session.push(guildList(players, player));
    else
        session.push(fightList(players, player, request.type()));
}

// --- a look at somebody in them ---

bool isGround(const Soldier& soldier) {
    return table("Solr_Soldier").find("Id", soldier.id).i("Space") == UnitTemplate::kGround;
}

void addSoldier(SoldierList& list, const Soldier& soldier) {
    RanklistSoldier& entry = *list.add_soldiers();
    entry.set_templeteid(static_cast<uint32_t>(soldier.id));
    entry.set_quality(static_cast<uint32_t>(soldier.quality));
    entry.set_star(static_cast<uint32_t>(soldier.star));
    entry.set_level(static_cast<uint32_t>(soldier.level));
    entry.set_soldiertype(isGround(soldier));
}

// Null gives a whole reply as well, filled from nobody() and with 0 for the fight, the wins and
// the commander's id.
CMD_RANKINGLIST_STC_SENDARENAFORMATION defence(const World& world, const Player* found) {
    const Player& holder = found ? *found : nobody();
    const Formation& formation = found ? defenceOf(holder) : holder.formation;
    CMD_RANKINGLIST_STC_SENDARENAFORMATION reply;
    ArenaDefendFormation& shown = *reply.mutable_formation();
    shown.set_totalfight(found ? static_cast<uint32_t>(fightOf(holder, formation)) : 0);
    shown.set_wontimes(found ? static_cast<uint32_t>(winsOf(world, holder.guid)) : 0);
    shown.set_spaceargu(table("Cmad_Commander").find("Id", formId(holder, formation.form)).i("SpaceArgu"));

    RanklistCommander& commander = *shown.mutable_commander();
    commander.set_templeteid(found ? static_cast<uint32_t>(commanderId(holder.gender)) : 0);
    commander.set_level(static_cast<uint32_t>(holder.level));
    commander.set_type(static_cast<CommanderFormType>(formation.form));

    for (const int id : formation.skills) {
        RLSkill& skill = *shown.add_skillidlist();
        skill.set_skillid(static_cast<uint32_t>(id));
        skill.set_level(table("Cmad_CommanderSkillConfig").find("Id", id).i("Level"));
    }
    SoldierList& soldiers = *shown.mutable_soldierlist();
    for (const std::string& guid : formation.soldiers) {
        // A guid in the formation that no longer belongs to a soldier of the holder is passed
        // over.
        if (const Soldier* const soldier = findSoldier(holder, guid)) addSoldier(soldiers, *soldier);
    }
    return reply;
}

// Those of his formation who count for the list, and behind them the strongest reserves that the card has room for.
CMD_RANKINGLIST_STC_SENDFIGHTFORMATION card(const Player& owner, RankingListType list) {
    const std::vector<std::string>& fielded = owner.formation.soldiers;
    // The greater pair comes first, and true is greater than false: a fielded soldier with a fight
    // of 300 goes before a reserve with 900. Among the fielded, and among the reserves, the higher
    // fight leads.
    std::multimap<std::pair<bool, int>, const Soldier*, std::greater<>> inOrder;
    for (const Soldier& soldier : owner.soldiers) {
        // Only the ground and sky lists let soldiers through. For another list, such as Fight_All,
        // the card stays empty.
        if (list != (isGround(soldier) ? Fight_Ground : Fight_Sky)) continue;
        const bool isFielded = std::count(fielded.begin(), fielded.end(), soldier.guid) > 0;
        inOrder.emplace(std::pair(isFielded, infoOf(soldier).fight()), &soldier);
    }
    CMD_RANKINGLIST_STC_SENDFIGHTFORMATION reply;
    reply.set_type(list);
    SoldierList& shown = *reply.mutable_soldierlist();
    for (const auto& [weight, soldier] : inOrder) {
        if (shown.soldiers_size() < kSoldiersOnCard) addSoldier(shown, *soldier);
    }
    return reply;
}

void sendFormation(Session& session, Player& player, const CMD_RANKINGLIST_CTS_GETFORMATION& request) {
    Players& players = session.server.players;
    const RankingListType list = request.type();
    // A list that isn't open to the asker is treated like an unknown target: he still gets a
    // reply, about nobody.
    const Player* target = isOpen(list, player) ? findRival(players, request.target_guid()) : nullptr;
    if (list == Arena_RealTime) {
        // Somebody without a place on the ladder is shown as nobody, even though he exists and has
        // a formation.
        const bool isOnLadder = target && rankOf(players.world, target->guid) > 0;
        session.push(defence(players.world, isOnLadder ? target : nullptr));
    } else {
        session.push(card(target ? *target : nobody(), list));
    }
}

}  // namespace

// --- the day's end ---

void closeRankedDay(Players& players) {
    int& day = players.world.rankedDay;
    if (day == today() || day == today() + 1) return;  // a journey west brings the same midnight once more
    // Returns before the day is touched, so a later call can still close it once the clock is set.
    if (!isClockSet()) return;
    // The new day is stored at once and the old one kept in ended, so a further call on the same
    // day stops at the first test.
    const int ended = std::exchange(day, today());
    for (Player* const player : players.commanders()) correctTimes(*player);  // others wait for the absent ones too
    // With 0 there is no earlier day to pay for. A day that lies ahead of today means that the
    // date has gone back; then the new day is kept, but no ranks are recorded or paid.
    if (ended == 0 || ended > day) return;
    // Replaces the whole record, so it must run before the loop that fills in the totals. A player
    // to whom a fight list isn't open is left without an entry there, which rankAtDayEnd reads as
    // rank 0.
    for (Player* player : players.commanders()) player->dayEnd = {rankOf(players.world, player->guid), {}, {}};
    for (const RankingListType list : kFightLists) {
        int ahead = 0;
        for (const Contender& contender : playersIn(players, list)) {
            contender.player->dayEnd.totals[list] = contender.total;
            contender.player->dayEnd.playersAhead[list] = ahead++;
        }
    }
    // Comes last, since the letters go by the ranks just recorded. From day 10 to day 13 it pays
    // for three nights.
    payRanks(players, day - ended);
}

// Gives 0 for a player who had no rank. In a fight list the made commanders aren't part of the
// record but are counted here from madeTotals.
int rankAtDayEnd(Players& players, const Player& player, RankingListType list) {
    if (list == Arena_RealTime) return player.dayEnd.arenaRank;
    const int* const total = lookUp(player.dayEnd.totals, list);
    const int* const ahead = lookUp(player.dayEnd.playersAhead, list);
    if (!total || !ahead) return 0;
    const std::vector<int>& made = madeTotals(players, list);
    // Only the stronger ones count, so that equals stand behind the player as in everybodyIn. With
    // a total of 500, two players ahead and made totals of 700, 500 and 300, one made commander is
    // ahead and the rank is 2 + 1 + 1 = 4.
    const auto madeAhead = std::count_if(made.begin(), made.end(), [total](int other) { return other > *total; });
    return *ahead + static_cast<int>(madeAhead) + 1;
}

void addRankings(Handlers& handlers) {
    handlers.add(sendList);
    handlers.add(sendFormation);
}

}  // namespace server
