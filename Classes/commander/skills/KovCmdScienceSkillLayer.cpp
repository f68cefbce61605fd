/*
 * Shows the commander's battle skills as a grid on the left and the chosen one on a sheet on the
 * right, where it can be raised. refresh() brings the whole view up to date: it adds the point bar
 * once his level allows it, builds the list and draws the sheet through setSelectSkill(). A click
 * on the raise button only sends a request; the sheet changes when the message about it arrives in
 * onUpdateUi(), which also floats the gains. The choice is kept as a position in the manager's
 * list, not as a skill.
 */
#include "Classes/commander/skills/KovCmdScienceSkillLayer.h"

#include <algorithm>
#include <cmath>

#include "Classes/commander/SplitPanel.h"
#include "Classes/commander/skills/SkillButton.h"
#include "Classes/commander/skills/SkillPointBar.h"
#include "Classes/commander/skills/SkillSheet.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/Line.h"
#include "Classes/ui/lists/Grid.h"
#include "Classes/ui/widgets/FloatingTexts.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"

using namespace engine;

constexpr float kPanelSplit = 520, kListWidth = 445, kListBelowBar = 415, kListAlone = 450;
constexpr Point kBar{10, 447}, kList{40, 20};
constexpr Size kPitch{150, 165};
constexpr int kColumns = 3, kFirstSkillGuide = 1340015;

// On the sheet.
constexpr float kSplit = 168, kUpperLine = 385, kEffect = 370, kNextEffect = 275, kPriceY = 130, kLowerLine = 93;
constexpr float kMiddle = SkillSheet::kWidth / 2, kHintAlone = 84, kHintBelowPrice = 47, kFightScale = 0.7f;
constexpr Point kEnergy{140, 422}, kCooldown{285, 422}, kFightEnd{500, 471}, kButton{kMiddle, 47};
constexpr float kDollarsX = 170, kPointsX = 370, kPriceGap = 30, kDollarScale = 4.f / 9;
constexpr Spot kLevelBadge{{84, 8}, {0.5f, 0.5f}, 1000}, kGainsAt{{kMiddle, 160}, {0, 0}, 100};
constexpr FloatingTexts::Look kGains{{26, kGainGreen, 3, {5, 25, 36}, -4}, 100, 1, 0.4f};

static std::vector<KovScienceSkill*> skills() { return KovCommandManager::sharedInstance()->GetCmadScienceSkill(); }
static int openingLevel() { return KovJsonManager::getGlobalConfig("OpenUpSkillLevel").i(); }

KovCmdScienceSkillLayer* KovCmdScienceSkillLayer::create() { return make<KovCmdScienceSkillLayer>(); }

bool KovCmdScienceSkillLayer::init() {
    KovBaseView::init(KovLayerIndex::cmdScienceSkill);
    bars = kReturnBar | kResourceBar | kMenuBar;
    pUILayer = KovRootUILayer::drawPanel();
    panel_ = SplitPanel::placeOn(pUILayer, "Science.png");
    panel_->setSplit(kPanelSplit);
    sheet_ = SkillSheet::placeOn(panel_, kSplit);
    place(sheet_, gains_ = FloatingTexts::create(kGains), kGainsAt);
    notifications().observe(this, "MSG_CMD_PANEL_REFRESH", [this](Object*) {
        // While the panel is hidden the message is passed over. Nothing is lost by that, since
        // willShow() refreshes before the view is seen again.
        if (panel_->isShown()) refresh();
    });
    notifications().observe(this, "MSG_CMD_ScienceSkillUp", [this](Object* raised) { onUpdateUi(raised); });
    return true;
}

void KovCmdScienceSkillLayer::willShow() {
    KovBaseView::willShow();
    refresh();
}

// Dollars, skills and level also change without a request of this view: by a reconnect, or a sweep in one above it.
void KovCmdScienceSkillLayer::refresh() {
    // True once at most, because mayRaise_ is never set back. So the bar is placed a single time
    // and stays.
    const bool opens = !mayRaise_ && player().GetCommander()->getnLevel() >= openingLevel();
    if (opens) {
        mayRaise_ = true;
        place(panel_, SkillPointBar::create([this] { initRightContent(); }), {kBar, {0, 0}});
    }
    // The list is built on the first refresh, and once more if the bar appears later, since its
    // height depends on mayRaise_. From y = 20 it reaches up to 470 when alone, but only to 435
    // under the bar, whose foot is at 447.
    if (opens || !list_) initList();
    setSelectSkill(selected_);
}

