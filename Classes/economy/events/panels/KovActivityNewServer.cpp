/*
 * Builds the new-server event from a row of page tabs, a list of the chosen page's tasks and a
 * banner with prize, time left and progress. Pages and tasks are read from KovActivityManager at
 * each redraw, while the event gives the end time and is handed on to the rows. A change of tasks,
 * level or chapter runs onTaskUpdate, which refreshes all three parts. A tap goes through
 * onTabButton, which lets only open pages reach switchToTab.
 */
#include "Classes/economy/events/panels/KovActivityNewServer.h"

#include <algorithm>

#include "Classes/economy/events/KovActivityManager.h"
#include "Classes/economy/events/panels/KovActivityNewServerCell.h"
#include "Classes/economy/events/panels/KovActivityNewServerRule.h"
#include "Classes/economy/events/panels/Milestones.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/widgets/FillBar.h"

using namespace engine;
using Cell = KovActivityNewServerCell;

constexpr Size kSize{630, 550}, kFrame{630, 425}, kTabsView{630, 65}, kTableView{600, 290};
constexpr Point kTabsAt{0, 420}, kTableAt{15, 120};
constexpr float kTabMargin = 15, kTabPitch = 120, kTitleWidth = 104;

struct TabFace {
    const char* picture;
    Color color;
    float titleY, dotY;
};
constexpr TabFace kChosenTab{"Activity_NewServer_Tab_S.png", kNightBlue, 31, 52},
    kOpenTab{"Activity_NewServer_Tab_N.png", kPaleBlue, 24, 40},
    kClosedTab{"Activity_NewServer_Tab_D.png", {124, 140, 150}, 24, 40};
constexpr float kDotX = 108;

// On the banner.
constexpr Point kBannerAt{-15, 0}, kPrizeAt{90, 58}, kHeadlineAt{317, 93}, kTimeAt{317, 65}, kBarAt{317, 31},
    kRuleButtonAt{550, 58};
constexpr float kLineWidth = 330;
constexpr Lettering kOnBannerButton{26, {82, 234, 254}, 2, {39, 57, 81}, -3};
constexpr FillBar::Look kBar{FillBar::kWide.ground, FillBar::kYellow, FillBar::kYellow};

constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

static KovActivityManager& events() { return *KovActivityManager::sharedInstance(); }

static std::string opensIn(const KovActivityTab& tab) {
    // A day other than today is told in whole days plus one, so an opening 5 hours away but past
    // midnight says 1 and not 0, and one 30 hours away says 108000 / 86400 + 1 = 2. Later today it
    // is told in full hours, 5400 seconds giving 1, and the last hour has a text without a number.
    const int wait = events().secondsUntil(tab.getnBeginTime());
    if (!events().isToday(tab.getnBeginTime())) return text("Activity_Format_14", wait / kDay + 1);
    return wait < kHour ? text("Activity_Format_18") : text("Activity_Format_15", wait / kHour);
}

static std::string timeLeftOf(const KovActivity& event) {
    // An end time of 0 gives an empty line, and is tested before anything is reckoned from it.
    if (event.getnValidEndTime() == 0) return {};
    if (event.isExpired()) return text("Activity_Format_7");
    const int left = events().secondsUntil(event.getnValidEndTime());
    // The two largest units are shown, the rest is cut off: 5000 seconds give 1 hour and 1400 / 60
    // = 23 minutes, 100000 seconds give 1 day and 13600 / 3600 = 3 hours.
    return left < kDay ? text("Activity_Format_21", left / kHour, left % kHour / kMinute)
                       : text("Activity_Format_20", left / kDay, left % kDay / kHour);
}

static Node* createFace(const KovActivityTab& tab, const TabFace& face, bool hasDot) {
    Sprite* const picture = createPicture(face.picture);
    fitWidth(placeLabel(picture, tab.getsTitle(), {24, face.color}, {{kTabPitch / 2, face.titleY}}), kTitleWidth);
    // The dot is part of the face, so a button with two faces needs it on both.
    if (hasDot) placePicture(picture, "Public_Func_HongDian.png", {{kDotX, face.dotY}});
    return picture;
}

static void onRuleButton() {
    play(UiSound::ok);
    KovActivityNewServerRule::show();
}

KovActivityNewServer* KovActivityNewServer::create(const KovActivity& event) {
    return make<KovActivityNewServer>(event);
}

