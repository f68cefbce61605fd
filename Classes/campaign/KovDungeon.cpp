/*
 * Reads a dungeon's row of the table and turns its list of reward ids into item templates.
 */
#include "Classes/campaign/KovDungeon.h"

#include "Classes/framework/data/Table.h"
#include "Classes/player/items/KovPropManager.h"

KovDungeonTemplate::KovDungeonTemplate(const TableRow& row)
    : nId(row.i("Id")),
      nType(static_cast<DungeonType>(row.i("Type"))),
      nMaxChallenge(row.i("DailyCount")),
      nLimitLevel(row.i("LimitLevel")),
      sDate(row.s("Date")),
      sName(row.s("Name")),
      sTips(row.s("Tips")),
      nOffsetX(row.i("OffsetX")),
      nOffsetY(row.i("OffsetY")),
      sOutput(row.s("Output")) {
    for (const int id : row.numbers("Reward", ',')) {
        // An id without a template is dropped, so rewardProps holds no null but may be shorter
        // than the list in the cell.
        if (const auto* prop = KovPropManager::sharedInstance()->getPropTemplateById(id)) rewardProps.push_back(prop);
    }
}
