/*
 * Keeps the tutorial's open steps in line with the server. Steps from a message enter active_, or
 * wait in delayed_ until RealActiveDelayStep() runs; RemoveProcessedStepId() reports a finished
 * step and opens its successor. Notifications tell the rest of the game of steps that open and
 * close, and watchForcedSteps() gives up a forced step that no overlay shows. The first battle
 * adds a path of its own: reportFirstBattle() waits for soldiers, whose cards then show one after
 * another. init() has to run first, as it loads the tables and registers the observers.
 */
#include "Classes/ui/guide/KovGuideManager.h"

#include <algorithm>
#include <set>

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/player/units/KovArms.h"
#include "Classes/player/units/KovCommander.h"
#include "Classes/ui/guide/GuideSteps.h"
#include "character.pb.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"
#include "engine/base/Value.h"

using namespace engine;
using namespace RuvEntity;

// Dividing an id by this gives its lesson: 133004002 / 1000 is 133004, the same for all steps of
// that lesson.
constexpr int kGroup = 1000;  // of steps
// The menu that folds out of the main scene: its toggle, and its buttons.
constexpr int kMainMenuToggle = 1340009, kMainMenu[] = {1340008, 1340010, 1340011, 1340012, 1340014, 1340093};
constexpr const char* kCardClosed = "MSG_TCard_OnSoldierCardFinish";

static bool contains(const std::vector<int>& ids, int id) { return std::find(ids.begin(), ids.end(), id) != ids.end(); }

void KovGuideManager::init() {
    observe<CMD_CRT_STC_CURRENTGUIDES>(this, [this](const auto& message) { RecvGuideStep(message); });
    observe<CMD_CRT_STC_FINISHEDGUIDE>(this, [this](const auto& message) { RecvRemoveGuideStep(message); });
    observe<CMD_CRT_STC_SPECIALSOLDIER>(this, [this](const auto& message) { RecvGuideSoldier(message); });
    observe(this, CRT_STC_SendInfoFinish, [this] {
        if (awaitsCards_) reportFirstBattle();  // the report or its answer was lost with the line
    });
    scheduler().every(this, "forcedSteps", 1, [this](float seconds) { watchForcedSteps(seconds); });

    for (const TableRow& row : Table("Guide_StepConfig")) steps_.insert_or_assign(row.i("ID"), KovGuideStepData(row));
    for (const TableRow& row : Table("Guide_MenuConfig")) menus_[row.i("MenuId")] = row.numbers("GuideIdList");
}

// --- look-ups ---

const KovGuideStepData* KovGuideManager::GetStepDataFromId(int id) const { return lookUp(steps_, id); }

std::vector<int> KovGuideManager::GetMenuStepsFromId(int menuId) const { return lookUp(menus_, menuId, {}); }

bool KovGuideManager::CheckStepIdActive(int id) const { return contains(active_, id); }

// One active step of the menu is enough. Those in delayed_ don't count, and an unknown menu has
// none.
bool KovGuideManager::CheckMenuCanActive(int menuId) const {
    const std::vector<int> steps = GetMenuStepsFromId(menuId);
    return std::any_of(steps.begin(), steps.end(), [this](int id) { return CheckStepIdActive(id); });
}

bool KovGuideManager::isFoldedAway(int menuId) {
    const bool isToggle = menuId == kMainMenuToggle;
    const bool isEntry = std::find(std::begin(kMainMenu), std::end(kMainMenu), menuId) != std::end(kMainMenu);
    const auto& isOpen = features().isMainMenuOpen;
    if (!(isToggle || isEntry) || scenes().getCurrentSceneIndex() != KovLayerIndex::mainScene || !isOpen) return false;
    // An open menu hides its toggle, a closed one its entries, so the two flags being equal means
    // hidden.
    return isOpen() == isToggle;
}

// --- steps open ---

static bool isInCity() {
    return scenes().getCurrentViewIndex() == KovLayerIndex::mainView && !scenes().getCurrentPopupLayer();
}

void KovGuideManager::RecvGuideStep(const CMD_CRT_STC_CURRENTGUIDES& message) {
    // Asked once, so that all ids are judged by the same screen, even if a notification about the
    // first changes it.
    const bool isInMainView = isInCity();
    // exchange() returns the old flag, so only a full list that finds isLoggedIn_ already set is a
    // reconnect. For an update, && stops before exchange() and the flag stays as it was.
    const bool isReconnect = !message.isupdate() && std::exchange(isLoggedIn_, true);
    for (const int id : message.guideids()) logInfo("收到新手引导Id : %d", id);
    if (isReconnect) return compare(message, isInMainView);
    for (const int id : message.guideids()) {
        // The lesson is open again, so compare() must not answer it with an old report.
        reported_.erase(id / kGroup);
        if (message.isupdate())
            open(id, isInMainView);
        else if (!CheckStepIdActive(id))
            active_.push_back(id);  // the login has no buttons yet that could show it
        if (id == GuideStep::firstBattle) awaitFirstBattle();
    }
}

