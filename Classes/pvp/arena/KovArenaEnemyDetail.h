#pragma once
#include "Classes/pvp/arena/KovArenaEnemy.h"
#include "Classes/ui/boxes/FramedPopup.h"

// A look at a rival: who he is, and what he defends with. It opens from the rankings too, and so draws only from the
// sheets that are always there.
class KovArenaEnemyDetail : public FramedPopup {
public:
    static KovArenaEnemyDetail* create(const KovArenaEnemy& enemy);
    bool init(const KovArenaEnemy& enemy);

    void shouldClose() override;
};
