// Files by their short names, writing that never leaves half a file, JSON, the player's settings and the log's file.
#include "engine/files/Files.h"

#include <filesystem>

#include "Classes/framework/data/KovLocalCache.h"
#include "Classes/framework/data/Table.h"
#include "Classes/login/accounts/AccountFile.h"
#include "engine/base/Log.h"
#include "engine/files/Json.h"
#include "engine/files/UserDefaults.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

// Gives each test two search folders, "new" before "packaged", one named without a closing slash
// and one with it, so both spellings must work.
class FilesTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        files().setSearchPaths({folder() + "new", folder() + "packaged/"});
    }
    // A failed ASSERT leaves just this helper; the test that called it goes on.
    void write(const std::string& path, const std::string& content) {
        ASSERT_TRUE(writeFile(folder() + path, content));
    }
};

TEST_F(FilesTest, TheFirstFolderThatHasAFileWins) {
    write("packaged/Data/table.json", "old");
    EXPECT_EQ(files().read("Data/table.json"), "old");
    write("new/Data/table.json", "new");
    EXPECT_EQ(files().read("Data/table.json"), "old");  // remembered
    files().purgeLookups();
    EXPECT_EQ(files().read("Data/table.json"), "new");

    // The new folder goes before the others, and adding it also drops the remembered places, so no
    // purge is needed here.
    files().addSearchPath(folder() + "newest");
    write("newest/Data/table.json", "newest");
    EXPECT_EQ(files().read("Data/table.json"), "newest");
}

TEST_F(FilesTest, FoldersMayBeNamedFromWhereTheGameStarts) {
    write("packaged/table.json", "x");
    files().setSearchPaths({std::filesystem::relative(folder() + "packaged")});
    files().setWritablePath(std::filesystem::relative(folder()));
    EXPECT_EQ(files().read(files().fullPath("table.json")), "x");
    // The name is joined without a slash of its own, so writablePath() must end in one even when
    // it was set without.
    EXPECT_EQ(files().read(files().writablePath() + "packaged/table.json"), "x");
}

TEST_F(FilesTest, OneFileHasOneFullPath) {
    write("packaged/Data/table.json", "x");
    const std::string path = folder() + "packaged/Data/table.json";
    for (const std::string& name : {std::string("Data/table.json"), std::string("./Data/table.json"),
                                    std::string("Data//table.json"), path, "/" + path}) {
        EXPECT_EQ(files().fullPath(name), path) << name;
    }
}

TEST_F(FilesTest, WhatIsMissingIsEmptyUntilItIsWritten) {
    for (const char* name : {"", "Data", "late.txt", "/no/such/file"}) EXPECT_FALSE(files().exists(name)) << name;
    EXPECT_EQ(files().read("late.txt"), "");
    EXPECT_EQ(readFile(folder()), "");
    // Only files that were found are remembered: this one was looked for in vain above and is
    // found now without a purge. The length of 5 keeps the zero byte, which would otherwise end
    // the string.
    write("new/late.txt", std::string("a\0b\r\n", 5));
    EXPECT_EQ(files().read("late.txt"), std::string("a\0b\r\n", 5));
}

TEST_F(FilesTest, AFailedWriteIsToldAndLeavesNothingBehind) {
    write("taken/inside", "kept");
    expectWarning("taken");
    EXPECT_FALSE(writeFile(folder() + "taken", "a folder has this name"));
    EXPECT_EQ(files().read(folder() + "taken/inside"), "kept");
    const auto entries = std::filesystem::directory_iterator(folder());
    // The folder itself is the one entry left, so no half-written file stays beside it.
    EXPECT_EQ(std::distance(begin(entries), end(entries)), 1);
}

TEST_F(FilesTest, SettingsLastOnceFlushed) {
    EXPECT_TRUE(userDefaults().getBool("BGMusic", true));
    userDefaults().setBool("BGMusic", false);
    userDefaults().setString("TRQM_RV", "1.2 \"新\"");
    userDefaults().flush();
    // Reloading goes back to what was flushed, so this value must be gone.
    userDefaults().setString("TRQM_RV", "not flushed");
    userDefaults().reload();
    EXPECT_FALSE(userDefaults().getBool("BGMusic", true));
    EXPECT_EQ(userDefaults().getString("TRQM_RV"), "1.2 \"新\"");
}

TEST_F(FilesTest, ABadSettingCostsOnlyItself) {
    write("settings.json", R"({"BGMusic": "false", "SoundEffect": 0, "TRQM_RV": "1.2"})");
    // The text "false" is understood as a bool, but the number 0 is not: it brings a warning and
    // the default, while the settings around it keep their values.
    expectWarning("SoundEffect");
    EXPECT_FALSE(userDefaults().getBool("BGMusic", true));
    EXPECT_TRUE(userDefaults().getBool("SoundEffect", true));
    EXPECT_EQ(userDefaults().getString("TRQM_RV"), "1.2");
}

TEST_F(FilesTest, NoNestingOverflowsTheStack) {
    const std::string deep = R"({"a":)" + std::string(2'000'000, '[') + std::string(2'000'000, ']') + '}';
    rapidjson::Document document;
    // The opening of the object takes five characters, so column 69 is the 64th bracket. Reading
    // stops there, long before the two million are used up, and leaves the document null.
    EXPECT_EQ(readJson(deep, document), "line 1, column 69: Nested too deeply.");
    EXPECT_TRUE(document.IsNull());

    EXPECT_EQ(Table("deep", deep).size(), 0u);
    write("cache.json", deep);
    KovLocalCache::writeIntValue("cache.json", "b", 1);  // walks what it has read
    write("Kov_Account.json", deep);
    expectWarning("Nested too deeply");
    EXPECT_TRUE(readAccountList().empty());
}

TEST_F(FilesTest, TheLogIsWholeInItsFileAndCountsWhatFloodsIt) {
    write("log.txt", "of the last start\n");
    setLogSink(nullptr);
    setLogFile(folder() + "log.txt");
    testing::internal::CaptureStderr();
    logInfo("chatter");
    for (int n = 0; n < 1000; ++n) logWarning("again");
    // These differ in text but share a format, by which they are counted: the first 100 reach the
    // file and the other 900 become one line with the last text.
    for (int n = 1; n <= 1000; ++n) logInfo("byte %d", n);
    logError("the one that matters");
    setLogFile("");

    // Three equal warnings are shown and 997 counted, and the count follows the error. Plain
    // information goes to the file alone.
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "warning: again\nwarning: again\nwarning: again\nerror: the one that matters\n"
              "warning: 997 more like: again\n");
    const std::string log = files().read(folder() + "log.txt");
    // Found at position 0, so the text of the last start is gone.
    EXPECT_EQ(log.rfind("chatter\nwarning: again\n", 0), 0u);
    EXPECT_NE(log.find("byte 100\nerror: the one that matters\n"), std::string::npos);
    EXPECT_NE(log.find("900 more like: byte 1000\n"), std::string::npos);
}

TEST_F(FilesTest, DamagedSettingsAreKeptAside) {
    userDefaults().setBool("SoundEffect", false);
    userDefaults().flush();
    const std::string path = folder() + "settings.json";
    // Ten bytes cannot hold the closing brace, so this is no longer JSON.
    const std::string half = files().read(path).substr(0, 10);
    write("settings.json", half);
    userDefaults().reload();
    expectWarning("damaged settings");
    EXPECT_TRUE(userDefaults().getBool("SoundEffect", true));
    // The damaged text survives under another name, where a later flush of the settings does not
    // overwrite it.
    EXPECT_EQ(files().read(path + ".damaged"), half);
}

}  // namespace
