// From the last shot to the result and the report.
#include "Classes/battle/BattleSounds.h"
#include "Classes/battle/result/KovBattleResultLayer.h"
#include "Classes/battle/scene/KovBattleScene.h"
#include "Classes/battle/units/KovCommanderUnit.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/player/KovCommandManager.h"
#include "battle.pb.h"

using namespace engine;

constexpr float kCelebration = 2;  // seconds
// The result is cast to an index into this table, so its order has to follow the enum's values.
constexpr int kResultSounds[] = {BattleSound::kVictory, BattleSound::kDefeat,
                                 BattleSound::kTimeOut};  // by KovBattleResult
constexpr int kMostStars = 3;

static KovSoundManager& sounds() { return *KovSoundManager::sharedInstance(); }

// Stops the fight at once, lets the winners celebrate for kCelebration seconds and only then calls
// ShowEndResultLayer. The state is set to ended first, and from then on onMenuPause refuses to
// open the pause.
void KovBattleScene::EndBattle(KovBattleResult result) {
    battle().setnBattleProgress(BattleProgressType::ended);
    // Running skills and flying shots have to go now, as a late hit could still change the health
    // and the number standing, from which the stars and the report are made after the celebration.
    battle().skills().ClearAllActions();
    battle().clock().cancel(&battle(), BattleTimer::rivalsNotice);
    effects_->removeBulletsAndBombs();
    if (talk_) talk_->close();  // poison kills also while somebody speaks
    ResetBUILayerZorder();
    sounds().StopBGMusic();
    sounds().PlaySoundEffect(result == KovBattleResult::defeat ? BattleSound::kFieldLost : BattleSound::kFieldWon);

    if (result == KovBattleResult::victory) battle().SetSelfUnitsCelebrate();
    if (result == KovBattleResult::defeat) battle().SetRivalUnitsCelebrate();
    if (result == KovBattleResult::timeOut) battle().SetTowerTimeOutDead();

    // A floor of the normal tower is like a wave, and the report carries what comes back after it.
    const bool isNormalTower = nBattleType == BattleType::tower && features().towerDifficulty() == 0;
    // This has to happen before the report is made, which reads health and energy after it. With
    // the own commander fallen, nothing is given back.
    if (isNormalTower && result == KovBattleResult::victory && battle().getpCommanderUnit())
        battle().onNextBatchResume();
    // The result is captured by value because the function has long returned when the timer fires.
    battle().clock().once(this, BattleTimer::result, kCelebration, [this, result] { ShowEndResultLayer(result); });
}

void KovBattleScene::ShowEndResultLayer(KovBattleResult result) {
    // Compares the units still on the field with all that the side brought: 5 brought and 4
    // standing make 2 stars.
    const int stars = starsOf(nBattleType, battle().getvAllSelfUnits().size(), battle().ownSide().all().size());
    const std::optional<FieldFacts>& field = battle().field();
    const bool wonRepeatable = result == KovBattleResult::victory && field && field->isRepeatable;
    // triesUsed doesn't count this win yet. With 3 tries, 1 used before leaves one more, while 2
    // used before means that this was the last. A maxTries of 0 is compared with -1, so it sets no
    // limit.
    const bool canPlayAgain = wonRepeatable && field->triesUsed != field->maxTries - 1;
    // The tips come only when a chapter field reaches three stars and had fewer before; repeating
    // a full win doesn't bring them back.
    const bool showTips =
        wonRepeatable && nBattleType == BattleType::chapter && stars == kMostStars && field->stars < kMostStars;
    sounds().PlaySoundEffect(kResultSounds[static_cast<size_t>(result)]);
    scenes().pushPopupLayer(KovBattleResultLayer::create(result, nBattleType, stars, canPlayAgain, showTips));

    // C++ leaves open which of the two side reports is built first. That does no harm because each
    // writes only its own side's leftovers; keep it so when adding shared state.
    battle().sendReport(
        reportOf(battle().getsBattleGUId(), nBattleType, result, stars, reportOwnSide(), reportRivals()));
}

// --- the report ---

void KovBattleScene::onCommanderDead(const KovCommanderUnit& commander) {
    // Energy and cool-downs are copied now, since the report is made later and asks only
    // commanders who still stand.
    keepLeftovers(commander);
    if (commander.isOwn()) hud_->onSelfCommanderDeadEvent();
}

void KovBattleScene::keepLeftovers(const KovCommanderUnit& commander) {
    (commander.isOwn() ? nSCLeftEnergy : nRCLeftEnergy) = commander.getnCurEnergy();
    // Only the rivals' cool-downs are kept here; those of the own side are read from the HUD.
    if (!commander.isOwn()) rivalCoolDowns_ = commander.coolDowns();
}

static SideReport::Unit lineOf(const KovUnitData& record, int hp) {
    return {record.getsInstanceID(), hp, record.getnMaxHurt(), record.getnBattleHurt()};
}

// The tower's next floor begins with what this one has left: wounds, energy and cool-downs.
SideReport KovBattleScene::reportOwnSide() {
    const bool isTower = nBattleType == BattleType::tower;
    // Has to come before side is built, which copies nSCLeftEnergy. Without a standing commander
    // the value kept at his death is used, or 0 if there was none.
    if (const KovCommanderUnit* commander = battle().getpCommanderUnit()) keepLeftovers(*commander);
    // The units are filled in below; the cool-downs and the energy are complete from here on.
    SideReport side{{}, hud_->coolDowns(), nSCLeftEnergy};
    for (KovUnitData* const record : battle().ownSide().all()) {
        side.units.push_back(lineOf(*record, battle().GetHpFromSelfUnitData(*record, isTower)));
        // A record that isn't arms is taken to be a commander, and the cast relies on that. In the
        // tower his energy is stored in the player's own data as well as reported.
        if (isTower && !record->getbIsArms()) static_cast<KovCommander*>(record)->setnTowerEnergy(nSCLeftEnergy);
    }
    for (const SkillCoolDown& left : side.skills) {
        KovScienceSkill* const skill = KovCommandManager::sharedInstance()->GetScienceSkillByTempleteId(left.skillId);
        // An id without a science skill gives null and is passed over, though its cool-down still
        // goes into the report.
        if (isTower && skill) skill->setnCurCD(left.seconds);
    }
    return side;
}

// Also of a commander whom the tower's time-out has sent away.
SideReport KovBattleScene::reportRivals() {
    // A commander still standing overwrites what was kept before; if he has fallen, the values
    // from onCommanderDead stay. This has to run before side copies them.
    for (const KovBattleUnit* const unit : battle().getvAllRivalUnits()) {
        if (unit->isCommander()) keepLeftovers(static_cast<const KovCommanderUnit&>(*unit));
    }
    SideReport side{{}, rivalCoolDowns_, nRCLeftEnergy};
    // The list comes from the records and not from the standing units, so that the fallen are
    // reported too. reportOf uses it only in PvP, but the rivals' energy in each battle type.
    for (const KovUnitData* const record : battle().getvPvpRivalUnits())
        side.units.push_back(lineOf(*record, battle().GetHpFromRivalUnitData(*record)));
    return side;
}
