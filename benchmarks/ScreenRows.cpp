/*
 * Lists the game's screens for the benchmarks and brings a game to the point where one of them is
 * about to open. Ways are scripts put together from shorter ones, each a path of taps from the
 * city or from a view that a call has opened. A row of kScreens joins such a way with the script
 * that shows the screen, the state to start from and, for some, a function that opens the view
 * directly. approach takes a row, books its call and hurries along its way, and leaves the row's
 * own script to be played.
 */
#include "benchmarks/ScreenRows.h"

#include "Classes/battle/FormationStore.h"
#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/campaign/dungeons/KovDungeonTips.h"
#include "Classes/economy/vip/KovRechargeLayer.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/login/KovLoginNoticeLayer.h"
#include "Classes/login/accounts/KovAccountManageLayer.h"
#include "Classes/login/update/UpdatePicture.h"
#include "benchmarks/Battles.h"
#include "engine/base/Scheduler.h"

namespace {

// Ways, to be continued.
using Way = const std::string;
// A way that others continue ends with a line break, which parts its last command from the next.
// These strings are made at start-up in the order they stand here, so a way has to come after
// those it is built from.
Way kMenu = "tap \"Menu_Show_N.png\" \n ", kChallenges = "tap \"Main_Challenge_N.png\" \n ";
// No wait is needed at the end of a way like this: hurry goes on until the game rests before the
// row's script begins.
Way kInProfile = "tap \"Head_girl.png\" \n ";
// Written out, kAtManual is four taps: menu, bag, Supplies, the manual. It ends without a line
// break, so it has to be the last piece of a way.
Way kInBag = kMenu + "tap \"Menu_Bag_N.png\" \n ", kAtManual = kInBag + "tap \"Supplies\" \n tap \"Item_Manual4.png\"";
// Whole ways, without a line break at the end; what follows stands in the row's own script.
Way kAtCommander = kMenu + "tap \"Menu_Commander_N.png\"", kAtScience = kMenu + "tap \"Menu_Science_N.png\"";
// kAtChapters serves twice: for the row "chapters" it is the script itself, for "map" and the
// scrolling it is the way there. A change to it changes what the first of them measures.
Way kAtChapters = "tap \"Main_Chapter_N.png\" \n ", kOnMap = kAtChapters + "tap \"Dung_EnterNormal_N.png\"";
// The row "formation" continues it by two more taps, a dungeon and a difficulty.
Way kAtDungeons = kChallenges + "tap \"Challenge_Supply_N.png\" \n ";
// kAtSoldier taps a place and not a name, so it opens whoever stands there under "Land" in the
// state the row starts from. kPullUp drags 480 units in a tenth of a second; three of them bring
// the end of the recruits into view, and the two seconds let the list come to a stop before a row
// taps "Medic" in it.
Way kInArmy = kMenu + "tap \"Menu_Army_N.png\" \n ", kAtSoldier = kInArmy + "tap \"Land\" \n tap 300 420",
    kAtStrongest = kInArmy + "tap \"Thunderbolt+2\" \n ", kPullUp = "drag 500 120 500 600 0.1 \n ",
    kAtLastRecruit = kInArmy + "tap \"Recruits\" \n " + kPullUp + kPullUp + kPullUp + "wait 2";
// kAtPrey goes one tap further, from the mines to those that can be robbed.
Way kAtMines = kChallenges + "tap \"Challenge_Mining_N.png\" \n ", kAtPrey = kAtMines + "tap \"Mining_Rob.png\"";
// Starts in the formation view and not in the city, so a row that uses it has to name
// openFormation as its call. It is the measured script of "soldier picker" and the way of the rows
// that go on from there.
Way kInPicker = "tap \"Public_V2_Func_EM_DiMianDanWei.png\" \n wait 0.5";
// The second tap is on a page of the events view. The row "events, other pages" makes the same tap
// in its own script, where it is measured.
Way kInBootCamp = "tap \"Main_Activity_N.png\" \n tap \"Boot camp\"";
// Waits for the button's text before it ends, as the rows behind it tap and drag at fixed places,
// which would miss on a view that isn't there yet.
Way kInArena = kChallenges + "tap \"Challenge_Arena_N.png\" \n until \"New rivals\" \n wait 0.2";
// The last tap is at the left edge, x = 20 of 1136, and comes once "Sell your junk" is showing.
// Scrolling and buying begin after it, while the row "shop" ends before it.
Way kInShop = "tap \"Main_Shop_N.png\" \n until \"Sell your junk\" \n tap 20 320";
// The same way for each tower row that goes past the first view. What differs is the state:
// "tower, cleared" starts from From::towerTop.
Way kInTower = kChallenges + "tap \"Challenge_Tower_N.png\"";
// The texts with a colon belong to the lists and those without to the buttons, so waiting for "Air
// power:" means waiting for the list and not for the button just tapped. Without it the rows' tap
// at 700 350 could still hit the list before.
Way kInRankings = kMenu + "tap \"Menu_Ranking_N.png\" \n until \"Rules\" \n ",
    kInAirRanking = kInRankings + "tap \"Army\" \n until \"Total power:\" \n tap \"Air power\" \n until \"Air power:\"",
    kInGuildRanking = kInRankings + "tap \"Guilds\" \n until \"3-day activity:\"";
// The half second is for the view to settle, since the rows go on with taps and drags at fixed
// places.
Way kInChat = "tap \"Main_Chat_N.png\" \n until \"Send\" \n wait 0.5";
// Begins with the same 1.2 s that the row "mail" has as its whole way, so both tap the button at
// the same moment after the city.
Way kInMail = "wait 1.2 \n tap \"Main_Mail_N.png\" \n until \"Collect all\"";
// The button is the one that kInTown taps. Without a guild it leads to the list with "Apply", with
// one to the town, so this way doesn't fit a row that starts From::guild.
Way kInGuilds = kMenu + "tap \"Menu_Guild_N.png\" \n until \"Apply\"";
// Each way adds a step to the one before: town, hall, management, and from there applicants or
// members. They need From::guild, and a guild with all of its 30 places taken, because the hall is
// recognised by "30/30". If that count changes, the rows behind the hall wait for a text that
// doesn't come.
Way kInTown = kMenu + "tap \"Menu_Guild_N.png\" \n until \"Guild hall\" \n wait 0.5 \n ",
    kInHall = kInTown + "tap \"Guild hall\" \n until \"30/30\" \n wait 0.5 \n ",
    kInManagement = kInHall + "tap \"Manage\" \n ", kAtApplicants = kInManagement + "tap \"Applications\"",
    kAtMembers = kInManagement + "tap \"Members\"";
// Neither taps anything, as the row's call has already begun the battle. They differ in how far
// they let it run: to its first sign, or through the whole fight to the result.
Way kInBattle = "until \"1/1\"", kAtResult = "until \"Stats\" 30";

// Opens the formation without the taps through a dungeon, so that the picker rows depend on
// nothing but this view.
void openFormation() { features().formation({BattleType_Formation::chapter, generalFormation(), "1", {}}); }
// Shows the picture over the login with made-up progress; no download runs behind it.
void showUpdate() {
    UpdatePicture* const picture = UpdatePicture::create();
    // In bytes: 10 << 20 is 10 * 1048576, so this is 10 of 40 MB, and the row waits for exactly
    // "10.0 of 40.0 MB". Change both together.
    picture->setProgress(10 << 20, 40 << 20);
    // As a child of the current scene it is drawn with it and goes with it.
    scenes().getCurrentScene()->addChild(picture);
}
// Pushed as a view straight from the city; the rows that scroll or look at the perks have "until
// Perks" as their way, so there the opening isn't measured.
void openRecharge() { scenes().pushView(KovRechargeLayer::create()); }
// Which one it is depends on the day.
void showClosedGround() {
    // Takes the first ground that is closed today. If none were, nothing would open.
    for (const KovDungeon& ground : campaign().dungeonsOf(DungeonType::challenge)) {
        // Returning here keeps it to one popup, however many grounds are closed.
        if (!ground.getbOpen()) return scenes().pushPopupLayer(KovDungeonTips::create(ground));
    }
}

// The rows that use it start From::leaving, as do those that log out: none of them stays in the
// city.
void fightFirstField() { challenge(1410001); }  // which is won within seconds

}  // namespace

