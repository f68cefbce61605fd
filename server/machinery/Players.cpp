/*
 * Keeps the players of all accounts in memory and in one JSON file, inside a folder that a file
 * lock reserves for one process. A server first takes the lock, then loads, and from then on
 * writes whenever the text differs from what it last wrote. `isLoaded_` guards that path: it is
 * set by a successful load alone, and without it save() does nothing, so an unreadable file is
 * never overwritten. Faults travel as sentences, which end up in `failure_`.
 */
#include "server/machinery/Players.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <thread>

#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "server/machinery/Json.h"
#include "server/machinery/Limits.h"
#include "server/machinery/SaveVersions.h"

using namespace engine;

namespace server {

constexpr char kFile[] = "players.json";

static std::string cannot(const char* verb, const std::string& path, const std::error_code& error) {
    return std::string("Cannot ") + verb + ' ' + path + " (" + error.message() + ").";
}

// Reads errno, so it has to come before any other call that could change it.
static std::error_code lastError() { return {errno, std::generic_category()}; }

// The lock comes first, since a running server may be in the midst of writing the files that are
// cleared and read here. Without it nothing is loaded, and the save below does nothing.
Players::Players() : folder_(files().writablePath() + "practice/") {
    failure_ = lockFolder();
    if (failure_.empty()) {
        removeUnfinished(folder_ + kFile);
        failure_ = load();
    }
    save();  // a full disk shows before anybody has played
}

Players::Players(AsSaved) : folder_(files().writablePath() + "practice/") {
    failure_ = load();
    isLoaded_ = false;  // and so never saved
}

// Saves before it lets go of the lock; the other way round, the next server could read the old
// file.
Players::~Players() {
    save();
    if (lock_ != -1) close(lock_);
}

std::string Players::lockFolder() {
    std::error_code error;
    std::filesystem::create_directories(folder_, error);
    if (error) return cannot("write to", folder_, error);
    const std::string path = folder_ + "lock";
    lock_ = open(path.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    if (lock_ == -1) return cannot("write to", folder_, lastError());

    const auto patience = std::chrono::steady_clock::now() + kFolderPatience;
    // A server that is just ending holds the lock until its last save is done, so a taken lock is
    // tried again for a while. Other errors won't pass by waiting.
    while (flock(lock_, LOCK_EX | LOCK_NB) != 0) {
        if (errno != EWOULDBLOCK) return cannot("lock", path, lastError());
        if (std::chrono::steady_clock::now() > patience)
            return "Another practice server (process " + files().read(path) + ") has the players of " + folder_ + '.';
        std::this_thread::sleep_for(kStepPause);
    }
    // Written only once the lock is held, as until then the file names the holder. Without the
    // cut, 678 written over 12345 would read as 67845.
    const std::string self = std::to_string(getpid());
    if (ftruncate(lock_, 0) != 0 || write(lock_, self.data(), self.size()) < 0)
        return cannot("write to", folder_, lastError());
    return {};
}

// A file that doesn't exist yet counts as loaded, with nobody in it; any other reason why it can't
// be opened is a fault.
std::string Players::load() {
    const std::string file = folder_ + kFile;
    if (access(file.c_str(), R_OK) == 0) {
        rapidjson::Document save;
        std::string fault = readJson(files().read(file), save);
        if (!modernise(save))
            return file + " is from a newer version of the game. Update this one, or name another folder with --data.";
        if (fault.empty()) fault = JsonReader::read(save, *this);
        if (!fault.empty()) return file + ", " + fault;
    } else if (const std::error_code error = lastError(); error != std::errc::no_such_file_or_directory) {
        return cannot("read", file, error);
    }
    isLoaded_ = true;
    return {};
}

void Players::save() {
    if (!isLoaded_) return;
    const std::string text = JsonWriter::write(*this);
    // Unchanged text isn't written again. After a failure `saved_` keeps its old value, so the
    // next call tries once more.
    const std::error_code error = text == saved_ ? std::error_code() : tryToWriteFile(folder_ + kFile, text, 0600);
    failure_ = error ? cannot("save the players in", folder_ + kFile, error) : "";
    if (!error) saved_ = text;
}

bool Players::hasCommander(const std::string& account) const {
    const auto found = all_.find(account);
    return found != all_.end() && !found->second.guid.empty();
}

// The pointers lead into `all_`, whose entries don't move when others are added.
std::vector<Player*> Players::commanders() {
    std::vector<Player*> found;
    for (auto& [account, player] : all_) {
        if (!player.guid.empty()) found.push_back(&player);
    }
    return found;
}

Player* Players::byGuid(const std::string& guid) {
    for (Player* const player : commanders()) {
        if (player->guid == guid) return player;
    }
    return nullptr;
}

bool Players::isNameTaken(const std::string& name) const {
    return std::any_of(all_.begin(), all_.end(), [&](const auto& entry) { return entry.second.name == name; });
}

}  // namespace server
