#pragma once
#include <vector>

#include "engine/nodes/Node.h"
#include "engine/text/Label.h"

// The two counters at the top of a battle: the dollars and the items that fallen rivals have left. An item jumps out
// of its owner, hops on the field for a while, and is counted when it has flown here.
class LootBar : public engine::Node {
public:
    static LootBar* create(engine::Node& field);
    bool init(engine::Node& field);

    void UpdateMoneyUILabel();  // a rival has fallen
    void onDropItemsEvent(const std::vector<int>& items, engine::Point onField);

private:
    void StartDropItemMove(engine::Node& item);
    void onDropItemEnd();

    engine::Weak<engine::Node> field_;
    engine::Ref<engine::Label> pMoneyTTF, pDropNumTTF;
    int nCurDropMoney = 0, nDropNum = 0;
};
