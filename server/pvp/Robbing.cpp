#include "server/pvp/Robbing.h"

#include <algorithm>
#include <cmath>

#include "Classes/pvp/mining/MineRules.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "mining.pb.h"
#include "server/battle/Formation.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/player/Supplies.h"
#include "server/player/Units.h"
#include "server/pvp/MineLog.h"
#include "server/pvp/MineOutput.h"
#include "server/pvp/Mines.h"
#include "server/pvp/Rivals.h"

using namespace RuvEntity;

namespace server {

namespace {

// Of the offer, as the game's screen has them. One is always a made commander's, in case no friend can be beaten.
constexpr size_t kPlaces = 3;
constexpr double kStrengths[kPlaces] = {1.1, 0.95, 0.8};  // of made owners, against the player's; by places left
constexpr double kYoungest = 0.4, kOldest = 0.85;         // of their digging time, when their mines are offered

constexpr double kEarliestRaid = 0.5;                            // of the digging time
constexpr double kWeakestRaider = 0.8, kStrongestRaider = 1.25;  // against the mine's formation

double between(double low, double high) { return low + (high - low) * engine::randomFraction(); }
int64_t now() { return engine::wallClock().seconds(); }
int shareOf(const Output& output) { return robShare(output.amount, setting("Mining_RobBasePercentage")); }

const Formation& defenceOf(const Player& owner, const Mine& mine) {
    return numberOf(owner.guid) != 0 ? owner.formation : mine.formation;
}

// The mine as it is now, or null if it is gone. A made commander's exists only in the offer.
Mine* mineOf(Players& players, Player& robber, const Prey& prey) {
    if (Player* const owner = players.byGuid(prey.owner)) {
        for (auto& [slot, mine] : owner->mining.mines) {
            if (mine.id == prey.mine.id) return &mine;
        }
    } else if (numberOf(prey.owner) != 0) {
        for (Prey& offered : robber.mining.prey) {
            if (offered.mine.id == prey.mine.id) return &offered.mine;
        }
    }
    return nullptr;
}

// The game has no stamp for a mine that is dug out and waits; it can't be robbed, like one that is fetched.
OthersMineStatus statusOf(const Mine* mine) {
    if (mine && mine->isRobbed) return OthersMineStatus_Robbed;
    return mine && outputOf(*mine).left > 0 ? OthersMineStatus_Digging : OthersMineStatus_Charged;
}

// --- the offer ---

std::vector<Prey> minesOfFriends(Players& players, const Player& player) {
    std::vector<Prey> found;
    for (const Player* const other : players.commanders()) {
        for (const auto& [slot, mine] : other->mining.mines) {
            if (other != &player && statusOf(&mine) == OthersMineStatus_Digging) found.push_back({other->guid, mine});
        }
    }
    while (found.size() >= kPlaces) found.erase(found.begin() + std::ptrdiff_t(engine::randomNumber() % found.size()));
    return found;
}

// Of a kind, and so far on, that there is something to take.
std::optional<Mine> mineWithLoot(const Player& owner) {
    std::vector<int> kinds = allMineKinds();
    while (const int kind = drawKind(kinds)) {
        const int64_t age = std::lround(diggingTime(kind) * between(kYoungest, kOldest));
        const Mine mine{{}, kind, fightOf(owner, owner.formation), now() - age, {}};
        if (shareOf(outputOf(mine)) > 0) return mine;
    }
    return std::nullopt;
}

void findPrey(Players& players, Player& player) {
    std::vector<Prey>& offer = player.mining.prey;
    offer = minesOfFriends(players, player);
    const int fight = fightOf(player, player.formation);
    std::set<int> owners;
    for (size_t left = kPlaces - offer.size(); left > 0; --left) {
        constexpr double kSpread = 0.05;
        const double strength = kStrengths[kPlaces - left] + between(-kSpread, kSpread);
        int number = numberAsStrongAs(players, static_cast<int>(fight * strength));
        const int step = number > kMadeCommanders / 2 ? -1 : 1;  // beyond the ladder's ends, all find the same one
        while (!owners.insert(number).second) number += step;
        const Player& owner = madeCommander(players, number);
        if (std::optional<Mine> mine = mineWithLoot(owner)) {
            mine->id = players.newGuid();
            offer.push_back({owner.guid, *mine});
        }
    }
}

void describe(const Player& owner, const Mine& mine, OtherPlayerMineInfo& info) {
    const Output output = outputOf(mine);
    const Formation& defence = defenceOf(owner, mine);
    *info.mutable_currentoutput() = toShow(yieldOf(mine.kind, output.amount));
    info.set_lefttime(static_cast<uint32_t>(output.left));
    info.set_nextgaintime(output.nextGain);
    info.set_id(mine.id);
    info.set_prototypeid(static_cast<uint32_t>(mine.kind));
    info.set_ownername(owner.name);
    info.set_enemycommandericon(owner.icon);
    info.set_enemycommandergender(static_cast<uint32_t>(owner.gender));
    info.set_level(static_cast<uint32_t>(owner.level));
    info.set_commandertype(static_cast<CommanderFormType>(defence.form));
    info.set_fightability(static_cast<uint32_t>(fightOf(owner, defence)));
    for (const std::string& guid : defence.soldiers) {
        if (const Soldier* const soldier = findSoldier(owner, guid)) *info.add_soldiers() = iconOf(*soldier);
    }
    for (const int id : defence.skills) info.add_skills(static_cast<uint32_t>(id));
}

// An offer is made only now, the first and one after all mines have run out: that takes many made commanders, which a
// login has no time for.
ErrorCode look(Session& session, Player& player, const CMD_MINING_CTS_REFRESHOTHERMINEINFO&) {
    if (!mayMine(player)) return Character_LevelLimited;
    const std::vector<Prey>& offer = player.mining.prey;
    const auto hasRunOut = [](const Prey& prey) { return outputOf(prey.mine).left == 0; };
    if (std::all_of(offer.begin(), offer.end(), hasRunOut)) findPrey(session.server.players, player);
    sendPrey(session, player);
    return Success;
}

ErrorCode refresh(Session& session, Player& player, const CMD_MINING_CTS_REFRESHOTHERSMINE&) {
    const auto prices =
        RefreshPrices::of(setting("Mining_FreeRefreshOthersMineCount"), table("Mining_RefreshOther_Config"));
    if (const ErrorCode refusal = payRefresh(session, player, prices, player.mining.preyRefreshes)) return refusal;
    findPrey(session.server.players, player);
    sendPrey(session, player);
    return Success;
}

// --- the fight ---

void rob(Session& session, Player& player, const CMD_MINING_CTS_ROBMINE& request) {
    Players& players = session.server.players;
    const std::vector<Prey>& offer = player.mining.prey;
    const auto prey =
        std::find_if(offer.begin(), offer.end(), [&](const Prey& one) { return one.mine.id == request.mineid(); });
    if (!mayMine(player)) return session.reply(Character_LevelLimited);
    if (prey == offer.end()) return session.reply(Mining_NoSuchMine);
    const Mine* const mine = mineOf(players, player, *prey);
    if (const OthersMineStatus status = statusOf(mine); status != OthersMineStatus_Digging) {
        sendPrey(session, player);  // with the stamp that he hasn't seen yet
        return session.reply(status == OthersMineStatus_Robbed ? Mining_HasRobbed : Mining_DiggedOut);
    }
    // Now, or leaving a battle that goes badly would give another try for nothing.
    if (const ErrorCode shortage = pay(session, player, {{Rations, setting("Mining_RobRationCost")}}))
        return session.reply(shortage);

    session.reply(Success);
    player.mining.attacked = *prey;
    const Player& owner = *findRival(players, prey->owner);
    Duel duel;
    duel.defence = defenceOf(owner, *mine);
    openPvpBattle(session, player, BST_Mining, owner, duel);
}

void tellOwner(Session& session, const Player& owner) {
    sendOwnMines(session, owner);
    sendMineLog(session, owner);
}

void raid(Players& players, Player& owner, Mine& mine, int64_t time) {
    const int defence = fightOf(owner, mine.formation);
    const Player& raider = madeCommander(
        players, numberAsStrongAs(players, static_cast<int>(defence * between(kWeakestRaider, kStrongestRaider))));
    mine.isRobbed = winsByChance(fightOf(raider, raider.formation), defence);
    if (mine.isRobbed) mine.lost = shareOf(outputOf(mine, time));
    logFight(owner, {0, raider.name, !mine.isRobbed, time, mine.kind, mine.lost});
}

}  // namespace

void sendPrey(Session& session, Player& player) {
    Players& players = session.server.players;
    CMD_MINING_STC_OTHERSMINES list;
    for (Prey& prey : player.mining.prey) {
        const Player* const owner = findRival(players, prey.owner);
        if (!owner) continue;
        const Mine* const mine = mineOf(players, player, prey);
        OtherPlayerMineInfo& info = *list.add_othersmines();
        info.set_status(statusOf(mine));
        describe(*owner, mine ? *mine : prey.mine, info);
        if (info.status() == OthersMineStatus_Digging) prey.loot = shareOf(outputOf(*mine));
    }
    session.push(list);
}

void sendRations(Session& session, const Player& player) {
    CMD_MINING_STC_RATIONS info;
    info.set_rations(static_cast<uint32_t>(player.rations.points));
    info.set_nextrefreshtime(secondsToNext(player.rations, rationRule()));
    session.push(info);
}

// During the battle another may have been quicker, or the owner may have fetched the mine: then a win finds nothing.
void settleRobbery(Session& session, Player& player, const Outcome& outcome) {
    Players& players = session.server.players;
    const Prey prey = std::exchange(player.mining.attacked, {});
    const Player* const rival = findRival(players, prey.owner);
    if (!rival) return;

    int loot = 0;
    if (Mine* const mine = mineOf(players, player, prey); outcome.isWon && mine && !mine->isRobbed) {
        loot = std::min(prey.loot, outputOf(*mine).amount);
        mine->lost = loot;
        mine->isRobbed = true;
    }
    CMD_MINING_STC_ROBMINERESULT result;  // also an empty one, which does away with any loot that was never shown
    if (loot > 0) {
        give(session, player, {yieldOf(prey.mine.kind, loot)});
        *result.add_rewards() = toShow(yieldOf(prey.mine.kind, loot));
    }
    session.push(result);
    logFight(player, {0, rival->name, outcome.isWon, now()});
    sendMineLog(session, player);

    if (Player* const owner = players.byGuid(prey.owner)) {
        logFight(*owner, {0, player.name, !outcome.isWon, now(), prey.mine.kind, loot});
        if (Session* const line = session.server.sessionOf(*owner)) tellOwner(*line, *owner);
    }
}

void planRaid(Mine& mine) {
    if (between(0, 100) >= setting("Mining_RaidRate")) return;
    mine.raidAt = mine.begunAt + static_cast<int>(diggingTime(mine.kind) * between(kEarliestRaid, 1));
}

bool sufferRaids(Players& players, Player& player) {
    bool wasDue = false;
    for (auto& [slot, mine] : player.mining.mines) {
        if (mine.raidAt == 0 || mine.raidAt > now() || mine.isRobbed) continue;
        raid(players, player, mine, std::exchange(mine.raidAt, 0));
        wasDue = true;
    }
    return wasDue;
}

void watchMines(Session& session, Player& player) {
    if (sufferRaids(session.server.players, player)) tellOwner(session, player);
}

void addRobbing(Handlers& handlers) {
    handlers.add(look);
    handlers.add(refresh);
    handlers.add(rob);
}

}  // namespace server
