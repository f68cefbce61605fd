// What the buttons of a field's detail do, and what they refuse, in the order in which the player hears of it.
#include <algorithm>

#include "Classes/battle/FormationStore.h"
#include "Classes/campaign/map/KovBFDetailLayer.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/KovRechargeManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"

// Compared for equality in canSweep(), so one or two stars are not enough.
constexpr int kStarsToSweep = 3;

static int setting(const char* name) { return KovJsonManager::getGlobalConfig(name).i(); }

// Each of these three tells the player what he lacks.

static bool hasStamina(int cost) {
    // Like the two below it, this opens the box that leads to a remedy before it returns false, so
    // the caller just has to stop.
    if (KovProtagonistManager::sharedInstance()->getpStamina()->getnCurrStamina() >= cost) return true;
    KovSelectBox::showGoToStamina();
    return false;
}

static bool hasGold(int price) {
    // The price in gold is held against getnDiamond().
    if (KovProtagonistManager::sharedInstance()->getnDiamond() >= price) return true;
    KovSelectBox::showGoToRecharge(text("LACK_OF_GOLD"));
    return false;
}

static bool isVip(int level, const char* refusal) {
    if (KovRechargeManager::sharedInstance()->getnVipCurrentLevel() >= level) return true;
    KovSelectBox::showGoToVIP(text(refusal, level));
    return false;
}

bool KovBFDetailLayer::isElite() const {
    // A dungeon's field has no chapter, so the pointer is tested first and the answer there is no.
    return field_->getpChapter() && field_->getpChapter()->getnType() == KovChapterType::elite;
}

bool KovBFDetailLayer::canSweep() const { return field_->getpChapter() && field_->getnCurStars() == kStarsToSweep; }

// A level that is too low is told before missing tries. Tries count just for elite fields and
// dungeons, and a maximum of 0 means no limit. A normal chapter's field is thus held back by level
// alone.
std::string KovBFDetailLayer::whyNotNow() const {
    if (!field_->isRequiredLevelReached()) return text("Dung_Locked_CommandLv", field_->getnRequiredLevel());
    const bool hasLimit = (isElite() || field_->getpDungeon()) && field_->getnMaxChallenge() > 0;
    return hasLimit && field_->triesLeft() == 0 ? text("Dung_Warning_1") : "";
}

int KovBFDetailLayer::fightsOf(SweepType type) const {
    if (type == SweepType::once) return 1;
    // A series uses up what an elite field has left, so 3 tries left make 3 fights and none make
    // 0. Normal fields take the number from the settings.
    return isElite() ? field_->triesLeft() : setting("ChapterSweepCount");
}

int KovBFDetailLayer::sweepItems() {
    const KovProp* const item = KovPropManager::sharedInstance()->getPropById(setting("ChapterSweepItem"));
    // An item the player doesn't have counts as 0 and sends payForSweep() on to gold.
    return item ? item->getnCount() : 0;
}

// --- fighting ---

// A dungeon's stamina has been tested on the way here.
void KovBFDetailLayer::onBattleButton(Way way) {
    const bool isOfChapter = field_->getpChapter() != nullptr;
    if (!isOfChapter && !field_->getpDungeon()) return;
    // The reason comes before the stamina, so nobody is sent to get stamina for a field that is
    // closed to him anyway. The sound waits until both tests are passed.
    if (const std::string why = whyNotNow(); !why.empty()) return KovWarningBox::show(why);
    if (isOfChapter && !hasStamina(field_->getnActionCost())) return;
    play(UiSound::ok);
    if (way == Way::fight) return campaign().challenge(*field_);
    // The handler takes the field's pointer and not this view, so it doesn't need the detail to
    // exist when the formation is done.
    features().formation({isOfChapter ? BattleType_Formation::chapter : BattleType_Formation::dungeon,
                          generalFormation(), field_->getsGoImage(),
                          [field = field_](KovBaseView&) { campaign().challenge(*field); }});
}

// --- sweeping ---

void KovBFDetailLayer::onSweepButton() { payForSweep(SweepType::once); }

void KovBFDetailLayer::onSweepMultiButton() {
    if (isVip(setting("ChapterSweepVipLevel"), "Dung_Format_18")) payForSweep(SweepType::series);
}

// With items where there are enough for all fights, else with gold alone.
void KovBFDetailLayer::payForSweep(SweepType type) {
    // Stamina, items and gold are each tested for the whole series. With 5 fights at 6 stamina he
    // needs 30; 5 items pay for it, but with 4 the items stay untouched and gold pays for all 5.
    const int fights = fightsOf(type);
    if (const std::string why = whyNotNow(); !why.empty()) return KovWarningBox::show(why);
    if (!hasStamina(field_->getnActionCost() * fights)) return;
    if (sweepItems() >= fights) return sweep(type, SweepCost::items);
    if (!isVip(setting("ChapterSweepGoldVip"), "Dung_Format_23")) return;
    // The handler keeps the number of fights named in the question, so that onSweepConfirm() can
    // compare it with the number at the time of the answer.
    KovSelectBox::create(text("Dung_Format_17", setting("ChapterSweepGold") * fights),
                         {this, [this, type, fights] { onSweepConfirm(type, fights); }});
}

void KovBFDetailLayer::onSweepConfirm(SweepType type, int fights) {
    // Starting over repeats the tests and, if it still comes to gold, asks again with the new
    // price.
    if (fights != fightsOf(type)) return payForSweep(type);  // a new day has made the series longer than he agreed to
    if (hasGold(setting("ChapterSweepGold") * fights)) sweep(type, SweepCost::gold);
}

void KovBFDetailLayer::sweep(SweepType type, SweepCost cost) {
    play(UiSound::ok);
    // The wanted item travels along for the message about the result.
    campaign().sweep(*field_, type, cost, wanted_);
}

// --- buying tries ---

void KovBFDetailLayer::onBuyButton() {
    // Prices are counted from 1: with 2 purchases behind him he is asked for the price of the
    // third. At the limit he is led to VIP instead of being asked.
    const int bought = field_->getnEliteBuyTimes();
    if (bought >= KovRechargeManager::sharedInstance()->getMaxEliteBuyCount())
        return KovSelectBox::showGoToVIP(text("Dung_Format_9", bought));
    KovSelectBox::create(text("Dung_Format_8", campaign().getEliteBuyCost(bought + 1), bought),
                         {this, [this] { onBuyConfirm(); }});
}

void KovBFDetailLayer::onBuyConfirm() {
    if (field_->triesLeft() > 0) return;  // a new day has brought them back while he was asked
    // The price is worked out again from the present count, not carried over from the question.
    if (hasGold(campaign().getEliteBuyCost(field_->getnEliteBuyTimes() + 1)))
        campaign().buyEliteChallengeTimes(field_->getnId());
}
