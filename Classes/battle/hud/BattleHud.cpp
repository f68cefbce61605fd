/*
 * Builds the controls and displays around the field and carries taps to the battle and the
 * battle's news to the bars. The battle's type decides which parts exist, so methods that are told
 * news first test whether their part is there. Settings such as speed and automatic battle are
 * kept by the battle manager; the switches only show them, and changes are announced by
 * notification. Each corner of the screen has a layer of its own, and all layers are listed so
 * that they can be lowered or removed together.
 */
#include "Classes/battle/hud/BattleHud.h"

#include <cstdio>

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/hud/FormBar.h"
#include "Classes/battle/hud/HudSwitch.h"
#include "Classes/battle/hud/LootBar.h"
#include "Classes/battle/hud/SkillBar.h"
#include "Classes/battle/hud/Taps.h"
#include "Classes/battle/units/KovCommanderUnit.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/KovRechargeManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "Classes/ui/widgets/Looping.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;

// Where a layer clings to the screen, in parts of that.
struct HudCorner {
    Size size;
    Point at;
    ROOTACHTYPE anchor;
};

constexpr HudCorner kPauseCorner{{88, 84}, {0, 0.995f}, kTopLeft}, kClockCorner{{84, 50}, {0.52f, 0.995f}, kTopCenter},
    kLootCorner{{452, 60}, {1, 1}, kTopRight}, kSkillCorner{SkillBar::kSize, {1, 0}, kBottomRight},
    kFormCorner{FormBar::kSize, {0, 0}, kBottomLeft};
constexpr int kHudZ = 10;

constexpr Point kPauseAt{0, 23};
constexpr Point kClockGroundAt{19, 25}, kWaveAt{-31, 25}, kTimeAt{72, 25};
constexpr Point kSpeedAt{395, 31}, kSpeedSignAt{-29, 1}, kSpeedSignWay{15, 0};
constexpr Point kAutoAt{523, 55}, kAutoSignAt{0, 11};

constexpr Lettering kTime{22, {255, 255, 255}, 2, {52, 52, 52}, -4}, kWave{40, {255, 255, 255}, 3, {52, 52, 52}, -5};

static int commanderLevel() { return KovProtagonistManager::sharedInstance()->GetCommander()->getnLevel(); }

// The arena always shows the switch, monster battles and tutorials never do. Elsewhere either the
// commander's level or the VIP level is enough.
static bool offersAutoBattle(BattleType type) {
    if (type == BattleType::arena) return true;
    if (type == BattleType::monster || isTutorial(type)) return false;
    return commanderLevel() >= battle().getnBAOpenLevel() ||
           KovRechargeManager::sharedInstance()->getnVipCurrentLevel() >= battle().getnBAOpenVIPLevel();
}

// --- building ---

BattleHud::BattleHud() = default;
BattleHud::~BattleHud() = default;

BattleHud* BattleHud::create(Node& field, std::function<void()> pausePressed) {
    return make<BattleHud>(field, std::move(pausePressed));
}

bool BattleHud::init(Node& field, std::function<void()> pausePressed) {
    const BattleType type = battle().getnBattleType();
    // The first battle can't be paused, and the tech battle gets nothing but the pause button, so
    // its bars and labels are never made.
    if (type != BattleType::first) addPauseButton(std::move(pausePressed));
    if (type != BattleType::tech) CreateBattleUI(field);
    return true;
}

KovRootUILayer* BattleHud::addLayer(const HudCorner& corner) {
    const Size size = scaled(corner.size);
    KovRootUILayer* const layer =
        KovRootUILayer::DrawRootUILayer(size.width, size.height, corner.at.x, corner.at.y, corner.anchor, false);
    layer->setZ(kHudZ);
    // Listed for ResetBUILayerZorder and remove, which reach the layers only through this list.
    layers_.push_back(layer);
    return layer;
}

void BattleHud::addPauseButton(std::function<void()> pressed) {
    Menu* const menu = Menu::create();
    addLayer(kPauseCorner)->addChild(menu);
    MenuItem* const item = MenuItem::create(createPicture("Battle_Pause_N.png"), createPicture("Battle_Pause_S.png"),
                                            nullptr, [pressed](MenuItem*) { pressed(); });
    place(menu, item, {kPauseAt, {0, 0}});
}

