// Sounds that nobody hears still take their time, and their ends are told; those that are heard mix without harm.
#include "engine/audio/Audio.h"

#include <chrono>
#include <cmath>
#include <complex>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <thread>

#include "engine/files/Files.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

constexpr int kRate = 8000;

// The lowest byte comes first, as RIFF files want it: number(8000, 4) gives the bytes 40 1f 00 00.
std::string number(int value, int bytes) {
    std::string result;
    for (int i = 0; i < bytes; ++i) result += static_cast<char>(value >> (8 * i));
    return result;
}

// Builds a whole WAV file in memory: a header of 44 bytes, then one unsigned byte a sample. Such
// samples rest at 128, so level 0 is true silence and level 1 swings between 1 and 255 without
// wrapping.
std::string tone(double seconds, double pitch, double level) {
    std::string samples;
    for (int i = 0; i < seconds * kRate; ++i)
        samples += static_cast<char>(128 + std::lround(127 * level * std::sin(2 * M_PI * pitch * i / kRate)));
    // PCM, one channel, samples a second, bytes a second, bytes a sample and bits a sample, 16
    // bytes in this order. kRate stands twice because one channel of one byte makes both rates
    // equal.
    const std::string format =
        number(1, 2) + number(1, 2) + number(kRate, 4) + number(kRate, 4) + number(1, 2) + number(8, 2);
    const int size = static_cast<int>(samples.size());
    // The RIFF size leaves out the first eight bytes of the file: 4 for WAVE, 24 for the format
    // chunk and 8 for the data header make the 36.
    return "RIFF" + number(size + 36, 4) + "WAVEfmt " + number(16, 4) + format + "data" + number(size, 4) + samples;
}

std::string silence(double seconds) { return tone(seconds, 0, 0); }

class AudioTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        sound = folder() + "second.wav";
        ASSERT_TRUE(writeFile(sound, silence(1)));
    }
    // Counts in ends the sounds that come to their own end; a sound that is stopped or loops must
    // add nothing.
    int playCounted(bool loop = false) {
        const int id = audio().play(sound, loop);
        audio().onFinish(id, [this] { ++ends; });
        return id;
    }
    std::string sound;
    int ends = 0;
};

TEST_F(AudioTest, ASilentSoundEndsByGameTime) {
    const int once = playCounted(), endless = playCounted(true), stopped = playCounted();
    run(0.9f);
    audio().stop(stopped);
    audio().pauseAll();
    // Paused time must not count: the first sound has 0.1 of its second left, and the 0.2 after
    // resuming uses that up.
    run(5);
    EXPECT_EQ(ends, 0);
    // During a pause a sound that would play once is refused, but a looping one is taken and goes
    // on after the pause.
    EXPECT_EQ(audio().play(sound), Audio::kNone);
    const int next = playCounted(true);
    audio().resumeAll();
    run(0.2f);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(audio().isPlaying(next));
    EXPECT_FALSE(audio().isPlaying(once));
    EXPECT_FALSE(audio().isPlaying(stopped));
    EXPECT_TRUE(audio().isPlaying(endless));
}

TEST_F(AudioTest, WhatIsNoSoundIsIgnored) {
    ASSERT_TRUE(writeFile(folder() + "broken.wav", "RIFF and then nothing"));
    expectWarning("gone.wav");
    expectWarning("broken.wav");
    EXPECT_EQ(audio().play(""), Audio::kNone);
    EXPECT_EQ(audio().play(folder() + "gone.wav"), Audio::kNone);
    EXPECT_EQ(audio().play(folder() + "broken.wav"), Audio::kNone);

    const int playing = playCounted();
    // None of these ids belongs to a sound: playing + 1 has not been given out yet.
    for (const int id : {-1, 0, playing + 1}) {
        audio().stop(id);
        audio().onFinish(id, [] { FAIL(); });
    }
    EXPECT_TRUE(audio().isPlaying(playing));
    run(1.1f);
    EXPECT_EQ(ends, 1);
    audio().stopAll();
    EXPECT_GT(audio().play(sound), playing);  // an old id must never stop a new sound
}

TEST_F(AudioTest, AnEndMayStartStopAndForgetSounds) {
    int next = Audio::kNone;
    const int first = audio().play(sound), second = playCounted();
    // Both sounds are due in the same step, so this callback changes the set of sounds while ends
    // are being handled. The second is stopped before its end is told, hence no end is counted
    // until the new sound has had its own second.
    audio().onFinish(first, [&] {
        audio().stop(second);
        audio().uncache(sound);
        next = playCounted();
    });
    run(1.1f);
    EXPECT_EQ(ends, 0);
    EXPECT_TRUE(audio().isPlaying(next));
    run(1);
    EXPECT_EQ(ends, 1);
}

TEST_F(AudioTest, ADevicePlaysAnyNumberOfSoundsAtOnce) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    audio().openDevice();
    ASSERT_TRUE(writeFile(sound, silence(0.02)));
    for (int i = 0; i < 20; ++i) EXPECT_NE(playCounted(), Audio::kNone);
    const int endless = playCounted(true);
    // The device runs in real time, so this polls for up to a minute and leaves as soon as the
    // twenty short sounds have ended.
    for (int i = 0; i < 6000 && ends < 20; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        audio().update(0);  // no game time passes, so only the device can end them
    }
    EXPECT_EQ(ends, 20);
    EXPECT_TRUE(audio().isPlaying(endless));
}

