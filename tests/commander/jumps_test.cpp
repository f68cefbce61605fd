// From a popup that tells where an item is found to its field on the map, and back with what was won there.
#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/framework/text/Text.h"
#include "tests/battle/BattleTest.h"

using namespace engine;

namespace {

using Index = KovLayerIndex;

// The ids must match the tables, since the tests find rows, pictures and counts through them.
constexpr int kWetSocks = 1410001, kLifeguard = 1410004, kNightWatch = 1420001;
constexpr int kAlloy = 105022, kSteel = 105021, kPlainRadio = 114061, kMedicBook = 112004, kReport = 105001;
constexpr Size kScreens[] = {{1136, 640}, {2048, 1536}};
constexpr const char* kReturn = "Public_Btn_FanHui_N.png";

class JumpTest : public BattleTest {
protected:
    // The width in the name keeps the pictures of the two screens apart, such as map_1136.png and
    // map_2048.png.
    void shot(const std::string& name) {
        playScript(formatText("wait 0.3 \n shot %s_%d.png", {name, director().frameSize().width}));
    }

    // Taps its row, finds it marked on the map with this count of the wanted item, and opens its detail.
    void jumpTo(int id, const std::string& count) {
        const KovBattleField& field = *campaign().getBattleFieldById(id);
        const std::string building = "Image/Dungeons/BattleField/BFBuilding_" + field.getsImage() + ".png";
        touch(field.getsName());
        shot("map");
        EXPECT_TRUE(shows("(Owned: " + count + ")"));
        // It is enough that the ring's centre lies in the building's box, so the ring may be
        // larger than the building.
        const Rect ring = boxOf("Public_V2_Guid_Quan1.png");
        EXPECT_TRUE(boxOf(building).contains({ring.x + ring.width / 2, ring.y + ring.height / 2}));
        EXPECT_FALSE(shows("Menu_Show_N.png"));
        touch(building);
    }
    // Expects the field's detail on top, as jumpTo leaves it. Two returns are needed, one from the
    // detail and one from the map.
    void sweepAndReturn(const std::string& button) {
        touch(button);
        playScript("until \"Extra rewards\" 20 \n tap \"OK\" \n gone \"Extra rewards\"");
        touch(kReturn), touch(kReturn);
    }
    static void expectOn(Index view, Index popup) {
        EXPECT_EQ(scenes().getCurrentViewIndex(), view);
        EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), popup);
    }
};

TEST_F(JumpTest, FromAnItemOfTheBagToASweep) {
    for (const Size screen : kScreens) {
        // Both passes of the loop use one player, so what the first has changed is set anew here.
        // With 0 in the second place, one sweep leaves "2/3".
        player().passed[kNightWatch] = {3, 0};
        player().bag = {{kAlloy, 4}, {kReport, 1}};
        enterCity(screen);
        for (const char* what : {"Menu_Show_N.png", "Menu_Bag_N.png", "Item_Alloy.png", "Details"}) touch(what);
        // y grows upwards, so these drags pull the list up and bring its lower rows into reach
        // before jumpTo taps one.
        playScript("drag 568 100 568 500 0.1 \n drag 568 100 568 500 0.1 \n wait 2");
        jumpTo(kNightWatch, "4");
        sweepAndReturn("Sweep");
        shot("back");
        expectOn(Index::pack, Index::packDetail);
        EXPECT_TRUE(shows("2/3"));
        playScript("tap 30 320 \n gone \"Night watch\"");
    }
}

TEST_F(JumpTest, FromAChainOfRecipesToAFight) {
    for (const Size screen : kScreens) {
        // Three steel are needed and two are there. The battle's spoils below add the third, which
        // turns "2/3" into "3/3".
        player().bag = {{kPlainRadio, 2}, {kSteel, 2}};
        // The first pass ends with the radio worn, so the second would find nothing to get without
        // this.
        player().soldiers.front().worn.clear();
        enterCity(screen);
        features().soldierInfo(player().soldiers.front().guid);  // who needs a field radio
        for (const char* what : {"Gear_Radio.png", "Get it", "Item_Steel.png"}) touch(what);
        jumpTo(kWetSocks, "2/3");
        touch("i18n/Image/PublicUI/Public_V2_Fight_N.png");
        awaitScene(Index::battleScene);
        player().battle.spoils.items = {{kSteel, 1}};
        awaitResult();
        playScript("until \"Stats\" 30 \n tap \"OK\"");
        awaitScene(Index::mainScene);
        EXPECT_TRUE(shows("(Owned: 3/3)"));
        // After a fight the map itself is shown, so one return leads back, against two after a
        // sweep.
        touch(kReturn);
        expectOn(Index::soldierInfo, Index::exchange);
        touch("Back");
        shot("back");
        touch("Make"), touch("Put on");
        EXPECT_EQ(player().soldiers.front().worn, std::set<int>{6});
    }
}

TEST_F(JumpTest, FromAKindNotYetOwnedToASeriesOfSweeps) {
    player().soldiers.resize(2);
    // The formation shrinks with the army, so that it has no place for a soldier who is gone.
    player().formation.soldiers.resize(2);
    for (const Size screen : kScreens) {
        player().bag = {{kMedicBook, 5}, {kReport, 10}};
        player().stamina.points = 100;
        enterCity(screen);
        for (const char* what : {"Menu_Show_N.png", "Menu_Army_N.png", "Medic"}) touch(what);
        jumpTo(kLifeguard, "5");
        sweepAndReturn("Sweep ×10");
        shot("back");
        expectOn(Index::soldierRecruit, Index::newSoldierInfo);
        // The number won isn't fixed here, so the text expected below is built from the server's
        // bag. This assertion makes sure that it differs from the old "5/20".
        ASSERT_GT(player().bag[kMedicBook], 5);
        EXPECT_TRUE(shows(std::to_string(player().bag[kMedicBook]) + "/20"));
        EXPECT_FALSE(shows("5/20"));
    }
}

}  // namespace
