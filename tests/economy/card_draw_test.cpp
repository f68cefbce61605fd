// The claw machine, played from the city.
#include <algorithm>
#include <set>

#include "Classes/economy/draw/KovTakeCardManager.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "Item.pb.h"
#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "server/Time.h"
#include "server/player/Goods.h"
#include "tests/support/CityTest.h"
#include "tests/support/GuideMenus.h"

using namespace engine;
using namespace RuvEntity;

namespace {

// Enters the city, opens the cabinet and plays it by tapping, then checks the stage, the purse and
// the requests that were sent. view turns to a box, watchToTheEnd follows a draw to its result,
// and OK there leads back to the boxes. Tests that need certain cards call nextBrings before the
// draw; refusals, cut connections and damaged messages are arranged ahead in the same way. Free
// draws and hot items depend on the time, so the clock is moved by hand.
constexpr const char *kYellow = "TCard_YelloNewBox.png", *kBlue = "TCard_BlueNewBox.png", *kRed = "TCard_RedNewBox.png";
constexpr const char *kBack = "Public_Btn_FanHui_N.png", *kTen = "Draw ×10";
constexpr int kVipFive = 4000, kSteel = 105021, kAlloy = 105022, kTitanium = 105023, kTankCard = 113006,
              kTankBook = 112006;

class CardDrawTest : public CityTest {
protected:
    void SetUp() override {
        CityTest::SetUp();
        // Leads to the nine o'clock hour of the following day, whatever the hour: at 22 the step
        // is 24 + 9 - 22 = 11 hours. It is at least 10 hours, so the clock never goes back.
        wallClock().advance((24 + 9 - wallClock().local().tm_hour) * 3600);  // far from midnight
        // The step above has crossed midnight, so the player's day is begun again to match.
        server::beginDay(player());
    }

    void open(Size screen = {1136, 640}) {
        enterCity(screen);
        touch("Main_Card_N.png");
    }

    // The 0.6 s let the turn to the box finish. Tests that want to tap during the turn call
    // touchView alone.
    void view(const char* box) { touchView(box), run(0.6f); }
    // View is written on each box, so the text cannot tell them apart; the tap is aimed from the
    // box's own place, 36 above its lower edge.
    void touchView(const char* box) {
        const Rect front = boxOf(box);
        playScript("tap " + std::to_string(front.x + front.width / 2) + " " + std::to_string(front.y + 36));
    }

    // The next draw brings these, whatever the pools hold.
    void nextBrings(const server::Goods& cards) {
        // The cards are copied into the answer because it runs later, when a list written in the
        // call is gone.
        answerNext(CARDLOTTERY_CTS_DRAW, [cards](server::Session& to) {
            CMD_CARDLOTTERY_STC_DRAWRESPONSE reply;
            reply.set_result(Success);
            reply.mutable_info()->set_type(1);
            server::addTo(*reply.mutable_rewards(), cards);
            to.push(reply);
        });
    }

    void damageNext(int32_t request, MsgCode answer) {
        expectWarning("damaged message");
        // In protobuf the byte 0xff says that more bytes of the number follow. None do, so the
        // frame arrives whole but its message cannot be read.
        answerNext(request, [answer](server::Session& to) { to.connection.send(packFrame(answer, "\xff")); });
    }

    // A soldier's popup has an OK of its own, which is tapped away before the wait starts again,
    // for as many soldiers as come. On return the OK of the result is still untouched, so the
    // caller may close the result or draw again from it.
    void watchToTheEnd() {
        for (;;) {
            until([] { return shows("OK"); }, 8);
            if (scenes().getCurrentPopupLayerIndex() != KovLayerIndex::takeCardSoldierPop) return;
            touch("OK");
        }
    }

