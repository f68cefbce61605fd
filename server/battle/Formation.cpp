// The general formation, whose soldiers and skills are saved apart.
#include "server/battle/Formation.h"

#include <algorithm>
#include <map>
#include <set>

#include "server/State.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "server/player/Lessons.h"
#include "server/player/Training.h"
#include "server/player/Units.h"

using namespace RuvEntity;

namespace server {

// A set drops duplicates, so equal sizes mean that all differ: {4, 7, 4} makes a set of two from a
// list of three and fails. An empty list passes.
template <class T>
static bool areFewAndDifferent(const std::vector<T>& list, size_t most) {
    return list.size() <= most && std::set<T>(list.begin(), list.end()).size() == list.size();
}

static bool maySend(const Player& player, const std::vector<std::string>& guids) {
    std::map<int, size_t> inRow;
    // Counts while it tests: each soldier adds one to his row, and the one that exceeds
    // `kMostInRow` fails. The counts last, so it serves for a single pass over the list. A guid
    // without a soldier of this player fails before the table is asked.
    const auto hasPlace = [&](const std::string& guid) {
        const Soldier* const soldier = findSoldier(player, guid);
        return soldier && ++inRow[table("Solr_Soldier").find("Id", soldier->id).i("Space")] <= kMostInRow;
    };
    return areFewAndDifferent(guids, kMostSoldiers) && std::all_of(guids.begin(), guids.end(), hasPlace);
}

static bool mayCast(const Player& player, const std::vector<int>& skills) {
    constexpr int kForBattle = 1;
    // Ownership comes first, so an id that the player doesn't have is never looked up in the
    // table.
    const auto isReady = [&](int id) {
        return std::count(player.skills.begin(), player.skills.end(), id) > 0 &&
               table("Cmad_CommanderSkillConfig").find("Id", id).i("SkillType") == kForBattle;
    };
    return areFewAndDifferent(skills, kMostSkills) && std::all_of(skills.begin(), skills.end(), isReady);
}

static bool mayTake(const Player& player, int form) {
    // `MACHINE_SKY` counts as both flying and armoured, and so needs both levels.
    const bool flies = form == LIFE_SKY || form == MACHINE_SKY;
    const bool isArmoured = form == MACHINE_GROUND || form == MACHINE_SKY;
    return (!flies || player.level >= setting("Cmd_CArea_OpenLevel")) &&
           (!isArmoured || player.level >= setting("Cmd_CAttr_OpenLevel"));
}

bool isAllowed(const Player& player, const Formation& formation) {
    return maySend(player, formation.soldiers) && mayCast(player, formation.skills) && mayTake(player, formation.form);
}

int fightOf(const Player& player, const Formation& formation) {
    int fight = abilityOf(player).fight();
    for (const std::string& guid : formation.soldiers) {
        // A guid whose soldier the player no longer has adds nothing.
        if (const Soldier* const soldier = findSoldier(player, guid)) fight += infoOf(*soldier).fight();
    }
    for (const int id : formation.skills) fight += table("Cmad_CommanderSkillConfig").find("Id", id).i("Fight");
    return fight;
}

// Answers whether any of the newcomers has found a place.
template <class T, class Test>
static bool join(std::vector<T>& places, const std::vector<T>& newcomers, const Test& isAllowed) {
    const size_t before = places.size();
    // Each newcomer is tried at the end of the list, and the test sees the whole list with him in
    // it. If he doesn't fit he is taken out again and the next one has his turn: [a] with the
    // newcomers b and c becomes [a, c] if only b is refused. Those already placed keep their
    // order.
    for (const T& one : newcomers) {
        places.push_back(one);
        if (!isAllowed(places)) places.pop_back();
    }
    return places.size() > before;
}

// The skills must be in `player.skills` by now, or `mayCast` refuses them.
void callUp(Session& session, Player& player, const std::vector<int>& skills) {
    const std::vector<int> known = battleSkills(player);
    const auto waits = [&](int skill) {  // for its lesson, which shows how the third one is chosen
        return known.size() > 2 && skill == known[2] && !player.lessons.count(kSkillLesson);
    };
    // `back()` is the newcomer, and the list is never empty, since `join` adds before it tests.
    const auto fits = [&](const std::vector<int>& all) { return !waits(all.back()) && mayCast(player, all); };
    if (join(player.formation.skills, skills, fits)) session.push(formation(player));
}

void callUp(Session& session, Player& player, const std::vector<Soldier>& recruits) {
    if (!player.lessons.count(kReserveLesson)) return;  // it shows how the first reserve is called up
    std::vector<std::string> guids;
    for (const Soldier& soldier : recruits) guids.push_back(soldier.guid);
    const auto fits = [&](const std::vector<std::string>& all) { return maySend(player, all); };
    // Finds an older reserve who could take a place now. Recruits are passed over by their guids,
    // and a soldier who is in the formation already fails as a duplicate. With a and b placed and
    // c in reserve, the recruit d stays out if c would fit, but is tried if c's row is full.
    const auto couldJoin = [&](const Soldier& soldier) {
        std::vector<std::string> all = player.formation.soldiers;
        all.push_back(soldier.guid);
        return !std::count(guids.begin(), guids.end(), soldier.guid) && fits(all);
    };
    // With reserves at hand a place is free on purpose, since whoever falls costs a star.
    if (std::any_of(player.soldiers.begin(), player.soldiers.end(), couldJoin)) return;
    if (join(player.formation.soldiers, guids, fits)) session.push(formation(player));
}

// Each save is judged by its own half, so that a fault in the other one doesn't keep the player from mending it.
static ErrorCode saveSoldiers(Session& session, Player& player, const CMD_BATTLE_CTS_SETFORMATIONSOLDIER& request) {
    const std::vector<std::string> guids(request.soldierlist().begin(), request.soldierlist().end());
    // All tests come before the first change, so a refused request leaves the formation as it was.
    // The form is saved along with the soldiers and is therefore judged here.
    if (request.type() != PVE || !maySend(player, guids) || !mayTake(player, request.commanderform()))
        return Formation_DataError;
    player.formation.soldiers = guids;
    player.formation.form = request.commanderform();
    session.push(formation(player));
    return Success;
}

static ErrorCode saveSkills(Session& session, Player& player, const CMD_BATTLE_CTS_SETFORMATIONSKILL& request) {
    const std::vector<int> skills(request.skilllist().begin(), request.skilllist().end());
    if (request.type() != PVE || !mayCast(player, skills)) return Formation_DataError;
    player.formation.skills = skills;
    session.push(formation(player));
    return Success;
}

void addFormation(Handlers& handlers) {
    handlers.add(saveSoldiers);
    handlers.add(saveSkills);
}

}  // namespace server
