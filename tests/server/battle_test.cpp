// The server's side of battles.
#include "Classes/player/items/KovPropManager.h"
#include "Classes/player/units/Experience.h"
#include "server/State.h"
#include "server/Veteran.h"
#include "server/campaign/Chapters.h"
#include "server/machinery/Tables.h"
#include "server/player/Units.h"
#include "tests/server/ServerBattleTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kFirst = 1410001, kSecond = 1410002, kOfChapterTwo = 1410101, kOfTheDuke = 1410206, kElite = 1420001;
constexpr int kDuke = 102101;

TEST_F(ServerBattleTest, ARefusedChallengeShowsWhyAndChangesNothing) {
    // Opened first and left open, to show at the end that no refusal has touched it.
    const std::string open = challenge(kFirst);
    // The game names the chapter that its field points to, so a copy with another id makes it ask
    // for one that the server doesn't know.
    KovChapter unknown = *field(kFirst).getpChapter();
    unknown.setnId(1);
    field(kElite + 2).setpChapter(&unknown);
    EXPECT_EQ(refusalOf(kElite + 2), Chapter_NoChapter);
    EXPECT_EQ(refusalOf(kSecond), Chapter_PreBattleFieldNotPassed);
    EXPECT_EQ(refusalOf(kElite), Chapter_PreChapterNotPassed);
    // Now the chapter is known and open, but the field isn't one of its own.
    field(kElite + 1).setpChapter(field(kFirst).getpChapter());
    EXPECT_EQ(refusalOf(kElite + 1), Chapter_NoBattleField);
    // Opens the campaign up to this field, so that the level, one too low, is the remaining
    // obstacle.
    server::advanceTo(player(), kOfChapterTwo);
    player().level = field(kOfChapterTwo).getnRequiredLevel() - 1;
    EXPECT_EQ(refusalOf(kOfChapterTwo), Character_LevelLimited);
    // The level is now exactly enough, and one point of stamina is missing.
    player().level = field(kElite).getnRequiredLevel();
    player().stamina.points = field(kElite).getnActionCost() - 1;
    EXPECT_EQ(refusalOf(kElite), STAMINA_NotEnoughStamina);
    EXPECT_EQ(player().battle.guid, open);

    player().stamina.points = 100;
    // The wins use up the tries, and there is stamina left for them, so the last refusal can be
    // about the tries.
    for (int tries = 0; tries < field(kElite).getnMaxChallenge(); ++tries) win(kElite);
    EXPECT_EQ(field(kElite).getnCurChallenge(), 3);
    EXPECT_EQ(refusalOf(kElite), Chapter_ChallengeTimeLimit);
}

