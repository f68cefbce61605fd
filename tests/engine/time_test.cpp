// Timers and observers: what runs when, and what survives changes from within a call.
#include "engine/actions/Action.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

// Moves simulated time forward with run, frame and director().step, then compares counters or a
// log with what was due in that time. run(1) makes 60 frames, while step hands over its whole
// argument at once, which is how several due calls fall into one frame. Timers and observers hang
// on the scene or on nodes from add, and callbacks whose order matters write letters into the
// shared log.
class TimeTest : public EngineTest {
protected:
    Node* add() {
        Node* node = Node::create();
        scene->addChild(node);
        return node;
    }
    std::string log;
};

TEST_F(TimeTest, IntervalTimersLoseNoCall) {
    int tenths = 0, beats = 0;
    scheduler().every(scene, "tenth", 0.1f, [&](float seconds) {
        // A timer gets its interval as argument, not the time since the last frame.
        EXPECT_EQ(seconds, 0.1f);
        ++tenths;
    });
    scheduler().every(scene, "beat", 0.02f, [&](float) { ++beats; });
    run(10);
    EXPECT_EQ(tenths, 100);
    EXPECT_EQ(beats, 500);
    // Half a second in one step holds five intervals of 0.1, and each gets its call: 100 + 5.
    director().step(0.5f);
    EXPECT_EQ(tenths, 105);
}

TEST_F(TimeTest, ACallMayCancelRetimePauseOrDestroy) {
    int cancelled = 0, retimed = 0, paused = 0, dead = 0;
    Node* owner = add();
    scheduler().every(owner, "dead", 0.01f, [&](float) {
        ++dead;
        owner->removeFromParent();
    });
    scheduler().every(scene, "cancelled", 0.01f, [&](float) {
        ++cancelled;
        scheduler().cancel(scene, "cancelled");
    });
    scheduler().every(scene, "retimed", 0.01f, [&](float) {
        ++retimed;
        // Same owner and name, so this replaces the timer that is running. The next call is 100
        // seconds away, and the other 99 that fit into the step of one second must not come.
        scheduler().every(scene, "retimed", 100, [&](float) { ++retimed; });
    });
    scheduler().every(scene, "pauses", 0.01f, [&](float) {
        ++paused;
        director().pause();
    });
    director().step(1);
    EXPECT_EQ(cancelled, 1);
    EXPECT_EQ(retimed, 1);
    EXPECT_EQ(paused, 1);
    EXPECT_EQ(dead, 1);
    run(5);
    EXPECT_EQ(paused, 1);  // a paused game makes up for nothing
    director().resume();
    // A frame of 1/60 second is longer than the interval of 0.01, so a call is due; it pauses the
    // game again.
    frame();
    EXPECT_EQ(paused, 2);
}

TEST_F(TimeTest, SchedulingANameAgainReplacesIt) {
    scheduler().once(scene, "hint", 0.5f, [&] { log += "old"; });
    run(0.4f);
    scheduler().once(scene, "hint", 0.5f, [&] { log += "new"; });
    // The old call was due at 0.5, the new one is due at 0.4 + 0.5 = 0.9. At 0.8 neither may have
    // come.
    run(0.4f);
    EXPECT_EQ(log, "");
    run(0.2f);
    EXPECT_EQ(log, "new");
    EXPECT_FALSE(scheduler().isScheduled(scene, "hint"));
}

TEST_F(TimeTest, NodesTickOnlyOnStageAndNotFrozen) {
    int ticks = 0;
    const Ref<Node> node(Node::create()), parent(Node::create());
    parent->addChild(node);
    scheduler().everyFrame(node, "tick", [&](float) { ++ticks; });
    node->run(moveBy(0.1f, {60, 0}));
    run(1);
    EXPECT_EQ(ticks, 0);
    scene->addChild(parent);
    // Three frames give three ticks and half of the 60 points. The second spent off stage counted
    // for neither.
    run(0.05f);
    EXPECT_EQ(ticks, 3);
    parent->pauseTree();
    run(1);
    EXPECT_EQ(ticks, 3);
    EXPECT_NEAR(node->position().x, 30, 0.01f);
    parent->resumeTree();
    run(0.1f);
    EXPECT_EQ(node->position().x, 60);
    parent->removeFromParent();  // ends the work below it for good
    scene->addChild(parent);
    const int before = ticks;
    run(1);
    EXPECT_EQ(ticks, before);
}

// Things are registered in the reverse of the expected order, so the result can't come from the
// order of registration.
TEST_F(TimeTest, FrameOrder) {
    scheduler().every(scene, "interval", 0.001f, [&](float) {
        // Some 16 calls fall into one frame and are written as one letter. back() needs a log that
        // isn't empty, which holds because touch, tick and action write before.
        if (log.back() != 'i') log += "i";
    });
    scheduler().everyFrame(scene, "after", [&](float) { log += "f"; });
    scene->run(call([&] { log += "a"; }));
    scheduler().everyFrame(
        scene, "before", [&](float) { log += "n"; }, Scheduler::Phase::beforeActions);
    scene->listenToTouches({[&](Touch&) {
                                log += "t";
                                return false;
                            },
                            {},
                            {},
                            {}});
    press(1, 1);
    EXPECT_EQ(log, "tnafi");
}

