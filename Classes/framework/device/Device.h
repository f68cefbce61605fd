#pragma once
#include <cstdint>
#include <string>

// What the game asks of the device. Where the application layer has no answer there is a default. Main thread only.

int GetNetwrokType();  // 1 is Wi-Fi
std::string GetDeviceMacAddress();
std::string GetDeviceModel();
std::string GetDeviceSystemVersion();  // "ANDROID_" and the version
std::string GetAppID();
std::string GetAppVersionName();
std::string GetPasteboardText();
bool CheckStringContainEmoji(const std::string& text);

int64_t GetWritePathCanUseSize();  // free bytes, -1 when unknown
bool RunSetupApp(const std::string& path);
void RemoveDoumentsRes();  // the downloaded resources

// For application layers that bring the paste-board text later: posts "PASTEMESSAGE_PUSH" with it.
void getPasteTextBack(const std::string& text);

namespace Device {

// How wide a text is drawn, in pixels; one line unless a width wraps it.
float GetFontsRealWidth(const std::string& text, const std::string& fontName, int fontSize, float width = 0,
                        float height = 0);

}  // namespace Device
