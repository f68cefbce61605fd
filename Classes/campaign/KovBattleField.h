#pragma once
#include <algorithm>
#include <array>
#include <string>
#include <vector>

#include "Classes/framework/data/Property.h"

class Campaign;
class KovChapter;
class KovBattleField;
class KovDungeon;
class KovPropTemplate;
class KovStoryData;
class SolrBaseSoldier;
class TableRow;

// Both have the numbers of the protocol.
enum class BFType { repeatable, unrepeatable };  // only a repeatable field earns stars
enum class BFStatus { notAvailable, available, passed };

// What a win on a field brings.
class KovBFDrop {
public:
    explicit KovBFDrop(const TableRow& row);

    KOV_READONLY(int, nId)
    KOV_READONLY(int, nCharacterExp)
    KOV_READONLY(int, nSoldierExp)              // for each soldier
    KOV_READONLY(int, nSoldierExp_First)        // instead of that, for the first win
    std::vector<const KovPropTemplate*> props;  // that it may drop
};

// A field as the table has it.
class KovBFTemplate {
public:
    using Enemies = std::vector<const SolrBaseSoldier*>;

    KovBFTemplate(const TableRow& row, const Campaign& campaign);  // which has its story lines and drops by then

    // Of the last wave; null when there is no wave.
    const Enemies* getLastEnemyListSky() const { return skyWaves.empty() ? nullptr : &skyWaves.back(); }
    const Enemies* getLastEnemyListGround() const { return groundWaves.empty() ? nullptr : &groundWaves.back(); }

    KOV_READONLY(int, nId)
    KOV_READONLY(BFType, nType)
    KOV_READONLY(int, nMaxStars)
    KOV_PROPERTY(int, nMaxChallenge)  // tries a day; 0 for no limit
    KOV_READONLY(int, nRequiredBFId)
    KOV_PROPERTY(KovBattleField*, pRequiredBF)  // that must be passed first, or null
    KOV_READONLY(int, nRequiredLevel)
    KOV_PROPERTY(int, nVisibleLevel)  // from which a dungeon shows it
    KOV_PROPERTY(int, nActionCost)    // stamina
    KOV_READONLY(std::string, sName)
    KOV_READONLY(std::string, sDesc)
    KOV_READONLY(std::string, sImage)
    KOV_READONLY(int, nOffsetX)  // on its chapter's map
    KOV_READONLY(int, nOffsetY)
    KOV_PROPERTY(const KovBFDrop*, pDrop)  // or null
    KOV_READONLY(int, nBossId)
    KOV_READONLY(std::string, sGoImage)  // behind the formation
    KOV_READONLY(int, nBGMusicId)
    std::vector<Enemies> skyWaves, groundWaves;
    std::array<std::vector<const KovStoryData*>, 3> stories;  // told before each wave

private:
    void readWaves(const TableRow& row);
};

// A field with what the player has done on it. It belongs to one chapter or to one dungeon.
class KovBattleField : public KovBFTemplate {
public:
    KovBattleField(const TableRow& row, const Campaign& campaign);

    BFStatus curStatus() const;  // available as soon as the field before it is passed, before the server says so
    bool isRequiredLevelReached() const;
    bool isRequiredBFCleard() const { return !pRequiredBF || pRequiredBF->curStatus() == BFStatus::passed; }
    bool isOpen() const { return isRequiredLevelReached() && isRequiredBFCleard(); }
    int triesLeft() const { return std::max(0, nMaxChallenge - nCurChallenge); }  // today

    KOV_PROPERTY(BFStatus, nStatus)
    KOV_PROPERTY(int, nCurStars)
    KOV_PROPERTY(int, nCurChallenge)   // tries used today
    KOV_PROPERTY(int, nEliteBuyTimes)  // and bought
    KOV_PROPERTY(KovChapter*, pChapter)
    KOV_READONLY(std::string, sBattleImage)
    KOV_PROPERTY(int, nDifficulty)  // its place in its dungeon, from 1
    KOV_PROPERTY(KovDungeon*, pDungeon)
};