// Reports and news may have been lost with the line. The player stays where he is in a lesson that is open at both
// ends; others open or close as the server says, and what he has done is reported again where it is behind.
void KovGuideManager::compare(const CMD_CRT_STC_CURRENTGUIDES& message, bool isInMainView) {
    std::set<int> told, held;
    // While the first battle runs, it counts as open at both ends: the list can neither close it
    // nor open it again.
    if (bGuideSpecialBattle) told.insert(GuideStep::firstBattle / kGroup), held.insert(GuideStep::firstBattle / kGroup);
    for (const int id : message.guideids()) told.insert(id / kGroup);
    // The braces copy both lists, so RemoveGuideStep() may erase from the originals during the
    // loop.
    for (const std::vector<int>& list : {active_, delayed_}) {
        for (const int id : list) {
            held.insert(id / kGroup);
            if (!told.count(id / kGroup)) RemoveGuideStep(id);
        }
    }
    for (const int id : message.guideids()) {
        // If 133004003 was reported here and the server still names 133004002, the report of
        // 133004003 is sent again and nothing reopens.
        if (const int done = lookUp(reported_, id / kGroup, 0); done >= id)
            report(done);
        else if (!held.count(id / kGroup))
            open(id, isInMainView);
        if (id == GuideStep::firstBattle && !bGuideSpecialBattle) awaitFirstBattle();
    }
}

void KovGuideManager::awaitFirstBattle() {
    bGuideSpecialBattle = true;
    // Each card that closes now calls ShowSoldier(), which removes this observer after the last
    // one.
    notifications().observe(this, kCardClosed, [this](Object*) { ShowSoldier(); });
}

void KovGuideManager::open(int id, bool isInMainView) {
    const KovGuideStepData* step = GetStepDataFromId(id);
    // A step waits only if its row asks for it and the city isn't in view. An id without a row
    // becomes active at once.
    if (!step || !step->getbDelayActive() || isInMainView) return AddActiveStepId(id);
    if (!contains(delayed_, id)) delayed_.push_back(id);
}

void KovGuideManager::AddActiveStepId(int id) {
    if (CheckStepIdActive(id)) return logInfo("Guide error : 增加了相同的引导步骤Id:%d", id);
    // Entered before the notification, so that a handler asking CheckStepIdActive() already finds
    // it.
    active_.push_back(id);
    logInfo("推进了新的新手引导Id ：%d", id);
    notifications().post("MSG_NewerGuide_UpdateMenuSt", Value::create(id));
}

void KovGuideManager::RealActiveDelayStep() {
    // exchange() empties delayed_ before the first notification, so a handler that delays another
    // step doesn't change the list being walked.
    for (const int id : std::exchange(delayed_, {})) AddActiveStepId(id);
}

// --- steps close ---

static bool take(std::vector<int>& ids, int id) {
    const auto found = std::find(ids.begin(), ids.end(), id);
    if (found == ids.end()) return false;
    ids.erase(found);
    return true;
}

void KovGuideManager::RemoveProcessedStepId(int id) {
    // Comes before the check of active_, so a step that is already closed is still reported. Only
    // an active one opens its successor.
    if (GetStepDataFromId(id)) report(id);
    if (!take(active_, id)) return;
    notifications().post("MSG_NewerGuide_RemoveStep", Value::create(id));  // other buttons may show it too
    // False makes a successor with a delay wait for RealActiveDelayStep(), even if the city is in
    // view.
    if (GetStepDataFromId(id + 1)) open(id + 1, false);
}

void KovGuideManager::report(int id) {
    // One entry for each lesson, its latest report, for compare() to repeat after a lost
    // connection.
    reported_[id / kGroup] = id;
    CMD_CRT_CTS_FINISHGUIDE message;
    message.set_guideid(id);
    request(this, message).send();
}

void KovGuideManager::RecvRemoveGuideStep(const CMD_CRT_STC_FINISHEDGUIDE& message) {
    RemoveGuideStep(message.guidedid());
}

void KovGuideManager::RemoveGuideStep(int id) {
    const KovGuideStepData* step = GetStepDataFromId(id);
    // A step that isn't alone takes its lesson with it: closing 133005001 then also drops
    // 133005002 from both lists.
    const bool isAlone = !step || step->getnShareSizeType() == 1;
    for (std::vector<int>* list : {&active_, &delayed_}) {
        // Walks a copy, because take() erases from the list and a handler may change it as well;
        // take() returning false skips an id that has gone meanwhile.
        const std::vector<int> ids = *list;
        for (const int other : ids) {
            const bool isMeant = isAlone ? other == id : other / kGroup == id / kGroup;
            if (isMeant && take(*list, other)) notifications().post("MSG_NewerGuide_RemoveStep", Value::create(other));
        }
    }
}

