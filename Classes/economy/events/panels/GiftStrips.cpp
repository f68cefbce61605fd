/*
 * Shows the rewards of an event's first task as a strip of icons, together with a button that
 * suits the task's status. followGift redraws the strip after each change of the tasks. The first
 * recharge wires a button that the page already has and fetches through the event manager; the
 * count of recharges makes its own button with each redraw and fetches through fetchTask. Either
 * click first checks that the event is running.
 */
#include "Classes/economy/events/panels/GiftStrips.h"

#include "Classes/economy/events/KovActivityManager.h"
#include "Classes/economy/events/panels/TaskParts.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/widgets/KovFilterSprite.h"

using namespace engine;

constexpr float kStripHeight = 125, kIconY = 35;
// In a box 240 high, a lift of 24 puts the strip's middle at 120 + 24 = 144 and its foot at 144 -
// 62.5 = 81.5, which leaves room for the button below.
constexpr float kFirstRechargeLift = -10, kRechargeCountLift = 24;  // of the strip, from the middle of its box
constexpr Spot kDayButton{{0, 14}, {0.5f, 0}, 0, Node::kNoTag, {0.5f, 0}};

static void placeStrip(Node* parent, const KovTask& task, float lift) {
    Node* const strip = Node::create();
    float x = 0;
    for (const KovReward& reward : task.getvRewards()) {
        KovIcon* const icon = createRewardIcon(reward);
        // Skipped before x moves on, so a reward without an icon leaves no gap.
        if (!icon) continue;
        place(strip, icon, {{x, kIconY}, {0, 0}});
        const Spot under{{x + kRewardSide / 2, 0}, {0.5f, 0}};
        fitWidth(placeLabel(strip, "X" + std::to_string(reward.getnCount()), {26, kCream}, under), kRewardSide);
        // Grows with each icon to end at its right edge, not at the next one's start; otherwise
        // the strip would sit off the middle by the gap.
        strip->setContentSize(scaled(Size{x + kRewardSide, kStripHeight}));
        x += kRewardPitch;
    }
    place(parent, strip, middle({0, lift}));
}

// Calls `show` now and after each change of the tasks, with an empty node as large as the box.
static void followGift(const KovActivity& holder, Node* box, const std::function<void(Node*, const KovTask&)>& show) {
    // A node of its own lets each redraw clear the gift without touching what else the box holds.
    // It takes the box's size because placeStrip centres in it.
    Node* const content = Node::create();
    content->setContentSize(box->contentSize());
    place(box, content, {{0, 0}, {0, 0}});
    follow(content, {kTasksChanged}, [&holder, content, show] {
        content->removeAllChildren();
        const std::vector<KovTask*>& tasks = holder.getvTasks();
        // Without a task or without rewards the node stays empty, and show isn't called.
        if (!tasks.empty() && !tasks.front()->getvRewards().empty()) show(content, *tasks.front());
    });
}

static void askForRecharge() { KovSelectBox::showGoToRecharge(text("Activity_Format_24")); }

static void onFirstRechargeFetch(const KovActivity& event, const KovTask& task) {
    if (!checkRunning(event)) return;
    switch (task.getnStatus()) {
        case KovTaskStatus::underWay:
            return askForRecharge();
        case KovTaskStatus::finished:
            play(UiSound::ok);
            return KovActivityManager::sharedInstance()->fetchFirstRecharge();
        case KovTaskStatus::fetched:
            return KovWarningBox::show(text("Activity_Format_25"));
        default:
            return;
    }
}

void initFirstRecharge(const KovActivity& event, Node* box, KovMovableSprite* button) {
    // The button isn't part of the box and may go earlier, so it is held weakly; the strip is
    // still drawn without it.
    followGift(event, box, [&event, button = Weak<KovMovableSprite>(button)](Node* content, const KovTask& task) {
        placeStrip(content, task, kFirstRechargeLift);
        if (!button) return;
        // The click reads the task's status when it happens, not as it was at the time of wiring.
        button->setClickEvent(content, [&event, &task] { onFirstRechargeFetch(event, task); });
        setGrey(*button.get(), !event.isValid());
        if (task.getnStatus() == KovTaskStatus::fetched) button->setImage(createPicture("Task_RewardFetched.png"));
    });
}

static void onSdrcFetch(const KovActivity& event, const KovActivity& day, const KovTask& task) {
    // The day can be over while the event still runs, so both are checked.
    if (!checkRunning(event) || !checkRunning(day)) return;
    task.getnStatus() == KovTaskStatus::underWay ? askForRecharge() : fetchTask(day, task);
}

void showRechargeCount(const KovActivity& event, const KovActivity& day, Node* box) {
    // The task is the day's; the event serves only for the checks of its time.
    followGift(day, box, [&event, &day](Node* content, const KovTask& task) {
        placeStrip(content, task, kRechargeCountLift);
        if (task.getnStatus() == KovTaskStatus::fetched) {
            Node* const plate = placePicture(content, "Public_V2_Btn_HuoDong_D.png", kDayButton);
            // A fetched gift gets a plain picture with words, which takes no click. With an
            // unknown status there is neither plate nor button.
            placeLabel(plate, text("Activity_Format_13"), kOnSpentButton, middle({0, 2}));
        } else if (task.getnStatus() != KovTaskStatus::unknown) {
            placeButton(
                content, "Public_V2_Btn_HuoDong_N.png", kDayButton, text("Activity_Format_17"), kOnEventButton,
                [&event, &day, &task] { onSdrcFetch(event, day, task); }, !event.isValid() || !day.isValid());
        }
    });
}
