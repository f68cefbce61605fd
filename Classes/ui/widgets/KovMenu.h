#pragma once
#include "engine/widgets/Menu.h"

// A menu whose item stays the chosen one wherever the finger slides.
class KovMenu : public engine::Menu {
public:
    static KovMenu* create(std::vector<engine::MenuItem*> items = {});

    void onTouchMoved(engine::Touch&) override {}
};
