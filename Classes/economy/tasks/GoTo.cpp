/*
 * Decides whether the player may go where a task is done, and takes him there. Destinations are
 * tried in the same order for the check and for the opening: the dollar factory, the buttons in
 * kEntrances, then the campaign's map. goTo runs the check first and opens nothing while it yields
 * words. A destination in none of these groups is not refused, but nothing opens for it either.
 */
#include "Classes/economy/tasks/GoTo.h"

#include <algorithm>
#include <iterator>

#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/main/KovMainButton.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/boxes/KovWarningBox.h"

using Where = KovTaskPlayType;

namespace {

struct Entrance {
    Where where;
    KovMainButtonId button;
    // Null means that no level is checked here before the button's feature is opened.
    const char* levelSetting = nullptr;
};
constexpr Entrance kEntrances[] = {
    {Where::draw, KovMainButtonId::takeCard, "LotteryOpenLevel"},
    {Where::arena, KovMainButtonId::arena, "ArenaOpenLevel"},
    {Where::trainingDungeon, KovMainButtonId::trainingDungeon, "DuplicateOpenLevel"},
    {Where::supplyDungeon, KovMainButtonId::supplyDungeon, "ResourceOpenLevel"},
    {Where::tower, KovMainButtonId::pvpTower, "TowerOpenLevel"},
    {Where::scienceSkills, KovMainButtonId::scienceSkills},
    {Where::equipment, KovMainButtonId::commander},
    {Where::commander, KovMainButtonId::commander},
};

// On the campaign's map; without a chapter while there is none to go to.
struct Goal {
    const KovChapter* chapter = nullptr;
    const KovBattleField* field = nullptr;
};

}  // namespace

static const Entrance* entranceTo(Where where) {
    const auto isIt = [where](const Entrance& entrance) { return entrance.where == where; };
    const auto* const found = std::find_if(std::begin(kEntrances), std::end(kEntrances), isIt);
    return found == std::end(kEntrances) ? nullptr : found;
}

static bool isOnMap(Where where) {
    return where == Where::normalChapter || where == Where::eliteChapter || where == Where::normalField ||
           where == Where::eliteField;
}

// A chapter goal leaves the field null. A field goal takes its chapter from the task's field, so
// without a task, or for a task without a field, both stay null.
static Goal goalOf(Where where, const KovTask* task) {
    if (where == Where::normalChapter) return {campaign().getLatestChapter(KovChapterType::normal)};
    if (where == Where::eliteChapter) return {campaign().getLatestChapter(KovChapterType::elite)};
    const KovBattleField* const field = task ? task->getpBF() : nullptr;
    return {field ? field->getpChapter() : nullptr, field};
}

// Empty once the level is reached, the level itself included: for a required 10, level 10 passes
// and level 9 gets the words with the 10 in them.
static std::string levelRefusal(int level, const char* words = "MainScene_LevelLimit") {
    const bool isReached = KovProtagonistManager::sharedInstance()->GetCommander()->getnLevel() >= level;
    return isReached ? "" : text(words, level);
}

std::string whyNotTo(Where where, const KovTask* task) {
    const auto setting = [](const char* name) { return KovJsonManager::getGlobalConfig(name).i(); };
    if (where == Where::dollarFactory) return levelRefusal(setting("DollarFactoryOpenLevel"), "DF_NotOpen");
    if (const Entrance* const entrance = entranceTo(where))
        return entrance->levelSetting ? levelRefusal(setting(entrance->levelSetting)) : "";
    if (!isOnMap(where)) return "";

    const bool isElite = where == Where::eliteChapter || where == Where::eliteField;
    const KovChapter* const chapter = goalOf(where, task).chapter;
    // This refusal also protects openMap, which uses the chapter without a check.
    if (!chapter) return text(isElite ? "Activity_Format_30" : "Task_Format_1");
    const std::string tooEarly = levelRefusal(chapter->getnRequiredLevel());
    // The level is named first: a player who is too low hears of that even when the chapter is
    // closed as well.
    return tooEarly.empty() && !chapter->isOpen() ? text("Task_Format_1") : tooEarly;
}

static void openMap(const Goal& goal, const KovTask* task) {
    // A field id of 0 stands for a chapter goal, which has no field of its own.
    MapTarget target{goal.chapter->getnId(), goal.field ? goal.field->getnId() : 0};
    if (task) {
        // The function keeps the pointer and reads the task when it is called, so it gives the
        // progress of that moment. The task has to live as long as the function may be called.
        target.task = [task] {
            return MapTarget::TaskState{task->getsDesc(), task->getnProgress(), task->getnTarget()};
        };
    }
    features().battleFieldMap(target);
}

void goTo(Where where, const KovTask* task) {
    if (const std::string refusal = whyNotTo(where, task); !refusal.empty()) return KovWarningBox::show(refusal);
    if (where == Where::dollarFactory) return features().dollarFactory();
    if (const Entrance* const entrance = entranceTo(where)) return void(openHubFeature(entrance->button));
    if (isOnMap(where)) openMap(goalOf(where, task), task);
}
