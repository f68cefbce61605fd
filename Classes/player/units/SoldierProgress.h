#pragma once
#include <map>
#include <utility>
#include <vector>

#include "Classes/framework/data/Property.h"
#include "Classes/framework/data/Table.h"

// One star of a soldier template. What it costs counts from nothing, so a step costs the difference of two rows.
class KovSolrSoldierStar {
public:
    explicit KovSolrSoldierStar(const TableRow& row);

    KOV_READONLY(int, nId)
    KOV_READONLY(int, nStar)
    KOV_READONLY(int, nItemId)  // the soldier's fragment
    KOV_READONLY(int, nItemCount)
    KOV_READONLY(int, nMoney)
    KOV_READONLY(int, nAbilityId)
};

// One quality of a soldier template, and the equipment that leads to the next.
class KovSolrSoldierQuality {
public:
    explicit KovSolrSoldierQuality(const TableRow& row);

    KOV_READONLY(int, nId)
    KOV_READONLY(int, nQuality)
    KOV_READONLY(int, nMoney)
    KOV_READONLY(std::vector<int>, vEquipList)  // six, slot 1 first
};

class KovSolrSoldierExp {
public:
    explicit KovSolrSoldierExp(const TableRow& row);

    KOV_READONLY(int, nLevel)
    KOV_READONLY(int, nTotalExp)  // from nothing to the end of the level
};

// What a retired soldier leaves, by its star, quality and level.
class KovSolrSoldierStarReward {
public:
    explicit KovSolrSoldierStarReward(const TableRow& row);

    KOV_READONLY(int, nStar)
    KOV_READONLY(int, nItemCount)  // of its fragments
};

class KovSolrSoldierQualityReward {
public:
    explicit KovSolrSoldierQualityReward(const TableRow& row);

    KOV_READONLY(int, nQuality)
    KOV_READONLY(int, nMoney)
};

class KovSolrSoldierLevelReward {
public:
    explicit KovSolrSoldierLevelReward(const TableRow& row);

    KOV_READONLY(int, nLevel)
    KOV_READONLY(int, nItemId)
    KOV_READONLY(int, nItemCount)
};

// The tables of how soldiers rise in level, star and quality. Each `init` is a step of loading and reads one of them.
// Look-ups answer null, or -1, for what no table holds.
class SoldierProgress {
public:
    void initStarProperty();
    void initSoldierQuality();
    void initSoldierExp();
    void initSoldierLevelReward();
    void initSoldierQualityReward();
    void initStarPropertyReward();

    const KovSolrSoldierStar* GetStarTemplate(int templateId, int star) const;
    const KovSolrSoldierQuality* getSolrSoldierQuality(int templateId, int quality) const;
    const KovSolrSoldierStarReward* getSoldierStarReward(int star) const;
    const KovSolrSoldierQualityReward* getSoldierQualityReward(int quality) const;
    const KovSolrSoldierLevelReward* getSoldierLevelReward(int level) const;

    int getSoliderMaxLevel() const { return static_cast<int>(experience_.size()); }
    int getCurLevelMaxExp(int level) const;  // from this level to the next; -1 at the highest
    int getStarUpNeedCount(int templateId, int star) const;
    int getStarUpNeedMoney(int templateId, int star) const;

    // The qualities of soldiers that wear this equipment.
    std::vector<const KovSolrSoldierQuality*> getSoldierByEquipId(int equipTemplateId) const;

private:
    using Step = std::pair<int, int>;  // soldier template, and its star or quality

    std::map<Step, KovSolrSoldierStar> stars_;
    std::map<Step, KovSolrSoldierQuality> qualities_;
    std::map<int, KovSolrSoldierExp> experience_;
    std::map<int, KovSolrSoldierStarReward> starRewards_;
    std::map<int, KovSolrSoldierQualityReward> qualityRewards_;
    std::map<int, KovSolrSoldierLevelReward> levelRewards_;
};
