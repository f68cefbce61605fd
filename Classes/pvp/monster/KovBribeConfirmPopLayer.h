#pragma once
#include <vector>

#include "Classes/player/items/KovReward.h"
#include "Classes/ui/boxes/FramedPopup.h"

// Asks whether the monster shall be paid to leave. Once it has been, the same panel lists what it has left behind, and
// takes the monster's popup with it when it closes.
class KovBribeConfirmPopLayer : public FramedPopup {
public:
    static KovBribeConfirmPopLayer* create();
    bool init();

    void shouldClose() override;

private:
    void ask();
    void onBribeBtnClick();
    void birbeSucceed();

    std::vector<KovReward> vRewards;
    bool bSucceeded = false;
};
