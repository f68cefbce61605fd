#include "Classes/framework/Transition.h"

#include "engine/base/Scheduler.h"

using namespace engine;

constexpr float kSlideTime = 0.4f, kZoomTime = 0.3f;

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
    finish();
    done_ = std::move(done);
    scheduler().once(this, "finish", seconds, [this] { finish(); });
}

void Transition::lead(Node* node, Point to, float scale, float seconds) {
    Action* const action =
        node->run(together({easeExponentialOut(moveTo(seconds, to)), easeExponentialOut(scaleTo(seconds, scale))}));
    moves_.push_back({node, action, to, scale});
}

void Transition::finish() {
    scheduler().cancel(this, "finish");
    for (const Move& move : std::exchange(moves_, {})) {
        Node* const node = move.node.get();
        if (!node) continue;
        node->stop(move.action);
        node->setPosition(move.to);
        node->setScale(move.scale);
    }
    if (const Done done = std::exchange(done_, nullptr)) done();
}
