// A new level: what it opens, and the popups that tell of it one after the other.
#include <algorithm>

#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr int kLevelsAhead = 2;  // of those that open something

void KovProtagonistManager::observeLevelNews() {
    for (const char* closed : {"MSG_CMD_LevelUp_Close", "MSG_CMD_Hint_Close"})
        notifications().observe(this, closed, [this](Object*) { onShowHintEvent(); });
}

void KovProtagonistManager::setLevel(int level) {
    KovCommander& commander = *GetCommander();
    if (level == commander.getnLevel()) return;
    const int before = commander.getnLevel();
    commander.setnLevel(level);
    doCMDLevelUpData(before);
    notifications().post("MSG_LEVEL_Update");
    notifications().post("MSG_Public_Update_RedPoint");
}

void KovProtagonistManager::doCMDLevelUpData(int nCMDPreLevel) {
    const int level = GetCommander()->getnLevel(), top = KovCommandManager::sharedInstance()->getCommandMaxLevel();
    LevelNews news{nCMDPreLevel, level, stamina_.getnCurrStamina(), stamina_.getnCurrMaxStamina(), {}, {}};
    for (int passed = std::max(nCMDPreLevel, 0); passed < std::min(level, top); ++passed) {
        for (const KovCMDOpenHint* hint : hintsAt(passed + 1)) {
            const KovOpenHintType type = hint->getnType();
            if (type == KovOpenHintType::list || type == KovOpenHintType::both) news.vLevelLayerList.push_back(hint);
            if (type == KovOpenHintType::popup || type == KovOpenHintType::both) vPopLayerList.push_back(hint);
        }
    }
    for (int passed = std::max(level, 0), found = 0; passed < top && found < kLevelsAhead; ++passed) {
        found += !getHintByLevel(passed + 1).empty();
        for (const KovCMDOpenHint* hint : hintsAt(passed + 1)) news.vTrailerList.push_back({passed + 1, hint});
    }
    levelNews_.push_back(std::move(news));
    onShowHintEvent();
}

std::vector<const KovCMDOpenHint*> KovProtagonistManager::hintsAt(int level) const {
    std::vector<const KovCMDOpenHint*> hints;
    for (const int id : getHintByLevel(level)) {
        if (const KovCMDOpenHint* hint = getOpenHintById(id)) hints.push_back(hint);
    }
    return hints;
}

void KovProtagonistManager::holdLevelNews(bool isHeld) {
    holdsLevelNews_ = isHeld;
    onShowHintEvent();
}

// One at a time: first the levels, then the banners. That of the trader may lie over either.
void KovProtagonistManager::onShowHintEvent() {
    const bool isBusy =
        scenes().isLayerExist(KovLayerIndex::cmdLevelUp) || scenes().isLayerExist(KovLayerIndex::openHint);
    if (holdsLevelNews_ || isBusy) return;
    if (!levelNews_.empty()) {
        const LevelNews next = std::move(levelNews_.front());
        levelNews_.pop_front();
        features().levelUp(next);
    } else if (!vPopLayerList.empty()) {
        const KovCMDOpenHint& next = *vPopLayerList.front();
        vPopLayerList.pop_front();
        features().openHint(next);
    }
}
