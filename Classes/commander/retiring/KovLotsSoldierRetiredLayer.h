#pragma once
#include <string>
#include <vector>

#include "Classes/ui/boxes/FramedPopup.h"

class Grid;
class KovIcon;

// The choice of several soldiers to retire at once. It stays open afterwards, with those who are left.
class KovLotsSoldierRetiredLayer : public FramedPopup {
public:
    static KovLotsSoldierRetiredLayer* create(std::vector<std::string> guids);
    bool init(std::vector<std::string> guids);

    void shouldClose() override;

private:
    KovIcon* createIcon();
    void fillIcon(KovIcon& icon, int index) const;
    void onIconClickEvent(KovIcon& icon);
    void onRetiredBtnClick();
    void onCloseBtnClick();
    void updateRetiredSolderList();
    void refreshUI();

    std::vector<std::string> vRetireIds;    // on offer
    std::vector<std::string> vSelectedIds;  // in the order of the taps
    Grid* pTableView = nullptr;
    engine::Node *nobody_ = nullptr, *retire_ = nullptr;
};
