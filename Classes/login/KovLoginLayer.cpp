/*
 * Runs the login screen from the channel's login to the request for the game server. onEnter()
 * subscribes to the messages and asks the channel; its answer arrives in onLoginAfterVerify(),
 * which leads through the update, if there is an update screen, to connectServer() and the login
 * request. Later messages refresh the cells or open the server list. The start button checks
 * login, server and state, then loads resources in two stages before it sends the last request.
 * The buttons and labels show what the manager's login data hold, so changes there need a reset.
 */
#include "Classes/login/KovLoginLayer.h"

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/login/Backdrop.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/login/KovLoginNoticeLayer.h"
#include "Classes/login/KovZoneListLayer.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "engine/actions/Action.h"
#include "engine/app/Platform.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/draw/FrameCache.h"
#include "login.pb.h"

using namespace engine;

static const char* const kSheets[] = {"Image/Login/Login_UI.plist", "i18n/Image/Login/Login_UI.plist"};

constexpr Size kPanel{1136, 410};  // at the lower edge of the screen
constexpr Point kLogoFromCorner{40, -21};
constexpr float kLogoScale = 0.9f;
constexpr int kLogoTag = 10010;
constexpr Point kAccountAt{568, 308}, kServerAt{568, 230}, kStartAt{568, 45};
constexpr Lettering kOnCell{28, {255, 255, 255}};
constexpr float kRoomOnCell = 290;  // between the badge and what balances it
constexpr int kBadgeTag = 20, kZoneListZ = 2;
constexpr float kAtRest = 2;  // seconds; what it took to get here, from the start or from the city, is freed by then

static KovLoginManager& manager() { return *KovLoginManager::getInstance(); }

KovLoginLayer* KovLoginLayer::create() { return make<KovLoginLayer>(); }

bool KovLoginLayer::init() {
    KovBaseScene::init(KovLayerIndex::login);
    // Added before initUI() asks for pictures such as Login_GO_N.png. The destructor removes the
    // same sheets, so they last as long as the layer, not only while it is on the stage.
    for (const char* sheet : kSheets) frames().addSheet(sheet);
    placeBackdrop(this, kLoginBackdrop);
    // On the device layer, so that the update can't hide it.
    logo_ = placePicture(scenes().getpDeviceLayer(), "i18n/Image/Login/Login_Logo.png",
                         {kLogoFromCorner, {0, 1}, DeviceZ::panel, kLogoTag, {0, 1}});
    logo_->setScale(kLogoScale);
    initUI();
    return true;
}

KovLoginLayer::~KovLoginLayer() {
    for (const char* sheet : kSheets) frames().removeSheet(sheet);
}

void KovLoginLayer::onEnter() {
    KovBaseScene::onEnter();
    // Ties a message to a method without parameters; the object sent along is dropped.
    const auto on = [this](const char* name, void (KovLoginLayer::*handle)()) {
        notifications().observe(this, name, [this, handle](Object*) { (this->*handle)(); });
    };
    on("MSG_LG_VersionUpdate", &KovLoginLayer::onVersionUpdateEnd);
    on("MSG_LG_Refresh", &KovLoginLayer::resetUI);
    on("MSG_LG_ZoneList_Update", &KovLoginLayer::openZoneLayer);
    on("GameBeforeVerify", &KovLoginLayer::onLoginBeforeVerify);
    // Without this, a list that arrives after a new connection would open the server list for a
    // click long past.
    notifications().observe(this, "network_disconnected", [this](Object*) { opensZoneLayer_ = false; });
    // The cast isn't checked: whoever posts this message has to pass a U8LoginResult, and never
    // null.
    notifications().observe(this, "GameAfterVerify",
                            [this](Object* result) { onLoginAfterVerify(*static_cast<const U8LoginResult*>(result)); });
    observe<RuvEntity::CMD_LG_LTC_NOTICE>(this, onShowNotice);
    run(sequence({delay(kAtRest), call([] { platform().giveBackMemory(); })}));

    // The observers are in place by now, so even an answer that comes from within showSDKLogin()
    // is heard. When the player changes accounts, a login is under way already and a second one
    // must not be started.
    if (scenes().getbSpecialSwitchAccaut())
        logInfo("the player changes accounts; the channel's answer is on its way");
    else
        showSDKLogin();
}