// A row is a name, the way, the script that shows the screen, the state to start from and a call.
// An empty way means that the script begins right there. Where a script ends with "until", its
// stretch lasts until that text is on the screen, so the text must be one that isn't there before.
// Taps and drags by number are meant for 1136 by 640 and for what the start state puts at that
// place; a row that moves to another state may need other numbers.
const std::vector<ScreenRow> kScreens = {
    {"login", "", kAtLogin, From::launch},
    {"login, a notice", "", "until \"Read me\"", From::login,
     [] { KovLoginNoticeLayer::show("Read me", "The ferry sails again at noon."); }},
    {"update", "", "until \"10.0 of 40.0 MB\"", From::login, showUpdate},
    {"servers", "", "tap \"Home beach\" \n until \"Recent\"", From::login},
    {"accounts", "", "until \"Change password\"", From::login, KovAccountManageLayer::show},
    {"accounts, the others", "until \"Change password\"",
     "tap \"Switch\" \n tap \"Public_Btn_DownEX.png\" \n until \"veteran\"", From::login, KovAccountManageLayer::show},
    {"loading and city", "", "tap \"Login_GO_N.png\" \n until \"Lv.\"", From::login},
    {"new commander", "key back \n tap \"Switch\" \n until \"Home beach\"",
     "tap \"Login_GO_N.png\" \n gone \"Home beach\"", From::leaving},
    {"back to login", "key back", "tap \"Log out\" \n until \"Home beach\"", From::leaving},
    {"leave the game", "", "key back \n until \"Leave the game?\" \n tap \"Stay\""},
    {"menu", "", "tap \"Menu_Show_N.png\""},
    {"menu of a large player", "", "tap \"Menu_Show_N.png\"", From::largeCity},
    {"challenges", "", "tap \"Main_Challenge_N.png\" \n until \"Tower\""},
    {"stamina", "", "hold 260 608 1.5"},
    {"buy stamina", "", "tap \"Main_Oil_N.png\" \n until \"stamina\""},
    {"not open yet", "", "tap \"Main_Gold_N.png\" \n until \"尚未开放\""},
    {"error box", "", "until \"Oh no!\"", From::city, [] { features().errorBox("Oh no!", {}); }},
    {"profile", "", "tap \"Head_girl.png\" \n until \"Experience\""},
    {"portraits", kInProfile, "tap \"Portrait\" \n until \"Commander\""},
    {"settings", kInProfile, "tap \"Settings\" \n until \"Music\""},
    {"missions", kMenu, "tap \"Menu_Task_N.png\" \n until \"Reward\""},
    {"missions, collecting", kMenu + "tap \"Menu_Task_N.png\"", "tap \"Task_RewardButton_N.png\" \n until \"Done: \""},
    {"daily tasks", "", "tap \"Main_Daily_N.png\" \n until \"Reward\""},
    {"daily tasks, scrolling", "tap \"Main_Daily_N.png\"", "drag 500 80 500 520 0.2"},
    {"bag", kMenu, "tap \"Menu_Bag_N.png\" \n until \"Supplies\"", From::largeCity},
    {"bag, scrolling", kInBag, "drag 720 80 720 520 0.2", From::largeCity},
    {"bag, an item", kInBag, "tap 560 470 \n until \"Sell\"", From::largeCity},
    {"bag, a sale", kAtManual, "tap \"Sell\" \n tap \"OK\" \n until \"Sold!\"", From::largeCity},
    {"bag, feeding", kAtManual, "tap \"Use\" \n hold 300 450 1.5 \n drag 568 120 568 480 0.2", From::largeCity},
    {"bag, composing", kInBag,
     "tap \"Fragments\" \n tap 560 470 \n tap \"Combine\" \n until \"Cost\" \n tap \"Combine\" \n until \"Done!\"",
     From::largeCity},
    {"commander", kMenu, "tap \"Menu_Commander_N.png\" \n until \"Traits\""},
    {"commander, gear", kAtCommander, "tap 126 353 \n tap \"Upgrade\" \n wait 1.3", From::largeCity},
    {"commander, skills", kAtCommander, "tap \"Skills\" \n tap \"Skill_SuitUp.png\" \n wait 2"},
    {"science", kMenu, "tap \"Menu_Science_N.png\" \n until \"Effect\""},
    {"science, raising", kAtScience, "tap \"Skill_RailGun.png\" \n tap 827 82 \n until \"Skill raised!\""},
    {"new level", "", "until \"New features\"", From::newLevel},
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
    {"supply dungeons", kChallenges, "tap \"Challenge_Supply_N.png\" \n until \"Library\""},
    {"difficulties", kAtDungeons, "tap \"Image/Dungeons/Resource/1431_N.png\" \n until \"Tries left\""},
    {"training grounds", kChallenges, "tap \"Challenge_Training_N.png\" \n until \"No-fly zone\""},
    {"training ground, closed", "", "until \"Open:\"", From::city, showClosedGround},
    {"formation",
     kAtDungeons + "tap \"Image/Dungeons/Resource/1431_N.png\" \n "
                   "tap \"Image/Dungeons/Resource/Dung_Level_1_N.png\"",
     "tap \"i18n/Image/PublicUI/Public_V2_EmBattle_N.png\" \n until \"Form\"", From::largeCity},
    {"tower", kChallenges, "tap \"Challenge_Tower_N.png\" \n until \"Resets left\""},
    {"tower, scrolling", kInTower, "drag 1000 470 100 470 0.2 \n wait 1"},
    {"tower, a field", kInTower, "tap \"Image/Dungeons/BattleField/BFBuilding_1.png\" \n until \"Floor 1/15\""},
    {"tower, a box ahead", kInTower, "tap 300 330 \n wait 0.5"},
    {"tower, cleared", kInTower, "tap 1006 196 \n wait 1 \n tap \"OK\" \n until \"all fifteen floors\"",
     From::towerTop},
    {"tower, rules", kInTower, "tap \"Rules\" \n until \"Wounds stay\""},
    {"tower, a reset", kInTower,
     "tap \"i18n/Image/Tower/Tower_Restart_N.png\" \n tap \"OK\" \n tap \"Image/Dungeons/Resource/Dung_Level_2_N.png\" "
     "\n "
     "wait 1"},
    {"soldier picker", "wait 0.5", kInPicker, From::largeCity, openFormation},
    {"soldier picker, choosing", kInPicker,
     "tap 740 130 \n wait 0.4 \n drag 770 360 770 620 0.2 \n wait 1 \n tap 774 450", From::largeCity, openFormation},
    {"commander's forms", kInPicker, "tap \"i18n/Image/EmBattle/EmChangeText_N.png\" \n until \"Choose\"", From::city,
     openFormation},
    {"skill picker", "wait 0.5", "tap \"Public_V2_Func_EM_JiNeng.png\" \n wait 0.5 \n tap 540 480", From::city,
     openFormation},
    {"item detail", kInBag,
     "tap \"Other\" \n tap 560 470 \n tap \"Details\" \n until \"Used to make\" \n wait 0.5 \n "
     "drag 568 100 568 500 0.1 \n drag 568 100 568 500 0.1 \n wait 1",
     From::largeCity},
    {"recipe chain", kAtStrongest,
     "tap \"Gear_Tools.png\" \n tap \"Get it\" \n tap \"Item_Titanium.png\" \n tap \"Make\" \n until \"Done!\" \n "
     "gone \"Done!\" \n tap \"Item_Titanium.png\" \n tap 732 245 \n until \"Lighthouse\"",
     From::inNeed},
    {"kind not yet owned", kAtLastRecruit, "tap \"Medic\" \n until \"Lifeguard\" \n tap \"Details\"", From::inNeed},
    {"restraint help", kInArmy, "tap \"Army_GongFanKeZhi.png\" \n until \"Lesson\""},
    {"soldiers", kMenu, "tap \"Menu_Army_N.png\" \n until \"Recruits\"", From::largeCity},
    {"soldiers, scrolling", kInArmy, "drag 500 100 500 480 0.2", From::largeCity},
    {"soldiers, who retires", kInArmy, "tap \"Army_RetiredBtnN.png\" \n drag 568 180 568 480 0.2", From::largeCity},
    {"soldiers, several retire", kInArmy + "tap \"Army_RetiredBtnN.png\" \n wait 0.5 \n tap 208 456 \n tap 311 456",
     "tap \"Retire\" \n until \"never return\" \n wait 0.5 \n tap \"Retire\" \n until \"They have gone home\"",
     From::largeCity},
    {"soldier", kInArmy, "tap \"Power\" \n until \"Traits\"", From::largeCity},
    {"soldier, paging", kAtSoldier, "tap \"Skills\" \n tap 650 349 \n tap 650 349", From::largeCity},
    {"soldier, gear put on", kAtSoldier, "tap \"Put on\" \n until \"taken off\" \n tap \"Put on\" \n wait 2",
     From::largeCity},
    {"soldier, gear worn", kAtSoldier, "tap 130 400 \n until \"OK\"", From::largeCity},
    {"soldier, another star", kAtSoldier, "tap \"Star up\" \n tap \"OK\" \n until \"HP growth：\"", From::promotions},
    {"soldier, a promotion", kAtSoldier, "tap \"Quality up\" \n tap \"OK\" \n until \"HP：\"", From::promotions},
    {"soldier, retiring", kAtSoldier,
     "tap \"Retire\" \n wait 0.4 \n tap \"Retire\" \n until \"for good?\" \n tap \"OK\" \n until \"has retired\"",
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
    {"shop, a renewal", kInShop, "tap \"Arena\" \n tap \"Refresh\" \n tap \"OK\" \n wait 0.5"},
    {"events", "", "tap \"Main_Activity_N.png\" \n until \"Notice board\""},
    {"events, scrolling", "tap \"Main_Activity_N.png\"", "drag 900 60 900 480 0.2"},
    {"events, other pages", "tap \"Main_Activity_N.png\"",
     "tap \"Seven days\" \n tap \"First recharge\" \n tap \"Boot camp\""},
    {"events, a day's tab", "tap \"Main_Activity_N.png\" \n tap \"Seven days\"", "tap \"Day 7\" \n until \"/7)\""},
    {"events, scrolling tasks", kInBootCamp, "drag 400 160 400 420 0.2"},
    {"events, rules", kInBootCamp, "tap \"Rules\" \n until \"Earned so far\""},
    {"rankings", kMenu, "tap \"Menu_Ranking_N.png\" \n until \"Rules\""},
    {"rankings, scrolling", kInRankings, "drag 700 60 700 400 0.1"},
    {"rankings, another list", kInRankings, "tap \"Army\" \n until \"Total power:\""},
    {"rankings, a defence", kInRankings, "tap 700 350 \n wait 0.5"},
    {"rankings, a card", kInAirRanking, "tap 700 350 \n until \"Rank:\""},
    {"rankings, rules", kInAirRanking, "tap \"Rules\" \n until \"What counts\""},
    {"rankings, guilds", kInRankings, "tap \"Guilds\" \n until \"3-day activity:\""},
    {"rankings, a guild's card", kInGuildRanking, "tap 700 350 \n until \"Slogan:\""},
    {"arena", kChallenges, "tap \"Challenge_Arena_N.png\" \n until \"New rivals\" \n wait 0.2", From::largeCity},
    {"arena, new rivals", kInArena, "tap \"New rivals\" \n wait 0.5"},
    {"arena, a rival", kInArena, "tap 608 360 \n until \"Wins\""},
    {"arena, records", kInArena, "tap \"Records\" \n until \"ago\" \n wait 0.4 \n drag 568 100 568 480 0.2",
     From::attacked},
    {"arena, rules", kInArena, "tap \"Rules\" \n until \"Your defence\" \n drag 568 100 568 480 0.2"},
    {"arena, best rank", "", "until \"Your prize\"", From::city, [] { features().bestRank(1001, 640, 73); }},
    {"soldier card", "", "until \"Medic\"", From::city, [] { features().soldierCard(102004); }},
    {"recharge", "", "until \"Perks\"", From::city, openRecharge},
    {"recharge, scrolling", "until \"Perks\"", "drag 450 120 450 400 0.2", From::city, openRecharge},
    {"recharge, privileges", "until \"Perks\"", "tap \"Perks\" \n tap 970 230 \n until \"5/8\"", From::city,
     openRecharge},
    {"VIP level", "", "until \"Our deepest respect\"", From::city, [] { features().vipLevelUp(8); }},
    {"mines", kChallenges, "tap \"Challenge_Mining_N.png\" \n until \"Digging\"", From::miner},
    {"mines, scrolling", kAtMines, "drag 800 90 200 90 0.2", From::miner},
    {"mines, diggers", kAtMines, "tap 568 320 \n until \"Who digs here\"", From::miner},
    {"mines, offer and kind", kAtMines, "tap 568 320 \n wait 0.5 \n tap 320 450 \n until \"Yields\""},
    {"mines to rob", kAtMines, "tap \"Mining_Rob.png\" \n until \"Time left\""},
    {"mines to rob, one", kAtPrey, "tap 568 350 \n until \"Loot for\""},
    {"mine log, scrolling", kAtMines, "tap \"Mining_Log.png\" \n drag 500 180 500 480 0.1", From::miner},
    {"mine log, a chest", kAtMines + "tap \"Mining_Log.png\"",
     "tap \"Mining_Reward_Unfetched.png\" \n until \"Well fought\"", From::miner},
    {"monster, arriving", "", "until \"flowers\"", From::monster},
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
    {"guilds to join", kMenu, "tap \"Menu_Guild_N.png\" \n until \"Apply\""},
    {"guilds to join, scrolling", kInGuilds, "drag 600 120 600 460 0.2"},
    {"guilds, founding one", kInGuilds,
     "tap \"Create\" \n tap \"Change\" \n tap \"Guild_Btn_Modify_Icon_N.png\" \n tap \"Guild_Icon_9.png\""},
    {"guild town", kMenu, "tap \"Menu_Guild_N.png\" \n until \"Guild hall\"", From::guild},
    {"guild town, a fling", kInTown, "drag 1000 40 200 40 0.2 \n wait 2", From::guild},
    {"guild hall", kInTown, "tap \"Guild hall\" \n until \"30/30\"", From::guild},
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
    {"guild, its notice", kInManagement, "tap \"Edit notice\" \n until \"OK\"", From::guild},
    {"guild, its name", kInManagement + "tap \"Settings\"", "tap 804 358 \n until \"Rename guild\"", From::guild},
    {"battle and walk-in", "", "until \"1/1\" \n wait 4", From::leaving, fightFirstField},
    {"pause", kInBattle, "tap \"Battle_Pause_N.png\" \n until \"Paused\"", From::leaving, fightFirstField},
    {"result", kInBattle, "until \"Stats\" 30", From::leaving, fightFirstField},
    {"statistics", kAtResult, "tap \"Stats\" \n until \"Our damage\"", From::leaving, fightFirstField},
    {"back to the city", kAtResult, "tap \"OK\" \n until \"Lv.\" \n gone \"Stats\"", From::leaving, fightFirstField},
};

// Expects the game to be in the row's start state already; row.from isn't looked at here. The call
// runs in the next frame, and who plays that frame depends on the way. "error box" has none, so
// its box is built in the first frame after approach returns. "soldier picker" has "wait 0.5", so
// the formation opens while hurrying, and what is left is the picker.
void approach(PracticeGame& game, const ScreenRow& row) {
    // In a frame, so that building the screen is measured too.
    if (row.call) engine::scheduler().once(&scenes(), "open", 0, row.call);
    // An empty way mustn't be hurried: even without a command hurry plays frames until the game
    // rests, and the call booked above would run in them, before the measuring begins.
    if (!row.way.empty()) game.hurry(row.way);
}
