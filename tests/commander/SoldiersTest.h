/*
 * Gives tests about soldiers a commander of level 30 and short ways to change the server's state
 * and read the client's. Soldiers are usually added before the city is entered; give goes through
 * the session and waits for the client.
 */
#pragma once
#include <algorithm>

#include "Classes/player/KovProtagonistManager.h"
#include "server/State.h"
#include "server/player/Goods.h"
#include "server/player/Units.h"
#include "tests/support/CityTest.h"

// A commander with a rifleman, a drone and an empty bag, to whom a test adds the soldiers that it needs.
class SoldiersTest : public CityTest {
protected:
    using Texts = std::vector<std::string>;

    void SetUp() override {
        CityTest::SetUp();
        prepare(30);
    }

    static KovProtagonistManager& army() { return *KovProtagonistManager::sharedInstance(); }
    static int handbookOf(int kind) { return kind + 10000; }

    // Adding another soldier can move those already in the list, so fetch one again by its guid
    // instead of keeping the reference.
    server::Soldier& enlist(int kind, const std::string& guid, int level = 1) {
        server::Soldier& soldier = player().soldiers.emplace_back(server::recruit(kind, guid));
        soldier.level = level;
        return soldier;
    }
    // The guid must exist, as the result of the search is dereferenced unchecked.
    server::Soldier& soldier(const std::string& guid) { return *server::findSoldier(player(), guid); }
    void give(int item, int count = 1) {
        server::give(session(), player(), {{RuvEntity::Item, count, item}});
        run(0.2f);
    }

    static void openList() { playScript("tap \"Menu_Show_N.png\" \n tap \"Menu_Army_N.png\" \n wait 0.3"); }

    // Counts labels with exactly this text and pictures with this name together.
    static std::ptrdiff_t shown(const std::string& what) {
        const std::vector<StageItem> stage = readStage();
        return std::count_if(stage.begin(), stage.end(),
                             [&](const StageItem& item) { return item.text == what || item.picture == what; });
    }
    std::ptrdiff_t sent(int32_t code) const {
        return std::count_if(requests.begin(), requests.end(), [code](const Frame& one) { return one.code == code; });
    }
};
