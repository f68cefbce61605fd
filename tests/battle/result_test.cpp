// What the player sees after a battle: stars, drops, experience, advice, statistics, and the ways out.
#include <set>

#include "Classes/battle/result/FailureHints.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/widgets/ExperienceBar.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "tests/battle/BattleTest.h"
#include "tests/support/GuideMenus.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr const char *kStar = "Public_Func_XingXing_1.png", *kStarFrame = "Public_Func_XingXing2.png",
                     *kLevelUp = "Image/Public/Public_LevelUp.png", *kConfirm = "Public_V2_Btn_Huang_N.png",
                     *kGreen = "Image/Public/Public_V2_ProBar_04_LvTiao.png",
                     *kYellow = "Image/Public/Public_V2_ProBar_04_HuangTiao.png";
constexpr int kManual = 105002, kNoItem = 999, kFirstField = 1410001, kDeadly = 1'000'000;
constexpr Size kPhone{1136, 640}, kTablet{2048, 1536};

// Runs a whole fight, opens the result and reads it off the stage. A field can be swapped in
// through the hook in features(), which is shared by the whole program and therefore saved and put
// back around each test.
class ResultTest : public BattleTest {
protected:
    // The field that made-up battles are fought on.
    void standOn(FieldFacts field) {
        // Overwrites the music that the caller may have set, so a test need only fill in the facts
        // it is about.
        field.music = 136000006;
        // The lambda holds its own copy of the field, since it is called long after the caller's
        // local has gone.
        features().currentField = [field] { return std::optional(field); };
    }
    // The hook goes back before the base tears down, so nothing after this test meets a made-up
    // field.
    void TearDown() override {
        features().currentField = realField_;
        BattleTest::TearDown();
    }
    void SetUp() override {
        BattleTest::SetUp();
        realField_ = features().currentField;
    }

    // Up to the frame in which the result opens, in long ones.
    void fightOn() {
        // A round either taps a talk away or steps 0.1 seconds, never both. The 2000 rounds end a
        // fight that hangs after at most 200 seconds of battle time.
        for (int i = 0; i < 2000 && !scenes().isLayerExist(KovLayerIndex::battleResult); ++i) {
            if (!tapTalk()) director().step(0.1f);
        }
        // A failed ASSERT leaves just this helper. The calling test goes on, and its own checks
        // will then fail as well.
        ASSERT_TRUE(scenes().isLayerExist(KovLayerIndex::battleResult));
    }

    void confirm() {
        touch("OK");
        awaitScene(KovLayerIndex::mainScene);
    }

    // Of the popup on top, in drawing order.
    static std::vector<StageItem> all(const std::string& what) {
        std::vector<StageItem> found;
        for (const StageItem& item : readStage()) {
            // Climbs from the item to the root of the top popup. Items of the scene below run out
            // of parents, end at null and are left out.
            const Node* above = item.node;
            while (above && above != scenes().getCurrentPopupLayer()->getpUILayer()) above = above->parent();
            // Whole strings are compared, with the text and with the picture: "3" finds a label
            // that reads just 3, not one that contains it.
            if (above && (item.text == what || item.picture == what)) found.push_back(item);
        }
        return found;
    }
    static size_t count(const std::string& what) { return all(what).size(); }

private:
    decltype(Features::currentField) realField_;
};

// The tests on this fixture run once for each screen size, which enter() passes on to the city.
class ResultOnScreens : public ResultTest, public testing::WithParamInterface<Size> {
protected:
    void enter() { enterCity(GetParam()); }
};
// The names hang on the order of the values: index 0 is the phone.
INSTANTIATE_TEST_SUITE_P(, ResultOnScreens, testing::Values(kPhone, kTablet),
                         [](const auto& screen) { return screen.index == 0 ? "Phone" : "Tablet"; });

}  // namespace

