#pragma once
#include <string>

#include "engine/nodes/Node.h"

class SolrBaseSoldier;

// What the soldier picker tells of one of the player's soldiers: who he is, how strong, and what he can do.
class KovEBArmsDescLayer : public engine::Node {
public:
    static KovEBArmsDescLayer* create(const std::string& guid);  // null unless the player has him
    bool init(const std::string& guid);

private:
    static void addIntroduction(engine::Node* box, const SolrBaseSoldier& soldier);
    static void addSkillInfo(engine::Node* box, const SolrBaseSoldier& soldier);
};