void KovLoginLayer::onExit() {
    stopListening(this);
    // The logo hangs on the device layer, not on this one, so it wouldn't go with the screen by
    // itself.
    logo_->removeFromParent();
    KovBaseScene::onExit();
}

// --- what it shows ---

void KovLoginLayer::initUI() {
    const Size panel = scaled(kPanel);
    pUILayer = KovRootUILayer::DrawRootUILayer(panel.width, panel.height, 0.5f, 0, kBottomCenter, true);
    accountButton_ = placeButton(pUILayer, "Login_Server_N.png", {kAccountAt}, [this] { onAccountMenuClick(); });
    accountButton_->setVisible(getAccountVisible());
    accountLabel_ = placeLabel(accountButton_, "", kOnCell, middle());
    serverButton_ = placeButton(pUILayer, "Login_Server_N.png", {kServerAt}, [this] { onZoneMenuClick(); });
    serverLabel_ = placeLabel(serverButton_, "", kOnCell, middle());
    startButton_ = placeButton(pUILayer, "Login_GO_N.png", {kStartAt, {0.5f, 0}}, [this] { onLoginGameMenuClick(); });
    // Comes last, because it writes to both labels and greys the start button, which must exist by
    // then.
    resetUI();
}

void KovLoginLayer::resetUI() {
    // The account goes first: without one it sets the server number to 0, and resetServerInfo()
    // then shows that no server is chosen.
    resetAccountInfo(*manager().getpLoginData());
    resetServerInfo(*manager().getpLoginData());
}

void KovLoginLayer::resetAccountInfo(KovLoginData& data) {
    const bool isKnown = !data.getsAccount().empty();
    // A server belongs to an account, so without an account its number is forgotten, too.
    if (!isKnown) data.setnServerID(0);
    accountLabel_->setText(isKnown ? data.getsAccount() : text("LOGIN_Regist"));
    fitWidth(accountLabel_, kRoomOnCell);
}

void KovLoginLayer::resetServerInfo(KovLoginData& data) {
    // Of a remembered account only the number is known until the list names its server.
    const bool isChosen =
        data.getnServerID() != 0 && !data.getsServerInfo().empty() && !manager().getvZoneList().empty();
    // Written back into the data, not only shown: the start button's colour, the badge and
    // onLoginGameMenuClick() all read this state. A remembered server 7 with no list yet counts as
    // unchosen, so an old "closed" can't grey the button.
    if (!isChosen) data.setnServerState(ServerState::unchosen);
    serverLabel_->setText(isChosen ? data.getsServerInfo() : text("LOGIN_ChooseServer"));
    fitWidth(serverLabel_, kRoomOnCell);

    setGrey(*startButton_, data.getnServerState() == ServerState::closed);
    // Each reset places a new badge, so the old one has to go first or they would pile up. A state
    // without a picture ends up with none.
    serverButton_->removeChildByTag(kBadgeTag);
    const std::string badge = KovLoginManager::getZoneStateImage(data.getnServerState());
    if (!badge.empty()) placePicture(serverButton_, badge, {{}, {1, 1}, 0, kBadgeTag, {1, 1}});
}

// --- the way to the login server ---

void KovLoginLayer::showSDKLogin() { U8SDKInterface::getInstance()->login(); }

// Taken back at the top of onLoginAfterVerify(), for a failed login as well.
void KovLoginLayer::onLoginBeforeVerify() { scenes().SetWaitNetLayer(true); }

