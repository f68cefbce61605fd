// What the computer's commanders do for somebody who plays alone.
#include <algorithm>
#include <set>

#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "server/Veteran.h"
#include "server/machinery/Tables.h"
#include "server/machinery/Writing.h"
#include "server/player/Goods.h"
#include "server/pvp/Rivals.h"
#include "server/social/Diligence.h"
#include "server/social/GuildAdmission.h"
#include "server/social/Guilds.h"
#include "server/social/MadeGuilds.h"
#include "tests/support/ServerTest.h"

using namespace RuvEntity;
using namespace server;

namespace {

constexpr int kDay = 86400;

// Prepares a veteran who is logged in to a world with made guilds. The flag belongs to the server
// object, so it is set after the base has started one, and again by each test that starts another.
// The helpers read the server's world directly, while the passing of time comes from run or from
// moving the wall clock.
class MadeGuildsTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        player().name = "Ada";
        makeVeteran(player());
        server->bringsGuilds = true;
        logIn();
        run(6);  // he has arrived
    }

    std::map<std::string, Guild>& guilds() { return server->players.world.guilds; }
    // Expects a name that exists, as the reference is taken from the entry found.
    Guild& named(const std::string& name) {
        const auto found = std::find_if(guilds().begin(), guilds().end(),
                                        [&](const auto& entry) { return entry.second.name == name; });
        EXPECT_NE(found, guilds().end()) << name;
        return found->second;
    }
    // Applies as the player and answers the rule's verdict, or Fail if no guild bears the name.
    int ask(const std::string& name) {
        for (const auto& [guid, guild] : guilds()) {
            if (guild.name == name) return apply(*server, guid, player().guid);
        }
        return Fail;
    }
    const Guild* own() { return guildOf(server->players.world, player().guid); }
    // Made commanders are looked up by the number in their guid, so this is only for members who
    // were made, not for the player.
    const Player& made(const std::string& guid) { return madeCommander(server->players, numberOf(guid)); }
    // Empty if nobody leads.
    static std::string leaderOf(const Guild& guild) {
        for (const auto& [guid, position] : guild.members) {
            if (position == Leader) return guid;
        }
        return {};
    }
};

TEST_F(MadeGuildsTest, EveryGuildKeepsTheRulesThatPlayersKeep) {
    ASSERT_EQ(guilds().size(), 8u);
    // Shared by all guilds of the loop, so that a member who appears in two of them is caught at
    // the second insertion.
    std::set<std::string> all;
    for (const auto& [guid, guild] : guilds()) {
        SCOPED_TRACE(guild.name);
        // The limit is read from the settings by name, the same check for name, slogan and notice
        // with a different length each.
        const auto isFine = [](const std::string& words, const char* length) {
            return checkWriting(words, static_cast<size_t>(setting(length))) == WritingFault::none;
        };
        EXPECT_TRUE(isFine(guild.name, "League_Name_Length") && isFine(guild.slogan, "League_Logan_Count") &&
                    isFine(guild.notice, "League_Notice_Length"));
        EXPECT_LE(guild.members.size(), static_cast<size_t>(setting("League_MaxMember_Count")));
        std::map<int, int> positions;
        for (const auto& [member, position] : guild.members) {
            ++positions[position];
            EXPECT_TRUE(all.insert(member).second) << member << " is in two guilds";
            // The stricter of two limits counts: the guild's own, and the level from which guilds
            // are open at all.
            EXPECT_GE(made(member).level, std::max(guild.minLevel, setting("UnionOpenLevel"))) << member;
        }
        // A position nobody holds reads as 0 here, which fails the comparison as it should.
        EXPECT_TRUE(positions[Leader] == 1 && positions[Leader_Vice] == 2);
        // Seven days must show more than three, so there has to be activity on the older days too
        // and not just lately.
        EXPECT_GT(livenessOf(server->players, guild, 7), livenessOf(server->players, guild, 3));
        EXPECT_GT(livenessOf(server->players, guild, 3), 0);
        EXPECT_TRUE(std::is_sorted(guild.log.begin(), guild.log.end(),
                                   [](const auto& a, const auto& b) { return a.time < b.time; }));
        // The log is sorted by now, so the front is its oldest entry, and that one names the
        // leader alone. The back is the newest and must not lie in the future.
        EXPECT_EQ(guild.log.front().names, std::vector{made(leaderOf(guild)).name});
        EXPECT_LT(guild.log.back().time, engine::wallClock().seconds());
    }
}

