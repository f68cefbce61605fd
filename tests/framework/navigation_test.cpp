// How screens come and go: what they hear, what they see of each other, and what lies over them.
#include <algorithm>

#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "engine/base/Notifications.h"
#include "tests/support/GameTest.h"

using namespace engine;

namespace {

// Words pile up here until news() takes them, so a check must first clear what its preparations
// have said.
std::string heard;

void hear(const std::string& what) { heard += (heard.empty() ? "" : " ") + what; }

// A screen that tells all that it hears. Views are called by capital letters, popups by small ones, scenes by digits.
template <class Base>
struct Loud : Base {
    char name = 0;

    // The character code of the name doubles as the layer index and replaces the none that init()
    // has passed on, so a test finds screen A with static_cast<KovLayerIndex>('A').
    template <class... Arguments>
    static Loud* create(char name, Arguments... arguments) {
        Loud* const screen = make<Loud>(arguments...);
        screen->name = name;
        screen->setnIndex(static_cast<KovLayerIndex>(name));
        return screen;
    }
    template <class... Arguments>
    bool init(Arguments... arguments) {
        Base::init(KovLayerIndex::none, arguments...);
        this->pUILayer = KovRootUILayer::drawPanel();
        return true;
    }

    void willShow() override { say("+"), Base::willShow(); }
    void willHide() override { say("-"), Base::willHide(); }
    void willLoad() override { say("^"), Base::willLoad(); }
    void willUnload() override { say("_"), Base::willUnload(); }
    // Both directions hand over the giver's letter, so the receiver's word names its source: "B<q"
    // means that B got its parameters from q.
    void getParamForNext(KovLayerIndex, Screen::ParamMap& params) override { params["from"] = name; }
    void getParamForPrev(KovLayerIndex, Screen::ParamMap& params) override { params["from"] = name; }
    void setParamFromPrev(KovLayerIndex, const Screen::ParamMap& params) override { say("<" + params.at("from")); }
    // A screen below may get nothing back; the word then ends after the sign, as in "A>".
    void setParamFromNext(KovLayerIndex, const Screen::ParamMap& params) override {
        say(">" + lookUp(params, "from", ""));
    }

private:
    void say(const std::string& what) { hear(name + what); }
};
using TestScene = Loud<KovBaseScene>;
using TestView = Loud<KovBaseView>;
using TestPopup = Loud<KovBasePopupLayer>;

TestPopup* popup(char name, bool transparent = false) { return TestPopup::create(name, transparent); }

class NavigationTest : public GameTest {
protected:
    // What the screens have heard since the last call.
    std::string news() { return std::exchange(heard, {}); }

