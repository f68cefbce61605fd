// Each text takes what its callers fill in.
#include <gtest/gtest.h>
#include <rapidjson/document.h>

#include <map>
#include <string>

#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "tests/support/Folders.h"

// Letters tell what callers pass: d a whole number, f a fraction, s a text.
constexpr std::pair<const char*, const char*> kArguments[] = {
    {"LEVEL", "d"},
    {"Task_Warning_2", "d"},
    {"ErrorCode", "d"},
    {"SINFO_FightWithValue", "d"},
    {"SINFO_Star_Full", "d"},
    {"SINFO_QualityUp_Info", "d"},
    {"SINFO_StarUp_Info", "d"},
    {"SINFO_LcakOf", "s"},
    {"SREC_GET_MSG", "dsd"},
    {"S_Retired_Caution2", "s"},
    {"S_Retired_Hint2", "s"},
    {"System_Warning_3", "d"},
    {"System_Warning_4", "d"},
    {"LOGIN_ZONE", "d"},
    {"LOGIN_UnOpen", "s"},
    {"AutoU_Text12", "ff"},
    {"CMAD_EQU_Open", "d"},
    {"CMAD_EQU_ADVANCE_LEVEL_LIMIT", "d"},
    {"CMAD_SKILL_POINT_REGAIN", "dd"},
    {"CMAD_SKILL_ACTIVIEY_LEVEL", "d"},
    {"CMAD_SKILL_Buy_Info", "dd"},
    {"CMAD_SKILL_Level_Limit", "d"},
    {"Lack_Of_Stamina", "s"},
    {"Stamina_Buy_Info", "ddd"},
    {"Stamina_Buy_Error", "d"},
    {"Stamina_Return_Min", "d"},
    {"MainScene_LevelLimit", "d"},
    {"MainScene_Format_1", "d"},
    {"EM_Desc12", "d"},
    {"EM_Desc13", "d"},
    {"EM_Desc23", "d"},
    {"Mining_Format_15", "d"},
    {"Mining_Format_28", "d"},
    {"Mining_Format_4", "d"},
    {"Mining_Format_5", "d"},
    {"Mining_Format_34", "dd"},
    {"Mining_Format_49", "d"},
    {"PDL_Text15", "s"},
    {"Arena_Format_5", "ddd"},
    {"Arena_Info_1", "d"},
    {"Arena_Info_3", "ddd"},
    {"Arena_Info_5", "d"},
    {"Arena_Rule_Format_1", "dd"},
    {"Arena_Rule_Format_2", "d"},
    {"Arena_RecordFormat_1", "d"},
    {"Arena_RecordFormat_2", "d"},
    {"Arena_RecordFormat_3", "d"},
    {"Arena_RecordFormat_4", "d"},
    {"Tips_Format_1", "d"},
    {"Tips_Format_2", "d"},
    {"Tips_Format_10", "d"},
    {"Pack_Detail_UseLevel", "d"},
    {"SINFO_Text1", "d"},
    {"Batel_EXP_ADD", "d"},
    {"Exchange_Tip_Level", "d"},
    {"Batel_SetSpeedOpenLevel", "d"},
    {"Batel_KillAddEnergy", "d"},
    {"ExitBattle_level", "ds"},
    {"Tower_Desc1", "d"},
    {"Shop_NextFreshTime", "s"},
    {"Shop_LiftTime", "dd"},
    {"Shop_Refresh_Msg", "dsd"},
    {"Shop_BuyCount", "d"},
    {"TCard_Buy", "s"},
    {"TCard_FreeCount", "dd"},
    {"TCard_FreeTime", "ddd"},
    {"TCard_Vip_Buy_Warning", "d"},
    {"TCard_BuyOne_Title", "s"},
    {"TCard_BuyTen_Title", "s"},
    {"Dung_Format_7", "d"},
    {"DF_Count", "dd"},
    {"DF_NotOpen", "d"},
    {"DF_Multiply", "d"},
    {"DF_GetDollar", "d"},
    {"Sign_Vip_Label", "d"},
    {"Sign_Vip_Error", "d"},
    {"Sign_PopLayer_VIP", "d"},
    {"Sign_PopLayer_VIP_Info", "d"},
    {"Dung_Format_8", "dd"},
    {"Dung_Format_9", "d"},
    {"Dung_Locked_PreChapter", "s"},
    {"Dung_Locked_CommandLv", "d"},
    {"Dung_Format_10", "s"},
    {"Dung_Format_15", "d"},
    {"Dung_Format_17", "d"},
    {"Dung_Format_18", "d"},
    {"Dung_Format_19", "d"},
    {"Dung_Format_23", "d"},
    {"Activity_Format_8", "dd"},
    {"Activity_Format_9", "d"},
    {"Activity_Format_31", "dd"},
    {"Activity_Format_32", "d"},
    {"Activity_Format_37", "d"},
    {"Activity_Format_38", "d"},
    {"Activity_Format_39", "d"},
    {"Activity_Format_40", "d"},
    {"Activity_Format_11", "d"},
    {"Activity_Format_14", "d"},
    {"Activity_Format_15", "d"},
    {"Activity_Format_20", "dd"},
    {"Activity_Format_21", "dd"},
    {"Activity_Format_23", "dd"},
    {"Activity_Format_33", "d"},
    {"Activity_Format_34", "d"},
    {"Activity_Format_35", "d"},
    {"Activity_Format_36", "d"},
    {"Recharge_Format_12", "d"},
    {"Guild_Info_12", "ddd"},
};

