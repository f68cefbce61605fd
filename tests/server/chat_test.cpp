// The server's side of the chat, between players on lines of their own.
#include "chat.pb.h"
#include "league.pb.h"
#include "server/machinery/Tables.h"
#include "server/pvp/Rivals.h"
#include "tests/server/VeteransTest.h"

using namespace engine;
using namespace RuvEntity;
using server::Player;
using server::setting;

namespace {

// Tests the server's chat through guests who send requests as a game would and read back what the
// server sends them. A speaker pairs a line for requests and news with a pointer to the player on
// the server, so a test can set level, purse or icon directly and then watch the effect over the
// line. News is turned into short strings, and a leading "=" tells a whole channel from an update.
// The tests move the wall clock to pass waiting times and midnights. After a restart, speakers
// must come in again before they are used.
constexpr int kDay = 86400;

// One of them, with the requests that a game sends.
struct Speaker {
    int say(ChatType channel, const std::string& words, const std::string& to = {}) {
        CMD_CHAT_CTS_SENDCHATINFO request;
        request.set_type(channel);
        // Without a name the field stays unset, so a whisper to nobody reaches the server with no
        // target at all.
        if (!to.empty()) request.set_targetname(to);
        request.set_content(words);
        return line->ask<CMD_CHAT_STC_SENDCHATINFO>(request).returncode();
    }
    int buy() { return line->ask<CMD_CHAT_STC_BUYCOUNTRESPONSE>(CMD_CHAT_CTS_BUYCOUNT()).returncode(); }
    int ban(const std::string& name) {
        CMD_CHAT_CTS_REQUESTADDTOBLACKLIST request;
        request.set_targetname(name);
        return line->ask<CMD_CHAT_STC_TOBLACKLISTRESPONSE>(request).returncode();
    }
    int forgive(const std::string& name) {
        CMD_CHAT_CTS_REMOVECHARACTER request;
        request.set_targetname(name);
        const auto reply = line->ask<CMD_CHAT_STC_REMOVERESPONSE>(request);
        EXPECT_EQ(reply.targetname(), name);
        return reply.returncode();
    }

    // The last news of a channel, as "Ada: hello" or "Ada to Bob: hello"; a whole channel begins with "=".
    template <class Message>
    std::vector<std::string> heard() {
        // What has arrived must be taken in first, since last() is then asked for the newest
        // message of this type.
        line->listen();
        const auto message = line->last<Message>();
        std::vector<std::string> lines;
        // So {"="} alone means a whole channel with no lines in it, while a list without "=" holds
        // just what is new.
        if (!message.isupdate()) lines.emplace_back("=");
        for (const ChatRecord& record : message.chatrecords()) {
            const std::string to = record.has_recvname() ? " to " + record.recvname() : "";
            lines.push_back(record.sendername() + to + ": " + record.content());
        }
        return lines;
    }
    auto world() { return heard<CMD_CHAT_STC_SENDPUBLICRECORDS>(); }
    auto guild() { return heard<CMD_CHAT_STC_SENDLEAGUERECORDS>(); }
    auto whispers() { return heard<CMD_CHAT_STC_SENDPRIVATERECORDS>(); }
    // Unlike heard(), this does not listen first. After a say or a buy the count is read straight
    // away, but a count that changes with the clock needs a listen() before it.
    int left() { return line->last<CMD_CHAT_STC_FREEWORLDCHATCOUNT>().worldchatcount(); }
    std::vector<std::string> blackList() {
        const auto names = line->last<CMD_CHAT_STC_SENDBLACKLIST>().namelist();
        return {names.begin(), names.end()};
    }

    Player* player = nullptr;
    std::unique_ptr<Guest> line;
};

using Lines = std::vector<std::string>;

class ServerChatTest : public VeteransTest<Speaker> {
protected:
    void SetUp() override {
        // The base must go first: comeIn needs the running server, and ada is made ready there.
        VeteransTest::SetUp();
        bob = comeIn("Bob");
    }
    void restart() {
        // Both lines close before their server goes, and the old server is gone before the next
        // one starts. Whatever a test still finds afterwards has therefore outlived the server
        // object.
        ada.line = nullptr;
        bob.line = nullptr;
        server = nullptr;
        startServer();
    }

