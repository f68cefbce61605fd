#pragma once
#include <vector>

#include "Classes/battle/hud/KovCommanderCSItem.h"

class KovCommanderUnit;

// The lower left corner of a battle: the commander's special skill and the two toggles of his form, each toggle with
// the gears that turn when it is thrown. What his level hasn't opened yet isn't shown.
class FormBar : public engine::Node {
public:
    static constexpr engine::Size kSize{396, 138};

    static FormBar* create();
    bool init();

    void showForm();
    void handOverCoolDown(KovCommanderUnit& commander) const;  // of the special skill
    void setPaused(bool isPaused);
    void onSelfCommanderDeadEvent();

private:
    using Type = KovCommanderCSItem::Type;

    KovCommanderCSItem* addItem(engine::Menu& menu, Type type, int skillId, engine::Point at);
    void addGears(Type toggle);

    void onCCSItemPress(KovCommanderCSItem& item);
    void onAutoFreeSpcSkill();
    void showChange(KovCommanderCSItem& toggle);
    void cast(KovCommanderCSItem& item, KovCommanderUnit& commander);

    std::vector<engine::Ref<KovCommanderCSItem>> vCSItems;  // by type
    engine::Weak<KovCommanderUnit> commander_;              // also as he falls, when the battle no longer names him
};
