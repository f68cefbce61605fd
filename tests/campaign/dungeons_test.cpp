/*
 * Plays the dungeons from the challenge list over the choice of difficulty to the detail, the
 * formation, the fight and the way back. The clock is set to a known weekday before each test,
 * because which dungeons are open depends on the day. The tests change the player's used tries,
 * level and stamina or the visibility of the difficulties, and then look at pictures, popups and
 * the view stack. Several of them do so while a screen is open, so it has to follow a new day, a
 * level gained or changed data without being opened again.
 */
#include <ctime>

#include "Classes/framework/data/KovJsonManager.h"
#include "server/Time.h"
#include "server/Veteran.h"
#include "tests/campaign/DetailTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

using Index = KovLayerIndex;

// These ids also lead to the pictures and the fights: 1431 has the picture 1431_N when open and
// 1431_D when closed, and its second difficulty is the battle 1431002, which is 1431 × 1000 + 2.
constexpr int kMine = 1431, kNoFly = 1441;

std::string art(const std::string& name) { return "Image/Dungeons/Resource/" + name + ".png"; }

// It is Thursday: the last day of the no-fly zone, and the day before the tank party.
class DungeonsTest : public DetailTest {
protected:
    // tm_year counts from 1900 and a month left at 0 is January, so the fields name the third day
    // of that year, a Thursday. mktime reads them as local time. The clock is set after the base
    // class's SetUp so that nothing there can set it back.
    void SetUp() override {
        DetailTest::SetUp();
        std::tm noon{};
        noon.tm_year = 130, noon.tm_mday = 3, noon.tm_hour = 12;
        wallClock().set(static_cast<double>(std::mktime(&noon)));
        server::makeVeteran(player());
    }

    // Needs the main view in front, as the first tap looks for the challenge button there.
    void openList(const std::string& entrance) {
        touch("Main_Challenge_N.png");
        touch("Challenge_" + entrance + "_N.png");
    }
    // A bare digit can stand in several places on the screen. The number found therefore counts
    // only if it is on the same line as its label, less than 5 units higher or lower.
    static bool hasTries(int tries) {
        const auto number = find(std::to_string(tries));
        return number && std::abs(number->box.y - boxOf("Tries left today:").y) < 5;
    }
};

TEST_F(DungeonsTest, FromTheChallengesThroughAFightAndBack) {
    enterCity();
    openList("Supply");
    playScript(R"(until "Materials"
                  shot supplies.png)");
    // The title, the text about the loot and the picture must all open the same popup. The dungeon
    // list has to survive popToRootView, since the next tap looks for a part of it.
    for (const std::string& part : {std::string("Steel mine"), std::string("Materials"), art("1431_N")}) {
        scenes().popToRootView();
        playScript("tap \"" + part + "\" \n wait 0.3");
        EXPECT_EQ(popup(), Index::dungeonDifficulty) << part;
    }
    EXPECT_TRUE(hasTries(3));
    playScript("shot difficulties.png");
    touch(art("Dung_Level_2_N"));
    playScript("shot detail.png");
    EXPECT_TRUE(shows("Steel mine") && shows("/3"));
    EXPECT_FALSE(shows("Sweep") || shows("Choose a difficulty"));

    touch(kFight);
    awaitScene(Index::battleScene);
    EXPECT_EQ(player().battle.subject, 1431002);
    awaitResult();
    playScript("until \"OK\" 10 \n tap \"OK\"");
    awaitScene(Index::mainScene);
    closeLevelNews();
    // The fight ends in a fresh main scene, which must rebuild the whole path down to the choice
    // of difficulty, now with one try less.
    EXPECT_EQ(views(), (std::vector{Index::mainView, Index::mainChallenge, Index::dungeon}));
    EXPECT_EQ(popup(), Index::dungeonDifficulty);
    EXPECT_TRUE(hasTries(2));
    playScript("shot back.png");

    touch("Public_V2_Btn_GuanBi_N.png");
    touch(kReturn);
    EXPECT_EQ(views().back(), Index::mainChallenge);
}

