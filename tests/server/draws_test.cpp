// The server's rules of the card draw.
#include "server/economy/Draws.h"

#include <algorithm>
#include <set>

#include "chat.pb.h"
#include "engine/base/Clock.h"
#include "server/Veteran.h"
#include "server/machinery/Tables.h"
#include "tests/support/ServerTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

// Tests the card draw by sending draw requests as a logged-in player and comparing the reply with
// the player's purse, bag and soldiers on the server. The fixture makes a veteran with enough
// vipExp for the red box and moves the clock to the morning, so that short waits stay within one
// day. Prices, promised cards, free draws, refusals and the change of hot items are checked in
// turn, with the clock advanced by hand where time matters.
constexpr int kYellow = 0, kYellowTen = 1, kBlue = 2, kBlueTen = 3, kRed = 4;
constexpr int kVipFive = 4000, kDay = 24 * 3600;

class DrawRulesTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        // At 14 o'clock this adds 19 hours and lands on 9 the next day. The sum is positive for
        // any hour, so the clock does not go back.
        wallClock().advance((24 + 9 - wallClock().local().tm_hour) * 3600);  // far from midnight
        server::makeVeteran(player());
        player().vipExp = kVipFive;
        logIn();
    }

    CMD_CARDLOTTERY_STC_DRAWRESPONSE draw(int type) {
        using Reply = CMD_CARDLOTTERY_STC_DRAWRESPONSE;
        CMD_CARDLOTTERY_CTS_DRAW message;
        message.set_type(static_cast<uint32_t>(type));
        Reply reply;
        // A refusal fills the same reply as a success, so a test can read its result code and its
        // empty rewards.
        request(owner, message)
            .answer<Reply>([&](const Reply& yes) { reply = yes; },
                           [&](int, const Reply& no) { return reply = no, true; })
            .send();
        // The handlers write to the local reply, so the wait has to finish before it goes out of
        // scope.
        until([&] { return reply.has_result(); });
        return reply;
    }

    std::set<int> hot(int type) {
        std::set<int> items;
        request(owner, CMD_CARDLOTTERY_CTS_HOTREQUEST())
            .answer<CMD_CARDLOTTERY_STC_HOTRESPONSE>([&](const auto& reply) {
                for (const HotInfo& info : reply.hotinfos()) {
                    if (info.type() == type) items.insert(info.itemid());
                }
            })
            .send();
        // The set may rightly stay empty, so the wait goes by the spinner and not by the items.
        until([&] { return !spinner; });
        return items;
    }

    // "what it cost, free draws left, seconds to wait"
    std::string terms(int type) {
        // Coins and gold are added up, so one sum serves both currencies. Seconds are rounded to
        // the nearest ten: 596 reads as 600, which hides the moments a request takes.
        const int before = player().purse[Coin] + player().purse[Gold];
        const LotteryInfo info = draw(type).info();
        return std::to_string(before - player().purse[Coin] - player().purse[Gold]) + " " +
               std::to_string(info.remaincount()) + " " + std::to_string((info.remiantime() + 5) / 10 * 10);
    }

    static TableRow itemOf(const Reward& card) {
        return server::table("Prop_ItemPrototype").find("Id", static_cast<int>(card.itemid()));
    }
};

