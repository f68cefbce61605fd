#include "Classes/framework/device/Device.h"

#include <algorithm>
#include <filesystem>

#include "engine/app/Platform.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"
#include "engine/files/Files.h"
#include "engine/text/Label.h"
#include "engine/text/Utf8.h"

using namespace engine;

int GetNetwrokType() { return platform().networkType(); }
std::string GetDeviceMacAddress() { return platform().macAddress(); }
std::string GetDeviceModel() { return platform().deviceModel(); }
std::string GetDeviceSystemVersion() { return "ANDROID_" + platform().systemVersion(); }
std::string GetAppID() { return platform().packageName(); }
std::string GetAppVersionName() { return platform().versionName(); }
std::string GetPasteboardText() { return platform().pasteboardText(); }
int64_t GetWritePathCanUseSize() { return platform().freeSpace(files().writablePath()); }
bool RunSetupApp(const std::string& path) { return platform().installPackage(path); }

// The coloured pictographs, which the game's font cannot show. Stars and hearts in one colour are ordinary characters:
// players like them in their names.
static bool isEmoji(char32_t character) {
    constexpr std::pair<char32_t, char32_t> kRanges[] = {
        {0x231A, 0x231B}, {0x23E9, 0x23F3},   {0x25FD, 0x25FE}, {0x2614, 0x2615}, {0x2648, 0x2653}, {0x267F, 0x267F},
        {0x2693, 0x2693}, {0x26A1, 0x26A1},   {0x26AA, 0x26AB}, {0x26BD, 0x26FD}, {0x2705, 0x2705}, {0x270A, 0x270B},
        {0x2728, 0x2728}, {0x274C, 0x2757},   {0x2795, 0x2797}, {0x27B0, 0x27B0}, {0x27BF, 0x27BF}, {0x2B1B, 0x2B1C},
        {0x2B50, 0x2B55}, {0x1F000, 0x1FAFF}, {0xFE0F, 0xFE0F},  // colours the character before it
    };
    return std::any_of(std::begin(kRanges), std::end(kRanges), [character](const auto& range) {
        return character >= range.first && character <= range.second;
    });
}

bool CheckStringContainEmoji(const std::string& text) {
    for (size_t at = 0; at < text.size();) {
        if (isEmoji(nextCharacter(text, at))) return true;
    }
    return false;
}

void RemoveDoumentsRes() {
    const std::string folder = files().writablePath() + "DV_Trqm/Resources";
    std::error_code error;
    std::filesystem::remove_all(folder, error);
    if (error) logError("cannot remove %s: %s", folder.c_str(), error.message().c_str());
    files().purgeLookups();
}

void getPasteTextBack(const std::string& text) { notifications().post("PASTEMESSAGE_PUSH", Value::create(text)); }

float Device::GetFontsRealWidth(const std::string& text, const std::string& fontName, int fontSize, float width,
                                float height) {
    TextStyle style;
    style.font = fontName;
    style.size = static_cast<float>(fontSize);
    style.box = {width, height};
    return measureText(text, style).width;
}
