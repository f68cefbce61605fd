/*
 * Shows the commander's base skills as buttons on the left and the chosen one on a sheet with a
 * running demonstration. The buttons are placed once, in the order of a global setting, and
 * redrawn when the command panel's data changes. A click goes through setSelectIndex(), which
 * marks the button and redraws the sheet. Skills are told apart by their skill index throughout,
 * which is independent of the place in the grid.
 */
#include "Classes/commander/skills/KovCommanderSkillLayer.h"

#include <algorithm>

#include "Classes/commander/skills/SkillButton.h"
#include "Classes/commander/skills/SkillDemonstration.h"
#include "Classes/commander/skills/SkillSheet.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"

using namespace engine;

constexpr Point kHint{260, 472}, kFirstButton{40, 285}, kButtonStep{150, -175};
constexpr int kColumns = 3;
constexpr float kHintWidth = 460;

// On the sheet.
constexpr float kSplit = 305, kUpperLine = 390, kEffect = 380, kRemarkWidth = 480;
constexpr Point kCooldown{132, 422}, kRemark{261, 282}, kStage{261, 136}, kFeet{261, 42};

KovCommanderSkillLayer* KovCommanderSkillLayer::create() { return make<KovCommanderSkillLayer>(); }

bool KovCommanderSkillLayer::init() {
    fitWidth(placeLabel(this, text("CMAD_SKILL_MSG"), {22, kAmber}, {kHint}), kHintWidth);
    placeButtons();
    sheet_ = SkillSheet::placeOn(this, kSplit);
    const std::vector<KovScienceSkill*> skills = KovCommandManager::sharedInstance()->GetBaseScienceSkill();
    // Comes after sheet_ is made, since choosing draws on it. The first skill of the manager's
    // list is chosen, which need not be the first in the grid. Without skills the sheet stays
    // empty.
    if (!skills.empty()) setSelectIndex(skills.front()->getnSkillIndex());
    return true;
}

// The setting draws the grid: an id that is none of his skills leaves a gap.
void KovCommanderSkillLayer::placeButtons() {
    const std::vector<KovScienceSkill*> skills = KovCommandManager::sharedInstance()->GetBaseScienceSkill();
    const CmadBaseCommander* const own = KovProtagonistManager::sharedInstance()->GetCommander()->getpBaseData();
    // A commander without base data gets the list for girls.
    const char* const list =
        own && own->getnGender() == KovGender::male ? "CMD_BaseSkill_List_Boy" : "CMD_BaseSkill_List_Girl";
    int cell = 0;
    for (const int id : KovJsonManager::getGlobalConfig(list).numbers('|')) {
        // Cells fill rows of three from the top. Cell 4 is in column 1 and row 1, so it stands at
        // 40 + 150 = 190 and 285 - 175 = 110.
        const Point at = kFirstButton + Point{kButtonStep.x * static_cast<float>(cell % kColumns),
                                              kButtonStep.y * static_cast<float>(cell / kColumns)};
        // Counted before the search, so that an id without a skill still uses up its cell.
        ++cell;
        const auto skill = std::find_if(skills.begin(), skills.end(), [id](const KovScienceSkill* one) {
            return one->getpTempSkill()->getnTempSkillId() == id;
        });
        if (skill == skills.end()) continue;
        const int index = (*skill)->getnSkillIndex();
        SkillButton* const button = buttons_.emplace_back(SkillButton::create());
        follow(button, {"MSG_CMD_PANEL_REFRESH"}, [this, button, index, own = *skill] {
            button->show(*own);
            // show() leaves the button unselected, so the mark is set again after every redraw.
            button->setSelected(index == selected_);
        });
        button->setClickEvent(this, [this, index] { setSelectIndex(index); });
        place(this, button, {at, {0, 0}, 0, index});
    }
}

void KovCommanderSkillLayer::setSelectIndex(int skillIndex) {
    selected_ = skillIndex;
    for (SkillButton* button : buttons_) button->setSelected(button->tag() == skillIndex);
    initRightContent(skillIndex);
}

void KovCommanderSkillLayer::initRightContent(int skillIndex) {
    const KovScienceSkill* const skill = KovCommandManager::sharedInstance()->GetScienceSkillByIndex(skillIndex);
    // For an index that the manager doesn't know, the sheet keeps the skill it showed before,
    // although selected_ has already changed.
    if (!skill) return;
    const KovScienceTempSkill& kind = *skill->getpTempSkill();
    sheet_->begin(*skill);
    sheet_->addFact("CMAD_COOLTIME", std::to_string(kind.getnCoolTime()) + "s", kCooldown);
    sheet_->addFenGe(kUpperLine);
    sheet_->addParagraph("CMAD_XIAOGUO", kind.getsSkillDesc(), kEffect);
    fitWidth(placeLabel(sheet_->page(), kind.getsSkillDescEX(), {22}, {kRemark}), kRemarkWidth);
    placePicture(sheet_->page(), "Image/CommScene/CMD_Skill_Stage.png", {kStage});
    place(sheet_->page(), SkillDemonstration::create(kind), {kFeet});
}
