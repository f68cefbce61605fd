/*
 * Holds settings as text in a sorted map that is filled from the file at the first get or set.
 * Setters change only the map and mark it dirty; flush writes the whole map back. Switches are
 * stored as the words "true" and "false".
 */
#include "engine/files/UserDefaults.h"

#include <rapidjson/prettywriter.h>
#include <rapidjson/stringbuffer.h>

#include <cstdio>

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"

namespace engine {

static std::string defaultsFile() { return files().writablePath() + "settings.json"; }

static bool parse(const std::string& text, std::map<std::string, std::string>& values) {
    rapidjson::Document document;
    // Both checks come before the first value is stored, so a damaged file leaves the map
    // untouched.
    if (!readJson(text, document).empty() || !document.IsObject()) return false;
    for (const auto& [name, value] : document.GetObject()) {
        const std::string key(name.GetString(), name.GetStringLength());
        if (value.IsString())
            values[key] = {value.GetString(), value.GetStringLength()};
        else
            logWarning("the setting %s is no text in quotes; its default holds", key.c_str());
    }
    return true;
}

void UserDefaults::load() {
    if (loaded_) return;
    // Set before the attempt, so a missing or damaged file isn't tried again at each get.
    loaded_ = true;
    const std::string path = defaultsFile();
    // A missing file is no damage: the map just stays empty.
    if (!files().exists(path) || parse(files().read(path), values_)) return;
    const std::string aside = path + ".damaged";
    // Moved out of the way, or the next flush would write over it.
    std::rename(path.c_str(), aside.c_str());
    logWarning("damaged settings, kept as %s; the defaults hold", aside.c_str());
}

bool UserDefaults::getBool(const std::string& key, bool fallback) {
    // Only the exact word counts: a stored "1" or "True" gives false, even when the fallback is
    // true.
    return getString(key, fallback ? "true" : "false") == "true";
}

std::string UserDefaults::getString(const std::string& key, const std::string& fallback) {
    load();
    const auto found = values_.find(key);
    return found == values_.end() ? fallback : found->second;
}

void UserDefaults::setBool(const std::string& key, bool value) { setString(key, value ? "true" : "false"); }

void UserDefaults::setString(const std::string& key, const std::string& value) {
    // Loading first matters here too, for flush writes the whole map and would otherwise drop what
    // the file held.
    load();
    // For a known key emplace changes nothing and gives the old entry. The same value again leaves
    // the map as it was, and no write is needed.
    const auto [entry, added] = values_.emplace(key, value);
    if (!added && entry->second == value) return;
    entry->second = value;
    dirty_ = true;
}

void UserDefaults::flush() {
    if (!dirty_) return;
    rapidjson::StringBuffer text;
    rapidjson::PrettyWriter<rapidjson::StringBuffer> writer(text);
    writer.StartObject();
    for (const auto& [key, value] : values_) {
        writer.Key(key.data(), static_cast<rapidjson::SizeType>(key.size()));
        writer.String(value.data(), static_cast<rapidjson::SizeType>(value.size()));
    }
    writer.EndObject();
    // After a failed write it stays dirty, so the next flush tries again.
    dirty_ = !writeFile(defaultsFile(), {text.GetString(), text.GetSize()});
}

void UserDefaults::reload() {
    values_.clear();
    // The next get or set reads the file anew.
    loaded_ = dirty_ = false;
}

UserDefaults& userDefaults() {
    static UserDefaults defaults;
    return defaults;
}

}  // namespace engine
