#pragma once
#include "Classes/pvp/tower/KovTowerFieldData.h"
#include "Classes/ui/boxes/FramedPopup.h"

// Who holds a field of the tower, with the wounds that earlier fights have left, and the way to the formation.
class KovFieldDataLayer : public FramedPopup {
public:
    static KovFieldDataLayer* create(const KovTowerFieldData& field, int index);  // its place on the map, from 1
    bool init(const KovTowerFieldData& field, int index);

    void shouldClose() override;

private:
    void showDefender();
    void onFightButton() const;

    const KovTowerFieldData* pFieldData = nullptr;
    int nFieldIndex = 0;
    engine::Ref<engine::Node> content_;
};
