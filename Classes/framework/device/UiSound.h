#pragma once
#include "Classes/framework/device/KovSoundManager.h"

// The effects that all screens share; those of a single screen stand there.
enum class UiSound {
    ok = 136200004,
    tips = 136200005,
    close = 136200006,
    refuse = 136200009,  // what can't be done
    money = 136200012,   // the way to a recharge
    box = 136200014,     // something opens by itself: a question, a reward
    cancel = 136200015,
    tab = 136200042,
};

inline void playSound(int id) { KovSoundManager::sharedInstance()->PlaySoundEffect(id); }
inline void play(UiSound sound) { playSound(static_cast<int>(sound)); }
