// The hand-written tables fit together: what one names, another holds.
#include <gtest/gtest.h>
#include <rapidjson/document.h>

#include <algorithm>
#include <filesystem>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "errorcode.pb.h"
#include "tests/support/Folders.h"

namespace {

using Row = std::map<std::string, std::string>;

// One JSON file of the folder, flattened to texts. A file whose data list holds no objects still
// gets an entry, with no rows and an empty key.
struct Table {
    // It must be kept apart from the rows, because a Row is a sorted map and forgets which column
    // came first in the file. The tests use it to name a row in their messages and as the default
    // unique key.
    std::string key;  // the first column
    // The rows stay in file order, which the tests on counting and on equipment steps depend on.
    std::vector<Row> rows;
};

std::filesystem::path folder() { return kResourceFolder + "/i18n/Data/JsonData"; }

// Uses EXPECT rather than ASSERT because ASSERT returns without a value and so cannot stand in a
// function that returns a document. After a failed read the caller still gets a document, so
// callers check IsObject before they look inside.
rapidjson::Document parse(const std::filesystem::path& file) {
    rapidjson::Document document;
    EXPECT_EQ(engine::readJson(engine::readFile(file), document), "") << file;
    return document;
}

// Reads the folder on the first call and hands out the same map afterwards, so the returned
// references stay valid for the whole run. The checks made while loading are therefore reported in
// whichever test asks first, and not again in later ones.
const std::map<std::string, Table>& tables() {
    static const auto all = [] {
        std::map<std::string, Table> result;
        for (const auto& file : std::filesystem::directory_iterator(folder())) {
            const auto document = parse(file.path());
            // Files of another shape, such as the flat map of texts in ChangeString.json, are
            // passed over.
            if (!document.IsObject() || !document.HasMember("data")) continue;
            // The table takes the file name without its extension, so Solr_Soldier.json becomes
            // "Solr_Soldier". Relations and tests use these names.
            Table& table = result[file.path().stem().string()];
            for (const auto& row : document["data"].GetArray()) {
                // The Res_ lists hold plain file names instead of rows, and they stand in the same
                // folder. They are checked by a test of their own.
                if (!row.IsObject()) continue;
                table.rows.emplace_back();
                // Set anew by each row, so the last row decides. This relies on the rows of a file
                // beginning with the same column.
                table.key = row.MemberBegin()->name.GetString();
                for (const auto& cell : row.GetObject()) {
                    // All later code compares texts, so a number written without quotes is
                    // reported here and left out of its row. A later row.at on that column would
                    // then throw.
                    EXPECT_TRUE(cell.value.IsString()) << file.path() << ": " << cell.name.GetString();
                    if (cell.value.IsString()) table.rows.back()[cell.name.GetString()] = cell.value.GetString();
                }
            }
        }
        return result;
    }();
    return all;
}

// Looks a table up and reports a missing one without stopping the test. The caller then walks over
// zero rows, so a wrong name costs a failure message and not a crash.
const Table& table(const std::string& name) {
    // Static because a reference to it is returned and must outlive the call.
    static const Table none;
    const auto found = tables().find(name);
    EXPECT_TRUE(found != tables().end()) << "no table " << name;
    return found == tables().end() ? none : found->second;
}

// Cuts at each character found in separators, not at the whole string. The result has at least one
// part, so index 0 is valid even for an empty text. Neighbouring separators give empty parts:
// "5,,6" becomes "5", "", "6". With no separators the text comes back whole.
std::vector<std::string> split(const std::string& text, const std::string& separators) {
    std::vector<std::string> parts(1);
    for (char c : text) {
        if (separators.find(c) == std::string::npos)
            parts.back() += c;
        else
            parts.emplace_back();
    }
    return parts;
}

// One claim: the ids in table.column all occur in target.key. The list below fills the fields by
// position, so a new field belongs at the end with a default, or the entries shift.
struct Relation {
    std::string table, column;  // "Wave_*" is every column that begins with "Wave_"
    std::string between;        // ids stand between any of these characters
    std::string target, key;
    std::string after = "";  // what follows an id, its count, begins with this
    std::string where = "";  // "Column=value": only those rows
};

// Collects ids from rewards at whatever depth they are nested. In [{"ItemID":7,"Count":2}] it
// takes "7" and passes over the 2, since a plain value under another name is neither array nor
// object. An ItemID must be a whole number, as GetInt demands.
void itemsIn(const rapidjson::Value& value, std::vector<std::string>& ids) {
    if (value.IsArray()) {
        for (const auto& element : value.GetArray()) itemsIn(element, ids);
    } else if (value.IsObject()) {
        for (const auto& member : value.GetObject()) {
            if (std::string(member.name.GetString()) == "ItemID")
                ids.push_back(std::to_string(member.value.GetInt()));
            else
                itemsIn(member.value, ids);
        }
    }
}

// The ids that a row names; 0 and an empty text name nothing.
std::vector<std::string> idsOf(const Row& row, const Relation& relation) {
    // A pattern is resolved by calling this function again for each matching column with the exact
    // name put in. "EquipHole*" thus gathers the ids of the columns that begin with "EquipHole",
    // and the other fields of the relation, a condition included, hold for each of them.
    if (relation.column.back() == '*') {
        std::vector<std::string> all;
        for (const auto& [column, cell] : row) {
            // Searching backwards from position 0 can match only at the start, so this is a test
            // for the prefix without its star.
            if (column.rfind(relation.column.substr(0, relation.column.size() - 1), 0) != 0) continue;
            Relation one = relation;
            one.column = column;
            for (const std::string& id : idsOf(row, one)) all.push_back(id);
        }
        return all;
    }
    // "Type=1" splits into "Type" and "1", and the cell must equal "1" exactly as text. A row that
    // fails the condition names nothing, which lets one column point to different tables depending
    // on the row's type.
    if (!relation.where.empty()) {
        const auto condition = split(relation.where, "=");
        if (row.at(condition[0]) != condition[1]) return {};
    }
    // A misspelt column throws here and fails the test, rather than passing as a cell without ids.
    const std::string& cell = row.at(relation.column);
    std::vector<std::string> ids;
    // The cell itself shows whether it holds JSON, so between and after have no effect on such a
    // cell. If it does not parse, the failure is reported and the document stays null, from which
    // itemsIn takes nothing.
    if (cell.rfind("[", 0) == 0) {
        rapidjson::Document document;
        EXPECT_FALSE(document.Parse(cell.c_str()).HasParseError()) << relation.table << ": " << cell;
        itemsIn(document, ids);
    } else {
        // With between "," and after "|", the cell "101|5,102|3" is cut into "101|5" and "102|3",
        // and the first part of each gives 101 and 102. Without after, each piece is an id as it
        // stands.
        for (const std::string& part : split(cell, relation.between))
            ids.push_back(relation.after.empty() ? part : split(part, relation.after)[0]);
    }
    // Done once at the end so that it covers JSON ids and split ones alike. It also drops the
    // empty part that a trailing separator leaves, as in "5,6,".
    ids.erase(std::remove_if(ids.begin(), ids.end(), [](const std::string& id) { return id.empty() || id == "0"; }),
              ids.end());
    return ids;
}

// An entry that has a condition but no count passes "" for after to reach the last field. Some
// pairs of tables are listed in both directions, as Solr_Soldier and Solr_SoldierStar are, so that
// neither may hold an id the other lacks. A level column as source demands a row for each of its
// levels in the target.
const std::vector<Relation> relations = {
    {"Cmad_Commander", "SkillId", "", "Cmad_CommanderSkillConfig", "Id"},
    {"Cmad_Commander", "AbilityId", "", "Battle_AbilityPrototype", "Id"},
    {"Cmad_Commander", "SkeletonArg", "", "Battle_ModelArg", "Id"},
    {"Cmad_Commander", "AttackAxisId", "", "Battle_AttackAxis", "Id"},
    {"Cmad_Commander", "ChangeArea", "", "Cmad_Commander", "Id"},
    {"Cmad_Commander", "ChangeAttr", "", "Cmad_Commander", "Id"},
    {"Cmad_Commander", "Property", ",", "Property_SkillAndSoldier", "Id"},
    {"Cmad_Equipment", "ItemId", ",", "Prop_ItemPrototype", "Id", "|"},
    {"Solr_Soldier", "SkillId", "|", "Solr_SoldierSkillConfig", "Id"},
    {"Solr_Soldier", "AbilityId", "", "Battle_AbilityPrototype", "Id"},
    {"Solr_Soldier", "SkeletonArg", "", "Battle_ModelArg", "Id"},
    {"Solr_Soldier", "AttackAxisId", "", "Battle_AttackAxis", "Id"},
    {"Solr_Soldier", "Property", ",", "Property_SkillAndSoldier", "Id"},
    {"Solr_Soldier", "Id", "", "Solr_SoldierStar", "Id", "", "Type=1"},
    {"Solr_Soldier", "Id", "", "Solr_SoldierQuality", "Id", "", "Type=1"},
    {"Solr_SoldierStar", "Id", "", "Solr_Soldier", "Id"},
    {"Solr_SoldierStar", "ItemId", "", "Prop_ItemPrototype", "Id"},
    {"Solr_SoldierStar", "AbilityId", "", "Battle_AbilityPrototype", "Id"},
    {"Solr_SoldierStar", "Star", "", "Solr_SoldierStarReward", "Star"},
    {"Solr_SoldierQuality", "Id", "", "Solr_Soldier", "Id"},
    {"Solr_SoldierQuality", "Quality", "", "Solr_SoldierQualityReward", "Quality"},
    {"Solr_SoldierQuality", "EquipHole*", "", "Prop_ItemEquipment", "Id"},
    {"Solr_SoldierLevelConfig", "Level", "", "Solr_SoldierLevelReward", "Level"},
    {"Solr_SoldierLevelReward", "Items", ",", "Prop_ItemPrototype", "Id", "|"},
    {"Cmad_LevelUpConfig", "Level", "", "Stamina_EachLevelConfig", "Level"},
    {"Cmad_LevelUpConfig", "Level", "", "Stamina_LevelUpConfig", "Level"},
    {"Cmad_LevelUpConfig", "Level", "", "GoldHandLevel_Config", "Level"},
    {"Cmad_LevelUpConfig", "MaxSoldierLevel", "", "Solr_SoldierLevelConfig", "Level"},
    {"CMD_LevelOpenHint", "HintId", "|", "CMD_OpenHintConfig", "Id"},

    {"Solr_SoldierSkillConfig", "BSId", "", "Skill_BaseSkill", "Id"},
    {"Solr_SoldierSkillConfig", "Property", ",", "Property_SkillAndSoldier", "Id"},
    {"Cmad_CommanderSkillConfig", "BSId", "", "Skill_BaseSkill", "Id"},
    {"Cmad_TalentSkill", "BSId", "", "Skill_BaseSkill", "Id"},
    {"Cmad_TalentSkill", "NeedASkillId", "", "Cmad_TalentSkill", "Id"},
    {"Skill_BaseSkill", "BufferIdList", "|", "Skill_BaseBuffer", "Id"},
    {"Skill_BaseSkill", "BulletAniName", "", "Battle_BulletConfig", "Id"},
    {"Skill_BaseBuffer", "BufferType", "", "Skill_BufferConfig", "BufferType"},
    {"Battle_AttackAxis", "NorLandSkill", "", "Solr_SoldierSkillConfig", "Id"},
    {"Battle_AttackAxis", "NorSkySkill", "", "Solr_SoldierSkillConfig", "Id"},
    {"Battle_AttackAxis", "BindSkillsId", "|*", "Solr_SoldierSkillConfig", "Id"},

    {"Prop_ItemEquipment", "Id", "", "Prop_ItemPrototype", "ActionId"},
    {"Prop_ItemPrototype", "ActionId", "", "Prop_ItemEquipment", "Id", "", "Type=1"},
    {"Prop_ItemPrototype", "ActionId", "", "Prop_ItemConsumption", "Id", "", "Type=2"},
    {"Prop_ItemPrototype", "ActionId", "", "Solr_Soldier", "Id", "", "Type=7"},
    {"Prop_ItemConsumption", "Value", "", "Glob_RewardConfig", "ID", "", "Type=5"},
    {"Bag_ItemSourceExchange", "Id", "", "Prop_ItemPrototype", "Id"},
    {"Bag_ItemSourceExchange", "Items", ",", "Prop_ItemPrototype", "Id", "|"},
    {"Glob_RewardConfig", "Items", "", "Prop_ItemPrototype", "Id"},
    {"SignIn_BaseConfig", "ItemId", "", "Prop_ItemPrototype", "Id"},
    {"CardLottery_LotteryConfig", "GoodId", "", "Prop_ItemPrototype", "Id"},
    {"CardLottery_Pool", "Items", "|", "Prop_ItemPrototype", "Id"},
    {"RankingList_RewardFightAll", "RewardID", "", "Glob_RewardConfig", "ID"},
    {"RankingList_RewardFightSky", "RewardID", "", "Glob_RewardConfig", "ID"},
    {"RankingList_RewardFightGround", "RewardID", "", "Glob_RewardConfig", "ID"},
    {"RankingList_RewardTotalStar", "RewardID", "", "Glob_RewardConfig", "ID"},
    {"Arena_DailyReward", "Items", ",", "Prop_ItemPrototype", "Id", "|"},
    {"Mining_MineConfig", "RewardPropId", "", "Prop_ItemPrototype", "Id"},
    {"Mining_MineConfig", "ExtraPropId", "", "Prop_ItemPrototype", "Id"},
    {"Shop_RefreshConfig", "Id", "", "Shop_BaseConfig", "Id"},
    {"Shop_StockConfig", "ShopId", "", "Shop_BaseConfig", "Id"},
    {"Shop_StockConfig", "ItemId", "", "Prop_ItemPrototype", "Id"},

    {"Chapter_Config", "BattleFieldIDs", ",", "BattleField_Config", "ID"},
    {"Chapter_Config", "PreChapters", "", "Chapter_Config", "ID"},
    {"Chapter_Config", "ChapterRewardConfig", "", "Prop_ItemPrototype", "Id"},
    {"Duplicate_Resources", "BattlefieldId", ",", "BattleField_Config", "ID"},
    {"Duplicate_Resources", "Reward", ",", "Prop_ItemPrototype", "Id"},
    {"BattleField_Config", "PreBattleFields", "", "BattleField_Config", "ID"},
    {"BattleField_Config", "RewardID", "", "BattleField_Reward", "ID"},
    {"BattleField_Config", "BossID", "", "Solr_Soldier", "Id"},
    {"BattleField_Config", "StoryIds_*", "|", "BattleField_Story", "Id"},
    {"BattleField_Config", "Wave_*", ",", "Solr_Soldier", "Id"},
    {"BattleField_Reward", "BossRewards", "", "Prop_ItemPrototype", "Id"},
    {"Quest_PrototypeConfig", "BattleField", "", "BattleField_Config", "ID"},
    {"Quest_PrototypeConfig", "After", "", "Quest_PrototypeConfig", "ID"},
    {"Quest_PrototypeConfig", "Rewards", "", "Prop_ItemPrototype", "Id"},
    {"Quest_PrototypeConfig", "Event", "", "Activity_Config", "Id"},
    {"Quest_PrototypeConfig", "Page", "", "Activity_NewServerPage", "Id"},
    {"Activity_Config", "Rewards", "", "Prop_ItemPrototype", "Id"},
    {"Activity_GiftCode", "Rewards", "", "Prop_ItemPrototype", "Id"},
    {"Course_BattleArms", "TempleteId", "", "Solr_Soldier", "Id"},
    {"Guide_FirstBattle", "TempleteId", "", "Solr_Soldier", "Id", "", "IsArms=1"},
    {"Guide_FirstBattle", "TempleteId", "|", "Cmad_Commander", "Id", "", "IsArms=0"},
    {"Guide_FirstBattle", "SkillIdList", "|", "Cmad_CommanderSkillConfig", "Id"},
    {"Guide_MenuConfig", "GuideIdList", "|", "Guide_StepConfig", "ID"},
    {"RandomMonster_Config", "MonsterID", "", "Solr_Soldier", "Id"},
    {"RandomMonster_Config", "Gang", ",", "Solr_Soldier", "Id"},
    {"RandomMonster_Config", "Talk", "|", "RandomTalkContain", "ID"},
    {"RandomMonster_Chest", "Items", "|", "Prop_ItemPrototype", "Id"},
    {"Tower_BattleFieldConfig", "Items", ",", "Prop_ItemPrototype", "Id", "|"},
    {"Tower_BattleFieldConfig", "SeniorItems", ",", "Prop_ItemPrototype", "Id", "|"},
    {"Tower_BattleFieldConfig", "BuildPathId", "", "Tower_PointList", "ID"},
    {"Tower_BattleFieldConfig", "RewardPathId", "", "Tower_PointList", "ID"},
    {"Tower_BattleFieldConfig", "WarFogPathId", "", "Tower_WarFog", "ID"},

    {"Main_BuildingPosition", "LimitLevel", "", "Glob_GlobalConfig", "Name"},
    {"Glob_GlobalConfig", "Value", "", "Prop_ItemPrototype", "Id", "", "Name=ChapterSweepItem"},
    {"Glob_GlobalConfig", "Value", "", "Prop_ItemPrototype", "Id", "", "Name=RandomMonsterTotalWavesRewardItemID"},
    {"Glob_GlobalConfig", "Value", "|", "Prop_ItemPrototype", "Id", "", "Name=AutoSaleId"},
    {"Glob_GlobalConfig", "Value", "", "BattleField_Config", "ID", "", "Name=ExitBattleOpenLevel"},
    {"Glob_GlobalConfig", "Value", "", "Solr_Soldier", "Id", "", "Name=ActivityContinuous_Soldier"},
    {"Glob_GlobalConfig", "Value", "", "Quest_PrototypeConfig", "ID", "", "Name=Main_AdTaskId"},
    {"Glob_GlobalConfig", "Value", "|", "Cmad_CommanderSkillConfig", "Id", "", "Name=CMD_BaseSkill_List_Boy"},
    {"Glob_GlobalConfig", "Value", "|", "Cmad_CommanderSkillConfig", "Id", "", "Name=CMD_BaseSkill_List_Girl"},
};

// Sounds stand behind another value in their cells.
const std::vector<std::pair<std::string, std::pair<std::string, size_t>>> sounds = {
    {"Skill_BaseSkill", {"BombAniName", 4}},
    {"Skill_BaseSkill", {"BulletType", 1}},
    {"BattleField_Config", {"GoImage", 1}}};

}  // namespace

