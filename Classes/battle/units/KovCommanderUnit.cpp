// A commander's start, his energy and his changes of form.
#include "Classes/battle/units/KovCommanderUnit.h"

#include <algorithm>

#include "Classes/battle/BattleStage.h"
#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/effects/BattleEffects.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/base/Log.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;

constexpr float kThinksEvery = 0.1f, kLayerChangeSeconds = 1;

KovCommanderUnit* KovCommanderUnit::create(KovCommander& commander, bool isOwn) {
    return make<KovCommanderUnit>(commander, isOwn);
}

bool KovCommanderUnit::init(KovCommander& commander, bool isOwn) {
    KovBattleUnit::init(commander, isOwn);
    const bool isArena = battle().getnBattleType() == BattleType::arena;
    nSpace = kind().getnSpace();
    nEnergyWaveCount = commander.getnEnergyWaveCount();
    nMaxEnergy = commander.getnMaxEnergy();
    nEnergySecondUp = isArena ? battle().getnPvpEnergySecondUp() : commander.getnEnergySecondUp();
    towerEnergy_ = commander.getnTowerEnergy();
    chooseSkills(commander);

    notifications().observe(this, "MSG_BATTLE_ResetPvpSkills", [this](Object*) { ResetPvpSkills(); });
    notifications().observe(this, "MSG_BATTLE_SetAutoMode",
                            [this](Object* isOn) { SetAutoMode(static_cast<Value*>(isOn)->flag()); });
    // The energy timer's interval is worked out from the speed when it is set, so a change of
    // speed has to set it again.
    notifications().observe(this, "MSG_BATTLE_ChangeSpeed", [this](Object*) { startEnergy(); });
    battle().clock().every(this, BattleTimer::commander, kThinksEvery, [this](float dt) { CommanderFrame(dt); });
    startEnergy();
    return true;
}

void KovCommanderUnit::UnitTickFrame(float seconds) {
    KovBattleUnit::UnitTickFrame(seconds);
    // expectChange has turned nSpace round ahead of time. Once no change is coming any more, the
    // layer is read from his form again: the new one if the change took place, else the old. A
    // ground commander whose cast came to nothing is back on the ground here.
    if (!expectsChange_ || getbIsDead() || isChangeComing()) return;
    expectsChange_ = false;
    nSpace = kind().getnSpace();
    battle().stage().onFormSettled();
}

// Where the player casts, the public cool-down is that of his buttons. It holds up a robbed mine's commander too.
bool KovCommanderUnit::mayAttack() const {
    const BattleType type = battle().getnBattleType();
    const bool followsButtons = hasField(type) || type == BattleType::mine || (type == BattleType::tower && isOwn());
    return (followsButtons ? battle().skills().getfPublicCoolTime() : fPCDTime) <= 0;
}

void KovCommanderUnit::onDeath() {
    goal_ = nullptr;
    battle().stage().onCommanderDead(*this);
}

// --- energy ---

void KovCommanderUnit::startEnergy() {
    // Without this check a change of speed after his death would start his energy again. At speed
    // 2 he gains nEnergySecondUp every 0.5 s, so the rate holds for a second of battle time.
    if (getbIsDead()) return;
    battle().clock().every(this, BattleTimer::energy, 1 / battle().speed(), [this](float) { CommanderEnergyFrame(); });
}

void KovCommanderUnit::CommanderEnergyFrame() {
    if (battle().isFighting()) gainEnergy(nEnergySecondUp);
}

void KovCommanderUnit::gainEnergy(int amount) {
    // The sum is formed as a double, so a large amount can't overflow the int. With a limit of
    // 100, 90 + 20 gives 100, and 20 - 30 gives 0 rather than a debt.
    nCurEnergy = std::max(std::min(whole(static_cast<double>(nCurEnergy) + amount), nMaxEnergy), 0);
    if (isOwn()) battle().stage().onEnergyChanged();
}

