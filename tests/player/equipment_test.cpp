// The commander's equipment: what comes next for a piece, and the three ways to get there.
#include <climits>

#include "Classes/player/KovCommandManager.h"
#include "Classes/player/items/KovEquipManager.h"
#include "character.pb.h"
#include "tests/player/ManagerTest.h"
#include "tests/player/PlayerTest.h"
#include "tests/support/PlayScript.h"

using namespace RuvEntity;

namespace {

using Status = CMD_Equip_Status;

// The cap of slot 1. Its fourth step is the last of its quality, and takes five of scrap at level 7.
constexpr int kCap = 106101, kLastPlainCap = 106104, kBestCap = 106120, kScrap = 105021;

// Covers the state of a piece as the client works it out and the requests that change it. have()
// writes piece, level, dollars and scrap into the server's player and then resends them, since the
// client's manager knows only what it is told. After that a test either reads the status or sends
// a request through ask(), which empties the record of posted messages first, so that posted shows
// the effects of that one request. Tests of the state before any news use the plainer PlayerTest
// instead.
class EquipmentTest : public ManagerTest {
protected:
    static KovEquipManager& equipment() { return *KovEquipManager::sharedInstance(); }
    static int cap() { return equipment().GetEquipByIndex(1)->getnTemplateId(); }

