/*
 * Brings an update into use by way of three neighbouring folders. prepare() gives each file its
 * place in gathering() and clears out what doesn't belong there; replace() renames that folder to
 * whole() in one step, and takeIntoUse() then moves its files one by one to inUse(). If the game
 * ends in the middle of that, whole() still holds the remainder, and use() finishes the work at
 * the next start.
 */
#include "Classes/login/DownloadedResources.h"

#include <cstdio>
#include <filesystem>
#include <set>

#include "Classes/framework/Device.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

using engine::files;
namespace fs = std::filesystem;

static fs::path folder(const char* name) { return files().writablePath() + "DV_Trqm/" + name; }
static fs::path inUse() { return folder("Resources"); }
static fs::path gathering() { return folder("Update"); }
static fs::path whole() { return folder("Whole"); }  // an update that must come into use, whatever happens

static std::vector<fs::path> filesBelow(const fs::path& top) {
    std::vector<fs::path> found;
    std::error_code error;
    // With an error code a missing folder gives an empty list instead of an exception. The paths
    // are collected first, so callers can move or delete the files without disturbing the walk.
    for (fs::recursive_directory_iterator at(top, error), end; at != end; at.increment(error)) {
        if (!at->is_directory(error)) found.push_back(at->path());
    }
    return found;
}

static bool takeIntoUse() {
    for (const fs::path& file : filesBelow(whole())) {
        // The path below the folder is kept: Whole/a/b.png becomes Resources/a/b.png.
        const fs::path target = inUse() / file.lexically_relative(whole());
        std::error_code error;
        fs::create_directories(target.parent_path(), error);
        if (!error) fs::rename(file, target, error);
        if (!error) continue;
        engine::logError("cannot replace %s: %s", target.c_str(), error.message().c_str());
        // The files not yet moved stay in whole(), where the next use() tries them again.
        return false;
    }
    std::error_code ignored;  // empty folders do no harm
    fs::remove_all(whole(), ignored);
    return true;
}

void DownloadedResources::use() {
    takeIntoUse();  // what the game's end has cut off
    files().addSearchPath(inUse(), true);
}

// Servers begin a name with "/", which stands for the folder. Empty for one that would lead out of it.
static fs::path nameWithin(const std::string& localUrl) {
    // "/Image/a.png" becomes "Image/a.png", which can be appended to a folder; an absolute path
    // would replace it. "Image/" has no file name and comes out empty.
    const fs::path name = fs::path(localUrl).relative_path();
    for (const fs::path& part : name) {
        if (part == ".." || part == ".") return {};
    }
    return name.has_filename() ? name : fs::path();
}

bool DownloadedResources::prepare(std::vector<SResourceItem2>& update, bool isClean) {
    std::set<fs::path> expected;
    for (SResourceItem2& file : update) {
        const fs::path name = nameWithin(file.localUrl);
        if (name.empty()) {
            engine::logWarning("an update must not write to \"%s\"", file.localUrl.c_str());
            return false;
        }
        file.path = gathering() / name;
        // A clean update keeps nothing of inUse(), so it is pointed to no file there.
        if (!isClean) file.present = inUse() / name;
        expected.insert(file.path);
    }
    for (const fs::path& file : filesBelow(gathering())) {
        // replace() renames the folder as a whole, so a leftover of an earlier update would come
        // into use along with the new files.
        if (!expected.count(file)) std::remove(file.c_str());
    }
    return true;
}

double DownloadedResources::spaceForUpdate() {
    auto space = static_cast<double>(GetWritePathCanUseSize());
    for (const fs::path& file : filesBelow(gathering())) {
        std::error_code error;
        const auto size = fs::file_size(file, error);
        // What has been gathered already takes room that the update needs anyway: 300 bytes free
        // and 200 gathered count as 500.
        if (!error) space += static_cast<double>(size);
    }
    return space;
}

bool DownloadedResources::replace(bool isClean) {
    std::error_code error;
    if (isClean) {
        RemoveDoumentsRes();
        // Files left from an older update would otherwise stand in the way of the rename below, or
        // come into use themselves.
        fs::remove_all(whole(), error);
    }
    if (fs::exists(gathering(), error)) fs::rename(gathering(), whole(), error);  // from here on there is no way back
    const bool done = !error && takeIntoUse();
    // After a failure, too, since some files may have moved by then.
    files().purgeLookups();
    return done;
}
