// Battles of every source from their start to the way back, and what the server is told of them.
#include <algorithm>
#include <climits>
#include <set>

#include "Classes/framework/text/Text.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/boxes/KovErrorBox.h"
#include "engine/base/Notifications.h"
#include "server/player/Units.h"
#include "tests/battle/BattleTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kAirStrike = 960201001, kFirstField = 1410001, kDeadly = 1'000'000;

class BattleFlowTest : public BattleTest {
protected:
    void start(BattleSourceType source, const Rival& soldier) {
        const bool isPvp = source == BST_Area || source == BST_Tower || source == BST_Mining;
        // The commander gets the soldier's health and attack, so one Rival sets how hard the whole
        // side is. An empty one makes both fall at the first hit.
        const Rival boy{kBoy, soldier.hp, soldier.attack};
        isPvp ? startBattle(pvpStart(source, boy, {soldier}, {kAirStrike}))
              : startBattle(pveStart(source, {{soldier}}));
    }

    void goBack() {
        playScript(R"(tap "Public_V2_Btn_Huang_N.png")");
        awaitScene(KovLayerIndex::mainScene);
    }

    // In long frames, which the battle doesn't mind.
    void skip(int seconds) {
        for (int i = 0; i < seconds * 4; ++i) director().step(0.25f);
    }

    static size_t armySize() { return battle().ownSide().all().size(); }
};

}  // namespace

TEST_F(BattleFlowTest, EachSourceIsFoughtReportedAndLeftByItsOwnWay) {
    const struct {
        BattleSourceType source;
        BattleType type;
        bool listsOwn;
        // The two rivals listed are the commander and his one soldier. Waves of monsters are not
        // listed among the attackers.
        int rivalsListed, stars;
        const char* wayBack;
    } cases[] = {{BST_Chapter, BattleType::chapter, true, 0, 3, "shop"},
                 {BST_DupRes, BattleType::dungeon, true, 0, 3, "shop"},
                 {BST_Random, BattleType::monster, false, 0, 0, "shop"},
                 {BST_Area, BattleType::arena, true, 2, 3, "arenashop"},
                 {BST_Tower, BattleType::tower, true, 2, 3, "towershop"},
                 {BST_Mining, BattleType::mine, true, 2, 3, "mineshop"}};
    getReady();
    // Collects the calls in their order: "arenashop" means that the arena's own way back came
    // first and the check for the shop after it. A tower left without a report would add "?" and
    // fail the comparison.
    std::string way;
    notifications().observe(owner, "MSG_SHOP_CheckTemporaryShop", [&](Object*) { way += "shop"; });
    features().backFromArena = [&] { way += "arena"; };
    features().backFromTower = [&](bool hasReported) { way += hasReported ? "tower" : "?"; };
    features().backFromMine = [&] { way += "mine"; };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.source);
        start(one.source, {});
        EXPECT_EQ(battle().getnBattleType(), one.type);
        awaitResult();
        const Report report = reports().back();
        EXPECT_EQ(report.battleguid(), "made up");
        EXPECT_EQ(report.result(), Report::AttackerWin);
        EXPECT_EQ(report.star(), one.stars);
        EXPECT_EQ(report.attackers_size(), (one.listsOwn ? armySize() : 0) + one.rivalsListed);
        EXPECT_EQ(report.defenders_size(), 0);
        EXPECT_EQ(report.attackerskills_size(), 4);
        // The bool counts as 1 or 0. The mine's start carries a rival skill too, yet its report is
        // expected to list none.
        EXPECT_EQ(report.defenderskills_size(), one.source == BST_Area || one.source == BST_Tower);
        EXPECT_EQ(report.attackerenegy(), commander().getnCurEnergy());
        goBack();
        // The exchange also empties the string, so that each case begins with a clean record.
        EXPECT_EQ(std::exchange(way, ""), one.wayBack);
        EXPECT_EQ(views(), std::vector{KovLayerIndex::mainView});
    }
    EXPECT_EQ(reports().size(), std::size(cases));
}

