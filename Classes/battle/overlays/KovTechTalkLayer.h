#pragma once
#include "Classes/battle/overlays/BattleTalkLayer.h"

class KovTechStepData;

// One step of the tech tutorial, told by the player's commander. A tap closes it and posts "MSG_BATTLE_PushTechStep".
class KovTechTalkLayer : public BattleTalkLayer {
public:
    static KovTechTalkLayer* create(const KovTechStepData& step);
    bool init(const KovTechStepData& step);

private:
    using BattleTalkLayer::init;
    void askForNext() const override;
};
