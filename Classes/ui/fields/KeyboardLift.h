#pragma once
#include <functional>

#include "Classes/ui/fields/TypedText.h"

// Raises a panel while one of its fields has the keyboard. The tap that closes the keyboard also does what it was meant
// for: the panel sinks only once the finger has lifted from its button.
//
//     KeyboardLift::create(pPanel)->add(*field->getpTTFCursor(), 180);
class KeyboardLift : public engine::Node {
public:
    static KeyboardLift* create(engine::Node* panel);  // on the panel, and goes with it
    bool init(engine::Node* panel);

    void add(TypedText& field, float height);  // design pixels
    void setTurned(std::function<void(bool isRising)> turned) { turned_ = std::move(turned); }

    bool isMoving() const { return isMoving_; }
    float raised() const { return raised_; }  // points

private:
    void turn(float height);
    void step(float seconds);

    std::function<void(bool)> turned_;
    float raised_ = 0, goal_ = 0, speed_ = 0;  // points, and points a second
    bool isMoving_ = false;
};
