#include "engine/audio/Audio.h"

#include <SDL_mixer.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine {

constexpr int kRate = 44100, kStereo = 2;
constexpr int kBuffer = 1024;              // samples: a tap is heard within 1/40 s
constexpr double kCompressedRate = 16000;  // bytes a second of the usual 128 kbit/s

struct Audio::Sound {
    Mix_Chunk* chunk = nullptr;
    double seconds = 0;

    ~Sound() { Mix_FreeChunk(chunk); }
};

static double silentLength(const std::string& bytes) {
    if (bytes.compare(0, 4, "RIFF") != 0) return static_cast<double>(bytes.size()) / kCompressedRate;
    SDL_AudioSpec format;
    Uint8* samples = nullptr;
    Uint32 size = 0;
    if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1, &format, &samples, &size))
        return 0;
    SDL_FreeWAV(samples);
    return static_cast<double>(size) * 8 / SDL_AUDIO_BITSIZE(format.format) / format.channels / format.freq;
}

void Audio::openDevice() {
    if (hasDevice_) return;
    hasDevice_ = Mix_OpenAudio(kRate, MIX_DEFAULT_FORMAT, kStereo, kBuffer) == 0;
    if (!hasDevice_) logInfo("no sound device, so the game is silent: %s", Mix_GetError());
    sounds_.clear();  // so far only lengths
}

std::shared_ptr<Audio::Sound> Audio::load(const std::string& file) {
    if (const auto known = sounds_.find(file); known != sounds_.end()) return known->second;
    const std::string bytes = files().read(file);
    auto sound = std::make_shared<Sound>();
    if (hasDevice_ && !bytes.empty()) {
        sound->chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1);
    } else if (!bytes.empty()) {
        sound->seconds = silentLength(bytes);
    }
    if (sound->seconds <= 0 && (!sound->chunk || sound->chunk->alen == 0)) {
        logMissing("sound", file);
        return nullptr;
    }
    return sounds_[file] = sound;
}

int Audio::freeChannel() const {
    // The mixer's own choice might be the channel of a sound whose end is still to be delivered.
    int channel = 0;
    const auto taken = [&](const Voice& voice) { return voice.channel == channel; };
    while (std::any_of(voices_.begin(), voices_.end(), taken)) ++channel;
    if (channel >= Mix_AllocateChannels(-1)) Mix_AllocateChannels(channel + 8);
    return channel;
}

static int mixerVolume(float volume) { return static_cast<int>(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME); }

int Audio::play(const std::string& file, bool loop, float volume) {
    if (file.empty()) return kNone;
    const std::shared_ptr<Sound> sound = load(file);
    if (!sound) return kNone;
    int channel = -1;
    if (sound->chunk) {
        channel = freeChannel();
        Mix_Volume(channel, mixerVolume(volume));
        if (Mix_PlayChannel(channel, sound->chunk, loop ? -1 : 0) < 0) return kNone;
    }
    voices_.push_back({++lastId_, sound, loop, channel, sound->seconds});
    return lastId_;
}

Audio::Voice* Audio::find(int id) {
    const auto found =
        std::find_if(voices_.begin(), voices_.end(), [id](const Voice& voice) { return voice.id == id; });
    return found == voices_.end() ? nullptr : &*found;
}

bool Audio::hasEnded(const Voice& voice) const {
    return voice.channel < 0 ? !voice.loop && voice.left <= 0 : !Mix_Playing(voice.channel);
}

void Audio::stop(int id) {
    Voice* voice = find(id);
    if (!voice) return;
    if (voice->channel >= 0) Mix_HaltChannel(voice->channel);
    const Voice stopped = std::move(*voice);  // what its callback holds may call back here when it goes
    voices_.erase(voices_.begin() + (voice - voices_.data()));
}

void Audio::stopAll() {
    if (hasDevice_) Mix_HaltChannel(-1);
    std::vector<Voice> stopped;
    stopped.swap(voices_);
}

void Audio::setVolume(int id, float volume) {
    const Voice* voice = find(id);
    if (voice && voice->channel >= 0) Mix_Volume(voice->channel, mixerVolume(volume));
}

bool Audio::isPlaying(int id) const {
    return std::any_of(voices_.begin(), voices_.end(),
                       [&](const Voice& voice) { return voice.id == id && !hasEnded(voice); });
}

void Audio::onFinish(int id, std::function<void()> finished) {
    if (Voice* voice = find(id)) voice->finished = std::move(finished);
}

void Audio::uncache(const std::string& file) { sounds_.erase(file); }

void Audio::pauseAll() {
    if (hasDevice_) Mix_Pause(-1);
    for (Voice& voice : voices_) voice.paused = true;
}

void Audio::resumeAll() {
    if (hasDevice_) Mix_Resume(-1);
    for (Voice& voice : voices_) voice.paused = false;
}

void Audio::update(float seconds) {
    for (Voice& voice : voices_) {
        if (!voice.paused) voice.left -= seconds;
    }
    // One at a time: each callback may play, stop and forget sounds.
    const auto ended = [this](const Voice& voice) { return hasEnded(voice); };
    for (;;) {
        const auto next = std::find_if(voices_.begin(), voices_.end(), ended);
        if (next == voices_.end()) return;
        const Voice voice = std::move(*next);
        voices_.erase(next);
        if (voice.finished) voice.finished();
    }
}

void Audio::shutDown() {
    stopAll();
    sounds_.clear();
    if (hasDevice_) Mix_CloseAudio();
    hasDevice_ = false;
}

Audio& audio() {
    static Audio audio;
    return audio;
}

}  // namespace engine
