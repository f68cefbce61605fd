// What the shipped tables must hold for a player to get on, and for the screens to have room.
#include <algorithm>

#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/player/units/UnitTemplates.h"
#include "server/machinery/Tables.h"
#include "server/player/Units.h"
#include "tests/support/ServerTest.h"

using server::setting;
using server::table;

namespace {

class ShippedTablesTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        logIn();
    }

    // A set, so many fields of one kind count once. It is empty for an item that no field drops.
    static std::set<KovChapterType> whereDrops(int item) {
        std::vector<KovBattleField*> fields;
        campaign().getBFListByProp(fields, item);
        std::set<KovChapterType> types;
        for (const KovBattleField* field : fields) types.insert(field->getpChapter()->getnType());
        return types;
    }
};

// Plays all normal chapters in order by arithmetic alone. Each win costs stamina and brings
// experience; when the level is too low for the next field, the latest repeatable field is won
// again until it is enough.
TEST_F(ShippedTablesTest, TheFirstChapterIsPlayedStraightThroughAndEachLaterFieldOpensWithinDays) {
    constexpr int kFewDays = 5;  // of training alone: elite fields, supply runs and tasks bring as much again
    // One point comes back per AutoAddStaminaTime seconds. With 300, for example, a day would give
    // 86400 / 300 = 288.
    const int staminaOfADay = 24 * 60 * 60 / setting("AutoAddStaminaTime");
    int level = 1, exp = 0, stamina = player().stamina.points;
    const auto win = [&](const KovBattleField& field) {
        stamina -= field.getnActionCost();
        EXPECT_TRUE(field.getpChapter()->getnIndex() > 1 || stamina >= 0) << field.getsName();
        // One win may bring several levels. What the current level needs is taken off before the
        // level goes up, and the rest carries over.
        for (exp += field.getpDrop()->getnCharacterExp(); exp >= server::expOfLevel("Cmad_LevelUpConfig", level);)
            exp -= server::expOfLevel("Cmad_LevelUpConfig", level++);
    };
    const KovBattleField *last = nullptr, *repeatable = nullptr;
    for (const KovChapter* chapter : campaign().chaptersOf(KovChapterType::normal)) {
        for (const KovBattleField* field : chapter->fields) {
            // The fields form a single chain, also from one chapter into the next; the very first
            // requires none.
            ASSERT_EQ(field->getpRequiredBF(), last) << field->getsName();
            // The first chapter allows no training at all, so its own wins must bring every level
            // it asks for.
            const int most = chapter->getnIndex() == 1 ? 0 : kFewDays * staminaOfADay;
            for (int spent = 0; level < std::max(chapter->getnRequiredLevel(), field->getnRequiredLevel());) {
                // Counts anew for each field. The assertion also ends the loop if the level could
                // never be reached.
                ASSERT_LE(spent += repeatable->getnActionCost(), most) << field->getsName();
                win(*repeatable);
            }
            win(*(last = field));
            if (field->getnType() == BFType::repeatable) repeatable = field;
        }
    }

    const auto& tutorial = campaign().chaptersOf(KovChapterType::normal).at(0)->fields;
    EXPECT_EQ(tutorial.size(), 9u);
    EXPECT_TRUE(tutorial[2]->getnType() == BFType::repeatable && tutorial[2]->getnMaxStars() == 3) << "it is swept";
}

TEST_F(ShippedTablesTest, ChestsStandAtTheThirdsOfTheStarsAndDungeonsAreOpenToAll) {
    for (const auto type : {KovChapterType::normal, KovChapterType::elite}) {
        for (const KovChapter* chapter : campaign().chaptersOf(type)) {
            ASSERT_EQ(chapter->chests.size(), 3u) << chapter->getsName();
            for (int third = 1; third <= 3; ++third) {
                const KovChapterReward& chest = chapter->chests[third - 1];
                // Multiplied before it is divided: 24 stars give 8, 16 and 24.
                EXPECT_EQ(chest.getnRequiredStars(), chapter->getMaxStars() * third / 3) << chapter->getsName();
                EXPECT_FALSE(chest.rewards.empty());
            }
        }
    }
    for (const auto type : {DungeonType::resource, DungeonType::challenge}) {
        for (const KovDungeon& dungeon : campaign().dungeonsOf(type)) {
            EXPECT_LE(dungeon.difficulties.size(), 3u);
            for (const KovBattleField* field : dungeon.difficulties) EXPECT_FALSE(field->getpRequiredBF());
        }
    }
}

