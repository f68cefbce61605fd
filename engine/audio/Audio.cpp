/*
 * Plays files as voices on SDL_mixer channels, or lets them pass silently by game time. A request
 * finds or loads its sound, whose length comes from the file itself while a worker thread decodes
 * it, and adds a voice that begins at once or in a later update. That update also ages the voices,
 * takes out those that have ended and calls their callbacks. Voices and cache share each sound, so
 * either may let go first. Apart from decoding and the limiter, the state has no lock and belongs
 * to one thread.
 */
#include "engine/audio/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <future>

#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine {

constexpr int kRate = 44100, kStereo = 2;
constexpr int kBuffer = 1024;              // samples: a tap is heard within 1/40 s
constexpr double kCompressedRate = 16000;  // bytes a second of the usual 128 kbit/s
constexpr double kJustBegun = 0.06;        // seconds within which the ear takes two sounds for one
constexpr double kLongSound = 3;           // seconds; a shorter one is decoded within a part of a frame

using Chunk = std::shared_ptr<Mix_Chunk>;

struct Audio::Sound {
    double seconds = 0;
    std::shared_future<Chunk> chunk;  // only with a device

    bool isDecoding() const {
        // A wait of zero only polls. Without a device there is no future, so the answer is no and
        // the voice begins, silently.
        return chunk.valid() && chunk.wait_for(std::chrono::seconds(0)) == std::future_status::timeout;
    }
};

// By the headers alone; 0 for what is no sound.
static double lengthOf(const std::string& path) {
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    const std::streamoff size = file.tellg();
    const auto word = [&file](std::streamoff at) {
        std::string bytes(4, '\0');
        file.seekg(at).read(bytes.data(), 4);
        return bytes;
    };
    const auto number = [&word](std::streamoff at) {
        uint32_t value;
        std::memcpy(&value, word(at).data(), sizeof value);
        return std::streamoff{SDL_SwapLE32(value)};
    };
    if (size <= 0) return 0;
    // Anything but RIFF is estimated from its size: 480000 bytes count as 30 s.
    if (word(0) != "RIFF") return static_cast<double>(size) / kCompressedRate;

    constexpr std::streamoff kFirstPart = 12, kPartHead = 8, kBytesASecondAt = 8;
    std::streamoff bytesASecond = 0;
    for (std::streamoff at = kFirstPart; at + kPartHead <= size;) {
        const std::string name = word(at);
        // A length beyond the end of the file is cut to what is there, so a truncated file gets
        // the time it really holds.
        const std::streamoff body = at + kPartHead, length = std::min(number(at + 4), size - body);
        if (name == "fmt ") bytesASecond = number(body + kBytesASecondAt);
        // For example, 352800 bytes of data at 176400 bytes a second last 2 s. The format part has
        // to come first, or the rate is still 0.
        if (name == "data" && bytesASecond > 0) return static_cast<double>(length) / static_cast<double>(bytesASecond);
        // Parts are padded to an even length: after a body of 5 bytes the next head is 6 further
        // on.
        at = body + length + length % 2;
    }
    return 0;
}

static Chunk decode(const std::string& file) {
    const std::string bytes = files().read(file);
    // The 1 has the mixer close the stream. The chunk holds its own decoded samples, so the bytes
    // may go when this returns.
    const Chunk chunk(Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1),
                      Mix_FreeChunk);
    if (chunk && chunk->alen > 0) return chunk;
    logMissing("sound", file);
    return nullptr;
}

static void limit(void* limiter, Uint8* mix, int bytes) {
    // The limiter's pace is per single sample, and left and right alternate in the mix, so a
    // second has 88200 of them.
    static_cast<Limiter*>(limiter)->apply(reinterpret_cast<float*>(mix), static_cast<size_t>(bytes) / sizeof(float),
                                          kRate * kStereo);
}

void Audio::openDevice() {
    if (hasDevice_) return;
    // Mixed as floats, a sum beyond full scale reaches the limiter whole.
    hasDevice_ = Mix_OpenAudioDevice(kRate, AUDIO_F32SYS, kStereo, kBuffer, nullptr, 0) == 0;
    if (hasDevice_) Mix_SetPostMix(limit, &limiter_);
    if (!hasDevice_) logInfo("no sound device, so the game is silent: %s", Mix_GetError());
    // Kept entries would have no chunk and stay silent for good; cleared, they are loaded again
    // and decoded. Voices already under way keep theirs and end by game time.
    sounds_.clear();  // so far only lengths
}

std::shared_ptr<Audio::Sound> Audio::load(const std::string& file) {
    if (const auto known = sounds_.find(file); known != sounds_.end()) return known->second;
    const auto sound = std::make_shared<Sound>();
    sound->seconds = lengthOf(files().fullPath(file));
    if (sound->seconds <= 0) {
        logMissing("sound", file);
        // A failure isn't cached, so the next request looks at the file again.
        return nullptr;
    }
    if (hasDevice_) sound->chunk = std::async(std::launch::async, decode, file);
    return sounds_[file] = sound;
}

int Audio::freeChannel() const {
    // The mixer's own choice might be the channel of a sound whose end is still to be delivered.
    int channel = 0;
    const auto taken = [&](const Voice& voice) { return voice.channel == channel; };
    while (std::any_of(voices_.begin(), voices_.end(), taken)) ++channel;
    // Asking with -1 only tells the count. With 8 channels all held by voices, channel is 8 and
    // the mixer grows to 16.
    if (channel >= Mix_AllocateChannels(-1)) Mix_AllocateChannels(channel + 8);
    return channel;
}

