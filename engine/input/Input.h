#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Object.h"
#include "engine/input/Touch.h"

namespace engine {

class Node;

enum class Key { back, backspace, other };

// Who receives typed text; see Input::attachKeyboard.
class KeyboardDelegate {
public:
    virtual void insertText(const char* text, size_t length) = 0;  // UTF-8; "\n" is the enter key
    virtual void deleteBackward() = 0;
    virtual void keyboardWillShow() {}
    virtual void keyboardDidHide() {}

protected:
    ~KeyboardDelegate();
};

// Everything the player does, queued by the application layer as it happens and handed out at the start of a frame:
// touches to the nodes they hit, keys to their observers, text to whoever holds the keyboard.
class Input {
public:
    // From the application layer; locations in world space.
    void touchBegan(int finger, Point location);
    void touchMoved(int finger, Point location);
    void touchEnded(int finger, Point location);
    void touchCancelled(int finger);
    void keyReleased(Key key);
    void textTyped(const std::string& text);

    // Who kept the latest touch from all that lay beneath; `node` is null once that one has gone.
    struct Taker {
        bool exists = false;
        Weak<Node> node;
    };
    const Taker& lastTaker() const { return lastTaker_; }
    bool isTouched() const { return !touches_.empty(); }  // by any finger

    // One listener an owner; heard in order of registration, for as long as the owner lives.
    void listenToKeys(Object* owner, std::function<void(Key)> released);
    void stopListeningToKeys(Object* owner);

    // One field at a time has the keyboard; the one before loses it. Both tell whether that worked.
    bool attachKeyboard(KeyboardDelegate* delegate);
    bool detachKeyboard(KeyboardDelegate* delegate);
    bool hasKeyboard(const KeyboardDelegate* delegate) const { return keyboard_ == delegate; }

    // The director's part of the frame: all that came in since the last one.
    void dispatch();
    // For a node that leaves the stage or stops listening: what it claimed ends now.
    void cancelTouchesOf(Node* node);
    void cancelTouches();  // of all nodes
    void clear();

private:
    struct Event {
        enum class Kind { began, moved, ended, cancelled, key, text } kind;
        int finger = 0;
        Point location{};
        Key key = Key::other;
        std::string text{};
    };
    struct Claim {
        Ref<Touch> touch;
        Weak<Node> node;
        std::shared_ptr<TouchListener> listener;  // who claimed hears the end, also once the node has another
    };
    struct KeyListener {
        Weak<Object> owner;
        std::function<void(Key)> released;
    };

    using Hook = std::function<void(Touch&)> TouchListener::*;

    void begin(const Event& event);
    void offer(Touch& touch, Node& node);
    void move(const Event& event);
    void end(const Event& event, Hook hook);
    void endClaims(const std::function<bool(const Claim&)>& isMeant, Hook hook);
    Touch* touchOf(int finger) const;
    void releaseKey(Key key);

    std::vector<Event> events_;
    std::vector<Ref<Touch>> touches_;  // fingers that are down
    std::vector<Claim> claims_;
    Taker lastTaker_;
    std::vector<KeyListener> keyListeners_;
    friend KeyboardDelegate;
    KeyboardDelegate* keyboard_ = nullptr;
};

Input& input();

}  // namespace engine
