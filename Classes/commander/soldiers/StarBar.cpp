/*
 * Shows how many handbooks the bag holds against the need of the next star, and can flash the bar
 * red. The flash lays two red pictures on the bar and hides its filling; resetImage() undoes both,
 * and runs before a new show or flash and when the flash ends.
 */
#include "Classes/commander/soldiers/StarBar.h"

#include "Classes/commander/soldiers/SoldierLists.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/widgets/FillBar.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr int kRedGroundTag = 3, kRedFillingTag = 4;
constexpr float kHalfFlash = 0.25f;

StarBar* StarBar::create() { return make<StarBar>(); }

bool StarBar::init() {
    addChild(bar_ = FillBar::create(FillBar::kSlim));
    setContentSize(bar_->contentSize());
    return true;
}

void StarBar::show(const KovArms& soldier) {
    resetImage();
    const int kind = soldier.getnTemplateId(), star = soldier.getnStar();
    const Handbooks books(kind, star);
    const int need = KovProtagonistManager::sharedInstance()->getStarUpNeedCount(kind, star);
    // From five stars on the need no longer matters, so this comes first. A lacking table row or a
    // negative need leaves the bar empty.
    if (books && star >= kLastStar)
        bar_->showEnough(text("SINFO_Star_Full", books.held()));
    else if (books && need >= 0)
        bar_->showCount(books.held(), need);
    else
        bar_->show(0, 0, "");
}

static void flash(Node* node, ActionRef then) {
    node->setOpacity(0);
    // Four fades of 0.25 make two flashes in one second; `then` runs after the last.
    node->run(sequence({fadeIn(kHalfFlash), fadeOut(kHalfFlash), fadeIn(kHalfFlash), fadeOut(kHalfFlash), then}));
}

void StarBar::upStarUnenoughEffect() {
    resetImage();
    Sprite& filling = bar_->filling();
    filling.setOpacity(0);

    flash(placePicture(bar_, "Image/Public/Public_ProBarRedBg3.png", {{0, 0}, {0, 0}, 0, kRedGroundTag}),
          call([this] { resetImage(); }));
    Sprite* const red =
        placePicture(bar_, "Image/Public/Public_ArmyXunLianTiaoRed.png", {{0, 0}, {0, 0}, 0, kRedFillingTag});
    // Takes the filling's cut and place, so that the red covers just the filled part.
    red->setTextureRect(filling.textureRect());
    red->setPosition(filling.position());
    flash(red, removeSelf());
}

void StarBar::resetImage() {
    bar_->removeChildByTag(kRedGroundTag);
    bar_->removeChildByTag(kRedFillingTag);
    bar_->filling().setOpacity(255);
}
