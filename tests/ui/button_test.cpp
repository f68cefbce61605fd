// The touch button under real fingers: when it clicks, what it shows, and what it leaves to the list around it.
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "engine/draw/FrameCache.h"
#include "engine/input/Input.h"
#include "engine/widgets/ScrollView.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

// Fixture with one button whose lower left corner lies at 100, 100, so it covers x 100 to 200 and
// y 100 to 160. The handlers append words to log and the tests compare the whole string, which
// shows order, repetition and silence alike.
class ButtonTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        button = add(*scene, {100, 100});
    }
    void TearDown() override {
        // The reference goes before the base tears down, so the fixture holds no node by then.
        button = nullptr;
        EngineTest::TearDown();
    }

    // 100 x 60, and says in the log what happens to it.
    KovMovableSprite* add(Node& parent, Point at) {
        KovMovableSprite* const made = KovMovableSprite::create();
        made->setImage(Layer::create({100, 60}), Layer::create({100, 60}));
        made->setPosition(at);
        made->setClickEvent(scene, write("click"));
        parent.addChild(made);
        return made;
    }
    // The lambda has its own copy of the word but only a pointer to the fixture, so it must not
    // run after the fixture has gone. Each entry ends with a space, hence the space at the end of
    // the expected strings.
    std::function<void()> write(const std::string& what) {
        return [=] { log += what + " "; };
    }
    bool looksPressed() const {
        return button->getSelectSprite()->isVisible() && !button->getNormalSprite()->isVisible();
    }

    // Keeps the button alive while it has no parent, so that a test can remove it and add the same
    // one again.
    Ref<KovMovableSprite> button;
    std::string log;
};

TEST_F(ButtonTest, ClicksWhereTheFingerLifts) {
    const struct {
        const char* name;
        std::vector<Point> way;  // down at the first, up at the last
        bool clicks;
    } cases[] = {
        {"a tap", {{110, 110}, {110, 110}}, true},
        {"a shaky finger", {{110, 110}, {121, 99.5f}, {112, 112}}, true},
        {"out and back", {{110, 110}, {300, 300}, {150, 150}}, true},
        {"lifted elsewhere", {{110, 110}, {300, 300}}, false},
        {"landed elsewhere", {{300, 300}, {110, 110}}, false},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        log.clear();
        press(test.way.front().x, test.way.front().y);
        // The paths start at x 110 or x 300, so this comparison tells whether the press landed on
        // the button.
        EXPECT_EQ(looksPressed(), test.way.front().x < 200);
        for (const Point point : test.way) drag(point.x, point.y);
        release(test.way.back().x, test.way.back().y);
        EXPECT_EQ(log, test.clicks ? "click " : "");
        EXPECT_FALSE(looksPressed());
    }
}

TEST_F(ButtonTest, LeavesTouchesThatAreNotItsOwnToWhatLiesBelow) {
    const Ref<Layer> ground(Layer::create({1136, 640}));
    // Logs the touch and returns true to claim it. The layer is added at order -1, below the
    // button, so it hears only what the button lets pass.
    ground->listenToTouches({[this](Touch&) { return log += "ground ", true; }, {}, {}, {}, true});
    scene->addChild(ground, -1);
    Ref<Node> target(Node::create());

    // The cases run in order on the same button: the second has to undo the selection that the
    // first one made.
    const struct {
        const char* name;
        std::function<void()> prepare;
    } cases[] = {
        {"selected, as the tab that is open", [&] { button->setSelected(true); }},
        {"without a handler", [&] { button->setSelected(false), button->setClickEvent(nullptr, write("never")); }},
        {"whose target has gone", [&] { button->setClickEvent(target, write("never")), target = nullptr; }},
        {"without a picture",
         [&] {
             button->removeFromParent();
             button = KovMovableSprite::create();
             // From the origin this size covers the tap at 150, 130, so it is not for want of area
             // that the touch passes through.
             button->setContentSize({500, 500});
             button->setClickEvent(scene, write("never"));
             scene->addChild(button);
         }},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        log.clear();
        test.prepare();
        frame();  // the last owners of the frame let go
        tap(150, 130);
        EXPECT_EQ(log, "ground ");
    }
}

