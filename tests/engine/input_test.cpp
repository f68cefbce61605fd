// Who hears a touch or a key, and what a listener may do while it hears.
#include "engine/input/Input.h"

#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

class InputTest : public EngineTest {
protected:
    // Writes its name down when it is asked, and with m, e, c when its touch moves, ends or is cancelled. `then` runs
    // after each of these, with the letter.
    TouchListener listener(const std::string& name, bool claims, bool swallows) {
        // The callbacks copy the name and letter but look up `then` when they run, so a test may
        // set it after its nodes are added.
        const auto note = [=](const std::string& what) {
            return [=](Touch&) {
                log += name + what + " ";
                if (then) then(name + what);
            };
        };
        // The comma runs the note first and returns `claims` after it, so a listener that declines
        // a touch is logged as well.
        const auto began = [=](Touch& touch) { return note("")(touch), claims; };
        return {began, note("m"), note("e"), note("c"), swallows};
    }

    // Without a parent the node goes straight into the scene. The tree owns it from then on; the
    // pointer returned holds nothing alive.
    Node* add(const std::string& name, bool claims = true, bool swallows = true, Node* parent = nullptr, int z = 0) {
        Node* node = Node::create();
        node->listenToTouches(listener(name, claims, swallows));
        (parent ? parent : scene.get())->addChild(node, z);
        return node;
    }

    void swipe() {
        press(10, 10);
        drag(20, 20);
        release(20, 20);
    }

    std::string log;
    std::function<void(const std::string& heard)> then;
};

// Siblings added later lie on top. D declines, so the touch passes on although D would swallow; C
// claims without swallowing, so B hears too; B swallows, so A hears nothing. Moves and ends then
// go to C and B alone.
TEST_F(InputTest, TouchesGoFromTheTopDownToWhoSwallows) {
    add("A");
    add("B");
    add("C", true, false);
    add("D", false, true);
    swipe();
    EXPECT_EQ(log, "D C B Cm Bm Ce Be ");
}

// Over is drawn after its parent and Under, with z -1, before it, so the parent is asked between
// them. Low lies beneath that whole branch.
TEST_F(InputTest, TheOrderIsThatOfDrawingReversed) {
    Node* parent = add("P", false);
    add("Over", false, true, parent);
    add("Under", false, true, parent, -1);
    add("Low", false, true, scene, -1);
    tap(10, 10);
    EXPECT_EQ(log, "Over P Under Low ");
}

TEST_F(InputTest, HiddenNodesGetNoTouchButKeepTheirEnd) {
    Node* parent = Node::create();
    scene->addChild(parent);
    add("N", true, true, parent);
    press(10, 10);
    // Hiding the parent hides N too. The touch N claimed earlier still ends with "Ne", while the
    // tap that follows leaves no trace.
    parent->setVisible(false);
    release(10, 10);
    tap(10, 10);
    EXPECT_EQ(log, "N Ne ");
}

// Removal during the beginning or a move brings a cancel; removal during the end brings nothing
// more. A listener replaced in mid-touch keeps that touch to its end, so "New" isn't heard.
TEST_F(InputTest, WhoClaimedHearsExactlyOneEnd) {
    const auto remove = [](Node* node) { node->removeFromParent(); };
    const auto replace = [this](Node* node) { node->listenToTouches(listener("New", true, true)); };
    const struct {
        const char* when;
        std::function<void(Node*)> change;
        const char* heard;
    } cases[] = {
        {"N", remove, "N Nc "},
        {"Nm", remove, "N Nm Nc "},
        {"Ne", remove, "N Nm Ne "},
        {"N", replace, "N Nm Ne "},
    };
    for (const auto& each : cases) {
        scene->removeAllChildren();
        log.clear();
        Node* node = add("N");
        then = [&](const std::string& heard) {
            if (heard == each.when) each.change(node);
        };
        swipe();
        EXPECT_EQ(log, each.heard) << each.when;
    }
}

// B lies on top and doesn't swallow, so A is asked after it. Removed before it is asked, A hears
// nothing; removed after claiming, it hears a cancel in place of the move or end that was about to
// reach it.
TEST_F(InputTest, AListenerMayRemoveThoseBeneathIt) {
    for (const auto& [when, heard] :
         {std::pair{"B", "B Bm Be "}, {"Bm", "B A Bm Ac Be "}, {"Be", "B A Bm Am Be Ac "}}) {
        scene->removeAllChildren();
        log.clear();
        Node* lower = add("A");
        add("B", true, false);
        // `when` is a structured binding, which a lambda can't portably capture by name, hence the
        // copy.
        then = [&, when = when](const std::string& now) {
            if (now == when) lower->removeFromParent();
        };
        swipe();
        EXPECT_EQ(log, heard);
    }
}

TEST_F(InputTest, AListenerComesBackWithItsNodeAndHearsWhileTheGameIsPaused) {
    // The Ref keeps the node alive while it is out of the tree.
    const Ref<Node> node(add("N"));
    node->removeFromParent();
    tap(10, 10);
    EXPECT_EQ(log, "");
    scene->addChild(node);
    director().pause();
    node->pauseTree();
    tap(10, 10);
    EXPECT_EQ(log, "N Ne ");
}

// Each entry reads letter, finger, start x and present x: "m1:10>11" is finger 1 moved from 10 to
// 11. A second beginning of finger 1 first cancels its old touch, giving "c1:10>11", and then
// starts afresh at 30.
TEST_F(InputTest, FingersGoTheirOwnWays) {
    const auto note = [this](const char* what) {
        return [=](Touch& touch) {
            log += what + std::to_string(touch.finger()) + ":" + std::to_string(std::lround(touch.start().x)) + ">" +
                   std::to_string(std::lround(touch.location().x)) + " ";
        };
    };
    scene->listenToTouches({[](Touch&) { return true; }, note("m"), note("e"), note("c")});
    input().touchBegan(1, {10, 0});
    input().touchBegan(2, {20, 0});
    input().touchMoved(1, {11, 0});
    input().touchCancelled(2);
    input().touchEnded(2, {22, 0});  // of a finger that is not down
    input().touchBegan(1, {30, 0});  // its lifting got lost
    input().touchEnded(1, {31, 0});
    frame();
    EXPECT_EQ(log, "m1:10>11 c2:20>20 c1:10>11 e1:30>31 ");
}

// The first key is heard by first and second: third is already taken off, and late, added during
// the handing out, has to wait. That gives "12"; the second key gives "2L".
TEST_F(InputTest, KeyListenersMayChangeWhileAKeyIsHandedOut) {
    Node *first = add(""), *second = add(""), *third = add(""), *late = add("");
    input().listenToKeys(first, [&](Key) {
        log += "1";
        input().stopListeningToKeys(first);
        input().stopListeningToKeys(third);
        input().listenToKeys(late, [&](Key) { log += "L"; });
    });
    input().listenToKeys(second, [&](Key key) { log += key == Key::back ? "2" : "?"; });
    input().listenToKeys(third, [&](Key) { log += "3"; });
    input().keyReleased(Key::back);
    input().keyReleased(Key::back);
    frame();
    EXPECT_EQ(log, "122L");
}

}  // namespace
