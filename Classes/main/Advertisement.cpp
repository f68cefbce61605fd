/*
 * Shows or takes away a button that leads to an event. update can be called again and again: it
 * compares the present events with the settings, removes a button that is no longer wanted, and
 * builds one where none stands. A tap looks the events up anew, so it doesn't depend on what they
 * were when the button was made.
 */
#include "Classes/main/Advertisement.h"

#include <algorithm>

#include "Classes/framework/Features.h"
#include "Classes/framework/KovAnimationManager.h"
#include "Classes/framework/KovJsonManager.h"
#include "Classes/framework/KovSceneManager.h"
#include "Classes/main/HubSounds.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr int kGuide = 1340096;

static TableCell setting(const char* name) { return KovJsonManager::getGlobalConfig(name); }

// The result points into the vector, so callers keep the list in a local for as long as they use
// it.
template <class Record>
static const Record* find(const std::vector<Record>& records, int Record::*field, int value) {
    const auto found =
        std::find_if(records.begin(), records.end(), [&](const Record& one) { return one.*field == value; });
    return found == records.end() ? nullptr : &*found;
}

static std::vector<ActivityNews> events() {
    return features().activities ? features().activities() : std::vector<ActivityNews>();
}

static bool isWorthShowing() {
    constexpr int kUnderWay = 1, kDone = 2;
    if (scenes().getbIsAppstoreAudit()) return false;
    const auto all = events();
    const ActivityNews* const event = find(all, &ActivityNews::id, setting("Main_AdActivityId").i());
    if (!event || !event->isVisible) return false;
    const ActivityNews::Task* const task = find(event->tasks, &ActivityNews::Task::id, setting("Main_AdTaskId").i());
    // A task that isn't among the event's tasks doesn't hide the button; one that is must be under
    // way or done.
    return !task || task->status == kUnderWay || task->status == kDone;
}

// The setting may mean a kind of event, of which there is another one each season.
static void open() {
    const int wanted = setting("Main_AdActivityId").i();
    const auto all = events();
    // Where no event has this type, the setting itself is passed on as the id.
    const ActivityNews* const event = find(all, &ActivityNews::type, wanted);
    play(HubSound::tap);
    features().activity(event ? event->id : wanted, 0);
}

void Advertisement::update(const std::vector<Node*>& layers) {
    if (!isWorthShowing()) {
        // button_ is empty before the node leaves its parent, and old holds the node until that is
        // done.
        if (const Ref<Node> old = std::exchange(button_, nullptr)) old->removeFromParent();
        return;
    }
    // Layers count from 1 in the setting, so 1 means layers[0]. A 0 wraps round to the largest
    // size_t and fails the test below, as negative numbers do.
    const size_t layer = static_cast<size_t>(setting("Main_AdAnimationLayer").i()) - 1;
    // A button that stands is left as it is, even if the settings have changed.
    if (button_ || layer >= layers.size()) return;

    const std::string name = setting("Main_AdAnimationName").s();
    Animation* const animation =
        KovAnimationManager::sharedInstance()->animationWithName(name, setting("Main_AdAnimationInterval").f());
    Sprite* const picture = createPicture(name + "_1.png");
    // Without an animation the first picture stays as a still one.
    if (animation) picture->run(forever(animate(animation)));
    button_ = KovMovableSprite::create();
    button_->setImage(picture);
    button_->setClickEvent(button_, open);
    place(layers[layer], button_, {{setting("Main_AdAnimationX").f(), setting("Main_AdAnimationY").f()}});
    button_->SetMenuId(kGuide, layers[layer]);
}
