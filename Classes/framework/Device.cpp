/*
 * Answers questions about the device by passing them on to the engine's platform layer, and adds a
 * few helpers for text and files. Nothing is kept here between calls.
 */
#include "Classes/framework/Device.h"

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
// Free bytes where the game writes its files, not on the device as a whole.
int64_t GetWritePathCanUseSize() { return platform().freeSpace(files().writablePath()); }
bool RunSetupApp(const std::string& path) { return platform().installPackage(path); }

// The coloured pictographs, which the game's font cannot show. Stars and hearts in one colour are ordinary characters:
// players like them in their names.
bool CheckStringContainEmoji(const std::string& text) {
    // U+FE0F asks for the coloured form of the character before it. So a plain U+2764 heart
    // passes, while the same heart followed by U+FE0F is found.
    constexpr char32_t kFirst = 0x1F000, kLast = 0x1FAFF, kColouredFromHere = 0xFE0F;
    for (size_t at = 0; at < text.size();) {
        // Moves `at` on by a whole character, which is why the loop has no step of its own.
        const char32_t character = nextCharacter(text, at);
        if ((character >= kFirst && character <= kLast) || character == kColouredFromHere) return true;
    }
    return false;
}

void RemoveDoumentsRes() {
    const std::string folder = files().writablePath() + "DV_Trqm/Resources";
    std::error_code error;
    // Given an error code, it reports failure there instead of throwing. A folder that doesn't
    // exist is no error.
    std::filesystem::remove_all(folder, error);
    if (error) logError("cannot remove %s: %s", folder.c_str(), error.message().c_str());
    // Done after a failure too, since some of the files may be gone by then.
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
