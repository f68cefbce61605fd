#include "Classes/login/creation/CommanderShow.h"

#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/Place.h"
#include "engine/actions/Action.h"
#include "engine/skeleton/Skeleton.h"

using namespace engine;

constexpr Point kPedestalAt{0, -2};
constexpr int kFigureZ = 1, kFrontLightZ = 2;

static const CmadBaseCommander* formOf(int templateId) {
    return KovProtagonistManager::sharedInstance()->GetCommanderById(templateId);
}

CommanderShow* CommanderShow::create() { return make<CommanderShow>(); }

bool CommanderShow::init() {
    placePicture(this, "Comm_TaiZi.png", {kPedestalAt});
    placePicture(this, "Comm_Guang_Hou.png", {{}, {0.5f, 0}});
    placePicture(this, "Comm_Guang_Qian.png", {{}, {0.5f, 0.5f}, kFrontLightZ});
    return true;
}

void CommanderShow::begin(int templateId) {
    stopAllActions();
    form_ = formOf(templateId);
    changesArmour_ = true;
    showForm();
}

void CommanderShow::showForm() {
    if (figure_) std::exchange(figure_, nullptr)->removeFromParent();
    if (!form_) return;
    const std::string model = std::to_string(form_->getnSkeletonArgId()), file = "Image/Skeleton/" + model;
    Skeleton* const figure = Skeleton::create(file + ".json", file + ".atlas", scaled(1));
    if (!figure) return;
    figure->setName(model);
    figure->setAnimation(0, changesArmour_ ? "change2" : "change1", false);
    figure->onEnd = [this](int, const std::string&) { onEndSkeletonAnimation(); };
    addChild(figure, kFigureZ);
    figure_ = figure;
}

void CommanderShow::onEndSkeletonAnimation() {
    form_ = formOf(changesArmour_ ? form_->getnChangeAttrId() : form_->getnChangeAreaId());
    changesArmour_ = !changesArmour_;
    run(sequence({delay(0.01f), call([this] { showForm(); })}));
}
