/*
 * Builds the pages about one soldier under two tabs. show() notes his guid and kind; fill()
 * empties pTabContent and builds the open tab from them, and a change of tab runs fill() too. The
 * soldier is looked up by guid at each fill, while traits, texts and skills come from his kind.
 */
#include "Classes/commander/soldiers/SoldierPages.h"

#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/icons/KovPropertyIcon.h"
#include "Classes/ui/lists/Tabs.h"
#include "Classes/ui/lists/TextStack.h"
#include "Classes/ui/units/ValueTable.h"

using namespace engine;

constexpr Size kPanel{421, 556}, kFrame{433, 568}, kHeader{417, 72};
constexpr Spot kHeaderAt{{2, 482}, {0, 0}};
constexpr Point kFirstTab{23, 2}, kTabStep{156, 0};

constexpr float kHeadingX = 22, kTraitsHeading = 428, kGrowthHeading = 292, kValuesHeading = 144;
constexpr Spot kTraits{{84, 383}};
constexpr float kTraitStep = 100;
constexpr UnitValue kShownGrowth[] = {UnitValue::hp, UnitValue::attack, UnitValue::armor};
constexpr Point kFirstGrowth{52, 259}, kFirstValue{52, 111};
constexpr Size kPitch{174, 29};
constexpr float kLetters = 22;

constexpr Size kStack{380, 454};
constexpr Spot kStackAt{{kHeadingX, 18}, {0, 0}};
constexpr float kIndent = 24, kBelowIntroduction = 4, kBelowJoke = 14;

SoldierPages* SoldierPages::create() { return make<SoldierPages>(); }

bool SoldierPages::init() {
    setContentSize(scaled(kPanel));
    placeNineSlice(this, "Image/Public/BG/Public_V2_Diban_JianBianDi.png", kPanel, middle());
    Node* const header = placeNineSlice(this, "Image/Army/Army_HeiDi.png", kHeader, kHeaderAt);
    addChild(pTabContent = Node::create());
    placeBigFrame(this, "Image/Public/BG/Public_V2_DiBan_KuangJianHua.png", kFrame, middle());

    // The callback needs pTabContent, which is why that is created first. Before the first show()
    // there is no kind_, and fill() leaves the page empty.
    tabs_ = Tabs::create(kFlapTabs, {text("SREC_BaseInfo"), text("SINFO_Skill")}, kTabStep, [this](int) { fill(); });
    place(header, tabs_, {kFirstTab});
    tabs_->open(kBaseInfo);
    return true;
}

void SoldierPages::show(KovArms& soldier) {
    // std::exchange stores the new guid and hands back the old one, so a single step both compares
    // and remembers.
    const bool isSame = std::exchange(guid_, soldier.getsInstanceID()) == soldier.getsInstanceID();
    kind_ = soldier.getpBaseData();
    // Values may have changed on the same soldier, so the base tab is built anew; the skills tab
    // is drawn from the kind alone and can be left standing.
    if (!isSame || tabs_->current() == kBaseInfo) fill();
}

void SoldierPages::fill() {
    pTabContent->removeAllChildren();
    const KovArms* const soldier = KovProtagonistManager::sharedInstance()->GetArmsByInstanceId(guid_);
    // A guid that the manager no longer knows leaves the page empty, since the old content is
    // already gone.
    if (!soldier || !kind_) return;
    if (tabs_->current() == kBaseInfo)
        onBaseInfoTabClick(*soldier);
    else
        onSkillTabClick();
}

void SoldierPages::onBaseInfoTabClick(const KovArms& soldier) {
    const auto addSmallTitle = [this](const char* id, float y) {
        place(pTabContent, createHeading(text(id)), {{kHeadingX, y}, {0, 0}});
    };
    addSmallTitle("CMAD_EQU_Features", kTraitsHeading);
    placeTraits(pTabContent, kind_->getvProperties(), kTraits, kTraitStep, 1, true);

    addSmallTitle("Aptitude", kGrowthHeading);
    // Rows go down from y 259 by 29: 259, 230, 201. The numbers stand 174 to the right of their
    // names, at x 226.
    Point at = kFirstGrowth;
    for (const UnitValue value : kShownGrowth) {
        const ValueRow& row = rowOf(value);
        placeLabel(pTabContent, text(row.growthName), {kLetters, kCyan}, {at, {0, 0}});
        placeLabel(pTabContent, formatText("%.1f", {growthFactor(row.ofGrowth(soldier))}), {kLetters, kCream},
                   {at + Point{kPitch.width, 0}, {0, 0}});
        at.y -= kPitch.height;
    }

    addSmallTitle("CMAD_EQU_Property", kValuesHeading);
    placeValues(pTabContent, soldier, kFirstValue, kPitch);
}

void SoldierPages::onSkillTabClick() {
    TextStack* const stack = TextStack::create(kStack, kIndent);
    stack->addHeading(text("SINFO_Introduction"));
    stack->addText(kind_->getsIntroduction(), {22}, kBelowIntroduction);
    stack->addText(kind_->getsJoke(), {20, kDimBlue}, kBelowJoke);
    stack->addHeading(text("SINFO_Skill"));
    stack->addSkills(*kind_, {kCyan, kPaleBlue});
    place(pTabContent, stack, kStackAt);
}
