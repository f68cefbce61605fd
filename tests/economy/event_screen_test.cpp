// The events' view: its list, the server's pages, gift codes and the ways to other screens.
#include "Classes/economy/events/KovActivityManager.h"
#include "Classes/framework/text/Text.h"
#include "activity.pb.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"
#include "engine/input/Input.h"
#include "server/Time.h"
#include "server/economy/Calendar.h"
#include "tests/support/CityTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kHour = 3600, kDay = 86400;
constexpr const char *kChosen = "Activity_Bar_S.png", *kEntrance = "Main_Activity_N.png",
                     *kBack = "Public_Btn_FanHui_N.png";

struct PhoneWithClipboard : TestPhone {
    std::string pasteboardText() override { return copied; }
    std::string copied;
};

class EventScreenTest : public CityTest {
protected:
    static KovActivityManager& events() { return *KovActivityManager::sharedInstance(); }

    // Looks up the event's id by its type in the server's table. No day is asked for.
    void open(int type) {
        features().activity(server::eventOfType(type).i("Id"), std::nullopt);
        run(0.2f);
    }
    // On the day of the commander's calendar on which that kind begins.
    void enterOnDayOf(int type) {
        // FirstDay counts from 0. A kind with 4 there needs a calendar that began four days ago.
        player().events.firstDay = server::today() - server::eventOfType(type).i("FirstDay");
        enterCity();
    }
    // Stops a second before the coming midnight and lets the game run across it, so that open
    // pages see the change happen. Each call moves on by one day.
    void passMidnight() {
        wallClock().set(server::secondsAt(server::today() + 1) - 1);
        run(4);
    }

    // The name in the marked row; none while that is out of sight.
    static std::string chosen() {
        // The mark and the texts of a row have the same parent, and the first text found there is
        // the name.
        const auto mark = find(kChosen);
        for (const StageItem& item : readStage()) {
            if (mark && !item.text.empty() && item.node->parent() == mark->node->parent()) return item.text;
        }
        return "";
    }
    static bool showsPage(const std::string& picture) { return shows("Image/Activity/Page/" + picture + ".png"); }
    static bool rowHasDot(int id) { return hasRedDot(formatText("Image/Activity/Icon/ActivityIcon_%d.png", {id})); }

    // An event of the test's own, first in the list.
    static ActivityInfo special(ActivityType type, const std::string& page = R"(<Layer width="700" height="560"/>)") {
        ActivityInfo info;
        // The order of -1 puts it before the events of the table, so the list opens with it. Its
        // red dot is off, so as not to add to what the test looks at.
        info.set_id(500), info.set_type(type), info.set_order(-1), info.set_shownotify(false);
        info.set_name("Special"), info.set_title(""), info.set_icon("ActivityIcon_1");
        // Always visible and always valid. Tests that need an end set only the valid window, so
        // the row stays in the list after it.
        info.set_visiblebegintime(0), info.set_visibleendtime(0), info.set_validbegintime(0), info.set_validendtime(0);
        info.set_content(page), info.set_tag("");
        return info;
    }
    // Without a time the game's clock stays as it is; the default is read anew at each call.
    void announce(const ActivityInfo& info, int now = events().getnSystemTime()) {
        CMD_ACTIVITY_STC_UPDATEINFO list;
        list.set_currenttime(now), list.set_isupdate(true);
        *list.add_activities() = info;
        push(list);
    }

    // The codes in the order in which they were sent, including those whose answer was lost.
    std::vector<std::string> codesSent() const {
        std::vector<std::string> codes;
        for (const Frame& request : requests) {
            CMD_ACTIVITY_CTS_EXCHANGEREDEEMCODE message;
            if (request.code == ACTIVITY_CTS_EXCHANGEREDEEMCODE && message.ParseFromString(request.body))
                codes.push_back(message.code());
        }
        return codes;
    }

    // A member and not a local of the test, so it still exists while TearDown runs.
    PhoneWithClipboard clipboard;
};

