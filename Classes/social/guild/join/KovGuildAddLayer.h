#pragma once
#include "engine/nodes/Node.h"

// The guilds that may be joined, asked for anew each time the player comes here.
class KovGuildAddLayer : public engine::Node {
public:
    static KovGuildAddLayer* create();
    bool init();

private:
    static void onRefreshBtnClick();
};
