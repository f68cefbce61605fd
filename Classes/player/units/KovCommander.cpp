/*
 * Fills a commander from the server's ability message, a battle message or a tutorial row. The
 * first brings its own space, armour type and energy; the other two go through takeForm, which
 * takes these from the template and the energy income from the player's own commander. The
 * template is found by nTemplateId at the first use and then kept in base_, so a new id takes
 * effect only once base_ is cleared.
 */
#include "Classes/player/units/KovCommander.h"

#include <utility>

#include "Classes/player/KovProtagonistManager.h"
#include "character.pb.h"

void KovCommander::setValue(const RuvEntity::CMD_CRT_STC_ABILITYINFO& info) {
    const RuvEntity::BattleInfo& ability = info.ability();
    // setBattleValues overwrites nLevel with the message's level, so the present one is put aside
    // and restored.
    const int level = nLevel;
    setBattleValues(ability);
    nLevel = level;  // known from elsewhere
    nHp = nMaxHp;
    nSpace = static_cast<int>(ability.positionarea());
    nArmorType = static_cast<int>(ability.armytype());
    nAttackSpace = static_cast<int>(ability.priorityattack());
    nEnergySecondUp = ability.reg();
    nMaxEnergy = ability.leg();
    nEnergyWaveCount = ability.rbo();
    setGrowth(info);
    nFight = info.fight();
    // Until now the form was a guess. From now on it stays, and so do those that the player chooses for his battles.
    if (!std::exchange(hasAbilities_, true)) base_ = nullptr;
    getpBaseData();
}

void KovCommander::setValue(const RuvEntity::BattleInfo& info) {
    setBattleValues(info);
    takeForm();
}

void KovCommander::setValue(const TableRow& row) {
    setBattleValues(row);
    const CmadBaseCommander* own = KovProtagonistManager::sharedInstance()->GetCommander()->getpBaseData();
    const std::vector<int> forms = row.numbers("TempleteId");
    // With two or more ids the second replaces the one that setBattleValues read, unless the
    // player's own commander has a template and is male. No template counts as not male.
    if (forms.size() > 1 && !(own && own->getnGender() == KovGender::male)) nTemplateId = forms[1];
    vGSTempSkillIds = row.numbers("SkillIdList");
    takeForm();
}

void KovCommander::takeForm() {
    // Without this reset, a commander that is filled again would keep the template of its former
    // id.
    base_ = nullptr;
    if (const CmadBaseCommander* base = getpBaseData()) {
        nSpace = base->getnSpace();
        nAttackSpace = base->getnAttackSpace();
        nArmorType = base->getnArmorType();
        nMaxEnergy = base->getnMaxEnergy();
    }
    const KovCommander* own = KovProtagonistManager::sharedInstance()->GetCommander();
    nEnergyWaveCount = own->nEnergyWaveCount;
    nEnergySecondUp = own->nEnergySecondUp;
}

const CmadBaseCommander* KovCommander::getpBaseData() {
    if (base_) return base_;
    base_ = KovProtagonistManager::sharedInstance()->GetCommanderById(nTemplateId);
    // Only a successful look-up sets the forms; after a failed one base_ stays null and the next
    // call tries again.
    if (base_) nTemplateId_BAttack = nTemplateId_BPvpTower = nTemplateId_BPvpdef = nTemplateId_BPvpMine = nTemplateId;
    return base_;
}

// Leaves the four battle forms as they are: with base_ set, getpBaseData returns before it reaches
// them.
void KovCommander::setpBaseData(const CmadBaseCommander* base) {
    base_ = base;
    nTemplateId = base ? base->getnCmadId() : 0;
}
