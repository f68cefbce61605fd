#pragma once
#include "engine/nodes/Node.h"

// Keeps all touches from the game for as long as it is on the stage, those of fingers that are down already too. Unlike
// the scene manager's one flag it outlasts the movement of a popup, and it goes with a screen that ends early.
class TouchBlock : public engine::Node {
public:
    static TouchBlock* create();
    // Goes by itself. For a button that comes up at once where the finger has just tapped another: a double tap would
    // press it too, unseen.
    static TouchBlock* againstDoubleTap();
    static bool isAnyUp();

    void onEnter() override;
    void onExit() override;

private:
    engine::Ref<engine::Node> cover_;
};
