// What a payment brings, and the notes that tell the server of one.
#include "server/economy/Payment.h"

#include <filesystem>

#include "common.pb.h"
#include "engine/files/Files.h"
#include "resources.pb.h"
#include "server/Time.h"
#include "server/Veteran.h"
#include "server/machinery/Limits.h"
#include "tests/support/ServerTest.h"

using namespace engine;
using namespace RuvEntity;
namespace fs = std::filesystem;

namespace {

// Checks what a payment credits, in gold, VIP experience, card days and event progress, and how a
// note left in a folder reaches the server. The first tests credit a good directly on the session;
// the last one leaves notes and lets the server find them while time runs. Gold is set to zero
// beforehand, so the amounts compared are what the payments brought.
constexpr int kMonthCard = 1, kUltimateCard = 2, kHandful = 3, kPocket = 4, kBag = 5;

class PaymentTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        server::makeVeteran(player());
        // The colon in the name makes sure that a note is split at its last colon, before the
        // good.
        player().name = "A:da";
        player().vipExp = gold() = 0;
        server->players.save();
    }

    int& gold() { return player().purse[Gold]; }
    // Credits the newest session, so a login must come before it.
    ErrorCode pay(int good) { return server::creditPayment(server->sessions.back(), player(), good); }
    // Time for the login to arrive and for two saves, as the credit and the removal of the note
    // don't happen at once.
    void awaitNotes() { run(server::kArrival + 2 * server::kSaveInterval + 0.5f); }
    std::string notes() const { return folder() + "practice/payments/"; }
};

TEST_F(PaymentTest, EachGoodBringsItsGoldAndOnlyThatWithoutTheBonusCountsForVip) {
    logIn();
    CMD_RECHARGE_STC_RECHARGERESPONSE news;
    observe<CMD_RECHARGE_STC_RECHARGERESPONSE>(owner, [&](const auto& message) { news = message; });
    // The order matters: the first purchase of a pocket or a handful brings double gold, the next
    // one less. A pocket brings 600 and then 320, but counts 300 for VIP both times.
    const struct {
        int good, gold, vipExp;
    } cases[] = {{kPocket, 600, 300}, {kPocket, 320, 300},    {kHandful, 120, 60},
                 {kHandful, 60, 60},  {kMonthCard, 300, 300}, {kUltimateCard, 1500, 1500}};
    for (const auto& c : cases) {
        player().vipExp = gold() = 0;
        // Without this the second pocket would pass on the message of the first, which has the
        // same goodsid.
        news.Clear();
        EXPECT_EQ(pay(c.good), Success);
        until([&] { return news.goodsid() == c.good; });
        EXPECT_EQ(std::pair(gold(), player().vipExp), std::pair(c.gold, c.vipExp)) << c.good;
        EXPECT_EQ(std::pair(news.gold(), news.vipexp()), std::pair(c.gold, c.vipExp)) << c.good;
    }

    // The ultimate card was bought in the loop above, so buying it again is refused; 99 is no good
    // at all. Neither may change the gold.
    gold() = 0;
    for (const auto& [good, refusal] :
         {std::pair{kUltimateCard, Recharge_ExtremeCardRepeat}, {99, Recharge_NoThisGoods}}) {
        refusals.clear();
        pay(good);
        run(0.1f);
        ASSERT_FALSE(refusals.empty());
        EXPECT_EQ(refusals.front(), refusal);
    }
    EXPECT_EQ(gold(), 0);
}

TEST_F(PaymentTest, AMonthCardAddsToTheDaysThatAreLeft) {
    logIn();
    // 30 days are added to what is left, so 20 become 50. A card that ended 7 days ago counts from
    // today and gives 30, not 23.
    for (const auto& [left, then] : {std::pair{20, 50}, {-7, 30}}) {
        player().monthCardEnd = server::today() + left;
        pay(kMonthCard);
        EXPECT_EQ(player().monthCardEnd, server::today() + then);
    }
}

TEST_F(PaymentTest, ItCountsForTheEventsAndTheUltimateCardsGift) {
    constexpr int kDailyGift = 129605001, kPocketToday = 129607001, kBagToday = 129607002, kGoldOfWeek = 129608004,
                  kDays = 129609002, kCardsGift = 129211001;
    logIn();
    // One bag and one ultimate card: the bag counts for its own task and not for the pocket's, and
    // the week's gold adds up both.
    pay(kBag), pay(kUltimateCard);
    auto& told = server->sessions.back().toldTasks;
    for (const auto& [task, progress] : {std::pair{kDailyGift, 1},
                                         {kPocketToday, 0},
                                         {kBagToday, 1},
                                         {kGoldOfWeek, 680 + 1500},
                                         {kDays, 1},
                                         {kCardsGift, 1}})
        EXPECT_EQ(told[task].second, progress) << task;
    EXPECT_EQ(player().events.firstRecharge, 1);
}

TEST_F(PaymentTest, ANoteWaitsForItsCommanderAndIsCreditedOnce) {
    // Each is refused with a text that says why: no number after the last colon, no name, letters
    // after the number, no good, an unknown good, an unknown commander. Not even the folder is
    // made for them.
    for (const char* wrong : {"A:da", ":4", "A:da:4x", "A:da:", "A:da:99", "Bert:4"})
        EXPECT_NE(server::leavePaymentNote(wrong), "") << wrong;
    EXPECT_FALSE(fs::exists(notes()));

    // Two equal notes are two purchases and must not fall together, which gives 600 + 320 later.
    ASSERT_EQ(server::leavePaymentNote("A:da:4"), "");
    ASSERT_EQ(server::leavePaymentNote("A:da:4"), "");
    logIn("other");
    awaitNotes();
    EXPECT_EQ(gold(), 0);
    EXPECT_EQ(player("other").vipExp, 0);

    // The server ends between the credit and the removal of the notes.
    logIn();
    until([&] { return gold() > 0; }, 10);
    // The gold is there and the notes still are, which is the moment to test. After the restart
    // the server meets notes it has already credited and must not pay again. Once they are
    // removed, the receipts are emptied too.
    ASSERT_FALSE(fs::is_empty(notes()));
    startServer();
    logIn();
    awaitNotes();
    EXPECT_EQ(gold(), 600 + 320);
    EXPECT_TRUE(fs::is_empty(notes()));
    EXPECT_TRUE(player().receipts.empty());

    expectWarning("is put aside");
    // An unreadable note is renamed so that it isn't met again, and the good note beside it is
    // still credited.
    writeFile(notes() + "1.paid", "nonsense");
    ASSERT_EQ(server::leavePaymentNote("A:da:3"), "");
    run(float{server::kSaveInterval} + 0.1f);
    EXPECT_EQ(gold(), 600 + 320 + 120);
    EXPECT_TRUE(fs::exists(notes() + "1.damaged"));
}

}  // namespace
