/*
 * Asks yes-or-no questions as popups and offers ways to what a player is short of. The questions
 * all pass through ask, which takes the yes button as a struct and adds the same cancel button to
 * each. Declining first drops the active tutorial steps tied to the yes button, then runs the
 * caller's own call. The stamina request opens no box here and goes straight to the features.
 */
#include "Classes/ui/boxes/KovSelectBox.h"

#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/ui/boxes/Box.h"
#include "Classes/ui/guide/KovGuideManager.h"

using namespace engine;

constexpr Point kNoAt{88, 30}, kYesAt{280, 30};
constexpr int kOkGuideMenu = 1340095;  // how the tutorial knows the yes button

namespace {

struct Yes {
    const char* id;
    // A reference, so the look must outlive this struct; the constants passed below do.
    const ButtonLook& look;
    std::string words;
    UiSound sound;
    GuardedCall chosen;
};

}  // namespace

// Whoever declines needn't be shown the way again, least of all on a question about something else.
static void passGuide() {
    KovGuideManager& guide = *KovGuideManager::sharedInstance();
    for (const int step : guide.GetMenuStepsFromId(kOkGuideMenu)) {
        if (guide.CheckStepIdActive(step)) guide.RemoveProcessedStepId(step);
    }
}

static Panel* ask(const std::string& message, const Yes& yes, const GuardedCall& cancel = {}) {
    const auto declined = [cancel] {
        passGuide();
        cancel();
    };
    const Markup buttons = panelButton("cancelButton", kNoAt, kBlueButton, text("CANCEL")) +
                           panelButton(yes.id, kYesAt, yes.look, yes.words);
    Panel* const box = createBox(
        KovLayerIndex::selectBox, message, buttons,
        {{"cancelButton", Panel::closing(UiSound::cancel, declined)}, {yes.id, Panel::closing(yes.sound, yes.chosen)}});
    scenes().pushPopupLayer(box, KovAnimationType::grow);
    // Comes after the push, because setGuideMenu looks at the scene's block state to decide
    // whether to wait. A box whose yes button has another id, such as "vipButton", has no
    // "okButton" and is left alone.
    box->setGuideMenu("okButton", kOkGuideMenu);
    return box;
}

Panel* KovSelectBox::create(const std::string& message, GuardedCall ok, GuardedCall cancel) {
    return ask(message, {"okButton", kGoldButton, text("CONFIRM"), UiSound::ok, std::move(ok)}, cancel);
}

void KovSelectBox::showGoToRecharge(const std::string& message) {
    ask(message, {"rechargeButton", kRechargeButton, text("GotoRecharge"), UiSound::money, sayNotOpen});
}
void KovSelectBox::showGoToVIP(const std::string& message) {
    ask(message, {"vipButton", kVipButton, text("GotoVIP"), UiSound::money, sayNotOpen});
}
void KovSelectBox::showGoToDollarFactory(const std::string& message) {
    create(message, [] { features().dollarFactory(); });
}
void KovSelectBox::showGoToStamina() { features().buyStamina(); }
