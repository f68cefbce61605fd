#pragma once
#include <functional>
#include <string>

namespace engine {

// Sounds and music by file. Without a device everything is silent and still ends in time. Unknown ids, -1 and 0 are ignored.
class Audio {
public:
    static constexpr int kNone = -1;

    int play(const std::string& file, bool loop = false, float volume = 1);  // kNone for an empty or missing file
    void stop(int id);
    void stopAll();
    void setVolume(int id, float volume);
    bool isPlaying(int id) const;
    void onFinish(int id, std::function<void()> finished);  // on the main thread, when it has played to its end
    void uncache(const std::string& file);
    void pauseAll();
    void resumeAll();

    void update();    // the director's, each frame: delivers the ends
    void shutDown();
};

Audio& audio();

}  // namespace engine
