// What the device answers, and the small facts that screens keep on it.
#include "Classes/framework/device/Device.h"

#include <filesystem>

#include "Classes/framework/data/KovLocalCache.h"
#include "engine/app/Platform.h"
#include "engine/files/Files.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

// Compares the answers of the device functions and of the local cache with fixed values, some of
// them by way of files in the test's folder. The fixture adds nothing of its own.
class DeviceTest : public EngineTest {};

TEST_F(DeviceTest, AnswersHaveDefaults) {
    // Overrides nothing, so the defaults answer. It lives on the stack and has to be unset before
    // the test returns.
    Platform silent;
    setPlatform(&silent);
    EXPECT_EQ(GetNetwrokType(), 0);
    EXPECT_EQ(GetDeviceSystemVersion(), "ANDROID_");
    EXPECT_EQ(GetWritePathCanUseSize(), -1);
    setPlatform(nullptr);
}

TEST_F(DeviceTest, TellsPictographsFromLetters) {
    // U+20000 is a Chinese character that takes four bytes in UTF-8, just as the emoji U+1F600
    // does, and the star U+2605 is a symbol from the same block as U+26A1. So neither length nor
    // block can decide.
    for (const char* plain : {"", "Ann 7", "\u6c34\u2605", "\U00020000"})
        EXPECT_FALSE(CheckStringContainEmoji(plain)) << plain;
    for (const char* coloured : {"a\U0001F600", "\u2764\uFE0F", "\u26A1"})
        EXPECT_TRUE(CheckStringContainEmoji(coloured)) << coloured;
}

TEST_F(DeviceTest, MeasuresTexts) {
    const float one = Device::GetFontsRealWidth("\u6c34", "ZhunYuan", 22);
    EXPECT_GT(one, 10);
    EXPECT_NEAR(Device::GetFontsRealWidth("\u6c34\u6c34", "ZhunYuan", 22), 2 * one, 1.5f);
    EXPECT_EQ(Device::GetFontsRealWidth("", "ZhunYuan", 22), 0);
}

TEST_F(DeviceTest, RemovesOnlyDownloadedResources) {
    ASSERT_TRUE(writeFile(folder() + "DV_Trqm/Resources/Image/a.png", "a"));
    ASSERT_TRUE(writeFile(folder() + "DV_Trqm/kept.txt", "b"));
    RemoveDoumentsRes();
    EXPECT_FALSE(std::filesystem::exists(folder() + "DV_Trqm/Resources"));
    EXPECT_TRUE(std::filesystem::exists(folder() + "DV_Trqm/kept.txt"));
}

TEST_F(DeviceTest, SmallFactsKeepTheirOrder) {
    const std::string file = "facts.json";
    EXPECT_EQ(KovLocalCache::readValue(file, "a"), std::nullopt);
    EXPECT_FALSE(KovLocalCache::readBoolValue(file, "a"));
    // Reading a value that isn't there must not create the file.
    EXPECT_FALSE(files().exists(folder() + file));
    KovLocalCache::writeBoolValue(file, "a", true);
    KovLocalCache::writeIntValue(file, "b", -3);
    KovLocalCache::writeStringValue(file, "c", "\"\u6c34\"");
    // Writing a name again changes its value in place: a stays before b and c. Values are stored
    // as strings, a bool as "0" or "1".
    KovLocalCache::writeBoolValue(file, "a", false);
    EXPECT_EQ(files().read(folder() + file), "{\"a\":\"0\",\"b\":\"-3\",\"c\":\"\\\"\u6c34\\\"\"}");
    EXPECT_FALSE(KovLocalCache::readBoolValue(file, "a"));
    EXPECT_EQ(KovLocalCache::readIntValue(file, "b"), -3);
    EXPECT_EQ(KovLocalCache::readStringValue(file, "c"), "\"\u6c34\"");
    // Valid JSON, but no object that could take a name, so the next write starts a new one.
    ASSERT_TRUE(writeFile(folder() + file, "[1]"));
    KovLocalCache::writeBoolValue(file, "d", true);
    EXPECT_EQ(files().read(folder() + file), "{\"d\":\"1\"}");
}

}  // namespace
