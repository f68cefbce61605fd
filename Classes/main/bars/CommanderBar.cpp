/*
 * Lays out the portrait, level, VIP level, strength and the wealth counters, and keeps them in
 * step with the player's data. `init` places first or empty values and ties the parts to their
 * notifications through `follow`; the handlers then read the managers again and take nothing from
 * the message. The strength is not stored here but added up by `formationFight` on every update.
 */
#include "Classes/main/bars/CommanderBar.h"

#include "Classes/battle/KovBattleManager.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/main/HubSounds.h"
#include "Classes/main/bars/WealthBar.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/KovRechargeManager.h"

using namespace engine;

// The wealth bar is 536 by 42, so from (138, 92) it reaches (674, 134), inside the 702 by 139 of
// `kSize`.
constexpr Point kPortrait{64, 76}, kWealth{138, 92};
constexpr float kSecondRow = 70;
constexpr Point kLevel{166, kSecondRow}, kVip{258, kSecondRow}, kFist{334, kSecondRow}, kFight{356, kSecondRow};
constexpr Point kVipLevel{20, 2};  // from the middle of its button
constexpr float kFightScale = 0.75f, kFightKerning = -6;
constexpr int kCashGuide = 1340066;

constexpr Lettering kLevelLetters{24, {255, 255, 255}, 2, kNightBlue, -3}, kVipLetters{22, kCream, 2, kNightBlue, -3};

// Of the units and the skills that the player takes into a campaign battle.
static int64_t formationFight() {
    const KovBattleManager& battles = *KovBattleManager::sharedInstance();
    // Two units of 1,500,000,000 would already pass the 2,147,483,647 of a 32-bit int.
    int64_t sum = 0;  // each of the server's numbers may fill an int
    for (const auto* guids : {&battles.getvSelfLandDatas(), &battles.getvSelfSkyDatas()}) {
        for (const std::string& guid : *guids) {
            // A guid without a unit adds nothing: 1200, 800 and an unknown one make 2000. Skills
            // that are not found are passed over in the same way.
            if (const KovUnitData* unit = player().GetUnitDataByInstanceId(guid)) sum += unit->getnFight();
        }
    }
    for (const int index : battles.getvSelScienceSkills()) {
        const KovScienceSkill* const skill = KovCommandManager::sharedInstance()->GetScienceSkillByIndex(index);
        if (skill) sum += skill->getpTempSkill()->getnFight();
    }
    return sum;
}

static void onHeadButton() {
    play(HubSound::popup);
    // Set by `addMainFeatures`, which has to run before the portrait can be touched.
    features().profile();
}

static void onVipButton() {
    play(HubSound::popup);
    sayNotOpen();
}

CommanderBar* CommanderBar::create() { return make<CommanderBar>(); }

bool CommanderBar::init() {
    setContentSize(scaled(kSize));
    placePicture(this, "Main_PlayerBg.png", {{}, {0, 0}});
    placePicture(this, "Main_HeadIconBg.png", {kPortrait});
    portrait_ = placeButton(this, player().GetCommander()->getsIcon() + ".png", {kPortrait}, onHeadButton);
    level_ = placeLabel(this, "", kLevelLetters, {kLevel});
    // The number is a child of the button, so it goes where the button goes.
    vip_ = placeLabel(placeButton(this, "Main_Vip_N.png", {kVip}, onVipButton), "", kVipLetters, middle(kVipLevel));
    placePicture(this, "Arena_BattleScore.png", {kFist});
    // Anchored at its left edge, so a longer number grows to the right, away from the fist.
    fight_ = placeDigits(this, "Image/Public/HurtNumber/shuzi5.fnt", "0", {kFight, {0, 0.5f}});
    fight_->setScale(kFightScale);
    fight_->setKerning(kFightKerning);
    WealthBar* const wealth = WealthBar::create("Main_HeadResBg.png");
    wealth->setGuide(kCashGuide, this);
    place(this, wealth, {kWealth, {0, 0}});

    follow(this, {"MSG_Setting_UpdateCCHead"}, [this] { onHeadChange(); });
    follow(this, {"MSG_LEVEL_Update", "MSG_CMD_GetData"}, [this] { onLevelUpdate_Noti(); });
    follow(this, {"MSG_Recharge_VipUpdated"}, [this] { onVipUpdate(); });
    // `KovMainView::willShow` posts the first of these, so the strength is added up again on each
    // return to the city.
    follow(this, {"MSG_MainFight_Refresh", "MSG_BATTLE_UpdateFormation", "MSG_CMD_PANEL_REFRESH"},
           [this] { onFightUpdate(); });
    return true;
}

void CommanderBar::onHeadChange() {
    // The picture's name is formed as in `init`; change both together.
    portrait_->setImage(createPicture(player().GetCommander()->getsIcon() + ".png"), nullptr, true);
}

void CommanderBar::onLevelUpdate_Noti() { level_->setText(text("LEVEL", player().GetCommander()->getnLevel())); }

void CommanderBar::onVipUpdate() {
    vip_->setText(std::to_string(KovRechargeManager::sharedInstance()->getnVipCurrentLevel()));
}

void CommanderBar::onFightUpdate() { fight_->setText(std::to_string(formationFight())); }
