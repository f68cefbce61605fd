// Sounds that nobody hears still take their time, and their ends are told.
#include "engine/audio/Audio.h"

#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/files/Files.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

constexpr int kRate = 8000;

std::string number(int value, int bytes) {
    std::string result;
    for (int i = 0; i < bytes; ++i) result += static_cast<char>(value >> (8 * i));
    return result;
}

std::string silence(double seconds) {
    const std::string samples(static_cast<size_t>(seconds * kRate), '\x80');
    const std::string format =
        number(1, 2) + number(1, 2) + number(kRate, 4) + number(kRate, 4) + number(1, 2) + number(8, 2);
    const int size = static_cast<int>(samples.size());
    return "RIFF" + number(size + 36, 4) + "WAVEfmt " + number(16, 4) + format + "data" + number(size, 4) + samples;
}

class AudioTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        sound = folder() + "second.wav";
        ASSERT_TRUE(writeFile(sound, silence(1)));
    }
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
    run(5);
    EXPECT_EQ(ends, 0);
    audio().resumeAll();
    run(0.2f);
    EXPECT_EQ(ends, 1);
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
    for (const int id : {-1, 0, playing + 1}) {
        audio().stop(id);
        audio().setVolume(id, 1);
        audio().onFinish(id, [] { FAIL(); });
    }
    EXPECT_TRUE(audio().isPlaying(playing));
    audio().stopAll();
    EXPECT_GT(audio().play(sound), playing);  // an old id must never stop a new sound
}

TEST_F(AudioTest, AnEndMayStartStopAndForgetSounds) {
    int next = Audio::kNone;
    const int first = audio().play(sound), second = playCounted();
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
    for (int i = 0; i < 6000 && ends < 20; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        frame();
    }
    EXPECT_EQ(ends, 20);
    EXPECT_TRUE(audio().isPlaying(endless));
}

}  // namespace
