#include "Classes/login/update/DownloadedResources.h"

#include <sys/stat.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <set>

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/Device.h"
#include "Classes/login/update/DamageCheck.h"
#include "Classes/login/update/ResourceChange.h"
#include "engine/app/Platform.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/UserDefaults.h"

using namespace engine;
namespace fs = std::filesystem;

constexpr const char* kHome = "DV_Trqm";

static fs::path folder(const char* name) { return fs::path(files().writablePath()) / kHome / name; }
static fs::path inUse() { return folder("Resources"); }
static fs::path gathering() { return folder("Update"); }
static fs::path whole() { return folder("Whole"); }  // an update that must come into use, whatever happens

static std::vector<fs::path> filesBelow(const fs::path& top) {
    std::vector<fs::path> found;
    std::error_code error;
    for (fs::recursive_directory_iterator at(top, error), end; at != end; at.increment(error)) {
        if (!at->is_directory(error)) found.push_back(at->path());
    }
    return found;
}

static void removeFolder(const fs::path& top) {
    std::error_code ignored;  // whoever needs the place will fail, and say so
    fs::remove_all(top, ignored);
}

void DownloadedResources::makeDirOrFile(const std::string& path) {
    fs::path made;
    for (const fs::path& part : fs::path(path).parent_path()) {
        made /= part;
        if (mkdir(made.c_str(), S_IRWXU) == 0) logInfo("new folder %s", made.c_str());
    }
}

// --- names from the server ---

// Empty for a name that would lead out of the folder. One "/" in front stands for the folder itself: the servers write
// what follows its path.
static fs::path nameWithin(const std::string& given) {
    const fs::path name = given.substr(given.rfind('/', 0) == 0 ? 1 : 0);
    const auto strays = [](const fs::path& part) { return part == ".." || part == "."; };
    if (name.is_absolute() || !name.has_filename() || std::any_of(name.begin(), name.end(), strays)) return {};
    return name.lexically_normal();
}

static bool canBeFile(const fs::path& path) {
    std::error_code error;
    return !fs::is_directory(path, error) && error != std::errc::not_a_directory;
}

// A file in place of one of the pack's folders would keep out all that belongs there, from then on.
static bool fitsPack(const fs::path& name) {
    const std::vector<std::string> folders = files().searchPaths();
    return std::all_of(folders.begin(), folders.end(),
                       [&](const fs::path& folder) { return folder == inUse() / "" || canBeFile(folder / name); });
}

static void refuse(const std::string& name) { logWarning("an update must not write to \"%s\"", name.c_str()); }

bool DownloadedResources::prepare(std::vector<SResourceItem2>& update, bool isClean) {
    std::set<fs::path> expected;
    for (SResourceItem2& file : update) {
        const fs::path name = nameWithin(file.localUrl);
        if (name.empty() || !fitsPack(name) || (!isClean && !canBeFile(inUse() / name)))
            return refuse(file.localUrl), false;
        file.path = gathering() / name;
        if (!isClean) file.present = inUse() / name;
        expected.insert(file.path);
    }
    for (const fs::path& file : filesBelow(gathering())) {
        if (!expected.count(file)) std::remove(file.c_str());
    }
    return true;
}

std::string DownloadedResources::packagePath(const std::string& name) {
    const std::string shared = platform().sharedFolder();
    const fs::path path = fs::path(shared.empty() ? files().writablePath() : shared) / kHome / name;
    const bool isOurs = path == inUse() || path == gathering() || path == whole();
    if (nameWithin(name).empty() || isOurs) return refuse(name), "";
    return path;
}

// --- the update ---

double DownloadedResources::gatheredBytes() {
    double bytes = 0;
    for (const fs::path& file : filesBelow(gathering())) {
        std::error_code error;
        const auto size = fs::file_size(file, error);
        if (!error) bytes += static_cast<double>(size);
    }
    return bytes;
}

void DownloadedResources::forgetUpdate() { removeFolder(gathering()); }

// A file that can't be moved is dropped: the version isn't stored then, so the next check brings it again.
static bool takeIntoUse() {
    bool isComplete = true;
    for (const fs::path& file : filesBelow(whole())) {
        const fs::path target = inUse() / file.lexically_relative(whole());
        DownloadedResources::makeDirOrFile(target);
        std::error_code error;
        fs::rename(file, target, error);
        if (!error) continue;
        logError("cannot replace %s: %s", target.c_str(), error.message().c_str());
        isComplete = false;
    }
    removeFolder(whole());
    return isComplete;
}

static bool isPackNewer() { return KovJsonManager().getsResVersion() != userDefaults().getString("TRQM_RV", "0"); }

void DownloadedResources::use() {
    takeIntoUse();  // what the game's end has cut off
    if (isPackNewer()) RemoveDoumentsRes();
    for (const fs::path& file : filesBelow(inUse())) {
        if (!fitsPack(file.lexically_relative(inUse()))) std::remove(file.c_str());  // an older game let it in
    }
    files().addSearchPath(inUse(), DamageCheck());
}

bool DownloadedResources::replace(bool isClean) {
    const ResourceChange change;
    if (isClean) RemoveDoumentsRes();
    std::error_code error;
    if (fs::exists(gathering(), error)) fs::rename(gathering(), whole(), error);  // from here on there is no way back
    if (error) logError("cannot take up %s: %s", gathering().c_str(), error.message().c_str());
    const bool isDone = !error && takeIntoUse();
    files().addSearchPath(inUse(), DamageCheck());
    return isDone;
}
