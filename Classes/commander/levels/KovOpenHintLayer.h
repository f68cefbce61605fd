#pragma once
#include "Classes/framework/screens/KovBasePopupLayer.h"

class KovCMDOpenHint;

// A banner that tells of one feature that has opened, and goes at any tap. That of a trader who has come for a while is
// the button to his shop.
class KovOpenHintLayer : public KovBasePopupLayer {
public:
    static void show(const KovCMDOpenHint& hint);
    static void showTrader(int shopId);

    bool init(const KovCMDOpenHint& hint, int shopId);

    void onExit() override;
    void shouldClose() override { close(); }
    void didTouched() override { shouldClose(); }

private:
    void onEnterShop(int shopId);
};
