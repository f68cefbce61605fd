/*
 * Starts battles for measuring without going through the screens. A chapter's battle is requested
 * through the campaign, while encounters and duels are opened by the server code on the game's own
 * session. The table at the end gives each kind a name, a function that starts it and the place it
 * starts from.
 */
#include "benchmarks/Battles.h"

#include <stdexcept>

#include "Classes/battle/KovBattleManager.h"
#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "server/Veteran.h"
#include "server/player/Guides.h"

using namespace RuvEntity;

constexpr int kDungeonField = 1431003, kMonstersField = 1410205;

// Throws for an unknown id, so the callers can use the field without a check.
static KovBattleField& fieldOf(int id) {
    KovBattleField* const field = campaign().getBattleFieldById(id);
    if (!field) throw std::runtime_error("there is no field " + std::to_string(id));
    return *field;
}

void challenge(int field) { campaign().challenge(fieldOf(field)); }

void startEncounter(PracticeGame& game, BattleSourceType source, const server::Encounter& encounter) {
    KovBattleField& field = fieldOf(encounter.subject);
    // The campaign and the battle manager learn of the field before the server opens the battle on
    // it.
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

// One who has just been created; the login leads her into the first battle.
static void startFirstBattle(PracticeGame& game) {
    server::Player recruit;
    recruit.guid = recruit.name = game.player().name;
    recruit.icon = game.player().icon;
    server::beginGuides(recruit);
    // Replaces the whole player, of whom only name and icon are kept, and has to happen before the
    // login is run.
    game.player() = recruit;
    game.measure(kLogIn, Until::itsEnd);
}

static void startMonster(PracticeGame& game) {
    server::Encounter encounter = server::encounterOn(kMonstersField);
    // However many waves the field has, only the first is fought.
    encounter.waves.resize(1);
    startEncounter(game, BST_Random, encounter);
}

// The lambdas capture nothing, which lets them stand as plain function pointers. Only "first"
// begins at launch; the others keep the default, the city.
const std::vector<BattleKind> kBattles = {
    {"chapter", [](PracticeGame&) { challenge(kLastField); }},
    {"arena", [](PracticeGame& game) { startDuel(game, BST_Area); }},
    {"tower", [](PracticeGame& game) { startDuel(game, BST_Tower); }},
    {"mine", [](PracticeGame& game) { startDuel(game, BST_Mining); }},
    {"dungeon", [](PracticeGame& game) { startEncounter(game, BST_DupRes, server::encounterOn(kDungeonField)); }},
    {"monster", startMonster},
    {"first", startFirstBattle, From::launch},
    {"tech", [](PracticeGame&) { battle().NativeStartTechBattle(); }},
};

bool showsResult() { return scenes().isLayerExist(KovLayerIndex::battleResult); }
