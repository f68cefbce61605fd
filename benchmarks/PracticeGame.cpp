/*
 * Runs the real game and a practice server by turns on one thread, so that the server's work stays
 * out of a frame's time. A Walk plays a script and is asked before each frame whether to stop. The
 * loop comes in three paces: measure keeps to 1/60 s and times single frames, hurry takes longer
 * fixed steps until the screen rests, and race never pauses and counts processor time. The global
 * operator new is replaced to count allocations, which measure reads after each frame.
 */
#include "benchmarks/PracticeGame.h"

#include <GLES2/gl2.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <fstream>
#include <new>
#include <stdexcept>
#include <thread>

#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/screens/KovWaitNetLayer.h"
#include "desktop/Events.h"
#include "desktop/ScriptPlayer.h"
#include "engine/app/Director.h"
#include "engine/app/PendingWork.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Scheduler.h"
#include "engine/files/Files.h"
#include "server/Veteran.h"
#include "server/machinery/Limits.h"
#include "server/machinery/Tables.h"

using namespace engine;
using Time = std::chrono::steady_clock;

// One count to a thread, so what other threads allocate meanwhile isn't charged to the frame.
static thread_local int allocations = 0;

[[gnu::noinline]] void* operator new(size_t size) { return ++allocations, std::malloc(size); }
[[gnu::noinline]] void* operator new(size_t size, const std::nothrow_t&) noexcept { return operator new(size); }
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {

// A hurried frame is worth three normal ones.
constexpr float kFrame = 1.0f / 60, kHurriedFrame = 0.05f;
constexpr float kRest = 0.5f;  // seconds; longer than a view slides
constexpr float kPatience = 20;

double millisecondsSince(Time::time_point start) {
    return std::chrono::duration<double, std::milli>(Time::now() - start).count();
}

bool isBusy() {
    // Looks at the direct children of the device layer; a wait layer that is there but hidden
    // doesn't count.
    const auto& layers = scenes().getpDeviceLayer()->children();
    return scenes().IsBlockState() || std::any_of(layers.begin(), layers.end(), [](const Ref<Node>& layer) {
               return dynamic_cast<const KovWaitNetLayer*>(layer.get()) && layer->isVisible();
           });
}

// Plays a script frame by frame, and answers whether it is over.
class Walk {
public:
    Walk(const std::string& script, Until until)
        : player_(read(script), files().writablePath(), [] { return Image{}; }), until_(until) {}

    bool operator()(float seconds) {
        player_.step(seconds);
        if (!player_.failure().empty()) throw std::runtime_error(player_.failure());
        // With Until::itsEnd the last command ends the walk; otherwise the wait for rest begins
        // here.
        if (!player_.isOver() || until_ == Until::itsEnd) return player_.isOver();
        // Counts from the script's end, so a long script doesn't use up the patience.
        if ((waited_ += seconds) > kPatience) throw std::runtime_error("the game doesn't come to rest");
        // A single busy frame starts the rest anew. At 0.05 s a frame it takes about ten quiet
        // ones in a row.
        rested_ = isBusy() ? 0 : rested_ + seconds;
        return rested_ >= kRest;
    }

private:
    static std::vector<ScriptCommand> read(const std::string& script) {
        std::vector<ScriptCommand> commands;
        if (const std::string error = readScript(script, commands); !error.empty()) throw std::runtime_error(error);
        return commands;
    }

    ScriptPlayer player_;
    Until until_;
    float waited_ = 0, rested_ = 0;
};

double threadSeconds() {
    timespec time;
    // Processor time of the calling thread alone: sleeping and the work of other threads don't
    // count.
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

}  // namespace

PracticeGame::PracticeGame(Drawing drawing, int width, int height) : drawing_(drawing) {
    server_ = new server::PracticeServer;
    if (!server_->failure().empty()) throw std::runtime_error(server_->failure());
    server_->bringsMonsters = false;
    server::makeVeteran(player());
    // The server must be up by now, as the game is launched with its port.
    game_.emplace(drawing, server_->port(), width, height);
    // Otherwise present could wait for the display, and that wait would be counted as the frame's.
    game_->surface().setVerticalSync(false);
}

void PracticeGame::frame(float seconds) {
    ++frames_;
    WindowState window;
    if (drawing_ == Drawing::inWindow) readEvents(game_->surface().width(), game_->surface().height(), window);
    // When the director has drawn nothing, there is nothing to present.
    if (!director().step(seconds)) return;
    game_->surface().present();
    // Waits until the commands are carried out, so that the time taken includes the drawing
    // itself.
    glFinish();
}

FrameTimes PracticeGame::measure(const std::function<bool(float seconds)>& isOver) {
    FrameTimes times;
    const Time::time_point begin = Time::now();
    for (float seconds = kFrame; !isOver(seconds); ++times.frames) {
        const Time::time_point start = Time::now();
        // Set back after isOver and read before the server's step, so neither of them counts.
        allocations = 0;
        frame(seconds);
        const double took = millisecondsSince(start);
        times.allocating += allocations > 0;
        times.longest = std::max(times.longest, took);
        // A running mean; frames is still the number before this one. With 10 and then 20 ms: 10 +
        // (20 - 10) / 2 = 15.
        times.mean += (took - times.mean) / (times.frames + 1);
        server_->step();
        // Returns at once when the frame has overrun.
        std::this_thread::sleep_until(start + std::chrono::duration<float>(kFrame));
        // The next frame gets the real length of this one, pause included: after 25 ms it is told
        // 0.025 s.
        seconds = static_cast<float>(millisecondsSince(start) / 1000);
    }
    times.total = millisecondsSince(begin);
    return times;
}

FrameTimes PracticeGame::measure(const std::string& script, Until until) { return measure(Walk(script, until)); }

void PracticeGame::hurry(const std::string& script) {
    for (Walk isOver(script, Until::rest); !isOver(kHurriedFrame);) {
        PendingWork::wait(kPatience);
        frame(kHurriedFrame);
        server_->step();
        // For the thread that hears it. Under a clock of its own the game looks for itself.
        if (!wallClock().isDriven()) std::this_thread::sleep_for(server::kStepPause);
    }
}

void PracticeGame::hurryIntoCity() { hurry(std::string(kLogIn) + "\n until \"Lv.\" 20"); }

double PracticeGame::race(const std::function<bool()>& isOver) {
    constexpr int kStretch = 60;         // frames; to read this clock costs as much as one of them
    wallClock().set(wallClock().now());  // so that the server's heartbeat keeps up
    double spent = 0;
    int frames = 0;
    while (!isOver()) {
        const double start = threadSeconds();
        // isOver is asked before each frame here too, so the last stretch may be shorter than
        // sixty.
        for (const int end = frames + kStretch; frames < end && !isOver(); ++frames) frame(kFrame);
        spent += threadSeconds() - start;
        server_->step();
    }
    // 600 frames are 10 s of play; if they took 0.5 s of processor time, the answer is 20.
    return frames * static_cast<double>(kFrame) / spent;
}

void PracticeGame::startOver() {
    // A fixed seed, so that each start draws the same random numbers.
    seedRandom(1);
    files().setSearchPaths({RESOURCES});
    server::forgetTables();
    server::Players& players = server_->players;
    players.world = {};
    players.made.clear();
    players.madeTotals.clear();
    // Last, so that none of the clearing above touches what it makes.
    server::makeVeteran(player());
}

void PracticeGame::playByHand() {
    game_->surface().setVerticalSync(true);
    // playGame runs a loop of its own and doesn't come through frame, so the scheduler steps the
    // server.
    scheduler().everyFrame(server_, "step", [this](float) { server_->step(); });
    playGame(&game_->surface(), false, nullptr);
}

server::Player& PracticeGame::player() { return server_->players.ofAccount(kAccount); }

server::Session& PracticeGame::session() {
    for (server::Session& session : server_->sessions) {
        // A connection without a login has no player yet and is passed over.
        if (session.player) return session;
    }
    throw std::runtime_error("nobody has logged in");
}

double residentMegabytes() {
    double all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    // The second number is in pages: 25600 of 4096 bytes give about 104.9 MB. If the file can't be
    // read, the answer is 0.
    return resident * static_cast<double>(getpagesize()) / 1e6;
}

std::optional<double> runApart(const std::function<double()>& work) {
    int ends[2];
    if (pipe(ends) != 0) return std::perror("pipe"), std::nullopt;
    double result = 0;
    // Text still in the buffer would be copied by fork and printed twice.
    std::fflush(stdout);
    const pid_t child = fork();
    if (child == 0) {
        try {
            result = work();
            std::fflush(stdout);
            // _exit skips the parent's exit handlers and static destructors, and doesn't flush,
            // hence the flush before it.
            _exit(write(ends[1], &result, sizeof result) == sizeof result ? EXIT_SUCCESS : EXIT_FAILURE);
        } catch (const std::runtime_error& error) {
            std::fprintf(stderr, "%s\n", error.what());
            _exit(EXIT_FAILURE);
        }
    }
    // While the parent held this end open, the read below would never see the end of a child that
    // died without writing.
    close(ends[1]);
    const bool isTold = read(ends[0], &result, sizeof result) == sizeof result;
    close(ends[0]);
    waitpid(child, nullptr, 0);
    return isTold ? std::optional(result) : std::nullopt;
}
