// Menus, scroll views and tables under a finger.
#include "engine/input/Input.h"
#include "engine/widgets/Menu.h"
#include "engine/widgets/TableView.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

// Puts menus, scroll views and tables on the scene, sends them touches, and compares what was
// chosen, where the content stands and which rows have a cell. This helper gives bare nodes the
// extent that looks and touch targets need. The fixtures build a widget whose callbacks write into
// their members, so a test can move a finger and read there what came of it.
Node* sized(Size size) {
    Node* node = Node::create();
    node->setContentSize(size);
    return node;
}

class MenuTest : public EngineTest {
protected:
    // The callback appends the tag to chosen, so one string tells which items were chosen and in
    // what order. The nullptr leaves out the look for a disabled item.
    MenuItem* item(int tag, float x) {
        MenuItem* item = MenuItem::create(sized({100, 50}), sized({110, 60}), nullptr,
                                          [this](MenuItem* sender) { chosen += std::to_string(sender->tag()); });
        item->setTag(tag);
        item->setPosition(x, 0);
        return item;
    }
    std::string chosen;
};

TEST_F(MenuTest, ChoosesTheItemThatTheFingerLeavesFrom) {
    MenuItem *one = item(1, 0), *two = item(2, 200), *off = item(3, 400);
    off->setEnabled(false);
    Menu* menu = Menu::create({one, two, off});
    menu->setPosition(300, 300);
    scene->addChild(menu);

    // The tap adds "1", and the finger that goes down on one and lifts on two adds "2". Lifting
    // outside adds nothing, nor does the tap on the disabled item at 300 + 400.
    tap(340, 320);
    press(300, 300);
    EXPECT_TRUE(one->selectedLook()->isVisible());
    drag(500, 300);
    EXPECT_TRUE(one->normalLook()->isVisible());
    EXPECT_TRUE(two->isSelected());
    release(500, 300);
    press(300, 300);
    release(300, 400);  // lifted outside
    tap(700, 300);
    EXPECT_EQ(chosen, "12");
    EXPECT_FALSE(one->isSelected() || two->isSelected());
}

TEST_F(MenuTest, AnEmptyPlaceOrADisabledItemLetsTheTouchThrough) {
    Node* beneath = sized({1136, 640});
    beneath->listenToTouches({[&](Touch&) {
                                  chosen += "b";
                                  return true;
                              },
                              {},
                              {},
                              {}});
    scene->addChild(beneath);
    MenuItem* only = item(1, 100);
    scene->addChild(Menu::create({only}));
    // No item lies here. The second tap does hit one, but it is disabled by then, so both taps
    // reach the node beneath.
    tap(300, 300);
    only->setEnabled(false);
    tap(100, 10);
    EXPECT_EQ(chosen, "bb");
}

TEST_F(MenuTest, ACallbackMayDestroyTheMenu) {
    // A Weak reference, so that the removal in the callback can really destroy the menu.
    const Weak<Menu> menu(Menu::create({item(1, 100)}));
    menu->children().front()->setTag(7);
    static_cast<MenuItem*>(menu->children().front().get())->setCallback([&](MenuItem* sender) {
        // This drops the function that is running. The next line still uses its captured menu, so
        // the item has to keep the function until the call returns.
        sender->setCallback(nullptr);
        menu->removeFromParent();
        releaseFrameObjects();
    });
    scene->addChild(menu.get());
    tap(100, 10);
    EXPECT_FALSE(menu);
}

TEST_F(MenuTest, ACancelledTouchAndASecondFingerChooseNothing) {
    MenuItem *one = item(1, 100), *two = item(2, 300);
    scene->addChild(Menu::create({one, two}));
    press(100, 10);
    // A second finger taps two while the first holds one. The menu follows a single finger, so one
    // stays selected and two isn't chosen.
    input().touchBegan(1, {300, 10});
    input().touchEnded(1, {300, 10});
    frame();
    EXPECT_TRUE(one->isSelected());
    input().touchCancelled(0);
    frame();
    EXPECT_FALSE(one->isSelected());
    tap(300, 10);
    EXPECT_EQ(chosen, "2");
}

