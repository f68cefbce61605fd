// A long evening, with all screens and all kinds of battle, three times over. Whatever still grows after the first
// round is a leak; the last line says what does, or that nothing does. With --undrawn it takes less than a minute, and
// doesn't see what drawing leaves behind.
#include <malloc.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <stdexcept>

#include "Classes/Network/Request.h"
#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/overlays/BattleTalkLayer.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "benchmarks/Battles.h"
#include "benchmarks/ScreenRows.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"
#include "engine/base/Scheduler.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/Texture.h"
#include "msgcode.pb.h"

using namespace engine;

namespace {

bool isIn(KovLayerIndex scene) { return scenes().getCurrentSceneIndex() == scene; }

void await(PracticeGame& game, const std::function<bool()>& isSo) {
    constexpr int kPatience = 1000;
    for (int n = 0; !isSo(); ++n) {
        if (n == kPatience) throw std::runtime_error("it takes too long");
        game.hurry("wait 0.5");
    }
}

// --- between two screens ---

// Everything begins anew at the login.
void logOut(PracticeGame& game) {
    // Who creates a commander plays under the second account.
    const std::string way = isIn(KovLayerIndex::commanderScene) ? "Switch" : "Log out";
    game.hurry("key back \n tap \"" + way + "\" \n wait 0.5 \n " + kAtLogin);
    game.startOver();
}

void returnToCity(PracticeGame& game) {
    while (scenes().getCurrentPopupLayer()) scenes().popPopupLayer();
    scenes().popToView(KovLayerIndex::mainView);
    if (features().isMainMenuOpen()) game.hurry("tap \"Menu_Close_N.png\"");
}

// The same city, but the line breaks, and the player who comes back has everything again.
void reconnect(PracticeGame& game) {
    returnToCity(game);
    game.startOver();
    bool isBack = false;
    const Ref<Node> listener(Node::create());
    observe(listener, RuvEntity::CRT_STC_SendInfoFinish, [&] { isBack = true; });
    game.session().connection.close();
    await(game, [&] { return isBack; });
    game.hurry("wait 10");  // the game gives up a line that breaks again and again
    returnToCity(game);     // from what the new data has opened
}

// --- what the player does ---

void visit(PracticeGame& game, const ScreenRow& row) {
    approach(game, row);
    game.hurry(row.open);
}

void followFirstBattle(PracticeGame& game) {
    game.hurry(R"(until "Tap here for an air strike!" 60
                  tap "Skill_AirStrike.png"
                  until "Throw the shock grenade!" 60
                  tap "Skill_ShockGrenade.png"
                  until "Call the repair crew!" 60
                  tap "Skill_RepairCrew.png"
                  until "Fire the rail gun!" 60
                  tap "Skill_RailGun.png"
                  until "Medic" 60
                  tap "OK"
                  until "Gunner"
                  tap "OK")");
}

void fight(PracticeGame& game, const BattleKind& kind) {
    battle().setbIsAutoBattle(true);
    kind.start(game);
    await(game, [] { return isIn(KovLayerIndex::battleScene); });
    if (kind.from == From::launch) followFirstBattle(game);
    await(game, [] { return showsResult() || !isIn(KovLayerIndex::battleScene); });
    if (showsResult()) game.hurry(kLeaveResult);
    await(game, [] { return isIn(KovLayerIndex::mainScene); });
}

// Stories wait for a tap.
void tapTalk() {
    if (auto* const talk = dynamic_cast<BattleTalkLayer*>(scenes().getCurrentPopupLayer())) talk->didTouched();
}

template <class Row, class Call>
void forAll(const std::vector<Row>& rows, bool inCity, Call call) {
    for (const Row& row : rows) {
        if ((row.from == From::city) != inCity) continue;
        try {
            call(row);
        } catch (const std::runtime_error& error) {
            throw std::runtime_error(std::string(row.name) + ": " + error.what());
        }
    }
}

// Two halves, each of which ends in the resting city.

void stayLoggedIn(PracticeGame& game) {
    if (!isIn(KovLayerIndex::mainScene)) game.hurryIntoCity();
    forAll(kScreens, true, [&](const ScreenRow& row) { reconnect(game), visit(game, row); });
    forAll(kBattles, true, [&](const BattleKind& kind) { reconnect(game), fight(game, kind); });
    reconnect(game);
}

void comeAndGo(PracticeGame& game) {
    forAll(kScreens, false, [&](const ScreenRow& row) { logOut(game), begin(game, row.from), visit(game, row); });
    forAll(kBattles, false, [&](const BattleKind& kind) { logOut(game), fight(game, kind); });
    logOut(game);
    game.hurryIntoCity();
}

// --- what is left of it ---

constexpr std::array kNames{"objects", "observers", "timers", "sheets", "MB of pictures", "MB of memory"};
using Stock = std::array<double, kNames.size()>;

#ifdef __SANITIZE_ADDRESS__
// What is freed stays in the process for a while.
extern "C" size_t __sanitizer_get_current_allocated_bytes();
double megabytes() { return static_cast<double>(__sanitizer_get_current_allocated_bytes()) / 1e6; }
#else
double megabytes() { return residentMegabytes(); }
#endif

Stock takeStock() {
    textures().dropUnused();
    const size_t observers = notifications().count();  // first, since it lets go of objects
    malloc_trim(0);
    return {static_cast<double>(Object::livingObjects()),       static_cast<double>(observers),
            static_cast<double>(scheduler().count()),           static_cast<double>(frames().users()),
            static_cast<double>(textures().pixels()) * 4 / 1e6, megabytes()};
}

// Any growth of a count tells. A buffer may reach its longest in a later round, but only a leak takes more memory in
// each of them.
bool hasGrown(const std::vector<Stock>& rounds, size_t number) {
    constexpr double kNoise = 0.15;  // MB
    size_t higher = 0, steps = 0;
    for (size_t n = 1; n < rounds.size(); ++n) {
        higher += rounds[n][number] > rounds[0][number];
        steps += rounds[n][number] > rounds[n - 1][number] + kNoise;
    }
    const bool isMemory = number + 1 == kNames.size();
    return isMemory ? steps + 1 == rounds.size() : higher > 0;
}

bool play(PracticeGame& game, const char* title, void (*half)(PracticeGame& game)) {
    constexpr int kRounds = 3;
    std::vector<Stock> rounds;
    while (rounds.size() < kRounds) {
        half(game);
        rounds.push_back(takeStock());
        std::printf("%s, round %zu, %d frames:", title, rounds.size(), game.frames());
        for (size_t n = 0; n < kNames.size(); ++n) std::printf("  %.6g %s", rounds.back()[n], kNames[n]);
        std::printf("\n");
        std::fflush(stdout);
    }
    bool grows = false;
    for (size_t n = 0; n < kNames.size(); ++n) {
        if (!hasGrown(rounds, n)) continue;
        std::printf("%s, there are %g more %s than after the first round.\n", title,
                    rounds.back()[n] - rounds.front()[n], kNames[n]);
        grows = true;
    }
    return grows;
}

}  // namespace

int main(int count, char** arguments) try {
    std::tm evening = wallClock().local();
    evening.tm_hour = 21;  // no new day may come between two rounds
    wallClock().set(static_cast<double>(std::mktime(&evening)));
    PracticeGame game(count > 1 && std::strcmp(arguments[1], "--undrawn") == 0 ? Drawing::off : Drawing::intoMemory);
    scheduler().every(&scenes(), "talk", 0.5f, [](float) { tapTalk(); });
    bool grows = play(game, "On one login", stayLoggedIn);
    grows |= play(game, "With many logins", comeAndGo);
    if (!grows) std::puts("Nothing grows.");
    return grows ? EXIT_FAILURE : EXIT_SUCCESS;
} catch (const std::runtime_error& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return EXIT_FAILURE;
}