TEST_F(ResultTest, UnitsRiseByTheirOwnRulesAndStopAtTheirLimit) {
    enterCity();
    // The same kind of soldier is tried with a limit of 3 and with the highest level there is,
    // because a full unit ends differently in the two cases.
    const LevelRules soldier{true, 3}, commander = LevelRules::ofCommander();
    const LevelRules freeSoldier{true, KovProtagonistManager::sharedInstance()->getSoliderMaxLevel()};
    const int first = soldier.needOf(1), second = soldier.needOf(2), third = soldier.needOf(3);
    // A soldier rises on exceeding the need and a commander on reaching it. With 6 points, a gain
    // of first - 6 fills the soldier's bar at level 1, and one point more gives level 2 with 1
    // over. The commander's exact need already gives level 2 with 0. INT_MAX on top of 6 points
    // would overflow a plain int sum, and a soldier at level 4 under a limit of 3 keeps what he
    // has.
    const struct {
        const LevelRules& rules;
        Experience from;
        int gain;
        Experience to;
        bool isFull;
    } cases[] = {
        {soldier, {1, 6}, 0, {1, 6}, false},
        {soldier, {1, 6}, first - 6, {1, first}, false},
        {soldier, {1, 6}, first - 5, {2, 1}, false},
        {soldier, {1, 0}, first + second + 30, {3, 30}, false},
        {soldier, {1, 6}, INT_MAX, {3, third}, true},
        {soldier, {4, 7}, 500, {4, 7}, true},
        {freeSoldier, {1, 0}, INT_MAX, {freeSoldier.limit, 0}, true},
        {commander, {1, 5}, commander.needOf(1) - 5, {2, 0}, false},
        {commander, {1, 5}, INT_MAX, {commander.limit, 0}, true},
    };
    for (const auto& one : cases) {
        // The distance from the start of the array is the row's index, which a failure then names.
        SCOPED_TRACE(&one - cases);
        const Experience end = afterGain(one.from, one.gain, one.rules);
        EXPECT_EQ(std::pair(end.level, end.exp), std::pair(one.to.level, one.to.exp));
        EXPECT_EQ(one.rules.isFull(end), one.isFull);
    }
}

TEST_F(ResultTest, ABarAnnouncesEachLevelOnceAndTakesItsTimeWhateverTheFrames) {
    enterCity();
    // One frame is far shorter than a rise of half a second, the other longer than half of it, so
    // several levels may pass within one step.
    for (const float frameSeconds : {0.01f, 0.26f}) {
        ExperienceBar* const bar = ExperienceBar::create({"Public_V2_ProBar_04_Di.png", kGreen, kYellow}, {true, 20});
        director().scene()->addChild(bar);
        Experience shown;
        std::vector<bool> shines;
        bar->onShown = [&](Experience now, bool) { shown = now; };
        bar->onLevelUp = [&](bool shine) { shines.push_back(shine); };
        // The second call comes while the first still runs. It has to queue behind it: half a
        // second each makes the one second expected below.
        bar->doUpEffect({1, 80}, {4, 30}, 0.5f);
        bar->doUpEffect({4, 30}, {5, 9}, 0.5f);
        float seconds = 0;
        // Ends when the last value is shown, or after two seconds if it never comes.
        for (; seconds < 2 && !(shown.level == 5 && shown.exp == 9); seconds += frameSeconds)
            director().step(frameSeconds);
        EXPECT_NEAR(seconds, 1, frameSeconds * 1.5f);
        // From 1 to 4 are three levels, of which the first shines. From 4 to 5 is one, and it
        // shines again because it begins a new rise.
        EXPECT_EQ(shines, (std::vector<bool>{true, false, false, true}));
        // The callbacks refer to locals of this pass, so the bar must be gone before they are.
        bar->removeFromParent();
    }
}