TEST_F(ButtonTest, RepeatsWhileItIsHeldAndThenDoesNotClick) {
    // The first call comes after 0.7 s and then one every 0.2 s: at 0.7, 0.9, 1.1 and 1.3. So log
    // is empty at 0.6 s, holds three at 1.15 s and four at 1.35 s.
    button->setRepeatEvent(scene, write("+"), 0.7f, 0.2f);
    tap(150, 130);
    EXPECT_EQ(log, "click ");

    log.clear();
    press(150, 130);
    run(0.6f);
    EXPECT_EQ(log, "");
    run(0.55f);
    EXPECT_EQ(log, "+ + + ");
    drag(170, 130);
    run(0.2f);
    release(170, 130);
    // One second more shows that the lift has stopped the repeating and that no click follows it.
    run(1);
    EXPECT_EQ(log, "+ + + + ");
}

TEST_F(ButtonTest, LongPressEndsOnceAndNeverClicks) {
    button->setLongPressEvent(scene, write("began"), write("ended"));
    press(150, 130);
    EXPECT_EQ(log, "began ");
    release(150, 130);
    EXPECT_EQ(log, "began ended ");

    log.clear();
    press(150, 130);
    drag(162, 130);  // just as far as the slop
    // The move has already ended the long press, so the release below must not report the end
    // again.
    EXPECT_EQ(log, "began ended ");
    release(150, 130);
    EXPECT_EQ(log, "began ended ");
}

// Closing a screen must not press what rests under a finger.
TEST_F(ButtonTest, LeavingTheScreenEndsAllWithoutAClick) {
    press(150, 130);
    button->removeFromParent();
    release(150, 130);
    EXPECT_EQ(log, "");

    scene->addChild(button);
    button->setLongPressEvent(scene, write("began"), write("ended"));
    press(150, 130);
    button->removeFromParent();
    EXPECT_EQ(log, "began ended ");

    log.clear();
    scene->addChild(button);
    // Takes the long press away again, so that what follows tests the plain click.
    button->setLongPressEvent(nullptr, {}, {});
    press(150, 130);
    scene->setVisible(false);  // another screen lies over it now
    release(150, 130);
    EXPECT_EQ(log, "");
}

TEST_F(ButtonTest, HandlersMayDestroyTheButton) {
    // Drops the parent's hold and the fixture's while the button is still in the middle of calling
    // this handler.
    const auto vanish = [this] {
        log += "gone ";
        button->removeFromParent();
        button = nullptr;
    };
    button->setClickEvent(scene, vanish);
    tap(150, 130);

    button = add(*scene, {100, 100});
    // The start handler removes the button during the press, and leaving the screen ends the long
    // press, hence "gone ended ".
    button->setLongPressEvent(scene, vanish, write("ended"));
    tap(150, 130);

    button = add(*scene, {100, 100});
    button->setRepeatEvent(scene, vanish, 0.1f, 0.1f);
    press(150, 130);
    // Time enough for several calls 0.1 s apart, but only the first may come: a second would find
    // button null.
    run(1);
    release(150, 130);
    EXPECT_EQ(log, "gone gone ended gone ");
}

class ListButtonTest : public ButtonTest {
protected:
    void SetUp() override {
        ButtonTest::SetUp();
        list = ScrollView::create({300, 200});
        list->setPosition(500, 100);
        list->setInnerSize({300, 1000});
        scene->addChild(list);
        list->setContentOffset({0, -800});
        // In world terms the button spans y 100 + 770 - 800 = 70 to 130, and the list begins at
        // 100. The base's first button stays in the scene but ends at x 200, clear of the list.
        button = add(*list->container(), {0, 770});  // its upper half shows at the list's lower edge
    }
    void TearDown() override {
        list = nullptr;
        ButtonTest::TearDown();
    }

