/*
 * Fills a sampler page with touch buttons on the left and the game's tutorial on the right. The
 * buttons, tabs and icons show clicks, holds and long presses, and most of them report to one
 * label above. On the right, buttons registered under the tutorial's own menu numbers give the
 * guide something to point at, and two more buttons start a hint or a forced step.
 */
#include <array>
#include <memory>

#include "Classes/ui/guide/GuideSteps.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "Classes/ui/widgets/KovMovableSprite.h"
#include "desktop/sampler/Pages.h"
#include "desktop/sampler/Parts.h"
#include "engine/widgets/ScrollView.h"

using namespace engine;

namespace sampler {

constexpr Rect kButtons{0, 0, 522, 468}, kTutorial{534, 0, 522, 468};
constexpr Point kTellAt{502, 442};
const Lettering kWords{28, {38, 3, 3}}, kSmallWords{24, {3, 7, 38}}, kTabWords{30, {255, 255, 255}, 2, kInk, -2};

// Three columns, at 100, 261 and 422, shared by the buttons and the tabs below them.
constexpr float kFirstX = 100, kStepX = 161, kUpperY = 376;
constexpr float kTabsY = 290, kTabScale = 0.88f;
constexpr const char* kTabs[] = {"ARMY", "CITY", "GUILD"};
constexpr Rect kList{20, 24, 482, 216};
// Twelve icons in fours make three rows of 120, so 360 in a view 216 high: there are 144 to
// scroll.
constexpr int kIcons = 12, kIconsInRow = 4;
constexpr float kIconStep = 120;

// Places and steps of the tutorial's own tables. Their hints stand right only beside buttons that lie as in the game.
constexpr int kCardsMenu = 1340023, kRivalsMenu = 1340084, kEnemyMenu = 1340085;
constexpr int kHint = GuideStep::firstCard, kForced = 133092003;

static void touchButtons(Node* part, Label* tell) {
    // Makes a callback with its own copy of the words, since the string passed in is gone by the
    // time of the touch.
    const auto say = [tell](const std::string& words) { return [=] { tell->setText(words); }; };
    placeButton(part, "Public_Btn_Huang_N.png", {{kFirstX, kUpperY}}, "CLICK", kWords, say("clicked"));

    KovMovableSprite* const repeating =
        placeButton(part, "Public_Btn_Lv_N.png", {{kFirstX + kStepX, kUpperY}}, "HOLD", kWords, say("clicked once"));
    // `times` lives in the callback and isn't set back, so a second hold counts on from the first.
    repeating->setRepeatEvent(
        part, [tell, times = 0]() mutable { tell->setText("repeated " + std::to_string(++times)); }, 0.7f, 0.2f);

    // Its click has no callback; only the long press below does something, once when it begins and
    // once when it ends.
    KovMovableSprite* const peek =
        placeButton(part, "Public_Btn_Lan_N.png", {{kFirstX + 2 * kStepX, kUpperY}}, "PEEK", kWords, {});
    peek->setLongPressEvent(part, say("as long as you hold"), say("gone again"));
}

static void tabs(Node* part) {
    // The buttons' callbacks share the array, so it outlives this function. It holds them weakly,
    // because a button that owned the array that owned the button would never be freed.
    const auto all = std::make_shared<std::array<Weak<KovMovableSprite>, std::size(kTabs)>>();
    for (size_t i = 0; i < all->size(); ++i) {
        const Point at{kFirstX + kStepX * static_cast<float>(i), kTabsY};
        (*all)[i] = placeButton(part, "Public_V2_Btn_YeQian_N.png", {at}, kTabs[i], kTabWords, [all, i] {
            // Sets every tab, not just the touched one, so that exactly one stays selected.
            for (size_t other = 0; other < all->size(); ++other) (*all)[other]->setSelected(other == i);
        });
        (*all)[i]->setScale(kTabScale);
    }
    (*all)[0]->setSelected(true);
}

static void list(Node* part, Label* tell) {
    ScrollView* const view = ScrollView::create(scaled(Size{kList.width, kList.height}));
    place(part, view, {{kList.x, kList.y}, {0, 0}});
    const float rows = static_cast<float>(kIcons / kIconsInRow);
    view->setInnerSize(scaled(Size{kList.width, rows * kIconStep}));
    // The content is higher than the view, so its lowest offset brings the top row, with icon 0,
    // into sight first.
    view->setContentOffset({0, view->minOffset().y});
    for (int i = 0; i < kIcons; ++i) {
        // Heights count from the bottom, so the rows are turned round. Icon 5 is column 1 of the
        // middle row, with its centre at 1.5 * 120 = 180 both ways; icon 0 is at (60, 300).
        const Point cell{static_cast<float>(i % kIconsInRow), rows - 1 - static_cast<float>(i / kIconsInRow)};
        placeButton(view->container(), "Public_V2_Resourse_" + std::to_string(i) + ".png",
                    {(cell + Point{0.5f, 0.5f}) * kIconStep}, [=] { tell->setText("icon " + std::to_string(i)); });
    }
}

// The guide is shared by the whole game, so the steps added here are added to its one list. It is
// initialised before the buttons register with it by their menu numbers.
static void tutorial(Node* part, Label* tell) {
    KovGuideManager& guide = *KovGuideManager::sharedInstance();
    guide.init();
    const struct {
        const char* name;
        Point at;
        int menu;
    } places[] = {
        {"CARDS", {428, 170}, kCardsMenu}, {"RIVALS", {428, 356}, kRivalsMenu}, {"ENEMY", {110, 262}, kEnemyMenu}};
    for (const auto& [name, at, menu] : places) {
        // `name = name` copies the pointer out of the structured binding, which a lambda in C++17
        // can't capture directly.
        placeButton(part, "Public_Btn_Huang_N.png", {at}, name, kWords, [tell, name = name] {
            tell->setText(std::string(name) + " opened");
        })->SetMenuId(menu, part);
    }
    placeButton(part, "Public_V2_Btn_YuanTou_LanHui_N.png", {{130, 50}}, "GIVE A HINT", kSmallWords,
                [&guide] { guide.AddActiveStepId(kHint); });
    placeButton(part, "Public_V2_Btn_YuanTou_LanHui_N.png", {{390, 50}}, "LEAD ME", kSmallWords, [&guide] {
        // Takes the hint back first, so that it isn't active beside the forced step.
        guide.RemoveGuideStep(kHint);
        guide.AddActiveStepId(kForced);
    });
}

// Each half has a label of its own for its buttons to write to, so the tutorial's messages don't
// replace those of the touch buttons.
void guidePage(Node* page) {
    Node* const left = panel(page, kButtons, "TOUCH BUTTONS");
    Label* const tell = placeLabel(left, "Press one", {20, kPale}, {kTellAt, {1, 0.5f}});
    touchButtons(left, tell);
    tabs(left);
    list(left, tell);

    Node* const right = panel(page, kTutorial, "TUTORIAL");
    tutorial(right, placeLabel(right, "Follow the ring", {20, kPale}, {kTellAt, {1, 0.5f}}));
}

}  // namespace sampler
