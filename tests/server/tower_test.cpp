// The tower's rules, as a player meets them who writes his own requests and reports.
#include "server/pvp/Tower.h"

#include "server/State.h"
#include "server/Time.h"
#include "server/Veteran.h"
#include "server/battle/Formation.h"
#include "server/machinery/Json.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/player/Levels.h"
#include "server/player/Training.h"
#include "server/pvp/TowerHolders.h"
#include "tests/support/Guest.h"
#include "tests/support/ServerTest.h"

using namespace RuvEntity;

namespace {

using Report = CMD_BATTLE_CTS_BATTLEEND;
using Fields = CMD_TOWER_STC_FIELDINFO;
using Info = CMD_TOWER_STC_TOWERINFO;

// Floors count from 1, so a field's id is this number plus the floor: 1260001 to 1260015.
constexpr uint32_t kBeforeFirst = 1260000, kFloors = 15;

class ServerTowerTest : public ServerTest {
protected:
    // Sets the name as well as the key, since other players' towers show the name.
    server::Player& veteran(const std::string& name) {
        player(name).name = name;
        server::makeVeteran(player(name));
        return player(name);
    }
    // Kept out of SetUp so that a test can change Ada before she logs in.
    void comeIn() { line.emplace(*server, "Ada"); }
    void SetUp() override { ServerTest::SetUp(), veteran("Ada"); }
    server::Player& ada() { return player("Ada"); }
    server::Climb& climb() { return ada().tower.climb; }

    // Sends the formation as it stands on the server. A test that wants a wrong request spoils the
    // formation first.
    CMD_TOWER_CTS_CHALLENGETOWER attackOn(uint32_t floor) {
        CMD_TOWER_CTS_CHALLENGETOWER request;
        request.set_id(kBeforeFirst + floor);
        for (const std::string& guid : ada().formation.soldiers) request.add_soldiers(guid);
        for (const int id : ada().formation.skills) request.add_skills(static_cast<uint32_t>(id));
        return request;
    }
    PVPBattleInfo start(uint32_t floor) {
        return line->ask<CMD_BATTLE_STC_STARTPVPBATTLE>(attackOn(floor)).battleinfo();
    }
    // Energies are 0 and the units unnamed unless a test fills them in. The star is 1 for a win
    // and 0 for a defeat.
    static Report reportOn(const PVPBattleInfo& battle, bool isWon,
                           const std::map<std::string, uint32_t>& health = {}) {
        Report report;
        report.set_battleguid(battle.battleguid());
        report.set_result(isWon ? Report::AttackerWin : Report::AttackerLose);
        report.set_star(isWon);
        report.set_attackerenegy(0), report.set_defenderenegy(0);
        // Units of both sides go into this one list; the test of what a fight leaves passes
        // enemies here too and finds their health kept.
        for (const auto& [guid, left] : health) {
            BattleElementStatus& unit = *report.add_attackers();
            unit.set_guid(guid), unit.set_currenthp(left), unit.set_maxdamage(0), unit.set_totaldamage(0);
        }
        return report;
    }
    void send(const Report& report) { line->ask<CMD_BATTLE_STC_BATTLEENDRESPONSE>(report); }
    void win(uint32_t floor) { send(reportOn(start(floor), true)); }
    CMD_TOWER_STC_FETCHREWARD open(uint32_t floor) {
        CMD_TOWER_CTS_FETCHREWARD request;
        request.set_id(kBeforeFirst + floor);
        return line->ask<CMD_TOWER_STC_FETCHREWARD>(request);
    }
    ErrorCode reset(TowerType type) {
        CMD_TOWER_CTS_RESETTOWER request;
        request.set_type(type);
        return line->ask<CMD_TOWER_STC_RESETTOWER>(request).code();
    }

    // Of what it lists; -1 for the others.
    int healthOf(const std::string& guid) {
        const Info info = line->last<Info>();
        for (const SoldiersHPRecord& record : info.hprecords()) {
            if (record.guid() == guid) return static_cast<int>(record.hp());
        }
        return -1;
    }
    // Like healthOf, it reads the latest tower message, so it shows what the game was told and not
    // what the server holds.
    int coolDownOf(int skill) {
        const Info info = line->last<Info>();
        for (const SkillCDRecord& record : info.cdrecords()) {
            if (static_cast<int>(record.id()) == skill) return static_cast<int>(record.cd());
        }
        return -1;
    }
    // The strength of each holder in his own formation, from the first floor up. The loop ends
    // where holderOf answers null.
    std::vector<int> fights() {
        std::vector<int> all;
        for (int place = 0; const server::Player* holder = holderOf(server->players, climb(), place); ++place)
            all.push_back(fightOf(*holder, holder->formation));
        return all;
    }

