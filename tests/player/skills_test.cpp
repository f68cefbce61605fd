// Skills: what their cells mean, and the records of those that somebody has.
#include "Classes/player/skills/KovSkillManager.h"
#include "Classes/player/skills/OwnedSkills.h"
#include "tests/player/PlayerTest.h"

namespace {

class SkillsTest : public PlayerTest {
protected:
    static KovSkillManager& skills() { return *KovSkillManager::sharedInstance(); }

    // A record from one row; its own table ends with the call.
    template <class Record>
    static Record from(const std::string& row) {
        // `row` is the inside of the braces, and it becomes the single row of a table. Callers
        // therefore pass bare pairs of key and value.
        return Record(*Table("skills", "{\"data\":[{" + row + "}]}").begin());
    }
};

// One cell can hold several values: `|` separates the parts, and `*` the two numbers of an area.
TEST_F(SkillsTest, BaseSkillsReadTheirCells) {
    const auto skill = from<KovBaseSkill>(R"("BombArea":"1*0|0*-1","TrajectoryArg":"3|4",
        "BombAniName":"hit|0.8|0.25|0.75|136","BulletType":"1|60")");
    // Asserted, because the next line reads the second element.
    ASSERT_EQ(skill.getvBombAreas().size(), 2u);
    EXPECT_EQ(skill.getvBombAreas()[1].row, -1);
    EXPECT_EQ(skill.getnTrajectoryArg2(), 4);
    EXPECT_EQ(skill.getsBombEffectName(), "hit");
    EXPECT_EQ(skill.getfBombEffectScale(), 0.8f);
    EXPECT_EQ(skill.gettBEAchPoint(), (engine::Point{0.25f, 0.75f}));
    EXPECT_EQ(skill.getnBombSoundEffectId(), 136);
    // The second part of "1|60" is a sound, while the first is not checked here.
    EXPECT_EQ(skill.getnFreeSoundEffectId(), 60);

    // Three parts where two belong give a warning, and then none of them is used: the first
    // argument stays 0 and does not become 3.
    expectWarning("解析弹道调整参数错误");
    const auto plain = from<KovBaseSkill>(R"("BombArea":"all","TrajectoryArg":"3|4|5","BombAniName":"0")");
    EXPECT_TRUE(plain.getbBombArea_All());
    EXPECT_TRUE(plain.getvBombAreas().empty());
    EXPECT_EQ(plain.getnTrajectoryArg1(), 0);
    // The name "0" stands for no effect, which leaves scale 1 and the anchor in the middle.
    EXPECT_EQ(plain.getfBombEffectScale(), 1);
    EXPECT_EQ(plain.gettBEAchPoint(), (engine::Point{0.5f, 0.5f}));

    const auto buff = from<KovSkillBaseBuff>(R"("EffectName":"0","IconName":"0")");
    // The joined text is empty only if both names are, so "0" must not be kept as a name in either
    // cell.
    EXPECT_EQ(buff.getsEffectName() + buff.getsIconName(), "");
}

// Checks the references between the tables of the real pack, where a missing row would otherwise
// show up only in play.
TEST_F(SkillsTest, TemplatesOfThePackFitTogether) {
    load();
    const KovScienceTempSkill* first = skills().GetScienceTempSkillFromId(960206001);
    ASSERT_TRUE(first);
    // Both tables use the same id here, and the template must point at the very record that the
    // manager hands out, not at a copy.
    EXPECT_EQ(first->getpBaseSkill(), skills().GetBaseSkillFromId(960206001));
    EXPECT_EQ(skills().GetSoldierTempSkillFromId(108011)->getvProperties().size(), 1u);
    for (int id : skills().getvTempSkillIdList()) EXPECT_TRUE(skills().GetScienceTempSkillFromId(id)) << id;
    for (int id : skills().getvTalentSkillIdList()) {
        // The id of a talent is followed by that of its first level: 980110 leads to 980111.
        EXPECT_EQ(skills().GetTalentTempSkillFromId(id)->getnTempSkillId(), id + 1);
        EXPECT_GT(skills().GetTalentMaxLevelByTempId(id), 0);
    }
    // An unknown talent gives -1, which cannot be mistaken for a number of levels.
    EXPECT_EQ(skills().GetTalentMaxLevelByTempId(5), -1);
}

// The record is still usable: a warning is given, the pointer is null and the other cells are
// read. Code that uses the base skill has to expect the null.
TEST_F(SkillsTest, AMissingBaseSkillLeavesATemplateWithoutOne) {
    expectWarning("基础技能ID错误 错误ID为：5");
    const auto skill = from<KovScienceTempSkill>(R"("BSId":"5","CoolTime":"12","Desc":"one|two")");
    EXPECT_EQ(skill.getpBaseSkill(), nullptr);
    EXPECT_EQ(skill.getnCoolTime(), 12);
    // The factor is 1 when the cell has no second part.
    EXPECT_EQ(skill.getfPCoolTime(), 1);
    EXPECT_EQ(skill.getsSkillDescEX(), "two");
}

TEST_F(SkillsTest, ACoolTimeMayNameThatOfAllOtherSkills) {
    // Needed for the base skill named in the row. Without it the record would warn, as in the test
    // before.
    load();
    const auto skill = from<KovScienceTempSkill>(R"("BSId":"960206001","CoolTime":"12|2.5")");
    EXPECT_EQ(skill.getnCoolTime(), 12);
    EXPECT_EQ(skill.getfPCoolTime(), 2.5f);
}

TEST_F(SkillsTest, ScienceSkillsKnowTheirNextLevelAndWhatIsNew) {
    load();
    KovScienceSkill skill;
    skill.init(4, 960206001, false, false);
    EXPECT_EQ(skill.getpNextTempSkill(), skills().GetScienceTempSkillFromId(960206002));
    EXPECT_FALSE(skill.getbShowNew());
    skill.init(4, 960206008, true, true);
    // 960206008 is the last level, so nothing follows it.
    EXPECT_EQ(skill.getpNextTempSkill(), nullptr);
    EXPECT_FALSE(skill.getbShowNew());
    // Goes back to false, so that the next call turns the third argument to true just as the one
    // above did. The fourth argument then makes the difference: true keeps the skill from being
    // shown as new.
    skill.init(4, 960206008, false, false);
    skill.init(4, 960206008, true, false);
    EXPECT_TRUE(skill.getbShowNew());

    expectWarning("初始化指挥官科技技能失败 模版ID为:5");
    // The object held a valid template until now, and a failed init must not leave the old one
    // behind.
    skill.init(4, 5, true, false);
    EXPECT_EQ(skill.getpTempSkill(), nullptr);
}

// At level zero the current and the next template are both the first level, 980111. Once that is
// learned, the next one is 980112.
TEST_F(SkillsTest, TalentsBeginAtLevelZero) {
    load();
    KovTalentSkill talent;
    talent.init(1, 980110, false, 3);
    EXPECT_TRUE(talent.getbIsZero());
    EXPECT_EQ(talent.getpTempSkill()->getnTempSkillId(), 980111);
    EXPECT_EQ(talent.getpNextTempSkill()->getnTempSkillId(), 980111);
    EXPECT_EQ(talent.getpPreTempSkill()->getnTempSkillId(), 980101);
    talent.init(1, 980111, true, 3);
    EXPECT_FALSE(talent.getbIsZero());
    EXPECT_EQ(talent.getpNextTempSkill()->getnTempSkillId(), 980112);
}

}  // namespace