TEST_F(MenuTest, AnItemShowsOneLook) {
    MenuItem *plain = item(1, 0), *full = item(2, 0);
    full->setLooks(full->normalLook(), full->selectedLook(), sized({100, 50}));
    const auto shown = [](const MenuItem* item) {
        std::string looks;
        // One digit per look, in the order normal, selected, disabled. "10" is a disabled item
        // that has no third look and falls back to its normal one.
        for (const auto& look : item->children()) looks += look->isVisible() ? '1' : '0';
        return looks;
    };
    plain->setEnabled(false);
    full->setEnabled(false);
    EXPECT_EQ(shown(plain), "10");
    EXPECT_EQ(shown(full), "001");
    full->selected();
    EXPECT_EQ(shown(full), "010");
}

TEST_F(MenuTest, WhatIsScrolledOutOfSightCannotBeChosen) {
    ScrollView* list = ScrollView::create({200, 100});
    list->container()->addChild(Menu::create({item(1, 100), item(2, 300)}));
    scene->addChild(list);
    // The view is 200 wide: the first item, at x = 100, lies inside it and the second, at 300,
    // beyond its edge.
    tap(100, 10);
    tap(300, 10);
    EXPECT_EQ(chosen, "1");
}

class ScrollTest : public EngineTest {
protected:
    // 400 x 300 with 1000 points of content, at its top: the offset runs from -700 to 0.
    ScrollView* view(Size inner = {400, 1000}) {
        ScrollView* view = ScrollView::create({400, 300});
        view->setInnerSize(inner);
        view->setContentOffset(view->minOffset());
        view->onSettled = [this] { ++settled; };
        scene->addChild(view);
        return view;
    }
    // A finger that moves up for some frames of this length and lifts while it moves.
    void fling(float perFrame, int frames = 4, float frameLength = 1.0f / 60) {
        press(200, 50);
        for (int i = 1; i <= frames; ++i) {
            // The speed is perFrame / frameLength: 15 points in 1/60 second make 900 points per
            // second. The lift below comes at the place of the last move, so the speed has to come
            // from the moves before it.
            input().touchMoved(0, {200, 50 + perFrame * static_cast<float>(i)});
            director().step(frameLength);
        }
        input().touchEnded(0, {200, 50 + perFrame * static_cast<float>(frames)});
        director().step(frameLength);
    }
    // Counts how often a scroll begun by a finger has come to rest; scrolling by code doesn't
    // count.
    int settled = 0;
};

TEST_F(ScrollTest, FollowsTheFingerBeyondASmallSlop) {
    ScrollView* list = view();
    press(200, 100);
    // Ten points stay within the slop and 13 leave it. From there the content follows one to one:
    // 153 - 113 = 40, and -700 + 40 = -660. The 60 points sideways do nothing in a vertical list.
    drag(200, 110);
    EXPECT_EQ(list->contentOffset().y, -700);
    drag(200, 113);  // leaves the slop, without a jump
    EXPECT_EQ(list->contentOffset().y, -700);
    drag(260, 153);
    EXPECT_EQ(list->contentOffset(), (Point{0, -660}));
    // Half a second of rest uses up the speed of the drag, so lifting starts no fling.
    run(0.5f);
    release(260, 153);  // rested before it lifted
    run(1);
    EXPECT_EQ(list->contentOffset().y, -660);
    EXPECT_EQ(settled, 1);
}

