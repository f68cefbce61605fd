#pragma once
#include <vector>

#include "Classes/economy/tasks/KovTask.h"
#include "Classes/ui/Place.h"

class KovActivity;
class KovIcon;

// What the panels of all events show of a task, and do with it. Lengths are design pixels.

inline constexpr const char* kTasksChanged = "MSG_Task_TaskUpdated";
inline constexpr float kRewardPitch = 100, kRewardSide = 90;
inline constexpr Lettering kOnEventButton{30, {15, 24, 55}}, kOnSpentButton{30, {222, 232, 240}, 2, {59, 70, 84}, -3};

// It explains itself at a tap. Null for an item that the tables don't know.
KovIcon* createRewardIcon(const KovReward& reward);
engine::Node* createRewardRow(const KovTask& task);  // with their counts, in the order of display

// How far a task is, the button that fetches it, or the plate that says it was fetched.
struct TaskCorner {
    engine::Point at;  // its middle
    const char* progressFormat;
    float progressSize;
    const char *button, *fetchText;
};
void placeTaskCorner(engine::Node* parent, const KovActivity& event, const KovTask& task, const TaskCorner& look);

bool checkRunning(const KovActivity& event);  // or tells the player that it isn't
void fetchTask(const KovActivity& event, const KovTask& task);

// Those to fetch, those under way, those fetched; among their like by `rank`, then by id.
std::vector<KovTask*> inListOrder(std::vector<KovTask*> tasks, int (*rank)(const KovTask& task));

bool isDone(const KovTask* task);  // finished or fetched
