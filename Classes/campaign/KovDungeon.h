#pragma once
#include <string>
#include <vector>

#include "Classes/campaign/KovBattleField.h"

enum class DungeonType { resource = 1, challenge };

// A dungeon as the table has it.
class KovDungeonTemplate {
public:
    explicit KovDungeonTemplate(const TableRow& row);

    KOV_PROPERTY(int, nId)
    KOV_READONLY(DungeonType, nType)
    KOV_READONLY(int, nMaxChallenge)  // tries a day, for all difficulties together
    KOV_READONLY(int, nLimitLevel)
    KOV_READONLY(std::string, sDate)  // the days on which it opens, in words
    KOV_READONLY(std::string, sName)
    KOV_READONLY(std::string, sTips)
    KOV_READONLY(int, nOffsetX)  // of its button
    KOV_READONLY(int, nOffsetY)
    KOV_READONLY(std::string, sOutput)          // what it yields, in words
    std::vector<KovBattleField*> difficulties;  // the easiest first
    std::vector<const KovPropTemplate*> rewardProps;
};

// A short ladder of fields, and what the server has said about it today.
class KovDungeon : public KovDungeonTemplate {
public:
    using KovDungeonTemplate::KovDungeonTemplate;

    KOV_PROPERTY(int, nCurChallenge)  // tries used
    KOV_PROPERTY(bool, bOpen)
};
