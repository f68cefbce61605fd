#pragma once
#include <string>

#include "Classes/main/city/MainViewFigure.h"

// One of the player's own units in the city. Who stands on the ground has a shadow, and the commander is always
// among them.
class KovMainViewAvatar : public MainViewFigure {
public:
    // Null when the player has no such unit, or no table says what it looks like.
    static KovMainViewAvatar* create(const std::string& instanceId, std::function<void()> touched, float scale);
    bool init(const std::string& instanceId, std::function<void()> touched, float scale);
};