// Walks through the ways a guild can answer: level too low, closed, full, accepting after a while,
// and accepting at once.
TEST_F(MadeGuildsTest, EachKindOfGuildIsAmongThem) {
    // Lowers the veteran below what Vanguard asks, yet leaves him high enough for Lookouts and
    // Castaway.
    player().level = 20;
    EXPECT_EQ(ask("Vanguard"), League_LessApplyLevel);
    EXPECT_EQ(ask("Hermits"), League_RefuseApply);
    EXPECT_EQ(ask("Ironclad"), League_HasMaxMemnerCount);
    EXPECT_EQ(ask("Lookouts"), Success);
    // Five seconds are too few for an answer and ten are enough, so the decision must fall in
    // between.
    run(5);
    EXPECT_EQ(own(), nullptr) << "they think it over";
    run(5);
    ASSERT_EQ(own(), &named("Lookouts"));
    EXPECT_TRUE(own()->applications.empty());

    // Taken out by hand, to be free to apply again. No time runs after the next request, so
    // Castaway must take him in immediately.
    named("Lookouts").members.erase(player().guid);
    ASSERT_EQ(ask("Castaway"), Success);
    ASSERT_EQ(own(), &named("Castaway"));
    const Player& leader = made(leaderOf(*own()));
    const int away = absenceOf(*server, leader);
    // Long enough for the leader to be impeached. The loop below shows that this holds nobody else
    // back: every other leader was here within the last day.
    EXPECT_GE(away, setting("League_ImpeachLeader_Day") * kDay);
    for (const auto& [guid, guild] : guilds()) {
        const bool isGone = absenceOf(*server, made(leaderOf(guild))) >= kDay;
        EXPECT_EQ(isGone, guild.name == "Castaway") << guild.name;
    }
    // The absence of a made leader is measured against the present, so nine more days don't
    // lengthen it.
    engine::wallClock().advance(9 * kDay);
    EXPECT_EQ(absenceOf(*server, leader), away);
}

// Two worlds are opened: one that had its guilds and lost one, which must stay at seven, and one
// saved before there were any, which must get all eight.
TEST_F(MadeGuildsTest, TheyAreFoundedOnceAlsoInAnOlderWorld) {
    // A copy of the key, since the entry is about to be erased.
    const std::string disbanded = guilds().begin()->first;
    guilds().erase(disbanded);
    startServer();
    server->bringsGuilds = true;
    run(1);
    EXPECT_EQ(guilds().size(), 7u);

    // The connection and then the server go first, so that the file is edited while no server is
    // using it.
    KovNetwork::sharedInstance()->disconnect();
    server = nullptr;
    const std::string file = engine::files().writablePath() + "practice/players.json";
    std::string text = engine::files().read(file);
    // Cuts from the guilds up to the chat that follows the flag, which removes both the guilds and
    // the note that they were made. The search for the chat begins at the flag, so an earlier key
    // of that name can't end the cut too soon. If a key isn't found, the assertion stops the test
    // before the file is touched.
    const size_t begin = text.find("\"guilds\""), end = text.find("\"chat\"", text.find("\"hasMadeGuilds\""));
    ASSERT_TRUE(begin != text.npos && end != text.npos);
    engine::writeFile(file, text.erase(begin, end - begin));
    startServer();
    server->bringsGuilds = true;
    run(1);
    EXPECT_EQ(guilds().size(), 8u);
}

TEST_F(MadeGuildsTest, AFewComeToAGuildThatAPlayerLeads) {
    // The brackets create the guild. A reference into a map stays valid while other guilds come or
    // go.
    Guild& guild = guilds()["own"];
    guild.admission = LeagueType_Verify;
    // First an ordinary member, to show that 70 seconds bring no applicant unless the player
    // leads.
    guild.members[player().guid] = NormalMember;
    run(70);
    EXPECT_TRUE(guild.applications.empty()) << "to its leader only";

    guild.members[player().guid] = Leader;
    run(70);
    ASSERT_EQ(guild.applications.size(), 1u);
    const std::string first = guild.applications.front().guid;
    EXPECT_LT(absenceOf(*server, made(first)), 3600) << "he has just asked";
    // Clearing the list stands for a refusal. The next ten minutes bring four others, and the
    // refused one isn't among them.
    guild.applications.clear();
    run(600);
    EXPECT_EQ(guild.applications.size(), 4u);
    for (const Application& one : guild.applications) {
        EXPECT_NE(one.guid, first) << "a refusal is final";
        EXPECT_LT(absenceOf(*server, made(one.guid)), 3600) << one.guid;
    }
}

// Spent stamina is booked by day, and windows of different lengths are laid over it while the
// clock moves on.
TEST_F(MadeGuildsTest, StaminaAndBattlesCountByDay) {
    auto& days = player().company.liveness;
    const int first = livenessOf(player(), 7);
    Session& session = server->sessions.front();
    pay(session, player(), {{Stamina, 6}, {Gold, 1}});
    // Fails for want of gold, so its 4 stamina must not count either: the sum rises by 6, not by
    // 10.
    pay(session, player(), {{Stamina, 4}, {Gold, 999999999}});
    countBattle(player());
    EXPECT_EQ(livenessOf(player(), 1), first + 6);
    EXPECT_EQ(battlesToday(player()), 1);

    engine::wallClock().advance(3 * kDay);
    EXPECT_EQ(battlesToday(player()), 0) << "also before he comes back";
    // A window includes today. After three days the 6 stamina lie outside a window of three but
    // inside one of four.
    EXPECT_EQ(livenessOf(player(), 3), 0);
    EXPECT_EQ(livenessOf(player(), 4), first + 6);
    run(1);
    EXPECT_EQ(battlesToday(player()), 0);
    EXPECT_EQ(days.size(), 1u);
    // Seven days after the payment no window of a week reaches it any more, and the server drops
    // the entry.
    engine::wallClock().advance(4 * kDay);
    run(1);
    EXPECT_TRUE(days.empty());

    // Somebody connected is never absent; the count starts with the disconnect. The tolerance
    // below allows for the last sign of life being noted up to about a minute apart.
    EXPECT_EQ(absenceOf(*server, player()), 0);
    KovNetwork::sharedInstance()->disconnect();
    run(1);
    engine::wallClock().advance(kDay);
    EXPECT_NEAR(absenceOf(*server, player()), kDay, 65);
}

}  // namespace