void KovCommanderUnit::onKill() {
    const int reward = battle().getnCKResumeEnergy();
    gainEnergy(reward);
    const float head =
        Area::isSky(getnGridsAreaIndex()) ? 0 : figure_->bar().y;  // in the sky it would leave the screen
    battle().stage().effects().CreateBloodOrText(position() + Point{0, head}, reward, NumberKind::killEnergy, false);
}

void KovCommanderUnit::ResetPvpSkills() {
    const bool isTower = battle().getnBattleType() == BattleType::tower;
    bIsAIRunning = !isTower || !isOwn();
    // Emptied first, so that gainEnergy sets the start value instead of adding to it, and keeps it
    // within the limit.
    nCurEnergy = 0;
    gainEnergy(isTower ? towerEnergy_ : 0);
}

// --- his form ---

void KovCommanderUnit::expectChange(BuffType change) {
    expectsChange_ = true;
    if (change == BuffType::changeLayer)
        nSpace = nSpace == UnitTemplate::kSky ? UnitTemplate::kGround : UnitTemplate::kSky;
}

bool KovCommanderUnit::isChangeComing() const {
    const auto isChange = [](const KovSkillBuff& buff) { return changesForm(typeOf(*buff.pBaseBuff)); };
    return std::any_of(buffs_.begin(), buffs_.end(), isChange) || battle().skills().bringsChangeOfForm(getnDBId());
}

void KovCommanderUnit::ChangeCommanderStatus(BuffType change) {
    // A change of layer still under way is finished at once. Otherwise the cell he is gliding to
    // would be overwritten in goal_ and he would not take it.
    if (goal_) onChangeAreaEnd();
    const CmadBaseCommander& old = *getpCommanderBaseData();
    const int id = change == BuffType::changeLayer ? old.getnChangeAreaId() : old.getnChangeAttrId();
    const CmadBaseCommander* const form = KovProtagonistManager::sharedInstance()->GetCommanderById(id);
    if (!form) return logWarning("指挥官变身切换模版属性错误, 错误Id : %d", id);

    const int area = Area::of(isOwn(), form->getnSpace() == UnitTemplate::kSky);
    if (area == getnGridsAreaIndex()) {
        UpdateCommaderBaseData(*form);
        return endChange();
    }
    // He keeps his column. The cell is looked for before the form is taken, so if there is none he
    // stays in his old form.
    goal_ = grid().GetGridOnChangeArea(area, cell_->getPos().x);
    if (!goal_) return;
    UpdateCommaderBaseData(*form);
    removeShadow();
    setZ(zOnCell(*goal_));
    rest();

    // On the way to the next wave he keeps up with the others, and arrives in the new layer.
    BattleClock& clock = battle().clock();
    const float seconds = kLayerChangeSeconds / battle().speed();
    clock.once(this, BattleTimer::layerChange, seconds, [this] { onChangeAreaEnd(); });
    // The glide may outlast the change: with 0.5 s for the change and 0.8 s of walking left, he
    // holds the new cell after 0.5 s and reaches its place after 0.8 s.
    glideTo(*goal_, std::max(seconds, clock.secondsLeft(this, BattleTimer::walk)));
}

void KovCommanderUnit::UpdateCommaderBaseData(const CmadBaseCommander& form) {
    takeForm(form);
    nSpace = form.getnSpace();
}

void KovCommanderUnit::onChangeAreaEnd() {
    // ChangeCommanderStatus may call this before the time is up. A timer left running would then
    // fire with goal_ empty and leave him without a cell.
    battle().clock().cancel(this, BattleTimer::layerChange);
    cell_->setpBattleUnit(nullptr);
    cell_ = std::exchange(goal_, nullptr);
    cell_->setpBattleUnit(this);
    endChange();
}

// Both ways of changing end here, with the new form already taken, so the message carries the id
// of the new form's skill.
void KovCommanderUnit::endChange() {
    settle();
    showShadow(battle().speed());
    if (isOwn()) notifications().post("MSG_BATTLE_CChangeBody", Value::create(getpCommanderBaseData()->getnSkillId()));
}
