/*
 * Holds the account pages in one panel with three tabs and puts popups over it. Each change of
 * page takes the same path: a notification calls openPage, which sets up the tabs if need be and
 * opens one, and the tab's callback has showPage swap the page. The first tab stands for either
 * the account's page or the quick registration, and first_ says which. Pages with fields share one
 * keyboard lift, which moves the base with the panel and tabs together.
 */
#include "Classes/login/accounts/KovAccountManageLayer.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/loading/KovResManager.h"
#include "Classes/framework/screens/KovBaseView.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/screens/Mask.h"
#include "Classes/framework/text/Text.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/login/accounts/KovAccountBindLayer.h"
#include "Classes/login/accounts/KovAccountChangeLayer.h"
#include "Classes/login/accounts/KovAccountInfoLayer.h"
#include "Classes/login/accounts/KovFindAccountLayer.h"
#include "Classes/login/accounts/KovFindPSWDLayer.h"
#include "Classes/login/accounts/KovModifyPSWDLayer.h"
#include "Classes/login/accounts/KovRegisterLayer.h"
#include "Classes/login/accounts/KovRegisterManualLayer.h"
#include "Classes/login/accounts/KovRegisterQuickLayer.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/fields/KeyboardLift.h"
#include "Classes/ui/lists/Tabs.h"
#include "Classes/ui/widgets/KovScanLineLayer.h"
#include "engine/app/Director.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr Color kDim{127, 127, 127};
constexpr Size kBase{808, 552}, kPanel{604, 540}, kScanned{584, 384};
constexpr Spot kReturn{{10, -10}, {0, 1}, 0, Node::kNoTag, {0, 1}};
constexpr Spot kPanelAt{{6, 6}, {0, 0}, 1}, kPicture{{0, -8}, {0.5f, 1}, 0, Node::kNoTag, {0.5f, 1}},
    kScan{{10, 8}, {0, 0}};
constexpr Spot kTabs{{600, 409}, {0, 0}};  // tucked behind the panel
constexpr Point kTabStep{0, -76};
constexpr Lettering kOnTab{28, {255, 255, 255}, 3, {12, 26, 28}, -4};
constexpr TabLook kLook{{"Public_Btn_YeQian_2_N.png", kOnTab, {0, 2}},
                        {"Public_Btn_YeQian_2_S.png", kOnTab, {0, 2}},
                        static_cast<int>(UiSound::tab)};

void KovAccountManageLayer::show() { scenes().getCurrentScene()->addChild(create()); }

KovAccountManageLayer* KovAccountManageLayer::create() { return make<KovAccountManageLayer>(); }

// The order matters: openPage needs the base, panel and lift from initBG. It also makes the tabs,
// so they exist before any notification can ask for the second or third.
bool KovAccountManageLayer::init() {
    initBG();
    observeScreens();
    const bool isLoggedIn = !KovLoginManager::getInstance()->getpLoginData()->getsAccount().empty();
    openPage(isLoggedIn ? Page::accountInfo : Page::quickRegistration);
    return true;
}

void KovAccountManageLayer::onExit() {
    // The picture may still be loading, and its callback uses this layer, so the request is
    // cancelled before the layer is gone.
    KovResManager::sharedInstance()->cancel(this);
    KovResManager::sharedInstance()->removeImageForTarget(this);
    Screen::onExit();
}

void KovAccountManageLayer::initBG() {
    const Size screen = director().visibleSize();
    pMaskLayer = createMask(true);
    scenes().getpDeviceLayer()->addChild(pMaskLayer);
    pUILayer = KovRootUILayer::DrawRootUILayer(screen.width, screen.height, 0.5f, 0.5f, kCenter, true);
    // The login hasn't shown it yet, and it is too large for the frame in which the screen opens.
    KovResManager::sharedInstance()->loadAsync(KovBaseView::kCommonBackground, this, [this](const KovResResult&) {
        // By the time the picture arrives the panel is already there; the order of -1 puts it
        // behind all the same.
        placePicture(pUILayer, KovBaseView::kCommonBackground, middle({}, -1))->setColor(kDim);
    });
    placeButton(pUILayer, "Public_Btn_FanHui_N.png", kReturn, [this] {
        play(UiSound::close);
        onClose();
    });

    base_ = placeNineSlice(pUILayer, "Image/Public/BG/Public_BG_TouMingDi.png", kBase, middle());
    lift_ = KeyboardLift::create(base_);
    // Remembers whether the keyboard is up, for the touch listener that showPage gives to each
    // page.
    lift_->setTurned([this](bool isRising) { isRaised_ = isRising; });
    panel_ = placeNineSlice(base_, "Image/Public/BG/Public_DengLuYuTanKuang.png", kPanel, kPanelAt);
    placePicture(panel_, "Image/Login/Login_MG_Gate.png", kPicture);
    place(panel_, scanLine_ = KovScanLineLayer::create(scaled(kScanned)), kScan);
}

