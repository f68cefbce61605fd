// What he fetches, and what he does with it.
#include <algorithm>

#include "Classes/battle/FormationStore.h"
#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/economy/draw/KovTakeCardManager.h"
#include "Classes/economy/events/KovActivityManager.h"
#include "Classes/economy/factory/KovDollarFactoryManager.h"
#include "Classes/economy/shop/KovShopManager.h"
#include "Classes/economy/signin/KovSignManager.h"
#include "Classes/economy/tasks/KovTaskManager.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/ItemUses.h"
#include "Classes/player/items/KovEquipManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/social/mail/KovMailManager.h"
#include "common.pb.h"
#include "server/machinery/Tables.h"
#include "tests/main/FreePlayerTest.h"

using namespace RuvEntity;
using server::setting;

// Does the player's housekeeping between fights, sending its requests to the game's managers
// through `ask`. `collect` claims what is ready and ends with the boxes and junk in the bag.
// `spend` gathers possible upgrades round by round, each as a price and an action, buys the
// cheapest, and closes with manuals and the lineup. `armyFor` and `pupils` settle which soldiers
// this is for, so a change in how they choose shows in what is worn, bought, fed and sent out. The
// fields in `defeats_` widen that circle, each by its own army.
constexpr int kManuals[] = {105002, 105003, 105004};
constexpr int kSniper = 102008, kHowitzer = 102009, kRhino = 102010;
constexpr int kBoxes[] = {105007, 105008, 105009, 105010}, kJunk[] = {105011, 105012, 105013};

static KovProtagonistManager& me() { return *KovProtagonistManager::sharedInstance(); }
static KovPropManager& bag() { return *KovPropManager::sharedInstance(); }
static KovCommandManager& abilities() { return *KovCommandManager::sharedInstance(); }
static KovEquipManager& equipment() { return *KovEquipManager::sharedInstance(); }
static KovShopManager& shops() { return *KovShopManager::sharedInstance(); }
static int countOf(int item) { return bag().getPropById(item)->getnCount(); }

// --- fetching ---

void FreePlayerTest::fetch(std::vector<KovTask*> tasks) {
    // The list came by value, so the loop walks its own copy of the pointers even if a claim
    // changes the manager's list. The tasks themselves are not copied.
    for (const KovTask* task : tasks) {
        if (task->getnStatus() == KovTaskStatus::finished)
            ask([task] { KovTaskManager::sharedInstance()->fetchReward(task->getnId()); });
    }
}

void FreePlayerTest::collect() {
    KovSignManager& calendar = *KovSignManager::sharedInstance();
    if (calendar.getnTodayStatus() == KovSignStatus::due) ask([&] { calendar.onDoSign_Req(); });
    // One request covers the whole mailbox, and it goes out only if at least one letter carries
    // rewards.
    const std::vector<MailInfo> letters = mails().getvMailList();
    if (std::any_of(letters.begin(), letters.end(), [](const MailInfo& letter) { return letter.rewards_size() > 0; }))
        ask([] { mails().onReceiveReward_Req(""); });

    const KovTaskManager& tasks = *KovTaskManager::sharedInstance();
    // Only the main tasks wait for a level; the daily ones are looked through from the start.
    if (level() >= setting("TaskOpenLevel")) fetch(tasks.getvMainTask());
    fetch(tasks.getvDailyTask());
    const KovActivityManager& events = *KovActivityManager::sharedInstance();
    for (const KovActivity& event : events.getvActivities()) {
        // An event that counts by day keeps its tasks in a sub-activity, and there may be none for
        // now, hence the null test below. Other events hold their tasks themselves.
        const KovActivity* const shown = event.countsByDay() ? event.getValidSubActivity() : &event;
        if (event.isValid() && shown && event.getnType() != KovActivityType::firstRecharge) fetch(shown->getvTasks());
    }
    for (const KovActivityTab& page : events.getvNewServerTabs()) {
        if (page.isOpen()) fetch(page.getvTasks());
    }
    fetch(events.getvNewServerTasks());
    // Emptying the bag comes last, so that boxes won from tasks, chests or draws are opened in the
    // same round.
    openChests();
    draw();
    empty();
}