    // Counts the items whose text or picture begins this way. So "Free in 00:09:5" fits any last
    // digit, and a test need not know to the second how long a draw took.
    static long count(const std::string& beginning) {
        const std::vector<StageItem> stage = readStage();
        return std::count_if(stage.begin(), stage.end(), [&](const StageItem& item) {
            return item.text.rfind(beginning, 0) == 0 || item.picture.rfind(beginning, 0) == 0;
        });
    }

    long sent(int32_t code) const {
        return std::count_if(requests.begin(), requests.end(), [code](const Frame& f) { return f.code == code; });
    }

    void drawOneTenAndAgain(Size screen) {
        // Without VIP points the red box is not on show, and the counts of boxes below rely on
        // that.
        player().vipExp = 0;
        const int dollars = player().purse[Coin], gold = player().purse[Gold];
        open(screen);
        playScript("shot cabinet.png");
        EXPECT_FALSE(shows(kRed));
        EXPECT_EQ(count("Free"), 3);

        view(kYellow);
        playScript(R"(shot yellow.png
                      tap "Draw"
                      wait 0.35
                      shot landed.png
                      wait 0.55
                      shot tugging.png
                      wait 0.5
                      shot burst.png)");
        watchToTheEnd();
        playScript("wait 0.5 \n shot one.png");
        EXPECT_FALSE(shows(kYellow));
        // The first draw was free; the next one, made straight from the result, costs 2000.
        EXPECT_EQ(player().purse[Coin], dollars);
        touch("Draw");
        watchToTheEnd();
        EXPECT_EQ(player().purse[Coin], dollars - 2000);
        touch("OK");
        EXPECT_EQ(count("Free in 00:09:5"), 1);

        view(kYellow), view(kBlue);
        playScript("shot blue.png");
        EXPECT_EQ(count(kTen), 1);
        // The number belongs to the box as well as to the button: on the yellow box Draw has
        // 1340025.
        EXPECT_EQ(guideMenuOf("Draw"), 1340026);
        touch(kTen);
        watchToTheEnd();
        playScript("shot ten.png");
        touch(kTen);
        watchToTheEnd();
        // Two rounds of ten at 1800 gold each.
        EXPECT_EQ(player().purse[Gold], gold - 3600);
        touch("OK");
        EXPECT_EQ(guideMenuOf("View"), 1340024);

        view(kBlue);
        playScript("tap \"TakeCard_ArrowBlue.png\" \n tap \"Draw\" \n wait 0.5");  // it is rolling up
        // Two single draws and two rounds of ten make four; the tap on Draw during the rolling
        // adds none.
        EXPECT_EQ(sent(CARDLOTTERY_CTS_DRAW), 4);
        EXPECT_EQ(count("View"), 2);
        touch(kBack);
        EXPECT_TRUE(hasRedDot("Main_Card_N.png"));  // the blue box is still free
    }
};

TEST_F(CardDrawTest, OneTenAndAgainOnAPhone) { drawOneTenAndAgain({1136, 640}); }
TEST_F(CardDrawTest, OneTenAndAgainOnATablet) { drawOneTenAndAgain({2048, 1536}); }

TEST_F(CardDrawTest, ASecondTapBuysNothing) {
    open();
    // The second tap comes 0.1 s into the turn and must not pass for a draw.
    touchView(kBlue), run(0.1f), touchView(kBlue);
    run(0.6f);
    EXPECT_EQ(sent(CARDLOTTERY_CTS_DRAW), 0);
    nextBrings({{Item, 1, kTankCard}});
    touch("Draw");
    // The taps go to a fixed point because the first may change what lies there. Neither may buy a
    // second draw or close the result, which still has to show the card.
    playScript("until \"OK\" 8 \n tap 635 75 \n wait 0.1 \n tap 635 75 \n wait 0.5");
    EXPECT_TRUE(shows("Tank card"));
    EXPECT_EQ(sent(CARDLOTTERY_CTS_DRAW), 1);
}

TEST_F(CardDrawTest, ASoldierHoldsUpTheRowAndOnlyRareCardsGlow) {
    open();
    server::Goods cards(8, {Item, 3, kSteel});
    cards.insert(cards.end(), 2, {Item, 1, kTankCard});  // so that one at least isn't the last
    nextBrings(cards);
    view(kBlue);
    playScript("tap \"Draw ×10\" \n until \"A new soldier!\" 8");
    // Counted while the popup is up: 3 s later no more steel may have been laid out, and only the
    // first of the two tank cards.
    const long steel = count("Steel");
    run(3);
    EXPECT_EQ(count("Steel"), steel);
    EXPECT_EQ(count("Tank card"), 1);
    EXPECT_FALSE(shows(kTen));
    playScript("shot soldier.png");
    watchToTheEnd();
    EXPECT_EQ(count("Steel"), 8);
    // Only the two tank cards glow, not the eight lots of steel.
    EXPECT_EQ(count("TC_Get_Item"), 2);
    EXPECT_EQ(count("TCard_ChenZiTiao"), 1);
    touch("OK");

    // The same four cards come from both boxes, but two glow from the yellow one and one from the
    // blue, so what counts as rare depends on the box.
    for (const auto& [box, glows] : {std::pair{kYellow, 2}, {kBlue, 1}}) {
        nextBrings({{Item, 1, kSteel}, {Item, 1, kAlloy}, {Item, 1, kTitanium}, {Item, 1, kTankBook}});
        view(box), touch("Draw"), watchToTheEnd();
        EXPECT_EQ(count("TC_Get_Item"), glows) << box;
        touch("OK");
    }
}

TEST_F(CardDrawTest, TheRedBoxShowsItsHotItemsAndOpensForAHigherVip) {
    open();
    playScript("shot three.png");
    view(kRed);
    // Below VIP 5 the box can be looked at, but Draw only says when it opens and sends nothing.
    playScript("shot red.png \n tap \"Draw\" \n until \"opens at VIP 5\" \n wait 0.4 \n shot gate.png");
    EXPECT_EQ(sent(CARDLOTTERY_CTS_DRAW), 0);

    player().vipExp = kVipFive;
    open();
    // Leaves and enters the cabinet again within the second login, which must not ask for the hot
    // items once more.
    touch(kBack), touch("Main_Card_N.png");
    EXPECT_EQ(sent(CARDLOTTERY_CTS_HOTREQUEST), 2);  // one a login
    view(kRed), touch("Draw"), watchToTheEnd();
    playScript("shot six.png");
    const std::vector<KovReward>& cards = draws().getvRewardList();
    EXPECT_EQ(cards.size(), 6u);
    // How many books come is left to the draw, so the expected number of glows is taken from the
    // cards themselves.
    EXPECT_EQ(count("TC_Get_Item"), std::count_if(cards.begin(), cards.end(), [](const KovReward& card) {
                  return card.getIcon().rfind("Book_", 0) == 0;
              }));
    EXPECT_TRUE(shows("Draw") && shows("400"));
    touch("OK");
}

TEST_F(CardDrawTest, AnOpenCabinetShowsTheHotItemsOfANewDay) {
    const auto books = [] {
        std::set<std::string> shown;
        for (const StageItem& item : readStage()) {
            if (item.picture.rfind("Book_", 0) == 0) shown.insert(item.picture);
        }
        return shown;
    };
    open();
    std::set<std::string> yesterdays = books();
    // Keeps the new set at the end, so each call compares with the day before it.
    const auto expectNewOnes = [&] {
        EXPECT_EQ(books().size(), 3u);
        EXPECT_NE(books(), yesterdays);
        yesterdays = books();
    };
    // The day passes in one leap; the 1.1 s after it give a clock that ticks once a second the
    // time to notice.
    wallClock().advance(24 * 3600), run(1.1f);
    expectNewOnes();

    view(kRed);
    wallClock().advance(24 * 3600);
    server::beginDay(player());  // as a login does, which tells of no midnight
    reconnect();
    expectNewOnes();
    EXPECT_TRUE(shows("Hot today"));

    // Midnight passes while the result is open: the boxes must stay away until OK, and then show
    // the new items.
    view(kYellow), touch("Draw"), watchToTheEnd();
    wallClock().advance(24 * 3600), run(1.1f);
    EXPECT_FALSE(shows(kRed));  // not under the result
    touch("OK");
    expectNewOnes();
}

TEST_F(CardDrawTest, FreeDrawsFollowTheClockThroughAPauseAReconnectAndMidnight) {
    const int64_t now = wallClock().seconds();
    // Box 0 has used one free draw and gets the next in 8 s, which leaves 2 of 3. Box 2 has used
    // none but has to wait for 2 h 10 min.
    player().freeDraws = {{0, {1, now + 8}}, {2, {0, now + 2 * 3600 + 600}}};
    enterCity();
    EXPECT_FALSE(hasRedDot("Main_Card_N.png"));
    touch("Main_Card_N.png");
    view(kYellow);
    playScript(R"(shot waiting.png
                  until "Free in 00:00:02" 8
                  until "Free today: 2 of 3" 3)");
    EXPECT_TRUE(shows("Free"));

    wallClock().advance(3600), run(1.1f);
    // Of the 2 h 10 min an hour and some seconds are gone, which leaves 01:09 and a few seconds.
    EXPECT_EQ(count("Free in 01:09:"), 1);
    wallClock().advance(3600);  // and the server tells the time before the game's clock has ticked
    player().freeDraws[0].used = 3;
    reconnect();
    EXPECT_EQ(count("Free in 00:09:"), 1);
    EXPECT_TRUE(shows("Free again tomorrow") && shows(kTen) && !shows("Free"));
    EXPECT_FALSE(draws().getbFreeStatus());

    // Three hours have now passed, more than the 2 h 10 min, so box 2 is free while box 0 has used
    // up its day.
    wallClock().advance(3600), run(1.1f);
    EXPECT_TRUE(shows("Free") && count("Free in") == 0);
    EXPECT_TRUE(draws().getbFreeStatus());
    // From the nine o'clock hour, 3 + 13 hours lead past midnight to one o'clock, and the used
    // draws count anew.
    wallClock().advance(13 * 3600), run(1.1f);
    EXPECT_TRUE(shows("Free today: 3 of 3"));
}

TEST_F(CardDrawTest, NoFailureLeavesTheCabinetEmpty) {
    cutNext(CARDLOTTERY_CTS_HOTREQUEST);
    open();
    playScript("until \"View\" 20");
    EXPECT_EQ(draws().getvHotDayItemList().size(), 3u);

    view(kYellow);
    refuseNext(CARDLOTTERY_CTS_DRAW, CardLottery_Fail);
    playScript("tap \"Draw\" \n until \"The draw failed\" \n wait 3");
    EXPECT_TRUE(shows(kTen));

    const std::function<void()> failures[] = {
        [&] { refuseNext(CARDLOTTERY_CTS_DRAW, CardLottery_Fail); },
        [&] { cutNext(CARDLOTTERY_CTS_DRAW); },
        [&] { damageNext(CARDLOTTERY_CTS_DRAW, CARDLOTTERY_STC_DRAWRESPOSNE); },
    };
    for (const auto& fail : failures) {
        // A good draw comes first, as the failure is meant for a draw made from the result. It is
        // armed only afterwards, since it strikes the next request.
        touch("Draw"), watchToTheEnd();
        fail();
        playScript("tap \"Draw\" \n until \"View\" 20 \n wait 3");
        EXPECT_EQ(count("View"), 3);
        EXPECT_LE(count("TCard_XiaoGuaZi"), 3);  // one may have slid out of sight
        view(kYellow);
    }

    damageNext(CARDLOTTERY_CTS_HOTREQUEST, CARDLOTTERY_STC_HOTRESPONSE);
    open();
    view(kYellow), touch("Draw"), watchToTheEnd();
    reconnect();
    EXPECT_FALSE(shows(kYellow));  // not under the result
    // The answer never comes and the connection is replaced, yet the three boxes have to return.
    withholdNext(CARDLOTTERY_CTS_DRAW);
    touch("Draw"), reconnect();
    EXPECT_EQ(count("View"), 3);

    // With no dollars left, the tap has to open a popup instead.
    player().purse[Coin] = 0;
    view(kYellow), touch(kTen);
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::selectBox);
}

