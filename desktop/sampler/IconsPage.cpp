/*
 * Fills one page with three panels, stacked from top to bottom: icon frames by quality, eighteen
 * icons with different contents and marks, and a row of traits, a name, a skill and a talent.
 * iconsPage calls one function per panel. The game's data comes from the shared managers for
 * props, player and skills, so their tables must be loaded before the page is filled. contents
 * pairs captions with functions that fill an icon and lays the results out in a grid; soldier and
 * with build the sample units and marks it needs.
 */
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/icons/KovPropertyIcon.h"
#include "Classes/ui/icons/UnitNodes.h"
#include "desktop/sampler/Pages.h"
#include "desktop/sampler/Parts.h"

using namespace engine;

namespace sampler {

// Measured up from the page's lower edge the panels take 0 to 90, 100 to 356 and 366 to 468. That
// leaves gaps of 10 and ends exactly at kPageHeight, so a taller panel has to take its height from
// a neighbour.
constexpr Rect kQualities{0, 366, 1056, 102}, kContents{0, 100, 1056, 256}, kRecords{0, 0, 1056, 90};
constexpr int kGrades = 19;
constexpr Point kFirstGrade{18, 10};
constexpr float kGradeStep = 54, kGradeScale = 0.55f;
constexpr Point kFirstIcon{72, 174};
// Nine columns run from x 72 to 72 + 8 * 114 = 984. The second row stands at y 174 - 104 = 70 with
// its captions at 21, so a third row, at -34, would fall below the panel.
constexpr float kStepX = 114, kStepY = 104, kScale = 0.75f;
constexpr int kInRow = 9;
constexpr float kCaptionBelow = 49;
constexpr Point kFirstTrait{350, 45}, kNameAt{700, 45}, kSkillAt{900, 45}, kTalentAt{984, 45};
constexpr float kTraitStep = 80, kSkillScale = 0.75f;

constexpr int kEquipment = 114015, kReport = 105001, kFragment = 105041, kBook = 112004, kCard = 113007, kTank = 102006,
              kSkill = 960050000, kTalent = 980101;

static void qualities(Node* page) {
    Node* const part = panel(page, kQualities, "QUALITIES");
    for (int grade = 0; grade < kGrades; ++grade) {
        KovIcon* const icon = KovIcon::create();
        icon->setFrame(grade);
        icon->setScale(kGradeScale);
        // Grade 18, the last, lands at x 18 + 18 * 54 = 990, still inside the 1056 of the panel.
        place(part, icon, {kFirstGrade + Point{kGradeStep * static_cast<float>(grade), 0}, {0, 0}});
    }
}

static Ref<KovArms> soldier(int quality, int stars, int level, float health) {
    const Ref<KovArms> soldier(new KovArms);
    soldier->setpBaseData(KovProtagonistManager::sharedInstance()->GetSoldierById(kTank));
    soldier->setnQuality(quality);
    soldier->setnStar(stars);
    soldier->setnLevel(level);
    soldier->setfPreTowerHp(health);
    // Set on every soldier made here, yet only the entry called "new" also passes showsNew among
    // its marks.
    soldier->setbShowNew(true);
    return soldier;
}

// Takes a pointer to a member, so a caller names the one flag to add to withDetails():
// with(&UnitMarks::isRinged) gives the usual details with isRinged set.
static UnitMarks with(bool UnitMarks::*mark) {
    UnitMarks marks = withDetails();
    marks.*mark = true;
    return marks;
}

static void contents(Node* page) {
    const KovPropManager& bag = *KovPropManager::sharedInstance();
    const KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    const Ref<KovCommander> commander(new KovCommander);
    commander->setpBaseData(player.GetCommanderById(1000));
    commander->setnLevel(36);
    UnitMarks ticked = with(&UnitMarks::isChecked);
    ticked.gou = GouType::tick;

    // The lambdas capture locals by reference, which holds because the loop below calls them
    // before contents returns. Their order here is their order on the page.
    const std::pair<const char*, std::function<void(KovIcon&)>> icons[] = {
        {"equipment", [&](KovIcon& icon) { icon.setPropTemplate(bag.getPropTemplateById(kEquipment)); }},
        {"item", [&](KovIcon& icon) { icon.setPropTemplate(bag.getPropTemplateById(kReport)), icon.setCount(120); }},
        {"fragment",
         [&](KovIcon& icon) { icon.setPropTemplate(bag.getPropTemplateById(kFragment)), icon.setCount(7); }},
        {"handbook",
         [&](KovIcon& icon) { icon.setPropTemplate(bag.getPropTemplateById(kBook)), icon.setCount(0, true); }},
        {"card", [&](KovIcon& icon) { icon.setPropTemplate(bag.getPropTemplateById(kCard)); }},
        {"dollars", [&](KovIcon& icon) { icon.setResourse(1, 5000); }},
        {"gold", [&](KovIcon& icon) { icon.setResourse(2, 50); }},
        {"free place", [&](KovIcon& icon) { icon.setSoldierEquipDefault(); }},
        {"too early",
         [&](KovIcon& icon) { icon.setSoldierEquip(bag.getPropTemplateById(kEquipment)->getpEquipTemplate(), false); }},
        {"commander", [&](KovIcon& icon) { icon.setCommander(commander, withDetails()); }},
        {"not owned", [&](KovIcon& icon) { icon.setSolider(player.GetSoldierById(kTank), true, false); }},
        {"owned", [&](KovIcon& icon) { icon.setArms(soldier(5, 3, 24, 1), withDetails()); }},
        {"new", [&](KovIcon& icon) { icon.setArms(soldier(7, 1, 1, 1), with(&UnitMarks::showsNew)); }},
        {"chosen", [&](KovIcon& icon) { icon.setArms(soldier(8, 4, 40, 1), with(&UnitMarks::isChecked)); }},
        {"ticked", [&](KovIcon& icon) { icon.setArms(soldier(9, 5, 41, 1), ticked); }},
        {"marked", [&](KovIcon& icon) { icon.setArms(soldier(12, 6, 60, 1), with(&UnitMarks::isRinged)); }},
        {"in the tower", [&](KovIcon& icon) { icon.setArms(soldier(16, 7, 80, 0.4f), with(&UnitMarks::isInTower)); }},
        {"lost", [&](KovIcon& icon) { icon.setArms(soldier(18, 7, 80, 0), with(&UnitMarks::isInTower)); }},
    };
    Node* const part = panel(page, kContents, "CONTENTS AND MARKS");
    int number = 0;
    for (const auto& [name, fill] : icons) {
        // The remainder gives the column and integer division the row: number 16, "in the tower",
        // has column 7 and row 1, so x = 72 + 798 = 870 and y = 174 - 104 = 70.
        const Point at = kFirstIcon + Point{kStepX * static_cast<float>(number % kInRow),
                                            -kStepY * static_cast<float>(number / kInRow)};
        KovIcon* const icon = KovIcon::create();
        fill(*icon);
        icon->showTips(true);
        icon->setScale(kScale);
        place(part, icon, {at});
        caption(part, name, at - Point{0, kCaptionBelow}, 18);
        ++number;
    }
}

static void records(Node* page) {
    const KovProtagonistManager& player = *KovProtagonistManager::sharedInstance();
    Node* const part = panel(page, kRecords, "TRAITS, NAMES AND SKILLS");
    Point at = kFirstTrait;
    for (int trait = 1; trait <= 3; ++trait, at.x += kTraitStep) {
        // The two conditions give three different pairs: false and true for trait 1, true and true
        // for trait 2, false and false for trait 3.
        KovPropertyIcon* const icon = KovPropertyIcon::create(player.getPropertyById(trait), trait == 2, trait != 3);
        icon->showTips(true);
        place(part, icon, {at});
    }
    place(part, getSoldierNameLayer(player.getSolrSoldierQuality(kTank, 9), true), {kNameAt});
    const KovSkillManager& skills = *KovSkillManager::sharedInstance();
    place(part, createIcon(skills.GetScienceTempSkillFromId(kSkill), kSkillScale), {kSkillAt});
    place(part, createTalentIcon(skills.GetTalentTempSkillFromId(kTalent), kSkillScale, false), {kTalentAt});
}

void iconsPage(Node* page) {
    qualities(page);
    // The "too early" icon dereferences this template, so contents must not run without it.
    // Returning here still leaves the qualities panel on the page, since that one asks no manager
    // for anything.
    if (!KovPropManager::sharedInstance()->getPropTemplateById(kEquipment)) return;  // the log names what is missing
    contents(page);
    records(page);
}

}  // namespace sampler
