#include "Classes/login/KovLoginLayer.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/KovJsonManager.h"
#include "Classes/framework/KovSceneManager.h"
#include "Classes/framework/Text.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/login/KovLoginNoticeLayer.h"
#include "Classes/login/KovZoneListLayer.h"
#include "Classes/ui/KovMovableSprite.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/Sounds.h"
#include "engine/actions/Action.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/draw/FrameCache.h"
#include "login.pb.h"

using namespace engine;

static const char* const kSheets[] = {"Image/Login/Login_UI.plist", "i18n/Image/Login/Login_UI.plist"};

constexpr Size kPanel{1136, 410};  // at the lower edge of the screen
constexpr Point kLogoFromCorner{40, -21};
constexpr float kLogoScale = 0.9f;
constexpr Point kServerAt{568, 230}, kStartAt{568, 91};

static KovLoginManager& manager() { return *KovLoginManager::getInstance(); }

KovLoginLayer* KovLoginLayer::create() { return make<KovLoginLayer>(); }

bool KovLoginLayer::init() {
    KovBaseScene::init(KovLayerIndex::login);
    for (const char* sheet : kSheets) frames().addSheet(sheet);
    placePicture(this, "Image/Login/Login_BG.png", {{568, 320}});
    showLogo();

    const Size panel = scaled(kPanel);
    pUILayer = KovRootUILayer::DrawRootUILayer(panel.width, panel.height, 0.5f, 0, kBottomCenter, true);
    resetServerInfo();
    placeButton(pUILayer, "Login_GO_N.png", {kStartAt}, [this] { onLoginGameMenuClick(); });
    return true;
}

KovLoginLayer::~KovLoginLayer() {
    for (const char* sheet : kSheets) frames().removeSheet(sheet);
}

void KovLoginLayer::onEnter() {
    KovBaseScene::onEnter();
    const auto on = [this](const char* name, void (KovLoginLayer::*handle)()) {
        notifications().observe(this, name, [this, handle](Object*) { (this->*handle)(); });
    };
    on("MSG_LG_VersionUpdate", &KovLoginLayer::onVersionUpdateEnd);
    on("MSG_LG_Refresh", &KovLoginLayer::resetServerInfo);
    on("MSG_LG_ZoneList_Update", &KovLoginLayer::openZoneLayer);
    notifications().observe(this, "GameBeforeVerify", [](Object*) { scenes().SetWaitNetLayer(true); });
    notifications().observe(this, "GameAfterVerify",
                            [this](Object* result) { onLoginAfterVerify(*static_cast<const U8LoginResult*>(result)); });
    observe<RuvEntity::CMD_LG_LTC_NOTICE>(
        this, [](const auto& notice) { KovLoginNoticeLayer::show(notice.tittle(), notice.content()); });

    // Who has just changed accounts is logged in by the channel already.
    if (!scenes().getbSpecialSwitchAccaut()) U8SDKInterface::getInstance()->login();
}

void KovLoginLayer::onExit() {
    stopListening(this);
    logo_->removeFromParent();
    KovBaseScene::onExit();
}

// --- what it shows ---

// On the device layer, so that the update can't hide it.
void KovLoginLayer::showLogo() {
    logo_ = placePicture(scenes().getpDeviceLayer(), "i18n/Image/Login/Login_Logo.png",
                         {kLogoFromCorner, {0, 1}, DeviceZ::panel, Node::kNoTag, {0, 1}});
    logo_->setScale(kLogoScale);
}

void KovLoginLayer::resetServerInfo() {
    const KovLoginData& data = *manager().getpLoginData();
    const bool isChosen = data.getnServerID() != 0;
    Lettering letters;
    letters.size = 28;
    letters.color = {255, 255, 255};
    if (serverButton_) serverButton_->removeFromParent();
    serverButton_ = placeButton(pUILayer, "Login_Cell_N.png", {kServerAt},
                                isChosen ? data.getsServerInfo() : text("LOGIN_ChooseServer"), letters,
                                [this] { onZoneMenuClick(); });
    const std::string badge = isChosen ? KovLoginManager::getZoneStateImage(data.getnServerState()) : "";
    if (!badge.empty()) placePicture(serverButton_, badge, {{}, {1, 1}, 0, Node::kNoTag, {1, 1}});
}

// --- the way to the login server ---

void KovLoginLayer::onLoginAfterVerify(const U8LoginResult& result) {
    scenes().SetWaitNetLayer(false);
    scenes().setbSpecialSwitchAccaut(false);
    if (!result.error.empty()) return features().errorBox(result.error, {});

    logInfo("the channel knows the player as %s", result.username.c_str());
    manager().getpNewLoginData()->setsAccount(result.username);
    manager().getpNewLoginData()->setsPassword(result.token);
    if (!features().updateScreen) return onVersionUpdateEnd();
    scenes().ShowAutoUpdateLayer(true);
    logo_->setZ(logo_->z());  // above it
}

void KovLoginLayer::onVersionUpdateEnd() {
    scenes().ShowAutoUpdateLayer(false);
    // The game stands still while it connects; until then the player sees why.
    scenes().SetWaitNetLayer(true);
    run(sequence({delay(0.1f), call([this] { connectServer(); })}));
}

void KovLoginLayer::connectServer() {
    scenes().SetWaitNetLayer(false);
    if (manager().connectLoginServer(true)) manager().onLogin_Req();
}

// --- the buttons ---

void KovLoginLayer::onZoneMenuClick() {
    play(UiSound::ok);
    opensZoneLayer_ = manager().onServerList_Req();
}

void KovLoginLayer::openZoneLayer() {
    if (std::exchange(opensZoneLayer_, false)) addChild(KovZoneListLayer::create(), 2);
}

void KovLoginLayer::onLoginGameMenuClick() {
    const KovLoginData& data = *manager().getpLoginData();
    const bool isLoggedIn = !data.getsToken().empty(),
               hasServer = !data.getsServerIp().empty() && data.getnServerPort() != 0;
    if (isLoggedIn && hasServer && data.getnServerState() != KovZoneData::kClosed) {
        play(UiSound::ok);
        const auto& files = KovJsonManager::sharedInstance()->GetResListFromResType(ResourceType::common);
        return scenes().StartLoading(
            this, [this] { onLoadedPublicRes(); }, files, false, true);
    }
    play(UiSound::refuse);
    if (!isLoggedIn)
        U8SDKInterface::getInstance()->login();
    else
        features().toast(hasServer ? data.getsTips() : text("LOGIN_SELECT_SERVER"));
}

void KovLoginLayer::onLoadedPublicRes() {
    scenes().StartLoadingEx(
        this, [] { manager().onLoginGameServer_Req(); }, scenes().initPublicRes(), false, true);
}
