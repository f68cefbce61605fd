#include "Classes/framework/Text.h"
#include "Classes/ui/KovErrorBox.h"
#include "Classes/ui/KovLabelMoving.h"
#include "Classes/ui/KovSelectBox.h"
#include "Classes/ui/KovWarningBox.h"
#include "desktop/sampler/Pages.h"
#include "desktop/sampler/Parts.h"

using namespace engine;

namespace sampler {

constexpr Rect kInPassing{0, 240, 1056, 228}, kAnswered{0, 0, 1056, 228};
constexpr Point kFirst{128, 100};
constexpr float kStep = 200;

void boxesPage(Node* page) {
    Node* const passing = panel(page, kInPassing, "IN PASSING");
    button(passing, "Lan", "SHORT", kFirst, [] { KovWarningBox::show("Your bag is full."); });
    button(passing, "Lan", "LONG", kFirst + Point{kStep, 0}, [] {
        KovWarningBox::show("The Iron Duke needs a level of 40 before he can wear this, and you have none of it.");
    });
    button(passing, "Lan", "GAINED", kFirst + Point{2 * kStep, 0}, [] { KovLabelMoving::show("Strength +120"); });

    Node* const answered = panel(page, kAnswered, "TO BE ANSWERED");
    const auto ask = [] {
        KovSelectBox::create(
            "Raise the quality of your tank for 2500 dollars?", [] { KovWarningBox::show("Done!"); }, {},
            [] { KovWarningBox::show("Another time, then."); });
    };
    button(answered, "Huang", "QUESTION", kFirst, ask);
    button(answered, "Huang", "ERROR", kFirst + Point{kStep, 0}, [] {
        KovErrorBox::show("The connection to the server is lost. <Anna & Bert> wait for you: log in once more.");
    });
    button(answered, "Huang", "DOLLARS", kFirst + Point{2 * kStep, 0},
           [] { KovSelectBox::showGoToDollarFactory(text("Lack_Of_Coin")); });
    button(answered, "Huang", "GOLD", kFirst + Point{3 * kStep, 0},
           [] { KovSelectBox::showGoToRecharge(text("LACK_OF_GOLD")); });
    button(answered, "Huang", "VIP", kFirst + Point{4 * kStep, 0},
           [] { KovSelectBox::showGoToVIP("VIP 5 sweeps ten times."); });
}

}  // namespace sampler