// The no-fly zone gives two tries a day. After the first win one is left, so the result offers
// "Again" and leads straight to the detail. After the second it offers only "OK", which leads back
// to the difficulties. The first fight starts from the formation screen and the second from the
// detail, so both ways are covered.
TEST_F(DungeonsTest, AgainLeadsToTheDetailUntilTheLastTryIsUsed) {
    const auto win = [this] {
        touch(kFight);
        awaitScene(Index::battleScene);
        awaitResult();
        playScript("until \"OK\" 10 \n wait 2");
    };
    const auto returnBy = [this](const std::string& button) {
        touch(button);
        awaitScene(Index::mainScene);
        run(0.5f);
        closeLevelNews();
    };
    enterCity();
    openList("Training");
    for (const std::string& what : {art("1441_N"), art("Dung_Level_1_N"), std::string(kFormation)}) touch(what);
    win();
    returnBy("Again");
    playScript("shot again.png");
    EXPECT_EQ(views().back(), Index::bfDetail);
    // The tries left and the limit are separate texts, so the test also checks that they stand on
    // one line.
    EXPECT_NEAR(boxOf("1").y, boxOf("/2").y, 5);
    EXPECT_FALSE(shows("Choose a difficulty"));

    win();
    EXPECT_FALSE(shows("Again"));
    returnBy("OK");
    EXPECT_EQ(popup(), Index::dungeonDifficulty);
    EXPECT_TRUE(hasTries(0));
}

TEST_F(DungeonsTest, TheFormationScreenShowsThePlaceAndFightsThere) {
    enterCity({2400, 1080});
    openList("Training");
    playScript("shot training_wide.png");
    for (const std::string& what : {art("1441_N"), art("Dung_Level_3_N"), std::string(kFormation)}) touch(what);
    playScript("wait 0.5 \n shot formation.png");
    EXPECT_TRUE(shows("Image/Dungeons/GoImage/9.png"));
    touch(kFight);
    awaitScene(Index::battleScene);
    EXPECT_EQ(player().battle.subject, 1441003);
}

TEST_F(DungeonsTest, ANewDayOpensAndClosesThemWhileTheyShow) {
    // The player's data counts tries used, the screen tries left: 2 used of 2 shows as 0.
    player().dungeonTries[kNoFly] = 2;
    enterCity({2048, 1536});
    openList("Training");
    playScript("shot training.png");
    open(art("1442_D"));
    EXPECT_TRUE(shows("Bring your own cannon.") && shows("Friday to Sunday"));
    playScript("shot tips.png \n tap 100 320 \n gone \"Friday to Sunday\"");

    open(art("1441_N"));
    EXPECT_TRUE(hasTries(0));
    // It turns Friday while the difficulties of the no-fly zone are open. Its tries come back
    // although the zone itself closes, and the tank party opens in the list behind.
    nextDay();
    EXPECT_TRUE(hasTries(2));
    EXPECT_TRUE(shows(art("1441_D")) && shows(art("1442_N")));

    touch(art("Dung_Level_1_N"));
    touch(kFight);
    // The open popup still lets the player in, so it is the server that refuses the closed
    // dungeon. As a box or a passing message, the error must be gone before the way back is
    // tapped.
    playScript("until \"" + KovJsonManager::getGlobalErrcode(DupRes_DupIsClosed) + "\" \n wait 1.5");
    if (popup() == Index::errorBox) touch("OK");
    touch(kReturn);
    playScript("tap 100 320 \n wait 0.3");
    open(art("1442_N"));
    EXPECT_EQ(popup(), Index::dungeonDifficulty);
}

