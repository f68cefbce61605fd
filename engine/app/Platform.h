#pragma once
#include <cstdint>
#include <string>

namespace engine {

// What only the application layer knows or can do. Each answer has a default for layers that lack it.
// Main thread only.
class Platform {
public:
    virtual ~Platform() = default;

    virtual void setTitle(const std::string&) {}
    virtual void showKeyboard(bool) {}
    virtual void setIMEKeyboardNumber() {}  // digits only, where a device has such a keyboard

    virtual int networkType() { return 0; }  // 1 is Wi-Fi
    virtual std::string macAddress() { return {}; }
    virtual std::string deviceModel() { return {}; }
    virtual std::string systemVersion() { return {}; }
    virtual std::string packageName() { return {}; }
    virtual std::string versionName() { return {}; }
    virtual std::string pasteboardText() { return {}; }
    virtual int64_t freeSpace(const std::string& /*folder*/) { return -1; }
    virtual std::string sharedFolder() { return {}; }  // that other programs can read, where the writable one isn't
    virtual bool installPackage(const std::string& /*path*/) { return false; }
    virtual void giveBackMemory() {}  // that the game has freed; takes too long for a frame in which something moves

    // Settings given at start, such as "server"; empty when not given.
    virtual std::string setting(const std::string& /*name*/) { return {}; }
};

// Never null: a layer that set none has all the defaults.
Platform& platform();
void setPlatform(Platform* platform);

}  // namespace engine
