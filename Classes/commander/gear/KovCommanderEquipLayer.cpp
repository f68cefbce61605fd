/*
 * Shows the commander's power, experience, gear, traits and values on the gear tab. init builds
 * the fixed parts and keeps pointers to the ones that change; onUpdateCMDInfo refills those from
 * the player's managers. Messages lead there while the page is shown, and the view that holds the
 * page calls it when it comes back to the front. Slots count from 1 for the managers and from 0 in
 * the arrays here.
 */
#include "Classes/commander/gear/KovCommanderEquipLayer.h"

#include "Classes/commander/FittedFigure.h"
#include "Classes/commander/gear/KovCommanderEquipPopLayer.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/icons/KovPropertyIcon.h"
#include "Classes/ui/units/ValueTable.h"
#include "Classes/ui/widgets/FillBar.h"

using namespace engine;

constexpr Point kFist{62, 448}, kFightPlate{172, 448}, kExperienceWord{312, 448}, kExperienceBar{481, 448};
constexpr float kFightKerning = -10, kFightWidth = 170;

constexpr Rect kFigurePanel{37, 105, 586, 304};
constexpr Point kPortrait{129, 27}, kLevel{115, 26}, kFeet{115, 58};
// In the order of the slots, by their lower left corners: slot 1 at the upper left, slot 2 below
// it, then the two columns on the right in the same way. There must be a point for each entry of
// slots_.
constexpr Point kSlots[] = {{26, 187}, {26, 55}, {372, 187}, {372, 55}, {474, 187}, {474, 55}};
constexpr Spot kSlotLevel{{45, -17}};
constexpr int kFirstSlotGuide = 1340016;

constexpr Rect kTraits{692, 335, 374, 113}, kValues{692, 70, 374, 167};
constexpr Point kHeadingAbove{0, 8}, kFirstTrait{62, 56}, kFirstValue{36, 120};
constexpr Size kValuePitch{170, 33};
constexpr float kTraitStep = 100;

constexpr Lettering kLevelLetters{26, kBrightBlue}, kHeadingLetters{30, {168, 240, 255}, 3, {44, 66, 85}, -4};
constexpr Spot kHeadingWords{{24, 23}, {0, 0.5f}};

static KovCommander& commander() { return *KovProtagonistManager::sharedInstance()->GetCommander(); }

// The main menu's dot waits for an advance; here any step that can be paid has one.
static bool canImprove(int slot) {
    // States other than these two give no dot, the early ones among them, and while gear is closed
    // no state does.
    const CMD_Equip_Point_Status status = KovEquipManager::sharedInstance()->getCMDEquipPointStatusByIndex(slot);
    return KovCommandManager::isEquipOpen() &&
           (status == CMD_Equip_Status::strengthen || status == CMD_Equip_Status::advance);
}

bool KovCommanderEquipLayer::hasRedDot() {
    for (int slot = 1; slot <= KovEquipManager::kSlots; ++slot) {
        if (canImprove(slot)) return true;
    }
    return false;
}

KovCommanderEquipLayer* KovCommanderEquipLayer::create() { return make<KovCommanderEquipLayer>(); }

bool KovCommanderEquipLayer::init() {
    Node* const plate = placePicture(this, "Public_V2_Frame_ZhanLiDiKuang.png", {kFightPlate});
    placePicture(this, "i18n/Image/PublicUI/Public_V2_Func_ZhanLi.png", {kFist});
    fight_ = placeDigits(plate, "Image/Public/HurtNumber/shuzi5.fnt", "0", middle());
    fight_->setKerning(kFightKerning);
    placePicture(this, "Public_V2_Func_EXP_Xiao.png", {kExperienceWord});
    place(this, experience_ = FillBar::create(FillBar::kWide), {kExperienceBar});
    initCmdImage();
    initFeatures();
    initProperty();
    follow(this, {"MSG_CMD_PANEL_REFRESH", "MSG_Task_TaskUpdated"}, [this] {  // a task may bring experience
        if (isShown()) onUpdateCMDInfo();
    });
    return true;
}