// Reduces each text to the letters of its placeholders, in order, and compares them with the table
// above. "%02d:%02d" becomes "dd". Order counts as much as number, since a text that takes "sd"
// where the caller passes "ds" would read the wrong arguments. Texts that are not in the table
// still have their placeholders checked for a known kind.
TEST(Texts, TakeWhatTheirCallersPass) {
    rapidjson::Document document;
    const std::string file = kResourceFolder + "/i18n/Data/JsonData/ChangeString.json";
    // ASSERT, because the loop below needs a readable object.
    ASSERT_EQ(engine::readJson(engine::readFile(file), document), "");
    std::map<std::string, std::string> found;
    // Walking the members shows a name that stands twice, since rapidjson keeps both of them,
    // whereas a lookup by name would find just one.
    for (const auto& text : document.GetObject()) {
        const std::string id = text.name.GetString(), value = text.value.GetString();
        EXPECT_FALSE(found.count(id)) << id << " stands twice";
        // This creates the entry even for a text without placeholders, so the check for duplicates
        // has to come before it.
        std::string& letters = found[id];
        for (size_t at = value.find('%'); at != std::string::npos; at = value.find('%', at + 1)) {
            // Skips width, precision and sign to reach the letter: in "%.1f" it passes over ".1"
            // and stops at "f". Other flags are not skipped, so "%-5d" gives "-" and is reported.
            at = value.find_first_not_of("0123456789.+", at + 1);
            // The question mark stands for a text that ends before a letter comes. It is not among
            // the allowed kinds, so the next check reports it.
            const char kind = at == std::string::npos ? '?' : value[at];
            EXPECT_NE(std::string("dfs%").find(kind), std::string::npos) << id << ": " << value;
            // Without this break the search would go on at npos + 1, which wraps round to 0, and
            // the loop would start over without end.
            if (at == std::string::npos) break;
            // "%%" prints a percent sign and takes no argument. As at already stands on the second
            // sign, the search goes on behind it and does not mistake it for a new placeholder:
            // "%d%%" gives just "d".
            if (kind != '%') letters += kind;
        }
    }
    // A text missing from the file comes out of found as empty letters. No entry of the table has
    // empty letters, so that fails as well.
    for (const auto& [id, letters] : kArguments) EXPECT_EQ(found[id], letters) << id;
}
