/*
 * Holds what the event panels share: reward icons and rows, the corner that shows a task's state,
 * the order of lists and the way to a reward. The button of a finished task leads to fetchTask,
 * which checks event and task once more before it asks KovTaskManager for the reward.
 */
#include "Classes/economy/events/panels/TaskParts.h"

#include <algorithm>
#include <tuple>

#include "Classes/economy/events/KovActivity.h"
#include "Classes/economy/tasks/KovTaskManager.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/icons/KovIcon.h"
#include "common.pb.h"

using namespace engine;

constexpr float kProgressWidth = 160, kPlateWords = 132;

KovIcon* createRewardIcon(const KovReward& reward) {
    const bool isItem = reward.getnType() == RuvEntity::Item;
    // Callers have to skip the null. Rewards other than items need no prop, as their picture is
    // set from the type below.
    if (isItem && !reward.getpProp()) return nullptr;
    KovIcon* const icon = createItemIcon(reward.getpProp());
    if (!isItem) icon->setResourse(reward.getnType());
    icon->showTips(true);
    return icon;
}

Node* createRewardRow(const KovTask& task) {
    Node* const row = Node::create();
    float x = 0;
    for (const KovReward& reward : inDisplayOrder(task.getvRewards())) {
        KovIcon* const icon = createRewardIcon(reward);
        if (!icon) continue;
        icon->setCount(reward.getnCount());
        place(row, icon, {{x, 0}, {0, 0}});
        // Grows with each icon placed and leaves out the gap after the last: 3 icons give 200 + 90
        // = 290. A skipped reward leaves no hole, since x moves on only after an icon was placed.
        row->setContentSize(scaled(Size{x + kRewardSide, kRewardSide}));
        x += kRewardPitch;
    }
    return row;
}

void placeTaskCorner(Node* parent, const KovActivity& event, const KovTask& task, const TaskCorner& look) {
    switch (task.getnStatus()) {
        case KovTaskStatus::underWay: {
            const std::string progress =
                formatText(look.progressFormat, {textArgument(task.getnProgress()), textArgument(task.getnTarget())});
            fitWidth(placeLabel(parent, progress, {look.progressSize, kCream}, {look.at}), kProgressWidth);
            break;
        }
        case KovTaskStatus::finished:
            // The handler keeps references to event and task, so both must outlive the button.
            placeButton(
                parent, look.button, {look.at}, text(look.fetchText), kOnEventButton,
                [&event, &task] { fetchTask(event, task); }, event.isExpired());
            break;
        case KovTaskStatus::fetched: {
            Node* const plate = placePicture(parent, "Public_V2_Btn_TongYong_D.png", {look.at});
            fitWidth(placeLabel(plate, text("Activity_Format_13"), kOnSpentButton, middle({0, 2})), kPlateWords);
            break;
        }
        // Any other status leaves the corner empty.
        default:
            break;
    }
}

bool checkRunning(const KovActivity& event) {
    // Shows a box as a side effect, so it suits an answer to a tap and not a test during drawing.
    if (!event.isValid()) KovWarningBox::show(text("Activity_Format_26"));
    return event.isValid();
}

void fetchTask(const KovActivity& event, const KovTask& task) {
    // The status is read again at the tap, since it may have changed after the button was drawn.
    // The event comes first, so the player is told that it isn't running whatever the state of the
    // task.
    if (!checkRunning(event) || task.getnStatus() != KovTaskStatus::finished) return;
    play(UiSound::ok);
    KovTaskManager::sharedInstance()->fetchReward(task.getnId());
}

std::vector<KovTask*> inListOrder(std::vector<KovTask*> tasks, int (*rank)(const KovTask& task)) {
    // Keys compare from left to right. The status is negated to put higher values first, and a
    // fetched task counts as 0 to sink below those with a positive one. The id settles ties, which
    // std::sort would otherwise leave in no fixed order.
    const auto keyOf = [rank](const KovTask* task) {
        const int urgency = task->getnStatus() == KovTaskStatus::fetched ? 0 : static_cast<int>(task->getnStatus());
        return std::tuple(-urgency, rank(*task), task->getnId());
    };
    // Sorts the copy taken as a parameter, so the owner's list keeps its own order, on which tabs
    // and milestones rely. `rank` is a plain function pointer, so a lambda passed for it can't
    // capture anything.
    std::sort(tasks.begin(), tasks.end(), [&](const KovTask* a, const KovTask* b) { return keyOf(a) < keyOf(b); });
    return tasks;
}

bool isDone(const KovTask* task) {
    return task->getnStatus() == KovTaskStatus::finished || task->getnStatus() == KovTaskStatus::fetched;
}