// Pages and popups know nothing of each other. They say what the player wants to see next.
void KovAccountManageLayer::observeScreens() {
    // Registers each action under this layer as the observer and drops the notification's
    // argument, which none of them needs.
    const auto on = [this](const char* name, std::function<void()> act) {
        notifications().observe(this, name, [act = std::move(act)](Object*) { act(); });
    };
    on("MSG_LG_RegisterTab_Click", [this] { openPage(Page::quickRegistration); });
    on("MSG_LG_ManualRegisterTab_Click", [this] { openPage(Page::manualRegistration); });
    on("MSG_LG_AccountInfoTab_Click", [this] { openPage(Page::accountInfo); });
    on("MSG_LG_AccountChangeTab_Click", [this] { openPage(Page::change); });

    // On the panel's layer, so that they leave with it.
    on("MSG_LG_RegisterByKeyBtn_Event", [this] { pUILayer->addChild(KovRegisterQuickLayer::create()); });
    on("MSG_LG_FindACCOUNT_Click", [this] { pUILayer->addChild(KovFindAccountLayer::create()); });
    on("MSG_LG_FindPSWD_Click", [this] { pUILayer->addChild(KovFindPSWDLayer::create()); });
    on("MSG_LG_ModifyPSWD_Click", [this] { pUILayer->addChild(KovModifyPSWDLayer::create()); });
    on("MSG_LG_AccountBind_Click", [this] { pUILayer->addChild(KovAccountBindLayer::create()); });
    // Posted by leaveAccountScreens, either from a popup's button or after a login that succeeded.
    on("MGS_LG_CloseRegister_Click", [this] { onClose(); });
}

// --- tabs ---

void KovAccountManageLayer::setTabs(Page first) {
    first_ = first;
    // The old tabs go before the new ones are made, since the first title can't be known until it
    // is clear whether somebody is logged in.
    if (tabs_) tabs_->removeFromParent();
    const char* const title = first == Page::accountInfo ? "LOGIN_AccountManage" : "LOGIN_RegistQuick";
    tabs_ = Tabs::create(kLook, {text(title), text("LOGIN_RegistManual"), text("LOGIN_AccountChange")}, kTabStep,
                         [this](int tab) {
                             // In the order of the titles above. first_ is read at the time of the
                             // tap, not when the tabs are made.
                             const Page pages[] = {first_, Page::manualRegistration, Page::change};
                             showPage(pages[tab]);
                         });
    place(base_, tabs_, kTabs);
}

// The account's page and the quick registration both open tab 0 and build the tabs anew, because
// the title differs. The manual registration opens tab 1 and the change tab 2, on the tabs that
// are there. No page is created here; that happens in the tabs' callback.
void KovAccountManageLayer::openPage(Page page) {
    const bool isFirst = page == Page::accountInfo || page == Page::quickRegistration;
    if (isFirst || !tabs_) setTabs(page);
    tabs_->open(isFirst ? 0 : page == Page::manualRegistration ? 1 : 2);
}

// Makes a new page at each call, so what was typed is lost when the player changes tabs. Only the
// two pages with fields get the lift.
Node* KovAccountManageLayer::createPage(Page page) const {
    switch (page) {
        case Page::accountInfo:
            return KovAccountInfoLayer::create();
        case Page::quickRegistration:
            return KovRegisterLayer::create();
        case Page::manualRegistration:
            return KovRegisterManualLayer::create(*lift_);
        case Page::change:
            return KovAccountChangeLayer::create(*lift_);
    }
    // Reached only by a value outside the enum; showPage uses the result without a test, so a new
    // kind of page needs its own case.
    return nullptr;
}

void KovAccountManageLayer::showPage(Page page) {
    // Takes the old page off first, so that the panel never holds two.
    if (page_) page_->removeFromParent();
    page_ = createPage(page);
    // With the keyboard open, a tap beside the page's own buttons only closes it.
    page_->listenToTouches({[this](Touch&) { return isRaised_; }, {}, {}, {}, true});
    // Both corner and anchor are the lower left, so a page's coordinates are those of the panel.
    place(panel_, page_, {{}, {0, 0}});
    // Starts the scan from the top again for each page.
    if (scanLine_) scanLine_->setLineTop();
}

// Uses no member after the removal, as the parent may have held the last reference. The
// notification follows, so its listeners run when this screen has already left.
void KovAccountManageLayer::onClose() {
    removeFromParent();
    notifications().post("MSG_LG_Refresh");
}
