// The monsters in the city, from their first word to the gift that they leave.
#include <algorithm>
#include <random>

#include "Classes/battle/WayBack.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/pvp/monster/KovRandomMosterManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"
#include "engine/draw/FrameCache.h"
#include "randommonster.pb.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/pvp/Monsters.h"
#include "server/pvp/Rivals.h"
#include "tests/battle/BattleTest.h"
#include "tests/support/Allocations.h"
#include "tests/support/GuideMenus.h"

using namespace engine;
using namespace RuvEntity;

namespace {

using Index = KovLayerIndex;

// These are Ids in RandomMonster_Config. Row 0 stands for no monster at all.
constexpr int kGunnerRow = 1, kTankRow = 3, kHelicopterRow = 4, kDukeRow = 8, kBaronRow = 9;  // the tank takes gold
constexpr int kHoard = 105008, kPause = 60, kDay = 24 * 3600;
constexpr const char *kFight = "i18n/Image/PublicUI/Public_V2_Fight_N.png",
                     *kBribe = "i18n/Image/PublicUI/Public_V2_Fun_BribeN.png", *kBubble = "RandomMoster_Bubble.png",
                     *kGift = "The monster left you a gift";

class MonsterTest : public BattleTest {
protected:
    server::Visits& visits() { return player().monsters; }
    // The visit is written before the city is entered, so the game finds this monster on its
    // arrival. With row 0 nobody waits, and the first one comes after a pause. The server may
    // bring new ones only from the last line on.
    void meet(int row, Size screen = {1136, 640}) {
        visits().monster = row, visits().level = 10, visits().quality = 9;
        enterCity(screen);
        server->bringsMonsters = true;
    }
    // The wall clock jumps, and the frames that follow give server and game the time to notice it.
    // Those 1.5 s count as well, so a pass of 40 is a little longer than 40 s.
    void pass(int seconds) { wallClock().advance(seconds), run(1.5f); }

    // The search climbs from what is drawn on the stage to a parent with the name that the game
    // gives the figure. A monster that is known but not drawn therefore gives null, and the tests
    // use that as "not to be seen".
    static Node* figure() {
        for (const StageItem& item : readStage()) {
            for (Node* node = item.node.get(); node; node = node->parent()) {
                if (node->name() == "Moster") return node;
            }
        }
        return nullptr;
    }
    // The point lies in the middle of the figure at a third of its height, converted to the stage
    // so that it holds on other screens too. A failed ASSERT leaves only this helper and not the
    // test that called it.
    void tapMonster() {
        ASSERT_TRUE(figure());
        const Size size = figure()->contentSize();
        const Point at = figure()->convertToWorldSpace({size.width / 2, size.height / 3});
        tap(at.x, at.y);
        run(0.2f);
        ASSERT_EQ(top(), Index::randomMoster);
    }
    static Index top() { return scenes().getCurrentPopupLayerIndex(); }
    static bool hasPopup() { return scenes().getCurrentPopupLayer() != nullptr; }
    static void shot(const std::string& name) { playScript("shot " + name + ".png"); }

