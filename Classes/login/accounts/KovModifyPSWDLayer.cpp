#include "Classes/login/accounts/KovModifyPSWDLayer.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/login/accounts/AccountParts.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/fields/KovSNTextFieldTTFCursor.h"

using namespace engine;

constexpr FormColumns kColumns{50, 220, 320};
constexpr FormField kOld{"LOGIN_MPW_OLD_PSWD", nullptr, 300, 100, kLongestPassword, true},
    kNew{"LOGIN_MPW_NEW_PSWD", "LOGIN_PSWD_DEFAULT", 232, 150, kLongestPassword, true},
    kRepeat{"LOGIN_MPW_NEW_PSWD2", "LOGIN_PSWD_DEFAULT", 164, 170, kLongestPassword, true};
constexpr Spot kForgotten{{556, 300}, {0, 0.5f}};
constexpr Point kFinish{380, 76};

KovModifyPSWDLayer* KovModifyPSWDLayer::create() { return make<KovModifyPSWDLayer>(); }

bool KovModifyPSWDLayer::init() {
    initPopup("LOGIN_AI_CHANGE_PSWD");
    old_ = placeField(pBG, *lift_, kColumns, kOld);
    placeField(pBG, *lift_, kColumns, kNew);
    placeField(pBG, *lift_, kColumns, kRepeat);
    placeLink(pBG, "LOGIN_AC_FIND_PSWD", kForgotten, posting("MSG_LG_FindPSWD_Click"));
    placeFinishButton(pBG, "LOGIN_Finish", kFinish, [this] { onFinish(); });
    return true;
}

void KovModifyPSWDLayer::onFinish() {
    if (old_->getString().empty()) return KovWarningBox::refuse(text("LOGIN_MPSWD_OLDPSWD"));
    play(UiSound::ok);
    leaveAccountScreens();
}
