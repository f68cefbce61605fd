/*
 * Shows the current account's name and offers the ways on from there. The page opens nothing
 * itself: its buttons post notifications, and KovAccountManageLayer puts up the popup or page that
 * belongs to each.
 */
#include "Classes/login/accounts/KovAccountInfoLayer.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/login/accounts/AccountParts.h"
#include "Classes/ui/PanelParts.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr FormColumns kColumns{48, 168, 388};
constexpr float kAccount = 322;
constexpr Lettering kOnSilver{28, kNightBlue};
constexpr Point kPassword{302, 236}, kBind{302, 164}, kQuit{302, 72};

KovAccountInfoLayer* KovAccountInfoLayer::create() { return make<KovAccountInfoLayer>(); }

static void placeWay(Node* page, const char* words, Point at, const char* notification) {
    placeButton(page, "Public_Btn_YinSeChangKuang_N.png", {at}, text(words), kOnSilver, posting(notification));
}

bool KovAccountInfoLayer::init() {
    // The name is read once, which is enough because the page is created anew each time it is
    // shown.
    placeAccount(this, kColumns, "LOGIN_AI_ACCOUNT", KovLoginManager::getInstance()->getpLoginData()->getsAccount(),
                 kAccount);
    placeWay(this, "LOGIN_AI_CHANGE_PSWD", kPassword, "MSG_LG_ModifyPSWD_Click");
    placeWay(this, "LOGIN_AI_ACCOUNT_BIND", kBind, "MSG_LG_AccountBind_Click");
    placeFinishButton(this, "LOGIN_AI_QUIT", kQuit, [] {
        play(UiSound::ok);
        // Logs out before the notification, which makes KovAccountManageLayer replace this page
        // with the quick registration and rename the first tab.
        KovLoginManager::getInstance()->quit();
        notifications().post("MSG_LG_RegisterTab_Click");
    });
    return true;
}
