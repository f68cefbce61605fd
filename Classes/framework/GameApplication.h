#pragma once
#include <functional>

#include "engine/app/Application.h"
#include "engine/nodes/Node.h"

// The game as a whole: how it fits itself to the screen at its start, and what it does when the player leaves and
// comes back.
class GameApplication : public engine::Application {
public:
    // Makes the scene that the game opens with; to be set before the launch.
    void setFirstScene(std::function<engine::Node*()> create) { firstScene_ = std::move(create); }

    bool launched() override;
    void enteredBackground() override;
    void willEnterForeground() override;

private:
    std::function<engine::Node*()> firstScene_;
    int lastNetworkType_ = 0;
};

GameApplication& gameApplication();
