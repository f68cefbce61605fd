// The way into a guild: the list, the search and the founding of one.
#include "Classes/social/guild/KovGuildManager.h"
#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "server/player/Goods.h"
#include "server/social/GuildAdmission.h"
#include "tests/social/GuildTest.h"
#include "tests/support/Grey.h"

using namespace engine;
using namespace RuvEntity;
using Index = KovLayerIndex;

namespace {

// Starts outside any guild, among six small ones, and follows the ways in: applying from the list,
// finding a guild by name, and founding one. Taps go through the screen, while admissions and
// waiting times are set in the server's world. The tests count requests as well as messages, since
// some refusals have to come from the client without asking the server. A guild's terms are set
// before its list is fetched.
constexpr const char *kClose = "Public_V2_Btn_GuanBi_N.png", *kFound = "Guild_Btn_Create_N.png";

class GuildJoinTest : public GuildTest {
protected:
    // The guilds become guild0 to guild5 in this order, so Lions is guild0. Each has three members
    // and looks at applications before it takes anyone.
    void SetUp() override {
        GuildTest::SetUp();
        for (const char* name : {"Lions", "Wolves", "Eagles", "Bears", "Foxes", "Owls"}) addGuild(name, 3);
    }
    // Gives the guild itself and not a copy, so tests can change its terms in place. An unknown
    // name throws, which ends the test at once.
    server::Guild& named(const std::string& name) {
        for (auto& [guid, guild] : world()) {
            if (guild.name == name) return guild;
        }
        throw std::out_of_range(name);
    }
    // Each guild in sight, and where.
    static std::map<std::string, float> rows() {
        // Knows a row by the slogan that addGuild writes. With the heights kept too, two equal
        // results mean the same guilds and the same place in the list.
        std::map<std::string, float> found;
        for (const StageItem& item : readStage()) {
            if (item.text.rfind("We are ", 0) == 0) found[item.text] = item.box.y;
        }
        return found;
    }
    static void say(const std::string& words) { playScript("until \"" + words + "\" \n gone \"" + words + '"'); }
    static void typeName(const std::string& name) {  // in place of the old one
        playScript("tap 600 457 \n wait 0.1");
        // Twenty are more than a name's eight letters, so the box is surely empty; those too many
        // do nothing.
        for (int n = 0; n < 20; ++n) input().keyReleased(Key::backspace);
        playScript("type \"" + name + "\" \n wait 0.2");
    }
};

TEST_F(GuildJoinTest, ApplyFromTheListAndBeGreeted) {
    openGuild();
    ASSERT_EQ(view(), Index::guildApply);
    EXPECT_EQ(sent(LEAGUE_CTS_LEAGUELIST), 1);
    shot("1-list");

    const auto top = rows();
    playScript("drag 560 120 560 480 0.3 \n wait 2");
    const auto scrolled = rows();
    touch("Apply");
    EXPECT_TRUE(shows("Applied"));
    // The answer changes the button but must not move the list under the finger, and neither must
    // the reconnect below.
    EXPECT_EQ(rows(), scrolled);
    shot("2-applied");
    reconnect();
    EXPECT_EQ(rows(), scrolled);
    touch("Applied");
    // Still one: a tap on a row already applied for sends nothing.
    EXPECT_EQ(sent(LEAGUE_CTS_LEAGUE_APPLY), 1);
    touch("Refresh");
    EXPECT_EQ(rows(), top);
    touch("Join");
    EXPECT_EQ(sent(LEAGUE_CTS_LEAGUELIST), 3) << "the open tab takes no tap";
    // Coming back from another tab does ask for a fresh list.
    touch("Create"), touch("Join");
    EXPECT_EQ(sent(LEAGUE_CTS_LEAGUELIST), 4);

    // Which guild the tap above reached depends on how far the list was scrolled, so the world is
    // asked who holds an application.
    std::string wanted;
    for (const auto& [guid, guild] : world()) {
        if (!guild.applications.empty()) wanted = guid;
    }
    ASSERT_EQ(server::admit(*server, wanted, player().guid), Success);
    playScript("until \"Welcome to " + world()[wanted].name + "!\" \n wait 0.5");
    shot("3-welcome");
    touch("OK");
    EXPECT_EQ(views(), (std::vector{Index::mainView, Index::guildView}));
}

TEST_F(GuildJoinTest, WhoIsAcceptedBehindAnotherViewIsGreetedOnHisWayBack) {
    ASSERT_EQ(server::apply(*server, "guild0", player().guid), Success);  // before this login
    openGuild();
    // Another view covers the way in when the leader accepts. The greeting has to wait until the
    // player returns, and must not be lost.
    scenes().pushView(createView(Index::dollarFactory));
    ASSERT_EQ(server::admit(*server, "guild0", player().guid), Success);
    run(1);
    EXPECT_EQ(popup(), Index::none);
    touch("Public_Btn_FanHui_N.png");
    playScript("until \"Welcome to Lions!\" \n wait 0.5");
    shot("greeted");
    touch("OK");
    EXPECT_EQ(views(), (std::vector{Index::mainView, Index::guildView}));
}

TEST_F(GuildJoinTest, SearchAndTheReasonsToRefuse) {
    named("Wolves").minLevel = 99;
    named("Bears").admission = LeagueType_No;
    named("Owls").admission = LeagueType_Any;
    openGuild();
    touch("Search");
    touch("Find");
    say("Type a name, or a part of it.");
    EXPECT_EQ(sent(LEAGUE_CTS_SEARCH_LEAGUE), 0);
    typeName("zebrasan");
    // The ninth letter has no room and is dropped, so the search is for the first eight.
    playScript("type \"d\" \n wait 0.1");
    touch("Find");
    say("No guild found.");
    EXPECT_TRUE(shows("zebrasan")) << "as long as a name may be";

    // A part of the name in small letters is enough to find Wolves, and nothing else.
    typeName("wolv"), touch("Find");
    EXPECT_EQ(rows().size(), 1u);
    shot("found");
    // Grey, yet a tap still tells the reason.
    EXPECT_TRUE(isGrey("Apply"));
    touch("Apply");
    say("Your level is too low for this guild.");
    EXPECT_TRUE(shows("Apply") && !shows("Applied"));
    typeName("bear"), touch("Find"), touch("Apply");
    say("This guild takes no one right now.");

    // 3726 seconds are 1 hour, 2 minutes and 6 seconds. The check leaves the last digit open, so
    // up to six seconds may pass before it.
    player().company.guildWait = wallClock().seconds() + 3726;
    typeName("owl"), touch("Find"), touch("Apply");
    playScript("until \"You can join a guild again in 01:02:0\"");
    player().company.guildWait = 0;
    // Owls take anyone, so with the wait gone the same button leads straight in, without a
    // leader's word.
    touch("Apply");
    playScript("until \"Welcome to Owls!\" \n tap \"OK\" \n wait 0.5");
    EXPECT_EQ(view(), Index::guildView);
}

TEST_F(GuildJoinTest, FoundOneWithAComposedEmblem) {
    // One short of the price of 200, so that a single gold piece later makes the difference.
    player().purse[Gold] = 199;
    openGuild();
    touch("Create");
    touch(kFound);
    say("A guild needs a name.");

    touch("Change");
    ASSERT_EQ(popup(), Index::guildIcon);
    playScript("tap 30 300 \n wait 0.3");
    ASSERT_EQ(popup(), Index::guildIcon) << "a slip keeps what has been composed";
    touch("Guild_Bg_4.png");
    shot("1-grounds");
    for (const std::string layer : {"Dec", "Icon", "Frame"}) {
        touch("Guild_Btn_Modify_" + layer + "_N.png");
        touch("Guild_" + layer + "_5.png");
        shot("2-" + layer);
    }
    // Closing throws away what was composed: the old frame is back. Only OK, two lines below,
    // keeps a choice.
    touch(kClose);
    EXPECT_TRUE(shows("Guild_Frame_1.png") && !shows("Guild_Frame_5.png"));
    touch("Change"), touch("Guild_Bg_3.png"), touch("Guild_Btn_Modify_Icon_N.png"), touch("Guild_Icon_12.png"),
        touch("OK");

    const auto found = [this] {
        touch(kFound), playScript("until \"Create this guild for 200 gold?\" \n wait 0.3 \n tap \"OK\" \n wait 0.5");
    };
    typeName("Lions");
    found();
    playScript("until \"Not enough gold. Get some more?\" \n wait 0.3");
    // The client knows the purse and stops before asking. The taken name further down is refused
    // by the server, and costs nothing.
    EXPECT_EQ(sent(LEAGUE_CTS_CREATE_LEAGUE), 0);
    touch("Cancel");
    server::give(session(), player(), {{Gold, 1}});
    run(0.2f);
    found();
    say("This guild name is taken.");
    EXPECT_TRUE(shows("Lions") && shows("Guild_Bg_3.png") && shows("Guild_Icon_12.png")) << "what he has made stays";
    shot("3-ready");
    typeName("Tigers");
    found();
    ASSERT_EQ(view(), Index::guildView);
    // The ground comes first and the picture third, as 3 and 12 were chosen; the two layers left
    // alone keep their 1.
    EXPECT_EQ(named("Tigers").emblem, "3|1|12|1");
    EXPECT_EQ(player().purse[Gold], 0);
    EXPECT_EQ(::guilds().getsGuildName(), "Tigers");
}

TEST_F(GuildJoinTest, ATabletShowsTheSame) {
    // The city is entered here with the tablet's size; openGuild then finds it open and doesn't
    // enter it again.
    enterCity({2048, 1536});
    openGuild();
    shot("1-list");
    touch("Create");
    shot("2-founding");
    touch("Change"), touch("Guild_Btn_Modify_Icon_N.png");
    shot("3-emblem");
}

// Past the checks of a server.
TEST_F(GuildJoinTest, HostileGuildsStayInTheirRows) {
    openGuild();
    CMD_LEAGUE_STC_LEAGUELIST list;
    for (const std::string& words : kHostileTexts) {
        allowText(words);
        M_LeagueInfo& guild = *list.add_leagueinfos();
        guild.set_name(words), guild.set_sguid(words), guild.set_slogan(words), guild.set_iconinfo(words);
        guild.set_number(INT32_MAX), guild.set_liveness(INT32_MAX), guild.set_liveness_3(INT32_MAX);
        guild.set_applytype(LeagueType_Any), guild.set_levellimit(INT32_MAX), guild.set_status(0);
    }
    push(list);
    EXPECT_FALSE(shows("Guild_Bg_2.png")) << "left over from the guild that had the row before";
    shot("1-top");
    playScript("drag 560 60 560 560 0.5 \n wait 1");
    shot("2-foot");
    // The server knows no guild by such an id, so its refusal shows that the button still works
    // and names the right row.
    touch("Apply");
    say("This guild doesn't exist.");
}

}  // namespace
