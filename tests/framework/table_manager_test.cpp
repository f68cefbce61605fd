// The tables that stay in memory, the version of the resources, and the file lists of the screens.
#include <rapidjson/document.h>

#include "Classes/framework/data/KovJsonManager.h"
#include "engine/files/Files.h"
#include "engine/files/UserDefaults.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

// Relative to a search path, so write() puts folder() before it while the manager is asked without
// it.
const std::string kData = "i18n/Data/JsonData/";

class TableManagerTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        // The test's own folder stands before the packaged resources, so a table written here is
        // found ahead of a packaged one with the same path.
        files().setSearchPaths({folder(), kResourceFolder});
    }
    void write(const std::string& name, const std::string& content) {
        ASSERT_TRUE(writeFile(folder() + kData + name, content));
    }
};

TEST_F(TableManagerTest, FindsTheFirstRowOfAKey) {
    KovJsonManager manager;
    // Id 1 comes twice with different rates. A lookup that let the later row win would give 9
    // instead of 0.5 below.
    write("T.json", R"({"data":[{"Id":"1","Rate":"0.5"},{"Id":"2","Ids":"3|4"},{"Id":"1","Rate":"9"}]})");
    const std::string path = kData + "T.json";
    EXPECT_EQ(manager.getString(path, "Id", 1, "Rate").f(), 0.5f);
    // The key may be a number or a text: 2 and "2" find the same row.
    EXPECT_EQ(manager.getString(path, "Id", "2", "Ids").numbers(), (std::vector<int>{3, 4}));
    // The row is found but has no Rate, which reads like an empty cell.
    EXPECT_EQ(manager.getString(path, "Id", 2, "Rate").s(), "");
    EXPECT_EQ(manager.getString(path, "Id", 5, "Rate").i(), 0);
    EXPECT_EQ(manager.getString(path, "Ids", "", "Id").s(), "");  // a row without the column holds no key

    // The lookups above have loaded this path, so adding another text changes nothing and the
    // three rows remain. Without removeForKey the rewritten file would not be read either.
    manager.add(path, "{}");
    EXPECT_EQ(manager.getArray(path).size(), 3u);  // what is there stays
    manager.removeForKey(path);
    write("T.json", R"({"data":[{"Id":"7"}]})");
    manager.add(path);
    EXPECT_EQ(manager.getArray(path).size(), 1u);
    expectWarning("Gone.json");
    EXPECT_EQ(manager.getArray(kData + "Gone.json").size(), 0u);
}

TEST_F(TableManagerTest, TheGlobalTablesAnswerWithoutPreparation) {
    EXPECT_GT(KovJsonManager::getGlobalConfig("BuySkillPointCount").i(), 0);
    EXPECT_EQ(KovJsonManager::getGlobalConfig("NoSuchSetting").s(), "");
    EXPECT_EQ(KovJsonManager::getGlobalErrcode(-1), "");
    const int count = KovJsonManager::getLoadingWPCount();
    ASSERT_GT(count, 0);
    // Prompts are numbered up to and including the count; one number further gives an empty text.
    EXPECT_NE(KovJsonManager::getLoadingWarmPrompt(count), "");
    EXPECT_EQ(KovJsonManager::getLoadingWarmPrompt(count + 1), "");
}

TEST_F(TableManagerTest, ATextFromTheLoaderIsParsedInPlaceOfTheFileAndOnce) {
    KovJsonManager manager;
    rapidjson::Document document;
    manager.add("a.json", R"({"x":"1"})");
    ASSERT_TRUE(manager.getDoc("a.json", document));
    EXPECT_STREQ(document["x"].GetString(), "1");
    // The first getDoc used the text up, and no file of that name exists to take its place.
    EXPECT_FALSE(manager.getDoc("a.json", document));

    manager.add("b.json", R"({"data":[{"x":"1"}]})");
    // getArray uses up the added text just as getDoc does, so the getDoc after it fails.
    EXPECT_EQ(manager.getArray("b.json").size(), 1u);
    EXPECT_FALSE(manager.getDoc("b.json", document));

    expectWarning("Pase Json: c.json failed");
    manager.add("c.json", "{");
    EXPECT_FALSE(manager.getDoc("c.json", document));
    // The text ends after the colon. Both the parse error and the full path of the file are
    // announced as warnings.
    write("cut.json", "{\"a\":");
    expectWarning("GetParseError");
    expectWarning(folder() + kData + "cut.json");
    EXPECT_FALSE(JsonHelperToLoadFromFile(kData + "cut.json", document));
}

TEST_F(TableManagerTest, TheNewerResourceVersionCounts) {
    files().setSearchPaths({kResourceFolder, folder()});  // the pack's folder is the last
    // Each row holds the packaged, the downloaded and the expected version. With "0" as the
    // download the packaged 1.0.5 counts, with 1.0.6 the download does.
    for (const auto& [packaged, downloaded, expected] :
         {std::array{"1.0.5", "1.0.5", "1.0.5"}, {"1.0.5", "0", "1.0.5"}, {"1.0.5", "1.0.6", "1.0.6"}}) {
        write("VersionDefine.json", std::string("{\"CurVersion\":\"") + packaged + "\"}");
        userDefaults().setString("TRQM_RV", downloaded);
        // A new manager for each row, so that no version read in an earlier round can answer.
        EXPECT_EQ(KovJsonManager().getsResVersion(), expected);
    }
}

TEST_F(TableManagerTest, ABrokenFileListHidesTheOnesAfterIt) {
    expectWarning("Res_LoginScene.json");
    write("Res_BattleScene.json", R"({"data":["a.png","b.plist"]})");
    // A list without "data" is empty but does not stop the reading: the one warning expected names
    // the login list, which breaks off in the middle of its array.
    write("Res_CommanderScene.json", "{}");
    write("Res_LoginScene.json", "{\"data\":[");
    const KovJsonManager manager;
    EXPECT_EQ(manager.GetResListFromResType(ResourceType::battleScene), (std::vector<std::string>{"a.png", "b.plist"}));
    for (const auto type :
         {ResourceType::commanderScene, ResourceType::loginScene, ResourceType::mainScene, ResourceType::common})
        EXPECT_TRUE(manager.GetResListFromResType(type).empty());
}

}  // namespace