void KovCmdScienceSkillLayer::initList() {
    panel_->removeChild(list_);
    // Both closures ask the manager anew each time, so a reload of the grid shows the skills as
    // they are then. A position has to be below the count, or at() throws.
    const auto count = [] { return static_cast<int>(skills().size()); };
    const auto fill = [this](SkillButton& button, int position) {
        button.show(*skills().at(static_cast<size_t>(position)));
        // Has to follow show(), which leaves the button unselected.
        button.setSelected(position == selected_);
        button.setClickEvent(this, [this, position] { setSelectSkill(position); });
    };
    list_ = Grid::create<SkillButton>({{kListWidth, mayRaise_ ? kListBelowBar : kListAlone}, kColumns, kPitch},
                                      {count, SkillButton::create, fill});
    place(panel_, list_, {kList, {0, 0}});
}

// Also serves as the redraw for an unchanged choice, as refresh() passes selected_ itself. It
// needs list_, so initList() must have run before.
void KovCmdScienceSkillLayer::setSelectSkill(int position) {
    selected_ = position;
    list_->reloadKeepingOffset();
    initRightContent();
}

// --- the chosen skill ---

static void placeFight(Node* page, int fight) {
    BitmapLabel* const digits =
        placeDigits(page, "Image/Public/HurtNumber/shuzi5.fnt", std::to_string(fight), {kFightEnd, {1, 0.5f}});
    digits->setKerning(-10);
    digits->setScale(kFightScale);
    // The picture ends 4 to the left of the digits, so it moves left as the number grows. The
    // digits therefore get their kerning and scale before they are measured.
    placePicture(page, "Arena_BattleScore.png", {kFightEnd - Point{designSize(digits).width + 4, 0}, {1, 0.5f}})
        ->setScale(kFightScale);
}

static Node* placePrice(Node* page, const char* icon, float x, int price, int owned) {
    // The price turns orange when the player owns less than it; owning exactly the price is enough
    // for the usual colour.
    placeLabel(page, std::to_string(price), {30, owned < price ? kOrange : kCream},
               {{x + kPriceGap, kPriceY}, {0, 0.5f}});
    return placePicture(page, icon, {{x, kPriceY}});
}

// A line that names a level, which stands out.
static void placeHint(Node* page, const std::string& words, int level, float letters, float y) {
    const std::string number = std::to_string(level);
    // Cuts the words around the first place where the number stands. In "Level 12 opens" it begins
    // at 6 and ends at 8. If the number isn't found, npos is cut down to the length, so the first
    // piece holds the whole line and the other two are empty.
    const size_t begin = std::min(words.find(number), words.size()),
                 end = std::min(begin + number.size(), words.size());
    const Pieces parts{createLabel(words.substr(0, begin), {letters, kDimBlue}),
                       createLabel(words.substr(begin, end - begin), {letters, kAmber}),
                       createLabel(words.substr(end), {letters, kDimBlue})};
    fitWidth(placeLine(page, parts, {{kMiddle, y}}, 0), SkillSheet::kWidth - 2 * SkillSheet::kMargin);
}

static void placeWait(Node* page, int level, const char* forWhat) {
    placeHint(page, text("CMAD_Open_Hint_1") + std::to_string(level) + text(forWhat), level, 30, kHintAlone);
}

void KovCmdScienceSkillLayer::initRightContent() {
    const std::vector<KovScienceSkill*> all = skills();
    // The list may be empty or have become shorter than the chosen position; then the sheet is
    // left bare.
    if (static_cast<size_t>(selected_) >= all.size()) return sheet_->page()->removeAllChildren();
    const KovScienceSkill& skill = *all[static_cast<size_t>(selected_)];
    const KovScienceTempSkill& now = *skill.getpTempSkill();

    Node* const badge = placePicture(sheet_->begin(skill), "CMD_Skill_Level_Bg.png", kLevelBadge);
    placeLabel(badge, std::to_string(now.getnLevel()), {26, kBrightBlue}, middle());
    sheet_->addFact("CMAD_ENERGYLOST", std::to_string(now.getnConEnergy()), kEnergy);
    sheet_->addFact("CMAD_COOLTIME", std::to_string(now.getnCoolTime()) + "s", kCooldown);
    sheet_->addFenGe(kUpperLine);
    sheet_->addParagraph("CMAD_XIAOGUO", now.getsSkillDesc(), kEffect);
    if (skill.getbIsActivate()) {
        placeFight(sheet_->page(), now.getnFight());
        if (const KovScienceTempSkill* const next = skill.getpNextTempSkill())
            sheet_->addParagraph("CMAD_NEXTLEVEL", next->getsSkillDesc(), kNextEffect);
    }

    // What stands at the foot depends on two locks in this order: the commander's level for
    // raising at all, then the skill's own activation. Only when both are open is there an offer.
    if (!mayRaise_)
        placeWait(sheet_->page(), openingLevel(), "CMAD_Open_Hint_2");
    else if (!skill.getbIsActivate())
        placeWait(sheet_->page(), now.getnActivateLevel(), "CMAD_SKILL_ACTIVITY");
    else
        placeOffer(skill);
}

