#pragma once
#include <functional>
#include <memory>
#include <string>

class FormationStore;
class KovBaseView;

// What a formation is for.
enum class BattleType_Formation { chapter = 1, arena, arenaDefence, pvpTower, dungeon, miningDig, miningRob };

// All that the formation screen is told by the feature that opens it.
struct FormationSetup {
    BattleType_Formation mode = BattleType_Formation::chapter;
    std::shared_ptr<FormationStore> store;
    std::string scene;  // a file of "Image/Dungeons/GoImage/", without its ending
    std::function<void(KovBaseView& screen)> fight;
    std::function<int(int fightValue)> output{};  // of the mine that is dug, when nobody is fought
};