    Speaker bob;
};

TEST_F(ServerChatTest, TheWorldHearsALineWithItsSenderAndTime) {
    EXPECT_GT(ada.world().size(), 10u) << "made commanders have been talking";
    EXPECT_EQ(ada.left(), setting("PublicFreeCount"));
    ada.player->icon = "Head_medic";
    // Markup and percent signs must come through unchanged, neither stripped nor taken as a
    // format.
    EXPECT_EQ(ada.say(Public, "hello <b>%s%n</b>"), Success);
    EXPECT_EQ(ada.left(), setting("PublicFreeCount") - 1);
    // The sender gets the line as news too, and neither list begins with "=", so the channel is
    // not sent whole again.
    for (Speaker* each : {&ada, &bob}) {
        EXPECT_EQ(each->world(), Lines{"Ada: hello <b>%s%n</b>"});
        const auto record = each->line->last<CMD_CHAT_STC_SENDPUBLICRECORDS>().chatrecords(0);
        EXPECT_EQ(record.sendericon(), "Head_medic");
        EXPECT_EQ(record.senderlevel(), ada.player->level);
        EXPECT_EQ(record.sendtime(), wallClock().seconds());
    }
}

TEST_F(ServerChatTest, WhatMayNotBeSaidIsRefusedAndChangesNothing) {
    // Exactly the limit is allowed, as the Success further down shows; one more letter is refused.
    const std::string longest(static_cast<size_t>(setting("ChatWordsLimit")), 'W');
    // Among the whispers, the bad bytes go to Bob, who can be reached, so the words alone cause
    // that refusal. The others have no target, the speaker herself, and "bob", which shows that
    // names are matched with their case.
    const struct {
        ChatType channel;
        std::string words;
        const char* to;
        int result;
    } cases[] = {
        {Public, "", "", Chat_Blank},
        {Public, "   ", "", Chat_Blank},
        {Public, longest + "W", "", Chat_WordsBeyond},
        {Public, "two\nlines", "", Fail},
        {Private, "\xFF\xFE", "Bob", Fail},
        {League, "hello", "", Chat_NotInLeague},
        {Private, "hello", "", Chat_CannotChatWithTarget},
        {Private, "hello", "Ada", Chat_CannotChatWithTarget},
        {Private, "hello", "bob", Chat_CannotChatWithTarget},
    };
    for (const auto& one : cases)
        EXPECT_EQ(refusalOf([&] { return ada.say(one.channel, one.words, one.to); }), one.result) << one.words;

    // This passes right after the refused lines, so a refusal does not start the wait between
    // lines.
    EXPECT_EQ(ada.say(Public, longest), Success);
    EXPECT_EQ(refusalOf([&] { return ada.say(Public, "at once"); }), Chat_TimeLimitInPublic);
    wallClock().advance(setting("PublicChatIntervalTime") - 1);  // a second less than the game waits
    EXPECT_EQ(ada.say(Public, "again"), Success);
    // The last line now lies in the future, so the time since then is negative and less than the
    // interval. It must not count as too soon, or Ada would be silent until the clock caught up.
    wallClock().advance(-1000);
    EXPECT_EQ(ada.say(Public, "with the clock set back"), Success);

    // She has just spoken, yet the answer is about her level, so level is checked before the wait.
    // The whisper below relies on its own limit being no lower than this one.
    ada.player->level = setting("PublicLevelLimit") - 1;
    EXPECT_EQ(refusalOf([&] { return ada.say(Public, "hello"); }), Chat_PublicChatLevelNotEnough);
    EXPECT_EQ(refusalOf([&] { return ada.say(Private, "hello", "Bob"); }), Chat_PrivateChatLevelNotEnough);
}

TEST_F(ServerChatTest, LinesForTheWorldAreCountedBoughtAndToppedUpAtMidnight) {
    const int free = setting("PublicFreeCount"), bought = setting("PublicBuyCountAddCount");
    for (int n = 0; n < free; ++n) {
        EXPECT_EQ(ada.say(Public, "hello"), Success);
        // The full wait passes after the last line too, so the refusal that follows can only come
        // from the count.
        wallClock().advance(setting("PublicChatIntervalTime"));
    }
    EXPECT_EQ(refusalOf([&] { return ada.say(Public, "hello"); }), Chat_ChatCountNotEnough);

    ada.player->purse[Gold] = setting("PublicBuyCountNeedGold");
    EXPECT_EQ(ada.buy(), Success);
    EXPECT_EQ(ada.player->purse[Gold], 0);
    EXPECT_EQ(ada.left(), bought);
    EXPECT_EQ(refusalOf([&] { return ada.buy(); }), Chat_NotEnoughGoldToBuyCount);

    // Say 5 are free and 10 bought. The first line leaves 9 bought, and midnight makes it 14. The
    // second takes a free one, leaving 13, and midnight brings back 14. Had it taken a bought one,
    // 13 would be left; free lines are filled up, not added.
    for (const char* which : {"a bought one", "a free one, which goes first"}) {
        EXPECT_EQ(ada.say(Public, which), Success);
        wallClock().advance(kDay);
        ada.line->listen();
        EXPECT_EQ(ada.left(), free + bought - 1) << which;
    }
}

TEST_F(ServerChatTest, AWhisperReachesBothAndNobodyElseAlsoOneWhoIsAway) {
    Speaker cyd = comeIn("Cyd");
    EXPECT_EQ(ada.say(Private, "psst", "Bob"), Success);
    EXPECT_EQ(ada.whispers(), Lines{"Ada to Bob: psst"});
    EXPECT_EQ(bob.whispers(), Lines{"Ada to Bob: psst"});
    EXPECT_EQ(cyd.whispers(), Lines{"="});

    bob.line = nullptr;
    ada.line->listen();
    EXPECT_EQ(ada.say(Private, "still there?", "Bob"), Success);
    restart();
    bob = comeIn("Bob");
    // Two messages on coming in: first the whole channel, then an update with what he missed. The
    // check below reads the second.
    EXPECT_EQ(bob.line->count<CMD_CHAT_STC_SENDPRIVATERECORDS>(), 2u);
    EXPECT_EQ(bob.whispers(), Lines{"Ada to Bob: still there?"}) << "as news, so that his game marks it";
    // Now nothing is unread, so the last message is the whole channel with both whispers in it.
    bob = comeIn("Bob");
    EXPECT_EQ(bob.whispers(), (Lines{"=", "Ada to Bob: psst", "Ada to Bob: still there?"}));
}

TEST_F(ServerChatTest, AMadeCommanderAnswersAWhisper) {
    const std::string name = server::madeCommander(server->players, 17).name;
    EXPECT_EQ(ada.say(Private, "hello", name), Success);
    const Lines lines = ada.whispers();
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0], "Ada to " + name + ": hello");
    EXPECT_EQ(lines[1].find(name + " to Ada: "), 0u);
    wallClock().advance(60);
    EXPECT_EQ(ada.say(Private, "and now?", name), Success);
    // Other words a minute later bring the same answer from the same commander.
    EXPECT_EQ(ada.whispers()[1], lines[1]);
}

