// The running battle: its tick, the walk-ins, the waves, and the talks between them.
#include "Classes/battle/BattleStage.h"
#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/effects/BattleEffects.h"
#include "Classes/battle/units/KovCommanderUnit.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "engine/base/Notifications.h"

using namespace engine;
using Progress = BattleProgressType;

constexpr float kWalkIn = 2, kSoldiersFollow = 1.3f, kRivalsNoticeAfter = 1, kWalkOn = 2.5f,
                kTechWalkIn = 3;  // seconds

// A tutorial's lines, in groups: one before the fight, and one for each of its steps.
using Script = std::vector<std::vector<int>>;
static const Script kStoryScript{{13800001, 13800002, 13800003},
                                 {13800004, 13800005, 13800006},
                                 {13800007},
                                 {13800008},
                                 {13800009},
                                 {13800010, 13800011}};
static const Script kTechScript{{137000001, 137000002, 137000003},
                                {137000004},
                                {137000005},
                                {137000006, 137000007},
                                {137000008},
                                {137000009, 137000010}};

static int lineOf(const Script& script, size_t group, size_t step) {
    return group < script.size() && step < script[group].size() ? script[group][step] : 0;
}

void KovBattleManager::StartBattle() {
    nBattleProgress = Progress::walkIn;
    nUnitsInitCount = scriptGroup_ = scriptStep_ = 0;
    vAllSUId_Tech.clear();
    vAllRUId_Tech.clear();
    for (const KovBattleUnit* const unit : getvAllSelfUnits()) vAllSUId_Tech.push_back(unit->getnDBId());
    for (const KovBattleUnit* const unit : getvAllRivalUnits()) vAllRUId_Tech.push_back(unit->getnDBId());
}

void KovBattleManager::BattleTickFrame(float seconds) {
    if (nBattleProgress == Progress::ended) return;
    if (nBattleType == BattleType::tech)
        leadTechBattle();
    else if (nBattleProgress == Progress::walkIn || nBattleProgress == Progress::nextWave)
        walkIn();
    else if (nBattleProgress == Progress::waiting)
        startWhenInPlace();

    tickUnits(seconds);
    if (nBattleProgress != Progress::ended) stage_->onUnitDeadEvent();
}

// --- walking in ---

void KovBattleManager::walkIn() {
    const bool isNextWave = std::exchange(nBattleProgress, Progress::waiting) == Progress::nextWave;
    if (isNextWave) {
        nUnitsInitCount = getvAllRivalUnits().size();
        for (KovBattleUnit* const unit : getvAllSelfUnits()) unit->MoveToInitBattlePos(kWalkOn, false);
    } else if (isPve(nBattleType)) {
        getpCommanderUnit() ? getpCommanderUnit()->MoveToInitBattlePos(kWalkIn, true) : PveCFirstEnterEvent();
    } else {
        for (const bool isOwn : {true, false}) {
            for (KovBattleUnit* const unit : unitsOf(isOwn)) unit->MoveToInitBattlePos(kWalkIn, false);
        }
    }
}

void KovBattleManager::PveCFirstEnterEvent() {
    for (KovBattleUnit* const unit : getvAllSelfUnits()) {
        if (unit->isCommander()) continue;
        unit->MoveToInitBattlePos(kSoldiersFollow + static_cast<float>(randomBelow(random_, 101)) / 100, false);
    }
    clock_.once(this, BattleTimer::rivalsNotice, kRivalsNoticeAfter, [this] { onEndNBRivalEvent(); });
}

void KovBattleManager::onEndNBRivalEvent() {
    for (KovBattleUnit* const rival : getvAllRivalUnits()) {
        if (Area::isSky(rival->getnGridsAreaIndex())) {
            rival->MoveToInitBattlePos(kWalkIn, false);
        } else {
            rival->noticePlayer();
            countInPlace();
        }
    }
}

void KovBattleManager::startWhenInPlace() {
    if (nUnitsInitCount < getvAllSelfUnits().size() + getvAllRivalUnits().size()) return;
    if (nBattleType == BattleType::arena || nBattleType == BattleType::tower) {
        notifications().post("MSG_BATTLE_ResetPvpSkills");
        notifications().post("MSG_BATTLE_ResetAllSkillCD");
    }
    if (nBattleType == BattleType::first) stage_->onGuideExit();
    nBattleProgress = Progress::story;
    onPushStory(0);
}

// --- waves ---

void KovBattleManager::onNextBatchEvent() {
    bIsBatchChanging = false;
    ++nBatchIndex;
    nBattleProgress = Progress::nextWave;
    clock_.cancel(this, BattleTimer::rivalsNotice);  // a first wave of nobody is over before that
    skills_.ClearAllActions();
}

