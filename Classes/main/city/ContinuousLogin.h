#pragma once
#include "Classes/framework/time/KovCountDown.h"
#include "Classes/ui/Place.h"
#include "engine/nodes/Layer.h"

// The soldier who waits for players that come back day after day, with the time until he can be fetched. A
// touch leads to that day of the event.
class ContinuousLogin : public engine::Layer {
public:
    static constexpr engine::Size kSize{154, 130};

    static ContinuousLogin* create();
    bool init();

    void update();  // shows nobody when there is no such event, or nothing left to fetch

    void onExit() override;

private:
    void build(int activity);
    void updateContinuousCD();

    engine::Ref<engine::Label> time_;
    engine::Ref<KovCountDown> countDown_;
};
