// The campaign's records: what the tables make of them, and what the server's messages change.
#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/framework/Features.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "chapter.pb.h"
#include "engine/base/Notifications.h"
#include "engine/files/Files.h"
#include "server/campaign/Chapters.h"
#include "tests/support/ServerTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kRifleman = 102001, kDrone = 102003, kManual = 105002, kSteel = 105021;

// Chapters 10, 20 and 30 are normal ones with the fields 1 and 2, 3, and 4; 40 is elite, with 5. Dungeon 7 has 6 and 7.
const std::map<std::string, std::string> kTables = {
    {"BattleField_Story", R"({"Id": "1", "TalkText": "replaced"},
        {"Id": "1", "TalkText": "Hello", "SoundId": "11|12"}, {"Id": "2", "SoundId": "13"},
        {"Id": "3", "SoundId": "0|14"})"},
    {"BattleField_Reward", R"({"ID": "1", "CharacterExp": "5", "SoldierExp": "6", "FirstPassSoldierExp": "7",
         "BossRewards": "[{\"ItemID\":105002}, 5, {\"ItemID\":1}, {\"ItemID\":105021}, {\"ItemID\":105002}]"},
        {"ID": "1", "CharacterExp": "99", "BossRewards": "[]"}, {"ID": "2", "BossRewards": "[{"})"},
    {"BattleField_Config", R"({"ID": "5", "MaxStar": "3", "MaxChallenge": "2", "RewardID": "1"},
        {"ID": "1", "Name": "First", "MaxStar": "3", "RewardID": "1", "GoImage": "4|136000006", "StoryIds_1": "0",
         "StoryIds_2": "2|9|1", "Wave_1": "102001", "Wave_2": "102003,7,102001,102003"},
        {"ID": "1", "Name": "Double"},
        {"ID": "2", "Type": "1", "MaxStar": "3", "PreBattleFields": "1", "RewardID": "1", "Wave_2": "102001"},
        {"ID": "3", "PreBattleFields": "2", "LevelLimit": "2", "RewardID": "2"}, {"ID": "4", "PreBattleFields": "77"},
        {"ID": "6", "RewardID": "1"}, {"ID": "7"})"},
    {"Chapter_Config", R"({"ID": "10", "BattleFieldIDs": "1,2", "SceneImage": "Beach", "ChapterRewardConfig":
         "[{\"Star\":2,\"Reward\":[{\"Type\":0,\"Count\":4,\"ItemID\":105021}]}, 3, {\"Star\":3}]"},
        {"ID": "40", "Type": "1", "LevelLimit": "9", "BattleFieldIDs": "5", "ChapterRewardConfig": "{}"},
        {"ID": "20", "Name": "Hills", "PreChapters": "10", "BattleFieldIDs": "3", "ChapterRewardConfig": "["},
        {"ID": "30", "BattleFieldIDs": "4", "ChapterRewardConfig": "[]"})"},
    {"Duplicate_Resources",
     R"({"Id": "7", "Type": "2", "DailyCount": "3", "BattlefieldId": "7,6", "Reward": "105021"}, {"Id": "8"})"},
    {"Chapter_BuyConfig", R"({"Times": "1", "Gold": "20"}, {"Times": "1", "Gold": "99"})"},
};