// A node that a page lacks, or a picture, would be logged and fail this.
TEST_F(EventScreenTest, EachKindHasItsPage) {
    player().events.firstDay = server::today();
    enterCity();
    touch(kEntrance);
    std::set<int> kinds;
    for (const TableRow& event : server::table("Activity_Config")) {
        const std::string name = event.s("Name"), file = event.s("Page");
        // The name between the slash and the dot: "Page/Notice.xml" would give "Notice", six
        // letters from position 5, as 11 - 4 - 1 = 6.
        const std::string picture = file.substr(file.find('/') + 1, file.find('.') - file.find('/') - 1);
        SCOPED_TRACE(name);
        // The first event is already chosen when the view opens, so only the later ones are
        // touched.
        if (!kinds.empty()) {
            // From the fifth row on the list is pulled up by about a row each time, so that the
            // next icon is in sight.
            if (kinds.size() > 3) playScript("drag 900 200 900 330 1 \n wait 0.7");
            touch("Image/Activity/Icon/" + event.s("Icon") + ".png");
        }
        EXPECT_EQ(chosen(), name);
        EXPECT_TRUE(showsPage(picture));
        // On the first day all that begins later is shown as a preview.
        EXPECT_EQ(shows("Activity_Soon.png"), event.i("FirstDay") > 0);
        playScript("shot " + picture + ".png");
        kinds.insert(event.i("Type"));
    }
    // A set, so two events of the same type would count once and make the number too small.
    EXPECT_EQ(kinds.size(), 21u);
    touch(kBack);
    EXPECT_EQ(views().size(), 1u);
}

TEST_F(EventScreenTest, TheCityLeadsToTheEventThatItShows) {
    player().events.firstDay = server::today();
    enterCity({2048, 1536});
    touch("Main_FirstGift_N.png");
    EXPECT_TRUE(showsPage("FirstRecharge"));
    playScript("shot first_2048.png");
    EXPECT_TRUE(rowHasDot(1));
    touch("Notice board");
    EXPECT_FALSE(rowHasDot(1));
    touch(kBack);

    // No event has this id. The first in the list is opened instead, and the day asked for does no
    // harm.
    features().activity(4711, 3);
    run(0.2f);
    EXPECT_EQ(chosen(), "Notice board") << "for an event that isn't there";
    EXPECT_FALSE(rowHasDot(1));
    touch(kBack);

    open(ActivityType_Redeem);
    EXPECT_EQ(chosen(), "Gift code");
    const StageItem row = *find(kChosen);
    // What is in sight is as high as the whole row, so none of it is cut off at the edge.
    EXPECT_NEAR(row.onView.height, row.box.height, 0.5f) << "the last row has come wholly into view";
}

TEST_F(EventScreenTest, EventAndDayStayChosenThroughScrollingAndAReconnect) {
    player().events.firstDay = server::today();
    enterCity();
    // Asks for a day as well as for an event; both must still be chosen after the reconnect.
    features().activity(server::eventOfType(ActivityType_ContinuousLogin).i("Id"), 2);
    run(0.2f);
    const auto markedDay = [] {
        const auto items = readStage();
        const auto mark = std::find_if(items.begin(), items.end(), [](const StageItem& item) {
            return item.picture.find("Icon_SelectAffect") != std::string::npos;
        });
        // Days stand 85 units apart, starting at 60. A mark with its middle at 230 gives (230 -
        // 60) / 85 = 2; -1 means that no day is marked.
        return mark == items.end() ? -1 : static_cast<int>((mark->box.x + mark->box.width / 2 - 60) / 85);
    };
    EXPECT_EQ(markedDay(), 2);

    // Scrolls the chosen row out of sight. Rows are used again for other events, and the mark must
    // not travel with them.
    playScript("drag 900 60 900 480 1 \n wait 1");
    EXPECT_EQ(chosen(), "") << "no row that was used again has kept the mark";
    const size_t shown = readStage().size();
    reconnect();
    // As many items as before: the view wasn't built a second time on top of the first.
    EXPECT_EQ(readStage().size(), shown);
    EXPECT_TRUE(showsPage("ContinuousLogin"));
    EXPECT_EQ(markedDay(), 2);
    // Three quick flings in both directions and time to come to rest. The mark must then be on the
    // right row again.
    playScript("drag 900 60 900 500 0.1 \n drag 900 480 900 20 0.1 \n drag 900 480 900 20 0.1 \n wait 3");
    EXPECT_EQ(chosen(), "Seven days");
}

