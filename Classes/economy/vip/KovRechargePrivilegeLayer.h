#pragma once
#include "engine/nodes/Layer.h"

namespace engine {
class Label;
}
class PrivilegeList;

// The recharge screen's tab of privileges: a page for each VIP level, and arrows to leaf through them. It only
// describes them; each feature applies its own limits.
class KovRechargePrivilegeLayer : public engine::Layer {
public:
    static KovRechargePrivilegeLayer* create();
    bool init();

    void setLevel(int level);  // the first page for 0; nothing happens beyond the last

private:
    engine::Node* addArrow(int step, engine::Point at);

    engine::Node *prev_ = nullptr, *next_ = nullptr;
    engine::Label *number_ = nullptr, *suffix_ = nullptr, *indicator_ = nullptr;
    PrivilegeList* list_ = nullptr;
    int nShownLevel = 0;
};