// All three reasons are set up at once for a player too young for the second and third difficulty.
// The second names the level although tries are missing too, and the first names the tries
// although stamina is missing too. Only when the tries are back does the stamina show.
TEST_F(DungeonsTest, ADifficultyRefusesByLevelThenTriesThenStamina) {
    prepare(10);
    // The day goes with the used tries, because a new day would give them back.
    player().day = server::today();
    player().dungeonTries[kMine] = 3;
    player().stamina.points = 9;
    enterCity();
    openList("Supply");
    open(art("1431_N"));
    EXPECT_EQ(count(art("Dung_Chain")), 1);
    EXPECT_GT(boxOf(art("Dung_Level_2_D")).y, boxOf(art("Dung_Level_1_N")).y);
    EXPECT_TRUE(shows("Level 17") && shows("Level 23"));
    playScript("shot locked.png");
    holdDuring(art("Dung_Level_1_N"), [] { playScript("shot pulled.png"); });
    playScript("until \"No tries left today.\"");
    touch(art("Dung_Level_2_D"));
    playScript("until \"This difficulty opens at level 17.\"");

    player().dungeonTries.clear();
    tellChanges();
    touch(art("Dung_Level_1_N"));
    playScript("until \"Not enough stamina\" \n tap \"Cancel\" \n wait 0.3");
    EXPECT_EQ(views().back(), Index::dungeon);

    // 17 is exactly what the second difficulty needs, so the limit is included. The third needs 23
    // and stays closed.
    levelUp(17);
    EXPECT_TRUE(shows(art("Dung_Level_2_N")) && shows(art("Dung_Level_3_D")));
}

TEST_F(DungeonsTest, ADifficultyThatCannotBeSeenYetLeavesItsPlaceEmpty) {
    enterCity();
    openList("Supply");
    // The list is const but the fields behind it are the campaign's own, so hiding one here
    // changes what the open popup finds after tellChanges.
    const std::vector<KovBattleField*>& fields = campaign().getDungeonById(kMine)->difficulties;
    open(art("1431_N"));
    const float third = boxOf(art("Dung_Level_3_N")).x;
    fields[1]->setnVisibleLevel(99);
    tellChanges();
    EXPECT_FALSE(shows(art("Dung_Level_2_N")));
    // The third sign must not move up into the gap.
    EXPECT_EQ(boxOf(art("Dung_Level_3_N")).x, third);

    // With every difficulty hidden there is no fight to take a price from, and the popup must show
    // 0 instead.
    for (KovBattleField* field : fields) field->setnVisibleLevel(99);
    tellChanges();
    EXPECT_NEAR(boxOf("0").y, boxOf("A win costs").y, 5);
}

TEST_F(DungeonsTest, AFightThatIsNotAnsweredAndALogoutLeaveNothingBehind) {
    enterCity();
    openList("Supply");
    for (const char* what : {"1432_N", "Dung_Level_1_N"}) touch(art(what));
    withholdNext(DUPRES_CTS_CHALLENGE);
    touch(kFight);
    reconnect();
    cutNext(DUPRES_CTS_CHALLENGE);
    touch(kFight);
    run(5);
    // One request was left unanswered and one was cut off. Neither may be sent again by itself,
    // and neither may cost a try.
    EXPECT_EQ(sent(DUPRES_CTS_CHALLENGE), 2);
    touch(kReturn);
    EXPECT_TRUE(hasTries(3));

    // Weak pointers let the test see whether the nodes die without keeping them alive itself.
    const Weak<Node> list = scenes().getCurrentView(), signs = scenes().getCurrentPopupLayer();
    tap(100, 320);
    // The logout has to fall into the moment when input is blocked, otherwise the rest proves
    // nothing. So the test stops here if there is no block. Logging in afterwards shows that the
    // block hasn't outlived the scene.
    ASSERT_TRUE(scenes().IsBlockState());
    scenes().backToLoginScene();
    run(2);
    EXPECT_FALSE(list || signs);
    touch("Login_GO_N.png");
    awaitScene(Index::mainScene);
}

}  // namespace
