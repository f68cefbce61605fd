/*
 * Turns sound numbers into files through a map read from a table, and hands those files to the
 * engine's audio. The constructor runs init, so the map is filled before a first call can use it.
 * Music goes through one remembered file and one audio id, so stopping it needs no argument. An
 * effect's audio id goes back to the caller, who passes it on to stop the effect or to free its
 * file at the end.
 */
#include "Classes/framework/device/KovSoundManager.h"

#include <utility>

#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/data/Table.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"

using engine::audio;

constexpr float kMusicVolume = 0.8f, kEffectVolume = 0.9f;
constexpr int kFirstEffect = 136200000, kLastEffect = 136299999;

KovSoundManager* KovSoundManager::sharedInstance() {
    static auto* const manager = new KovSoundManager;
    return manager;
}

void KovSoundManager::init() {
    // The old map is emptied while its files leave the cache, so a number that the new table lacks
    // doesn't linger. The first time there is nothing to drop.
    for (const auto& [id, file] : std::exchange(mSoundFiles, {})) audio().uncache(file);
    for (const TableRow& row : Table("SoundConfig")) mSoundFiles[row.i("Id")] = "Sound/" + row.s("FileName");
}

std::string KovSoundManager::GetSoundFileFromId(int id) const { return lookUp(mSoundFiles, id, ""); }

void KovSoundManager::initSoundEffectRes() {
    for (const auto& [id, file] : mSoundFiles) {
        if (id >= kFirstEffect && id <= kLastEffect) PreloadSEffectFile(file);
    }
}

void KovSoundManager::PlayBGMusic(int id) {
    const std::string file = GetSoundFileFromId(id);
    // An unknown number leaves the remembered music, and the one that plays, as they are.
    if (file.empty()) return engine::logWarning("音乐文件未找到！ ID : %d", id);
    sCurBGMusic = file;
    if (bOpenBGMusic) playMusic(kMusicVolume);
}

// One music at a time: a second one could never be stopped again.
void KovSoundManager::playMusic(float volume) {
    StopBGMusic();
    nBGMusicAudioId = audio().play(sCurBGMusic, true, volume);
    audio().uncache(sCurBGMusic);  // its many megabytes go when it stops
}

void KovSoundManager::StopBGMusic() { audio().stop(nBGMusicAudioId); }

void KovSoundManager::CtrBGMusicPlay(bool on) {
    if (on) {
        playMusic(1);
    } else {
        StopBGMusic();
    }
}

int KovSoundManager::PlaySoundEffect(int id) {
    if (!bOpenSoundEffect) return engine::Audio::kNone;
    const std::string file = GetSoundFileFromId(id);
    if (file.empty()) {
        engine::logWarning("音效文件未找到！ ID : %d", id);
        return engine::Audio::kNone;
    }
    return audio().playUnlessJustBegun(file, kEffectVolume);
}

void KovSoundManager::PreloadSoundEffect(int id) {
    if (bOpenSoundEffect) audio().preload(GetSoundFileFromId(id));
}

void KovSoundManager::StopSoundEffect(int audioId) { audio().stop(audioId); }

void KovSoundManager::FinishSoundCallBack(int audioId, int soundId) {
    // The number is turned into a file only when the sound ends, by the table as it is then.
    audio().onFinish(audioId, [this, soundId] { UnloadStorySoundFile(soundId); });
}

void KovSoundManager::UnloadStorySoundFile(int soundId) { audio().uncache(GetSoundFileFromId(soundId)); }
