#include "Classes/framework/time/KovCountDown.h"

#include "Classes/framework/screens/KovSceneManager.h"
#include "engine/base/Clock.h"

using namespace engine;

static int stepsIn(int64_t seconds, int step) { return step > 0 ? static_cast<int>((seconds + step - 1) / step) : 0; }

// Null where the game runs without a screen; nothing counts down then.
static KovDeviceLayer* ticker() { return scenes().getpDeviceLayer(); }

KovCountDown* KovCountDown::create() {
    const Ref<KovCountDown> countDown(new KovCountDown);
    keepForFrame(countDown);
    if (KovDeviceLayer* layer = ticker()) layer->addCountDown(countDown);
    return countDown;
}

void KovCountDown::start(int newTotal, int newStep, Object* newTarget, Callback newCallback) {
    total = rest = newTotal;
    step = newStep;
    endTime = wallClock().seconds() + total;
    steps = stepsIn(total, step);
    lent = 0;
    target = newTarget;
    callback = std::move(newCallback);
}

void KovCountDown::stop() { start(0, 0, nullptr, {}); }

void KovCountDown::destroy() {
    const Ref<KovCountDown> held(this);
    stop();
    if (KovDeviceLayer* layer = ticker()) layer->removeCountDown(this);
}

void KovCountDown::ticktock() {
    int64_t left = endTime - wallClock().seconds();
    if (rest == left + 2) {  // a tick that came late must not make the display jump
        ++endTime;
        ++left;
        ++lent;
    } else if (rest == left && lent > 0) {  // the next one came early, and gives the second back
        --endTime;
        --left;
        --lent;
    }
    if (left < 0 && steps < 1) return;
    rest = static_cast<int>(left);
    const int due = left < 0 ? 0 : stepsIn(left, step);
    if (due >= steps) return;
    const int passed = steps - due;
    steps = due;
    const Ref<Object> owner(target.get());
    const Callback report = callback;  // it may start this countdown anew
    if (owner && report) report(passed);
}
