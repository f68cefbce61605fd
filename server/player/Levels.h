#pragma once
#include <cstdint>
#include <vector>

#include "server/Player.h"
#include "server/machinery/Session.h"

class TableRow;

namespace server {

// The science skills that the commander's level has opened become his. Answers those that are new.
std::vector<int> learnSkills(Player& player);

// With the levels that it leads to, and the stamina, skills and talent points that they bring.
void gainExperience(Session& session, Player& player, int64_t gain);

// A soldier's bar that is exactly full is no new level yet; at the commander's limit it stays full. The caller tells.
void train(const Player& player, Soldier& soldier, int64_t gain);

int experienceIn(const TableRow& item);  // for the soldier who reads it; 0 unless it is a manual

}  // namespace server
