#pragma once
#include "Classes/campaign/Campaign.h"
#include "Classes/framework/MapTarget.h"
#include "Classes/framework/data/DataManager.h"

namespace RuvEntity {
class BattleField;
class CMD_CHAPTER_STC_BATTLEFIELD;
class CMD_CHAPTER_STC_CHAPTERLIST;
class CMD_CHAPTER_STC_FETCHREWARDRESPONSE;
class CMD_CHPATER_STC_BUYCHALLENGETIMES;
class CMD_DUPRES_STC_BASEINFO;
}  // namespace RuvEntity

// Both have the numbers of the protocol.
enum class SweepType { once, series };
enum class SweepCost { items, gold };

// The campaign, the player's progress in it as the server tells it, and the chapter that he is looking at.
// "MSG_Chapter_DataUpdated" and "MSG_Dungeon_DataUpdated" pass each change of the progress on.
class KovDungeonsManager : public Singleton<KovDungeonsManager>, public Campaign {
public:
    void init();  // a step of loading

    // The chapter that the player has chosen: a type, and for each type a place in its list, from 0, or -1 for none.
    void resetSelected() { selected_ = {}; }
    KovChapterType getSelectedType() const { return selected_.type; }
    void setSelectedType(KovChapterType type) { selected_.type = type; }
    int getSelectedIndex() const { return selected_.index(); }
    void setSelectedIndex(int index) { selected_.setIndex(index); }

    // The same for a map to which another screen has sent him. In the other type's list it begins with the first
    // chapter that isn't clear.
    void resetSelected_V2(const KovChapter& chapter);
    KovChapterType getSelectedType_V2() const { return sentTo_.type; }
    void setSelectedType_V2(KovChapterType type) { sentTo_.type = type; }
    int getSelectedIndex_V2() const { return sentTo_.index(); }
    void setSelectedIndex_V2(int index) { sentTo_.setIndex(index); }

    // Asks to fight on a chapter's or a dungeon's field with the saved formation. The battle then starts by itself.
    void challenge(KovBattleField& field);
    void fetchReward(int chapterId, int rewardIndex);  // opens a chest, and shows what was in it
    void buyEliteChallengeTimes(int fieldId);
    // Takes the rewards of a chapter's field without a fight, and shows them with the item that he has come for.
    void sweep(const KovBattleField& field, SweepType type, SweepCost cost, WantedItem wanted = {});

    KOV_PROPERTY(KovBattleField*, pCurField)  // that has been challenged last, or null

private:
    struct Selection {
        KovChapterType type = KovChapterType::normal;
        int normal = -1, elite = -1;

        int index() const { return type == KovChapterType::elite ? elite : normal; }
        void setIndex(int index) { (type == KovChapterType::elite ? elite : normal) = index; }
    };

    void onChapterUpdate(const RuvEntity::CMD_CHAPTER_STC_CHAPTERLIST& message);
    void onBFUpdate(const RuvEntity::CMD_CHAPTER_STC_BATTLEFIELD& message);
    void onDungeonUpdate(const RuvEntity::CMD_DUPRES_STC_BASEINFO& message);
    void onFetchResponse(const RuvEntity::CMD_CHAPTER_STC_FETCHREWARDRESPONSE& reply);
    void onBuyEliteReuslt(const RuvEntity::CMD_CHPATER_STC_BUYCHALLENGETIMES& reply);
    void merge(const RuvEntity::BattleField& news);

    Selection selected_, sentTo_;
};

inline KovDungeonsManager& campaign() { return *KovDungeonsManager::sharedInstance(); }
