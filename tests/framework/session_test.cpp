// Into a login and back: the loading doors, what ends with a session, and messages that must be answered.
#include "Classes/Network/KovNetwork.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/KovRootUILayer.h"
#include "engine/app/PendingWork.h"
#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"
#include "login.pb.h"
#include "msgcode.pb.h"
#include "tests/network/NetworkTest.h"
#include "tests/support/GameTest.h"
#include "tests/support/PlayScript.h"

using namespace engine;

namespace {

struct Scene : KovBaseScene {
    static Scene* create(KovLayerIndex index) { return make<Scene>(index); }
};

struct Popup : KovBasePopupLayer {
    static Popup* create() { return make<Popup>(); }
    bool init() {
        KovBasePopupLayer::init(KovLayerIndex::task);
        pUILayer = KovRootUILayer::drawPanel();
        return true;
    }
};

struct View : KovBaseView {
    static View* create() { return make<View>(); }
    bool init() { return KovBaseView::init(KovLayerIndex::mainView); }
};

// A singleton without any content, there to show when backToLoginScene() lets go of the old
// instance.
class Diary : public Singleton<Diary> {};

class SessionTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        features().loginScene = [] { return Scene::create(KovLayerIndex::login); };
        scenes().pushScene(Scene::create(KovLayerIndex::mainScene));
    }

    // What lies on the screen beside what always does, from the bottom.
    std::vector<Node*> visible() {
        std::vector<Node*> nodes;
        for (const Ref<Node>& node : scenes().getpDeviceLayer()->children()) {
            if (node->isVisible()) nodes.push_back(node);
        }
        return nodes;
    }

    // All that can lie over a message.
    void coverEverything() {
        scenes().StartLoading(
            scene, [this] { ++loads; }, {"Image/MainScene/Main_CommonBg.png"}, false, true);
        scenes().pushModalLayer(KovBaseModalLayer::create(KovLayerIndex::forceGuide, true));
        scenes().pushModalLayer(KovBaseModalLayer::create(KovLayerIndex::clickBlocker, true));
        scenes().SetWaitNetLayer(true);
        scenes().ShowBlockLayer(true);
    }

    int loads = 0;
};

TEST_F(SessionTest, LoadsFollowEachOtherBehindShutDoors) {
    std::string done;
    int taps = 0;
    scenes().getCurrentScene()->listenToTouches({[&](Touch&) { return ++taps, true; }, {}, {}, {}, true});
    const auto note = [&](const char* what) { return [&done, what] { done += what; }; };

    // The missing file costs a warning, but the load still reaches its end. With the fourth
    // argument false the doors then stay shut, ready for the loads that follow.
    scenes().StartLoading(scene, note("files "), {"Image/Login/Login_BG.png", "Image/none.png"}, false, true);
    expectWarning("Image/none.png");
    playScript("wait 0.25\nshot closing.png\ntap 568 320\nwait 1\nshot shut.png");
    EXPECT_EQ(done, "files ");

    // An empty one, too, ends.
    scenes().StartLoadingEx(scene, note("nothing "), {}, false, true);
    // Started before a frame has run, this load takes the place of the empty one, whose "nothing "
    // must not turn up. The doors are shut already, so 0.1 seconds are enough.
    scenes().StartLoadingEx(scene, note("steps "), {note("1 "), note("2 ")}, false, true);
    run(0.1f);
    EXPECT_EQ(done, "files 1 2 steps ");
    scenes().StartLoadingEx(scene, note("nothing "), {}, false, true);
    run(0.1f);
    EXPECT_EQ(done, "files 1 2 steps nothing ");

    scenes().EndLoading();
    playScript("wait 0.45\nshot opening.png\ntap 568 320");
    // Asking again while the doors open does no harm, and taps are held back until the doors are
    // gone.
    scenes().EndLoading();
    EXPECT_EQ(taps, 0);
    run(1);
    EXPECT_TRUE(visible().empty());
    tap(568, 320);
    EXPECT_EQ(taps, 1);
}

TEST_F(SessionTest, TheDoorsFillEveryScreen) {
    for (const Size screen : {Size{2048, 1536}, Size{2560, 1440}, Size{2560, 1080}, Size{1280, 1024}}) {
        start(screen);
        scenes().StartLoading(
            scene, [] {}, {"Image/Login/Login_BG.png"}, false, true);
        const std::string name = formatText("%gx%g", {screen.width, screen.height});
        playScript("wait 0.15\nshot closing" + name + ".png\nwait 1\nshot shut" + name + ".png");
        // The two halves of the door are the first and the third child. Each has to cover half the
        // width and the full height, which is 640 x 1024 on a screen of 1280 x 1024; the 0.01
        // allows for rounding.
        for (const Node* part : {visible()[0]->children()[0].get(), visible()[0]->children()[2].get()}) {
            const Size door = part->contentSize() * part->scaleX();
            EXPECT_GT(door.width + 0.01f, screen.width / 2) << name;
            EXPECT_GT(door.height + 0.01f, screen.height) << name;
        }
    }
}

