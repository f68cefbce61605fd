// A new level: what it opens, and the popups that tell of it one after the other.
#include <algorithm>

#include "Classes/framework/Features.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr int kLevelsAhead = 2;  // of those that open something
constexpr const char *kLevelUpClosed = "MSG_CMD_LevelUp_Close", *kHintClosed = "MSG_CMD_Hint_Close";

void KovProtagonistManager::setLevel(int level) {
    KovCommander& commander = *GetCommander();
    if (level == commander.getnLevel()) return;
    nCMDPreLevel = commander.getnLevel();
    commander.setnLevel(level);
    doCMDLevelUpData();
    notifications().post("MSG_LEVEL_Update");
    notifications().post("MSG_Public_Update_RedPoint");
}

void KovProtagonistManager::doCMDLevelUpData() {
    const int level = GetCommander()->getnLevel(), top = KovCommandManager::sharedInstance()->getCommandMaxLevel();
    vLevelLayerList.clear();
    vPopLayerList.clear();
    vTrailerList.clear();
    for (int passed = std::max(nCMDPreLevel, 0); passed < std::min(level, top); ++passed) {
        for (const KovCMDOpenHint* hint : hintsAt(passed + 1)) {
            const KovOpenHintType type = hint->getnType();
            if (type == KovOpenHintType::list || type == KovOpenHintType::both) vLevelLayerList.push_back(hint);
            if (type == KovOpenHintType::popup || type == KovOpenHintType::both) vPopLayerList.push_back(hint);
        }
    }
    for (int passed = std::max(level, 0), found = 0; passed < top && found < kLevelsAhead; ++passed) {
        found += !getHintByLevel(passed + 1).empty();
        for (const KovCMDOpenHint* hint : hintsAt(passed + 1)) vTrailerList.push_back({passed + 1, hint});
    }
    // Until then a hint that closes is another's: the trader's may lie over the popup of the level.
    notifications().remove(this, kHintClosed);
    notifications().observe(this, kLevelUpClosed, [this](Object*) {
        notifications().observe(this, kHintClosed, [this](Object*) { onShowHintEvent(); });
        onShowHintEvent();
    });
    features().levelUp();
}

std::vector<const KovCMDOpenHint*> KovProtagonistManager::hintsAt(int level) const {
    std::vector<const KovCMDOpenHint*> hints;
    for (const int id : getHintByLevel(level)) {
        if (const KovCMDOpenHint* hint = getOpenHintById(id)) hints.push_back(hint);
    }
    return hints;
}

void KovProtagonistManager::onShowHintEvent() {
    if (vPopLayerList.empty()) {
        for (const char* name : {kLevelUpClosed, kHintClosed}) notifications().remove(this, name);
        return;
    }
    const KovCMDOpenHint& next = *vPopLayerList.front();
    vPopLayerList.erase(vPopLayerList.begin());
    features().openHint(next);
}
