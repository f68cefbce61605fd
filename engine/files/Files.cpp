/*
 * Turns names into full paths through an ordered list of folders, and reads and writes whole
 * files. One lock guards the folders and the remembered look-ups, and each change to the folders
 * forgets what was found, since another folder may now win. Reading by name first finds the path
 * and then reads without the lock. Writing goes through a temporary file beside the target that is
 * renamed at the end, so a reader meets the old content or the new.
 */
#include "engine/files/Files.h"

#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"

namespace engine {

static bool isFile(const std::string& path) {
    struct stat about {};
    return stat(path.c_str(), &about) == 0 && S_ISREG(about.st_mode);
}

// From the root, or the full path of a file in it would be taken for a short name.
static std::string asFolder(const std::string& path) {
    // The empty last part gives the closing slash: with "/game" as the working folder, "data"
    // becomes "/game/data/". An empty path stays empty.
    return path.empty() ? path : (std::filesystem::absolute(path) / "").lexically_normal().string();
}

std::string Files::fullPath(const std::string& name) const {
    if (name.empty()) return {};
    std::lock_guard<std::mutex> lock(mutex_);
    if (const auto known = found_.find(name); known != found_.end()) return known->second;

    // Caches further up go by the full path, so one file must have only one, with or without "./" and "//" in its name.
    const std::string plain = std::filesystem::path(name).lexically_normal().string();
    // A path from the root passes by the search folders and isn't remembered, so its file is
    // checked on each call.
    if (plain.front() == '/') return isFile(plain) ? plain : std::string();
    std::string found;
    // Goes from the last folder to the first, so an earlier folder replaces what a later one gave.
    // Say A with a check stands before B and both have the file: B's is found first, and A's takes
    // over only if it is sound. If only A has it, it is taken unchecked.
    for (auto place = places_.rbegin(); place != places_.rend(); ++place) {
        std::string path = place->folder + plain;
        if (isFile(path) && (found.empty() || !place->isSound || place->isSound(path))) found = std::move(path);
    }
    if (!found.empty()) found_[name] = found;  // but the game may write a file that is missing any time
    return found;
}

std::string Files::read(const std::string& name) const { return readFile(fullPath(name)); }

void Files::setSearchPaths(const std::vector<std::string>& folders) {
    std::lock_guard<std::mutex> lock(mutex_);
    places_.clear();
    for (const std::string& folder : folders) places_.push_back({asFolder(folder), {}});
    found_.clear();
}

void Files::addSearchPath(const std::string& folder, Check isSound) {
    std::lock_guard<std::mutex> lock(mutex_);
    // A folder that is added again moves to the front with its new check, instead of standing in
    // the list twice.
    const auto isKnown = [path = asFolder(folder)](const Place& place) { return place.folder == path; };
    places_.erase(std::remove_if(places_.begin(), places_.end(), isKnown), places_.end());
    places_.insert(places_.begin(), {asFolder(folder), std::move(isSound)});
    found_.clear();
}

std::vector<std::string> Files::searchPaths() const {
    std::lock_guard<std::mutex> lock(mutex_);
    std::vector<std::string> folders;
    for (const Place& place : places_) folders.push_back(place.folder);
    return folders;
}

void Files::purgeLookups() {
    std::lock_guard<std::mutex> lock(mutex_);
    found_.clear();
}

void Files::setWritablePath(const std::string& folder) { writablePath_ = asFolder(folder); }

Files& files() {
    static Files files;
    return files;
}

std::string readFile(const std::string& path) {
    if (!isFile(path)) return {};  // a folder would open, too
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return {};
    // Opening at the end makes the position the size. Should fewer bytes arrive, the resize below
    // cuts off the zeros that were never filled.
    std::string content(static_cast<size_t>(file.tellg()), '\0');
    file.seekg(0);
    file.read(content.data(), static_cast<std::streamsize>(content.size()));
    content.resize(static_cast<size_t>(file.gcount()));
    return content;
}

static bool writeAll(int file, const std::string& content) {
    for (size_t done = 0; done < content.size();) {
        // One call may take only part of the bytes, so the loop goes on from where it stopped; a
        // call that a signal broke off is tried again.
        const ssize_t written = ::write(file, content.data() + done, content.size() - done);
        if (written > 0) {
            done += static_cast<size_t>(written);
        } else if (errno != EINTR) {
            return false;
        }
    }
    // The content must reach the disk before the rename, or a crash could leave the final name
    // with missing content.
    return fsync(file) == 0;
}

constexpr char kUnfinished[] = ".being-written-";  // what nobody would call a copy that he keeps

std::error_code tryToWriteFile(const std::string& path, const std::string& content, unsigned mode) {
    std::error_code ignored;  // the file's own error says it better
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);

    // In the target's own folder, because a rename can't cross file systems. The X's are replaced
    // by mkstemp with letters that make the name unique.
    std::string temporary = path + kUnfinished + "XXXXXX";
    const int file = mkstemp(temporary.data());
    // A file from mkstemp is open to its owner only, hence the mode is set here. The first step
    // that fails skips the rest.
    bool done = file >= 0 && fchmod(file, mode) == 0 && writeAll(file, content);
    // Taken at once, for close and unlink may change errno. A failing close counts only when all
    // before it went well, so the first error is the one reported.
    int error = errno;
    if (file >= 0 && close(file) != 0 && done) {
        done = false;
        error = errno;
    }
    if (done && std::rename(temporary.c_str(), path.c_str()) != 0) {
        done = false;
        error = errno;
    }
    if (done) return {};
    if (file >= 0) unlink(temporary.c_str());
    return {error, std::generic_category()};
}

void removeUnfinished(const std::string& path) {
    namespace fs = std::filesystem;
    // For "settings.json" this is "settings.json.being-written-"; whatever follows it is the
    // random end.
    const std::string start = fs::path(path).filename().string() + kUnfinished;
    std::error_code none;
    // A folder that can't be opened gives the end iterator at once, so nothing happens and nothing
    // is thrown.
    for (fs::directory_iterator file(fs::path(path).parent_path(), none), end; file != end; file.increment(none)) {
        if (file->path().filename().string().rfind(start, 0) == 0) unlink(file->path().c_str());
    }
}

bool writeFile(const std::string& path, const std::string& content, unsigned mode) {
    const std::error_code error = tryToWriteFile(path, content, mode);
    if (error) logError("cannot write %s: %s", path.c_str(), error.message().c_str());
    return !error;
}

}  // namespace engine
