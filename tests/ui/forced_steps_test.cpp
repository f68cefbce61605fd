// Steps of the tutorial that leave nothing else to press, and how nobody is locked out by one.
#include "Classes/framework/Features.h"
#include "Classes/ui/guide/KovGuideMenuItem.h"
#include "tests/ui/GuideTest.h"

using namespace engine;

namespace {

// Two steps in a row on one button: the report of the first opens the second.
TEST_F(GuideTest, AForcedStepLeavesOnlyItsButton) {
    // The numbers are menu ids, by which a step finds its button. In the log a click carries the
    // last digit of the id, and a step its last four.
    const Ref<KovMovableSprite> target(button({300, 300}, 1340001)), other(button({800, 300}, 1340003));
    open({133002001});
    // news returns what was logged since the last call and empties it; here it only discards the
    // opening of the step.
    news();
    ASSERT_TRUE(shown<KovForceGuideLayer>());
    tap(800, 300);
    EXPECT_EQ(news(), "");

    press(320, 310);
    EXPECT_TRUE(target->getSelectSprite()->isVisible());
    // Leaving the button drops its pressed look, and the release over the other button completes
    // nothing and clicks neither.
    drag(800, 300);
    EXPECT_FALSE(target->getSelectSprite()->isVisible());
    release(800, 300);
    EXPECT_EQ(news(), "");

    tap(320, 310);
    // The order matters: the step closes and its successor opens before the button's own handler
    // runs.
    EXPECT_EQ(news(), "close2001 open2002 click1 ");
    EXPECT_EQ(reported(), std::vector<int>{133002001});
    EXPECT_TRUE(shown<KovForceGuideLayer>());
    tap(300, 300);
    EXPECT_EQ(news(), "close2002 click1 ");
    EXPECT_EQ(reported(), std::vector<int>{133002002});
    EXPECT_FALSE(shown<KovForceGuideLayer>());
    // Both steps on this button are done, so its menu id has nothing open any more.
    EXPECT_FALSE(guide().CheckMenuCanActive(1340001));

    // Nothing can be pressed until the next step, which waits for the main view.
    tap(800, 300);
    EXPECT_EQ(news(), "");
    button({500, 100}, 1340002);
    // Brings on the step that was held back for the main view. Its button has to exist by now, or
    // the tap would find nothing.
    guide().RealActiveDelayStep();
    tap(500, 100);
    EXPECT_EQ(news(), "open2003 close2003 open2004 click2 ");
    tap(800, 300);
    EXPECT_EQ(news(), "close2004 click3 ");
    tap(300, 300);  // that was the last one
    EXPECT_EQ(news(), "click1 ");
}

TEST_F(GuideTest, ThePopupThatHasJustOpenedKeepsTapsFromTheRing) {
    button({300, 300}, 1340001);
    open({133002001});
    news();
    scenes().pushPopupLayer(make<Popup>());
    tap(300, 300);
    EXPECT_EQ(news(), "");
    scenes().popPopupLayer();
    run(0.1f);
    tap(300, 300);
    EXPECT_EQ(news(), "close2001 open2002 click1 ");
}

TEST_F(GuideTest, NobodyIsLockedOutByAStepThatDoesNotCome) {
    button({800, 300}, 0);
    Ref<KovMovableSprite> target(button({300, 300}, 1340001));
    open({133002002});
    tap(300, 300);
    news();
    tap(800, 300);
    EXPECT_EQ(news(), "");
    // The 11 seconds under the waiting layer do not count towards giving up: the other button
    // stays blocked until another 11 have passed without it.
    scenes().SetWaitNetLayer(true);
    run(11);
    scenes().SetWaitNetLayer(false);
    tap(800, 300);
    EXPECT_EQ(news(), "");
    expectWarning("nothing follows the tutorial's step 133002002");
    run(11);
    tap(800, 300);
    EXPECT_EQ(news(), "close2003 click0 ");  // the rest of the lesson has gone too
    // Giving up reports the last step of the lesson, 133002004, so that the whole lesson counts as
    // done and not just the step that was pressed.
    EXPECT_EQ(reported(), (std::vector<int>{133002002, 133002004}));

    // Three ways for a forced step to lose its hold without a press: the server closes it, the
    // button gives up its id, or the button leaves. The last has to stay last, because the code
    // after the loop adds that button back and expects the step to show again.
    const std::function<void()> ends[] = {
        [&] { close(133002001); },
        [&] { target->SetMenuId(0); },
        [&] { target->removeFromParent(); },
    };
    for (const auto& end : ends) {
        // Clears what the round before left of this step, so that it can be opened afresh.
        guide().RemoveGuideStep(133002001);
        target->SetMenuId(1340001, panel);
        open({133002001});
        EXPECT_TRUE(shown<KovForceGuideLayer>());
        end();
        EXPECT_FALSE(shown<KovForceGuideLayer>());
        news();
        tap(800, 300);
        EXPECT_EQ(news(), "click0 ");
    }
    panel->addChild(target);  // and it is still to be done
    EXPECT_TRUE(shown<KovForceGuideLayer>());
}

TEST_F(GuideTest, AForcedStepWithoutAButtonEndsOnceTheCityHasLainOpenForLong) {
    bool isMenuOpen = false;
    features().isMainMenuOpen = [&] { return isMenuOpen; };
    Node* const own = button({300, 300}, 1340006);
    button({800, 300}, 1340003);
    own->setVisible(false);
    // Each row is something that must hold back the giving up. It lasts 12 seconds, longer than
    // the limit, and the count starts anew when it ends: the step is still open 8 seconds later
    // and gone after 11.
    const struct {
        const char* what;
        std::function<void()> begin, end;
        // The step used by the rows that name none; only the folded menu needs another one.
        int step = 133008001;
    } waits[] = {
        {"a popup", [] { scenes().pushPopupLayer(make<Popup>()); }, [] { scenes().popPopupLayer(); }},
        {"another screen", [] { scenes().pushView(make<OtherView>()); }, [] { scenes().popView(); }},
        {"the doors", [] { scenes().ShowBlockLayer(true); }, [] { scenes().ShowBlockLayer(false); }},
        {"the spinner", [] { scenes().SetWaitNetLayer(true); }, [] { scenes().SetWaitNetLayer(false); }},
        {"its own button", [&] { own->setVisible(true); }, [&] { own->setVisible(false); }},
        {"another lesson", [&] { open({133002004}); }, [&] { close(133002004); }},
        {"the folded menu", [] {}, [&] { isMenuOpen = true; }, 133008002},
    };
    for (const auto& [what, begin, end, step] : waits) {
        open({step});
        begin();
        run(12);
        EXPECT_TRUE(guide().CheckStepIdActive(step)) << what;
        end();
        run(8);
        EXPECT_TRUE(guide().CheckStepIdActive(step)) << what;
        EXPECT_EQ(reported(), std::vector<int>{}) << what;
        expectWarning("the tutorial's step " + std::to_string(step) + " has no button");
        run(3);
        EXPECT_FALSE(guide().CheckStepIdActive(step)) << what;
        // Both steps lead to the same report, 133008002, even when it was 133008001 that ran out.
        EXPECT_EQ(reported(), std::vector<int>{133008002}) << what;
    }
    open({133007002});  // a hint may wait
    run(12);
    EXPECT_TRUE(guide().CheckStepIdActive(133007002));
}

TEST_F(GuideTest, OfTwoForcedStepsTheOneThatIsStillOpenShows) {
    button({300, 300}, 1340001);
    button({800, 300}, 1340003);
    // The step that shows can end by being pressed or by the server's word; both must uncover the
    // one beneath it.
    const std::function<void()> ends[] = {[&] { tap(800, 300); }, [&] { close(133002004); }};
    for (const auto& end : ends) {
        open({133002001, 133002004});
        EXPECT_EQ(said(), "Fight!");
        news();
        // The first step is open too, but its button stays blocked while the other one shows.
        tap(300, 300);
        EXPECT_EQ(news(), "");
        end();
        EXPECT_EQ(said(), "Go!");
        close(133002001);
        EXPECT_FALSE(shown<KovForceGuideLayer>());
    }

    // One in the middle of its chain leaves no blocker over the other.
    open({133002004, 133002002});
    tap(300, 300);
    news();
    tap(800, 300);
    EXPECT_EQ(news(), "close2004 click3 ");
}

TEST_F(GuideTest, TheBlockerGoesWithoutThatOfABattle) {
    button({300, 300}, 1340001);
    open({133002002});
    // Lies at the click blocker's index, just as a battle's own layer would. The tutorial must not
    // take this one away when it lifts its block.
    const Ref<KovBaseModalLayer> ofBattle(KovBaseModalLayer::create(KovLayerIndex::clickBlocker, true));
    scenes().pushModalLayer(ofBattle);
    ofBattle->setVisible(false);  // lets the taps through
    // Completes the step, whose successor does not come; the block is lifted only after the wait
    // below.
    tap(300, 300);
    expectWarning("nothing follows the tutorial's step 133002002");
    run(11);
    EXPECT_TRUE(ofBattle->isOnStage());
    news();
    tap(300, 300);
    EXPECT_EQ(news(), "click1 ");
}

TEST_F(GuideTest, AForcedStepPressesADisabledItem) {
    KovGuideMenuItem* const item =
        KovGuideMenuItem::create(Layer::create({100, 60}), nullptr, [this](MenuItem*) { log += "chosen "; });
    place(panel, Menu::create({item}), {{600, 300}});
    // A forced step has to get its press even from an item that is disabled, or the player would
    // be stuck. The step closes first and the callback runs after it.
    item->setEnabled(false);
    item->SetMenuId(1340003, panel);
    open({133002004});
    news();
    tap(600, 300);
    EXPECT_EQ(news(), "close2004 chosen ");
    EXPECT_EQ(reported(), std::vector<int>{133002004});
}

}  // namespace
