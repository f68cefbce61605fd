#pragma once
#include "Classes/battle/BattleType.h"
#include "Classes/battle/hud/CoolDownFace.h"
#include "Classes/player/units/KovCommander.h"
#include "Classes/ui/guide/KovGuideMenuItem.h"

class KovCommanderUnit;

// The button of a science skill, around its origin. It shows the price, darkens while the energy is short, counts its
// cool-down, and casts when it is tapped or when the commander asks for it with "MSG_BATTLE_FreeSkill".
class KovScienceskillIcon : public engine::Node {
public:
    static KovScienceskillIcon* create(const RCTempSSkill& chosen);  // with what the tower's last floor has left
    bool init(const RCTempSSkill& chosen);

    const KovScienceTempSkill* getpSTempSkill() const { return pSTempSkill; }
    float getfProgressIndex() const { return face_->getfProgressIndex(); }
    KovGuideMenuItem* getpItem() const { return pItem; }

    void setbIsPaused(bool isPaused) { face_->setbIsPaused(isPaused); }
    void onSelfCommanderDead();

private:
    void listen(int carriedSeconds);
    void enable(bool isOn);
    bool canPay() const;
    void showPrice();
    void updateFrame(float seconds);
    void signalReady();
    void HideSCUEffect();

    void onMenuPress();
    void FreeSkill(int skillId);
    void cast(KovCommanderUnit& commander);
    void StartCD();
    void EndCD();
    void ResetSkillCD(int carriedSeconds);
    void onShowPCoolTime();

    const KovScienceTempSkill* pSTempSkill = nullptr;
    engine::Ref<CoolDownFace> face_;
    engine::Ref<KovGuideMenuItem> pItem;
    engine::Ref<engine::Label> pConEnergy;
    engine::Ref<engine::Sprite> pNoEneryShare;
    engine::Weak<engine::Sprite> pCanUseEffect;
    BattleType nInBattleType = BattleType::chapter;
    bool bEnergyCanFree = false, bIsInAutoBattle = false;
};
