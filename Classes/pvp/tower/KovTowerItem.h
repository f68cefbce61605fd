#pragma once
#include <vector>

#include "Classes/pvp/tower/KovTowerFieldData.h"
#include "Classes/ui/widgets/KovMovableSprite.h"

// The building or the box of a field on the tower's map. It follows its field, but lights up only when the walking
// figure has reached it. A building also keeps the fog that lifts with its fall.
class KovTowerItem : public KovMovableSprite {
public:
    static KovTowerItem* create(const KovTowerFieldData& field, bool isBuild);
    using KovMovableSprite::init;
    bool init(const KovTowerFieldData& field, bool isBuild);

    void updateCanClickStatus();
    void AddWarFogSprite(engine::Node* fog) { vWarFogList.emplace_back(fog); }
    void SetFogFadeOut();

private:
    enum class Look { grey, plain, pressable };

    bool isTarget() const;
    void updateStatus();
    void show(Look look);

    const KovTowerFieldData* pFieldData = nullptr;
    bool bIsBuildItem = true;
    std::vector<engine::Ref<engine::Node>> vWarFogList;
};
