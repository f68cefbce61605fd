#pragma once
#include "Classes/ui/guide/KovGuideStepData.h"
#include "engine/nodes/Layer.h"

// What a step of the tutorial says beside its button: words in a small box or out of somebody's mouth, and a sound.
class KovNFGuideTextLayer : public engine::Layer {
public:
    static KovNFGuideTextLayer* create(const KovGuideStepData& step);
    bool init(const KovGuideStepData& step);

    void pointAt(engine::Point inWorld);  // moves it there, yet keeps all of it on the screen

    void onEnter() override;
    void onExit() override;

protected:
    ~KovNFGuideTextLayer() override;

private:
    void writeBox(const KovGuideStepData& step);
    void speak(const KovGuideStepData& step);
    void play();

    engine::Rect words_;  // what they cover
    int soundId_ = 0, playing_ = 0;
    bool waitsForDoors_ = false;
};
