/*
 * Builds the commander's special skill and his two form toggles, and carries out their casts. A
 * press goes through the checks for casting by hand, then for a toggle through showChange, and
 * ends in cast; the message for an automatic special skill goes to cast without those checks. The
 * items hold their own pictures and cool-downs, while the bar keeps them in vCSItems and passes
 * pause, death and form on to them. The special skill has to stay first in that list.
 */
#include "Classes/battle/hud/FormBar.h"

#include "Classes/battle/BattleStage.h"
#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/effects/Frames.h"
#include "Classes/battle/hud/Taps.h"
#include "Classes/battle/units/KovCommanderUnit.h"
#include "Classes/framework/loading/KovAnimationManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "engine/base/Notifications.h"

using namespace engine;
using Type = KovCommanderCSItem::Type;

constexpr Point kSpecialAt{66, 63}, kArmorAt{196, 81}, kSpaceAt{315, 52};
constexpr int kItemsZ = 5, kChangeZ = 10;
constexpr float kGearFrame = 0.1f;  // seconds

// A part of the works behind a toggle; its place in the list is its tag, and later ones lie on top.
struct Gear {
    Type toggle;
    const char* animation;
    Point at;
};
constexpr Gear kGears[] = {
    {Type::space, "BChangZhou", {200, 18}},    {Type::armor, "BDuanZhou", {140, 81}},
    {Type::space, "BXiaoChilun_R", {256, 20}}, {Type::armor, "BXiaoChilun_L", {139, 48}},
    {Type::space, "BStChilun", kSpaceAt},      {Type::armor, "BStChilun", kArmorAt},
};

static KovCommander& playersCommander() { return *KovProtagonistManager::sharedInstance()->GetCommander(); }
static KovAnimationManager& animations() { return *KovAnimationManager::sharedInstance(); }

FormBar* FormBar::create() { return make<FormBar>(); }

bool FormBar::init() {
    commander_ = battle().getpCommanderUnit();
    // Without a commander unit on the field, the form comes from the player's own commander and
    // the type of battle.
    const CmadBaseCommander* const form =
        commander_ ? commander_->getpCommanderBaseData() : formIn(battle().getnBattleType(), playersCommander(), true);
    Menu* const menu = Menu::create();
    addChild(menu, kItemsZ);

    // Added before the toggles because handOverCoolDown and onAutoFreeSpcSkill take
    // vCSItems.front() for the special skill.
    KovCommanderCSItem* const special = addItem(*menu, Type::special, form ? form->getnSkillId() : 0, kSpecialAt);
    special->setVisible(false);
    for (KovCommanderCSItem* const toggle :
         {addItem(*menu, Type::armor, kArmorSkill, kArmorAt), addItem(*menu, Type::space, kSpaceSkill, kSpaceAt)}) {
        const KovScienceTempSkill* const skill = toggle->getpTempSkill();
        toggle->setVisible(skill && playersCommander().getnLevel() >= skill->getnActivateLevel());
        if (!toggle->isVisible()) continue;
        if (form) toggle->showForm(*form);
        addGears(toggle->getnType());
        // The special skill shows as soon as one toggle is open; with neither open it stays
        // hidden.
        special->setVisible(true);
    }
    showForm();
    notifications().observe(this, "MSG_BATTLE_FreeSpcSkill", [this](Object*) { onAutoFreeSpcSkill(); });
    return true;
}

KovCommanderCSItem* FormBar::addItem(Menu& menu, Type type, int skillId, Point at) {
    KovCommanderCSItem* const item = KovCommanderCSItem::create(
        KovSkillManager::sharedInstance()->GetScienceTempSkillFromId(skillId), type,
        [this](MenuItem* sender) { onCCSItemPress(static_cast<KovCommanderCSItem&>(*sender)); });
    place(&menu, item, {at});
    vCSItems.push_back(item);
    return item;
}

void FormBar::addGears(Type toggle) {
    for (int i = 0; i < static_cast<int>(std::size(kGears)); ++i) {
        if (kGears[i].toggle != toggle) continue;
        // With six gears this runs from -6 to -1, so they keep their order among themselves and
        // all lie below the menu at kItemsZ.
        const int z = i - static_cast<int>(std::size(kGears));
        place(this, animations().spriteWithAnimationName(kGears[i].animation), {kGears[i].at, {0.5f, 0.5f}, z, i});
    }
}

// --- for the HUD ---

void FormBar::showForm() {
    // With no commander the items keep the form that init gave them.
    if (!commander_) return;
    for (KovCommanderCSItem* const item : vCSItems) item->showForm(*commander_->getpCommanderBaseData());
}

void FormBar::handOverCoolDown(KovCommanderUnit& commander) const {
    commander.SetABSkillsCD(true, 0, vCSItems.front()->getfProgressIndex());
}

void FormBar::setPaused(bool isPaused) {
    for (KovCommanderCSItem* const item : vCSItems) item->setbIsPaused(isPaused);
}

void FormBar::onSelfCommanderDeadEvent() {
    showForm();  // he may fall before a change
    for (KovCommanderCSItem* const item : vCSItems) item->onSelfCommanderDead();
}

// --- casting ---

void FormBar::onCCSItemPress(KovCommanderCSItem& item) {
    if (!mayCastByHand(item.getbIsInAutoBattle(), item.getbCMDeadStatus())) return;
    battle().stage().onGuideEnter();
    if (battle().getnBattleType() == BattleType::first) item.SetMenuId(0);
    KovCommanderUnit* const commander = commanderReadyToCast();
    if (!commander) return;

    if (item.getnType() != Type::special) {
        // The commander learns which change to expect before cast hands him the skill that brings
        // it.
        commander->expectChange(item.getnType() == Type::armor ? BuffType::changeArmor : BuffType::changeLayer);
        showChange(item);
    }
    cast(item, *commander);
}

void FormBar::onAutoFreeSpcSkill() {
    KovCommanderCSItem& special = *vCSItems.front();
    if (special.getbCMDeadStatus()) return refuse("Batel_CommanderDead");
    if (KovCommanderUnit* const commander = battle().getpCommanderUnit()) cast(special, *commander);
}

// Throws the toggle: flip() already gives it the new picture, but it stays hidden while the
// animation plays in its place, and the end of the animation shows it again.
void FormBar::showChange(KovCommanderCSItem& toggle) {
    const auto onChangeAniEnd = [&toggle] { toggle.setVisible(true); };
    Sprite* const change = playFramesOnce(toggle.flip(), 1, onChangeAniEnd);
    change->setPosition(toggle.position());
    addChild(change, kChangeZ);
    toggle.setVisible(false);

    for (int i = 0; i < static_cast<int>(std::size(kGears)); ++i) {
        // The tag is the index in kGears, so the armour toggle turns gears 1, 3 and 5. A gear is
        // null when its toggle wasn't open in init.
        Node* const gear = childByTag(i);
        if (gear && kGears[i].toggle == toggle.getnType())
            gear->run(animate(animations().animationWithName(kGears[i].animation, kGearFrame)));
    }
}

void FormBar::cast(KovCommanderCSItem& item, KovCommanderUnit& commander) {
    const KovScienceTempSkill* const skill = item.getpTempSkill();
    // A skill that the tables lack leaves null here, and StartCD reads the skill without asking.
    if (!skill) return;
    commander.castFormSkill(*skill);
    // Has to be set before StartCD, which posts the message on which the buttons read this public
    // time.
    battle().skills().setfPublicCoolTime(skill->getfPCoolTime());
    item.StartCD();
}