// Logs in with small tables that hold faults on purpose, then lets a test change the campaign by
// messages of the server and look at the records and at the notifications in posts.
class CampaignTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        for (const auto& [name, rows] : kTables)
            writeFile(folder() + "i18n/Data/JsonData/" + name + ".json", "{\"data\": [" + rows + "]}");
        // The tables are put on the search path, and their faults expected, before logIn(). The
        // observers come after it, so posts holds nothing from the login.
        files().addSearchPath(folder());
        for (const char* fault : {"剧情ID初始化错误 ID为 9", "Parse BattleField Reward",
                                  "Parse ChapterRewardConfig Hills", "Dungeon 8 not exist!!!"})
            expectWarning(fault);
        logIn();
        for (const char* name : {"MSG_Chapter_DataUpdated", "MSG_Dungeon_DataUpdated"})
            notifications().observe(owner, name, [this, name](Object*) { posts.push_back(name); });
    }

    template <class Message>
    void push(const Message& message) {
        posts.clear();
        server->sessions.back().push(message);
        run(0.1f);
    }
    // Writes the stars into the server's record and sends the list made from it, so fields passed
    // earlier in a test stay passed.
    void pass(int id, int stars) {
        player().passed[id].stars = stars;
        push(server::chapters(player()));
    }

    static KovBattleField& field(int id) { return *campaign().getBattleFieldById(id); }
    static KovChapter& chapter(int id) { return *campaign().getChapterById(id); }

    std::vector<std::string> posts;
};

template <class Records>
std::vector<int> idsOf(const Records& records) {
    std::vector<int> ids;
    for (const auto* record : records) ids.push_back(record->getnId());
    return ids;
}

TEST_F(CampaignTest, TablesBecomeLinkedRecordsWithoutTheirFaults) {
    const KovBattleField& first = field(1);
    EXPECT_EQ(first.getsName(), "First");
    EXPECT_EQ(first.getsGoImage(), "4");
    // The table lists 105002, a bare 5, an item 1, 105021 and 105002 again. The 5 and the item 1
    // are dropped, while order and doubles stay.
    EXPECT_EQ(idsOf(first.getpDrop()->props), (std::vector{kManual, kSteel, kManual}));
    const auto soldier = [](int id) { return KovProtagonistManager::sharedInstance()->GetSoldierById(id); };
    // Wave_2 is the last one: 102003, 7, 102001, 102003. The 7 gives no soldier and is left out,
    // and the rest is split by sky and ground into two drones and one rifleman.
    EXPECT_EQ(*first.getLastEnemyListSky(), (std::vector{soldier(kDrone), soldier(kDrone)}));
    EXPECT_EQ(*first.getLastEnemyListGround(), std::vector{soldier(kRifleman)});
    EXPECT_FALSE(field(2).getLastEnemyListSky()) << "waves end at the first empty one";
    EXPECT_FALSE(field(4).getpRequiredBF());
    // The normal field costs 6, the elite one 12 and the one of a dungeon 10, though kTables gives
    // none of them a cost.
    EXPECT_EQ((std::vector{first.getnActionCost(), field(5).getnActionCost(), field(6).getnActionCost()}),
              (std::vector{6, 12, 10}));

    EXPECT_EQ(chapter(10).getsSceneImage(), "Image/Dungeons/Scene/Beach.png");
    // The bare 3 between the two chests is skipped and takes no index, so 1 is the chest for three
    // stars. Chapter 40 has an object where the others have a list, and gets no chest.
    EXPECT_EQ(chapter(10).getRewardById(1)->getnRequiredStars(), 3);
    EXPECT_FALSE(chapter(10).getRewardById(2) || chapter(10).getRewardById(-1) || chapter(40).getRewardById(0));
    // Counted from 1 within each type: 10 and 20 are the normal chapters 1 and 2, and 40 is the
    // first elite one, though its row stands before that of 20.
    EXPECT_EQ((std::vector{chapter(20).getnIndex(), chapter(40).getnIndex()}), (std::vector{2, 1}));
    EXPECT_EQ(field(6).getpDungeon(), campaign().getDungeonById(7));
    EXPECT_EQ(idsOf(campaign().getDungeonById(7)->rewardProps), std::vector{kSteel});
    EXPECT_FALSE(campaign().getDungeonById(8));
    EXPECT_EQ((std::vector{campaign().getEliteBuyCost(1), campaign().getEliteBuyCost(2)}), (std::vector{20, 0}));

    std::vector<KovBattleField*> sources;
    // Fields 1, 2, 5 and 6 share the reward that has the manual. Field 2 is of type 1 and 6
    // belongs to dungeon 7, which leaves 1 and 5, in this order although the row of 5 comes first.
    campaign().getBFListByProp(sources, kManual);
    EXPECT_EQ(idsOf(sources), (std::vector{1, 5})) << "no one-time field, and none of a dungeon";
}

