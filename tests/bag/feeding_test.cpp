// Experience items: one kind for several soldiers from the bag, and several kinds for one soldier.
#include <algorithm>
#include <tuple>

#include "Classes/bag/feeding/KovPackUseLayer.h"
#include "Classes/commander/soldiers/KovExpUpPopLayer.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "server/player/Units.h"
#include "tests/bag/PackScreenTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr const char *kBadge = "Image/Public/Public_LevelUp.png", *kIsFull = "can't learn more";

// Feeds soldiers through two popups, one that begins with an item and one that begins with a
// soldier. Both collect the uses while the player taps and send them as one message on closing, so
// the tests compare that message and then the server's soldier.
class FeedingTest : public PackScreenTest {
protected:
    using Uses = std::vector<std::tuple<std::string, int, int>>;  // soldier, item, count

    // Taken from the server's own table, so that the bars are measured by what the server will
    // count.
    static int need(int level) { return server::expOfLevel("Solr_SoldierLevelConfig", level); }
    server::Soldier& soldier(size_t index = 0) { return player().soldiers.at(index); }

    void open(KovBasePopupLayer* popup) {
        scenes().pushPopupLayer(popup, KovAnimationType::grow);
        run(0.5f);
    }
    void openForAll(int item) {
        open(KovPackUseLayer::createWithProp(*KovPropManager::sharedInstance()->getPropById(item)));
    }
    void openForFirst() {
        open(KovExpUpPopLayer::create(*KovProtagonistManager::sharedInstance()->GetArmsByInstanceId(soldier().guid)));
    }

    // Each message that has come since the last call.
    std::vector<Uses> sent() {
        // Gives a message that is on its way the time to arrive. The record is emptied at the same
        // time, so no use is reported twice.
        run(0.5f);
        std::vector<Uses> messages;
        for (const Frame& request : std::exchange(requests, {})) {
            CMD_ITEM_CTS_USEITEM message;
            if (request.code != ITEM_CTS_USEITEM || !message.ParseFromString(request.body)) continue;
            Uses& uses = messages.emplace_back();
            // Each entry carries one soldier as its parameter and one kind of item with its count.
            for (const auto& use : message.item_list())
                uses.emplace_back(use.param(), use.item_list(0).template_id(), use.item_list(0).count());
        }
        return messages;
    }

    static int countOf(const std::string& picture) {
        const std::vector<StageItem> stage = readStage();
        return static_cast<int>(
            std::count_if(stage.begin(), stage.end(), [&](const StageItem& item) { return item.picture == picture; }));
    }
    // The share of the bar that is filled, where 248 is its full width. A bar that is not drawn
    // counts as empty.
    static float greenPart() {
        const auto green = find("Image/Public/Public_V2_ProBar_01_LvTiao.png");
        return green ? green->box.width / 248 : 0;
    }
};

