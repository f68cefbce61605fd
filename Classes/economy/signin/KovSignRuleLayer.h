#pragma once
#include "Classes/ui/boxes/FramedPopup.h"

// The rules of the calendar, from a file of markup. A tap beside them closes them.
class KovSignRuleLayer : public FramedPopup {
public:
    static KovSignRuleLayer* create();
    bool init();

    void shouldClose() override;
};
