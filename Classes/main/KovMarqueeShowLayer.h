#pragma once
#include <vector>

#include "engine/nodes/Layer.h"

struct MarqueeWords;

// The banner of announcements near the screen's upper edge. In a battle and while cards are drawn it is silent, but
// takes its time all the same. "MSG_Marquee_ShowEnd" tells that it is free again.
class KovMarqueeShowLayer : public engine::Layer {
public:
    static constexpr int kZ = 3;  // above the panels of all screens

    static KovMarqueeShowLayer* create();

    using Layer::run;
    void run(const std::vector<MarqueeWords>& announcement);

private:
    void show(const std::vector<MarqueeWords>& announcement);
};
