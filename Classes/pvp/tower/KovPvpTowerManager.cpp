/*
 * Keeps the tower's state: the tables give the fields, their paths and the resets for each VIP
 * level, and server messages then fill in each field's status and defenders. The observers set up
 * in init write into mapFieldData and the counters, and what changed is passed on as
 * notifications, from which the items on the map redraw themselves. Where the player stands is not
 * stored but worked out from the fields' statuses at each call. A challenge only sends the
 * formation off; its answer is the battle's own start message.
 */
#include "Classes/pvp/tower/KovPvpTowerManager.h"

#include <cstdio>

#include "Classes/Network/Request.h"
#include "Classes/battle/FormationStore.h"
#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/rules/Numbers.h"
#include "Classes/framework/data/Bounded.h"
#include "Classes/framework/data/Lookup.h"
#include "Classes/framework/data/Table.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/KovRechargeManager.h"
#include "battle.pb.h"
#include "chapter.pb.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;
using namespace RuvEntity;
using Points = KovTowerFieldData::Points;

// The field whose closing counts as reaching the top. updateTowerFields compares ids with this one
// alone, so it must match a row of Tower_BattleFieldConfig, or "MSG_Tower_PassCustom" is not
// posted.
constexpr int kLastField = 1260015;

// --- tables ---

// "x*y"
static Point pointOf(const std::string& pair) {
    // "120*45" gives x 120 and y 45. A pair cut short, such as "120", is logged but still returned
    // with the x that was read.
    Point point;
    if (std::sscanf(pair.c_str(), "%f*%f", &point.x, &point.y) != 2)
        logWarning("\"%s\" is no place on the tower's map", pair.c_str());
    return point;
}

static std::map<int, Points> readPointLists(const char* table) {
    std::map<int, Points> lists;
    for (const TableRow& row : Table(table)) {
        Points points;
        for (const std::string& pair : row.list("Points")) points.push_back(pointOf(pair));
        // emplace keeps the first row when an ID occurs twice, whereas loadFields writes through
        // operator[], so there the last row wins.
        lists.emplace(row.i("ID"), std::move(points));
    }
    return lists;
}

void KovPvpTowerManager::loadFields() {
    // Both maps of points must be filled before the fields, which keep pointers into them. A map's
    // elements stay in place when others are added, but replacing either map later would leave
    // those pointers dangling.
    mapPointList = readPointLists("Tower_PointList");
    mapWarFog = readPointLists("Tower_WarFog");
    for (const TableRow& row : Table("Tower_BattleFieldConfig")) {
        KovTowerFieldData& field = mapFieldData[row.i("ID")];
        field.setnTowerFieldId(row.i("ID"));
        field.setnBuildIconId(row.i("BuildId"));
        field.settBuildPos(pointOf(row.s("BuildPos")));
        field.settRewardPos(pointOf(row.s("RewardPos")));
        field.setpBuildPaths(lookUp(mapPointList, row.i("BuildPathId")));
        field.setpRewardPaths(lookUp(mapPointList, row.i("RewardPathId")));
        field.setpWarFogPaths(lookUp(mapWarFog, row.i("WarFogPathId")));
        field.setnRCoin(row.i("Coin"));
        field.setnRTowerCoin(row.i("TowerCoin"));
        field.setnSeniorRCoin(row.i("SeniorCoin"));
        field.setnSeniorRTowerCoin(row.i("SeniorTowerCoin"));
    }
}

void KovPvpTowerManager::init() {
    const auto updateTowerCoin = [this](const auto& message) { nTowerCoin = bounded(message.towercoin()); };
    const auto updateHardLevel = [this](const auto& message) {
        nHardLevel = static_cast<TowerHardLevel>(message.currenttype());
    };
    observe<CMD_TOWER_STC_TOWERCOIN>(this, updateTowerCoin);
    observe<CMD_TOWER_STC_TOWERTYPE>(this, updateHardLevel);
    observe<CMD_TOWER_STC_TOWERINFO>(this, [this](const auto& message) { initPvpTowerData(message); });
    observe<CMD_TOWER_STC_FIELDINFO>(this, [this](const auto& message) { updateTowerFields(message); });
    observe<CMD_TOWER_STC_TOWERRESETCOUNT>(this, [this](const auto& message) { updateRestCount(message); });
    observe(this, GLOB_STC_NEWDAY, [this] { ResetCTimesEveryday(); });
    loadFields();
    for (const TableRow& row : Table("Tower_VipConfig")) mapVipResetTimes[row.i("VipLevel")] = row.i("ChallengeTimes");
}

// --- where the player stands ---

const KovTowerFieldData* KovPvpTowerManager::GetFieldDataFromId(int id) const { return lookUp(mapFieldData, id); }

// The map is sorted by id, so this finds the lowest field that can be fought or whose box is
// waiting. The answer is 0 when all fields are disabled or closed.
int KovPvpTowerManager::GetFieldIdFromCurStatus() const {
    for (const auto& [id, field] : mapFieldData) {
        if (field.getnStatus() == TowerFieldStatus::able || field.getnStatus() == TowerFieldStatus::hasReward)
            return id;
    }
    return 0;
}

