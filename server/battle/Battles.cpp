// How a battle ends: by the game's report, which is believed as far as it is possible, or by the player's leaving.
#include "server/battle/Battles.h"

#include <algorithm>
#include <utility>

#include "Classes/framework/data/Bounded.h"
#include "server/campaign/Chapters.h"
#include "server/campaign/Dungeons.h"
#include "server/economy/Shops.h"
#include "server/machinery/Handlers.h"
#include "server/player/Goods.h"
#include "server/player/Guides.h"
#include "server/player/Lessons.h"
#include "server/pvp/Arena.h"
#include "server/pvp/Monsters.h"
#include "server/pvp/Robbing.h"
#include "server/pvp/Tower.h"
#include "server/social/Diligence.h"

using namespace RuvEntity;

namespace server {

using Report = CMD_BATTLE_CTS_BATTLEEND;

static std::map<int, int> coolDownsOf(const google::protobuf::RepeatedPtrField<SkillStatus>& skills) {
    std::map<int, int> seconds;
    for (const SkillStatus& skill : skills) seconds[bounded(skill.skillid())] = bounded(skill.cd());
    return seconds;
}

std::optional<Outcome> outcomeOf(const OpenBattle& battle, const Report& report) {
    constexpr int kMostStars = 3;
    Outcome outcome;
    outcome.isWon = report.result() == Report::AttackerWin;
    outcome.stars = bounded(report.star());
    const bool earnsStars = outcome.isWon && battle.source != BST_Random;
    const bool isPossible = earnsStars ? outcome.stars >= 1 && outcome.stars <= kMostStars : outcome.stars == 0;
    if (battle.guid.empty() || report.battleguid() != battle.guid || !isPossible) return std::nullopt;

    outcome.own = {{}, bounded(report.attackerenegy()), coolDownsOf(report.attackerskills())};
    outcome.rival = {{}, bounded(report.defenderenegy()), coolDownsOf(report.defenderskills())};
    for (const auto* units : {&report.attackers(), &report.defenders()}) {  // the game lists both sides in the first
        for (const BattleElementStatus& unit : *units) {
            const bool isRival = std::count(battle.rivals.begin(), battle.rivals.end(), unit.guid()) > 0;
            (isRival ? outcome.rival : outcome.own).health[unit.guid()] = bounded(unit.currenthp());
        }
    }
    return outcome;
}

// A win brings the spoils, whatever its source. All else is the source's own matter.
static void settle(Session& session, Player& player, const OpenBattle& battle, const Outcome& outcome) {
    countBattle(player);
    if (outcome.isWon)
        give(session, player, goodsOf(battle.spoils));
    else
        openLesson(session, player, kFirstDefeat);
    if (battle.source == BST_Chapter) settleChapter(session, player, battle, outcome);
    if (battle.source == BST_Random) settleMonster(session, player, outcome);
    if (battle.source == BST_DupRes) settleDungeon(session, player, battle, outcome);
    if (battle.source == BST_Area) settleArena(session, player, battle, outcome);
    if (battle.source == BST_Tower) settleTower(session, player, battle, outcome);
    if (battle.source == BST_Mining) settleRobbery(session, player, outcome);
    // Only on the way back from these does the game look for a trader; after any other he would come and go unseen.
    const bool isLookedFor = battle.source == BST_Chapter || battle.source == BST_DupRes;
    if (outcome.isWon && isLookedFor) mayBringTrader(session, player, Occasion::wonBattle);
}

static CMD_BATTLE_STC_BATTLEENDRESPONSE end(Session& session, Player& player, const Report& report) {
    if (const std::optional<Outcome> outcome = outcomeOf(player.battle, report))
        settle(session, player, std::exchange(player.battle, {}), *outcome);
    return {};
}

static ErrorCode cancel(Session&, Player& player, const CMD_BATTLE_CTS_CANCLEBATTLE&) {
    player.battle = {};
    return Success;
}

void addBattles(Handlers& handlers) {
    handlers.add(end);
    handlers.add(cancel);
}

}  // namespace server
