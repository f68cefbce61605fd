#pragma once
#include <string>
#include <vector>

#include "Classes/player/items/KovReward.h"
#include "Classes/ui/boxes/Panel.h"

// The rules of arena, tower and rankings are files of markup with a button "close", and places for what changes:
//     createRulePanel(KovLayerIndex::rankingListRule, markup(ruleFile("RL_FightAll_Rule.xml"), tiers));
std::string ruleFile(const std::string& name);
Panel* createRulePanel(KovLayerIndex index, const Markup& rules);

// In the styles "reward", "text", "icon" and "number" of those files.
Markup rewardLine(const std::vector<KovReward>& rewards);
Markup rewardTier(int firstRank, int rankAfter, const std::vector<KovReward>& rewards);  // named, and with a line below
