/*
 * Keeps a tree of nodes in drawing order and hands stage membership, ticking, place and opacity
 * down through it. Adding links a child before it enters the stage; removing lets it exit first,
 * then ends its work and unlinks it. Entering and exiting run hooks that may change the tree, so
 * those walks go over copied lists and check each child again. Setters report through changed(),
 * which counts only for nodes that are shown.
 */
#include "engine/nodes/Node.h"

#include <algorithm>

#include "engine/actions/ActionRunner.h"
#include "engine/base/Scheduler.h"
#include "engine/input/Input.h"

namespace engine {

constexpr float kRadians = 3.14159265f / 180;

Node* Node::create() { return make<Node>(); }

Node::~Node() {
    // Children may live on through other references and must not keep a pointer to a parent that
    // is gone.
    for (const Ref<Node>& child : children_) child->parent_ = nullptr;
}

// --- the tree ---

void Node::insertChild(Ref<Node> child) {
    const auto later = [](int z, const Ref<Node>& other) { return z < other->z_; };
    // The upper bound puts a newcomer behind its equals: z 0 added to 0, 0, 1 becomes the third.
    children_.insert(std::upper_bound(children_.begin(), children_.end(), child->z_, later), std::move(child));
    changed();
}

void Node::addChild(Node* child, int z, int tag) {
    if (!child || child == this) return;
    const Ref<Node> held(child);
    if (child->parent_) child->removeFromParent();
    child->parent_ = this;
    child->z_ = z;
    if (tag != kNoTag) child->tag_ = tag;
    insertChild(held);
    // Comes last, since enter reads the parent's ticking state and its hooks may already look for
    // the child in the list.
    if (onStage_) child->enter();
}

void Node::removeFromParent() {
    if (parent_) parent_->removeChild(this);
}

void Node::removeChild(Node* child) {
    if (!child || child->parent_ != this) return;
    keepForFrame(child);  // the call that removes it may be its own
    if (child->onStage_) child->exit();
    if (child->parent_ != this || child->onStage_) return;  // its exit has given it a new place
    // Runs after the exit, so that timers and actions started in onExit end too.
    child->endWork();
    child->parent_ = nullptr;
    children_.erase(std::find(children_.begin(), children_.end(), child));
    changed();
}

void Node::removeChildByTag(int tag) { removeChild(childByTag(tag)); }

void Node::removeAllChildren() {
    // A copy, since each removal shortens the list and its hooks may change it further.
    const std::vector<Ref<Node>> leaving = children_;
    for (const Ref<Node>& child : leaving) removeChild(child);
}

void Node::setZ(int z) {
    z_ = z;
    if (!parent_) return;
    auto& siblings = parent_->children_;
    // Erasing drops the parent's reference, which may be the last one.
    const Ref<Node> self(this);
    siblings.erase(std::find(siblings.begin(), siblings.end(), this));
    parent_->insertChild(self);
}

Node* Node::childByTag(int tag) const {
    for (const Ref<Node>& child : children_) {
        if (child->tag_ == tag) return child;
    }
    return nullptr;
}

Node* Node::childByName(const std::string& name) const {
    for (const Ref<Node>& child : children_) {
        if (child->name_ == name) return child;
    }
    return nullptr;
}

void Node::enter() {
    const Ref<Node> self(this);
    onStage_ = true;
    // A node without a parent ticks unless it is frozen itself; others need a ticking parent,
    // which is why this is settled before the children enter.
    ticking_ = !frozen_ && (!parent_ || parent_->ticking_);
    const std::vector<Ref<Node>> entering = children_;  // hooks may change the list
    for (const Ref<Node>& child : entering) {
        // An earlier child's hook may have taken this node off the stage, moved this child
        // elsewhere or brought it on already.
        if (onStage_ && child->parent_ == this && !child->onStage_) child->enter();
    }
    if (onStage_) onEnter();
}

void Node::exit() {
    const Ref<Node> self(this);
    // Cleared before the hooks run, so onExit finds the node already off the stage.
    onStage_ = ticking_ = false;
    input().cancelTouchesOf(this);
    onExit();
    const std::vector<Ref<Node>> leaving = children_;
    for (const Ref<Node>& child : leaving) {
        if (!onStage_ && child->parent_ == this && child->onStage_) child->exit();
    }
}

void Node::endWork() {
    scheduler().cancelAll(this);
    stopAllActions();
    for (const Ref<Node>& child : children_) child->endWork();
}

// --- place and look ---

void Node::setPosition(Point position) {
    if (position == position_) return;
    position_ = position;
    changed();
}

void Node::setAnchor(Point anchor) {
    if (anchor == anchor_) return;
    anchor_ = anchor;
    changed();
}

void Node::setContentSize(Size size) {
    if (size == contentSize_) return;
    contentSize_ = size;
    changed();
}

void Node::setScale(float x, float y) {
    if (x == scaleX_ && y == scaleY_) return;
    scaleX_ = x;
    scaleY_ = y;
    changed();
}

void Node::setRotation(float degrees) {
    if (degrees == rotation_) return;
    rotation_ = degrees;
    // Degrees count clockwise but the sine and cosine turn the other way, hence the minus. Both
    // are kept so that toParent needs no trigonometry.
    sin_ = std::sin(-degrees * kRadians);
    cos_ = std::cos(-degrees * kRadians);
    changed();
}

void Node::setVisible(bool visible) {
    if (visible == visible_) return;
    visible_ = true;  // in whose look both are a change
    changed();
    visible_ = visible;
}

void Node::setOpacity(uint8_t opacity) {
    if (opacity == color_.a) return;
    color_.a = opacity;
    changed();
}

void Node::setColor(Color tint) {
    // Done before the comparison, so a tint that differs only in alpha is no change.
    tint.a = color_.a;
    if (tint == color_) return;
    color_ = tint;
    changed();
}

void Node::setPassesOpacity(bool passes) {
    passesOpacity_ = passes;
    changed();
}

void Node::setMirrored(bool x, bool y) {
    mirroredX_ = x;
    mirroredY_ = y;
    changed();
}

bool Node::isShown() const {
    for (const Node* node = this; node; node = node->parent_) {
        if (!node->visible_) return false;
    }
    return true;
}

// --- spaces ---

Transform Node::toParent() const {
    // A mirrored node covers the same rectangle as before. With width 100, anchor 0.25 and scale 1
    // it reaches from 25 left of its position to 75 right of it; mirrored, the anchor counts as 75
    // and the axis runs backwards, from 75 right to 25 left.
    const float sx = mirroredX_ ? -scaleX_ : scaleX_, sy = mirroredY_ ? -scaleY_ : scaleY_;
    // The anchor in the node's own, possibly mirrored, space.
    const float ax = contentSize_.width * (mirroredX_ ? 1 - anchor_.x : anchor_.x);
    const float ay = contentSize_.height * (mirroredY_ ? 1 - anchor_.y : anchor_.y);
    if (rotation_ == 0) return {sx, 0, 0, sy, position_.x - ax * sx, position_.y - ay * sy};
    const float a = cos_ * sx, b = sin_ * sx, c = -sin_ * sy, d = cos_ * sy;
    return {a, b, c, d, position_.x - a * ax - c * ay, position_.y - b * ax - d * ay};
}

Transform Node::toWorld() const {
    Transform result = toParent();
    // Each ancestor is multiplied from the left, so a point passes through the node's own
    // transform first and the root's last.
    for (const Node* node = parent_; node; node = node->parent_) result = node->toParent() * result;
    return result;
}

bool Node::containsWorldPoint(Point inWorld) const {
    const Transform world = toWorld();
    // A node scaled to nothing in one direction has no inverse, and contains no point.
    if (world.a * world.d == world.b * world.c) return false;
    return Rect{0, 0, contentSize_.width, contentSize_.height}.contains(world.inverse() * inWorld);
}

// --- actions ---

Action* Node::run(Ref<Action> action) { return actions().run(*this, std::move(action)); }
void Node::stop(Action* action) { actions().stop(*this, action); }
void Node::stopAllActions() { actions().stopAll(*this); }
bool Node::isRunningActions() const { return actions().isRunning(*this); }

void Node::pauseTree() {
    frozen_ = true;
    updateTicking(false);
}

void Node::resumeTree() {
    frozen_ = false;
    // Under a parent that does not tick the node stays still, and starts once that parent resumes.
    updateTicking(!parent_ || parent_->ticking_);
}

void Node::updateTicking(bool parentTicks) {
    ticking_ = onStage_ && !frozen_ && parentTicks;
    // Each child applies its own frozen flag, so one paused by itself stays paused when its parent
    // resumes.
    for (const Ref<Node>& child : children_) child->updateTicking(ticking_);
}

// --- touch ---

void Node::listenToTouches(TouchListener listener) {
    touchListener_ = std::make_shared<TouchListener>(std::move(listener));
}

// --- drawing ---

void Node::drawTree(Canvas& canvas, const Transform& toWorld, float opacity) {
    // The node's own alpha goes into what the children get, not into what draw gets: at 0.5 from
    // above and an alpha of 51, passing children receive 0.1 while draw still receives 0.5.
    const float childOpacity = passesOpacity_ ? opacity * static_cast<float>(color_.a) / 255 : opacity;
    // Both passes share this iterator. As the list is sorted by z, the second goes on where the
    // first stopped, so the children must not change during drawing.
    auto child = children_.begin();
    const auto drawWhile = [&](auto below) {
        for (; child != children_.end() && below(**child); ++child) {
            if ((*child)->visible_) (*child)->drawTree(canvas, toWorld * (*child)->toParent(), childOpacity);
        }
    };
    drawWhile([](const Node& node) { return node.z_ < 0; });
    draw(canvas, toWorld, opacity);
    drawWhile([](const Node&) { return true; });
}

}  // namespace engine
