/*
 * Builds the card of one commander form: a caption and traits, an animated figure, the form's
 * skill and a tick. init adds the parts and then either a lock or the click handler, depending on
 * the commander's level. After that the card looks after its own selected state: it listens for
 * the message that carries the chosen template id and compares that with its own, so the cards
 * don't need to know one another.
 */
#include "Classes/campaign/formation/KovInitCommanderCell.h"

#include "Classes/campaign/formation/FormationParts.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "Classes/ui/icons/KovPropertyIcon.h"
#include "Classes/ui/units/CommanderColumn.h"
#include "Classes/ui/units/KovSiSkillIcon.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"
#include "engine/draw/FrameCache.h"
#include "engine/skeleton/Skeleton.h"

using namespace engine;

constexpr Size kCardSize{421, 229}, kLockPlate{140, 96};
constexpr Spot kCaption{{20, 205}, {0, 0.5f}}, kTraits{{346, 205}}, kDivider{{12, 182}, {0, 0.5f}};
constexpr Spot kFigure{{140, 14}}, kSkillPlate{{336, 93}}, kSkill{{70, 94}}, kTick{{36, 146}, {0.5f, 0.5f}, 1};
constexpr float kCaptionGap = 8, kTraitStep = 42, kTraitScale = 0.58f, kDividerScale = 3.82f, kFigureScale = 0.88f;
constexpr size_t kMostTraits = 2;
constexpr Point kLock{0, 17}, kLockWords{0, -21};
constexpr int kMaskZ = 5;

KovInitCommanderCell* KovInitCommanderCell::create(int templateId, bool isSelected, Handler pressed) {
    return make<KovInitCommanderCell>(templateId, isSelected, std::move(pressed));
}

bool KovInitCommanderCell::init(int templateId, bool isSelected, Handler pressed) {
    KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    const CmadBaseCommander* const form = player.GetCommanderById(templateId);
    // An unknown template fails before the base is set up. The init() without arguments is the one
    // from KovMovableSprite; the using line in the class keeps it from being hidden by the card's
    // own init.
    if (!form || !init()) return false;
    setStretchedImage(*this, "Image/Public/BG/Public_V2_XinXiKuang03.png", kCardSize);
    addCaption(*form);
    addFigureAndSkill(*form);
    pSelIcon = placePicture(this, "Public_V2_Func_GouZi.png", kTick);
    // The opening level itself is enough: a form that opens at 20 is locked at 19 and can be
    // pressed at 20. A locked card is given no click handler, so pressed is never called for it.
    if (const int level = openingLevelOf(*form); player.GetCommander()->getnLevel() < level)
        addLock(level);
    else
        setClickEvent(this, std::move(pressed));

    // Has to follow addFigureAndSkill and the creation of the tick, because it uses pSkillBG and
    // pSelIcon unchecked.
    UpdateSelStatus(isSelected);
    // Every card hears each choice, so a single post ticks the new card and unticks the old one.
    // The cast is unchecked: whoever posts this message must send a Value that holds a template
    // id.
    notifications().observe(this, "MSG_BATTLE_UpdateInitCmCell", [this, templateId](Object* chosen) {
        UpdateSelStatus(static_cast<Value*>(chosen)->integer() == templateId);
    });
    return true;
}

void KovInitCommanderCell::addCaption(const CmadBaseCommander& form) {
    // Both choices have a fallback: whatever isn't kGround gets EM_Desc17, and an armor type other
    // than 1 gets EM_Desc19.
    const std::string space = form.getnSpace() == UnitTemplate::kGround ? text("EM_Desc18") : text("EM_Desc17");
    const std::string armor = form.getnArmorType() == 1 ? text("EM_Desc20") : text("EM_Desc19");
    const Node* const kind = placeLabel(this, space + " " + armor + "]", {26, kAmber}, kCaption);
    // Starts where the first label ends, whatever its words: if that is 100 wide, this one stands
    // at 20 + 100 + 8 = 128.
    placeLabel(this, text("EM_Desc21"), {26},
               {kCaption.at + Point{designSize(kind).width + kCaptionGap, 0}, kCaption.anchor});

    std::vector<const KovProperty*> traits = form.getvProperties();
    // Cuts the local copy, not the form's own list. The size check matters, since resizing a list
    // of one trait to two would add a null pointer.
    if (traits.size() > kMostTraits) traits.resize(kMostTraits);
    placeTraits(this, traits, kTraits, kTraitStep, kTraitScale);
    placePicture(this, "Public_V2_Dec_HengXiangGeXian.png", kDivider)->setScale(kDividerScale, 1);
}

void KovInitCommanderCell::addFigureAndSkill(const CmadBaseCommander& form) {
    const std::string file = "Image/Skeleton/" + form.getsSkeletonId();
    // If the skeleton can't be created, the card goes without a figure and keeps the rest.
    if (Skeleton* figure = Skeleton::create(file + ".json", file + ".atlas", scaled(kFigureScale))) {
        figure->setAnimation(0, "wait", true);
        place(this, figure, kFigure);
    }
    pSkillBG = placePicture(this, "CMD_Skill_Bg_N.png", kSkillPlate);
    KovSiSkillIcon* const skill = KovSiSkillIcon::create();
    skill->setSkillTemplate(KovSkillManager::sharedInstance()->GetScienceTempSkillFromId(form.getnSkillId()),
                            KovSiSkillIcon::kName);
    place(pSkillBG, skill, kSkill);
}

// The plate, the lock and the words hang on the mask, so kMaskZ lifts them together over the other
// parts, the tick included.
void KovInitCommanderCell::addLock(int level) {
    Sprite* const mask = placePicture(this, "Image/Public/Public_EmICNCShare.png", middle({}, kMaskZ));
    placeNineSlice(mask, "Image/Public/BG/Public_V2_XinXiKuang06.png", kLockPlate, middle());
    placePicture(mask, "Image/Public/Public_EmLock.png", middle(kLock));
    placeLabel(mask, text("CMAD_SKILL_ACTIVIEY_LEVEL", level), {24, kOrange}, middle(kLockWords));
}

void KovInitCommanderCell::UpdateSelStatus(bool isSelected) {
    setSelected(isSelected);
    pSelIcon->setVisible(isSelected);
    pSkillBG->setFrame(frames().get(isSelected ? "CMD_Skill_Bg_S.png" : "CMD_Skill_Bg_N.png"));
}
