/*
 * Opens the commander's skills and watches the figure that demonstrates them, recording which form
 * plays which animation. A test enters with a gender and a level, chooses a skill by its button
 * and compares the recorded turns, or checks how long one demonstration lives. Other cases cover
 * skills not yet learned and gaps in the configured list.
 */
#include "Classes/commander/skills/SkillDemonstration.h"
#include "Classes/framework/text/Text.h"
#include "server/player/Levels.h"
#include "tests/support/ChangeSetting.h"
#include "tests/support/CityTest.h"

using namespace engine;

namespace {

using Turns = std::vector<std::pair<int, std::string>>;  // form and animation

class BaseSkillsTest : public CityTest {
protected:
    void enterAs(int gender, int level, Size screen = {1136, 640}) {
        prepare(level);
        player().gender = gender;
        // Comes after level and gender are set, so that the skills learned fit both.
        server::learnSkills(player());
        enterCity(screen);
        touch("Menu_Show_N.png");
        touch("Menu_Commander_N.png");
    }

    // Recognises the figure by its parent, because other skeletons may be on the stage. Returns
    // null while no demonstration is shown.
    static Skeleton* figure() {
        for (const StageItem& item : readStage()) {
            if (dynamic_cast<SkillDemonstration*>(item.node->parent())) return dynamic_cast<Skeleton*>(item.node.get());
        }
        return nullptr;
    }

    // The one that plays now, and those after it.
    Turns watch(size_t count) {
        Turns turns;
        while (turns.size() < count) {
            until([] { return figure() && figure()->isPlaying(0); });
            // Holds the skeleton, since a change of form may replace the figure while the loop
            // still asks whether this one plays.
            const Ref<Skeleton> playing(figure());
            // Nothing began to play in time. The list stays short, so the comparison fails instead
            // of looping for ever.
            if (!playing) break;
            turns.emplace_back(static_cast<SkillDemonstration*>(playing->parent())->form()->getnCmadId(),
                               playing->animationName(0));
            until([&] { return !playing->isPlaying(0); });
        }
        return turns;
    }
};

TEST_F(BaseSkillsTest, EachIsShownInItsFormForBothGenders) {
    for (const int gender : {1, 0}) {
        // The forms of the two genders alternate: 1000, 1002, 1004 and 1006 for gender 1, and
        // 1001, 1003, 1005 and 1007 for gender 0.
        const int own = gender == 1 ? 1000 : 1001, armoured = own + 2, flying = own + 4, both = own + 6;
        const std::pair<std::string, Turns> cases[] = {
            {"TakeOff", {{own, "change1"}, {flying, "change1"}, {own, "change1"}}},
            {"SuitUp", {{own, "change2"}, {armoured, "change2"}, {own, "change2"}}},
            {"DoubleShot", {{own, "nskill_l"}, {own, "nskill_s"}, {own, "nskill_l"}}},
            {"ShoulderCannon", {{armoured, "sskill_l"}, {armoured, "sskill_s"}}},
            {"Strafe", {{flying, "sskill_l"}}},
            {"MissileSalvo", {{both, "sskill_l"}}},
        };
        enterAs(gender, 20, gender == 1 ? Size{1136, 640} : Size{2048, 1536});
        touch("Skills");
        for (const auto& [skill, turns] : cases) {
            playScript("tap \"Skill_" + skill + ".png\"");
            EXPECT_EQ(watch(turns.size()), turns) << skill;
            // Only ShoulderCannon has two turns, so it alone gets no picture.
            if (turns.size() != 2) playScript(formatText("wait 0.2 \n shot %s_%d.png", {skill, gender}));
        }
    }
}

TEST_F(BaseSkillsTest, ThoseToComeTellTheirLevelAndAReconnectKeepsTheChoice) {
    enterAs(0, 3);
    touch("Skills");
    EXPECT_TRUE(shows("Two bullets for the enemy in front."));
    EXPECT_TRUE(shows(text("CMAD_SKILL_ACTIVIEY_LEVEL", 15)));
    EXPECT_FALSE(shows("Take off"));
    touch("Skill_TakeOff.png");
    playScript("shot early.png");
    // Watches the demonstration itself: neither a tap on the skill already chosen nor a reconnect
    // may start a new one, while leaving for Gear must free it.
    const Weak<Node> running = figure()->parent();
    playScript("tap 128 380");  // the chosen one
    reconnect();
    EXPECT_TRUE(shows("Take off"));
    EXPECT_TRUE(running);

    touch("Gear");
    EXPECT_FALSE(running);
}

TEST_F(BaseSkillsTest, AnIdThatIsNoneOfHerSkillsLeavesAGap) {
    enterAs(0, 20);
    // The second and fourth entries give no button but keep their places. With three to a row, 150
    // apart, the third lies 300 from the first and the fifth in the second column of the lower
    // row.
    changeSetting("CMD_BaseSkill_List_Girl", "960010000|960040000|960020000|0|960100000");
    touch("Skills");
    const Rect first = boxOf("Skill_TakeOff.png"), third = boxOf("Skill_SuitUp.png"), fifth = boxOf("Skill_Strafe.png");
    EXPECT_FLOAT_EQ(third.x - first.x, 300);
    EXPECT_FLOAT_EQ(fifth.x - first.x, 150);
    EXPECT_LT(fifth.y, first.y);
    EXPECT_TRUE(shows("Double shot"));  // her first skill is chosen, though it has no button
    EXPECT_FALSE(shows("CMD_Skill_Bg_S.png"));
}

}  // namespace
