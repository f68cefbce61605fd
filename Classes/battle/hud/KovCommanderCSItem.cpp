/*
 * Draws one of the commander's buttons and runs its cool-down through a CoolDownFace, which
 * switches the button off and on. The picture follows from the type, bFirstStatus and whether the
 * commander is dead, so whatever changes one of these calls showPicture afterwards. StartCD sets
 * the face going, subscribes updateFrame to the battle clock and announces the public cool-down;
 * EndCD takes the subscription back. Messages bring the automatic mode and the skill of a new
 * form.
 */
#include "Classes/battle/hud/KovCommanderCSItem.h"

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/rules/UnitValues.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;
using Type = KovCommanderCSItem::Type;

constexpr float kSkillScale = 0.9f;
constexpr Color kPressed{185, 195, 215};
constexpr CoolDownFace::Look kSkillFace{CoolDownFace::kShade, kSkillScale, {40, {255, 255, 255}, 3, {0, 0, 0}}},
    kToggleFace{"Battle_CoolTimeRound.png", 0.95f, {32, {255, 255, 255}, 2, {0, 0, 0}}};

// As pictures and animations call it.
static std::string statusName(Type type, bool isFirst) {
    if (type == Type::armor) return isFirst ? "Blood" : "Machine";
    return isFirst ? "Sky" : "Land";
}

KovCommanderCSItem* KovCommanderCSItem::create(const KovScienceTempSkill* skill, Type type, Callback pressed) {
    return make<KovCommanderCSItem>(skill, type, std::move(pressed));
}

bool KovCommanderCSItem::init(const KovScienceTempSkill* skill, Type type, Callback pressed) {
    MenuItem::init(nullptr, nullptr, nullptr, std::move(pressed));
    pTempSkill = skill;
    nType = type;
    // Made before showPicture is called, since that asks the face whether the commander is dead.
    face_ =
        CoolDownFace::create(type == Type::special ? kSkillFace : kToggleFace, [this](bool isOn) { setEnabled(isOn); });
    showPicture();
    place(this, face_, middle({}, 1));

    notifications().observe(this, "MSG_BATTLE_ShowPCoolTime", [this](Object*) { face_->showPublicCoolDown(); });
    notifications().observe(this, "MSG_BATTLE_SetAutoMode",
                            [this](Object* isOn) { bIsInAutoBattle = static_cast<Value*>(isOn)->flag(); });
    notifications().observe(this, "MSG_BATTLE_CChangeBody", [this](Object* id) {
        onCChangeSSkill(static_cast<int>(static_cast<Value*>(id)->integer()));
    });
    return true;
}

// --- how it looks ---

void KovCommanderCSItem::showPicture() {
    const bool isGrey = getbCMDeadStatus();
    const std::string name =
        nType == Type::special ? "Battle_SpSkillBG.png" : "Battle_CT_" + statusName(nType, bFirstStatus) + ".png";
    Sprite* const pressed = createPicture(name, isGrey);
    pressed->setColor(kPressed);
    setLooks(createPicture(name, isGrey), pressed, nullptr);

    if (nType != Type::special || !pTempSkill) return;
    // The icon is a child of its own beside the looks, so the old one has to go before a new one
    // is placed.
    if (pSSkillIcon) pSSkillIcon->removeFromParent();
    pSSkillIcon = createPicture(pTempSkill->getsIconId() + ".png", isGrey);
    pSSkillIcon->setScale(kSkillScale);
    place(this, pSSkillIcon, middle());
}

void KovCommanderCSItem::showForm(const CmadBaseCommander& form) {
    if (nType == Type::special) return;
    bFirstStatus = nType == Type::armor ? form.getnArmorType() == kUnarmoured : form.getnSpace() == UnitTemplate::kSky;
    showPicture();
}

std::string KovCommanderCSItem::flip() {
    // Flipped before the name is built, so the answer names the goal: an unarmoured toggle goes
    // from true to false and answers "ChangeToMachine".
    bFirstStatus = !bFirstStatus;
    showPicture();
    return "ChangeTo" + statusName(nType, bFirstStatus);
}

void KovCommanderCSItem::onCChangeSSkill(int skillId) {
    if (nType != Type::special) return;
    const KovScienceTempSkill* const skill = KovSkillManager::sharedInstance()->GetScienceTempSkillFromId(skillId);
    // An id that the tables lack leaves the present skill and picture in place.
    if (!skill) return;
    pTempSkill = skill;
    showPicture();
}

void KovCommanderCSItem::onSelfCommanderDead() {
    // The face goes first: it sets the dead status by which showPicture chooses the grey pictures.
    face_->onSelfCommanderDead();
    showPicture();
}

// --- the cool-down ---

void KovCommanderCSItem::StartCD() {
    // The caller has to make sure that there is a skill, and to set the public time before the
    // post below. That message reaches this button's own face too, so it can carry both shades at
    // once.
    face_->start(pTempSkill->getnCoolTime(), pTempSkill->getnCoolTime());
    battle().clock().every(this, BattleTimer::coolDown, CoolDownFace::kStep, [this](float dt) { updateFrame(dt); });
    notifications().post("MSG_BATTLE_ShowPCoolTime");
}

void KovCommanderCSItem::updateFrame(float seconds) {
    if (face_->countDown(seconds)) EndCD();
}

void KovCommanderCSItem::EndCD() {
    battle().clock().cancel(this, BattleTimer::coolDown);
    setEnabled(true);
}
