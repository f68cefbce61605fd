#pragma once
#include "Classes/ui/boxes/FramedPopup.h"

class CountChooser;
class KovIcon;
class KovProp;

// Makes items of their fragments, as many at once as the player chooses. It stays open for more.
class KovComposeSubLayer : public FramedPopup {
public:
    static KovComposeSubLayer* createWithProp(const KovProp& fragment);  // null when nothing is made of it
    bool init(const KovProp& fragment);

private:
    void onPropUpdate();
    void onComposeButton();
    void onComposeSuccess();

    const KovProp* fragment_ = nullptr;
    KovIcon *sourceIcon_ = nullptr, *targetIcon_ = nullptr;
    engine::Label* total_ = nullptr;
    engine::Node* combine_ = nullptr;
    CountChooser* chooser_ = nullptr;
};