TEST_F(BattleFlowTest, ThreeWavesOfARealFieldWithStoriesDropsAndABoss) {
    constexpr int kLastOfIron = 1410206;
    for (const Size screen : {Size{1136, 640}, Size{2048, 1536}}) {
        const std::string size = std::to_string(static_cast<int>(screen.width));
        enterCity(screen);
        const auto known = features().currentField;
        // The old function is captured by value, because a wrapper that asked features() again
        // would call itself. The field is reported with 0 stars in both rounds, whatever the first
        // fight has won.
        features().currentField = [known] {
            std::optional<FieldFacts> field = known();
            return field->stars = 0, field;
        };
        challenge(kLastOfIron);
        until([] { return scenes().getCurrentPopupLayer(); }, 10);
        playScript("wait 0.4 \n shot story" + size + ".png");
        for (int wave = 0; wave < 3; ++wave) {
            // The index counts from 0 while the screen counts from 1, so wave 0 is awaited as
            // "1/3".
            until([&] { return battle().getnBatchIndex() == wave; }, 100);
            awaitFight();
            playScript("until \"" + std::to_string(wave + 1) + "/3\" \n wait 2.5 \n shot wave" +
                       std::to_string(wave + 1) + "_" + size + ".png");
        }
        EXPECT_TRUE(battle().getvAllRivalUnits().front()->isGiant());
        awaitResult();
        EXPECT_EQ(reports().back().result(), Report::AttackerWin);
    }
}

TEST_F(BattleFlowTest, TheCommanderWalksInFirstAndEachWaveBringsEnergyAndAFullClock) {
    // The first wave falls at a single hit, so the change comes soon. The second is tough enough
    // to be still there when clock and places are checked.
    startBattle(pveStart(BST_DupRes, {{{}}, {{kRifleman, kTough}}}));
    const auto isOnCell = [](const KovBattleUnit* unit) {
        return unit->position() == BattleGridManager::GetPointFromGrid(battle().getnBatchIndex(), unit->cell());
    };
    const auto& own = battle().getvAllSelfUnits();
    until([&] { return isOnCell(&commander()); });
    // Counted at the moment when the commander has arrived: he is the one on his cell, and the
    // others are still on their way.
    EXPECT_EQ(std::count_if(own.begin(), own.end(), isOnCell), 1);

    until([] { return battle().getbIsBatchChanging(); }, 20);
    // The next wave begins about one second into the change: at 0.95 the index is still the old
    // one, and by 1.05 the energy has come. It is compared with "at least", as other gains may
    // fall into the same moment.
    run(0.95f);
    const int energy = commander().getnCurEnergy();
    EXPECT_EQ(battle().getnBatchIndex(), 0);
    run(0.1f);
    EXPECT_GE(commander().getnCurEnergy(), energy + commander().getnEnergyWaveCount());
    awaitFight();
    EXPECT_TRUE(shows("01:30"));
    EXPECT_TRUE(std::all_of(own.begin(), own.end(), isOnCell));
}

TEST_F(BattleFlowTest, ALossHasNoStarsAndTheFallenNoHealth) {
    prepare(5);
    // A million of attack against a weak army, so the loss comes by defeat and not by the clock.
    start(BST_Chapter, {kGunship, kTough, kDeadly});
    awaitResult();
    const Report report = reports().back();
    EXPECT_EQ(report.result(), Report::AttackerLose);
    EXPECT_FALSE(report.has_star());
    EXPECT_EQ(report.attackers_size(), armySize());
    for (const BattleElementStatus& unit : report.attackers()) EXPECT_EQ(unit.currenthp(), 0u);
}

