#pragma once
#include <functional>

namespace engine {

// Lets a worker thread hand its result over: the call runs on the main thread at the start of a frame, in the order of
// posting. Fit for every thread; capture a Weak only on the main one.
void runOnMainThread(std::function<void()> call);

// The director's.
void runPostedCalls();
void dropPostedCalls();

}  // namespace engine