TEST_F(EventScreenTest, ARowTellsWhenItsEventBeginsOrEnds) {
    enterCity();
    const int midnight = server::secondsAt(server::today() + 1), noon = midnight - 12 * kHour;
    // A moment on the same day is told by the clock. Otherwise the time left is rounded down, but
    // to no less than a minute: 20 seconds give 1 min, 3590 seconds 59 min, a day less ten seconds
    // 23 h. Midnight itself belongs to the next day, so it is "in 1 min" and not "at".
    const struct {
        int now, begin, end;
        const char* words;
        ActivityType type = ActivityType_Fight;
    } cases[] = {
        {noon, 1, noon + 1800, "Ends at 12:30"},
        {midnight - 15, 1, midnight + 5, "Ends in 1 min"},
        {midnight - 600, 1, midnight + 2990, "Ends in 59 min"},
        {noon, 1, noon + kDay - 10, "Ends in 23 h"},
        {noon, 1, noon + 365 * kDay + 10, "Ends in 365 d"},
        {noon, 1, noon, "Ended"},
        {noon, noon + 6 * kHour + 300, noon + kDay, "Begins at 18:05"},
        {midnight - 15, midnight, noon + kDay, "Begins in 1 min"},
        {noon, midnight + 10, noon + kDay, "Begins in 12 h"},
        {noon, noon + 2 * kDay + 10, noon + 3 * kDay, "Begins in 2 d"},
        {noon, 0, 0, ""},
        {noon, 1, noon + kHour, "", ActivityType_Notice},
    };
    for (const auto& one : cases) {
        ActivityInfo info = special(one.type);
        info.set_validbegintime(one.begin), info.set_validendtime(one.end);
        // The time is set with the list, and some cases set it back from the one before.
        announce(info, one.now);
        features().activity(info.id(), std::nullopt);
        frame();
        std::string words;
        const Node* const row = find("Special")->node->parent();
        // Joins all texts in the row, so an event without limits must add nothing to its name.
        for (const StageItem& item : readStage()) words += item.node->parent() == row ? item.text : "";
        EXPECT_EQ(words, std::string("Special") + one.words);
        // The next case opens the view afresh.
        touch(kBack);
    }
}

TEST_F(EventScreenTest, APreviewGivesWayToItsEventAtMidnight) {
    // At the turn of a month both the day and the month on the page have to change: 01 and 31
    // before midnight, 02 and no 31 after it.
    wallClock().set(server::secondsAt(20484) + kHour);  // the last of January 2026
    player().events.firstDay = server::today();
    enterCity({2400, 1080});
    open(ActivityType_MultiReward_NormalChapter);
    EXPECT_TRUE(shows("Activity_Soon.png") && shows("01") && shows("31"));
    EXPECT_FALSE(shows("Go"));

    passMidnight();
    EXPECT_TRUE(shows("Go") && shows("02") && !shows("31"));
    playScript("shot begun_2400.png");
    // The event lasts a single day. Its page stays open and chosen after the end, but offers no
    // way to play.
    passMidnight();
    EXPECT_TRUE(shows("Ended") && !shows("Go"));
    EXPECT_EQ(chosen(), "Campaign x2");
    playScript("shot ended_2400.png");
}

TEST_F(EventScreenTest, APageThatStaysOpenOverMidnightTellsTheSameAsANewOne) {
    player().events.firstDay = server::today();
    enterCity();
    open(ActivityType_NewServer);
    passMidnight();
    // The whole stage as text. What a page changes at midnight must lead to the same as building
    // it new.
    const std::string stayed = describeStage(readStage());
    touch(kBack);
    open(ActivityType_NewServer);
    EXPECT_EQ(describeStage(readStage()), stayed);
}

TEST_F(EventScreenTest, APreviewIsNotWiredButAnEarlyPageWithoutOneIs) {
    enterCity();
    const std::string page = R"(<Layer width="700" height="560">
        <KovMovableSprite id="goto" normaltp="Public_V2_Btn_Huang_N.png" x="300" y="300"/></Layer>)";
    ActivityInfo info = special(ActivityType_MultiReward_NormalChapter, page);
    // It begins in a day, so the view shows the preview from the tag if there is one, and
    // otherwise the page itself.
    info.set_validbegintime(events().getnSystemTime() + kDay), info.set_validendtime(info.validbegintime() + kDay);
    for (const std::string& preview : {page, std::string()}) {
        info.set_tag(preview);
        announce(info);
        touch(kEntrance);
        playScript("tap 370 330 \n wait 0.3");
        // The button looks the same both times, but in a preview it must lead nowhere.
        EXPECT_EQ(views().back(), preview.empty() ? KovLayerIndex::battleField : KovLayerIndex::activity);
        touch(kBack);
    }

    // The second round ended with the events still open beneath the battlefield, so it takes one
    // more step back to the city.
    touch(kBack);
    // Begins three seconds from now, while the view is open. The preview must then be replaced by
    // the page, whose button works.
    info.set_tag(page), info.set_validbegintime(events().getnSystemTime() + 3);
    announce(info);
    touch(kEntrance);
    playScript("wait 4 \n tap 370 330 \n wait 0.3");
    EXPECT_EQ(views().back(), KovLayerIndex::battleField) << "it has begun meanwhile";
}

