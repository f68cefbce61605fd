// Downloaded files that can't be read, and the pack's own that take their places.
#include <filesystem>

#include "Classes/login/update/DamageCheck.h"
#include "Classes/login/update/DownloadedResources.h"
#include "engine/files/Files.h"
#include "engine/files/UserDefaults.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

// Puts files where an update leaves them and asks the file system which copy it would open, the
// downloaded one or the pack's.
class DamageTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        userDefaults().setString("TRQM_RV", "9.9.9");
    }

    // Only the first part of what the pack has; behind it the disk has lost it.
    void download(const std::string& name, double part = 1) {
        std::string content = readFile(kResourceFolder + ('/' + name));
        // Cuts the fraction down to whole bytes. The size of the file stays as it was: of 1000
        // bytes at 0.5, the first 500 are kept and the other 500 become zeros, so a look at the
        // size wouldn't notice it.
        const auto kept = static_cast<std::ptrdiff_t>(part * static_cast<double>(content.size()));
        std::fill(content.begin() + kept, content.end(), '\0');
        writeFile(folder() + kDownloads + name, content);
    }
    // The full path tells which copy wins, as both have the same name.
    bool isFromDownload(const std::string& name) { return files().fullPath(name) == folder() + kDownloads + name; }

    static constexpr const char* kDownloads = "DV_Trqm/Resources/";
};

TEST_F(DamageTest, WhatCannotBeReadGivesWayToThePacksOwnFile) {
    const std::pair<const char*, double> cases[] = {
        {"Data/Langmanyayuan.ttf", 0.5},
        {"i18n/Data/JsonData/ChangeString.json", 0.5},
        {"i18n/Data/XmlData/Vip_Privilege.xml", 0.5},
        {"Image/Login/Login_BG.png", 0.9},
        {"Image/Public/Public_Pre.plist", 0.5},
        {"Image/Public/HurtNumber/shuzi1.fnt", 0.5},
        {"Image/Skeleton/tank.atlas", 0.5},
        {"Sound/battle.wav", 0},
    };
    // Whole copies go first and must all be used. Without this round, a download that is never
    // found would pass for one that was turned down.
    for (const auto& [name, part] : cases) download(name);
    DownloadedResources::use();
    for (const auto& [name, part] : cases) EXPECT_TRUE(isFromDownload(name)) << name;

    // Now the same files are damaged, and use() has to judge them again though it accepted them a
    // moment ago. The picture loses just its last tenth, the sound everything.
    for (const auto& [name, part] : cases) {
        download(name, part);
        expectWarning(std::string(name) + " is damaged");
    }
    DownloadedResources::use();
    for (const auto& [name, part] : cases) EXPECT_FALSE(isFromDownload(name)) << name;
}

// The plist itself is whole, but it describes where the images lie in its picture. Beside the
// pack's picture it could cut out the wrong parts, so both must come from the pack.
TEST_F(DamageTest, ASheetGoesWithItsPicture) {
    download("Image/Public/Public_Pre.plist");
    download("Image/Public/Public_Pre.png", 0.9);
    expectWarning("Public_Pre.png is damaged");
    DownloadedResources::use();
    EXPECT_FALSE(isFromDownload("Image/Public/Public_Pre.plist"));
    EXPECT_FALSE(isFromDownload("Image/Public/Public_Pre.png"));
}

// An update may replace any of them.
TEST_F(DamageTest, NoFileOfThePackCountsAsDamaged) {
    // One check serves for all the files, of whatever kind. A sound file that it refused could
    // never be replaced by an update.
    DamageCheck isSound;
    for (const auto& file : std::filesystem::recursive_directory_iterator(kResourceFolder)) {
        if (file.is_regular_file()) EXPECT_TRUE(isSound(file.path())) << file.path();
    }
}

TEST_F(DamageTest, WhatThePackLacksIsLeftToItsReader) {
    // Not valid JSON, but there is no copy in the pack to fall back on, so the download stays in
    // use and no warning is expected.
    writeFile(folder() + kDownloads + "new.json", "?");
    DownloadedResources::use();
    EXPECT_TRUE(isFromDownload("new.json"));
}

}  // namespace