void KovLoginLayer::onLoginAfterVerify(const U8LoginResult& result) {
    scenes().SetWaitNetLayer(false);
    // Reset before the error is looked at, so that after a failed change of accounts the next
    // onEnter() asks the channel itself.
    scenes().setbSpecialSwitchAccaut(false);
    if (!result.error.empty()) return features().errorBox(result.error, {});

    logInfo("the channel knows the player as %s", result.username.c_str());
    // The answer goes into the new login data, while the start button goes on reading
    // getpLoginData(). That is why only the account's cell is refreshed here, and from `pending`.
    KovLoginData& pending = *manager().getpNewLoginData();
    pending.setsAccount(result.username);
    pending.setsPassword(result.token);
    resetAccountInfo(pending);
    // Without an update screen nobody would post MSG_LG_VersionUpdate here, so its handler is
    // called directly.
    if (!features().updateScreen) return onVersionUpdateEnd();
    scenes().ShowAutoUpdateLayer(true);
    // The value stays the same; the call matters for the drawing order alone and isn't idle.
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
    // The request goes out only over a connection that stands; otherwise nothing is sent from
    // here.
    if (manager().connectLoginServer(true)) manager().onLogin_Req();
}

void KovLoginLayer::onShowNotice(const RuvEntity::CMD_LG_LTC_NOTICE& notice) {
    KovLoginNoticeLayer::show(notice.tittle(), notice.content());
}

// --- the buttons ---

void KovLoginLayer::onAccountMenuClick() {
    play(UiSound::ok);
    // A successful answer takes the whole way again, through the update to a new connection.
    showSDKLogin();
}

void KovLoginLayer::onZoneMenuClick() {
    play(UiSound::ok);
    // Remembers the click until the list arrives, and stays false if no request went out. The
    // start button's request leaves this flag alone, so its answer doesn't open the list by
    // itself.
    opensZoneLayer_ = manager().onServerList_Req();
}

void KovLoginLayer::openZoneLayer() {
    // The exchange uses the click up: further updates of the list don't put a second layer on top
    // of the first.
    if (std::exchange(opensZoneLayer_, false)) addChild(KovZoneListLayer::create(), kZoneListZ);
}

void KovLoginLayer::onLoginGameMenuClick() {
    const KovLoginData& data = *manager().getpLoginData();
    const bool isLoggedIn = !data.getsToken().empty(), isClosed = data.getnServerState() == ServerState::closed;
    // The sound is chosen before the checks below, from the same three conditions. A new reason to
    // refuse has to be added in both places, or the wrong sound is played.
    play(isLoggedIn && data.hasGateway() && !isClosed ? UiSound::ok : UiSound::refuse);
    if (!isLoggedIn) return showSDKLogin();
    // As long as there is no list, the player has nothing to choose from; it is requested first,
    // and the call to choose a server comes only with a later click.
    if (!data.hasGateway() && !manager().hasServerList()) {
        manager().onServerList_Req();
        return;
    }
    if (!data.hasGateway()) return features().toast(text("LOGIN_SELECT_SERVER"));
    // Tested last, because the state says something only about a server that has been chosen.
    if (isClosed) return features().toast(whyClosed(data.getsServerInfo(), data.getsTips()));

    const auto& files = KovJsonManager::sharedInstance()->GetResListFromResType(ResourceType::common);
    const auto loaded = [this] { onLoadedPublicRes(); };
    // First of two loads: this one brings the common files and ends in onLoadedPublicRes(), which
    // starts the second; that one ends in onInitData().
    scenes().StartLoading(this, loaded, files, false, true);
}

// The doors stay shut until the next scene, or a failure, opens them.
void KovLoginLayer::onLoadedPublicRes() {
    const auto loaded = [this] { onInitData(); };
    scenes().StartLoadingEx(this, loaded, scenes().initPublicRes(), false, true);
}

// The request waits for both loads, so the game server isn't asked before the common and public
// resources have been through loading.
void KovLoginLayer::onInitData() { manager().onLoginGameServer_Req(); }
