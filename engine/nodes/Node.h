#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "engine/input/Touch.h"

namespace engine {

class Action;
class Canvas;
class Director;
class Input;
class Renderer;

// A thing on the stage: a place, a size, children. Parents draw before their children, except those of negative z,
// which lie beneath the parent's own picture; equal z by time of adding.
// Children are placed in the parent's space, whose origin is the lower left corner of its content.
class Node : public Object {
public:
    static Node* create();
    bool init() { return true; }

    // --- the tree ---
    // Entering a parent that is on the stage runs `onEnter` within the call.
    void addChild(Node* child, int z = 0, int tag = kNoTag);
    // Leaving ends the subtree's actions and timers for good; touch listeners come back with the node.
    void removeFromParent();
    void removeChild(Node* child);
    void removeChildByTag(int tag);
    void removeAllChildren();
    void setZ(int z);  // among its siblings, as if it had just been added

    Node* parent() const { return parent_; }
    const std::vector<Ref<Node>>& children() const { return children_; }  // in drawing order
    Node* childByTag(int tag) const;
    Node* childByName(const std::string& name) const;  // among the children
    int z() const { return z_; }
    int tag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }
    const std::string& name() const { return name_; }
    void setName(std::string name) { name_ = std::move(name); }

    // Called on the way onto the stage, after the children's, and off it, before theirs. Overrides call their base:
    // first in onEnter, last in onExit.
    virtual void onEnter() {}
    virtual void onExit() {}
    bool isOnStage() const { return onStage_; }

    // --- place and look ---
    Point position() const { return position_; }
    void setPosition(Point position);
    void setPosition(float x, float y) { setPosition({x, y}); }
    Point anchor() const { return anchor_; }  // the point of the content that lies on `position`, 0 to 1
    void setAnchor(Point anchor);
    void setAnchor(float x, float y) { setAnchor({x, y}); }
    Size contentSize() const { return contentSize_; }
    virtual void setContentSize(Size size);
    float scaleX() const { return scaleX_; }
    float scaleY() const { return scaleY_; }
    void setScale(float scale) { setScale(scale, scale); }
    void setScale(float x, float y);
    float rotation() const { return rotation_; }  // degrees, clockwise
    void setRotation(float degrees);
    bool isVisible() const { return visible_; }
    void setVisible(bool visible);  // hides the children too; their timers and actions go on
    uint8_t opacity() const { return color_.a; }
    virtual void setOpacity(uint8_t opacity);  // its own only, unless it passes it on
    Color color() const { return color_; }
    virtual void setColor(Color tint);   // keeps the opacity
    void setPassesOpacity(bool passes);  // fade with all that is on it
    bool passesOpacity() const { return passesOpacity_; }

    // Visible with all its ancestors, on the stage or not.
    bool isShown() const;

    // --- spaces ---
    Transform toParent() const;
    Transform toWorld() const;
    Point convertToWorldSpace(Point inNode) const { return toWorld() * inNode; }
    Point convertToNodeSpace(Point inWorld) const { return toWorld().inverse() * inWorld; }
    bool containsWorldPoint(Point inWorld) const;                         // within the content size
    Rect boundingBox() const { return toParent().around(contentSize_); }  // in the parent's space

    // --- actions ---
    Action* run(Ref<Action> action);  // starts with the next frame that this node is ticking
    void stop(Action* action);
    void stopAllActions();
    bool isRunningActions() const;  // also such as wait for their first frame

    // Freezes the timers and actions of this node and of all below it, while it stays drawn and touchable.
    void pauseTree();
    void resumeTree();
    bool isTicking() const override { return ticking_; }

    // --- touch ---
    // One listener a node; it hears while the node is on the stage. See TouchListener.
    void listenToTouches(TouchListener listener);

    static constexpr int kNoTag = -1;

    Node() = default;

protected:
    ~Node() override;

    // Draws the node itself; `toWorld` maps its space to the screen, `opacity` is what ancestors leave of it, 0 to 1.
    virtual void draw(Canvas&, const Transform& /*toWorld*/, float /*opacity*/) {}
    // Draws the node with its children; whoever clips them does it around the base's call.
    virtual void drawTree(Canvas& canvas, const Transform& toWorld, float opacity);

    // Turns the node around its middle with all that is on it.
    void setMirrored(bool x, bool y);

    // Setters call it after every change of look; a frame without one that can be seen is not drawn.
    void changed() const {
        if (!changed_) changed_ = isShown();
    }

private:
    friend class ClipNode;
    friend class Director;
    friend class Input;
    friend class Renderer;

    void enter();
    void exit();
    void endWork();  // of the whole subtree: actions and timers
    void updateTicking(bool parentTicks);
    void insertChild(Ref<Node> child);

    static inline bool changed_ = true;

    Node* parent_ = nullptr;
    std::vector<Ref<Node>> children_;  // always in drawing order
    Point position_, anchor_;
    Size contentSize_;
    float scaleX_ = 1, scaleY_ = 1;
    float rotation_ = 0, sin_ = 0, cos_ = 1;
    Color color_;
    int z_ = 0, tag_ = kNoTag;
    bool visible_ = true, passesOpacity_ = false;
    bool mirroredX_ = false, mirroredY_ = false;
    bool onStage_ = false, frozen_ = false, ticking_ = false;
    std::shared_ptr<TouchListener> touchListener_;  // shared with a call that is under way
    std::string name_;
};

}  // namespace engine
