/*
 * Decides how a battle stands, how many stars a win earns, and what the closing message to the
 * server holds. verdictOf and starsOf look only at counts and the battle type. reportOf builds the
 * message from two SideReports that the caller has filled, and the small helpers above it copy
 * units and skills into the protobuf lists.
 */
#include "Classes/battle/rules/Outcome.h"

#include <algorithm>

#include "battle.pb.h"

using namespace RuvEntity;

// The order of the tests settles the ties. If both sides fall together, the last wave is won, but
// an earlier one is lost, since own == 0 is asked before the next wave. The clock counts only
// while both sides still stand.
Verdict verdictOf(size_t own, size_t rivals, bool isLastWave, BattleType type, bool isTimeUp) {
    if (isTutorial(type)) return Verdict::goesOn;
    if (rivals == 0 && isLastWave) return Verdict::won;
    if (own == 0) return Verdict::lost;
    if (rivals == 0) return Verdict::nextWave;
    if (!isTimeUp) return Verdict::goesOn;
    return type == BattleType::tower ? Verdict::timeOut : Verdict::lost;
}

int starsOf(BattleType type, size_t standing, size_t started) {
    constexpr int kMost = 3;
    if (type == BattleType::monster) return 0;
    // Each fallen unit costs a star, down to one: 4 of 5 standing gives 2, and 2 of 5 would give 0
    // but is raised to 1. The counts are cast first because an unsigned difference would wrap.
    return std::clamp(kMost + static_cast<int>(standing) - static_cast<int>(started), 1, kMost);
}

// A negative number becomes 0; the bare cast would make it a huge one.
static uint32_t onWire(int number) { return static_cast<uint32_t>(std::max(number, 0)); }

static void addUnits(CMD_BATTLE_CTS_BATTLEEND& report, const SideReport& side, bool haveAllFallen) {
    for (const SideReport::Unit& unit : side.units) {
        BattleElementStatus& status = *report.add_attackers();
        status.set_guid(unit.guid);
        status.set_currenthp(haveAllFallen ? 0 : onWire(unit.hp));
        status.set_maxdamage(onWire(unit.maxDamage));
        status.set_totaldamage(onWire(unit.totalDamage));
    }
}

static void addSkills(google::protobuf::RepeatedPtrField<SkillStatus>& list, const SideReport& side) {
    for (const SkillCoolDown& skill : side.skills) {
        SkillStatus& status = *list.Add();
        status.set_skillid(onWire(skill.skillId));
        status.set_cd(onWire(skill.seconds));
    }
}

// The tower's time-out counts as a win that nobody survives. Servers expect the rivals among the attackers.
CMD_BATTLE_CTS_BATTLEEND reportOf(const std::string& guid, BattleType type, KovBattleResult result, int stars,
                                  const SideReport& own, const SideReport& rival) {
    // A time-out is sent as AttackerWin with stars, while the units' health and the own energy go
    // out as 0.
    const bool isWon = result != KovBattleResult::defeat, isTimeOut = result == KovBattleResult::timeOut;
    CMD_BATTLE_CTS_BATTLEEND report;
    report.set_battleguid(guid);
    report.set_result(isWon ? CMD_BATTLE_CTS_BATTLEEND::AttackerWin : CMD_BATTLE_CTS_BATTLEEND::AttackerLose);
    if (isWon) report.set_star(onWire(stars));
    if (type != BattleType::monster) addUnits(report, own, isTimeOut);
    addSkills(*report.mutable_attackerskills(), own);
    if (isPvp(type)) {
        addUnits(report, rival, isTimeOut);
        addSkills(*report.mutable_defenderskills(), rival);
    }
    report.set_attackerenegy(isTimeOut ? 0 : onWire(own.energy));
    report.set_defenderenegy(onWire(rival.energy));
    return report;
}
