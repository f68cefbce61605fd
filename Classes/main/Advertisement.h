#pragma once
#include <vector>

#include "Classes/ui/KovMovableSprite.h"

// A moving picture in the city that leads to an event, for as long as the player has something to do or to fetch there.
class Advertisement {
public:
    void update(const std::vector<engine::Node*>& layers);  // of the city

private:
    engine::Ref<KovMovableSprite> button_;
};
