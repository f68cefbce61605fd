#pragma once
#include <string>
#include <vector>

#include "Classes/battle/rules/AttackAxis.h"
#include "Classes/battle/rules/Buffs.h"
#include "Classes/battle/rules/Damage.h"
#include "Classes/battle/rules/Targets.h"
#include "Classes/battle/skills/KovSkillBuff.h"
#include "Classes/battle/units/BattleGridManager.h"
#include "Classes/battle/units/BuffMarks.h"
#include "Classes/battle/units/UnitFigure.h"
#include "Classes/player/units/KovUnitData.h"
#include "engine/actions/Action.h"

// One fighter on the field, a KovArmsUnit or a KovCommanderUnit. It copies what it needs of its record at the start, so
// that nothing the server sends in mid-fight reaches it. For the rules it stands on its cell, wherever its node is.
class KovBattleUnit : public engine::Node {
public:
    KOV_PROPERTY(int, nDBId)
    KOV_PROPERTY(bool, bIsEnterFight_Course, true)  // the tech tutorial brings its units in one by one

    KovUnitData& record() const { return *record_; }
    const UnitTemplate& kind() const { return *kind_; }  // a commander's present form
    const UnitValues& values() const { return values_; }
    const std::vector<KovSkillBuff>& buffs() const { return buffs_; }
    BattleGrid& cell() const { return *cell_; }
    int getnGridsAreaIndex() const { return cell_->getnAreaIndex(); }
    bool isOwn() const { return bIsSelf; }
    bool getbIsDead() const { return bIsDead; }
    float health() const { return shareOf(values_.nHp, values_.nMaxHp); }
    int fullHp() const { return fullHp_; }  // without buffs
    Target asTarget() const;
    virtual bool isCommander() const { return false; }
    virtual bool isGiant() const { return false; }  // stands above its neighbours, and can't be stunned or silenced

    // --- standing and walking ---
    void InitPosAndGrid(BattleGrid& cell, engine::Node& field);
    // To its cell of the present wave; there it counts as in place. The first to enter calls the others.
    void MoveToInitBattlePos(float seconds, bool firstEnter);
    void noticePlayer();  // a rival who has stood there all along
    void StartSkillAnimation(const std::string& name, bool loops) { figure_->play(name, loops); }
    void rest();  // ends whatever it shows
    void celebrate();

    // --- attacking ---
    virtual void UnitTickFrame(float seconds);
    void setnAttackEnergy(int energy) { progress_.nAttackEnergy = energy; }
    KovBattleUnit* UpdateCurTarget() const;  // null when nobody is left
    // Releases a skill at these cells: shows it, and hands the runner what is to land.
    void ActiveSkillEffect(const KovBaseSkill& skill, const std::vector<BattleGrid*>& targets);

    // --- what happens to it ---
    void AddSkillBuffer(int baseBuffId, const KovAttackAttr& attacker);
    void ResumeHP(float share, int flat);
    void UnitTowerTimeOutDead();

protected:
    void init(KovUnitData& record, bool isOwn);
    void takeForm(const UnitTemplate& kind);

    virtual int layer() const { return kind_->getnSpace(); }  // that attackers choose their weapon by
    virtual bool mayAttack() const { return true; }
    virtual void ShowSpecialSkillEffect() {}
    virtual void onKill() {}
    virtual void onDeath() = 0;
    virtual void ChangeCommanderStatus(BuffType /*change*/) {}

    bool isWalking() const;
    engine::Point pointOn(int wave, const BattleGrid& cell) const;  // where it is seen on its cell
    void glideTo(const BattleGrid& cell, float seconds);
    void settle();  // on its cell, unless it is still on some way
    void showShadow(float speed);
    void removeShadow();
    void showAtFeet(const std::string& animation, float speed);
    static int zOnCell(const BattleGrid& cell);

    UnitValues values_;
    std::vector<KovSkillBuff> buffs_;  // in the order in which they came
    BattleGrid* cell_ = nullptr;
    BattleGrid* goal_ = nullptr;  // in the other layer, while a commander is on his way there
    engine::Ref<UnitFigure> figure_;

private:
    void MoveToInitBattlePosEnd(bool firstEnter);

    void UnitsAttackAxisFrame();
    const KovSoldierTempSkill* GetBaseSkillIdFromAxis(const KovAxisPoint& point, bool& isSpecial) const;
    KovAttackAttr GetAttackAttr() const;
    void shootAt(const KovBaseSkill& skill, const std::vector<BattleGrid*>& targets);
    void dropOn(const KovBaseSkill& skill, std::vector<BattleGrid*> targets);
    void sweepOver(const KovBaseSkill& skill, const std::vector<BattleGrid*>& targets);
    void chargeAt(const KovBaseSkill& skill, const std::vector<BattleGrid*>& targets);
    void ShowSpecialBullet(const KovBaseSkill& skill);
    void land(const KovBaseSkill& skill, BattleGrid& target, float seconds) const;
    engine::Point pointForRules(engine::Point onFigure) const;  // design pixels
    engine::Point pointOnField(engine::Point onFigure) const;

    void SkillBufferFrame(float seconds);
    void RemoveAllBuffer() { buffs_.clear(); }
    void runRepeatedBuff(KovSkillBuff& buff);
    void runLastingBuff(KovSkillBuff& buff);
    void act(const KovSkillBuff& buff);
    KovSkillBuff* runningBuff(BuffType type);
    Hit BulletHurt(const Strike& strike) const;
    Hit RuvHurt(const Strike& strike) const;
    Hit EnergyHurt(const Strike& strike) const;
    void FinalHurt(const Hit& hit, int attackerDBId);
    void showNumber(int value, NumberKind kind, bool isCritical) const;
    void UnitDead();
    void leaveField(float distance, float seconds);
    void MachineDeadEffect();

    engine::Ref<KovUnitData> record_;
    const UnitTemplate* kind_ = nullptr;
    const KovAttackAxis* pAttackAxis = nullptr;  // null: it never attacks
    UnitValues unbuffed_;
    int level_ = 1, fullHp_ = 0;
    AxisProgress progress_;
    bool bIsSelf = true, bIsDead = false, celebrates_ = false;
    engine::Ref<BuffMarks> marks_;
    engine::Ref<engine::Node> pFootShare;
    engine::Ref<engine::Action> glide_;
};
