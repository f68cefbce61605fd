// Files by their short names, writing that never leaves half a file, and the player's settings.
#include "engine/files/Files.h"

#include <filesystem>

#include "engine/files/UserDefaults.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

class FilesTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        files().setSearchPaths({folder() + "new", folder() + "packaged/"});
    }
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

    files().addSearchPath(folder() + "newest", true);
    write("newest/Data/table.json", "newest");
    EXPECT_EQ(files().read("Data/table.json"), "newest");
}

TEST_F(FilesTest, FoldersMayBeNamedFromWhereTheGameStarts) {
    write("packaged/table.json", "x");
    files().setSearchPaths({std::filesystem::relative(folder() + "packaged")});
    files().setWritablePath(std::filesystem::relative(folder()));
    EXPECT_EQ(files().read(files().fullPath("table.json")), "x");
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
    write("new/late.txt", std::string("a\0b\r\n", 5));
    EXPECT_EQ(files().read("late.txt"), std::string("a\0b\r\n", 5));
}

TEST_F(FilesTest, AFailedWriteIsToldAndLeavesNothingBehind) {
    write("taken/inside", "kept");
    expectWarning("taken");
    EXPECT_FALSE(writeFile(folder() + "taken", "a folder has this name"));
    EXPECT_EQ(files().read(folder() + "taken/inside"), "kept");
    const auto entries = std::filesystem::directory_iterator(folder());
    EXPECT_EQ(std::distance(begin(entries), end(entries)), 1);
}

TEST_F(FilesTest, SettingsLastOnceFlushed) {
    EXPECT_TRUE(userDefaults().getBool("BGMusic", true));
    userDefaults().setBool("BGMusic", false);
    userDefaults().setString("TRQM_RV", "1.2 \"新\"");
    userDefaults().flush();
    userDefaults().setString("TRQM_RV", "not flushed");
    userDefaults().reload();
    EXPECT_FALSE(userDefaults().getBool("BGMusic", true));
    EXPECT_EQ(userDefaults().getString("TRQM_RV"), "1.2 \"新\"");
}

TEST_F(FilesTest, DamagedSettingsAreKeptAside) {
    userDefaults().setBool("SoundEffect", false);
    userDefaults().flush();
    const std::string path = folder() + "settings.json";
    const std::string half = files().read(path).substr(0, 10);
    write("settings.json", half);
    userDefaults().reload();
    expectWarning("damaged settings");
    EXPECT_TRUE(userDefaults().getBool("SoundEffect", true));
    EXPECT_EQ(files().read(path + ".damaged"), half);
}

}  // namespace