TEST_F(SessionTest, APopupThatHasClosedDoesNotEndTheBlockOfALoad) {
    int taps = 0;
    scenes().getCurrentScene()->listenToTouches({[&](Touch&) { return ++taps, true; }, {}, {}, {}, true});
    scenes().pushPopupLayer(Popup::create());
    scenes().popPopupLayer(KovAnimationType::shrink);
    // The popup is still shrinking when this load starts. The end of its movement lifts the
    // popup's block, and the one that the load has set must outlast that.
    scenes().StartLoadingEx(scene, {}, {}, false, true);
    run(1);
    tap(568, 320);
    EXPECT_EQ(taps, 0);
    EXPECT_TRUE(scenes().IsBlockState());
    scenes().EndLoading();
    run(1);
    EXPECT_FALSE(scenes().IsBlockState());
}

TEST_F(SessionTest, TheDoorsOpenOnceAndOnlyAfterTheirLoad) {
    int opened = 0;
    notifications().observe(scene, "MSG_NewerGuide_PlaySound", [&](Object*) { ++opened; });
    // The load is told to open the doors by itself and its callback asks for the same, yet they
    // may open only once.
    const auto loaded = [this] {
        ++loads;
        scenes().EndLoading();
    };
    scenes().StartLoadingEx(scene, loaded, {[] {}}, true, true);
    run(2);
    EXPECT_EQ(std::pair(loads, opened), std::pair(1, 1));

    scenes().StartLoadingEx(
        scene, [this] { ++loads; }, {[] {}}, false, true);
    scenes().EndLoading();  // too early
    // The early request isn't lost: the load still runs its step and its callback, and the doors
    // open without a further call.
    run(2);
    EXPECT_EQ(std::pair(loads, opened), std::pair(2, 2));
}

TEST_F(SessionTest, ALoadWhoseCallerHasGoneOpensTheDoors) {
    Ref<Node> caller = Node::create();
    // Drops the hold that the frame has on a new object, so that clearing caller below really
    // destroys it.
    releaseFrameObjects();
    // These doors would wait for EndLoading(), but with the caller gone the callback never runs.
    // The load has to open them itself, or they would stay shut for good.
    scenes().StartLoading(
        caller, [this] { ++loads; }, {"Image/Login/Login_BG.png"}, false, false);
    caller = nullptr;
    playScript("wait 3");
    EXPECT_TRUE(visible().empty());
    EXPECT_EQ(loads, 0);
}

TEST_F(SessionTest, EachStepOfLoadingRunsOnceALogin) {
    int runs = 0;
    // The list has the steps in the wrong order. Cmad_Commander has to run first and gives 0 * 10
    // + 1 = 1, then KovMailManager gives 1 * 10 + 2 = 12; run as listed they would give 21.
    features().loadingSteps = {{"KovMailManager", [&] { runs = runs * 10 + 2; }},
                               {"Cmad_Commander", [&] { runs = runs * 10 + 1; }}};
    for (const auto& step : scenes().initPublicRes()) step();
    EXPECT_EQ(runs, 12);
    // Steps that have run aren't handed out again until the way back to the login resets them.
    EXPECT_TRUE(scenes().initPublicRes().empty());
    scenes().backToLoginScene();
    EXPECT_EQ(scenes().initPublicRes().size(), 2u);
}

TEST_F(SessionTest, ACancelledLoadGoesOnWhereItStopped) {
    std::string runs;
    // The first step cancels the load from within and still counts as done, so the second round
    // starts behind it. The entry without a function is passed over. Only the second load reaches
    // its callback, which makes loads 1.
    features().loadingSteps = {{"Cmad_Commander", [&] { runs += "1", scenes().uncover(); }},
                               {"KovShopManager", nullptr},
                               {"KovMailManager", [&] { runs += "2"; }}};
    for (const char* expected : {"1", "12"}) {
        scenes().StartLoadingEx(
            scene, [this] { ++loads; }, scenes().initPublicRes(), true, true);
        run(2);
        EXPECT_EQ(runs, expected);
        EXPECT_TRUE(visible().empty());
    }
    EXPECT_EQ(loads, 1);
}

