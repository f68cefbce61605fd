#pragma once
#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/audio/Limiter.h"

namespace engine {

// Sounds and music by file. All is silent until the application layer opens a device, and where there is none; silent
// sounds end by game time. No sound takes another's voice, and their sum never clips. Unknown ids, -1 and 0 are
// ignored. No frame waits for a long sound: it is decoded on another thread, and begins when that is done.
class Audio {
public:
    static constexpr int kNone = -1;

    void openDevice();  // only where somebody listens: neither offscreen nor in tests

    int play(const std::string& file, bool loop = false, float volume = 1);  // kNone for an empty or missing file
    // The same, but where this sound has only just begun it answers that one: copies in step would only be louder.
    int playUnlessJustBegun(const std::string& file, float volume);
    void stop(int id);
    void stopAll();
    bool isPlaying(int id) const;
    void onFinish(int id, std::function<void()> finished);  // on the main thread, when it has played to its end
    void preload(const std::string& file);                  // on another thread
    void uncache(const std::string& file);
    void pauseAll();  // from then on a sound that is asked for passes unheard, and a loop waits
    void resumeAll();

    void update(float seconds);  // the director's, each frame: delivers the ends
    void shutDown();

private:
    struct Sound;  // decoded, or only its length
    struct Voice {
        int id;
        std::shared_ptr<Sound> sound;
        bool loop;
        float volume;
        int channel = -1;   // of the device; -1 when silent
        bool waits = true;  // for its sound to be decoded
        double age = 0;     // seconds of game time
        std::function<void()> finished{};
    };

    std::shared_ptr<Sound> load(const std::string& file);
    void begin(Voice& voice);
    int freeChannel() const;
    Voice* find(int id);
    bool hasEnded(const Voice& voice) const;

    std::unordered_map<std::string, std::shared_ptr<Sound>> sounds_;
    std::vector<Voice> voices_;
    Limiter limiter_;  // the device's thread alone uses it
    int lastId_ = 0;
    bool hasDevice_ = false, isPaused_ = false;
};

Audio& audio();

}  // namespace engine