    // Scene 1 lies below whatever a test opens. Its own arrival is dropped, so that the log begins
    // with the test's steps.
    void SetUp() override {
        GameTest::SetUp();
        scenes().pushScene(TestScene::create('1'));
        news();
    }
};

TEST_F(NavigationTest, ScreensHearWhatHappensInItsOrder) {
    // The steps build on one another, so their order matters. Hiding runs from the bottom up: with
    // p and q above A, opening B gives "A- p- q-"; then B hears from q, the topmost screen, and
    // shows.
    const struct {
        std::function<void(KovSceneManager&)> act;
        const char* expected;
    } cases[] = {
        {[](auto& m) { m.pushView(TestView::create('A')); }, "A+"},
        {[](auto& m) { m.pushPopupLayer(popup('p')); }, "p<A"},
        {[](auto& m) { m.pushPopupLayer(popup('q')); }, "q<p"},
        {[](auto& m) { m.pushView(TestView::create('B')); }, "A- p- q- B<q B+"},
        {[](auto& m) { m.pushScene(TestScene::create('2')); }, "1- A_ p_ q_ B_ B- 2+"},
        {[](auto& m) { m.popScene(); }, "2- 1+ A^ p^ q^ B^ B+"},
        {[](auto& m) { m.popView(); }, "B- q>B A+ p+ q+"},
        {[](auto& m) { m.popPopupLayer(); }, "p>q"},
        {[](auto& m) { m.pushView(TestView::create('B')); }, "A- p- B<p B+"},
        {[](auto& m) { m.switchView(TestView::create('C')); }, "B- C+"},
        {[](auto& m) { m.pushView(TestView::create('D')); }, "C- D<C D+"},
        {[](auto& m) { m.popToView(static_cast<KovLayerIndex>('A')); }, "D- p>D A+ p+"},
        {[](auto& m) { m.popToView(static_cast<KovLayerIndex>('A')); }, "p>A A+ p+"},
        {[](auto& m) { m.popToRootView(); }, "A>p"},
        {[](auto& m) { m.switchScene(TestScene::create('3')); }, "1- 3+"},
    };
    // In "1- A_ p_ q_ B_ B- 2+" only B is hidden after the unloading, since A, p and q were hidden
    // when B opened. Going back from D to A passes over C, which hears nothing. Switching hands
    // over no parameters.
    for (const auto& c : cases) {
        c.act(scenes());
        EXPECT_EQ(news(), c.expected);
    }
}

// Masks show from the topmost opaque popup upwards: in "aBc" c hides the two below it, in "abC" b
// hides a, while the transparent C leaves b's mask alone.
TEST_F(NavigationTest, OnePopupDimsTheScreen) {
    // Small letters are opaque, capitals transparent; the masks that can be seen are listed from the bottom.
    const struct {
        const char *popups, *seen;
    } cases[] = {{"a", "a"}, {"ab", "b"}, {"aB", "aB"}, {"aBC", "aBC"}, {"aBc", "c"}, {"abC", "bC"}};
    scenes().pushView(TestView::create('A'));
    for (const auto& c : cases) {
        std::vector<Ref<TestPopup>> open;
        for (const char* name = c.popups; *name; ++name) {
            open.push_back(popup(*name, std::isupper(*name)));
            scenes().pushPopupLayer(open.back());
        }
        const auto seen = [&] {
            std::string names;
            for (const auto& p : open) {
                if (p->isOnStage() && p->getpMaskLayer()->isVisible()) names += p->name;
            }
            return names;
        };
        EXPECT_EQ(seen(), c.seen) << c.popups;
        // Whatever covers the view gives back what it hid.
        scenes().pushView(TestView::create('B'));
        EXPECT_EQ(seen(), "") << c.popups;
        scenes().popView();
        EXPECT_EQ(seen(), c.seen) << c.popups;
        scenes().popToRootView();
    }
}

TEST_F(NavigationTest, PopupsReturnAboveTheViewThatSlidesAway) {
    TestView* const view = TestView::create('A');
    scenes().pushView(view);
    TestPopup* const box = popup('p');
    scenes().pushPopupLayer(box);
    scenes().pushView(TestView::create('B'), true);
    run(1);
    const Ref<Node> leaving = scenes().getCurrentView()->getpUILayer();
    scenes().popView(true);

    const auto& order = scenes().getpDeviceLayer()->children();
    // A node that isn't there gets the number of children, which is above any real place. As each
    // comparison is strict, the three together also prove that both view panels and the box are
    // present.
    const auto place = [&](Node* node) { return std::find(order.begin(), order.end(), node) - order.begin(); };
    EXPECT_LT(place(leaving), place(box));
    EXPECT_LT(place(view->getpUILayer()), place(box));
    EXPECT_LT(place(box), place(box->getpUILayer()));
    run(1);
    EXPECT_EQ(view->getpUILayer()->position(), Point{});
    EXPECT_FALSE(leaving->isOnStage());
}

TEST_F(NavigationTest, TheNextStepFinishesARunningTransition) {
    int arrived = 0;
    notifications().observe(scene, "MSG_Panel_PopupLayerActionEnd", [&](Object*) { ++arrived; });
    TestView* const view = TestView::create('A');
    scenes().pushView(view);

    // Back at once: the view that was to be hidden after the slide is the current one again.
    scenes().pushView(TestView::create('B'), true);
    scenes().popView();
    // Were the hiding meant for the end of the first slide still pending, it would strike within
    // this second and hide A.
    run(1);
    EXPECT_TRUE(view->isShown() && view->getpUILayer()->isShown() && view->getpMaskLayer()->isShown());
    EXPECT_EQ(view->getpUILayer()->position(), Point{});

    // Each kind of movement leads its panel home, also when the next one cuts it short.
    using Kind = KovAnimationType;
    for (const Kind kind : {Kind::slideRight, Kind::slideLeft, Kind::slideDown, Kind::slideUp, Kind::grow}) {
        const Ref<TestPopup> first = popup('p'), second = popup('q');
        scenes().pushPopupLayer(first, kind);
        frame();
        EXPECT_TRUE(scenes().IsBlockState());
        EXPECT_NE(first->getpUILayer()->position(), Point{});
        // Opening the second popup puts the first, still moving, at its end at once, without
        // another frame.
        scenes().pushPopupLayer(second, kind);
        EXPECT_EQ(first->getpUILayer()->position(), Point{});
        EXPECT_EQ(first->getpUILayer()->scaleX(), 1);
        run(1);
        EXPECT_FALSE(scenes().IsBlockState());
        EXPECT_EQ(second->getpUILayer()->position(), Point{});

        second->close(kind == Kind::grow ? Kind::shrink : kind);
        // Here closing is tried with grow itself as well. It also ends the closing of the second
        // popup, which is off the stage before a frame has run.
        first->close(kind);
        EXPECT_FALSE(second->isOnStage());
        run(1);
        EXPECT_FALSE(first->isOnStage() || scenes().IsBlockState());
        EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
    }
    // One arrival comes from the views at the top and two from each of the five kinds, 11 in all.
    // Closing adds none, and a movement cut short still counts.
    EXPECT_EQ(arrived, 1 + 2 * 5);
}

TEST_F(NavigationTest, APopupHearsOnlyOfItsOwnArrival) {
    scenes().pushView(TestView::create('A'));
    scenes().pushPopupLayer(popup('p'), KovAnimationType::grow);
    TestPopup* const second = popup('q');
    int arrived = 0;
    notifications().observe(second, "MSG_Panel_PopupLayerActionEnd", [&](Object*) { ++arrived; });
    // This push cuts the growth of the first popup short while second is already observing. The
    // count must stay at 0 all the same and rise only with second's own arrival.
    scenes().pushPopupLayer(second, KovAnimationType::grow);
    EXPECT_EQ(arrived, 0);
    run(1);
    EXPECT_EQ(arrived, 1);
}

TEST_F(NavigationTest, AnArrivalMayOpenTheNextPopup) {
    scenes().pushView(TestView::create('A'));
    for (const bool isCutShort : {false, true}) {
        notifications().observe(scene, "MSG_Panel_PopupLayerActionEnd", [this](Object*) {
            // Has to come first: still observing, the scene would hear of q's arrival too and open
            // another q.
            notifications().removeAll(scene);
            scenes().pushPopupLayer(popup('q'), KovAnimationType::grow);
        });
        scenes().pushPopupLayer(popup('p'), KovAnimationType::grow);
        if (isCutShort)
            scenes().finishTransition();
        else
            run(0.4f);
        EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), static_cast<KovLayerIndex>('q'));
        // Cutting short reaches through to q, which opened from within the call, so nothing is
        // blocked any more. After 0.4 seconds of running time p has arrived but q is still
        // growing, and the block stands.
        EXPECT_EQ(scenes().IsBlockState(), !isCutShort);
        scenes().popToRootView();
    }
}

