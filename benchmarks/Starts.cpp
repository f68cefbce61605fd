/*
 * Brings a practice game to the point from which a screen or battle is opened. Changes come in two
 * stages around the entry into the city: one edits the player's stored data beforehand, the other
 * edits server state afterwards and mostly sends it to the running client. Starting points without
 * a case in either stage just end in the city, while the launch and the login stop short of it.
 * Level gains need both stages, since the first sets the level from which the second climbs.
 */
#include "benchmarks/Starts.h"

#include "benchmarks/LargeWorld.h"
#include "engine/base/Clock.h"
#include "server/player/Levels.h"
#include "server/player/Units.h"
#include "server/pvp/MineLog.h"
#include "server/pvp/Monsters.h"
#include "server/pvp/Rivals.h"
#include "server/pvp/Tower.h"
#include "server/social/Chat.h"
#include "server/social/Guilds.h"
#include "server/social/Mail.h"

namespace {

constexpr int kOldLevel = 7, kNewLevel = 12;
constexpr int kGoldenTools = 114165, kMedicBook = 112004, kHandbooksForAStar = 100;

void rise(PracticeGame& game) {
    int gain = 0;
    // Adds up the figures for levels 7 to 11, five steps, for a player whom prepare has put at
    // level 7 with no experience.
    for (int level = kOldLevel; level < kNewLevel; ++level) gain += server::expOfLevel("Cmad_LevelUpConfig", level);
    server::gainExperience(game.session(), game.player(), gain);
}

void startMining(server::Player& player) {
    constexpr int kRoyalBank = 1510013, kFight = 10000, kFights = 30;
    const int64_t now = engine::wallClock().seconds();
    player.mining.mines[1] = {"mine", kRoyalBank, kFight, now, player.formation};
    // Entry n is dated n seconds back, so the log spans 29 seconds, and its flag alternates, being
    // true for even n.
    for (int n = 0; n < kFights; ++n) server::logFight(player, {0, "Rival", n % 2 == 0, now - n, kRoyalBank, n});
}

void climbTower(PracticeGame& game) {
    server::Climb& climb = game.player().tower.climb;
    // One box stays closed: with 10 holders, 10 count as beaten and 9 as opened. Both are set
    // before sending, so that the client hears of the new state.
    climb.beaten = static_cast<int>(climb.holders.size());
    climb.opened = climb.beaten - 1;
    server::sendTower(game.session(), game.player());
    game.hurry("wait 0.5");  // until it has arrived
}

void bringMonster(PracticeGame& game) {
    constexpr int kRhino = 6, kLevel = 20, kQuality = 7;
    game.player().monsters = {kRhino, kLevel, kQuality};
    server::sendMonster(game.session(), game.player());
}

void fillChat(PracticeGame& game) {
    constexpr int kLines = 50, kLetters = 38;
    auto& channel = game.session().server.players.world.chat;
    channel.clear();
    // Counting from 10 to 59 gives each number two digits, so all 50 lines have the same 40
    // characters.
    for (int n = 10; n < 10 + kLines; ++n)
        channel.push_back({"Head_boy", "Bo", 30, "", std::to_string(n) + std::string(kLetters, 'W'), 1});
    server::sendChat(game.session(), game.player());
}

void fillMailbox(PracticeGame& game) {
    constexpr int kLetters = 100;
    server::Letter letter;
    letter.sender = "Headquarters", letter.title = "Arena reward", letter.words = "Well done, commander!";
    server::enclose(letter, {{RuvEntity::Coin, 100}, {RuvEntity::Item, 2, 105003}});
    // The letter's own time is the counter, so the hundred letters differ only in their times, 1
    // to 100. The enclosures are added once, before the loop.
    for (letter.time = 1; letter.time <= kLetters; ++letter.time)
        server::post(game.session().server.players, game.player(), letter);
}

void fillGuild(PracticeGame& game) {
    constexpr int kMembers = 30;
    server::Players& players = game.session().server.players;
    server::Guild& guild = players.world.guilds["full"];
    guild.name = "Lions", guild.emblem = "1|2|3|4", guild.slogan = "Lions!";
    // Numbers 1 to 29 become members and the player makes the thirtieth; the applicants take 30 to
    // 59, so no number serves twice.
    for (int number = 1; number < kMembers; ++number)
        guild.members[server::madeCommander(players, number).guid] = RuvEntity::NormalMember;
    guild.members[game.player().guid] = RuvEntity::Leader;
    for (int number = kMembers; number < 2 * kMembers; ++number)
        guild.applications.push_back({server::madeCommander(players, number).guid, 0});
    for (int event = 0; event < 200; ++event) server::note(guild, RuvEntity::Add, {"Rex"});
    server::sendGuild(game.session(), game.player());
}

// Before the login.
void prepare(server::Player& player, From from) {
    switch (from) {
        case From::inNeed:
            player.bag.erase(kGoldenTools);
            player.bag.erase(kMedicBook);
            break;
        case From::promotions:
            for (server::Soldier& soldier : player.soldiers) soldier.worn = {1, 2, 3, 4, 5, 6};
            // Sets the count of whatever is in the bag, not just of handbooks; an item that is
            // missing isn't added.
            for (auto& [item, count] : player.bag) count = kHandbooksForAStar;
            break;
        case From::newLevel:
            player.level = kOldLevel;
            player.exp = 0;
            break;
        case From::attacked:
            player.arena.log.assign(20, {"Bo", "Head_boy", false, false, 0, -12});
            break;
        case From::miner:
            return startMining(player);
        default:
            break;
    }
}

// In the city.
void proceed(PracticeGame& game, From from) {
    switch (from) {
        case From::newLevel:
            return rise(game);
        case From::towerTop:
            return climbTower(game);
        case From::monster:
            return bringMonster(game);
        case From::fullBox:
            return fillMailbox(game);
        case From::chat:
            return fillChat(game);
        case From::guild:
            return fillGuild(game);
        default:
            break;
    }
}

}  // namespace

void begin(PracticeGame& game, From from) {
    if (from == From::launch) return;
    if (from == From::login) return game.hurry(kAtLogin);
    // Has to come before prepare, which takes items from the enlarged bag or dresses the enlarged
    // set of soldiers.
    if (from == From::largeCity || from == From::inNeed || from == From::promotions) enlarge(game);
    prepare(game.player(), from);
    game.hurryIntoCity();
    proceed(game, from);
}