TEST_F(ServerChatTest, AGuildsLinesStayInIt) {
    // Members are listed by guid, and Cyd is entered before coming in, so the test counts on that
    // player getting the guid "Cyd".
    server->players.world.guilds["1"].members = {{ada.player->guid, NormalMember}, {"Cyd", Leader}};
    EXPECT_EQ(ada.guild(), Lines{"="});
    EXPECT_EQ(ada.say(League, "hello"), Success);
    EXPECT_EQ(ada.guild(), Lines{"Ada: hello"});
    EXPECT_EQ(bob.guild(), Lines{"="});
    EXPECT_EQ(refusalOf([&] { return ada.say(League, "hello"); }), Chat_TimeLimitInLeague);
    EXPECT_EQ(comeIn("Cyd").guild(), (Lines{"=", "Ada: hello"}));
}

TEST_F(ServerChatTest, EachChannelKeepsItsLastLinesOverARestart) {
    const auto most = static_cast<size_t>(setting("MostMessageCount"));
    // One line more than the channel keeps: numbers 0 to most are sent, so 0 must drop out and 1
    // becomes the oldest.
    for (size_t n = 0; n <= most; ++n) {
        EXPECT_EQ(ada.say(Private, std::to_string(n), "Bob"), Success);
        // A line is put back each round, so the count cannot refuse before the channel is full.
        ada.player->company.worldLines = 1;
        EXPECT_EQ(ada.say(Public, std::to_string(n)), Success);
        wallClock().advance(setting("PublicChatIntervalTime"));
    }
    restart();
    ada = comeIn("Ada");
    for (const Lines& lines : {ada.world(), ada.whispers()}) {
        ASSERT_EQ(lines.size(), most + 1);
        // Index 0 is the "=". The space in " 1" matters: a line ending in 11 or 21 would otherwise
        // pass as well.
        EXPECT_EQ(lines[1].substr(lines[1].size() - 2), " 1");
    }
}

TEST_F(ServerChatTest, WhoIsOnTheBlackListCannotWhisper) {
    const std::string made = server::madeCommander(server->players, 5).name;
    EXPECT_EQ(bob.ban("Ada"), Success);
    EXPECT_EQ(bob.ban(made), Success);
    EXPECT_EQ(bob.blackList(), (Lines{"Ada", made}));
    // Ada gets the same answer as for an unknown name, while Bob, who made the list, is told that
    // she is on it.
    EXPECT_EQ(refusalOf([&] { return ada.say(Private, "hello", "Bob"); }), Chat_CannotChatWithTarget);
    EXPECT_EQ(refusalOf([&] { return bob.say(Private, "hello", "Ada"); }), Chat_TargetIsInBlackList);
    EXPECT_EQ(refusalOf([&] { return bob.ban("Ada"); }), Chat_TargetIsInBlackList);
    for (const char* name : {"", "Bob", "nobody"})
        EXPECT_EQ(refusalOf([&] { return bob.ban(name); }), Chat_CannotChatWithTarget) << name;
    EXPECT_EQ(refusalOf([&] { return bob.forgive("Cyd"); }), Chat_RemoveTargetNotExist);

    restart();
    ada = comeIn("Ada");
    bob = comeIn("Bob");
    EXPECT_EQ(bob.blackList(), (Lines{"Ada", made}));
    EXPECT_EQ(bob.forgive("Ada"), Success);
    EXPECT_EQ(bob.blackList(), Lines{made});
    // Number 5 is already on the list, so counting starts at 6 to avoid a refusal for a double
    // entry.
    for (int number = 6; bob.player->company.deaf.size() < static_cast<size_t>(setting("BlackListCount")); ++number)
        EXPECT_EQ(bob.ban(server::madeCommander(server->players, number).name), Success);
    // Ada was forgiven above, so this refusal comes from the full list and not from her being on
    // it.
    EXPECT_EQ(refusalOf([&] { return bob.ban("Ada"); }), Chat_BlackListCountLimit);
}

}  // namespace
