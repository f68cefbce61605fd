// Skills and buffs in real fights.
#include <set>

#include "Classes/battle/rules/Flight.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "tests/battle/BattleTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kDuke = 102101;
constexpr float kSkillFrame = 0.02f;  // no buff comes and goes within one

KovSkillManager& tables() { return *KovSkillManager::sharedInstance(); }

std::set<int> upTo(int last) {
    std::set<int> all;
    for (int i = 0; i <= last; ++i) all.insert(i);
    return all;
}

class SkillsInBattleTest : public BattleTest {
protected:
    // The first buff of the tables of this type that acts so often.
    static const KovSkillBaseBuff& buffOf(BuffType type, bool actsOnce = true) {
        for (const TableRow& row : Table("Skill_BaseBuffer")) {
            const KovSkillBaseBuff& buff = *tables().GetBaseSkillBuffFromId(row.i("Id"));
            if (typeOf(buff) == type && (buff.getnActiveCount() <= 1) == actsOnce) return buff;
        }
        throw std::runtime_error("the tables have no such buff");
    }

    // A rival who stands there while the battle waits in a talk: only buffs go on.
    KovBattleUnit& dummy(int kind) {
        startBattle(pveStart(BST_Random, {{{kind, kTough}}}));
        battle().setnBattleProgress(BattleProgressType::story);
        return *battle().getvAllRivalUnits().front();
    }

    static void put(const KovSkillBaseBuff& buff, KovBattleUnit& unit) {
        unit.AddSkillBuffer(buff.getnBaseBufferID(), {0, 0, 0, 100, 1, 0});
    }

    // Until the test fails after them.
    static int ticksWhile(const std::function<bool()>& holds) {
        int ticks = 0;
        do {
            battle().BattleTickFrame(0.1f);
        } while (holds() && ++ticks < 1000);
        return ticks;
    }
};

}  // namespace

TEST_F(SkillsInBattleTest, TheShippedUnitsUseEveryRule) {
    getReady();
    Wave everybody;
    for (const TableRow& row : Table("Solr_Soldier")) everybody.push_back({row.i("Id"), kTough, 10});
    for (const auto* guids : {&battle().getvSelfLandDatas(), &battle().getvSelfSkyDatas()}) {
        for (const std::string& guid : *guids) {
            KovUnitData& own = *KovProtagonistManager::sharedInstance()->GetUnitDataByInstanceId(guid);
            own.setnHp(kTough), own.setnMaxHp(kTough);
        }
    }
    startBattle(pveStart(BST_Random, {everybody}));
    awaitFight();

    std::set<int> arrived, types;
    const auto watch = [&](float seconds) {
        for (; seconds > 0; seconds -= kSkillFrame) {
            director().step(kSkillFrame);
            for (const bool isOwn : {true, false}) {
                for (const KovBattleUnit* unit : battle().unitsOf(isOwn)) {
                    for (const KovSkillBuff& buff : unit->buffs()) {
                        if (spares(typeOf(*buff.pBaseBuff), unit->kind().getnArmorType())) continue;
                        arrived.insert(buff.pBaseBuff->getnBaseBufferID());
                        types.insert(buff.pBaseBuff->getnBufferType());
                    }
                }
            }
        }
    };
    // The rivals may silence him, or a shot may be interrupted: he tries each of his skills until it has landed.
    for (const int id : tables().getvTempSkillIdList()) {
        const KovScienceTempSkill& skill = *tables().GetScienceTempSkillFromId(id);
        for (int tries = 0; tries < 4 && !arrived.count(skill.getpBaseSkill()->getvBufferIdList().front()); ++tries) {
            skill.getnSkillType() == 1 ? commander().castScienceSkill(skill) : commander().castFormSkill(skill);
            watch(3);
        }
    }

    std::set<int> trajectories, rules, easings, firings;
    for (const TableRow& row : Table("Skill_BaseSkill")) {
        const KovBaseSkill& skill = *tables().GetBaseSkillFromId(row.i("Id"));
        const std::vector<int>& buffs = skill.getvBufferIdList();
        if (!std::all_of(buffs.begin(), buffs.end(), [&](int id) { return arrived.count(id); })) continue;
        trajectories.insert(skill.getnTrajectoryType());
        rules.insert(skill.getnSpecialRule());
        easings.insert(1 + std::clamp(skill.getnBulletASpeed(), -1, 1));
        firings.insert(skill.getnFreeCount() > 1);
    }
    EXPECT_EQ(types, upTo(31));
    EXPECT_EQ(trajectories, upTo(12));
    EXPECT_EQ(rules, upTo(7));
    EXPECT_EQ(easings, upTo(2));
    EXPECT_EQ(firings, upTo(1));
}

TEST_F(SkillsInBattleTest, AStunLastsItsTicksAndASecondOneStartsItAnew) {
    KovBattleUnit& unit = dummy(kRifleman);
    const KovSkillBaseBuff& stun = buffOf(BuffType::stun);
    const int ticks = static_cast<int>(std::lround(stun.getfBuffDurTime() * 10));
    const auto isStunned = [&] { return unit.values().bIsVertigo; };
    put(stun, unit);
    EXPECT_EQ(ticksWhile(isStunned), ticks);

    put(stun, unit);  // in the tick that has ended the last
    battle().BattleTickFrame(0.1f);
    battle().BattleTickFrame(0.1f);
    put(stun, unit);
    EXPECT_EQ(unit.buffs().size(), 1u);
    EXPECT_EQ(ticksWhile(isStunned), ticks);
}

TEST_F(SkillsInBattleTest, ALastingHarmActsSoOftenAndFirstAfterOneInterval) {
    KovBattleUnit& unit = dummy(kRifleman);
    const KovSkillBaseBuff& fire = buffOf(BuffType::bulletOnUnarmoured, false);
    put(fire, unit);
    for (int i = 0; i < fire.getnActiveCount(); ++i) {
        const int before = unit.values().nHp;
        EXPECT_EQ(ticksWhile([&] { return unit.values().nHp == before; }) + (i > 0),
                  std::lround(fire.getfActiveDisTime() * 10));
    }
    EXPECT_EQ(ticksWhile([&] { return !unit.buffs().empty(); }), 0);
}

TEST_F(SkillsInBattleTest, WhomABuffPassesOver) {
    KovBattleUnit& giant = dummy(kDuke);
    for (const BuffType type : {BuffType::stun, BuffType::silence, BuffType::stunOnArmoured}) put(buffOf(type), giant);
    put(buffOf(BuffType::bulletOnUnarmoured, false), giant);
    battle().BattleTickFrame(0.1f);
    EXPECT_TRUE(giant.buffs().empty());
    EXPECT_FALSE(giant.values().bIsVertigo || giant.values().bIsSilence);

    put(buffOf(BuffType::invincible), giant);
    battle().BattleTickFrame(0.1f);
    put(buffOf(BuffType::shell), giant);
    battle().BattleTickFrame(0.1f);
    EXPECT_EQ(giant.values().nHp, kTough);
}
