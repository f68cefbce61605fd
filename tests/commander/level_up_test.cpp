/*
 * Raises the player on the server's side and checks how the game tells of it: a popup with old and
 * new numbers, then hints for features that have opened. riseTo and startAt set the experience,
 * change reads a row of the popup, and popup() tells what is on top. News that comes at a bad
 * moment, such as during a battle or behind a new soldier's card, has to wait, and hints follow
 * once the level popups are closed. The server's numbers are read right after a gain, because the
 * next gain changes them.
 */
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "server/player/Levels.h"
#include "server/player/Units.h"
#include "tests/campaign/DetailTest.h"

using namespace engine;

namespace {

using Texts = std::vector<std::string>;

constexpr const char* kClose = "Public_V2_Btn_GuanBi_N.png";

class LevelUpTest : public DetailTest {
protected:
    // In one gain, as a reward brings it.
    void riseTo(int level) {
        // Points already held in the current level are taken off first, so the gain ends exactly
        // at the start of the wanted level. From 7 to 9 it is the price of 7 plus that of 8, less
        // the player's points.
        int gain = -player().exp;
        for (int from = player().level; from < level; ++from) gain += server::expOfLevel("Cmad_LevelUpConfig", from);
        server::gainExperience(session(), player(), gain);
        run(1);
    }

    // One point before the next.
    void startAt(int level) {
        prepare(level);
        // With a single point missing, the experience of one victory is enough to rise.
        player().exp = server::expOfLevel("Cmad_LevelUpConfig", level) - 1;
    }

    // The two numbers in the row of this name.
    static Texts change(const char* name) {
        // The popup must be open, because the label found here gives both the height and the
        // parent by which the numbers are picked.
        const Rect row = boxOf(text(name));
        Texts numbers;
        for (const StageItem& item : readStage()) {
            // A number belongs to the row if it shares the label's parent and its exact height and
            // stands to its right. The order is that in which the stage is read, and the tests
            // count on the old number coming first.
            if (item.node->parent() == find(text(name))->node->parent() && !item.text.empty() && item.box.y == row.y &&
                item.box.x > row.x)
                numbers.push_back(item.text);
        }
        return numbers;
    }

