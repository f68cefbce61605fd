#pragma once
#include <map>
#include <string>

#include "desktop/Surface.h"
#include "engine/app/Platform.h"

// A desktop that answers like a phone. Each answer can be set: by a flag where there is one, else in the environment
// ("update-server" is KOV_UPDATE_SERVER), else it has a sensible default.
class DesktopPlatform : public engine::Platform {
public:
    DesktopPlatform(Surface& surface, std::map<std::string, std::string> settings)
        : surface_(surface), settings_(std::move(settings)) {}

    void setTitle(const std::string& title) override { surface_.setTitle(title); }
    void showKeyboard(bool shown) override;

    int networkType() override;
    std::string macAddress() override { return answer("mac", "02:00:00:00:00:01"); }
    std::string deviceModel() override { return answer("model", "Desktop"); }
    std::string systemVersion() override;
    std::string packageName() override { return answer("package", "com.brenx.kov"); }
    std::string versionName() override { return answer("version", "1.0.0"); }
    std::string pasteboardText() override;
    int64_t freeSpace(const std::string& folder) override;
    void giveBackMemory() override;

    std::string setting(const std::string& name) override;

private:
    std::string answer(const char* name, const std::string& fallback);

    Surface& surface_;
    std::map<std::string, std::string> settings_;
};
