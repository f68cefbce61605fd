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
    const ButtonLook& look;
    std::string words;
    UiSound sound;
    KovSelectBox::Callback chosen;
};

}  // namespace

static Yes yesFor(const std::string& label, KovSelectBox::Callback ok) {
    if (label == text("GotoRecharge")) return {"rechargeButton", kRechargeButton, label, UiSound::money, sayNotOpen};
    if (label == text("GotoVIP")) return {"vipButton", kVipButton, label, UiSound::money, sayNotOpen};
    if (label == text("DF_Name")) return yesFor({}, [] { features().dollarFactory(); });
    return {"okButton", kGoldButton, label.empty() ? text("CONFIRM") : label, UiSound::ok, std::move(ok)};
}

// Whoever declines needn't be shown the way again, least of all on a question about something else.
static void passGuide() {
    KovGuideManager& guide = *KovGuideManager::sharedInstance();
    for (const int step : guide.GetMenuStepsFromId(kOkGuideMenu)) {
        if (guide.CheckStepIdActive(step)) guide.RemoveProcessedStepId(step);
    }
}

Panel* KovSelectBox::create(const std::string& message, Callback ok, const std::string& okLabel, Callback cancel,
                            bool zoomClose) {
    const Yes yes = yesFor(okLabel, std::move(ok));
    const auto declined = [cancel = std::move(cancel)] {
        passGuide();
        if (cancel) cancel();
    };
    const KovAnimationType animation = zoomClose ? KovAnimationType::shrink : KovAnimationType::none;
    Panel* const box = createBox(KovLayerIndex::selectBox, message,
                                 panelButton("cancelButton", kNoAt, kBlueButton, text("CANCEL")) +
                                     panelButton(yes.id, kYesAt, yes.look, yes.words),
                                 {{"cancelButton", Panel::closing(UiSound::cancel, declined, animation)},
                                  {yes.id, Panel::closing(yes.sound, yes.chosen, animation)}});
    scenes().pushPopupLayer(box, KovAnimationType::grow);
    box->setGuideMenu("okButton", kOkGuideMenu);
    return box;
}

void KovSelectBox::showGoToRecharge(const std::string& message) { create(message, {}, text("GotoRecharge")); }
void KovSelectBox::showGoToVIP(const std::string& message) { create(message, {}, text("GotoVIP")); }
void KovSelectBox::showGoToDollarFactory(const std::string& message) { create(message, {}, text("DF_Name")); }
void KovSelectBox::showGoToStamina() { features().buyStamina(); }
