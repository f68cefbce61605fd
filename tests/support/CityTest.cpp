/*
 * Logs the real game in to the practice server without its login screen, and gives tests the means
 * to act in the city and to look at it. The veteran is made on the server first, `prepare` may
 * replace her, and `enterCity` then launches, loads the sheets and sends the two login requests.
 * Lookups read the stage afresh at each call, and touches run some frames afterwards, so that the
 * next lookup sees what they did.
 */
#include "tests/support/CityTest.h"

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/main/MainFeatures.h"
#include "engine/base/Clock.h"
#include "engine/draw/FrameCache.h"
#include "engine/input/Input.h"
#include "server/State.h"
#include "server/Veteran.h"
#include "server/player/Guides.h"
#include "server/player/Levels.h"
#include "server/player/Units.h"

using namespace engine;

constexpr float kSettling = 0.7f;  // seconds; as long as the doors would take to open

void CityTest::SetUp() {
    RoadTest::SetUp();
    server::makeVeteran(player());
}

// What the loader brings behind the doors, but for the pixels: those are read when a picture is taken.
static void addSheets(ResourceType type) {
    for (const std::string& file : KovJsonManager::sharedInstance()->GetResListFromResType(type)) {
        if (file.find(".plist") != std::string::npos) frames().addSheet(file);
    }
}

void CityTest::enterCity(Size screen) {
    // Has to come first: launching shuts the director down and sets a new scene.
    launch(screen);
    scenes().switchScene(make<KovBaseScene>(KovLayerIndex::login));  // an empty one, which asks nobody
    addSheets(ResourceType::common);
    addSheets(ResourceType::mainScene);
    for (const auto& step : scenes().initPublicRes()) step();
    // Swapped just until the main scene is current, so that it loads directly and not through the
    // doors. A wait that fails returns here as well, so the old function is put back even then.
    const auto throughDoors = features().mainScene;
    features().mainScene = onLoadMainSceneRes;

    KovLoginManager& login = *KovLoginManager::getInstance();
    login.getpNewLoginData()->setsAccount(phone.settings["account"]);
    login.getpNewLoginData()->setsPassword("from the channel");
    login.onLogin_Req();
    // The answer arrives over later frames, and the second request needs the list it brings.
    until([&] { return login.hasServerList(); });
    login.onLoginGameServer_Req();
    until([] { return scenes().getCurrentSceneIndex() == KovLayerIndex::mainScene; });
    features().mainScene = throughDoors;
    run(kSettling);
}

void CityTest::prepare(int level, const std::vector<int>& soldiers) {
    server::Player& ada = player();
    // Nothing of the veteran may remain, so the whole record is emptied before it is filled. Call
    // this before entering, as `enterAt` does.
    ada = {};
    ada.guid = "ada";
    ada.name = "Ada";
    ada.icon = "Head_girl";
    ada.level = level;
    server::skipTutorial(ada);
    ada.purse = {{RuvEntity::Coin, 50000}, {RuvEntity::Gold, 1200}};
    ada.stamina = {30, wallClock().seconds()};
    for (const int id : soldiers) {
        // The number is that of the soldiers already there: soldier0, then soldier1. So the same
        // id may be given twice and the names still differ.
        ada.soldiers.push_back(server::recruit(id, "soldier" + std::to_string(ada.soldiers.size())));
        ada.formation.soldiers.push_back(ada.soldiers.back().guid);
    }
}

// Each round grants what the present level asks for, so from 3 to 5 it grants the amount of level
// 3, then that of level 4. A level already reached grants nothing.
void CityTest::levelUp(int level) {
    while (player().level < level)
        server::gainExperience(session(), player(), server::expOfLevel("Cmad_LevelUpConfig", player().level));
    run(2);
    closeLevelNews();
}

void CityTest::closeLevelNews() {
    for (;;) {
        const KovLayerIndex top = scenes().getCurrentPopupLayerIndex();
        if (top != KovLayerIndex::cmdLevelUp && top != KovLayerIndex::openHint) return;
        // Holding the popup keeps its address from being used again, or a new popup could look
        // like the old one in the comparison below.
        const Ref<KovBasePopupLayer> shown = scenes().getCurrentPopupLayer();
        touch(top == KovLayerIndex::cmdLevelUp ? "Public_V2_Btn_GuanBi_N.png" : "Image/CommScene/CMD_LH_Bg.png");
        run(0.2f);
        // Without this stop, a touch that closes nothing would repeat for ever.
        ASSERT_NE(scenes().getCurrentPopupLayer(), shown.get());
    }
}

void CityTest::reconnect() {
    bool isComplete = false;
    const Ref<Node> listener(Node::create());
    // Observed before the line is cut, so that the signal cannot be missed.
    observe(listener, RuvEntity::CRT_STC_SendInfoFinish, [&] { isComplete = true; });
    session().connection.close();
    until([&] { return isComplete; }, 20);
    run(1.1f);
}

std::optional<StageItem> CityTest::find(const std::string& what) {
    std::optional<StageItem> found;
    for (const StageItem& item : readStage()) {
        // No break here: the last match is the topmost one.
        if (item.text == what || item.picture == what) found = item;
    }
    return found;
}

Rect CityTest::boxOf(const std::string& what) {
    const auto item = find(what);
    EXPECT_TRUE(item) << what << " is not on the screen";
    // The test is marked as failed but goes on, with an empty box at 0, 0.
    return item ? item->box : Rect{};
}

bool CityTest::hasRedDot(const std::string& button) {
    const auto picture = find(button);
    EXPECT_TRUE(picture) << button << " is not on the screen";
    for (const StageItem& item : readStage()) {
        // A dot belongs to the button if both hang on the same parent; dots elsewhere on the
        // screen do not count.
        if (picture && item.picture == "Public_Func_HongDian.png" && item.node->parent() == picture->node->parent())
            return true;
    }
    return false;
}

void CityTest::touch(const std::string& what) { playScript("tap \"" + what + "\"\n wait 0.25"); }

void CityTest::holdDuring(const std::string& what, const std::function<void()>& meanwhile) {
    // Other than the 0 that `press` and `release` use, so that the two touches stay apart.
    constexpr int kFinger = 7;
    const Rect box = boxOf(what);
    const Point at{box.x + box.width / 2, box.y + box.height / 2};
    input().touchBegan(kFinger, at);
    run(0.05f);
    meanwhile();
    input().touchEnded(kFinger, at);
    run(0.05f);
}

namespace {

class FeatureView : public KovBaseView {
public:
    FeatureView() { bars = kReturnBar | kResourceBar | kMenuBar; }
};

}  // namespace

KovBaseView* CityTest::createView(KovLayerIndex index) { return make<FeatureView>(index); }

// Changes the global features, which `GameTest::TearDown` resets. The index is captured by value,
// because the function outlives this call.
void CityTest::offer(KovMainButtonId id, KovLayerIndex view) {
    features().hub[id].create = [view] { return createView(view); };
}

std::vector<KovLayerIndex> CityTest::views() {
    std::vector<KovLayerIndex> open;
    for (const Ref<KovBaseView>& view : scenes().getCurrentScene()->vViewList) open.push_back(view->getnIndex());
    return open;
}
