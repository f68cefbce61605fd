#pragma once
#include "Classes/main/marquee/KovMarqueeData.h"
#include "engine/nodes/Layer.h"

// The banner of announcements near the screen's upper edge. In a battle and while cards are drawn it is silent, but
// takes its time all the same. "MSG_Marquee_ShowEnd" tells that it is free again.
class KovMarqueeShowLayer : public engine::Layer {
public:
    static KovMarqueeShowLayer* create();  // on the device layer

    using Layer::run;
    void run(const KovMarqueeData& announcement);

private:
    void show(const KovMarqueeData& announcement);
};
