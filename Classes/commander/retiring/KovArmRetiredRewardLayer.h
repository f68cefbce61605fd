#pragma once
#include "Classes/commander/retiring/RetirePopup.h"

// What the chosen soldiers would leave together, with the button that retires them. Once they have gone it turns into
// the notice of that.
class KovArmRetiredRewardLayer : public RetirePopup {
public:
    static KovArmRetiredRewardLayer* create(std::vector<std::string> guids);
    bool init(std::vector<std::string> guids);

    void shouldClose() override;

private:
    void addRewardList(const std::string& note);
    void retiredSucceed();

    std::vector<std::string> vRetireIds;  // none once they have gone
    RetireReward reward_;
};