TEST_F(EventScreenTest, BrokenPagesLeaveTheListWorking) {
    enterCity();
    for (const char* warning : {"can't be read", "can't be read", "redeemInput", "redeemPaste", "redeemConfirm"})
        expectWarning(warning);
    // The first breaks off in the middle and has % signs in its text; the second can be read but
    // lacks the parts for entering a code.
    for (const char* page : {"<Layer><Label>100%s %n", R"(<Layer width="9" height="9"/>)"}) {
        announce(special(ActivityType_Redeem, page));
        touch(kEntrance);
        EXPECT_EQ(chosen(), "Special");
        // A change of tasks also reaches a page that couldn't be built, and must be borne without
        // harm.
        notifications().post("MSG_Task_TaskUpdated");
        touch("Notice board");
        EXPECT_TRUE(showsPage("Notice"));
        touch("Special");
        EXPECT_FALSE(showsPage("Notice"));
        touch(kBack);
    }
}

TEST_F(EventScreenTest, WithoutEventsTheListIsEmptyAndStaysSo) {
    enterCity();
    events().setvActivities({});
    touch(kEntrance);
    // The view was opened with nothing to choose from. It doesn't take in an event that comes
    // meanwhile; only opening it again does.
    announce(special(ActivityType_Notice));
    notifications().post("MSG_Task_TaskUpdated");
    EXPECT_FALSE(shows("Special") || shows(kChosen));
    touch(kBack);
    touch(kEntrance);
    EXPECT_EQ(chosen(), "Special");
}

TEST_F(EventScreenTest, TheNoticesCodeIsTypedAboveTheKeyboardAndWorksOnce) {
    enterCity();
    touch(kEntrance);
    EXPECT_TRUE(shows("WELCOME"));
    touch(kBack);
    open(ActivityType_Redeem);
    // Where the button stands without a keyboard; the page has to come back to this height.
    const float rest = boxOf("Redeem").y;
    const int64_t gold = player().purse[Gold];
    // With an empty field the button only gives a notice. No request is sent, as the list of codes
    // at the end confirms.
    playScript(R"(tap "Redeem"
                  until "Enter a gift code first."
                  gone "Enter a gift code first."
                  tap 360 263
                  type "WELCOME"
                  wait 0.4
                  shot typing.png)");
    EXPECT_NEAR(boxOf("Redeem").y, rest + 72, 0.1f) << "up to the screen's edge";
    EXPECT_GT(boxOf("WELCOME").y, 320) << "a phone's keyboard takes the lower half";
    // The way back is hidden while typing and returns with the page.
    EXPECT_FALSE(shows(kBack));
    playScript(R"(tap "Redeem"
                  until "Your gift"
                  wait 1
                  shot gift.png
                  tap "OK"
                  gone "Your gift")");
    EXPECT_NEAR(boxOf("Redeem").y, rest, 0.1f);
    EXPECT_TRUE(shows(kBack));
    playScript(R"(tap "Redeem"
                  until "This code has been used.")");
    // The code was sent twice, but paid for only once.
    EXPECT_EQ(player().purse[Gold], gold + 100);
    EXPECT_EQ(codesSent(), (std::vector<std::string>{"WELCOME", "WELCOME"}));
}

