/*
 * Answers the engine's questions about the device from settings first and from the system or a
 * fixed default second. The path is answer(), then setting(), which looks into the given map
 * before the environment; keyboard and clipboard go through SDL by way of Events.
 */
#include "desktop/DesktopPlatform.h"

#include <malloc.h>
#include <sys/statvfs.h>
#include <sys/utsname.h>

#include <cctype>
#include <cstdlib>

#include "desktop/Events.h"

void DesktopPlatform::showKeyboard(bool shown) { showTextInput(shown); }

// Text that is no number counts as 0.
int DesktopPlatform::networkType() { return std::atoi(answer("network", "1").c_str()); }

std::string DesktopPlatform::systemVersion() {
    utsname system{};
    return answer("system", uname(&system) == 0 ? system.release : "");
}

std::string DesktopPlatform::pasteboardText() { return answer("pasteboard", clipboardText()); }

int64_t DesktopPlatform::freeSpace(const std::string& folder) {
    struct statvfs disk {};
    if (statvfs(folder.c_str(), &disk) != 0) return -1;
    // Blocks open to ordinary users, times their size; widened first, so that the product is
    // reckoned in 64 bits.
    return static_cast<int64_t>(disk.f_bavail) * static_cast<int64_t>(disk.f_frsize);
}

void DesktopPlatform::giveBackMemory() { malloc_trim(0); }

std::string DesktopPlatform::setting(const std::string& name) {
    if (const auto given = settings_.find(name); given != settings_.end()) return given->second;
    std::string variable = "KOV_";
    for (const char c : name)
        variable += c == '-' ? '_' : static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
    const char* value = std::getenv(variable.c_str());
    return value ? value : "";
}

// A setting that is empty counts as not set.
std::string DesktopPlatform::answer(const char* name, const std::string& fallback) {
    const std::string set = setting(name);
    return set.empty() ? fallback : set;
}