static int mixerVolume(float volume) { return static_cast<int>(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME); }

int Audio::play(const std::string& file, bool loop, float volume) {
    if (file.empty() || (isPaused_ && !loop)) return kNone;
    const std::shared_ptr<Sound> sound = load(file);
    if (!sound) return kNone;
    // Ids count up from 1, so 0 and kNone match no voice.
    Voice& voice = voices_.emplace_back(Voice{++lastId_, sound, loop, volume});
    // A short sound begins here even if begin has to wait for its decoding. A long one, or a loop
    // asked for during a pause, stays waiting until update begins it.
    if (!isPaused_ && (sound->seconds < kLongSound || !sound->isDecoding())) begin(voice);
    return voice.id;
}

// What the device can't play passes in silence.
void Audio::begin(Voice& voice) {
    voice.waits = false;
    // A failed decoding leaves the channel at -1, so the voice still ends after the length read
    // from the file.
    if (!voice.sound->chunk.valid() || !voice.sound->chunk.get()) return;
    const int channel = freeChannel();
    Mix_Volume(channel, mixerVolume(voice.volume));
    voice.channel = Mix_PlayChannel(channel, voice.sound->chunk.get().get(), voice.loop ? -1 : 0);
}

int Audio::playUnlessJustBegun(const std::string& file, float volume) {
    if (const auto known = sounds_.find(file); known != sounds_.end()) {
        for (const Voice& voice : voices_) {
            // Age moves only in update, so two calls within one frame share a voice. At 60 frames
            // a second one three frames old (0.05 s) is still joined, one four frames old (0.067
            // s) isn't. The volume of a joined call is ignored.
            if (voice.sound == known->second && voice.age < kJustBegun) return voice.id;
        }
    }
    return play(file, false, volume);
}

Audio::Voice* Audio::find(int id) {
    const auto found =
        std::find_if(voices_.begin(), voices_.end(), [id](const Voice& voice) { return voice.id == id; });
    return found == voices_.end() ? nullptr : &*found;
}

bool Audio::hasEnded(const Voice& voice) const {
    // A silent loop never ends. A waiting voice can't end either, for its age stays 0 and no
    // loaded sound has a length of 0.
    return voice.channel < 0 ? !voice.loop && voice.age >= voice.sound->seconds : !Mix_Playing(voice.channel);
}

void Audio::stop(int id) {
    Voice* voice = find(id);
    if (!voice) return;
    // A stopped voice goes without its finished callback, which update alone calls.
    if (voice->channel >= 0) Mix_HaltChannel(voice->channel);
    const Voice stopped = std::move(*voice);  // what its callback holds may call back here when it goes
    voices_.erase(voices_.begin() + (voice - voices_.data()));
}

void Audio::stopAll() {
    if (hasDevice_) Mix_HaltChannel(-1);
    std::vector<Voice> stopped;
    // The list is empty before the voices are destroyed, so whatever their callbacks release finds
    // none of them when it calls back here.
    stopped.swap(voices_);
}

bool Audio::isPlaying(int id) const {
    return std::any_of(voices_.begin(), voices_.end(),
                       [&](const Voice& voice) { return voice.id == id && !hasEnded(voice); });
}

void Audio::onFinish(int id, std::function<void()> finished) {
    if (Voice* voice = find(id)) voice->finished = std::move(finished);
}

void Audio::preload(const std::string& file) {
    if (!file.empty()) load(file);
}

// Voices that play it hold the sound themselves and go on; the next request loads the file afresh.
void Audio::uncache(const std::string& file) { sounds_.erase(file); }

void Audio::pauseAll() {
    isPaused_ = true;
    // This reaches only channels already playing, which is why play and update begin nothing while
    // isPaused_ is set.
    if (hasDevice_) Mix_Pause(-1);
}

void Audio::resumeAll() {
    isPaused_ = false;
    if (hasDevice_) Mix_Resume(-1);
}

void Audio::update(float seconds) {
    if (isPaused_) return;
    for (Voice& voice : voices_) {
        // Time spent waiting doesn't count, or a silent voice would end too early.
        if (!voice.waits) voice.age += seconds;
        if (voice.waits && !voice.sound->isDecoding()) begin(voice);
    }
    // One at a time: each callback may play, stop and forget sounds.
    const auto ended = [this](const Voice& voice) { return hasEnded(voice); };
    for (;;) {
        const auto next = std::find_if(voices_.begin(), voices_.end(), ended);
        if (next == voices_.end()) return;
        const Voice voice = std::move(*next);
        // Erased before its callback runs, the voice no longer holds its channel, and the callback
        // may change the list freely. The search then starts over, as iterators may no longer
        // hold.
        voices_.erase(next);
        if (voice.finished) voice.finished();
    }
}

void Audio::shutDown() {
    // Voices and sounds go first, so that their chunks are freed while the mixer is still open.
    stopAll();
    sounds_.clear();
    if (hasDevice_) {
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    hasDevice_ = isPaused_ = false;
}

Audio& audio() {
    static Audio audio;
    return audio;
}

}  // namespace engine
