/*
 * Moves panels by actions while a timer runs for the same time. Timer and finish() both lead to
 * end(), which puts each node at its exact goal and then calls back.
 */
#include "Classes/framework/screens/Transition.h"

#include "engine/base/Scheduler.h"

using namespace engine;

void Transition::slide(const std::vector<Node*>& nodes, Point by, Done done) {
    begin(kSlideTime, std::move(done));
    for (Node* node : nodes) {
        if (node) lead(node, node->position() + by, node->scaleX(), kSlideTime);
    }
}

void Transition::zoom(Node* panel, Point to, float scale, Done done) {
    begin(kZoomTime, std::move(done));
    lead(panel, to, scale, kZoomTime);
}

void Transition::begin(float seconds, Done done) {
    // The earlier movement must end before done_ is overwritten, or its callback would be lost.
    finish();
    done_ = std::move(done);
    scheduler().once(this, "end", seconds, [this] { end(); });
}

void Transition::lead(Node* node, Point to, float scale, float seconds) {
    Action* const action =
        node->run(together({easeExponentialOut(moveTo(seconds, to)), easeExponentialOut(scaleTo(seconds, scale))}));
    moves_.push_back({node, action, to, scale});
}

// Who hears of the end may begin the next movement; that one ends too.
void Transition::finish() {
    while (done_) end();
}

void Transition::end() {
    scheduler().cancel(this, "end");
    for (const Move& move : std::exchange(moves_, {})) {
        // A node may have been destroyed on the way; it is passed over.
        Node* const node = move.node.get();
        if (!node) continue;
        node->stop(move.action);
        node->setPosition(move.to);
        node->setScale(move.scale);
    }
    // Cleared before the call, so the callback can begin another movement without having its own
    // done_ wiped.
    std::exchange(done_, nullptr)();
}