void KovCommanderEquipLayer::initCmdImage() {
    Node* const panel =
        placeNineSlice(this, "Image/Public/BG/Public_V2_ErJiMianBanDi02.png", {kFigurePanel.width, kFigurePanel.height},
                       {{kFigurePanel.x, kFigurePanel.y}, {0, 0}});
    KovMovableSprite* const portrait = KovMovableSprite::create();
    portrait->setImage(createPicture("Public_V2_Frame_ZhiHuiGuanZanShiDiKuang.png"));
    place(panel, portrait, {kPortrait, {0, 0}});
    level_ = placeLabel(portrait, "", kLevelLetters, {kLevel});
    // Without base data the portrait stays empty and gets no handler for a tap.
    if (const CmadBaseCommander* const kind = commander().getpBaseData()) {
        FittedFigure* const figure = FittedFigure::create(*kind);
        place(portrait, figure, {kFeet});
        portrait->setClickEvent(figure, [figure] { figure->playAction(); });
    }

    for (size_t i = 0; i < slots_.size(); ++i) {
        KovIcon* const icon = KovIcon::create();
        // The handler copies the slot's number, since i is gone by the time of a tap.
        icon->setClickEvent(this, [slot = static_cast<int>(i) + 1] { onEquipClick(slot); });
        place(panel, icon, {kSlots[i], {0, 0}, i == 0 ? 2 : 0});  // the tutorial's marks lie over its neighbours
        slots_[i] = {icon, placeLabel(icon, "", kLevelLetters, kSlotLevel)};
    }
    onUpdateEquipStatus();  // the tutorial measures its button
    slots_[0].icon->SetMenuId(kFirstSlotGuide);
}

Node* KovCommanderEquipLayer::placeSection(const char* title, Rect box) {
    const Point top{box.x, box.y + box.height};
    // The box hangs from its upper left corner, and the heading stands 8 above the same point. For
    // the traits the box's top is at 335 + 113 = 448 and the heading's foot at 456.
    Node* const heading = placePicture(this, "Public_V2_Frame_MingChengTiaoDiKuang.png", {top + kHeadingAbove, {0, 0}});
    placeLabel(heading, text(title), kHeadingLetters, kHeadingWords);
    return placeNineSlice(this, "Image/Public/BG/Public_XinXiKuang_2.png", {box.width, box.height}, {top, {0, 1}});
}

void KovCommanderEquipLayer::initFeatures() {
    Node* const panel = placeSection("CMAD_EQU_Features", kTraits);
    if (const CmadBaseCommander* const kind = commander().getpBaseData())
        placeTraits(panel, kind->getvProperties(), {kFirstTrait}, kTraitStep, 1, true);
}

void KovCommanderEquipLayer::initProperty() {
    // The values get a node of their own, so that an update can empty it and leave the box and its
    // heading alone.
    place(placeSection("CMAD_EQU_Property", kValues), values_ = Node::create(), {});
}

void KovCommanderEquipLayer::onUpdateCMDInfo() {
    onUpdateEquipStatus();
    onUpdateFight();
    onUpdateEXP();
    onUpdateProperty();
}

void KovCommanderEquipLayer::onUpdateEquipStatus() {
    level_->setText(text("LEVEL", commander().getnLevel()));
    int slot = 0;
    for (const auto& [icon, level] : slots_) {
        // The number goes up before a slot can be skipped, so that a missing piece doesn't shift
        // the ones after it.
        const KovEquip* const equip = KovEquipManager::sharedInstance()->GetEquipByIndex(++slot);
        const KovEquipTemplate* const step = equip ? equip->getpBaseData() : nullptr;
        icon->setVisible(step != nullptr);
        if (!step) continue;
        // The same template means that the icon shows this step already, so it isn't set again.
        // The dot is renewed regardless, since the status can change while the step stays the
        // same.
        if (icon->getpEquip() != step) icon->setCMDEquip(step);
        level->setText(text("LEVEL", step->getnLevel()));
        placeRedDot(icon, canImprove(slot));
    }
}

void KovCommanderEquipLayer::onUpdateFight() {
    fight_->setText(std::to_string(commander().getnFight()));
    // Fitted after each change of the text, since the width depends on the digits.
    fitWidth(fight_, kFightWidth);
}

void KovCommanderEquipLayer::onUpdateEXP() {
    // At the top level there is no next amount to count towards, so the bar shows a text in place
    // of the count.
    if (commander().getnLevel() >= KovCommandManager::sharedInstance()->getCommandMaxLevel())
        experience_->showFull(text("CMD_EXP_FULL"));
    else
        experience_->showCount(commander().getnExp(), commander().getnCurLvMaxExp());
}

void KovCommanderEquipLayer::onUpdateProperty() {
    values_->removeAllChildren();
    placeValues(values_, commander(), kFirstValue, kValuePitch);
}

void KovCommanderEquipLayer::onEquipClick(int slot) {
    // Gear that isn't open yet still answers a tap, with a box that names the number set for it in
    // the global config.
    if (KovCommandManager::isEquipOpen()) {
        play(UiSound::ok);
        scenes().pushPopupLayer(KovCommanderEquipPopLayer::create(slot), KovAnimationType::grow);
    } else {
        KovWarningBox::refuse(
            text("CMAD_EQU_Open", KovJsonManager::getGlobalConfig("OpenUpEquipmentLevelBattleFieldId").i()));
    }
}
