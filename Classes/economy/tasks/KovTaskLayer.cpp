/*
 * Lists the main or the daily tasks and keeps the tutorial's menu ids on the right buttons.
 * resetData chooses and sorts the tasks, then reloads the table, whose callbacks read shown_ by
 * row; a change to shown_ therefore has to be followed by a reload. News leads to a rebuild at
 * once, or to a mark that willShow acts on when the layer is covered. The entries are the task
 * manager's own pointers, not copies.
 */
#include "Classes/economy/tasks/KovTaskLayer.h"

#include <algorithm>
#include <tuple>

#include "Classes/economy/tasks/KovTaskCell.h"
#include "Classes/economy/tasks/KovTaskManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/lists/Grid.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr Size kPanel{830, 570}, kFrame{840, 580}, kWell{736, 516};
constexpr Point kBelowMiddle{0, -18}, kNamePlate{415, 574}, kWellMiddle{415, 270}, kTable{59, 17};
constexpr Grid::Layout kRows{{712, 504}, 1, {712, 134}, {0, 5}};
constexpr Lettering kAllDone{28, kPaleBlue};

constexpr int kCloseSound = 136200011, kCloseGuideMenu = 1340051;

// The fetch buttons that the tutorial points at. The first two are in it only while a step is open there.
struct GuidedTask {
    int id, menu;
    bool needsOpenStep;
};
constexpr GuidedTask kGuided[] = {
    {129101001, 1340013, true}, {129102001, 1340075, true}, {129207001, 1340081, false}, {129202001, 1340086, false}};

KovTaskLayer* KovTaskLayer::create(KovTaskType list) { return make<KovTaskLayer>(list); }

bool KovTaskLayer::init(KovTaskType list) {
    // Any list other than the main one is shown as the daily one.
    isMain_ = list == KovTaskType::main;
    initPanel(KovLayerIndex::task, "Public_V2_Diban_JianBianDi.png", kPanel, middle(kBelowMiddle));
    placeBigFrame(pPanel, "Image/Public/BG/Public_BG_3.png", kFrame, middle());
    placeNineSlice(pPanel, "Image/Public/BG/Public_V2_Diban_TouMingDi.png", kWell, {kWellMiddle});
    table_ = Grid::create<KovTaskCell>(
        kRows, {[this] { return static_cast<int>(shown_.size()); }, KovTaskCell::create,
                [this](KovTaskCell& cell, int row) { fill(cell, *shown_[static_cast<size_t>(row)]); }});
    place(pPanel, table_, {kTable, {0, 0}});
    allDone_ = placeLabel(pPanel, text("Task_AllDone"), kAllDone, middle());
    placeNamePlate(pPanel, isMain_ ? "Task_TitleMain.png" : "Task_TitleDaily.png", {kNamePlate});
    closeButton_ = placeCloseButton(pPanel, [this] { shouldClose(); });

    for (const char* news : {"MSG_Task_TaskUpdated", "MSG_LEVEL_Update", "MSG_Chapter_DataUpdated"})
        notifications().observe(this, news, [this](Object*) { onTaskUpdate(); });
    notifications().observe(this, "MSG_NewerGuide_UpdateMenuSt", [this](Object*) {
        // A change in the tutorial matters here only if the first row has to take over the close
        // button's id.
        if (rewardOnTheWayOut()) onTaskUpdate();
    });
    resetData();
    return true;
}

void KovTaskLayer::willShow() {
    FramedPopup::willShow();
    // The mark is cleared as it is read, so one rebuild serves however many messages came in the
    // meantime.
    if (std::exchange(isStale_, false)) resetData();
}

void KovTaskLayer::shouldClose() {
    playSound(kCloseSound);
    close();
}

// Below another screen it waits: the tutorial must not point at a button that can't be seen.
void KovTaskLayer::onTaskUpdate() {
    isStale_ = !pUILayer->isShown();
    if (!isStale_) resetData();
}

void KovTaskLayer::resetData() {
    const KovTaskManager& tasks = *KovTaskManager::sharedInstance();
    shown_.clear();
    for (const KovTask* const task : isMain_ ? tasks.getvMainTask() : tasks.getvDailyTask()) {
        // Fetched tasks leave the list, and those of unknown status never enter it.
        const KovTaskStatus status = task->getnStatus();
        if (status == KovTaskStatus::underWay || status == KovTaskStatus::finished) shown_.push_back(task);
    }
    const auto rank = [](const KovTask* task) {
        // False sorts before true, so finished tasks come first, then the lower subtype, then the
        // lower id. A finished task with id 9 stands above one under way with id 1.
        return std::tuple(task->getnStatus() != KovTaskStatus::finished, task->getnSubType(), task->getnId());
    };
    std::sort(shown_.begin(), shown_.end(), [&](const KovTask* a, const KovTask* b) { return rank(a) < rank(b); });
    allDone_->setVisible(shown_.empty());
    // Needs the sorted list, as it looks at the first row. The close button gives up its id while
    // that row's fetch button carries it, so that the tutorial finds it in one place.
    closeButton_->SetMenuId(rewardOnTheWayOut() ? 0 : kCloseGuideMenu, pUILayer);
    table_->reload();
}

// Gives 0 for a task that is unfinished or not in the table. Once finished, 129207001 gets its
// menu at once, but 129101001 only while that menu is active.
static int guideMenuOf(const KovTask& task) {
    if (task.getnStatus() != KovTaskStatus::finished) return 0;
    for (const auto& [id, menu, needsOpenStep] : kGuided) {
        if (id == task.getnId() && (!needsOpenStep || KovGuideMenuData::CheckIsActive(menu))) return menu;
    }
    return 0;
}

// Where the tutorial would send the player away, it points at the next reward instead. That stands in the first row.
const KovTask* KovTaskLayer::rewardOnTheWayOut() const {
    if (shown_.empty() || !KovGuideMenuData::CheckIsActive(kCloseGuideMenu)) return nullptr;
    // The first row is enough to look at: finished tasks are sorted to the top, so if this one
    // isn't finished, none is.
    const KovTask* const first = shown_.front();
    // A reward that the tutorial is already pointing at keeps its own menu id.
    const bool isFree = !KovGuideMenuData::CheckIsActive(guideMenuOf(*first));
    return first->getnStatus() == KovTaskStatus::finished && isFree ? first : nullptr;
}

void KovTaskLayer::fill(KovTaskCell& cell, const KovTask& task) {
    cell.setData(task);
    // Set at every fill, even to 0, because a reused cell would otherwise keep the id of its last
    // task.
    cell.getpFetchButton()->SetMenuId(&task == rewardOnTheWayOut() ? kCloseGuideMenu : guideMenuOf(task), pUILayer);
}
