/*
 * Chooses by an event's kind what goes into its page, and hangs it on the boxes that the markup
 * names. The kinds lead to day tabs, to a task list, to panels of their own, or to a
 * DayWindowClock whose callback fills a box again whenever another day begins. Callbacks keep
 * references to the event, so its record must outlive the page.
 */
#include "Classes/economy/events/panels/EventPanels.h"

#include <algorithm>

#include "Classes/economy/events/KovActivity.h"
#include "Classes/economy/events/panels/DayWindowClock.h"
#include "Classes/economy/events/panels/GiftStrips.h"
#include "Classes/economy/events/panels/KovActivityDrawCard.h"
#include "Classes/economy/events/panels/KovActivityNewServer.h"
#include "Classes/economy/events/panels/KovActivityRecharge.h"
#include "Classes/economy/events/panels/TaskParts.h"
#include "Classes/framework/Follow.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "Classes/ui/widgets/KovMovableSprite.h"

using namespace engine;

constexpr Spot kInCorner{{0, 0}, {0, 0}}, kTaskList{{15, 15}, {0, 0}},
    kNewServer{{0, 0}, {0.5f, 0}, -1, Node::kNoTag, {0.5f, 0}};
constexpr Spot kRechargeCountClock{{130, 415}, {0.5f, 0}}, kSpentClock{{530, 370}, {0, 0}},
    kRechargedClock{{540, 370}, {0, 0}};

static KovActivityDrawCard* addDayTabs(const KovActivity& event, KovRichLayer& page, const char* boxId) {
    KovActivityDrawCard* const tabs = KovActivityDrawCard::create(event, page);
    place(page.get<Node>(boxId), tabs, kInCorner);
    return tabs;
}

static void showTaskList(const KovActivity& event, Node* box) {
    // For events that count by the day this runs again with each new day, and the old list would
    // otherwise stay under the new one.
    box->removeAllChildren();
    place(box, KovActivityRecharge::create(event), kTaskList);
}

static void addDayList(const KovActivity& event, KovRichLayer& page, const Spot& clock) {
    const auto showDay = [box = Ref<Node>(page.get<Node>("taskBg"))](const KovActivity& day) {
        showTaskList(day, box);
    };
    // The clock hangs on the page and not in the box, because showTaskList empties the box and
    // would take the clock with it.
    page.addChild(DayWindowClock::create(event, clock, showDay));
}

static void initSingleDayRechargeCount(const KovActivity& event, KovRichLayer& page) {
    const auto showDay = [&event, box = Ref<Node>(page.get<Node>("rewardBg"))](const KovActivity& day) {
        // showRechargeCount only adds a node, which goes on following its own day. Without this,
        // the strip of the day before would stay and keep redrawing itself.
        box->removeAllChildren();
        showRechargeCount(event, day, box);
    };
    page.addChild(DayWindowClock::create(event, kRechargeCountClock, showDay));
}

static void initAccumulativeLogin(const KovActivity& event, KovRichLayer& page) {
    showTaskList(event, page.get<Node>("taskBg"));
    Label* const days = page.get<Label>("day");
    follow(days, {kTasksChanged}, [&event, days] {
        // Counts tasks, not days: of three goals with two done it shows 2. The following is tied
        // to the label that it writes to.
        days->setText(std::to_string(std::count_if(event.getvTasks().begin(), event.getvTasks().end(), isDone)));
    });
}

KovActivityDrawCard* addEventPanels(const KovActivity& event, KovRichLayer& page) {
    using Type = KovActivityType;
    switch (event.getnType()) {
        case Type::continuousLogin:
            return addDayTabs(event, page, "continuousLoginBg");
        case Type::totalLottery:
        case Type::totalRechargeDay:
            // These tabs look after themselves, so their pointer is dropped and the caller gets
            // null.
            addDayTabs(event, page, "bg");
            break;
        case Type::newServer:
            place(page.get<Node>("newServerBg"), KovActivityNewServer::create(event), kNewServer);
            break;
        case Type::firstRecharge:
            initFirstRecharge(event, page.get<Node>("firstRechargeReward"),
                              page.get<KovMovableSprite>("firstRechargeFetch"));
            break;
        case Type::accumulativeLogin:
            initAccumulativeLogin(event, page);
            break;
        case Type::accumulativeConsume:
        case Type::totalRecharge:
            showTaskList(event, page.get<Node>("taskBg"));
            break;
        // The kinds by the day share one list and differ only in where the clock stands.
        case Type::dayAccumulativeConsume:
            addDayList(event, page, kSpentClock);
            break;
        case Type::dayTotalRecharge:
        case Type::rechargeOnce:
            addDayList(event, page, kRechargedClock);
            break;
        case Type::dayTotalCountRecharge:
            initSingleDayRechargeCount(event, page);
            break;
        default:
            break;
    }
    return nullptr;
}