    Ref<ScrollView> list;
};

TEST_F(ListButtonTest, ADragScrollsTheListAroundTheButton) {
    press(550, 105);
    EXPECT_TRUE(looksPressed());
    drag(550, 116);
    EXPECT_EQ(list->contentOffset().y, -800);
    // 11 units of movement left the list at rest; at 20 it takes the touch over and the button
    // lets go. Scrolling counts from here: 225 - 125 = 100, so -800 becomes -700.
    drag(550, 125);
    EXPECT_FALSE(looksPressed());
    drag(550, 225);
    EXPECT_EQ(list->contentOffset().y, -700);
    drag(550, 125);
    release(550, 125);
    run(2);
    EXPECT_EQ(log, "");

    // Whatever the list did after the release, the button now spans 70 to 130 again.
    list->setContentOffset({0, -800});
    tap(550, 120);
    EXPECT_EQ(log, "click ");
    tap(550, 90);  // the half that is scrolled out of the list
    EXPECT_EQ(log, "click ");
}

TEST_F(ListButtonTest, MovesAlsoAListThatItOnlyLiesOver) {
    KovMovableSprite* const above = add(*scene, {600, 150});
    above->setClickEvent(nullptr, {});
    // This button is a child of the scene, not of the list, so it has to be told which list its
    // drags should move.
    above->setScrollLayer(list);
    press(650, 180);
    drag(650, 200);
    drag(650, 250);
    EXPECT_EQ(list->contentOffset().y, -750);
    release(650, 250);

    above->setClickEvent(scene, write("click"));
    // The list begins at y 100, so a visible height of 70 reaches up to 170: a tap at 180 is
    // outside it and one at 160 inside, though the button covers both.
    above->setScrollViewSize({300, 70});
    tap(650, 180);
    EXPECT_EQ(log, "");
    tap(650, 160);
    EXPECT_EQ(log, "click ");
}

TEST_F(ListButtonTest, TheListLearnsOfTheEndWhenTheButtonLeaves) {
    press(550, 120);
    drag(550, 140);
    drag(550, 240);
    EXPECT_TRUE(list->isDragged());
    // No release will follow for the button, so its leaving has to end the list's drag as well.
    button->removeFromParent();
    EXPECT_FALSE(list->isDragged());
}

TEST_F(ButtonTest, PictureMakesTheSizeAndShrinksWhenPressed) {
    frames().addSheet("Image/Public/Public_Pre.plist");
    KovMovableSprite* const gold = placeButton(scene, "Public_Btn_Huang_N.png", {{500, 300}}, write("gold"));
    EXPECT_NE(gold->getSelectSprite(), gold->getNormalSprite());
    EXPECT_EQ(gold->contentSize(), gold->getNormalSprite()->contentSize());

    KovMovableSprite* const plain = placeButton(scene, "Image/Public/Public_ShuBar.png", {{800, 300}}, write("plain"));
    Node* const face = plain->getNormalSprite();
    const Point middle = face->convertToWorldSpace({face->contentSize().width / 2, face->contentSize().height / 2});
    // placeButton takes the middle of the button, unlike add, whose point is the lower left
    // corner.
    EXPECT_EQ(middle, (Point{800, 300}));
    press(800, 300);
    EXPECT_FLOAT_EQ(face->scaleX(), 0.9f);
    const Point pressed = face->convertToWorldSpace({face->contentSize().width / 2, face->contentSize().height / 2});
    // The middle stays where it was, so the picture shrinks towards its centre and not towards a
    // corner.
    EXPECT_NEAR((pressed - middle).length(), 0, 0.01f);
    release(800, 300);
    EXPECT_EQ(face->scaleX(), 1);
    tap(500, 300);
    EXPECT_EQ(log, "plain gold ");
}

}  // namespace
