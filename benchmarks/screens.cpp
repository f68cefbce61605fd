// The longest frame of each screen, from the tap until it rests, in milliseconds: with drawing off, where the goal is
// 16, and drawn, where it is 50. The last line is the worst with drawing off. A new screen gets a row in the table.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <optional>

#include "Classes/battle/FormationStore.h"
#include "Classes/framework/Features.h"
#include "benchmarks/Battles.h"
#include "benchmarks/LargeWorld.h"
#include "benchmarks/PracticeGame.h"
#include "server/player/Levels.h"
#include "server/player/Units.h"

namespace {

enum class From {
    city,
    largeCity,  // of a player with 30 chapters, 200 soldiers and 500 kinds of item: for all screens that list them
    inNeed,     // the large player without golden tools and a medic's handbooks
    newLevel,   // five at once, which open four features
    launch,
    card,
    formation,  // of the large player
    challenge,  // of the first field, which is won within seconds
};

struct Row {
    const char* name;
    const char* way;   // to where its button is; not measured
    const char* open;  // ends with an `until` of its words, where it has any
    From from = From::city;
};

constexpr const char *kAtLogin = "until \"Home beach\"", *kInProfile = "tap \"Head_girl.png\"";
constexpr const char *kInBattle = "until \"1/1\"", *kAtResult = "until \"Stats\" 30";
constexpr const char
    *kInBag = "tap \"Menu_Show_N.png\" \n tap \"Menu_Bag_N.png\"",
    *kAtManual = "tap \"Menu_Show_N.png\" \n tap \"Menu_Bag_N.png\" \n tap \"Supplies\" \n tap \"Item_Manual4.png\"";
constexpr const char *kAtCommander = "tap \"Menu_Show_N.png\" \n tap \"Menu_Commander_N.png\"",
                     *kAtScience = "tap \"Menu_Show_N.png\" \n tap \"Menu_Science_N.png\"";
constexpr const char *kAtChapters = "tap \"Main_Chapter_N.png\"",
                     *kOnMap = "tap \"Main_Chapter_N.png\" \n tap \"Dung_EnterNormal_N.png\"";
constexpr const char* kAtDungeons = "tap \"Main_Challenge_N.png\" \n tap \"Challenge_Supply_N.png\"";
constexpr const char *kInArmy = "tap \"Menu_Show_N.png\" \n tap \"Menu_Army_N.png\"",
                     *kAtSoldier = "tap \"Menu_Show_N.png\" \n tap \"Menu_Army_N.png\" \n tap \"Land\" \n tap 300 420";
constexpr const char *kAtStrongest = "tap \"Menu_Show_N.png\" \n tap \"Menu_Army_N.png\" \n tap \"Thunderbolt+2\"",
                     *kAtLastReserve =
                         "tap \"Menu_Show_N.png\" \n tap \"Menu_Army_N.png\" \n tap \"Reserves\" \n "
                         "drag 500 120 500 600 0.1 \n drag 500 120 500 600 0.1 \n drag 500 120 500 600 0.1 \n wait 2";
constexpr const char* kInPicker = "tap \"Public_V2_Func_EM_DiMianDanWei.png\" \n wait 0.5";
constexpr int kFirstField = 1410001, kMedic = 102004, kOldLevel = 7, kNewLevel = 12;
constexpr int kGoldenTools = 114165, kMedicBook = 112004;

const Row kScreens[] = {
    {"login", nullptr, kAtLogin, From::launch},
    {"servers", kAtLogin, "tap \"Home beach\" \n until \"Recent\"", From::launch},
    {"loading and city", kAtLogin, "tap \"Login_GO_N.png\" \n until \"Lv.\"", From::launch},
    {"new commander", "key back \n tap \"Switch\" \n until \"Home beach\"",
     "tap \"Login_GO_N.png\" \n gone \"Home beach\""},
    {"back to login", "key back", "tap \"Log out\" \n until \"Home beach\""},
    {"leave the game", "", "key back \n until \"Leave the game?\""},
    {"menu", "", "tap \"Menu_Show_N.png\""},
    {"menu of a large player", "", "tap \"Menu_Show_N.png\"", From::largeCity},
    {"challenges", "", "tap \"Main_Challenge_N.png\" \n until \"Tower\""},
    {"stamina", "", "hold 260 608 1.5"},
    {"buy stamina", "", "tap \"Main_Oil_N.png\" \n until \"stamina\""},
    {"not open yet", "", "tap \"Main_Gold_N.png\" \n until \"尚未开放\""},
    {"profile", "", "tap \"Head_girl.png\" \n until \"Experience\""},
    {"portraits", kInProfile, "tap \"Portrait\" \n until \"Commander\""},
    {"settings", kInProfile, "tap \"Settings\" \n until \"Music\""},
    {"bag", "tap \"Menu_Show_N.png\"", "tap \"Menu_Bag_N.png\" \n until \"Supplies\"", From::largeCity},
    {"bag, scrolling", kInBag, "drag 720 80 720 520 0.2", From::largeCity},
    {"bag, an item", kInBag, "tap 560 470 \n until \"Sell\"", From::largeCity},
    {"bag, a sale", kAtManual, "tap \"Sell\" \n tap \"OK\" \n until \"Sold!\"", From::largeCity},
    {"bag, feeding", kAtManual, "tap \"Use\" \n hold 300 450 1.5 \n drag 568 120 568 480 0.2", From::largeCity},
    {"bag, composing", kInBag,
     "tap \"Fragments\" \n tap 560 470 \n tap \"Combine\" \n until \"Cost\" \n tap \"Combine\" \n until \"Done!\"",
     From::largeCity},
    {"commander", "tap \"Menu_Show_N.png\"", "tap \"Menu_Commander_N.png\" \n until \"Traits\""},
    {"commander, gear", kAtCommander, "tap 126 353 \n tap \"Upgrade\" \n wait 1.3", From::largeCity},
    {"commander, skills", kAtCommander, "tap \"Skills\" \n tap \"Skill_SuitUp.png\" \n wait 2"},
    {"science", "tap \"Menu_Show_N.png\"", "tap \"Menu_Science_N.png\" \n until \"Effect\""},
    {"science, raising", kAtScience, "tap \"Skill_RailGun.png\" \n tap 827 82 \n until \"Skill raised!\""},
    {"new level", nullptr, "until \"New features\"", From::newLevel},
    {"new level, a hint", "until \"New features\"", "tap \"Public_V2_Btn_GuanBi_N.png\" \n gone \"New features\"",
     From::newLevel},
    {"chapters", "", kAtChapters, From::largeCity},
    {"chapters, scrolling", kAtChapters, "drag 100 320 1050 320 0.3", From::largeCity},
    {"map", kAtChapters, "tap \"Dung_EnterNormal_N.png\"", From::largeCity},
    {"map, turning a page", kOnMap, "tap 50 372 \n wait 0.6", From::largeCity},
    {"field detail", kOnMap, "tap \"Image/Dungeons/BattleField/BFBuilding_Suburb.png\" \n until \"May drop\""},
    {"sweep of ten", kOnMap,
     "tap \"Image/Dungeons/BattleField/BFBuilding_Suburb.png\" \n tap \"Sweep ×10\" \n until \"OK\" 30"},
    {"supply dungeons", "tap \"Main_Challenge_N.png\"", "tap \"Challenge_Supply_N.png\" \n until \"Library\""},
    {"difficulties", kAtDungeons, "tap \"Image/Dungeons/Resource/1431_N.png\" \n until \"Tries left\""},
    {"formation",
     "tap \"Main_Challenge_N.png\" \n tap \"Challenge_Supply_N.png\" \n tap \"Image/Dungeons/Resource/1431_N.png\" \n "
     "tap \"Image/Dungeons/Resource/Dung_Level_1_N.png\"",
     "tap \"i18n/Image/PublicUI/Public_V2_EmBattle_N.png\" \n until \"Form\"", From::largeCity},
    {"soldier picker", "wait 0.5", kInPicker, From::formation},
    {"soldier picker, choosing", kInPicker,
     "tap 740 130 \n wait 0.4 \n drag 770 360 770 620 0.2 \n wait 1 \n tap 774 450", From::formation},
    {"commander's forms", kInPicker, "tap \"i18n/Image/EmBattle/EmChangeText_N.png\" \n until \"Choose\"",
     From::formation},
    {"skill picker", "wait 0.5", "tap \"Public_V2_Func_EM_JiNeng.png\" \n wait 0.5 \n tap 540 480", From::formation},
    {"item detail", kInBag,
     "tap \"Other\" \n tap 560 470 \n tap \"Details\" \n until \"Used to make\" \n wait 0.5 \n "
     "drag 568 100 568 500 0.1 \n drag 568 100 568 500 0.1 \n wait 1",
     From::largeCity},
    {"recipe chain", kAtStrongest,
     "tap \"Gear_Tools.png\" \n tap \"Get it\" \n tap \"Item_Titanium.png\" \n tap \"Make\" \n until \"Done!\" \n "
     "gone \"Done!\" \n tap \"Item_Titanium.png\" \n tap 732 245 \n until \"Lighthouse\"",
     From::inNeed},
    {"kind not yet owned", kAtLastReserve, "tap \"Medic\" \n until \"Lifeguard\" \n tap \"Details\"", From::inNeed},
    {"restraint help", kInArmy, "tap \"Army_GongFanKeZhi.png\" \n until \"Lesson\""},
    {"soldiers", "tap \"Menu_Show_N.png\"", "tap \"Menu_Army_N.png\" \n until \"Reserves\"", From::largeCity},
    {"soldiers, scrolling", kInArmy, "drag 500 100 500 480 0.2", From::largeCity},
    {"soldiers, who retires", kInArmy, "tap \"Army_RetiredBtnN.png\" \n drag 568 180 568 480 0.2", From::largeCity},
    {"soldier", kInArmy, "tap \"Power\" \n until \"Traits\"", From::largeCity},
    {"soldier, paging", kAtSoldier, "tap \"Skills\" \n tap 650 349 \n tap 650 349", From::largeCity},
    {"soldier, gear put on", kAtSoldier, "tap \"Put on\" \n until \"taken off\" \n tap \"Put on\" \n wait 2",
     From::largeCity},
    {"soldier, feeding", kAtSoldier,
     "tap \"Army_Btn_ShengJi_N.png\" \n until \"EXP +\" \n wait 0.4 \n hold 408 330 1.5 \n tap 100 320",
     From::largeCity},
    {"soldier card", nullptr, "until \"Medic\"", From::card},
    {"battle and walk-in", nullptr, "until \"1/1\" \n wait 4", From::challenge},
    {"pause", kInBattle, "tap \"Battle_Pause_N.png\" \n until \"Paused\"", From::challenge},
    {"result", kInBattle, "until \"Stats\" 30", From::challenge},
    {"statistics", kAtResult, "tap \"Stats\" \n until \"Our army\"", From::challenge},
    {"back to the city", kAtResult, "tap \"OK\" \n until \"Lv.\" \n gone \"Stats\"", From::challenge},
};

void rise(PracticeGame& game) {
    int gain = 0;
    for (int level = kOldLevel; level < kNewLevel; ++level) gain += server::expOfLevel("Cmad_LevelUpConfig", level);
    server::gainExperience(game.session(), game.player(), gain);
}

double longestFrame(const Row& row, Drawing drawing) {
    PracticeGame game(drawing);
    if (row.from == From::largeCity || row.from == From::formation || row.from == From::inNeed) enlarge(game);
    if (row.from == From::inNeed) game.player().bag.erase(kGoldenTools), game.player().bag.erase(kMedicBook);
    if (row.from == From::newLevel) game.player().level = kOldLevel, game.player().exp = 0;
    if (row.from != From::launch) game.hurryIntoCity();
    if (row.from == From::newLevel) rise(game);
    if (row.from == From::challenge) challenge(kFirstField);
    if (row.from == From::card) features().soldierCard(kMedic);
    if (row.from == From::formation) features().formation({BattleType_Formation::chapter, generalFormation(), "1", {}});
    if (row.way) game.hurry(row.way);
    return game.measure(row.open, Until::rest).longest;
}

std::optional<double> measureApart(const Row& row, Drawing drawing) {
    return runApart([&] { return longestFrame(row, drawing); });
}

}  // namespace

int main(int count, char** arguments) {
    const bool inWindow = count > 1 && std::strcmp(arguments[1], "--window") == 0;
    const char* const wanted = count > 1 + inWindow ? arguments[1 + inWindow] : "";
    std::optional<double> worst;
    for (const Row& row : kScreens) {
        if (!std::strstr(row.name, wanted)) continue;
        const auto off = measureApart(row, Drawing::off);
        const auto drawn = off ? measureApart(row, inWindow ? Drawing::inWindow : Drawing::intoMemory) : std::nullopt;
        if (!drawn) return std::fprintf(stderr, "%s could not be measured.\n", row.name), EXIT_FAILURE;
        std::printf("%-24s %6.1f ms with drawing off, %6.1f ms drawn\n", row.name, *off, *drawn);
        std::fflush(stdout);
        worst = std::max(worst.value_or(0), *off);
    }
    if (!worst) return std::fprintf(stderr, "No screen has \"%s\" in its name.\n", wanted), EXIT_FAILURE;
    std::printf("%.1f\n", *worst);
}
