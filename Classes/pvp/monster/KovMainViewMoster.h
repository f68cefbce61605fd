#pragma once
#include <vector>

#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/main/city/MainViewFigure.h"

// The monster in the city. It faces the player's army under its name, says its lines in turn, and opens its popup when
// it is touched.
class KovMainViewMoster : public MainViewFigure {
public:
    static KovMainViewMoster* create();  // null while none waits, or no table says what it looks like
    bool init();

private:
    void addBubbles(engine::Point tip);
    void talk(float seconds);
    void addTalkInfo();
    void removeTackInfo();

    HeldSheets sheets_{"Image/RandomMoster/RandomMoster.plist"};
    std::vector<engine::Node*> bubbles_;  // one for each line, so that a resting city makes nothing
    size_t nTalkIndex = 0;
    float untilChange_ = 0;  // seconds
};
