#pragma once
#include "Classes/campaign/KovChapter.h"
#include "engine/nodes/Node.h"

// The foot of the map: the chapter's stars as a number and a bar, and along the bar the chests that they open. A chest
// that is still shut tells what it holds for as long as a finger rests on it.
class StarPanel : public engine::Node {
public:
    static StarPanel* create(const KovChapter& chapter);
    bool init(const KovChapter& chapter);

    void onExit() override;

private:
    void addChest(const KovChapter& chapter, int index);
    void onRewardTipsShow(const KovChapterReward& chest, const Node& button);
    void onRewardTipsHide();

    engine::Ref<Node> tips_;
};
