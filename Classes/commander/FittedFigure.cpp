/*
 * Shows a unit's skeleton, scaled into a box, that loops its rest animation and plays an action
 * when asked. init starts the loop, playAction replaces it on track 0, and onEnd puts it back when
 * the action is over.
 */
#include "Classes/commander/FittedFigure.h"

#include <algorithm>
#include <vector>

#include "Classes/battle/DisplayModels.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/ui/Place.h"
#include "engine/base/Random.h"

using namespace engine;

constexpr const char* kRest = "wait";

FittedFigure* FittedFigure::create(const UnitTemplate& kind, Size box) { return make<FittedFigure>(kind, box); }

bool FittedFigure::init(const UnitTemplate& kind, Size box) {
    const std::string file = "Image/Skeleton/" + kind.getsSkeletonId();
    skeleton_ = Skeleton::create(file + ".json", file + ".atlas", scaled(1.f));
    if (!skeleton_) return true;
    const KovBUModelData* const model = displayModels().GetModelDataFromId(kind.getnSkeletonArgId());
    if (const Size size = model ? model->getsShowModelSize() : Size{}; size.width > 0 && size.height > 0) {
        // The smaller ratio wins, so the figure fits both ways: with a screen scale of 1, a model
        // of 300 by 200 in a box of 150 by 170 gets 0.5, not 0.85.
        const float scale = std::min(scaled(box.width) / size.width, scaled(box.height) / size.height);
        skeleton_->setScale(scale);
        skeleton_->setPosition(model->gettShowModelOffset() * scale);
    }
    skeleton_->setAnimation(0, kRest, true);
    skeleton_->onEnd = [this](int, const std::string&) { skeleton_->setAnimation(0, kRest, true); };
    addChild(skeleton_);
    return true;
}

void FittedFigure::playAction() {
    if (!skeleton_ || skeleton_->animationName(0) != kRest) return;
    std::vector<const char*> untried(std::begin(kSkeletonAnimations), std::end(kSkeletonAnimations));
    while (!untried.empty()) {
        const auto drawn = untried.begin() + static_cast<std::ptrdiff_t>(randomNumber() % untried.size());
        // A skeleton may lack the drawn animation; its name is then struck off, so the loop ends
        // after at most one try for each.
        if (skeleton_->setAnimation(0, *drawn, false)) return;
        untried.erase(drawn);
    }
}