TEST_F(EventScreenTest, ACodeIsPastedAndTheKeyboardGoesWithItsPage) {
    enterCity({2048, 1536});
    setPlatform(&clipboard);
    open(ActivityType_Redeem);
    const float rest = boxOf("Activity_DateBg.png").y;
    // Runs on for a moment first, then asks that nobody has the keyboard and that the page is back
    // at its height.
    const auto isAtRest = [&] {
        run(0.4f);
        return input().hasKeyboard(nullptr) && std::abs(boxOf("Activity_DateBg.png").y - rest) < 0.1f;
    };
    // The clipboard holds nothing yet, so pasting must leave the two spaces as they are; they are
    // what is sent.
    playScript("tap 360 263 \n type \"  \" \n wait 0.4");
    touch("Paste");
    playScript(R"(wait 0.4
                  tap "Redeem"
                  until "This code doesn't exist."
                  gone "This code doesn't exist.")");

    // Copied text often ends with a line break, which must reach neither the field nor the server.
    clipboard.copied = "QUACK\r\n";
    playScript("tap 360 263 \n wait 0.4");
    touch("Paste");
    EXPECT_TRUE(isAtRest() && shows("QUACK"));
    cutNext(ACTIVITY_CTS_EXCHANGEREDEEMCODE);
    touch("Redeem");
    // Time to connect again. The code stays in the field, but isn't sent a second time by itself.
    run(10);
    EXPECT_TRUE(shows("QUACK")) << "to be tried again";
    EXPECT_EQ(codesSent(), (std::vector<std::string>{"  ", "QUACK"}));

    playScript("tap 360 263 \n wait 0.4");
    EXPECT_FALSE(isAtRest());
    EXPECT_NEAR(boxOf("Activity_DateBg.png").y, rest + 100, 0.1f);
    // Choosing another event while typing takes away the page that the keyboard belongs to.
    touch("Grow stronger");
    EXPECT_TRUE(isAtRest() && shows(kBack));

    touch("Gift code");
    playScript("tap 360 263 \n wait 0.4");
    // Closes the view directly, since the button for it is hidden while the keyboard is up.
    scenes().popView();
    run(0.5f);
    EXPECT_TRUE(input().hasKeyboard(nullptr) && !shows(kBack)) << "the city has no way back";
}

TEST_F(EventScreenTest, ButtonsLeadToWhereTheEventIsPlayedAndBack) {
    const struct {
        ActivityType type;
        KovLayerIndex view;
        const char* showing = nullptr;
        const char* button = "Go";
    } ways[] = {
        {ActivityType_MultiReward_NormalChapter, KovLayerIndex::battleField},
        {ActivityType_MultiReward_SeniorChapter, KovLayerIndex::battleField},
        {ActivityType_MultiReward_LeaderDungeonID, KovLayerIndex::dungeon, "Dung_TitleResource.png"},
        {ActivityType_MultiReward_ForwardBattleID, KovLayerIndex::dungeon, "Dung_TitleChallenge.png"},
        {ActivityType_MultiReward_Arena, KovLayerIndex::arena},
        {ActivityType_MultiReward_Tower, KovLayerIndex::pvpTower},
        {ActivityType_TotalLottery, KovLayerIndex::takeCard, nullptr, "Draw"},
    };
    player().events.firstDay = server::today();
    enterCity();
    for (const auto& [type, view, showing, button] : ways) {
        SCOPED_TRACE(type);
        // One more day for each entry, so the order of the table above has to follow the calendar.
        passMidnight();  // they take turns
        open(type);
        playScript(formatText("shot %d.png", {type}));
        touch(button);
        EXPECT_EQ(views().back(), view);
        EXPECT_TRUE(!showing || shows(showing));
        touch(kBack);
        run(0.5f);
        // The way back leads to the events and not straight to the city; the second touch then
        // leaves them for the next round.
        EXPECT_EQ(views().back(), KovLayerIndex::activity);
        touch(kBack);
    }
}

TEST_F(EventScreenTest, WhatCannotBeReachedSaysWhy) {
    prepare(2);
    enterOnDayOf(ActivityType_MultiReward_SeniorChapter);
    const struct {
        ActivityType type;
        const char* button;
        std::string answer;
    } cases[] = {
        {ActivityType_MultiReward_SeniorChapter, "Go", text("Activity_Format_30")},
        {ActivityType_TotalLottery, "Draw", "Opens at level 3."},
        {ActivityType_TotalRecharge, "Recharge", kNotOpen},
        {ActivityType_TotalRechargeDay, "Recharge", kNotOpen},
        {ActivityType_DayTotalRecharge, "Recharge", kNotOpen},
        {ActivityType_RechargeOnce, "Recharge", kNotOpen},
    };
    for (const auto& [type, button, answer] : cases) {
        open(type);
        touch(button);
        EXPECT_TRUE(shows(answer)) << type;
        // The refusal must leave the player where they were.
        EXPECT_EQ(views().back(), KovLayerIndex::activity);
        // Several cases in a row expect the same words, so the old notice must be gone before the
        // next touch, or it would be taken for the new one.
        run(1.5f);
        touch(kBack);
    }
}

}  // namespace
