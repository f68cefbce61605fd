#pragma once
#include "Classes/ui/boxes/FramedPopup.h"

class KovArms;

// What a new star or quality has made of a soldier: his portrait before and after, and a row for each growth or value
// that has changed. Only its button closes it.
class KovSoldierAdvanceLayer : public FramedPopup {
public:
    enum Step { kQuality, kStar };

    static KovSoldierAdvanceLayer* create(KovArms& before, KovArms& now, Step step);
    bool init(KovArms& before, KovArms& now, Step step);

private:
    void createTitle(const char* picture);
    void placePortrait(KovArms& soldier, float x);
    void onCloseClick();
};