TEST_F(BattleFlowTest, TimeRunsOutAsALossButInTheTowerAsAWinThatNobodySurvives) {
    for (const BattleSourceType source : {BST_Mining, BST_Tower}) {
        start(source, {kTank, kTough});
        awaitFight();
        // The clock starts at 90 seconds. Long frames take the first 89, and the wait below finds
        // the exact moment of "00:00".
        skip(89);
        until([] { return shows("00:00"); }, 20);
        // Zero on the clock is not yet the end: the fight goes on for a moment, which the test of
        // the last second relies on.
        EXPECT_TRUE(battle().isFighting());
        until([] { return !battle().isFighting(); }, 3);
        playScript("wait 1 \n shot timeout" + std::to_string(source) + ".png");
        touch("Battle_Pause_N.png");
        EXPECT_FALSE(director().isPaused()) << "the battle is over";
        awaitResult();
        const Report report = reports().back();
        const bool isTower = source == BST_Tower;
        EXPECT_EQ(report.result(), isTower ? Report::AttackerWin : Report::AttackerLose);
        // Both sides are bools here: in the tower energy and health must be 0, and in the mine
        // they must not be.
        EXPECT_EQ(report.attackerenegy() == 0, isTower);
        for (const BattleElementStatus& unit : report.attackers()) EXPECT_EQ(unit.currenthp() == 0, isTower);
        // The mine comes first in the loop, so the share carried for the tower is still the full 1
        // there. The tower then sets it to 0.
        EXPECT_EQ(battle().ownSide().land.front()->getfPreTowerHp(), isTower ? 0 : 1);
        goBack();
    }
}

TEST_F(BattleFlowTest, AWaveThatIsBeatenInItsLastSecondIsNotLost) {
    startBattle(pveStart(BST_Chapter, {{{kRifleman, kTough}}, {{}}}));
    awaitFight();
    skip(89);
    until([] { return shows("00:00"); });
    // Half a second after "00:00" the fight is still open, and the shell fells the whole first
    // wave. The harmless second wave has to follow instead of a loss.
    run(0.5f);
    const int shell = 108021;
    battle().getvAllRivalUnits().front()->AddSkillBuffer(shell, {0, 1000, 0, 1000 * kDeadly, 1, 0});
    awaitResult();
    // A timeout that came late would send a second report within these three seconds.
    run(3);
    ASSERT_EQ(reports().size(), 1u);
    EXPECT_EQ(reports().back().result(), Report::AttackerWin);
}

TEST_F(BattleFlowTest, TheTowerCarriesWoundsEnergyAndCoolDownsToItsNextFloor) {
    std::vector<std::string>& army = player().formation.soldiers;
    const auto heals = [&](const std::string& guid) { return findSoldier(player(), guid)->id == kMedic; };
    // Done before the city is entered, so the army comes without medics, who could heal the wounds
    // that have to be carried over.
    army.erase(std::remove_if(army.begin(), army.end(), heals), army.end());
    getReady();
    // Difficulty 0 would add energy before the report, as the test of the bonus shows, and blur
    // what is carried.
    features().towerDifficulty = [] { return 1; };
    startBattle(pvpStart(BST_Tower, {kBoy, kTough, 300}, {}));
    awaitFight();
    const KovScienceTempSkill& skill = *battle().ownSkills().front().skill;
    // Five more than the skill costs, so that some energy is left to carry after it has been used.
    until([&] { return commander().getnCurEnergy() >= skill.getnConEnergy() + 5; }, 30);
    const BattleRoster::Units& own = battle().getvAllSelfUnits();
    until([&] { return std::any_of(own.begin(), own.end(), [](auto& unit) { return unit->health() < 1; }); }, 30);
    const Rect icon = boxOf(skill.getsIconId() + ".png");
    tap(icon.x + icon.width / 2, icon.y + icon.height / 2);
    battle().getvAllRivalUnits().front()->AddSkillBuffer(108021, {0, 1000, 0, 1000 * kDeadly, 1, 0});
    awaitResult();
    const Report first = reports().back();
    // With a cool-down of 0 there would be nothing to carry, and the checks on the second floor
    // would prove little.
    ASSERT_GT(first.attackerskills(0).cd(), 0u);
    goBack();

    start(BST_Chapter, {});  // any fight between two floors leaves all that alone
    awaitResult();
    for (int i = 0; i < reports().back().attackers_size(); ++i)
        EXPECT_EQ(reports().back().attackers(i).currenthp(), battle().ownSide().all()[i]->getnMaxHp());
    goBack();

    KovUnitData& scratched = *battle().ownSide().land.back();
    // A millionth of the health would round down to nothing. The unit is expected to come in with
    // 1 instead of dead.
    scratched.setfPreTowerHp(1e-6f);
    auto next = pvpStart(BST_Tower, {kBoy, 700, 0, {}, 1000}, {}, {kAirStrike});
    next.mutable_battleinfo()->set_skillenegy(17);
    startBattle(next);
    int wounded = 0;
    for (const KovBattleUnit* unit : battle().getvAllSelfUnits()) {
        for (const BattleElementStatus& status : first.attackers()) {
            if (status.guid() != unit->record().getsInstanceID()) continue;
            // The addresses are compared, as the scratched record is the one whose reported health
            // no longer applies. The others may be off by 1, since the health is carried as a
            // share and multiplied back.
            EXPECT_NEAR(unit->values().nHp, &unit->record() == &scratched ? 1 : status.currenthp(), 1);
            EXPECT_GT(unit->values().nHp, 0);
        }
        wounded += unit->health() < 1;
    }
    EXPECT_GT(wounded, 0);
    const auto& rival = static_cast<KovCommanderUnit&>(*battle().getvAllRivalUnits().front());
    EXPECT_EQ(rival.values().nHp, 700);
    awaitFight();
    EXPECT_EQ(rival.getnCurEnergy(), 17);
    EXPECT_EQ(commander().getnCurEnergy(), first.attackerenegy());
    playScript("wait 0.2 \n until \"" + std::to_string(first.attackerskills(0).cd()) +
               "\" 0.2 \n shot second_floor.png");
}

