/*
 * Plays sweeps of a campaign field and watches the popup that unrolls their rewards, fight by
 * fight, until its OK appears. Results come either from the server, through the Sweep buttons, or
 * straight from showResult, which builds the message itself and so fixes the exact rewards. Each
 * test calls enter first, because that registers the listener behind shopChecks, the count of shop
 * notifications that closed results are checked against. The cases cover price, order of
 * appearance, taps in the middle, the wanted item, a box on top and the end of the session.
 */
#include "Classes/framework/text/Text.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/boxes/KovErrorBox.h"
#include "chapter.pb.h"
#include "engine/base/Notifications.h"
#include "engine/text/Label.h"
#include "server/player/Units.h"
#include "tests/campaign/DetailTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

using Index = KovLayerIndex;

constexpr int kSteel = 105021, kManual = 105002, kPage = 105042;
constexpr const char *kWord = "Dung_SweepResult.png", *kWanted = "Dung_DestProp.png",
                     *kNothing = "Nothing dropped this time.";

class SweepTest : public DetailTest {
protected:
    using Items = std::vector<std::pair<int, int>>;

    void enter(Size screen = {1136, 640}) {
        enterCity(screen);
        // The observer is tied to this node, so the fixture holds it for as long as the test runs.
        listener_ = Node::create();
        notifications().observe(listener_, "MSG_SHOP_CheckTemporaryShop", [this](Object*) { ++shopChecks; });
    }

    // Fight n brings 10 n experience and 100 n dollars.
    static void showResult(const std::vector<Items>& fights, const Items& extra = {}, WantedItem wanted = {}) {
        // Generic because it fills both the items of a fight and the extra rewards. Entries are
        // appended as given, duplicates included; merging them is left to the popup.
        const auto fill = [](auto& list, const Items& items) {
            for (const auto& [id, amount] : items) {
                Reward& reward = *list.Add();
                reward.set_itemid(id), reward.set_amount(amount);
            }
        };
        CMD_CHPATER_STC_SWEEP result;
        for (const Items& items : fights) {
            ChapterReward& fight = *result.add_reward();
            // reward_size already counts the fight just added, so the first gets 10 and 100 and
            // the third 30 and 300.
            fight.set_exp(10 * result.reward_size()), fight.set_coin(100 * result.reward_size());
            fill(*fight.mutable_itemrewards(), items);
        }
        fill(*result.mutable_extrarewards(), extra);
        features().sweepResult(result, wanted);
    }
    static std::string iconOf(int item) { return KovPropManager::sharedInstance()->getPropById(item)->getsImage(); }

    int shopChecks = 0;

private:
    Ref<Node> listener_;
};

// Eleven reports pay for the first two sweeps, one and then ten fights. After that the game offers
// gold at 2 a fight: 2 for one, 20 for ten, 22 in all. The rows depend on each other and must stay
// in this order.
TEST_F(SweepTest, OneAndASeriesForItemsAndForGold) {
    player().bag[kReport] = 11;
    player().stamina.points = 200;
    enter();
    openDetail(kNormal);
    const int gold = player().purse[Gold];
    const struct {
        const char *button, *offer, *last;
        int reports, price;  // left, and paid so far
    } sweeps[] = {{"Sweep", nullptr, "Fight 1", 10, 0},
                  {"Sweep ×10", nullptr, "Fight 10", 0, 0},
                  {"Sweep", "for 2 gold", "Fight 1", 0, 2},
                  {"Sweep ×10", "for 20 gold", "Fight 10", 0, 22}};
    for (const auto& sweep : sweeps) {
        touch(sweep.button);
        // The question about gold comes only when the reports have run out, so the first two rows
        // have no offer to confirm.
        if (sweep.offer) playScript(formatText("until \"%s\" \n tap \"OK\"", {sweep.offer}));
        // shopChecks also numbers the pictures, beginning with sweep_0.png.
        playScript(formatText(R"(until "%s" 20
                                 until "Extra rewards"
                                 until "OK"
                                 shot sweep_%d.png
                                 tap "OK"
                                 gone "Extra rewards")",
                              {sweep.last, static_cast<long long>(shopChecks)}));
        EXPECT_EQ(player().bag[kReport], sweep.reports);
        EXPECT_TRUE(shows(std::to_string(sweep.reports)));
        EXPECT_EQ(player().purse[Gold], gold - sweep.price);
    }
    EXPECT_EQ(shopChecks, 4);
}

