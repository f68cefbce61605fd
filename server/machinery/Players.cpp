#include "server/machinery/Players.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "server/machinery/Json.h"
#include "server/machinery/Limits.h"

using namespace engine;

namespace server {

constexpr char kFile[] = "players.json";

Players::Players() : folder_(files().writablePath() + "practice/") {
    if (lockFolder() && !load()) close(std::exchange(lock_, -1));
}

Players::~Players() {
    save();
    if (isOpen()) close(lock_);
}

bool Players::lockFolder() {
    std::error_code ignored;  // the lock's own failure says as much
    std::filesystem::create_directories(folder_, ignored);
    const int file = open((folder_ + "lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    const auto patience = std::chrono::steady_clock::now() + kFolderPatience;
    while (file != -1 && flock(file, LOCK_EX | LOCK_NB) != 0) {
        if (std::chrono::steady_clock::now() > patience) {
            close(file);
            return false;
        }
        std::this_thread::sleep_for(kStepPause);
    }
    lock_ = file;
    return isOpen();
}

// False when a file that can't be read is in the way.
bool Players::load() {
    const std::string file = folder_ + kFile;
    if (!std::filesystem::exists(file) || JsonReader::read(files().read(file), *this)) return true;
    all_.clear();
    const std::string aside = folder_ + "damaged-" + std::to_string(wallClock().seconds()) + ".json";
    std::error_code error;
    std::filesystem::rename(file, aside, error);
    logWarning("%s can't be read; it is now %s", file.c_str(), error ? "in the way" : aside.c_str());
    return !error;
}

void Players::save() {
    if (!isOpen()) return;
    const std::string text = JsonWriter::write(*this);
    if (text != saved_ && writeFile(folder_ + kFile, text, 0600)) saved_ = text;
}

bool Players::isNameTaken(const std::string& name) const {
    return std::any_of(all_.begin(), all_.end(), [&](const auto& entry) { return entry.second.name == name; });
}

}  // namespace server
