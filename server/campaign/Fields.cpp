#include "server/campaign/Fields.h"

#include <algorithm>

#include "server/State.h"
#include "server/player/Goods.h"
#include "server/player/Levels.h"
#include "server/player/Units.h"

using namespace RuvEntity;

namespace server {

TableRow fieldOf(int id) { return table("BattleField_Config").find("ID", id); }
TableRow dropOf(int field) { return table("BattleField_Reward").find("ID", fieldOf(field).i("RewardID")); }

// The soldiers come first: the result screen lets them rise as far as the commander's level allowed before the win.
void payAndLearn(Session& session, Player& player, const OpenBattle& battle, int stamina, bool isFirstWin) {
    pay(session, player, {{Stamina, std::min(stamina, player.stamina.points)}});
    const TableRow drop = dropOf(battle.subject);
    std::vector<Soldier> trained;
    for (const std::string& guid : battle.soldiers) {
        Soldier* const soldier = findSoldier(player, guid);
        if (!soldier) continue;
        train(player, *soldier, drop.i(isFirstWin ? "FirstPassSoldierExp" : "SoldierExp"));
        trained.push_back(*soldier);
    }
    sendSoldiers(session, trained, SoldierUpdate::changed);
    gainExperience(session, player, drop.i("CharacterExp"));
}

}  // namespace server