TEST_F(BattleFlowTest, OnlyTheNormalTowerGivesABonusBeforeTheReport) {
    uint32_t energies[2];
    getReady();
    for (const int difficulty : {0, 1}) {
        features().towerDifficulty = [=] { return difficulty; };
        // Both rounds begin with no carried energy and with a random source that gives 50 each
        // time. The fights then run alike, and the one difference left is the bonus.
        KovProtagonistManager::sharedInstance()->GetCommander()->setnTowerEnergy(0);
        battle().setRandomSource([] { return 50; });
        start(BST_Tower, {});
        awaitResult();
        energies[difficulty] = reports().back().attackerenegy();
        goBack();
    }
    // The bonus is worth exactly the energy that a new wave brings.
    EXPECT_EQ(energies[0],
              energies[1] + KovProtagonistManager::sharedInstance()->GetCommander()->getnEnergyWaveCount());
}

TEST_F(BattleFlowTest, StartsThatCannotBeFought) {
    getReady();
    // Neither a battle without waves nor an arena battle sent as a fight against monsters may
    // leave the city.
    session().push(pveStart(BST_Chapter, {}));
    session().push(pveStart(BST_Area, {{{kRifleman, 1, 0, {105002}}}}));
    run(3);
    EXPECT_EQ(scenes().getCurrentSceneIndex(), KovLayerIndex::mainScene);

    // Thirteen rivals, of whom nine make it to the field. The last one is of a kind that doesn't
    // exist, which gives a warning instead of stopping the start.
    Wave crowd(12, {kRifleman, kTough});
    crowd.push_back({999});
    expectWarning("no unit 999");
    session().push(pveStart(BST_Chapter, {crowd}));
    expectWarning("can't start during another");
    // Refused, as the crowd's battle is already loading. The battle scene that is awaited in here
    // is therefore the crowd's, as its type shows below.
    startBattle(pvpStart(BST_Area, {kBoy}, {}));
    expectWarning("can't start during another");
    push(pveStart(BST_Random, {{{}}}));
    awaitFight();
    EXPECT_EQ(battle().getnBattleType(), BattleType::chapter);
    EXPECT_EQ(battle().getvAllRivalUnits().size(), 9u);
    // The refused start above had a drop, which must not turn up in this battle.
    EXPECT_TRUE(battle().drops().empty());
}

