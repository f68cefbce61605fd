/*
 * Builds the commander's energy bar and up to four places for his skill icons, and keeps them in
 * step with the battle. The order of the commander's own skills gives each icon its slot, and the
 * marker finds its place by the same slot. When he dies the energy bar is replaced by a grey one,
 * the icons are told, and the marker goes.
 */
#include "Classes/battle/hud/SkillBar.h"

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/units/KovCommanderUnit.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/ui/widgets/Looping.h"

using namespace engine;

constexpr Point kSlots[] = {{72, 59}, {186, 96}, {301, 96}, {414, 59}};
constexpr Point kEnergyAt{120, 0}, kEnergyWordsAt{244, 20}, kBoltAt{140, 21};
constexpr Point kMarkerAbove{0, 45};
constexpr float kMarkerFrame = 0.3f;  // seconds
constexpr int kIconZ = 1, kEnergyZ = 2, kTopZ = 3;

constexpr Lettering kEnergyWords{24, {255, 255, 255}, 2, kNightBlue, -2};

// Four places exist; a slot of 4 or more falls back to the first.
static Point placeOf(size_t slot) { return kSlots[slot < std::size(kSlots) ? slot : 0]; }

SkillBar* SkillBar::create() { return make<SkillBar>(); }

bool SkillBar::init() {
    placePicture(this, "Battle_UIBG.png", {{}, {0, 0}});
    placePicture(this, "Image/BattleUI/BUEnergyProgressBG.png", {kEnergyAt, {0, 0}});
    addEnergyBar(false, 0);
    placePicture(this, "Battle_Energy.png", middle(kBoltAt, kTopZ));
    pEnergyLabel = placeLabel(this, "", kEnergyWords, middle(kEnergyWordsAt, kTopZ));
    showEnergy();

    for (const Point slot : kSlots) placePicture(this, "Public_V2_Icon_WeiAnZhuangJiNeng.png", {slot});
    for (const RCTempSSkill& chosen : battle().ownSkills()) {
        // Read before the icon is added, so the first skill gets slot 0 and the index in the
        // vector stays equal to the slot.
        const size_t slot = vSSkillIcons.size();
        place(this, vSSkillIcons.emplace_back(KovScienceskillIcon::create(chosen)), middle(placeOf(slot), kIconZ));
    }

    pAtuoRSTitle = createLooping("Dung_Arrow_Normal", kMarkerFrame);
    place(this, pAtuoRSTitle, {{}, {0.5f, 0}, kTopZ});
    hideMarker();
    return true;
}

// Serves both the first build and the grey replacement; the new node takes over pEnergyProgress,
// so an old one must have left its parent before.
void SkillBar::addEnergyBar(bool isGrey, float percentage) {
    Sprite* const picture = createPicture("Image/BattleUI/BUEnergyProgressBar.png", isGrey);
    pEnergyProgress = ProgressNode::create(picture, ProgressNode::Kind::fromLeft);
    pEnergyProgress->setPercentage(percentage);
    place(this, pEnergyProgress, {kEnergyAt, {0, 0}, kEnergyZ});
}

void SkillBar::showEnergy() {
    const KovCommanderUnit* const commander = battle().getpCommanderUnit();
    // Without a commander the label and the bar stay as they are.
    if (!commander) return;
    const int energy = commander->getnCurEnergy(), most = commander->getnMaxEnergy();
    pEnergyLabel->setText(std::to_string(energy) + "/" + std::to_string(most));
    pEnergyProgress->setPercentage(100 * shareOf(energy, most));
}

void SkillBar::UpdateAutoFreeSkillTitle(int slot) {
    // A negative slot becomes a huge number in the cast, so this one comparison turns it away too.
    if (static_cast<size_t>(slot) >= vSSkillIcons.size()) return;
    pAtuoRSTitle->setPosition(scaled(placeOf(static_cast<size_t>(slot)) + kMarkerAbove));
    pAtuoRSTitle->setVisible(true);
}

void SkillBar::onSelfCommanderDeadEvent() {
    pEnergyProgress->removeFromParent();
    // The member still holds the removed bar, so its percentage can be read here before
    // addEnergyBar() puts the grey one in its place.
    addEnergyBar(true, pEnergyProgress->percentage());
    for (KovScienceskillIcon* const icon : vSSkillIcons) icon->onSelfCommanderDead();
    hideMarker();
}
