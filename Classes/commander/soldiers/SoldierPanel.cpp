/*
 * Draws one soldier with his gear and answers taps on him and on the slots. init() builds the
 * parts that stay: the figure's button, quality frame, star layer, slot buttons and the layer of
 * words. initEquipLayer() can then be called again and again; it refills them from the soldier,
 * but makes a new figure only when the kind differs from kind_. Slot taps go out through the
 * callback with the slot's number, while a tap on the figure makes it play an action.
 */
#include "Classes/commander/soldiers/SoldierPanel.h"

#include <algorithm>

#include "Classes/commander/FittedFigure.h"
#include "Classes/commander/soldiers/SoldierCard.h"
#include "Classes/commander/soldiers/StarBar.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/icons/UnitNodes.h"

using namespace engine;

constexpr Size kPanel{580, 316};
// By slot number less one: 1 and 2 at the left, 3 and 4 right of the figure, 5 and 6 at the far
// right. kWearGuides is indexed the same way.
constexpr Point kSlotMiddles[SoldierPanel::kSlots] = {{76, 208},  {76, 108},  {400, 208},
                                                      {400, 108}, {504, 208}, {504, 108}};
constexpr Point kFigure{238, 160};
constexpr Spot kName{{kFigure.x, 291}};
constexpr float kNameWidth = 300;

// On the figure's button.
constexpr Spot kFeet{{0, 48}, {0, 0}, 10, Node::kNoTag, {0.5f, 0}},
    kStars{{0, 8}, {0, 0}, 200, Node::kNoTag, {0.5f, 0}};
constexpr Size kFigureBox{146, 148};
// The frame's z lies between the figure's 10 and the stars' 200, so that it covers the figure but
// not the stars.
constexpr int kFrameZ = 100, kBestFrame = 17;
constexpr float kStarStep = 30;

// On a slot's icon, above its frame.
constexpr int kOverIcon = 11;
constexpr Spot kCaption{{45, 5}, {0.5f, 0}, kOverIcon}, kPlus{{86, 86}, {1, 1}, kOverIcon};
constexpr float kCaptionWidth = 82;
constexpr Color kPossible{83, 255, 107}, kImpossible{200, 200, 200};

constexpr float kLine = 30, kLineLetters = 24, kLevelX = 36, kExpX = 128, kFightX = 360, kWordGap = 10;

constexpr int kWearGuides[SoldierPanel::kSlots] = {1340053, 1340018, 1340063, 1340048, 1340049, 1340074};
constexpr int kFirstLackingGuide = 1340057;

// Takes 1 to 6; other numbers would read outside the table.
Point SoldierPanel::middleOfSlot(int slot) { return kSlotMiddles[slot - 1]; }
Point SoldierPanel::middleOfFigure() { return kFigure; }

SoldierPanel* SoldierPanel::create(SlotTapped slotTapped) { return make<SoldierPanel>(std::move(slotTapped)); }

bool SoldierPanel::init(SlotTapped slotTapped) {
    setContentSize(scaled(kPanel));
    placeNineSlice(this, "Image/Public/BG/Public_V2_XinXiKuang03.png", kPanel, middle());

    pFigureButton = KovMovableSprite::create();
    pFigureButton->setImage(createPicture("Army_ShowBg.png"));
    pFigureButton->setClickEvent(this, [this] { onSoldierImageClick(); });
    place(this, pFigureButton, {kFigure});
    pQualityFrame = placePicture(pFigureButton, "Public_V2_Icon_S_Bai_1.png", middle({}, kFrameZ));
    place(pFigureButton, pStarLayer = Node::create(), kStars);

    int slot = 0;
    for (KovMovableSprite*& button : slots_) {
        button = KovMovableSprite::create();
        // Raised before use: the first button gets 1, and the lambda below copies the number as it
        // is at this point.
        place(this, button, {middleOfSlot(++slot)});
        button->setClickEvent(this, [slotTapped, slot] { slotTapped(slot); });
    }
    addChild(words_ = Node::create());
    return true;
}

void SoldierPanel::initEquipLayer(KovArms& soldier, Node* guideTexts) {
    if (soldier.getpBaseData() != kind_) initSkeleton(soldier.getpBaseData());
    addStarAndQuality(soldier);
    showSlots(soldier, guideTexts);

    // Name and progress share words_, so it is emptied once, before either is written.
    words_->removeAllChildren();
    Node* const name = getSoldierNameLayer(soldier.getpSoldierQuality(), false);
    fitWidth(name, kNameWidth);
    place(words_, name, kName);
    showProgress(soldier);
}

// --- the figure ---

void SoldierPanel::initSkeleton(const SolrBaseSoldier* kind) {
    pFigureButton->removeChild(pSkeleton);
    kind_ = kind;
    pSkeleton = kind ? FittedFigure::create(*kind, kFigureBox) : nullptr;
    place(pFigureButton, pSkeleton, kFeet);
}

