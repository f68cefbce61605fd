#include "engine/app/MainThread.h"

#include <mutex>
#include <vector>

namespace engine {

static std::mutex mutex;
static std::vector<std::function<void()>> calls;

void runOnMainThread(std::function<void()> call) {
    std::lock_guard<std::mutex> lock(mutex);
    calls.push_back(std::move(call));
}

static std::vector<std::function<void()>> takeCalls() {
    std::lock_guard<std::mutex> lock(mutex);
    std::vector<std::function<void()>> taken;
    taken.swap(calls);
    return taken;
}

void runPostedCalls() {
    for (const auto& call : takeCalls()) call();
}

void dropPostedCalls() { takeCalls(); }

}  // namespace engine