TEST_F(CampaignTest, ABattleHearsOfItsFieldAndItsVoices) {
    EXPECT_FALSE(features().currentField() || features().fieldById(99));
    campaign().setpCurField(&field(1));
    const FieldFacts facts = *features().currentField();
    EXPECT_EQ(
        (std::vector{facts.chapterIndex, facts.music, facts.commanderExp, facts.soldierExp, facts.firstSoldierExp}),
        (std::vector{1, 136000006, 5, 6, 7}));
    EXPECT_TRUE(facts.isFirstClear && !facts.isPassed && facts.stories[0].empty());
    // From 2|9|1: the unknown 9 is left out and the order of the table kept.
    EXPECT_EQ(idsOf(facts.stories[1]), (std::vector{2, 1}));
    EXPECT_EQ(facts.stories[1][1]->getsTalkText(), "Hello");
    pass(1, 2);
    EXPECT_TRUE(features().fieldById(1)->isPassed && !features().fieldById(1)->isFirstClear);

    const auto voice = [](int line) { return features().storyVoice(*features().storyLine(line)); };
    EXPECT_EQ((std::vector{voice(1), voice(2), voice(3)}), (std::vector{11, 13, 0}));
    KovProtagonistManager& protagonist = *KovProtagonistManager::sharedInstance();
    protagonist.GetCommander()->setpBaseData(protagonist.GetCommanderById(1001));
    EXPECT_EQ((std::vector{voice(1), voice(2), voice(3)}), (std::vector{12, 13, 0}));
}

TEST_F(CampaignTest, PassedFieldsOpenTheNextOnesAndTheNextChapter) {
    EXPECT_EQ(campaign().getLatestChapter(KovChapterType::normal), &chapter(10)) << "30 is open, but lies beyond 20";
    EXPECT_FALSE(campaign().getLatestChapter(KovChapterType::elite)) << "its level isn't reached";

    CMD_CHAPTER_STC_BATTLEFIELD news;
    for (const uint32_t id : {99u, 1u}) {
        BattleField& state = *news.add_battlefields();
        state.set_id(id);
        state.set_type(BattleField::Unrepeatable);
        state.set_status(BattleField::Passed);
        state.set_star(2);
        state.set_buytimes(1);
    }
    expectWarning("BattleField 99 not exist!!!");
    push(news);
    EXPECT_EQ(posts, std::vector<std::string>{"MSG_Chapter_DataUpdated"});
    EXPECT_EQ(field(1).getnEliteBuyTimes(), 1);
    EXPECT_EQ(field(2).curStatus(), BFStatus::available) << "before the server says so";
    EXPECT_EQ(field(3).curStatus(), BFStatus::notAvailable);
    EXPECT_TRUE(field(2).isOpen() && !chapter(10).isClear());

    pass(1, 2);
    pass(2, 3);
    // Field 2 has 3 stars as well, but is of type 1 and counts in neither sum: what remains is
    // field 1 with 2 of 3.
    EXPECT_EQ((std::vector{chapter(10).getCurStars(), chapter(10).getMaxStars()}), (std::vector{2, 3}));
    EXPECT_EQ(campaign().getLatestChapter(KovChapterType::normal), &chapter(30));
    EXPECT_TRUE(field(3).isRequiredBFCleard() && !field(3).isOpen()) << "it asks for level 2";
}

