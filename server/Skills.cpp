// The commander's science skills, and the points that raise them.
#include <algorithm>

#include "Classes/player/PriceLadder.h"
#include "server/Goods.h"
#include "server/Handlers.h"
#include "server/State.h"
#include "server/Tables.h"

using namespace RuvEntity;

namespace server {

// Each level of a skill is a row of its own, so raising a skill swaps its id for the next one. The
// request must name the level that the player holds now.
static ErrorCode raise(Session& session, Player& player, const CMD_CRT_CTS_UpSkillLevel& request) {
    const int id = request.template_id();
    if (player.level < setting("OpenUpSkillLevel")) return Character_LessOpenUpSkillLevel;
    if (std::count(player.skills.begin(), player.skills.end(), id) == 0) return Character_LackSkillInfo;
    const Table& levels = table("Cmad_CommanderSkillConfig");
    const TableRow now = levels.find("Id", id), next = levels.find("Id", id + 1);
    if (!next) return Character_LackSkillConfig;
    // The level needed comes from the row to be reached, the price from the row to be left.
    if (player.level < next.i("UpgradeLevel")) return Character_MaxSkillLevel;
    const Goods price = {{SkillPoint, now.i("SkillPoint")}, {Coin, now.i("Coin")}};
    if (const ErrorCode shortage = pay(session, player, price)) return shortage;

    // The formation names skills by the same ids, so it has to change too, or it would keep a
    // level that the player no longer has.
    for (auto* list : {&player.skills, &player.formation.skills}) std::replace(list->begin(), list->end(), id, id + 1);
    CMD_CRT_STC_SKILL change;
    change.set_isupdate(1);
    change.add_skill_list()->set_template_id(id + 1);
    session.push(change);
    return Success;
}

static ErrorCode buyPoints(Session& session, Player& player, const CMD_CRT_CTS_BUYSKILLPOINT&) {
    int& bought = player.skillPoints.bought;
    const PriceLadder prices(table("Cmad_BuySkillPointConfig"), "Times", "Gold");
    // The first purchase of the day asks for the price of number 1. The count goes up after
    // payment, so a refusal doesn't make the next try dearer.
    if (const ErrorCode shortage = pay(session, player, {{Gold, prices.price(bought + 1)}})) return shortage;
    ++bought;
    give(session, player, {{SkillPoint, setting("BuySkillPointCount")}});
    return Success;
}

static CMD_CRT_STC_SKILL_POINT tellPoints(Session&, Player& player, const CMD_CRT_CTS_SKILL_POINT&) {
    return skillPoints(player);
}

void addSkills(Handlers& handlers) {
    handlers.add(raise);
    handlers.add(buyPoints);
    handlers.add(tellPoints);
}

}  // namespace server
