#include "Classes/framework/HelloWorld.h"

#include <cmath>

#include "Classes/Network/KovNetwork.h"
#include "Classes/Network/Request.h"
#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/framework/screens/KovRootLayer.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "engine/app/Director.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"
#include "engine/draw/FrameCache.h"
#include "engine/files/Files.h"
#include "engine/files/UserDefaults.h"
#include "engine/input/Input.h"
#include "test.pb.h"

using namespace engine;

constexpr float kSwitchDelay = 0.3f;  // by then the new login scene listens

static const char* const kSheets[] = {"Image/Public/Public_Pre.plist", "i18n/Image/Title/Title.plist"};

static void onHeartBeat(const RuvEntity::CMD_MSG_STC_HEARTBEAT& beat) {
    const std::tm time = wallClock().local(static_cast<int64_t>(beat.currenttime()));
    logInfo("心跳 %02d:%02d:%02d", time.tm_hour, time.tm_min, time.tm_sec);
}

Node* HelloWorld::createScene() {
    Node* const scene = Node::create();
    scene->addChild(make<HelloWorld>());
    return scene;
}

bool HelloWorld::init() {
    // Its pixels can wait: the login shows none of them, and the loader brings them behind shut doors.
    textures().add(files().fullPath("Image/Public/Public_Pre.png"));
    for (const char* sheet : kSheets) frames().addSheet(sheet);
    KovJsonManager::sharedInstance()->readGlobalTables();
    createLayers();

    KovSoundManager& sounds = *KovSoundManager::sharedInstance();
    sounds.setbOpenBGMusic(userDefaults().getBool("BGMusic", true));
    sounds.setbOpenSoundEffect(userDefaults().getBool("SoundEffect", true));

    U8SDKInterface::getInstance()->init(this);
    input().listenToKeys(this, [](Key key) {
        if (key == Key::back) U8SDKInterface::getInstance()->sdkExit();
    });
    observe<RuvEntity::CMD_MSG_STC_HEARTBEAT>(this, onHeartBeat);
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
    scheduler().once(this, "switchAccount", kSwitchDelay,
                     [this, kept = Ref<U8LoginResult>(result)] { onDelaySwithLogin(kept); });
}

void HelloWorld::onDelaySwithLogin(U8LoginResult* result) { notifications().post("GameAfterVerify", result); }

void HelloWorld::onLogout() {
    notifications().post("GameLogout");
    scenes().backToLoginScene();
}