TEST_F(DrawRulesTest, EachTypeCostsItsPriceAndKeepsItsPromise) {
    const std::set<int> ofTheDay = hot(2), ofTheWeek = hot(1);
    const struct {
        int type, cards;
        RewardType currency;
        int price, good, goods;
        std::function<bool(const TableRow&)> isSure;
    } cases[] = {
        {kYellowTen, 10, Coin, 18000, 105002, 10, [](const TableRow& item) { return item.i("Quality") > 3; }},
        {kBlueTen, 10, Gold, 1800, 105003, 10, [](const TableRow& item) { return item.i("Type") == 7; }},
        {kRed, 6, Gold, 400, 105004, 1, [&](const TableRow& item) { return ofTheDay.count(item.i("Id")) > 0; }},
    };
    size_t banners = 0;
    observe<CMD_CHAT_STC_SENDMARQUEERECORD>(owner, [&](const auto& banner) {
        banners += banner.id() == 1 && banner.paramlist_size() == 2 && banner.paramlist(0) == "Ada";
    });
    const size_t veterans = player().soldiers.size();
    for (const auto& c : cases) {
        SCOPED_TRACE(c.type);
        // The cards are drawn by chance, so the promise has to hold over many rounds.
        for (int round = 0; round < 20; ++round) {
            player().bag.clear();
            player().purse[c.currency] = c.price;
            // The goods come on top of the cards: ten for a draw of ten, but one for the red box
            // with its six cards.
            std::map<int, int> bag{{c.good, c.goods}};
            size_t soldiers = player().soldiers.size();
            bool hasSure = false;
            const auto reply = draw(c.type);
            for (const Reward& card : reply.rewards()) {
                const TableRow item = itemOf(card);
                hasSure |= c.isSure(item);
                if (item.i("Type") != 7) {
                    bag[item.i("Id")] += static_cast<int>(card.amount());
                    continue;
                }
                // A card of Type 7 becomes a soldier and must not show up in the bag.
                ++soldiers;
                EXPECT_TRUE(c.type != kRed || ofTheWeek.count(item.i("Id")));
            }
            EXPECT_EQ(reply.rewards_size(), c.cards);
            EXPECT_TRUE(hasSure);
            EXPECT_EQ(player().purse[c.currency], 0);
            EXPECT_EQ(player().bag, bag);
            EXPECT_EQ(player().soldiers.size(), soldiers);
        }
    }
    // One banner for every soldier gained in all the rounds, and none for other cards.
    EXPECT_EQ(banners, player().soldiers.size() - veterans);
}

TEST_F(DrawRulesTest, FreeDrawsComeByTheClockAndOutlastARestart) {
    EXPECT_EQ(terms(kYellow), "0 2 600");
    EXPECT_EQ(terms(kBlue), "0 0 86400");
    wallClock().advance(590);
    server->players.save();
    startServer(), logIn();
    // Ten of the 600 seconds are left after the restart, so the draw is paid for, and a paid one
    // leaves the two free draws alone.
    EXPECT_EQ(terms(kYellow), "2000 2 10");
    for (const char* expected : {"0 1 600", "0 0 600", "2000 0 0"}) {
        wallClock().advance(600);
        EXPECT_EQ(terms(kYellow), expected);
    }
    wallClock().advance(20 * 3600);  // a new day does nothing for the blue box
    EXPECT_EQ(terms(kYellow), "0 2 600");
    // 590, 1800 and 72000 seconds have passed since the free blue draw, so some 12010 of 86400
    // remain. That odd rest is left out of the comparison.
    EXPECT_EQ(terms(kBlue).substr(0, 6), "200 0 ");
    wallClock().advance(3 * kDay);  // nor do its draws add up
    EXPECT_EQ(terms(kBlue), "0 0 86400");
    EXPECT_EQ(terms(kBlue), "200 0 86400");
}

TEST_F(DrawRulesTest, ARefusalChangesNothing) {
    // One short of either price for ten. The gold would still pay the 400 for the red box, so
    // there the missing point of vipExp must be the cause.
    player().purse = {{Coin, 17999}, {Gold, 1799}};
    player().vipExp = kVipFive - 1;
    const server::Player before = player();
    EXPECT_EQ(draw(kYellowTen).result(), Character_LessCoin);
    EXPECT_EQ(draw(kBlueTen).result(), Character_LessGold);
    // The cast in draw() sends -1 as 4294967295, so this also tries a type far out of range.
    for (const int type : {kRed, 5, -1}) EXPECT_EQ(draw(type).result(), CardLottery_Fail) << type;
    // The coins would cover a single yellow draw at 2000, so the level alone stands in the way.
    player().level = 2;
    const auto early = draw(kYellow);
    EXPECT_EQ(early.result(), CardLottery_Fail);
    EXPECT_EQ(early.rewards_size(), 0);
    EXPECT_EQ(player().purse, before.purse);
    EXPECT_EQ(player().bag, before.bag);
    EXPECT_TRUE(player().freeDraws.empty());
}

TEST_F(DrawRulesTest, ThreeItemsAreHotADayAndOneAWeek) {
    std::set<int> day = hot(2), week = hot(1);
    for (int i = 0; i < 8; ++i) {
        wallClock().advance(kDay);
        // exchange hands back yesterday's set and stores today's, so each day is compared with the
        // one before.
        EXPECT_NE(std::exchange(day, hot(2)), hot(2));
        // The week's item changes on Monday and on no other day; eight steps are sure to meet one.
        EXPECT_EQ(std::exchange(week, hot(1)) != hot(1), wallClock().local().tm_wday == 1);
        EXPECT_EQ(day.size(), 3u);
        EXPECT_EQ(week.size(), 1u);
    }
}

}  // namespace