// For each relation the target's key column is gathered into a set, and then each id that idsOf
// draws from the source is looked up there. The sounds follow separately, since they are found by
// their position in a cell.
TEST(Tables, NameOnlyWhatExists) {
    std::set<std::string> known;
    for (const Relation& relation : relations) {
        // Emptied for each relation, or ids of an earlier target would hide a gap in this one.
        known.clear();
        for (const Row& row : table(relation.target).rows) known.insert(row.at(relation.key));
        const Table& from = table(relation.table);
        for (const Row& row : from.rows) {
            for (const std::string& id : idsOf(row, relation))
                EXPECT_TRUE(known.count(id)) << relation.table << " " << row.at(from.key) << ": " << relation.column
                                             << " names " << id << ", which " << relation.target << " lacks";
        }
    }
    known.clear();
    for (const Row& row : table("SoundConfig").rows) known.insert(row.at("Id"));
    // idsOf is not used for sounds, so the 0 that means no sound has to be admitted here.
    known.insert("0");
    for (const auto& [from, cell] : sounds) {
        for (const Row& row : table(from).rows) {
            const auto parts = split(row.at(cell.first), "|");
            // A cell too short to reach the sound passes, and the size test must come first
            // because it guards the index. For position 4, "a|b|c|d|12" has five parts and 12 is
            // looked up, while "a|b" is accepted.
            EXPECT_TRUE(parts.size() <= cell.second || known.count(parts[cell.second]))
                << from << ": " << row.at(cell.first);
        }
    }
}

