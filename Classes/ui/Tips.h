#pragma once

namespace engine {
class Node;
}

// Shows a panel beside the node that it explains, above everything. The next tap anywhere takes it away and does
// nothing else; it also goes when that node leaves the screen. A null panel shows nothing.
void openTips(engine::Node* panel, engine::Node* about);
