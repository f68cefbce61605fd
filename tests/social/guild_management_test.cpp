// The popups in which officers run their guild.
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/social/guild/KovGuildManager.h"
#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "tests/social/GuildTest.h"

using namespace engine;
using namespace RuvEntity;
using Index = KovLayerIndex;
using Names = std::vector<std::string>;

namespace {

constexpr const char* kClose = "Public_V2_Btn_GuanBi_N.png";
// Applicants are strangers from 100 on, far from the low numbers that the tests use for members,
// so no applicant is in the guild before being accepted.
constexpr int kFirstApplicant = 100;  // a made commander

// Each test sets up the server's guild, lets open() bring the game to the management popup, and
// then acts by touches and scripts. Results are checked twice: in the server's record through
// guild, and on the stage through shows(), popup() and rows(). A change made only in guild stays
// unknown to the game until a request, a push or a reconnect carries it over.
class GuildManagementTest : public GuildTest {
protected:
    // The player has this rank among others, the first of whom is the other officer, and stands in the hall.
    void open(LeagueMemberType rank, int others = 5, Size screen = {1136, 640}) {
        // The pointer is used for the whole test, even after a second guild such as Bears is
        // added, so adding guilds must not move those already there.
        guild = &addGuild("Lions", others);
        // With nobody else in the guild this must be skipped, since operator[] would add
        // stranger(1) as a member.
        if (rank == Leader && others > 0) guild->members[stranger(1).guid] = Leader_Vice;
        // This adds the player to the others, so five others make six members, and the first one
        // accepted makes the 7/30 that a test looks for.
        guild->members[player().guid] = rank;
        guild->notice = "Raid at 8";
        guild->minLevel = 12;
        enterCity(screen);
        scenes().pushView(createView(Index::guildView));
        scenes().pushView(features().guildHall());
        run(1);
        touch("Manage");
        // A failed ASSERT leaves only open(), not the test that called it, so later failures in
        // the same test may merely follow from this one.
        ASSERT_EQ(popup(), Index::guildManEnter);
    }
    // These go straight into the server's list and nothing is pushed, so call this before the
    // popup with the applications is opened.
    void addApplicants(int count) {
        for (int n = 0; n < count; ++n) guild->applications.push_back({applicant(n).guid, wallClock().seconds()});
    }
    const server::Player& applicant(int n) { return stranger(kFirstApplicant + n); }

    // The names in the rows of the open list, from the top.
    static Names rows() {
        constexpr float kNameX = 278;
        std::map<float, std::string> names;
        for (const StageItem& item : readStage()) {
            // A name is known by its left edge, within two points of kNameX, and by having some
            // part in view. The map sorts upwards and y grows upwards too, so the key is the
            // negated y, which puts the top row first.
            if (std::abs(item.box.x - kNameX) < 2 && item.onView.height > 0) names[-item.box.y] = item.text;
        }
        Names sorted;
        for (const auto& [y, name] : names) sorted.push_back(name);
        return sorted;
    }
    // Row 0 lies at y 410 and each further row 130 lower, so row 2 is tapped at 150. This holds
    // only while the list stands at its top. Among applications x 902 accepts and 747 refuses;
    // among members a tap on the row opens the actions.
    static void tapRow(int row, int x = 902) { playScript(formatText("tap %d %d \n wait 0.5", {x, 410 - 130 * row})); }
    static void accept(int row) { tapRow(row); }
    static void refuse(int row) { tapRow(row, 747); }
    // Waiting until the message has gone as well keeps it from covering the next touch or being
    // taken for a later message.
    static void say(const std::string& words) { playScript("until \"" + words + "\" \n gone \"" + words + '"'); }
    // Eighty is more than the longest text a test has to clear, so the field must bear further
    // backspaces once it is empty.
    static void erase() {
        for (int n = 0; n < 80; ++n) input().keyReleased(Key::backspace);
    }
    // The server's record changes first because infoOf() builds the pushed member from it. The
    // guid must belong to a known player, as the result of findRival() is dereferenced unchecked.
    void rank(const std::string& guid, LeagueMemberType rank) {  // as another officer does
        guild->members[guid] = rank;
        CMD_LEAGUE_STC_UPDATE_LEAGUE_MEMBER update;
        *update.add_member() = server::infoOf(*server, *guild, *server::findRival(server->players, guid));
        push(update);
    }

