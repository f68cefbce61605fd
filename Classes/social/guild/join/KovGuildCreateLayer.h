#pragma once
#include "engine/nodes/Node.h"

class KovGuildIcon;
class KovSNTextFieldTTFLayer;

// Founds a guild: its name, its emblem and the price. A refusal leaves all as it was.
class KovGuildCreateLayer : public engine::Node {
public:
    static KovGuildCreateLayer* create();
    bool init();

private:
    void onCreateBtnClick();
    void onCreateConfirm();

    KovSNTextFieldTTFLayer* name_ = nullptr;
    KovGuildIcon* emblem_ = nullptr;
};
