/*
 * Shows one unit after a battle: its icon, an experience bar and the gain. The cell notes level
 * and experience when it is built, and addExp() later runs the bar from there to the state after
 * the gain. The bar reports what it shows through callbacks, and these keep the level, the "full"
 * words and the level-up effects in step with it.
 */
#include "Classes/battle/result/KovBattleCell.h"

#include <utility>

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/widgets/ExperienceBar.h"

using namespace engine;

constexpr FillBar::Look kBar{"Public_V2_ProBar_04_Di.png", "Image/Public/Public_V2_ProBar_04_LvTiao.png",
                             "Image/Public/Public_V2_ProBar_04_HuangTiao.png"};

// Heights below the icon, and what else sets the two kinds apart.
struct CellLook {
    float bar, gain;
    Color gainColor;
    const char* full;
};
constexpr CellLook kSoldierCell{-26, -50, {83, 245, 83}, "S_EXP_FULL"},
    kCommanderCell{-35, -62, {255, 255, 0}, "CMD_EXP_FULL"};
constexpr float kLevel = -93, kGainSize = 22, kWordsRise = 80;
constexpr int kFlashZ = 1;
constexpr Spot kWords{{0, 0}, {0.5f, 0.5f}, kFlashZ + 1, Node::kNoTag, {0.5f, 0}};
constexpr Lettering kFullLetters{16, kDarkBrown}, kLevelLetters{24, kBrightBlue};
constexpr float kRunSeconds = 0.5f;

static Spot centredAt(float y) { return {{0, y}, {0.5f, 0}, 0, Node::kNoTag, {0.5f, 0}}; }

KovBattleCell* KovBattleCell::create(KovUnitData& unit) { return make<KovBattleCell>(unit); }

bool KovBattleCell::init(KovUnitData& unit) {
    // Also decides the casts below, so it must agree with the unit's real type.
    const bool isArms = unit.getbIsArms();
    const CellLook& look = isArms ? kSoldierCell : kCommanderCell;
    rules_ = isArms ? LevelRules::ofSoldiers() : LevelRules::ofCommander();
    start_ = {unit.getnLevel(), unit.getnExp()};

    icon_ = KovIcon::create();
    setContentSize(icon_->contentSize());
    place(this, icon_, middle());
    if (isArms) {
        icon_->setArms(static_cast<KovArms*>(&unit), withDetails());
    } else {
        icon_->setCommander(static_cast<KovCommander*>(&unit));
        // Only a commander gets a level label of his own; for soldiers level_ stays null, and
        // showLevel() uses that to write on the icon instead.
        level_ = placeLabel(this, "", kLevelLetters, centredAt(kLevel));
    }
    gain_ = placeLabel(this, "", {kGainSize, look.gainColor}, centredAt(look.gain));

    bar_ = ExperienceBar::create(kBar, rules_);
    place(this, bar_, centredAt(look.bar));
    Label* const full = placeLabel(bar_, text(look.full), kFullLetters, middle());
    // Must be set before show() below, whose first report is meant to fill in the level and the
    // "full" words.
    bar_->onShown = [this, full](Experience shown, bool isFull) {
        full->setVisible(isFull);
        showLevel(shown.level);
    };
    bar_->onLevelUp = [this](bool shines) {
        floatLevelUp(this, kWords, kWordsRise);
        if (shines) flashLevelUp(this, middle({}, kFlashZ));
    };
    bar_->show(start_);
    return true;
}

void KovBattleCell::showLevel(int level) {
    // Stores the new level and compares the old one in one step, so the text is rewritten only
    // when the level changes, not at each report of the bar.
    if (std::exchange(shownLevel_, level) == level) return;
    if (level_)
        level_->setText(text("LEVEL", level));
    else
        icon_->setLevel(level);
}

void KovBattleCell::addExp(int gain) {
    gain_->setText(formatText("EXP+%d", {gain}));
    // The gain counts from the level and experience noted in init(), so it has to be the whole
    // gain of the battle.
    bar_->doUpEffect(start_, afterGain(start_, gain, rules_), kRunSeconds);
}