    server::Guild* guild = nullptr;
};

TEST_F(GuildManagementTest, AViceLeaderAnswersApplications) {
    open(Leader_Vice);
    EXPECT_TRUE(shows("Applications") && shows("Edit notice") && shows("Leave guild"));
    // Settings and disbanding are the leader's alone, while a vice leader may still leave.
    EXPECT_FALSE(shows("Settings") || shows("Disband"));
    shot("1-vice");
    addApplicants(7);
    touch("Applications");
    EXPECT_EQ(rows().at(0), applicant(0).name);
    shot("2-applications");

    accept(0);
    EXPECT_TRUE(guild->members.count(applicant(0).guid) && shows("7/30"));
    // The list is scrolled away from its top first; otherwise the later check that it begins anew
    // would hold even if it had never moved.
    playScript("drag 400 100 400 500 0.2 \n wait 1");
    EXPECT_NE(rows().at(0), applicant(1).name);
    touch("Refuse");
    EXPECT_EQ(guild->members.size(), 7u);
    // Of seven applications one was accepted and one refused, which leaves five. Applicant 1 is
    // still there afterwards, so the refusal hit somebody further down, in the scrolled view.
    EXPECT_EQ(guild->applications.size(), 5u);
    EXPECT_EQ(rows().at(0), applicant(1).name) << "the list begins anew";

    // The applicant joins another guild while the application is still on screen. The server then
    // turns the acceptance down, and the row stays.
    addGuild("Bears", 0).members[applicant(1).guid] = NormalMember;
    accept(0);
    say("This player already has a guild.");
    EXPECT_EQ(rows().at(0), applicant(1).name);
    // Now the server has no applications left while the game still shows its old rows. Refusing
    // one must clear its row, and the reconnect then clears the rest.
    guild->applications.clear();
    refuse(0);
    EXPECT_NE(rows().at(0), applicant(1).name) << "one who is gone is refused all the same";
    reconnect();
    EXPECT_TRUE(rows().empty() && shows("Nobody has applied."));
    shot("3-empty");
}

TEST_F(GuildManagementTest, TheLeaderRaisesLowersExpelsAndHandsOver) {
    open(Leader, 3);
    shot("1-leader");
    touch("Members");
    EXPECT_EQ(rows().size(), 3u) << "all but herself";
    shot("2-last-seen");
    touch("Battles");
    shot("2-battles");
    touch("Activity");
    shot("2-activity");

    const std::string vice = stranger(1).guid, member = stranger(2).guid, third = stranger(3).guid;
    // Finds the member's row by name, opens the actions there and touches one. The name has to be
    // in view: if it isn't, the search ends past the last row and the tap goes below the list. The
    // name is returned for the message that follows.
    const auto act = [this](const std::string& guid, const char* action) {
        const std::string name = server::findRival(server->players, guid)->name;
        const Names all = rows();
        tapRow(static_cast<int>(std::find(all.begin(), all.end(), name) - all.begin()));
        touch(action);
        return name;
    };
    tapRow(1);
    shot("3-actions");
    touch(kClose);
    say(act(member, "Promote") + " is a vice leader now.");
    EXPECT_EQ(guild->members[member], Leader_Vice);
    EXPECT_EQ(popup(), Index::guildMemManage);
    EXPECT_TRUE(shows("7-day activity:")) << "the tab stays";
    // With stranger(1) and the member just promoted there are two vice leaders, and a third is
    // refused. The next step demotes one of them.
    act(third, "Promote");
    say("This guild rank is full.");
    EXPECT_EQ(guild->members[third], NormalMember);
    say(act(vice, "Demote") + " is an ordinary member again.");
    EXPECT_EQ(guild->members[vice], NormalMember);

    act(vice, "Expel");
    shot("4-question");
    touch("Cancel");
    EXPECT_EQ(popup(), Index::guildSingleManage);
    // Cancelling the question leads back to the member's actions, not to the list, so Expel is
    // touched directly instead of through act().
    touch("Expel");
    touch("OK");
    say(stranger(1).name + " is out of the guild.");
    EXPECT_EQ(guild->members.count(vice), 0u);
    // Four members less one are three, but the leader isn't listed herself, so two rows remain.
    EXPECT_TRUE(rows().size() == 2 && shows("3/30"));

    const std::string heir = act(third, "Hand over");
    touch("OK");
    playScript("until \"" + heir + " leads the guild now.\" \n wait 1.5 \n shot 5-member.png");
    EXPECT_EQ(guild->members[third], Leader);
    EXPECT_EQ(popup(), Index::none);
    // Having handed over, the player is no officer any more: the management popups close and the
    // hall offers leaving instead of managing.
    EXPECT_TRUE(view() == Index::guildMain && shows("Leave guild") && !shows("Manage"));
}

// Names, by what the members are: seconds away, activity of seven days, rank, level, battles.
TEST_F(GuildManagementTest, EachTabSortsTheMembers) {
    // The values are chosen so that each tab gives a different order and ties have to be broken.
    // Chief, as the leader, must appear in none of them, although 9 seconds away would put him
    // between Ann and Cid.
    const struct {
        const char* name;
        int away, activity;
        LeagueMemberType rank;
        int level, battles;
    } members[] = {{"Chief", 9, 99, Leader, 50, 99},
                   {"Ann", 59, 10, NormalMember, 20, 3},
                   {"Bob", 864000, 10, NormalMember, 21, 1},
                   {"Cid", 0, 10, Leader_Vice, 11, 2},
                   {"Dan", 3600, 10, NormalMember, 20, 0}};
    open(Leader, 0);
    CMD_LEAGUE_STC_LEAGUE_MEMBERINFO list;
    for (const auto& one : members) {
        M_LeagueMember& member = *list.add_member();
        member.set_sguid(one.name), member.set_sname(one.name), member.set_sicon("Head_boy");
        member.set_nlevel(one.level), member.set_nviplevel(0), member.set_type(one.rank);
        member.set_nlasttime(one.away), member.set_nliveness_7(one.activity), member.set_nliveness(0);
        member.set_nchallengecount(one.battles);
    }
    // The made list replaces the server's answer to the next request, so it has to be in place
    // before Members is touched.
    answerNext(LEAGUE_CTS_LEAGUE_MEMBERINFO, [list](server::Session& asking) { asking.push(list); });
    touch("Members");
    run(0.3f);
    // Whoever has been away longest comes first: 864000, 3600, 59 and 0 seconds.
    EXPECT_EQ(rows(), (Names{"Bob", "Dan", "Ann", "Cid"}));
    touch("Activity");
    // All four have an activity of 10, so rank puts the vice leader Cid first, then level puts
    // Bob's 21 before the 20 of Ann and Dan.
    EXPECT_EQ(rows(), (Names{"Cid", "Bob", "Ann", "Dan"}));
    touch("Battles");
    EXPECT_EQ(rows(), (Names{"Ann", "Cid", "Bob", "Dan"}));

    playScript("drag 400 100 400 500 0.2 \n wait 1");
    const float foot = boxOf("Dan").y;
    CMD_LEAGUE_STC_UPDATE_LEAGUE_MEMBER update;
    *update.add_member() = list.member(2);
    // Bob's battles rise from 1 to 9, which takes him from third place to first. Dan, with none,
    // stays last, so his position tells whether the list was scrolled.
    update.mutable_member(0)->set_nchallengecount(9);
    push(update);
    EXPECT_EQ(rows().back(), "Dan");
    EXPECT_EQ(boxOf("Dan").y, foot) << "a change keeps the list's place";
    push(list);
    EXPECT_EQ(rows().at(0), "Ann") << "a new list begins at its top";
}

TEST_F(GuildManagementTest, TheNoticeIsKeptUntilItIsTaken) {
    open(Leader, 5, {2048, 1536});
    touch("Edit notice");
    playScript("tap 20 320 \n wait 0.5");
    ASSERT_EQ(popup(), Index::guildModifyNotice) << "a slip beside it loses nothing";
    const Rect low = boxOf("Raid at 8");
    touch("Raid at 8");
    run(0.5f);
    // The keyboard lifts the popup by 180 points, and the wait before lets that movement finish.
    EXPECT_NEAR(boxOf("Raid at 8").y, low.y + 180, 1);
    erase();
    touch("OK");
    say("Write a notice first.");
    EXPECT_EQ(sent(LEAGUE_CTS_LEAGUE_NOTICE), 0);

    // Two blanks are refused, yet they stay in the field. What is typed next is added behind them,
    // which is why the notice kept in the end begins with two blanks.
    playScript("tap 568 340 \n wait 0.5 \n type \"  \"");
    touch("OK");
    say("Please write a friendlier notice.");
    playScript("tap 568 340 \n wait 0.5 \n type \"Raid at ten\" \n shot raised.png");
    touch("OK");
    EXPECT_EQ(guild->notice, "  Raid at ten") << "one tap is enough while the keyboard is open";
    EXPECT_EQ(popup(), Index::guildManEnter);

    touch("Edit notice");
    // The answer is held back so that another popup can open over this one first. When the answer
    // is pushed by hand, it must close the notice popup beneath and not whatever is on top.
    withholdNext(LEAGUE_CTS_LEAGUE_NOTICE);
    touch("OK");
    features().vipLevelUp(5);
    CMD_LEAGUE_STC_LEAGUE_NOTICE taken;
    taken.set_result(Success), taken.set_league_notice("Raid at ten");
    push(taken);
    EXPECT_EQ(popup(), Index::vipLevelup) << "what came meanwhile stays";
    EXPECT_FALSE(scenes().isLayerExist(Index::guildModifyNotice));
}

TEST_F(GuildManagementTest, TheLeaderSettlesWhomTheGuildTakes) {
    open(Leader);
    touch("Settings");
    const auto step = [](int x, int y, int times) {
        for (int n = 0; n < times; ++n) playScript(formatText("tap %d %d \n wait 0.1", {x, y}));
    };
    constexpr int kLeft = 434, kRight = 700, kType = 299, kLevel = 234;
    shot("1-settings");
    step(kRight, kType, 3);
    EXPECT_TRUE(shows("Closed"));
    // If the choices went round in a circle, three steps right and three left would lead back to
    // admission by LeagueType_Verify. Ending at Open to all shows that they stop at both ends.
    step(kLeft, kType, 3);
    EXPECT_TRUE(shows("Open to all"));
    step(kLeft, kLevel, 2);
    // Two steps down leave 12, so it is the lowest level on offer here; two steps up then make 14.
    EXPECT_TRUE(shows("12"));
    step(kRight, kLevel, 2);
    playScript("tap 804 458 \n wait 0.3");
    ASSERT_EQ(popup(), Index::guildIcon);
    touch("Guild_Bg_1.png");
    touch("OK");
    ASSERT_EQ(popup(), Index::guildSet);
    touch("We are Lions");
    playScript("wait 0.5 \n type \"!\" \n shot 2-raised.png");

    // The player loses the rank while the settings are open. The server refuses them and keeps its
    // old values, but everything entered stays, so after regaining the rank one more OK is enough.
    rank(player().guid, Leader_Vice);
    touch("OK");
    say("Your guild rank is too low for that.");
    EXPECT_TRUE(shows("We are Lions!") && shows("Open to all") && shows("14"));
    EXPECT_EQ(guild->admission, LeagueType_Verify);
    EXPECT_EQ(guild->emblem, "2|3|4|5");
    rank(player().guid, Leader);
    touch("OK");
    EXPECT_EQ(popup(), Index::guildManEnter);
    EXPECT_EQ(guild->admission, LeagueType_Any);
    EXPECT_EQ(guild->minLevel, 14);
    // Only the first part of the emblem has changed, from 2 to 1, as only the background was
    // chosen anew.
    EXPECT_EQ(guild->emblem, "1|3|4|5");
    EXPECT_EQ(guild->slogan, "We are Lions!");
}

TEST_F(GuildManagementTest, ANewNameCostsGold) {
    open(Leader);
    addGuild("Bears", 1);
    // The cost comes from the game's table, but the question below is expected to say 100 gold, so
    // changing the table means changing that line too.
    const int cost = KovJsonManager::getGlobalConfig("League_ChangeNameCost").i();
    player().purse[Gold] = cost - 1;
    reconnect();
    touch("Settings");
    constexpr const char* kChangeName = "tap 804 358 \n wait 0.3";
    playScript(kChangeName);
    ASSERT_EQ(popup(), Index::guildModifyName);
    shot("1-name");
    touch("OK");
    playScript("until \"Not enough gold\"");
    touch("Cancel");

    player().purse[Gold] = cost;
    reconnect();
    playScript("tap 568 341 \n wait 0.3");
    erase();
    touch("OK");
    say("A guild needs a name.");
    playScript("tap 568 341 \n wait 0.3 \n type \"Bears\"");
    touch("OK");
    playScript("until \"for 100 gold?\" \n shot 2-question.png");
    EXPECT_EQ(sent(LEAGUE_CTS_CHANGE_LEAGUE_NAME), 0);
    touch("OK");
    say("This guild name is taken.");
    EXPECT_EQ(player().purse[Gold], cost);
    // The refused name is still in the field, so typing 2 makes Bears2. The first OK then asks
    // about the gold and the second one pays.
    playScript("tap 568 341 \n wait 0.3 \n type \"2\"");
    touch("OK");
    touch("OK");
    EXPECT_EQ(guild->name, "Bears2");
    EXPECT_EQ(player().purse[Gold], 0);
    EXPECT_EQ(popup(), Index::guildSet);
    EXPECT_TRUE(shows("Bears2") && !shows("Lions"));

    playScript(kChangeName);
    playScript("tap 20 320 \n wait 0.3");
    EXPECT_EQ(popup(), Index::guildSet) << "there is little to lose";
}

TEST_F(GuildManagementTest, ALeaderDisbandsOnlyWhenAlone) {
    open(Leader, 1);
    touch("Disband");
    playScript("until \"24 hours\" \n shot 1-question.png");
    touch("Cancel");
    EXPECT_EQ(popup(), Index::guildManEnter);
    EXPECT_EQ(sent(LEAGUE_CTS_CLOSE_LEAGUE), 0);
    touch("Disband");
    touch("OK");
    say("Send all members away first.");
    EXPECT_TRUE(guilds().isMember());

    // Only the server's record changes and the game isn't told. That disbanding now succeeds shows
    // that the server's count decides.
    guild->members.erase(stranger(1).guid);
    touch("Disband");
    touch("OK");
    playScript("until \"Lions\" \n wait 0.3 \n shot 2-farewell.png \n tap \"OK\" \n wait 1");
    EXPECT_EQ(view(), Index::guildApply);
    EXPECT_EQ(popup(), Index::none);
}

TEST_F(GuildManagementTest, WhoIsDemotedLosesItsPopups) {
    open(Leader_Vice);
    addApplicants(2);
    touch("Applications");
    rank(player().guid, NormalMember);
    accept(0);
    say("Your guild rank is too low for that.");
    EXPECT_EQ(rows().size(), 2u);
    touch(kClose);
    EXPECT_EQ(popup(), Index::none);
    EXPECT_FALSE(shows("Manage"));

    rank(player().guid, Leader);
    touch("Manage");
    EXPECT_TRUE(shows("Settings") && shows("Disband"));
    touch("Members");
    rank(player().guid, Leader_Vice);
    EXPECT_TRUE(!shows("Settings") && shows("Leave guild"));
    touch("Edit notice");
    // The player is expelled in the server's record alone and learns of it through the reconnect,
    // with the notice popup still open.
    guild->members.erase(player().guid);
    reconnect();
    playScript("wait 0.5 \n shot expelled.png \n tap \"OK\" \n wait 1");
    EXPECT_EQ(view(), Index::guildApply);
    EXPECT_EQ(popup(), Index::none);
}

TEST_F(GuildManagementTest, HostileNamesStayInTheirRows) {
    allowText("%");
    open(Leader);
    CMD_LEAGUE_STC_LEAGUE_MEMBERINFO members;
    CMD_LEAGUE_STC_LEAGUE_APPLYLIST applicants;
    for (const std::string& words : kHostileTexts) {
        M_LeagueMember& member = *members.add_member();
        member.set_sguid(words), member.set_sname(words), member.set_sicon(words);
        // All are vice leaders, so that Demote can be touched in every row tried below.
        member.set_type(Leader_Vice), member.set_nlevel(INT32_MAX), member.set_nviplevel(INT32_MAX);
        member.set_nlasttime(-members.member_size()), member.set_nliveness_7(INT32_MIN);
        member.set_nliveness(INT32_MIN), member.set_nchallengecount(INT32_MIN);
        M_LeagueApply& applicant = *applicants.add_member();
        applicant.set_sguid(words), applicant.set_sname(words), applicant.set_sicon(words);
        applicant.set_nlevel(INT32_MAX), applicant.set_nviplevel(INT32_MAX), applicant.set_napplytime(INT32_MIN);
    }
    answerNext(LEAGUE_CTS_LEAGUE_APPLYLIST, [=](server::Session& asking) { asking.push(applicants); });
    touch("Applications");
    EXPECT_TRUE(shows(kHostileTexts[0]) && shows(kHostileTexts[1]) && shows(kHostileTexts[2]));
    shot("1-applications");
    // The top row is refused each time and the next one moves up, so the list must shrink by
    // exactly one each round until it is empty.
    for (size_t left = std::size(kHostileTexts); left > 0; --left) {
        EXPECT_EQ(guilds().getvApplyList().size(), left);
        refuse(0);
    }
    touch(kClose);

    answerNext(LEAGUE_CTS_LEAGUE_MEMBERINFO, [=](server::Session& asking) { asking.push(members); });
    touch("Members");
    for (const char* const tab : {"Last seen", "Battles", "Activity"}) {
        // The popup opens on Last seen, so that tab isn't touched again. Making a string of one
        // side compares the letters, not the pointers.
        if (tab != std::string("Last seen")) touch(tab);
        playScript("drag 400 100 400 500 0.2 \n wait 1");
        shot("2-" + std::string(tab, 4));
    }
    touch("Last seen");
    for (const int row : {0, 1}) {
        tapRow(row);
        touch("Expel");
        shot("3-question" + std::to_string(row));
        touch("Cancel");
        // The server knows no such members, so a made Success stands in for its answer and brings
        // up the message with the hostile name.
        refuseNext(LEAGUE_CTS_EXCHANGE_LEAGUE_POSITION, Success);
        touch("Demote");
        shot("4-done" + std::to_string(row));
        run(1.5f);
    }
}

TEST_F(GuildManagementTest, AHostileGuildStaysInItsPopups) {
    allowText("%");
    open(Leader);
    for (size_t n = 0; n < std::size(kHostileTexts); ++n) {
        SCOPED_TRACE(n);
        const std::string& words = kHostileTexts[n];
        CMD_LEAGUE_STC_LEAGUEBASEINFO info;
        *info.mutable_leagueinfo() = server::infoOf(server->players, "guild0");
        info.set_notice(words), info.set_type(Leader), info.set_nguildcoin(0), info.set_nguildwarcoin(0);
        info.mutable_leagueinfo()->set_name(words), info.mutable_leagueinfo()->set_slogan(words);
        // Even rounds give words instead of an emblem. Odd ones have numbers in the right form,
        // but negative, too large or beyond what an integer holds. Either way OK must be answered
        // with a message.
        info.mutable_leagueinfo()->set_iconinfo(n % 2 == 0 ? words : "99|-1|2|99999999999999999999|");
        info.mutable_leagueinfo()->set_levellimit(n % 2 == 0 ? INT32_MIN : INT32_MAX);
        push(info);
        touch("Settings");
        shot(std::to_string(n) + "-settings");
        playScript("tap 804 358 \n wait 0.3");
        EXPECT_EQ(popup(), Index::guildModifyName);
        touch(kClose);
        touch("OK");
        say("This emblem can't be used.");
        touch(kClose);
    }
    touch("Edit notice");
    shot("notice");
}

}  // namespace