TEST_F(CampaignTest, BeingSentToAChapterLeavesThePlayersOwnChoiceAlone) {
    const auto sentTo = [](KovChapterType type) {
        return campaign().setSelectedType_V2(type), campaign().getSelectedIndex_V2();
    };
    campaign().setSelectedIndex(2);
    campaign().setSelectedType(KovChapterType::elite);
    EXPECT_EQ(campaign().getSelectedIndex(), -1) << "each type has its own";

    campaign().resetSelected_V2(chapter(20));
    EXPECT_EQ((std::vector{sentTo(KovChapterType::normal), sentTo(KovChapterType::elite)}), (std::vector{1, 0}));
    // Being sent to an elite chapter moves the normal index, which starts at 0, to the first
    // chapter that isn't clear. After field 1 that is still chapter 10, because of field 2; after
    // field 2 it is 20, index 1, after field 3 it is 30, and with all of them clear it stays at
    // the last, 2.
    for (const auto& [won, unclear] : {std::pair{1, 0}, {2, 1}, {3, 2}, {4, 2}}) {
        pass(won, 1);
        campaign().resetSelected_V2(chapter(40));
        EXPECT_EQ(campaign().getSelectedType_V2(), KovChapterType::elite);
        EXPECT_EQ(sentTo(KovChapterType::normal), unclear) << won;
    }
    campaign().setSelectedType(KovChapterType::normal);
    EXPECT_EQ(campaign().getSelectedIndex(), 2);
}

TEST_F(CampaignTest, OnlyAWholeListEmptiesTheChestsAndNoneClosesThem) {
    const KovChapterReward& chest = *chapter(10).getRewardById(0);
    ASSERT_EQ(chest.rewards.size(), 1u) << "from the login";
    EXPECT_EQ((std::vector{chest.rewards[0].getpProp()->getnId(), chest.rewards[0].getnCount()}),
              (std::vector{kSteel, 4}));

    CMD_CHAPTER_STC_CHAPTERLIST change;
    change.add_chapters()->set_id(99);
    ChapterInfo& info = *change.add_chapters() = server::chapters(player()).chapters(0);
    for (int beyond = 0; beyond < 2; ++beyond) *info.add_rewards() = info.rewards(0);
    // Of these only 0 is the index of a chest. 7 and 0xFFFFFFFF, which is -1 as a signed number,
    // must be passed over.
    for (const uint32_t index : {7u, 0xFFFFFFFFu, 0u}) info.add_fetchedrewardlist(index);
    expectWarning("Chapter 99 not exist!!!");
    push(change);
    EXPECT_EQ(posts, std::vector<std::string>{"MSG_Chapter_DataUpdated"});
    // One reward from the login and one from this change, which adds instead of replacing. The
    // list pushed next starts anew, hence 1 again, but leaves the chest fetched.
    EXPECT_EQ(chest.rewards.size(), 2u);

    push(server::chapters(player()));
    EXPECT_EQ(chest.rewards.size(), 1u);
    EXPECT_TRUE(chest.getbFetched() && !chapter(10).getRewardById(1)->getbFetched());
}

TEST_F(CampaignTest, TheDifficultiesOfADungeonShareItsTries) {
    CMD_DUPRES_STC_BASEINFO news;
    for (const int id : {8, 7}) {
        DuplicateResInfo& info = *news.add_duplicates();
        info.set_id(id);
        info.set_curcount(2);
        info.set_status(1);
    }
    expectWarning("Dungeon 8 not exist!!!");
    push(news);
    EXPECT_EQ(posts, std::vector<std::string>{"MSG_Dungeon_DataUpdated"});
    EXPECT_TRUE(campaign().getDungeonById(7)->getbOpen());
    // The table lists 7,6, so field 7 is the first difficulty and 6 the second. Both show the
    // count of 2 from the message and the DailyCount of 3.
    for (const auto& [id, difficulty] : {std::pair{7, 1}, {6, 2}}) {
        EXPECT_EQ((std::vector{field(id).getnDifficulty(), field(id).getnCurChallenge(), field(id).getnMaxChallenge()}),
                  (std::vector{difficulty, 2, 3}));
    }
}

}  // namespace
