#include "tests/main/FreePlayerTest.h"

#include <algorithm>
#include <filesystem>

#include "Classes/Network/Request.h"
#include "Classes/battle/WayBack.h"
#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/framework/loading/KovResManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/pvp/arena/KovArenaManager.h"
#include "Classes/pvp/monster/KovRandomMosterManager.h"
#include "engine/app/PendingWork.h"
#include "engine/base/Clock.h"
#include "randommonster.pb.h"
#include "server/machinery/Tables.h"

using namespace engine;
using namespace RuvEntity;
using server::setting;

constexpr int kDrink = 105006;
constexpr int kFullStars = 3;

static KovProtagonistManager& me() { return *KovProtagonistManager::sharedInstance(); }
static int countOf(int item) { return KovPropManager::sharedInstance()->getPropById(item)->getnCount(); }

int FreePlayerTest::level() { return me().GetCommander()->getnLevel(); }
int FreePlayerTest::dollars() { return me().getnCoin(); }
int FreePlayerTest::gold() { return me().getnDiamond(); }
int FreePlayerTest::stamina() { return me().getpStamina()->getnCurrStamina(); }

int FreePlayerTest::power(int field) {
    int sum = me().GetCommander()->getnFight();
    for (const KovArms* soldier : armyFor(field)) sum += soldier->getnFight();
    return sum;
}

// --- his day ---

void FreePlayerTest::rest(int hour) {
    std::tm then = wallClock().local();
    if (then.tm_hour >= hour) ++then.tm_mday;
    then.tm_hour = hour;
    then.tm_min = 30;
    then.tm_isdst = -1;
    wallClock().advance(static_cast<double>(std::mktime(&then)) - wallClock().now());
    run(1.2f);
}

void FreePlayerTest::visit() {
    monsters_ = 0;
    purse_ = dollars();
    do {
        study();
        collect();
        spend();
    } while (!HasFailure() && (fightRival() || fightMonster() || fightElite() || fightForSupplies() || fightOn()));
    countFights();
}

static void closePopups() {
    while (scenes().getCurrentPopupLayer()) scenes().popPopupLayer();
}

void FreePlayerTest::ask(const std::function<void()>& request) {
    request();
    run(0.05f);
    until([] { return !scenes().isWaitingForAnswer(); });
    run(0.05f);  // news may follow the answer
    closePopups();
    countMoney();
}

void FreePlayerTest::countMoney() {
    tally.earned += std::max(0, dollars() - purse_);
    purse_ = dollars();
}

void FreePlayerTest::countFights() {  // with those of his lessons
    tally.won = tally.lost = 0;
    for (const Report& report : reports()) ++(report.result() == Report::AttackerWin ? tally.won : tally.lost);
}

void FreePlayerTest::study() {
    const std::set<int>& open = player().guides;
    if (std::includes(known_.begin(), known_.end(), open.begin(), open.end())) return;
    learn();
    known_ = open;
    countMoney();
}

// --- fights ---

// What a battle has loaded stays, and so do all effects: reading them anew would take most of the test's time.
void FreePlayerTest::keepFiles() {
    std::vector<std::string> files = scenes().getvNewResList(), news;
    for (const std::string folder : {"BombEffect", "Buffer", "Weiyan"}) {
        const std::string place = "Image/Animation/" + folder + "/";
        for (const auto& file : std::filesystem::directory_iterator(kResourceFolder + "/" + place)) {
            if (file.path().extension() == ".plist") files.push_back(place + file.path().filename().string());
        }
    }
    for (const std::string& file : files) {
        if (files_.insert(file).second) news.push_back(file);
    }
    KovResManager::sharedInstance()->loadMultiAsync(news, {}, nullptr, nullptr);
}

bool FreePlayerTest::fight(const std::function<void()>& challenge) {
    // In long frames, which the battle doesn't mind.
    const auto skipTo = [this](const std::function<bool()>& come) {
        constexpr int kLongest = 4000;
        for (int frames = 0; !come(); ++frames) {
            ASSERT_LT(frames, kLongest);
            PendingWork::wait(20);
            director().step(0.25f);
        }
    };
    battle().setbIsAutoBattle(level() >= setting("Battle_AutoOpenLevel"));
    battle().setbIsAddSpeed(level() >= setting("SetBattleSpeedLevel"));
    challenge();
    skipTo([] { return scenes().getCurrentSceneIndex() == KovLayerIndex::battleScene; });
    keepFiles();
    const size_t before = reports().size();
    skipTo([this] { return !tapTalk() && scenes().isLayerExist(KovLayerIndex::battleResult); });
    until([&] { return reports().size() > before; });
    run(0.1f);

    leaveBattle(battle().getnBattleType(), true);
    skipTo([] { return scenes().getCurrentSceneIndex() == KovLayerIndex::mainScene; });
    awaitScene(KovLayerIndex::mainScene);
    keepFiles();
    closePopups();
    scenes().popToView(KovLayerIndex::mainView);
    run(0.1f);
    countMoney();
    return reports().back().result() == Report::AttackerWin;
}

