/*
 * Lets a finger choose among items that can each show a normal, a selected and a disabled look. A
 * touch that lands on a usable item is claimed by the menu; each move looks up the item beneath it
 * again, and `track` hands the pressed look from one item to the next. When the finger lifts, the
 * menu first forgets touch and item and then runs the chosen item's callback. That code may remove
 * item or menu, so strong references on the stack keep both alive until it returns.
 */
#include "engine/widgets/Menu.h"

#include <cmath>

#include "engine/widgets/ScrollView.h"

namespace engine {

constexpr int kLookZ = -1;  // beneath whatever else stands on the item

// --- items ---

MenuItem* MenuItem::create(Node* normal, Node* selected, Node* disabled, Callback callback) {
    return make<MenuItem>(normal, selected, disabled, std::move(callback));
}

bool MenuItem::init(Node* normal, Node* selected, Node* disabled, Callback callback) {
    setAnchor(0.5f, 0.5f);
    callback_ = std::move(callback);
    setLooks(normal, selected, disabled);
    return true;
}

void MenuItem::setLooks(Node* normal, Node* selected, Node* disabled) {
    // Holds the new looks for the whole call, so that one that changes its role stays alive while
    // the members are overwritten.
    const Ref<Node> next[] = {normal, selected, disabled};
    for (Node* old : {normal_.get(), selected_.get(), disabled_.get()}) {
        // A look that is used again, even in another role, stays a child and is not added twice.
        if (old != normal && old != selected && old != disabled) removeChild(old);
    }
    normal_ = next[0];
    selected_ = next[1];
    disabled_ = next[2];
    // Without a normal look the item keeps the size it had. Scale counts, mirrored or not: 100
    // wide at a scale of -0.5 makes 50.
    if (normal) {
        const Size size = normal->contentSize();
        setContentSize({size.width * std::abs(normal->scaleX()), size.height * std::abs(normal->scaleY())});
    }
    for (Node* look : next) {
        if (!look) continue;
        if (look->parent() != this) addChild(look, kLookZ);
        look->setAnchor(0.5f, 0.5f);
        look->setPosition(contentSize().width / 2, contentSize().height / 2);
    }
    showLook();
}

void MenuItem::showLook() {
    // Pressed goes before disabled, and a missing look falls back to the normal one. If that is
    // missing too, nothing is shown.
    Node* shown = normal_;
    if (isSelected_ && selected_) {
        shown = selected_;
    } else if (!enabled_ && disabled_) {
        shown = disabled_;
    }
    for (Node* look : {normal_.get(), selected_.get(), disabled_.get()}) {
        if (look) look->setVisible(look == shown);
    }
}

void MenuItem::activate() {
    const Ref<MenuItem> self(this);
    const Callback callback = callback_;  // it may set another
    if (enabled_ && callback) callback(this);
}

void MenuItem::selected() {
    isSelected_ = true;
    showLook();
}

void MenuItem::unselected() {
    isSelected_ = false;
    showLook();
}

void MenuItem::setEnabled(bool enabled) {
    enabled_ = enabled;
    showLook();
}

// --- the menu ---

Menu* Menu::create(std::vector<MenuItem*> items) { return make<Menu>(std::move(items)); }

bool Menu::init(std::vector<MenuItem*> items) {
    for (MenuItem* item : items) addChild(item);
    enableTouch(true);
    return true;
}

// What a list has scrolled out of sight cannot be touched.
static bool isInSight(const Node* node, Point inWorld) {
    // Starts at the node itself and asks every scroll view above it, since lists may be nested.
    for (; node; node = node->parent()) {
        if (dynamic_cast<const ScrollView*>(node) && !node->containsWorldPoint(inWorld)) return false;
    }
    return true;
}

MenuItem* Menu::itemAt(Point inWorld) const {
    if (!isInSight(this, inWorld)) return nullptr;
    for (auto child = children().rbegin(); child != children().rend(); ++child) {
        auto* const item = dynamic_cast<MenuItem*>(child->get());
        if (item && item->isEnabled() && item->isVisible() && item->containsWorldPoint(inWorld)) return item;
    }
    return nullptr;
}

void Menu::track(MenuItem* item) {
    const Ref<Menu> self(this);
    // `tracked_` is weak and already names the new item when the virtual calls below run, so both
    // items are held here.
    const Ref<MenuItem> before(tracked_.get()), next(item);
    if (before == next) return;
    tracked_ = item;
    if (before) before->unselected();
    if (next) next->selected();
}

bool Menu::onTouchBegan(Touch& touch) {
    MenuItem* const item = enabled_ ? itemAt(touch.location()) : nullptr;
    if (!item) return false;
    if (touch_) return true;  // a second finger neither chooses nor reaches what lies beneath
    touch_ = &touch;
    track(item);
    return true;
}

void Menu::onTouchMoved(Touch& touch) {
    // Off all items this tracks null, so lifting there chooses nothing.
    if (touch_.get() == &touch) track(enabled_ ? itemAt(touch.location()) : nullptr);
}

void Menu::onTouchEnded(Touch& touch) {
    if (touch_.get() != &touch) return;
    const Ref<Menu> self(this);
    onTouchMoved(touch);  // a finger may lift elsewhere than it last moved
    // Taken before `track(nullptr)` clears it. The touch is dropped before the callback runs, so
    // the callback finds a menu that is ready for the next finger.
    const Ref<MenuItem> chosen(tracked_.get());
    touch_ = nullptr;
    track(nullptr);
    if (chosen && enabled_) chosen->activate();
}

void Menu::onTouchCancelled(Touch& touch) {
    if (touch_.get() != &touch) return;
    touch_ = nullptr;
    track(nullptr);
}

}  // namespace engine
