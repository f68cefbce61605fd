/*
 * Builds the card once and refills it for whichever share it has to show. The bar drives the rest
 * through its callbacks: as it runs, onShown sets the level text and onLevelUp puts a badge, and
 * at times a flash, on overlay_. refresh shows a share at rest, while doUpEffect plays one step
 * from an old to a new experience.
 */
#include "Classes/bag/feeding/KovPackUseCellItem.h"

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/ItemUses.h"
#include "Classes/ui/icons/KovIcon.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr Point kIcon{28, 28}, kName{144, 106}, kLevel{144, 75}, kBar{128, 22}, kCount{370, 100};
constexpr Spot kBadge{{73, 48}, {0.5f, 0}, 1}, kFlash{{73, 73}};
constexpr float kNameWidth = 190, kBadgeRise = 50;
constexpr Lettering kCountLetters{30, {252, 238, 77}, 2};
constexpr float kCountStays = 0.3f, kCountGoes = 0.2f, kCountShrinksTo = 0.7f;

KovPackUseCellItem* KovPackUseCellItem::create(const LevelRules& rules) { return make<KovPackUseCellItem>(rules); }

static std::string wordsOnBar(Experience shown, bool isFull) {
    if (!isFull) return {};
    // A bar can also be full below the highest level, and then says something else.
    const bool isLast = shown.level >= KovProtagonistManager::sharedInstance()->getSoliderMaxLevel();
    return text(isLast ? "Prop_Format_3" : "Prop_Format_2");
}

bool KovPackUseCellItem::init(const LevelRules& rules) {
    KovMovableSprite::init();
    setImage(createPicture("Image/Prop/Prop_UseCell_N.png"), createPicture("Image/Prop/Prop_UseCell_S.png"));
    icon_ = KovIcon::create();
    place(this, icon_, {kIcon, {0, 0}});
    name_ = placeLabel(this, "", {24, kIceBlue}, {kName, {0, 0.5f}});
    Label* const level = placeLabel(this, "", {24, kBrightBlue}, {kLevel, {0, 0.5f}});
    count_ = placeLabel(this, "", kCountLetters, {kCount});

    bar_ = ExperienceBar::create(FillBar::kWide, rules);
    place(this, bar_, {kBar, {0, 0}});
    overlay_ = Node::create();
    addChild(overlay_);
    bar_->words = wordsOnBar;
    bar_->onShown = [level](Experience shown, bool) { level->setText(text("LEVEL", shown.level)); };
    bar_->onLevelUp = [this](bool shines) {
        floatLevelUp(overlay_, kBadge, kBadgeRise);
        if (shines) flashLevelUp(overlay_, kFlash);
    };
    return true;
}

void KovPackUseCellItem::refresh(const KovPackUseData& share) {
    stopAnimation();
    KovArms& soldier = *share.getpArms();
    icon_->setArms(&soldier);
    icon_->setStar(soldier.getnStar());
    name_->setText(soldier.getpBaseData() ? soldier.getpBaseData()->getsName() : "");
    fitWidth(name_, kNameWidth);
    // Taken from the share, because the soldier's own values don't include what was given since
    // the popup opened.
    bar_->show({share.getnLevel(), share.getnExp()});
}

void KovPackUseCellItem::stopAnimation() {
    overlay_->removeAllChildren();
    count_->stopAllActions();
    // Stopping the actions cuts off the step that would have hidden the count, so it is hidden
    // here.
    count_->setVisible(false);
}

void KovPackUseCellItem::doUpEffect(Experience from, Experience to, int useCount) {
    bar_->doUpEffect(from, to, kFeedingSeconds);
    // The count plays for 0.3 + 0.2 = 0.5 seconds, but a held card is fed again after 0.2. Without
    // this the earlier run would shrink and hide the new count. The scale is reset below because
    // that run may have stopped anywhere between 1 and 0.7.
    count_->stopAllActions();
    count_->setText(formatText("x%d", {useCount}));
    count_->setVisible(true);
    count_->setScale(1);
    count_->run(sequence({delay(kCountStays), scaleTo(kCountGoes, kCountShrinksTo),
                          engine::call([this] { count_->setVisible(false); })}));
}
