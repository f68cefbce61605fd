#pragma once
#include <fstream>
#include <iterator>
#include <string>

#include "Classes/framework/data/KovJsonManager.h"
#include "tests/support/Folders.h"

// Until the game starts anew, it reads this value for one of its global settings, and the pack's for all others.
inline void changeSetting(const std::string& name, const std::string& value) {
    const std::string path = "i18n/Data/JsonData/Glob_GlobalConfig.json";
    std::ifstream file(kResourceFolder + "/" + path);
    std::string table(std::istreambuf_iterator<char>(file), {});
    table.insert(table.find('[') + 1, R"({"Name": ")" + name + R"(", "Value": ")" + value + R"("},)");
    KovJsonManager::sharedInstance()->removeForKey(path);
    KovJsonManager::sharedInstance()->add(path, table);
}
