#pragma once
#include <map>

#include "Classes/player/skills/SkillTemplates.h"
#include "engine/skeleton/Skeleton.h"

// The commander, who shows one of his own skills again and again on the node's place: an attack in the form that has
// it, at the ground and at the sky in turn, or a change of form, there and back.
class SkillDemonstration : public engine::Node {
public:
    static SkillDemonstration* create(const KovScienceTempSkill& skill);
    bool init(const KovScienceTempSkill& skill);

    const CmadBaseCommander* form() const { return form_; }  // null where the tables lack it

private:
    void addSkeletonAnimation();
    void onEndSkeletonAnimation();

    const KovScienceTempSkill* skill_ = nullptr;
    const CmadBaseCommander* form_ = nullptr;
    bool isAtGround_ = true;
    std::map<int, engine::Skeleton*> figures_;  // of the forms that have had their turn, so that each is read once
};