TEST_F(NavigationTest, AViewHasLeftBeforeTheOneBelowShows) {
    struct Leaving : KovBaseView {
        void onExit() override { hear("gone"), KovBaseView::onExit(); }
    };
    scenes().pushView(TestView::create('A'));
    scenes().pushView(make<Leaving>(KovLayerIndex::pack));
    news();
    const auto parts = scenes().getpDeviceLayer()->children().size();
    scenes().popView();
    // The leaving view hands back no parameters, hence the bare "A>". It is off the stage before A
    // shows, and no frame is needed for that.
    EXPECT_EQ(news(), "A> gone A+");
    EXPECT_EQ(scenes().getpDeviceLayer()->children().size(), parts - 1);
}

TEST_F(NavigationTest, AViewThatIsNeverOpenedTakesItsMaskAlong) {
    const auto parts = scenes().getpDeviceLayer()->children();
    TestView::create('A');
    frame();
    EXPECT_EQ(scenes().getpDeviceLayer()->children(), parts);
    // No check follows: the touch only has to get through without meeting a mask whose view is
    // gone.
    tap(500, 300);
}

TEST_F(NavigationTest, FindsWhatIsOpenInTheCurrentSceneOnly) {
    const auto index = [](char name) { return static_cast<KovLayerIndex>(name); };
    scenes().pushPopupLayer(popup('s'), KovAnimationType::grow);
    EXPECT_FALSE(scenes().IsBlockState());  // the first of a scene without a view is there at once
    TestView *const lower = TestView::create('A'), *const upper = TestView::create('B');
    scenes().pushView(lower);
    scenes().pushPopupLayer(popup('p'));
    scenes().pushView(upper);
    // The index before lower is the scene's, although popup s was already open; the one before
    // upper is that of the popup above A. getPrevView() passes over popups.
    EXPECT_EQ(lower->getnPrevIndex(), index('1'));
    EXPECT_EQ(upper->getnPrevIndex(), index('p'));
    EXPECT_EQ(scenes().getPrevView(upper), lower);
    EXPECT_EQ(scenes().getPrevView(lower), nullptr);
    EXPECT_EQ(scenes().getViewById(index('A')), lower);
    // Popup p is still open, but it belongs to A; the current popup is looked for above B, while
    // isLayerExist() also finds what is covered.
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
    for (const char name : {'s', 'A', 'p', 'B'}) EXPECT_TRUE(scenes().isLayerExist(index(name))) << name;

    scenes().pushScene(TestScene::create('2'));
    for (const char name : {'s', 'A', 'p', 'B'}) EXPECT_FALSE(scenes().isLayerExist(index(name))) << name;
    EXPECT_EQ(scenes().getCurrentViewIndex(), KovLayerIndex::none);
}

