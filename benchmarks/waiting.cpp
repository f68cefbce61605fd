// What a player waits for, and what a still screen costs, in a window and at the pace of the real game. A script, which
// may be given, leads through it: each opening of the doors tells how long the last touch has waited for it, and each
// `shot` how much of a core goes on while the screen just stands there.
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "benchmarks/LaunchedGame.h"
#include "engine/base/Notifications.h"
#include "engine/nodes/Node.h"
#include "server/Veteran.h"
#include "server/machinery/Process.h"

using namespace engine;
using Time = std::chrono::steady_clock;
using Seconds = std::chrono::duration<double>;

namespace {

constexpr const char* kWay = R"(
until "Home beach"
wait 3
shot login
tap "Login_GO_N.png"
until "Lv." 30
wait 2
tap "Menu_Show_N.png"
tap "Menu_Bag_N.png"
until "Supplies"
wait 2
shot bag
tap "Public_Btn_FanHui_N.png"
tap "Main_Chapter_N.png"
tap "Dung_EnterNormal_N.png"
tap "Image/Dungeons/BattleField/BFBuilding_Suburb.png"
until "May drop"
tap "i18n/Image/PublicUI/Public_V2_Fight_N.png"
until "1/" 30
wait 2
)";

int startServer() {
    std::string error = server::addVeteran(kAccount);
    const int port = error.empty() ? server::startPracticeServer(error) : 0;
    if (port == 0) throw std::runtime_error(error);
    return port;
}

void play(LaunchedGame& game, const ScriptCommand& command) {
    ScriptPlayer script({command}, "", [] { return Image{}; });
    playGame(&game.surface(), false, &script);
    if (!script.failure().empty()) throw std::runtime_error(script.failure());
}

std::string nameOf(const ScriptCommand& command) { return std::filesystem::path(command.text).stem(); }

// Of the processor's time, all threads of the game together.
double shareOfACore(LaunchedGame& game) {
    ScriptCommand wait;
    wait.name = "wait";
    wait.numbers = {4};
    const Time::time_point begin = Time::now();
    const std::clock_t spent = std::clock();
    play(game, wait);
    return static_cast<double>(std::clock() - spent) / CLOCKS_PER_SEC / Seconds(Time::now() - begin).count();
}

std::vector<ScriptCommand> readWay(const char* file) {
    std::vector<ScriptCommand> way;
    std::ifstream given(file ? file : "");
    const std::string error = readScript(file ? std::string(std::istreambuf_iterator<char>(given), {}) : kWay, way);
    if (way.empty()) throw std::runtime_error(error.empty() ? "There is no such script." : error);
    return way;
}

}  // namespace

int main(int count, char** arguments) try {
    const std::vector<ScriptCommand> way = readWay(count > 1 ? arguments[1] : nullptr);
    const DataFolder folder;
    const int port = startServer();
    LaunchedGame game(Drawing::inWindow, port);

    std::string touched;
    Time::time_point touch;
    const Ref<Node> watcher(Node::create());
    notifications().observe(watcher, "MSG_NewerGuide_PlaySound", [&](Object*) {
        std::printf("%5.2f s from %s to open doors\n", Seconds(Time::now() - touch).count(), touched.c_str());
    });
    for (const ScriptCommand& command : way) {
        if (command.name == "shot") {
            std::printf("%5.1f %% of a core at rest: %s\n", 100 * shareOfACore(game), nameOf(command).c_str());
        } else {
            play(game, command);
        }
        if (command.name == "tap") touched = nameOf(command), touch = Time::now();
        std::fflush(stdout);
    }
} catch (const std::runtime_error& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return EXIT_FAILURE;
}