TEST_F(ResultTest, HintsAreTwoDifferentOnesOrThoseThereAre) {
    EXPECT_TRUE(drawFailureHints(0).empty());
    EXPECT_EQ(drawFailureHints(1), std::vector{1});
    using Draws = std::set<std::vector<int>>;
    const auto drawsOf = [](int hints) {
        Draws draws;
        // Each possible pair has to turn up at least once for the sets to be equal. With 200 draws
        // a miss is very unlikely.
        for (int i = 0; i < 200; ++i) draws.insert(drawFailureHints(hints));
        return draws;
    };
    EXPECT_EQ(drawsOf(2), (Draws{{1, 2}, {2, 1}}));
    // Order counts, and of the six ordered pairs of three hints {2, 3} is not among those that
    // come.
    EXPECT_EQ(drawsOf(3), (Draws{{1, 2}, {1, 3}, {2, 1}, {3, 1}, {3, 2}}));
}

TEST_P(ResultOnScreens, ThreeStarsFallThenComeManyDropsAndAgainLeadsToTheField) {
    enter();
    // The view that the battle was started from, to which "Again" has to lead back at the end.
    scenes().pushView(createView(KovLayerIndex::bfDetail));
    FieldFacts field;
    field.commanderExp = 26, field.soldierExp = 520, field.firstSoldierExp = 1040;
    standOn(field);
    Rival rich;
    // The three equal manuals are to be shown as one drop with the number 3, which is counted
    // below.
    rich.drops = {kManual, kManual, kManual, 105001, 105003, 105004, 105006, 105009, kNoItem};
    startBattle(pveStart(BST_Chapter, {{rich}}, 1250));
    fightOn();
    // A star takes 0.29 seconds in all. The count is read 0.15 seconds into each, when exactly one
    // more has appeared.
    for (size_t stars = 1; stars <= 3; ++stars) {
        run(0.15f);
        EXPECT_EQ(count(kStar), stars);
        playScript("shot star" + std::to_string(stars) + ".png");
        run(0.14f);
    }
    // The way out stays hidden while the rest is still coming in.
    EXPECT_FALSE(shows("OK"));
    playScript(R"(
        wait 0.85
        shot coming.png
        until "OK"
        wait 1.5
        shot won.png)");
    EXPECT_TRUE(shows("Now you can sweep here!"));
    EXPECT_TRUE(shows("+1250"));
    EXPECT_EQ(count("EXP+520"), 6u);
    EXPECT_EQ(count("EXP+26"), 1u);
    EXPECT_EQ(count("3"), 1u);
    EXPECT_EQ(guideMenuOf(kConfirm), 1340046);

    // The row of drops is longer than its window, so it is dragged to the left before the last one
    // can be tapped.
    playScript(R"(
        drag 640 64 320 64 0.3
        wait 1
        tap 670 64
        until "Gold bar"
        shot last_drop.png
        tap 100 300
        tap "Stats"
        until "Our damage"
        shot statistics.png
        tap 100 300
        gone "Our damage"
        tap "Again")");
    awaitScene(KovLayerIndex::mainScene);
    EXPECT_EQ(views().back(), KovLayerIndex::bfDetail);
}

TEST_P(ResultOnScreens, OneStarWithoutDropsHasItsTipAndAWayOut) {
    prepare(5, {kRifleman, kRocketeer, kDrone, kMedic});
    enter();
    standOn({});
    startBattle(pveStart(BST_Chapter, {{{kRifleman, 200}}}));
    awaitFight();
    // A copy of the list, because the loop kills units that the roster's own list holds.
    const BattleRoster::Units army = battle().getvAllSelfUnits();
    int fallen = 0;
    for (KovBattleUnit* const unit : army) {
        // The commander is tested first, so he does not use up the count: the first two soldiers
        // fall and two remain.
        if (!unit->isCommander() && fallen++ < 2) unit->UnitTowerTimeOutDead();
    }
    fightOn();
    playScript("until \"OK\"\n wait 1.5\n shot won.png");
    EXPECT_EQ(count(kStar), 1u);
    EXPECT_EQ(count(kStarFrame), 3u);
    EXPECT_TRUE(shows("Lose no one for 3 stars."));
    // Four soldiers and the commander, all with the 0 of a default field.
    EXPECT_EQ(count("EXP+0"), 5u) << "the fallen are shown too";
    EXPECT_FALSE(shows("Again")) << "opens at level 6";
    confirm();
}

