// The tutorial: the game goes through a lesson by itself and reports each step.
#include "server/player/Guides.h"

#include <algorithm>

#include "server/State.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/player/Units.h"

using namespace RuvEntity;

namespace server {

constexpr int kFirstBattleWon = 133001005;
constexpr int kSoldierCard = 7;  // type of item
constexpr size_t kFirstCards = 2;

static TableRow stepOf(int id) { return table("Guide_StepConfig").find("ID", id); }

void resumeGuides(Player& player) {
    std::set<int> resumed;
    for (int id : player.guides) {
        while (!stepOf(id).b("IsKeyPoint") && stepOf(id - 1)) --id;
        resumed.insert(id);
    }
    player.guides = resumed;
}

static bool has(const Player& player, int soldier) {
    return std::any_of(player.soldiers.begin(), player.soldiers.end(),
                       [&](const Soldier& s) { return s.id == soldier; });
}

// Soldiers that the player doesn't have yet, and their cards, without which the game would wait for ever.
static void rewardFirstBattle(Session& session, Player& player) {
    CMD_CRT_STC_SPECIALSOLDIER cards;
    std::vector<Soldier> recruits;
    for (const TableRow& item : table("Prop_ItemPrototype")) {
        if (item.i("Type") != kSoldierCard || has(player, item.i("ActionId"))) continue;
        cards.add_soldiers(item.i("Id"));
        recruits.push_back(recruit(item.i("ActionId"), session.server.players.newGuid()));
        if (recruits.size() == kFirstCards) break;
    }
    player.soldiers.insert(player.soldiers.end(), recruits.begin(), recruits.end());
    sendSoldiers(session, recruits, SoldierUpdate::added);
    session.push(cards);
}

static void finishGuide(Session& session, Player& player, const CMD_CRT_CTS_FINISHGUIDE& request) {
    const int step = request.guideid();
    if (player.guides.erase(step) && stepOf(step + 1)) player.guides.insert(step + 1);
    if (step == kFirstBattleWon)
        rewardFirstBattle(session, player);
    else
        session.push(CMD_CRT_STC_FINISHGUIDERESP());
}

void addGuides(Handlers& handlers) { handlers.add(finishGuide); }

}  // namespace server