bool FreePlayerTest::fightRival() {
    const bool hasFight =
        arena().getnChallengeTimes() < arena().getnMaxChallengeTimes() && arena().getnCountDown() <= 0;
    if (level() < setting("ArenaOpenLevel") || !hasFight) return false;
    ask([] { arena().refreshEnemy(); });
    const std::vector<KovArenaEnemy> rivals = arena().getvEnemies();
    const auto isWeaker = [](const KovArenaEnemy& a, const KovArenaEnemy& b) { return a.nFight < b.nFight; };
    const auto weakest = std::min_element(rivals.begin(), rivals.end(), isWeaker);
    fight([&] { arena().challenge(weakest->nRank, weakest->sId, [] { ADD_FAILURE() << "he has moved"; }); });
    return true;
}

bool FreePlayerTest::fightMonster() {
    constexpr int kEnough = 2;  // in a visit: the next one comes a minute later
    if (!monsters().visitor() || ++monsters_ > kEnough) return false;
    fight([this] {
        request(owner, CMD_RANDOMMONSTER_CTS_CHALLENGE())
            .answer<CMD_BATTLE_STC_STARTPVEBATTLE>()
            .refusal<CMD_RANDOMMONSTER_STC_CHALLENGE>()
            .send();
    });
    return true;
}

// After a defeat he comes back stronger.
bool FreePlayerTest::dares(const KovBattleField& field) const {
    const auto defeat = defeats_.find(field.getnId());
    return defeat == defeats_.end() || power(field.getnId()) > defeat->second * 21 / 20;
}

// Only a defeat makes him think about whom to bring. Those needn't become stronger than who has lost.
bool FreePlayerTest::attack(KovBattleField& field) {
    const int id = field.getnId(), army = defeats_.count(id) ? id : kNoField;
    lineUp(army);
    const int before = power(army);
    if (fight([&] { campaign().challenge(field); })) {
        defeats_.erase(id);
    } else {
        const bool hasOthers = army == kNoField && armyFor(id) != armyFor(kNoField);
        defeats_[id] = hasOthers ? before * 4 / 5 : before;
    }
    return true;
}

bool FreePlayerTest::sweep(const KovBattleField& field) {
    if (field.getnCurStars() < kFullStars || countOf(setting("ChapterSweepItem")) == 0) return false;
    ask([&] { campaign().sweep(field, SweepType::once, SweepCost::items); });
    ++tally.swept;
    return true;
}

bool FreePlayerTest::fightElite() {
    for (const KovChapter* chapter : campaign().chaptersOf(KovChapterType::elite)) {
        for (KovBattleField* field : chapter->fields) {
            const bool isOpen = chapter->isOpen() && field->isOpen() && field->triesLeft() > 0;
            if (!isOpen || stamina() < field->getnActionCost()) continue;
            if (sweep(*field) || (dares(*field) && attack(*field))) return true;
        }
    }
    return false;
}

bool FreePlayerTest::fightForSupplies() {
    if (level() < setting("ResourceOpenLevel") || stamina() < setting("DupResUseStaminaWon")) return false;
    for (const KovDungeon& dungeon : campaign().dungeonsOf(DungeonType::resource)) {
        const bool isOpen = dungeon.getbOpen() && level() >= dungeon.getnLimitLevel();
        KovBattleField& easiest = *dungeon.difficulties.front();
        if (isOpen && dungeon.getnCurChallenge() < dungeon.getnMaxChallenge() && dares(easiest)) return attack(easiest);
    }
    return false;
}

// Of the fields that he knows he takes the latest of those that drop most of what he lacks.
bool FreePlayerTest::fightOn() {
    if (stamina() < setting("ChapterNormalUseStamina")) {
        if (countOf(kDrink) > 0) return ask([] { KovPropManager::sharedInstance()->useNormalProp(kDrink, 1); }), true;
        return false;
    }
    const std::set<int> wanted = wishes();
    KovBattleField* known = nullptr;
    int64_t most = 0;
    for (const KovChapter* chapter : campaign().chaptersOf(KovChapterType::normal)) {
        for (KovBattleField* field : chapter->fields) {
            if (field->curStatus() != BFStatus::passed) {
                if (chapter->isOpen() && field->isOpen() && dares(*field)) return attack(*field);
                break;
            }
            const auto& drops = field->getpDrop()->props;
            const int64_t useful = std::count_if(
                drops.begin(), drops.end(), [&](const KovPropTemplate* drop) { return wanted.count(drop->getnId()); });
            const bool isBetter = field->getnType() == BFType::repeatable && useful >= most;
            if (isBetter && dares(*field)) known = field, most = useful;
        }
    }
    return known && (sweep(*known) || attack(*known));
}