    void have(int piece, int level, int dollars, int scrap) {
        player().equipment[1] = piece;
        player().level = level;
        player().purse[Coin] = dollars;
        player().bag = {{kScrap, scrap}};
        resend();
    }
};

using NewEquipmentTest = PlayerTest;

TEST_F(NewEquipmentTest, NothingIsKnownUntilTheServerTells) {
    const KovEquipManager& equipment = *KovEquipManager::sharedInstance();
    EXPECT_EQ(equipment.GetEquipByIndex(1), nullptr);
    EXPECT_EQ(equipment.getCMDEquipPointStatusByIndex(6), Status::strengthenEarly);
    EXPECT_EQ(equipment.getCMDEquipStatusByIndex(7), Status::unknown);
    EXPECT_EQ(equipment.getAdvanceLevelByIndex(1), -1);
}

// The next step is looked up under the following id. After INT_MAX there is none, and the sum must
// not wrap around.
TEST_F(NewEquipmentTest, NoStepFollowsTheHighestId) {
    writeTable("Cmad_Equipment", R"({"Id":"2147483647"})");
    KovEquip piece;
    piece.init(1, INT_MAX, EquipState::worn);
    EXPECT_NE(piece.getpBaseData(), nullptr);
    EXPECT_EQ(piece.getpNextTempEquip(), nullptr);
}

// The status looks at the level alone, the point at the means as well. The second cap needs level
// 3 and 3000 dollars: with 2999 it may be strengthened, but its point still says early. The last
// plain cap needs level 7 and five of scrap in the same way.
TEST_F(EquipmentTest, TheNextStepDependsOnLevelAndMeans) {
    const struct {
        int piece, level, dollars, scrap;
        Status status, point;
        int advanceLevel;
    } cases[] = {
        {kCap + 1, 2, 9999, 0, Status::strengthenEarly, Status::strengthenEarly, 7},
        {kCap + 1, 3, 2999, 0, Status::strengthen, Status::strengthenEarly, 7},
        {kCap + 1, 3, 3000, 0, Status::strengthen, Status::strengthen, 7},
        {kLastPlainCap, 6, 0, 5, Status::advanceEarly, Status::advanceEarly, 7},
        {kLastPlainCap, 7, 0, 4, Status::advance, Status::advanceEarly, 7},
        {kLastPlainCap, 7, 0, 5, Status::advance, Status::advance, 7},
        {kBestCap, 40, 9999, 99, Status::full, Status::full, -1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        have(c.piece, c.level, c.dollars, c.scrap);
        EXPECT_EQ(equipment().getCMDEquipStatusByIndex(1), c.status);
        EXPECT_EQ(equipment().getCMDEquipPointStatusByIndex(1), c.point);
        EXPECT_EQ(equipment().getAdvanceLevelByIndex(1), c.advanceLevel);
        // The commander's red point announces an advance that can be made now. A piece that could
        // merely be strengthened does not light it.
        EXPECT_EQ(KovCommandManager::sharedInstance()->getbCommandPoint(), c.point == Status::advance);
    }
}

TEST_F(EquipmentTest, TheRedPointFollowsTheBag) {
    have(kLastPlainCap, 7, 0, 5);
    listen({"MSG_CMD_Updated"});
    // Selling one of five leaves four, one too few for the advance, so the point has to go out
    // without any change to the equipment.
    ask([] { bag().removeProp(kScrap, 1); });
    EXPECT_FALSE(KovCommandManager::sharedInstance()->getbCommandPoint());
    EXPECT_NE(posted, "");
}

TEST_F(EquipmentTest, DollarsStrengthenAPiece) {
    const auto once = [] { equipment().onEquipUpdate_Req(1); };
    const auto atOnce = [] { equipment().onEquipUpdateAll_Req(1); };
    listen(CRT_STC_EQUIPMENT, "equipment");
    listen({"MSG_COIN_Update", "MSG_CMD_StrengthenSuccess"});
    // The plus turns both lambdas into plain function pointers; their own types differ and could
    // not share a list.
    for (const auto& strengthen : {+once, +atOnce}) {
        EXPECT_EQ(ask(strengthen), accepted);  // has words of its own
        EXPECT_EQ(posted, "");
        // Waiting for the text to go keeps the second round from finding the one left by the
        // first.
        playScript("until \"Commander gear opens at level 7.\"\ngone \"Commander gear opens at level 7.\"");
    }

    // The steps cost 750, 3000 and 6750, so the purse is one dollar short of the third.
    have(kCap, 7, 750 + 3000 + 6749, 0);
    const int health = me().GetCommander()->getnMaxHp();
    EXPECT_EQ(ask(once), accepted);
    EXPECT_EQ(posted, "COIN_Update equipment CMD_StrengthenSuccess ");
    EXPECT_EQ(cap(), kCap + 1);
    EXPECT_EQ(me().GetCommander()->getnMaxHp(), health + 8);

    // After the single step this pays 3000 for one more and stops at 6749. A further try buys
    // nothing and is refused.
    EXPECT_EQ(ask(atOnce), accepted);  // as far as the dollars go
    EXPECT_EQ(cap(), kCap + 2);
    EXPECT_EQ(me().getnCoin(), 6749);
    EXPECT_EQ(ask(atOnce), Refusals{Character_LessCoin});

    have(kCap, 7, 45000, 0);
    EXPECT_EQ(ask(atOnce), accepted);  // or the quality
    // Three steps are bought, but they are reported once.
    EXPECT_EQ(posted, "COIN_Update equipment CMD_StrengthenSuccess ");
    EXPECT_EQ(cap(), kLastPlainCap);
    EXPECT_EQ(me().getnCoin(), 45000 - 750 - 3000 - 6750);
    // The cap is at the last step of its quality. From here it can rise by advancing, not for
    // dollars.
    EXPECT_EQ(ask(once), Refusals{Character_MaxEquipmentLevel});
    EXPECT_EQ(ask([] { equipment().onEquipUpdateAll_Req(9); }), Refusals{Character_LackEquipmentInfo});
}

TEST_F(EquipmentTest, MaterialsAdvanceAPiece) {
    const auto advance = [] { equipment().onEquipAdvance_Req(1); };
    listen(CRT_STC_EQUIPMENT, "equipment");
    listen({"MSG_CMD_AdvanceSuccess"});
    // The rows fail in turn for equipment that is not open yet, a step that is not the last of its
    // quality, a commander's level too low for a higher quality, one scrap too few, and a piece
    // with nothing above it.
    const struct {
        int piece, level, scrap, refusal;
    } cases[] = {
        {kLastPlainCap, 6, 5, Character_LackOpenUpEquipmentBattleId},
        {kCap, 7, 5, Character_LessEquipmentLevel},
        {kLastPlainCap + 4, 7, 99, Character_LevelLimited},
        {kLastPlainCap, 7, 4, Item_LessItemCount},
        {kBestCap, 40, 99, Character_MaxEquipmentQuality},
    };
    for (const auto& c : cases) {
        have(c.piece, c.level, 0, c.scrap);
        EXPECT_EQ(ask(advance), Refusals{c.refusal});
        EXPECT_EQ(posted, "");
    }
    // Advancing takes no dollars, and five of the six scrap are used up.
    have(kLastPlainCap, 7, 0, 6);
    EXPECT_EQ(ask(advance), accepted);
    EXPECT_EQ(posted, "equipment CMD_AdvanceSuccess ");
    EXPECT_EQ(equipment().GetEquipByIndex(1)->getpBaseData()->getnQuality(), 2);
    EXPECT_EQ(owned(kScrap), 1);
}

}  // namespace
