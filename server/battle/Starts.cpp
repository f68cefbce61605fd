// What a battle begins with.
#include <algorithm>

#include "Classes/framework/data/JsonCell.h"
#include "Classes/framework/data/Lookup.h"
#include "engine/base/Random.h"
#include "server/battle/Battles.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/player/Units.h"

using namespace RuvEntity;

namespace server {

// Replaces the player's open battle as a whole, under a new guid. The soldiers are taken from his
// formation as it stands now, and the rivals start empty for openPvpBattle() to fill. The
// reference points into the player, so what is written through it is kept.
static OpenBattle& open(Session& session, Player& player, BattleSourceType source, int subject, const Spoils& spoils) {
    player.battle = {session.server.players.newGuid(), source, subject, spoils, player.formation.soldiers, {}};
    return player.battle;
}

// --- against monsters ---

static Spoils roll(const TableRow& reward) {
    Spoils spoils{reward.i("Coin"), {}};
    const JsonCell drops(reward.s("BossRewards"));
    for (const JsonObject& drop : drops.objects()) {
        // The number is 0 to 99 and the comparison is strict: a Rate of 30 drops on 0 to 29, a
        // Rate of 100 each time, a Rate of 0 not at all. Entries are rolled one by one, and those
        // of the same item add up.
        const auto percent = static_cast<int>(engine::randomNumber() % 100);
        if (percent < drop.i("Rate")) spoils.items[drop.i("ItemID")] += drop.i("Count");
    }
    return spoils;
}

// The spoils are rolled here, before the fight, because the game is told of them as the battle
// opens.
Encounter encounterOn(int field) {
    const TableRow row = table("BattleField_Config").find("ID", field);
    const TableRow reward = table("BattleField_Reward").find("ID", row.i("RewardID"));
    Encounter encounter{field, {}, row.i("MonsterLevel"), row.i("MonsterQuality"), row.i("BossID"), roll(reward)};
    for (const char* column : {"Wave_1", "Wave_2", "Wave_3"}) {
        // The first empty column ends the list, so a field with Wave_1 and Wave_3 but no Wave_2
        // has a single wave.
        if (row.s(column).empty()) break;
        encounter.waves.push_back(row.numbers(column, ','));
    }
    return encounter;
}

static BattleInfo monsterOf(int id, const Encounter& encounter, std::string guid) {
    Soldier monster = recruit(id, std::move(guid));
    monster.level = encounter.level;
    // The field can raise a monster's quality but not lower it: a kind that starts at 3 stays at 3
    // on a field of 2.
    monster.quality = std::max(monster.quality, encounter.quality);
    return infoOf(monster).battle_info();
}

void openPveBattle(Session& session, Player& player, BattleSourceType source, const Encounter& encounter) {
    const OpenBattle& battle = open(session, player, source, encounter.subject, encounter.spoils);
    CMD_BATTLE_STC_STARTPVEBATTLE start;
    start.set_pbtype(source);
    start.mutable_battleinfo()->set_battleguid(battle.guid);
    addTo(*start.mutable_rewards(), goodsOf(battle.spoils));

    // Protobuf keeps the messages of a repeated field in place while more are added, so these
    // pointers stay good. Both stay null when there are no monsters, and then nobody carries the
    // items.
    Monster *last = nullptr, *boss = nullptr;
    int count = 0;
    for (const std::vector<int>& kinds : encounter.waves) {
        MonsterWave& wave = *start.mutable_battleinfo()->add_battle_monsters();
        for (const int id : kinds) {
            last = wave.add_monsters();
            *last->mutable_info() = monsterOf(id, encounter, battle.guid + "-" + std::to_string(++count));
            // If the boss's id occurs more than once, the last of them carries the items.
            if (id == encounter.boss) boss = last;
        }
    }
    // The game counts the items of a win by what the monsters carry, one entry a piece.
    if (Monster* const carrier = boss ? boss : last) {
        for (const auto& [item, pieces] : battle.spoils.items) {
            for (int n = 0; n < pieces; ++n) carrier->add_rewarditemlist(static_cast<uint32_t>(item));
        }
    }
    session.push(start);
}

// --- against a commander ---

static BattleInfo wounded(BattleInfo unit, const Condition& condition) {
    const auto most = static_cast<int>(unit.maxhp());
    // A unit without an entry has full health. A recorded 0 becomes 1, so a rival commander still
    // takes the field; fallen soldiers are left out before they get here. The clamp needs a maxhp
    // of at least 1.
    unit.set_currenthp(static_cast<uint32_t>(std::clamp(lookUp(condition.health, unit.guid(), most), 1, most)));
    return unit;
}

void openPvpBattle(Session& session, Player& player, BattleSourceType source, const Player& rival, const Duel& duel) {
    OpenBattle& battle = open(session, player, source, duel.subject, {duel.dollars, {}});
    // A defence that comes with the duel goes before the formation that the rival has now.
    const Formation& defence = duel.defence ? *duel.defence : rival.formation;
    CMD_BATTLE_STC_STARTPVPBATTLE start;
    start.set_pbtype(source);
    addTo(*start.mutable_rewards(), goodsOf(battle.spoils));

    PVPBattleInfo& info = *start.mutable_battleinfo();
    info.set_battleguid(battle.guid);
    info.set_enemycommandericon(rival.icon);
    info.set_enemycommandergender(static_cast<uint32_t>(rival.gender));
    info.set_enemycommandertype(static_cast<CommanderFormType>(defence.form));
    info.set_skillenegy(static_cast<uint32_t>(duel.condition.energy));
    *info.mutable_enemycommander() = wounded(abilityOf(rival).ability(), duel.condition);
    // The commander's guid comes first, then those of the soldiers that are really sent, in the
    // same order.
    battle.rivals.push_back(rival.guid);
    for (const std::string& guid : defence.soldiers) {
        const Soldier* const soldier = findSoldier(rival, guid);
        // The default of 1 lets a soldier without an entry count as alive. One that the rival no
        // longer has, or that has no health left, is missing from both the message and the
        // battle's rivals.
        if (!soldier || lookUp(duel.condition.health, guid, 1) == 0) continue;
        *info.add_enemysoldiers() = wounded(infoOf(*soldier).battle_info(), duel.condition);
        battle.rivals.push_back(guid);
    }
    for (const int id : defence.skills) {
        SkillStatus& skill = *info.add_enemyskilllist();
        skill.set_skillid(static_cast<uint32_t>(id));
        skill.set_cd(static_cast<uint32_t>(lookUp(duel.condition.coolDowns, id, 0)));
    }
    session.push(start);
}

}  // namespace server
