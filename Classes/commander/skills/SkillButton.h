#pragma once
#include "Classes/ui/widgets/KovMovableSprite.h"

class KovScienceSkill;
class KovSiSkillIcon;

// A skill to choose: its icon over its name, or in grey over the level that opens it.
class SkillButton : public KovMovableSprite {
public:
    static SkillButton* create();
    bool init() override;

    void show(const KovScienceSkill& skill);  // and not as selected

private:
    KovSiSkillIcon* icon_ = nullptr;
    engine::Label* caption_ = nullptr;
};
