/*
 * Builds the table that leads from a request's code to its function, and refuses what can't be
 * served. The add functions fill one Handlers object at the first call of handlers(); from then on
 * handle() only looks codes up in it.
 */
#include "server/machinery/Handlers.h"

#include "engine/base/Log.h"
#include "server/Player.h"

namespace server {

// The features, each in the file of its name.
void addLogin(Handlers&);
void addAccounts(Handlers&);
void addCharacter(Handlers&);
void addGuides(Handlers&);
void addSoldiers(Handlers&);
void addEquipment(Handlers&);
void addSkills(Handlers&);
void addItems(Handlers&);
void addStamina(Handlers&);
void addRecharge(Handlers&);
void addProfile(Handlers&);
void addBattles(Handlers&);
void addFormation(Handlers&);
void addChapters(Handlers&);
void addDungeons(Handlers&);
void addSignIn(Handlers&);
void addFactory(Handlers&);
void addEvents(Handlers&);
void addGiftCodes(Handlers&);
void addTasks(Handlers&);
void addDraws(Handlers&);
void addShops(Handlers&);
void addArena(Handlers&);
void addRankings(Handlers&);
void addMines(Handlers&);
void addRobbing(Handlers&);
void addMineLog(Handlers&);
void addTower(Handlers&);
void addMonsters(Handlers&);
void addChat(Handlers&);
void addMail(Handlers&);
void addGuilds(Handlers&);

const Handlers& handlers() {
    // Filled within the initializer, so the table can be const and is built just once. A feature
    // missing from the list below has its requests refused by handle(); if two add the same code,
    // the later one replaces the earlier.
    static const Handlers all = [] {
        Handlers handlers;
        for (auto add :
             {addLogin,   addAccounts, addCharacter, addGuides,   addSoldiers,  addEquipment, addSkills,   addItems,
              addStamina, addRecharge, addProfile,   addBattles,  addFormation, addChapters,  addDungeons, addSignIn,
              addFactory, addEvents,   addGiftCodes, addTasks,    addDraws,     addShops,     addTower,    addMines,
              addRobbing, addMineLog,  addArena,     addRankings, addMonsters,  addChat,      addMail,     addGuilds}) {
            add(handlers);
        }
        return handlers;
    }();
    return all;
}

void Handlers::handle(Session& session, const Frame& frame) const {
    const auto found = all_.find(frame.code);
    if (found != all_.end())
        found->second(session, frame.body);
    else
        refuse(session, "has no function yet");
}

// Creating a commander is the one request let through without a guid, since nobody could get one
// otherwise. It goes by session.request, which must already hold the current code.
const char* Handlers::obstacleTo(const Session& session) {
    if (!session.player) return "comes before the login";
    const bool hasCommander = !session.player->guid.empty();
    return hasCommander || session.request == RuvEntity::CRT_CTS_CREATE ? nullptr : "needs a commander";
}

// The reason completes the sentence in the log, as in "the request ... needs a commander".
void Handlers::refuse(Session& session, const char* reason) {
    engine::logWarning("the request %s %s", nameOf(session.request).c_str(), reason);
    constexpr int kNotEntered = 0;  // the gateway says 1 for a welcome
    session.reply(session.request == RuvEntity::LG_CTG_LOGIN ? kNotEntered : RuvEntity::Fail);
}

}  // namespace server