// The game walks these from row to row and would never come back.
TEST(Tables, HaveNoCircles) {
    for (const Relation& relation : relations) {
        // The recipes are the one relation followed here whose target is another table. The Id of
        // a recipe and the ids of its ingredients are both ids of Prop_ItemPrototype, so an
        // ingredient can be looked up as a recipe in its turn. The other relations followed, whose
        // columns begin with "Pre", point back into their own table.
        const bool recipe = relation.table == "Bag_ItemSourceExchange" && relation.column == "Items";
        if (!recipe && relation.column.rfind("Pre", 0) != 0) continue;
        const std::string key = recipe ? "Id" : relation.key;
        std::map<std::string, std::vector<std::string>> next;
        for (const Row& row : table(relation.table).rows) next[row.at(key)] = idsOf(row, relation);
        // 0 is not visited, 1 is on the path now being walked, 2 or more is finished.
        std::map<std::string, int> state;
        // A depth-first walk. If A needs B and B needs A, A is still 1 when it is reached the
        // second time, and that is the circle. ASSERT leaves only this one call, which is enough
        // to end the recursion, and it needs the lambda to return void.
        const std::function<void(const std::string&)> visit = [&](const std::string& id) {
            ASSERT_NE(state[id], 1) << relation.table << ": " << id << " needs itself";
            // Turns 0 into 1 and goes on. A finished id only counts up from 2, so it cannot look
            // like one on the path, and what two rows share is walked once.
            if (state[id]++) return;
            // An id without a row of its own gets an empty list here and ends the walk. Inserting
            // it during the loop is harmless, because a std::map keeps its references valid when
            // it grows.
            for (const std::string& needed : next[id]) visit(needed);
            state[id] = 2;
        };
        for (const Row& row : table(relation.table).rows) visit(row.at(key));
    }
}

