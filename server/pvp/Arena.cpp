/*
 * Runs the fights for the ranks of the ladder, from the choice of rivals to the prizes. A
 * challenge is checked, counted and opened as a battle; settleArena takes its outcome later and
 * passes it to conclude, which the attacks of made commanders reach too, with a result drawn by
 * chance. conclude changes the ladder and the win counts and has note write the logs. The player's
 * ArenaRecord carries fights used, cool-down, defence and next attack between calls. join must
 * have run first: until bestRank is set, a player can neither challenge nor be attacked.
 */
#include "server/pvp/Arena.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/player/PriceLadder.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "server/State.h"
#include "server/battle/Formation.h"
#include "server/economy/Events.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Banners.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/player/Units.h"
#include "server/pvp/Ladder.h"
#include "server/pvp/Rivals.h"

using namespace RuvEntity;

namespace server {

namespace {

constexpr int kRivals = 3;
// At rank 5 these alone would give 4, 3 and 3 for the three rivals; reachOf lowers the last to 2,
// so that no two spans overlap.
constexpr int kReach[kRivals + 1] = {100, 88, 75, 60};  // percent of the own rank, between which each rival is drawn
constexpr int kAnnouncedRanks = 3, kRankBanner = 2;
constexpr int kMostMissedAttacks = 3;  // a long holiday doesn't cost a rank a day

int64_t now() { return engine::wallClock().seconds(); }
// Both ends can come up. high mustn't be below low: at low - 1 the modulus would be 0.
int between(int low, int high) { return low + static_cast<int>(engine::randomNumber() % unsigned(high - low + 1)); }

bool hasJoined(const Player& player) { return player.arena.bestRank > 0; }
int secondsToRest(const Player& player) { return bounded(std::max<int64_t>(0, player.arena.coolDownEnd - now())); }
int fightsLeft(const Player& player) { return setting("ArenaDailyFights") - player.arena.fights; }
int mostPurchases(const Player& player) {
    return table("Vip_LevelConfig").find("VipLevel", vip(player).viplevel()).i("BuyArenaTimes");
}
int priceOfFights(const Player& player) {
    return PriceLadder(table("Arena_BuyConfig"), "Times", "Gold").priceAfter(player.arena.purchases);
}

void join(World& world, Player& player) {
    if (player.level < setting("ArenaOpenLevel")) return;
    // This comes before the test for a record, so one who has a record but no place on the ladder
    // gets a place again; joinLadder answers the rank of one who stands there already.
    const int rank = joinLadder(world, player.guid);
    if (hasJoined(player)) return;
    player.arena.bestRank = rank;
    player.arena.defence = player.formation;
    player.arena.nextAttack = now() + setting("ArenaAttackInterval");
}

template <class Message>
void addTo(Message& message, const Formation& defence) {
    for (const std::string& guid : defence.soldiers) message.add_soldiers(guid);
    for (const int id : defence.skills) message.add_skills(id);
}

// --- rivals ---

// The best rank that the rival with this number, from 1, can have. Close to the top the rivals stand side by side.
int reachOf(int rank, int rival) { return std::min(rank * kReach[rival] / 100, rank - rival); }

// The list sent to the game isn't kept, so the test takes the whole span: from rank 200 that is
// 120 to 199, from rank 2 it is 1, 3 and 4.
bool isInReach(int own, int other) {
    return other != own && other >= reachOf(own, kRivals) && other <= std::max(own, kRivals + 1);
}

// Among hundreds of made commanders two friends would hardly ever meet.
int drawRank(const World& world, int best, int worst) {
    std::vector<int> ofPlayers;
    for (const auto& [rank, guid] : world.ladder) {
        if (rank >= best && rank <= worst && numberOf(guid) == 0) ofPlayers.push_back(rank);
    }
    // Half the draws go to the players in the span, if there are any; the other half takes any
    // rank there, which may be a player's too.
    if (ofPlayers.empty() || between(0, 1) == 0) return between(best, worst);
    return ofPlayers[engine::randomNumber() % ofPlayers.size()];
}

ArenaMemberInfo memberOf(const World& world, const Player& rival, int rank) {
    const Formation& defence = defenceOf(rival);
    ArenaMemberInfo member;
    member.set_rank(rank);
    member.set_character_guid(rival.guid);
    member.set_name(rival.name);
    member.set_icon(rival.icon);
    member.set_level(rival.level);
    member.set_gender(rival.gender);
    member.set_fight(fightOf(rival, defence));
    member.set_wontimes(winsOf(world, rival.guid));
    member.set_commanderform(static_cast<CommanderFormType>(defence.form));
    member.set_spaceargu(table("Cmad_Commander").find("Id", formId(rival, defence.form)).i("SpaceArgu"));
    for (const int id : defence.skills) member.add_skills(id);
    for (const std::string& guid : defence.soldiers) {
        const Soldier* const soldier = findSoldier(rival, guid);
        // The defence holds guids, and a soldier it names may be gone from the player's list; he
        // is left out rather than shown empty.
        if (!soldier) continue;
        ArenaSoldierInfo& info = *member.add_soldiers();
        info.set_template_id(soldier->id);
        info.set_level(soldier->level);
        info.set_star(soldier->star);
        info.set_quality(soldier->quality);
    }
    return member;
}

CMD_ARENA_STC_REFRESH rivalsOf(Players& players, const Player& player) {
    CMD_ARENA_STC_REFRESH list;
    list.set_type(0);
    const int own = rankOf(players.world, player.guid);
    for (int n = 1; n <= kRivals && own > 0; ++n) {
        // From rank 200 the spans are 176 to 199, 150 to 175 and 120 to 149. Where no better rank
        // is left the rivals come from below: from rank 3 they stand on 2, 1 and 4.
        const int rank = n < own ? drawRank(players.world, reachOf(own, n), reachOf(own, n - 1) - 1) : n + 1;
        if (const Player* rival = holderOf(players, rank)) *list.add_members() = memberOf(players.world, *rival, rank);
    }
    return list;
}

// --- what a fight leaves behind ---

enum class LogUpdate { whole, added };

CMD_ARENA_STC_CHALLENGELOG logOf(const std::vector<ArenaFight>& fights, LogUpdate kind) {
    CMD_ARENA_STC_CHALLENGELOG log;
    log.set_isupdate(static_cast<int>(kind));
    for (const ArenaFight& fight : fights) {
        ArenaLog& entry = *log.add_logs();
        entry.set_type(fight.wasAttacker ? 0 : 1);
        entry.set_challengername(fight.name);
        entry.set_challengericon(fight.icon);
        entry.set_result(fight.isWon ? 0 : 1);
        // The game gets the seconds that have passed, not the time itself; a clock that was set
        // back gives 0.
        entry.set_time(bounded(std::max<int64_t>(0, now() - fight.time)));
        entry.set_rankchange(fight.rise);
        entry.set_battlevideo("");
    }
    return log;
}

// A made commander remembers nothing, and a player who is away hears of it at his next login.
void note(PracticeServer& server, const std::string& guid, const ArenaFight& fight) {
    Player* const player = server.players.byGuid(guid);
    if (!player) return;
    ArenaRecord& arena = player->arena;
    arena.log.push_back(fight);
    // The oldest go first. Without the floor of 0 a negative setting would go on erasing from an
    // empty log.
    while (static_cast<int>(arena.log.size()) > std::max(0, setting("ArenaMaxLogCount")))
        arena.log.erase(arena.log.begin());
    if (!fight.wasAttacker) arena.hasNews = true;

    Session* const session = server.sessionOf(*player);
    if (!session) return;
    session->push(logOf({fight}, LogUpdate::added));
    if (fight.wasAttacker) return;
    session->push(CMD_ARENA_STC_UPDATELOGSIGN());
    session->push(arenaInfo(server.players, *player));
    if (fight.rise != 0) session->push(rivalsOf(server.players, *player));
}

void conclude(PracticeServer& server, const Player& attacker, const Player& defender, bool isWon, int64_t time) {
    World& world = server.players.world;
    // Both ranks are read before the swap. From 200 against 150 a win is a rise of 50, logged as
    // 50 for the attacker and -50 for the defender. Against a lower rank, or after a defeat, the
    // rise is 0 and both stay where they are. The notes follow the swap because they may push the
    // defender's new rank at once.
    const int prize = rankOf(world, defender.guid);
    const int rise = isWon ? std::max(0, rankOf(world, attacker.guid) - prize) : 0;
    if (rise > 0) swapRanks(world, attacker.guid, defender.guid);
    ++world.arenaWins[isWon ? attacker.guid : defender.guid];
    note(server, attacker.guid, {defender.name, defender.icon, true, isWon, time, rise});
    note(server, defender.guid, {attacker.name, attacker.icon, false, !isWon, time, -rise});
    if (rise > 0 && prize <= kAnnouncedRanks) announce(server, kRankBanner, {attacker.name, std::to_string(prize)});
}

// Each rank is paid once, when it is first passed; the table's tiers end before their MaxRank.
int goldBetween(int oldBest, int newBest) {
    // From a best of 250 to 180, with tiers 100 to 200 at 50 and 200 to 300 at 20, this is 20
    // ranks * 50 + 50 ranks * 20 = 2000 hundredths, 20 gold. Tiers that the rise doesn't touch
    // come out at 0 or less and add nothing.
    int hundredths = 0;
    for (const TableRow& tier : table("Arena_BestRankReward")) {
        const int ranks = std::min(oldBest, tier.i("MaxRank")) - std::max(newBest, tier.i("MinRank"));
        hundredths += std::max(0, ranks) * tier.i("GoldFor100");
    }
    return (hundredths + 99) / 100;
}

int rewardOfAWin(const Player& player, int amount) {
    return withDoubleDrop(player, ActivityType_MultiReward_Arena, amount);
}

// --- attacks of made commanders ---

// One who has the player in his reach; for the last of the ladder, a neighbour above him.
const Player* drawAttacker(Players& players, int rank) {
    // The reverse of reachOf: for rank 120 the attackers come from 121 to 200, which is 120 * 100
    // / 60, cut off at the end of the ladder.
    const int worst = std::min(std::max(rank * 100 / kReach[kRivals], rank + kRivals), lastRank(players.world));
    // From the drawn rank the search goes towards rank 1 until it meets a made commander, so it
    // can end above the player; such an attacker may win but takes no rank. The player himself is
    // passed over, since his number is 0.
    for (int other = rank < worst ? between(rank + 1, worst) : rank; other >= 1; --other) {
        const Player* const holder = holderOf(players, other);
        if (holder && numberOf(holder->guid) != 0) return holder;
    }
    return nullptr;
}

void attack(PracticeServer& server, const Player& player, int64_t time) {
    const Player* const attacker = drawAttacker(server.players, rankOf(server.players.world, player.guid));
    if (!attacker) return;
    const bool isWon = winsByChance(fightOf(*attacker, defenceOf(*attacker)), fightOf(player, defenceOf(player)));
    conclude(server, *attacker, player, isWon, time);
}

// --- requests ---

CMD_ARENA_STC_REFRESH refresh(Session& session, Player& player, const CMD_ARENA_CTS_REFRESH&) {
    return rivalsOf(session.server.players, player);
}

CMD_ARENA_STC_SETFORMATION defend(Session&, Player& player, const CMD_ARENA_CTS_SETFORMATION& request) {
    const Formation wanted{request.commandertype(),
                           {request.soldiers().begin(), request.soldiers().end()},
                           {request.skills().begin(), request.skills().end()}};
    CMD_ARENA_STC_SETFORMATION reply;
    reply.set_result(!hasJoined(player)           ? Character_LevelLimited
                     : !isAllowed(player, wanted) ? Formation_DataError
                                                  : Success);
    if (reply.result() == Success) player.arena.defence = wanted;
    // Read back from the record, so a refusal answers with the defence that still stands.
    reply.set_commandertype(static_cast<CommanderFormType>(player.arena.defence.form));
    reply.set_fight(fightOf(player, player.arena.defence));
    addTo(reply, player.arena.defence);
    return reply;
}

// A game that was closed in mid-fight never reports, and mustn't hold its rival for ever.
bool isBeingFought(Players& players, const Player& rival, const Player& asker) {
    const std::vector<Player*> all = players.commanders();
    return std::any_of(all.begin(), all.end(), [&](const Player* other) {
        // The asker's own open battle doesn't count, or it would bar him from a rival whose fight
        // he has just left. With abs the hold also ends when the clock was set back by
        // ArenaHoldTime or more.
        const OpenBattle& battle = other->battle;
        return other != &asker && battle.source == BST_Area && !battle.rivals.empty() &&
               battle.rivals.front() == rival.guid &&
               std::abs(now() - other->arena.challengedAt) < setting("ArenaHoldTime");
    });
}

ErrorCode obstacleTo(Players& players, const Player& player, const Player* rival, int rank) {
    if (!hasJoined(player)) return Character_LevelLimited;
    if (fightsLeft(player) <= 0) return Arena_LackChallengeTimes;
    if (secondsToRest(player) > 0) return Arena_CoolTime;
    // This must stay ahead of the tests below, which dereference rival; challenge relies on it too
    // after Success.
    if (!rival || rival == &player || rankOf(players.world, rival->guid) == 0) return Arena_LackPKMember;
    // The game sends the rank it showed. If the rival or the player has moved since, the fight
    // might be for another prize than the one he chose.
    if (rankOf(players.world, rival->guid) != rank || !isInReach(rankOf(players.world, player.guid), rank))
        return Arena_RankChange;
    return isBeingFought(players, *rival, player) ? Arena_InFight : Success;
}

// The fight is used up at its start, or leaving one that goes badly would cost nothing.
void challenge(Session& session, Player& player, const CMD_ARENA_CTS_CHALLENGE& request) {
    Players& players = session.server.players;
    const Player* const rival = findRival(players, request.character_guid());
    const ErrorCode obstacle = obstacleTo(players, player, rival, request.rank());
    if (obstacle == Arena_RankChange) session.push(rivalsOf(players, player));
    session.reply(obstacle);
    if (obstacle) return;
    ++player.arena.fights;
    player.arena.challengedAt = now();
    // Worked out after the fight is used up: the last one of the allowance brings no rest, so a
    // player who buys more can start at once.
    player.arena.coolDownEnd = fightsLeft(player) > 0 ? now() + setting("ArenaCoolTime") : 0;
    session.push(arenaInfo(players, player));
    // The prize for a win is fixed now, from the level at the start, and goes into the battle.
    const int dollars = rewardOfAWin(player, player.level * setting("ArenaWinDollarsPerLevel"));
    openPvpBattle(session, player, BST_Area, *rival, {request.rank(), defenceOf(*rival), {}, dollars});
}

ErrorCode payForFights(Session& session, Player& player) {
    if (!hasJoined(player)) return Character_LevelLimited;
    // Buying sets the count of used fights back to 0, so it has to wait until none are left.
    if (fightsLeft(player) > 0) return Fail;
    if (player.arena.purchases >= mostPurchases(player)) return Arena_MaxChallengeTimes;
    // Last of the tests, so nothing is charged to one who is refused; the price is read before
    // purchases goes up.
    if (const ErrorCode shortage = pay(session, player, {{Gold, priceOfFights(player)}})) return shortage;
    ++player.arena.purchases;
    player.arena.fights = 0;
    session.push(arenaInfo(session.server.players, player));
    return Success;
}

CMD_ARENA_STC_BUYCHALLENGECOUNT buyFights(Session& session, Player& player, const CMD_ARENA_CTS_BUYCHALLENGECOUNT&) {
    CMD_ARENA_STC_BUYCHALLENGECOUNT reply;
    reply.set_result(payForFights(session, player));
    reply.set_challengetimes(player.arena.fights);
    reply.set_buychallengecount(player.arena.purchases);
    return reply;
}

ErrorCode clearCoolDown(Session& session, Player& player, const CMD_ARENA_CTS_CLEARCOOLTIME&) {
    if (secondsToRest(player) == 0) return Fail;
    if (const ErrorCode shortage = pay(session, player, {{Gold, setting("ArenaCoolTimeCost")}})) return shortage;
    player.arena.coolDownEnd = 0;
    session.push(arenaInfo(session.server.players, player));
    return Success;
}

void readLog(Session&, Player& player, const CMD_ARENA_CTS_UPDATELOGSIGN&) { player.arena.hasNews = false; }

}  // namespace

CMD_ARENA_STC_BASEINFO arenaInfo(const Players& players, const Player& player) {
    const ArenaRecord& arena = player.arena;
    CMD_ARENA_STC_BASEINFO info;
    info.set_rank(rankOf(players.world, player.guid));
    info.set_maxrank(arena.bestRank);
    info.set_challengetimes(arena.fights);
    info.set_maxchallengetimes(setting("ArenaDailyFights"));
    info.set_buychallengecount(arena.purchases);
    info.set_maxbuychallengetimes(mostPurchases(player));
    info.set_costgold(priceOfFights(player));
    info.set_countdown(secondsToRest(player));
    info.set_arenacoin(lookUp(player.purse, ArenaCoin, 0));
    info.set_fight(fightOf(player, arena.defence));
    info.set_commanderform(static_cast<CommanderFormType>(arena.defence.form));
    addTo(info, arena.defence);
    return info;
}

void openArena(Session& session, Player& player) {
    join(session.server.players.world, player);
    session.push(arenaInfo(session.server.players, player));
}

void sendArena(Session& session, Player& player) {
    openArena(session, player);
    // The whole log goes out ahead of turnArena, whose fights note pushes one by one as additions;
    // in the other order they would arrive twice.
    session.push(logOf(player.arena.log, LogUpdate::whole));
    if (player.arena.hasNews) session.push(CMD_ARENA_STC_UPDATELOGSIGN());
    turnArena(session, player);
}

void turnArena(Session& session, Player& player) {
    int64_t& due = player.arena.nextAttack;
    if (!hasJoined(player) || due > now()) return;
    // With at least 2, interval / 2 is at least 1 and each step moves due forward; at 0 the loop
    // below would never end.
    const int interval = std::max(2, setting("ArenaAttackInterval"));
    // With an interval of 3600, a due time a day old moves up to 10800 seconds ago. Steps of 1800
    // to 5400 seconds then carry it past now, and each attack is logged at its own due time.
    due = std::max(due, now() - int64_t{kMostMissedAttacks} * interval);
    for (; due <= now(); due += between(interval / 2, interval * 3 / 2)) attack(session.server, player, due);
}

void settleArena(Session& session, Player& player, const OpenBattle& battle, const Outcome& outcome) {
    Players& players = session.server.players;
    const Player* const rival = battle.rivals.empty() ? nullptr : findRival(players, battle.rivals.front());
    // Nothing is settled or paid when the rival can't be found or has no rank.
    if (!rival || !hasJoined(player) || rankOf(players.world, rival->guid) == 0) return;
    conclude(session.server, player, *rival, outcome.isWon, now());

    const int oldBest = player.arena.bestRank;
    // conclude has changed the ladder by now, so this takes the rank after the fight. The best
    // rank is never made worse here: from a best of 180, a win for rank 150 pays 30 ranks, and one
    // for rank 190 pays none.
    const int best = player.arena.bestRank = std::min(oldBest, rankOf(players.world, player.guid));
    const int coins = outcome.isWon ? rewardOfAWin(player, setting("ArenaWinCoins")) : setting("ArenaLossCoins");
    give(session, player, {{ArenaCoin, coins}, {Gold, goldBetween(oldBest, best)}});
    if (coins == 0) session.push(arenaInfo(players, player));  // otherwise the coins have brought it
    countDeed(session, player, Deed::arenaFight);
    if (best == oldBest) return;
    CMD_ARENA_STC_MAXRANKCHANGE news;
    news.set_oldmaxrank(oldBest);
    news.set_newmaxrank(best);
    news.set_gold(goldBetween(oldBest, best));
    session.push(news);
}

void addArena(Handlers& handlers) {
    handlers.add(refresh);
    handlers.add(defend);
    handlers.add(challenge);
    handlers.add(buyFights);
    handlers.add(clearCoolDown);
    handlers.add(readLog);
}

}  // namespace server
