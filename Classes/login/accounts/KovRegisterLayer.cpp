#include "Classes/login/accounts/KovRegisterLayer.h"

#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/login/KovLoginManager.h"
#include "Classes/login/accounts/AccountParts.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr Point kFirstLine{302, 312}, kStep{0, -50}, kButton{302, 96};
constexpr Color kInk{12, 26, 28};
constexpr Lettering kPlain{30, {177, 230, 236}, 4, kInk, -6}, kBright{30, {64, 240, 242}, 4, kInk, -6};

KovRegisterLayer* KovRegisterLayer::create() { return make<KovRegisterLayer>(); }

bool KovRegisterLayer::init() {
    placeLabel(this, text("LOGIN_QR_TEXT_1"), kPlain, {kFirstLine});
    placeLabel(this, text("LOGIN_QR_TEXT_2"), kBright, {kFirstLine + kStep});
    placeLabel(this, text("LOGIN_QR_TEXT_3"), kPlain, {kFirstLine + kStep * 2});
    placeFinishButton(this, "LOGIN_QR", kButton, [] {
        play(UiSound::ok);
        logInfo("the player asks for an account");
        KovLoginManager::getInstance()->onQuickRegist_Req();
    });
    notifications().observe(this, "MSG_LG_RegisterByKeyBtn_Success",
                            [](Object*) { notifications().post("MSG_LG_RegisterByKeyBtn_Event"); });
    return true;
}
