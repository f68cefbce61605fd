#include "Classes/login/accounts/KovFindPSWDLayer.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/login/accounts/AccountParts.h"

using namespace engine;

constexpr FormColumns kColumns{60, 200, 320};
constexpr FormField kAccount{"LOGIN_AC_ACCOUNT", "LOGIN_ACCOUNT_DEFAULT", 292, 100, kLongestAccount},
    kCode{"LOGIN_RM_IDCODE", nullptr, 180, 150};
constexpr Spot kReminder{{200, 236}, {0, 0.5f}};
constexpr Point kGetCode{620, 292}, kFinish{380, 82};

KovFindPSWDLayer* KovFindPSWDLayer::create() { return make<KovFindPSWDLayer>(); }

bool KovFindPSWDLayer::init() {
    initPopup("LOGIN_AC_FIND_PSWD");
    placeField(pBG, *lift_, kColumns, kAccount);
    placeField(pBG, *lift_, kColumns, kCode);
    Node* const reminder = placeLabel(pBG, text("LOGIN_REMIND"), {22, {248, 181, 81}}, kReminder);
    reminder->setVisible(false);
    placeCodeButton(pBG, kGetCode, [reminder] {
        play(UiSound::ok);
        reminder->setVisible(true);
    });
    placeFinishButton(pBG, "LOGIN_GET_PSWD", kFinish, [this] {
        play(UiSound::ok);
        onClose();
    });
    return true;
}
