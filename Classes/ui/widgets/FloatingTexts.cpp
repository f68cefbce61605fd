/*
 * Shows queued texts one at a time: runPropertyMoving starts the front one, waits for the interval
 * and calls itself until none is left.
 */
#include "Classes/ui/widgets/FloatingTexts.h"

#include "Classes/ui/widgets/KovLabelMoving.h"
#include "engine/actions/Action.h"

using namespace engine;

FloatingTexts* FloatingTexts::create(const Look& look) { return make<FloatingTexts>(look); }

bool FloatingTexts::init(const Look& look) {
    look_ = look;
    return true;
}

void FloatingTexts::add(const std::vector<std::string>& texts) {
    waiting_.insert(waiting_.end(), texts.begin(), texts.end());
    // While the flag is set, a pending call will fetch the new texts; a second start would run two
    // chains at once.
    if (!isPausing_) runPropertyMoving();
}

void FloatingTexts::dropWaiting() { waiting_.clear(); }

void FloatingTexts::runPropertyMoving() {
    // The flag outlasts the last text by one interval, so a text added in that time still keeps
    // its distance.
    isPausing_ = !waiting_.empty();
    if (!isPausing_) return;
    place(this, KovLabelMoving::create(waiting_.front(), look_.lettering, 0, look_.rise, look_.seconds), {});
    waiting_.pop_front();
    run(sequence({delay(look_.interval), call([this] { runPropertyMoving(); })}));
}
