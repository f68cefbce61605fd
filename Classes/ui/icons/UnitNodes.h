#pragma once

namespace engine {
class Node;
}
class KovScienceTempSkill;
class KovSolrSoldierQuality;
class KovTalentTempSkill;

// Records of units and skills as screens show them. For a record that no table holds they answer an empty node.

// A soldier's name and "+2" in the colour of its quality, on a plate of that colour or bare.
engine::Node* getSoldierNameLayer(const KovSolrSoldierQuality* quality, bool withPlate);

// `bright` or grey.
engine::Node* createIcon(const KovScienceTempSkill* skill, float scale = 1, bool bright = true);
engine::Node* createTalentIcon(const KovTalentTempSkill* talent, float scale = 1, bool bright = true);