    // Optional because it has to be dropped before a restart and made again on the new server.
    std::optional<Guest> line;
};

TEST_F(ServerTowerTest, OpensWithItsLevelAndRisesFromEasyToHard) {
    // One level short; the experience given below is exactly what the next level takes.
    ada().level = server::setting("TowerOpenLevel") - 1;
    ada().soldiers.resize(server::kMostSoldiers);
    comeIn();
    EXPECT_EQ(line->last<Fields>().towers_size(), 0);
    EXPECT_EQ(reset(Normal), Character_LevelLimited);
    EXPECT_EQ(line->ask<CMD_TOWER_STC_CHALLENGETOWER>(attackOn(1)).code(), Character_LevelLimited);
    server::gainExperience(*server->sessionOf(ada()), ada(), server::baseInfo(ada()).maxexp());
    line->listen();
    EXPECT_EQ(line->last<Fields>().towers_size(), 15);

    // Measured before the formation is emptied, as the rivals are to be chosen by what the player
    // could field.
    const int own = fightOf(ada(), ada().formation);
    ada().formation = {};  // doesn't make it easier
    // Without a clear the senior tower would be refused further down.
    ada().tower.wasCleared = true;
    ASSERT_EQ(reset(Normal), Success);
    const std::vector<int> normal = fights();
    EXPECT_TRUE(std::is_sorted(normal.begin(), normal.end()));
    // A third of the player's own strength lies between the easiest and the hardest floor.
    EXPECT_TRUE(normal.front() < own / 3 && normal.back() > own / 3) << normal.front() << " " << normal.back();
    // A set drops duplicates, so 15 entries mean that no holder appears twice.
    EXPECT_EQ(std::set(climb().holders.begin(), climb().holders.end()).size(), kFloors);
    ASSERT_EQ(reset(Senior), Success);
    // Compares floor by floor: each senior rival beats the normal one in the same place.
    for (size_t n = 0; n < kFloors; ++n) EXPECT_GT(fights()[n], normal[n]) << n;
}

TEST_F(ServerTowerTest, KeepsWhatAFightLeavesOfBothSides) {
    // Leaves one known skill in the formation, low enough to be raised later in the test.
    ada().skills.clear();
    server::teachUpTo(ada(), 10);
    ada().formation.skills = {server::battleSkills(ada()).front()};
    comeIn();
    const std::string fallen = ada().formation.soldiers[0], wounded = ada().formation.soldiers[1];
    // Noted before the fight, to compare with after the restart and after the reset.
    const int skill = ada().formation.skills[0], whole = healthOf("Ada"), wholeSoldier = healthOf(wounded);
    const PVPBattleInfo first = start(1);
    const BattleInfo &chief = first.enemycommander(), &dead = first.enemysoldiers(0), &hurt = first.enemysoldiers(1);
    // A defeat in which both commanders fall, one soldier on each side dies and one on each side
    // is wounded.
    Report report = reportOn(
        first, false, {{"Ada", 0}, {fallen, 0}, {wounded, 77}, {chief.guid(), 0}, {dead.guid(), 0}, {hurt.guid(), 5}});
    report.set_attackerenegy(30), report.set_defenderenegy(40);
    SkillStatus &own = *report.add_attackerskills(), &rival = *report.add_defenderskills();
    own.set_skillid(static_cast<uint32_t>(skill)), own.set_cd(9);
    rival.set_skillid(first.enemyskilllist(0).skillid()), rival.set_cd(6);
    send(report);
    EXPECT_TRUE(line->last<Fields>().isupdate());
    // A fallen commander comes back with a fifth of his health; soldiers stay dead.
    EXPECT_EQ(line->last<Fields>().towers(0).commandercurrenthp(), chief.maxhp() / 5);
    // The formation still names the fallen soldier, so the attack is refused until he is gone.
    EXPECT_EQ(line->ask<CMD_TOWER_STC_CHALLENGETOWER>(attackOn(1)).code(), Formation_DataError);

    CMD_SOLR_CTS_DELETESOLDIER retire;
    retire.add_guid(fallen);
    ASSERT_EQ(line->ask<CMD_SOLR_STC_DELETESOLDIER>(retire).result(), Success);
    // Raising gives the skill the next id, and its cool-down has to move along, which is why skill
    // + 1 is asked for below.
    CMD_CRT_CTS_UpSkillLevel raise;
    raise.set_template_id(skill);
    ASSERT_EQ(line->ask<CMD_CRT_STC_UpSkillLevel>(raise).result(), Success);
    // The guest was made on the old server, so it goes first. What follows must come from the
    // stored state.
    line.reset(), startServer(), comeIn();
    // The retired soldier has no record any more, hence the -1.
    EXPECT_EQ(std::tuple(healthOf("Ada"), healthOf(wounded), healthOf(fallen)), std::tuple(whole / 5, 77, -1));
    EXPECT_EQ(std::pair(coolDownOf(skill + 1), line->last<Info>().skillenegy()), std::pair(9, 30u));
    const PVPBattleInfo second = start(1);
    EXPECT_EQ(second.enemycommander().currenthp(), chief.maxhp() / 5);
    // The dead soldier is left out, so the wounded one moves up to place 0 with his 5 points.
    EXPECT_EQ(second.enemysoldiers_size(), first.enemysoldiers_size() - 1);
    EXPECT_EQ(second.enemysoldiers(0).currenthp(), 5u);
    EXPECT_EQ(std::pair(second.enemyskilllist(0).cd(), second.skillenegy()), std::pair(6u, 40u));

    ASSERT_EQ(reset(Normal), Success);
    EXPECT_EQ(std::tuple(healthOf("Ada"), healthOf(wounded), coolDownOf(skill + 1)),
              std::tuple(whole, wholeSoldier, 0));
    // Started before the reset and reported after it, so the win must not count for the new climb.
    send(reportOn(second, true));
    EXPECT_EQ(climb().beaten, 0) << "that fight belonged to the climb before";
}

TEST_F(ServerTowerTest, RefusesWhatIsOutOfTurnAndChangesNothing) {
    // Without VIP experience there is a single reset, and the next line but one uses it up.
    ada().vipExp = 0;
    comeIn();
    ASSERT_EQ(reset(Normal), Success);
    win(1), open(1);
    // Kept in a variable because the same report is sent a second time below.
    const Report report = reportOn(start(2), true);
    send(report);
    const auto attack = [&](uint32_t floor) { return line->ask<CMD_TOWER_STC_CHALLENGETOWER>(attackOn(floor)).code(); };
    // The whole tower as text plus the dollars, so that a change in any stored field of it shows.
    const auto state = [&] { return server::JsonWriter::write(ada().tower) + std::to_string(ada().purse[Coin]); };
    const std::string before = state();

    send(report);
    EXPECT_EQ(attack(2), Tower_HasChallenged);
    // Floor 2 is beaten but its box is closed. After open(2) the same attack gets as far as the
    // check of the formation.
    EXPECT_EQ(attack(3), Tower_CantChallenge);
    EXPECT_EQ(attack(16), Tower_NoBattleField);
    EXPECT_EQ(open(1).code(), Tower_HasFetched);
    EXPECT_EQ(open(3).code(), Tower_CantFetch);
    EXPECT_EQ(open(0).code(), Tower_NoBattleField);
    EXPECT_EQ(reset(Normal), Tower_MaxTimes);
    EXPECT_EQ(line->ask<CMD_TOWER_STC_CHANGELEVEL>(CMD_TOWER_CTS_CHANGELEVEL()).code(), Fail);
    EXPECT_EQ(state(), before);
    // Two wins, although the second was reported twice.
    EXPECT_EQ(ada().tasks[129112001].progress, 2);

    open(2);
    // A soldier that exists but belongs to someone else.
    ada().formation.soldiers[0] = veteran("Bea").soldiers[0].guid;
    EXPECT_EQ(attack(3), Formation_DataError);
    // Gives the reset back, so that the refusal comes from the tower not having been cleared and
    // not from the number of resets.
    ada().tower.resets = 0;
    EXPECT_EQ(reset(Senior), Tower_CantChallenge);
}

TEST_F(ServerTowerTest, BoxesPayByLevelDifficultyResetAndEvent) {
    // Enough VIP experience for the several resets that follow.
    ada().vipExp = 1'000'000;
    ada().tower.wasCleared = true;
    comeIn();
    const auto firstBox = [&] {
        win(1);
        // Read after the win, so that the difference is the box's alone.
        const int dollars = ada().purse[Coin], coins = ada().purse[TowerCoin];
        const CMD_TOWER_STC_FETCHREWARD reply = open(1);
        std::map<int, int> shown;
        // Adds up by type, since a box may list the same type more than once.
        for (const Reward& reward : reply.rewards()) shown[reward.type()] += static_cast<int>(reward.amount());
        EXPECT_EQ(ada().purse[Coin] - dollars, shown[Coin]);
        // The message carries the new total, so the coins held before are taken off.
        EXPECT_EQ(static_cast<int>(line->last<CMD_TOWER_STC_TOWERCOIN>().towercoin()) - coins, shown[TowerCoin]);
        return std::tuple(shown[Coin], shown[TowerCoin], shown[Item]);
    };
    EXPECT_EQ(firstBox(), std::tuple(1115, 13, 2));
    reset(Senior);
    // Twice the normal box: 2 x 1115 dollars, 2 x 13 coins and 2 x 2 items.
    EXPECT_EQ(firstBox(), std::tuple(2230, 26, 4));
    reset(Normal);
    // After the second reset of the day the box still pays dollars and items, but no tower coins.
    EXPECT_EQ(firstBox(), std::tuple(1115, 0, 2));
    // Puts the player's day back by one, so the server sees a new day and coins are paid again.
    // With the event doubling them, a normal box gives 2 x 13 = 26.
    --ada().day;
    ada().events.firstDay = server::today() - 6;  // the tower's double drop
    reset(Normal);
    EXPECT_EQ(firstBox(), std::tuple(2230, 26, 4));
}

TEST_F(ServerTowerTest, CelebratesOnlyTheFirstClear) {
    comeIn();
    for (int round = 0; round < 2; ++round) {
        // Goes straight to the top: 14 floors beaten and opened leave just the last one.
        climb().beaten = climb().opened = kFloors - 1;
        win(kFloors);
        // In the first round the win alone doesn't open the senior tower; opening the last box
        // does. In the second it is open already.
        EXPECT_EQ(line->last<Info>().seniorenable(), round > 0);
        open(kFloors);
        // Still 1 after the second round, so the message isn't sent again.
        EXPECT_EQ(line->count<CMD_TOWER_STC_CLEAR>(), 1u);
        EXPECT_TRUE(line->last<Info>().seniorenable());
        reset(Normal);
    }
}

TEST_F(ServerTowerTest, PlayersHoldFieldsInEachOthersTowersAsTheyWere) {
    veteran("Bea").level = 30;
    veteran("Newcomer").level = 3;
    // Tells which floors of a guest's tower are held under a name; an empty list means none.
    const auto floorsOf = [](const Guest& guest, const std::string& name) {
        const Fields fields = guest.last<Fields>();
        std::vector<uint32_t> floors;
        for (const TowerFieldInfo& field : fields.towers()) {
            if (field.commandername() == name) floors.push_back(field.id() - kBeforeFirst);
        }
        return floors;
    };
    comeIn();
    // Bea's guest is a temporary, so she is gone again before Ada's tower is looked at.
    EXPECT_EQ(floorsOf(Guest(*server, "Bea"), "Ada").size(), 1u);
    // Nobody meets himself, and a player of level 3 holds no field.
    EXPECT_TRUE(floorsOf(*line, "Ada").empty() && floorsOf(*line, "Newcomer").empty());
    const std::vector<uint32_t> floors = floorsOf(*line, "Bea");
    ASSERT_EQ(floors.size(), 1u);

    // Changes Bea after she was placed, to see whether Ada's tower follows.
    player("Bea").level = 40;
    player("Bea").soldiers.clear();
    // Beats and opens everything below Bea's floor, so that it is next in turn.
    climb().beaten = climb().opened = static_cast<int>(floors[0]) - 1;
    line.reset(), startServer(), comeIn();
    const PVPBattleInfo battle = start(floors[0]);
    // Still level 30 with six soldiers: the tower keeps the holder as she was, also over the
    // restart.
    EXPECT_EQ(std::pair(battle.enemycommander().level(), battle.enemysoldiers_size()), std::pair(30u, 6));
}

}  // namespace
