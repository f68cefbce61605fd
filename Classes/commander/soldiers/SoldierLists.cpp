/*
 * Sorts soldiers and recruitable kinds into the lists of a tab, and finds which soldiers are
 * spare. Both tasks start from strongestFirst() and lean on its order: the first soldier met of a
 * kind or name is its strongest. Handbooks weighs what the bag holds against the count in the
 * star's table row, and that puts a kind under canGet or notGet.
 */
#include "Classes/commander/soldiers/SoldierLists.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"

// `item` reads `row`, and members are initialised in the order of their declaration, so `row` must
// stay declared before `item`.
Handbooks::Handbooks(int templateId, int star)
    : row(KovProtagonistManager::sharedInstance()->GetStarTemplate(templateId, star)),
      item(row ? KovPropManager::sharedInstance()->getPropById(row->getnItemId()) : nullptr) {}

Handbooks::Handbooks(const SolrBaseSoldier& recruit) : Handbooks(recruit.getnSoldierId(), recruit.getnSrcStar()) {}

int Handbooks::held() const { return item ? item->getnCount() : 0; }

// An item is looked up only through a row, so a set `item` means that `row` can be read.
bool Handbooks::checkCanGet() const { return item && held() >= row->getnItemCount(); }

static bool CompareHasSoldier(const KovArms* a, const KovArms* b) {
    const auto strength = [](const KovArms* soldier) {
        return std::tuple(soldier->getnFight(), soldier->getnLevel(), soldier->getnQuality(), soldier->getnStar());
    };
    return strength(a) != strength(b) ? strength(a) > strength(b) : a->getnTemplateId() < b->getnTemplateId();
}

// Among those that can't be recruited yet.
static bool CompareNotHasSoldier(const SolrBaseSoldier* a, const SolrBaseSoldier* b) {
    const int ofA = Handbooks(*a).held(), ofB = Handbooks(*b).held();
    return ofA != ofB ? ofA > ofB : a->getnSoldierId() < b->getnSoldierId();
}

// Equal ones keep the order of their guids, so that no refresh shuffles them.
static std::vector<KovArms*> strongestFirst() {
    std::vector<KovArms*> army = KovProtagonistManager::sharedInstance()->GetArms();
    // Callers read getpBaseData() without a check, so soldiers without it must go here.
    army.erase(std::remove_if(army.begin(), army.end(), [](KovArms* soldier) { return !soldier->getpBaseData(); }),
               army.end());
    std::stable_sort(army.begin(), army.end(), CompareHasSoldier);
    return army;
}

static bool belongs(const SolrBaseSoldier& kind, SoldierTab tab) {
    if (tab == SoldierTab::air) return kind.getnSpace() == UnitTemplate::kSky;
    if (tab == SoldierTab::land) return kind.getnSpace() == UnitTemplate::kGround;
    return true;
}

SoldierLists listSoldiers(SoldierTab tab) {
    SoldierLists lists;
    const auto offer = [&lists](const SolrBaseSoldier* kind) {
        (Handbooks(*kind).checkCanGet() ? lists.canGet : lists.notGet).push_back(kind);
    };
    if (tab == SoldierTab::old) {
        std::set<const SolrBaseSoldier*> met;
        for (KovArms* soldier : strongestFirst()) {
            // Kinds are told apart by pointer; a second soldier of the same kind inserts nothing
            // and is passed over.
            if (met.insert(soldier->getpBaseData()).second) offer(soldier->getpBaseData());
        }
        return lists;
    }
    for (KovArms* soldier : strongestFirst()) {
        if (belongs(*soldier->getpBaseData(), tab)) lists.has.push_back(soldier->getsInstanceID());
    }
    for (const SolrBaseSoldier* kind : KovProtagonistManager::sharedInstance()->GetToRecruitSoldier()) {
        if (belongs(*kind, tab)) offer(kind);
    }
    // On the air and land tabs the order of GetToRecruitSoldier() stays.
    if (tab == SoldierTab::all) std::sort(lists.notGet.begin(), lists.notGet.end(), CompareNotHasSoldier);
    return lists;
}

std::vector<std::string> getAllCanRetiredArms() {
    std::vector<std::string> spare;
    std::set<std::string> names;
    for (KovArms* soldier : strongestFirst()) {
        // The strongest takes the name even while he works in a mine. With powers 900, 700 and 500
        // under one name and the second in a mine, only the third is spare.
        const bool isStrongest = names.insert(soldier->getpBaseData()->getsName()).second;
        if (!isStrongest && !soldier->getbIsInMining()) spare.push_back(soldier->getsInstanceID());
    }
    return spare;
}
