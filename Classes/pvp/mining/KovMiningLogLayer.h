#pragma once
#include "Classes/pvp/mining/MineParts.h"

// The fights for mines that the player had a part in, newest first. Each has a small reward to take.
class KovMiningLogLayer : public MinePopup {
public:
    static KovMiningLogLayer* create();
    bool init();

private:
    static void onFetchAllButton();
};

// One of them; the list fills it again and again.
class KovMiningLogCell : public engine::Node {
public:
    static KovMiningLogCell* create();
    bool init();

    void setData(const KovMineLog& log);
};
