/*
 * Gathers the pictures, animation sheets and sounds of a battle by following references: a unit
 * leads to its attack axis, that to skills, and a skill to its bullet, buffs and sounds. A lookup
 * that finds nothing just ends its branch. loadAhead fetches only effects_ and sounds_, while
 * release gives back files_ as well. Whatever is added after loadAhead isn't fetched by that call.
 */
#include "Classes/battle/BattleFiles.h"

#include <algorithm>

#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/effects/BattleEffects.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/framework/loading/KovAnimationManager.h"
#include "Classes/framework/loading/KovResManager.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "battle.pb.h"

using namespace RuvEntity;

static const KovSkillManager& skills() { return *KovSkillManager::sharedInstance(); }

void BattleFiles::addFile(const std::string& file) {
    // Searches the list to keep it free of duplicates and in order of arrival.
    if (std::find(files_.begin(), files_.end(), file) == files_.end()) files_.push_back(file);
}

void BattleFiles::addAnimation(const char* prefix, const std::string& name) {
    // An empty name and "0" both mean no animation; addBullet relies on this when it turns the
    // number 0 into text.
    if (!name.empty() && name != "0") effects_.insert(KovAnimationManager::sheetOf(prefix + name));
}

void BattleFiles::addCommon() {
    for (const std::string& file : KovJsonManager::sharedInstance()->GetResListFromResType(ResourceType::battleScene))
        addFile(file);
    for (const std::string& file : BattleEffects::files()) addFile(file);
    sounds_.insert(std::begin(BattleSound::kAll), std::end(BattleSound::kAll));
}

void BattleFiles::addUnit(const UnitTemplate& kind) {
    // Added before the axis is looked up, so a unit without one still gets its skeleton.
    addFile("Image/Skeleton/" + kind.getsSkeletonId() + ".atlas");
    const KovAttackAxis* const axis = battle().GetAttackAxisFromId(kind.getnAttackAxisId());
    if (!axis) return;
    addSkill(axis->getpNorLandSkill());
    addSkill(axis->getpNorSkySkill());
    for (const KovAxisPoint& point : axis->getvAxisPoints()) {
        if (!point.vSpecialSkills.empty()) addSkill(point.vSpecialSkills.front());
    }
}

void BattleFiles::addForms(const CmadBaseCommander& commander) {
    for (const CommanderFormType type : {LIFE_GROUND, LIFE_SKY, MACHINE_GROUND, MACHINE_SKY}) {
        const int id = KovCommandManager::GetCTempIdFromCType(type, commander.getnGender());
        const CmadBaseCommander* const form = KovProtagonistManager::sharedInstance()->GetCommanderById(id);
        // A form that isn't found is passed over, and the rest still go in.
        if (!form) continue;
        addUnit(*form);
        addSkill(skills().GetScienceTempSkillFromId(form->getnSkillId()));
    }
    for (const int change : {kArmorSkill, kSpaceSkill}) addSkill(skills().GetScienceTempSkillFromId(change));
}

void BattleFiles::addSkill(const SkillTemplate* skill) {
    // Null is accepted, so callers can pass on a lookup that found nothing.
    const KovBaseSkill* const base = skill ? skill->getpBaseSkill() : nullptr;
    if (!base) return;
    sounds_.insert({base->getnFreeSoundEffectId(), base->getnBombSoundEffectId()});
    addBullet(base->getnBulletId());
    addAnimation("BombEffect/bomb_", base->getsBombEffectName());
    for (const int id : base->getvBufferIdList()) {
        const KovSkillBaseBuff* const buff = skills().GetBaseSkillBuffFromId(id);
        if (!buff) continue;
        addAnimation("Buffer/", buff->getsEffectName());
        addAnimation("Buffer/", buff->getsIconName());
    }
}

void BattleFiles::addBullet(int id) {
    const KovBulletTempData* const bullet = battle().GetBulletDataFromId(id);
    if (!bullet) return;
    sounds_.insert(bullet->getnSoundEffectId());
    // The id passed in picks the bullet's record, while the number inside the record picks its
    // picture: 12 gives "Bullet_12.png", and 0 means no picture.
    if (const int picture = bullet->getnBulletId())
        effects_.insert("Image/Public/Bullet/Bullet_" + std::to_string(picture) + ".png");
    addAnimation("Weiyan/fire_", std::to_string(bullet->getnFireAniId()));
}

void BattleFiles::loadAhead() const {
    // Runs in the background; this doesn't wait for the files.
    KovResManager::sharedInstance()->loadMultiAsync({effects_.begin(), effects_.end()}, {}, nullptr, nullptr);
    for (const int sound : sounds_) KovSoundManager::sharedInstance()->PreloadSoundEffect(sound);
}

void BattleFiles::release() {
    // One loop then serves both kinds. A file's animations go before the file itself, and the
    // reset at the end leaves the object empty, so a second release finds nothing and the object
    // can gather anew.
    files_.insert(files_.end(), effects_.begin(), effects_.end());
    for (const std::string& file : files_) {
        KovAnimationManager::sharedInstance()->removeForSheet(file);
        KovResManager::sharedInstance()->removeForFile(file);
    }
    for (const int sound : sounds_) KovSoundManager::sharedInstance()->UnloadStorySoundFile(sound);
    *this = {};
}
