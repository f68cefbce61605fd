// A move that a figure lacks is skipped without a word, and one that disturbs another shows only in a fight.
#include <gtest/gtest.h>

#include <set>

#include "Classes/framework/data/Table.h"
#include "engine/files/Files.h"
#include "engine/skeleton/Figure.h"
#include "tests/support/Folders.h"

using engine::Figure;

namespace {

std::string packed(const std::string& file) { return engine::files().read(kResourceFolder + "/" + file); }

// Builds the table from the packed text itself, so these tests run without the engine's fixture.
Table table(const std::string& name) { return {name, packed("i18n/Data/JsonData/" + name + ".json")}; }

// The reason for a failure is dropped here. Callers must check the pointer and name the skeleton
// themselves.
std::shared_ptr<const Figure> figureOf(const TableRow& unit) {
    const std::string path = "Image/Skeleton/" + unit.s("SkeletonId");
    std::string problem;
    return Figure::read(packed(path + ".json"), packed(path + ".atlas"), problem);
}

TEST(Figures, HaveEveryMoveThatTheBattlePlays) {
    for (const auto& [units, skills] :
         {std::pair{"Solr_Soldier", "Solr_SoldierSkillConfig"}, {"Cmad_Commander", "Cmad_CommanderSkillConfig"}}) {
        // These moves are needed whatever the skills are. The set drops names that several skills
        // share.
        std::set<std::string> moves = {"wait", "run", "relax", "danger", "call", "move", "celebrate", "dead", "under"};
        // The moves of all skills in the table are gathered before a unit is looked at, so each
        // unit must have them all, not just those of its own skills.
        for (const TableRow& skill : table(skills)) moves.insert({skill.s("SSAniName"), skill.s("SLAniName")});
        for (const TableRow& unit : table(units)) {
            const auto figure = figureOf(unit);
            ASSERT_TRUE(figure) << unit.s("SkeletonId");
            for (const std::string& move : moves)
                EXPECT_TRUE(figure->animation(move)) << unit.s("SkeletonId") << " lacks " << move;
        }
    }
}

// The flinch is played over the other moves, and a joint follows only the topmost that moves it.
TEST(Figures, FlinchWithJointsThatNoOtherMoveUses) {
    for (const TableRow& unit : table("Solr_Soldier")) {
        const auto figure = figureOf(unit);
        ASSERT_TRUE(figure && figure->animation("under")) << unit.s("SkeletonId");
        // Made anew for each unit, since a joint's number means something only within its own
        // figure.
        std::set<size_t> flinching, others;
        for (const Figure::Animation& move : figure->animations) {
            for (const Figure::Track& track : move.tracks) {
                // A change of opacity moves no joint, so it can't get in the way of another move.
                if (track.kind != Figure::Track::Kind::opacity)
                    (move.name == "under" ? flinching : others).insert(track.target);
            }
        }
        for (const size_t joint : flinching) EXPECT_FALSE(others.count(joint)) << unit.s("SkeletonId");
    }
}

}  // namespace
