#pragma once
#include "Classes/framework/screens/KovBaseView.h"

namespace engine {
class ScrollView;
}

// The battles besides the campaign: a row of entrances, those that open first in front.
class KovMainChallengeLayer : public KovBaseView {
public:
    static KovMainChallengeLayer* create();
    bool init();

private:
    void update();

    engine::Ref<engine::ScrollView> list_;
};
