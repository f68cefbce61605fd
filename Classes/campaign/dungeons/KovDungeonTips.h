#pragma once
#include "Classes/campaign/KovDungeon.h"
#include "Classes/ui/boxes/FramedPopup.h"

// What a closed dungeon tells: what it is, on which days it opens, and what it yields.
class KovDungeonTips : public FramedPopup {
public:
    static KovDungeonTips* create(const KovDungeon& dungeon);
    bool init(const KovDungeon& dungeon);

    void shouldClose() override;
};
