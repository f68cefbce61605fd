/*
 * Handles the commander's skills, skill points, levels, forms, names and equipment hint. Requests
 * go out from the Req methods; the answers come back through the observers that init sets up, so
 * init has to run first. It also loads the price ladders, name lists and level tables on which the
 * queries rest. Counts of resets and purchases decide the next price and start again on a new day.
 */
#include "Classes/player/KovCommandManager.h"

#include <algorithm>

#include "Classes/Network/Request.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovEquipManager.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "battle.pb.h"
#include "character.pb.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Random.h"
#include "engine/base/Value.h"

using namespace engine;
using namespace RuvEntity;

static KovCommander& commander() { return *KovProtagonistManager::sharedInstance()->GetCommander(); }

// Collects the first column and skips empty cells, so that a random pick cannot give an empty
// name.
static std::vector<std::string> namesIn(const char* table) {
    std::vector<std::string> names;
    for (const TableRow& row : Table(table)) {
        if (std::string name = row.first(); !name.empty()) names.push_back(std::move(name));
    }
    return names;
}

void KovCommandManager::init() {
    observe<CMD_CRT_STC_SKILL>(this, [this](const auto& message) { onSkillEvent(message); });
    observe<CMD_CRT_STC_TalentSKILL>(this, [this](const auto& message) { onTalentSkillEvent(message); });
    observe<CMD_CRT_STC_SKILL_POINT>(this, [this](const auto& message) { onCMDSkillPointUp_Res(message); });
    // The second function is for a refusal, and answers whether it has told the player the reason.
    observe<CMD_CRT_STC_UpSkillLevel>(
        this, [this](const auto&) { onCMDSkillUp_Res(); },
        [this](int result, const auto&) { return explainSkillRefusal(result); });
    observe<CMD_CRT_STC_UpTalentSkillLevel>(this, [](const auto&) { onCMDTalentSkillUp_Res(); });
    observe<CMD_CRT_STC_ResetTalentPoint>(this, [](const auto&) { onCMDTalentSkillReset_Res(); });
    observe(this, GLOB_STC_NEWDAY, [this] { onNewDay_Event(); });
    KovEquipManager::sharedInstance();  // has to hear the server from now on

    KovSkillManager::sharedInstance()->initCommanderSkills();
    resetPrices_ = PriceLadder(Table("Cmad_TalentResetCost"), "Count", "Gold");
    pointPrices_ = PriceLadder(Table("Cmad_BuySkillPointConfig"), "Times", "Gold");
    familyNames_ = namesIn("Cmad_ChineseFamilyName");
    givenNames_ = namesIn("Cmad_ChineseGivenName");
    for (const TableRow& row : Table("Cmad_LevelUpConfig")) {
        experience_.emplace(row.i("Level"), row.i("Exp"));
        soldierLevels_.emplace(row.i("Level"), row.i("MaxSoldierLevel"));
    }
}

// With both counts at 0, resets and skill points are priced as for the first time.
void KovCommandManager::onNewDay_Event() { nTacticalResetCount = pointPurchases_ = 0; }

// --- raising skills ---

void KovCommandManager::onCMDSkillUp_Req(int templateId) {
    CMD_CRT_CTS_UpSkillLevel message;
    message.set_template_id(templateId);
    // The id is remembered only if the request went out, because both the success and the refusal
    // handler need to know which skill it was.
    if (request(this, message).awaiting<CMD_CRT_STC_UpSkillLevel>().send()) pendingSkill_ = templateId;
}

void KovCommandManager::onCMDSkillUp_Res() const {
    features().toast(text("CMAD_SKILL_Success"));
    // The listeners get a list with the one template id in it.
    notifications().post("MSG_CMD_ScienceSkillUp", Value::create(Value::List{Value::create(pendingSkill_)}));
}

// Returns true when the player has been told something, and false when the result is another one
// or there is no next level to name.
bool KovCommandManager::explainSkillRefusal(int result) {
    // A template names the commander's level at which it can be reached, so it is the next one that he lacks.
    const KovScienceSkill* const skill = GetScienceSkillByTempleteId(pendingSkill_);
    const KovScienceTempSkill* const next = skill ? skill->getpNextTempSkill() : nullptr;
    if (result == Character_LessSkillPoint) {
        // Too few points lead straight to the offer to buy some, with the reason in front of it.
        onShowBuyPointBox(text("CMAD_SKILLPOINTLack"));
    } else if (result == Character_MaxSkillLevel && next) {
        features().toast(text("CMAD_SKILL_Level_Limit", next->getnUpgradeLevel()));
    } else {
        return false;
    }
    return true;
}

void KovCommandManager::onCMDTalentSkillUp_Req(int templateId) {
    CMD_CRT_CTS_UpTalentSkillLevel message;
    message.set_template_id(templateId);
    request(this, message).awaiting<CMD_CRT_STC_UpTalentSkillLevel>().send();
}

void KovCommandManager::onCMDTalentSkillUp_Res() { features().toast(text("CMAD_TRATICAL_Success")); }

void KovCommandManager::onCMDTalentSkillReset_Req() {
    logInfo("KovCommandManager::onCMDTalentSkillReset_Req");
    request(this, CMD_CRT_CTS_ResetTalentPoint()).awaiting<CMD_CRT_STC_ResetTalentPoint>().send();
}

void KovCommandManager::onCMDTalentSkillReset_Res() {
    // Lets the open panel redraw itself with the points given back.
    notifications().post("MSG_CMD_PANEL_REFRESH");
    features().toast(text("CMAD_TRATICAL_RESET_SUCCESS"));
}