TEST_F(SessionTest, AFeatureThatNobodyBroughtSaysSo) {
    features().profile = nullptr;
    // Calling an emptied feature is allowed: it answers with a text that says it isn't open yet.
    features().profile();
    playScript("until \"尚未开放，敬请期待\"");
}

TEST_F(SessionTest, FeaturesHearEverySecond) {
    int seconds = 0;
    features().everySecond.push_back([&] { ++seconds; });
    run(3.5f);
    EXPECT_EQ(seconds, 3);
}

TEST_F(SessionTest, EveryFeaturesStepHasItsPlace) {
    // A step whose name has no place in the order isn't handed out, which makes the first number
    // the smaller one.
    EXPECT_EQ(scenes().initPublicRes().size(), features().loadingSteps.size()) << "kLoadingOrder lacks one";
}

TEST_F(SessionTest, TheWayBackLeavesNothingBehind) {
    // Weak, or the test itself would keep the manager alive.
    const Weak<Diary> diary(Diary::sharedInstance());
    scenes().pushView(View::create());
    scenes().pushPopupLayer(Popup::create());
    scenes().pushScene(Scene::create(KovLayerIndex::battleScene));
    scenes().pushPopupLayer(Popup::create());
    scenes().pushPopupLayer(Popup::create(), KovAnimationType::grow);
    coverEverything();
    const int music = audio().play("Sound/tab.wav") + 1;  // the next sound's id
    KovSoundManager::sharedInstance()->PlayBGMusic(136000001);
    EXPECT_TRUE(audio().isPlaying(music));
    features().updateScreen = Node::create;
    scenes().ShowAutoUpdateLayer(true);

    // The second time starts from the login scene itself and must likewise leave a single scene in
    // the root layer.
    for (int time = 0; time < 2; ++time) {
        scenes().backToLoginScene();
        EXPECT_EQ(scenes().getCurrentSceneIndex(), KovLayerIndex::login);
        EXPECT_EQ(scenes().getpRootLayer()->children().size(), 1u);
    }
    run(2);
    EXPECT_FALSE(diary);
    EXPECT_FALSE(audio().isPlaying(music));
    EXPECT_TRUE(visible().empty());
    EXPECT_EQ(loads, 0);
}

TEST_F(SessionTest, AManagerOutlivesItsOwnCallButHearsNothingMore) {
    Diary* const diary = Diary::sharedInstance();
    const Weak<Diary> watched(diary);
    int heard = 0;
    KovCountDown::create()->start(9, 1, diary, [&](int) { ++heard; });
    notifications().observe(diary, "news", [&](Object*) { ++heard; });

    // The old manager lives on until the frame ends, so it may itself be the one that calls this.
    // sharedInstance() already makes a new one, and as both exist at once their addresses must
    // differ.
    scenes().backToLoginScene();
    EXPECT_TRUE(watched);
    EXPECT_NE(Diary::sharedInstance(), diary);
    // The message and the countdown's tick both come while the old manager is still alive: that
    // alone must not be enough for it to be called.
    notifications().post("news");
    wallClock().advance(1);
    scenes().getpDeviceLayer()->onUpdateFrame();
    EXPECT_EQ(heard, 0);
    frame();
    EXPECT_FALSE(watched);
}

TEST_F(SessionTest, AMessageCanAlwaysBeAnswered) {
    // The message comes before the doors have moved, while they are closing, and after they have
    // shut.
    for (const float already : {0.0f, 0.2f, 1.5f}) {
        scenes().switchScene(Scene::create(KovLayerIndex::mainScene));
        coverEverything();
        run(already);
        scenes().endWithMessage("Over and out.");
        playScript("until \"Over and out.\"\ntap \"OK\"\nwait 1");
        EXPECT_EQ(scenes().getCurrentSceneIndex(), KovLayerIndex::login);
        EXPECT_TRUE(visible().empty());
    }
}

TEST_F(SessionTest, TheLastMessageLeadsToTheLoginHoweverItLeaves) {
    const std::function<void()> ways[] = {
        [] { scenes().popPopupLayer(); },
        [] { scenes().popPopupLayer(KovAnimationType::shrink); },
        [] { scenes().popToRootView(); },
        [] { scenes().pushView(View::create()); },
        [] { scenes().switchScene(Scene::create(KovLayerIndex::battleScene)); },
    };
    for (const auto& leave : ways) {
        scenes().switchScene(Scene::create(KovLayerIndex::mainScene));
        scenes().endWithMessage("Over and out.");
        // A popup that opens over the message and closes again must not be taken for the message
        // leaving.
        scenes().pushPopupLayer(Popup::create());
        run(1);
        scenes().popPopupLayer();
        run(1);
        EXPECT_EQ(scenes().getCurrentSceneIndex(), KovLayerIndex::mainScene);
        leave();
        run(0.1f);
        EXPECT_EQ(scenes().getCurrentSceneIndex(), KovLayerIndex::login);
        // Watches this very scene: were the message to lead to the login twice, a second scene
        // would replace it.
        const Weak<KovBaseScene> login(scenes().getCurrentScene());
        run(1);
        EXPECT_TRUE(login && visible().empty());
    }
}

