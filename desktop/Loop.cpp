#include "desktop/Loop.h"

#include <chrono>
#include <thread>
#include <utility>

#include "desktop/Events.h"
#include "engine/app/Application.h"
#include "engine/app/Director.h"
#include "engine/app/MainThread.h"
#include "engine/app/PendingWork.h"

using namespace engine;
using Time = std::chrono::steady_clock;
using Seconds = std::chrono::duration<double>;

namespace {

constexpr double kLongestFrame = 0.25;  // whatever takes longer was a stall, for which nobody makes up
constexpr double kDisplayBeat = 0.002;  // frames this close to the interval are the display's own and not held up
constexpr double kPatience = 5;         // real seconds for work that others do; after that it had better be seen
constexpr double kCoveredShare = 0.6;   // of a frame's time, for those that nobody sees; the rest is for drawing
constexpr float kFastFrame = 1.0f / 60;

bool leaving = false;

// Goes by the display where it shows about as many frames as the game asks for, else by the clock.
class Beat {
public:
    // Waits for the next frame; answers the seconds since the last one.
    double next() {
        const Seconds interval(director().animationInterval());
        due_ += std::chrono::duration_cast<Time::duration>(interval);
        if (due_ - Time::now() > Seconds(kDisplayBeat))
            std::this_thread::sleep_until(due_);
        else
            due_ = Time::now();
        const double passed = Seconds(Time::now() - last_).count();
        last_ = Time::now();
        return passed > kLongestFrame ? interval.count() : passed;
    }

private:
    Time::time_point last_ = Time::now(), due_ = last_;
};

// The window's news; answers whether the game goes on.
bool follow(Surface* window, WindowState& state) {
    if (!window) return true;
    const bool wasHidden = state.hidden;
    readEvents(window->width(), window->height(), state);
    if (std::exchange(state.isStale, false)) {
        window->aim();
        director().redraw();
    }
    if (state.hidden != wasHidden)
        state.hidden ? application().enteredBackground() : application().willEnterForeground();
    return !state.closed;
}

// Answers whether there is a new picture to be shown.
bool step(ScriptPlayer* script, float seconds) {
    if (script) script->step(seconds);
    return (!script || !script->isOver()) && director().step(seconds);
}

// What comes one a frame would wait for the display, and a player for that; in a hidden window for hours.
void stepCovered() {
    const auto begin = Time::now();
    const double share = director().animationInterval() * kCoveredShare;
    for (double left = share; left > 0 && director().isCovered() && awaitCallForFrame(left);) {
        director().stepCovered();
        left = share - Seconds(Time::now() - begin).count();
    }
}

}  // namespace

int playGame(Surface* window, bool fast, ScriptPlayer* script) {
    Beat beat;
    for (WindowState state; !leaving;) {
        const float seconds = fast ? 0 : static_cast<float>(beat.next());
        if (!follow(window, state)) break;  // after the wait, or a touch would be a frame late
        const bool isNew = fast ? stepFast(script) : step(script, seconds);
        if (script && script->isOver()) return script->exitCode();
        if (window && isNew) window->present();
        if (!fast) stepCovered();
    }
    return 0;
}

void leaveGame() { leaving = true; }

bool stepFast(ScriptPlayer* script) {
    // Work that hangs is seen hanging: from then on the game goes at the pace of the clock.
    static bool hangs = false;
    hangs = !PendingWork::wait(hangs ? kFastFrame : kPatience);
    return step(script, kFastFrame);
}
