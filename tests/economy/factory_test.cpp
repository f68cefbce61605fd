/*
 * Plays the exchange of gold for dollars through the game's own screens against a test server, and
 * compares what the player sees with what the server's purse holds. Usually the fixture enters the
 * city, pushes the number of runs already used and opens the popup; the tests then tap by text or
 * picture and let game time run. The screen is read back as one short string, and the orders that
 * were sent are counted, which tells a refusal by the game from one by the server.
 */
#include "server/economy/Factory.h"

#include <algorithm>

#include "Classes/economy/factory/KovDollarFactoryManager.h"
#include "Classes/economy/vip/KovRechargeLayer.h"
#include "Classes/framework/text/Text.h"
#include "engine/base/Clock.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "tests/support/CityTest.h"
#include "tests/support/Grey.h"

using namespace engine;
using namespace RuvEntity;
using Index = KovLayerIndex;

namespace {

class FactoryTest : public CityTest {
protected:
    static constexpr const char *kOnce = "Spend", *kTen = "Spend ×10", *kOnceButton = "Public_Btn_Huang_N.png";
    // The purse amounts must match what the player starts with, since the expectations are sums
    // over them. With 50000 VIP points the limit is 21 runs a day, with 0 it is 5.
    static constexpr int kTopVip = 50000, kDollars = 50000, kGold = 1200, kDay = 24 * 60 * 60;

    // At her level an exchange begins at 10000 dollars.
    void open(int exchanges, int vipExp = kTopVip, Size screen = {1136, 640}) {
        prepare(20);
        player().vipExp = vipExp;
        enterCity(screen);
        // The count is set after the login, so the game has not heard of it yet. The push has to
        // come before the tap that opens the popup.
        player().exchanges = exchanges;
        push(server::factory(player()));
        touch("Main_Cash_N.png");
    }
    static KovDollarFactoryManager& factory() { return *KovDollarFactoryManager::sharedInstance(); }
    static Index popup() { return scenes().getCurrentPopupLayerIndex(); }
    long orders() const {
        return std::count_if(requests.begin(), requests.end(),
                             [](const Frame& frame) { return frame.code == GOLDHAND_CTS_FETCHCOIN; });
    }

