// The tutorial: the game goes through a lesson by itself and reports each step.
#include "server/player/Guides.h"

#include <algorithm>
#include <utility>

#include "server/State.h"
#include "server/economy/Tasks.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/player/Units.h"

using namespace RuvEntity;

namespace server {

constexpr int kFirstBattle = 133001001, kFirstBattleWon = 133001005;
constexpr int kFirstCards[] = {113004, 113005};  // medic and gunner, who have fought in it

static TableRow stepOf(int id) { return table("Guide_StepConfig").find("ID", id); }

void beginGuides(Player& player) {
    if (!player.wonFirstBattle) player.guides.insert(kFirstBattle);
}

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

// The cards go out each time, since the game waits for them; the soldiers come once.
static void endFirstBattle(Session& session, Player& player) {
    for (int step = kFirstBattle; step <= kFirstBattleWon; ++step) player.guides.erase(step);
    const bool isRepeat = std::exchange(player.wonFirstBattle, true);

    CMD_CRT_STC_SPECIALSOLDIER cards;
    std::vector<Soldier> recruits;
    for (const int card : kFirstCards) {
        cards.add_soldiers(card);
        const int id = table("Prop_ItemPrototype").find("Id", card).i("ActionId");
        if (isRepeat || has(player, id)) continue;
        recruits.push_back(recruit(id, session.server.players.newGuid()));
        player.soldiers.push_back(recruits.back());
        player.formation.soldiers.push_back(recruits.back().guid);
    }
    if (!recruits.empty()) {
        sendSoldiers(session, recruits, SoldierUpdate::added);
        session.push(formation(player));
        countDeed(session, player, Deed::soldierKinds);
    }
    session.push(cards);
}

static void finishGuide(Session& session, Player& player, const CMD_CRT_CTS_FINISHGUIDE& request) {
    const int step = request.guideid();
    if (step == kFirstBattleWon) return endFirstBattle(session, player);
    if (player.guides.erase(step) && stepOf(step + 1)) player.guides.insert(step + 1);
    session.push(CMD_CRT_STC_FINISHGUIDERESP());
}

void addGuides(Handlers& handlers) { handlers.add(finishGuide); }

}  // namespace server