void FreePlayerTest::openChests() {
    for (const KovChapterType type : {KovChapterType::normal, KovChapterType::elite}) {
        for (const KovChapter* chapter : campaign().chaptersOf(type)) {
            // The server is asked by chapter and by the chest's place in this list, counted from
            // 0, so the index has to be kept along with the chest.
            for (size_t place = 0; place < chapter->chests.size(); ++place) {
                const KovChapterReward& chest = chapter->chests[place];
                if (!chest.getbFetched() && chapter->getCurStars() >= chest.getnRequiredStars())
                    ask([&] { campaign().fetchReward(chapter->getnId(), static_cast<int>(place)); });
            }
        }
    }
}

// What is free. The factory's first dollars cost next to nothing.
void FreePlayerTest::draw() {
    if (level() < setting("LotteryOpenLevel")) return;
    for (const KovBoxType box : {KovBoxType::yellow, KovBoxType::blue}) {
        if (draws().getLotteryConfigByType(oneDrawOf(box))->isFree())
            ask([box] { draws().onTakeCard_Req(oneDrawOf(box), false); });
    }

    KovDollarFactoryManager& factory = *KovDollarFactoryManager::sharedInstance();
    // The cost count must still be 0, so this asks for the first purchase only; once it has risen,
    // the factory is left alone until the count is 0 again.
    const bool isOpen = level() >= setting("DollarFactoryOpenLevel") && factory.getnCostCount() == 0;
    if (isOpen && gold() >= factory.priceOf(DollarFactoryType::once))
        ask([&] { factory.onDollarFactory_Req(DollarFactoryType::once); });
}

void FreePlayerTest::empty() {
    for (const int box : kBoxes) {
        // The whole stack goes in one request. A count of 0 is false here, so an item he lacks
        // causes none.
        if (const int count = countOf(box)) ask([=] { bag().useNormalProp(box, count); });
    }
    // Runs after the boxes, so junk that came out of them is thrown away too.
    for (const int item : kJunk) {
        if (const int count = countOf(item)) ask([=] { bag().removeProp(item, count); });
    }
}

// --- the army ---

// Whom he takes the descriptions of these fields to ask for.
bool FreePlayerTest::isAskedFor(const KovArms& soldier, int field) {
    // The groups overlap: a tank answers to both armour and shells, a medic to both shells and
    // those on foot.
    static const std::set<int> armour{kTank, kHowitzer, kRhino}, onFoot{kRifleman, kMedic, kGunner, kSniper},
        shells{kRocketeer, kMedic, kTank, kHowitzer};
    static const std::map<int, std::set<int>> asked{{1410201, armour}, {1410203, armour}, {1410205, onFoot},
                                                    {1420101, shells}, {1420102, armour}, {1420103, armour}};
    const auto found = asked.find(field);
    // A field that isn't listed, `kNoField` among them, asks for nobody, and strength alone then
    // decides in `armyFor`.
    return found != asked.end() && found->second.count(soldier.getnTemplateId());
}

// As many as a formation holds: those who are asked for, then the strongest.
std::vector<KovArms*> FreePlayerTest::armyFor(int field) {
    // Sorts a copy; the manager's own order of soldiers stays as it was.
    std::vector<KovArms*> all = me().GetArms(), chosen;
    // Pairs compare their first halves first, and true is greater than false. Someone asked for
    // with a strength of 300 thus comes before someone else with 900; strength counts only within
    // each group.
    std::stable_sort(all.begin(), all.end(), [field](const KovArms* a, const KovArms* b) {
        return std::pair(isAskedFor(*a, field), a->getnFight()) > std::pair(isAskedFor(*b, field), b->getnFight());
    });
    std::map<int, size_t> inRow;
    for (KovArms* soldier : all) {
        // The row's counter rises even for a soldier who is turned down. That does no harm, as a
        // full row stays full: with a limit of 3, the fourth makes it 4 and the fifth 5, and both
        // are refused. Weaker soldiers of another row can still fill the places left.
        const bool hasPlace = chosen.size() < Lineup::kMostSoldiers &&
                              ++inRow[soldier->getpBaseData()->getnSpace()] <= Lineup::kMostInRow;
        if (hasPlace) chosen.push_back(soldier);
    }
    return chosen;
}

