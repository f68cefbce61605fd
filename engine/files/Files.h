#pragma once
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

    void setSearchPaths(std::vector<std::string> folders);  // at start, before other threads read
    void addSearchPath(const std::string& folder, bool first);
    void purgeLookups();

    const std::string& writablePath() const { return writablePath_; }  // ends in "/"
    void setWritablePath(const std::string& folder);

private:
    std::vector<std::string> searchPaths_;  // each ends in "/"
    std::string writablePath_;
    mutable std::mutex mutex_;  // for the folders and what was found in them
    mutable std::unordered_map<std::string, std::string> found_;
};

Files& files();

// Whole or not at all: written beside the target, then renamed over it. Makes missing folders.
bool writeFile(const std::string& path, const std::string& content, unsigned mode = 0644);  // logs a failure
std::error_code tryToWriteFile(const std::string& path, const std::string& content, unsigned mode);

}  // namespace engine