void KovBattleManager::onNextBatchResume() {
    if (KovCommanderUnit* const commander = getpCommanderUnit()) {
        commander->gainEnergy(commander->getnEnergyWaveCount());
        stage_->effects().DelayShowAddCE();
    }
    for (KovBattleUnit* const unit : getvAllSelfUnits()) unit->ResumeHP(0, unit->values().nHpUp);
}

// --- stories ---

void KovBattleManager::onPushStory(int index) {
    if (nBattleProgress == Progress::ended) return;
    if (nBattleType == BattleType::first) return tellFirstBattle();

    // Who has won here before has heard them.
    const auto wave = static_cast<size_t>(nBatchIndex), line = static_cast<size_t>(index);
    if (field_ && field_->stars == 0 && wave < field_->stories.size() && line < field_->stories[wave].size())
        return stage_->showStory(*field_->stories[wave][line], index);
    nBattleProgress = Progress::fight;
    notifications().post("MSG_BATTLE_ShowSkillGuide");
}

void KovBattleManager::startScriptGroup(size_t group) {
    scriptGroup_ = group;
    scriptStep_ = 0;
    if (nBattleType == BattleType::first) return tellFirstBattle();
    nBattleProgress = Progress::interlude;
    onPushTech();
}

void KovBattleManager::tellFirstBattle() {
    constexpr int kGuideMenus[] = {1340054, 1340056, 1340060, 1340062};  // of the skills, from the last slot down
    constexpr size_t kCasts = std::size(kGuideMenus);

    const int id = lineOf(kStoryScript, scriptGroup_, scriptStep_++);
    if (const KovStoryData* line = features().storyLine(id)) return stage_->showStory(*line, -1);

    if (scriptGroup_ == 0) {
        nBattleProgress = Progress::fight;
        stage_->onGuideEnter();
    } else if (scriptGroup_ <= kCasts) {
        stage_->pointAtSkill(static_cast<int>(kCasts - scriptGroup_), kGuideMenus[scriptGroup_ - 1]);
    } else {
        stage_->ResetBUILayerZorder();
        KovGuideManager::sharedInstance()->reportFirstBattle();
        KovSoundManager::sharedInstance()->StopBGMusic();
    }
}

// --- the tech tutorial ---

namespace {

// Who walks in when a group of lines has been told (the first: before it), and the group that is told on their arrival.
struct TechEntry {
    size_t group, nextGroup;
    std::vector<size_t> own, rivals;
};
const TechEntry kTechEntries[] = {{0, 0, {1}, {0}}, {1, 2, {0}, {1}}, {3, 4, {2}, {2, 3}}};

const TechEntry* techEntryOf(size_t group) {
    for (const TechEntry& entry : kTechEntries) {
        if (entry.group == group) return &entry;
    }
    return nullptr;
}

}  // namespace

void KovBattleManager::leadTechBattle() {
    const TechEntry* const entry = techEntryOf(scriptGroup_);
    if (!entry) return;
    const auto bringIn = [this](const std::vector<size_t>& places, const std::vector<int>& ids) {
        for (const size_t place : places) {
            KovBattleUnit* const unit = place < ids.size() ? GetUnitFromDBId(ids[place]) : nullptr;
            if (!unit) continue;
            unit->setbIsEnterFight_Course(true);
            unit->MoveToInitBattlePos(kTechWalkIn, false);
            ++nTechUnitNeedNum;
        }
    };
    if (nBattleProgress == Progress::walkIn) {
        nUnitsInitCount = nTechUnitNeedNum = 0;
        bringIn(entry->own, vAllSUId_Tech);
        bringIn(entry->rivals, vAllRUId_Tech);
        nBattleProgress = Progress::waiting;
    } else if (nBattleProgress == Progress::waiting && nUnitsInitCount >= nTechUnitNeedNum) {
        nBattleProgress = Progress::story;
        scriptGroup_ = entry->nextGroup;
        scriptStep_ = 0;
        onPushTech();
    }
}

void KovBattleManager::onPushTech() {
    if (nBattleProgress == Progress::ended) return;
    if (const KovTechStepData* step = GetTechDataFromId(lineOf(kTechScript, scriptGroup_, scriptStep_++)))
        return stage_->showTechStep(*step);
    if (scriptGroup_ + 1 == kTechScript.size()) return stage_->ExitBattle();
    nBattleProgress = nBattleProgress == Progress::interlude ? Progress::walkIn : Progress::fight;
}
