/*
 * Lays out the phone form on the common popup: the current account as fixed text, then a field for
 * the phone and one for the code, each known to the keyboard lift, and the buttons.
 */
#include "Classes/login/accounts/KovAccountBindLayer.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/login/accounts/AccountParts.h"

using namespace engine;

constexpr FormColumns kColumns{60, 200, 320};
constexpr float kAccount = 300;
constexpr FormField kPhone{"LOGIN_AI_PHONE", nullptr, 232, 100}, kCode{"LOGIN_RM_IDCODE", nullptr, 164, 160};
constexpr Point kGetCode{620, 232}, kFinish{380, 76};

KovAccountBindLayer* KovAccountBindLayer::create() { return make<KovAccountBindLayer>(); }

bool KovAccountBindLayer::init() {
    // Has to come first, for it makes pBG and lift_, which all the rows below need.
    initPopup("LOGIN_PHONE_BIND");
    placeAccount(pBG, kColumns, "LOGIN_AI_ACCOUNT", KovLoginManager::getInstance()->getpLoginData()->getsAccount(),
                 kAccount);
    placeField(pBG, *lift_, kColumns, kPhone);
    placeField(pBG, *lift_, kColumns, kCode);
    placeCodeButton(pBG, kGetCode, [] { play(UiSound::ok); });
    placeFinishButton(pBG, "LOGIN_Finish", kFinish, [] {
        play(UiSound::ok);
        leaveAccountScreens();
    });
    return true;
}
