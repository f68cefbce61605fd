// The tutorial: what the server opens and closes, what buttons show of it, and how pressing them leads on.
#include <thread>

#include "Classes/Network/KovNetwork.h"
#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/ui/guide/KovForceGuideLayer.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "Classes/ui/guide/KovGuideMenuItem.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/widgets/KovImageHelper.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "character.pb.h"
#include "engine/app/PendingWork.h"
#include "engine/audio/Audio.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"
#include "engine/files/Files.h"
#include "tests/network/NetworkTest.h"
#include "tests/support/GameTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

// Group 133002 forces and ends with 133002004, 133007 only hints.
constexpr const char* kSteps = R"({"data":[
    {"ID":"133002001","ShowType":"1","ShareSizeType":"2|0","GuideText":"Go!","IsForce":"1","PosArg":"0|0|0"},
    {"ID":"133002002","ShowType":"1","ShareSizeType":"2|0","GuideText":"0","IsForce":"1","PosArg":"0|0|0"},
    {"ID":"133002003","ShowType":"0","ShareSizeType":"2|1","GuideText":"Home again","IsForce":"1","PosArg":"0|0|0"},
    {"ID":"133002004","ShowType":"0","ShareSizeType":"1|0","GuideText":"Fight!","IsForce":"1","PosArg":"0|0|1"},
    {"ID":"133007001","ShowType":"1","ShareSizeType":"1|0","GuideText":"Look here","IsForce":"0","PosArg":"40|40|0"},
    {"ID":"133007002","ShowType":"0","ShareSizeType":"2|0","GuideText":"And here","IsForce":"0","PosArg":"0|0|0",
     "SoundId":"136200004","IsSoundDelay":"1"},
    {"ID":"133005001","ShowType":"1","ShareSizeType":"2|0","GuideText":"A free card","IsForce":"0","PosArg":"40|40|1"}
]})";
constexpr const char* kMenus = R"({"data":[
    {"MenuId":"1340001","GuideIdList":"133002001|133002002"},
    {"MenuId":"1340002","GuideIdList":"133002003"},
    {"MenuId":"1340003","GuideIdList":"133002004"},
    {"MenuId":"1340004","GuideIdList":"133007001|133007002"},
    {"MenuId":"1340005","GuideIdList":"133005001"},
    {"MenuId":"1340008","GuideIdList":"133007001"}
]})";

template <class Base, KovLayerIndex index>
struct Plain : Base {
    bool init() { return Base::init(index); }
};
using MainScene = Plain<KovBaseScene, KovLayerIndex::mainScene>;
using MainView = Plain<KovBaseView, KovLayerIndex::mainView>;
using Popup = Plain<KovBasePopupLayer, KovLayerIndex::task>;

class GuideTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        writeFile(folder() + "i18n/Data/JsonData/Guide_StepConfig.json", kSteps);
        writeFile(folder() + "i18n/Data/JsonData/Guide_MenuConfig.json", kMenus);
        files().addSearchPath(folder(), true);
        ASSERT_TRUE(KovNetwork::sharedInstance()->connect("127.0.0.1", server.port(), true));
        guide().init();
        scenes().pushScene(make<MainScene>());
        scenes().pushView(make<MainView>());
        panel = Layer::create(scene->contentSize());
        scenes().getpDeviceLayer()->addChild(panel);
        notifications().observe(panel, "MSG_NewerGuide_UpdateMenuSt", [this](Object* id) { note("open", id); });
        notifications().observe(panel, "MSG_NewerGuide_RemoveStep", [this](Object* id) { note("close", id); });
    }
    void TearDown() override {
        panel = nullptr;
        GameTest::TearDown();
    }

    static KovGuideManager& guide() { return *KovGuideManager::sharedInstance(); }
    static KovSceneManager& scenes() { return *KovSceneManager::sharedSceneManager(); }

    void note(const std::string& what, Object* id) { log += what + static_cast<Value*>(id)->text().substr(5) + " "; }
    std::string news() { return std::exchange(log, {}); }

    template <class Message>
    void receive(const Message& message) {
        // The system holds bytes back while the game's own thread is writing to the same socket.
        bool hasCome = false;
        const Ref<Node> listener(Node::create());
        observe(listener, message.msgcode(), [&] { hasCome = true; });
        server.send(message.msgcode(), message.SerializeAsString());
        frame();
        for (int tries = 0; !hasCome && tries < 200; ++tries) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            frame();
        }
    }
    void open(std::vector<int> steps, bool isUpdate = true) {
        CMD_CRT_STC_CURRENTGUIDES message;
        message.set_isupdate(isUpdate);
        for (const int step : steps) message.add_guideids(step);
        receive(message);
    }
    void close(int step) {
        CMD_CRT_STC_FINISHEDGUIDE message;
        message.set_guidedid(step);
        receive(message);
    }
    // What the server has heard of finished steps since the last call.
    std::vector<int> reported() {
        frame();
        EXPECT_TRUE(PendingWork::wait(5));
        server.step();
        std::vector<int> steps;
        for (const Frame& sent : std::exchange(server.received, {})) {
            CMD_CRT_CTS_FINISHGUIDE message;
            if (sent.code == CRT_CTS_FINISHGUIDE && message.ParseFromString(sent.body))
                steps.push_back(message.guideid());
        }
        return steps;
    }

    // 100 x 60, around its place.
    KovMovableSprite* button(Point at, int menuId) {
        KovMovableSprite* const made = KovMovableSprite::create();
        made->setImage(Layer::create({100, 60}), Layer::create({100, 60}));
        made->setClickEvent(panel, [this, menuId] { log += "click" + std::to_string(menuId % 10) + " "; });
        place(panel, made, {at});
        made->SetMenuId(menuId, panel);
        return made;
    }
    template <class T>
    static T* find(Node& node) {
        if (auto* const found = dynamic_cast<T*>(&node)) return found;
        for (const Ref<Node>& child : node.children()) {
            if (T* const found = find<T>(*child)) return found;
        }
        return nullptr;
    }
    template <class T>
    T* shown() {
        return find<T>(*scene);
    }

    std::string said() {
        auto* const hint = shown<KovNFGuideTextLayer>();
        return hint && find<Label>(*hint) ? find<Label>(*hint)->text() : "";
    }

    Peer server;
    Ref<Layer> panel;
    std::string log;
};

TEST_F(GuideTest, TheServerOpensAndClosesSteps) {
    open({133002001, 133007001}, false);
    EXPECT_EQ(news(), "");  // the login's list comes before all buttons
    EXPECT_TRUE(guide().CheckMenuCanActive(1340001));
    EXPECT_FALSE(guide().CheckMenuCanActive(1340002));
    open({133002001, 133007002});
    EXPECT_EQ(news(), "open7002 ");

    scenes().pushPopupLayer(make<Popup>());
    open({133002003, 133002004});  // the first waits for the main view
    EXPECT_EQ(news(), "open2004 ");
    guide().RealActiveDelayStep();
    EXPECT_EQ(news(), "open2003 ");
    guide().RealActiveDelayStep();
    EXPECT_EQ(news(), "");

    close(133007001);  // alone
    EXPECT_EQ(news(), "close7001 ");
    open({133002002});
    news();
    close(133002002);  // with its group
    EXPECT_EQ(news(), "close2001 close2004 close2003 close2002 ");
    close(133999001);
    EXPECT_EQ(news(), "");
}

