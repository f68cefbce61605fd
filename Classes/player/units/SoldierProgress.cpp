/*
 * Loads the tables of stars, qualities, experience and retirement rewards into maps and answers
 * questions about them. Stars and qualities are keyed by soldier template and step, the others by
 * a single number. Costs and experience are stored as running totals, so the methods for a single
 * step subtract neighbouring rows. Answers are pointers into the maps, which stay valid as long as
 * their entries do.
 */
#include "Classes/player/units/SoldierProgress.h"

#include <algorithm>
#include <string>
#include <tuple>

#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/Lookup.h"

KovSolrSoldierStar::KovSolrSoldierStar(const TableRow& row)
    : nId(row.i("Id")),
      nStar(row.i("Star")),
      nItemId(row.i("ItemId")),
      nItemCount(row.i("Count")),
      nMoney(row.i("Coin")),
      nAbilityId(row.i("AbilityId")) {}

KovSolrSoldierQuality::KovSolrSoldierQuality(const TableRow& row)
    : nId(row.i("Id")), nQuality(row.i("Quality")), nMoney(row.i("Coin")) {
    // The column numbers start at 1 but the vector at 0, so the equipment of slot n is at index n
    // - 1.
    for (int slot = 1; slot <= 6; ++slot) vEquipList.push_back(row.i("EquipHole" + std::to_string(slot)));
}

KovSolrSoldierExp::KovSolrSoldierExp(const TableRow& row) : nLevel(row.i("Level")), nTotalExp(row.i("Exp")) {}

KovSolrSoldierStarReward::KovSolrSoldierStarReward(const TableRow& row)
    : nStar(row.i("Star")), nItemCount(row.i("Count")) {}

KovSolrSoldierQualityReward::KovSolrSoldierQualityReward(const TableRow& row)
    : nQuality(row.i("Quality")), nMoney(row.i("Coin")) {}

KovSolrSoldierLevelReward::KovSolrSoldierLevelReward(const TableRow& row) : nLevel(row.i("Level")) {
    const auto items = row.pairs("Items");
    // Only the first pair counts, further ones are ignored. With no pair, both fields keep their
    // defaults.
    if (!items.empty()) std::tie(nItemId, nItemCount) = items.front();
}

void SoldierProgress::initStarProperty() {
    for (const TableRow& row : Table("Solr_SoldierStar")) {
        // If two rows share a template and star, the later one wins. The qualities and the
        // experience use emplace instead, where the first row stays.
        stars_.insert_or_assign({row.i("Id"), row.i("Star")}, KovSolrSoldierStar(row));
    }
}

void SoldierProgress::initSoldierQuality() {
    for (const TableRow& row : Table("Solr_SoldierQuality")) {
        qualities_.emplace(Step(row.i("Id"), row.i("Quality")), row);
    }
}

void SoldierProgress::initSoldierExp() {
    for (const TableRow& row : Table("Solr_SoldierLevelConfig")) experience_.emplace(row.i("Level"), row);
}

void SoldierProgress::initSoldierLevelReward() {
    for (const TableRow& row : Table("Solr_SoldierLevelReward")) {
        levelRewards_.insert_or_assign(row.i("Level"), KovSolrSoldierLevelReward(row));
    }
}

void SoldierProgress::initSoldierQualityReward() {
    for (const TableRow& row : Table("Solr_SoldierQualityReward")) {
        qualityRewards_.insert_or_assign(row.i("Quality"), KovSolrSoldierQualityReward(row));
    }
}

void SoldierProgress::initStarPropertyReward() {
    for (const TableRow& row : Table("Solr_SoldierStarReward")) {
        starRewards_.insert_or_assign(row.i("Star"), KovSolrSoldierStarReward(row));
    }
}

const KovSolrSoldierStar* SoldierProgress::GetStarTemplate(int templateId, int star) const {
    return lookUp(stars_, {templateId, star});
}
const KovSolrSoldierQuality* SoldierProgress::getSolrSoldierQuality(int templateId, int quality) const {
    return lookUp(qualities_, {templateId, quality});
}
const KovSolrSoldierStarReward* SoldierProgress::getSoldierStarReward(int star) const {
    return lookUp(starRewards_, star);
}
const KovSolrSoldierQualityReward* SoldierProgress::getSoldierQualityReward(int quality) const {
    return lookUp(qualityRewards_, quality);
}
const KovSolrSoldierLevelReward* SoldierProgress::getSoldierLevelReward(int level) const {
    return lookUp(levelRewards_, level);
}

// Totals of 100 for level 1 and 250 for level 2 give 100 and 150, provided that level 2 is not the
// highest.
int SoldierProgress::getCurLevelMaxExp(int level) const {
    const KovSolrSoldierExp* now = lookUp(experience_, level);
    // The highest level is the number of rows, which holds only while the levels run from 1
    // without gaps. This test comes before that for level 1, so a table with a single level
    // answers -1.
    if (!now || level == getSoliderMaxLevel()) return -1;
    if (level == 1) return now->getnTotalExp();
    const KovSolrSoldierExp* before = lookUp(experience_, level - 1);
    return before ? now->getnTotalExp() - before->getnTotalExp() : -1;
}

// With totals of 10 fragments at this star and 30 at the next, the answer is 20. At the last star
// there is no next row, hence -1, which callers must tell apart from a cost.
int SoldierProgress::getStarUpNeedCount(int templateId, int star) const {
    const KovSolrSoldierStar* now = GetStarTemplate(templateId, star);
    // The sum is formed as long long, since adding 1 to the largest int would overflow before
    // bounded sees it.
    const KovSolrSoldierStar* next = GetStarTemplate(templateId, bounded(star + 1LL));
    return now && next ? next->getnItemCount() - now->getnItemCount() : -1;
}

int SoldierProgress::getStarUpNeedMoney(int templateId, int star) const {
    const KovSolrSoldierStar* now = GetStarTemplate(templateId, star);
    const KovSolrSoldierStar* next = GetStarTemplate(templateId, bounded(star + 1LL));
    return now && next ? next->getnMoney() - now->getnMoney() : -1;
}

// Walks through all qualities, so the result is ordered by template and then by quality. A quality
// appears once even if several of its slots hold the equipment.
std::vector<const KovSolrSoldierQuality*> SoldierProgress::getSoldierByEquipId(int equipTemplateId) const {
    std::vector<const KovSolrSoldierQuality*> wearers;
    for (const auto& [key, quality] : qualities_) {
        const std::vector<int>& equips = quality.getvEquipList();
        if (std::find(equips.begin(), equips.end(), equipTemplateId) != equips.end()) wearers.push_back(&quality);
    }
    return wearers;
}