    // Which goods a monster leaves may vary, so tests compare the number of pieces in the bag
    // before and after.
    int pieces() {
        int sum = 0;
        for (const auto& [item, count] : player().bag) sum += count;
        return sum;
    }
    long bribesSent() const {
        return std::count_if(requests.begin(), requests.end(),
                             [](const Frame& frame) { return frame.code == RANDOMMONSTER_CTS_BRIBE; });
    }
    // The monster's popup has to be open. Afterwards the battle scene is still up with its result,
    // so the caller has to leave it, with goHome() or by hand.
    bool fight() {
        touch(kFight);
        awaitScene(Index::battleScene);
        awaitResult();
        return reports().back().result() == Report::AttackerWin;
    }
    void goHome() { leaveBattle(BattleType::monster, true), awaitScene(Index::mainScene); }
};

TEST_F(MonsterTest, TheFirstComesAMinuteAfterItsLevelAndTheLastOfADayIsTheLast) {
    prepare(5);
    enterCity();
    server->bringsMonsters = true;
    // At level 5 even two pauses bring nobody. The minute starts with level 6: 40 s are too few,
    // and 20 more bring the first.
    run(0.1f), pass(2 * kPause);
    EXPECT_FALSE(figure());
    levelUp(6);
    pass(kPause - 20);
    EXPECT_FALSE(figure());
    // Nine visits are pretended, so that the next is the tenth and the last of the day.
    visits().today = 9;
    pass(20);
    tapMonster();
    EXPECT_TRUE(shows("10"));

    touch(kBribe), touch("Bribe"), touch("OK");
    pass(2 * kPause);
    EXPECT_FALSE(figure());
    pass(kDay);
    tapMonster();
    // A new day starts again at 1, while the count towards thirty goes on and holds the one that
    // was bribed yesterday.
    EXPECT_EQ(monsters().getTodayProgress(), 1);
    EXPECT_TRUE(shows("1/30"));
}

TEST_F(MonsterTest, ItSaysItsLinesInTurn) {
    meet(kGunnerRow);
    features().activities = [] { return std::vector<ActivityNews>(); };  // their clock writes a new text each second
    notifications().post("MSG_Task_ActivityUpdated");
    // The timing below counts from the moment at which a bubble has just gone, so the test first
    // waits for one to end.
    until([] { return !shows(kBubble); });
    // The order is fixed: 4, 5, 1 and then 4 again. The bubble stays away for about a second or
    // more, then stands for about three; the limits of 2.2 s leave room for its coming and going.
    for (const int line : {4, 5, 1, 4}) {
        run(0.95f);
        EXPECT_FALSE(shows(kBubble));
        until([&] { return shows(monsters().getTalkInfoById(line)); }, 2.2f);
        run(2.95f);
        EXPECT_TRUE(shows(kBubble));
        until([] { return !shows(kBubble); }, 2.2f);
    }
#ifdef __SANITIZE_ADDRESS__
    silence();  // the server shares this thread
    run(6);     // until every animation has had a round
    // Once the animations have run, a talking monster must not allocate. A whole turn of silence
    // and speech takes between 3.9 and 8.3 s, so 12 s contain at least one.
    EXPECT_EQ(allocationsOf([&] { run(12); }), 0);
#endif
}

TEST_F(MonsterTest, EveryKindFindsItsPlaceInTheCityAndInThePopup) {
    meet(0);
    for (const TableRow& row : server::table("RandomMonster_Config")) {
        visits() = {row.i("Id"), 10, 2 * row.i("Id")};
        server::sendMonster(session(), player());
        run(0.2f);
        ASSERT_TRUE(figure());
        // Space 0 marks a soldier of the air, who hovers at a higher place in the city.
        const bool flies = server::table("Solr_Soldier").find("Id", row.i("MonsterID")).i("Space") == 0;
        EXPECT_EQ(figure()->position(), (flies ? Point{892, 380} : Point{845, 260}));
        shot("city_" + row.s("Id"));
        tapMonster();
        if (row.i("Id") == kDukeRow || row.i("Id") == kBaronRow) shot("popup_" + row.s("Id"));
        // The monster is taken away while its popup is open, so both have to vanish with the one
        // message.
        visits().monster = 0;
        server::sendMonster(session(), player());
        run(0.2f);
        EXPECT_FALSE(figure() || hasPopup());
    }
}

TEST_F(MonsterTest, AWinPaysWhatThePopupShowsAndTheThirtiethBringsTheHoard) {
    // This is set before the city is entered, so the popup already shows 29/30 and the coming win
    // is the thirtieth.
    visits().counted = 29;
    meet(kHelicopterRow);
    tapMonster();
    shot("popup");
    // The prize is read before the fight, because a win sends the monster away.
    const int prize = monsters().getCoin();
    EXPECT_GT(prize, 0);
    EXPECT_TRUE(shows("Helicopter+2") && shows(std::to_string(prize)) && shows("29/30"));
    EXPECT_EQ(guideMenuOf(kFight), 1340091);
    touch("Item_MonsterChest.png");
    shot("chest");
    tap(100, 100);  // only takes the tips away

    const int dollars = player().purse[Coin], hoards = player().bag[kHoard], before = pieces();
    ASSERT_TRUE(fight());
    playScript("until \"Stats\" 30 \n wait 1.5 \n shot result.png");
    EXPECT_EQ(player().purse[Coin], dollars + prize);
    EXPECT_EQ(player().bag[kHoard], hoards + 1);
    // Four pieces are the usual gift and one is the hoard. With the hoard the count towards thirty
    // starts again, so the next popup shows 0/30.
    EXPECT_EQ(pieces(), before + 4 + 1);
    touch("OK");
    awaitScene(Index::mainScene);
    EXPECT_FALSE(figure() || hasPopup());

    pass(kPause);
    tapMonster();
    EXPECT_TRUE(shows("2") && shows("0/30"));
}

TEST_F(MonsterTest, AfterALostFightItIsStillThereAlsoForANewServer) {
    prepare(6);
    meet(kDukeRow);
    tapMonster();
    EXPECT_FALSE(fight());
    goHome();
    EXPECT_TRUE(figure());
    EXPECT_EQ(player().purse[Coin], 50000);

    pass(5);
    // A new server has to know the monster from what was kept of the player. The lost fight
    // neither paid nor counted, hence 0/30.
    startServer();
    enterCity();
    tapMonster();
    EXPECT_TRUE(shows("Iron Duke+2") && shows("0/30"));
}

TEST_F(MonsterTest, ABribeInGoldNeedsAllOfItsPriceAndItsListClosesBothPopups) {
    player().purse[Gold] = 9;
    meet(kTankRow, {2048, 1536});
    shot("city");
    tapMonster();
    touch(kBribe);
    shot("question");
    touch("Bribe");
    playScript("until \"Not enough gold\" \n wait 0.5 \n tap \"Cancel\" \n wait 0.5");
    // The game itself compares the price with the purse, so a bribe that is too dear never reaches
    // the server.
    EXPECT_EQ(bribesSent(), 0);

    // The price is 10: the purse goes from 9 to 10 and the bribe leaves 0. The question is still
    // open behind the message, so the next tap works at once.
    server::give(session(), player(), {{Gold, 1}});
    run(0.2f);
    const int dollars = player().purse[Coin], before = pieces();
    touch("Bribe");
    shot("gifts");
    EXPECT_TRUE(shows(kGift) && shows("Public_V2_Func_MeiYuan.png") &&
                shows("X " + std::to_string(monsters().getCoin())));
    EXPECT_EQ(player().purse[Gold], 0);
    EXPECT_EQ(player().purse[Coin], dollars + monsters().getCoin());
    EXPECT_EQ(pieces(), before + 8);

    // One tap beside the list of gifts has to close the monster's popup along with it.
    tap(100, 768);
    run(0.2f);
    EXPECT_FALSE(figure() || hasPopup());
    EXPECT_FALSE(features().monster()) << "a city that is built anew would show it again";
}

TEST_F(MonsterTest, ABribeInDollarsOutlastsARefusalAndMidnightAndALostAnswer) {
    visits().today = 6;
    meet(kGunnerRow);
    // This leaves the purse one dollar short. With 50000 dollars and a price of 500 it would pay
    // 49501 and keep 499, so a single dollar later decides.
    server::pay(session(), player(), {{Coin, player().purse[Coin] - monsters().getBribeCost() + 1}});
    tapMonster();
    EXPECT_TRUE(shows("7"));
    refuseNext(RANDOMMONSTER_CTS_CHALLENGE, Randommonster_DayMax);
    touch(kFight);
    playScript("until \"No more monsters today.\" \n gone \"No more monsters today.\" 10");
    pass(kDay);
    EXPECT_TRUE(shows("1") && !shows("7"));

    touch(kBribe), touch("Cancel");
    EXPECT_EQ(top(), Index::randomMoster);
    touch(kBribe);
    shot("question");
    touch("Bribe");
    playScript("until \"Not enough dollars\" \n wait 0.5 \n tap \"Cancel\" \n wait 0.5");
    server::give(session(), player(), {{Coin, 1}});
    run(0.2f);
    // The refusal claims that the monster has gone, but the server still holds it. The reconnect
    // brings the true state, and figure and question must both be there.
    refuseNext(RANDOMMONSTER_CTS_BRIBE, Randommonster_Completed);
    touch("Bribe");
    playScript("until \"already gone\" \n gone \"already gone\" 10");
    reconnect();
    EXPECT_TRUE(figure() && top() == Index::bribeConfirmPop);

    // The server's own handler is kept and still called, so the bribe is carried out although its
    // answer is lost. It has to be put back before this test ends, because the new one refers to a
    // local variable.
    const auto serve = server->intercept;
    server->intercept = [&](server::Session& line, const Frame& frame) {
        if (frame.code == RANDOMMONSTER_CTS_BRIBE) line.connection.close();  // it is paid, and nobody hears of it
        return serve(line, frame);
    };
    touch("Bribe");
    until([] { return !hasPopup(); }, 20);
    server->intercept = serve;
    EXPECT_FALSE(figure());
    // The game's own purse shows that it learned of the payment after the reconnect, and one
    // counted visit shows that the bribe wasn't paid twice.
    EXPECT_EQ(KovProtagonistManager::sharedInstance()->getnCoin(), 0);
    EXPECT_EQ(visits().counted, 1);
}

TEST_F(MonsterTest, OneThatComesDuringABattleWaitsInTheCity) {
    meet(0);
    startBattle(pveStart(BST_Chapter, {{{}}}));
    pass(kPause);
    // The visitor is known to the game during the battle but isn't drawn until the city is back.
    EXPECT_TRUE(monsters().visitor() && !figure());
    awaitResult();
    leaveBattle(BattleType::chapter, true), awaitScene(Index::mainScene);
    shot("city");
    tapMonster();
}

TEST_F(MonsterTest, AReturnToLoginFromItsPopupsLeavesNothingOfItToAnotherAccount) {
    meet(kTankRow);
    tapMonster();
    const Weak<Node> standing = figure(), popup = scenes().getCurrentPopupLayer();
    touch(kBribe);
    const Weak<Node> question = scenes().getCurrentPopupLayer();
    // The next login reads the account from the phone's settings, so it has to be changed before
    // the player walks in again.
    phone.settings["account"] = "other";
    scenes().backToLoginScene();
    awaitScene(Index::login), run(2);
    EXPECT_FALSE(standing || popup || question) << "and with them go their observers and clocks";
    EXPECT_FALSE(KovRandomMosterManager::exists() || frames().contains(kBubble));
    walkIntoCity("other");
    pass(2 * kPause);
    EXPECT_FALSE(figure() || monsters().visitor());
}

TEST_F(MonsterTest, TheServerRefusesWhatIsWrongOrRepeated) {
    player().purse[Gold] = 9;
    meet(kTankRow);
    // The message goes straight to the server, past the checks that the popups make. A refusal
    // must leave the possessions as they were. If no answer comes the result stays Success, so the
    // callers name the code that they expect.
    const auto refusalOf = [&](auto message, auto reply) {
        const std::string before = possessions();
        int result = Success;
        request(owner, message)
            .template answer<decltype(reply)>(Ignore(), [&](int code, const auto&) { return result = code, true; })
            .send();
        run(0.2f);
        EXPECT_TRUE(result == Success || possessions() == before);
        return result;
    };
    const auto bribe = [&](int monster) {
        CMD_RANDOMMONSTER_CTS_BRIBE message;
        message.set_monsterid(monster);
        return refusalOf(message, CMD_RANDOMMONSTER_STC_BRIBE());
    };
    const auto attack = [&] { return refusalOf(CMD_RANDOMMONSTER_CTS_CHALLENGE(), CMD_RANDOMMONSTER_STC_CHALLENGE()); };
    EXPECT_EQ(bribe(kTank), Character_LessGold);
    player().purse[Gold] = 100;
    EXPECT_EQ(bribe(kDrone), Randommonster_Completed);
    // A fight is entered as begun by hand. The bribe has to wipe it, or its end would pay for the
    // same monster again.
    player().battle = {"begun", BST_Random, kTankRow, {700, {}}, {}, {}};
    EXPECT_EQ(bribe(kTank), Success);
    EXPECT_EQ(player().battle.guid, "") << "a fight that was begun would be paid as well";
    EXPECT_EQ(bribe(kTank), Randommonster_Completed);
    EXPECT_EQ(attack(), Randommonster_Completed);
    visits().today = 10;
    // The monster is also gone by now, so this shows that the limit of the day is checked first.
    EXPECT_EQ(attack(), Randommonster_DayMax);
}

TEST_F(MonsterTest, WhatTheTablesLackIsLeftOutAndEachCurrencyHasItsOwnPicture) {
    meet(kGunnerRow);
    tapMonster();
    touch(kBribe);
    CMD_RANDOMMONSTER_STC_BRIBEREWARD gift;
    // Three pieces of an item 999 are in no table: they are left out with a warning, and the
    // stamina and arena coins beside them still appear.
    server::addTo(*gift.mutable_rewards(), {{Item, 3, 999}, {Stamina, 5}, {ArenaCoin, 7}});
    expectWarning("is in no table");
    push(gift);
    EXPECT_TRUE(shows("X 5") && shows("Public_V2_Func_JinJiChangBi.png") && !shows("X 3"));
    touch("OK");

    CMD_RANDOMMONSTER_STC_SENDMONSTER offer;
    offer.set_bcompleted(false), offer.set_monsterid(999), offer.set_bossid(999), offer.set_quality(99);
    offer.set_todayprogress(0), offer.set_totalprogress(0), offer.set_coin(1);
    expectWarning("the monster 999");
    push(offer);
    EXPECT_FALSE(figure());

    // The same offer is sent again with a soldier that the tables know. It carries both prices,
    // and the question must pick gold for the tank.
    offer.set_monsterid(kTank), offer.set_bribecoin(100), offer.set_bribegold(20);
    push(offer);
    EXPECT_FALSE(shows(kBubble));
    tapMonster();
    touch(kBribe);
    EXPECT_TRUE(shows("20 gold"));
}

// Commanders who have played their way up, against whatever comes to them.
TEST_F(MonsterTest, AnArmyBeatsItsMonstersWithoutATap) {
    for (const int number : {700, 200, 20}) {  // of levels 7, 20 and 32
        // The guid is kept, because it ties the player to the running session, while everything
        // else is replaced by the made commander.
        const std::string guid = player().guid;
        player() = server::madeCommander(server->players, number);
        player().guid = guid, player().wonFirstBattle = true;
        meet(0);
        run(0.1f);
        for (int n = 0; n < 3; ++n) {
            pass(kPause);
            ASSERT_NO_FATAL_FAILURE(tapMonster());
            // The seed is set anew before each fight, so the outcome doesn't hang on how many
            // random numbers were drawn earlier.
            battle().setRandomSource(std::mt19937(1));
            const int row = visits().monster, prize = monsters().getCoin(), level = player().level;
            // At level 7 the prize has to lie between 140 and 1050 dollars.
            EXPECT_TRUE(prize > 20 * level && prize < 150 * level) << prize << " dollars at level " << level;
            ASSERT_TRUE(fight()) << "level " << level << " against row " << row;
            goHome();
        }
    }
}

}  // namespace
