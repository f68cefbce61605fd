#pragma once
#include <map>
#include <string>
#include <vector>

#include "server/Player.h"
#include "server/machinery/SaveVersions.h"

namespace server {

// Everybody who plays here, by account, kept in one file of the game's writable folder. A file that can't be read is
// left as it is. Only one server at a time has the folder.
class Players {
public:
    Players();
    struct AsSaved {};
    explicit Players(AsSaved);  // only to be looked at, also while a server has the folder
    ~Players();
    Players(const Players&) = delete;
    Players& operator=(const Players&) = delete;

    // A sentence on why the players couldn't be read, or the last save has failed; empty while all is well.
    const std::string& failure() const { return failure_; }

    Player& ofAccount(const std::string& account) { return all_[account]; }  // stays in its place
    bool hasCommander(const std::string& account) const;
    // An account that has a commander, or was registered.
    bool isKnown(const std::string& account) const { return all_.count(account) > 0; }
    bool isNameTaken(const std::string& name) const;
    std::string newGuid() { return std::to_string(++lastGuid_); }

    std::vector<Player*> commanders();        // of the accounts that have one
    Player* byGuid(const std::string& guid);  // null when no account has it

    void save();

    World world;
    std::map<int, Player> made;  // the computer's commanders that have been asked for, by number; never saved
    std::map<int, std::vector<int>> madeTotals;  // of all of them, by fight list, once one was asked for; nor these

private:
    template <class Fields>
    friend void fields(Fields& f, Players& p) {
        int version = kSaveVersion;  // an older save has been converted before it is read
        f("version", version, {1, kSaveVersion});
        f("lastGuid", p.lastGuid_);
        f("players", p.all_);
        f("world", p.world);
    }

    std::string lockFolder();
    std::string load();

    const std::string folder_;
    int lock_ = -1;
    bool isLoaded_ = false;
    std::string failure_;
    int64_t lastGuid_ = 1000;
    std::map<std::string, Player> all_;
    std::string saved_;  // what the file holds
};

}  // namespace server