// The line breaks: the player stays where he is, and what was lost on the way is made up for.
TEST_F(GuideTest, AfterAReconnectBothSidesAgree) {
    const Ref<KovMovableSprite> target(button({300, 300}, 1340001));
    open({133002001, 133007001}, false);
    target->SetMenuId(0), target->SetMenuId(1340001, panel);
    tap(300, 300);
    EXPECT_EQ(reported(), std::vector<int>{133002001});
    news();
    open({133002001, 133007001}, false);  // that report was lost
    EXPECT_EQ(news(), "");
    EXPECT_EQ(reported(), std::vector<int>{133002001});
    EXPECT_FALSE(guide().CheckStepIdActive(133002001));
    EXPECT_TRUE(guide().CheckStepIdActive(133002002));
    open({133002001}, false);  // the hints were closed meanwhile
    EXPECT_EQ(news(), "close7001 ");
    guide().RemoveProcessedStepId(133002002);
    guide().RealActiveDelayStep();
    guide().RemoveProcessedStepId(133002003);
    guide().RemoveProcessedStepId(133002004);
    reported(), news();
    open({133002002, 133007001}, false);  // the lesson has ended here; another has begun
    EXPECT_EQ(news(), "open7001 ");
    EXPECT_EQ(reported(), std::vector<int>{133002004});
}

// Two steps in a row on one button: the report of the first opens the second.
TEST_F(GuideTest, AForcedStepLeavesOnlyItsButton) {
    const Ref<KovMovableSprite> target(button({300, 300}, 1340001)), other(button({800, 300}, 1340003));
    open({133002001});
    news();
    ASSERT_TRUE(shown<KovForceGuideLayer>());
    tap(800, 300);
    EXPECT_EQ(news(), "");

    press(320, 310);
    EXPECT_TRUE(target->getSelectSprite()->isVisible());
    drag(800, 300);
    EXPECT_FALSE(target->getSelectSprite()->isVisible());
    release(800, 300);
    EXPECT_EQ(news(), "");

    tap(320, 310);
    EXPECT_EQ(news(), "close2001 open2002 click1 ");
    EXPECT_EQ(reported(), std::vector<int>{133002001});
    EXPECT_TRUE(shown<KovForceGuideLayer>());
    tap(300, 300);
    EXPECT_EQ(news(), "close2002 click1 ");
    EXPECT_EQ(reported(), std::vector<int>{133002002});
    EXPECT_FALSE(shown<KovForceGuideLayer>());
    EXPECT_FALSE(guide().CheckMenuCanActive(1340001));

    // Nothing can be pressed until the next step, which waits for the main view.
    tap(800, 300);
    EXPECT_EQ(news(), "");
    button({500, 100}, 1340002);
    guide().RealActiveDelayStep();
    tap(500, 100);
    EXPECT_EQ(news(), "open2003 close2003 open2004 click2 ");
    tap(800, 300);
    EXPECT_EQ(news(), "close2004 click3 ");
    tap(300, 300);  // that was the last one
    EXPECT_EQ(news(), "click1 ");
}

