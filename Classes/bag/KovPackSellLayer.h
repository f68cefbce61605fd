#pragma once
#include "Classes/ui/boxes/FramedPopup.h"

class CountChooser;
class KovProp;

// Sells a part of a stack, or all of it. It stays open when the server refuses.
class KovPackSellLayer : public FramedPopup {
public:
    static KovPackSellLayer* createWithProp(const KovProp& item);
    bool init(const KovProp& item);

private:
    void onSellButton();
    void onPropSold();

    const KovProp* item_ = nullptr;
    CountChooser* chooser_ = nullptr;
};