void KovGuideManager::giveUp(int id) {
    // Comes before id is moved on. The loop then climbs to the last step of the unbroken run, so
    // giving up 133005001 with two more rows after it reports 133005003.
    RemoveGuideStep(id);
    while (GetStepDataFromId(id + 1)) ++id;
    report(id);
}

// --- a forced step without a button ---

// Each button that shows a forced step has an overlay.
static bool isOverlayShown() {
    const auto& layers = scenes().getpDeviceLayer()->children();
    // The cast is to the base class, so any modal layer shown there holds the search back, not
    // just a forced step's overlay.
    return std::any_of(layers.begin(), layers.end(), [](const Ref<Node>& layer) {
        return layer->isShown() && dynamic_cast<const KovBaseModalLayer*>(layer.get());
    });
}

// 0 when there is none, or none can be told yet.
int KovGuideManager::forcedStepWithoutButton() const {
    if (isOverlayShown()) return 0;
    // One folded menu that lists the step is enough. Its button can still come when the menu
    // changes, so the step isn't given up.
    const auto isFolded = [this](int id) {
        return std::any_of(menus_.begin(), menus_.end(),
                           [id](const auto& menu) { return contains(menu.second, id) && isFoldedAway(menu.first); });
    };
    for (const int id : active_) {
        const KovGuideStepData* const step = GetStepDataFromId(id);
        if (step && step->getbIsForce() && !isFolded(id)) return id;
    }
    return 0;
}

// The server opens no forced lesson while another is open, so none may wait for a button for ever. Only the time counts
// in which the city lies open.
void KovGuideManager::watchForcedSteps(float seconds) {
    // Returns without touching lostFor_, so time spent elsewhere pauses the count and doesn't
    // restart it.
    if (!isInCity() || scenes().IsBlockState() || scenes().isWaitingForAnswer()) return;
    const int step = forcedStepWithoutButton();
    // Any change, also to 0 when an overlay appears, starts the count anew: the seconds have to
    // add up for one and the same step.
    if (std::exchange(lostStep_, step) != step) lostFor_ = 0;
    if (step == 0 || (lostFor_ += seconds) < kLongestWait) return;
    logWarning("the tutorial's step %d has no button", step);
    giveUp(step);
}

// --- the first battle, and the soldiers that it brings ---

KovGuideManager::Units KovGuideManager::initGuideBattleData() {
    Units units;
    for (const TableRow& row : Table("Guide_FirstBattle")) {
        Ref<KovUnitData> unit;
        bool isOnLand = true;
        if (row.b("IsArms")) {
            const Ref<KovArms> soldier(new KovArms);
            soldier->setValue(row);
            // Only a ground soldier with base data counts as on land; others of the player's side
            // go to selfSky. Commanders keep the default, and rivals aren't divided.
            isOnLand = soldier->getpBaseData() && soldier->getpBaseData()->getnSpace() == UnitTemplate::kGround;
            unit = soldier;
        } else {
            const Ref<KovCommander> commander(new KovCommander);
            commander->setValue(row);
            unit = commander;
        }
        (!row.b("IsSelf") ? units.rivals : isOnLand ? units.selfLand : units.selfSky).push_back(unit);
    }
    return units;
}

void KovGuideManager::reportFirstBattle() {
    // Stays set until soldiers arrive, so that the observer in init() can call this again after a
    // reconnect. The second call still sends its report, though the step is no longer active.
    awaitsCards_ = true;
    RemoveProcessedStepId(GuideStep::firstBattleWon);
    scenes().SetWaitNetLayer(true);
}

void KovGuideManager::RecvGuideSoldier(const CMD_CRT_STC_SPECIALSOLDIER& message) {
    if (!soldiers_.empty()) return;  // the answer to a repeated report
    for (const int id : message.soldiers()) {
        const KovPropTemplate* item = KovPropManager::sharedInstance()->getPropTemplateById(id);
        // The card goes by the item's action id, not by the id in the message.
        if (item && item->getnType() == PropType::soldierCard) soldiers_.push_back(item->getnActionId());
    }
    if (soldiers_.empty()) return;
    awaitsCards_ = false;
    scenes().SetWaitNetLayer(false);
    features().soldierCard(soldiers_.front());
}

void KovGuideManager::ShowSoldier() {
    // soldier_ is the card just closed. With it at 0 and two soldiers, the first closing shows
    // card 1; the second makes it 2, which ends the lesson and leads to the main scene.
    if (++soldier_ < soldiers_.size()) return features().soldierCard(soldiers_[soldier_]);
    notifications().remove(this, kCardClosed);
    bGuideSpecialBattle = false;
    features().mainScene();
}
