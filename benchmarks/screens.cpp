// The longest frame of each screen, from the tap until it rests, in milliseconds: with drawing off, where the goal is
// 16, and drawn, where it is 50. The last line is the worst with drawing off. A new screen gets a row in the table.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <optional>

#include "Classes/battle/FormationStore.h"
#include "Classes/economy/vip/KovRechargeLayer.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/login/accounts/KovAccountManageLayer.h"
#include "benchmarks/Battles.h"
#include "benchmarks/LargeWorld.h"
#include "benchmarks/PracticeGame.h"
#include "engine/base/Clock.h"
#include "engine/base/Scheduler.h"
#include "server/player/Levels.h"
#include "server/player/Units.h"
#include "server/pvp/MineLog.h"
#include "server/pvp/Monsters.h"
#include "server/pvp/Rivals.h"
#include "server/social/Chat.h"
#include "server/social/Guilds.h"
#include "server/social/Mail.h"

namespace {

enum class From {
    city,
    largeCity,  // of a player with 30 chapters, 200 soldiers and 500 kinds of item: for all screens that list them
    inNeed,     // the large player without golden tools and a medic's handbooks
    newLevel,   // five at once, which open four features
    launch,
    accounts,  // over the login, which has no button for them
    card,
    recharge,  // which no button opens
    vipLevel,
    bestRank,
    attacked,   // in the arena, so often that its log is full
    formation,  // of the large player
    miner,      // with a mine in the first slot, and a full log
    monster,    // who comes into the city
    fullBox,    // of letters, and with more that wait
    chat,       // with a world channel that is full of long lines
    guild,      // in the hall of a full one, which the player leads
    member,     // of that guild, in the city
    challenge,  // of the first field, which is won within seconds
};

struct Row {
    const char* name;
    const char* way;   // to where its button is; not measured
    const char* open;  // ends with an `until` of its words, where it has any
    From from = From::city;
};

constexpr const char *kAtLogin = "until \"Home beach\"", *kInProfile = "tap \"Head_girl.png\"";
constexpr const char *kInBattle = "until \"1/1\"", *kAtResult = "until \"Stats\" 30";
constexpr const char
    *kInBag = "tap \"Menu_Show_N.png\" \n tap \"Menu_Bag_N.png\"",
    *kAtManual = "tap \"Menu_Show_N.png\" \n tap \"Menu_Bag_N.png\" \n tap \"Supplies\" \n tap \"Item_Manual4.png\"";
constexpr const char *kAtCommander = "tap \"Menu_Show_N.png\" \n tap \"Menu_Commander_N.png\"",
                     *kAtScience = "tap \"Menu_Show_N.png\" \n tap \"Menu_Science_N.png\"";
constexpr const char *kAtChapters = "tap \"Main_Chapter_N.png\"",
                     *kOnMap = "tap \"Main_Chapter_N.png\" \n tap \"Dung_EnterNormal_N.png\"";
constexpr const char* kAtDungeons = "tap \"Main_Challenge_N.png\" \n tap \"Challenge_Supply_N.png\"";
constexpr const char *kInArmy = "tap \"Menu_Show_N.png\" \n tap \"Menu_Army_N.png\"",
                     *kAtSoldier = "tap \"Menu_Show_N.png\" \n tap \"Menu_Army_N.png\" \n tap \"Land\" \n tap 300 420";
constexpr const char *kAtStrongest = "tap \"Menu_Show_N.png\" \n tap \"Menu_Army_N.png\" \n tap \"Thunderbolt+2\"",
                     *kAtLastReserve =
                         "tap \"Menu_Show_N.png\" \n tap \"Menu_Army_N.png\" \n tap \"Reserves\" \n "
                         "drag 500 120 500 600 0.1 \n drag 500 120 500 600 0.1 \n drag 500 120 500 600 0.1 \n wait 2";
constexpr const char *kAtMines = "tap \"Main_Challenge_N.png\" \n tap \"Challenge_Mining_N.png\"",
                     *kAtPrey =
                         "tap \"Main_Challenge_N.png\" \n tap \"Challenge_Mining_N.png\" \n tap \"Mining_Rob.png\"";
constexpr const char* kInPicker = "tap \"Public_V2_Func_EM_DiMianDanWei.png\" \n wait 0.5";
constexpr const char* kInBootCamp = "tap \"Main_Activity_N.png\" \n tap \"Boot camp\"";
constexpr const char* kInArena =
    "tap \"Main_Challenge_N.png\" \n tap \"Challenge_Arena_N.png\" \n until \"New rivals\" \n wait 0.2";
constexpr const char* kInShop = "tap \"Main_Shop_N.png\" \n until \"Sell your junk\" \n tap 20 320";
constexpr const char* kInTower = "tap \"Main_Challenge_N.png\" \n tap \"Challenge_Tower_N.png\"";
constexpr const char *kInRankings = "tap \"Menu_Show_N.png\" \n tap \"Menu_Ranking_N.png\" \n until \"Rules\"",
                     *kInAirRanking =
                         "tap \"Menu_Show_N.png\" \n tap \"Menu_Ranking_N.png\" \n until \"Rules\" \n tap \"Army\" \n "
                         "until \"All units:\" \n tap \"Air power\" \n until \"Air units:\"",
                     *kInGuildRanking =
                         "tap \"Menu_Show_N.png\" \n tap \"Menu_Ranking_N.png\" \n until \"Rules\" \n "
                         "tap \"Guilds\" \n until \"3-day activity:\"";
constexpr const char* kInChat = "tap \"Main_Chat_N.png\" \n until \"Send\" \n wait 0.5";
constexpr const char* kInMail = "wait 1.2 \n tap \"Main_Mail_N.png\" \n until \"Collect all\"";
constexpr const char *kInGuilds = "tap \"Menu_Show_N.png\" \n tap \"Menu_Guild_N.png\" \n until \"Apply\"",
                     *kInHall = "until \"30/30\" \n wait 0.5";
constexpr const char *kInManagement = "until \"30/30\" \n wait 0.5 \n tap \"Manage\"",
                     *kAtApplicants = "until \"30/30\" \n wait 0.5 \n tap \"Manage\" \n tap \"Applications\"",
                     *kAtMembers = "until \"30/30\" \n wait 0.5 \n tap \"Manage\" \n tap \"Members\"";
constexpr int kFirstField = 1410001, kMedic = 102004, kOldLevel = 7, kNewLevel = 12, kTopVipLevel = 8;
constexpr int kGoldenTools = 114165, kMedicBook = 112004;

const Row kScreens[] = {
    {"login", nullptr, kAtLogin, From::launch},
    {"servers", kAtLogin, "tap \"Home beach\" \n until \"Recent\"", From::launch},
    {"accounts", nullptr, "until \"Change password\"", From::accounts},
    {"accounts, the others", "until \"Change password\"",
     "tap \"Switch\" \n tap \"Public_Btn_DownEX.png\" \n until \"veteran\"", From::accounts},
    {"loading and city", kAtLogin, "tap \"Login_GO_N.png\" \n until \"Lv.\"", From::launch},
    {"new commander", "key back \n tap \"Switch\" \n until \"Home beach\"",
     "tap \"Login_GO_N.png\" \n gone \"Home beach\""},
    {"back to login", "key back", "tap \"Log out\" \n until \"Home beach\""},
    {"leave the game", "", "key back \n until \"Leave the game?\""},
    {"menu", "", "tap \"Menu_Show_N.png\""},
    {"menu of a large player", "", "tap \"Menu_Show_N.png\"", From::largeCity},
    {"challenges", "", "tap \"Main_Challenge_N.png\" \n until \"Tower\""},
    {"stamina", "", "hold 260 608 1.5"},
    {"buy stamina", "", "tap \"Main_Oil_N.png\" \n until \"stamina\""},
    {"not open yet", "", "tap \"Main_Gold_N.png\" \n until \"尚未开放\""},
    {"profile", "", "tap \"Head_girl.png\" \n until \"Experience\""},
    {"portraits", kInProfile, "tap \"Portrait\" \n until \"Commander\""},
    {"settings", kInProfile, "tap \"Settings\" \n until \"Music\""},
    {"missions", "tap \"Menu_Show_N.png\"", "tap \"Menu_Task_N.png\" \n until \"Reward\""},
    {"missions, collecting", "tap \"Menu_Show_N.png\" \n tap \"Menu_Task_N.png\"",
     "tap \"Task_RewardButton_N.png\" \n until \"Done: \""},
    {"daily tasks", "", "tap \"Main_Daily_N.png\" \n until \"Reward\""},
    {"daily tasks, scrolling", "tap \"Main_Daily_N.png\"", "drag 500 80 500 520 0.2"},
    {"bag", "tap \"Menu_Show_N.png\"", "tap \"Menu_Bag_N.png\" \n until \"Supplies\"", From::largeCity},
    {"bag, scrolling", kInBag, "drag 720 80 720 520 0.2", From::largeCity},
    {"bag, an item", kInBag, "tap 560 470 \n until \"Sell\"", From::largeCity},
    {"bag, a sale", kAtManual, "tap \"Sell\" \n tap \"OK\" \n until \"Sold!\"", From::largeCity},
    {"bag, feeding", kAtManual, "tap \"Use\" \n hold 300 450 1.5 \n drag 568 120 568 480 0.2", From::largeCity},
    {"bag, composing", kInBag,
     "tap \"Fragments\" \n tap 560 470 \n tap \"Combine\" \n until \"Cost\" \n tap \"Combine\" \n until \"Done!\"",
     From::largeCity},
    {"commander", "tap \"Menu_Show_N.png\"", "tap \"Menu_Commander_N.png\" \n until \"Traits\""},
    {"commander, gear", kAtCommander, "tap 126 353 \n tap \"Upgrade\" \n wait 1.3", From::largeCity},
    {"commander, skills", kAtCommander, "tap \"Skills\" \n tap \"Skill_SuitUp.png\" \n wait 2"},
    {"science", "tap \"Menu_Show_N.png\"", "tap \"Menu_Science_N.png\" \n until \"Effect\""},
    {"science, raising", kAtScience, "tap \"Skill_RailGun.png\" \n tap 827 82 \n until \"Skill raised!\""},
    {"new level", nullptr, "until \"New features\"", From::newLevel},
    {"new level, a hint", "until \"New features\"", "tap \"Public_V2_Btn_GuanBi_N.png\" \n gone \"New features\"",
     From::newLevel},
    {"chapters", "", kAtChapters, From::largeCity},
    {"chapters, scrolling", kAtChapters, "drag 100 320 1050 320 0.3", From::largeCity},
    {"map", kAtChapters, "tap \"Dung_EnterNormal_N.png\"", From::largeCity},
    {"map, turning a page", kOnMap, "tap 50 372 \n wait 0.6", From::largeCity},
    {"field detail", kOnMap, "tap \"Image/Dungeons/BattleField/BFBuilding_Suburb.png\" \n until \"May drop\""},
    {"sweep of ten", kOnMap,
     "tap \"Image/Dungeons/BattleField/BFBuilding_Suburb.png\" \n tap \"Sweep ×10\" \n until \"OK\" 30"},
    {"card draw", "", "tap \"Main_Card_N.png\" \n until \"View\""},
    {"card draw, a panel", "tap \"Main_Card_N.png\"", "tap 256 78 \n until \"Draw ×10\" \n wait 0.5"},
    {"card draw, ten", "tap \"Main_Card_N.png\" \n wait 0.5 \n tap 256 78 \n wait 0.5", "tap \"Draw ×10\" \n wait 4.5"},
    {"supply dungeons", "tap \"Main_Challenge_N.png\"", "tap \"Challenge_Supply_N.png\" \n until \"Library\""},
    {"difficulties", kAtDungeons, "tap \"Image/Dungeons/Resource/1431_N.png\" \n until \"Tries left\""},
    {"formation",
     "tap \"Main_Challenge_N.png\" \n tap \"Challenge_Supply_N.png\" \n tap \"Image/Dungeons/Resource/1431_N.png\" \n "
     "tap \"Image/Dungeons/Resource/Dung_Level_1_N.png\"",
     "tap \"i18n/Image/PublicUI/Public_V2_EmBattle_N.png\" \n until \"Form\"", From::largeCity},
    {"tower", "tap \"Main_Challenge_N.png\"", "tap \"Challenge_Tower_N.png\" \n until \"Resets left\""},
    {"tower, scrolling", kInTower, "drag 1000 470 100 470 0.2 \n wait 1"},
    {"tower, a field", kInTower, "tap \"Image/Dungeons/BattleField/BFBuilding_1.png\" \n until \"Floor 1/15\""},
    {"tower, rules", kInTower, "tap \"Rules\" \n until \"Wounds stay\""},
    {"tower, a reset", kInTower,
     "tap \"i18n/Image/Tower/Tower_Restart_N.png\" \n tap \"OK\" \n tap \"Image/Dungeons/Resource/Dung_Level_2_N.png\" "
     "\n "
     "wait 1"},
    {"soldier picker", "wait 0.5", kInPicker, From::formation},
    {"soldier picker, choosing", kInPicker,
     "tap 740 130 \n wait 0.4 \n drag 770 360 770 620 0.2 \n wait 1 \n tap 774 450", From::formation},
    {"commander's forms", kInPicker, "tap \"i18n/Image/EmBattle/EmChangeText_N.png\" \n until \"Choose\"",
     From::formation},
    {"skill picker", "wait 0.5", "tap \"Public_V2_Func_EM_JiNeng.png\" \n wait 0.5 \n tap 540 480", From::formation},
    {"item detail", kInBag,
     "tap \"Other\" \n tap 560 470 \n tap \"Details\" \n until \"Used to make\" \n wait 0.5 \n "
     "drag 568 100 568 500 0.1 \n drag 568 100 568 500 0.1 \n wait 1",
     From::largeCity},
    {"recipe chain", kAtStrongest,
     "tap \"Gear_Tools.png\" \n tap \"Get it\" \n tap \"Item_Titanium.png\" \n tap \"Make\" \n until \"Done!\" \n "
     "gone \"Done!\" \n tap \"Item_Titanium.png\" \n tap 732 245 \n until \"Lighthouse\"",
     From::inNeed},
    {"kind not yet owned", kAtLastReserve, "tap \"Medic\" \n until \"Lifeguard\" \n tap \"Details\"", From::inNeed},
    {"restraint help", kInArmy, "tap \"Army_GongFanKeZhi.png\" \n until \"Lesson\""},
    {"soldiers", "tap \"Menu_Show_N.png\"", "tap \"Menu_Army_N.png\" \n until \"Reserves\"", From::largeCity},
    {"soldiers, scrolling", kInArmy, "drag 500 100 500 480 0.2", From::largeCity},
    {"soldiers, who retires", kInArmy, "tap \"Army_RetiredBtnN.png\" \n drag 568 180 568 480 0.2", From::largeCity},
    {"soldier", kInArmy, "tap \"Power\" \n until \"Traits\"", From::largeCity},
    {"soldier, paging", kAtSoldier, "tap \"Skills\" \n tap 650 349 \n tap 650 349", From::largeCity},
    {"soldier, gear put on", kAtSoldier, "tap \"Put on\" \n until \"taken off\" \n tap \"Put on\" \n wait 2",
     From::largeCity},
    {"soldier, feeding", kAtSoldier,
     "tap \"Army_Btn_ShengJi_N.png\" \n until \"EXP +\" \n wait 0.4 \n hold 408 330 1.5 \n tap 100 320",
     From::largeCity},
    {"sign-in", "", "tap \"Main_Sign_N.png\" \n until \"this month\""},
    {"sign-in, scrolling", "tap \"Main_Sign_N.png\"", "drag 568 80 568 400 0.2"},
    {"sign-in, a gift", "tap \"Main_Sign_N.png\"", "tap 246 372 \n until \"OK\""},
    {"sign-in, rules", "tap \"Main_Sign_N.png\"", "tap \"Sign_LingQu_N.png\" \n until \"How it works\""},
    {"dollar factory", "", "tap \"Main_Cash_N.png\" \n until \"Runs today\""},
    {"dollar factory, ten runs", "tap \"Main_Cash_N.png\"", "tap \"Spend ×10\" \n tap \"OK\" \n wait 11"},
    {"shop", "", "tap \"Main_Shop_N.png\" \n until \"Sell your junk\""},
    {"shop, scrolling", kInShop, "drag 950 300 150 300 0.2"},
    {"shop, a purchase", kInShop, "tap 240 400 \n tap \"OK\" \n wait 0.5"},
    {"shop, a renewal", kInShop, "tap \"Arena\" \n tap \"Renew\" \n tap \"OK\" \n wait 0.5"},
    {"events", "", "tap \"Main_Activity_N.png\" \n until \"Notice board\""},
    {"events, scrolling", "tap \"Main_Activity_N.png\"", "drag 900 60 900 480 0.2"},
    {"events, other pages", "tap \"Main_Activity_N.png\"",
     "tap \"Seven days\" \n tap \"First recharge\" \n tap \"Boot camp\""},
    {"events, a day's tab", "tap \"Main_Activity_N.png\" \n tap \"Seven days\"", "tap \"Day 7\" \n until \"/7)\""},
    {"events, scrolling tasks", kInBootCamp, "drag 400 160 400 420 0.2"},
    {"events, rules", kInBootCamp, "tap \"Rules\" \n until \"Earned so far\""},
    {"rankings", "tap \"Menu_Show_N.png\"", "tap \"Menu_Ranking_N.png\" \n until \"Rules\""},
    {"rankings, scrolling", kInRankings, "drag 700 60 700 400 0.1"},
    {"rankings, another list", kInRankings, "tap \"Army\" \n until \"All units:\""},
    {"rankings, a defence", kInRankings, "tap 700 350 \n wait 0.5"},
    {"rankings, a card", kInAirRanking, "tap 700 350 \n until \"Rank:\""},
    {"rankings, rules", kInAirRanking, "tap \"Rules\" \n until \"What counts\""},
    {"rankings, guilds", kInRankings, "tap \"Guilds\" \n until \"3-day activity:\""},
    {"rankings, a guild's card", kInGuildRanking, "tap 700 350 \n until \"Slogan:\""},
    {"arena", "tap \"Main_Challenge_N.png\"", "tap \"Challenge_Arena_N.png\" \n until \"New rivals\" \n wait 0.2",
     From::largeCity},
    {"arena, new rivals", kInArena, "tap \"New rivals\" \n wait 0.5"},
    {"arena, a rival", kInArena, "tap 608 360 \n until \"Wins\""},
    {"arena, records", kInArena, "tap \"Records\" \n until \"ago\" \n wait 0.4 \n drag 568 100 568 480 0.2",
     From::attacked},
    {"arena, rules", kInArena, "tap \"Rules\" \n until \"Your defence\" \n drag 568 100 568 480 0.2"},
    {"arena, best rank", nullptr, "until \"Your prize\"", From::bestRank},
    {"soldier card", nullptr, "until \"Medic\"", From::card},
    {"recharge", nullptr, "until \"Perks\"", From::recharge},
    {"recharge, scrolling", "until \"Perks\"", "drag 450 120 450 400 0.2", From::recharge},
    {"recharge, privileges", "until \"Perks\"", "tap \"Perks\" \n tap 970 230 \n until \"5/8\"", From::recharge},
    {"VIP level", nullptr, "until \"Our deepest respect\"", From::vipLevel},
    {"mines", "tap \"Main_Challenge_N.png\"", "tap \"Challenge_Mining_N.png\" \n until \"Digging\"", From::miner},
    {"mines, scrolling", kAtMines, "drag 800 90 200 90 0.2", From::miner},
    {"mines, diggers", kAtMines, "tap 568 320 \n until \"Who digs here\"", From::miner},
    {"mines, offer and kind", kAtMines, "tap 568 320 \n wait 0.5 \n tap 320 450 \n until \"Yields\""},
    {"mines to rob", kAtMines, "tap \"Mining_Rob.png\" \n until \"Time left\""},
    {"mines to rob, one", kAtPrey, "tap 568 350 \n until \"Loot for\""},
    {"mine log, scrolling", kAtMines, "tap \"Mining_Log.png\" \n drag 500 180 500 480 0.1", From::miner},
    {"monster, arriving", nullptr, "until \"flowers\"", From::monster},
    {"monster", "until \"flowers\"", "tap 920 210 \n until \"Visitor\"", From::monster},
    {"monster, a bribe", "until \"flowers\" \n tap 920 210",
     "tap \"i18n/Image/PublicUI/Public_V2_Fun_BribeN.png\" \n tap \"Bribe\" \n until \"a gift\"", From::monster},
    {"mail", "wait 1.2", "tap \"Main_Mail_N.png\" \n until \"Collect all\"", From::fullBox},
    {"mail, scrolling", kInMail, "drag 600 120 600 460 0.2", From::fullBox},
    {"mail, a letter", kInMail, "tap 600 440 \n until \"Collect\"", From::fullBox},
    {"mail, collecting", kInMail, "tap \"Collect all\" \n until \"Collected!\"", From::fullBox},
    {"chat", "wait 0.2", "tap \"Main_Chat_N.png\" \n until \"Send\"", From::chat},
    {"chat, scrolling", kInChat, "drag 300 180 300 480 0.1", From::chat},
    {"chat, a new line", kInChat, "tap 200 36 \n type \"Hello!\" \n tap \"Send\" \n until \"(9)\"", From::chat},
    {"chat, a whisper", kInChat, "tap 300 180 \n tap \"Whisper\" \n wait 0.5 \n type \"Psst!\" \n tap \"Send\"",
     From::chat},
    {"black list", "tap \"Head_girl.png\" \n tap \"Settings\"", "tap \"View\" \n until \"Nobody here\""},
    {"guilds to join", "tap \"Menu_Show_N.png\"", "tap \"Menu_Guild_N.png\" \n until \"Apply\""},
    {"guilds to join, scrolling", kInGuilds, "drag 600 120 600 460 0.2"},
    {"guilds, founding one", kInGuilds,
     "tap \"Found\" \n tap \"Change\" \n tap \"Guild_Btn_Modify_Icon_N.png\" \n tap \"Guild_Icon_9.png\""},
    {"guild town", "tap \"Menu_Show_N.png\"", "tap \"Menu_Guild_N.png\" \n until \"Guild hall\"", From::member},
    {"guild town, a fling", "tap \"Menu_Show_N.png\" \n tap \"Menu_Guild_N.png\" \n until \"Guild hall\"",
     "drag 1000 40 200 40 0.2 \n wait 2", From::member},
    {"guild hall", nullptr, kInHall, From::guild},
    {"guild hall, scrolling", kInHall, "drag 600 120 600 460 0.1", From::guild},
    {"guild hall, a member", kInHall, "tap \"View\" \n until \"Last seen:\"", From::guild},
    {"guild log", kInHall, "tap \"Log\" \n until \"has joined the guild\" \n drag 500 120 500 420 0.1", From::guild},
    {"guild, managing it", kInHall, "tap \"Manage\" \n until \"Disband\"", From::guild},
    {"guild, applications", kInManagement,
     "tap \"Applications\" \n until \"Applied:\" \n wait 0.3 \n drag 400 100 400 460 0.1", From::guild},
    {"guild, a refusal", kAtApplicants, "tap \"Refuse\" \n tap \"Accept\" \n wait 0.5", From::guild},
    {"guild, its members", kInManagement,
     "tap \"Members\" \n until \"Last seen:\" \n wait 0.3 \n drag 400 100 400 460 0.1", From::guild},
    {"guild, a promotion", kAtMembers, "tap \"Activity\" \n tap 902 410 \n tap \"Promote\" \n until \"now.\"",
     From::guild},
    {"guild, its settings", kInManagement, "tap \"Settings\" \n tap \"Lions!\" \n type \"!\" \n wait 0.5", From::guild},
    {"battle and walk-in", nullptr, "until \"1/1\" \n wait 4", From::challenge},
    {"pause", kInBattle, "tap \"Battle_Pause_N.png\" \n until \"Paused\"", From::challenge},
    {"result", kInBattle, "until \"Stats\" 30", From::challenge},
    {"statistics", kAtResult, "tap \"Stats\" \n until \"Our army\"", From::challenge},
    {"back to the city", kAtResult, "tap \"OK\" \n until \"Lv.\" \n gone \"Stats\"", From::challenge},
};

void rise(PracticeGame& game) {
    int gain = 0;
    for (int level = kOldLevel; level < kNewLevel; ++level) gain += server::expOfLevel("Cmad_LevelUpConfig", level);
    server::gainExperience(game.session(), game.player(), gain);
}

void startMining(server::Player& player) {
    constexpr int kRoyalBank = 1510013, kFight = 10000, kFights = 30;
    const int64_t now = engine::wallClock().seconds();
    player.mining.mines[1] = {"mine", kRoyalBank, kFight, now, player.formation};
    for (int n = 0; n < kFights; ++n) server::logFight(player, {0, "Rival", n % 2 == 0, now - n, kRoyalBank, n});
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
    for (int n = 10; n < 10 + kLines; ++n)
        channel.push_back({"Head_boy", "Bo", 30, "", std::to_string(n) + std::string(kLetters, 'W'), 1});
    server::sendChat(game.session(), game.player());
}

void fillMailbox(PracticeGame& game) {
    constexpr int kLetters = 100;
    server::Letter letter;
    letter.sender = "Headquarters", letter.title = "Arena reward", letter.words = "Well done, Commander!";
    server::enclose(letter, {{RuvEntity::Coin, 100}, {RuvEntity::Item, 2, 105003}});
    for (letter.time = 1; letter.time <= kLetters; ++letter.time)
        server::post(game.session().server.players, game.player(), letter);
}

void fillGuild(PracticeGame& game) {
    constexpr int kMembers = 30;
    server::Players& players = game.session().server.players;
    server::Guild& guild = players.world.guilds["full"];
    guild.name = "Lions", guild.emblem = "1|2|3|4", guild.slogan = "Lions!";
    for (int number = 1; number < kMembers; ++number)
        guild.members[server::madeCommander(players, number).guid] = RuvEntity::NormalMember;
    guild.members[game.player().guid] = RuvEntity::Leader;
    for (int number = kMembers; number < 2 * kMembers; ++number)
        guild.applications.push_back({server::madeCommander(players, number).guid, 0});
    for (int event = 0; event < 200; ++event) server::note(guild, RuvEntity::Add, {"Rex"});
    server::sendGuild(game.session(), game.player());
}

// So that building the screen is measured too.
void inNextFrame(std::function<void()> open) { engine::scheduler().once(&scenes(), "open", 0, std::move(open)); }

double longestFrame(const Row& row, Drawing drawing) {
    PracticeGame game(drawing);
    if (row.from == From::largeCity || row.from == From::formation || row.from == From::inNeed) enlarge(game);
    if (row.from == From::inNeed) game.player().bag.erase(kGoldenTools), game.player().bag.erase(kMedicBook);
    if (row.from == From::newLevel) game.player().level = kOldLevel, game.player().exp = 0;
    if (row.from == From::miner) startMining(game.player());
    if (row.from == From::attacked) game.player().arena.log.assign(20, {"Bo", "Head_boy", false, false, 0, -12});
    if (row.from == From::accounts) game.hurry(kAtLogin);
    if (row.from != From::launch && row.from != From::accounts) game.hurryIntoCity();
    if (row.from == From::bestRank) inNextFrame([] { features().bestRank(1001, 640, 73); });
    if (row.from == From::newLevel) rise(game);
    if (row.from == From::monster) bringMonster(game);
    if (row.from == From::fullBox) fillMailbox(game);
    if (row.from == From::chat) fillChat(game);
    if (row.from == From::guild || row.from == From::member) fillGuild(game);
    if (row.from == From::guild) {
        game.hurry("wait 0.5");
        inNextFrame([] { scenes().pushView(features().guildHall()); });
    }
    if (row.from == From::challenge) challenge(kFirstField);
    if (row.from == From::card) features().soldierCard(kMedic);
    if (row.from == From::accounts) inNextFrame(KovAccountManageLayer::show);
    if (row.from == From::recharge) inNextFrame([] { scenes().pushView(KovRechargeLayer::create()); });
    if (row.from == From::vipLevel) inNextFrame([] { features().vipLevelUp(kTopVipLevel); });
    if (row.from == From::formation) features().formation({BattleType_Formation::chapter, generalFormation(), "1", {}});
    if (row.way) game.hurry(row.way);
    return game.measure(row.open, Until::rest).longest;
}

std::optional<double> measureApart(const Row& row, Drawing drawing) {
    return runApart([&] { return longestFrame(row, drawing); });
}

}  // namespace

int main(int count, char** arguments) {
    const bool inWindow = count > 1 && std::strcmp(arguments[1], "--window") == 0;
    const char* const wanted = count > 1 + inWindow ? arguments[1 + inWindow] : "";
    std::optional<double> worst;
    for (const Row& row : kScreens) {
        if (!std::strstr(row.name, wanted)) continue;
        const auto off = measureApart(row, Drawing::off);
        const auto drawn = off ? measureApart(row, inWindow ? Drawing::inWindow : Drawing::intoMemory) : std::nullopt;
        if (!drawn) return std::fprintf(stderr, "%s could not be measured.\n", row.name), EXIT_FAILURE;
        std::printf("%-24s %6.1f ms with drawing off, %6.1f ms drawn\n", row.name, *off, *drawn);
        std::fflush(stdout);
        worst = std::max(worst.value_or(0), *off);
    }
    if (!worst) return std::fprintf(stderr, "No screen has \"%s\" in its name.\n", wanted), EXIT_FAILURE;
    std::printf("%.1f\n", *worst);
}
