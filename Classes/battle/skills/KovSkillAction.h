#pragma once
#include <vector>

class BattleGrid;
class KovBaseSkill;
class KovBattleUnit;
class SkillTemplate;

// A science skill goes off at once, since its close-up has shown the cast. The others take their time, may fire again
// and again, and can be interrupted.
enum class CastKind { instant = 1, animated };

// What a unit casts on itself follows it, since a commander may arrive in the other layer meanwhile.
bool aimsAtCaster(const KovBaseSkill& skill);

// One cast of a skill, from the choice of its targets to its last release.
class KovSkillAction {
public:
    KovSkillAction(const SkillTemplate& skill, const KovBattleUnit& caster, CastKind kind);

    void Update(float seconds);

    const KovBaseSkill& getpBaseASkill() const;
    int getnFreeUnitID() const { return nFreeUnitID; }
    bool isFinished() const { return nFreeType == FREESKILL_TYPE::finished; }

private:
    enum class FREESKILL_TYPE { start, windUp, pause, finished };

    std::vector<BattleGrid*> GetTargetGrids(const KovBattleUnit& caster) const;
    void startFiring(KovBattleUnit& caster);
    void release(KovBattleUnit& caster);
    void playCastSound();

    const SkillTemplate* skill_;
    int nFreeUnitID;
    CastKind nSkillType;
    FREESKILL_TYPE nFreeType = FREESKILL_TYPE::start;
    float fFrameIndex = 0;     // seconds of the battle in this state
    int nEffectivedCount = 0;  // releases so far
    std::vector<BattleGrid*> vTargetGrids;
};
