/*
 * Builds a soldier's unit from its record, keeping its drop ids and whether its template marks it
 * as a giant, and passes the drops to the stage when it dies.
 */
#include "Classes/battle/units/KovArmsUnit.h"

#include "Classes/battle/BattleStage.h"
#include "Classes/battle/KovBattleManager.h"
#include "Classes/player/units/KovArms.h"

KovArmsUnit* KovArmsUnit::create(KovArms& soldier, bool isOwn) { return engine::make<KovArmsUnit>(soldier, isOwn); }

bool KovArmsUnit::init(KovArms& soldier, bool isOwn) {
    constexpr int kGiant = 3;
    isGiant_ = static_cast<const SolrBaseSoldier&>(battle().kindOf(soldier)).getnHide() == kGiant;
    drops_ = soldier.getvDropIdList();
    KovBattleUnit::init(soldier, isOwn);
    return true;
}

void KovArmsUnit::ShowSpecialSkillEffect() {
    if (!isGiant_) showAtFeet("AFSkillEffect", 1);
}

void KovArmsUnit::onDeath() {
    if (drops_.empty()) return;
    // UnitDead has already emptied the cell, but cell_ still points to it, so the spot can be
    // worked out.
    battle().stage().onDropItemsEvent(drops_, BattleGridManager::GetPointFromGrid(battle().getnBatchIndex(), *cell_));
}
