// Who gets which letters, what becomes of them, and that their goods are handed out once.
#include "server/social/Mail.h"

#include <algorithm>

#include "Classes/player/items/KovPropManager.h"
#include "Classes/social/mail/KovMailManager.h"
#include "engine/base/Clock.h"
#include "server/Veteran.h"
#include "server/machinery/Tables.h"
#include "server/pvp/Ladder.h"
#include "server/pvp/Rankings.h"
#include "tests/support/ServerTest.h"

using namespace RuvEntity;
using namespace server;

namespace {

constexpr int kHour = 3600, kDay = 24 * kHour;
constexpr int kManual = 105003, kDuck = 105012;
// The parcel with goods and the letter without any, which everybody gets at the first login. Tests
// subtract or add them wherever they count a whole box.
constexpr size_t kGreetings = 2;

// Letters are put into boxes on the server's side and collected through the client's own requests,
// so that box() shows what the server keeps and shown() what the game has been told. The two may
// differ, because letters can wait in the box without being shown.
class MailRulesTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        veteran("tester");
    }

    Player& veteran(const std::string& account) {
        Player& one = player(account);
        one.name = account;
        makeVeteran(one);
        return one;
    }
    std::vector<Letter>& box(const std::string& account = "tester") { return player(account).company.mail; }
    // Posts a letter and answers the id it was given. A time of 0 is replaced by the present. The
    // new letter is recognised by the greatest id in the box, so ids have to sort as text in the
    // order in which they are given out.
    std::string add(Letter letter, const Goods& goods = {}, const std::string& account = "tester") {
        enclose(letter, goods);
        if (letter.time == 0) letter.time = engine::wallClock().seconds();
        post(server->players, player(account), letter);
        std::string newest;
        for (const Letter& one : box(account)) newest = std::max(newest, one.id);
        return newest;
    }
    CMD_MAIL_STC_FETCHREWARDRESPONSE fetch(const std::vector<std::string>& ids) {
        CMD_MAIL_CTS_FETCHREWARD message;
        // A single letter and several at once are different kinds of request: 0 for exactly one
        // id, 1 otherwise.
        message.set_type(ids.size() == 1 ? 0 : 1);
        for (const std::string& id : ids) message.add_mailids(id);
        CMD_MAIL_STC_FETCHREWARDRESPONSE reply;
        const auto keep = [&](const auto& it) { reply = it; };
        // A refusal carries a reply as well; it is kept like a success, so that callers can read
        // the result in either case.
        const auto refused = [&](int, const auto& it) { return reply = it, true; };
        request(owner, message).answer<CMD_MAIL_STC_FETCHREWARDRESPONSE>(keep, refused).send();
        until([&] { return !spinner; });
        return reply;
    }
    static const std::vector<MailInfo>& shown() { return mails().getvMailList(); }
    static bool shows(const std::string& id) {
        return std::any_of(shown().begin(), shown().end(), [&](const MailInfo& mail) { return mail.guid() == id; });
    }
};

TEST_F(MailRulesTest, EverybodyIsGreetedOnceAlsoWhoHasBeenHereForLong) {
    // The veteran, who was there before his first letter, and a newcomer are greeted alike. The
    // veteran's second visit must add nothing.
    for (const char* account : {"tester", "newcomer", "tester"}) {
        logIn(account);
        ASSERT_EQ(shown().size(), kGreetings) << account;
        EXPECT_EQ(shown()[0].rewards_size(), 7) << "two currencies and five items";
        EXPECT_EQ(std::pair(shown()[0].type(), shown()[1].type()), std::pair(0u, 1u));
        EXPECT_TRUE(shown()[1].rewards().empty() && shown()[1].message().size() > 1000);
        EXPECT_TRUE(mails().getbRedPoint());
    }
    const int ducks = player().bag[kDuck];
    fetch({shown()[0].guid()});
    // One of the five items is enough to show that the parcel was opened. After the restart only
    // the letter is left, so the parcel isn't sent anew.
    EXPECT_EQ(player().bag[kDuck], ducks + 1);
    startServer();
    logIn();
    EXPECT_EQ(shown().size(), kGreetings - 1);
}

