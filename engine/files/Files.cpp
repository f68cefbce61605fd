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
    return path.empty() ? path : (std::filesystem::absolute(path) / "").lexically_normal().string();
}

std::string Files::fullPath(const std::string& name) const {
    if (name.empty()) return {};
    std::lock_guard<std::mutex> lock(mutex_);
    if (const auto known = found_.find(name); known != found_.end()) return known->second;

    // Caches further up go by the full path, so one file must have only one, with or without "./" and "//" in its name.
    const std::string plain = std::filesystem::path(name).lexically_normal().string();
    if (plain.front() == '/') return isFile(plain) ? plain : std::string();
    for (const std::string& folder : searchPaths_) {
        std::string path = folder + plain;
        if (isFile(path)) return found_[name] = std::move(path);
    }
    return {};  // not remembered: the game may write that file any time
}

std::string Files::read(const std::string& name) const {
    std::ifstream file(fullPath(name), std::ios::binary | std::ios::ate);
    if (!file) return {};
    std::string content(static_cast<size_t>(file.tellg()), '\0');
    file.seekg(0);
    file.read(content.data(), static_cast<std::streamsize>(content.size()));
    content.resize(static_cast<size_t>(file.gcount()));
    return content;
}

void Files::setSearchPaths(std::vector<std::string> folders) {
    std::lock_guard<std::mutex> lock(mutex_);
    searchPaths_ = std::move(folders);
    for (std::string& folder : searchPaths_) folder = asFolder(folder);
    found_.clear();
}

void Files::addSearchPath(const std::string& folder, bool first) {
    std::lock_guard<std::mutex> lock(mutex_);
    searchPaths_.insert(first ? searchPaths_.begin() : searchPaths_.end(), asFolder(folder));
    found_.clear();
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

static bool writeAll(int file, const std::string& content) {
    for (size_t done = 0; done < content.size();) {
        const ssize_t written = ::write(file, content.data() + done, content.size() - done);
        if (written > 0) {
            done += static_cast<size_t>(written);
        } else if (errno != EINTR) {
            return false;
        }
    }
    return fsync(file) == 0;
}

std::error_code tryToWriteFile(const std::string& path, const std::string& content, unsigned mode) {
    std::error_code ignored;  // the file's own error says it better
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);

    std::string temporary = path + ".XXXXXX";
    const int file = mkstemp(temporary.data());
    bool done = file >= 0 && fchmod(file, mode) == 0 && writeAll(file, content);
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

bool writeFile(const std::string& path, const std::string& content, unsigned mode) {
    const std::error_code error = tryToWriteFile(path, content, mode);
    if (error) logError("cannot write %s: %s", path.c_str(), error.message().c_str());
    return !error;
}

}  // namespace engine
