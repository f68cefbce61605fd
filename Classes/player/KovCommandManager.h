#pragma once
#include <map>
#include <string>
#include <vector>

#include "Classes/framework/data/DataManager.h"
#include "Classes/player/PriceLadder.h"
#include "Classes/player/Regeneration.h"
#include "Classes/player/skills/CommanderSkills.h"

namespace RuvEntity {
enum CommanderFormType : int;
class CMD_CRT_STC_SKILL_POINT;
}  // namespace RuvEntity

// What the player's commander can do besides fighting: his skills, the points that raise them, and what his level and
// his form mean. All of it follows the server: a request changes nothing here, what has come of it arrives by itself.
class KovCommandManager : public Singleton<KovCommandManager>, public CommanderSkills {
public:
    void init();  // a step of loading

    // --- raising skills; the screens have tested before ---
    void onCMDSkillUp_Req(int templateId);        // the level that it has now
    void onCMDTalentSkillUp_Req(int templateId);  // the level that is wanted
    void onCMDTalentSkillReset_Req();
    int getGoldByCount_Tactical() const;  // for the next reset; 0 without a price

    // --- skill points, and more of them for gold ---
    int getnSkillPoint() const { return skillPoints_.points(); }
    int getnMaxSkillPoint() const { return skillPoints_.limit(); }
    int getnCooldownTime() const { return skillPoints_.untilFull(); }
    int getGoldToBuySkill() const;  // the next time
    void onShowBuyPointBox(const std::string& prefix);
    void onCMDBuySkillPoint_Req();
    void onCMDSkillPointUp_Req();  // how many there are

    // --- levels ---
    int getCommandMaxLevel() const { return static_cast<int>(experience_.size()); }
    int getCurLevelMaxExp(int level) const;          // from this level to the next; 0 at the highest
    int getCurrentSoldierMaxLevel() const;           // 0 where the table lacks it
    int getSoldierMaxLevelByLevel(int level) const;  // -1 there

    // --- forms: each has a commander template for either gender ---
    static int GetCTempIdFromCType(RuvEntity::CommanderFormType form, KovGender gender);  // 0 for an unknown form
    static RuvEntity::CommanderFormType GetCTypeFromCTempId(int templateId);  // of the player's own commander

    std::string GetNickNameFromRandom() const;

    // --- equipment ---
    static bool isEquipOpen();
    void onCheckPointStatus();
    KOV_READONLY(bool, bCommandPoint)  // some piece can be advanced

private:
    void onCMDSkillUp_Res() const;
    bool explainSkillRefusal(int result);  // false leaves it to the error display
    static void onCMDTalentSkillUp_Res();
    static void onCMDTalentSkillReset_Res();
    void onCMDSkillPointUp_Res(const RuvEntity::CMD_CRT_STC_SKILL_POINT& message);
    void onNewDay_Event();

    int pendingSkill_ = 0;  // that was asked for last; the answer doesn't name it
    Regeneration skillPoints_;
    int pointPurchases_ = 0;  // today
    PriceLadder pointPrices_, resetPrices_;
    std::map<int, int> experience_;  // from nothing to the end of a level
    std::map<int, int> soldierLevels_;
    std::vector<std::string> familyNames_, givenNames_;
};