void BattleHud::CreateBattleUI(Node& field) {
    const BattleType type = battle().getnBattleType();
    // Without a clock there are no labels, and showClock and showWave then do nothing.
    if (type != BattleType::first) addClock();

    Node* const top = addLayer(kLootCorner);
    top->addChild(loot_ = LootBar::create(field));
    addSpeedSwitch(*top);

    Node* const bottom = addLayer(kSkillCorner);
    bottom->addChild(skills_ = SkillBar::create());
    if (offersAutoBattle(type))
        addAutoSwitch(*bottom);
    else
        placePicture(bottom, "Battle_RBDecorate.png", {kAutoAt});

    addLayer(kFormCorner)->addChild(forms_ = FormBar::create());
    // The arena's form bar is hidden but still made. Skill bar and form bar exist together, which
    // is why other methods test only skills_ before they use both.
    forms_->setVisible(type != BattleType::arena);
    notifications().observe(this, "MSG_BATTLE_ShowSkillGuide", [this](Object*) { onShowSkillGuide(); });
}

void BattleHud::addClock() {
    Node* const layer = addLayer(kClockCorner);
    placePicture(layer, "Battle_TimeBG.png", {kClockGroundAt});
    pBatchLabel = placeLabel(layer, "", kWave, {kWaveAt});
    pTimeLabel = placeLabel(layer, "", kTime, {kTimeAt});
    // Fills in the wave at once, as the labels start empty; it has to come after they are made.
    showWave();
}

static bool maySetSpeed() { return commanderLevel() >= battle().getnCanSetSpeedLv(); }

void BattleHud::addSpeedSwitch(Node& layer) {
    Sprite* const pMoveTitle = createPicture("Battle_SpAddTitle.png");
    pMoveTitle->setPosition(scaled(kSpeedSignAt));
    // The sign sways 15 design pixels to the right and back, once in 0.6 seconds.
    pMoveTitle->run(forever(sequence({moveBy(0.3f, scaled(kSpeedSignWay)), moveBy(0.3f, scaled(kSpeedSignWay * -1))})));
    speedSwitch_ = HudSwitch::create("i18n/Image/BattleUI/BUAddSpeed", pMoveTitle, [this] { onAddSpeedMenuPress(); });
    speedSwitch_->setOn(battle().getbIsAddSpeed());
    // Grey only hints at the missing level; the press handler tests it again and tells which level
    // is needed.
    setGrey(*speedSwitch_, !maySetSpeed());
    place(&layer, speedSwitch_, {kSpeedAt, {0, 0}});
}

void BattleHud::addAutoSwitch(Node& layer) {
    placePicture(&layer, "Battle_AutoBattleBG.png", {kAutoAt});
    Sprite* const pAutoChilun = createLooping("BAutoChilun", 0.1f);
    pAutoChilun->setPosition(scaled(kAutoSignAt));
    pBAItem = HudSwitch::create("i18n/Image/BattleUI/BUAutoBattle", pAutoChilun, [this] { onChangeAutoBattle(); });
    // In the arena the switch is there to be seen, and a press on it is refused.
    setGrey(*pBAItem, battle().getnBattleType() == BattleType::arena);
    place(&layer, pBAItem, {kAutoAt, {0, 0}});
}

void BattleHud::ResetBUILayerZorder() {
    for (KovRootUILayer* const layer : layers_) layer->setZ(0);
}

// Lets go of the buttons too, or they would answer the next battle's commander for as long as this scene is held.
void BattleHud::remove() {
    notifications().removeAll(this);
    // The list is emptied before the layers go, so a second call finds nothing to remove.
    for (KovRootUILayer* const layer : std::exchange(layers_, {})) layer->removeFromParent();
    // From here on, methods that test the bars do nothing, so late news from the battle does no
    // harm to bars that are gone.
    skills_ = nullptr;
    forms_ = nullptr;
}

// --- double speed and the automatic battle ---

void BattleHud::onAddSpeedMenuPress() {
    if (!takesTaps()) return;
    if (!maySetSpeed()) return KovWarningBox::show(text("Batel_SetSpeedOpenLevel", battle().getnCanSetSpeedLv()));
    battle().setbIsAddSpeed(!battle().getbIsAddSpeed());
    // Reads the setting back from the battle, so that the switch shows what really holds.
    speedSwitch_->setOn(battle().getbIsAddSpeed());
    notifications().post("MSG_BATTLE_ChangeSpeed");
}

void BattleHud::onChangeAutoBattle() {
    if (!takesTaps()) return;
    if (battle().getnBattleType() == BattleType::arena) return refuse("Batel_CantChange");
    // With the commander gone there is nobody to hand the skills to.
    if (!battle().getpCommanderUnit()) return refuse("Batel_CommanderDead");
    setAutoBattle(!pBAItem->isOn());
}

