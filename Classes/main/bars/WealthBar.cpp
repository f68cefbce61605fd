/*
 * Shows three counters side by side and keeps their numbers current. Gold and cash are written
 * when their messages arrive, while stamina is read again every second by a timer. The same timer
 * replaces the stamina panel for as long as a finger holds it open, because that panel is a still
 * picture of its moment.
 */
#include "Classes/main/bars/WealthBar.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/main/HubSounds.h"
#include "Classes/main/bars/StaminaPanel.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Scheduler.h"

using namespace engine;

constexpr Size kCounter{168, 42};
constexpr float kStep = 184, kMiddle = kCounter.height / 2;
constexpr float kIcon = 18, kNumber = 104, kLimit = 102;  // from the counter's left edge
// Centred under the second counter, at 184 + 84 = 268, so that the wide panel stays within the bar
// although it belongs to the first one.
constexpr Point kInfoBelow{kStep + kCounter.width / 2, -6};
constexpr float kPulse = 1.5f;

constexpr Lettering kNumbers{22, {255, 255, 255}, 2, kNightBlue, -3};

static void show(Label* label, int number) {
    label->setText(std::to_string(number));
    // A label that nobody can see takes the new number without a pulse.
    if (!label->isShown() || !label->isOnStage()) return;
    // A change during a pulse would otherwise leave two scalings at work on one label. The new
    // pulse starts from whatever size the label has and still ends at 1.
    label->stopAllActions();
    label->run(sequence({scaleTo(0.15f, kPulse), scaleTo(0.35f, 1)}));
}

static void onCashAddButton() {
    play(HubSound::tap);
    features().dollarFactory();
}

static void onGoldAddButton() {
    play(HubSound::tap);
    sayNotOpen();
}

static void onOilAddButton() { player().onBuyStamina(); }

WealthBar* WealthBar::create(const std::string& background) { return make<WealthBar>(background); }

bool WealthBar::init(const std::string& background) {
    setContentSize(scaled(Size{2 * kStep + kCounter.width, kCounter.height}));
    KovMovableSprite* const oil = addCounter(0, background, "Main_Oil_N.png", onOilAddButton);
    // addCounter has given the ground the same click as the icon. It is taken off again here, so
    // that holding the ground opens the panel and only the icon leads to buying.
    oil->setClickEvent(nullptr, {});
    oil->setLongPressEvent(
        this, [this] { addStaminaInfo(); }, [this] { removeStaminaInfo(); });
    addCounter(1, background, "Main_Gold_N.png", onGoldAddButton);
    cashButton_ = addCounter(2, background, "Main_Cash_N.png", onCashAddButton);

    stamina_ = placeLabel(this, "", kNumbers, {{kNumber, kMiddle}, {1, 0.5f}});
    staminaLimit_ = placeLabel(this, "", kNumbers, {{kLimit, kMiddle}, {0, 0.5f}});
    gold_ = placeLabel(this, "", kNumbers, {{kStep + kNumber, kMiddle}});
    cash_ = placeLabel(this, "", kNumbers, {{2 * kStep + kNumber, kMiddle}});

    follow(this, {"MSG_GOLD_Update"}, [this] { onGoldUpdate_Noti(); });
    follow(this, {"MSG_COIN_Update"}, [this] { onCoinUpdate_Noti(); });
    onStaminaUpdate_Noti();
    scheduler().every(this, "second", 1, [this](float) {
        freshStaminaInfo();
        onStaminaUpdate_Noti();
    });
    return true;
}

// Ground and icon both get the handler, but the ground is what comes back, for callers that change
// its events or lead the tutorial to it.
KovMovableSprite* WealthBar::addCounter(int place, const std::string& background, const std::string& icon,
                                        KovMovableSprite::Handler more) {
    const float x = kStep * static_cast<float>(place);
    KovMovableSprite* const ground = placeButton(this, background, {{x, 0}, {0, 0}}, more);
    placeButton(this, icon, {{x + kIcon, kMiddle}}, more);
    return ground;
}

// The names differ between label and player data: gold_ shows getnDiamond, cash_ shows getnCoin.
void WealthBar::onGoldUpdate_Noti() { show(gold_, player().getnDiamond()); }
void WealthBar::onCoinUpdate_Noti() { show(cash_, player().getnCoin()); }

void WealthBar::onStaminaUpdate_Noti() {
    const KovStamina& stamina = *player().getpStamina();
    // The timer comes here each second, so the text is compared first, or the number would pulse
    // without any news.
    if (stamina_->text() != std::to_string(stamina.getnCurrStamina())) show(stamina_, stamina.getnCurrStamina());
    staminaLimit_->setText("/" + std::to_string(stamina.getnCurrMaxStamina()));
}

void WealthBar::addStaminaInfo() {
    // Taking the old panel away first keeps it at one, and lets freshStaminaInfo use this method
    // as a refresh.
    removeStaminaInfo();
    info_ = placeStaminaPanel(this, {kInfoBelow, {0.5f, 1}, 1});
}

void WealthBar::freshStaminaInfo() {
    if (info_) addStaminaInfo();
}

void WealthBar::removeStaminaInfo() {
    // The member is emptied first, while the local reference keeps the node alive until it has
    // left its parent.
    if (const Ref<Node> old = std::exchange(info_, nullptr)) old->removeFromParent();
}