TEST_F(ResultTest, AMonsterAndAFieldThatIsWonOnceShowNoStarsAndNoAgain) {
    enterCity();
    FieldFacts once;
    once.isRepeatable = false;
    standOn(once);
    // The first source is a monster, which has no stars by rule. The second would have them, but
    // its field cannot be repeated.
    for (const BattleSourceType source : {BST_Random, BST_Chapter}) {
        startBattle(pveStart(source, {{{kRifleman, 1, 0, {kManual}}}}, 300));
        fightOn();
        run(0.3f);
        EXPECT_TRUE(shows("OK"));
        playScript("wait 2\n shot starless" + std::to_string(source) + ".png");
        // The counts are unsigned, so a sum of 0 means that each of them is 0.
        EXPECT_EQ(count(kStar) + count(kStarFrame) + count("Again") + count("Lose no one for 3 stars."), 0u);
        confirm();
    }
}

TEST_F(ResultTest, ASecondFingerCannotLeaveASecondTime) {
    enterCity();
    // Two views lie on the stack so that the exits can be told apart: "Again" would end on the
    // detail, "OK" on the field below it.
    scenes().pushView(createView(KovLayerIndex::battleField));
    scenes().pushView(createView(KovLayerIndex::bfDetail));
    standOn({});
    startBattle(pveStart(BST_Chapter, {{Rival{}}}));
    fightOn();
    playScript("until \"Again\"");
    // "Again" is pressed but not yet released when "OK" is tapped. The release comes second and
    // must do nothing.
    holdDuring("Again", [this] { playScript("tap \"OK\""); });
    EXPECT_EQ(scenes().getCurrentSceneIndex(), KovLayerIndex::battleScene) << "until the doors are shut";
    awaitScene(KovLayerIndex::mainScene);
    EXPECT_EQ(views().back(), KovLayerIndex::battleField);
}

// The last soldier is at the limit that the commander's level sets, and the win raises that level.
TEST_P(ResultOnScreens, BarsStartFromBeforeTheReportAndEndOnWhatTheServerGives) {
    prepare(5, {kRifleman, kDrone, kRocketeer, kGunner});
    player().exp = 140;
    const Experience before[] = {{1, 0}, {2, 100}, {4, 300}, {5, 400}};
    for (size_t i = 0; i < std::size(before); ++i)
        player().soldiers[i].level = before[i].level, player().soldiers[i].exp = before[i].exp;
    enter();
    challenge(kFirstField);
    fightOn();
    // The server's answer has reached the manager, while the label on the screen must still read
    // the old level.
    until([] { return KovProtagonistManager::sharedInstance()->GetCommander()->getnLevel() == 6; });
    EXPECT_EQ(count("Lv.5"), 1u);

    playScript("until \"EXP+104\"");
    for (int i = 1; i <= 4; ++i) playScript("wait 0.12\n shot rising" + std::to_string(i) + ".png");
    EXPECT_EQ(count(kLevelUp), 3u);
    run(1.5f);
    // all() looks at the top popup alone, so the news of the level has to go before the bars can
    // be counted.
    closeLevelNews();
    playScript("shot risen.png");
    EXPECT_EQ(count(kLevelUp), 0u);
    EXPECT_EQ(count("Lv.6"), 1u);
    EXPECT_EQ(count("Full"), 1u);

    const LevelRules rules = LevelRules::ofSoldiers();
    // The yellow bar belongs to the full soldier, so its width is the measure of 100 percent for
    // the green ones.
    const float whole = boxOf(kYellow).width;
    // Percentages are compared as multisets, since bars and soldiers may come in different orders
    // and two may be equal. Multiplying by 100 first keeps the integer division from giving 0: 30
    // of 120 is 25.
    std::multiset<int> shown{100}, given{100 * player().exp / LevelRules::ofCommander().needOf(6)};
    for (const StageItem& bar : all(kGreen)) shown.insert(static_cast<int>(100 * bar.box.width / whole));
    for (const server::Soldier& soldier : player().soldiers) {
        given.insert(100 * soldier.exp / rules.needOf(soldier.level));
        EXPECT_GE(count(std::to_string(soldier.level)), 1u);
    }
    EXPECT_EQ(shown, given);
    EXPECT_TRUE(shows("Again")) << "the new level opens it";
    confirm();
}

