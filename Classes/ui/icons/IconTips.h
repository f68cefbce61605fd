#pragma once
#include <string>

class KovPropTemplate;
class KovProperty;
class KovRichLayer;
class UnitTemplate;

// The panels in which icons explain what they show; null when one can't be built.

KovRichLayer* createItemTips(const KovPropTemplate& item, int grade);  // of the icon's frame

// "icon", in the panel's head, is for the caller to fill.
struct UnitTips {
    const UnitTemplate& kind;
    int quality, level;
    bool isBoss;
    std::string introduction;
};
KovRichLayer* createUnitTips(const UnitTips& unit);

KovRichLayer* createPropertyTips(const KovProperty& property);
KovRichLayer* createTextTips(const std::string& words);
