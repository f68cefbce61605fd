// A unit's start, its place on the field and its ways there.
#include "Classes/battle/units/KovBattleUnit.h"

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/effects/Frames.h"
#include "Classes/ui/Place.h"
#include "engine/app/Director.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"

using namespace engine;

constexpr float kPveEntry = 545, kPvpEntry = 575;  // how far from its cell a unit starts
constexpr int kGroundZ = 0, kFigureZ = 1, kMarksZ = 5;
constexpr int kFrontRowZ = 13, kGiantZ = 16;  // on the field
// A giant on the ground and one above it would cover each other's health bars if they stood on their cells.
constexpr float kGiantOnGround = 196, kGiantInSky = 475, kGiantBehind = 100;
constexpr float kShadowPulse = 1.2f, kPulseSeconds = 0.5f;

// Takes the fighting values from the record, except the energy speed, which the battle sets.
// Negative health becomes 0.
static UnitValues valuesOf(const KovUnitData& record) {
    UnitValues values;
    values.nHp = std::max(whole(record.getnHp()), 0);
    values.nMaxHp = whole(record.getnMaxHp());
    values.nArmor = record.getnArmor();
    values.nAttack = record.getnAttack();
    values.nCrit = record.getnCrit();
    values.nDodge = record.getnDodge();
    values.nHits = record.getnHits();
    values.nHpUp = record.getnHpUp();
    values.nArmorPenet = record.getnArmorPenet();
    values.nAbsorbHurtValue = record.getnAbsorbHurtValue();
    values.nEnergyGrowSpeed = battle().getnEnergyGrowSpeed();
    return values;
}

void KovBattleUnit::init(KovUnitData& record, bool isOwn) {
    record_ = &record;
    bIsSelf = isOwn;
    level_ = record.getnLevel();
    // values_ changes during the fight, while unbuffed_ stays as the base for lasting buffs. For a
    // soldier recorded at 80 of 100 health, unbuffed_.nMaxHp becomes 80 and values_.nMaxHp stays
    // 100.
    values_ = unbuffed_ = valuesOf(record);
    fullHp_ = values_.nMaxHp;
    if (!isCommander()) unbuffed_.nMaxHp = values_.nHp;  // what a soldier's health buffs are a share of
    // The tower's rivals come with their wounds already.
    if (isOwn && battle().getnBattleType() == BattleType::tower) {
        const float left = record.getfPreTowerHp();
        // Rounding must not take the last point.
        values_.nHp = std::max(whole(left * static_cast<float>(values_.nMaxHp)), left > 0 ? 1 : 0);
    }
    // While this is false, UnitTickFrame does nothing and AddSkillBuffer refuses every buff.
    bIsEnterFight_Course = battle().getnBattleType() != BattleType::tech;

    setPassesOpacity(true);
    // Creates figure_ and marks_, so it must come before the speed observer and the health bar
    // below.
    takeForm(battle().kindOf(record));
    const auto UpdateFrameSpeed = [this](Object*) { figure_->setSpeed(battle().speed()); };
    notifications().observe(figure_, "MSG_BATTLE_ChangeSpeed", UpdateFrameSpeed);
    // The message tells of changes, so the speed that already holds is set by hand.
    UpdateFrameSpeed(nullptr);
    figure_->UpdateBloodRect(health(), false);
}

// The first call builds the figure and its marks. A later one keeps both nodes, with their
// callbacks and observers, and dresses the figure anew. Either way the attack axis starts from the
// beginning.
void KovBattleUnit::takeForm(const UnitTemplate& kind) {
    kind_ = &kind;
    progress_ = {};
    pAttackAxis = battle().GetAttackAxisFromId(kind.getnAttackAxisId());
    // The unit stays on the field without an axis; UnitsAttackAxisFrame then returns early and it
    // never attacks.
    if (!pAttackAxis) logWarning("加载攻击轴数据出错，错误Id为%d", kind.getnAttackAxisId());
    if (figure_) {
        figure_->wear(kind);
        marks_->alignIcons();
        return;
    }
    figure_ = UnitFigure::create(kind, bIsSelf);
    figure_->onEnd = [this] { rest(); };
    addChild(figure_, kFigureZ);
    marks_ = BuffMarks::create(*figure_);
    addChild(marks_, kMarksZ);
}

// A snapshot for the targeting rules. It reads cell_, so the unit must have been placed by
// InitPosAndGrid.
Target KovBattleUnit::asTarget() const {
    return {nDBId,  getnGridsAreaIndex(), cell_->getnGridIndex(), kind_->getnSpace(), kind_->getnArmorType(), health(),
            bIsDead};
}

// --- standing ---

int KovBattleUnit::zOnCell(const BattleGrid& cell) { return kFrontRowZ - cell.getPos().y; }

// A giant keeps the x of its cell but gets a fixed height. In the sky it also stands 100 further
// back: to the left for the player's side, to the right for the rival's.
Point KovBattleUnit::pointOn(int wave, const BattleGrid& cell) const {
    const Point at = BattleGridManager::GetPointFromGrid(wave, cell);
    if (!isGiant()) return at;
    if (!Area::isSky(cell.getnAreaIndex())) return {at.x, scaled(kGiantOnGround)};
    return {at.x + scaled(bIsSelf ? -kGiantBehind : kGiantBehind), scaled(kGiantInSky)};
}

