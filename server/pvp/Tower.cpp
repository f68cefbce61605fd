/*
 * Runs a player's way up the tower: it begins a climb, opens its fights, settles them and pays out
 * its boxes. A climb moves by two counts of places from the bottom, beaten and opened; statusOf
 * derives from them what the game shows of a field. challenge opens a fight at the place where
 * both stand, settleTower moves beaten on after a win, and openBox then moves opened, which frees
 * the next field. Both sides' losses stay in the climb between fights: the player's health as
 * shares, the rival's in points.
 */
#include "server/pvp/Tower.h"

#include <algorithm>

#include "Classes/framework/data/Lookup.h"
#include "Classes/pvp/tower/KovTowerFieldData.h"
#include "engine/base/Random.h"
#include "server/State.h"
#include "server/battle/Formation.h"
#include "server/economy/Events.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/player/Training.h"
#include "server/player/Units.h"
#include "server/pvp/Rivals.h"
#include "server/pvp/TowerHolders.h"

using namespace RuvEntity;

namespace server {

namespace {

constexpr int kFirstField = 1260001;  // the others follow without a gap
// Own health is kept as a share in millionths, so it still fits when a unit's maximum changes:
// 500000 is 600 of 1200 and 750 of 1500.
constexpr int kWhole = 1'000'000;     // of the player's health

// Clamping before the cast keeps a wild id from wrapping round to a real place. 1260003 gives 2;
// an id below the first field gives -1, which callers refuse like one beyond the top.
int placeOf(int64_t field) { return static_cast<int>(std::clamp<int64_t>(field - kFirstField, -1, INT32_MAX)); }
// Division drops the last three digits: 12034 and 12035 both give 12.
int familyOf(int skill) { return skill / 1000; }  // a cool-down outlasts the skill's next level

// A percentage of the full health, multiplied in 64 bits, and at least 1: with 50 points and a
// setting of 1 the division gives 0, which would leave the commander dead.
int revived(int most) {
    return std::max(1, static_cast<int>(int64_t{most} * setting("TowerCommanderDeadResumeHp") / 100));
}

// Nothing for a guid that isn't his.
std::optional<int> mostHealthOf(const Player& player, const std::string& guid) {
    // The commander stands in the health maps under the player's own guid, so he is looked for
    // before the soldiers.
    if (guid == player.guid) return static_cast<int>(abilityOf(player).ability().maxhp());
    const Soldier* const soldier = findSoldier(player, guid);
    if (!soldier) return std::nullopt;
    return static_cast<int>(infoOf(*soldier).battle_info().maxhp());
}

// --- what the game is told ---

// It lists all, since the game keeps what isn't listed.
CMD_TOWER_STC_TOWERINFO towerInfo(const Player& player) {
    const Condition& own = player.tower.climb.own;
    CMD_TOWER_STC_TOWERINFO info;
    const auto add = [&](const BattleInfo& unit) {
        // A unit without an entry hasn't been hurt in this climb and counts as whole.
        const int64_t share = lookUp(own.health, unit.guid(), kWhole);
        SoldiersHPRecord& record = *info.add_hprecords();
        record.set_guid(unit.guid());
        // Rounds up because keepOwn rounds down. 1 point of 3 is kept as 333333; rounded down
        // again it would be shown as 0, a dead unit, while this gives 1.
        record.set_hp(static_cast<uint32_t>((unit.maxhp() * share + kWhole - 1) / kWhole));
    };
    add(abilityOf(player).ability());
    for (const Soldier& soldier : player.soldiers) add(infoOf(soldier).battle_info());
    for (const int id : battleSkills(player)) {
        SkillCDRecord& record = *info.add_cdrecords();
        record.set_id(static_cast<uint32_t>(id));
        // Own cool-downs are kept by family, so the id has to go through familyOf here as it does
        // in keepOwn.
        record.set_cd(static_cast<uint32_t>(lookUp(own.coolDowns, familyOf(id), 0)));
    }
    info.set_skillenegy(static_cast<uint32_t>(own.energy));
    // Belongs to the tower and not to the climb, so a reset leaves it standing.
    info.set_seniorenable(player.tower.wasCleared);
    return info;
}

// Relies on opened never passing beaten. With opened 2 and beaten 3, places 0 and 1 are closed, 2
// has its box waiting and 3 is still disabled; once that box is opened, 3 becomes able.
TowerFieldInfo::FieldStatus statusOf(const Climb& climb, int place) {
    if (place < climb.opened) return TowerFieldInfo::Close;
    if (place < climb.beaten) return TowerFieldInfo::HasReward;
    return place == climb.opened ? TowerFieldInfo::Able : TowerFieldInfo::Disable;
}

// Health in the condition is in points here, not in shares as the player's own is. A unit that
// isn't listed is shown with its full health, so an empty condition describes a fresh holder.
void describe(const Player& holder, const Condition& condition, TowerFieldInfo& field) {
    const auto healthOf = [&](const BattleInfo& unit) {
        return static_cast<uint32_t>(lookUp(condition.health, unit.guid(), static_cast<int>(unit.maxhp())));
    };
    const BattleInfo commander = abilityOf(holder).ability();
    field.set_commandername(holder.name);
    field.set_commanderlevel(commander.level());
    field.set_commandericonid(holder.icon);
    field.set_commandermaxhp(commander.maxhp());
    field.set_commandercurrenthp(healthOf(commander));
    field.set_commandertempleteid(commander.prototypeid());
    field.set_commandertype(static_cast<CommanderFormType>(holder.formation.form));
    for (const std::string& guid : holder.formation.soldiers) {
        const Soldier* const soldier = findSoldier(holder, guid);
        // The formation may name a soldier whom the holder no longer has.
        if (!soldier) continue;
        const BattleInfo unit = infoOf(*soldier).battle_info();
        SoldierIconInfo& icon = *field.add_soldiers() = iconOf(*soldier);
        icon.set_maxhp(unit.maxhp());
        icon.set_currenthp(healthOf(unit));
    }
    for (const int id : holder.formation.skills) {
        SkillCDRecord& skill = *field.add_skills();
        skill.set_id(static_cast<uint32_t>(id));
        skill.set_cd(static_cast<uint32_t>(lookUp(condition.coolDowns, id, 0)));
    }
}

// Places outside the tower have no holder and are left out, so a caller may ask for more than
// there are, as openBox does at the top.
void sendFields(Session& session, const Climb& climb, bool isUpdate, int first, int count) {
    CMD_TOWER_STC_FIELDINFO info;
    info.set_isupdate(isUpdate);
    for (int place = first; place < first + count; ++place) {
        const Player* const holder = holderOf(session.server.players, climb, place);
        if (!holder) continue;
        TowerFieldInfo& field = *info.add_towers();
        field.set_id(static_cast<uint32_t>(kFirstField + place));
        field.set_status(statusOf(climb, place));
        // Wear is kept for one rival alone, the one at beaten. The others are shown fresh.
        describe(*holder, place == climb.beaten ? climb.rival : Condition{}, field);
    }
    session.push(info);
}

CMD_TOWER_STC_TOWERTYPE towerType(const Climb& climb) {
    CMD_TOWER_STC_TOWERTYPE type;
    type.set_currenttype(climb.isSenior ? Senior : Normal);
    return type;
}

int fieldsOf(const Climb& climb) { return static_cast<int>(climb.holders.size()); }

// Holds until a climb has holders, so a later level doesn't begin it anew.
bool isDue(const Player& player) {
    return player.level >= setting("TowerOpenLevel") && player.tower.climb.holders.empty();
}

// --- what the player does ---

ErrorCode obstacleTo(const Player& player, int place, const Player* holder, const Formation& army) {
    // The order decides which answer the game gets. A beaten field is named as such before its
    // status is asked, and the status also refuses the next field while a box below it waits.
    const Climb& climb = player.tower.climb;
    // A share of 0 marks a soldier who fell earlier in this climb; he can't be sent again before a
    // reset.
    const auto hasFallen = [&](const std::string& guid) { return lookUp(climb.own.health, guid, kWhole) == 0; };
    if (climb.holders.empty()) return Character_LevelLimited;
    if (!holder) return Tower_NoBattleField;
    if (place < climb.beaten) return Tower_HasChallenged;
    if (statusOf(climb, place) != TowerFieldInfo::Able) return Tower_CantChallenge;
    if (!isAllowed(player, army) || std::any_of(army.soldiers.begin(), army.soldiers.end(), hasFallen))
        return Formation_DataError;
    return Success;
}

void challenge(Session& session, Player& player, const CMD_TOWER_CTS_CHALLENGETOWER& request) {
    const int place = placeOf(request.id());
    const Player* const holder = holderOf(session.server.players, player.tower.climb, place);
    const Formation army{LIFE_GROUND,  // the request doesn't name the commander's form
                         {request.soldiers().begin(), request.soldiers().end()},
                         {request.skills().begin(), request.skills().end()}};
    if (const ErrorCode obstacle = obstacleTo(player, place, holder, army)) return session.reply(obstacle);
    // The place comes back to settleTower as the battle's subject, and the rival begins with what
    // the last fight left of him.
    openPvpBattle(session, player, BST_Tower, *holder, {place, {}, player.tower.climb.rival});
    // keepOwn needs to know who was sent, since it ignores the health of other soldiers.
    player.battle.soldiers = army.soldiers;
}

// A senior climb reads the same columns with a prefix, such as SeniorCoin for Coin. One entry of
// the item list is drawn at random; the check for an empty list also keeps the modulo from
// dividing by zero.
Goods contentsOf(const Player& player, const TableRow& field) {
    const Climb& climb = player.tower.climb;
    const std::string kind = climb.isSenior ? "Senior" : "";
    Spoils spoils{towerDollars(field.i(kind + "Coin"), player.level), {}};
    if (const auto items = field.pairs(kind + "Items"); !items.empty())
        spoils.items.insert(items[engine::randomNumber() % items.size()]);
    constexpr ActivityType kEvent = ActivityType_MultiReward_Tower;
    Goods goods = goodsOf(withDoubleDrop(player, kEvent, spoils));
    if (climb.paysCoins) goods.push_back({TowerCoin, withDoubleDrop(player, kEvent, field.i(kind + "TowerCoin"))});
    return goods;
}

ErrorCode obstacleToBox(const Climb& climb, int place) {
    if (climb.holders.empty()) return Character_LevelLimited;
    if (place < 0 || place >= fieldsOf(climb)) return Tower_NoBattleField;
    if (place < climb.opened) return Tower_HasFetched;
    return place < climb.beaten ? Success : Tower_CantFetch;
}

// At most one box can wait, since the next fight needs it opened first. A place that passes the
// check is therefore the one at opened, and the count moves on by one.
CMD_TOWER_STC_FETCHREWARD openBox(Session& session, Player& player, const CMD_TOWER_CTS_FETCHREWARD& request) {
    Climb& climb = player.tower.climb;
    const int place = placeOf(request.id());
    CMD_TOWER_STC_FETCHREWARD reply;
    reply.set_code(obstacleToBox(climb, place));
    if (reply.code() != Success) return reply;

    const Goods goods = contentsOf(player, table("Tower_BattleFieldConfig").find("ID", kFirstField + place));
    climb.opened = place + 1;
    give(session, player, goods);
    addTo(*reply.mutable_rewards(), goods);
    // The exchange runs only when the last box has been opened, and it answers true just for the
    // first time. Swapping the two conditions would mark the tower as cleared at the first box.
    const bool isFirstClear = climb.opened == fieldsOf(climb) && !std::exchange(player.tower.wasCleared, true);
    // Sent again because it carries the flag that makes the senior tower available.
    if (isFirstClear) session.push(towerInfo(player));
    // Two fields change: this one closes and the one above becomes able.
    sendFields(session, climb, true, place, 2);
    if (isFirstClear) session.push(CMD_TOWER_STC_CLEAR());
    return reply;
}

// Everything is checked before the old climb is replaced, because its holders, losses and unopened
// boxes are gone after that.
ErrorCode reset(Session& session, Player& player, const CMD_TOWER_CTS_RESETTOWER& request) {
    Tower& tower = player.tower;
    if (tower.climb.holders.empty()) return Character_LevelLimited;
    if (towerResets(player).times() == 0) return Tower_MaxTimes;
    if (request.type() == Senior && !tower.wasCleared) return Tower_CantChallenge;
    tower.climb = newClimb(session.server.players, player, request.type() == Senior);
    // Has to follow the assignment, which would overwrite the flag. The count is compared before
    // it grows, so the reset that finds it at 0 pays coins and later ones don't.
    tower.climb.paysCoins = tower.resets++ == 0;
    if (player.battle.source == BST_Tower) player.battle = {};  // or its report would count for the new climb
    sendTower(session, player);
    return Success;
}

// The holders stay; the boxes hold less, and a win heals again.
ErrorCode lower(Session& session, Player& player, const CMD_TOWER_CTS_CHANGELEVEL&) {
    // The exchange both lowers the climb and tells what it was; a climb that is already normal
    // fails and stays as it is.
    if (!std::exchange(player.tower.climb.isSenior, false)) return Fail;
    session.push(towerType(player.tower.climb));
    return Success;
}

// --- what a fight leaves ---

void keepOwn(Player& player, const OpenBattle& battle, const Condition& left) {
    // Turns the points that a fight left into shares of each unit's maximum. Guids that aren't the
    // player's, and soldiers who weren't sent, are passed over.
    Condition& own = player.tower.climb.own;
    for (const auto& [guid, health] : left.health) {
        const bool isCommander = guid == player.guid;
        const std::optional<int> most = mostHealthOf(player, guid);
        if (!most || !(isCommander || std::count(battle.soldiers.begin(), battle.soldiers.end(), guid))) continue;
        // A fallen commander gets up with part of his health, while a fallen soldier stays at 0
        // and is barred by obstacleTo.
        const int64_t kept = isCommander && health == 0 ? revived(*most) : std::min(health, *most);
        own.health[guid] = static_cast<int>((kept * kWhole) / *most);
    }
    for (const int id : battleSkills(player)) {
        // A skill that the fight doesn't report keeps its earlier cool-down.
        if (left.coolDowns.count(id)) own.coolDowns[familyOf(id)] = left.coolDowns.at(id);
    }
    own.energy = left.energy;
}

// The counterpart of keepOwn for a rival who has won. It keeps points, as describe expects, and
// sets a cool-down that isn't reported to 0.
void keepRival(Condition& rival, const Player& holder, const Condition& left) {
    for (const auto& [guid, health] : left.health) {
        if (const std::optional<int> most = mostHealthOf(holder, guid))
            rival.health[guid] = guid == holder.guid && health == 0 ? revived(*most) : std::min(health, *most);
    }
    for (const int id : holder.formation.skills) rival.coolDowns[id] = lookUp(left.coolDowns, id, 0);
    rival.energy = left.energy;
}

}  // namespace

void settleTower(Session& session, Player& player, const OpenBattle& battle, const Outcome& outcome) {
    Climb& climb = player.tower.climb;
    keepOwn(player, battle, outcome.own);
    if (outcome.isWon) {
        climb.beaten = battle.subject + 1;
        // The next holder must begin fresh and not with the wounds of the one just beaten.
        climb.rival = {};
        countDeed(session, player, Deed::towerFloor);
    } else if (const Player* const holder = holderOf(session.server.players, climb, battle.subject)) {
        keepRival(climb.rival, *holder, outcome.rival);
    }
    session.push(towerInfo(player));
    sendFields(session, climb, true, battle.subject, 1);  // also after a loss: the game waits for it
}

CMD_TOWER_STC_TOWERCOIN towerCoins(const Player& player) {
    CMD_TOWER_STC_TOWERCOIN coins;
    coins.set_towercoin(static_cast<uint32_t>(lookUp(player.purse, TowerCoin, 0)));
    return coins;
}

CMD_TOWER_STC_TOWERRESETCOUNT towerResets(const Player& player) {
    const int most = table("Tower_VipConfig").find("VipLevel", vip(player).viplevel()).i("ChallengeTimes");
    CMD_TOWER_STC_TOWERRESETCOUNT count;
    // Resets may outnumber what the level allows. With 2 allowed and 3 made, -1 would turn into a
    // huge unsigned number without the floor at 0.
    count.set_times(static_cast<uint32_t>(std::max(0, most - player.tower.resets)));
    count.set_rewardcoin(player.tower.climb.paysCoins);
    return count;
}

void sendTower(Session& session, Player& player) {
    Climb& climb = player.tower.climb;
    // The climb has to exist before anything is sent, since the messages below describe it.
    if (isDue(player)) climb = newClimb(session.server.players, player, false);
    session.push(towerCoins(player));
    session.push(towerType(climb));
    session.push(towerResets(player));
    session.push(towerInfo(player));
    sendFields(session, climb, false, 0, fieldsOf(climb));
}

void openTower(Session& session, Player& player) {
    if (isDue(player)) sendTower(session, player);
}

void addTower(Handlers& handlers) {
    handlers.add(challenge);
    handlers.add(openBox);
    handlers.add(reset);
    handlers.add(lower);
}

}  // namespace server
