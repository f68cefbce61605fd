/*
 * Fills the slots of the shared feature table that belong to arena, mines, rankings, monsters and
 * tower, so that the hub, the loading screen and the battles reach them without including their
 * headers. Nothing is opened or loaded here: a manager's init runs when its loading step is
 * called, and a screen is made when its slot is. The managers are reached through accessors inside
 * the lambdas, hence at the time of the call.
 */
#include "Classes/pvp/PvpFeatures.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/main/KovMainButtonId.h"
#include "Classes/pvp/arena/KovArenaLayer.h"
#include "Classes/pvp/arena/KovArenaManager.h"
#include "Classes/pvp/arena/KovArenaRewardLayer.h"
#include "Classes/pvp/mining/KovMiningLayer.h"
#include "Classes/pvp/mining/KovMiningLogReward.h"
#include "Classes/pvp/monster/KovMainViewMoster.h"
#include "Classes/pvp/monster/KovRandomMosterManager.h"
#include "Classes/pvp/ranking/KovRankingListLayer.h"
#include "Classes/pvp/tower/KovPvpTowerLayer.h"
#include "Classes/pvp/tower/KovPvpTowerManager.h"

static void addArena() {
    features().loadingSteps["KovArenaManager"] = [] { arena().init(); };
    features().hub[KovMainButtonId::arena].create = KovArenaLayer::create;
    features().arenaCoins = [] { return arena().getnArenaCoin(); };
    // KovArenaManager calls this when the server reports a new best rank.
    features().bestRank = [](int oldBest, int newBest, int gold) {
        scenes().pushPopupLayer(KovArenaRewardLayer::create(oldBest, newBest, gold), KovAnimationType::grow);
    };
    // First down to the arena, then a new list of rivals, since a fight can have moved the ranks.
    features().backFromArena = [] {
        scenes().popToView(KovLayerIndex::arena);
        arena().refreshEnemy();
    };
}

static void addMining() {
    features().loadingSteps["KovMiningManager"] = [] { mining().init(); };
    features().hub[KovMainButtonId::mining].create = KovMiningLayer::create;
    features().backFromMine = KovMiningLayer::backFromBattle;
    features().mineLogReward = KovMiningLogReward::show;
}

static void addRankings() {
    // The hub calls its slots without arguments, so the kind of ranking is settled here.
    features().hub[KovMainButtonId::ranking].create = [] {
        return KovRankingListLayer::create(RuvEntity::Arena_RealTime);
    };
    features().ranking = KovRankingListLayer::show;
}

static void addMonsters() {
    features().loadingSteps["KovRandomMosterManager"] = [] { monsters().init(); };
    features().monster = KovMainViewMoster::create;
}

void addPvpFeatures() {
    addMonsters();
    addRankings();
    addMining();
    addArena();
    features().loadingSteps["KovPvpTowerManager"] = [] { pvpTower().init(); };
    features().hub[KovMainButtonId::pvpTower].create = KovPvpTowerLayer::create;
    features().towerCoins = [] { return pvpTower().getnTowerCoin(); };
    features().towerDifficulty = [] { return static_cast<int>(pvpTower().getnHardLevel()); };
    features().backFromTower = backToTower;
}
