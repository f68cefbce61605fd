/*
 * Keeps one list of running actions and steps it once a frame. Stopping only marks an entry, and
 * the sweep at the end of step removes what is marked or has lost its node, so the list does not
 * shrink under the loop when a callback stops something. The list holds nodes weakly: a running
 * action does not keep its node alive.
 */
#include "engine/actions/ActionRunner.h"

#include <algorithm>

#include "engine/base/Scheduler.h"
#include "engine/base/Sweep.h"

namespace engine {

Action* ActionRunner::run(Node& node, ActionRef action) {
    if (!action) return nullptr;
    // The plain pointer is taken before the move empties the reference. It serves as a handle for
    // stop, while the list owns the action.
    Action* const running = action;
    entries_.push_back({&node, std::move(action), frame_});
    return running;
}

void ActionRunner::stop(Node& node, Action* action) {
    for (Entry& entry : entries_) {
        if (entry.ended || entry.action != action || entry.node.get() != &node) continue;
        entry.action->stop();
        entry.ended = true;
    }
}

void ActionRunner::stopAll(Node& node) {
    for (Entry& entry : entries_) {
        if (entry.ended || entry.node.get() != &node) continue;
        entry.action->stop();
        entry.ended = true;
    }
}

bool ActionRunner::isRunning(const Node& node) const {
    return std::any_of(entries_.begin(), entries_.end(),
                       [&](const Entry& entry) { return !entry.ended && entry.node.get() == &node; });
}

void ActionRunner::step(float seconds) {
    // By index, since a step may start further actions.
    for (size_t i = 0; i < entries_.size() && !scheduler().isPaused(); ++i) {
        // Both are held by copies, because a callback may remove the node, grow the list and move
        // its entries, or clear it.
        const Ref<Node> node(entries_[i].node.get());
        const ActionRef action = entries_[i].action;
        if (!node || entries_[i].ended || entries_[i].born == frame_ || !node->isTicking()) continue;
        // Marked first, then started, so the action reads the node's state at its first step, not
        // at run.
        if (!std::exchange(entries_[i].started, true)) action->start(*node);
        // The index is checked again, since the step may have cleared the list.
        if (action->step(seconds) >= 0 && i < entries_.size()) entries_[i].ended = true;
    }
    sweep(entries_, [](const Entry& entry) { return entry.ended || !entry.node; });
}

ActionRunner& actions() {
    static ActionRunner runner;
    return runner;
}

}  // namespace engine
