/*
 * Fills a sampler page with buttons that open the game's message boxes, sorted by what they ask of
 * the player: nothing, an answer, or patience. Each panel is a row of captions paired with
 * callbacks, and the callbacks call the game's own boxes and scenes with made-up contents.
 */
#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/player/items/KovReward.h"
#include "Classes/ui/boxes/KovErrorBox.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/widgets/KovLabelMoving.h"
#include "common.pb.h"
#include "desktop/sampler/Pages.h"
#include "desktop/sampler/Parts.h"
#include "engine/base/Scheduler.h"

using namespace engine;

namespace sampler {

constexpr Rect kInPassing{0, 240, 540, 228}, kWaiting{552, 240, 504, 228}, kAnswered{0, 0, 1056, 228};
// The middle of a row's first button, in the panel's own coordinates.
constexpr Point kFirst{98, 104};
constexpr float kStep = 172;
constexpr float kSpinning = 2;  // seconds
constexpr int kLoadingSteps = 120;
constexpr int kReport = 105001, kAmmo = 114015;

using Buttons = std::vector<std::pair<const char*, std::function<void()>>>;

// Buttons go from left to right, kStep apart. The longest row has six, the last at 98 + 5 * 172 =
// 958, which still fits a panel 1056 wide.
static void row(Node* part, const char* colour, const Buttons& buttons) {
    Point at = kFirst;
    for (const auto& [words, pressed] : buttons) {
        button(part, colour, words, at, pressed);
        at.x += kStep;
    }
}

// Keeps only the pointer, so `words` must outlive the button; string literals do.
static std::function<void()> toast(const char* words) {
    return [words] { KovWarningBox::show(words); };
}

// The template is looked up for every type, with id 0 where the caller names no item, as for
// coins.
static KovReward reward(KovRewardType type, int count, int item = 0) {
    KovReward reward;
    reward.setnType(type);
    reward.setnCount(count);
    reward.setpProp(KovPropManager::sharedInstance()->getPropTemplateById(item));
    return reward;
}

static void ask() {
    KovSelectBox::create(
        "Raise the quality of your tank for 2500 dollars?", [] { KovWarningBox::show("Done!"); },
        [] { KovWarningBox::show("Another time, then."); });
}

static void give() {
    using namespace RuvEntity;
    // Coins, a stack of twelve and a single item, so that the box shows different kinds and counts
    // together.
    features().rewards({reward(Coin, 5000), reward(Item, 12, kReport), reward(Item, 1, kAmmo)}, "The crate held");
}

static void spin() {
    scenes().SetWaitNetLayer(true);
    // The timer belongs to the device layer that shows the wait, not to this page, so that
    // changing the page doesn't take away the call that ends it.
    scheduler().once(scenes().getpDeviceLayer(), "answer", kSpinning, [] { scenes().SetWaitNetLayer(false); });
}

void boxesPage(Node* page) {
    row(panel(page, kInPassing, "IN PASSING"), "Lan",
        {{"SHORT", toast("Your bag is full.")},
         {"LONG", toast("The Iron Duke needs a level of 40 before he can wear this, and you have none of it.")},
         {"GAINED", [] { KovLabelMoving::show("Strength +120"); }}});
    row(panel(page, kAnswered, "TO BE ANSWERED"), "Huang",
        {{"QUESTION", ask},
         {"ERROR", [] { KovErrorBox::show("The connection is lost. <Anna & Bert> wait for you: log in once more."); }},
         {"DOLLARS", [] { KovSelectBox::showGoToDollarFactory(text("Lack_Of_Coin")); }},
         {"GOLD", [] { KovSelectBox::showGoToRecharge(text("LACK_OF_GOLD")); }},
         {"VIP", [] { KovSelectBox::showGoToVIP("VIP 5 sweeps ten times."); }},
         {"REWARD", give}});
    // The 120 steps do nothing; they only give the loading screen something to count, so that it
    // stays long enough to be seen.
    const auto load = [page] {
        scenes().StartLoadingEx(
            page, [] {}, KovSceneManager::Steps(kLoadingSteps, [] {}), true, true);
    };
    row(panel(page, kWaiting, "TO BE WAITED FOR"), "Lv", {{"SERVER", spin}, {"DOORS", load}});
}

}  // namespace sampler
