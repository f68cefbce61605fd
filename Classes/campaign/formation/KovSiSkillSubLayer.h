#pragma once
#include <vector>

#include "Classes/campaign/formation/FormationPicker.h"

class KovSiSkillIcon;

// The picker of a formation's science skills. They stand on the board in the order in which they were chosen, and are
// named by their indexes in the commander's list.
class KovSiSkillSubLayer : public FormationPicker {
public:
    static KovSiSkillSubLayer* create(BattleType_Formation mode, std::shared_ptr<FormationStore> store);
    bool init(BattleType_Formation mode, std::shared_ptr<FormationStore> store);

private:
    KovSiSkillIcon* createListIcon();
    void fillListIcon(KovSiSkillIcon& icon, int place);
    bool CheckSelSkill(int index) const;
    bool mayJoin(int index) const;

    void onArmsClick(KovSiSkillIcon& listIcon);
    KovSiSkillIcon& join(int index);
    void onSelArmClicked(int index);
    void arrange();

    std::string question() const override;
    void onContinueEmb() override;

    std::vector<int> vAllCanUseSkills, vSelSkills;
    std::vector<KovSiSkillIcon*> vSelIcons;  // of vSelSkills, one for one
    int nShowSelIndex = -1;                  // that is described
};
