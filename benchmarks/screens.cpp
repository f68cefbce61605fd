// The longest frame of each screen, from the tap until it rests, in milliseconds: with drawing off, where the goal is
// 16, and drawn, where it is 50. The last line is the worst with drawing off.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "benchmarks/ScreenRows.h"

static std::optional<double> measureApart(const ScreenRow& row, Drawing drawing) {
    return runApart([&] {
        PracticeGame game(drawing);
        begin(game, row.from);
        approach(game, row);
        return game.measure(row.open, Until::rest).longest;
    });
}

int main(int count, char** arguments) {
    const bool inWindow = count > 1 && std::strcmp(arguments[1], "--window") == 0;
    const char* const wanted = count > 1 + inWindow ? arguments[1 + inWindow] : "";
    std::optional<double> worst;
    for (const ScreenRow& row : kScreens) {
        if (row.name.find(wanted) == std::string::npos) continue;
        const auto off = measureApart(row, Drawing::off);
        const auto drawn = off ? measureApart(row, inWindow ? Drawing::inWindow : Drawing::intoMemory) : std::nullopt;
        if (!drawn) return std::fprintf(stderr, "%s could not be measured.\n", row.name.c_str()), EXIT_FAILURE;
        std::printf("%-24s %6.1f ms with drawing off, %6.1f ms drawn\n", row.name.c_str(), *off, *drawn);
        std::fflush(stdout);
        worst = std::max(worst.value_or(0), *off);
    }
    if (!worst) return std::fprintf(stderr, "No screen has \"%s\" in its name.\n", wanted), EXIT_FAILURE;
    std::printf("%.1f\n", *worst);
}
