#pragma once
#include "Classes/framework/screens/KovBasePopupLayer.h"

class KovArms;
class KovEquip;

// The piece that a soldier wears in one of his slots.
class KovEquipedShowLayer : public KovBasePopupLayer {
public:
    static KovEquipedShowLayer* create(KovEquip& slot, KovArms& soldier);
    bool init(KovEquip& slot, KovArms& soldier);

    void shouldClose() override;
};
