// The battle's timers, what holds them, and the way from wave to wave.
#include "Classes/battle/scene/KovBattleScene.h"
#include "Classes/battle/units/KovCommanderUnit.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/ui/Place.h"
#include "engine/actions/Action.h"
#include "engine/base/Scheduler.h"

using namespace engine;

constexpr float kTick = 0.1f;         // of the battle
constexpr float kSkillFrame = 0.02f;  // real, as the next
constexpr float kPauseBetweenWaves = 1;
constexpr float kFarStride = 290.5f, kScrollSeconds = 2.5f;

// --- timers ---

void KovBattleScene::StartBattle() {
    battle().StartBattle();
    // In the manager's name: the scene's own timers stop when the field is held.
    scheduler().everyFrame(&battle(), "battle", [this](float seconds) {
        // While an urgent popup gets its way the clock receives no time, so the timers set on it
        // stand still as well.
        if (!giveWayToUrgentPopup()) battle().clock().advance(seconds);
    });
    UpdateBattleFrameTick();
    const auto onBattleSkillFrame = [](float seconds) { battle().skills().FrameUpdate(seconds); };
    // This interval is not divided by the speed, because KovSkillAction::Update multiplies its
    // seconds by the speed itself. Doing both would hasten casts twice.
    battle().clock().every(this, BattleTimer::skills, kSkillFrame, onBattleSkillFrame);
}

// Both intervals are worked out from the speed at this moment, so a later change of speed reaches
// these two timers only through another call.
void KovBattleScene::UpdateBattleFrameTick() {
    const auto onBattleTickFrame = [](float seconds) { battle().BattleTickFrame(seconds); };
    battle().clock().every(this, BattleTimer::second, 1 / battle().speed(), [this](float) { onBattleFrame(); });
    battle().clock().every(this, BattleTimer::tick, kTick / battle().speed(), onBattleTickFrame);
}

// Runs once per second of the battle. The zero stays on show for one such second: with nTimeIndex
// at 1 this call shows 0, and only the next one judges the time as up. Tutorials follow their
// script and never count down here.
void KovBattleScene::onBattleFrame() {
    if (!battle().isFighting()) return;
    if (isTutorial(nBattleType)) return battle().followScript();
    if (nTimeIndex == 0) return judge(true);
    hud_->showClock(--nTimeIndex);
}

// --- holding the field ---

void KovBattleScene::holdOrGoOn() {
    // Either reason alone holds the field, so the end of a close-up does not set it going while
    // the guide still pauses it, nor the other way round.
    const bool isHeld = bGuidePaused || showsCloseUp_;
    battle().clock().holdField(isHeld);
    isHeld ? pauseTree() : resumeTree();
}

void KovBattleScene::onGuideEnter() {
    if (nBattleType != BattleType::first) return;
    // The flag must change before holdOrGoOn, which reads it.
    hud_->setPaused(bGuidePaused = false);
    holdOrGoOn();
    if (blocker_ && blocker_->isOnStage()) return;
    blocker_ = KovBaseModalLayer::create(KovLayerIndex::clickBlocker, true);
    scenes().pushModalLayer(blocker_.get());
}

void KovBattleScene::onGuideExit() {
    hud_->setPaused(bGuidePaused = true);
    holdOrGoOn();
    // The pointer is kept after the removal, so it does not tell whether the layer is showing.
    // That is why onGuideEnter asks isOnStage and not just for null.
    if (blocker_) scenes().removeModalLayer(blocker_.get());
}

void KovBattleScene::onCommanderFreeSkill(const KovCommanderUnit& commander, float seconds,
                                          const std::string& animation) {
    // The move layer scrolls from wave to wave, so the position has to pass through world space to
    // fit the close-up's own layer.
    const Point at = pCFSSLayer->convertToNodeSpace(pMoveLayer->convertToWorldSpace(commander.position()));
    pCFSSLayer->AddSkeleton(commander.isOwn(), *commander.getpCommanderBaseData(), at, commander.health(), animation,
                            seconds);
    showsCloseUp_ = true;
    holdOrGoOn();
}

void KovBattleScene::onFSRemoveLayer() {
    showsCloseUp_ = false;
    holdOrGoOn();
}

// --- waves ---

void KovBattleScene::judge(bool isTimeUp) {
    if (battle().getbIsBatchChanging()) return;
    // The index counts from 0: of three waves, index 2 is the last, since 2 + 1 >= 3.
    const bool isLastWave = battle().getnBatchIndex() + 1 >= battle().getnBatchCount();
    const Verdict verdict = verdictOf(battle().getvAllSelfUnits().size(), battle().getvAllRivalUnits().size(),
                                      isLastWave, nBattleType, isTimeUp);
    if (verdict == Verdict::won) EndBattle(KovBattleResult::victory);
    if (verdict == Verdict::lost) EndBattle(KovBattleResult::defeat);
    if (verdict == Verdict::timeOut) EndBattle(KovBattleResult::timeOut);
    if (verdict != Verdict::nextWave) return;
    // Set before the pause begins, so that a further call of judge returns at the top and does not
    // ask for the same wave again.
    battle().setbIsBatchChanging(true);
    battle().clock().once(this, BattleTimer::nextWave, kPauseBetweenWaves, [this] { OnNextBatchEvent(); });
}

void KovBattleScene::OnNextBatchEvent() {
    battle().onNextBatchEvent();
    onGoNextBatch();
}

void KovBattleScene::onGoNextBatch() {
    effects_->removeBulletsAndBombs();
    battle().onNextBatchResume();
    // Only rivals are loaded, as the own units stay on. Their ids depend on the batch index, which
    // must have moved on by now.
    LoadBattleUnits(false);
    hud_->showWave();
    hud_->showClock(nTimeIndex = kWaveSeconds);

    const auto wave = static_cast<float>(battle().getnBatchIndex());
    const float seconds = kScrollSeconds / battle().speed();
    // Both targets are measured from the first wave, not from the present place. For index 2 the
    // far layer goes to -581 before scaling, and at speed 2 the way takes 1.25 seconds.
    pMoveLayer->run(moveTo(seconds, scaled(Point{-kWaveStride * wave, 0})));
    pBBGMoveLayer->run(moveTo(seconds, scaled(Point{-kFarStride * wave, 0})));
}