TEST_F(NavigationTest, TheLowestModalLayerOfAnIndexGoesFirst) {
    std::vector<Ref<KovBaseModalLayer>> layers;
    for (const auto index : {KovLayerIndex::clickBlocker, KovLayerIndex::clickBlocker, KovLayerIndex::forceGuide}) {
        layers.push_back(KovBaseModalLayer::create(index, true));
        scenes().pushModalLayer(layers.back());
    }
    // Of the two layers with this index the lower one goes. The request for task finds none and
    // changes nothing, and popping takes forceGuide from the top, so the second clickBlocker is
    // the one that stays.
    scenes().removeModalLayer(KovLayerIndex::clickBlocker);
    scenes().removeModalLayer(KovLayerIndex::task);
    scenes().popModalLayer();
    EXPECT_TRUE(!layers[0]->isOnStage() && layers[1]->isOnStage() && !layers[2]->isOnStage());
}

TEST_F(NavigationTest, APopupClosesItselfUnderOthers) {
    scenes().pushView(TestView::create('A'));
    const Ref<TestPopup> lower = popup('p'), upper = popup('q');
    scenes().pushPopupLayer(lower);
    scenes().pushPopupLayer(upper);
    news();
    // Although asked to shrink, a popup under another one goes at once, without a frame, and no
    // screen hears of it.
    lower->close(KovAnimationType::shrink);
    EXPECT_FALSE(lower->isOnStage());
    EXPECT_EQ(scenes().getCurrentPopupLayer(), upper);
    lower->close();
    EXPECT_EQ(scenes().getCurrentPopupLayer(), upper);
    EXPECT_EQ(news(), "");
}