TEST_F(TimeTest, ObserversMayChangeDuringAPost) {
    auto& center = notifications();
    const Ref<Node> first(add()), second(add()), third(add()), late(add());
    center.observe(first, "event", [&](Object*) {
        log += "1";
        center.remove(first, "event");
        center.remove(second, "event");
        center.observe(late, "event", [&](Object*) { log += "L"; });
        // The nested post reaches third and late, since first and second are already removed:
        // "3L". The outer post then goes on to third but leaves out late, which was added after it
        // began: "13L3".
        if (log == "1") center.post("event");  // nested
    });
    center.observe(second, "event", [&](Object*) { log += "2"; });
    center.observe(third, "event", [&](Object*) { log += "x"; });
    center.observe(third, "event", [&](Object*) { log += "3"; });  // replaces
    center.post("event");
    EXPECT_EQ(log, "13L3");
    log.clear();
    center.removeAll(third);
    center.post("event");
    EXPECT_EQ(log, "L");
}

TEST_F(TimeTest, ObserversOfTheDeadAreNotCalled) {
    // Observing doesn't keep the node alive. With no parent and no Ref, it is gone after the
    // frame.
    notifications().observe(make<Node>(), "event", [&](Object*) { log += "dead"; });
    frame();
    notifications().post("event");
    EXPECT_EQ(log, "");
}

TEST_F(TimeTest, APauseWithinABurstIsNotMadeUpFor) {
    int calls = 0;
    scheduler().every(scene, "beat", 0.1f, [&](float) {
        if (++calls == 2) director().pause();
    });
    // Ten calls fit into 1.05 seconds. The second pauses the game, and the eight after it are
    // dropped, not kept for the resume.
    director().step(1.05f);
    director().resume();
    frame();
    EXPECT_EQ(calls, 2);
    run(0.1f);
    EXPECT_EQ(calls, 3);
}

TEST_F(TimeTest, ATimerThatIsSetAnewInEveryFrameLosesNoCall) {
    int beats = 0, frames = 0;
    scheduler().everyFrame(scene, "sets", [&](float) {
        // Setting a repeating timer again with the same interval keeps the time it has gathered.
        // If it began anew, 0.1 seconds would never pass between two frames of 1/60.
        scheduler().every(scene, "beat", 0.1f, [&](float) { ++beats; });
        scheduler().everyFrame(scene, "frame", [&](float) { ++frames; });
    });
    frame();
    run(1);
    EXPECT_EQ(beats, 10);
    // 61 frames have run, but a timer set in the first gets its first call in the next.
    EXPECT_EQ(frames, 60);
}

TEST_F(TimeTest, AFirstCallMayHaveItsOwnDelay) {
    int calls = 0;
    // The interval comes first, then the delay of the first call: calls fall at 0.7, 0.9 and 1.1
    // seconds.
    scheduler().every(scene, "repeat", 0.2f, 0.7f, [&](float) { ++calls; });
    run(0.65f);
    EXPECT_EQ(calls, 0);
    run(0.05f);
    EXPECT_EQ(calls, 1);
    run(0.4f);
    EXPECT_EQ(calls, 3);
}

TEST_F(TimeTest, AStoppedGameRunsNothingButItsClock) {
    scheduler().every(scene, "beat", 0.1f, [&](float) { log += "b"; });
    const double before = wallClock().now();
    director().stopAnimation();
    // The 50 beats that would fall into these five seconds are lost, while the clock counts the
    // time: 5 + 0.1.
    run(5);
    director().startAnimation();
    run(0.1f);
    EXPECT_EQ(log, "b");
    EXPECT_NEAR(wallClock().now() - before, 5.1, 0.001);
}

TEST_F(TimeTest, ACallbackMayBeTheLastOwnerOfWhatTidiesUpAfterItself) {
    // The destructor removes from and adds to the scheduler, observer and action lists while one
    // of them is dropping the callback that held the screen. A list that kept iterators into its
    // storage across that moment would break.
    struct Screen : Node {
        ~Screen() override {
            scheduler().cancelAll(this);
            notifications().removeAll(this);
            stopAllActions();
            for (int i = 0; i < 50; ++i) {  // enough to move each list elsewhere
                Node* heir = Node::create();
                scheduler().once(heir, "later", 1, [] {});
                notifications().observe(heir, "event", [](Object*) {});
                heir->run(delay(1));
            }
        }
    };
    std::vector<Weak<Node>> screens;
    const auto holding = [&] {
        screens.emplace_back(make<Screen>());
        // The Ref in the closure is the screen's one lasting owner, as screens holds Weak
        // references. The auto... lets the same closure serve as timer, observer and action.
        return [screen = Ref<Node>(screens.back().get())](auto...) {};
    };
    for (Node* owner : {add(), add(), add()}) {
        scheduler().everyFrame(owner, "timer", holding());
        notifications().observe(owner, "event", holding());
        owner->run(forever(call(holding())));
    }
    frame();
    // One screen goes by way of the observer list while its node is still on stage; the other
    // eight follow with their nodes.
    notifications().removeAll(scene->children().front());
    scene->removeAllChildren();
    run(0.05f);
    notifications().post("event");
    for (const Weak<Node>& screen : screens) EXPECT_FALSE(screen);
}

TEST_F(TimeTest, TheClockFollowsTheSteps) {
    const int64_t before = wallClock().seconds();
    run(90);
    EXPECT_EQ(wallClock().seconds(), before + 90);
}

}  // namespace