TEST(Tables, HaveKeysOnceAndNumbersWhereNumbersBelong) {
    // Tables whose first column alone does not identify a row. The names are parted by spaces and
    // are taken together as the key. An empty text means that the table has no key to check.
    const std::map<std::string, std::string> keys = {{"Solr_SoldierStar", "Id Star"},
                                                     {"Solr_SoldierQuality", "Id Quality"},
                                                     {"SignIn_BaseConfig", "Month Index"},
                                                     {"Shop_RefreshConfig", "Id Count"},
                                                     {"Rival_WorldLines", "Commander MinutesAgo"},
                                                     {"Guide_FirstBattle", ""},
                                                     {"Course_BattleArms", ""}};
    // Separators count as part of a number, so lists such as "1,2|3" are numeric, and so is the
    // word "all".
    const auto isNumber = [](const std::string& cell) {
        return cell == "all" || cell.find_first_not_of("0123456789.-|,*") == std::string::npos;
    };
    // Within this loop the name table means the map's entry and hides the function table().
    for (const auto& [name, table] : tables()) {
        std::set<std::string> seen;
        std::map<std::string, int> numbers, texts;
        const auto composed = keys.find(name);
        for (const Row& row : table.rows) {
            EXPECT_EQ(row.size(), table.rows[0].size()) << name << " " << row.at(table.key);
            std::string key;
            for (const std::string& part : split(composed == keys.end() ? table.key : composed->second, " "))
                if (!part.empty()) key += row.at(part) + " ";
            EXPECT_TRUE(key.empty() || seen.insert(key).second) << name << " has " << key << "twice";
            for (const auto& [column, cell] : row)
                if (!cell.empty() && cell != "0") ++(isNumber(cell) ? numbers : texts)[column];
        }
        // Its Value column holds a different setting in each row, so numbers and texts mix there
        // by design.
        if (name == "Glob_GlobalConfig") continue;
        // The majority tells what a column is for. Forty numbers and one text fail, since the text
        // is probably a slip, while forty texts and three numbers pass, because a text may consist
        // of digits. A tie fails too.
        for (const auto& [column, count] : numbers)
            EXPECT_TRUE(!texts[column] || texts[column] > count) << name << "." << column << " mixes numbers and texts";
    }
    // The column of each table that must run on by one from row to row, with its first value.
    const std::vector<std::pair<std::string, std::pair<std::string, int>>> counted = {
        {"Loading_WarmPrompt", {"Id", 1}},
        {"CardLottery_LotteryConfig", {"LotteryType", 0}},
        {"Solr_SoldierLevelConfig", {"Level", 1}},
        {"Cmad_LevelUpConfig", {"Level", 1}},
        {"Vip_LevelConfig", {"VipLevel", 0}}};
    for (const auto& [name, column] : counted) {
        int next = column.second;
        for (const Row& row : table(name).rows)
            EXPECT_EQ(row.at(column.first), std::to_string(next++)) << name << " must count without gaps";
    }
}

