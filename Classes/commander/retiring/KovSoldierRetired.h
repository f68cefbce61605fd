#pragma once
#include "Classes/commander/retiring/RetirePopup.h"

// One soldier has retired: what he has left. Only its button closes it.
class KovSoldierRetired : public RetirePopup {
public:
    static KovSoldierRetired* create(const RetireReward& reward, const std::string& name,
                                     std::function<void()> onClose);
    bool init(const RetireReward& reward, const std::string& name, std::function<void()> onClose);
};
