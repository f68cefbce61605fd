#pragma once
#include <string>

#include "engine/nodes/Node.h"

// What the skill picker tells of one of the commander's science skills: what it adds, what it costs, and what it does.
class KovEBSiSkillDescLayer : public engine::Node {
public:
    static KovEBSiSkillDescLayer* create(int skillIndex);  // null unless the commander's list has it
    bool init(int skillIndex);

private:
    static void addFight(engine::Node* box, float y, int fight);
    static void addInfo(engine::Node* box, float y, const std::string& caption, const std::string& value);
};