    static Texts featuresIn(const std::vector<const KovCMDOpenHint*>& hints) {
        Texts names;
        for (const KovCMDOpenHint* hint : hints) names.push_back(hint->getsContent());
        return names;
    }
    static KovProtagonistManager& state() { return *KovProtagonistManager::sharedInstance(); }
};

TEST_F(LevelUpTest, SeveralLevelsShowTheirNumbersAndFeaturesAndThenEachHint) {
    for (const Size screen : {Size{1136, 640}, Size{2048, 1536}}) {
        const std::string size = std::to_string(static_cast<int>(screen.width));
        prepare(7);
        enterCity(screen);
        // Read before the rise, since the game's own state then moves on to the new limit while
        // the popup must still show the old one.
        const int limit = state().getpStamina()->getnCurrMaxStamina();
        LevelNews news;
        // The lambda keeps a copy of the former callback and passes the news on to it, so the
        // popup opens as usual while the test gets the lists behind it.
        features().levelUp = [&news, open = features().levelUp](const LevelNews& told) { open(news = told); };
        riseTo(12);
        playScript("shot levels_" + size + ".png");
        EXPECT_EQ(change("CMAD_LevelUp_Level"), (Texts{"7", "12"}));
        EXPECT_GT(player().stamina.points, 30);
        // The new stamina is taken from the server, so the test fixes only that it grew from 30
        // and that the popup shows the same number.
        EXPECT_EQ(change("CMAD_LevelUp_StaminaCur"), (Texts{"30", std::to_string(player().stamina.points)}));
        EXPECT_EQ(change("CMAD_LevelUp_StaminaMax"),
                  (Texts{std::to_string(limit), std::to_string(state().getStamainaMaxByLevle(12))}));
        EXPECT_EQ(featuresIn(news.vLevelLayerList), (Texts{"Arena", "Armour", "Supply run", "Guilds"}));
        std::vector<int> coming;
        // The trailers lie above the level reached: after a rise to 12 they are those of 14 and
        // 15.
        for (const auto& trailer : news.vTrailerList) coming.push_back(trailer.nTrailerLevel);
        EXPECT_EQ(coming, (std::vector{14, 15}));

        // A tap beside the level popup must not close it, while the same tap closes a hint further
        // down.
        playScript("tap 20 20 \n wait 0.5");
        ASSERT_EQ(popup(), KovLayerIndex::cmdLevelUp);
        touch(kClose);
        // "Supply run" is in the popup's list but gets no hint of its own, so three hints follow
        // for four features.
        for (const std::string feature : {"Arena", "Armour", "Guilds"}) {
            run(0.5f);
            EXPECT_TRUE(shows(feature)) << feature;
            playScript("shot hint_" + feature.substr(0, 3) + size + ".png\n tap 20 20");
        }
        run(0.5f);
        EXPECT_EQ(popup(), KovLayerIndex::none);
        // Once the last hint is gone, input must be free again.
        EXPECT_FALSE(scenes().IsBlockState());
    }
}

TEST_F(LevelUpTest, ComingFeaturesAreListedBelowAndPastTheLastThePopupIsNarrow) {
    enterAt(1);
    riseTo(3);
    playScript("shot coming.png");
    // y grows upwards, so the greater value means that "Card draws" stands above "Shop".
    EXPECT_GT(boxOf("Card draws").y, boxOf("Shop").y);
    closeLevelNews();

    levelUp(30);
    riseTo(31);
    playScript("shot narrow.png");
    EXPECT_FALSE(shows(text("CMAD_LevelUp_Title")));
    touch(kClose);
    EXPECT_EQ(popup(), KovLayerIndex::none);
}

TEST_F(LevelUpTest, TwoLevelsAreToldOneAfterTheOtherWithTheirOwnNumbersAndThenAllHints) {
    enterAt(7);
    const int stamina = player().stamina.points;
    riseTo(8);
    // The first popup is still open during the second gain. Its numbers are kept here because it
    // must go on showing them, not those of level 9.
    const int between = player().stamina.points;
    riseTo(9);
    // An ASSERT inside a lambda leaves just the lambda, so after a failure here the test itself
    // goes on.
    const auto expectNext = [this](const Texts& levels, int staminaBefore, int staminaNow) {
        ASSERT_EQ(popup(), KovLayerIndex::cmdLevelUp);
        EXPECT_EQ(change("CMAD_LevelUp_Level"), levels);
        EXPECT_EQ(change("CMAD_LevelUp_StaminaCur"),
                  (Texts{std::to_string(staminaBefore), std::to_string(staminaNow)}));
        open(kClose);
    };
    expectNext({"7", "8"}, stamina, between);
    expectNext({"8", "9"}, between, player().stamina.points);
    // The hint for level 8 doesn't come between the two level popups; both hints wait until the
    // second is closed.
    for (const char* hint : {"Arena", "Armour"}) {
        run(0.2f);
        ASSERT_EQ(popup(), KovLayerIndex::openHint);
        EXPECT_TRUE(shows(hint));
        playScript("tap 20 20 \n wait 0.3");
    }
    EXPECT_EQ(popup(), KovLayerIndex::none);
}

TEST_F(LevelUpTest, WhatGoesWithItsScreenLetsTheNextNewsCome) {
    enterAt(7);
    riseTo(9);
    // "Arena" stands twice because the level popup lists the feature and the first hint names it
    // again.
    for (const auto& [shown, feature] :
         {std::pair(KovLayerIndex::cmdLevelUp, "Arena"), std::pair(KovLayerIndex::openHint, "Arena"),
          std::pair(KovLayerIndex::openHint, "Armour")}) {
        ASSERT_EQ(popup(), shown);
        EXPECT_TRUE(shows(feature));
        // Takes the popup away along with its screen, without its button. The queue must notice
        // this too, or the next news would wait for ever.
        scenes().popToRootView();
        run(0.5f);
    }
    EXPECT_EQ(popup(), KovLayerIndex::none);
}

TEST_F(LevelUpTest, ItWaitsForTheSoldierThatTheSameRewardBrings) {
    enterAt(7);
    // The card has to come before the gain, so that the level news finds a popup in its way.
    features().soldierCard(kTank);
    riseTo(8);
    EXPECT_EQ(popup(), KovLayerIndex::takeCardSoldierPop);
    playScript("wait 3 \n tap \"OK\" \n wait 0.5");
    EXPECT_EQ(popup(), KovLayerIndex::cmdLevelUp);
}

TEST_F(LevelUpTest, ThatOfAVictoryWaitsUntilAllIsShown) {
    startAt(7);
    challenge(1410001);
    awaitResult();
    // About 1.1 seconds after the text appears the result must still be on top; with the next 0.7
    // seconds the level popup has come over it.
    playScript("until \"EXP+26\" \n wait 0.3 \n shot rising.png \n wait 0.8 \n shot risen.png");
    EXPECT_EQ(popup(), KovLayerIndex::battleResult);
    playScript("wait 0.7 \n shot over_result.png");
    ASSERT_EQ(popup(), KovLayerIndex::cmdLevelUp);
    EXPECT_TRUE(shows("Skill_SuitUp.png"));
    closeLevelNews();
    // Closing the news uncovers the result, which stayed open beneath it.
    EXPECT_EQ(popup(), KovLayerIndex::battleResult);
}

TEST_F(LevelUpTest, WhoLeavesAVictoryEarlyHearsOfHisLevelOnTheNextScreen) {
    for (const char* way : {"OK", "Again"}) {
        // Set back for each way out, because the victory of the first pass has already raised the
        // level.
        startAt(7);
        enterCity();
        openDetail(1410001);
        challenge(1410001);
        awaitResult();
        playScript(formatText("tap \"%s\"", {way}));
        awaitScene(KovLayerIndex::mainScene);
        playScript(formatText("wait 0.5 \n shot after_%s.png", {way}));
        ASSERT_EQ(popup(), KovLayerIndex::cmdLevelUp);
        open(kClose);
        EXPECT_TRUE(shows("Arena"));
    }
}

TEST_F(LevelUpTest, ThoseThatComeBehindTheDoorsAndInAFightThatIsLostWaitForItsEnd) {
    enterAt(7);
    getReady();
    session().push(pveStart(RuvEntity::BST_Chapter, {{{kTank, kTough, 1'000'000}}}));
    // The first gain comes before the fight is awaited and the second during it. Neither may open
    // a popup until the lost battle has been left.
    riseTo(8);
    EXPECT_EQ(popup(), KovLayerIndex::none);
    awaitFight();
    riseTo(9);
    EXPECT_EQ(popup(), KovLayerIndex::none);
    awaitResult();
    playScript("wait 1 \n shot lost.png \n tap \"OK\"");
    awaitScene(KovLayerIndex::mainScene);
    for (const char* level : {"8", "9"}) {
        playScript(formatText("wait 0.5 \n shot after_loss%s.png", {level}));
        ASSERT_EQ(popup(), KovLayerIndex::cmdLevelUp);
        // The second number is the level reached, so the two gains are told apart and in order:
        // first 8, then 9.
        EXPECT_EQ(change("CMAD_LevelUp_Level").at(1), level);
        touch(kClose);
    }
}

TEST_F(LevelUpTest, ThatOfASweepComesAfterItsResult) {
    player().level = 15;
    player().exp = server::expOfLevel("Cmad_LevelUpConfig", 15) - 1;
    enterCity();
    openDetail(kNormal);
    playScript("tap \"Sweep\"");
    // Waits for whichever popup comes first, so that level news ahead of the sweep's result would
    // be caught.
    until([] { return popup() != KovLayerIndex::none; });
    EXPECT_EQ(popup(), KovLayerIndex::sweep);
    playScript("until \"OK\" 20 \n shot swept.png");
    open("OK");
    ASSERT_EQ(popup(), KovLayerIndex::cmdLevelUp);
    EXPECT_EQ(change("CMAD_LevelUp_Level"), (Texts{"15", "16"}));
    EXPECT_EQ(change("CMAD_LevelUp_StaminaCur").at(1), std::to_string(player().stamina.points));
    features().traderHint(120004);  // who came with the same sweep
    // After this tap the level popup must still be there, whatever became of the trader's hint.
    playScript("wait 0.5 \n tap 20 20 \n wait 0.5");
    ASSERT_EQ(popup(), KovLayerIndex::cmdLevelUp);
    open(kClose);
    EXPECT_TRUE(shows("Hint_Tower.png"));
    playScript("wait 0.2 \n shot hint.png \n tap 20 20");
    // Nothing may be left in the queue after the tower's hint, and the field's detail must still
    // be the view below.
    EXPECT_EQ(popup(), KovLayerIndex::none);
    EXPECT_EQ(scenes().getCurrentViewIndex(), KovLayerIndex::bfDetail);
}

TEST_F(LevelUpTest, AReturnToTheLoginForgetsTheHintsThatWaited) {
    enterAt(7);
    // A rise to 12 leaves several hints waiting behind the popup that is closed next.
    riseTo(12);
    playScript(formatText("tap \"%s\"", {kClose}));
    scenes().backToLoginScene();
    playScript("until \"Home beach\" \n wait 1");
    EXPECT_FALSE(scenes().IsBlockState());
    touch("Login_GO_N.png");
    awaitScene(KovLayerIndex::mainScene);
    // A new hint sets the queue going again. If the old hints had been kept, one would show up
    // after this one is closed.
    features().traderHint(120004);
    playScript("wait 0.5 \n tap 20 20 \n wait 0.3");
    EXPECT_EQ(popup(), KovLayerIndex::none);
}

TEST_F(LevelUpTest, TheTradersHintLeadsToHisShopOnlyByItsButton) {
    enterCity();
    std::vector<int> opened;
    // Stands in for the shop and notes the id it is called with, so the test sees which tap leads
    // there.
    features().shop = [&](int id) { opened.push_back(id); };
    features().traderHint(120004);
    playScript("until \"A trader\" \n wait 0.5 \n shot trader.png \n tap 20 20 \n gone \"A trader\"");
    EXPECT_TRUE(opened.empty());
    features().traderHint(120004);
    playScript("wait 0.5 \n tap \"A trader\" \n gone \"A trader\"");
    EXPECT_EQ(opened, std::vector{120004});
}

}  // namespace