    // The count, and the gold and dollars below it.
    static std::string display() {
        // Collecting starts at the text with the count and goes on with the non-empty texts after
        // it, in stage order. "Runs today: 1/5", "10" and "10500" become "1/5 10 10500", because
        // only what follows the last space of the first text is kept. With fewer than three texts
        // the result is empty, so a closed popup fails the comparison instead of reading past the
        // end.
        std::vector<std::string> texts;
        for (const StageItem& item : readStage()) {
            if (item.text.find("Runs today") == 0 || (!texts.empty() && !item.text.empty())) texts.push_back(item.text);
        }
        return texts.size() < 3 ? "" : texts[0].substr(texts[0].rfind(' ') + 1) + " " + texts[1] + " " + texts[2];
    }
};

TEST_F(FactoryTest, OpensAtItsLevel) {
    enterAt(4);
    playScript("tap \"Main_Cash_N.png\" \n until \"opens at level 5\"");
    EXPECT_EQ(views(), std::vector{Index::mainView});
    scenes().pushView(KovRechargeLayer::create());
    touch("Main_Cash_N.png");
    EXPECT_EQ(views(), (std::vector{Index::mainView, Index::recharge}));
    // Goes round the button, so the level also has to hold when the order is made directly: the
    // gold stays at 1200.
    factory().onDollarFactory_Req(DollarFactoryType::once);
    run(0.3f);
    EXPECT_EQ(player().purse[Gold], kGold);
}

TEST_F(FactoryTest, AfterAnExchangeTheNextOneIsOffered) {
    for (const Size screen : {Size{1136, 640}, Size{2400, 1080}}) {
        const auto shot = [&](const char* name) { playScript(formatText("shot %s_%g.png", {name, screen.width})); };
        open(1, 0, screen);
        shot("rest");
        EXPECT_EQ(display(), "1/5 10 10500");
        const Rect button = boxOf(kOnceButton);
        touch(kOnceButton);
        playScript(formatText("tap %g %g", {button.x + 70, button.y + 30}));  // takes no order meanwhile
        run(1.2f);
        shot("after");
        EXPECT_EQ(display(), "2/5 20 11000");
        EXPECT_EQ(player().purse[Gold], kGold - 10);
        // One run was used before, so this one pays 10000 + 500 = 10500, times the luck drawn for
        // it. The 10 gold above are the price of a single run, which shows that the second tap
        // bought nothing.
        EXPECT_EQ(player().purse[Coin], kDollars + 10500 * factory().getvMultiplyList().at(0));
    }
}

TEST_F(FactoryTest, TenArePlayedOneByOneAsTheServerHasPaidThem) {
    open(11);
    // The first offer is cancelled, the second is closed by a tap beside it, and the third stays
    // open. None of them may send an order before OK is tapped.
    playScript(
        "tap \"Spend ×10\" \n tap \"Cancel\" \n tap \"Spend ×10\" \n tap 50 50 \n tap \"Spend ×10\" \n shot offer.png");
    EXPECT_EQ(orders(), 0);
    // Runs 12 to 21 follow 11 to 20 earlier ones: ten times 10000 plus 500 * (11 + ... + 20) = 500
    // * 155 gives 177500, before any luck.
    EXPECT_TRUE(shows("850") && shows("177500"));
    touch("OK");
    run(0.1f);

    // The luck of all ten runs is known after the single answer; the loop below only follows the
    // game as it plays them, one in 1.1 seconds.
    const std::vector<int> luck = factory().getvMultiplyList();
    ASSERT_EQ(luck.size(), 10u);
    ASSERT_GT(*std::max_element(luck.begin(), luck.end()), 1) << "the seed brings no luck";
    int shown = 0;
    for (size_t step = 0; step < luck.size(); ++step, run(1.1f)) {
        int count = 0, gold = 0, dollars = 0;
        // During play the two numbers after the count belong to the run being shown, not to the
        // next offer. The dollars already include the luck, so their sum must equal what the
        // server paid.
        std::sscanf(display().c_str(), "%d/21 %d %d", &count, &gold, &dollars);
        EXPECT_EQ(count, 12 + static_cast<int>(step));
        EXPECT_TRUE(shows(text("DF_GetDollar", dollars)));
        EXPECT_EQ(shows(text("DF_Multiply", luck[step])), luck[step] > 1);
        EXPECT_LT(boxOf(std::to_string(dollars)).y, 220) << "the history shows its newest row";
        shown += dollars;
        if (luck[step] > 1) playScript("shot lucky.png");
    }
    playScript("shot history.png");
    EXPECT_EQ(player().purse[Coin], kDollars + shown);
    EXPECT_EQ(player().purse[Gold], kGold - 850);
    EXPECT_TRUE(isGrey(kOnceButton) && isGrey(kTen));
    playScript("tap \"Public_Btn_Huang_N.png\" \n until \"Come back tomorrow\"");
    EXPECT_EQ(orders(), 1);
    wallClock().advance(kDay), run(0.5f);
    EXPECT_FALSE(isGrey(kOnceButton) || isGrey(kTen));
}

TEST_F(FactoryTest, WhatIsLackingIsToldByGameAndServerAlike) {
    open(4, 0);
    const auto refuses = [&](const char* button, DollarFactoryType type, const char* words) {
        // A copy, so that purse and count can be compared after both attempts. The first goes
        // through the button and must send nothing; the second calls the manager directly and must
        // send exactly one order. Both have to end in the same words.
        const server::Player before = player();
        for (const bool asksServer : {false, true}) {
            const long sent = orders();
            asksServer ? factory().onDollarFactory_Req(type) : touch(button);
            run(0.5f);
            EXPECT_TRUE(shows(text(words))) << words;
            EXPECT_EQ(orders(), sent + asksServer);
            playScript(std::string("shot ") + words + ".png \n tap \"Cancel\" \n wait 0.4");
        }
        EXPECT_EQ(player().purse, before.purse);
        EXPECT_EQ(player().exchanges, before.exchanges);
    };
    refuses(kTen, DollarFactoryType::ten, "DF_Count_Error");
    // Leaves 29 gold where the fifth run costs 30, one short. The single gold given further down
    // makes it just enough, and the last run ends at 0.
    server::pay(session(), player(), {{Gold, kGold - 29}});
    run(0.2f);
    refuses(kOnce, DollarFactoryType::once, "DF_Gold_Error");

    server::give(session(), player(), {{Gold, 1}});
    run(0.2f);
    refuseNext(GOLDHAND_CTS_FETCHCOIN, GOLDHAND_AddPaperMoneyFail);
    playScript("tap \"Spend\" \n until \"1003\"");
    EXPECT_EQ(display(), "4/5 30 12000");
    playScript("tap \"Spend\" \n until \"Runs today: 5/5\"");
    EXPECT_EQ(player().purse[Gold], 0);
}

TEST_F(FactoryTest, MidnightChangesThePricesAlsoUnderAnOpenOffer) {
    open(11);
    touch(kTen);
    wallClock().advance(kDay);
    run(0.5f);
    EXPECT_EQ(display(), "0/21 10 10000");
    touch("OK");
    EXPECT_EQ(orders(), 0);
    // The offer has been worked out anew from a count of 0: ten times 10000 plus 500 * (0 + ... +
    // 9) = 22500 gives 122500. The first OK only brought up this new offer; the second one orders.
    EXPECT_TRUE(shows("300") && shows("122500"));
    touch("OK");

    wallClock().advance(kDay);  // in mid-play
    run(1.1f);
    // Runs already paid for are played to their end despite the new day. The second run shows its
    // own price of 10, while a resting screen at 2 runs would offer the next for 20.
    EXPECT_EQ(display().substr(0, 7), "2/21 10");
    until([] { return display() == "0/21 10 10000"; }, 11);
    EXPECT_EQ(player().purse[Gold], kGold - 300);
}

TEST_F(FactoryTest, ALostAnswerAndAnEarlyLeaveDoNoHarm) {
    open(0);
    // Replaces the server's answer: the count moves to 2 and the line closes without a word to the
    // game, which can learn the new count only after connecting again.
    answerNext(GOLDHAND_CTS_FETCHCOIN,
               [&](server::Session& session) { player().exchanges = 2, session.connection.close(); });
    touch(kOnce);
    until([] { return display() == "2/21 20 11000"; }, 20);
    run(1.2f);
    playScript("tap \"Spend ×10\" \n tap \"OK\" \n wait 1.5 \n tap \"Public_Btn_FanHui_N.png\" \n wait 2.5");
    EXPECT_EQ(views(), std::vector{Index::mainView});

    startServer();
    enterCity();
    touch("Main_Cash_N.png");
    // The ten runs count in full although the popup was left while they were being played: 2 + 10
    // = 12, and the next pays 10000 + 12 * 500 = 16000.
    EXPECT_EQ(display(), "12/21 70 16000");
}

// Also the one after the last, which the screen still names.
TEST_F(FactoryTest, EveryExchangeThatAVipMayMakeHasAPrice) {
    for (const TableRow& vip : server::table("Vip_LevelConfig")) {
        // With a GoldHandTimes of 5, rows 1 to 6 are looked up.
        for (int count = 1; count <= vip.i("GoldHandTimes") + 1; ++count)
            EXPECT_GT(server::table("GoldHandTime_Config").find("GoldHandTime", count).i("GoldRequirement"), 0)
                << count;
    }
}

}  // namespace
