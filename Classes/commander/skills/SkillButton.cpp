/*
 * Draws one skill as a button that can be reused: init() makes the icon and an empty caption, and
 * show() fills both for the skill it is given. An active skill has its title below the icon; an
 * inactive one has a grey icon and the level that activates it.
 */
#include "Classes/commander/skills/SkillButton.h"

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/skills/OwnedSkills.h"
#include "Classes/ui/units/KovSiSkillIcon.h"

using namespace engine;

constexpr Spot kIconAt{{25, 48}, {0, 0}}, kCaptionAt{{70, 24}};
constexpr float kCaptionWidth = 126;
constexpr Lettering kNameLetters{24}, kLevelLetters{22, kOrange};

SkillButton* SkillButton::create() { return make<SkillButton>(); }

bool SkillButton::init() {
    KovMovableSprite::init();
    place(this, icon_ = KovSiSkillIcon::create(), kIconAt);
    caption_ = placeLabel(this, "", kNameLetters, kCaptionAt);
    return true;
}

void SkillButton::show(const KovScienceSkill& skill) {
    const bool isOpen = skill.getbIsActivate();
    const KovScienceTempSkill& kind = *skill.getpTempSkill();
    setImage(createPicture(isOpen ? "CMD_Skill_Bg_N.png" : "CMD_Skill_Bg_D.png"), createPicture("CMD_Skill_Bg_S.png"));
    icon_->setSkill(&skill, isOpen ? 0u : KovSiSkillIcon::kGrey);
    caption_->setStyle(textStyle(isOpen ? kNameLetters : kLevelLetters));
    caption_->setText(isOpen ? kind.getsSkillTitle() : text("CMAD_SKILL_ACTIVIEY_LEVEL", kind.getnActivateLevel()));
    // Has to come last, because the width depends on both the style and the text just set.
    fitWidth(caption_, kCaptionWidth);
}
