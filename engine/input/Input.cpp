/*
 * Queues what the player does and hands it out in dispatch. A landing finger becomes a touch that
 * is offered to the listening nodes from the topmost down; each that accepts gets a claim, and
 * later moves and the end go by the claims alone. Listeners may change the scene, the claims or
 * the observers while they are called, so the loops work on copies, check against the live lists
 * and hold references for the length of a call. Keys go to observers in order of registration,
 * text to the one delegate that has the keyboard.
 */
#include "engine/input/Input.h"

#include <algorithm>

#include "engine/app/Director.h"
#include "engine/app/Platform.h"
#include "engine/base/Sweep.h"
#include "engine/nodes/Node.h"

namespace engine {

Touch* Touch::create(int finger, Point location) {
    Ref<Touch> touch(new Touch);
    touch->finger_ = finger;
    touch->start_ = touch->previous_ = touch->location_ = location;
    // The local reference ends with this call; this one keeps the touch for a caller that takes
    // only the pointer.
    keepForFrame(touch.get());
    return touch;
}

void Touch::moveTo(Point location) {
    previous_ = location_;
    location_ = location;
}

KeyboardDelegate::~KeyboardDelegate() {
    // Without this the next typed text would go to a delegate that is gone. No hook is called, for
    // the derived part is destroyed by now.
    if (input().keyboard_ == this) input().keyboard_ = nullptr;
}

void Input::touchBegan(int finger, Point location) { events_.push_back({Event::Kind::began, finger, location}); }
void Input::touchMoved(int finger, Point location) { events_.push_back({Event::Kind::moved, finger, location}); }
void Input::touchEnded(int finger, Point location) { events_.push_back({Event::Kind::ended, finger, location}); }
void Input::touchCancelled(int finger) { events_.push_back({Event::Kind::cancelled, finger}); }
void Input::keyReleased(Key key) { events_.push_back({Event::Kind::key, 0, {}, key}); }
void Input::textTyped(const std::string& text) { events_.push_back({Event::Kind::text, 0, {}, Key::other, text}); }

void Input::dispatch() {
    // The queue is emptied first, so events that listeners add meanwhile wait for the next
    // dispatch.
    for (const Event& event : std::exchange(events_, {})) {
        switch (event.kind) {
            case Event::Kind::began:
                begin(event);
                break;
            case Event::Kind::moved:
                move(event);
                break;
            case Event::Kind::ended:
                end(event, &TouchListener::ended);
                break;
            case Event::Kind::cancelled:
                end(event, &TouchListener::cancelled);
                break;
            case Event::Kind::key:
                releaseKey(event.key);
                break;
            case Event::Kind::text:
                if (keyboard_) keyboard_->insertText(event.text.c_str(), event.text.size());
                break;
        }
    }
}

// --- touches ---

static void collectListeners(Node& node, bool (*listens)(Node&), std::vector<Ref<Node>>& found) {
    // A hidden node hides all beneath it, so the whole branch is left out.
    if (!node.isVisible()) return;
    const auto& children = node.children();
    size_t next = 0;
    // Children with negative z are drawn behind their parent, the others in front. With children
    // at -1, 0 and 2 the order is -1, the node, 0, 2. This needs the children sorted by z, for the
    // loop stops at the first that isn't negative.
    for (; next < children.size() && children[next]->z() < 0; ++next) collectListeners(*children[next], listens, found);
    if (listens(node)) found.push_back(&node);
    for (; next < children.size(); ++next) collectListeners(*children[next], listens, found);
}

Touch* Input::touchOf(int finger) const {
    const auto found = std::find_if(touches_.begin(), touches_.end(),
                                    [&](const Ref<Touch>& touch) { return touch->finger() == finger; });
    return found == touches_.end() ? nullptr : found->get();
}

void Input::begin(const Event& event) {
    end({Event::Kind::cancelled, event.finger}, &TouchListener::cancelled);  // its last lifting may have got lost
    // Without a scene no touch is made, so later moves and the end of this finger find nothing and
    // are passed over.
    if (!director().scene()) return;
    const Ref<Touch> touch(Touch::create(event.finger, event.location));
    touches_.push_back(touch);
    // Cleared for each new touch, as the loop below stops once it is set.
    lastTaker_ = {};

    std::vector<Ref<Node>> listening;  // in drawing order
    collectListeners(
        *director().scene(), [](Node& node) { return node.touchListener_ != nullptr; }, listening);
    // Backwards, since what was drawn last lies on top. It ends with the first claim that
    // swallows; claims that don't swallow let nodes further down have theirs too.
    for (auto node = listening.rbegin(); node != listening.rend() && !lastTaker_.exists; ++node) offer(*touch, **node);
}

void Input::offer(Touch& touch, Node& node) {
    // A copy, so the listener outlives its own call even if the node gets another one meanwhile.
    const std::shared_ptr<TouchListener> listener = node.touchListener_;
    // The list was made before any listener was called, and one of them may since have removed or
    // hidden this node.
    if (!listener->began || !node.isOnStage() || !node.isShown() || !listener->began(touch)) return;
    if (listener->swallows) lastTaker_ = {true, &node};
    claims_.push_back({&touch, &node, listener});
    // Leaving the stage came before the claim was listed, so nothing was there to cancel then; it
    // is made up for here.
    if (!node.isOnStage()) cancelTouchesOf(&node);  // it left within that call
}

void Input::move(const Event& event) {
    const Ref<Touch> touch(touchOf(event.finger));
    if (!touch) return;
    touch->moveTo(event.location);
    // Walks a copy, for a call may add or remove claims. Each is looked up again in the live list,
    // so one that ended during an earlier call hears no more moves.
    for (const Claim& claim : std::vector<Claim>(claims_)) {
        const bool holds = claim.touch == touch && std::any_of(claims_.begin(), claims_.end(), [&](const Claim& now) {
                               return now.touch == touch && now.listener == claim.listener;
                           });
        // The claim holds the node only weakly; this keeps it alive during the call, or is null
        // when it has gone.
        const Ref<Node> node(claim.node.get());
        if (holds && node && claim.listener->moved) claim.listener->moved(*touch);
    }
}

void Input::end(const Event& event, Hook hook) {
    const Ref<Touch> touch(touchOf(event.finger));
    if (!touch) return;
    // Only a lifting brings a location; a cancelled event has none, and the touch keeps its last
    // one.
    if (event.kind == Event::Kind::ended) touch->moveTo(event.location);
    // Gone from the list before the listeners hear of it, so isTouched no longer counts this
    // finger while they run. The local reference keeps the touch alive.
    touches_.erase(std::find(touches_.begin(), touches_.end(), touch));
    endClaims([&](const Claim& claim) { return claim.touch == touch; }, hook);
}

void Input::cancelTouchesOf(Node* node) {
    // Ends the claims only: the finger stays in the list of touches, and other nodes that claimed
    // the same touch go on hearing it.
    endClaims([node](const Claim& claim) { return claim.node.get() == node; }, &TouchListener::cancelled);
}

void Input::cancelTouches() {
    endClaims([](const Claim&) { return true; }, &TouchListener::cancelled);
}

// Each claim leaves the list before it is told, so it hears one end only, whatever that call removes.
void Input::endClaims(const std::function<bool(const Claim&)>& isMeant, Hook hook) {
    for (;;) {
        // Searches from the start each time, for the call below may change the list and make any
        // iterator invalid.
        const auto found = std::find_if(claims_.begin(), claims_.end(), isMeant);
        if (found == claims_.end()) return;
        const Claim claim = *found;
        claims_.erase(found);
        const Ref<Node> node(claim.node.get());
        // The hook picks ended or cancelled from the listener. A node that has gone, or a hook
        // that was left empty, is passed over, but the claim is removed all the same.
        if (const auto& tell = *claim.listener.*hook; node && tell) tell(*claim.touch);
    }
}

// --- keys and text ---

void Input::releaseKey(Key key) {
    // Backspace goes to the keyboard's holder first and then to the observers like any other key.
    if (keyboard_ && key == Key::backspace) keyboard_->deleteBackward();
    for (const KeyListener& listener : std::vector<KeyListener>(keyListeners_)) {
        const Ref<Object> owner(listener.owner.get());
        // An earlier observer may have made this one stop listening, so the live list decides, not
        // the copy.
        const bool listens = std::any_of(keyListeners_.begin(), keyListeners_.end(),
                                         [&](const KeyListener& now) { return now.owner.get() == owner; });
        if (owner && listens) listener.released(key);
    }
}

void Input::listenToKeys(Object* owner, std::function<void(Key)> released) {
    // Registering again replaces the old function and moves the owner to the end of the order.
    stopListeningToKeys(owner);
    keyListeners_.push_back({owner, std::move(released)});
}

void Input::stopListeningToKeys(Object* owner) {
    // Entries whose owner has gone are swept out on the way.
    sweep(keyListeners_, [&](const KeyListener& listener) { return !listener.owner || listener.owner.get() == owner; });
}

bool Input::attachKeyboard(KeyboardDelegate* delegate) {
    if (keyboard_ == delegate) return true;
    // The holder before is told that the keyboard hides before the new one is told that it shows.
    if (keyboard_ && !detachKeyboard(keyboard_)) return false;
    keyboard_ = delegate;
    platform().showKeyboard(true);
    delegate->keyboardWillShow();
    return true;
}

bool Input::detachKeyboard(KeyboardDelegate* delegate) {
    if (!delegate || keyboard_ != delegate) return false;
    // Cleared before the delegate is told, so it may attach a keyboard again from within that
    // call.
    keyboard_ = nullptr;
    platform().showKeyboard(false);
    delegate->keyboardDidHide();
    return true;
}

void Input::clear() {
    // Forgets everything without telling anyone; where listeners must hear an end, cancelTouches
    // has to come first.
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