// Those of each army that he needs, the hindmost first.
std::vector<KovArms*> FreePlayerTest::pupils() const {
    // Starts from the general army and adds the specialists of each field that has beaten him, so
    // soldiers too weak for everyday fights still get gear and manuals. Whoever is in several
    // armies appears once.
    std::vector<KovArms*> all = armyFor(kNoField);
    for (const auto& [field, _] : defeats_) {
        for (KovArms* soldier : armyFor(field)) {
            if (std::find(all.begin(), all.end(), soldier) == all.end()) all.push_back(soldier);
        }
    }
    // Being stable, the sort leaves soldiers of equal level in the order above, the general army
    // ahead of the specialists.
    std::stable_sort(all.begin(), all.end(), [](auto* a, auto* b) { return a->getnLevel() < b->getnLevel(); });
    return all;
}

template <class Visit>
static void visitGear(const std::vector<KovArms*>& soldiers, const Visit& visit) {
    // Slots count from 1 up to and including `kSlots`. Each piece is passed by reference, so every
    // slot in that range must have an object, whether or not anything is worn there.
    for (KovArms* soldier : soldiers) {
        for (int slot = 1; slot <= KovEquipManager::kSlots; ++slot) visit(*soldier, *soldier->getEquipByIndex(slot));
    }
}

void FreePlayerTest::dress() {
    // The state is read just before each request, so a piece that an earlier answer has changed is
    // judged as it is now.
    visitGear(pupils(), [this](KovArms& soldier, KovEquip& piece) {
        if (piece.getnState() == EquipState::held) ask([&] { me().onSoldierPutOn_Req(piece, soldier); });
    });
}

static bool isHungry(const KovArms& soldier) { return soldier.getnLevel() < abilities().getCurrentSoldierMaxLevel(); }

void FreePlayerTest::feed() {
    // The pupils are picked anew for each kind of manual, so levels gained from one kind change
    // who comes first for the next.
    for (const int id : kManuals) {
        const KovProp& manual = *bag().getPropById(id);
        for (const KovArms* soldier : pupils()) {
            if (manual.getnCount() == 0 || !isHungry(*soldier) || level() < manual.getnUseLevel()) continue;
            // Enough for one level, rounded up by the extra 1. With 750 points missing and 200 a
            // manual, 750 / 200 + 1 = 4, which give 800. An exact fit takes one more than it must:
            // 800 missing makes 5.
            const int need = (soldier->getnCurLvMaxExp() - soldier->getnExp()) / manual.getnActionValue() + 1;
            KovSoldierExpUseData meal;
            meal.setpProp(&manual);
            meal.setnSrcCount(manual.getnCount());
            // This is what stays in the bag, not what is eaten. Of 10 manuals with 4 needed, 6
            // remain; of 3, the difference would be -1, so 0 remain and all are used.
            meal.setnCount(std::max(0, manual.getnCount() - need));
            ask([&] { bag().soldierUseProp({meal}, soldier->getsInstanceID()); });
        }
    }
}

template <class T>
static bool areSame(std::vector<T> a, std::vector<T> b) {
    // Compares without regard to order, but with regard to repeats. The sizes must be tested
    // first, because this form of `is_permutation` takes the second range to be at least as long
    // as the first.
    return a.size() == b.size() && std::is_permutation(a.begin(), a.end(), b.begin());
}

void FreePlayerTest::lineUp(int field) {
    // The test fails if the formation turns down what was saved.
    const auto saved = [](bool isAccepted) { EXPECT_TRUE(isAccepted); };
    const Lineup now = generalFormation()->read();
    Lineup best;
    // The form he already has is kept; only soldiers and skills are chosen anew.
    best.form = now.form;
    for (KovArms* soldier : armyFor(field)) {
        constexpr int kSky = 0;
        (soldier->getpBaseData()->getnSpace() == kSky ? best.sky : best.ground).push_back(soldier->getsInstanceID());
    }
    // Saved only if the members differ. The same soldiers in another order of strength cause no
    // request.
    if (!areSame(now.soldiers(), best.soldiers())) ask([&] { generalFormation()->saveUnits(best, saved); });

    // Skills are taken in the order the manager lists them until the lineup is full; the rest are
    // not compared.
    for (const KovScienceSkill* skill : abilities().GetCanUseScienceSkill()) {
        if (best.skills.size() < Lineup::kMostSkills) best.skills.push_back(skill->getnSkillIndex());
    }
    if (!areSame(now.skills, best.skills)) ask([&] { generalFormation()->saveSkills(best.skills, saved); });
}