TEST_F(SweepTest, ShowsOneThingAfterTheOtherAndEqualItemsAsOne) {
    enter({2400, 1080});
    openDetail(kElite);
    const Items seven{{114011, 1}, {114021, 1}, {114031, 1}, {114041, 1}, {114051, 1}, {114061, 1}, {112006, 1}};
    // The first fight holds kManual twice, 2 and 5, which must appear as one icon with 7. The
    // second is empty and must say so. The third has seven items, more than one row takes.
    showResult({{{kManual, 2}, {999, 1}, {kManual, 5}}, {}, seven}, {{105004, 3}}, {kSteel, 61});
    const std::vector<std::string> steps{kWord,    "Fight 1",       iconOf(kManual), "+100",         "Fight 2",
                                         kNothing, "+20",           "Fight 3",       iconOf(114011), iconOf(112006),
                                         "+300",   "Extra rewards", iconOf(105004),  kWanted,        "OK"};
    // Each step must appear within its time while the following one is still absent, which proves
    // the order and not merely the presence. The last step has no follower, hence the bound.
    for (size_t step = 0; step < steps.size(); ++step) {
        until([&] { return shows(steps[step]); }, 2);
        EXPECT_FALSE(step + 1 < steps.size() && shows(steps[step + 1])) << "together with " << steps[step];
        // The merged item is checked now because the list scrolls on: when all is shown, Fight 1
        // has left the view.
        if (steps[step] != "Fight 3") continue;
        EXPECT_EQ(count(iconOf(kManual)), 1);
        EXPECT_TRUE(shows("7"));
    }
    playScript("shot watched.png");
    EXPECT_FALSE(shows("Fight 1"));
    // A higher y is further up, so the seventh item stands in a row below the first.
    EXPECT_GT(boxOf(iconOf(114011)).y, boxOf(iconOf(112006)).y + 80);

    playScript(R"(drag 568 480 568 150 0.3
                  until "Fight 1"
                  wait 1
                  shot top.png
                  tap 1000 120)");
    EXPECT_EQ(popup(), Index::sweep) << "the side panel is inside";
    playScript("tap 100 320");
    EXPECT_EQ(popup(), Index::none);
    EXPECT_EQ(shopChecks, 1);
}

TEST_F(SweepTest, ATapAtAnyMomentLeavesTheSamePicture) {
    enter();
    const auto picture = [] {
        std::vector<StageItem> stage = readStage();
        // Drops what lies before the sweep layer, so only the popup and what follows it are
        // compared. If the layer were absent, nothing would remain and two empty pictures would be
        // equal; the search for "Extra rewards" below rules that out.
        stage.erase(stage.begin(), std::find_if(stage.begin(), stage.end(),
                                                [](const StageItem& item) { return item.kind == "KovSweepLayer"; }));
        return describeStage(stage);
    };
    const auto sweep = [] { showResult({{{kManual, 2}}, {}, {{kSteel, 1}}}, {{105004, 3}}, {kSteel, 2}); };
    sweep();
    run(4);
    const std::string watched = picture();
    ASSERT_NE(watched.find("Extra rewards"), std::string::npos);
    open("OK");
    // Fourteen moments from 0.35 to 3.08 seconds, all before OK appears. The first tap completes
    // the picture, a second right after it is ignored, and a third after 0.6 seconds closes the
    // popup.
    for (float moment = 0.35f; moment < 3.2f; moment += 0.21f) {
        sweep();
        run(moment);
        ASSERT_FALSE(shows("OK")) << moment;
        tap(100, 320);
        EXPECT_EQ(picture(), watched) << moment;
        EXPECT_EQ(guideMenuOf("Public_Btn_Huang_N.png"), 1340073);
        tap(100, 320);
        run(0.6f);
        EXPECT_EQ(picture(), watched) << "nothing has gone on, and the second tap came too early: " << moment;
        tap(100, 320);
        run(0.4f);
        ASSERT_EQ(popup(), Index::none);
    }
}

