// The saved formations, and how the figures in them stand.
#include "Classes/battle/KovBattleManager.h"
#include "Classes/player/KovCommandManager.h"
#include "server/State.h"
#include "tests/player/ManagerTest.h"
#include "tests/player/PlayerTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

using Guids = std::vector<std::string>;

// Compares the battle manager's formations with what the server sends, and checks how they react
// when soldiers retire or fall. A formation is two lists of guids, ground and sky, with the
// commander among them, plus skills kept as indexes rather than template ids. The formation for
// the tower is held apart and set directly here. The last test leaves the server out and reads the
// display sizes of models from a table.
KovBattleManager& battles() { return *KovBattleManager::sharedInstance(); }

// A new player has a rifleman, a rocketeer and a drone.
class FormationTest : public ManagerTest {
protected:
    std::string soldier(size_t index) { return player().soldiers[index].guid; }
};

TEST_F(FormationTest, TheLastFormationOfTheServerHolds) {
    const int airStrike = KovCommandManager::sharedInstance()->getSkillIndexByTemplateId(player().formation.skills[0]);
    EXPECT_EQ(battles().getvSelfLandDatas(), (Guids{player().guid, soldier(0), soldier(1)}));
    EXPECT_EQ(battles().getvSelfSkyDatas(), Guids{soldier(2)});
    EXPECT_EQ(battles().getvSelScienceSkills(), std::vector{airStrike});

    listen({"MSG_BATTLE_UpdateFormation"});
    // MergeFrom appends repeated fields, so this one message carries the old formation and the new
    // one. Both are applied in turn, which is why the update is posted twice, and the second
    // remains.
    CMD_BATTLE_STC_FORMATION message = server::formation(player());
    // The unknown guid and the unknown skill are dropped. The commander is not named among the
    // soldiers: his form places him, here in the sky.
    player().formation = {MACHINE_SKY, {"nobody", soldier(1)}, {5001}};
    message.MergeFrom(server::formation(player()));
    push(message);
    EXPECT_EQ(battles().getvSelfLandDatas(), Guids{soldier(1)});
    EXPECT_EQ(battles().getvSelfSkyDatas(), Guids{player().guid});
    EXPECT_TRUE(battles().getvSelScienceSkills().empty());
    EXPECT_EQ(me().GetCommander()->getnTemplateId_BAttack(), 1006);
    EXPECT_EQ(posted, "BATTLE_UpdateFormation BATTLE_UpdateFormation ");
}

TEST_F(FormationTest, TheRetiredAndTheFallenLeave) {
    const std::string retired = soldier(0), fallen = soldier(1), hurt = soldier(2);
    battles().setvSelfLandDatas_pvp_tower({player().guid, retired, fallen});
    battles().setvSelfSkyDatas_pvp_tower({hurt});
    ask([&] { me().onDeleteSoldier_Req({retired}); });
    EXPECT_EQ(battles().getvSelfLandDatas(), (Guids{player().guid, fallen}));

    // The commander keeps his place even at zero, unlike the soldier beside him. The tiny rest of
    // the third figure still counts as alive, so a cutoff for zero must lie below it.
    me().GetCommander()->setfPreTowerHp(0);
    me().GetArmsByInstanceId(fallen)->setfPreTowerHp(0);
    me().GetArmsByInstanceId(hurt)->setfPreTowerHp(0.00002f);
    battles().RemoveTowerZeroHpArms();
    EXPECT_EQ(battles().getvSelfLandDatas_pvp_tower(), Guids{player().guid});
    EXPECT_EQ(battles().getvSelfSkyDatas_pvp_tower(), Guids{hurt});
}

using DisplayModelTest = PlayerTest;

TEST_F(DisplayModelTest, SizesFollowTheScreenAndPointsDoNot) {
    // The second row with id 1 replaces the first as a whole: the flip set by the first does not
    // survive.
    writeTable("Battle_ModelArg", R"({"Id":"1","BFlipX":"1"},
        {"Id":"1","AnP":"0.5|0.25","ShP4":"1|0.75","ModelSize":"160|80","ShowModelSize":"200|100|-10|20"})");
    load();
    // At a scale of 2 the sizes and the offset are halved, 160 by 80 to 80 by 40, while the anchor
    // and shot points are fractions of the model and stay. The scale is set before init() is
    // called.
    director().setContentScale(2);
    battles().init();
    const KovBUModelData& model = *battles().GetModelDataFromId(1);
    EXPECT_EQ(model.gettAnPoint(), (Point{0.5f, 0.25f}));
    EXPECT_EQ(model.gettShotSSPoint(), (Point{1, 0.75f}));
    EXPECT_EQ(model.getsModelSize(), (Size{80, 40}));
    EXPECT_EQ(model.getsShowModelSize(), (Size{100, 50}));
    EXPECT_EQ(model.gettShowModelOffset(), (Point{-5, 10}));
    EXPECT_FALSE(model.getbDefaultFlipX());
    EXPECT_EQ(battles().GetModelDataFromId(2), nullptr);
}

}  // namespace