// An advance is allowed by the step before it, and announced by the step after.
TEST(Tables, AnnounceTheLevelThatAllowsAnAdvance) {
    const std::vector<Row>& steps = table("Cmad_Equipment").rows;
    // Starts at 1 because each step is compared with the one before it. An empty table or a single
    // row leaves nothing to do.
    for (size_t i = 1; i < steps.size(); ++i) {
        const Row &before = steps[i - 1], &after = steps[i];
        // Only the border between two qualities of one type matters. If the last row of quality 1
        // has LimitLevel 10, the first row of quality 2 must have 10 as well. This needs the rows
        // of a type to stand together, ordered by quality.
        if (before.at("Type") != after.at("Type") || before.at("Quality") == after.at("Quality")) continue;
        EXPECT_EQ(before.at("LimitLevel"), after.at("LimitLevel")) << after.at("Id");
    }
}

// Each card of a reward is shown by itself, and then a list of all else. That would be empty.
static bool holdsCardsAlone(const rapidjson::Value& rewards, const std::set<int>& cards) {
    const auto goesOn = [&](const auto& part) { return holdsCardsAlone(part, cards); };
    if (rewards.IsObject()) {
        return std::any_of(rewards.MemberBegin(), rewards.MemberEnd(),
                           [&](const auto& member) { return goesOn(member.value); });
    }
    // The check for an empty list is needed, because all_of is true for an empty range and would
    // report a reward that holds nothing.
    if (!rewards.IsArray() || rewards.Empty()) return false;
    const auto isCard = [&](const auto& reward) {
        return reward.IsObject() && reward.HasMember("ItemID") && cards.count(reward["ItemID"].GetInt());
    };
    return std::all_of(rewards.Begin(), rewards.End(), isCard) || std::any_of(rewards.Begin(), rewards.End(), goesOn);
}

