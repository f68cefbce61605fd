/*
 * Draws an event's tasks as a scrolling row of tabs with the rewards of the chosen one, and keeps
 * a counter that lives on the surrounding page. init finds the page's nodes, makes the two
 * containers and picks the first tab to show. From then on everything goes through switchToIndex,
 * both for a tap on a tab and for a change of tasks, and it redraws counter, tabs and rewards from
 * the event's current tasks.
 */
#include "Classes/economy/events/panels/KovActivityDrawCard.h"

#include <algorithm>

#include "Classes/economy/events/KovActivity.h"
#include "Classes/economy/events/panels/TaskParts.h"
#include "Classes/framework/Follow.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "Classes/ui/widgets/Looping.h"

using namespace engine;

constexpr Point kTabsAt{17, 135}, kFirstTab{5, 10}, kCaptionAt{40, 13};
constexpr Size kTabsView{600, 100};
constexpr float kTabPitch = 85, kCaptionWidth = 72, kMarkFrameSeconds = 0.14f;
constexpr int kMostOfOneDigit = 9;

constexpr Point kFrameAt{17, 15}, kRewardsAt{20, 15};
constexpr Size kFrame{600, 120}, kRewardsView{400, 90};
constexpr TaskCorner kCorner{{505, 60}, "(%d/%d)", 30, "Public_V2_Btn_Huang_N.png", "Activity_Format_12"};

// The first that still asks something of the player, else the last.
static int defaultTab(const std::vector<KovTask*>& tasks) {
    const auto open = std::find_if(tasks.begin(), tasks.end(), [](const KovTask* task) {
        return task->getnStatus() == KovTaskStatus::underWay || task->getnStatus() == KovTaskStatus::finished;
    });
    // With no open task `open` is the end, so one is taken off to reach the last: 7 tasks give 7 -
    // 1 = 6. An empty list gives -1, which max raises to 0, an index that switchToIndex then turns
    // down.
    return std::max(0, static_cast<int>(open - tasks.begin()) - (open == tasks.end()));
}

KovActivityDrawCard* KovActivityDrawCard::create(const KovActivity& event, KovRichLayer& page) {
    return make<KovActivityDrawCard>(event, page);
}

bool KovActivityDrawCard::init(const KovActivity& event, KovRichLayer& page) {
    // Kept as a pointer and read at each redraw, so the event has to outlive this layer.
    event_ = &event;
    count_ = page.get<Label>(event.getnType() == KovActivityType::continuousLogin ? "continuousLoginCount" : "count");
    // For other types these three stay null, which is why showCounter may touch them only in its
    // totalLottery case.
    if (event.getnType() == KovActivityType::totalLottery) {
        beforeCount_ = page.get<Node>("prefix_1");
        afterCount_ = page.get<Node>("prefix_2");
        allDrawn_ = page.get<Node>("prefix_3");
    }
    place(this, tabs_ = ScrollView::create(scaled(kTabsView), ScrollView::Direction::horizontal), {kTabsAt, {0, 0}});
    place(this, rewards_ = Node::create(), {kFrameAt, {0, 0}});

    selected_ = defaultTab(event.getvTasks());
    // Passes the kept index, so a task update redraws the tab the player chose instead of going
    // back to the default one.
    follow(this, {kTasksChanged}, [this] { switchToIndex(selected_); });
    // The right edge of the chosen tab. Index 6 ends at 5 + 85 * 7 = 600 and just fits the view,
    // so the offset is 0; index 7 ends at 685 and moves the row by -85. The min keeps a row that
    // already fits from being pushed to the right.
    const float beyondSelected = kFirstTab.x + kTabPitch * static_cast<float>(selected_ + 1);
    tabs_->setContentOffset({scaled(std::min(0.f, kTabsView.width - beyondSelected)), 0});
    return true;
}

void KovActivityDrawCard::switchToIndex(int index) {
    if (index < 0 || index >= static_cast<int>(event_->getvTasks().size())) return;
    selected_ = index;
    showCounter();
    // The whole row is made anew, because the mark and the click handlers depend on which tab is
    // chosen.
    showTabs();
    showRewards(*event_->getvTasks()[static_cast<size_t>(index)]);
}