int KovCommandManager::getGoldByCount_Tactical() const {
    // A negative price from the ladder is given as 0.
    return std::max(resetPrices_.priceAfter(nTacticalResetCount), 0);
}

// --- skill points ---

void KovCommandManager::onCMDSkillPointUp_Res(const CMD_CRT_STC_SKILL_POINT& message) {
    const bool isOnItsWay = message.cooldowntime() > 0;
    // The setting is multiplied by 60, so 10 gives an interval of 600. With no cooldown left the
    // interval is 0.
    const int interval = isOnItsWay ? KovJsonManager::getGlobalConfig("Cmad_GetSkillPointTime").i() * 60 : 0;
    skillPoints_.start(message.currpoint(), message.maxpoint(), interval, message.cooldowntime());
    // The server's count replaces the local one, so the next price follows what it has recorded.
    pointPurchases_ = message.buytimes();
    notifications().post("MSG_CMD_ScienceSkillPoint");
}

// Unlike the price of a reset, this one is passed on as the ladder gives it, without a lower
// bound.
int KovCommandManager::getGoldToBuySkill() const { return pointPrices_.priceAfter(pointPurchases_); }

// Asks before gold is spent: the question names the price and the number of points, and the
// request is sent on consent.
void KovCommandManager::onShowBuyPointBox(const std::string& prefix) {
    const int points = KovJsonManager::getGlobalConfig("BuySkillPointCount").i();
    features().question(prefix + text("CMAD_SKILL_Buy_Info", getGoldToBuySkill(), points),
                        [] { sharedInstance()->onCMDBuySkillPoint_Req(); });
}

void KovCommandManager::onCMDBuySkillPoint_Req() {
    request(this, CMD_CRT_CTS_BUYSKILLPOINT()).answer<CMD_CRT_STC_BUYSKILLPOINT>().send();
}

// Names no answer of its own; the points arrive through the observer set up in init.
void KovCommandManager::onCMDSkillPointUp_Req() { request(this, CMD_CRT_CTS_SKILL_POINT()).send(); }

// --- levels ---

int KovCommandManager::getCurLevelMaxExp(int level) const {
    // The table holds running totals, so a level's own need is the difference to the row before:
    // with 100 at level 1 and 250 at level 2, level 2 needs 150. Level 1 has no row before it and
    // takes its total. The highest level, or a missing row, gives 0.
    const int* total = lookUp(experience_, level);
    if (!total || level == getCommandMaxLevel()) return 0;
    if (level == 1) return *total;
    const int* before = lookUp(experience_, level - 1);
    return before ? *total - *before : 0;
}

// An unknown level gives -1 here, but 0 in the method below.
int KovCommandManager::getSoldierMaxLevelByLevel(int level) const { return lookUp(soldierLevels_, level, -1); }
int KovCommandManager::getCurrentSoldierMaxLevel() const { return lookUp(soldierLevels_, commander().getnLevel(), 0); }

// --- forms ---

int KovCommandManager::GetCTempIdFromCType(CommanderFormType form, KovGender gender) {
    // Indexed by the form's number, so the order has to follow the enum; form 1 is 1004 for a man
    // and 1005 for a woman.
    constexpr int kMale[] = {1000, 1004, 1002, 1006};  // the next id is the female one
    // Guards the array against a number outside the enum.
    if (!CommanderFormType_IsValid(form)) return 0;
    return gender == KovGender::male ? kMale[form] : kMale[form] + 1;
}

// Reverses GetCTempIdFromCType by trying three forms with the commander's own gender, or female
// without base data. Whatever matches none of them counts as LIFE_GROUND, an id of the other
// gender included.
CommanderFormType KovCommandManager::GetCTypeFromCTempId(int templateId) {
    const CmadBaseCommander* const own = commander().getpBaseData();
    for (const CommanderFormType form : {LIFE_SKY, MACHINE_GROUND, MACHINE_SKY}) {
        if (templateId == GetCTempIdFromCType(form, own ? own->getnGender() : KovGender::female)) return form;
    }
    return LIFE_GROUND;
}

// --- names ---

std::string KovCommandManager::GetNickNameFromRandom() const {
    // The remainder needs a list that is not empty, which is why both uses below check first.
    const auto pick = [](const std::vector<std::string>& names) { return names[randomNumber() % names.size()]; };
    std::string name;
    // The separator belongs to the family name and is left out together with it.
    if (!familyNames_.empty()) name = pick(familyNames_) + text("CMAD_Name_Interval");
    if (!givenNames_.empty()) name += pick(givenNames_);
    return name;
}

// --- equipment ---

bool KovCommandManager::isEquipOpen() {
    return commander().getnLevel() >= KovJsonManager::getGlobalConfig("OpenUpEquipmentLevelBattleFieldId").i();
}

// True as soon as one slot can advance. Slots count from 1 up to and including kSlots.
static bool canAdvanceEquip() {
    const KovEquipManager& equips = *KovEquipManager::sharedInstance();
    for (int slot = 1; slot <= KovEquipManager::kSlots; ++slot) {
        if (equips.getCMDEquipPointStatusByIndex(slot) == CMD_Equip_Status::advance) return true;
    }
    return false;
}

void KovCommandManager::onCheckPointStatus() {
    // The slots are looked at only once the commander's level has opened equipment. The flag is
    // set before the notices, so that whoever redraws on them sees the new state.
    bCommandPoint = isEquipOpen() && canAdvanceEquip();
    notifications().post("MSG_CMD_Updated");
    notifications().post("MSG_CMD_PANEL_REFRESH");
}