// Shows the price of the next level, and under it either the level that the commander still lacks
// or the button. The price is taken from the present template, while the level needed comes from
// the next one.
void KovCmdScienceSkillLayer::placeOffer(const KovScienceSkill& skill) {
    Node* const page = sheet_->page();
    const KovScienceTempSkill &now = *skill.getpTempSkill(), *const next = skill.getpNextTempSkill();
    placeLabel(page, text("CMAD_SKILL_UPDATACOST"), {24}, {{SkillSheet::kMargin, kPriceY}, {0, 0.5f}});
    placePrice(page, "Public_V2_Func_MeiYuan.png", kDollarsX, now.getnLvupCoin(), player().getnCoin())
        ->setScale(kDollarScale);
    placePrice(page, "Public_Func_JiNengDian.png", kPointsX, now.getnLvUpPoint(),
               KovCommandManager::sharedInstance()->getnSkillPoint());
    sheet_->addFenGe(kLowerLine);

    // Reaching the needed level exactly is enough. Without a next template there is no limit to
    // check, and the button below is shown in grey.
    if (next && player().GetCommander()->getnLevel() < next->getnUpgradeLevel()) {
        const int level = next->getnUpgradeLevel();
        return placeHint(page, text("CMAD_SKILL_Level_Limit", level), level, 24, kHintBelowPrice);
    }
    KovMovableSprite* const button =
        placeButton(page, "i18n/Image/PublicUI/Pulic_LevelUp_N.png", {kButton, {0.5f, 0.5f}, 5},
                    [this, id = now.getnTempSkillId()] { onSkillUpClick(id); });
    setGrey(*button, !next);
    if (selected_ == 0) button->SetMenuId(kFirstSkillGuide);
}

// --- raising it ---

void KovCmdScienceSkillLayer::onSkillUpClick(int templateId) {
    // Noted before the request goes out, because onUpdateUi() compares the answer with it.
    requested_ = templateId;
    KovCommandManager::sharedInstance()->onCMDSkillUp_Req(templateId);
}

// What each buff of a skill has gained from one level to another.
static std::vector<std::string> gainsOf(const KovScienceTempSkill& from, const KovScienceTempSkill& to) {
    // Buffs are paired by their position in the two lists, and those beyond the shorter list are
    // left out.
    if (!from.getpBaseSkill() || !to.getpBaseSkill()) return {};
    const KovSkillManager& tables = *KovSkillManager::sharedInstance();
    const std::vector<int>&oldIds = from.getpBaseSkill()->getvBufferIdList(),
          &newIds = to.getpBaseSkill()->getvBufferIdList();
    std::vector<std::string> gains;
    for (size_t i = 0; i < std::min(oldIds.size(), newIds.size()); ++i) {
        const KovSkillBaseBuff* const before = tables.GetBaseSkillBuffFromId(oldIds[i]);
        const KovSkillBaseBuff* const after = tables.GetBaseSkillBuffFromId(newIds[i]);
        if (!before || !after) continue;
        const float gain = after->getfBuffArg2() - before->getfBuffArg2();
        const KovBufferConfig* const kind = tables.GetBufferConfigFromId(after->getnBufferType());
        // Differences below 0.001 count as no change. A rise from 2.5 to 4 gives the buffer's name
        // and "+1.5"; a fall would show a minus.
        if (kind && std::abs(gain) >= 0.001f) gains.push_back(formatText("%s %+.1f", {kind->getsBufferName(), gain}));
    }
    return gains;
}

// Each such message drops the waiting texts and redraws the sheet, but gains are floated only if
// the first id in it is the one requested last.
void KovCmdScienceSkillLayer::onUpdateUi(Object* raised) {
    gains_->dropWaiting();
    initRightContent();
    const auto* const ids = dynamic_cast<Value*>(raised);
    if (!ids || ids->items().empty() || ids->items().front()->integer() != requested_) return;
    const KovScienceTempSkill* const before = KovSkillManager::sharedInstance()->GetScienceTempSkillFromId(requested_);
    const KovScienceSkill* const skill = KovCommandManager::sharedInstance()->GetScienceSkillByTempleteId(requested_);
    // Compares the template that was requested with the one the skill holds now. If they are the
    // same, no difference is left and nothing floats.
    if (before && skill) gains_->add(gainsOf(*before, *skill->getpTempSkill()));
}