void KovBattleUnit::InitPosAndGrid(BattleGrid& cell, Node& field) {
    // Unit and cell point to each other from here on. cell_ must be set before showShadow, which
    // asks it for the area.
    cell_ = &cell;
    cell.setpBattleUnit(this);
    setScale(BattleGridManager::GetScaleFromGrid(cell));
    showShadow(1);

    // The first monsters on the ground are there before the player, and those in front haven't seen him yet.
    const int wave = battle().getnBatchIndex();
    const bool isMonsters = isPve(battle().getnBattleType());
    const bool isCamping = isMonsters && wave == 0 && cell.getnAreaIndex() == Area::rivalLand;
    // Who has yet to enter waits out of sight, also on a screen that is wider than the game area.
    const float overhang = (director().frameSize().width - director().getgSceneSize().width) / 2;
    // Later waves and camping monsters start right on their cells. Others start outside: with a
    // frame 200 wider than the scene, the overhang adds 100 to the scaled entry distance, to the
    // left for the player's units and to the right for rivals.
    const float entry = wave > 0 || isCamping ? 0 : scaled(isMonsters ? kPveEntry : kPvpEntry) + overhang;
    setPosition(pointOn(wave, cell) + Point{bIsSelf ? -entry : entry, 0});
    figure_->play(isCamping ? "relax" : "wait", true);
    if (isCamping && cell.getnGridIndex() < kRows) figure_->turnAround();
    field.addChild(this, isGiant() ? kGiantZ : zOnCell(cell));
}

// The test for the front row must match the one in InitPosAndGrid, so that those turned away there
// are the ones turned back here.
void KovBattleUnit::noticePlayer() {
    if (cell_->getnGridIndex() < kRows) figure_->turnAround();
    figure_->play("danger", false);
}

// Replaces any shadow from before, so it can be called again after a change of form or layer.
// Units in the sky and giants end up with none. A speed of 2 shortens each half of the pulse from
// 0.5 to 0.25 seconds.
void KovBattleUnit::showShadow(float speed) {
    removeShadow();
    if (Area::isSky(getnGridsAreaIndex()) || isGiant()) return;
    const std::string name = bIsSelf ? "Image/BattleUI/BUShare" : "Image/BattleUI/BURivalShare";
    pFootShare = createPicture(name + (kind_->getnArmorType() == kArmoured ? "1.png" : "2.png"));
    pFootShare->setPosition(figure_->feet());
    const float seconds = kPulseSeconds / speed;
    pFootShare->run(forever(sequence({scaleTo(seconds, kShadowPulse), scaleTo(seconds, 1)})));
    addChild(pFootShare, kGroundZ);
}

void KovBattleUnit::removeShadow() {
    // The local reference keeps the node alive while it is removed, and the member is already null
    // by then.
    if (const Ref<Node> shadow = std::exchange(pFootShare, nullptr)) shadow->removeFromParent();
}

void KovBattleUnit::showAtFeet(const std::string& animation, float speed) {
    Sprite* const flash = playFramesOnce(animation, speed);
    flash->setPosition(figure_->feet());
    addChild(flash, kGroundZ);
}

// Picks the looping animation by rank: celebrating, then changing layer, then walking, then
// waiting. A dead unit keeps its "dead" animation.
void KovBattleUnit::rest() {
    if (bIsDead) return;
    figure_->play(celebrates_ ? "celebrate" : goal_ ? "move" : isWalking() ? "run" : "wait", true);
}

void KovBattleUnit::celebrate() {
    celebrates_ = true;
    rest();
}

// --- walking ---

bool KovBattleUnit::isWalking() const { return battle().clock().isRunning(this, BattleTimer::walk); }

void KovBattleUnit::glideTo(const BattleGrid& cell, float seconds) {
    // Two glides at once would both set position and scale, so the earlier one has to stop first.
    if (glide_) stop(glide_);
    glide_ = together({moveTo(seconds, pointOn(battle().getnBatchIndex(), cell)),
                       scaleTo(seconds, BattleGridManager::GetScaleFromGrid(cell))});
    run(glide_);
}

// Returns to the resting animation, then puts the node exactly on its cell. A unit that is
// changing layer, walking or about to walk to the next wave is not moved, as that would cut its
// way short.
void KovBattleUnit::settle() {
    rest();
    const bool isAboutToWalk = battle().getnBattleProgress() == BattleProgressType::nextWave;
    if (goal_ || isWalking() || isAboutToWalk) return;
    if (const ActionRef glide = std::exchange(glide_, nullptr)) stop(glide);
    setPosition(pointOn(battle().getnBatchIndex(), *cell_));
    setScale(BattleGridManager::GetScaleFromGrid(*cell_));
}

// Seconds are given for normal speed: 3 seconds at speed 2 take 1.5. The timer must start before
// rest(), which asks isWalking() whether to show "run". With a goal_ set, the walk ends at that
// cell instead of the present one.
void KovBattleUnit::MoveToInitBattlePos(float seconds, bool firstEnter) {
    const float length = seconds / battle().speed();
    battle().clock().once(this, BattleTimer::walk, length, [this, firstEnter] { MoveToInitBattlePosEnd(firstEnter); });
    glideTo(goal_ ? *goal_ : *cell_, length);
    rest();
}

void KovBattleUnit::MoveToInitBattlePosEnd(bool firstEnter) {
    settle();
    battle().countInPlace();
    if (!firstEnter) return;
    // Must follow settle(), whose rest() would replace the "call" animation.
    figure_->play("call", false);
    battle().PveCFirstEnterEvent();
}
