#pragma once
#include "Classes/battle/units/KovBattleUnit.h"

class KovArms;

// A soldier on the field: it attacks by its axis alone, and a monster drops what it carries when it falls.
class KovArmsUnit : public KovBattleUnit {
public:
    static KovArmsUnit* create(KovArms& soldier, bool isOwn);
    bool init(KovArms& soldier, bool isOwn);

    bool isGiant() const override { return isGiant_; }

private:
    void ShowSpecialSkillEffect() override;
    void onDeath() override;

    std::vector<int> drops_;
    bool isGiant_ = false;
};
