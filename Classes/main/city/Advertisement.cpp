/*
 * Keeps one animated button on a layer of the city while the configured event deserves it, and
 * takes it away otherwise. The update may be called as often as there is news: a button that is
 * already there stays as it was built, and its picture and place are read from the settings again
 * only after it has gone.
 */
#include "Classes/main/city/Advertisement.h"

#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/main/city/Activities.h"
#include "Classes/ui/widgets/Looping.h"

using namespace engine;

constexpr int kGuide = 1340096;

static TableCell setting(const char* name) { return KovJsonManager::getGlobalConfig(name); }

static bool isWorthShowing() {
    const auto activity = Activities::byId(setting("Main_AdActivityId").i());
    if (!activity || !activity->isVisible) return false;
    for (const ActivityNews::Task& task : activity->tasks) {
        if (task.id == setting("Main_AdTaskId").i())
            return task.status == Activities::kUnderWay || task.status == Activities::kDone;
    }
    // An event that lacks the configured task is shown on its visibility alone.
    return true;
}

// The setting may mean a type of event, of which there is another one each season.
static void onAdButton() {
    const int wanted = setting("Main_AdActivityId").i();
    const auto activity = Activities::byType(wanted);
    features().activity(activity ? activity->id : wanted, std::nullopt);
}

void Advertisement::updateAdvertise(const std::vector<Node*>& layers) {
    if (!isWorthShowing()) {
        if (const Ref<Node> old = std::exchange(button_, nullptr)) old->removeFromParent();
        return;
    }
    // The setting counts layers from 1. A 0 wraps round to a huge index and fails the range check
    // below.
    const size_t layer = static_cast<size_t>(setting("Main_AdAnimationLayer").i()) - 1;
    if (button_ || layer >= layers.size()) return;

    button_ = KovMovableSprite::create();
    button_->setImage(createLooping(setting("Main_AdAnimationName").s(), setting("Main_AdAnimationInterval").f()),
                      nullptr, true);
    button_->setClickEvent(button_, onAdButton);
    place(layers[layer], button_, {{setting("Main_AdAnimationX").f(), setting("Main_AdAnimationY").f()}});
    button_->SetMenuId(kGuide, layers[layer]);
}
