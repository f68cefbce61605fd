/*
 * Lets other threads hand work to the main thread and wake it for a frame. One mutex guards both
 * the list of calls and the wake flag; posting adds a call and then raises the flag.
 */
#include "engine/app/MainThread.h"

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <utility>
#include <vector>

namespace engine {

static std::mutex mutex;
static std::condition_variable called;
static bool isCalledFor = false;
static std::vector<std::function<void()>> calls;

void callForFrame() {
    std::lock_guard<std::mutex> lock(mutex);
    isCalledFor = true;
    called.notify_one();
}

bool awaitCallForFrame(double seconds) {
    std::unique_lock<std::mutex> lock(mutex);
    // The condition covers waking without cause and a call that came before the wait began.
    called.wait_for(lock, std::chrono::duration<double>(seconds), [] { return isCalledFor; });
    // Lowers the flag as it is read, so several calls before one wait lead to one frame.
    return std::exchange(isCalledFor, false);
}

void runOnMainThread(std::function<void()> call) {
    {
        // The lock ends with this block, because callForFrame takes the same mutex and would
        // otherwise block for ever.
        std::lock_guard<std::mutex> lock(mutex);
        calls.push_back(std::move(call));
    }
    callForFrame();
}

static std::vector<std::function<void()>> takeCalls() {
    std::lock_guard<std::mutex> lock(mutex);
    std::vector<std::function<void()>> taken;
    taken.swap(calls);
    return taken;
}

void runPostedCalls() {
    // The list is taken out first and run without the lock, so a call may post another, which
    // waits for the next round.
    for (const auto& call : takeCalls()) call();
}

void dropPostedCalls() { takeCalls(); }

}  // namespace engine
