#pragma once
#include <map>
#include <string>
#include <vector>

#include "Classes/campaign/formation/FormationPicker.h"

class KovArms;
class KovIcon;
class UnitPlaces;

// The picker of a formation's soldiers, and the way to the commander's form, which decides his row. Chosen is who
// stands in one of its two rows.
class KovArmsSubLayer : public FormationPicker {
public:
    static KovArmsSubLayer* create(BattleType_Formation mode, std::shared_ptr<FormationStore> store);
    bool init(BattleType_Formation mode, std::shared_ptr<FormationStore> store);

private:
    using Guids = std::vector<std::string>;

    void takeSoldiers(const Guids& chosen);
    Guids& rowOf(KovArms& soldier);
    Guids& row(int space);
    bool isChosen(const std::string& guid) const { return icons_.count(guid) != 0; }
    bool isFull() const { return icons_.size() >= Lineup::kMostSoldiers; }
    Lineup lineup() const;

    KovIcon* createListIcon();
    void fillListIcon(KovIcon& icon, int index);
    int guideMenuAt(int index) const;

    void onArmsClick(KovIcon& listIcon);
    std::string boardRefusal(KovArms& soldier);  // empty when nothing is against him
    bool isFallen(const KovArms& soldier) const;
    KovIcon& join(KovArms& soldier);
    void onSelArmClicked(std::string guid);
    void doChangeSelectArms(const std::string& guid);

    void arrange(bool glides);
    void showTotals();
    void UpdateBGStatus();
    void onIconMoveEnd() override;

    void addCommander();
    void onICItemClicked();
    void onUpdateICStatus(int form);
    int commanderSpace() const;

    std::string question() const override;
    void onContinueEmb() override;

    Guids vAllArms, vSLandUnits, vSSkyUnits;  // soldiers only
    std::map<std::string, KovIcon*> icons_;   // on the board, by guid
    std::string sShowSelGuid;                 // who is described
    int nCmdTempId = 0;

    UnitPlaces* places_ = nullptr;
    KovIcon* pCommanderIcon = nullptr;
    KovMovableSprite* pICItem = nullptr;  // null until a second form is open
    engine::Label* pSelNum = nullptr;
};
