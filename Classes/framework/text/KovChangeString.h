#pragma once
#include <string>
#include <unordered_map>

// The string table: every text that the player reads, by its id. Screens ask with text("ID") of Text.h.
class KovChangeString {
public:
    static KovChangeString* sharedChangeString();

    // Also anew, after an update. The first of two equal ids wins.
    bool init(const char* path = "i18n/Data/JsonData/ChangeString.json");
    std::string GetChangeString(const std::string& id) const;  // the id itself when there is no such text
    std::string GetTTFName(int number) const;

private:
    std::unordered_map<std::string, std::string> texts_;
};
