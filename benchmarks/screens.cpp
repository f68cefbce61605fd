// The longest frame of each screen, from the tap until it rests, in milliseconds: with drawing off, where the goal is
// 16, and drawn, where it is 50. The last line is the worst with drawing off. A new screen gets a row in the table.
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <optional>
#include <stdexcept>

#include "benchmarks/PracticeGame.h"

namespace {

enum class From { city, launch };

struct Row {
    const char* name;
    const char* way;   // to where its button is; not measured
    const char* open;  // ends with an `until` of its words, where it has any
    From from = From::city;
};

constexpr const char *kAtLogin = "until \"Home beach\"", *kInProfile = "tap \"Head_girl.png\"";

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
};

double longestFrame(const Row& row, Drawing drawing) {
    PracticeGame game(drawing);
    if (row.from == From::city) game.hurryIntoCity();
    if (row.way) game.hurry(row.way);
    return game.measure(row.open, Until::rest).longest;
}

// In a process of its own, so that no screen finds pictures, letters or tables that another has paid for.
std::optional<double> measureApart(const Row& row, Drawing drawing) {
    int ends[2];
    if (pipe(ends) != 0) return std::perror("pipe"), std::nullopt;
    double longest = 0;
    const pid_t child = fork();
    if (child == 0) {
        try {
            longest = longestFrame(row, drawing);
            _exit(write(ends[1], &longest, sizeof longest) == sizeof longest ? EXIT_SUCCESS : EXIT_FAILURE);
        } catch (const std::runtime_error& error) {
            std::fprintf(stderr, "%s: %s\n", row.name, error.what());
            _exit(EXIT_FAILURE);
        }
    }
    close(ends[1]);
    const bool isTold = read(ends[0], &longest, sizeof longest) == sizeof longest;
    close(ends[0]);
    waitpid(child, nullptr, 0);
    return isTold ? std::optional(longest) : std::nullopt;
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
