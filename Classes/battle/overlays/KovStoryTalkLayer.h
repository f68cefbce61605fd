#pragma once
#include "Classes/battle/overlays/BattleTalkLayer.h"

class KovStoryData;

// One line of a story, with its voice for as long as it shows. A tap closes it and posts "MSG_BATTLE_PushStory" with
// the next index; -1 stays -1.
class KovStoryTalkLayer : public BattleTalkLayer {
public:
    static KovStoryTalkLayer* create(const KovStoryData& line, int index);
    bool init(const KovStoryData& line, int index);

    void onExit() override;

private:
    using BattleTalkLayer::init;
    void askForNext() const override;

    int nCloseSoundId = -1;  // the voice that plays
    int nStorynIndex = -1;
};
