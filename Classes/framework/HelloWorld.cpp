#include "Classes/framework/HelloWorld.h"

#include <cmath>

#include "Classes/Network/KovNetwork.h"
#include "Classes/Network/Request.h"
#include "Classes/framework/DataManager.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/KovJsonManager.h"
#include "Classes/framework/KovRootLayer.h"
#include "Classes/framework/KovSceneManager.h"
#include "Classes/framework/KovSoundManager.h"
#include "Classes/ui/Place.h"
#include "engine/app/Director.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"
#include "engine/draw/FrameCache.h"
#include "engine/files/UserDefaults.h"
#include "engine/input/Input.h"
#include "test.pb.h"

using namespace engine;

constexpr Point kLogoFromMiddle{0, 120}, kWordsFromMiddle{0, -150};

static const char* const kSheets[] = {"Image/Public/Public_Pre.plist", "i18n/Image/Title/Title.plist"};
static const char* const kTables[] = {
    "i18n/Data/JsonData/Glob_GlobalConfig.json", "i18n/Data/JsonData/Glob_GlobalTipsConfig.json",
    "i18n/Data/JsonData/Glob_ErrorCode.json", "i18n/Data/JsonData/Loading_WarmPrompt.json"};

Node* HelloWorld::createScene() {
    Node* const scene = Node::create();
    scene->addChild(make<HelloWorld>());
    return scene;
}

bool HelloWorld::init() {
    for (const char* sheet : kSheets) frames().addSheet(sheet);
    for (const char* table : kTables) KovJsonManager::sharedInstance()->add(table);
    createLayers();

    KovSoundManager& sounds = *KovSoundManager::sharedInstance();
    sounds.setbOpenBGMusic(userDefaults().getBool("BGMusic", true));
    sounds.setbOpenSoundEffect(userDefaults().getBool("SoundEffect", true));

    U8SDKInterface::getInstance()->init(this);
    input().listenToKeys(this, [](Key key) {
        if (key == Key::back) U8SDKInterface::getInstance()->sdkExit();
    });
    observe<RuvEntity::CMD_MSG_STC_HEARTBEAT>(this, [](const RuvEntity::CMD_MSG_STC_HEARTBEAT& beat) {
        const std::tm time = wallClock().local(static_cast<int64_t>(beat.currenttime()));
        logInfo("心跳 %02d:%02d:%02d", time.tm_hour, time.tm_min, time.tm_sec);
    });

    if (!features().loginScene) showTitle();
    scenes().openLoginScene();
    return true;
}

HelloWorld::~HelloWorld() {
    DataManager::endAll();
    KovNetwork::destroy();
    KovSceneManager::destroy();
}

void HelloWorld::createLayers() {
    const Size game = director().getgSceneSize(), screen = director().visibleSize();
    Node* const root = KovRootLayer::create(game.width, game.height);
    root->setPosition(std::abs(screen.width - game.width) / 2, std::abs(screen.height - game.height) / 2);
    addChild(root);
    KovDeviceLayer* const device = KovDeviceLayer::create(screen.width, screen.height);
    addChild(device, 1);

    scenes().setpRootLayer(root);
    scenes().setpDeviceLayer(device);
}

// What stands there as long as no feature brings a login.
void HelloWorld::showTitle() {
    const Size screen = director().visibleSize() * director().contentScale();
    const Point middle{screen.width / 2, screen.height / 2};
    const auto beneathAll = [](Point at) { return Spot{at, {0.5f, 0.5f}, -1}; };
    placePicture(this, "Image/Login/Login_BG.png", beneathAll(middle));
    placePicture(this, "i18n/Image/Login/Login_Logo.png", beneathAll(middle + kLogoFromMiddle));
    Lettering letters;
    letters.size = 28;
    letters.outline = 2;
    placeLabel(this, "尚未开放，敬请期待", letters, beneathAll(middle + kWordsFromMiddle));
}

// --- the channel ---

void HelloWorld::onPlatformInit() {
    notifications().post("GamePlatformInit");
    U8SDKInterface::getInstance()->login();
}

void HelloWorld::onUpdateComplete() { notifications().post("GameUpdateComplete"); }
void HelloWorld::onBeforeVerify() { notifications().post("GameBeforeVerify"); }

void HelloWorld::onAfterVerify(U8LoginResult* result) {
    if (!result->isSwitchAccount) return notifications().post("GameAfterVerify", result);

    scenes().setbSpecialSwitchAccaut(true);
    scenes().backToLoginScene();
    scenes().SetWaitNetLayer(true);
    // By then the new login scene listens.
    scheduler().once(this, "switchAccount", 0.3f,
                     [kept = Ref<U8LoginResult>(result)] { notifications().post("GameAfterVerify", kept); });
}

void HelloWorld::onLogout() {
    notifications().post("GameLogout");
    scenes().backToLoginScene();
}
