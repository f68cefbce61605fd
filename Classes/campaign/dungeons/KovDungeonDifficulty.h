#pragma once
#include "Classes/campaign/KovDungeon.h"
#include "Classes/ui/boxes/FramedPopup.h"

// The difficulties of an open dungeon, as signs on a rail: those that the commander may try hang down on their chains.
// It stays below the detail of the chosen one, so that he is back here after the fight.
class KovDungeonDifficulty : public FramedPopup {
public:
    static KovDungeonDifficulty* create(const KovDungeon& dungeon);
    bool init(const KovDungeon& dungeon);

private:
    void onDungeonUpdate();
    void addSign(KovBattleField& field, int position);
    void onEnterButton(KovBattleField& field) const;
    int triesLeft() const;

    const KovDungeon* dungeon_ = nullptr;
    engine::Node* content_ = nullptr;
};