// --- spending ---

static std::map<int, int> materialsOf(const KovProp& item) {
    std::map<int, int> needs;  // a recipe may name one twice
    // Names and counts are parallel lists. If one material stands there twice, with 2 and 3, the
    // sum is 5; checked one by one, 3 in the bag would wrongly seem enough.
    for (size_t i = 0; i < item.vMaterialProps.size(); ++i)
        needs[item.vMaterialProps[i]->getnId()] += item.vMaterialCounts[i];
    return needs;
}

static bool isWearable(const KovArms& soldier, const KovEquip& piece) {
    return piece.getnState() != EquipState::worn && soldier.getnLevel() >= piece.getpBaseData()->getnLimitLevel();
}

std::set<int> FreePlayerTest::wishes() const {
    std::set<int> items;
    // A piece is wished for both whole and in parts, but only the parts he is short of: with 5
    // needed, 3 in the bag make the material a wish and 5 don't.
    visitGear(pupils(), [&](const KovArms& soldier, const KovEquip& piece) {
        const KovProp* const item = bag().getPropByEquipId(piece.getnTemplateId());
        if (!item || !isWearable(soldier, piece)) return;
        items.insert(item->getnId());
        for (const auto& [material, need] : materialsOf(*item)) {
            if (countOf(material) < need) items.insert(material);
        }
    });
    for (const KovArms* soldier : pupils()) {
        // The item for the next star is wished for however many he has.
        items.insert(me().GetStarTemplate(soldier->getnTemplateId(), soldier->getnStar())->getnItemId());
        if (isHungry(*soldier)) items.insert(std::begin(kManuals), std::end(kManuals));
    }
    return items;
}