TEST(Tables, AddSomethingToEachSoldierCard) {
    std::set<int> cards;
    // Type 7 marks the items whose ActionId leads to a soldier in the relations above. The ids
    // become ints to match the numbers in the JSON cells.
    for (const Row& item : table("Prop_ItemPrototype").rows)
        if (item.at("Type") == "7") cards.insert(std::stoi(item.at("Id")));
    for (const auto& [name, table] : tables()) {
        for (const Row& row : table.rows) {
            for (const auto& [column, cell] : row) {
                rapidjson::Document rewards;
                // No list of reward columns is kept: a cell that opens like a list of objects is
                // taken for one in whichever table it stands. Cells that do not parse are skipped,
                // as this test asks only about rewards it can read.
                if (cell.rfind("[{", 0) != 0 || rewards.Parse(cell.c_str()).HasParseError()) continue;
                EXPECT_FALSE(holdsCardsAlone(rewards, cards)) << name << " " << row.at(table.key) << ": " << cell;
            }
        }
    }
}

// The demonstration of his skills names the figure by the one, all other screens by the other.
TEST(Tables, GiveACommanderOneFigure) {
    for (const Row& form : table("Cmad_Commander").rows) EXPECT_EQ(form.at("SkeletonArg"), form.at("SkeletonId"));
}

