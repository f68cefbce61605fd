// The city: how it looks on every screen, who stands in it, and what it announces.
#include <algorithm>
#include <climits>

#include "Classes/economy/shop/KovShopManager.h"
#include "Classes/main/KovMainButton.h"
#include "Classes/main/bars/WealthBar.h"
#include "Classes/main/city/CityFormation.h"
#include "Classes/main/city/KovMainViewAvatar.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "desktop/Loop.h"
#include "engine/app/Application.h"
#include "engine/app/Director.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"
#include "engine/draw/DrawList.h"
#include "server/State.h"
#include "server/player/Supplies.h"
#include "tests/support/Allocations.h"
#include "tests/support/CityTest.h"

using namespace engine;
using Id = KovMainButtonId;
using Index = KovLayerIndex;

namespace {

// Puts a player into the city, changes the server's data, the features' hooks or the clock, and
// reads the result off the stage. The helpers below read the stage anew on each call, so what they
// return is a picture of that moment. Data written to player() has to be pushed or fetched by a
// reconnect before the client shows it, while activities come through a hook and a notification.
// The later tests turn to what outlasts a moment: reconnects, a hidden window, a new login and
// memory at rest.
constexpr int kUnderWay = 1, kDone = 2, kRewarded = 3, kDay = 86400;
// The task of the second day, the one whose state the tests vary through continuousLogin().
constexpr int kAdvertisedTask = 129400002;

// The event of coming back day after day, whose second day the city shows and advertises.
ActivityNews continuousLogin(int secondDay, int age = kDay - 3725) {
    // The age is in seconds. The default leaves 3725 of the day's 86400, which the city shows as
    // 01:02:05.
    return {2, 2, true, age, {{129400001, kRewarded}, {kAdvertisedTask, secondDay}, {129400003, kUnderWay}}};
}

void announce(const std::vector<ActivityNews>& activities) {
    // The hook keeps its own copy of the list, so it may outlive the argument. It has to be in
    // place before the post, which makes the city ask for it.
    features().activities = [activities] { return activities; };
    notifications().post("MSG_Task_ActivityUpdated");
}

// Classes derived from T count too, since the cast looks at the real type of the node.
template <class T>
std::vector<StageItem> all() {
    std::vector<StageItem> items;
    for (const StageItem& item : readStage()) {
        if (dynamic_cast<T*>(item.node.get())) items.push_back(item);
    }
    return items;
}

bool overlap(const Rect& a, const Rect& b) {
    // Boxes that touch or share up to half a unit don't count as overlapping: one that ends at 100
    // and one that begins at 99.6 are still apart.
    constexpr float kHair = 0.5f;
    return a.x + kHair < b.x + b.width && b.x + kHair < a.x + a.width && a.y + kHair < b.y + b.height &&
           b.y + kHair < a.y + a.height;
}

bool showsPicture(const std::string& begin) {
    const auto stage = readStage();
    // Compares only the beginning of the name, so one word covers all pictures of a family.
    return std::any_of(stage.begin(), stage.end(), [&](const auto& item) { return item.picture.find(begin) == 0; });
}

TEST_F(CityTest, ANewPlayerStandsInHisCity) {
    player() = {};
    // The base's version is the long way into the city; CityTest has a shorter one of its own,
    // which the next test compares with it.
    RoadTest::enterCity();
    playScript(R"(until "Lv.1"
                  shot new.png
                  tap "Menu_Show_N.png"
                  wait 0.3
                  shot menu.png)");
    // One figure for each soldier in the formation and one for the commander.
    EXPECT_EQ(all<KovMainViewAvatar>().size(), player().formation.soldiers.size() + 1);
}

TEST_F(CityTest, TheShortWayEndsWhereTheLongOneDoes) {
    // Collects texts and the kinds of the Kov nodes in the order of the stage, so a different
    // order of drawing counts as a difference too.
    const auto look = [] {
        std::vector<std::string> seen;
        for (const StageItem& item : readStage()) {
            // Two colons mark hours, minutes and seconds, which go on running between the two
            // visits.
            if (std::count(item.text.begin(), item.text.end(), ':') == 2) continue;  // a clock
            if (!item.text.empty() || item.kind.find("Kov") == 0) seen.push_back(item.kind + " " + item.text);
        }
        return seen;
    };
    enterCity();
    playScript("shot veteran.png");
    EXPECT_EQ(all<KovMainViewAvatar>().size(), 7u) << "a full formation";
    const auto afterShortWay = look();
    RoadTest::enterCity();
    EXPECT_EQ(look(), afterShortWay);
}

TEST_F(CityTest, FitsEveryScreenWithAllThatItCanShow) {
    for (const Size screen : {Size{1136, 640}, {2048, 1536}, {2560, 1440}, {2340, 1080}}) {
        const std::string name = std::to_string(int(screen.width)) + "x" + std::to_string(int(screen.height));
        SCOPED_TRACE(name);
        prepare(20, {kRifleman, kRocketeer, kMedic, kTank, kDrone, kHelicopter, kGunship});
        // A sum of nine digits makes the wealth bar's text long, which is when it would run into
        // its neighbours.
        player().purse[RuvEntity::Coin] = 987654321;
        enterCity(screen);
        announce({continuousLogin(kUnderWay), {7, 4, true, 0, {}}});
        playScript("wait 1\n shot city_" + name + ".png");

        std::vector<StageItem> parts = all<KovMainButton>();
        // Stops here if a button is missing, as the checks below look only at the parts they are
        // given.
        ASSERT_EQ(parts.size(), 11u);
        for (const char* picture :
             {"Menu_Show_N.png", "Main_HeadIconBg.png", "Main_Vip_N.png", "Main_ContinuousBg.png"})
            parts.push_back(find(picture).value());
        parts.push_back(all<WealthBar>().at(0));
        for (const StageItem& part : parts) {
            SCOPED_TRACE(describeStage({part}));
            // The visible area must equal the whole one, so nothing is cut off at the edge of the
            // screen. The 100 allows for rounding: about one unit along the side of a box 100
            // long.
            EXPECT_NEAR(part.onView.width * part.onView.height, part.box.width * part.box.height, 100);
            for (const StageItem& other : parts)
                EXPECT_TRUE(&other == &part || !overlap(part.box, other.box)) << describeStage({other});
            // The figures are checked against the parts but not against each other, as they may
            // stand in front of one another.
            for (const StageItem& figure : all<KovMainViewAvatar>())
                EXPECT_FALSE(overlap(part.box, figure.box)) << describeStage({figure});
        }
        touch("Main_Challenge_N.png");
        playScript("shot challenges_" + name + ".png");
    }
}

// The expected lists are in order as well as in place: in the last case the tank, soldier1, comes
// before the rifleman, soldier0, and the helicopter before the drone. The commander is first in
// all three, and moves from x 390 to 550 once others stand with him.
TEST_F(CityTest, TheFormationTakesItsPlacesInTheTablesOrder) {
    const struct {
        std::vector<int> soldiers;
        int form;  // of the commander; 1 flies
        std::vector<std::pair<std::string, Point>> places;
    } cases[] = {
        {{}, 0, {{"ada", {390, 245}}}},
        {{kTank, kDrone}, 1, {{"ada", {550, 245}}, {"soldier0", {390, 245}}, {"soldier1", {435, 530}}}},
        {{kRifleman, kTank, kDrone, kHelicopter},
         0,
         {{"ada", {550, 245}},
          {"soldier1", {320, 195}},
          {"soldier0", {460, 295}},
          {"soldier3", {595, 530}},
          {"soldier2", {435, 530}}}},
    };
    enterAt(20);
    for (const auto& one : cases) {
        prepare(20, one.soldiers);
        // Set after prepare(), which makes the player anew.
        player().formation.form = one.form;
        // The client gets the soldiers first, then the formation that refers to them.
        push(server::soldiers(player().soldiers, server::SoldierUpdate::whole));
        push(server::formation(player()));
        std::vector<std::pair<std::string, Point>> places;
        for (const CityPlace& place : placeFormation()) places.emplace_back(place.guid, place.at);
        EXPECT_EQ(places, one.places);
        EXPECT_EQ(all<KovMainViewAvatar>().size(), one.places.size());
    }
}

TEST_F(CityTest, AFigureOpensItsUnit) {
    enterAt(20);
    std::vector<std::string> opened;
    features().soldierInfo = [&](const std::string& guid) { opened.push_back(guid); };
    // The commander's figure goes through his hub entry, not through the soldierInfo hook, so his
    // tap adds nothing to the list of opened soldiers.
    offer(Id::commander, Index::commander);
    playScript("tap 363 434 \n tap 318 149");
    EXPECT_EQ(opened, (std::vector<std::string>{"soldier1", "soldier0"}));
    playScript("tap 478 149");
    EXPECT_EQ(views(), (std::vector{Index::mainView, Index::commander}));

    playScript("tap 318 149");  // it is covered now
    EXPECT_EQ(opened.size(), 2u);
}

TEST_F(CityTest, OneMonsterAtATimeComesAndGoes) {
    enterAt(20);
    int kind = kTank;
    // Takes kind by reference, so the loop below can choose the next monster without setting the
    // hook again.
    features().monster = [&] {
        return MainViewFigure::create(*KovProtagonistManager::sharedInstance()->GetSoldierById(kind), 1, [] {});
    };
    // The formation's own figures are of this type too, so the monster is counted on top of them.
    const size_t own = all<MainViewFigure>().size();
    for (const auto& [monster, at] : {std::pair{kTank, Point{845, 260}}, {kHelicopter, {892, 380}}}) {
        kind = monster;
        // Posted twice on purpose: the second call must not bring a second monster.
        notifications().post("MSG_MainViewMosterShow");
        notifications().post("MSG_MainViewMosterShow");
        ASSERT_EQ(all<MainViewFigure>().size(), own + 1);
        Node* const ground = all<MainViewFigure>().front().node->parent();
        // The place depends on the kind: the tank stands at (845, 260), the helicopter hangs at
        // (892, 380).
        EXPECT_EQ(ground->childByName("Moster")->position(), at);
        notifications().post("MSG_MainViewMosterRemove");
        EXPECT_EQ(all<MainViewFigure>().size(), own);
    }
}

TEST_F(CityTest, TheRewardOfComingBackCountsDownAndGoesWhenItIsTaken) {
    enterAt(20);
    announce({});
    EXPECT_FALSE(shows("Main_ContinuousBg.png"));
    announce({continuousLogin(kUnderWay)});
    EXPECT_TRUE(shows("01:02:05"));
    playScript(R"(until "01:02:03" 3)");

    std::pair<int, int> opened;
    // Day -1 would mean that no day was given. The second day arrives as 1, since days count from
    // 0.
    features().activity = [&](int id, std::optional<int> day) { opened = {id, day.value_or(-1)}; };
    playScript("tap 77 440");
    EXPECT_EQ(opened, std::pair(2, 1));

    // The wait would be 86400 + 2147483647 seconds, more than an int holds. The clock has to stop
    // at 2147483647, which is 596523 hours, 14 minutes and 7 seconds.
    announce({continuousLogin(kUnderWay, -INT_MAX)});
    EXPECT_TRUE(shows("596523:14:07")) << "an endless wait";
    // Two seconds are left. When they run out the city offers the reward by itself, though the
    // task is still under way in the last news.
    announce({continuousLogin(kUnderWay, kDay - 2)});
    playScript(R"(until "Claim!" 4)");
    announce({continuousLogin(kDone)});
    run(2);
    EXPECT_TRUE(shows("Claim!"));
    announce({continuousLogin(kRewarded)});
    EXPECT_FALSE(shows("Main_ContinuousBg.png"));
}

TEST_F(CityTest, TheAdvertisementStaysWhileThereIsSomethingToFetch) {
    enterAt(20);
    // The first number is the event's id, the second its type. An event of type 2 is judged by its
    // advertised task, so it disappears with an empty list even if its flag is set, while one
    // found by id 2 goes by the flag alone.
    const struct {
        ActivityNews activity;
        bool isShown;
    } cases[] = {{continuousLogin(kUnderWay), true}, {continuousLogin(kRewarded), false},
                 {continuousLogin(kDone), true},     {{2, 9, false, 0, {}}, false},
                 {{3, 2, true, 0, {}}, false},       {{2, 9, true, 0, {}}, true}};
    for (const auto& one : cases) {
        announce({one.activity});
        EXPECT_EQ(showsPicture("Main_Balloon"), one.isShown) << &one - cases;
    }

    std::vector<int> opened;
    features().activity = [&](int id, std::optional<int> day) {
        opened.push_back(id);
        EXPECT_FALSE(day);  // the screen knows best which day is due
    };
    playScript("tap 740 455");
    // Both events are there now, and the one of type 2 wins over the one whose id is 2.
    announce({{2, 9, true, 0, {}}, {31, 2, true, 0, {}}});
    playScript("tap 740 455");
    EXPECT_EQ(opened, (std::vector{2, 31}));  // by id, unless there is one of that type
}

TEST_F(CityTest, TheStoresReviewersSeeNoEventsAndNoRanking) {
    enterAt(20);
    // Set before the news, so the city already knows of it when it arranges the events.
    scenes().setbIsAppstoreAudit(true);
    announce({continuousLogin(kUnderWay), {7, 4, true, 0, {}}});
    touch("Menu_Show_N.png");
    // Shows that the menu is really open, without which the missing ranking would prove nothing.
    EXPECT_TRUE(shows("Menu_Guild_N.png"));
    for (const char* hidden : {"Menu_Ranking", "Main_Activity", "Main_FirstGift", "Main_Continuous", "Main_Balloon"})
        EXPECT_FALSE(showsPicture(hidden)) << hidden;
}

TEST_F(CityTest, AReconnectBringsAllDataAndLosesNoScreen) {
    enterAt(12);
    touch("Main_Challenge_N.png");
    const Ref<KovBaseView> view = createView(Index::arena);
    scenes().pushView(view);
    touch("Main_Oil_N.png");
    const Ref<KovBasePopupLayer> question = scenes().getCurrentPopupLayer();
    ASSERT_TRUE(question);

    // Changes only the server's player; the client learns of it through the reconnect.
    prepare(16, {kTank});  // what has happened meanwhile
    player().purse[RuvEntity::Gold] = 77;
    player().icon = "Head_boy";
    reconnect();

    EXPECT_EQ(views(), (std::vector{Index::mainView, Index::mainChallenge, Index::arena}));
    // Compares the objects themselves, not just their indices: a screen that was closed and built
    // again would fail.
    EXPECT_EQ(scenes().getCurrentView(), view);
    EXPECT_EQ(scenes().getCurrentPopupLayer(), question);
    EXPECT_TRUE(shows("77"));

    // The question lies on top and has to go before the button beneath it can be touched.
    question->close();
    touch("Public_Btn_FanHui_N.png");
    // The tower needs the new level, so the covered screen has taken it in as well.
    EXPECT_TRUE(shows("Challenge_Tower_N.png"));
    touch("Public_Btn_FanHui_N.png");
    EXPECT_TRUE(shows("Lv.16"));
    EXPECT_TRUE(shows("Head_boy.png"));
    EXPECT_EQ(all<KovMainViewAvatar>().size(), 2u);
}

TEST_F(CityTest, AReconnectLeavesAListWhereThePlayerHasScrolledIt) {
    prepare(12, {kRifleman, kRocketeer, kDrone, kMedic, kTank});
    enterCity();
    touch("Head_girl.png");
    touch("Portrait");
    const float atTop = boxOf("Head_rocketeer.png").y;
    // The pause lets the list come to rest, so the position measured next is final.
    playScript("drag 568 200 568 400 0.5\n wait 2");
    const float scrolled = boxOf("Head_rocketeer.png").y;
    // Without a real scroll the last comparison would hold even for a list that jumps to its top.
    ASSERT_GT(scrolled, atTop + 50);

    reconnect();
    EXPECT_EQ(boxOf("Head_rocketeer.png").y, scrolled);
}

// What the server sends at midnight counts from then on, not from the player's return.
TEST_F(CityTest, ANightInAHiddenWindowLeavesNothingStale) {
    constexpr int kHour = 3600, kShop = 120001;
    wallClock().advance(12 * kHour);  // to an hour before midnight
    // Empty as of now, so all the stamina at the end comes from the hours that pass in the test.
    player().stamina = {0, wallClock().seconds()};
    enterCity();
    application().enteredBackground();
    wallClock().advance(kHour);
    // Midnight falls while the window is hidden; the server sends its news now and the short loop
    // below takes it in before the long absence goes on.
    server->step();
    ScriptPlayer pause({{1, "", "wait", "", {0.2f}}}, folder(), [] { return Image{}; });
    playGame(nullptr, false, &pause);
    wallClock().advance(8 * kHour);
    application().willEnterForeground();
    // A little over a second, so that whatever runs once a second has had its turn.
    run(1.1f);
    // Lets the server work out the same hours for itself, and the client has to agree with it.
    server::refill(player());
    EXPECT_EQ(KovProtagonistManager::sharedInstance()->getpStamina()->getnCurrStamina(), player().stamina.points);
    // It is 8:00 now: 11:00 at the start, then 12, 1 and 8 hours. The next refresh is at 9:00, and
    // once that has passed the label must move on to 12:00.
    EXPECT_EQ(KovShopManager::sharedInstance()->getShopById(kShop)->getsRefreshTime(), "9:00");
    wallClock().advance(kHour);
    run(1.1f);
    EXPECT_EQ(KovShopManager::sharedInstance()->getShopById(kShop)->getsRefreshTime(), "12:00");
}

TEST_F(CityTest, LeavesNothingBehindForTheNextLogin) {
    enterAt(20);
    announce({continuousLogin(kUnderWay)});
    touch("Main_Challenge_N.png");
    // Weak references don't keep the nodes alive, so they turn empty only if nobody else holds the
    // city or its scene.
    const Weak<Node> city = scenes().getViewById(Index::mainView), hub = scenes().getCurrentScene();
    scenes().backToLoginScene();
    run(2);
    EXPECT_FALSE(city || hub);
    for (const char* picture : {"Main_", "Menu_", "Public_Btn_FanHui"}) EXPECT_FALSE(showsPicture(picture)) << picture;

    touch("Login_GO_N.png");
    awaitScene(Index::mainScene);
    // A second bar would mean that the first login's city is still about.
    EXPECT_EQ(all<WealthBar>().size(), 1u);
    EXPECT_TRUE(shows("Menu_Show_N.png"));
}

#ifdef __SANITIZE_ADDRESS__
// All of a frame's drawing but the graphics library's part, whose memory is its own affair.
struct Painter : Node {
    // Taking the pointer to drawTree through Painter, which derives from Node, lets it be applied
    // to any node.
    static void paint(Node& scene, DrawList& list) {
        Canvas canvas(list, 1136, 640);
        (scene.*&Painter::drawTree)(canvas, scene.toParent(), 1);
    }
};

TEST_F(CityTest, AtRestItAllocatesNothing) {
    enterAt(20);
    announce({continuousLogin(kDone)});
    silence();  // the server shares this thread
    // Used for all frames, so the room it gains while warming up is there for the measured ones.
    DrawList list;
    const auto rest = [&](int seconds) {
        for (int i = 0; i < seconds * 60; ++i, frame()) Painter::paint(*director().scene(), list);
    };
    rest(6);  // until every animation has had a round
    EXPECT_EQ(allocationsOf([&] { rest(15); }), 0);
    // Guards against a pass on an empty scene, which would need no memory either.
    EXPECT_GT(list.quads, 100u);
}
#endif

}  // namespace
