/*
 * Builds a small tutorial around the real guide manager and lets a test play its server. `open`
 * and `close` send messages over a socket and wait for the game to receive them; the log then
 * tells what the game announced, and `reported` what it sent back. Openings, closings and clicks
 * go into one string, so a test can check their order as well.
 */
#include "tests/ui/GuideTest.h"

#include <thread>

#include "Classes/Network/KovNetwork.h"
#include "Classes/Network/Request.h"
#include "character.pb.h"
#include "engine/app/PendingWork.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"
#include "engine/files/Files.h"

using namespace engine;
using namespace RuvEntity;

constexpr const char* kSteps = R"({"data":[
    {"ID":"133002001","ShowType":"1","ShareSizeType":"2|0","GuideText":"Go!","IsForce":"1","PosArg":"0|0|0"},
    {"ID":"133002002","ShowType":"1","ShareSizeType":"2|0","GuideText":"0","IsForce":"1","PosArg":"0|0|0"},
    {"ID":"133002003","ShowType":"0","ShareSizeType":"2|1","GuideText":"Home again","IsForce":"1","PosArg":"0|0|0"},
    {"ID":"133002004","ShowType":"0","ShareSizeType":"1|0","GuideText":"Fight!","IsForce":"1","PosArg":"0|0|1"},
    {"ID":"133007001","ShowType":"1","ShareSizeType":"1|0","GuideText":"Look here","IsForce":"0","PosArg":"40|40|0"},
    {"ID":"133007002","ShowType":"0","ShareSizeType":"2|0","GuideText":"And here","IsForce":"0","PosArg":"0|0|0",
     "SoundId":"136200004","IsSoundDelay":"1"},
    {"ID":"133005001","ShowType":"1","ShareSizeType":"2|0","GuideText":"A free card","IsForce":"0","PosArg":"40|40|1"},
    {"ID":"133008001","ShowType":"1","ShareSizeType":"2|0","GuideText":"0","IsForce":"1","PosArg":"0|0|0"},
    {"ID":"133008002","ShowType":"1","ShareSizeType":"2|0","GuideText":"0","IsForce":"1","PosArg":"0|0|0"}
]})";
// Ties a button's menu id to the steps it can show; 1340008 mixes two groups. The last digits must
// differ, because `button` logs a click by that digit alone.
constexpr const char* kMenus = R"({"data":[
    {"MenuId":"1340001","GuideIdList":"133002001|133002002"},
    {"MenuId":"1340002","GuideIdList":"133002003"},
    {"MenuId":"1340003","GuideIdList":"133002004"},
    {"MenuId":"1340004","GuideIdList":"133007001|133007002"},
    {"MenuId":"1340005","GuideIdList":"133005001"},
    {"MenuId":"1340006","GuideIdList":"133008001"},
    {"MenuId":"1340008","GuideIdList":"133007001|133008002"}
]})";

void GuideTest::SetUp() {
    GameTest::SetUp();
    // Both tables have to lie in a folder that is searched before guide().init() runs.
    writeFile(folder() + "i18n/Data/JsonData/Guide_StepConfig.json", kSteps);
    writeFile(folder() + "i18n/Data/JsonData/Guide_MenuConfig.json", kMenus);
    files().addSearchPath(folder());
    // A failed ASSERT in SetUp keeps the test's body from running without a connection.
    ASSERT_TRUE(KovNetwork::sharedInstance()->connect("127.0.0.1", server.port(), true));
    guide().init();
    scenes().pushScene(make<MainScene>());
    scenes().pushView(make<MainView>());
    panel = Layer::create(scene->contentSize());
    scenes().getpDeviceLayer()->addChild(panel);
    // Drops the first five characters of the id, so 133002001 is logged as "open2001 ". The cast
    // relies on the notification carrying a Value.
    const auto note = [this](const std::string& what) {
        return [this, what](Object* id) { log += what + static_cast<Value*>(id)->text().substr(5) + " "; };
    };
    notifications().observe(panel, "MSG_NewerGuide_UpdateMenuSt", note("open"));
    notifications().observe(panel, "MSG_NewerGuide_RemoveStep", note("close"));
}

void GuideTest::TearDown() {
    // Lets go of the panel first, so that the fixture holds no node while the game is taken down.
    panel = nullptr;
    GameTest::TearDown();
}

// Sends, then runs frames until the message arrives, for about two seconds (200 waits of 10 ms).
// After that it returns without a failure of its own, and the test's expectations have to tell.
void GuideTest::receive(int32_t code, const std::string& body) {
    // The system holds bytes back while the game's own thread is writing to the same socket.
    bool hasCome = false;
    // Declared after `hasCome` so that it goes first: the observer writes to that local variable
    // and must not outlive it.
    const Ref<Node> listener(Node::create());
    observe(listener, static_cast<MsgCode>(code), [&] { hasCome = true; });
    server.send(code, body);
    frame();
    for (int tries = 0; !hasCome && tries < 200; ++tries) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        frame();
    }
}

void GuideTest::open(std::vector<int> steps, bool isUpdate) {
    CMD_CRT_STC_CURRENTGUIDES message;
    message.set_isupdate(isUpdate);
    for (const int step : steps) message.add_guideids(step);
    receive(message);
}

void GuideTest::close(int step) {
    CMD_CRT_STC_FINISHEDGUIDE message;
    message.set_guidedid(step);
    receive(message);
}

// The order matters: a frame lets the game act, the wait lets its background work finish, and then
// the server reads. The whole list is taken away, so the next call starts anew, and messages of
// other kinds are dropped with it.
std::vector<int> GuideTest::reported() {
    frame();
    EXPECT_TRUE(PendingWork::wait(5));
    server.step();
    std::vector<int> steps;
    for (const Frame& sent : std::exchange(server.received, {})) {
        CMD_CRT_CTS_FINISHGUIDE message;
        if (sent.code == CRT_CTS_FINISHGUIDE && message.ParseFromString(sent.body)) steps.push_back(message.guideid());
    }
    return steps;
}

KovMovableSprite* GuideTest::button(Point at, int menuId) {
    KovMovableSprite* const made = KovMovableSprite::create();
    made->setImage(Layer::create({100, 60}), Layer::create({100, 60}));
    made->setClickEvent(panel, [this, menuId] { log += "click" + std::to_string(menuId % 10) + " "; });
    place(panel, made, {at});
    made->SetMenuId(menuId, panel);
    return made;
}

// Empty both without a hint and with one that holds no label.
std::string GuideTest::said() {
    auto* const hint = shown<KovNFGuideTextLayer>();
    return hint && find<Label>(*hint) ? find<Label>(*hint)->text() : "";
}
