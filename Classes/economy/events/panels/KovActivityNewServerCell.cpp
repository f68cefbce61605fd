/*
 * Varies the recharge row for the new-server event by overriding showCorner, which the inherited
 * setData calls last. Only tasks under way differ, by their sub type; the others fall through to
 * the shared placeTaskCorner.
 */
#include "Classes/economy/events/panels/KovActivityNewServerCell.h"

#include "Classes/economy/tasks/GoTo.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/widgets/KovMovableSprite.h"

using namespace engine;

constexpr float kProgressOverButton = 103, kHintWidth = 160;

KovActivityNewServerCell* KovActivityNewServerCell::create() {
    KovActivityNewServerCell* const cell = make<KovActivityNewServerCell>();
    cell->description_->setTextColor(kCyan);
    return cell;
}

void KovActivityNewServerCell::showCorner(const KovActivity& event, const KovTask& task) {
    TaskCorner corner = kCorner;
    if (task.getnStatus() == KovTaskStatus::underWay) {
        switch (task.getnSubType()) {
            case KovTaskSubType::progress:
            case KovTaskSubType::level:
                break;
            case KovTaskSubType::hint:
                return fitWidth(placeLabel(content_, text("Task_Warning_1"), {24, kCream}, {kCorner.at}), kHintWidth);
            case KovTaskSubType::goTo:
                // The handler holds the task by reference, so the task must outlive this button.
                placeButton(
                    content_, "Public_V2_Btn_Huang_N.png", {kCorner.at}, text("Activity_Format_16"), kOnEventButton,
                    [&task] { goTo(task.getnPlayType(), &task); }, !whyNotTo(task.getnPlayType(), &task).empty());
                // The button takes the usual place, so the progress that placeTaskCorner draws
                // below moves up from 52 to 103. `corner` is a copy for this reason.
                corner.at.y = kProgressOverButton;
                break;
            // Any other sub type leaves the corner empty while under way.
            default:
                return;
        }
    }
    placeTaskCorner(content_, event, task, corner);
}