TEST_F(AudioTest, ALongSoundBeginsWhenItIsDecodedUnlessStoppedBefore) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    audio().openDevice();
    ASSERT_TRUE(writeFile(sound, silence(3.1)));
    const int stopped = playCounted(), played = playCounted();
    // Both sounds wait for the same file here. Forgetting it and stopping one of them must not
    // take it from the other.
    audio().uncache(sound);
    audio().stop(stopped);
    for (int i = 0; i < 6000 && audio().isPlaying(played); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        audio().update(0);  // no game time passes, so only the device can end it
    }
    // One more step, so that an end told just after the sound stops playing is counted too, and a
    // wrong second one would show.
    audio().update(0);
    EXPECT_EQ(ends, 1);
}

TEST_F(AudioTest, OneSoundAskedForManyTimesInAnInstantPlaysOnce) {
    const std::string other = folder() + "other.wav";
    ASSERT_TRUE(writeFile(other, silence(1)));
    const int first = audio().playUnlessJustBegun(sound, 1);
    frame();
    // One frame later the same file gives the running id back; 0.1 seconds later it gets a new
    // one, and the first sound plays on beside it.
    EXPECT_EQ(audio().playUnlessJustBegun(sound, 1), first);
    EXPECT_GT(audio().playUnlessJustBegun(other, 1), first);
    run(0.1f);
    EXPECT_GT(audio().playUnlessJustBegun(sound, 1), first);
    EXPECT_TRUE(audio().isPlaying(first));
}

TEST_F(AudioTest, APreloadedSoundNeedsItsFileNoMore) {
    audio().preload(sound);
    std::filesystem::remove(sound);
    EXPECT_NE(audio().play(sound), Audio::kNone);
}

// This device writes what it would play into a file: 44100 pairs of floats a second.
TEST_F(AudioTest, AVolleyNeitherClipsNorCutsTheMusic) {
    constexpr double kMusicPitch = 200, kMusicLevel = 0.4;
    constexpr size_t kDeviceRate = 44100,
                     kWindow = kDeviceRate / 20;  // every pitch here fits it a whole number of times
    const std::string recording = folder() + "heard.raw";
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", recording.c_str(), 1);
    audio().openDevice();
    // Waits until the file has grown by so many windows from its present size, a window being 2205
    // pairs or 17640 bytes. The device must be open, since file_size throws where there is no
    // file.
    const auto record = [&](size_t windows) {
        const auto goal = std::filesystem::file_size(recording) + windows * kWindow * 2 * sizeof(float);
        for (int i = 0; i < 6000 && std::filesystem::file_size(recording) < goal; ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
    };
    ASSERT_TRUE(writeFile(sound, tone(1, kMusicPitch, kMusicLevel)));
    audio().play(sound, true);
    // With the music these add up to 12 * 0.3 + 0.4 = 4 times full scale, so a plain sum would
    // clip. The pitches run from 500 to 2040 in multiples of 20, the windows a second.
    for (int i = 0; i < 12; ++i) {
        const std::string shot = folder() + std::to_string(i) + ".wav";
        ASSERT_TRUE(writeFile(shot, tone(0.3, 500 + 140 * i, 0.3)));
        audio().play(shot);
    }
    record(22);
    const std::string bytes = files().read(recording);  // before the end, which a busy machine records as silence
    audio().shutDown();

    std::vector<float> heard(bytes.size() / sizeof(float));
    std::memcpy(heard.data(), bytes.data(), heard.size() * sizeof(float));
    const auto isLoud = [](float sample) { return std::abs(sample) > 0.1f; };
    // Drops the silence before the first sound, so that the windows start with the volley.
    heard.erase(heard.begin(), std::find_if(heard.begin(), heard.end(), isLoud));
    float peak = 0;
    std::vector<double> music;  // its level, window by window
    for (size_t start = 0; start + kWindow <= heard.size() / 2; start += kWindow) {
        std::complex<double> sum;
        for (size_t i = start; i < start + kWindow; ++i) {
            peak = std::max(peak, std::abs(heard[2 * i]));
            // Turning against the music's pitch makes its share add up whatever its phase, while
            // the other pitches cancel over a whole window. A sine of level 0.4 sums to 0.4 *
            // kWindow / 2, which the factor below undoes.
            sum +=
                double{heard[2 * i]} * std::polar(1.0, 2 * M_PI * kMusicPitch * static_cast<double>(i) / kDeviceRate);
        }
        music.push_back(2 * std::abs(sum) / kWindow);
    }
    ASSERT_GE(music.size(), 18u);
    EXPECT_GT(peak, 0.8f);
    EXPECT_LT(peak, 0.99f);
    // The music may be turned down under the volley, but not below 0.08. The shots last 0.3
    // seconds, six windows, so the last window holds the music alone, back at its own level.
    EXPECT_GT(*std::min_element(music.begin(), music.end()), kMusicLevel / 5);
    EXPECT_NEAR(music.back(), kMusicLevel, 0.03);
}

}  // namespace