namespace {

// The action runs after the function that added it has returned, so it must capture ids, copies or
// pointers to the game's data, never references to locals.
struct Upgrade {
    int price;  // in dollars
    std::function<void()> buy;
};
using Upgrades = std::vector<Upgrade>;

void addSoldiers(Upgrades& all, const std::vector<KovArms*>& pupils) {
    for (const SolrBaseSoldier* kind : me().GetToRecruitSoldier()) {
        const int id = kind->getnSoldierId();
        // Recruiting takes the items of the star that this kind starts with.
        const KovSolrSoldierStar& star = *me().GetStarTemplate(id, kind->getnSrcStar());
        if (countOf(star.getnItemId()) >= star.getnItemCount())
            all.push_back({star.getnMoney(), [id] { me().onAddSoldier_Req(id); }});
    }
    for (KovArms* soldier : pupils) {
        const std::string guid = soldier->getsInstanceID();
        const int id = soldier->getnTemplateId(), star = soldier->getnStar();
        const int handbooks = me().getStarUpNeedCount(id, star);
        // Without the test for more than 0, a soldier who needs no handbooks would pass with an
        // empty bag.
        if (handbooks > 0 && countOf(me().GetStarTemplate(id, star)->getnItemId()) >= handbooks)
            all.push_back({me().getStarUpNeedMoney(id, star), [guid] { me().onSoldierStarUp_Req(guid); }});
        int worn = 0;
        for (int slot = 1; slot <= KovEquipManager::kSlots; ++slot)
            worn += soldier->getEquipByIndex(slot)->getnState() == EquipState::worn;
        // A higher quality needs every slot filled and a next quality to exist. The price is the
        // one noted at the present quality.
        if (worn == KovEquipManager::kSlots && me().getSolrSoldierQuality(id, soldier->getnQuality() + 1))
            all.push_back({soldier->getpSoldierQuality()->getnMoney(), [guid] { me().onSoldierQualityUp_Req(guid); }});
    }
}

void addGear(Upgrades& all, const std::vector<KovArms*>& pupils) {
    visitGear(pupils, [&](const KovArms& soldier, const KovEquip& piece) {
        const KovProp* const item = bag().getPropByEquipId(piece.getnTemplateId());
        if (!item || !isWearable(soldier, piece)) return;
        const std::map<int, int> needs = materialsOf(*item);
        const auto isThere = [](const auto& need) { return countOf(need.first) >= need.second; };
        // `all_of` is true for an empty list, so a piece without a recipe has to be ruled out
        // first. A piece made here is put on by `dress` in the next round, once it shows as held.
        if (!needs.empty() && std::all_of(needs.begin(), needs.end(), isThere))
            all.push_back({item->getnExchangePrice(), [item] { bag().exchangeProp(item->getnId(), 1); }});
    });
}

void addCommander(Upgrades& all) {
    const int level = me().GetCommander()->getnLevel();
    for (const KovScienceSkill* skill : abilities().GetCanUseScienceSkill()) {
        const KovScienceTempSkill *now = skill->getpTempSkill(), *next = skill->getpNextTempSkill();
        // The level comes from the next stage, while points and price come from the present one.
        // At the last stage `next` is null, and the test stops before reading it.
        const bool isOpen = level >= setting("OpenUpSkillLevel") && next && level >= next->getnUpgradeLevel();
        if (isOpen && abilities().getnSkillPoint() >= now->getnLvUpPoint())
            all.push_back({now->getnLvupCoin(), [now] { abilities().onCMDSkillUp_Req(now->getnTempSkillId()); }});
    }
    for (int slot = 1; KovCommandManager::isEquipOpen() && slot <= KovEquipManager::kSlots; ++slot) {
        if (equipment().getCMDEquipStatusByIndex(slot) == CMD_Equip_Status::strengthen) {
            const int price = equipment().GetEquipByIndex(slot)->getpBaseData()->getnCoin();
            all.push_back({price, [slot] { equipment().onEquipUpdate_Req(slot); }});
        }
        // Costs no dollars, so it comes before everything that has a price.
        if (equipment().getCMDEquipPointStatusByIndex(slot) == CMD_Equip_Status::advance)
            all.push_back({0, [slot] { equipment().onEquipAdvance_Req(slot); }});
    }
}

void addGoods(Upgrades& all, std::set<int> wanted) {
    const KovShop* const shop = shops().getShopById(kGeneralShop);
    if (!shop) return;
    // Added to this function's own copy, so the caller's wishes stay as they were.
    wanted.insert(setting("ChapterSweepItem"));
    for (const KovShopProp& good : shop->getvShopPropList()) {
        const int place = good.getnPosition();
        // Only goods for dollars count. What has been bought drops out of the next round's list,
        // which lets `spend` come to an end.
        if (!good.getbPurchased() && good.getnCurrencyType() == Coin && wanted.count(good.getnTemplateId()))
            all.push_back({good.getnCostValue(), [place] { shops().onBuyItem_Req(kGeneralShop, place); }});
    }
}

}  // namespace

// The cheapest first, until nothing is left that he could have now.
void FreePlayerTest::spend() {
    // The list is rebuilt after each purchase, since one may use up materials that another counted
    // on. With 500 dollars and offers at 200 and 400, he buys the first, has 300 left and stops.
    // If the cheapest is too dear, so are the others. A failed check ends the loop as well.
    while (!HasFailure()) {
        study();  // of a lesson that has just opened
        dress();
        Upgrades all;
        addSoldiers(all, pupils()), addGear(all, pupils()), addCommander(all), addGoods(all, wishes());
        const auto next = std::min_element(all.begin(), all.end(),
                                           [](const Upgrade& a, const Upgrade& b) { return a.price < b.price; });
        if (next == all.end() || next->price > dollars()) break;
        const int before = dollars();
        ask(next->buy);
        // Relies on `ask` returning only when the new balance is in.
        EXPECT_EQ(before - dollars(), next->price) << "not what the game had said";
        ++tally.upgrades;
    }
    // Comes after the shopping, so that manuals just bought are eaten and the lineup is chosen by
    // the strengths that result.
    feed();
    lineUp(kNoField);
}
