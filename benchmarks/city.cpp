// A returning player's way into the city, in real time and with every frame drawn. Arguments: the screen's width and
// height. At rest only a frame that hears the server's heartbeat may allocate.
#include <GLES2/gl2.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "Classes/Game.h"
#include "Classes/Network/Request.h"
#include "Classes/framework/GameApplication.h"
#include "desktop/DesktopChannel.h"
#include "desktop/DesktopPlatform.h"
#include "desktop/ScriptPlayer.h"
#include "engine/app/Director.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/draw/Renderer.h"
#include "engine/files/Files.h"
#include "server/machinery/Players.h"
#include "server/machinery/Process.h"
#include "server/player/Units.h"

using namespace engine;
using Time = std::chrono::steady_clock;

static thread_local int allocations = 0;

[[gnu::noinline]] void* operator new(size_t size) { return ++allocations, std::malloc(size); }
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {

constexpr float kFrame = 1.0f / 60;
constexpr int kRestFrames = 600;

double millisecondsSince(Time::time_point start) {
    return std::chrono::duration<double, std::milli>(Time::now() - start).count();
}

// Plays frames at the display's pace until `isOver`, and prints how long they took.
void measure(const char* title, const std::function<bool(float seconds)>& isOver) {
    const Time::time_point begin = Time::now();
    double longest = 0, sum = 0;
    int frames = 0, allocating = 0;
    for (float seconds = kFrame; !isOver(seconds); ++frames) {
        const Time::time_point start = Time::now();
        allocations = 0;
        director().step(seconds);
        glFinish();
        allocating += allocations > 0;
        longest = std::max(longest, millisecondsSince(start));
        sum += millisecondsSince(start);
        std::this_thread::sleep_until(start + std::chrono::duration<float>(kFrame));
        seconds = static_cast<float>(millisecondsSince(start) / 1000);
    }
    std::printf("%-28s %6.0f ms; a frame %5.1f ms, the longest %5.1f ms; %d of %d allocate\n", title,
                millisecondsSince(begin), sum / frames, longest, allocating, frames);
}

void measureScript(const char* title, const std::string& source) {
    std::vector<ScriptCommand> commands;
    readScript(source, commands);
    ScriptPlayer script(std::move(commands), files().writablePath(), [] { return Image{}; });
    measure(title, [&](float seconds) { return script.step(seconds), script.isOver(); });
    if (script.failure().empty()) return;
    std::fprintf(stderr, "%s\n", script.failure().c_str());
    std::_Exit(EXIT_FAILURE);
}

void makeVeteran() {
    server::Players players;
    server::Player& player = players.ofAccount("veteran");
    player.guid = player.name = "veteran";
    player.icon = "Head_girl";
    player.level = 30;
    for (const int id : {102001, 102002, 102003, 102004, 102006, 102007, 102011}) {
        player.soldiers.push_back(server::recruit(id, std::to_string(id)));
        player.formation.soldiers.push_back(player.soldiers.back().guid);
    }
}

void walk() {
    bool hasData = false, isOpen = false;
    const Ref<Node> watcher(Node::create());
    measureScript("to the start button", "until \"Home beach\" \n tap \"Login_GO_N.png\"");
    observe(watcher, RuvEntity::CRT_STC_SendInfoFinish, [&] { hasData = true; });
    measure("to the player's data", [&](float) { return hasData; });
    notifications().observe(watcher, "MSG_NewerGuide_PlaySound", [&](Object*) { isOpen = true; });
    measure("from there to open doors", [&](float) { return isOpen; });
    measureScript("menu and challenges", R"(tap "Menu_Show_N.png"
                                            wait 2
                                            tap "Menu_Close_N.png"
                                            tap "Main_Challenge_N.png"
                                            tap "Public_Btn_FanHui_N.png"
                                            wait 5)");
    int frames = 0;
    measure("at rest", [&](float) { return ++frames > kRestFrames; });
}

int play(int width, int height) {
    makeVeteran();
    std::string error;
    const int port = server::startPracticeServer(error);
    const auto surface = port ? openOffscreen(width, height, {}, error) : nullptr;
    if (!surface) return std::fprintf(stderr, "%s\n", error.c_str()), EXIT_FAILURE;
    DesktopPlatform platform(*surface, {{"account", "veteran"}, {"server", "127.0.0.1:" + std::to_string(port)}});
    setPlatform(&platform);
    DesktopChannel channel([] {});
    U8SDKInterface::setInstance(&channel);
    Renderer renderer(width, height, true);
    director().setRenderer(&renderer);
    director().setFrameSize({static_cast<float>(width), static_cast<float>(height)});
    gameApplication().setFirstScene(startGame);
    if (application().launched()) walk();
    director().shutDown();
    director().setRenderer(nullptr);
    return EXIT_SUCCESS;
}

}  // namespace

int main(int count, char** arguments) {
    std::string folder = std::filesystem::temp_directory_path() / "kov-city-XXXXXX";
    if (!mkdtemp(folder.data())) return std::perror(folder.c_str()), EXIT_FAILURE;
    files().setSearchPaths({RESOURCES});
    files().setWritablePath(folder);
    setLogSink([](LogLevel, const std::string&) {});
    const int code = count > 2 ? play(std::atoi(arguments[1]), std::atoi(arguments[2])) : play(1136, 640);
    std::filesystem::remove_all(folder);
    return code;
}
