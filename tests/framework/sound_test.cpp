// Sounds by their numbers, behind the player's two switches.
#include "Classes/framework/device/KovSoundManager.h"
#include "engine/audio/Audio.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

class SoundTest : public EngineTest {};

constexpr int kMusic = 136000001, kClick = 136200004;

TEST_F(SoundTest, TheSwitchesGateMusicAndEffects) {
    auto* const sounds = KovSoundManager::sharedInstance();
    sounds->setbOpenBGMusic(false);
    sounds->setbOpenSoundEffect(false);
    sounds->PlayBGMusic(kMusic);
    EXPECT_EQ(sounds->PlaySoundEffect(kClick), -1);

    sounds->setbOpenBGMusic(true);
    sounds->setbOpenSoundEffect(true);
    const int click = sounds->PlaySoundEffect(kClick);
    EXPECT_FALSE(audio().isPlaying(click - 1));  // no music began while it was off
    EXPECT_TRUE(audio().isPlaying(click));
    sounds->CtrBGMusicPlay(true);  // the one asked for while it was off
    const int music = click + 1;
    EXPECT_TRUE(audio().isPlaying(music));
    sounds->PlayBGMusic(kMusic);
    EXPECT_FALSE(audio().isPlaying(music));
    EXPECT_TRUE(audio().isPlaying(music + 1));
    sounds->StopBGMusic();
    EXPECT_FALSE(audio().isPlaying(music + 1));

    expectWarning("ID : 5");
    expectWarning("ID : 6");
    EXPECT_EQ(sounds->PlaySoundEffect(5), -1);
    sounds->PlayBGMusic(6);
}

}  // namespace
