#include "desktop/Loop.h"

#include <chrono>
#include <thread>

#include "desktop/Events.h"
#include "engine/app/Application.h"
#include "engine/app/Director.h"
#include "engine/app/PendingWork.h"

using namespace engine;
using Time = std::chrono::steady_clock;
using Seconds = std::chrono::duration<double>;

namespace {

constexpr double kLongestFrame = 0.25;  // whatever takes longer was a stall, for which nobody makes up
constexpr double kDisplayBeat = 0.002;  // frames this close to the interval are the display's own and not held up
constexpr double kPatience = 5;         // real seconds for work that others do; after that it had better be seen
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
    if (state.hidden != wasHidden)
        state.hidden ? application().enteredBackground() : application().willEnterForeground();
    return !state.closed;
}

void step(ScriptPlayer* script, float seconds) {
    if (script) script->step(seconds);
    if (!script || !script->isOver()) director().step(seconds);
}

}  // namespace

int playGame(Surface* window, bool fast, ScriptPlayer* script) {
    Beat beat;
    for (WindowState state; follow(window, state) && !leaving;) {
        if (fast)
            stepFast(script);
        else
            step(script, static_cast<float>(beat.next()));
        if (script && script->isOver()) return script->exitCode();
        if (window && !director().isStopped()) window->present();
    }
    return 0;
}

void leaveGame() { leaving = true; }

void stepFast(ScriptPlayer* script) {
    // Work that hangs is seen hanging: from then on the game goes at the pace of the clock.
    static bool hangs = false;
    hangs = !PendingWork::wait(hangs ? kFastFrame : kPatience);
    step(script, kFastFrame);
}
