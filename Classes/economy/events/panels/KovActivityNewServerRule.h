#pragma once

// The rules of the new-server event, with what the player has earned by them and what comes next.
namespace KovActivityNewServerRule {

void show();

}  // namespace KovActivityNewServerRule
