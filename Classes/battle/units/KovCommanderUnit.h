#pragma once
#include <optional>

#include "Classes/battle/rules/Outcome.h"
#include "Classes/battle/units/KovBattleUnit.h"
#include "Classes/player/units/KovCommander.h"

// A skill that a commander casts by himself, with the seconds until he may.
struct KovPvpSkillData {
    const KovScienceTempSkill* pSTempSkill;
    float fCurCD = 0;
};

// A commander on the field. Besides attacking he gathers energy for science skills, and can change his form. The
// player's own casts through his buttons, also when he decides by himself: he posts "MSG_BATTLE_FreeSkill" with the
// skill's id, or "MSG_BATTLE_FreeSpcSkill".
class KovCommanderUnit : public KovBattleUnit {
public:
    static KovCommanderUnit* create(KovCommander& commander, bool isOwn);
    bool init(KovCommander& commander, bool isOwn);

    bool isCommander() const override { return true; }
    const CmadBaseCommander* getpCommanderBaseData() const { return static_cast<const CmadBaseCommander*>(&kind()); }

    // --- energy ---
    int getnCurEnergy() const { return nCurEnergy; }
    int getnMaxEnergy() const { return nMaxEnergy; }
    int getnEnergyWaveCount() const { return nEnergyWaveCount; }  // that he gains between two waves
    void gainEnergy(int amount);                                  // up to his limit; a cast gains less than nothing

    // --- casting ---
    // A science skill gets a close-up, the others a flash at his feet. Whoever calls has seen that he may cast.
    void castScienceSkill(const KovScienceTempSkill& skill);  // takes the energy
    void castFormSkill(const KovScienceTempSkill& skill);     // his form's own, or a change of form
    // Tells him what a button still shows, before he takes over.
    void SetABSkillsCD(bool isSpecial, int tempSkillId, float seconds);
    std::vector<SkillCoolDown> coolDowns() const;  // of the skills that a rival casts

    // --- his form ---
    // From a toggle's press on, attackers choose their weapons for the layer that he is going to. If the change comes
    // to nothing that is taken back; either way the stage hears of the end.
    void expectChange(BuffType change);

    void UnitTickFrame(float seconds) override;

private:
    void chooseSkills(KovCommander& commander);
    void startEnergy();
    void CommanderEnergyFrame();
    void CommanderFrame(float seconds);
    void castInTurn(std::vector<KovPvpSkillData>& slots, float seconds);
    void ResetPvpSkills();
    void SetAutoMode(bool isOn);
    void ShowFSSkillEffect(const KovScienceTempSkill& skill, bool byScene);

    int layer() const override { return nSpace; }
    bool mayAttack() const override;
    void onKill() override;
    void onDeath() override;

    bool isChangeComing() const;
    void ChangeCommanderStatus(BuffType change) override;
    void UpdateCommaderBaseData(const CmadBaseCommander& form);
    void onChangeAreaEnd();
    void endChange();

    int nSpace = 0;
    int nEnergyWaveCount = 0, nMaxEnergy = 0, nEnergySecondUp = 0, nCurEnergy = 0, towerEnergy_ = 0;
    bool bIsAutoBattle = false, bIsAIRunning = false, expectsChange_ = false;
    float fPCDTime = 0;                       // until he may cast the next by himself
    std::vector<KovPvpSkillData> vPvpSkills;  // in the arena, and as the tower's rival
    std::vector<KovPvpSkillData> vABSkills;   // in an automatic battle
    std::optional<KovPvpSkillData> pABSpcSkill;
    size_t nAutoFreeSkillIndex = 0;  // whose turn it is
};
