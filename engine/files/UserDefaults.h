#pragma once
#include <map>
#include <string>

namespace engine {

// The player's few switches, kept in one small file of the writable folder. A bad value costs only itself; a file
// that can't be read at all is kept aside, and the defaults hold.
class UserDefaults {
public:
    bool getBool(const std::string& key, bool fallback);
    std::string getString(const std::string& key, const std::string& fallback = {});
    void setBool(const std::string& key, bool value);
    void setString(const std::string& key, const std::string& value);
    void flush();   // also done by the director when the game goes to the background or ends
    void reload();  // forgets what was not flushed

private:
    void load();

    std::map<std::string, std::string> values_;
    bool loaded_ = false, dirty_ = false;
};

UserDefaults& userDefaults();

}  // namespace engine