TEST_F(FeedingTest, SeveralSoldiersAreFedByTapAndHoldAndToldOfOnClosing) {
    for (const Size screen : {Size{1136, 640}, Size{2048, 1536}}) {
        prepare(20, {kRifleman, kDrone, kTank, kMedic, kGunner, kGunship});
        // One soldier for each case: the drone can rise, the tank is full at the commander's
        // level, and the gunship has no level left to gain.
        soldier(1).level = 3, soldier(1).exp = 100;
        soldier(2).level = 20, soldier(2).exp = need(20);
        soldier(5).level = 40;
        player().bag = {{kManual, 7}};
        enterCity(screen);
        openBag();
        choose(kManual);
        playScript("tap \"Use\" \n wait 0.5");
        EXPECT_FALSE(shows("Gunship")) << "it has the last level";
        // A greater y is higher on the screen, so the list begins with the highest level.
        EXPECT_GT(boxOf("Tank").y, boxOf("Drone").y);
        EXPECT_GT(boxOf("Drone").y, boxOf("Rifleman").y);

        playScript("tap \"Drone\" \n tap \"Drone\" \n wait 0.2");
        EXPECT_TRUE(shows("x2"));
        // Two manuals lift the drone by more than one level, yet the badge must appear once and
        // not once for each level.
        EXPECT_EQ(countOf(kBadge), 1) << "of several levels";
        shot("several");
        // The full tank takes nothing. Holding gives the medic three, which with the drone's two
        // makes five of seven, and the tap beside the popup must not close it.
        playScript(formatText(R"(tap "Tank"
                                 until "%s"
                                 hold %s 1.2
                                 until "x3"
                                 tap 20 320)",
                              {kIsFull, middleOf(boxOf("Medic"))}));
        // The new connection must not lose the five uses that nobody has sent yet. The last two
        // then go to the medic.
        reconnect();
        playScript("hold " + middleOf(boxOf("Medic")) + " 1.2 \n until \"No manuals left.\"");
        EXPECT_TRUE(sent().empty());

        touch(kClose);
        // One message with one entry for each soldier: the medic's three and two are added up to
        // five.
        EXPECT_EQ(sent(), (std::vector<Uses>{{{"soldier3", kManual, 5}, {"soldier1", kManual, 2}}}));
        EXPECT_TRUE(listed().empty());
    }
}

TEST_F(FeedingTest, ACardThatIsUsedAgainPlaysNothingOfItsFormerSoldier) {
    // Far more soldiers than fit on the screen, so scrolling gives the same cards to others.
    prepare(30, std::vector<int>(30, kRifleman));
    player().bag = {{kSecretManual, 1}};
    enterCity();
    openForAll(kSecretManual);
    playScript("tap 300 450");
    Grid* grid = nullptr;
    for (const StageItem& item : readStage()) grid = grid ? grid : dynamic_cast<Grid*>(item.node.get());
    ASSERT_TRUE(grid);
    // Jumps to the other end while the fed soldier's bar is still running. His badge, bar and
    // count must not show on the card's next soldier.
    grid->setContentOffset({0, 0});
    run(0.1f);
    EXPECT_EQ(countOf(kBadge), 0);
    EXPECT_EQ(greenPart(), 0);
    EXPECT_FALSE(shows("x1"));
    grid->reload();
    EXPECT_TRUE(shows("Lv.14"));
}

TEST_F(FeedingTest, OneSoldierEatsSeveralKindsWhichAreSentSmallestFirst) {
    for (const Size screen : {Size{1136, 640}, Size{2400, 1080}}) {
        // Level 19 is one below what the secret manual asks for.
        prepare(19, {kRocketeer});
        player().bag = {{kThinManual, 3}, {kManual, 9}, {kThickManual, 1}, {kSecretManual, 2}, {kCrate, 1}};
        enterCity(screen);
        features().soldierInfo(soldier().guid);
        playScript("tap \"Army_Btn_ShengJi_N.png\" \n wait 0.5");
        // The strongest manual comes first and the crate is left out, as it gives no experience.
        EXPECT_EQ(listed(), (Ids{kSecretManual, kThickManual, kManual, kThinManual}));
        shot("one");
        touch(kClose);
        // Closing without a use sends no empty message.
        EXPECT_TRUE(sent().empty());

        openForFirst();
        playScript("tap " + middleOf(boxOfItem(kManual)) + "\n wait 0.2");
        EXPECT_EQ(countOf(kBadge), 1) << "of several levels";
        shot("one_rising");
        playScript("hold " + middleOf(boxOfItem(kThinManual)) + " 1.4 \n until \"No manuals left.\"");
        choose(kSecretManual);
        EXPECT_TRUE(shows("You can use this from level 20."));

        // The bag grows on the server while the popup is open. The manual and the three thin ones
        // already eaten must still count, hence level 4 with 296.
        player().bag[kManual] = 40;
        player().bag[kThickManual] = 5;
        reconnect();
        EXPECT_TRUE(shows(formatText("296/%d", {need(4)})));
        playScript("tap 100 320");
        // The thin manuals go first although they were eaten last.
        EXPECT_EQ(sent(), (std::vector<Uses>{{{"soldier0", kThinManual, 3}, {"soldier0", kManual, 1}}}));
        EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
        EXPECT_TRUE(shows("Lv.4")) << "on his own screen";
    }
}

