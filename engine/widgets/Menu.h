#pragma once
#include <functional>
#include <vector>

#include "engine/nodes/Layer.h"

namespace engine {

// A choice of a menu: up to three looks, one on top of the other, and what happens when it is chosen. Its size is that
// of the normal look.
class MenuItem : public Node {
public:
    using Callback = std::function<void(MenuItem* sender)>;

    static MenuItem* create(Node* normal, Node* selected, Node* disabled, Callback callback);
    bool init(Node* normal, Node* selected, Node* disabled, Callback callback);

    Node* normalLook() const { return normal_; }
    Node* selectedLook() const { return selected_; }
    Node* disabledLook() const { return disabled_; }
    void setLooks(Node* normal, Node* selected, Node* disabled);  // null leaves that look out

    virtual void activate();
    virtual void selected();  // shows the pressed look, also by code
    virtual void unselected();
    bool isSelected() const { return isSelected_; }

    bool isEnabled() const { return enabled_; }
    virtual void setEnabled(bool enabled);

    const Callback& callback() const { return callback_; }
    void setCallback(Callback callback) { callback_ = std::move(callback); }

protected:
    ~MenuItem() override = default;

private:
    void showLook();

    Ref<Node> normal_, selected_, disabled_;
    Callback callback_;
    bool isSelected_ = false, enabled_ = true;
};

// Items that share a touch: a finger that lands on one may slide to another, and the one it leaves from is chosen.
// The menu itself has no size; items stand around its position.
class Menu : public Layer {
public:
    static Menu* create(std::vector<MenuItem*> items = {});
    bool init(std::vector<MenuItem*> items);

    void setEnabled(bool enabled) { enabled_ = enabled; }

    bool onTouchBegan(Touch& touch) override;
    void onTouchMoved(Touch& touch) override;
    void onTouchEnded(Touch& touch) override;
    void onTouchCancelled(Touch& touch) override;

protected:
    ~Menu() override = default;

    virtual MenuItem* itemAt(Point inWorld) const;  // enabled and visible, topmost first

private:
    void track(MenuItem* item);

    Weak<Touch> touch_;
    Weak<MenuItem> tracked_;  // under the finger, and looks pressed
    bool enabled_ = true;
};

}  // namespace engine