TEST_F(BattleFlowTest, ASoldierWhomTheServerChangesBehindTheDoorsFightsAsHeCame) {
    prepare(5, {kRifleman, kDrone});
    getReady();
    // Pushed without waiting for the scene, so that the change below arrives while the battle is
    // still loading.
    session().push(pveStart(BST_Chapter, {{{}}}));
    CMD_SOLR_STC_SOLDIERINFO change;
    change.set_isupdate(0);
    *change.add_soldier_list() = server::infoOf(player().soldiers.front());
    // Turns the first soldier into a kind that doesn't exist. Had the battle read him anew, he
    // could not have been set up.
    change.mutable_soldier_list(0)->mutable_battle_info()->set_prototypeid(999);
    expectWarning("templateid = 999");
    session().push(change);
    awaitResult();
    // The commander and both soldiers, the changed one included.
    EXPECT_EQ(armySize(), 3u);
    EXPECT_EQ(reports().back().star(), 3);
    playScript("tap \"Stats\" \n until \"Our damage\" \n shot changed.png");
}

TEST_F(BattleFlowTest, OnlyTheCityStartsABattleAlsoWhileItsDoorsOpen) {
    start(BST_Random, {});
    awaitResult();
    playScript(R"(tap "Public_V2_Btn_Huang_N.png")");
    expectWarning("can't start during another");
    push(pveStart(BST_Chapter, {{{}}}));
    // Waits for the scene alone and not for the doors, so the next battle starts while they are
    // still opening.
    until([] { return scenes().getCurrentSceneIndex() == KovLayerIndex::mainScene; });
    start(BST_Mining, {});
    awaitResult();
    goBack();

    scenes().switchScene(make<KovBaseScene>(KovLayerIndex::commanderScene));
    expectWarning("without a city");
    push(pveStart(BST_Chapter, {{{}}}));
    // A refused start must not leave the input blocked, or the player would be stuck on this
    // screen.
    EXPECT_FALSE(scenes().IsBlockState());
}

TEST_F(BattleFlowTest, WavesOfNobodyAndUnheardOfFiguresAreFoughtToAnEnd) {
    getReady();
    battle().setbIsAddSpeed(true);
    // Waves 0 and 2 are empty and have to pass by themselves. The amount of coins is negative as
    // well.
    startBattle(pveStart(BST_Chapter, {{}, {{kDrone}, {}}, {}}, -1));
    until([] { return battle().getnBatchIndex() == 1; });
    awaitFight();
    // The own units stand on their cells of wave 1, although nobody was there to fight in wave 0.
    for (const KovBattleUnit* unit : battle().getvAllSelfUnits())
        EXPECT_EQ(unit->position(), BattleGridManager::GetPointFromGrid(1, unit->cell()));
    awaitResult();
    goBack();

    expectWarning("no unit 999");
    // Health of 0, of -1 and of the largest int, and a commander of an unknown kind: the battle
    // still has to come to an end.
    auto wild = pvpStart(BST_Tower, {999}, {{kTank, 0}, {kTank, INT_MAX, INT_MAX}, {kDrone, -1, -1, {}, -1}});
    wild.mutable_battleinfo()->set_skillenegy(UINT32_MAX);
    startBattle(wild);
    awaitResult();
    // The commander and his three soldiers are all listed, also the one whose kind is unknown.
    EXPECT_EQ(reports().back().attackers_size(), armySize() + 4);
}

TEST_F(BattleFlowTest, TheBoxOfALostLineStopsTheFightAndIsNotCoveredByATalk) {
    for (const bool isInTalk : {true, false}) {
        prepare(5);
        challenge(kFirstField);
        until([] { return scenes().getCurrentPopupLayer(); }, 10);
        if (!isInTalk) awaitFight();
        scenes().endWithMessage("The line is lost.");
        // A hundred seconds are more than the 90 on the clock, so a fight that ran on under the
        // box would have ended by then. In a talk one second is enough to see whether the talk
        // covers the box.
        skip(isInTalk ? 1 : 100);
        tap(41, 607);  // the pause button, which lies below the box
        EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::errorBox);
        playScript("shot lost_line" + std::to_string(isInTalk) + ".png \n tap \"" + text("CONFIRM") + "\"");
        awaitScene(KovLayerIndex::login);
    }
}

