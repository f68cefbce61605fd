#include "engine/input/Input.h"

#include <algorithm>

#include "engine/app/Director.h"
#include "engine/app/Platform.h"
#include "engine/nodes/Node.h"

namespace engine {

Touch* Touch::create(int finger, Point location) {
    Ref<Touch> touch(new Touch);
    touch->finger_ = finger;
    touch->start_ = touch->previous_ = touch->location_ = location;
    keepForFrame(touch.get());
    return touch;
}

void Touch::moveTo(Point location) {
    previous_ = location_;
    location_ = location;
}

KeyboardDelegate::~KeyboardDelegate() {
    if (input().keyboard_ == this) input().keyboard_ = nullptr;
}

void Input::touchBegan(int finger, Point location) { events_.push_back({Event::Kind::began, finger, location}); }
void Input::touchMoved(int finger, Point location) { events_.push_back({Event::Kind::moved, finger, location}); }
void Input::touchEnded(int finger, Point location) { events_.push_back({Event::Kind::ended, finger, location}); }
void Input::touchCancelled(int finger) { events_.push_back({Event::Kind::cancelled, finger}); }
void Input::keyReleased(Key key) { events_.push_back({Event::Kind::key, 0, {}, key}); }
void Input::textTyped(const std::string& text) { events_.push_back({Event::Kind::text, 0, {}, Key::other, text}); }

void Input::dispatch() {
    std::vector<Event> events;
    events.swap(events_);
    for (const Event& event : events) {
        switch (event.kind) {
            case Event::Kind::began:
                begin(event);
                break;
            case Event::Kind::key:
                if (keyboard_ && event.key == Key::backspace) keyboard_->deleteBackward();
                for (size_t i = 0, count = keyListeners_.size(); i < count && i < keyListeners_.size(); ++i) {
                    const Ref<Object> owner(keyListeners_[i].owner.get());
                    const auto released = keyListeners_[i].released;
                    if (owner) released(event.key);
                }
                break;
            case Event::Kind::text:
                if (keyboard_) keyboard_->insertText(event.text.c_str(), event.text.size());
                break;
            default:
                end(event);
                break;
        }
    }
}

// --- touches ---

static void collectListeners(Node& node, bool (*listens)(Node&), std::vector<Ref<Node>>& found) {
    if (!node.isVisible()) return;
    const auto& children = node.children();
    size_t next = 0;
    for (; next < children.size() && children[next]->z() < 0; ++next) collectListeners(*children[next], listens, found);
    if (listens(node)) found.push_back(&node);
    for (; next < children.size(); ++next) collectListeners(*children[next], listens, found);
}

void Input::begin(const Event& event) {
    if (!director().scene()) return;
    const Ref<Touch> touch(Touch::create(event.finger, event.location));
    touches_.push_back(touch);
    lastTaker_ = {};

    std::vector<Ref<Node>> listening;  // in drawing order
    collectListeners(
        *director().scene(), [](Node& node) { return node.touchListener_ != nullptr; }, listening);
    for (auto node = listening.rbegin(); node != listening.rend(); ++node) {
        const std::shared_ptr<TouchListener> listener = (*node)->touchListener_;
        if (!listener || !(*node)->isOnStage() || !(*node)->isShown()) continue;
        if (!listener->began || !listener->began(*touch)) continue;
        if ((*node)->isOnStage()) {
            claims_.push_back({touch, (*node).get()});
        } else if (listener->cancelled) {
            listener->cancelled(*touch);
        }
        if (listener->swallows) {
            lastTaker_ = {true, (*node).get()};
            return;
        }
    }
}

void Input::end(const Event& event) {
    const auto found = std::find_if(touches_.begin(), touches_.end(),
                                    [&](const Ref<Touch>& touch) { return touch->finger() == event.finger; });
    if (found == touches_.end()) return;
    const Ref<Touch> touch = *found;
    if (event.kind != Event::Kind::cancelled) touch->moveTo(event.location);
    if (event.kind == Event::Kind::moved) {
        send(*touch, [](TouchListener& listener, Touch& t) {
            if (listener.moved) listener.moved(t);
        });
        return;
    }
    touches_.erase(found);
    if (event.kind == Event::Kind::ended) {
        send(*touch, [](TouchListener& listener, Touch& t) {
            if (listener.ended) listener.ended(t);
        });
    } else {
        send(*touch, [](TouchListener& listener, Touch& t) {
            if (listener.cancelled) listener.cancelled(t);
        });
    }
    const auto over = [&](const Claim& claim) { return claim.touch == touch; };
    claims_.erase(std::remove_if(claims_.begin(), claims_.end(), over), claims_.end());
}

void Input::send(Touch& touch, void (*tell)(TouchListener&, Touch&)) {
    std::vector<Ref<Node>> claimants;
    for (const Claim& claim : claims_) {
        if (claim.touch.get() == &touch && claim.node) claimants.push_back(claim.node.get());
    }
    for (const Ref<Node>& node : claimants) {
        const bool stillClaims = std::any_of(claims_.begin(), claims_.end(), [&](const Claim& claim) {
            return claim.touch.get() == &touch && claim.node.get() == node;
        });
        const std::shared_ptr<TouchListener> listener = node->touchListener_;
        if (stillClaims && listener) tell(*listener, touch);
    }
}

void Input::cancelTouchesOf(Node* node) {
    for (size_t i = 0; i < claims_.size();) {
        if (claims_[i].node.get() != node) {
            ++i;
            continue;
        }
        const Ref<Touch> touch = claims_[i].touch;
        claims_.erase(claims_.begin() + static_cast<std::ptrdiff_t>(i));
        const std::shared_ptr<TouchListener> listener = node->touchListener_;
        if (listener && listener->cancelled) listener->cancelled(*touch);
        i = 0;  // the call may have changed the list
    }
}

// --- keys and text ---

void Input::listenToKeys(Object* owner, std::function<void(Key)> released) {
    stopListeningToKeys(owner);
    keyListeners_.push_back({owner, std::move(released)});
}

void Input::stopListeningToKeys(Object* owner) {
    const auto gone = [&](const KeyListener& listener) { return !listener.owner || listener.owner.get() == owner; };
    keyListeners_.erase(std::remove_if(keyListeners_.begin(), keyListeners_.end(), gone), keyListeners_.end());
}

bool Input::attachKeyboard(KeyboardDelegate* delegate) {
    if (keyboard_ == delegate) return true;
    if (keyboard_ && !detachKeyboard(keyboard_)) return false;
    keyboard_ = delegate;
    platform().showKeyboard(true);
    delegate->keyboardWillShow();
    return true;
}

bool Input::detachKeyboard(KeyboardDelegate* delegate) {
    if (!delegate || keyboard_ != delegate) return false;
    keyboard_ = nullptr;
    platform().showKeyboard(false);
    delegate->keyboardDidHide();
    return true;
}

void Input::clear() {
    events_.clear();
    touches_.clear();
    claims_.clear();
    keyListeners_.clear();
    keyboard_ = nullptr;
}

Input& input() {
    static Input input;
    return input;
}

}  // namespace engine
