#pragma once
#include "Classes/commander/retiring/RetirePopup.h"

// One soldier's last words and what he would leave; it asks twice before he goes. Only its buttons close it.
class KovSoldierRetiredConfirm : public RetirePopup {
public:
    static KovSoldierRetiredConfirm* create(const std::string& farewell, const RetireReward& reward,
                                            std::function<void()> onConfirm);
    bool init(const std::string& farewell, const RetireReward& reward, std::function<void()> onConfirm);

private:
    void onOkClick();
    void onRetired_Confirmation();

    std::function<void()> onConfirm_;
};
