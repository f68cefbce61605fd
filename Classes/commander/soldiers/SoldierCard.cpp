/*
 * Draws a card of the soldier list in either of two ways: an owned soldier with level, strength
 * and gear slots, or a kind to recruit with its traits and a handbook bar. Background, strip and
 * face are made once in init(). Each filling goes through begin(), which clears strip and face
 * before anything new is put on them. The red dot sits on the card itself, out of reach of that
 * clearing, so both fillings have to set it.
 */
#include "Classes/commander/soldiers/SoldierCard.h"

#include "Classes/commander/soldiers/SoldierLists.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/icons/KovPropertyIcon.h"
#include "Classes/ui/icons/UnitNodes.h"
#include "Classes/ui/widgets/FillBar.h"

using namespace engine;

constexpr Spot kGround{{0, 0}, {0, 0}, -1}, kHead{{32, 50}, {0, 0}}, kName{{28, 168}, {0, 0.5f}}, kLevel{{77, 28}},
    kFight{{436, 168}, {1, 0.5f}}, kStrip{{156, 10}, {0, 0}};
constexpr float kNameWidth = 250;
constexpr Lettering kLevelLetters{26, kBrightBlue}, kFightLetters{22, kCream};

// On the strip.
constexpr Point kFirstSlot{37, 74};
constexpr Size kSlotPitch{77, 66};
// The plus is a child of the slot's icon and shrinks with it; 1.5 * 2 / 3 = 1 brings it back to
// its own size.
constexpr float kSlotScale = 2.f / 3, kPlusScale = 1.5f;
constexpr Spot kTraits{{30, 62}, {0, 0}}, kBar{{0, 14}, {0.5f, 0}, 0, Node::kNoTag, {0.5f, 0}};
constexpr float kTraitStep = 80, kBarScale = 0.92f;

const char* plusMarkOf(EquipState state) {
    if (state == EquipState::makeable || state == EquipState::held) return "Army_Btn_ZhuangBeiJiaHao_Da.png";
    if (state == EquipState::makeableEarly || state == EquipState::heldEarly)
        return "Army_Btn_ZhuangBeiJiaHao_Da_Hui.png";
    return nullptr;
}

SoldierCard* SoldierCard::create() { return make<SoldierCard>(); }

bool SoldierCard::init() {
    KovMovableSprite::init();
    // The backgrounds lie at z -1, behind strip and face, and are children of the card, so they
    // survive each filling.
    setImage(placeNineSlice(this, "Image/Public/BG/Public_V2_XinXiKuang03.png", kSize, kGround),
             placeNineSlice(this, "Image/Public/BG/Public_V2_XinXiKuang03_S.png", kSize, kGround));
    strip_ = placePicture(this, "Public_V2_Frame_BingZhongLieBiaoDiKuang_1.png", kStrip);
    addChild(face_ = Node::create());
    return true;
}

KovIcon* SoldierCard::begin(const KovSolrSoldierQuality* quality) {
    // Without this, a reused card would pile the new contents on those of the soldier shown
    // before.
    face_->removeAllChildren();
    strip_->removeAllChildren();
    Node* const name = getSoldierNameLayer(quality, false);
    fitWidth(name, kNameWidth);
    place(face_, name, kName);
    KovIcon* const head = KovIcon::create();
    place(face_, head, kHead);
    return head;
}

static KovIcon* createSlot(const KovEquip& equip) {
    KovIcon* const icon = KovIcon::create();
    icon->setScale(kSlotScale);
    if (equip.getnState() == EquipState::worn)
        icon->setSoldierEquip(equip.getpBaseData());
    else
        icon->setSoldierEquipDefault(false);
    if (const char* plus = plusMarkOf(equip.getnState())) placePicture(icon, plus, middle())->setScale(kPlusScale);
    return icon;
}

void SoldierCard::initOldSoldierUnit(KovArms& soldier) {
    KovIcon* const head = begin(soldier.getpSoldierQuality());
    head->setArms(&soldier);
    head->setStar(soldier.getnStar());
    placeLabel(face_, text("LEVEL", soldier.getnLevel()), kLevelLetters, kLevel);
    placeLabel(face_, text("SINFO_FightWithValue", soldier.getnFight()), kFightLetters, kFight);
    // The first index without equipment ends the loop, so slots must be numbered from 1 without
    // gaps. They run down a column, then on to the next: slot 2 lands at {37, 8}, slot 3 at {114,
    // 74}.
    for (int slot = 1; const KovEquip* equip = soldier.getEquipByIndex(slot); ++slot) {
        const float column = static_cast<float>((slot - 1) / 2), row = static_cast<float>((slot - 1) % 2);
        const Point at = kFirstSlot + Point{kSlotPitch.width * column, -kSlotPitch.height * row};
        place(strip_, createSlot(*equip), {at, {0, 0}});
    }
    placeRedDot(this, soldier.getbRedPointUsable());
}

void SoldierCard::initNewSoldierUnit(const SolrBaseSoldier& kind) {
    const Handbooks books(kind);
    // One answer sets the look of portrait, traits and bar, so they agree.
    const bool canGet = books.checkCanGet();
    begin(KovProtagonistManager::sharedInstance()->getSolrSoldierQuality(kind.getnSoldierId(), kind.getnSrcQuality()))
        ->setSolider(&kind, false, canGet);
    placeTraits(strip_, kind.getvProperties(), kTraits, kTraitStep, 1, false, canGet);
    // Takes away the dot that an owned soldier may have left on this card.
    placeRedDot(this, false);
    // A kind without handbook data gets no bar; the count below would need books.row.
    if (!books) return;

    FillBar* const bar = FillBar::create(FillBar::kWide);
    bar->setScale(kBarScale);
    place(strip_, bar, kBar);
    if (canGet)
        bar->showEnough(text("CAN_GET"));
    else
        bar->showCount(books.held(), books.row->getnItemCount());
}