// --- the connection ---

class ConnectionTest : public SessionTest {
protected:
    void SetUp() override {
        SessionTest::SetUp();
        connect();
    }
    void TearDown() override {
        KovNetwork::destroy();
        SessionTest::TearDown();
    }

    bool connect() { return KovNetwork::sharedInstance()->connect("127.0.0.1", peer.port(), true); }

    void exchange() {
        for (int i = 0; i < 5; ++i) {
            // Each round finishes the pending work, lets the peer act and gives the game a frame.
            // A failed ASSERT leaves only this function, not the test that called it.
            ASSERT_TRUE(PendingWork::wait(5));
            peer.step();
            frame();
        }
    }

    std::vector<int32_t> received() {
        exchange();
        std::vector<int32_t> codes;
        for (const Frame& message : std::exchange(peer.received, {})) codes.push_back(message.code);
        return codes;
    }

    Peer peer;
};

TEST_F(ConnectionTest, TheThirtySecondTickGivesUpOnAnAnswer) {
    KovDeviceLayer& clock = *scenes().getpDeviceLayer();
    KovNetwork::sharedInstance()->sendMessage(RuvEntity::CMD_LG_CTG_KEEPALIVE(), RuvEntity::LG_CTG_KEEPALIVE);
    // Calling the clock directly makes seconds pass without waiting. 31 of them stay quiet and the
    // 32nd, below, brings the message; 40 more while it stands must not stack another on top.
    for (int second = 0; second < 31; ++second) clock.onUpdateFrame();
    EXPECT_TRUE(visible().empty());
    clock.onUpdateFrame();
    playScript("until \"The server doesn't answer (14)\"");
    for (int second = 0; second < 40; ++second) clock.onUpdateFrame();
    playScript("tap \"OK\"\nwait 1");
    EXPECT_EQ(scenes().getCurrentSceneIndex(), KovLayerIndex::login);
    EXPECT_TRUE(visible().empty());
}

TEST_F(ConnectionTest, OnlyPlayersShowASignOfLife) {
    using Index = KovLayerIndex;
    for (const Index index : {Index::login, Index::commanderScene, Index::mainScene, Index::battleScene}) {
        scenes().switchScene(Scene::create(index));
        scenes().getpDeviceLayer()->onHeartBeat();
        EXPECT_EQ(received().size(), index == Index::mainScene || index == Index::battleScene ? 1u : 0u);
    }
}

TEST_F(ConnectionTest, ALostGameServerIsEnteredAgain) {
    features().reconnect = [this](RuvEntity::CMD_LG_CTG_LOGIN& login) {
        login.set_token("ticket");
        login.set_deviceid("device");
        login.set_platid("platform");
        login.set_clientos("system");
        return connect();
    };
    exchange();
    peer.hangUp();
    exchange();
    exchange();
    ASSERT_EQ(peer.received.size(), 1u);
    RuvEntity::CMD_LG_CTG_LOGIN login;
    ASSERT_TRUE(login.ParseFromString(peer.received[0].body));
    // The function above sets neither the reconnect flag nor the message code, so the game has to
    // add both.
    EXPECT_TRUE(login.reconnect() && login.token() == "ticket" && login.msgcode() == RuvEntity::LG_CTG_LOGIN);
    // The peer hasn't answered the login, so the game is still waiting under the spinner.
    EXPECT_TRUE(scenes().getbIsReConnecting());
    EXPECT_EQ(visible().size(), 1u);
    playScript("wait 0.3\nshot spinner.png");

    // Who is still without a commander has nothing to come back to.
    scenes().switchScene(Scene::create(KovLayerIndex::commanderScene));
    // The reconnect function is still set; it is the scene that keeps the game from using it.
    peer.hangUp();
    exchange();
    playScript("until \"The connection was lost\"\ntap \"OK\"\nwait 1");
    EXPECT_EQ(scenes().getCurrentSceneIndex(), KovLayerIndex::login);
    EXPECT_FALSE(scenes().getbIsReConnecting());
}

}  // namespace
