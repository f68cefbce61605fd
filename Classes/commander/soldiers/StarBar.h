#pragma once
#include "engine/nodes/Node.h"

class FillBar;
class KovArms;

// The handbooks that the bag holds towards a soldier's next star.
class StarBar : public engine::Node {
public:
    static constexpr int kLastStar = 5;

    static StarBar* create();
    bool init();

    void show(const KovArms& soldier);
    void upStarUnenoughEffect();  // flashes red, twice

private:
    void resetImage();

    FillBar* bar_ = nullptr;
};
