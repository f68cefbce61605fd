#pragma once
#include <vector>

#include "Classes/ui/widgets/KovMovableSprite.h"

// A moving picture in the city that leads to an event, for as long as the player has something to do or to fetch there.
// The global settings say which picture, where, and for which event.
class Advertisement {
public:
    void updateAdvertise(const std::vector<engine::Node*>& layers);  // of the city

private:
    engine::Ref<KovMovableSprite> button_;
};
