#pragma once
#include <string>

namespace engine {
class Node;
}
class KovScienceTempSkill;
class KovSolrSoldierQuality;
class KovTalentTempSkill;
struct Markup;

// A name and its "+2" in the colour of a quality; `size` in design pixels.
engine::Node* createQualityName(const std::string& name, int quality, float size);
// The "+2" alone, as a label to put into markup; nothing for a quality without one.
Markup getSoldierQualityXML(int quality, int fontSize);

// Records of units and skills as screens show them. For a record that no table holds they answer an empty node.

// A soldier's name and "+2" in the colour of its quality, on a plate of that colour or bare.
engine::Node* getSoldierNameLayer(const KovSolrSoldierQuality* quality, bool withPlate);

// `bright` or grey.
engine::Node* createIcon(const KovScienceTempSkill* skill, float scale = 1, bool bright = true);
engine::Node* createTalentIcon(const KovTalentTempSkill* talent, float scale = 1, bool bright = true);
