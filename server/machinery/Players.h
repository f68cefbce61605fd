#pragma once
#include <map>
#include <string>

#include "server/Player.h"

namespace server {

// Everybody who plays here, by account, kept in one file of the game's writable folder. A file that can't be read is
// put aside, never overwritten. Only one server at a time has the folder.
class Players {
public:
    Players();
    ~Players();
    Players(const Players&) = delete;
    Players& operator=(const Players&) = delete;

    bool isOpen() const { return lock_ != -1; }  // false when another server has the folder, or nobody may

    Player& ofAccount(const std::string& account) { return all_[account]; }  // stays in its place
    bool isNameTaken(const std::string& name) const;
    std::string newGuid() { return std::to_string(++lastGuid_); }

    void save();

private:
    template <class Fields>
    friend void fields(Fields& f, Players& p) {
        f("lastGuid", p.lastGuid_);
        f("players", p.all_);
    }

    bool lockFolder();
    bool load();

    const std::string folder_;
    int lock_ = -1;
    int64_t lastGuid_ = 1000;
    std::map<std::string, Player> all_;
    std::string saved_;  // what the file holds
};

}  // namespace server
