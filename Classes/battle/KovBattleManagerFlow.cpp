// The running battle: its tick, the walk-ins, the waves, and the talks between them.
#include "Classes/battle/BattleScript.h"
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

// The roster must be filled by now: the ids are noted in its order, and the tech script's cues
// name units by their place in these lists.
void KovBattleManager::StartBattle() {
    nBattleProgress = Progress::walkIn;
    nUnitsInitCount = nextCue_ = 0;
    nGSTimeFrame = 0;
    vAllSUId_Tech.clear();
    vAllRUId_Tech.clear();
    for (const KovBattleUnit* const unit : getvAllSelfUnits()) vAllSUId_Tech.push_back(unit->getnDBId());
    for (const KovBattleUnit* const unit : getvAllRivalUnits()) vAllRUId_Tech.push_back(unit->getnDBId());
}

// Goes by the progress: a walk-in is started in one tick, and the following ticks wait until
// enough units are in place.
void KovBattleManager::BattleTickFrame(float seconds) {
    if (nBattleProgress == Progress::ended) return;
    if (nBattleProgress == Progress::walkIn || nBattleProgress == Progress::nextWave)
        walkIn();
    else if (nBattleProgress == Progress::waiting)
        startWhenInPlace();

    tickUnits(seconds);
    // Asked again because the battle may have ended while the units had their tick.
    if (nBattleProgress != Progress::ended) stage_->onUnitDeadEvent();
}

// --- walking in ---

void KovBattleManager::walkIn() {
    // Waiting is set at once, so the walk is not started again by the next tick; the old value
    // still tells a later wave from the first.
    const bool isNextWave = std::exchange(nBattleProgress, Progress::waiting) == Progress::nextWave;
    if (isNextWave) {
        // The new rivals count as in place from the start, and only the own units have yet to
        // arrive: with 4 rivals and 7 own units the count starts at 4 and must reach 11.
        nUnitsInitCount = getvAllRivalUnits().size();
        for (KovBattleUnit* const unit : getvAllSelfUnits()) unit->MoveToInitBattlePos(kWalkOn, false);
    } else if (nBattleType == BattleType::tech) {
        walkInByScript();
    } else if (isPve(nBattleType)) {
        // The soldiers follow when the commander has arrived. Without a commander nobody would
        // call them, so it is done here.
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
        // Spreads the arrivals over a second: a draw of 50 gives 1.3 + 0.5 = 1.8 seconds. The draw
        // comes from the battle's own chance, so the same source gives the same walk-in.
        unit->MoveToInitBattlePos(kSoldiersFollow + static_cast<float>(randomBelow(random_, 101)) / 100, false);
    }
    clock_.once(this, BattleTimer::rivalsNotice, kRivalsNoticeAfter, [this] { onEndNBRivalEvent(); });
}

void KovBattleManager::onEndNBRivalEvent() {
    for (KovBattleUnit* const rival : getvAllRivalUnits()) {
        if (Area::isSky(rival->getnGridsAreaIndex())) {
            rival->MoveToInitBattlePos(kWalkIn, false);
        } else {
            // A rival on the ground already stands in his place and has no walk to finish. He is
            // counted here, or startWhenInPlace would wait for him without end.
            rival->noticePlayer();
            countInPlace();
        }
    }
}

void KovBattleManager::startWhenInPlace() {
    const size_t all = getvAllSelfUnits().size() + getvAllRivalUnits().size();
    // The tech tutorial waits only for the units that its last cues have brought in, since others
    // may not have been called yet.
    if (nUnitsInitCount < (nBattleType == BattleType::tech ? nTechUnitNeedNum : all)) return;
    if (nBattleType == BattleType::arena || nBattleType == BattleType::tower) {
        notifications().post("MSG_BATTLE_ResetPvpSkills");
        notifications().post("MSG_BATTLE_ResetAllSkillCD");
    }
    // Set before the call, because onPushStory may go straight on to the fight.
    nBattleProgress = Progress::story;
    onPushStory(0);
}

// --- waves ---