TEST_F(ScrollTest, AFlingSlowsDownAndStopsOnATouch) {
    ScrollView* list = view();
    fling(15);
    int clicks = 0;
    Node* button = sized({400, 1000});
    button->listenToTouches({[&](Touch&) {
                                 ++clicks;
                                 return true;
                             },
                             {},
                             {},
                             {}});
    // The button covers the whole content, so a touch that gets through the list is bound to click
    // it. It is added after the fling, whose own touch must not count.
    list->container()->addChild(button);
    const float lifted = list->contentOffset().y;
    run(0.1f);
    const float caught = list->contentOffset().y;
    EXPECT_GT(caught, lifted + 20);
    EXPECT_EQ(settled, 0);
    press(200, 100);
    run(0.2f);
    EXPECT_EQ(list->contentOffset().y, caught);
    release(200, 100);
    EXPECT_EQ(clicks, 0);  // the touch only caught the list
    EXPECT_EQ(settled, 1);
    tap(200, 100);
    EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollTest, StepsOfAnyLengthLeadToTheSamePlace) {
    for (const float start : {-700.0f, -200.0f}) {  // free way, and a bounce at the end
        // The place after 30 single frames, or half a second. The pass with 1 must come first in
        // the list below, because the pass with 30 compares its first step, just as long, with
        // this value.
        float smooth = 0;
        for (const int framesAtOnce : {1, 3, 30}) {
            ScrollView* list = view();
            list->setContentOffset({0, start});
            fling(12);
            for (int i = 0; i < 240 / framesAtOnce; ++i) {
                director().step(static_cast<float>(framesAtOnce) / 60);
                if (framesAtOnce == 1 && i == 29) smooth = list->contentOffset().y;
                if (framesAtOnce == 30 && i == 0) {
                    EXPECT_NEAR(list->contentOffset().y, smooth, 0.5f);
                }
            }
            // From -200 the fling runs past the end at 0 and has to spring back to exactly that.
            if (start == -200) {
                EXPECT_EQ(list->contentOffset().y, 0);
            }
            list->removeFromParent();
        }
    }
    // Two starts times three step lengths, with one report for each fling.
    EXPECT_EQ(settled, 6);
}

TEST_F(ScrollTest, EdgesGiveWayAndSpringBack) {
    ScrollView* list = view();
    press(200, 200);
    drag(200, 180);
    // The finger pulls 100 points past the top edge after leaving the slop. The content gives way
    // by more than 30 points but by less than the 100 that would lead to -800.
    drag(200, 80);
    const float stretched = list->contentOffset().y;
    EXPECT_LT(stretched, -730);
    EXPECT_GT(stretched, -800);
    release(200, 80);
    run(1);
    EXPECT_EQ(list->contentOffset().y, -700);

    list->setBounces(false);
    press(200, 200);
    drag(200, 180);
    drag(200, 80);
    EXPECT_EQ(list->contentOffset().y, -700);
    // The 100 points pulled against the edge aren't stored up: ten points back move the content by
    // ten, with no new slop to leave.
    drag(200, 90);  // turns at once
    EXPECT_EQ(list->contentOffset().y, -690);
    release(200, 90);
}

TEST_F(ScrollTest, OffsetsSetByCode) {
    ScrollView* list = view();
    int scrolled = 0;
    list->onScroll = [&] { ++scrolled; };
    list->setContentOffset({0, -300});
    list->setContentOffset({0, -5000});
    EXPECT_EQ(list->contentOffset().y, -700);
    list->setContentOffset({0, -100}, 0.2f);
    run(0.1f);
    EXPECT_GT(list->contentOffset().y, -700);
    run(0.2f);
    EXPECT_EQ(list->contentOffset().y, -100);
    // Two offsets were set directly, and the animation adds about 0.2 x 60 = 12 frames, so ten is
    // a loose lower bound.
    EXPECT_GE(scrolled, 10);
    EXPECT_EQ(settled, 0);  // nobody's finger did this
    // The lowest offset rises to 300 - 320 = -20, and the content is moved there from -100.
    list->setInnerSize({400, 320});
    EXPECT_EQ(list->contentOffset().y, -20);
}

TEST_F(ScrollTest, ContentThatFitsStaysWhereItWasPut) {
    ScrollView* list = view({400, 200});
    // Content lower than the view starts at its top: 300 - 200 = 100. An offset of 0 is kept too,
    // and a fling doesn't move it.
    EXPECT_EQ(list->contentOffset().y, 100);
    list->setContentOffset({0, 0});
    fling(30);
    run(1);
    EXPECT_EQ(list->contentOffset().y, 0);
}

