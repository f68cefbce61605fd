/*
 * Runs a player's own mines from the offer to the harvest. sendMining pushes the whole state at
 * once; after that tellOutput answers questions about single mines, refresh draws a new offer, dig
 * fills a slot and fetch empties it. They share player.mining, with its mines by slot, the offered
 * kinds and those already taken from the offer. The amount dug is worked out anew by outputOf
 * whenever it is needed, so a mine changes here only when it is begun, fetched or given another
 * skill.
 */
#include "server/pvp/Mines.h"

#include <algorithm>

#include "Classes/framework/data/Bounded.h"
#include "Classes/pvp/mining/MineRules.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "mining.pb.h"
#include "server/State.h"
#include "server/battle/Formation.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/player/Units.h"
#include "server/pvp/MineLog.h"
#include "server/pvp/MineOutput.h"
#include "server/pvp/Robbing.h"

using namespace RuvEntity;

namespace server {

template <class List, class T>
static bool holds(const List& list, const T& entry) {
    return std::find(list.begin(), list.end(), entry) != list.end();
}

bool mayMine(const Player& player) { return player.level >= setting("MiningOpenLevel"); }

bool isDigging(const Player& player, const std::string& soldier) {
    const auto& mines = player.mining.mines;
    return std::any_of(mines.begin(), mines.end(),
                       [&](const auto& slot) { return holds(slot.second.formation.soldiers, soldier); });
}

// The game keeps a mine's skills by their places, so it needs no news of this.
void replaceInMines(Player& player, int skill, int next) {
    for (auto& [slot, mine] : player.mining.mines)
        std::replace(mine.formation.skills.begin(), mine.formation.skills.end(), skill, next);
}

// --- what the game is told ---

static CMD_MINING_STC_MININGINFO refreshesOf(const Player& player) {
    CMD_MINING_STC_MININGINFO info;
    info.set_refreshemptyminecount(static_cast<uint32_t>(player.mining.emptyRefreshes));
    info.set_refreshplayerminecount(static_cast<uint32_t>(player.mining.preyRefreshes));
    return info;
}

// Also decides what may be dug, since obstacleTo looks for the wanted kind in this very list.
static CMD_MINING_STC_EMPTYMINES emptyMines(const Player& player) {
    const Mining& mining = player.mining;
    CMD_MINING_STC_EMPTYMINES list;
    for (const int kind : allMineKinds()) {
        // An empty offer means that there has been no refresh yet, so the table's first offer
        // holds. The loop runs over the table's kinds, so an offered number that has no row there
        // is left out.
        const bool isOffered = mining.offer.empty() ? mineKind(kind).b("IsInFirstOffer") : holds(mining.offer, kind);
        if (isOffered && !mining.taken.count(kind)) list.add_emptymines(static_cast<uint32_t>(kind));
    }
    return list;
}

// The two records of an own mine have these in common.
template <class Info>
static void describe(const Mine& mine, Info& info) {
    const Output output = outputOf(mine);
    info.set_id(mine.id);
    info.set_status(output.left > 0 ? MineStatus_Digging : MineStatus_Digout);
    *info.mutable_currentoutput() = toShow(yieldOf(mine.kind, output.amount));
    info.set_lefttime(static_cast<uint32_t>(output.left));
    // The cast takes its type from the record itself, because the two messages need not declare
    // this field alike.
    info.set_nextgaintime(static_cast<decltype(info.nextgaintime())>(output.nextGain));
}

void sendOwnMines(Session& session, const Player& player) {
    CMD_MINING_STC_SELFMINES list;
    for (const auto& [slot, mine] : player.mining.mines) {
        SelfMineinfo& info = *list.add_mines();
        describe(mine, info);
        info.set_slotid(static_cast<uint32_t>(slot));
        info.set_prototypeid(static_cast<uint32_t>(mine.kind));
        info.set_originalfigthability(static_cast<uint32_t>(mine.fight));
        info.set_commandertype(static_cast<CommanderFormType>(mine.formation.form));
        for (const std::string& guid : mine.formation.soldiers) info.add_soldiers(guid);
        for (const int id : mine.formation.skills) info.add_skills(static_cast<uint32_t>(id));
    }
    session.push(list);
}

// The soldiers of one crew share a message. dig and markDiggers set the mark, fetch takes it away.
static void mark(Session& session, const Mine& mine, bool isAtWork) {
    constexpr int kMining = 0;  // type of status
    CMD_SOLR_STC_UPDATE_OTHER_STATUS marks;
    for (const std::string& guid : mine.formation.soldiers) {
        SoldierStatus& status = *marks.add_status();
        status.set_guid(guid);
        status.set_type(kMining);
        status.set_status(isAtWork);
    }
    session.push(marks);
}

void markDiggers(Session& session, const Player& player) {
    for (const auto& [slot, mine] : player.mining.mines) mark(session, mine, true);
}

void sendMining(Session& session, Player& player) {
    // Has to come before the pushes, which show the player as he is at that moment.
    sufferRaids(session.server.players, player);
    session.push(refreshesOf(player));
    sendOwnMines(session, player);
    session.push(emptyMines(player));
    sendPrey(session, player);
    sendRations(session, player);
    sendMineLog(session, player);
}

// Goes through the player's mines and not through the ids asked for, so an id that isn't his gets
// no entry, and one asked for twice gets a single entry.
static CMD_MINING_STC_CURRENTOUTPUT tellOutput(Session&, Player& player, const CMD_MINING_CTS_CURRENTOUTPUT& request) {
    CMD_MINING_STC_CURRENTOUTPUT reply;
    for (const auto& [slot, mine] : player.mining.mines) {
        if (holds(request.miningids(), mine.id)) describe(mine, *reply.add_mingingcurrentinfos());
    }
    return reply;
}

// --- the offer ---

ErrorCode payRefresh(Session& session, Player& player, const RefreshPrices& prices, int& refreshes) {
    // A refusal leaves the counter as it was. It is raised only after the price is paid, and
    // before the push, which reads the counters from the player; so refreshes has to be one of the
    // two in his own mining.
    if (!mayMine(player)) return Character_LevelLimited;
    const RefreshPrice price = prices.after(refreshes);
    if (const ErrorCode shortage = pay(session, player, {{Coin, price.dollars}, {Gold, price.gold}})) return shortage;
    ++refreshes;
    session.push(refreshesOf(player));
    return Success;
}

static ErrorCode refresh(Session& session, Player& player, const CMD_MINING_CTS_REFRESHEMPTYMINE&) {
    constexpr size_t kPlaces = 4;  // on the game's screen
    Mining& mining = player.mining;
    const auto prices =
        RefreshPrices::of(setting("Mining_FreeRefreshEmptyMineCount"), table("Mining_RefreshEmpty_Config"));
    // Paying comes first: without the money the old offer and its taken kinds stay untouched.
    if (const ErrorCode refusal = payRefresh(session, player, prices, mining.emptyRefreshes)) return refusal;
    std::vector<int> kinds = allMineKinds();
    mining.offer.resize(kPlaces);
    // drawKind removes what it draws, so no kind is offered twice. With three kinds that can be
    // drawn, the fourth place becomes 0; the offer still has four entries, so emptyMines doesn't
    // fall back to the first offer.
    for (int& kind : mining.offer) kind = drawKind(kinds);
    // A kind that was taken may come again with the new offer, even while a mine of it is still
    // being dug.
    mining.taken.clear();
    session.push(emptyMines(player));
    return Success;
}

// --- digging ---

static ErrorCode obstacleTo(const Player& player, int slot, int kind, const Formation& crew) {
    const TableRow place = table("Mining_SlotConfig").find("SlotID", slot);
    if (!mayMine(player)) return Character_LevelLimited;
    // A slot that doesn't exist and one that the player's level or VIP level doesn't open yet get
    // the same answer.
    if (!place || player.level < place.i("Level") || vip(player).viplevel() < place.i("VIPLevel"))
        return Mining_NoMineSlot;
    if (player.mining.mines.count(slot)) return Mining_SlotInDigging;
    if (!holds(emptyMines(player).emptymines(), static_cast<uint32_t>(kind))) return Mining_NoSuchMine;
    // Must stay ahead of the loop, which uses the result of findSoldier without a test and so
    // relies on a crew of soldiers that the player has.
    if (!isAllowed(player, crew)) return Formation_DataError;
    for (const std::string& guid : crew.soldiers) {
        if (isDigging(player, guid)) return Mining_SoldierInDigging;
        if (findSoldier(player, guid)->level < setting("Mining_MinLevel")) return Mining_MinLevelSoldier;
    }
    return Success;
}

static ErrorCode dig(Session& session, Player& player, const CMD_MINING_CTS_BEGINMINEDIGGING& request) {
    const int slot = bounded(request.slotid()), kind = bounded(request.mineprototype());
    const Formation crew{request.commandertype(),
                         {request.soldiers().begin(), request.soldiers().end()},
                         {request.skillids().begin(), request.skillids().end()}};
    // Everything is checked before the next line, because mines[slot] creates an entry.
    if (const ErrorCode obstacle = obstacleTo(player, slot, kind, crew)) return obstacle;
    Mine& mine = player.mining.mines[slot];
    // The crew's fight is stored as it is now, and the yield is reckoned from it, so a soldier's
    // later progress doesn't change this mine. The assignment also resets the fields it doesn't
    // name, so planRaid has to follow it.
    mine = {session.server.players.newGuid(), kind, fightOf(player, crew), engine::wallClock().seconds(), crew};
    planRaid(mine);
    player.mining.taken.insert(kind);
    sendOwnMines(session, player);
    mark(session, mine, true);
    session.push(emptyMines(player));
    return Success;
}

static Goods harvestOf(const Mine& mine) {
    const TableRow kind = mineKind(mine.kind);
    Goods harvest{yieldOf(mine.kind, outputOf(mine).amount)};  // also none of it, or the game shows an empty box
    // ExtraRate is in percent: at a rate of 25, a fraction of 0.2 makes 20 and brings the extra
    // item, while 0.3 makes 30 and brings none.
    if (engine::randomFraction() * 100 < kind.f("ExtraRate")) harvest.push_back({Item, 1, kind.i("ExtraPropId")});
    return harvest;
}

static CMD_MINING_STC_FETCHMINE fetch(Session& session, Player& player, const CMD_MINING_CTS_FETCHMINE& request) {
    auto& mines = player.mining.mines;
    const auto slot =
        std::find_if(mines.begin(), mines.end(), [&](const auto& one) { return one.second.id == request.mineid(); });
    CMD_MINING_STC_FETCHMINE reply;
    reply.set_mineid(slot == mines.end() ? "" : request.mineid());
    // The reply starts as a refusal and turns into Success only at the end, so the early return
    // needs no code of its own.
    reply.set_code(slot == mines.end() ? Mining_NoSuchMine : Mining_CantFetchNow);
    if (slot == mines.end() || outputOf(slot->second).left > 0) return reply;

    // The harvest and the soldiers' marks are read from the mine, so both come before erase, which
    // makes the iterator invalid. sendOwnMines follows it, so that the slot shows as free.
    const Goods harvest = harvestOf(slot->second);
    mark(session, slot->second, false);
    mines.erase(slot);
    sendOwnMines(session, player);
    give(session, player, harvest);
    addTo(*reply.mutable_rewards(), harvest);
    reply.set_code(Success);
    return reply;
}

void addMines(Handlers& handlers) {
    handlers.add(tellOutput);
    handlers.add(refresh);
    handlers.add(dig);
    handlers.add(fetch);
}

}  // namespace server
