// The steps of a login's loading with tables of the full game's size. Two figures a step, in milliseconds: the longest
// with any one table of 10,000 rows and 5 MB, and that with 10,000 rows in all tables at once.
#include <malloc.h>
#include <rapidjson/document.h>
#include <rapidjson/writer.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <map>

#include "Classes/battle/BattleFeatures.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/DataManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/PlayerFeatures.h"
#include "engine/app/Director.h"
#include "engine/files/Files.h"

using namespace engine;

namespace {

constexpr size_t kRows = 10000, kBytes = 5000000;
constexpr int kRuns = 5;

// Those that grow with the game; the others have a row for each level or purchase.
constexpr const char* kTables[] = {
    "Battle_AbilityPrototype",   "Solr_Soldier",       "Solr_SoldierStar",       "Prop_ItemEquipment",
    "Solr_SoldierQuality",       "Prop_ItemPrototype", "Bag_ItemSourceExchange", "Prop_ItemConsumption",
    "Glob_RewardConfig",         "Skill_BaseBuffer",   "Skill_BaseSkill",        "Solr_SoldierSkillConfig",
    "Cmad_CommanderSkillConfig", "Cmad_TalentSkill",   "Battle_ModelArg",        "Cmad_Equipment",
};

// The pack's rows, over and over with new ids, and with a column more that brings them to a size.
void grow(const std::string& folder, const std::string& name, size_t bytes) {
    const std::string path = "i18n/Data/JsonData/" + name + ".json";
    files().purgeLookups();
    const std::string text = files().read(path);
    rapidjson::Document table;
    auto& memory = table.Parse(text.c_str()).GetAllocator();
    auto& rows = table["data"];
    const rapidjson::SizeType known = rows.Size();
    const std::string filling(std::max(bytes / kRows, text.size() / known) - text.size() / known, 'x');
    for (rapidjson::SizeType n = known; n < kRows; ++n) {
        rapidjson::Value row(rows[n % known], memory);
        auto& id = row.MemberBegin()->value;
        const int shift = static_cast<int>(n / known) * 1000000;
        id.SetString(std::to_string(std::stoi(id.GetString()) % 1000000 + shift).c_str(), memory);
        row.AddMember("Filling", rapidjson::StringRef(filling.c_str()), memory);
        rows.PushBack(row, memory);
    }
    rapidjson::StringBuffer grown;
    rapidjson::Writer<rapidjson::StringBuffer> writer(grown);
    table.Accept(writer);
    writeFile(folder + path, grown.GetString());
}

using Times = std::map<std::string, double>;

// Of the processor, and the best of some runs, so that a busy machine says the same.
Times measure(const std::vector<std::string>& order) {
    Times times;
    files().purgeLookups();
    for (int run = 0; run < kRuns; ++run) {
        for (const std::string& name : order) {
            const std::clock_t start = std::clock();
            features().loadingSteps[name]();
            const double took = 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
            times[name] = run == 0 ? took : std::min(times[name], took);
        }
        DataManager::endAll();
        director().step(0);
        malloc_trim(0);  // or the next run would pay for clearing up after this one
    }
    return times;
}

std::vector<std::string> orderOfSteps() {
    std::vector<std::string> order;
    const auto steps = features().loadingSteps;
    for (auto& [name, step] : features().loadingSteps) step = [&order, noted = name] { order.push_back(noted); };
    for (const auto& step : scenes().initPublicRes()) step();
    features().loadingSteps = steps;
    return order;
}

}  // namespace

int main() {
    const std::string folder = (std::filesystem::temp_directory_path() / "kov_loading/").string();
    files().setSearchPaths({folder, RESOURCES});
    addPlayerFeatures();
    addBattleFeatures();
    const std::vector<std::string> order = orderOfSteps();

    Times one;
    for (const char* table : kTables) {
        grow(folder, table, kBytes);
        for (const auto& [name, took] : measure(order)) one[name] = std::max(one[name], took);
        std::filesystem::remove_all(folder);
    }
    for (const char* table : kTables) grow(folder, table, 0);
    Times all = measure(order);
    std::filesystem::remove_all(folder);
    for (const std::string& name : order) std::printf("%-28s %5.1f %5.1f\n", name.c_str(), one[name], all[name]);
    director().shutDown();
}
