#pragma once
#include "Classes/campaign/Campaign.h"
#include "Classes/framework/data/DataManager.h"

namespace RuvEntity {
class BattleField;
class CMD_CHAPTER_STC_BATTLEFIELD;
class CMD_CHAPTER_STC_CHAPTERLIST;
class CMD_DUPRES_STC_BASEINFO;
}  // namespace RuvEntity

// The campaign, and the player's progress in it as the server tells it. "MSG_Chapter_DataUpdated" and
// "MSG_Dungeon_DataUpdated" pass each change on.
class KovDungeonsManager : public Singleton<KovDungeonsManager>, public Campaign {
public:
    void init();  // a step of loading

    // Asks to fight on a chapter's field with the saved formation. The battle then starts by itself.
    void challenge(KovBattleField& field);

    KOV_PROPERTY(KovBattleField*, pCurField)  // that has been challenged last, or null

private:
    void onChapterUpdate(const RuvEntity::CMD_CHAPTER_STC_CHAPTERLIST& message);
    void onBFUpdate(const RuvEntity::CMD_CHAPTER_STC_BATTLEFIELD& message);
    void onDungeonUpdate(const RuvEntity::CMD_DUPRES_STC_BASEINFO& message);
    void merge(const RuvEntity::BattleField& news);
};
