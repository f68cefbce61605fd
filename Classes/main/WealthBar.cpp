/*
 * Shows three counters side by side, each a background and an icon with a number over it. Gold and
 * cash change when their notifications arrive; stamina is read again every second, and an open
 * info panel is placed anew along with it. The amounts go through `show`, which leaves an
 * unchanged label alone and otherwise sets it and may let it pulse.
 */
#include "Classes/main/WealthBar.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/KovSceneManager.h"
#include "Classes/main/HubSounds.h"
#include "Classes/main/StaminaPanel.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"

using namespace engine;

constexpr Size kCounter{168, 42};
constexpr float kStep = 184, kMiddle = kCounter.height / 2;
constexpr float kIcon = 24, kNumber = 100, kStaminaNumber = 96;  // from the counter's left edge
// Under the middle of the bar: 184 + 84 = 268, half of its 536.
constexpr Point kInfoBelow{kStep + kCounter.width / 2, -6};
constexpr float kPulse = 1.5f;

static const Lettering kNumbers{22, {255, 255, 255}, 2};

static KovProtagonistManager& player() { return *KovProtagonistManager::sharedInstance(); }

static void show(Label* label, int number) {
    const std::string digits = std::to_string(number);
    // Without this, the update of stamina would pulse every second for nothing.
    if (label->text() == digits) return;
    label->setText(digits);
    // `init` fills the labels before the bar is on the stage, so the first numbers appear without
    // a pulse.
    if (!label->isShown() || !label->isOnStage()) return;
    // A pulse still running is dropped; as `scaleTo` aims at a fixed size, the new one ends at 1
    // all the same.
    label->stopAllActions();
    label->run(sequence({scaleTo(0.15f, kPulse), scaleTo(0.35f, 1)}));
}

// The factory takes the place of the recharge screen, which led there.
static void openDollarFactory() {
    const KovLayerIndex view = scenes().getCurrentViewIndex();
    play(HubSound::tap);
    if (view == KovLayerIndex::dollarFactory) return;
    if (view == KovLayerIndex::recharge && features().dollarFactory) scenes().popView();
    features().dollarFactory();
}

static void openRecharge() {
    play(HubSound::tap);
    sayNotOpen();
}

WealthBar* WealthBar::create(const std::string& background) { return make<WealthBar>(background); }

bool WealthBar::init(const std::string& background) {
    setContentSize(scaled(Size{2 * kStep + kCounter.width, kCounter.height}));
    // Icon and background both get the handler that buys stamina. The background then loses it and
    // shows the info while pressed, so buying is left to the icon.
    KovMovableSprite* const oil = addCounter(0, background, "Main_Oil_N.png", [] { player().onBuyStamina(); });
    oil->setClickEvent(nullptr, {});
    oil->setLongPressEvent(
        this, [this] { showStaminaInfo(true); }, [this] { showStaminaInfo(false); });
    addCounter(1, background, "Main_Gold_N.png", openRecharge);
    cashButton_ = addCounter(2, background, "Main_Cash_N.png", openDollarFactory);

    // The two labels meet at 96: the amount ends there and a limit such as "/120" begins there, so
    // either may grow without covering the other.
    stamina_ = placeLabel(this, "", kNumbers, {{kStaminaNumber, kMiddle}, {1, 0.5f}});
    staminaLimit_ = placeLabel(this, "", kNumbers, {{kStaminaNumber, kMiddle}, {0, 0.5f}});
    gold_ = placeLabel(this, "", kNumbers, {{kStep + kNumber, kMiddle}});
    cash_ = placeLabel(this, "", kNumbers, {{2 * kStep + kNumber, kMiddle}});

    // The gold counter reads the player's diamonds, the cash counter his coins.
    const auto updateGold = [this](Object*) { show(gold_, player().getnDiamond()); };
    const auto updateCash = [this](Object*) { show(cash_, player().getnCoin()); };
    updateGold(nullptr);
    updateCash(nullptr);
    updateStamina();
    notifications().observe(this, "MSG_GOLD_Update", updateGold);
    notifications().observe(this, "MSG_COIN_Update", updateCash);
    scheduler().every(this, "second", 1, [this](float) {
        updateStamina();
        if (info_) showStaminaInfo(true);
    });
    return true;
}

// Returns the background, not the icon. For place 2 the background starts at 368 and the icon goes
// to 392.
KovMovableSprite* WealthBar::addCounter(int place, const std::string& background, const std::string& icon,
                                        KovMovableSprite::Handler more) {
    const float x = kStep * static_cast<float>(place);
    KovMovableSprite* const ground = placeButton(this, background, {{x, 0}, {0, 0}}, more);
    placeButton(this, icon, {{x + kIcon, kMiddle}}, more);
    return ground;
}

void WealthBar::updateStamina() {
    const KovStamina& stamina = *player().getpStamina();
    show(stamina_, stamina.getnCurrStamina());
    if (const std::string limit = "/" + std::to_string(stamina.getnCurrMaxStamina()); limit != staminaLimit_->text()) {
        staminaLimit_->setText(limit);
    }
}

void WealthBar::showStaminaInfo(bool visible) {
    // The old panel goes first, so a repeated call with true replaces it and does not stack a
    // second.
    if (const Ref<Node> old = std::exchange(info_, nullptr)) old->removeFromParent();
    if (visible) info_ = placeStaminaPanel(this, {kInfoBelow, {0.5f, 1}, 1});
}
