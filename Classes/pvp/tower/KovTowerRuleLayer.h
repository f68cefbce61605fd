#pragma once
#include "Classes/pvp/RulePanel.h"

// How the tower is climbed.
namespace KovTowerRuleLayer {

inline Panel* create() { return createRulePanel(KovLayerIndex::towerRule, Markup{ruleFile("Tower_Rule.xml")}); }

}  // namespace KovTowerRuleLayer
