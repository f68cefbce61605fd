#pragma once

namespace engine {

// Work that goes on beside the frames: a request, a download, a picture on the loader's thread. Whoever drives the
// frames faster than real time lets it end before each of them, so that no time-out races the machine. Hold one from
// before the work begins until its result waits for the main thread. Fit for every thread.
class PendingWork {
public:
    PendingWork();
    ~PendingWork();
    PendingWork(const PendingWork&) = delete;
    PendingWork& operator=(const PendingWork&) = delete;

    // Blocks until there is none; false when there still is some after these seconds of real time.
    static bool wait(double seconds);
};

}  // namespace engine
