#pragma once
#include <optional>

class KovPropTemplate;
class KovTask;

// How far the player is on the way to the new-server event's grand prize. Each milestone gives a part of it, as its
// first reward; one that gives something else than an item, or nothing, doesn't count.
struct Milestones {
    const KovTask* current = nullptr;       // the first that is under way, else the last of all
    const KovPropTemplate* item = nullptr;  // that it gives; null when it gives none
    int earned = 0, withCurrent = 0, total = 0;
};
std::optional<Milestones> readMilestones();  // none when the event has none
