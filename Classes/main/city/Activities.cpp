/*
 * Both lookups share one linear search, which a member pointer tells what field to compare; it
 * answers a copy of the event, or nothing.
 */
#include "Classes/main/city/Activities.h"

#include "Classes/framework/screens/KovSceneManager.h"

static std::optional<ActivityNews> find(int ActivityNews::*field, int value) {
    if (scenes().getbIsAppstoreAudit()) return {};
    for (const ActivityNews& activity : features().activities()) {
        if (activity.*field == value) return activity;
    }
    return {};
}

std::optional<ActivityNews> Activities::byId(int id) { return find(&ActivityNews::id, id); }
std::optional<ActivityNews> Activities::byType(int type) { return find(&ActivityNews::type, type); }
