#pragma once

// What any battle may sound, beside its skills and bullets.
namespace BattleSound {

constexpr int kSkillReady = 136200052, kMachineBursts = 136200055;
constexpr int kFieldWon = 136200049, kFieldLost = 136200050;
constexpr int kVictory = 136200028, kDefeat = 136200029, kTimeOut = 136200030;  // with the result

constexpr int kAll[] = {kSkillReady, kMachineBursts, kFieldWon, kFieldLost, kVictory, kDefeat, kTimeOut};

}  // namespace BattleSound
