// The list of game servers, the choice among them, and the login server's notice.
#include "desktop/Stage.h"
#include "engine/draw/FrameCache.h"
#include "engine/files/Files.h"
#include "tests/login/LoginTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

using ServerListTest = LoginTest;

TEST_F(ServerListTest, TheServerOnOffer) {
    using namespace ServerState;
    const struct {
        const char* what;
        std::vector<Page> pages;
        std::vector<int> history;
        std::string caption, badge;
    } cases[] = {
        {"the first known of the history", {{{1, recommended}, {2, busy}}}, {9, 2, 1}, "S2 Isle", "Login_HOT.png"},
        {"else the last one offered",
         {{{1, recommended}}, {{2, opened}, {3, fresh}}},
         {9},
         "S2 Isle",
         "Login_NEWS.png"},
        {"twice on a page", {{{1, full, "First"}, {1, busy, "Second"}}}, {1}, "S1 First", "Login_Full.png"},
        {"on two pages", {{{1, full, "First"}}, {{1, closed, "Second"}}}, {1}, "S1 Second", "Login_Maintain.png"},
        {"a state without a badge", {{{1, 12}}}, {1}, "S1 Isle", ""},
        {"none offered", {{{1, fresh}}}, {}, "Choose a server", ""},
        {"none at all", {}, {1}, "Choose a server", ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        listServers(c.pages);
        tellHistoryNext(c.history);
        launchToLogin();
        EXPECT_TRUE(shows(c.caption));
        for (const int state : {closed, fresh, busy, full, recommended}) {
            const std::string badge = KovLoginManager::getZoneStateImage(state);
            EXPECT_EQ(shows(badge), badge == c.badge) << badge;
        }
        EXPECT_FALSE(shows("Recent")) << "the list opens only when it is asked for";
        EXPECT_FALSE(scenes().getbIsAppstoreAudit());
    }
}

// Once drawn, that sheet takes 10 MB, which can wait for the city.
TEST_F(ServerListTest, TheLoginShowsNothingOfTheSheetForAllScreens) {
    listServers({{{1, ServerState::recommended}}});
    launchToLogin();
    EXPECT_TRUE(shows("Login_Recommend.png"));
    for (const StageItem& item : readStage()) {
        if (!frames().contains(item.picture)) continue;
        const std::string sheet = frames().get(item.picture)->texture()->path();
        EXPECT_EQ(sheet.find("Public_Pre"), sheet.npos) << item.picture;
    }
}

TEST_F(ServerListTest, AServerInReviewSwitchesTheReviewModeOnForGood) {
    listServers({{{1, ServerState::inReview}, {2, ServerState::recommended}}});
    launchToLogin();
    EXPECT_TRUE(scenes().getbIsAppstoreAudit());
    listServers({{{3, ServerState::recommended}}});
    channel.logout();
    playScript(R"(until "S3 Isle")");
    EXPECT_TRUE(scenes().getbIsAppstoreAudit());
}

TEST_F(ServerListTest, ANewPlayerSeesTheFirstPageAndScrollsToTheLast) {
    std::vector<Page> pages(9, Page{{40, ServerState::fresh, "Elsewhere"}});
    pages[0].clear();
    for (int id = 1; id <= 15; ++id) pages[0].push_back({id, id % 7});
    pages[0][2].name = "The very long bay of many storms";
    listServers(pages);
    launchToLogin();
    playScript(R"(tap "Login_Server_N.png"
                  until "S1 Isle"
                  shot first-page.png
                  tap "Recent"
                  gone "S1 Isle"
                  drag 940 150 940 500 0.3
                  tap "Page 9"
                  until "S40 Elsewhere"
                  drag 940 500 940 150 0.3
                  tap "Page 1"
                  drag 300 120 300 620 0.3
                  wait 1
                  shot scrolled.png
                  tap "S15 Isle"
                  gone "Recent"
                  until "S15 Isle")");
    EXPECT_EQ(manager().getpLoginData()->getnServerID(), 15);
}

TEST_F(ServerListTest, AKnownPlayerSeesTheOwnServersAndMayLeaveAllAsItIs) {
    listServers({{{1, ServerState::busy, "One"}, {2, ServerState::busy, "Two"}, {3, ServerState::opened, "Three"}}});
    launchToLogin();
    tellHistoryNext({2, 1});
    playScript(R"(tap "S3 Three"
                  until "S1 One"
                  shot recent.png)");
    EXPECT_FALSE(shows("Three"));
    playScript(R"(tap "Public_V2_Btn_GuanBi_N.png"
                  gone "Recent"
                  until "S2 Two")");
}

TEST_F(ServerListTest, AnEmptyListCanBeLeft) {
    listServers({});
    launchToLogin();
    playScript(R"(tap "Choose a server"
                  tap "Recent"
                  tap "Public_V2_Btn_GuanBi_N.png"
                  gone "Recent")");
}

TEST_F(ServerListTest, TheNoticeShowsWhateverTheServerWrites) {
    std::string content = "100%s of tanks < 3 & </Label> \"jets\"\n";
    for (int line = 0; line < 12; ++line) content += "The ferry to the far island sails again at noon. ";
    ASSERT_TRUE(writeFile(folder() + "practice/notice.txt", "Q&A <today>\n" + content));
    allowText("100%s");
    launchToLogin();
    playScript(R"(until "Q&A <today>"
                  shot notice.png)");
    EXPECT_TRUE(shows(content));
    playScript(R"(tap "Got it"
                  gone "Q&A")");

    CMD_LG_LTC_NOTICE notice;
    notice.set_tittle("A title that is longer than its plate");
    notice.set_content("Short.");
    line().push(notice);
    playScript(R"(until "Short."
                  shot short.png
                  tap 40 300
                  gone "Short.")");
}

}  // namespace
