/*
 * Builds a Defender either at once from the player's own lineup or piece by piece from ids and
 * levels. The lineup refers to units that the player already has, while setCommander and
 * addSoldier create new ones from templates. A soldier's template decides which of the two rows it
 * joins.
 */
#include "Classes/pvp/Defender.h"

#include "Classes/battle/FormationStore.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "common.pb.h"
#include "engine/base/Log.h"

using namespace engine;

Defender Defender::of(const Lineup& lineup) {
    KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    Defender own;
    own.pCommander = player.GetCommander();
    // The form comes from the lineup, so it may differ from the template that the commander itself
    // holds.
    own.pForm = player.GetCommanderById(lineup.form);
    for (const auto& [guids, row] : {std::pair{&lineup.ground, &own.vLandUnits}, {&lineup.sky, &own.vSkyUnits}}) {
        for (const std::string& guid : *guids) {
            // A guid without a soldier is skipped and leaves no gap: those after it move up.
            if (KovArms* const soldier = player.GetArmsByInstanceId(guid)) row->emplace_back(soldier);
        }
    }
    for (const int id : skillTemplates(lineup.skills)) own.addSkill(id);
    return own;
}

KovCommander* Defender::setCommander(int formType, KovGender gender, int level) {
    const int id = KovCommandManager::GetCTempIdFromCType(static_cast<RuvEntity::CommanderFormType>(formType), gender);
    pForm = KovProtagonistManager::sharedInstance()->GetCommanderById(id);
    // An unknown form clears the commander too, so that none from an earlier call remains beside
    // an empty pForm.
    pCommander = pForm ? new KovCommander : nullptr;
    if (!pForm) return logWarning("a defender's commander has the unknown form %d", formType), nullptr;
    pCommander->setpBaseData(pForm);
    pCommander->setnLevel(level);
    return pCommander;
}

KovArms* Defender::addSoldier(int id, int level, int quality, int star) {
    const SolrBaseSoldier* const kind = KovProtagonistManager::sharedInstance()->GetSoldierById(id);
    if (!kind) return logWarning("a defender has the unknown soldier %d", id), nullptr;
    const int space = kind->getnSpace();
    // Checked before anything is created, as the choice of row below would put any other space
    // into the sky.
    if (space != UnitTemplate::kGround && space != UnitTemplate::kSky) return nullptr;
    const Ref<KovArms> soldier(new KovArms);
    soldier->setpBaseData(kind);
    soldier->setnLevel(level);
    soldier->setnQuality(quality);
    soldier->setnStar(star);
    (space == UnitTemplate::kGround ? vLandUnits : vSkyUnits).emplace_back(soldier.get());
    // The local Ref ends here, but the one in the row keeps the soldier alive for the caller.
    return soldier;
}

void Defender::addSkill(int id) {
    const KovScienceTempSkill* const skill = KovSkillManager::sharedInstance()->GetScienceTempSkillFromId(id);
    skill ? vSkillTemplates.push_back(skill) : logWarning("a defender has the unknown skill %d", id);
}
