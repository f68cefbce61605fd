// The longest frame of each screen, from the tap until it rests, in milliseconds: with drawing off, where the goal is
// 16, and drawn, where it is 50. The last line is the worst with drawing off. A new screen gets a row in the table.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <optional>

#include "Classes/framework/Features.h"
#include "benchmarks/Battles.h"
#include "benchmarks/PracticeGame.h"

namespace {

enum class From { city, launch, card, challenge };  // of the first field, which is won within seconds

struct Row {
    const char* name;
    const char* way;   // to where its button is; not measured
    const char* open;  // ends with an `until` of its words, where it has any
    From from = From::city;
};

constexpr const char *kAtLogin = "until \"Home beach\"", *kInProfile = "tap \"Head_girl.png\"";
constexpr const char *kInBattle = "until \"1/1\"", *kAtResult = "until \"Stats\" 30";
constexpr int kFirstField = 1410001, kMedic = 102004;

const Row kScreens[] = {
    {"login", nullptr, kAtLogin, From::launch},
    {"servers", kAtLogin, "tap \"Home beach\" \n until \"Recent\"", From::launch},
    {"loading and city", kAtLogin, "tap \"Login_GO_N.png\" \n until \"Lv.\"", From::launch},
    {"new commander", "key back \n tap \"Switch\" \n until \"Home beach\"",
     "tap \"Login_GO_N.png\" \n gone \"Home beach\""},
    {"back to login", "key back", "tap \"Log out\" \n until \"Home beach\""},
    {"leave the game", "", "key back \n until \"Leave the game?\""},
    {"menu", "", "tap \"Menu_Show_N.png\""},
    {"challenges", "", "tap \"Main_Challenge_N.png\" \n until \"Tower\""},
    {"stamina", "", "hold 260 608 1.5"},
    {"buy stamina", "", "tap \"Main_Oil_N.png\" \n until \"stamina\""},
    {"not open yet", "", "tap \"Main_Gold_N.png\" \n until \"尚未开放\""},
    {"profile", "", "tap \"Head_girl.png\" \n until \"Experience\""},
    {"portraits", kInProfile, "tap \"Portrait\" \n until \"Commander\""},
    {"settings", kInProfile, "tap \"Settings\" \n until \"Music\""},
    {"soldier card", nullptr, "until \"Medic\"", From::card},
    {"battle and walk-in", nullptr, "until \"1/1\" \n wait 4", From::challenge},
    {"pause", kInBattle, "tap \"Battle_Pause_N.png\" \n until \"Paused\"", From::challenge},
    {"result", kInBattle, "until \"Stats\" 30", From::challenge},
    {"statistics", kAtResult, "tap \"Stats\" \n until \"Our army\"", From::challenge},
    {"back to the city", kAtResult, "tap \"OK\" \n until \"Lv.\" \n gone \"Stats\"", From::challenge},
};

double longestFrame(const Row& row, Drawing drawing) {
    PracticeGame game(drawing);
    if (row.from != From::launch) game.hurryIntoCity();
    if (row.from == From::challenge) challenge(kFirstField);
    if (row.from == From::card) features().soldierCard(kMedic);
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