TEST(Tables, HaveWordsForEachRefusal) {
    std::set<std::string> told;
    for (const Row& row : table("Glob_ErrorCode").rows) told.insert(row.at("Code"));
    // Walks the whole range of the enum, both ends included, so a newly added code needs its row
    // in Glob_ErrorCode without a change here. Gaps in the numbering have no name and are skipped.
    for (int code = RuvEntity::ErrorCode_MIN; code <= RuvEntity::ErrorCode_MAX; ++code) {
        const std::string name = RuvEntity::ErrorCode_Name(code);  // empty where there is none
        if (name.empty() || name.find("Success") != name.npos || name == "Character_FinishSend") continue;
        EXPECT_TRUE(told.count(std::to_string(code))) << name;
    }
}

TEST(ResourceLists, NameFilesOfThePack) {
    for (const char* scene : {"BattleScene", "CommanderScene", "LoginScene", "MainScene", "Public"}) {
        // Read directly and not through table(), which has dropped these entries because they are
        // texts and not objects.
        const auto document = parse(folder() / (std::string("Res_") + scene + ".json"));
        // ASSERT, because the loop below would reach into a member that is not there. The first
        // unreadable list ends the test for the scenes after it.
        ASSERT_TRUE(document.IsObject() && document.HasMember("data")) << scene;
        // The entries are paths relative to the resource folder, not to the folder that holds the
        // lists.
        for (const auto& file : document["data"].GetArray())
            EXPECT_TRUE(std::filesystem::exists(std::filesystem::path(kResourceFolder) / file.GetString()))
                << scene << ": " << file.GetString();
    }
}
