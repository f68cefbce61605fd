#pragma once
#include <string>

#include "Classes/pvp/mining/MineParts.h"

// Another's mine before the attack: the loot, who defends it, and what the try costs. It follows the server's lists,
// and closes when the mine can't be robbed any more.
class KovMiningRobLayer : public MinePopup {
public:
    static KovMiningRobLayer* create(const std::string& mineId);  // null for one that isn't on offer
    bool init(const std::string& mineId);

private:
    void onMineUpdate();
    void onRobButton() const;

    std::string mineId_;
    engine::Node *facts_ = nullptr, *board_ = nullptr;
};