TEST_F(FeedingTest, BothPopupsEndWhereTheServerDoes) {
    // A level needs more than its full experience to end. Level 1 holds 106 and a thin manual
    // gives 100: 6 becomes 106 and stays, while 7 becomes 107 and turns into level 2 with 1. At
    // the commander's level the bar stops full, so level 20 keeps need(20). At the top level, 40,
    // nothing is kept and the experience is 0.
    const struct {
        int commander;
        Experience from;
        int item, taps;
        Experience to;
        const char* whenFull;  // on the card of the bag's popup
    } cases[] = {
        {20, {1, 6}, kThinManual, 1, {1, 106}, nullptr},
        {20, {1, 7}, kThinManual, 1, {2, 1}, nullptr},
        {20, {1, 0}, kManual, 3, {6, 270}, nullptr},
        {20, {19, 0}, kSecretManual, 1, {20, need(20)}, "Raise your commander"},
        {40, {39, 0}, kSecretManual, 2, {40, 0}, "Top level"},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(&one - cases);
        prepare(one.commander, {kRifleman});
        player().bag = {{one.item, 20}};
        enterCity();
        for (const bool isForAll : {true, false}) {
            // The first popup has already raised him on the server, so the second must start from
            // the same point again.
            soldier().level = one.from.level, soldier().exp = one.from.exp;
            reconnect();
            isForAll ? openForAll(one.item) : openForFirst();
            const std::string tap = "tap " + middleOf(isForAll ? boxOf("Rifleman") : boxOfItem(one.item));
            for (int i = 0; i < one.taps; ++i) playScript(tap);
            // The bar runs through the levels one after the other and must have come to rest
            // before it is measured.
            run(2);
            EXPECT_TRUE(shows(text("LEVEL", one.to.level)));
            if (one.whenFull) {
                EXPECT_TRUE(shows(isForAll ? one.whenFull : "Full"));
                shot(formatText("full_%d_%d", {one.to.level, int{isForAll}}));
                // One more tap is refused with a message. The check after closing shows that it
                // has added nothing.
                playScript(formatText("%s \n until \"%s\"", {tap, kIsFull}));
            } else {
                EXPECT_NEAR(greenPart(), static_cast<float>(one.to.exp) / static_cast<float>(need(one.to.level)),
                            0.005);
                // Only the soldier's own popup writes the experience in numbers. The cards of the
                // other have just the bar.
                EXPECT_TRUE(isForAll || shows(formatText("%d/%d", {one.to.exp, need(one.to.level)})));
            }
            touch(kClose);
            run(0.3f);
            // What the popup foretold must be what the server has worked out from the message.
            EXPECT_EQ(std::pair(soldier().level, soldier().exp), std::pair(one.to.level, one.to.exp));
        }
    }
}

TEST_F(FeedingTest, AListWithNothingToTapSaysWhy) {
    prepare(40, {kRifleman});
    // At the last level he gets no card in the bag's popup. For his own popup it is the lack of
    // manuals that leaves the list empty.
    soldier().level = 40;
    enterCity();
    openForFirst();
    EXPECT_TRUE(shows("No manuals left."));
    shot("no_manuals");
    touch(kClose);
    openForAll(kManual);
    EXPECT_TRUE(shows("All your soldiers are at the top level."));
    shot("nobody");
}

