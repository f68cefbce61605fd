/*
 * Slides a panel up and down with the keyboard of its fields. Each added field reports opening and
 * closing to turn, which sets the goal and starts a step on every frame until the panel is there.
 */
#include "Classes/ui/fields/KeyboardLift.h"

#include <algorithm>
#include <cmath>

#include "Classes/ui/Place.h"
#include "engine/base/Scheduler.h"
#include "engine/input/Input.h"

using namespace engine;

constexpr float kSeconds = 0.3f;

KeyboardLift* KeyboardLift::create(Node* panel) { return make<KeyboardLift>(panel); }

bool KeyboardLift::init(Node* panel) {
    panel->addChild(this);
    return Node::init();
}

void KeyboardLift::add(TypedText& field, float height) {
    field.setpCallFuncND(this, [this, height](bool isOpen) { turn(isOpen ? scaled(height) : 0); });
}

void KeyboardLift::turn(float height) {
    goal_ = height;
    // Taken from the way still to go, so a turn halfway also lasts 0.3 seconds: 60 points back
    // means 200 a second.
    speed_ = std::abs(goal_ - raised_) / kSeconds;
    isMoving_ = false;
    scheduler().everyFrame(this, "lift", [this](float seconds) { step(seconds); });
}

// Relative to where the panel is, since it may slide sideways meanwhile.
void KeyboardLift::step(float seconds) {
    if (goal_ == 0 && !isMoving_ && input().isTouched()) return;
    // The callback may take the panel away, so this object is held and its parent checked
    // afterwards.
    const Ref<KeyboardLift> held(this);
    if (!std::exchange(isMoving_, true) && turned_) turned_(goal_ > 0);
    if (!parent()) return;
    const float way = std::clamp(goal_ - raised_, -speed_ * seconds, speed_ * seconds);
    raised_ += way;
    parent()->setPosition(parent()->position() + Point{0, way});
    if (raised_ != goal_) return;
    isMoving_ = false;
    scheduler().cancel(this, "lift");
}
