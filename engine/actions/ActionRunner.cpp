#include "engine/actions/ActionRunner.h"

#include <algorithm>

#include "engine/base/Scheduler.h"

namespace engine {

Action* ActionRunner::run(Node& node, ActionRef action) {
    if (!action) return nullptr;
    Action* const running = action;
    entries_.push_back({&node, std::move(action), frame_});
    return running;
}

void ActionRunner::stop(Node& node, Action* action) {
    for (Entry& entry : entries_) {
        if (!entry.action || entry.action != action || entry.node.get() != &node) continue;
        entry.action->stop();
        entry.action = nullptr;
    }
}

void ActionRunner::stopAll(Node& node) {
    for (Entry& entry : entries_) {
        if (!entry.action || entry.node.get() != &node) continue;
        entry.action->stop();
        entry.action = nullptr;
    }
}

bool ActionRunner::isRunning(const Node& node) const {
    return std::any_of(entries_.begin(), entries_.end(),
                       [&](const Entry& entry) { return entry.action && entry.node.get() == &node; });
}

void ActionRunner::step(float seconds) {
    for (size_t i = 0, count = entries_.size(); i < count && i < entries_.size(); ++i) {
        const Ref<Node> node(entries_[i].node.get());
        const ActionRef action = entries_[i].action;
        if (!node || !action || entries_[i].born == frame_ || !node->isTicking() || scheduler().isPaused()) continue;
        if (!entries_[i].started) {
            entries_[i].started = true;
            action->start(*node);
        }
        const bool ended = action->step(seconds) >= 0;
        // The step may have started others, stopped this one, or cleared everything.
        if (ended && i < entries_.size() && entries_[i].action == action) entries_[i].action = nullptr;
    }
    const auto gone = [](const Entry& entry) { return !entry.action || !entry.node; };
    entries_.erase(std::remove_if(entries_.begin(), entries_.end(), gone), entries_.end());
}

ActionRunner& actions() {
    static ActionRunner runner;
    return runner;
}

}  // namespace engine
