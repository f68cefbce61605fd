#pragma once
#include "Classes/framework/loading/HeldSheets.h"

// The frames of the two views of soldiers, and of the popups that open on them.
struct ArmySheets : HeldSheets {
    ArmySheets() : HeldSheets{"i18n/Image/Army/Army.plist", "Image/Army/Army.plist"} {}
};
