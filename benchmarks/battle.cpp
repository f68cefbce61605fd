// The last line is how many times faster than played a chapter battle of three waves runs with drawing off, where the
// goal is 1000, and the longest drawn frame of the busiest battles in milliseconds, where it is 50. With the name of a
// kind, that battle is played by hand instead.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <stdexcept>

#include "Classes/battle/KovBattleManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "benchmarks/Battles.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"
#include "engine/base/Random.h"

using namespace RuvEntity;

namespace {

int playByHand(const char* name) {
    std::string names;
    for (const BattleKind& kind : kBattles) {
        names += std::string(" ") + kind.name;
        if (std::strcmp(kind.name, name) != 0) continue;
        PracticeGame game(Drawing::inWindow);
        begin(game, kind.from);
        kind.start(game);
        game.playByHand();
        return EXIT_SUCCESS;
    }
    throw std::runtime_error("The kinds of battle are:" + names);
}

// --- measured ---

// The commander casts by himself, and nobody waits for a tap on a story.
void enterCity(PracticeGame& game) {
    game.player().passed[kLastField].stars = 1;
    game.hurryIntoCity();
    battle().setbIsAutoBattle(true);
    engine::seedRandom(1);
}

// The last field, with monsters who are a match for the veteran's soldiers.
server::Encounter evenEncounter(PracticeGame& game) {
    server::Encounter encounter = server::encounterOn(kLastField);
    encounter.level = game.player().soldiers.front().level;
    return encounter;
}

FrameTimes passDoors(PracticeGame& game) {
    bool areOpen = false;
    const engine::Ref<engine::Node> watcher(engine::Node::create());
    engine::notifications().observe(watcher, "MSG_NewerGuide_PlaySound", [&](engine::Object*) { areOpen = true; });
    const FrameTimes times = game.measure([&](float) { return areOpen; });
    if (scenes().getCurrentSceneIndex() != KovLayerIndex::battleScene) throw std::runtime_error("no battle starts");
    return times;
}

// The median of some fights, each from the open doors to the result.
double timesFasterUndrawn() {
    constexpr int kFights = 5;
    PracticeGame game(Drawing::off);
    enterCity(game);
    std::vector<double> factors;
    for (int fight = 1; fight <= kFights; ++fight) {
        startEncounter(game, BST_Chapter, evenEncounter(game));
        passDoors(game);
        const double begin = engine::wallClock().now();
        factors.push_back(game.race(showsResult));
        const double played = engine::wallClock().now() - begin;
        if (battle().getnBatchIndex() != 2) throw std::runtime_error("the battle has ended before its third wave");
        game.hurry(kLeaveResult);
        std::printf("chapter battle %d, undrawn: %3.0f s of play, %5.0f times faster; %3.0f MB back in the city\n",
                    fight, played, factors.back(), residentMegabytes());
    }
    std::sort(factors.begin(), factors.end());
    return factors[kFights / 2];
}

// From the start message until the result rests, at double speed, in a game that has never fought.
double longestDrawnFrame(const char* title, void (*start)(PracticeGame& game)) {
    PracticeGame game(Drawing::intoMemory);
    enterCity(game);
    battle().setbIsAddSpeed(true);
    start(game);
    const FrameTimes doors = passDoors(game), fight = game.measure([](float) { return showsResult(); });
    const FrameTimes result = game.measure("until \"Stats\"", Until::rest);
    std::printf("%s, drawn: %.1f s and %d frames to open doors, then %.0f s at %.1f ms a frame\n", title,
                doors.total / 1000, doors.frames, fight.total / 1000, fight.mean);
    std::printf("    the longest frame: %.1f ms at the doors, %.1f in the fight, %.1f at the result\n", doors.longest,
                fight.longest, result.longest);
    return std::max({doors.longest, fight.longest, result.longest});
}

// Each wave is filled up with the other monsters of the last field.
void startFullWaves(PracticeGame& game) {
    constexpr size_t kFullWave = 10;
    server::Encounter encounter = server::encounterOn(kLastField);
    std::vector<int> kinds;
    for (const std::vector<int>& wave : encounter.waves) kinds.insert(kinds.end(), wave.begin(), wave.end());
    for (std::vector<int>& wave : encounter.waves) {
        while (wave.size() < kFullWave) wave.push_back(kinds[wave.size() % kinds.size()]);
    }
    startEncounter(game, BST_Chapter, encounter);
}

int measure() {
    const auto faster = runApart(timesFasterUndrawn);
    const auto arena =
        runApart([] { return longestDrawnFrame("arena", [](PracticeGame& game) { startDuel(game, BST_Area); }); });
    const auto waves = runApart([] { return longestDrawnFrame("full waves", startFullWaves); });
    if (!faster || !arena || !waves) return EXIT_FAILURE;
    std::printf("%.0f %.1f\n", *faster, std::max(*arena, *waves));
    return EXIT_SUCCESS;
}

}  // namespace

int main(int count, char** arguments) try {
    return count > 1 ? playByHand(arguments[1]) : measure();
} catch (const std::runtime_error& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return EXIT_FAILURE;
}
