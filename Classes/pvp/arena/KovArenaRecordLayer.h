#pragma once
#include "Classes/framework/loading/HeldSheets.h"
#include "Classes/ui/boxes/FramedPopup.h"

// The player's last fights in the arena, newest first: against whom, when, how it ended and what it did to his rank.
class KovArenaRecordLayer : public FramedPopup {
public:
    static KovArenaRecordLayer* create();
    bool init();

private:
    HeldSheets sheets_{"i18n/Image/Arena/Arena.plist"};
};