// Brings the switch, the commander and the listeners in line with a setting that the battle
// already holds. It does nothing where the switch isn't offered or in the arena.
void BattleHud::restoreAutoBattle() {
    if (pBAItem && battle().getbIsAutoBattle() && battle().getnBattleType() != BattleType::arena) setAutoBattle(true);
}

void BattleHud::setAutoBattle(bool isOn) {
    // Also guards forms_, which is set and cleared together with skills_.
    if (!skills_) return;
    battle().setbIsAutoBattle(isOn);
    pBAItem->setOn(isOn);
    skills_->hideMarker();
    KovCommanderUnit* const commander = battle().getpCommanderUnit();
    // Switching on passes the buttons' progress to the commander, so that the automatic battle
    // goes on from the cooldowns the player has left. Switching off passes nothing back here.
    if (isOn && commander) {
        forms_->handOverCoolDown(*commander);
        for (const KovScienceskillIcon* const icon : skills_->getvSSkillIcons())
            commander->SetABSkillsCD(false, icon->getpSTempSkill()->getnTempSkillId(), icon->getfProgressIndex());
    }
    // Posted last, so that listeners find the setting, the switch and the cooldowns already
    // changed. The value is 1 for on and 0 for off.
    notifications().post("MSG_BATTLE_SetAutoMode", Value::create(isOn ? 1 : 0));
}

void BattleHud::onShowSkillGuide() {
    if (battle().getnBattleType() == BattleType::arena) UpdateAutoFreeSkillTitle(0);
}

// --- the first battle ---

void BattleHud::setPaused(bool isPaused) {
    // Pauses the bars only; the battle itself isn't touched here.
    if (!skills_) return;
    forms_->setPaused(isPaused);
    for (KovScienceskillIcon* const icon : skills_->getvSSkillIcons()) icon->setbIsPaused(isPaused);
}

void BattleHud::pointAtSkill(int slot, int guideMenuId) {
    // A negative slot becomes a huge index and fails the range test below, like a slot past the
    // last icon.
    const auto index = static_cast<size_t>(slot);
    if (skills_ && index < skills_->getvSSkillIcons().size())
        skills_->getvSSkillIcons()[index]->getpItem()->SetMenuId(guideMenuId);
}

// --- what the battle tells ---

void BattleHud::showClock(int seconds) {
    char clock[24];
    // 125 seconds read as 02:05. Minutes aren't wrapped into hours, so 3600 seconds read as 60:00.
    std::snprintf(clock, sizeof clock, "%02d:%02d", seconds / 60, seconds % 60);
    if (pTimeLabel) pTimeLabel->setText(clock);
}

void BattleHud::showWave() {
    if (!pBatchLabel) return;
    // The battle counts waves from 0 and the player from 1: index 0 of 3 waves reads 1/3.
    pBatchLabel->setText(std::to_string(battle().getnBatchIndex() + 1) + "/" +
                         std::to_string(battle().getnBatchCount()));
}

void BattleHud::showEnergy() {
    if (skills_) skills_->showEnergy();
}

void BattleHud::showForm() {
    if (forms_) forms_->showForm();
}

void BattleHud::UpdateAutoFreeSkillTitle(int slot) {
    if (skills_) skills_->UpdateAutoFreeSkillTitle(slot);
}

void BattleHud::onSelfCommanderDeadEvent() {
    if (!skills_) return;
    forms_->onSelfCommanderDeadEvent();
    skills_->onSelfCommanderDeadEvent();
    // The switch exists only where automatic battle is offered, so it needs a test of its own.
    if (pBAItem) setGrey(*pBAItem, true);
}

void BattleHud::UpdateMoneyUILabel() {
    if (loot_) loot_->UpdateMoneyUILabel();
}

void BattleHud::onDropItemsEvent(const std::vector<int>& items, Point onField) {
    if (loot_) loot_->onDropItemsEvent(items, onField);
}

// One entry for each skill icon, in the order of the bar, and an empty list when there is no skill
// bar.
std::vector<SkillCoolDown> BattleHud::coolDowns() const {
    std::vector<SkillCoolDown> list;
    if (!skills_) return list;
    for (const KovScienceskillIcon* const icon : skills_->getvSSkillIcons())
        list.push_back({icon->getpSTempSkill()->getnTempSkillId(), whole(icon->getfProgressIndex() + kInstant)});
    return list;
}
