/*
 * Plays the part of a login service without asking one: it finds or makes up an account name, adds
 * a random token and hands both to the game's callback. Answers go through runOnMainThread, and
 * init has to come before them, since it stores whom to call. Login and switching share one path,
 * verify, which picks the account by usesSecondAccount_. The exit box leads back into the same
 * methods, and what the game reports is merely logged.
 */
#include "desktop/DesktopChannel.h"

#include "Classes/framework/screens/KovDeviceLayer.h"
#include "Classes/login/accounts/AccountFile.h"
#include "Classes/ui/boxes/Panel.h"
#include "Classes/ui/boxes/PanelButton.h"
#include "engine/app/MainThread.h"
#include "engine/app/Platform.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/files/Files.h"
#include "engine/files/UserDefaults.h"

using namespace engine;

constexpr const char *kFirstAccount = "account.txt", *kSecondAccount = "second-account.txt";
constexpr const char* kMadeUp = "player";  // and six digits
// One above DeviceZ::loading, so that the box also covers what lies at that height.
constexpr int kOverTheGame = DeviceZ::loading + 1;

// The four gaps take the buttons in the order in which sdkExit passes them.
constexpr const char* kBox = R"(
    <Scale9Sprite src="Image/Public/BG/Public_V2_ErJiMianBanDi01.png" width="510" height="340">
        <Label size="28" color="169,223,234" y="250" adjustX="0.5" anchor="0.5,0.5">Leave the game?</Label>
        <Menu>%s%s%s%s</Menu>
    </Scale9Sprite>)";
constexpr float kLeft = 85, kRight = 277, kUpper = 140;
constexpr float kWideLeft = 38, kWideRight = 262, kLower = 50;
constexpr ButtonLook kWideButton{"Public_V2_Btn_ChaKan_Chang", kBlueButton.color};

// Digits are joined as characters, so leading zeros stay and the length is always the count asked
// for.
static std::string randomDigits(int count) {
    std::string digits;
    while (count-- > 0) digits += static_cast<char>('0' + randomNumber() % 10);
    return digits;
}

// The first line only: account() ends the name with a line break, which must not become part of
// it. Without a break the whole content counts, and empty content gives an empty name.
static std::string nameIn(const char* file) {
    const std::string content = files().read(files().writablePath() + file);
    return content.substr(0, content.find_first_of("\r\n"));
}

// What else knows the made-up name whose file is gone: older settings, or the game's list of who has logged in.
static std::string recoveredName(bool isSecond) {
    const std::string older = userDefaults().getString(isSecond ? "DesktopSecondAccount" : "DesktopAccount");
    if (!older.empty() || isSecond) return older;
    for (const KovLoginData& known : readAccountList()) {
        const std::string name = known.getsAccount();
        // With 0 as its start, rfind matches at the very beginning or not at all. The second
        // account's name is passed over, or both accounts would lead to the same progress.
        if (name.rfind(kMadeUp, 0) == 0 && name != nameIn(kSecondAccount)) return name;
    }
    return {};
}

// Looks in order of trust: the setting, the file, a name still unwritten, a recovered one, and
// last a new one. A name that could not be written stays in unwritten_, so the next call answers
// the same one and tries the disk again.
std::string DesktopChannel::account() {
    const std::string given = platform().setting("account");
    // The setting names the first account only; otherwise a switch would end up at the same name.
    if (!given.empty() && !usesSecondAccount_) return given;

    const char* const file = usesSecondAccount_ ? kSecondAccount : kFirstAccount;
    if (const std::string kept = nameIn(file); !kept.empty()) return kept;
    // The flag serves as index: false is 0, the first account, and true is 1, the second.
    std::string& name = unwritten_[usesSecondAccount_];
    if (name.empty()) name = recoveredName(usesSecondAccount_);
    if (name.empty()) name = kMadeUp + randomDigits(6);
    // The name is all that leads to the player's progress, so it is on the disk before anybody uses it.
    return writeFile(files().writablePath() + file, name + '\n') ? std::exchange(name, {}) : name;
}

void DesktopChannel::init(U8SDKCallback* game) {
    game_ = game;
    verifying_ = usesSecondAccount_ = false;
    runOnMainThread([this] { game_->onPlatformInit(); });
}

void DesktopChannel::login() { verify(false); }
void DesktopChannel::switchAccount() { verify(true); }

// One answer for all who ask while it is on its way.
void DesktopChannel::verify(bool isSwitch) {
    // Sets the flag and reads its old value in one go. Whoever comes second leaves before the
    // account is flipped, so two quick switches count as one.
    if (std::exchange(verifying_, true)) return;
    // Has to come before account(), which chooses the file by this flag.
    if (isSwitch) usesSecondAccount_ = !usesSecondAccount_;
    const Ref<U8LoginResult> result(new U8LoginResult);
    result->username = account();
    result->token = randomDigits(32);
    result->isSwitchAccount = isSwitch;
    runOnMainThread([this, result] {
        game_->onBeforeVerify();
        // Handed over only once onBeforeVerify has returned. Both lambdas hold their own Ref,
        // which keeps the result alive until the game has it.
        runOnMainThread([this, result] {
            // Cleared before the callback, so that the game can ask for another login from within
            // it.
            verifying_ = false;
            game_->onAfterVerify(result);
        });
    });
}

// The choice of account stays as it is, so a later login comes back to the same one.
void DesktopChannel::logout() {
    runOnMainThread([this] { game_->onLogout(); });
}

// The box is the channel's, not the game's: it lies over whatever the game shows, and on none of its stacks.
void DesktopChannel::sdkExit() {
    // Asked again while the box is showing, it closes the box instead of opening another.
    if (box_ && box_->isOnStage()) return box_->close();
    const auto answer = [](std::function<void()> then) {
        return Panel::closing(UiSound::ok, std::move(then), KovAnimationType::none);
    };
    // The first argument of each panelButton has to match a key in the list of answers below. An
    // empty function there means that the box just closes.
    box_ = Panel::create(KovLayerIndex::none,
                         markup(kBox, panelButton("stay", {kLeft, kUpper}, kBlueButton, "Stay"),
                                panelButton("leave", {kRight, kUpper}, kGoldButton, "Leave"),
                                panelButton("switch", {kWideLeft, kLower}, kWideButton, "Switch account"),
                                panelButton("logout", {kWideRight, kLower}, kWideButton, "Log out")),
                         {{"stay", answer({})},
                          {Panel::kOutside, answer({})},
                          {"leave", answer(quit_)},
                          {"switch", answer([this] { switchAccount(); })},
                          {"logout", answer([this] { logout(); })}});
    box_->setZ(kOverTheGame);
    box_->getpUILayer()->setZ(kOverTheGame);
}

void DesktopChannel::submitGameData(const U8GameData& data) {
    logInfo("channel: %s (level %d) plays on %s", data.roleName.c_str(), data.roleLevel, data.serverName.c_str());
}

void DesktopChannel::customEvent(const char* name) { logInfo("analytics: %s", name); }

void DesktopChannel::guideEvent(int server, int step, const char* commander) {
    logInfo("analytics: server %d, step %d, %s", server, step, commander);
}
