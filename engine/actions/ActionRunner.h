#pragma once
#include <vector>

#include "engine/actions/Action.h"
#include "engine/nodes/Node.h"

namespace engine {

// Moves all running actions on, frame by frame, in the order in which they were started. Reached through Node::run.
class ActionRunner {
public:
    Action* run(Node& node, ActionRef action);
    void stop(Node& node, Action* action);
    void stopAll(Node& node);
    bool isRunning(const Node& node) const;

    // The director's part of the frame. What is started during a frame takes its first step in the next.
    void beginFrame() { ++frame_; }
    void step(float seconds);
    void clear() { std::exchange(entries_, {}); }

private:
    struct Entry {
        Weak<Node> node;
        ActionRef action;
        uint64_t born;
        bool started = false, ended = false;
    };

    std::vector<Entry> entries_;
    uint64_t frame_ = 0;
};

ActionRunner& actions();

}  // namespace engine
