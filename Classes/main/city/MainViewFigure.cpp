/*
 * Builds a city unit from a looping skeleton, a button over its whole area and, on request, a
 * pulsing shadow. The public init takes size and feet from the display model and passes them to
 * the protected one, which a subclass can call with its own measures. Skeleton and shadow both
 * stand on the feet stored there, so addShadow has to come after init.
 */
#include "Classes/main/city/MainViewFigure.h"

#include "Classes/battle/DisplayModels.h"
#include "Classes/player/units/UnitTemplates.h"
#include "Classes/ui/Place.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr int kArmored = 1;  // a template's kind of armour

MainViewFigure* MainViewFigure::create(const UnitTemplate& kind, float scale, std::function<void()> touched) {
    return make<MainViewFigure>(kind, scale, std::move(touched));
}

bool MainViewFigure::init(const UnitTemplate& kind, float scale, std::function<void()> touched) {
    const KovBUModelData* const model = displayModels().GetModelDataFromId(kind.getnSkeletonArgId());
    if (!model) return false;
    const Size size = model->getsShowModelSize() * scale;
    // The feet are the middle of the lower edge plus the scaled offset: a model 200 wide at scale
    // 0.5 gives 100, with the feet at 50 plus half the offset.
    init(kind, size, Point{size.width / 2, 0} + model->gettShowModelOffset() * scale, scale, std::move(touched));
    return true;
}

void MainViewFigure::init(const UnitTemplate& kind, Size size, Point feet, float scale, std::function<void()> touched) {
    Layer::init(size);
    feet_ = feet;
    isOnGround_ = kind.getnSpace() == UnitTemplate::kGround;

    const std::string file = "Image/Skeleton/" + kind.getsSkeletonId();
    skeleton_ = Skeleton::create(file + ".json", file + ".atlas", scaled(1.0f));
    if (skeleton_) {
        skeleton_->setAnimation(0, "wait", true);
        skeleton_->setScale(scale);
        skeleton_->setPosition(feet_);
        addChild(skeleton_);
    }
    // The button's look is an empty layer, so it reacts to the full rectangle even when the
    // skeleton is missing.
    pMenuItem = KovGuideMenuItem::create(Layer::create(size), nullptr, [touched](MenuItem*) { touched(); });
    pMenuItem->setAnchor(0, 0);
    addChild(Menu::create({pMenuItem}), 1);
}

void MainViewFigure::addShadow(int armorType) {
    // Order -1 keeps the shadow behind the skeleton.
    Sprite* const shadow =
        placePicture(this, armorType == kArmored ? "Image/BattleUI/BUShare1.png" : "Image/BattleUI/BUShare2.png",
                     {{}, {0.5f, 0.5f}, -1});
    shadow->setPosition(feet_);
    shadow->run(forever(sequence({scaleTo(0.5f, 1.2f), scaleTo(0.5f, 1)})));
}
