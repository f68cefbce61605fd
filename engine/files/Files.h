#pragma once
#include <functional>
#include <mutex>
#include <string>
#include <system_error>
#include <unordered_map>
#include <vector>

namespace engine {

// The game's files by their short names, looked up in the search paths in order. Reading is fit for every thread.
class Files {
public:
    std::string fullPath(const std::string& name) const;  // empty when there is none; remembered until purged
    bool exists(const std::string& name) const { return !fullPath(name).empty(); }
    std::string read(const std::string& name) const;  // the whole file, "" when missing

    void setSearchPaths(const std::vector<std::string>& folders);  // at start, before other threads read
    using Check = std::function<bool(const std::string& path)>;  // look-ups wait for it, so it must not look up itself
    // Its files go before those of all others; one that isn't sound gives way, if another folder has it too.
    void addSearchPath(const std::string& folder, Check isSound = {});
    std::vector<std::string> searchPaths() const;  // each ends in "/"
    void purgeLookups();

    const std::string& writablePath() const { return writablePath_; }  // ends in "/"
    void setWritablePath(const std::string& folder);

private:
    struct Place {
        std::string folder;
        Check isSound;
    };

    std::vector<Place> places_;
    std::string writablePath_;
    mutable std::mutex mutex_;  // for the folders and what was found in them
    mutable std::unordered_map<std::string, std::string> found_;
};

Files& files();

std::string readFile(const std::string& path);  // the whole file at this path, "" when it can't be read

// Whole or not at all: written beside the target, then renamed over it. Makes missing folders.
bool writeFile(const std::string& path, const std::string& content, unsigned mode = 0644);  // logs a failure
std::error_code tryToWriteFile(const std::string& path, const std::string& content, unsigned mode);

// Takes away what processes that were killed while they wrote this file have left beside it; only while nobody does.
void removeUnfinished(const std::string& path);

}  // namespace engine
