/*
 * Runs the button of one science skill, from the check of its energy to the end of its cool-down.
 * The battle clock calls updateFrame from init on, which compares the commander's energy with the
 * price and steps the face's countdown. A cast, by hand through onMenuPress or by message through
 * FreeSkill, goes to the commander, sets the public time and starts the countdown, and StartCD
 * then posts the message that shades the buttons. The button signals that it is ready when energy
 * and cool-down both allow it, whichever comes last.
 */
#include "Classes/battle/hud/KovScienceskillIcon.h"

#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/BattleStage.h"
#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/effects/Frames.h"
#include "Classes/battle/hud/Taps.h"
#include "Classes/battle/units/KovCommanderUnit.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;

constexpr Point kPriceAt{26, -40};
constexpr int kShadeZ = 1, kFrameZ = 3, kFlashZ = 10;

constexpr Color kWhite{255, 255, 255}, kTooDear{247, 124, 57}, kAffordable{83, 245, 83};
constexpr Lettering kSeconds{40, kWhite, 3, {0, 0, 0}}, kPrice{22, kWhite, 2, {52, 52, 52}, -4};

KovScienceskillIcon* KovScienceskillIcon::create(const RCTempSSkill& chosen) {
    return make<KovScienceskillIcon>(chosen);
}

bool KovScienceskillIcon::init(const RCTempSSkill& chosen) {
    pSTempSkill = chosen.skill;
    nInBattleType = battle().getnBattleType();

    placePicture(this, pSTempSkill->getsIconId() + ".png", {{}, {0.5f, 0.5f}});
    pNoEneryShare = placePicture(this, CoolDownFace::kShade, middle({}, kShadeZ));
    face_ = CoolDownFace::create({CoolDownFace::kShade, 1, kSeconds}, [this](bool isOn) { enable(isOn); });
    addChild(face_, kShadeZ);
    pItem = KovGuideMenuItem::create(createPicture("Public_V2_Icon_JiNengTongYongKuang.png"),
                                     createPicture("Battle_SkillPressed.png"), [this](MenuItem*) { onMenuPress(); });
    addChild(Menu::create({pItem}), kFrameZ);
    // On the button itself, so that the tutorial's ring goes round it.
    placePicture(pItem, "Battle_PriceBG.png", middle(kPriceAt));
    pConEnergy = placeLabel(pItem, std::to_string(pSTempSkill->getnConEnergy()), kPrice, middle(kPriceAt));

    // Kept as a state, so that updateFrame acts on a change of it and not on every step.
    bEnergyCanFree = canPay();
    showPrice();
    enable(bEnergyCanFree);
    listen(chosen.cooldown);
    return true;
}

void KovScienceskillIcon::listen(int carriedSeconds) {
    notifications().observe(this, "MSG_BATTLE_ShowPCoolTime", [this](Object*) { onShowPCoolTime(); });
    // The carried seconds are copied into the observer because the message comes after init, when
    // `chosen` may be gone.
    notifications().observe(this, "MSG_BATTLE_ResetAllSkillCD", [=](Object*) { ResetSkillCD(carriedSeconds); });
    notifications().observe(this, "MSG_BATTLE_SetAutoMode",
                            [this](Object* isOn) { bIsInAutoBattle = static_cast<Value*>(isOn)->flag(); });
    notifications().observe(this, "MSG_BATTLE_FreeSkill",
                            [this](Object* id) { FreeSkill(static_cast<int>(static_cast<Value*>(id)->integer())); });
    // Runs outside cool-downs too, since the energy has to be watched all the time.
    battle().clock().every(this, BattleTimer::coolDown, CoolDownFace::kStep, [this](float dt) { updateFrame(dt); });
}

// --- how it looks ---

// In the arena every tap gets its answer.
void KovScienceskillIcon::enable(bool isOn) { pItem->setEnabled(isOn || nInBattleType == BattleType::arena); }

bool KovScienceskillIcon::canPay() const {
    const KovCommanderUnit* const commander = battle().getpCommanderUnit();
    // Without a commander on the field nothing can be paid.
    return commander && commander->getnCurEnergy() >= pSTempSkill->getnConEnergy();
}

void KovScienceskillIcon::showPrice() {
    pNoEneryShare->setVisible(!bEnergyCanFree);
    pConEnergy->setColor(bEnergyCanFree ? kAffordable : kTooDear);
}