// Sends one request with everything that can go wrong in it, then asks again one by one and
// watches that nothing is paid twice.
TEST_F(MailRulesTest, GoodsAreHandedOutOnceAndOnlyToTheirReceiver) {
    veteran("other");
    Letter kept, late;
    kept.stays = kDay;
    // Two kinds of end: until is a fixed moment, while stays counts from the time the letter is
    // dealt with.
    late.until = engine::wallClock().seconds() + kHour;
    const std::string one = add({}, {{Gold, 7}}), two = add(kept, {{Coin, 500}, {Item, 2, kManual}}), empty = add({}),
                      expired = add(late, {{Gold, 100}}), foreign = add({}, {{Gold, 1000}}, "other");
    logIn();
    // Taken after the login, so that the differences below come from the letters alone.
    const int gold = player().purse[Gold], dollars = player().purse[Coin], manuals = player().bag[kManual];
    engine::wallClock().advance(kHour + 10);

    // The first id appears twice, yet its 7 gold are paid once and it isn't reported as failed.
    // The whole succeeds although four ids are listed as failures.
    const auto reply = fetch({one, two, one, empty, expired, foreign, "nonsense"});
    EXPECT_EQ(reply.results(), Success);
    EXPECT_EQ(std::set<std::string>(reply.fetchfailedids().begin(), reply.fetchfailedids().end()),
              (std::set<std::string>{empty, expired, foreign, "nonsense"}));
    for (const std::string& id : {one, two, foreign, std::string()}) {
        // Alone, each of them is refused, even those that were fetched successfully before, and
        // the purse and bag stay where the first request left them.
        EXPECT_EQ(fetch({id}).results(), Mail_TimeExceed);
        EXPECT_EQ(player().purse[Gold], gold + 7);
        EXPECT_EQ(player().purse[Coin], dollars + 500);
        EXPECT_EQ(player().bag[kManual], manuals + 2);
    }
    EXPECT_EQ(KovPropManager::sharedInstance()->getPropById(kManual)->getnCount(), manuals + 2) << "the game knows";
    EXPECT_EQ(box("other").size(), 1u);

    const auto isThere = [&](const std::string& id) {
        return std::any_of(box().begin(), box().end(), [&](const Letter& letter) { return letter.id == id; });
    };
    run(1.1f);
    // The collected letter without a stay is gone, the one that stays a day remains, the one
    // without goods is still unread, and the expired one has been cleared away. A day later the
    // second goes too.
    EXPECT_TRUE(!isThere(one) && isThere(two) && isThere(empty) && !isThere(expired));
    engine::wallClock().advance(kDay + 10);
    run(1.1f);
    EXPECT_FALSE(isThere(two));
}

// The hour of this letter begins when it is read, not when it is sent, so two days unread don't
// harm it.
TEST_F(MailRulesTest, AReadLetterWithoutGoodsGoesInItsTimeAndStaysReadOverARestart) {
    Letter letter;
    letter.stays = kHour;
    const std::string id = add(letter);
    logIn();
    engine::wallClock().advance(2 * kDay);
    run(1.1f);
    ASSERT_TRUE(shows(id));
    mails().onReadMail_Req(id);
    run(0.2f);
    startServer();
    logIn();
    // Read for this letter and for no other, after the mark has gone through the server's storage.
    for (const MailInfo& mail : shown()) EXPECT_EQ(mail.status() == KovMailManager::read, mail.guid() == id);
    // Ten seconds before the hour is over it is still shown; twenty seconds later, ten past the
    // hour, it must have left both the game's list and the server's box.
    engine::wallClock().advance(kHour - 10);
    mails().onUpdateMailList();
    EXPECT_TRUE(shows(id));
    engine::wallClock().advance(20);
    run(1.1f);
    mails().onUpdateMailList();
    EXPECT_FALSE(shows(id));
    for (const Letter& left : box()) EXPECT_NE(left.id, id);
}

// Long ones, too, which no single message could hold.
TEST_F(MailRulesTest, GoodsWaitUntilTheGameHasRoom) {
    constexpr int kSent = 120;
    const size_t room = static_cast<size_t>(setting("MailMaxStoreNum"));
    Letter letter;
    letter.words.assign(3000, 'x');
    // A day old and then one second apart, so all of them are older than the greetings and have a
    // definite order.
    letter.time = engine::wallClock().seconds() - kDay;
    for (int n = 0; n < kSent; ++n, ++letter.time) add(letter, {{Gold, 1}});
    logIn();
    const int gold = player().purse[Gold];
    // Each pass collects what is shown, after which waiting letters move up. The box is full for
    // two passes and not for the third.
    for (const bool isFull : {true, true, false}) {
        EXPECT_EQ(shown().size() == room, isFull);
        ASSERT_LE(shown().size(), room);
        mails().onReceiveReward_Req("");
        until([&] { return !spinner; });
        if (isFull) add({}, {{Gold, 1}});  // while others wait
        run(1.1f);
    }
    // 120 letters with one gold each, two more added during the full passes, and 100 from the
    // parcel: 222 in all.
    EXPECT_EQ(player().purse[Gold], gold + kSent + 2 + 100) << "with the parcel's";
    EXPECT_EQ(box().size(), 1u) << "the letter from home";
}

