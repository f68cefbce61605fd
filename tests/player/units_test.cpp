// Units and what the tables say of their progress.
#include <climits>

#include "Classes/player/KovProtagonistManager.h"
#include "character.pb.h"
#include "tests/player/PlayerTest.h"

namespace {

class UnitsTest : public PlayerTest {};

TEST_F(UnitsTest, TheCommanderHasAFormBeforeTheServerSpeaks) {
    load();
    // Nothing but load() has run here, so form 1000 and the name "undo" are what a commander holds
    // until a message brings others.
    KovCommander* commander = player().GetCommander();
    EXPECT_EQ(commander->getsName(), "undo");
    EXPECT_EQ(commander->getpBaseData(), player().GetCommanderById(1000));
    EXPECT_EQ(commander->getnTemplateId_BPvpTower(), 1000);
    EXPECT_EQ(commander->GetSkeletonFile(), "Image/Skeleton/1000.atlas");
    // Naming the instance is enough to make the player's lookup find it. An id that nobody has
    // gives nullptr instead of falling back to the commander.
    commander->setsInstanceID("me");
    EXPECT_EQ(player().GetUnitDataByInstanceId("me"), commander);
    EXPECT_EQ(player().GetUnitDataByInstanceId("nobody"), nullptr);
    // A commander made outside the player starts without a form, so callers must reckon with null
    // base data.
    EXPECT_EQ(engine::Ref<KovCommander>(new KovCommander)->getpBaseData(), nullptr);
}

TEST_F(UnitsTest, TheFirstFormThatTheServerTellsIsCopiedOnce) {
    load();
    KovCommander& commander = *player().GetCommander();
    // Plays one ability message in which only the form is set.
    const auto tell = [&](uint32_t form) {
        RuvEntity::CMD_CRT_STC_ABILITYINFO info;
        info.mutable_ability()->set_prototypeid(form);
        commander.setValue(info);
    };
    const auto forms = [&] {
        return std::vector{commander.getnTemplateId_BAttack(), commander.getnTemplateId_BPvpTower(),
                           commander.getnTemplateId_BPvpdef(), commander.getnTemplateId_BPvpMine()};
    };
    // This read must not pin form 1000, for the first message still has to decide the base data.
    commander.getpBaseData();  // too early to be right
    tell(1001);
    // Round brackets make four copies of 1001; braces would make the two elements 4 and 1001.
    EXPECT_EQ(forms(), std::vector(4, 1001));

    // A form picked by hand must outlive the next message. After 1005 arrives only the plain
    // template id follows it: base data and the other three stay at 1001, and the tower keeps
    // 1003.
    commander.setnTemplateId_BPvpTower(1003);
    tell(1005);
    EXPECT_EQ(commander.getnTemplateId(), 1005);
    EXPECT_EQ(commander.getpBaseData(), player().GetCommanderById(1001));
    EXPECT_EQ(forms(), (std::vector{1001, 1003, 1001, 1001}));
}

TEST_F(UnitsTest, TutorialUnitsFitThePlayer) {
    load();
    player().GetCommander()->setnEnergySecondUp(2);
    const Table battle("Guide_FirstBattle");
    // The same table row is read for two forms, so whatever differs between the rounds has to come
    // from the player's commander and not from the row.
    for (int form : {1000, 1001}) {
        player().GetCommander()->setpBaseData(player().GetCommanderById(form));
        engine::Ref<KovCommander> commander = new KovCommander;
        commander->setValue(*battle.begin());
        EXPECT_EQ(commander->getpBaseData()->getnCmadId(), form);
        EXPECT_EQ(commander->getnMaxEnergy(), player().GetCommanderById(form)->getnMaxEnergy());
        EXPECT_EQ(commander->getnEnergySecondUp(), 2);
        EXPECT_EQ(commander->getvGSTempSkillIds().size(), 4u);
    }
    engine::Ref<KovArms> arms = new KovArms;
    arms->setValue(battle.find("IsArms", 1));
    EXPECT_GT(arms->getnHp(), 0);
    EXPECT_EQ(arms->getnMaxHp(), arms->getnHp());
    EXPECT_EQ(arms->getpBaseData(), player().GetSoldierById(arms->getnTemplateId()));
}

TEST_F(UnitsTest, AnOpponentTakesItsForm) {
    load();
    RuvEntity::BattleInfo info;
    info.set_prototypeid(1006);
    info.set_maxhp(500);
    info.set_currenthp(200);
    engine::Ref<KovCommander> commander = new KovCommander;
    commander->setValue(info);
    EXPECT_EQ(commander->getnHp(), 200);
    EXPECT_EQ(commander->getnMaxHp(), 500);
    // The message carries neither space nor armour type, so these two are not copied from it.
    EXPECT_EQ(commander->getnSpace(), 0);
    EXPECT_EQ(commander->getnArmorType(), 1);
}

TEST_F(UnitsTest, StepsCostTheDifferenceOfTwoRows) {
    // Tables have to be written before load() reads them. Exp is a running total here: level 1
    // takes 100 and level 2 takes 250 - 100 = 150, while level 3, the last row, answers -1 just
    // like the absent level 4.
    writeTable("Solr_SoldierLevelConfig",
               R"({"Level":"1","Exp":"100"},{"Level":"2","Exp":"250"},{"Level":"3","Exp":"500"})");
    // Star 2 stands here twice and the later row counts: 30 - 10 = 20 pieces and 25 - 5 = 20
    // coins. The earlier row would have given 99 - 10 = 89.
    writeTable("Solr_SoldierStar", R"({"Id":"7","Star":"1","Count":"10","Coin":"5"},{"Id":"7","Star":"2","Count":"99"},
        {"Id":"7","Star":"2","Count":"30","Coin":"25"})");
    writeTable("Stamina_NeedGoldConfig", R"({"BuyCount":"1","NeedGold":"20"},{"BuyCount":"2","NeedGold":"30"})");
    load();
    const std::vector<int> levels = {100, 150, -1, -1};
    for (size_t i = 0; i < levels.size(); ++i) {
        EXPECT_EQ(player().getCurLevelMaxExp(static_cast<int>(i) + 1), levels[i]) << "level " << i + 1;
    }
    EXPECT_EQ(player().getStarUpNeedCount(7, 1), 20);
    EXPECT_EQ(player().getStarUpNeedMoney(7, 1), 20);
    EXPECT_EQ(player().getStarUpNeedCount(7, 2), -1);
    // A step needs the row of the next star, and INT_MAX has no next number, so it must end in -1
    // without an overflow.
    EXPECT_EQ(player().getStarUpNeedCount(7, INT_MAX), -1);
    EXPECT_EQ(player().getStarUpNeedMoney(7, INT_MAX), -1);
    EXPECT_EQ(player().staminaPrices().priceAfter(0), 20);
    // The price after n purchases is that of purchase n + 1, and past the last row the last price,
    // 30, stays.
    for (int purchases : {1, 5, INT_MAX}) EXPECT_EQ(player().staminaPrices().priceAfter(purchases), 30);
    EXPECT_EQ(player().getStamainaMaxByLevle(0), -1);
}

TEST_F(UnitsTest, HintsAndRewardsReadTheirCells) {
    writeTable("CMD_OpenHintConfig", R"({"Id":"1","Type":"2","ImageType":"0","Image":"a","Action":"open|soon"},
        {"Id":"2","ImageType":"1","Image":"a","Action":"open"},{"Id":"3","ImageType":"2","Image":"960"},
        {"Id":"4","ImageType":"9"})");
    writeTable("CMD_LevelOpenHint", R"({"Level":"5","HintId":"3|1"})");
    writeTable("Solr_SoldierLevelReward", R"({"Level":"1","Items":""},{"Level":"2","Items":"105|4"})");
    load();
    // ImageType decides how the cell is read: 0 adds ".png", 1 adds the battlefield folder as
    // well, 2 keeps "960" as it stands, and the unknown 9 gives an empty name.
    const char* images[] = {"a.png", "Image/Dungeons/BattleField/a.png", "960", ""};
    for (int id = 1; id <= 4; ++id) EXPECT_EQ(player().getOpenHintById(id)->getsImage(), images[id - 1]);
    // The cell "open|soon" holds two actions, the second of which is the trailer's.
    EXPECT_EQ(player().getOpenHintById(1)->getsTrailerAction(), "soon");
    EXPECT_EQ(player().getOpenHintById(2)->getsAction(), "open");
    // The ids keep the order of the cell "3|1" and are not sorted.
    EXPECT_EQ(player().getHintByLevel(5), (std::vector<int>{3, 1}));
    EXPECT_TRUE(player().getHintByLevel(6).empty());
    // An empty cell still gives a reward object, with item 0, so the row can be told from a
    // missing one.
    EXPECT_EQ(player().getSoldierLevelReward(1)->getnItemId(), 0);
    EXPECT_EQ(player().getSoldierLevelReward(2)->getnItemCount(), 4);
}

TEST_F(UnitsTest, WhoWearsAPieceOfEquipment) {
    load();
    // The piece is taken from a soldier's own list, so the search back from it must lead to that
    // same object, compared by pointer.
    const int equip = player().getSolrSoldierQuality(102001, 1)->getvEquipList()[0];
    const auto wearers = player().getSoldierByEquipId(equip);
    ASSERT_FALSE(wearers.empty());
    EXPECT_EQ(wearers[0], player().getSolrSoldierQuality(102001, 1));
}

}  // namespace
