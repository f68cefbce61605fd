/*
 * Builds frame animations from table rows when they are first asked for and keeps them by name,
 * each with its sheet loaded. Both public lookups go through find, so they share one Animation
 * object and the delay that was last set on it. Removing an entry gives its sheet back to the
 * frame cache, and the next request builds it anew.
 */
#include "Classes/framework/loading/KovAnimationManager.h"

#include <algorithm>
#include <utility>

#include "Classes/framework/data/KovJsonManager.h"
#include "engine/base/Log.h"
#include "engine/draw/FrameCache.h"

using namespace engine;

static TableRow rowOf(const std::string& name) {
    static const std::string path = "i18n/Data/JsonData/Animation.json";
    return KovJsonManager::sharedInstance()->getArray(path).find("Name", name);
}

KovAnimationManager* KovAnimationManager::sharedInstance() {
    static auto* const manager = new KovAnimationManager;
    return manager;
}

Animation* KovAnimationManager::animationWithName(const std::string& name, float delay) {
    constexpr float kNoDelay = 0.00001f;
    Animation* animation = find(name);
    if (!animation) return nullptr;
    const float ownDelay = rowOf(name).f("DelayTime");
    // A table delay under 0.00001 counts as none: 0 with an argument of 0.1 gives 0.1, while 0.05
    // stays 0.05 whatever is passed.
    animation->setDelay(ownDelay < kNoDelay ? delay : ownDelay);
    return animation;
}

Sprite* KovAnimationManager::spriteWithAnimationName(const std::string& name) {
    Animation* animation = find(name);
    // front() has something to give, since find keeps no animation without frames.
    return animation ? Sprite::createWithFrame(animation->frames().front()) : nullptr;
}

void KovAnimationManager::removeForSheet(const std::string& sheet) {
    const auto built = std::find_if(animations_.begin(), animations_.end(),
                                    [&](const auto& known) { return sheetOf(known.first) == sheet; });
    if (built == animations_.end()) return;
    animations_.erase(built);
    frames().removeSheet(sheet);
}

void KovAnimationManager::removeAll() {
    for (const auto& [name, animation] : std::exchange(animations_, {})) frames().removeSheet(sheetOf(name));
}

Animation* KovAnimationManager::find(const std::string& name) {
    if (const auto known = animations_.find(name); known != animations_.end()) return known->second;

    const TableRow row = rowOf(name);
    if (!row) {
        logMissing("animation", name);
        return nullptr;
    }
    // The sheet may lie in a folder, which its frames' names leave out.
    const std::string frameName = name.substr(name.find('/') + 1) + "_";
    frames().addSheet(sheetOf(name));
    std::vector<Ref<SpriteFrame>> shown;
    // For "hero/run" the sheet is Image/Animation/hero/run.plist and the frames are run_1.png,
    // run_2.png and so on. A number without a frame is skipped, and the rest still play.
    for (int i = 1; i <= row.i("FrameCount"); ++i) {
        if (SpriteFrame* frame = frames().get(frameName + std::to_string(i) + ".png")) shown.push_back(frame);
    }
    if (shown.empty()) return nullptr;
    // The delay of 0 is only a start; animationWithName sets the real one.
    return animations_[name] = Animation::create(std::move(shown), 0);
}
