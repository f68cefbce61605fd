#pragma once
#include <functional>
#include <string>

#include "engine/nodes/Node.h"

class KovMovableSprite;

// A name on the black list, and the button that takes it off.
class KovBlackCell : public engine::Node {
public:
    static KovBlackCell* create();
    bool init();

    void show(const std::string& name, std::function<void()> removed);

private:
    engine::Node* frame_ = nullptr;
    engine::Node* sBlackName = nullptr;  // as it is shown
    KovMovableSprite* button_ = nullptr;
};
