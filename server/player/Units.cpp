/*
 * Turns table rows and a level into the figures of a commander or a soldier, in the messages that
 * the game reads. Both go the same way: growth is looked up by ability, multiplied by the level,
 * raised by equipment, then written out together with a fight value. The eight figures travel as
 * one array in the order of kColumns, so each fixed index and weight depends on that order.
 */
#include "server/player/Units.h"

#include <algorithm>
#include <array>

#include "Classes/player/items/KovProp.h"
#include "server/machinery/Tables.h"

using namespace RuvEntity;

namespace server {

namespace {

constexpr int kGrowthUnit = 10000;  // the tables' growth of 1.0 a level
constexpr int kBaseLevels = 9;      // a recruit is worth ten levels

// As the tables name them, in the order of the messages' fields.
constexpr const char* kColumns[] = {"HP", "DF", "ATT", "CRT", "EVD", "HRA", "RHP", "BDF"};
using Figures = std::array<int, std::size(kColumns)>;

Figures growthOf(int ability) {
    const TableRow row = table("Battle_AbilityPrototype").find("Id", ability);
    Figures growth;
    for (size_t n = 0; n < growth.size(); ++n) growth[n] = row.i(std::string(kColumns[n]) + "_Q");
    return growth;
}

Figures atLevel(const Figures& growth, int level) {
    Figures figures;
    for (size_t n = 0; n < figures.size(); ++n) {
        // A growth of 25000 at level 1 gives 25000 * 10 / 10000 = 25. The product is taken in 64
        // bits, as it could pass the range of int before the division.
        figures[n] = static_cast<int>(int64_t{growth[n]} * (level + kBaseLevels) / kGrowthUnit);
    }
    figures[0] = std::max(figures[0], 1);  // nobody comes dead
    return figures;
}

// Equipment has its figures in the plain columns, as HP, where growth is in HP_Q. They are added
// after the level has been multiplied in, so they don't grow with it.
void wear(Figures& figures, const TableRow& equipment) {
    for (size_t n = 0; n < figures.size(); ++n) figures[n] += equipment.i(kColumns[n]);
}

// HP 100, DF 10 and ATT 20 with nothing else add up to 100 + 100 + 160 = 360 tenths, a fight of
// 36; a remainder is dropped.
int fightOf(const Figures& figures) {
    constexpr Figures kWeights = {1, 10, 8, 4, 4, 4, 5, 6};  // in tenths
    int fight = 0;
    for (size_t n = 0; n < figures.size(); ++n) fight += figures[n] * kWeights[n];
    return fight / 10;
}

template <class Message>
void setGrowth(Message& message, const Figures& growth) {
    message.set_hpq(growth[0]);
    message.set_dfq(growth[1]);
    message.set_attq(growth[2]);
    message.set_crtq(growth[3]);
    message.set_evdq(growth[4]);
    message.set_hraq(growth[5]);
    message.set_rhpq(growth[6]);
    message.set_bdfq(growth[7]);
}

// `unit` is a row of the commanders or the soldiers, which name their places alike.
BattleInfo battleInfo(const std::string& guid, int id, const TableRow& unit, const Figures& figures) {
    BattleInfo info;
    info.set_guid(guid);
    info.set_prototypeid(static_cast<uint32_t>(id));
    info.set_positionarea(static_cast<uint32_t>(unit.i("Space")));
    info.set_armytype(static_cast<uint32_t>(unit.i("DfType")));
    info.set_priorityattack(static_cast<uint32_t>(unit.i("AttackSpace")));
    info.set_currenthp(static_cast<uint32_t>(figures[0]));
    info.set_maxhp(static_cast<uint32_t>(figures[0]));
    info.set_df(figures[1]);
    info.set_att(figures[2]);
    info.set_crt(figures[3]);
    info.set_evd(figures[4]);
    info.set_hra(figures[5]);
    info.set_rhp(figures[6]);
    info.set_bdf(figures[7]);
    info.set_reg(unit.i("REnergy"));
    info.set_leg(unit.i("MaxEnergy"));
    info.set_rbo(unit.i("RBoEnergy"));
    return info;
}

}  // namespace

int commanderId(int gender) { return gender == 1 ? 1000 : 1001; }

CMD_CRT_STC_ABILITYINFO abilityOf(const Player& player) {
    const int id = commanderId(player.gender);
    const TableRow commander = table("Cmad_Commander").find("Id", id);
    const Figures growth = growthOf(commander.i("AbilityId"));
    Figures figures = atLevel(growth, player.level);
    for (const auto& [slot, piece] : player.equipment) wear(figures, table("Cmad_Equipment").find("Id", piece));

    CMD_CRT_STC_ABILITYINFO ability;
    // info refers to the copy inside the message, so the setters below still reach the reply.
    // battleInfo leaves level, quality and star to its callers.
    BattleInfo& info = *ability.mutable_ability() = battleInfo(player.guid, id, commander, figures);
    info.set_level(static_cast<uint32_t>(player.level));
    info.set_quality(0);
    info.set_star(0);
    ability.set_prototypeid(info.prototypeid());
    setGrowth(ability, growth);
    ability.set_fight(fightOf(figures));
    return ability;
}

SoldierInfo infoOf(const Soldier& soldier) {
    const TableRow unit = table("Solr_Soldier").find("Id", soldier.id);
    const TableRow star = table("Solr_SoldierStar").find("Id", soldier.id, "Star", soldier.star);
    const Figures growth = growthOf((star ? star : unit).i("AbilityId"));  // a boss has no stars to gain
    // Qualities gained above the template's own count as levels: level 10 and quality 3 on a
    // template of quality 1 are computed as level 12.
    Figures figures = atLevel(growth, soldier.level + std::max(0, soldier.quality - unit.i("Quality")));

    // Adds a piece's figures and answers its id, so that what is counted and what is listed come
    // from the same row.
    const auto putOn = [&](int quality, int slot) {
        const TableRow slots = table("Solr_SoldierQuality").find("Id", soldier.id, "Quality", quality);
        const int id = slots.i("EquipHole" + std::to_string(slot));
        wear(figures, table("Prop_ItemEquipment").find("Id", id));
        return id;
    };
    // Qualities already left behind count with all their slots: from template quality 1 to quality
    // 3 these are 1 and 2, twelve pieces. The present quality counts further down, with only the
    // slots in worn.
    for (int quality = unit.i("Quality"); quality < soldier.quality; ++quality) {
        for (int slot = 1; slot <= kSoldierSlots; ++slot) putOn(quality, slot);
    }

    SoldierInfo info;
    for (int slot : soldier.worn) {
        SoldierEquipment& equipment = *info.add_equipment();
        equipment.set_index(slot);
        equipment.set_template_id(putOn(soldier.quality, slot));
    }
    int index = 0;
    for (int id : unit.numbers("SkillId")) {
        SoldierSkill& skill = *info.add_skill_info();
        skill.set_index(++index);
        skill.set_template_id(id);
    }

    // The figures must be complete by now, as battleInfo copies them; both loops that call putOn
    // come before.
    BattleInfo& battle = *info.mutable_battle_info() = battleInfo(soldier.guid, soldier.id, unit, figures);
    battle.set_quality(static_cast<uint32_t>(soldier.quality));
    battle.set_star(static_cast<uint32_t>(soldier.star));
    battle.set_level(static_cast<uint32_t>(soldier.level));
    info.set_quality(soldier.quality);
    info.set_star(soldier.star);
    info.set_level(soldier.level);
    info.set_exp(soldier.exp);
    info.set_maxexp(expOfLevel("Solr_SoldierLevelConfig", soldier.level));
    setGrowth(info, growth);
    info.set_fight(fightOf(figures));
    return info;
}

bool isRecruitable(const TableRow& soldier) { return soldier.i("Type") == 1; }

bool isSoldierCard(const TableRow& item) { return item.i("Type") == static_cast<int>(PropType::soldierCard); }

Soldier recruit(int id, std::string guid) {
    const TableRow unit = table("Solr_Soldier").find("Id", id);
    Soldier soldier;
    soldier.guid = std::move(guid);
    soldier.id = id;
    soldier.quality = unit.i("Quality");
    soldier.star = unit.i("Star");
    return soldier;
}

bool ownsKind(const Player& player, int id) {
    return std::any_of(player.soldiers.begin(), player.soldiers.end(), [id](const Soldier& s) { return s.id == id; });
}

// Exp is a running total, so a level takes the difference to the one before: with 300 at level 4
// and 450 at level 5, level 5 takes 150.
int expOfLevel(const std::string& name, int level) {
    const Table& levels = table(name);
    if (!levels.find("Level", level + 1)) return 0;
    return levels.find("Level", level).i("Exp") - levels.find("Level", level - 1).i("Exp");
}

}  // namespace server