TEST_F(GuideTest, NobodyIsLockedOutByAStepThatDoesNotCome) {
    button({800, 300}, 0);
    Ref<KovMovableSprite> target(button({300, 300}, 1340001));
    open({133002002});
    tap(300, 300);
    news();
    tap(800, 300);
    EXPECT_EQ(news(), "");
    scenes().SetWaitNetLayer(true);
    run(11);
    scenes().SetWaitNetLayer(false);
    tap(800, 300);
    EXPECT_EQ(news(), "");
    expectWarning("nothing follows the tutorial's step 133002002");
    run(11);
    tap(800, 300);
    EXPECT_EQ(news(), "close2003 click0 ");  // the rest of the lesson has gone too
    EXPECT_EQ(reported(), (std::vector<int>{133002002, 133002004}));

    const std::function<void()> ends[] = {
        [&] { close(133002001); },
        [&] { target->SetMenuId(0); },
        [&] { target->removeFromParent(); },
    };
    for (const auto& end : ends) {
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

TEST_F(GuideTest, OfTwoForcedStepsTheOneThatIsStillOpenShows) {
    button({300, 300}, 1340001);
    button({800, 300}, 1340003);
    const std::function<void()> ends[] = {[&] { tap(800, 300); }, [&] { close(133002004); }};
    for (const auto& end : ends) {
        open({133002001, 133002004});
        EXPECT_EQ(said(), "Fight!");
        news();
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

TEST_F(GuideTest, OfTwoStepsOnOneButtonTheOneThatIsStillOpenShows) {
    button({300, 300}, 1340004);
    open({133007002, 133007001});
    EXPECT_EQ(said(), "Look here");
    close(133007001);
    EXPECT_EQ(said(), "And here");
}

TEST_F(GuideTest, TheBlockerGoesWithoutThatOfABattle) {
    button({300, 300}, 1340001);
    open({133002002});
    const Ref<KovBaseModalLayer> ofBattle(KovBaseModalLayer::create(KovLayerIndex::clickBlocker, true));
    scenes().pushModalLayer(ofBattle);
    ofBattle->setVisible(false);  // lets the taps through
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
    item->setEnabled(false);
    item->SetMenuId(1340003, panel);
    open({133002004});
    news();
    tap(600, 300);
    EXPECT_EQ(news(), "close2004 chosen ");
    EXPECT_EQ(reported(), std::vector<int>{133002004});
}

TEST_F(GuideTest, AnotherSoldierTakesAnIconsHintButNotItsForcedStep) {
    const Ref<KovArms> soldier(new KovArms);
    KovIcon* const icon = KovIcon::create();
    place(panel, icon, {{300, 300}});
    open({133007001, 133002001});
    icon->SetMenuId(1340004, panel);
    EXPECT_EQ(said(), "Look here");
    icon->setArms(soldier);
    EXPECT_EQ(said(), "");

    icon->SetMenuId(1340001, panel);
    icon->setArms(soldier);
    EXPECT_EQ(said(), "Go!");
}

TEST_F(GuideTest, AHintMayLoseTheNodeThatItStandsOn) {
    Node* const board = Node::create();
    panel->addChild(board);
    button({300, 300}, 0)->SetMenuId(1340004, board);
    open({133007001});
    board->removeFromParent();
    run(0.1f);
    EXPECT_EQ(said(), "");
    tap(300, 300);
    EXPECT_EQ(said(), "And here");  // on the button now
}

TEST_F(GuideTest, WordsStandBesideTheButtonAndOnTheScreen) {
    const struct {
        Point button;
        int menuId, step;
        Point words;  // the lower left corner of the box
    } cases[] = {
        {{300, 300}, 1340001, 133002001, {600, 180}},
        {{800, 300}, 1340001, 133002001, {500, 180}},
        {{300, 40}, 1340001, 133002001, {600, 0}},
    };
    for (const auto& test : cases) {
        KovMovableSprite* const target = button(test.button, test.menuId);
        open({test.step});
        auto* const words = shown<KovNFGuideTextLayer>();
        ASSERT_TRUE(words);
        EXPECT_EQ(words->convertToWorldSpace({0, 0}), test.words);
        target->removeFromParent();
        guide().RemoveGuideStep(test.step);
    }
}

TEST_F(GuideTest, AHintStaysWithItsButton) {
    KovMovableSprite* const target = button({300, 300}, 1340004);
    open({133007001});
    auto* const words = shown<KovNFGuideTextLayer>();
    ASSERT_TRUE(words);
    EXPECT_EQ(words->parent(), panel);
    EXPECT_EQ(words->position(), (Point{300, 300}));
    target->setPosition(400, 200);
    frame();
    EXPECT_EQ(words->position(), (Point{400, 200}));
    for (const bool isVisible : {false, true}) {
        target->setVisible(isVisible);
        frame();
        EXPECT_EQ(words->isVisible(), isVisible);
    }

    close(133007001);
    EXPECT_FALSE(shown<KovNFGuideTextLayer>());
    open({133007001});
    target->removeFromParent();
    EXPECT_FALSE(shown<KovNFGuideTextLayer>());
    panel->addChild(target);
    EXPECT_TRUE(shown<KovNFGuideTextLayer>());
    news();
    tap(400, 200);
    EXPECT_EQ(news(), "close7001 open7002 click4 ");
    EXPECT_EQ(reported(), std::vector<int>{133007001});
    notifications().post("MSG_NewerGuide_DelayOpt", Value::create(1340004));
    EXPECT_EQ(reported(), std::vector<int>{133007002});
    EXPECT_FALSE(shown<KovNFGuideTextLayer>());
}

TEST_F(GuideTest, ASoundMayWaitForTheLoadingScreen) {
    button({300, 300}, 1340004);
    const int before = audio().play("Sound/tab.wav");
    open({133007002});
    EXPECT_FALSE(audio().isPlaying(before + 1));
    notifications().post("MSG_NewerGuide_PlaySound");
    EXPECT_TRUE(audio().isPlaying(before + 1));
    close(133007002);
    frame();
    EXPECT_FALSE(audio().isPlaying(before + 1));
}

TEST_F(GuideTest, AMenuItemCompletesItsStepBeforeItsCallback) {
    KovGuideMenuItem* const item =
        KovImageHelper::CreateMenuItem("Public_Btn_Huang_N.png", "Public_Btn_Huang_S.png", "GO", {});
    item->setCallback([this](MenuItem*) { log += "chosen "; });
    Menu* const menu = Menu::create({item});
    menu->setPosition(600, 300);
    panel->addChild(menu);
    EXPECT_FALSE(item->SetMenuId(1340004, panel));
    open({133007001});
    EXPECT_EQ(shown<KovNFGuideTextLayer>()->position(), (Point{600, 300}));
    news();
    tap(600, 300);
    EXPECT_EQ(news(), "close7001 open7002 chosen ");
    // Somebody says it, and stands aside.
    EXPECT_EQ(shown<KovNFGuideTextLayer>()->position(), (Point{400, 210}));
}

TEST_F(GuideTest, TheCitysButtonsWaitForTheirMenuAndOnlyLeadToTheCards) {
    bool isOpen = false;
    features().isMainMenuOpen = [&] { return isOpen; };
    KovMovableSprite* const target = button({300, 300}, 1340008);
    open({133007001, 133005001});
    EXPECT_FALSE(shown<KovNFGuideTextLayer>());
    isOpen = true;
    EXPECT_TRUE(target->SetMenuId(1340008, panel));
    EXPECT_TRUE(shown<KovNFGuideTextLayer>());

    target->SetMenuId(1340005, panel);
    tap(300, 300);
    EXPECT_EQ(reported(), std::vector<int>{});
    EXPECT_TRUE(KovMovableSprite::CheckIsActive(1340005));

    KovGuideMenuItem* const item = KovGuideMenuItem::create(Layer::create({100, 60}), nullptr, nullptr);
    panel->addChild(Menu::create({item}));
    item->SetMenuId(1340005, panel);
    item->activate();
    EXPECT_EQ(reported(), std::vector<int>{133005001});
}

TEST_F(GuideTest, TheFirstBattleBringsSoldiers) {
    features().soldierCard = [this](int soldier) { log += std::to_string(soldier) + " "; };
    features().mainScene = [this] { log += "main "; };
    for (const char* step : {"Solr_Soldier", "KovPropManager"}) features().loadingSteps.at(step)();
    open({133001001}, false);
    EXPECT_TRUE(guide().getbGuideSpecialBattle());
    const KovGuideManager::Units units = KovGuideManager::initGuideBattleData();
    EXPECT_EQ(units.selfLand.size(), 4u);
    EXPECT_EQ(units.selfSky.size(), 2u);
    EXPECT_EQ(units.rivals.size(), 7u);

    CMD_CRT_STC_SPECIALSOLDIER message;
    receive(message);
    EXPECT_EQ(news(), "");
    for (const int item : {113001, 112001, 113002}) message.add_soldiers(item);  // the second is no card
    receive(message);
    receive(message);  // the answer to a repeated report
    for (int closed = 0; closed < 3; ++closed) notifications().post("MSG_TCard_OnSoldierCardFinish");
    EXPECT_EQ(news(), "102001 102002 main ");
}

}  // namespace
