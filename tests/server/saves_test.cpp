// Saves of older servers, and of newer ones.
#include <filesystem>

#include "common.pb.h"
#include "engine/files/Files.h"
#include "server/machinery/Json.h"
#include "tests/support/ServerTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

class SavesTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        // The running server has to go before the file is swapped, or it would keep its own
        // players and could write them over the copy.
        server = nullptr;
        // Without this option copy_file fails when a file is already there.
        constexpr auto replace = std::filesystem::copy_options::overwrite_existing;
        std::filesystem::copy_file(kSourceFolder + "/tests/server/players-1.json", file(), replace);
    }
    std::string file() const { return folder() + "practice/players.json"; }
    std::string all() { return server::JsonWriter::write(server->players); }
};

// A field that the server doesn't know keeps it from starting, so only a conversion can lose one.
TEST_F(SavesTest, AFileOfVersion1LoadsWhole) {
    // The first start converts version 1, and the second reads what the first has written. Equal
    // text shows that the converted form loses nothing on its way through the file.
    startServer();
    const std::string converted = all();
    startServer();
    EXPECT_EQ(all(), converted);

    const server::Player& ann = player("account-of-ann");
    EXPECT_EQ(ann.name, "Ann");
    EXPECT_EQ(ann.purse.at(Gold), 70);
    EXPECT_EQ(ann.soldiers.at(1).worn, (std::set<int>{1, 3}));
    EXPECT_EQ(ann.formation.soldiers, (std::vector<std::string>{"1003", "1004"}));
    EXPECT_EQ(ann.passed.at(1420001).stars, 2);
    EXPECT_EQ(ann.battle.spoils.items.at(105003), 1);
    EXPECT_EQ(ann.tasks.at(129400001).progress, 1);
    EXPECT_EQ(ann.shops.open.at(120001).offers.size(), 2u);
    EXPECT_EQ(ann.tower.climb.likenesses.at(0).soldiers.at(0).id, 102002);
    EXPECT_EQ(ann.tower.climb.own.health.at("1003"), 250000);
    EXPECT_EQ(ann.arena.log.at(0).rise, -101);
    EXPECT_EQ(ann.mining.mines.at(1).formation.soldiers.at(0), "1004");
    EXPECT_EQ(ann.mining.prey.at(0).loot, 5355);
    EXPECT_EQ(ann.company.whispers.at(0).words, "Still there?");
    EXPECT_EQ(ann.company.mail.at(0).items.at(105001), 10);
    EXPECT_EQ(server->players.world.ladder.at(1001), "1001");
    EXPECT_EQ(server->players.world.guilds.at("1015").members.size(), 2u);
    logIn("account-of-ann");
}

TEST_F(SavesTest, WhoFoughtBeforeHeMadeACommanderBeginsAnewButKeepsHisPassword) {
    startServer();
    EXPECT_FALSE(server->players.isKnown("passer-by"));
    EXPECT_NE(player("recruit1").password, "");
    logIn("recruit1");
    EXPECT_EQ(player("recruit1").soldiers.size(), 3u);
    EXPECT_EQ(player("recruit1").formation.soldiers.size(), 3u);
}

TEST_F(SavesTest, LinesThatWereBoughtForTheWorldStayBought) {
    // The 17 lines of version 2 are one number. The conversion splits it into 10 in worldLines and
    // 7 in boughtLines, so the sum stays 17.
    writeFile(file(), R"({"version": 2, "players": {"ann": {"guid": "1", "company": {"worldLines": 17}}}})");
    startServer();
    EXPECT_EQ(player("ann").company.worldLines, 10);
    EXPECT_EQ(player("ann").company.boughtLines, 7);
}

TEST_F(SavesTest, AFileOfANewerServerIsRefusedInASentenceAndLeftAlone) {
    // The field "renown" is unknown too. The refusal has to speak of the version all the same, so
    // the version must be judged before the fields.
    const std::string save = R"({"version": 1000, "renown": 7})";
    writeFile(file(), save);
    EXPECT_EQ(Ref<server::PracticeServer>(new server::PracticeServer)->failure(),
              file() + " is from a newer version of the game. Update this one, or name another folder with --data.");
    // Compares the whole text, because a refused file must not even be formatted anew.
    EXPECT_EQ(files().read(file()), save);
}

}  // namespace