// The game's own copies are compared, right when the report's answer has come.
TEST_F(ServerBattleTest, AWinGivesWhatTheResultScreenShows) {
    // The last soldier of the formation is taken out of it and becomes the reserve, who must gain
    // nothing.
    const std::string fighter = player().soldiers[0].guid, reserve = player().formation.soldiers.back();
    player().formation.soldiers.pop_back();
    player().soldiers[0].level = 4;  // near the limit that the commander sets
    server::sendSoldiers(session(), player().soldiers, server::SoldierUpdate::changed);
    // Level and experience as a pair, so that a gain across a level can be compared in one step.
    const auto stateOf = [](const KovUnitData& unit) { return std::pair{unit.getnLevel(), unit.getnExp()}; };
    // Works out the gain with the game's own rules, before the report is sent. The server must
    // come to the same result by itself.
    const auto shown = [](const KovUnitData& unit, int gain, const LevelRules& rules) {
        const Experience after = afterGain({unit.getnLevel(), unit.getnExp()}, gain, rules);
        return std::pair{after.level, after.exp};
    };
    const auto countOf = [](int item) {
        const KovProp* const prop = KovPropManager::sharedInstance()->getPropById(item);
        // An item that the player doesn't own yet has no entry, which counts as none.
        return prop ? prop->getnCount() : 0;
    };

    bool hasMetTheLimit = false;
    size_t drops = 0;
    // Goes on until the game knows of level 7, so the wins cross several levels of the commander.
    // The limit of 100 at the end of the body stops a loop that makes no progress.
    for (int wins = 0; game().GetCommander()->getnLevel() < 7; ++wins) {
        SCOPED_TRACE(wins);
        player().stamina.points = 50;
        const std::string guid = challenge(kFirst);
        const KovBFDrop& drop = *field(kFirst).getpDrop();
        // A reference into the game's data: after the report the same name shows the new state.
        const KovArms& soldier = *game().GetArmsByInstanceId(fighter);
        // The first win on a field has its own amount of experience for the soldiers.
        const int gain = wins == 0 ? drop.getnSoldierExp_First() : drop.getnSoldierExp();
        const auto soldierShown = shown(soldier, gain, LevelRules::ofSoldiers());
        const auto commanderShown = shown(*game().GetCommander(), drop.getnCharacterExp(), LevelRules::ofCommander());
        // A new level brings stamina as well, so the cost can be checked exactly just when the
        // level stays.
        const bool staysOnLevel = commanderShown.first == player().level;
        hasMetTheLimit |= LevelRules::ofSoldiers().isFull({soldier.getnLevel(), soldier.getnExp()});
        // The dollars are announced when the battle starts, so the sum is known before the report.
        const int dollars = game().getnCoin() + static_cast<int>(pve.rewards(0).amount());
        std::map<int, int> items;
        // Begins with what the player has of the items this field can drop, then adds what the
        // monsters of the last wave carry. An item that isn't among the field's drops makes at()
        // throw, which fails the test.
        for (const KovPropTemplate* prop : drop.props) items[prop->getnId()] = countOf(prop->getnId());
        for (const Monster& monster : pve.battleinfo().battle_monsters().rbegin()->monsters()) {
            for (const uint32_t item : monster.rewarditemlist()) ++items.at(static_cast<int>(item)), ++drops;
        }

        report(guid, true, 3);
        EXPECT_EQ(stateOf(soldier), soldierShown);
        EXPECT_EQ(stateOf(*game().GetCommander()), commanderShown);
        EXPECT_EQ(game().getnCoin(), dollars);
        for (const auto& [item, count] : items) EXPECT_EQ(countOf(item), count) << item;
        EXPECT_TRUE(!staysOnLevel || player().stamina.points == 50 - field(kFirst).getnActionCost());
        ASSERT_LT(wins, 100);
    }
    EXPECT_TRUE(hasMetTheLimit);
    EXPECT_GT(drops, 0u);
    EXPECT_EQ(stateOf(*game().GetArmsByInstanceId(reserve)), std::pair(1, 0));
}

TEST_F(ServerBattleTest, TheBestStarsAndTheNextFieldOutliveARestart) {
    win(kFirst, 2);
    EXPECT_EQ(field(kSecond).getnStatus(), BFStatus::available);
    // A worse result later must not lower the two stars.
    win(kFirst, 1);
    EXPECT_EQ(field(kFirst).getnCurStars(), 2);

    const std::string before = possessions();
    // Spoils the game's own copies, so that the right values after the login can have come from
    // the server alone.
    for (const int id : {kFirst, kSecond}) field(id).setnStatus(BFStatus::notAvailable);
    field(kFirst).setnCurStars(0);
    startServer();
    comeIn();
    EXPECT_EQ(possessions(), before);
    EXPECT_EQ(field(kFirst).getnStatus(), BFStatus::passed);
    EXPECT_EQ(field(kFirst).getnCurStars(), 2);
    EXPECT_EQ(field(kSecond).getnStatus(), BFStatus::available);
    // The win opened one field, not the one after it as well.
    EXPECT_EQ(field(kSecond + 1).curStatus(), BFStatus::notAvailable);
}

TEST_F(ServerBattleTest, OnlyOnePossibleReportOfTheOpenBattleCounts) {
    const std::string before = possessions();
    // No battle is open yet, so an empty guid must not match the empty state.
    report("", true, 3);
    // The second challenge takes the place of the first, whose guid is void from then on.
    const std::string replaced = challenge(kFirst), guid = challenge(kFirst);
    server::Player& other = player("other");
    server::makeVeteran(other);
    // A real and open battle, but of another player.
    server::openPveBattle(session(), other, BST_Chapter, server::encounterOn(kFirst));
    for (const std::string& wrong : {replaced, other.battle.guid, std::string("made up")}) report(wrong, true, 3);
    // A win has one to three stars. The last number is the largest of its type and would turn into
    // -1 if read as a signed int.
    for (const uint32_t stars : {0u, 4u, 0xFFFFFFFFu}) report(guid, true, stars);
    // A loss with a star contradicts itself. It must be ignored and not end the battle, which is
    // won further down.
    report(guid, false, 1);
    EXPECT_EQ(possessions(), before);

    bool isBack = false;
    // Logging in has no single answer to wait for, so the end of the server's information serves
    // as the sign.
    observe(owner, CRT_STC_SendInfoFinish, [&] { isBack = true; });
    enter(true);
    until([&] { return isBack; });
    report(guid, true, 3);
    EXPECT_EQ(field(kFirst).getnCurStars(), 3) << "the battle has stayed open, also over the reconnect";
    const std::string won = possessions();
    report(guid, true, 3);
    EXPECT_EQ(possessions(), won);
}

