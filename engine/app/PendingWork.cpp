/*
 * Counts the living objects under one mutex. The destructor that brings the count to zero wakes
 * every waiter, and a wait that finds zero returns at once.
 */
#include "engine/app/PendingWork.h"

#include <chrono>
#include <condition_variable>
#include <mutex>

namespace engine {

static std::mutex mutex;
static std::condition_variable ended;
static int pending = 0;

PendingWork::PendingWork() {
    std::lock_guard<std::mutex> lock(mutex);
    ++pending;
}

PendingWork::~PendingWork() {
    std::lock_guard<std::mutex> lock(mutex);
    if (--pending == 0) ended.notify_all();
}

bool PendingWork::wait(double seconds) {
    std::unique_lock<std::mutex> lock(mutex);
    return ended.wait_for(lock, std::chrono::duration<double>(seconds), [] { return pending == 0; });
}

}  // namespace engine