TEST_F(ScrollTest, AButtonHandsItsTouchOver) {
    ScrollView* list = view();
    const Ref<Touch> touch(Touch::create(3, {200, 100}));
    // The touch has moved 15 points before the list gets it. The list counts from the handover,
    // not from the start of the touch, and asks for no further slop: 135 - 115 = 20.
    touch->moveTo({200, 115});
    list->onTouchBegan(*touch);
    EXPECT_EQ(list->contentOffset().y, -700);
    touch->moveTo({200, 135});
    list->onTouchMoved(*touch);
    EXPECT_EQ(list->contentOffset().y, -680);
    list->onTouchEnded(*touch);
    run(2);
    EXPECT_EQ(settled, 1);
}

class TableTest : public EngineTest {
protected:
    // 400 x 300; every fifth row is 100 high, the others 50.
    TableView* table(TableView::Order order = TableView::Order::topDown) {
        TableView* table = TableView::create({400, 300}, ScrollView::Direction::vertical, order);
        // The source gives the number of rows, the size of a row and its cell. Each request counts
        // in asked, and made grows when dequeue has no used cell to offer, so asked - made is the
        // number of reuses.
        table->setSource({[this] { return rows; },
                          [](int row) {
                              return Size{400, row % 5 ? 50.0f : 100.0f};
                          },
                          [this](TableView& view, int) {
                              ++asked;
                              TableCell* cell = view.dequeue();
                              if (!cell) ++made, cell = TableCell::create();
                              return cell;
                          }});
        scene->addChild(table);
        table->reload();
        return table;
    }
    int rows = 10000, made = 0, asked = 0;
};

TEST_F(TableTest, BuildsOnlyWhatIsInSight) {
    TableView* list = table();
    // 2000 rows of 100 and 8000 of 50 make 600000. Row 0 is at the top of the content, and its
    // position is its lower edge.
    EXPECT_EQ(list->innerSize().height, 600000);
    EXPECT_EQ(list->contentOffset().y, 300 - 600000);
    EXPECT_EQ(asked, 5);  // 100 + 4 x 50
    EXPECT_EQ(list->cellAt(0)->position().y, 600000 - 100);
    EXPECT_EQ(list->cellAt(5), nullptr);

    // Five rows take 300 points, so row 5000 begins 300000 below the top. A window that starts at
    // 299990 still shows the end of row 4999.
    list->setContentOffset({0, 300 - 600000 + 299990});  // ten points before row 5000, a high one
    EXPECT_EQ(list->cellAt(0), nullptr);
    ASSERT_NE(list->cellAt(5000), nullptr);
    EXPECT_EQ(list->cellAt(5000)->contentSize().height, 100);
    // This passes 4200 points, or some 70 rows. A window of 300 touches six rows at most, so reuse
    // has to keep the number of cells near that.
    for (int i = 0; i < 600; ++i) list->setContentOffset(list->contentOffset() + Point{0, 7});
    EXPECT_LE(made, 8);
    EXPECT_LE(list->container()->children().size(), 7u);
}

TEST_F(TableTest, AListThatGrowsUpwards) {
    rows = 3;
    TableView* list = table(TableView::Order::bottomUp);
    // Row 0 is at the bottom and 100 high, so row 1 begins at 100. A reload goes to offset 0,
    // where the first row is in sight.
    EXPECT_EQ(list->cellAt(0)->position().y, 0);
    EXPECT_EQ(list->cellAt(1)->position().y, 100);
    rows = 50;
    list->reload();
    EXPECT_EQ(list->contentOffset().y, 0);
    EXPECT_NE(list->cellAt(0), nullptr);
}