// With the greetings there are room + 3 letters, of which one holds goods. The two oldest without
// goods are dropped, room are shown and the parcel waits, which leaves room + 1 in the box.
TEST_F(MailRulesTest, WithoutGoodsTheOldestMakeRoom) {
    const int room = setting("MailMaxStoreNum");
    Letter old;
    // Far in the past, so that this one is certain to be the first to go.
    old.time = 1000;
    const std::string first = add(old);
    for (int n = 0; n < room; ++n) add({});
    logIn();
    EXPECT_EQ(shown().size(), static_cast<size_t>(room));
    EXPECT_EQ(box().size(), static_cast<size_t>(room + 1)) << "the parcel waits";
    EXPECT_FALSE(shows(first));
}

// --- the ranks' rewards ---

TEST_F(MailRulesTest, RanksArePaidAtMidnightToThePresentAndTheAbsent) {
    // Young is a veteran put back to level 1, to show who gets no reward.
    veteran("absent"), veteran("young").level = 1;
    // The second login takes over the client, so the first account is away when midnight comes.
    logIn("absent"), logIn();
    // Their next attacks lie beyond the day that is skipped, which keeps the ranks noted below
    // from moving before they are paid.
    for (const char* account : {"tester", "absent"})
        player(account).arena.nextAttack = engine::wallClock().seconds() + kDay + kHour;
    // Gives the absent player the third rank, far from the tester's, so that two different rewards
    // are compared.
    swapRanks(server->players.world, player("absent").guid, "made-3");
    const int rank = rankOf(server->players.world, player().guid);
    ASSERT_GT(rank, 1000);
    engine::wallClock().advance(kDay);
    // The greetings and one letter for each of the five rankings.
    until([&] { return shown().size() == kGreetings + 5; });

    std::vector<std::string> titles;
    for (const Letter& letter : box()) {
        // Only the rewards have a fixed end, which separates them from the greetings.
        if (letter.until > 0) titles.push_back(letter.title);
    }
    std::sort(titles.begin(), titles.end());
    EXPECT_EQ(titles, (std::vector<std::string>{"Air power reward", "Arena reward", "Land power reward", "Star reward",
                                                "Total power reward"}));
    const auto arena = [](const Letter& letter) { return letter.title == "Arena reward"; };
    for (const auto& [account, own, gold, coins] : {std::tuple{"tester", rank, 20, 80}, {"absent", 3, 120, 350}}) {
        const auto letter = std::find_if(box(account).begin(), box(account).end(), arena);
        ASSERT_NE(letter, box(account).end()) << account;
        // The space after the number matters: without it, rank 3 would also be found in rank 35.
        EXPECT_NE(letter->words.find("rank " + std::to_string(own) + " "), std::string::npos) << letter->words;
        EXPECT_EQ(letter->currencies[Gold], gold);
        EXPECT_EQ(letter->currencies[ArenaCoin], coins);
        EXPECT_FALSE(letter->items.empty());
    }
    EXPECT_TRUE(box("young").empty());
}

TEST_F(MailRulesTest, NightsWithoutAServerCountForAsLongAsLettersLast) {
    logIn();
    // Lets days pass with no server running, starts one and answers how many letters there are
    // beyond the greetings.
    const auto sleep = [&](int days) {
        KovNetwork::sharedInstance()->disconnect();
        server = nullptr;
        engine::wallClock().advance(double{kDay} * days);
        startServer();
        run(0.1f);
        return box().size() - kGreetings;
    };
    EXPECT_EQ(sleep(0), 0u);
    EXPECT_EQ(sleep(3), 3u * 5);
    // A second start on the same day pays nothing more, so the nights already made up for must be
    // remembered.
    EXPECT_EQ(sleep(0), 3u * 5);
    // Three nights were made up for at once, yet the letter in front is dated within the last day.
    const int64_t sinceMidnight = engine::wallClock().seconds() - box().front().time;
    EXPECT_TRUE(sinceMidnight >= 0 && sinceMidnight < kDay);
    logIn();
    EXPECT_EQ(shown().size(), kGreetings + 3 * 5);
    // Of thirty nights only the last seven are left, five letters each. The fifteen from before
    // have run out as well, or there would be 50.
    EXPECT_EQ(sleep(30), 7u * 5) << "the others have gone";
}

}  // namespace