TEST_F(CardDrawTest, OddRewardsAndAMissingClawStillLeadToTheButtons) {
    open();
    expectWarning("chouqian");
    // The empty atlas lies in a folder that becomes a search path, so the claw's picture data
    // cannot be loaded and the draw has to get by without it.
    ASSERT_TRUE(writeFile(folder() + "Image/TakeCard/chouqian.atlas", ""));
    files().addSearchPath(folder());
    // Eleven lots of gold and one item with the unknown number 7: the gold must all be shown, and
    // the odd one only brings a warning.
    server::Goods cards(11, {Gold, 50});
    cards.push_back({Item, 1, 7});
    expectWarning("a drawn item is not in the tables");
    nextBrings(cards);
    view(kYellow);
    EXPECT_EQ(guideMenuOf("Draw"), 1340025);
    touch(kTen), watchToTheEnd();
    EXPECT_EQ(count("Public_V2_Resourse_2"), 11);

    // A draw that brings nothing must still end with an OK that leads back to the boxes.
    nextBrings({});
    touch(kTen), watchToTheEnd(), touch("OK");
    EXPECT_TRUE(shows(kYellow));
}

TEST_F(CardDrawTest, ALogOutInMidCeremonyLeavesNothingToTheNextAccount) {
    open();
    view(kBlue);
    // After 1.3 s the draw is still being shown, so the log-out cuts it short.
    playScript("tap \"Draw\" \n wait 1.3");
    scenes().backToLoginScene();
    awaitScene(KovLayerIndex::login);
    // The other account starts as a copy and gets its own name and no used draws, so all that is
    // free must show as free again.
    player("other") = player();
    player("other").guid = player("other").name = "Bea";
    player("other").freeDraws.clear();
    walkIntoCity("other");
    touch("Main_Card_N.png");
    EXPECT_EQ(count("Free"), 3);
    EXPECT_EQ(sent(CARDLOTTERY_CTS_HOTREQUEST), 2);
}

