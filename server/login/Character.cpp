// The commander's creation, and what a new player starts with.
#include "character.pb.h"
#include "common.pb.h"
#include "server/State.h"
#include "server/Time.h"
#include "server/machinery/Handlers.h"
#include "server/machinery/Limits.h"
#include "server/machinery/PracticeServer.h"
#include "server/machinery/Tables.h"
#include "server/machinery/Writing.h"
#include "server/player/Guides.h"
#include "server/player/Levels.h"
#include "server/player/Supplies.h"
#include "server/player/Training.h"
#include "server/player/Units.h"

using namespace RuvEntity;

namespace server {

namespace {

constexpr int kFirstDollars = 1000, kFirstGold = 50;  // all else has to be earned
// `mobilise` puts all of them into the formation as well.
constexpr size_t kFirstSoldiers = 3;
constexpr int kEquipmentSlots = 6;

// Forbidden words have an answer of their own, while any other fault of writing shares one.
// Whether the name is taken is asked last, of a name that is otherwise fit.
ErrorCode checkName(const Players& players, const std::string& name) {
    const WritingFault fault = checkWriting(name, kNameLength);
    if (fault == WritingFault::illegal) return Character_NameIllegal;
    if (fault != WritingFault::none) return Character_NameError;
    return players.isNameTaken(name) ? Character_NameAlreadyHave : Success;
}

void equip(Player& player) {
    // Slots are numbered from 1, as in the table's Type column. A slot that has no row stays
    // empty.
    for (int slot = 1; slot <= kEquipmentSlots; ++slot) {
        if (const TableRow first = table("Cmad_Equipment").find("Type", slot)) player.equipment[slot] = first.i("Id");
    }
}

void mobilise(Player& player, Players& players) {
    for (const TableRow& unit : table("Solr_Soldier")) {
        // Recruits in the order of the table. Once there are three, the remaining rows are passed
        // over, and a table with fewer recruitable units gives fewer.
        if (!isRecruitable(unit) || player.soldiers.size() == kFirstSoldiers) continue;
        player.soldiers.push_back(recruit(unit.i("Id"), players.newGuid()));
        // The formation names soldiers by guid, so it must get the one that was just drawn for
        // this soldier.
        player.formation.soldiers.push_back(player.soldiers.back().guid);
    }
}

void create(Session& session, Player& newcomer, const CMD_CRT_CTS_CREATE& request) {
    Players& players = session.server.players;
    // The guid is the mark of a commander: empty until he is created. A repeated request therefore
    // changes nothing.
    if (!newcomer.guid.empty()) return session.reply(Character_AlreadyHave);
    // Works because `Success` is zero. The name is checked before the account is asked for, so a
    // refused one leaves nothing half made.
    if (const ErrorCode wrong = checkName(players, request.name())) return session.reply(wrong);

    Player& player = players.ofAccount(session.account);
    // Until now the session played its own `newcomer`. It has to point to the account's player
    // from here on, or what he does next would go to the placeholder.
    session.player = &player;
    player.guid = players.newGuid();
    player.name = request.name();
    player.gender = request.gender();
    player.icon = table("Cmad_Commander").find("Id", commanderId(player.gender)).s("Icon");
    player.purse = {{Coin, kFirstDollars}, {Gold, kFirstGold}};
    // Stamina and skill points start full.
    player.stamina.points = staminaRule(player).limit;
    player.skillPoints.points = skillPointRule().limit;
    equip(player);
    mobilise(player, players);
    learnSkills(player);
    // Comes after `learnSkills`, since `battleSkills` is given the player as he then stands.
    player.formation.skills = battleSkills(player);
    beginGuides(player);
    // The same two steps that `enter` takes for a returning player. It stops short of them for a
    // newcomer, so they are made up for here, before his data goes out.
    beginDay(player);
    refill(player);

    session.reply(Success);
    sendPlayerData(session, player);
}

}  // namespace

void addCharacter(Handlers& handlers) { handlers.add(create); }

}  // namespace server
