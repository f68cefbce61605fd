// The commander's science skills and talents, and the points that raise them.
#include <algorithm>

#include "Classes/player/PriceLadder.h"
#include "server/State.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/pvp/Mines.h"

using namespace RuvEntity;

namespace server {

// A skill's levels are rows with consecutive ids, so raising it means putting id + 1 in place of
// id wherever the player's id is kept. All refusals come before that, with the payment last.
static ErrorCode raise(Session& session, Player& player, const CMD_CRT_CTS_UpSkillLevel& request) {
    const int id = request.template_id();
    if (player.level < setting("OpenUpSkillLevel")) return Character_LessOpenUpSkillLevel;
    if (std::count(player.skills.begin(), player.skills.end(), id) == 0) return Character_LackSkillInfo;
    const Table& levels = table("Cmad_CommanderSkillConfig");
    const TableRow now = levels.find("Id", id), next = levels.find("Id", id + 1);
    if (!next) return Character_LackSkillConfig;
    if (player.level < next.i("UpgradeLevel")) return Character_MaxSkillLevel;
    // The price stands in the row of the present level, while the commander's level that is
    // required stands in the next one.
    const Goods price = {{SkillPoint, now.i("SkillPoint")}, {Coin, now.i("Coin")}};
    if (const ErrorCode shortage = pay(session, player, price)) return shortage;

    // The battle line-ups keep copies of the id. Left alone, they would name a level that is no
    // longer among his skills.
    for (auto* list : {&player.skills, &player.formation.skills, &player.arena.defence.skills})
        std::replace(list->begin(), list->end(), id, id + 1);
    replaceInMines(player, id, id + 1);
    session.push(skills({id + 1}, SkillUpdate::changed));
    countDeed(session, player, Deed::skillRaised);
    return Success;
}

static ErrorCode buyPoints(Session& session, Player& player, const CMD_CRT_CTS_BUYSKILLPOINT&) {
    // A reference, so that the increment below lands in the player. The price is taken before it,
    // from the number of earlier purchases.
    int& bought = player.skillPoints.bought;
    const PriceLadder prices(table("Cmad_BuySkillPointConfig"), "Times", "Gold");
    if (const ErrorCode shortage = pay(session, player, {{Gold, prices.priceAfter(bought)}})) return shortage;
    ++bought;
    give(session, player, {{SkillPoint, setting("BuySkillPointCount")}});
    return Success;
}

static CMD_CRT_STC_SKILL_POINT tellPoints(Session&, Player& player, const CMD_CRT_CTS_SKILL_POINT&) {
    return skillPoints(player);
}

static ErrorCode learnTalent(Session& session, Player& player, const CMD_CRT_CTS_UpTalentSkillLevel& request) {
    const auto knows = [&](int id) { return std::count(player.talents.begin(), player.talents.end(), id) > 0; };
    const TableRow talent = table("Cmad_TalentSkill").find("Id", request.template_id());
    if (!talent) return Character_LackTalentConfig;
    if (knows(talent.i("Id"))) return Character_AlreadyHaveTalentSkill;
    // A NeedASkillId of 0 means that nothing has to come first. The talent's own level only
    // decides which refusal he sees: above 1 he lacks the level before, otherwise another talent.
    if (const int before = talent.i("NeedASkillId"); before != 0 && !knows(before)) {
        return talent.i("Level") > 1 ? Character_LackPreLevelTalentSkill : Character_LackPreTalentSkill;
    }
    // Counted before the new talent is added, so a talent can't help to meet its own TotalPoint.
    const CMD_CRT_STC_TalentSKILL points = talents(player);
    // Type 0 is measured by the points in attack, and any other type by those in defence. This is
    // a threshold and not a price; the free points are checked separately below.
    const int inTree = talent.i("Type") == 0 ? points.attackpoint() : points.defencepoint();
    if (inTree < talent.i("TotalPoint")) return Character_LessTalentTotalPoint;
    if (points.skillpoint() < talent.i("NeedAPoint")) return Character_LessTalentPoint;
    player.talents.push_back(talent.i("Id"));
    session.push(talents(player));
    return Success;
}

// Forgets all talents at once for a price that depends on earlier resets. With no talents it
// refuses before any gold is asked for, and the counter rises only after the payment.
static ErrorCode forgetTalents(Session& session, Player& player) {
    if (player.talents.empty()) return Character_LackTalentInfo;
    const PriceLadder prices(table("Cmad_TalentResetCost"), "Count", "Gold");
    if (const ErrorCode shortage = pay(session, player, {{Gold, prices.priceAfter(player.talentResets)}}))
        return shortage;
    ++player.talentResets;
    player.talents.clear();
    session.push(talents(player));
    return Success;
}

static CMD_CRT_STC_ResetTalentPoint resetTalents(Session& session, Player& player,
                                                 const CMD_CRT_CTS_ResetTalentPoint&) {
    CMD_CRT_STC_ResetTalentPoint reply;
    reply.set_result(forgetTalents(session, player));
    // Read after the attempt, so it includes this reset if it succeeded and is the old count if it
    // was refused.
    reply.set_resetcount(player.talentResets);
    return reply;
}

void addSkills(Handlers& handlers) {
    handlers.add(raise);
    handlers.add(buyPoints);
    handlers.add(tellPoints);
    handlers.add(learnTalent);
    handlers.add(resetTalents);
}

}  // namespace server
