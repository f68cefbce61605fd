/*
 * Turns a `Player` into the messages from which the game shows him. The functions that take a
 * const player read his data and the tables and return one part of it as a message; they neither
 * change nor send anything. `soldiers` and `skills` take a list instead, so that they can also
 * carry mere additions or changes. `sendSoldiers` spreads a long list over several messages.
 * `sendPlayerData` pushes the parts in an order that puts soldiers and skills before what refers
 * to them, and closes with the message that says the data is complete.
 */
#include "server/State.h"

#include <algorithm>

#include "server/campaign/Chapters.h"
#include "server/campaign/Dungeons.h"
#include "server/economy/Draws.h"
#include "server/economy/Events.h"
#include "server/economy/Factory.h"
#include "server/economy/Shops.h"
#include "server/economy/SignIn.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Tables.h"
#include "server/player/Recharge.h"
#include "server/player/Supplies.h"
#include "server/player/Units.h"
#include "server/pvp/Arena.h"
#include "server/pvp/Mines.h"
#include "server/pvp/Monsters.h"
#include "server/pvp/Tower.h"
#include "server/social/Chat.h"
#include "server/social/Guilds.h"
#include "server/social/Mail.h"

using namespace RuvEntity;

namespace server {

CMD_CRT_STC_BASEINFO baseInfo(const Player& player) {
    CMD_CRT_STC_BASEINFO info;
    info.set_guid(player.guid);
    info.set_icon(player.icon);
    info.set_name(player.name);
    info.set_level(player.level);
    info.set_exp(player.exp);
    info.set_maxexp(expOfLevel("Cmad_LevelUpConfig", player.level));
    info.set_gender(player.gender);
    info.set_maxfight(0);
    return info;
}

CMD_RESOURCE_STC_INFO resources(const Player& player) {
    CMD_RESOURCE_STC_INFO info;
    info.set_isupdate(0);
    // Just these two of the purse's currencies travel here. One that the purse lacks is sent as 0
    // rather than left out, so even an empty purse gives two entries.
    for (int type : {Coin, Gold}) {
        const auto found = player.purse.find(type);
        resourceData& data = *info.add_datalist();
        data.set_type(type);
        data.set_value(found == player.purse.end() ? 0 : found->second);
    }
    return info;
}

CMD_VIP_STC_BASEINFO vip(const Player& player) {
    const Table& levels = table("Vip_LevelConfig");
    const auto hasLevel = [&](int level) { return bool(levels.find("VipLevel", level)); };
    // `VipExp` is the total at which a level ends, counted from the very start and not from that
    // level's beginning.
    const auto endOf = [&](int level) { return levels.find("VipLevel", level).i("VipExp"); };
    int level = 0, begin = 0;
    // Climbs while there is a next level and the points reach the end of this one; `begin` takes
    // that end before `level` moves on. Say levels 0 to 3 exist and the first three end at 100,
    // 300 and 600: 350 points stop at level 2 with `begin` 300, and 50 of 300 are shown. Exactly
    // 100 points are level 1 already.
    for (; hasLevel(level + 1) && player.vipExp >= endOf(level); ++level) begin = endOf(level);

    CMD_VIP_STC_BASEINFO info;
    info.set_viplevel(level);
    info.set_curexp(player.vipExp - begin);
    // At the top there is no next level to fill up to, so the maximum is 0, while the points above
    // `begin` go on counting.
    info.set_maxexp(hasLevel(level + 1) ? endOf(level) - begin : 0);
    info.set_isupdate(0);
    return info;
}

CMD_STAMINA_STC_SENDSTAMINAINFO stamina(const Player& player) {
    // Unlike the rule for skill points, this one is asked for with the player. It serves both the
    // limit and the waiting time, so that the two agree.
    const SupplyRule rule = staminaRule(player);
    CMD_STAMINA_STC_SENDSTAMINAINFO info;
    info.set_currstamina(player.stamina.points);
    info.set_currmaxstamina(rule.limit);
    info.set_nextaddtime(secondsToNext(player.stamina, rule));
    info.set_hasbuycount(player.stamina.bought);
    // The number of purchases allowed belongs to the VIP level, which `vip` works out from
    // `vipExp`.
    info.set_totalcount(table("Vip_LevelConfig").find("VipLevel", vip(player).viplevel()).i("BuyStaminaTimes"));
    return info;
}

CMD_ITEM_STC_BAGINFO bag(const Player& player) {
    CMD_ITEM_STC_BAGINFO info;
    for (const auto& [id, count] : player.bag) {
        ItemInfo& item = *info.add_item_list();
        item.set_template_id(id);
        item.set_count(count);
    }
    return info;
}

CMD_SOLR_STC_SOLDIERINFO soldiers(const std::vector<Soldier>& list, SoldierUpdate kind) {
    CMD_SOLR_STC_SOLDIERINFO info;
    // The enumerator's number goes into the message: `changed` is 0, `added` 1 and `whole` 2.
    // Reordering the enum would change what is sent.
    info.set_isupdate(static_cast<int>(kind));
    for (const Soldier& soldier : list) *info.add_soldier_list() = infoOf(soldier);
    return info;
}

CMD_CRT_STC_EQUIPMENT equipment(const Player& player) {
    CMD_CRT_STC_EQUIPMENT info;
    info.set_isupdate(0);
    for (const auto& [slot, id] : player.equipment) {
        Equipment& piece = *info.add_equipment_list();
        piece.set_index(slot);
        piece.set_template_id(id);
    }
    return info;
}

CMD_CRT_STC_SKILL skills(const std::vector<int>& list, SkillUpdate kind) {
    CMD_CRT_STC_SKILL info;
    // Numbered differently from the soldiers' kinds: here `whole` is 0 and `changed` is 1.
    info.set_isupdate(static_cast<int>(kind));
    for (int id : list) info.add_skill_list()->set_template_id(id);
    return info;
}

CMD_CRT_STC_SKILL_POINT skillPoints(const Player& player) {
    const SupplyRule rule = skillPointRule();
    CMD_CRT_STC_SKILL_POINT info;
    info.set_currpoint(player.skillPoints.points);
    info.set_maxpoint(rule.limit);
    info.set_cooldowntime(secondsToNext(player.skillPoints, rule));
    info.set_buytimes(player.skillPoints.bought);
    return info;
}

// Each of the commander's levels brings a point.
CMD_CRT_STC_TalentSKILL talents(const Player& player) {
    // These values must match `Type` in the talent table, since `spent` is filled by the one and
    // read by the other.
    enum Tree { attack, defence };
    CMD_CRT_STC_TalentSKILL info;
    std::map<int, int> spent;
    for (int id : player.talents) {
        const TableRow talent = table("Cmad_TalentSkill").find("Id", id);
        spent[talent.i("Type")] += talent.i("NeedAPoint");
        // A talent is left out of the list if the next id is owned too, though its points still
        // count. With 11, 12 and 21 owned, 12 and 21 are listed.
        const bool isHighest = std::count(player.talents.begin(), player.talents.end(), id + 1) == 0;
        if (isHighest) info.add_talentskill_list()->set_template_id(id);
    }
    info.set_isupdate(2);
    // The points left follow from the level: at level 35 with 6 spent in each tree, 35 - 6 - 6 =
    // 23. For a tree without talents the map makes an entry of 0.
    info.set_skillpoint(player.level - spent[attack] - spent[defence]);
    info.set_attackpoint(spent[attack]);
    info.set_defencepoint(spent[defence]);
    info.set_resetcount(player.talentResets);
    return info;
}

CMD_BATTLE_STC_FORMATION formation(const Player& player) {
    CMD_BATTLE_STC_FORMATION message;
    FormationInfo& info = *message.add_formations();
    info.set_type(PVE);
    info.set_commanderform(static_cast<CommanderFormType>(player.formation.form));
    for (const std::string& guid : player.formation.soldiers) info.add_soldierlist(guid);
    for (int id : player.formation.skills) info.add_skilllist(static_cast<uint32_t>(id));
    return message;
}

CMD_CRT_STC_CURRENTGUIDES guides(const Player& player) {
    CMD_CRT_STC_CURRENTGUIDES info;
    info.set_isupdate(false);
    for (int id : player.guides) info.add_guideids(id);
    return info;
}

void sendSoldiers(Session& session, const std::vector<Soldier>& list, SoldierUpdate kind) {
    // A second whole list would drop the first; so the rest come as recruits, and the game marks them new.
    const SoldierUpdate rest = kind == SoldierUpdate::whole ? SoldierUpdate::added : kind;
    // The function handed over sets the kind of the messages after the first. `changed` and
    // `added` stay what they are.
    session.pushList(soldiers(list, kind), &CMD_SOLR_STC_SOLDIERINFO::mutable_soldier_list,
                     [rest](auto& next) { next.set_isupdate(static_cast<int>(rest)); });
}

// `turnDay` calls this too, in a running session, when the player's day has moved back. So it
// can't count on a game that has no data yet.
void sendPlayerData(Session& session, Player& player) {
    session.push(baseInfo(player));
    session.push(abilityOf(player));
    session.push(resources(player));
    session.push(stamina(player));
    session.push(vip(player));
    sendRecharge(session, player);
    session.push(bag(player));
    sendSoldiers(session, player.soldiers, SoldierUpdate::whole);
    markDiggers(session, player);
    session.push(equipment(player));
    session.push(skills(player.skills, SkillUpdate::whole));
    session.push(skillPoints(player));
    session.push(talents(player));
    session.push(formation(player));  // names soldiers and skills
    session.push(chapters(player));
    session.push(dungeons(player));
    sendArena(session, player);  // names soldiers and skills too
    sendTower(session, player);
    session.push(factory(player));
    session.push(signIns(player));
    session.push(freeDraws(player));
    sendMining(session, player);
    sendMonster(session, player);
    sendShops(session, player);
    sendEvents(session, player);
    sendTasks(session, player);  // after the events, since it makes the city look at them
    sendGuild(session, player);
    sendChat(session, player);
    sendMail(session, player);
    session.push(guides(player));  // decide what the game does at the end

    // A part that is added to this function belongs above these lines, or the game is told that it
    // has everything too early.
    CMD_CRT_STC_SendInfoFinish end;
    end.set_result(Success);
    session.push(end);
}

}  // namespace server
