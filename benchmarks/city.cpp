// A returning player's way into the city, in real time and with every frame drawn. Arguments: the screen's width and
// height. At rest a frame may allocate only when it hears the server's heartbeat, or a countdown's digits change.
#include <cstdio>
#include <cstdlib>
#include <stdexcept>

#include "Classes/Network/Request.h"
#include "benchmarks/PracticeGame.h"
#include "engine/base/Notifications.h"
#include "engine/nodes/Node.h"
#include "msgcode.pb.h"

using namespace engine;

// Counted in frames rather than seconds, so the rest lasts longer on a slow machine.
constexpr int kRestFrames = 600;

static void print(const char* title, const FrameTimes& times) {
    std::printf("%-28s %6.0f ms; a frame %5.1f ms, the longest %5.1f ms; %d of %d allocate\n", title, times.total,
                times.mean, times.longest, times.allocating, times.frames);
}

// The measurements follow one another in a single game, each starting where the last stopped, so
// their order matters. The watcher is held until the end, and the flags that its callbacks set by
// reference live as long.
static void walk(PracticeGame& game) {
    bool hasData = false, isOpen = false;
    const Ref<Node> watcher(Node::create());
    print("to the start button", game.measure(kLogIn, Until::itsEnd));
    observe(watcher, RuvEntity::CRT_STC_SendInfoFinish, [&] { hasData = true; });
    print("to the player's data", game.measure([&](float) { return hasData; }));
    notifications().observe(watcher, "MSG_NewerGuide_PlaySound", [&](Object*) { isOpen = true; });
    print("from there to open doors", game.measure([&](float) { return isOpen; }));
    // The waits are part of the printed total, and their quiet frames lower the mean. The last one
    // also lets the city settle before the rest is measured.
    print("menu and challenges", game.measure(R"(tap "Menu_Show_N.png"
                                                 wait 2
                                                 tap "Menu_Close_N.png"
                                                 tap "Main_Challenge_N.png"
                                                 tap "Public_Btn_FanHui_N.png"
                                                 wait 5)",
                                              Until::itsEnd));
    int frames = 0;
    // The condition counts its own calls and first holds at the 601st.
    print("at rest", game.measure([&](float) { return ++frames > kRestFrames; }));
}

// The try covers the whole body, so a runtime error while the game is being set up also ends in a
// message and a failure code.
int main(int count, char** arguments) try {
    // Width and height count only as a pair: a single argument is ignored and leaves 1136 by 640.
    const bool hasSize = count > 2;
    PracticeGame game(Drawing::intoMemory, hasSize ? std::atoi(arguments[1]) : 1136,
                      hasSize ? std::atoi(arguments[2]) : 640);
    walk(game);
} catch (const std::runtime_error& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return EXIT_FAILURE;
}
