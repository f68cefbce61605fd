#include "Classes/login/creation/CommanderWindow.h"

#include "Classes/framework/loading/KovAnimationManager.h"
#include "engine/actions/Action.h"
#include "engine/nodes/ClipNode.h"
#include "engine/skeleton/Skeleton.h"

using namespace engine;

constexpr Size kInside{322, 333};
constexpr Point kFeetFromMiddle{0, -140};
constexpr const char* kBrush = "CMD_Select_Brush";

CommanderWindow* CommanderWindow::create(const std::string& figure, bool looksLeft) {
    return make<CommanderWindow>(figure, looksLeft);
}

bool CommanderWindow::init(const std::string& figure, bool looksLeft) {
    KovMovableSprite::init();
    setImage(createPicture("Image/CommScene/Cmad_MenBg.png"));
    inside_ = ClipNode::create(scaled(kInside));
    place(this, inside_, middle());

    shade_ = placePicture(inside_, "Comm_UnSelcetedBg.png", middle());
    const std::string file = "Image/Skeleton/" + figure;
    figure_ = Skeleton::create(file + ".json", file + ".atlas", scaled(1));
    if (figure_) {
        figure_->setFlippedX(looksLeft);
        place(inside_, figure_, middle(kFeetFromMiddle));
    }
    door_ = placePicture(inside_, "Image/CommScene/Cmad_YiMen.png", middle());
    return true;
}

void CommanderWindow::showChosen(bool isChosen) {
    shade_->setVisible(!isChosen);
    door_->setVisible(!isChosen);
    if (figure_) figure_->setAnimation(0, isChosen ? "go" : "ready", true);
}

void CommanderWindow::brush() {
    KovAnimationManager& animations = *KovAnimationManager::sharedInstance();
    Sprite* const gleam = animations.spriteWithAnimationName(kBrush);
    if (!gleam) return;
    place(inside_, gleam, middle());
    gleam->run(sequence({animate(animations.animationWithName(kBrush, 0.05f)), removeSelf()}));
}
