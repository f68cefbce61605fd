#pragma once
#include "engine/actions/Animation.h"
#include "engine/nodes/NineSlice.h"

// The ring that pulses round a button of the tutorial. It keeps outside the button's edge, so that it crosses no word
// there, also while the button moves, grows or gets another picture.
class GuideRing : public engine::NineSlice {
public:
    static GuideRing* create(engine::Node& button);
    bool init(engine::Node& button);

    void onEnter() override;

private:
    void follow();

    engine::Weak<engine::Node> button_;
    engine::Ref<engine::Animation> pulse_;
};