bool KovActivityNewServer::init(const KovActivity& event) {
    event_ = &event;
    setContentSize(scaled(kSize));
    place(this, tabs_ = ScrollView::create(scaled(kTabsView), ScrollView::Direction::horizontal), {kTabsAt, {0, 0}});
    placeNineSlice(this, "Image/Public/BG/Public_V2_ErJiMianBanDi02.png", kFrame, {{0, 0}, {0, 0}});
    // The grid's callbacks read tasks_ through `this` whenever they are called, so whoever
    // replaces the list has to reload the grid, as switchToTab does.
    table_ = Grid::create<Cell>(
        {kTableView, 1, Cell::kPitch},
        {[this] { return static_cast<int>(tasks_.size()); }, Cell::create,
         [this](Cell& cell, int index) { cell.setData(*event_, *tasks_[static_cast<size_t>(index)]); }});
    place(this, table_, {kTableAt, {0, 0}});
    place(this, banner_ = Node::create(), {kBannerAt, {0, 0}});
    follow(this, {kTasksChanged, "MSG_LEVEL_Update", "MSG_Chapter_DataUpdated"}, [this] { onTaskUpdate(); });
    return true;
}

void KovActivityNewServer::onTaskUpdate() {
    // Goes through switchToTab although the page stays the same, because the states of its tasks,
    // and with them their order and the tabs' dots, may have changed.
    switchToTab(selected_);
    updateProgress();
}

void KovActivityNewServer::onTabButton(size_t index) {
    // The tabs belong to the manager and are read again at the tap, so an index from an earlier
    // drawing is checked first.
    if (index >= events().getvNewServerTabs().size()) return;
    const KovActivityTab& tab = events().getvNewServerTabs()[index];
    // A page that isn't open leaves the selection alone and only tells the player when it opens.
    tab.isOpen() ? switchToTab(index) : KovWarningBox::show(opensIn(tab));
}

void KovActivityNewServer::switchToTab(size_t index) {
    if (index >= events().getvNewServerTabs().size()) return;
    selected_ = index;
    showTabs();
    // Within each state the tasks are grouped by the numeric value of their sub type. showTabs has
    // run before this and needs only selected_, while the reload below needs the new list.
    tasks_ = inListOrder(events().getvNewServerTabs()[index].getvTasks(),
                         [](const KovTask& task) { return static_cast<int>(task.getnSubType()); });
    table_->reload();
}

void KovActivityNewServer::showTabs() {
    tabs_->container()->removeAllChildren();
    size_t index = 0;
    float x = kTabMargin;
    for (const KovActivityTab& tab : events().getvNewServerTabs()) {
        const bool hasDot = tab.hasNotify() && !event_->isExpired();
        KovMovableSprite* const button = KovMovableSprite::create();
        // Only an open page that isn't chosen gets a second face, that of the chosen tab. A page
        // that isn't open shows the closed face even when it is the selected one, as the first may
        // be at the start.
        if (tab.isOpen() && index != selected_)
            button->setImage(createFace(tab, kOpenTab, hasDot), createFace(tab, kChosenTab, hasDot));
        else
            button->setImage(createFace(tab, tab.isOpen() ? kChosenTab : kClosedTab, hasDot));
        // Closed pages get a handler too, since the tap is what brings up the time of their
        // opening.
        if (index != selected_) button->setClickEvent(this, [this, index] { onTabButton(index); });
        place(tabs_->container(), button, {{x, 0}, {0, 0}});
        ++index;
        x += kTabPitch;
    }
    // x stands one pitch past the last tab, and the added margin mirrors the one on the left: 5
    // tabs give 15 + 5 * 120 + 15 = 630, exactly the width of the view.
    tabs_->setInnerSize(scaled(Size{x + kTabMargin, kTabsView.height}));
}

void KovActivityNewServer::updateProgress() {
    const std::optional<Milestones> state = readMilestones();
    // Leaves before the banner is emptied, so without milestones it stays as it was.
    if (!state) return;
    banner_->removeAllChildren();
    placePicture(banner_, "Activity_NewServer_Bg.png", {{0, 0}, {0, 0}});
    if (state->item) {
        KovIcon* const prize = createItemIcon(state->item);
        prize->showTips(true);
        place(banner_, prize, {kPrizeAt});
    }
    fitWidth(placeLabel(banner_, text("Activity_Format_19"), {22, kCyan}, {kHeadlineAt}), kLineWidth);
    Label* const time = placeLabel(banner_, "", {22, kPaleBlue}, {kTimeAt});
    followClock(time, [this, time] {
        time->setText(timeLeftOf(*event_));
        // Fitted after each new text, because the width changes with the words.
        fitWidth(time, kLineWidth);
    });

    const int progress = state->current->getnProgress(), target = state->current->getnTarget();
    FillBar* const bar = FillBar::create(kBar);
    // A current milestone that isn't under way means readMilestones found none under way that
    // counts and fell back on the last, so a fixed text replaces the two numbers.
    bar->show(progress, target,
              state->current->getnStatus() == KovTaskStatus::underWay ? text("Activity_Format_23", progress, target)
                                                                      : text("Activity_Format_22"));
    place(banner_, bar, {kBarAt});

    placeButton(banner_, "Public_V2_Btn_ChaKan_Duan_N.png", {kRuleButtonAt}, text("Detail"), kOnBannerButton,
                onRuleButton);
}
