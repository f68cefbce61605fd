#pragma once

namespace engine {
class Node;
}

// Puts all features in their places and makes the scene that the game opens with.
engine::Node* startGame();
