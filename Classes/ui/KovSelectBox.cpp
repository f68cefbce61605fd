/*
 * Asks the player a question with a cancel button on the left and a yes button on the right. ask
 * adds the cancel answer and opens the box; the public functions choose the yes button and what
 * follows from it. create also gives that button its id for the tutorial.
 */
#include "Classes/ui/KovSelectBox.h"

#include "Classes/framework/Features.h"
#include "Classes/ui/Box.h"
#include "Classes/ui/KovGuideMenuItem.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr Point kNoAt{88, 30}, kYesAt{280, 30};
constexpr int kOkGuideMenu = 1340095;  // how the tutorial knows the yes button

// The yes answer goes last, as its place and look are the caller's choice.
static Panel* ask(const std::string& message, BoxAnswer yes, KovSelectBox::Callback cancel = {},
                  bool zoomClose = true) {
    return openBox(
        KovLayerIndex::selectBox, message,
        {{"cancelButton", kNoAt, kBlueButton, text("CANCEL"), UiSound::cancel, std::move(cancel)}, std::move(yes)},
        zoomClose);
}

Panel* KovSelectBox::create(const std::string& message, Callback ok, const std::string& okLabel, Callback cancel,
                            bool zoomClose) {
    // An empty label stands for the usual word of confirmation.
    const std::string words = okLabel.empty() ? text("CONFIRM") : okLabel;
    Panel* const box = ask(message, {"okButton", kYesAt, kGoldButton, words, UiSound::ok, std::move(ok)},
                           std::move(cancel), zoomClose);
    // The tutorial points at where the button has come to rest.
    notifications().observe(box, "MSG_Panel_PopupLayerActionEnd", [box](Object*) {
        notifications().remove(box, "MSG_Panel_PopupLayerActionEnd");
        box->content().get<KovGuideMenuItem>("okButton")->SetMenuId(kOkGuideMenu, box->getpUILayer());
    });
    return box;
}

// Here and for VIP the yes button leads to sayNotOpen, and cancelling just closes the box.
void KovSelectBox::showGoToRecharge(const std::string& message) {
    ask(message, {"rechargeButton", kYesAt, kRechargeButton, text("GotoRecharge"), UiSound::money, sayNotOpen});
}

void KovSelectBox::showGoToVIP(const std::string& message) {
    ask(message, {"vipButton", kYesAt, kVipButton, text("GotoVIP"), UiSound::money, sayNotOpen});
}

void KovSelectBox::showGoToDollarFactory(const std::string& message) {
    create(message, [] { features().dollarFactory(); });
}

// Asks nothing itself and goes straight to the feature, unlike its neighbours.
void KovSelectBox::showGoToStamina() { features().buyStamina(); }
