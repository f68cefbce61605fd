#include "Classes/login/accounts/KovRegisterQuickLayer.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/login/accounts/AccountParts.h"
#include "Classes/ui/fields/KovSNTextFieldTTFCursor.h"

using namespace engine;

constexpr FormColumns kColumns{110, 260, 380};
constexpr float kAccount = 292;
constexpr FormField kPassword{"LOGIN_AC_PSWD", nullptr, 218, 150, kLongestPassword};
constexpr Spot kHint{{260, 166}, {0, 0.5f}};
constexpr Point kFinish{380, 82};

KovRegisterQuickLayer* KovRegisterQuickLayer::create() { return make<KovRegisterQuickLayer>(); }

bool KovRegisterQuickLayer::init() {
    initPopup("LOGIN_RegistQuick");
    const KovLoginData& made = *KovLoginManager::getInstance()->getpNewLoginData();
    placeAccount(pBG, kColumns, "LOGIN_AC_ACCOUNT", made.getsAccount(), kAccount);
    password_ = placeField(pBG, *lift_, kColumns, kPassword);
    password_->setbIsSimple(true);
    password_->setString(made.getsPassword());
    placeLink(pBG, "LOGIN_PSWD_CLICK", kHint, [this] { password_->attachWithIME(); });
    placeFinishButton(pBG, "LOGIN_Finish", kFinish, [this] { onFinish(); });
    leaveAfterLogin(this);
    return true;
}

void KovRegisterQuickLayer::onFinish() {
    KovLoginManager& manager = *KovLoginManager::getInstance();
    if (password_->getString() != manager.getpNewLoginData()->getsPassword()) return;
    play(UiSound::ok);
    manager.onLogin_Req();
}