void KovScienceskillIcon::updateFrame(float seconds) {
    // While paused, or after the commander's death, neither the price nor the countdown moves.
    if (!face_->counts()) return;
    // With a price of 30, going from 29 to 30 passes here once, and so does falling back below 30.
    if (canPay() != bEnergyCanFree) {
        bEnergyCanFree = !bEnergyCanFree;
        showPrice();
        if (!bEnergyCanFree) {
            enable(false);
            HideSCUEffect();
        } else if (!face_->isRunning()) {
            signalReady();
        }
    }
    if (face_->countDown(seconds)) EndCD();
}

void KovScienceskillIcon::signalReady() {
    if (nInBattleType == BattleType::arena) return;
    KovSoundManager::sharedInstance()->PlaySoundEffect(BattleSound::kSkillReady);
    enable(true);
    // Takes away an earlier flash first, so that two never lie over each other.
    HideSCUEffect();
    pCanUseEffect = playFramesOnce("Skill_CanUse", 1);
    addChild(pCanUseEffect.get(), kFlashZ);
}

void KovScienceskillIcon::HideSCUEffect() {
    if (pCanUseEffect) pCanUseEffect->removeFromParent();
}

void KovScienceskillIcon::onSelfCommanderDead() {
    setGrey(*this, true);
    // From here on counts() is false, so updateFrame no longer touches the shade and the price
    // colour set below.
    face_->onSelfCommanderDead();
    pNoEneryShare->setVisible(false);
    pConEnergy->setColor(kWhite);
    HideSCUEffect();
}

// --- casting ---

void KovScienceskillIcon::onMenuPress() {
    if (!mayCastByHand(bIsInAutoBattle, face_->getbCMDeadStatus())) return;
    battle().stage().onGuideEnter();
    KovCommanderUnit* const commander = commanderReadyToCast();
    // The energy is asked for again because in the arena the button takes taps even when it is too
    // low.
    if (commander && canPay()) cast(*commander);
}

// The commander has counted for himself.
void KovScienceskillIcon::FreeSkill(int skillId) {
    // The message goes to all the icons, and the id picks the one that is meant.
    if (skillId != pSTempSkill->getnTempSkillId()) return;
    battle().skills().setfPublicCoolTime(0);
    if (face_->getbCMDeadStatus()) return refuse("Batel_CommanderDead");
    battle().stage().onGuideEnter();
    KovCommanderUnit* const commander = battle().getpCommanderUnit();
    if (commander && battle().mayCast()) cast(*commander);
}

void KovScienceskillIcon::cast(KovCommanderUnit& commander) {
    commander.castScienceSkill(*pSTempSkill);
    // Set before StartCD, since its message makes the other buttons read this time at once.
    battle().skills().setfPublicCoolTime(pSTempSkill->getfPCoolTime());
    StartCD();
}

// --- cool-downs ---

void KovScienceskillIcon::StartCD() {
    // Started before the message goes out, so that onShowPCoolTime finds this face running and
    // leaves the public shade off it.
    face_->start(pSTempSkill->getnCoolTime(), pSTempSkill->getnCoolTime());
    notifications().post("MSG_BATTLE_ShowPCoolTime");
}

void KovScienceskillIcon::EndCD() {
    // With too little energy the button stays quiet; updateFrame signals once the energy is back.
    if (bEnergyCanFree) signalReady();
}

// The commander hears of it too: if he took over as the battle began, he was told that there is none.
void KovScienceskillIcon::ResetSkillCD(int carriedSeconds) {
    if (nInBattleType != BattleType::tower || carriedSeconds <= 0) return;
    // With 12 seconds carried of a full 30, the count starts at 12 while the shade is still
    // measured against 30.
    face_->start(carriedSeconds, pSTempSkill->getnCoolTime());
    if (KovCommanderUnit* const commander = battle().getpCommanderUnit())
        commander->SetABSkillsCD(false, pSTempSkill->getnTempSkillId(), getfProgressIndex());
}

void KovScienceskillIcon::onShowPCoolTime() {
    // A button that waits for its own cool-down gets no public shade on top.
    if (!face_->isRunning()) face_->showPublicCoolDown();
}