TEST_F(BattleFlowTest, TheFightWaitsForTheNewsOfAVipLevel) {
    prepare(5);
    challenge(kFirstField);
    awaitFight();
    // The ways back from a battle end with this check for the shop, so hearing it here means that
    // it came too early.
    notifications().observe(owner, "MSG_SHOP_CheckTemporaryShop", [](Object*) { FAIL() << "a trader in mid-fight"; });
    features().vipLevelUp(1);
    // Longer than the clock of 90 seconds: if the fight didn't wait, its result would have taken
    // the place of the news.
    skip(100);
    ASSERT_EQ(scenes().getCurrentPopupLayerIndex(), KovLayerIndex::vipLevelup);
    playScript("shot vip.png \n tap \"Public_V2_Btn_GuanBi_N.png\" \n gone \"Sweep with gold\"");
}

TEST_F(BattleFlowTest, TheCityComesBackAsItWasLeft) {
    RoadTest::enterCity();
    KovErrorBox::inform("Left open.");
    run(1);
    // All words on the stage without their order, but with duplicates counted. A text with two
    // colons such as "01:02:03" runs on between two readings, so it is replaced by a fixed word.
    const auto words = [] {
        std::multiset<std::string> all;
        for (const StageItem& item : readStage()) {
            const bool isClock = std::count(item.text.begin(), item.text.end(), ':') == 2;
            if (!item.text.empty()) all.insert(isClock ? "a countdown" : item.text);
        }
        return all;
    };
    const auto before = words();
    for (const BattleSourceType source : {BST_Area, BST_Chapter}) {
        start(source, {});
        EXPECT_FALSE(shows("Left open."));
        awaitResult();
        goBack();
        playScript("shot city_after" + std::to_string(source) + ".png");
        EXPECT_EQ(words(), before);
    }
}

TEST_F(BattleFlowTest, AReturnToLoginEndsALoadingInEitherDirection) {
    for (const bool isOnWayBack : {false, true}) {
        enterCity();
        if (isOnWayBack) {
            start(BST_Random, {});
            awaitResult();
            playScript(R"(tap "Public_V2_Btn_Huang_N.png")");
        } else {
            // Pushed without waiting for the scene, so the return to login hits the loading
            // midway.
            push(pveStart(BST_Chapter, {{{}}}));
        }
        // Makes sure that a loading is really under way, as the rest would prove nothing without
        // one.
        ASSERT_TRUE(scenes().IsBlockState());
        scenes().backToLoginScene();
        run(3);
        EXPECT_EQ(scenes().getCurrentSceneIndex(), KovLayerIndex::login);
        EXPECT_FALSE(scenes().IsBlockState());
    }
}

TEST_F(BattleFlowTest, AReconnectChangesNothingInTheFight) {
    std::string told[2];
    for (const bool isCut : {false, true}) {
        enterCity();
        // Gives 37, 74, 111 and so on. Each round gets a new lambda that starts from 0, so both
        // fights draw the same numbers.
        battle().setRandomSource([n = 0u]() mutable { return n += 37; });
        start(BST_Area, {kTank, 4000, 150});
        awaitFight();
        if (isCut) {
            // The reconnect now brings an empty formation and a weaker soldier, and the running
            // fight must take over neither.
            player().formation.soldiers.clear();
            player().soldiers.front().level = 1;
            reconnect();
        }
        awaitResult();
        told[isCut] = reports().back().SerializeAsString();
    }
    // Compared as serialized bytes, so a difference in any reported field fails.
    EXPECT_EQ(told[0], told[1]);
}

TEST_F(BattleFlowTest, ALineCutAroundTheReportSendsItOnceAndLeavesAScreenThatWorks) {
    start(BST_Chapter, {});
    cutNext(BATTLE_CTS_END);
    awaitResult();
    // Leaves time for a second sending, which would show in the count below.
    run(12);
    EXPECT_EQ(reports().size(), 1u);
    goBack();

    start(BST_Chapter, {});
    until([] { return battle().getnBattleProgress() == BattleProgressType::ended; }, 30);
    // Cuts the line shortly after the fight has ended, around the time of the report.
    run(1.9f);
    // The first attempt to log in again is cut off too, so the report has to outlast two lost
    // connections.
    answerNext(LG_CTG_LOGIN, [](server::Session& session) { session.connection.close(); });
    session().connection.close();
    awaitResult();
    run(12);
    reconnect();
    // One report from each of the two battles: neither was lost, and neither was sent twice.
    EXPECT_EQ(reports().size(), 2u);
    goBack();
}
