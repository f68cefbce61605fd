#include "Classes/login/accounts/KovRegisterManualLayer.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/login/accounts/AccountParts.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/fields/KovSNTextFieldTTFCursor.h"
#include "engine/text/Utf8.h"

using namespace engine;

constexpr FormColumns kColumns{48, 184, 372};
constexpr FormField kAccount{"LOGIN_RM_ACCOUNT", "LOGIN_ACCOUNT_DEFAULT", 322, 100, kLongestAccount},
    kPassword{"LOGIN_RM_PSWD", "LOGIN_PSWD_DEFAULT", 250, 120, kLongestPassword, true},
    kRepeat{"LOGIN_RM_PSWD2", "LOGIN_PSWD_DEFAULT", 178, 140, kLongestPassword, true};
constexpr Point kFinish{302, 80};
constexpr int kShortestAccount = 7;

KovRegisterManualLayer* KovRegisterManualLayer::create(KeyboardLift& lift) {
    return make<KovRegisterManualLayer>(lift);
}

bool KovRegisterManualLayer::init(KeyboardLift& lift) {
    account_ = placeField(this, lift, kColumns, kAccount);
    password_ = placeField(this, lift, kColumns, kPassword);
    repeat_ = placeField(this, lift, kColumns, kRepeat);
    placeFinishButton(this, "LOGIN_Finish", kFinish, [this] { onFinish(); });
    leaveAfterLogin(this);
    return true;
}

static int lengthOf(const std::string& text) {
    int length = 0;
    for (size_t at = 0; at < text.size(); ++length) nextCharacter(text, at);
    return length;
}

void KovRegisterManualLayer::onFinish() {
    const int length = lengthOf(account_->getString());
    if (length < kShortestAccount || length > kLongestAccount)
        return KovWarningBox::refuse(text("LOGIN_ACCOUNT_FORMAT_ERROR_1"));
    if (password_->getString() != repeat_->getString()) return KovWarningBox::refuse(text("LOGIN_RM_PSWD_ERROR"));

    play(UiSound::ok);
    KovLoginManager& manager = *KovLoginManager::getInstance();
    manager.getpNewLoginData()->clearData();  // nothing of an account that was chosen before
    manager.getpNewLoginData()->setsAccount(account_->getString());
    manager.getpNewLoginData()->setsPassword(password_->getString());
    manager.onManualRegist_Req();
}
