#pragma once
#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/ui/boxes/FramedPopup.h"

// Tells of a new best rank and the gold that it has brought. It opens over the battle's result, and only its button
// closes it.
class KovArenaRewardLayer : public FramedPopup {
public:
    static KovArenaRewardLayer* create(int oldBestRank, int newBestRank, int gold);
    bool init(int oldBestRank, int newBestRank, int gold);

private:
    void onOkButton() { shouldClose(); }

    HeldSheets sheets_{"i18n/Image/Arena/Arena.plist"};
};