TEST_F(TableTest, ReloadingKeepsOrLeavesThePlace) {
    rows = 100;
    TableView* list = table();
    // 100 rows make 6000 points: the top is at 300 - 6000 = -5700, and lower is at -4700.
    const Point top = list->contentOffset();
    const Point lower = top + Point{0, 1000};
    list->setContentOffset(lower);
    list->reloadKeepingOffset();
    EXPECT_EQ(list->contentOffset(), lower);
    list->reload();
    EXPECT_EQ(list->contentOffset(), top);
    list->setContentOffset(lower);
    rows = 2;
    list->reload();
    list->setContentOffset(lower);  // as screens do that kept it from before
    // Two rows are 150 high and fit, so the old offset was limited to 300 - 150 = 150. Row 0 lies
    // 50 up in the content: 150 + 50 = 200.
    EXPECT_EQ(list->cellAt(0)->convertToWorldSpace({}).y, 200);
    rows = 0;
    list->reloadKeepingOffset();
    EXPECT_TRUE(list->container()->children().empty());
}

TEST_F(TableTest, TapsFindTheirRow) {
    TableView* list = table();
    int touched = -1;
    list->onCellTouched = [&](TableCell* cell) { touched = cell->index(); };
    // Row 0 covers 200 to 300 and row 1 covers 150 to 200, so 170 is in row 1.
    tap(200, 170);
    EXPECT_EQ(touched, 1);
    touched = -1;
    press(200, 170);
    // Twenty points leave the slop, which turns the touch into a scroll that chooses no row.
    drag(200, 150);
    release(200, 150);
    EXPECT_EQ(touched, -1);
    // Lets the list come to rest, since a press on a moving list would catch it and choose
    // nothing.
    run(1);
    list->onCellTouched = [&](TableCell*) {
        // The list goes away inside its own callback, so it can't rely on its members after the
        // call.
        list->removeFromParent();
        releaseFrameObjects();
    };
    tap(200, 170);
    EXPECT_EQ(scene->children().size(), 0u);
}

TEST_F(TableTest, ARowStaysWhileItsButtonIsHeld) {
    TableView* list = table();
    bool lifted = false;
    Node* button = sized({400, 100});
    // The button claims the touch and passes its events on, so the list is scrolled through a
    // child of one of its own rows.
    button->listenToTouches({[&](Touch& touch) { return list->onTouchBegan(touch); },
                             [&](Touch& touch) { list->onTouchMoved(touch); },
                             [&](Touch& touch) {
                                 lifted = true;
                                 list->onTouchEnded(touch);
                             },
                             [&](Touch& touch) { list->onTouchCancelled(touch); }});
    list->cellAt(0)->addChild(button);
    press(200, 210);
    drag(200, 230);
    // The content follows from 230 on, by 370 points, which puts row 0 out of sight. Its button
    // still holds the touch: if the cell were taken away now, the next move and the lift would not
    // arrive.
    drag(200, 600);
    EXPECT_EQ(list->contentOffset().y, 300 - 600000 + 370);
    drag(200, 610);
    EXPECT_EQ(list->contentOffset().y, 300 - 600000 + 380);
    release(200, 610);
    EXPECT_TRUE(lifted);
    run(0.1f);
    EXPECT_EQ(list->cellAt(0), nullptr);
}

TEST_F(TableTest, ARowMayReloadTheTableThatBuildsIt) {
    TableView* list = TableView::create({400, 300});
    int built = 0;
    list->setSource({[] { return 20; },
                     [](int) {
                         return Size{400, 60};
                     },
                     [&](TableView& view, int row) {
                         // The third request starts the build again from within. If the outer
                         // build went on adding its own cells, there would be more than the 300 /
                         // 60 = 5 that fit.
                         if (++built == 3) view.reload();
                         EXPECT_LT(row, 20);
                         return TableCell::create();
                     }});
    scene->addChild(list);
    list->reload();
    EXPECT_EQ(list->container()->children().size(), 5u);
    for (int row = 0; row < 5; ++row) EXPECT_NE(list->cellAt(row), nullptr);
}

}  // namespace
