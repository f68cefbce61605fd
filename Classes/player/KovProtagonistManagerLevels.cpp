// A new level: what it opens, and the popups that tell of it one after the other.
#include <algorithm>

#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"

using namespace engine;

// Counts only levels with hints; those without any are skipped and don't use it up.
constexpr int kLevelsAhead = 2;  // of those that open something

// Closing either popup looks for the next piece of news, which keeps the queues moving until both
// are empty.
void KovProtagonistManager::observeLevelNews() {
    for (const char* closed : {"MSG_CMD_LevelUp_Close", "MSG_CMD_Hint_Close"})
        notifications().observe(this, closed, [this](Object*) { onShowHintEvent(); });
}

void KovProtagonistManager::setLevel(int level) {
    KovCommander& commander = *GetCommander();
    // The same level sent again brings no popup.
    if (level == commander.getnLevel()) return;
    const int before = commander.getnLevel();
    // Has to come before doCMDLevelUpData, which reads the new level from the commander and gets
    // only the old one handed over.
    commander.setnLevel(level);
    doCMDLevelUpData(before);
    notifications().post("MSG_LEVEL_Update");
    notifications().post("MSG_Public_Update_RedPoint");
}

void KovProtagonistManager::doCMDLevelUpData(int nCMDPreLevel) {
    const int level = GetCommander()->getnLevel(), top = KovCommandManager::sharedInstance()->getCommandMaxLevel();
    LevelNews news{nCMDPreLevel, level, stamina_.getnCurrStamina(), stamina_.getnCurrMaxStamina(), {}, {}};
    // Several levels can come at once: from 4 to 6, passed is 4 and 5, and the hints of levels 5
    // and 6 are gathered. The highest level of the table is the bound.
    for (int passed = std::max(nCMDPreLevel, 0); passed < std::min(level, top); ++passed) {
        for (const KovCMDOpenHint* hint : hintsAt(passed + 1)) {
            const KovOpenHintType type = hint->getnType();
            if (type == KovOpenHintType::list || type == KovOpenHintType::both) news.vLevelLayerList.push_back(hint);
            if (type == KovOpenHintType::popup || type == KovOpenHintType::both) vPopLayerList.push_back(hint);
        }
    }
    // Looks on from the new level. At level 6 with hints at 8, 9 and 12, it takes those of 8 and 9
    // and stops there.
    for (int passed = std::max(level, 0), found = 0; passed < top && found < kLevelsAhead; ++passed) {
        found += !getHintByLevel(passed + 1).empty();
        for (const KovCMDOpenHint* hint : hintsAt(passed + 1)) news.vTrailerList.push_back({passed + 1, hint});
    }
    levelNews_.push_back(std::move(news));
    onShowHintEvent();
}

// Ids without an entry are dropped, so callers get no null pointers. The pointers wait in the
// queues and must stay valid until they are shown.
std::vector<const KovCMDOpenHint*> KovProtagonistManager::hintsAt(int level) const {
    std::vector<const KovCMDOpenHint*> hints;
    for (const int id : getHintByLevel(level)) {
        if (const KovCMDOpenHint* hint = getOpenHintById(id)) hints.push_back(hint);
    }
    return hints;
}

// Whatever has brought a level is shown first: its result opens with an answer that comes a little later.
static bool mayTellNow() {
    // The two news popups are in the list themselves, which keeps a second one from opening over
    // the first.
    constexpr KovLayerIndex kFirst[] = {KovLayerIndex::sweep, KovLayerIndex::reward, KovLayerIndex::takeCardSoldierPop,
                                        KovLayerIndex::cmdLevelUp, KovLayerIndex::openHint};
    const auto isOpen = [](KovLayerIndex index) { return scenes().isLayerExist(index); };
    return !scenes().IsBlockState() && !scenes().isWaitingForAnswer() &&
           std::none_of(std::begin(kFirst), std::end(kFirst), isOpen);
}

template <class News>
static News takeFirst(std::deque<News>& waiting) {
    News first = std::move(waiting.front());
    waiting.pop_front();
    return first;
}

// One at a time, as soon as the screen has room: first the levels, then the banners.
void KovProtagonistManager::onShowHintEvent() {
    constexpr const char* kLook = "levelNews";
    if (levelNews_.empty() && vPopLayerList.empty()) return;
    scheduler().everyFrame(this, kLook, [this](float) {
        // While a battle or another screen is in the way the look goes on, frame after frame, and
        // the news stays queued.
        if (bHoldsLevelNews || !mayTellNow()) return;
        // Ends the look before anything opens, so one look shows one piece; the popup's closing
        // starts the next.
        scheduler().cancel(this, kLook);
        levelNews_.empty() ? features().openHint(*takeFirst(vPopLayerList)) : features().levelUp(takeFirst(levelNews_));
    });
}
