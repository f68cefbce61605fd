#pragma once
#include <functional>

namespace engine {

// A frame takes over one thing of each kind: a message, a decoded file, a step of loading. Whoever has one ready for
// the next frame calls for it, which brings that frame at once where nobody sees how many there are. Fit for every
// thread.
void callForFrame();

// Lets a worker thread hand its result over: the call runs on the main thread at the start of a frame, in the order of
// posting. Fit for every thread; capture a Weak only on the main one.
void runOnMainThread(std::function<void()> call);

// The application layer's: waits for such a call, and answers whether one has come since the last wait.
bool awaitCallForFrame(double seconds);

// The director's.
void runPostedCalls();
void dropPostedCalls();

}  // namespace engine
