#pragma once
#include "engine/nodes/Node.h"

// An item that a rival has dropped: its icon in a turning glow, around its origin.
class KovBDropItem : public engine::Node {
public:
    static KovBDropItem* create(int itemTemplateId);  // null for an item that the tables lack
    bool init(int itemTemplateId);

    void onEnter() override;

private:
    engine::Ref<engine::Node> glow_;
};