void KovActivityDrawCard::showCounter() {
    const std::vector<KovTask*>& tasks = event_->getvTasks();
    // The first task not yet done. The login count takes in each done task wherever it stands,
    // while the default case counts only the unbroken run from the front: done, done, open, done
    // gives 3 for the one and 2 for the other.
    const auto next = std::find_if_not(tasks.begin(), tasks.end(), isDone);
    switch (event_->getnType()) {
        case KovActivityType::continuousLogin:
            return count_->setText(std::to_string(std::count_if(tasks.begin(), tasks.end(), isDone)));
        case KovActivityType::totalLottery:
            // The number and the words around it give way to allDrawn_ once no task is left; until
            // then the number is the progress of the next task, not a count of tasks.
            for (Node* part : {beforeCount_.get(), afterCount_.get(), static_cast<Node*>(count_.get())})
                part->setVisible(next != tasks.end());
            allDrawn_->setVisible(next == tasks.end());
            if (next != tasks.end()) count_->setText(std::to_string((*next)->getnProgress()));
            return;
        default:
            return count_->setText(std::to_string(next - tasks.begin()));
    }
}

std::string KovActivityDrawCard::captionOf(int index) const {
    const int target = event_->getvTasks()[static_cast<size_t>(index)]->getnTarget();
    // Targets of two or more digits have a text of their own: 9 draws takes Activity_Format_33, 10
    // takes Activity_Format_34. Login tabs ignore the target and are numbered by position, from 1.
    const bool isLong = target > kMostOfOneDigit;
    switch (event_->getnType()) {
        case KovActivityType::continuousLogin:
            return text("Activity_Format_11", index + 1);
        case KovActivityType::totalLottery:
            return text(isLong ? "Activity_Format_34" : "Activity_Format_33", target);
        case KovActivityType::totalRechargeDay:
            return text(isLong ? "Activity_Format_36" : "Activity_Format_35", target);
        default:
            return {};
    }
}

void KovActivityDrawCard::showTabs() {
    Node* const row = tabs_->container();
    row->removeAllChildren();
    int index = 0;
    Point at = kFirstTab;
    for (const KovTask* task : event_->getvTasks()) {
        KovMovableSprite* const tab = KovMovableSprite::create();
        tab->setImage(createPicture(task->getIcon()));
        place(row, tab, {at, {0, 0}});
        if (task->getnStatus() == KovTaskStatus::fetched)
            placePicture(tab, "Activity_ContinuousLogin_TaskShadow.png", middle({}, 1));
        const Color color = task->getnPlayType() == KovTaskPlayType::plainDay ? kPaleBlue : kCream;
        fitWidth(placeLabel(tab, captionOf(index), {20, color, 2, kNightBlue, -3}, {kCaptionAt, {0.5f, 0.5f}, 3}),
                 kCaptionWidth);
        placeRedDot(tab, task->getnStatus() == KovTaskStatus::finished && !event_->isExpired());
        // The chosen tab gets the mark and no handler. The others capture their index by value,
        // since the loop goes on counting.
        if (index == selected_)
            place(tab, createLooping("Icon_SelectAffect", kMarkFrameSeconds), middle({}, 2));
        else
            tab->setClickEvent(this, [this, index] { switchToIndex(index); });
        ++index;
        at.x += kTabPitch;
    }
    // By now at.x is one pitch past the last tab: 3 tabs give 5 + 3 * 85 = 260, raised to the
    // view's 600, and 8 tabs give 685, which scrolls.
    tabs_->setInnerSize(scaled(Size{std::max(at.x, kTabsView.width), kTabsView.height}));
}

void KovActivityDrawCard::showRewards(const KovTask& task) {
    rewards_->removeAllChildren();
    Node* const frame =
        placeNineSlice(rewards_, "Image/Public/BG/Public_V2_XinXiKuang02_S.png", kFrame, {{0, 0}, {0, 0}});
    ScrollView* const view = ScrollView::create(scaled(kRewardsView), ScrollView::Direction::horizontal);
    Node* const row = createRewardRow(task);
    place(view->container(), row, {{0, 0}, {0, 0}});
    // Not passed through scaled(), as createRewardRow has already scaled the row's size.
    view->setInnerSize(row->contentSize());
    place(frame, view, {kRewardsAt, {0, 0}});
    // Placed on the frame and not in the view, so it stays put while the rewards scroll.
    placeTaskCorner(frame, *event_, task, kCorner);
}
