#pragma once
#include <optional>

#include "Classes/pvp/arena/KovArenaEnemy.h"
#include "engine/nodes/Layer.h"

class KovMovableSprite;

// The card of a rival: a tap shows his defence, its button leads to the fight. Without a rival it is blank.
class KovArenaEnemyLayer : public engine::Layer {
public:
    static KovArenaEnemyLayer* create();
    bool init();

    void setData(const KovArenaEnemy* enemy);
    KovMovableSprite* getpFightButton() const { return pFightButton; }
    KovMovableSprite* getpDetailButton() const { return pDetailButton; }

private:
    void onBattleButton();
    void onDetailButton();

    std::optional<KovArenaEnemy> enemy_;
    KovMovableSprite *pDetailButton = nullptr, *pFightButton = nullptr;
    engine::Node* facts_ = nullptr;
};