void SoldierPanel::onSoldierImageClick() {
    if (pSkeleton) pSkeleton->playAction();
}

void SoldierPanel::addStarAndQuality(const KovArms& soldier) {
    pStarLayer->removeAllChildren();
    for (int star = 0; star < StarBar::kLastStar; ++star) {
        // Half of five stars is 2 in whole numbers, so they stand at -60, -30, 0, 30 and 60. A
        // soldier of 3 stars gets the first picture three times, then the second twice.
        placePicture(pStarLayer,
                     star < soldier.getnStar() ? "Public_V2_Func_JunXian.png" : "Public_V2_Func_JunXian_Hui.png",
                     {{kStarStep * static_cast<float>(star - StarBar::kLastStar / 2), 0}, {0.5f, 0}});
    }
    // Keeps the index into the two quality tables from 0 to 17; a higher quality shows the frame
    // of 17.
    const int quality = std::clamp(soldier.getnQuality(), 0, kBestFrame);
    pQualityFrame->setFrameName(std::string("Public_V2_Icon_S_") + kQualityColors[quality] + "_" +
                                std::to_string(kQualitySteps[quality]) + ".png");
}

// --- slots ---

static KovIcon* createEquipmentSprite(const KovEquip& equip) {
    const EquipState state = equip.getnState();
    KovIcon* const icon = KovIcon::create();
    icon->setScale(SoldierPanel::kSlotScale);
    icon->setSoldierEquip(equip.getpBaseData(), state == EquipState::worn);
    if (state == EquipState::worn) return icon;

    const bool isMakeable = state == EquipState::makeable || state == EquipState::makeableEarly;
    const char* const caption = isMakeable                       ? "EP_CanCompose"
                                : state == EquipState::held      ? "EP_CanEquip"
                                : state == EquipState::heldEarly ? "EP_NotEquip"
                                                                 : "EP_NotHave";
    // The early states differ: makeableEarly keeps the caption and green of makeable, while
    // heldEarly gets its own caption in grey.
    const Lettering letters{20, isMakeable || state == EquipState::held ? kPossible : kImpossible, 2, {32, 32, 32}, -2};
    placePicture(icon, "Public_V2_Icon_HuiSeMengBan.png", middle({}, kOverIcon));
    fitWidth(placeLabel(icon, text(caption), letters, kCaption), kCaptionWidth);
    if (const char* plus = plusMarkOf(state)) placePicture(icon, plus, kPlus);
    return icon;
}

void SoldierPanel::showSlots(KovArms& soldier, Node* guideTexts) {
    bool hasMetLack = false;
    int slot = 0;
    for (KovMovableSprite* button : slots_) {
        const KovEquip* const equip = soldier.getEquipByIndex(++slot);
        const bool isThere = equip && equip->getpBaseData();
        button->setVisible(isThere);
        int guide = 0;
        if (isThere) {
            button->setImage(createEquipmentSprite(*equip), nullptr, true);
            const EquipState state = equip->getnState();
            const bool isLacking =
                state == EquipState::missing || state == EquipState::makeable || state == EquipState::makeableEarly;
            if (state == EquipState::held) guide = kWearGuides[slot - 1];
            // isLacking comes first in the test, so that a held or worn piece doesn't use up the
            // flag. With slots 1 to 3 missing, held and makeable, slot 1 gets kFirstLackingGuide,
            // slot 2 gets 1340018 and slot 3 stays at 0.
            if (isLacking && !std::exchange(hasMetLack, true)) guide = kFirstLackingGuide;
        }
        // Runs for hidden and worn slots too, with 0, so that a number set for the last soldier
        // doesn't linger.
        button->SetMenuId(guide, guideTexts);
    }
}

// --- the line at the foot ---

void SoldierPanel::showProgress(const KovArms& soldier) {
    // Hands back where the words end, so that a number can follow a caption of whatever length the
    // language gives it.
    const auto write = [this](const std::string& words, Color color, float x) {
        return x + designSize(placeLabel(words_, words, {kLineLetters, color}, {{x, kLine}, {0, 0.5f}})).width;
    };
    const int need = soldier.getnCurLvMaxExp();  // none at the last level
    const std::string gathered =
        need > 0 ? std::to_string(soldier.getnExp()) + "/" + std::to_string(need) : text("S_EXP_FULL");
    write(text("LEVEL", soldier.getnLevel()), kBrightBlue, kLevelX);
    // The inner call runs first: a caption 60 wide from 128 ends at 188, and the number starts at
    // 198.
    write(gathered, kCream, write(text("SINFO_EXP"), kPaleBlue, kExpX) + kWordGap);
    write(std::to_string(soldier.getnFight()), kCream, write(text("SINFO_Fight"), kPaleBlue, kFightX) + kWordGap);
}