TEST_P(ResultOnScreens, ALossGivesAdviceAndListsTheLastWave) {
    prepare(10, {kRifleman});
    enter();
    standOn({});
    // The first wave ends the fight, so the nine of the second never stand on the field.
    startBattle(pveStart(BST_Chapter, {Wave(3, {kRocketeer, kTough, kDeadly}), Wave(9, Rival{})}));
    fightOn();
    playScript("wait 0.5\n shot lost.png");
    EXPECT_EQ(count("i18n/Image/BattleUI/BUResultLose.png"), 1u);
    // One frame for each of the two hints.
    EXPECT_EQ(count("Public_V2_Frame_LanSeMingZiKuang.png"), 2u);
    EXPECT_FALSE(shows("Again"));
    EXPECT_EQ(guideMenuOf(kConfirm), 1340045);

    playScript("tap \"Stats\"\n until \"Enemy damage\"\n shot statistics.png");
    // The list holds the nine of the last wave, not the three who won, and the empty frames are
    // drawn without any bar in them.
    EXPECT_EQ(count("Image/Army/Army_Pro_Di_Cheng.png"), 9u);
    EXPECT_EQ(count("Image/Army/Army_Pro_Cheng.png"), 0u) << "that wave never came";
    touch("Public_V2_Btn_GuanBi_N.png");
    confirm();
}

TEST_P(ResultOnScreens, TheTowersTimeOutHasItsTitleAndBothArmiesInTheStatistics) {
    prepare(10, {kRifleman, kDrone, kTank, kRocketeer});
    enter();
    // Both sides are too tough to fall, so the time runs out.
    startBattle(pvpStart(BST_Tower, {kBoy, kTough, 2}, {{kRifleman, kTough, 3}, {kHelicopter, kTough, 2}}));
    fightOn();
    playScript("wait 0.5\n shot time_out.png");
    EXPECT_EQ(count("i18n/Image/BattleUI/BUResultTimeOut.png"), 1u);

    playScript("tap \"Stats\"\n until \"Enemy damage\"\n shot statistics.png");
    // The commander and his four soldiers; the rival's side below is a commander and two.
    EXPECT_EQ(count("Image/Army/Army_Pro_Di_Lan.png"), 5u);
    EXPECT_EQ(count("Image/Army/Army_Pro_Di_Cheng.png"), 3u);
    const Report report = reports().back();
    float highest = 0;
    for (const auto& unit : report.attackers()) {
        highest = std::max(highest, static_cast<float>(unit.totaldamage()));
        EXPECT_GE(count(std::to_string(unit.totaldamage())), 1u);
    }
    const auto hurt = static_cast<float>(KovProtagonistManager::sharedInstance()->GetCommander()->getnBattleHurt());
    // A bar's length is the unit's damage as a share of the highest on its side: 300 against a
    // highest of 600 fills half of the frame.
    EXPECT_NEAR(all("Image/Army/Army_Pro_Lan.png").at(0).box.width / boxOf("Image/Army/Army_Pro_Di_Lan.png").width,
                hurt / highest, 0.01f)
        << "the commander comes first";
}