TEST_F(SweepTest, TellsHowManyOfTheItemThatThisDetailWasOpenedFor) {
    player().bag[kPage] = 1;
    enter();
    // This detail stays open beneath those of the loop. Its goal of 99 must not appear in their
    // results.
    openDetail(kNormal, {kManual, 99});
    // For a page the goal is the number needed to compose the item, not the amount that was asked
    // for.
    const int pages = KovPropManager::sharedInstance()->getPropById(kPage)->getnComposeCount();
    // One more than is owned gives orange, exactly enough gives green, and a wanted amount of 0
    // gives a neutral colour without any goal.
    const struct {
        WantedItem wanted;
        std::string goal;
        Color color;
    } cases[] = {{{105023, 61}, "/61", {247, 125, 58}},
                 {{105023, 60}, "/60", {83, 245, 83}},
                 {{105023, 0}, "", {255, 234, 172}},
                 {{kPage, 1}, "/" + std::to_string(pages), {247, 125, 58}}};
    for (const auto& c : cases) {
        openDetail(kNormal, c.wanted);
        open("Sweep");
        playScript("tap 100 320 \n shot wanted" + std::to_string(shopChecks) + ".png");
        const auto owned = find(std::to_string(player().bag[c.wanted.id]));
        // The same number might stand elsewhere on the stage, so the label found must lie to the
        // right of "Owned:".
        ASSERT_TRUE(owned && owned->box.x > boxOf("Owned:").x);
        EXPECT_EQ(dynamic_cast<Label&>(*owned->node).style().color, c.color);
        EXPECT_FALSE(shows("/99") || shows("/0"));
        EXPECT_TRUE(c.goal.empty() || shows(c.goal)) << c.goal;
        open("OK");
        touch(kReturn);
    }
}

TEST_F(SweepTest, ABoxMayLieOverIt) {
    enter();
    openDetail(kNormal);
    playScript("tap \"Sweep ×10\" \n until \"Fight 2\"");
    // The box opens while the fights are still unrolling. Its OK must close the box alone, and the
    // sweep beneath must still run to its own OK.
    KovErrorBox::inform("Over it.");
    run(0.5f);
    touch("OK");  // the catcher of taps lies below it
    ASSERT_EQ(popup(), Index::sweep);
    playScript("until \"OK\" 30 \n wait 0.5");
    touch("OK");
    EXPECT_EQ(popup(), Index::none);
    EXPECT_EQ(shopChecks, 1);
}

TEST_F(SweepTest, LeavesNoCatcherBehindWhenTheSessionEndsMeanwhile) {
    enter();
    openDetail(kNormal, {kSteel, 2});
    playScript("tap \"Sweep ×10\" \n until \"Fight 2\"");
    // Weak references do not keep the nodes alive, so they turn empty only if nothing else holds
    // popup or detail after the session.
    const Weak<Node> result = scenes().getCurrentPopupLayer(), detail = scenes().getCurrentView();
    scenes().backToLoginScene();
    run(2);
    EXPECT_FALSE(result || detail);
    // A catcher of taps left behind would swallow this touch, and the main scene would not come.
    touch("Login_GO_N.png");
    awaitScene(Index::mainScene);
}

}  // namespace