TEST_F(ServerBattleTest, LosingAndLeavingCostNothingAndEndTheBattle) {
    const std::string before = possessions();
    // With no battle open, leaving is accepted without a word.
    cancel();
    EXPECT_TRUE(refusals.empty());
    const std::string lost = challenge(kFirst);
    report(lost, false, 0);
    // The loss has closed the battle, so the same guid can't be turned into a win.
    report(lost, true, 3);
    const std::string left = challenge(kFirst);
    cancel();
    report(left, true, 3);
    EXPECT_EQ(possessions(), before);
}

TEST_F(ServerBattleTest, TheVeteranMeetsAStrongBossWhoCarriesTheDrops) {
    server::makeVeteran(player());
    EXPECT_TRUE(player().passed.count(server::setting("ExitBattleOpenLevel")));
    // One battle in seventeen brings no items.
    until([&] { return challenge(kOfTheDuke) != "" && !player().battle.spoils.items.empty(); });
    ASSERT_EQ(pve.battleinfo().battle_monsters_size(), 3);
    // The third and last wave. The duke must have the most health in it and carry the drops alone.
    const auto& lastWave = pve.battleinfo().battle_monsters(2).monsters();
    const auto isDuke = [](const Monster& monster) { return monster.info().prototypeid() == kDuke; };
    const Monster& duke = *std::find_if(lastWave.begin(), lastWave.end(), isDuke);
    EXPECT_GT(duke.rewarditemlist_size(), 0);
    for (const Monster& monster : lastWave) {
        EXPECT_TRUE(isDuke(monster) ||
                    (monster.info().maxhp() < duke.info().maxhp() && !monster.rewarditemlist_size()));
    }
}

TEST_F(ServerBattleTest, ARivalComesBackAsTheReportHasLeftHim) {
    server::Player& rival = player("rival");
    server::makeVeteran(rival);
    // Opens the battle on the server directly and waits for the start message. It answers a copy,
    // because the next call clears pvp.
    const auto open = [&](const server::Duel& duel) {
        pvp.Clear();
        server::openPvpBattle(session(), player(), BST_Tower, rival, duel);
        until([&] { return pvp.has_battleinfo(); });
        return pvp.battleinfo();
    };
    // A duel without a history: the rival comes with six soldiers and full health.
    const PVPBattleInfo fresh = open({});
    ASSERT_EQ(fresh.enemysoldiers_size(), 6);
    EXPECT_EQ(fresh.enemycommander().currenthp(), server::abilityOf(rival).ability().maxhp());

    Report report = reportOf(fresh.battleguid(), false, 0);
    const auto tell = [](BattleElementStatus* unit, const std::string& guid, uint32_t hp) {
        unit->set_guid(guid);
        unit->set_currenthp(hp);
    };
    tell(report.add_attackers(), player().guid, 7);
    // The report puts two of the rival's soldiers on the wrong side. The guid decides where a unit
    // belongs, so they must not show up in the player's own health. With 0 the first is missing
    // from the next battle, and the impossible amount leaves the second as he was.
    tell(report.add_attackers(), fresh.enemysoldiers(0).guid(), 0);
    tell(report.add_attackers(), fresh.enemysoldiers(1).guid(), 0xFFFFFFFF);
    tell(report.add_defenders(), rival.guid, 25);
    report.set_defenderenegy(40);
    *report.add_defenderskills() = fresh.enemyskilllist(1);
    report.mutable_defenderskills(0)->set_cd(9);
    // Reads the report against the open battle without ending it, so this has to happen before the
    // next one is opened.
    const auto outcome = server::outcomeOf(player().battle, report);
    ASSERT_TRUE(outcome);
    EXPECT_EQ(outcome->own.health, (std::map<std::string, int>{{player().guid, 7}}));

    server::Duel again;
    again.condition = outcome->rival;
    const PVPBattleInfo worn = open(again);
    EXPECT_NE(worn.battleguid(), fresh.battleguid());
    EXPECT_EQ((std::vector{worn.enemycommander().currenthp(), worn.skillenegy(), worn.enemyskilllist(0).cd(),
                           worn.enemyskilllist(1).cd()}),
              (std::vector{25u, 40u, 0u, 9u}));
    ASSERT_EQ(worn.enemysoldiers_size(), 5);
    // With the fallen one gone, the former second soldier is now the first, unchanged in every
    // byte.
    EXPECT_EQ(worn.enemysoldiers(0).SerializeAsString(), fresh.enemysoldiers(1).SerializeAsString());
}

}  // namespace
