/*
 * Reads the button rows of the building table once in `begin` and answers them by id. Whether a
 * button shows or works is compared with the commander's level at each call, so a new level counts
 * at once.
 */
#include "Classes/main/KovMainManager.h"

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/player/KovProtagonistManager.h"

static int commanderLevel() { return KovProtagonistManager::sharedInstance()->GetCommander()->getnLevel(); }

// The row holds the visible level itself, but for the valid level just the name of a global
// setting.
KovMainButtonInfo::KovMainButtonInfo(const TableRow& row)
    : nId(static_cast<KovMainButtonId>(row.i("Id"))),
      sName(row.s("Name")),
      sTitle(row.s("Title")),
      nValidLevel(KovJsonManager::getGlobalConfig(row.s("LimitLevel")).i()),
      nVisibleLevel(row.i("TipsLevel")) {}

bool KovMainButtonInfo::isValid() const { return commanderLevel() >= nValidLevel; }
bool KovMainButtonInfo::isVisible() const { return commanderLevel() >= nVisibleLevel; }

void KovMainManager::begin() {
    constexpr int kButton = 4;
    for (const TableRow& row : Table("Main_BuildingPosition")) {
        const KovMainButtonInfo info(row);
        // Should an id appear twice, `emplace` keeps the first row.
        if (row.i("Type") == kButton) infos_.emplace(info.getnId(), info);
    }
}

const KovMainButtonInfo* KovMainManager::getButtonInfoById(KovMainButtonId id) const { return lookUp(infos_, id); }
