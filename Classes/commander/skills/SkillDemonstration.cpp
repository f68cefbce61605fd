/*
 * Plays one skill of the commander without end. init() picks the form to begin with and starts the
 * first animation; the end of each animation schedules the next turn, which swaps the form or
 * switches between ground and sky and then plays again. One figure is kept for each skeleton and
 * only the current one is visible.
 */
#include "Classes/commander/skills/SkillDemonstration.h"

#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/Place.h"
#include "engine/base/Scheduler.h"

using namespace engine;
using Form = const CmadBaseCommander*;

constexpr int kChangeOfSpace = 960010000, kChangeOfArmour = 960020000;
constexpr float kPause = 0.01f;

static Form inOtherSpace(Form form) {
    return form ? KovProtagonistManager::sharedInstance()->GetCommanderById(form->getnChangeAreaId()) : nullptr;
}

static Form inOtherArmour(Form form) {
    return form ? KovProtagonistManager::sharedInstance()->GetCommanderById(form->getnChangeAttrId()) : nullptr;
}

// Each attack has an id for either gender.
static Form formOf(int skillId) {
    // Starts from the commander's own form and follows the tables to the one that fits the skill.
    // For 960070000 it changes space first and then armour. Null passes through both steps, so a
    // missing form gives null.
    const Form own = KovProtagonistManager::sharedInstance()->GetCommander()->getpBaseData();
    if (skillId == 960050000 || skillId == 960090000) return inOtherArmour(own);
    if (skillId == 960060000 || skillId == 960100000) return inOtherSpace(own);
    if (skillId == 960070000 || skillId == 960110000) return inOtherArmour(inOtherSpace(own));
    return own;
}

SkillDemonstration* SkillDemonstration::create(const KovScienceTempSkill& skill) {
    return make<SkillDemonstration>(skill);
}

bool SkillDemonstration::init(const KovScienceTempSkill& skill) {
    skill_ = &skill;
    form_ = formOf(skill.getnTempSkillId());
    addSkeletonAnimation();
    return true;
}

void SkillDemonstration::addSkeletonAnimation() {
    if (!form_) return;
    // A reference into the map, so the assignment below stores the new figure. A skeleton that
    // couldn't be created stays null there and is tried again next time.
    Skeleton*& figure = figures_[form_->getnSkeletonArgId()];
    if (!figure) {
        const std::string file = "Image/Skeleton/" + std::to_string(form_->getnSkeletonArgId());
        figure = Skeleton::create(file + ".json", file + ".atlas", scaled(1.f));
        if (!figure) return;
        figure->onEnd = [this](int, const std::string&) {
            scheduler().once(this, "next", kPause, [this] { onEndSkeletonAnimation(); });
        };
        addChild(figure);
    }
    for (const Ref<Node>& child : children()) child->setVisible(child == figure);
    if (!figure->setAnimation(0, isAtGround_ ? skill_->getsSLAniName() : skill_->getsSSAniName(), false))
        figure->setAnimation(0, "wait", true);
}

// If the tables have no other form, form_ becomes null and no further animation starts.
void SkillDemonstration::onEndSkeletonAnimation() {
    if (skill_->getnTempSkillId() == kChangeOfSpace)
        form_ = inOtherSpace(form_);
    else if (skill_->getnTempSkillId() == kChangeOfArmour)
        form_ = inOtherArmour(form_);
    else
        isAtGround_ = !isAtGround_;
    addSkeletonAnimation();
}
