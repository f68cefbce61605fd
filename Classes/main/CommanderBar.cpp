/*
 * Builds the bar with the player's portrait, level, VIP level, strength and wealth, and keeps it
 * up to date by messages. `init` first places the parts without their real values, then fills them
 * through the same functions that later answer the messages. The values are read from the managers
 * at each update, so the bar itself holds nothing but its nodes. The strength is added up anew
 * each time from the chosen units and skills.
 */
#include "Classes/main/CommanderBar.h"

#include "Classes/battle/KovBattleManager.h"
#include "Classes/economy/KovRechargeManager.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/Text.h"
#include "Classes/main/HubSounds.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr Size kSize{702, 139};
constexpr Point kPortrait{69, 70};
constexpr Point kWealth{150, 91}, kPlate{118, 14};
constexpr Point kLevel{190, 46}, kVip{286, 46}, kVipLevel{22, 0}, kFist{366, 46}, kFight{396, 46};
constexpr int kCashGuide = 1340066;

static const Lettering kLevelLetters{24, {255, 255, 255}, 2}, kVipLetters{22, {255, 234, 172}, 2};

static KovProtagonistManager& player() { return *KovProtagonistManager::sharedInstance(); }

// Of the units and the skills that the player takes into a campaign battle.
static int formationFight() {
    const KovBattleManager& battles = *KovBattleManager::sharedInstance();
    int sum = 0;
    // Land and sky units are chosen in separate lists, but count alike.
    for (const auto* guids : {&battles.getvSelfLandDatas(), &battles.getvSelfSkyDatas()}) {
        for (const std::string& guid : *guids) {
            // An id that finds no unit adds nothing, so the sum covers just the units that the
            // player's data can still supply.
            if (const KovUnitData* unit = player().GetUnitDataByInstanceId(guid)) sum += unit->getnFight();
        }
    }
    for (const int index : battles.getvSelScienceSkills()) {
        const KovScienceSkill* const skill = KovCommandManager::sharedInstance()->GetScienceSkillByIndex(index);
        // The strength of a skill comes from its template, not from the player's own entry.
        if (skill) sum += skill->getpTempSkill()->getnFight();
    }
    return sum;
}

CommanderBar* CommanderBar::create() { return make<CommanderBar>(); }

bool CommanderBar::init() {
    setContentSize(scaled(kSize));
    placePicture(this, "Main_PlayerBg.png", {kPlate, {0, 0}});
    placePicture(this, "Main_HeadIconBg.png", {{0, 0}, {0, 0}});
    // The portrait starts without a picture; `updatePortrait` below supplies it before `init`
    // returns.
    portrait_ = placeButton(this, "", {kPortrait}, [] {
        play(HubSound::popup);
        features().profile();
    });
    level_ = placeLabel(this, "", kLevelLetters, {kLevel});
    KovMovableSprite* const vip = placeButton(this, "Main_Vip_N.png", {kVip}, [] {
        play(HubSound::popup);
        sayNotOpen();
    });
    // The number hangs on the VIP button rather than on the bar, so it moves along with the
    // button.
    vip_ = placeLabel(vip, "", kVipLetters, middle(kVipLevel, 1));
    placePicture(this, "Arena_BattleScore.png", {kFist});
    fight_ = placeDigits(this, "Image/Public/HurtNumber/shuzi5.fnt", "0", {kFight, {0, 0.5f}});
    WealthBar* const wealth = WealthBar::create("Main_HeadResBg.png");
    wealth->setGuide(kCashGuide, this);
    place(this, wealth, {kWealth});

    // The messages pass an object that these functions ignore. That is why `init` can call them
    // directly with null for the first filling.
    const auto updateLevel = [this](Object*) { level_->setText(text("LEVEL", player().GetCommander()->getnLevel())); };
    const auto updateVip = [this](Object*) {
        vip_->setText(std::to_string(KovRechargeManager::sharedInstance()->getnVipCurrentLevel()));
    };
    updateLevel(nullptr);
    updateVip(nullptr);
    // These calls need the nodes made above, so they must stay behind the placing.
    updatePortrait();
    updateFight();
    notifications().observe(this, "MSG_LEVEL_Update", updateLevel);
    notifications().observe(this, "MSG_CMD_GetData", updateLevel);  // all of it anew, after a reconnect
    notifications().observe(this, "MSG_Recharge_VipUpdated", updateVip);
    notifications().observe(this, "MSG_Setting_UpdateCCHead", [this](Object*) { updatePortrait(); });
    notifications().observe(this, "MSG_MainFight_Refresh", [this](Object*) { updateFight(); });
    return true;
}

void CommanderBar::updatePortrait() {
    // The commander's icon is stored without its ending, which is added here.
    portrait_->setImage(createPicture(player().GetCommander()->getsIcon() + ".png"), nullptr, true);
}

void CommanderBar::updateFight() { fight_->setText(std::to_string(formationFight())); }
