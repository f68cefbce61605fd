#pragma once
#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace engine {

// Sounds and music by file. All is silent until the application layer opens a device, and where there is none; silent
// sounds end by game time. Unknown ids, -1 and 0 are ignored.
class Audio {
public:
    static constexpr int kNone = -1;

    void openDevice();  // only where somebody listens: neither offscreen nor in tests

    int play(const std::string& file, bool loop = false, float volume = 1);  // kNone for an empty or missing file
    void stop(int id);
    void stopAll();
    void setVolume(int id, float volume);
    bool isPlaying(int id) const;
    void onFinish(int id, std::function<void()> finished);  // on the main thread, when it has played to its end
    void uncache(const std::string& file);
    void pauseAll();
    void resumeAll();

    void update(float seconds);  // the director's, each frame: delivers the ends
    void shutDown();

private:
    struct Sound;  // decoded, or only its length
    struct Voice {
        int id;
        std::shared_ptr<Sound> sound;
        bool loop;
        int channel;  // of the device; -1 when silent
        double left;  // seconds, of a silent one
        bool paused = false;
        std::function<void()> finished{};
    };

    std::shared_ptr<Sound> load(const std::string& file);
    int freeChannel() const;
    Voice* find(int id);
    bool hasEnded(const Voice& voice) const;

    std::unordered_map<std::string, std::shared_ptr<Sound>> sounds_;
    std::vector<Voice> voices_;
    int lastId_ = 0;
    bool hasDevice_ = false;
};

Audio& audio();

}  // namespace engine
