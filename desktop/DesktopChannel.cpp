#include "desktop/DesktopChannel.h"

#include "Classes/ui/Panel.h"
#include "Classes/ui/PanelButton.h"
#include "engine/app/MainThread.h"
#include "engine/app/Platform.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/files/UserDefaults.h"

using namespace engine;

constexpr const char* kAccount = "DesktopAccount";

constexpr const char* kBox =
    "<Scale9Sprite src=\"Image/Public/BG/Public_V2_ErJiMianBanDi01.png\" width=\"510\" height=\"340\">"
    "<Label size=\"28\" color=\"169,223,234\" y=\"250\" adjustX=\"0.5\" anchor=\"0.5,0.5\">Leave the game?</Label>"
    "<Menu>%s%s%s%s</Menu>"
    "</Scale9Sprite>";
constexpr float kLeft = 88, kRight = 280, kUpper = 140, kLower = 50;

static std::string randomDigits(int count) {
    std::string digits;
    while (count-- > 0) digits += static_cast<char>('0' + randomNumber() % 10);
    return digits;
}

static std::string newAccount() {
    const std::string name = "player" + randomDigits(6);
    userDefaults().setString(kAccount, name);
    return name;
}

static std::string account() {
    if (const std::string given = platform().setting("account"); !given.empty()) return given;
    const std::string kept = userDefaults().getString(kAccount);
    return kept.empty() ? newAccount() : kept;
}

void DesktopChannel::init(U8SDKCallback* game) {
    game_ = game;
    runOnMainThread([this] { game_->onPlatformInit(); });
}

void DesktopChannel::login() { verify(account(), false); }
void DesktopChannel::switchAccount() { verify(newAccount(), true); }

// One answer for all who ask while it is on its way.
void DesktopChannel::verify(const std::string& name, bool isSwitch) {
    if (std::exchange(verifying_, true)) return;
    const Ref<U8LoginResult> result(new U8LoginResult);
    result->username = name;
    result->token = randomDigits(32);
    result->isSwitchAccount = isSwitch;
    runOnMainThread([this, result] {
        game_->onBeforeVerify();
        runOnMainThread([this, result] {
            verifying_ = false;
            game_->onAfterVerify(result);
        });
    });
}

void DesktopChannel::logout() {
    runOnMainThread([this] { game_->onLogout(); });
}

void DesktopChannel::sdkExit() {
    if (box_) return box_->close();
    const auto answer = [](std::function<void()> then) {
        return [then = std::move(then)](Panel& panel) {
            panel.close(KovAnimationType::shrink);
            then();
        };
    };
    box_ = openPanel(KovLayerIndex::none,
                     markup(kBox, panelButton("stay", {kLeft, kUpper}, kBlueButton, "Stay"),
                            panelButton("leave", {kRight, kUpper}, kGoldButton, "Leave"),
                            panelButton("switch", {kLeft, kLower}, kBlueButton, "Account"),
                            panelButton("logout", {kRight, kLower}, kBlueButton, "Log out")),
                     {{"stay", answer([] {})},
                      {Panel::kOutside, answer([] {})},
                      {"leave", answer(quit_)},
                      {"switch", answer([this] { switchAccount(); })},
                      {"logout", answer([this] { logout(); })}});
}

void DesktopChannel::submitGameData(const U8GameData& data) {
    logInfo("channel: %s (level %d) plays on %s", data.roleName.c_str(), data.roleLevel, data.serverName.c_str());
}

void DesktopChannel::customEvent(const char* name) { logInfo("analytics: %s", name); }

void DesktopChannel::guideEvent(int server, int step, const char* commander) {
    logInfo("analytics: server %d, step %d, %s", server, step, commander);
}
