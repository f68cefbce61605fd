#pragma once
#include <string>
#include <vector>

#include "Classes/framework/data/Property.h"
#include "Classes/player/items/KovReward.h"

class KovBattleField;

// The list that a task stands in; the three between the month card and none are those of events.
enum class KovTaskType { main = 1, daily, monthCard, firstOfEvents, lastOfEvents = 6, none };

// What a task shows while it is under way.
enum class KovTaskSubType { progress = 1, hint, level, goTo, none = 6 };

// Where a task is done.
enum class KovTaskPlayType {
    ultimateCard = 203,
    draw = 401,
    dollarFactory,
    arena,
    trainingDungeon,
    supplyDungeon,
    normalChapter,  // the latest that is open
    eliteChapter,
    normalField,  // the task's own
    eliteField,
    tower,
    scienceSkills,
    equipment,
    commander,
    plainDay = 501,  // of an event with a tab for each day
    none = 503,
};

enum class KovTaskStatus { underWay = 1, finished, fetched, unknown };

// What the table says of a task.
class KovTaskTemplate {
    KOV_PROPERTY(int, nId)
    KOV_PROPERTY(KovTaskType, nType, KovTaskType::none)
    KOV_PROPERTY(KovTaskSubType, nSubType, KovTaskSubType::none)
    KOV_PROPERTY(KovTaskPlayType, nPlayType, KovTaskPlayType::none)
    KOV_PROPERTY(int, nIconIndex)
    KOV_PROPERTY(std::string, sName)
    KOV_PROPERTY(std::string, sDesc)
    KOV_PROPERTY(const KovBattleField*, pBF)  // null unless it leads to one
};

// And what the server says of it.
class KovTask : public KovTaskTemplate {
public:
    std::string getIcon() const { return "Task_Icon_" + std::to_string(nIconIndex) + ".png"; }  // of kTaskIcons

    KOV_PROPERTY(KovTaskStatus, nStatus, KovTaskStatus::unknown)
    KOV_PROPERTY(int, nProgress)
    KOV_PROPERTY(int, nTarget)
    KOV_PROPERTY(std::vector<KovReward>, vRewards)
};

constexpr const char* kTaskIcons = "Image/Task/TaskIcon.plist";