// False only while a box is waiting. Without a current field the lookup finds nothing, and the
// answer falls back to the building.
bool KovPvpTowerManager::GetBuildTypeFtomCurStatus() const {
    const KovTowerFieldData* const field = GetFieldDataFromId(GetFieldIdFromCurStatus());
    return !field || field->getnStatus() != TowerFieldStatus::hasReward;
}

Point KovPvpTowerManager::GetPointFromFiledData(int id) const {
    const KovTowerFieldData* const field = GetFieldDataFromId(id);
    if (field && field->getnStatus() == TowerFieldStatus::able) return field->gettBuildPos();
    if (field && field->getnStatus() == TowerFieldStatus::hasReward) return field->gettRewardPos();
    return {};
}

// --- what the server tells ---

void KovPvpTowerManager::initPvpTowerData(const CMD_TOWER_STC_TOWERINFO& message) {
    KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    // HP is stored against the unit's maximum, not as the raw number. A record whose guid matches
    // none of the player's units is skipped in silence, while an unknown skill below is logged.
    for (const SoldiersHPRecord& record : message.hprecords()) {
        if (KovUnitData* const unit = player.GetUnitDataByInstanceId(record.guid()))
            unit->setfPreTowerHp(shareOf(bounded(record.hp()), unit->getnMaxHp()));
    }
    for (const SkillCDRecord& record : message.cdrecords()) {
        const int id = bounded(record.id());
        if (KovScienceSkill* const skill = KovCommandManager::sharedInstance()->GetScienceSkillByTempleteId(id))
            skill->setnCurCD(bounded(record.cd()));
        else
            logWarning("爬塔初始化 技能模版ID错误 : %d", id);
    }
    player.GetCommander()->setnTowerEnergy(bounded(message.skillenegy()));
    bSenierEnable = message.seniorenable();
}

void KovPvpTowerManager::ResetFieldsData() {
    for (auto& [id, field] : mapFieldData) field.ResetFieldData();
}

// An update touches just the fields it lists and announces each of them. A whole list resets every
// field first, so that one it leaves out ends up disabled instead of keeping an old status.
void KovPvpTowerManager::updateTowerFields(const CMD_TOWER_STC_FIELDINFO& message) {
    if (!message.isupdate()) ResetFieldsData();
    bool isPassed = false;
    for (const TowerFieldInfo& info : message.towers()) {
        const int id = bounded(info.id());
        KovTowerFieldData* const field = lookUp(mapFieldData, id);
        if (!field) {
            logWarning("更新爬塔关卡信息错误，错误ID为 : %d", id);
            continue;
        }
        field->UpdateTowerFieldinfo(info);
        // Once set, this stays set for the rest of the loop, so the last field may come anywhere
        // in the list.
        isPassed = isPassed || (id == kLastField && field->getnStatus() == TowerFieldStatus::close);
        // Posted after the field has taken its new data, because the message carries only the id
        // and observers read the field itself. Fields further down the list still have their old
        // status at this moment.
        if (message.isupdate()) notifications().post("MSG_Tower_UpdateField", Value::create(id));
    }
    // A whole list counts too: it is all that comes when the answer to a report was lost with the line.
    battle().setbTowerFieldUpdate(true);
    // In the battle scene an ordinary update ends here, with the spinner and the player's place
    // left alone. Passing the last field is announced from any scene, but only by an update, not
    // by a whole list.
    if (!message.isupdate() || (!isPassed && scenes().getCurrentSceneIndex() == KovLayerIndex::battleScene)) return;
    scenes().SetWaitNetLayer(false);
    notifications().post(isPassed ? "MSG_Tower_PassCustom" : "MSG_Tower_UpdatePlayer");
}

void KovPvpTowerManager::updateRestCount(const CMD_TOWER_STC_TOWERRESETCOUNT& message) {
    nCurResetCount = bounded(message.times());
    bRewardTowerCoin = message.rewardcoin();
    notifications().post("MSG_Tower_UpdateResets");
}

void KovPvpTowerManager::ResetCTimesEveryday() {
    // The new day's count comes from the VIP table without asking the server; a later
    // CMD_TOWER_STC_TOWERRESETCOUNT overwrites it. A level missing from the table is logged and
    // gets 0 resets.
    const int vipLevel = KovRechargeManager::sharedInstance()->getnVipCurrentLevel();
    if (!mapVipResetTimes.count(vipLevel)) logWarning("Tower_VipConfig has no resets for VIP level %d", vipLevel);
    nCurResetCount = lookUp(mapVipResetTimes, vipLevel, 0);
    notifications().post("MSG_Tower_UpdateResets");
}

// --- what the player does ---

// The spinner stays until the battle starts, so that no second tap comes in between.
void KovPvpTowerManager::challenge(int fieldId) {
    CMD_TOWER_CTS_CHALLENGETOWER message;
    message.set_id(static_cast<uint32_t>(fieldId));
    const Lineup lineup = towerFormation()->read();
    for (const std::string& guid : lineup.soldiers()) message.add_soldiers(guid);
    for (const int id : skillTemplates(lineup.skills)) message.add_skills(static_cast<uint32_t>(id));
    // Success is answered by the start of the battle, so CMD_TOWER_STC_CHALLENGETOWER is awaited
    // only as the refusal.
    request(this, message).answer<CMD_BATTLE_STC_STARTPVPBATTLE>().refusal<CMD_TOWER_STC_CHALLENGETOWER>().send();
}