TEST_F(CardDrawTest, TheTutorialLeadsToTheFirstCardAndBack) {
    prepare(3);
    // The tutorial starts at this step; each later check names the one step that is then open, and
    // after the last the set is empty.
    player().guides = {133005001};
    enterCity();
    playScript("wait 1 \n shot city.png");
    touch("Main_Card_N.png");
    nextBrings({{Item, 3, kSteel}});
    playScript("until \"Try a free card!\" \n shot view.png");
    EXPECT_EQ(player().guides, std::set{133005001});
    // The yellow box is opened and left again, and the tutorial must then go on with the blue one
    // just as well.
    touchView(kYellow);
    playScript("tap 80 606");  // back, before the lid is open
    touchView(kBlue);
    playScript("until \"Draw one!\" \n wait 0.5 \n shot draw.png");
    EXPECT_EQ(player().guides, std::set{133005002});
    touch("Draw"), watchToTheEnd();
    playScript("wait 0.5 \n shot confirm.png");
    EXPECT_EQ(player().guides, std::set{133005003});
    touch("OK");
    playScript("wait 0.5 \n shot back.png");
    EXPECT_EQ(player().guides, std::set{133005004});
    touch(kBack);
    EXPECT_TRUE(player().guides.empty());
    EXPECT_EQ(views(), std::vector{KovLayerIndex::mainView});
    EXPECT_FALSE(KovGuideManager::sharedInstance()->CheckStepIdActive(133005004));
}

}  // namespace
