#pragma once
#include <set>
#include <string>
#include <unordered_map>

#include "Classes/framework/data/Property.h"

// Every sound of the game by its number: one music that loops, and effects. The two switches gate what starts from now
// on.
class KovSoundManager {
public:
    static KovSoundManager* sharedInstance();
    void init();  // reads the table; also anew, after an update

    KOV_PROPERTY(bool, bOpenBGMusic, true)
    KOV_PROPERTY(bool, bOpenSoundEffect, true)

    std::string GetSoundFileFromId(int id) const;  // "" when there is none

    // The last music asked for is remembered, also while music is off; switching it on plays that one.
    void PlayBGMusic(int id);
    void StopBGMusic();
    void CtrBGMusicPlay(bool on);

    // Answers what plays now, for the calls below; -1 when nothing does. An effect asked for many times in an instant
    // sounds once.
    int PlaySoundEffect(int id);
    void PreloadSoundEffect(int id);  // so that its first use costs no frame; ignores 0 and unknown ids
    void StopSoundEffect(int audioId);
    void FinishSoundCallBack(int audioId, int soundId);  // frees the sound's memory once it has played
    void UnloadStorySoundFile(int soundId);

    // These only take note of a file: it is read when it is first played.
    void initSoundEffectRes();  // all effects of the table
    void PreloadSEffectFile(const std::string& file) { sEffectFiles.insert(file); }
    void PreloadBGMusicFile(const std::string& file) { sMusicFiles.insert(file); }
    void PreloadStorySoundFile(int /*soundId*/) {}

private:
    KovSoundManager() { init(); }
    void playMusic(float volume);

    std::unordered_map<int, std::string> mSoundFiles;
    std::set<std::string> sEffectFiles, sMusicFiles;
    std::string sCurBGMusic;
    int nBGMusicAudioId = -1;
};
