#pragma once
#include <map>
#include <optional>

#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/BattleRoster.h"
#include "Classes/battle/BattleTables.h"
#include "Classes/battle/DisplayModels.h"
#include "Classes/battle/Formations.h"
#include "Classes/battle/rules/BattleClock.h"
#include "Classes/battle/skills/SkillRunner.h"
#include "Classes/framework/FieldFacts.h"
#include "Classes/framework/data/DataManager.h"
#include "Classes/player/units/KovCommander.h"

namespace RuvEntity {
class CMD_BATTLE_CTS_BATTLEEND;
class CMD_BATTLE_STC_STARTPVEBATTLE;
class CMD_BATTLE_STC_STARTPVPBATTLE;
}  // namespace RuvEntity
class BattleStage;

// The one battle that there can be, from the server's start message to the report, and what lasts from one battle to
// the next. It prepares the units' records and has the scene loaded; then it leads the waves and the talks by its tick.
class KovBattleManager : public Singleton<KovBattleManager>,
                         public BattleTables,
                         public Formations,
                         public BattleRoster {
public:
    using Records = std::vector<engine::Ref<KovUnitData>>;
    struct Side {
        Records land, sky;

        Records all() const;
    };

    void init();  // a step of loading
    const KovBUModelData* GetModelDataFromId(int id) const { return displayModels().GetModelDataFromId(id); }

    // --- starts; the server's need no call ---
    void NativeStartGuideBattle();
    void NativeStartTechBattle();
    KOV_PROPERTY(std::string, sBattleImage)  // of the field that is challenged; see Landscape.h
    // The next battle's chance. Without it each battle has its own seed, from the engine.
    void setRandomSource(BattleRandom source) { nextRandom_ = std::move(source); }

    // --- what this battle has started with, whatever the server sends meanwhile ---
    BattleType getnBattleType() const { return nBattleType; }
    const std::optional<FieldFacts>& field() const { return field_; }
    const Side& ownSide() const { return own_; }
    const std::vector<RCTempSSkill>& ownSkills() const { return ownSkills_; }  // by slot
    Side rivalSide() const;                                                    // of the present wave
    Side lastRivalSide() const { return waves_.empty() ? Side{} : waves_.back(); }
    // The kind as which a unit came. Its record stays the player's own, and the server may give that another.
    const UnitTemplate& kindOf(const KovUnitData& record) const { return *kinds_.at(&record); }
    const Records& getvPvpRivalUnits() const { return vPvpRivalUnits; }  // the commander first
    int getnBatchCount() const { return static_cast<int>(waves_.size()); }
    int getnAllRivalCount() const { return nAllRivalCount; }
    int getnAllDropCoin() const { return nAllDropCoin; }
    const std::map<int, int>& drops() const { return drops_; }  // how many of each item
    const std::string& getsBattleGUId() const { return sBattleGUId; }

    // --- the running battle ---
    void setStage(BattleStage& stage) { stage_ = &stage; }  // the scene, for as long as it lives
    BattleStage& stage() const { return *stage_; }
    BattleClock& clock() { return clock_; }
    SkillRunner& skills() { return skills_; }
    const BattleRandom& random() const { return random_; }
    float speed() const { return bIsAddSpeed ? fBattleAddSpeed : fBattleInitSpeed; }
    int getnBatchIndex() const { return nBatchIndex; }
    bool isFighting() const { return nBattleProgress == BattleProgressType::fight; }
    bool mayCast() const { return isFighting() && !bIsBatchChanging; }
    KOV_PROPERTY(BattleProgressType, nBattleProgress, BattleProgressType::ended)
    KOV_PROPERTY(bool, bIsBatchChanging)  // the wave is beaten, and the next has yet to come

    void StartBattle();
    void BattleTickFrame(float seconds);
    void countInPlace() { ++nUnitsInitCount; }
    void PveCFirstEnterEvent();  // the commander has arrived, and calls his soldiers
    void onNextBatchEvent();
    void onNextBatchResume();  // energy and health, between two waves
    void followScript();       // each second that a tutorial is fought
    void sendReport(const RuvEntity::CMD_BATTLE_CTS_BATTLEEND& report);
    void ResetbattleData();
    void releaseFiles() { files_.release(); }

    // --- from one battle to the next ---
    KOV_PROPERTY(bool, bIsAutoBattle)
    KOV_PROPERTY(bool, bIsAddSpeed)        // whoever sets it posts "MSG_BATTLE_ChangeSpeed"
    KOV_PROPERTY(bool, bTowerFieldUpdate)  // the server has told what the last report did to the tower

private:
    void loadTechUnits();
    bool mayStart() const;
    void forgetStart();
    template <class Start>
    void takeRewards(const Start& message);
    void NetworkStartPveBattle(const RuvEntity::CMD_BATTLE_STC_STARTPVEBATTLE& message);
    void NetworkStartPvpBattle(const RuvEntity::CMD_BATTLE_STC_STARTPVPBATTLE& message);
    void ReinitBattleData(BattleType type);
    void takeSides();
    Side sideOf(const Records& records, bool isOwn);
    Records takeFormation();  // and its skills
    void takeScriptedSkills(const Records& own);
    BattleFiles filesOfBattle() const;

    void walkIn();
    void startWhenInPlace();
    void onEndNBRivalEvent();
    void onPushStory(int index);
    void onPushTech();
    void playCue();
    void walkInByScript();

    BattleType nBattleType = BattleType::chapter;
    std::optional<FieldFacts> field_;
    Side own_;
    std::vector<Side> waves_;
    std::map<const KovUnitData*, const UnitTemplate*> kinds_;
    std::vector<RCTempSSkill> ownSkills_;
    std::vector<Records> vAllMonstersData;  // by wave
    Records vPvpRivalUnits, vSelfUnits_Tech, vRivalUnits_Tech;
    std::map<int, int> drops_;
    std::string sBattleGUId;
    int nBatchIndex = 0, nAllRivalCount = 0, nAllDropCoin = 0;
    size_t nUnitsInitCount = 0, nTechUnitNeedNum = 0;
    std::vector<int> vAllSUId_Tech, vAllRUId_Tech;  // the tech tutorial calls its units by their places
    size_t nextCue_ = 0;                            // of the tutorial's script
    int nGSTimeFrame = 0;                           // seconds that it has been fought
    BattleFiles files_;
    bool isLoading_ = false;

    BattleStage* stage_ = nullptr;
    BattleClock clock_;
    SkillRunner skills_;
    BattleRandom random_, nextRandom_;
};

inline KovBattleManager& battle() { return *KovBattleManager::sharedInstance(); }
