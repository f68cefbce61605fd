// What counts down to a moment of wall time, and who is told.
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/time/KovCDLabel.h"
#include "engine/base/Clock.h"
#include "tests/support/GameTest.h"

using namespace engine;

namespace {

// Moves the wall clock by hand and checks what count-downs report. tick has to advance the clock
// before it runs the device layer's update, as the count-downs compare times there. start logs
// each report into told as rest:steps.
class CountDownTest : public GameTest {
protected:
    void tick(double seconds = 1) {
        wallClock().advance(seconds);
        scenes().getpDeviceLayer()->onUpdateFrame();
    }
    KovCountDown* start(int total, int step) {
        KovCountDown* const countDown = KovCountDown::create();
        countDown->start(total, step, scene, [this, countDown](int steps) {
            told += std::to_string(countDown->getRestTime()) + ":" + std::to_string(steps) + " ";
        });
        return countDown;
    }

    std::string told;
};

TEST_F(CountDownTest, ReportsTheStepsThatHavePassed) {
    // Reports come where the rest is a multiple of the step: 5 by 2 gives 4, 2 and 0. In the third
    // case the tick of 2 shows 8 though 7 are left, and the gap of 3 shows 5 instead of 4. In the
    // last, the steps at 8, 4 and 0 pass at once, hence 3.
    const struct {
        int total, step;
        std::vector<double> ticks;
        const char* expected;
    } cases[] = {
        {3, 1, {1, 1, 1, 1, 1}, "2:1 1:1 0:1 "},
        {5, 2, {1, 1, 1, 1, 1, 1}, "4:1 2:1 0:1 "},
        {10, 1, {1, 2, 3}, "9:1 8:1 5:3 "},                   // a late tick is smoothed, a gap is not
        {10, 1, {2, 2, 0, 0, 0, 1}, "9:1 8:1 7:1 6:1 5:1 "},  // and what that has lent is given back
        {10, 4, {100, 1}, "-90:3 "},                          // the game was away
    };
    for (const auto& c : cases) {
        told.clear();
        KovCountDown* const countDown = start(c.total, c.step);
        for (const double seconds : c.ticks) tick(seconds);
        EXPECT_EQ(told, c.expected);
        // The scene that owns it lives on, so a count-down left running would write into the next
        // case.
        countDown->destroy();
    }
}

TEST_F(CountDownTest, CountDownsComeAndGoDuringATick) {
    int first = 0, second = 0, third = 0, added = 0;
    const Ref<KovCountDown> a = KovCountDown::create(), b = KovCountDown::create(), c = KovCountDown::create();
    a->start(9, 1, scene, [&](int) {
        ++first;
        // b is destroyed before its turn and gets no call. The count-down created below gets its
        // first one in the next tick.
        a->destroy();
        b->destroy();
        KovCountDown::create()->start(9, 1, scene, [&](int) { ++added; });
    });
    b->start(9, 1, scene, [&](int) { ++second; });
    c->start(9, 1, scene, [&](int) { ++third; });
    tick();
    EXPECT_EQ(added, 0);
    tick();
    // One digit per counter: first 1, second 0, third 2, added 1.
    EXPECT_EQ(first * 1000 + second * 100 + third * 10 + added, 1021);
}

TEST_F(CountDownTest, EndsWithWhomItTells) {
    Ref<Node> owner(Node::create());
    KovCountDown* const countDown = KovCountDown::create();
    const Weak<KovCountDown> watched(countDown);
    int calls = 0;
    countDown->start(9, 1, owner, [&](int) { ++calls; });
    // Nothing here but a Weak reference holds the count-down now; having been started keeps it
    // alive as long as its owner.
    releaseFrameObjects();
    tick();
    owner = nullptr;
    tick();
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(watched);
}

TEST_F(CountDownTest, TheLabelShowsHoursMinutesAndSeconds) {
    KovCDLabel* const label = KovCDLabel::create("", {});
    scene->addChild(label);
    label->start(3725);
    EXPECT_EQ(label->text(), "01:02:05");
    tick();
    EXPECT_EQ(label->text(), "01:02:04");
    // The time is long over, and the label stops at zero instead of showing a negative rest.
    tick(5000);
    EXPECT_EQ(label->text(), "00:00:00");
    label->removeFromParent();
    tick();
    expectWarning("none.ttf");
    EXPECT_EQ(KovCDLabel::createWithTTF("", "none.ttf", 20), nullptr);
}

}  // namespace
