#pragma once
#include <functional>
#include <vector>

#include "engine/actions/Action.h"
#include "engine/nodes/Node.h"

// The movement between two screens; one runs at a time. The stacks have their final state before it begins, and what it
// has left to do comes at its end, or at once when somebody needs the screens as they will be.
class Transition : public engine::Object {
public:
    using Done = std::function<void()>;
    static constexpr float kSlideTime = 0.4f, kZoomTime = 0.3f;

    void slide(const std::vector<engine::Node*>& nodes, engine::Point by, Done done);  // null nodes are passed over
    void zoom(engine::Node* panel, engine::Point to, float scale, Done done);
    void finish();

private:
    struct Move {
        engine::Weak<engine::Node> node;
        engine::Ref<engine::Action> action;
        engine::Point to;
        float scale;
    };

    void begin(float seconds, Done done);
    void lead(engine::Node* node, engine::Point to, float scale, float seconds);
    void end();

    std::vector<Move> moves_;
    Done done_;  // set while something moves
};
