#pragma once
#include "engine/nodes/Node.h"

class KovSNTextFieldTTFLayer;

// Finds guilds by a part of their name.
class KovGuildSearchLayer : public engine::Node {
public:
    static KovGuildSearchLayer* create();
    bool init();

private:
    void onSearchBtnClick();

    KovSNTextFieldTTFLayer* name_ = nullptr;
};
