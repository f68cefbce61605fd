// A battle loads behind the doors all that it shows, not much more, and gives it back.
#include "engine/files/Files.h"

#include <set>

#include "Classes/framework/data/Table.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/Texture.h"
#include "tests/battle/BattleTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

class BattleFilesTest : public BattleTest {
protected:
    // The animations, bullets and figures that are in memory.
    static std::set<std::string> loaded() {
        std::set<std::string> names;
        const auto note = [&](const std::string& file) {
            if (textures().contains(files().fullPath(file))) names.insert(file);
        };
        for (const TableRow& row : Table("Animation")) {
            const std::string name = row.s("Name");
            // The first frame stands for the whole animation. Of a name with a slash the part
            // behind it counts, so "a/b" is looked up as "b_1.png". Without a slash, find gives
            // npos, npos + 1 wraps to 0, and the whole name is taken.
            if (frames().contains(name.substr(name.find('/') + 1) + "_1.png")) names.insert(name);
        }
        for (const TableRow& row : Table("Battle_BulletConfig"))
            note("Image/Public/Bullet/Bullet_" + row.s("BulletId") + ".png");
        for (const TableRow& row : Table("Cmad_Commander")) note("Image/Skeleton/" + row.s("SkeletonId") + ".png");
        return names;
    }
};

TEST_F(BattleFilesTest, AFightReadsNoPictureAndLeavesNoneBehind) {
    constexpr int kAirStrike = 960201001;
    getReady();
    battle().setbIsAutoBattle(true);
    const std::set<std::string> inCity = loaded();
    Wave rivals;
    for (const int kind : {102002, 102004, 102005, 102007, 102009, 102011}) rivals.push_back({kind, kTough});
    startBattle(pvpStart(BST_Tower, {kBoy, kTough}, rivals, {kAirStrike}));
    const std::set<std::string> atStart = loaded();
    // The set also holds bullets and figures, so this is stricter than a comparison of animations
    // alone.
    EXPECT_LT(atStart.size(), Table("Animation").size());

    awaitFight();
    // Forty seconds of fighting in 160 steps. Afterwards the set has to be the same, so nothing
    // may be loaded late or dropped early.
    for (int i = 0; i < 160; ++i) director().step(0.25f);
    EXPECT_EQ(loaded(), atStart);

    scenes().popScene();
    for (const std::string& name : loaded()) {
        // What is in memory after the battle was there in the city before it, or has a name that
        // begins with "Loading_".
        const bool isOfDoors = name.rfind("Loading_", 0) == 0;
        EXPECT_TRUE(inCity.count(name) || isOfDoors) << name;
    }
}

}  // namespace
