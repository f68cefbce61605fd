#pragma once
#include "Classes/economy/signin/KovSignManager.h"
#include "Classes/ui/boxes/FramedPopup.h"

// What a sign-in has brought: the day's gift, the second one for VIPs, or both. Who has missed the second is told what
// it takes.
class KovSignRewardPopLayer : public FramedPopup {
public:
    static KovSignRewardPopLayer* create(const KovSignDayData& day, KovSignSuccessState state);
    bool init(const KovSignData& day, KovSignSuccessState state);

    void shouldClose() override;
};
