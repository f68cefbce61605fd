/*
 * Builds the panel that describes one science skill, found by its index in the commander's list:
 * icon, title and level, then a box with three figures and a box with the skill's text. init gives
 * up before adding anything if the index finds no skill. The static helpers each place one row in
 * the figures box, measured from its middle.
 */
#include "Classes/campaign/formation/KovEBSiSkillDescLayer.h"

#include "Classes/battle/FormationStore.h"
#include "Classes/campaign/formation/FormationParts.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/skills/OwnedSkills.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/units/KovSiSkillIcon.h"

using namespace engine;

constexpr Spot kIcon{{198, 532}}, kName{{198, 460}}, kLevel{{198, 426}};
constexpr float kNameWidth = 340;
// The figures box is 152 high, so rows offset from its middle have to stay within 76 either way.
constexpr float kFiguresY = 250, kFiguresHeight = 152, kTextY = 22, kTextHeight = 218;
// From the middle of their box.
constexpr float kFightY = 40, kEnergyY = -8, kCooldownY = -44, kBetween = 10, kSmall = 0.8f;

KovEBSiSkillDescLayer* KovEBSiSkillDescLayer::create(int skillIndex) { return make<KovEBSiSkillDescLayer>(skillIndex); }

bool KovEBSiSkillDescLayer::init(int skillIndex) {
    const KovScienceSkill* const owned = skillAt(skillIndex);
    if (!owned) return false;
    // The words and figures come from the template behind the owned skill; only the icon is given
    // the owned skill itself.
    const KovScienceTempSkill& skill = *owned->getpTempSkill();
    placeDescriptionFrame(this);

    KovSiSkillIcon* const icon = KovSiSkillIcon::create();
    icon->setSkill(owned);
    place(this, icon, kIcon);
    fitWidth(placeLabel(this, skill.getsSkillTitle(), {30, {255, 255, 255}}, kName), kNameWidth);
    placeLabel(this, "Lv." + std::to_string(skill.getnLevel()), {24, kBrightBlue}, kLevel);

    Node* const figures = placeDescriptionBox(this, kFiguresY, kFiguresHeight);
    addFight(figures, kFightY, skill.getnFight());
    addInfo(figures, kEnergyY, text("CMAD_ENERGYLOST"), std::to_string(skill.getnConEnergy()));
    // The unit is added here and not by the translated caption, so a cooldown of 12 reads "12s" in
    // any language.
    addInfo(figures, kCooldownY, text("CMAD_COOLTIME"), std::to_string(skill.getnCoolTime()) + "s");
    placeTexts(placeDescriptionBox(this, kTextY, kTextHeight)).addText(skill.getsSkillDesc(), {24}, 0);
    return true;
}

void KovEBSiSkillDescLayer::addFight(Node* box, float y, int fight) {
    place(box, createFightValue(fight, kSmall), middle({0, y}));
}

void KovEBSiSkillDescLayer::addInfo(Node* box, float y, const std::string& caption, const std::string& value) {
    placeLine(box, {createLabel(caption, {22}), createLabel(value, {22, kCream})}, middle({0, y}), kBetween);
}