TEST_F(ShippedTablesTest, WhoSignsInDailyGetsAnotherSoldierEachMonthAlsoInFebruary) {
    constexpr int kDays[] = {31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
    std::vector<int> cards;
    for (int month = 0; month < 12; ++month) {
        for (int day = 1; day <= kDays[month]; ++day) {
            const TableRow gift = table("SignIn_BaseConfig").find("Month", month, "Index", day);
            ASSERT_TRUE(gift) << month << ' ' << day;
            // Months count from 0 in this table and days from 1. February has 28 days here, so a
            // card on the 29th wouldn't be found and the total would fall short.
            const int item = gift.i("ItemId");
            if (server::isSoldierCard(table("Prop_ItemPrototype").find("Id", item))) cards.push_back(item);
        }
    }
    EXPECT_EQ(cards.size(), 12u);
    cards.push_back(cards.at(0));  // the next January
    // Only neighbouring months are compared. A soldier may come again later in the year, but not
    // twice in a row.
    EXPECT_EQ(std::adjacent_find(cards.begin(), cards.end()), cards.end());
}

// The details of a field mark everybody of the boss's kind.
TEST_F(ShippedTablesTest, ABossStandsOnceInTheLastWave) {
    for (const TableRow& row : table("BattleField_Config")) {
        const KovBattleField& field = *campaign().getBattleFieldById(row.i("ID"));
        int marks = 0;
        // A boss may fly or stand on the ground, so both halves of the last wave are counted
        // together. A field without a boss has id 0, which no enemy there may carry.
        for (const auto* enemies : {field.getLastEnemyListSky(), field.getLastEnemyListGround()}) {
            for (const auto* enemy : *enemies) marks += enemy->getnSoldierId() == field.getnBossId();
        }
        EXPECT_EQ(marks, field.getnBossId() != 0 ? 1 : 0) << field.getnId();
    }
}

TEST_F(ShippedTablesTest, SweepItemsAndSomeHandbooksDrop) {
    constexpr int kOfTank = 112006, kOfThunderbolt = 112012;
    // Compared as a whole set: sweep items must drop in normal chapters and in no others.
    EXPECT_EQ(whereDrops(setting("ChapterSweepItem")), std::set{KovChapterType::normal});
    EXPECT_EQ(whereDrops(kOfTank).size(), 2u);
    EXPECT_TRUE(whereDrops(kOfThunderbolt).empty());
}

TEST_F(ShippedTablesTest, ArmourOpensBeforeFlyingAndTheCommanderStandsBehindAllSoldiers) {
    const int armour = setting("Cmd_CAttr_OpenLevel"), flying = setting("Cmd_CArea_OpenLevel");
    EXPECT_LE(armour, flying);
    const auto opens = [](int skill) {
        return table("Cmad_CommanderSkillConfig").find("Id", skill).i("ActivateLevel");
    };
    // Three tables have to agree: the level in the settings, the level at which the skill is
    // activated, and the hint for that level, whose image is the skill.
    for (const auto& [level, skill] : {std::pair{armour, 960020000}, {flying, 960010000}}) {
        EXPECT_EQ(opens(skill), level);
        const int hint = table("CMD_LevelOpenHint").find("Level", level).i("HintId");
        EXPECT_EQ(table("CMD_OpenHintConfig").find("Id", hint).i("Image"), skill);
    }
    for (const TableRow& form : table("Cmad_Commander")) {
        // A form that both flies and has armour waits for the later of the two levels. With 0
        // neither applies, and its skill may open at any level.
        const int level = std::max(form.i("Space") == 0 ? flying : 0, form.i("DfType") == 1 ? armour : 0);
        EXPECT_TRUE(level == 0 || opens(form.i("SkillId")) == level) << form.s("Id");
        // The commander's value has to exceed that of each soldier, in each of her forms; an equal
        // one would already put them side by side.
        for (const TableRow& soldier : table("Solr_Soldier")) EXPECT_GT(form.i("SpaceArgu"), soldier.i("SpaceArgu"));
    }
}

// The longest row of items from this one down to one that isn't made.
int depthOf(int item) {
    // An item without a recipe has no materials and counts 1, so something made straight from such
    // items counts 2. The recursion relies on no recipe leading back to its own item.
    int deepest = 0;
    for (const auto& [material, count] : table("Bag_ItemSourceExchange").find("Id", item).pairs("Items"))
        deepest = std::max(deepest, depthOf(material));
    return deepest + 1;
}

TEST_F(ShippedTablesTest, ARecipeHasFourMaterialsAndFourStepsAtMost) {
    for (const TableRow& recipe : table("Bag_ItemSourceExchange")) {
        EXPECT_LE(recipe.pairs("Items").size(), 4u) << recipe.s("Id");
        EXPECT_LE(depthOf(recipe.i("Id")), 4) << recipe.s("Id");
    }
}

}  // namespace