TEST_F(FeedingTest, TwoFingersThatBothCloseThePopupSendItsUsesOnce) {
    prepare(20, {kRifleman});
    player().bag = {{kManual, 9}};
    enterCity();
    for (const char* held : {kClose, "Main_Chapter_N.png"}) {  // its button, and a place beside it
        SCOPED_TRACE(held);
        openForFirst();
        choose(kManual);
        // The tap beside the popup closes it while the other finger is still down. The release of
        // that finger would close it a second time and must not send the use again.
        holdDuring(held, [] { playScript("tap 100 320"); });
        EXPECT_EQ(sent(), (std::vector<Uses>{{{"soldier0", kManual, 1}}}));
        EXPECT_FALSE(scenes().IsBlockState());
    }
}

TEST_F(FeedingTest, UsesThatAreRefusedOrCutOffLeaveBagAndSoldierAsTheyWere) {
    prepare(20, {kRifleman});
    player().bag = {{kManual, 7}};
    enterCity();
    openBag();
    choose(kManual);
    // Begins by waiting for seven manuals and level 1, so each run also proves that the failed one
    // before it has left no trace.
    const char* const feed = R"(tap "Use"
                                until "7"
                                until "Lv.1"
                                tap "Rifleman"
                                until "6"
                                tap "Public_V2_Btn_GuanBi_N.png"
                                wait 5)";
    refuseNext(ITEM_CTS_USEITEM, Item_LessItemCount);
    playScript(feed);
    cutNext(ITEM_CTS_USEITEM);
    playScript(feed);
    EXPECT_TRUE(shows("7"));
    // The third run meets no failure, so one manual is gone and the soldier has risen.
    playScript(feed);
    EXPECT_TRUE(shows("6"));
    EXPECT_EQ(soldier().level, 3);
}

TEST_F(FeedingTest, NobodyIsFedFromWhatTheLastFeedingHasTaken) {
    prepare(20, {kRifleman});
    player().bag = {{kManual, 9}};
    enterCity();
    // Feeds once and presses the button again before the answer is there. Both ways into a popup
    // must behave alike, so they share these steps.
    const auto feedAgainAtOnce = [this](const char* button, Rect (*food)()) {
        touch(button);
        run(0.3f);
        playScript("tap " + middleOf(food()));
        // Has to come before the closing, because that is what sends the uses.
        withholdNext(ITEM_CTS_USEITEM);
        touch(kClose);
        // Closing alone does not make the player wait. Only the next press does, as the popup
        // would otherwise offer manuals that are already used.
        EXPECT_FALSE(scenes().isWaitingForAnswer());
        touch(button);
        EXPECT_TRUE(scenes().isWaitingForAnswer());
        EXPECT_FALSE(scenes().getCurrentPopupLayer());
        // The new connection brings the true bag and ends the wait, but the popup opens only on
        // another press.
        reconnect();
        EXPECT_FALSE(scenes().isWaitingForAnswer());
        touch(button);
        EXPECT_TRUE(scenes().getCurrentPopupLayer());
        touch(kClose);
    };
    openBag();
    choose(kManual);
    feedAgainAtOnce("Use", [] { return boxOf("Rifleman"); });
    features().soldierInfo(soldier().guid);
    run(1);
    feedAgainAtOnce("Army_Btn_ShengJi_N.png", [] { return boxOfItem(kManual); });
}

TEST_F(FeedingTest, ALogOutWhileABarRunsSendsNothing) {
    enterCity();
    openForFirst();
    // Short enough that the bar is still moving when the popup is taken away.
    const std::string feed = "hold " + middleOf(boxOfItem(kSecretManual)) + " 0.8";
    playScript(feed);
    scenes().popToRootView();  // as a log out does, but the line stays, or nothing could be sent
    EXPECT_TRUE(sent().empty());

    openForFirst();
    playScript(feed);
    scenes().backToLoginScene();
    // Once the login scene stands, neither a late message nor a badge or block of the old popup
    // may turn up.
    awaitScene(KovLayerIndex::login);
    EXPECT_TRUE(sent().empty());
    EXPECT_EQ(countOf(kBadge), 0);
    EXPECT_FALSE(scenes().IsBlockState());
}

}  // namespace
