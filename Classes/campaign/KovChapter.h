#pragma once
#include <string>
#include <vector>

#include "Classes/campaign/KovBattleField.h"
#include "Classes/player/items/KovReward.h"

enum class KovChapterType { normal, elite };  // the fields of an elite chapter allow a few tries a day

// A chest that so many stars of a chapter open.
class KovChapterReward {
public:
    void resetReward() { rewards.clear(); }

    KOV_PROPERTY(int, nRequiredStars)
    KOV_PROPERTY(bool, bFetched)
    std::vector<KovReward> rewards;  // the server tells them
};

// A chapter as the table has it.
class KovChapterTemplate {
public:
    explicit KovChapterTemplate(const TableRow& row);

    KOV_PROPERTY(int, nId)
    KOV_READONLY(KovChapterType, nType)
    KOV_READONLY(std::string, sNumber)  // shown before the name
    KOV_READONLY(std::string, sName)
    KOV_READONLY(std::string, sDesc)
    KOV_READONLY(int, nRequiredLevel)
    KOV_READONLY(int, nRequiredChapterId)
    KOV_PROPERTY(KovChapter*, pRequiredChapter)  // that must be cleared first, or null
    KOV_READONLY(std::string, sSceneImage)       // these four are files
    KOV_READONLY(std::string, sPortraitImage)
    KOV_READONLY(std::string, sBgImage)
    KOV_READONLY(std::string, sPropImage)
    std::vector<KovChapterReward> chests;  // messages name them by their places here
    std::vector<KovBattleField*> fields;
};

// A map of fields, and how far the player has come on it.
class KovChapter : public KovChapterTemplate {
public:
    using KovChapterTemplate::KovChapterTemplate;

    int getCurStars() const;
    int getMaxStars() const;
    bool isClear() const;
    bool isRequiredLevelReached() const;
    bool isRequiredChapterCleard() const { return !pRequiredChapter || pRequiredChapter->isClear(); }
    bool isOpen() const { return isRequiredLevelReached() && isRequiredChapterCleard(); }
    KovChapterReward* getRewardById(int index);  // null when there is no such chest

    KOV_PROPERTY(int, nIndex)  // among the chapters of its type, from 1
};