void KovBattleManager::onNextBatchEvent() {
    // The next tick finds nextWave and calls walkIn, which counts the roster's rivals, so the new
    // ones must be in the roster by then.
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
    // A talk may be closed after the battle is over, and must not set it fighting again.
    if (nBattleProgress == Progress::ended) return;
    if (isTutorial(nBattleType)) return playCue();

    // Who has won here before has heard them.
    const auto wave = static_cast<size_t>(nBatchIndex), line = static_cast<size_t>(index);
    // Shows one line for each call, and the index past the last one begins the fight: with two
    // lines, 0 and 1 are shown and 2 fights.
    if (field_ && field_->stars == 0 && wave < field_->stories.size() && line < field_->stories[wave].size())
        return stage_->showStory(*field_->stories[wave][line], index);
    nBattleProgress = Progress::fight;
    notifications().post("MSG_BATTLE_ShowSkillGuide");
}

// --- the battles that go by a script ---

void KovBattleManager::onPushTech() {
    if (isTutorial(nBattleType)) onPushStory(0);
}

// Units that come and a fight stay the next cue: the tick brings the ones in, and the clock ends the other.
void KovBattleManager::playCue() {
    // A cue that shows something moves nextCue_ on first, so that the next call plays the one
    // after it. If the tables lack its text, the script goes straight on instead of stopping
    // there.
    const Cue& cue = scriptOf(nBattleType)[nextCue_];
    switch (cue.kind) {
        case Cue::ownUnitComes:
        case Cue::rivalUnitComes:
            nBattleProgress = Progress::walkIn;
            return;
        case Cue::say:
            ++nextCue_;
            stage_->onGuideExit();
            if (const KovStoryData* const line = features().storyLine(cue.number)) return stage_->showStory(*line, -1);
            return playCue();
        case Cue::explain:
            ++nextCue_;
            // Halts only a running fight, and with it mayCast; a walk-in or a talk keeps its own
            // state.
            if (isFighting()) nBattleProgress = Progress::interlude;
            if (const KovTechStepData* const step = GetTechDataFromId(cue.number)) return stage_->showTechStep(*step);
            return playCue();
        case Cue::pointAtSkill:
            ++nextCue_;
            return stage_->pointAtSkill(cue.number, cue.guideMenuId);
        case Cue::fightUntil:
            nBattleProgress = Progress::fight;
            return stage_->onGuideEnter();
        case Cue::newSoldiers:
            stage_->ResetBUILayerZorder();
            KovGuideManager::sharedInstance()->reportFirstBattle();
            return KovSoundManager::sharedInstance()->StopBGMusic();
        case Cue::leave:
            return stage_->ExitBattle();
    }
}

void KovBattleManager::followScript() {
    const Cue& cue = scriptOf(nBattleType)[nextCue_];
    // The seconds add up over the whole script and are not set back between cues, so the number is
    // the total time fought: a cue for 10 and then one for 25 give 15 more seconds.
    if (cue.kind != Cue::fightUntil || ++nGSTimeFrame < cue.number) return;
    ++nextCue_;
    playCue();
}

void KovBattleManager::walkInByScript() {
    // Counted anew for each group, so startWhenInPlace waits for this one alone.
    nUnitsInitCount = nTechUnitNeedNum = 0;
    const auto bringIn = [this](const std::vector<int>& ids, size_t place) {
        KovBattleUnit* const unit = place < ids.size() ? GetUnitFromDBId(ids[place]) : nullptr;
        // A place outside the list, or a unit no longer in the roster, is passed over and not
        // waited for.
        if (!unit) return;
        unit->setbIsEnterFight_Course(true);
        unit->MoveToInitBattlePos(kTechWalkIn, false);
        ++nTechUnitNeedNum;
    };
    // Takes all arrivals that follow one another, so that they walk in together, and leaves the
    // cue after them for playCue. Only a cue of another kind ends the loop, so a script must not
    // close with an arrival.
    for (;; ++nextCue_) {
        const Cue& cue = scriptOf(nBattleType)[nextCue_];
        if (cue.kind != Cue::ownUnitComes && cue.kind != Cue::rivalUnitComes) return;
        bringIn(cue.kind == Cue::ownUnitComes ? vAllSUId_Tech : vAllRUId_Tech, static_cast<size_t>(cue.number));
    }
}