TEST_F(NavigationTest, TapsOutsideClose) {
    struct Box : KovBasePopupLayer {
        void shouldClose() override { hear("outside"); }
        void didTouched() override { hear("anywhere"); }
        bool init() {
            KovBasePopupLayer::init(KovLayerIndex::none);
            pUILayer = KovRootUILayer::drawPanel();
            return true;
        }
    };
    Box* const box = make<Box>();
    tap(500, 300);
    EXPECT_EQ(news(), "anywhere");
    // The rectangle spans 400 to 600 across and 200 to 400 in height, so (500, 300) is its middle.
    // From now on the place of the press decides: begun inside, nothing happens even when the
    // finger is lifted outside; begun outside, the box is asked to close.
    box->addUIRect({400, 200, 200, 200});
    tap(500, 300);
    press(500, 300);
    release(10, 10);
    EXPECT_EQ(news(), "");
    press(10, 10);
    release(500, 300);
    EXPECT_EQ(news(), "outside");
    scenes().ShowBlockLayer(true);
    tap(10, 10);
    EXPECT_EQ(news(), "");
}

TEST_F(NavigationTest, AFingerThatIsDownClicksNothingBehindWhatOpens) {
    int clicks = 0;
    // The first opening does nothing and proves that the listener counts a click. The count then
    // has to stay at 1, as the others open something between press and release.
    const std::function<void()> openings[] = {
        [] {},
        [] { scenes().pushPopupLayer(popup('p')); },
        [] { scenes().pushView(TestView::create('A')); },
        [this] { scenes().StartLoading(scene, {}, {}, true, true); },
    };
    for (const auto& open : openings) {
        scenes().switchScene(TestScene::create('1'));  // or what the last one has opened would take the touch
        scenes().getCurrentScene()->listenToTouches({[](Touch&) { return true; }, {}, [&](Touch&) { ++clicks; }, {}});
        press(500, 300);
        open();
        release(500, 300);
        EXPECT_EQ(clicks, 1);
    }
}

TEST_F(NavigationTest, NothingClicksOnAViewThatSlidesAway) {
    int clicks = 0;
    scenes().pushView(TestView::create('A'));
    TestView* const leaving = TestView::create('B');
    scenes().pushView(leaving);
    leaving->getpUILayer()->listenToTouches({[](Touch&) { return true; }, {}, [&](Touch&) { ++clicks; }, {}});
    press(500, 300), release(500, 300);
    EXPECT_EQ(clicks, 1);
    // This finger goes down before the slide and comes up during it. No frame runs, so the panel
    // is still on the stage for the tap that follows, and neither may count.
    press(500, 300);
    scenes().popView(true);
    release(500, 300);
    press(500, 300), release(500, 300);
    EXPECT_EQ(clicks, 1);
}

TEST_F(NavigationTest, PanelsStandInTheMiddleOfEveryScreen) {
    // The scale is the larger of 1136 / width and 640 / height, so the whole panel fits. For 2048
    // x 1536 that is 1136 / 2048 = 0.5547; the panel is 640 / 0.5547 = 1153.8 high, which leaves
    // (1536 - 1153.8) / 2 = 191.1 below it. For 2560 x 1440 the height decides and 2 remain on
    // either side.
    const struct {
        Size screen;
        Point panel;
        float scale;
    } cases[] = {{{2048, 1536}, {0, 191.0986f}, 0.5546875f}, {{2560, 1440}, {2, 0}, 0.4444444f}};
    for (const auto& c : cases) {
        start(c.screen);
        scenes().pushScene(TestScene::create('1'));
        scenes().pushView(TestView::create('A'));
        for (const Node* area : {scenes().getCurrentView()->getpUILayer(), scenes().getpRootLayer().get()}) {
            EXPECT_NEAR(area->position().x, c.panel.x, 0.01f);
            EXPECT_NEAR(area->position().y, c.panel.y, 0.01f);
            EXPECT_NEAR(area->contentSize().width * c.scale, 1136, 0.01f);
            EXPECT_NEAR(area->contentSize().height * c.scale, 640, 0.01f);
        }
        EXPECT_EQ(scenes().getCurrentView()->getpMaskLayer()->contentSize(), c.screen);
    }
}

}  // namespace
