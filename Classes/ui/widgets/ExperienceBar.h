#pragma once
#include <deque>
#include <functional>

#include "Classes/player/units/Experience.h"
#include "Classes/ui/widgets/FillBar.h"

// One level's stretch of a running bar.
struct KovExpUpData {
    float fTotalTime = 0, fRestTime = 0;
    int nLevel = 0;
    float fSrcExp = 0;  // what the bar shows; it advances
    int nDstExp = 0;
    float fSpeed = 0;
    bool bLevelUp = false;  // the stretch ends in a new level, which is to be announced
    bool bShine = false;    // the first such stretch of a gain
};

// A unit's experience within its level: green, and all yellow once it can gain no more. It runs through the levels of a
// gain one after the other, and tells its screen, whose business the words and the icon are.
class ExperienceBar : public engine::Node {
public:
    static ExperienceBar* create(const FillBar::Look& look, const LevelRules& rules);
    bool init(const FillBar::Look& look, const LevelRules& rules);

    void show(Experience now);  // at once; what was running is dropped
    // Starts when all earlier gains have been shown.
    void doUpEffect(Experience from, Experience to, float seconds);

    std::function<void(Experience shown, bool isFull)> onShown;
    std::function<std::string(Experience shown, bool isFull)> words;  // on the bar
    std::function<void(bool shines)> onLevelUp;                       // once a level, while the bar runs towards it

private:
    void onExpUpFrame(float seconds);
    void updateProgress(Experience now);

    LevelRules rules_;
    FillBar* bar_ = nullptr;
    std::deque<KovExpUpData> steps_;
};

// What goes with a new level; both leave by themselves. The words rise by so many design pixels, and never as a stack:
// while some are there, no others come.
void floatLevelUp(engine::Node* parent, const Spot& spot, float rise);
void flashLevelUp(engine::Node* parent, const Spot& spot);
