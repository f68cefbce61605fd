#include "benchmarks/Battles.h"

#include <stdexcept>

#include "Classes/battle/KovBattleManager.h"
#include "Classes/campaign/KovDungeonsManager.h"
#include "server/Veteran.h"

using namespace RuvEntity;

static KovBattleField& fieldOf(int id) {
    KovBattleField* const field = campaign().getBattleFieldById(id);
    if (!field) throw std::runtime_error("there is no field " + std::to_string(id));
    return *field;
}

void challenge(int field) { campaign().challenge(fieldOf(field)); }

void startEncounter(PracticeGame& game, BattleSourceType source, const server::Encounter& encounter) {
    KovBattleField& field = fieldOf(encounter.subject);
    campaign().setpCurField(&field);
    battle().setsBattleImage(field.getsBattleImage());
    server::openPveBattle(game.session(), game.player(), source, encounter);
}

void startDuel(PracticeGame& game, BattleSourceType source) {
    // The tower has a formation of its own, which only its screens choose.
    battle().setvSelfLandDatas_pvp_tower(battle().getvSelfLandDatas());
    battle().setvSelfSkyDatas_pvp_tower(battle().getvSelfSkyDatas());
    battle().setvSelScienceSkills_pvp_tower(battle().getvSelScienceSkills());

    server::Player rival;
    rival.name = "Bea";
    server::makeVeteran(rival);
    server::openPvpBattle(game.session(), game.player(), source, rival);
}
