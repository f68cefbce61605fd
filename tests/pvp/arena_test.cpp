// The arena as a player walks it, from the city into its fights and back.
#include "server/pvp/Arena.h"

#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/pvp/arena/KovArenaManager.h"
#include "arena.pb.h"
#include "engine/base/Clock.h"
#include "engine/draw/FrameCache.h"
#include "server/battle/Formation.h"
#include "server/machinery/Tables.h"
#include "server/player/Goods.h"
#include "server/pvp/Ladder.h"
#include "server/pvp/Rivals.h"
#include "tests/battle/BattleTest.h"
#include "tests/support/Grey.h"
#include "tests/support/GuideMenus.h"

using namespace engine;
using namespace RuvEntity;

namespace {

using Index = KovLayerIndex;

constexpr const char *kChallenge = "Public_V2_Btn_FIGHT_N.png", *kFight = "i18n/Image/PublicUI/Public_V2_Fight_N.png",
                     *kBuy = "Public_V2_Btn_JiaHao_Xiao_N.png", *kReset = "Arena_Reset_N.png",
                     *kRecords = "Arena_Record.png", *kClose = "Public_V2_Btn_GuanBi_N.png",
                     *kReturn = "Public_Btn_FanHui_N.png", *kSkills = "Public_V2_Func_EM_JiNeng.png",
                     *kSoldiers = "Public_V2_Func_EM_DiMianDanWei.png";
// From the bottom of the stack to its top, so comparing with it also proves that nothing else was
// left open.
const std::vector<Index> kInArena{Index::mainView, Index::mainChallenge, Index::arena};

class ArenaTest : public BattleTest {
protected:
    void open(Size screen = {1136, 640}) {
        enterCity(screen);
        touch("Main_Challenge_N.png"), touch("Challenge_Arena_N.png");
        ASSERT_EQ(views(), kInArena);
    }
    // The half second lets movements end before the picture is taken.
    static void shot(const std::string& name) { playScript("wait 0.5 \n shot " + name + ".png"); }
    static Index popup() { return scenes().getCurrentPopupLayerIndex(); }
    static bool shows(const std::string& what) { return CityTest::shows(what); }
    static bool shows(int number) { return shows(std::to_string(number)); }
    // The reference is into the client's list, which a fight or a message renews; a test that
    // needs the rival afterwards takes a copy.
    static const KovArenaEnemy& farthest() { return arena().getvEnemies().back(); }  // whose button is the topmost
    // Sends the arena as the server has it now. Needed after a test has changed the player's arena
    // there, since the client does not see that by itself.
    void tell() { push(server::arenaInfo(server->players, player())); }
    // Takes a point of the design and turns it into one of the screen, so the same numbers fit
    // both sizes.
    void tapAt(Point design) { tap(toScreen(design).x, toScreen(design).y), run(0.5f); }
    // The first button leads to the formation and the second starts the fight. As touch takes the
    // topmost of the equal buttons, the opponent is the one that farthest() gives. Ends with the
    // result on the screen, which comeBack() then closes.
    void fight() {
        touch(kChallenge), touch(kFight);
        awaitScene(Index::battleScene), awaitFight(), awaitResult();
        run(3);
    }
    void comeBack() {
        touch("OK");
        awaitScene(Index::mainScene), run(0.5f);
        EXPECT_EQ(views(), kInArena);
    }
};

class ArenaOnAScreen : public ArenaTest, public testing::WithParamInterface<int> {};

TEST_P(ArenaOnAScreen, FromALookAtARivalThroughAWinToItsRecord) {
    const Size screens[] = {{1136, 640}, {1024, 768}};
    open(screens[GetParam()]);
    shot("arena");
    // Rank 1001 stands for a player without a place on the ladder. With five fights left and no
    // rest running there is nothing to buy or to reset, so both buttons are hidden.
    EXPECT_TRUE(shows(1001) && shows("5/5") && !shows(kBuy) && !shows(kReset));
    EXPECT_TRUE(shows(server::fightOf(player(), player().formation)));
    EXPECT_EQ(guideMenuOf("Arena_Refresh_N.png"), 1340084);

    // A copy, because the win replaces the list and the rival is still compared with the screen
    // and the record at the end.
    const KovArenaEnemy rival = farthest();
    touch(rival.sName), shot("rival");
    EXPECT_EQ(popup(), Index::arenaEnemyDetail);
    EXPECT_TRUE(shows("Lv." + std::to_string(rival.nLevel)) && shows(rival.nWinCount));
    // A tap beside this popup closes it, unlike the one for the best rank below.
    tapAt({100, 320});

    // Noted before the fight, since the popup shows only what was gained.
    const int gold = player().purse[Gold];
    fight();
    shot("best_rank");
    ASSERT_EQ(popup(), Index::arenaReward);
    EXPECT_TRUE(shows(1001) && shows(rival.nRank) && shows(player().purse[Gold] - gold));
    tapAt({60, 320});
    ASSERT_EQ(popup(), Index::arenaReward) << "only its button closes it";
    touch("OK"), shot("result");
    comeBack();
    shot("resting");
    // The winner has taken the rival's rank, one fight is spent and the rest has begun, which
    // brings the reset button. The beaten rival now stands behind and leaves the list.
    EXPECT_TRUE(shows(rival.nRank) && shows("4/5") && shows(kReset) && !shows(rival.sName));
    // Even the last of the new rivals is ahead of the new rank.
    EXPECT_LT(farthest().nRank, rival.nRank);

    EXPECT_FALSE(hasRedDot(kRecords)) << "he knows of his own fights";
    touch(kRecords), run(0.3f);
    // The rise counts from 1001, so a win over rank 990 would show 11.
    EXPECT_TRUE(shows(rival.sName) && shows("Arena_Win.png") && shows(1001 - rival.nRank) && shows("1 min ago"));
    touch(kClose), run(0.3f);
    touch("Arena_Rule.png"), shot("rules");
    EXPECT_TRUE(shows("Your rank: " + std::to_string(rival.nRank)) && shows("The daily reward for ranks 501-1000"));
    // Two pulls bring the end of the list into view, where the tiers have given way to single
    // ranks.
    playScript("drag 568 120 568 520 0.2 \n wait 2 \n drag 568 120 568 520 0.2 \n wait 2"), shot("tiers");
    EXPECT_TRUE(shows("Rank 9:") && !shows("Ranks 10-50:"));
}
// The values are places in the list of screens inside the test, so a new screen needs a new value
// here.
INSTANTIATE_TEST_SUITE_P(Both, ArenaOnAScreen, testing::Values(0, 1));

TEST_F(ArenaTest, ALossKeepsTheRankAndTheRestIsWaitedOutOrPaidFor) {
    // With the medic alone the fight is lost, which this test needs.
    prepare(8, {kMedic});
    // A player must be on the ladder before ranks can be swapped. Taking place 9 gives a rank that
    // a loss could visibly change.
    server::joinLadder(server->players.world, player().guid);
    server::swapRanks(server->players.world, player().guid, server::madeCommander(server->players, 9).guid);
    open();
    shot("newcomer");
    fight();
    // A loss goes straight to the result, without the popup for a best rank.
    EXPECT_EQ(popup(), Index::battleResult);
    comeBack();
    EXPECT_EQ(arena().getnRank(), 9);
    EXPECT_FALSE(arena().getvRecords().at(0).bWin);

    // The grey button still takes a touch, and answers with the reason.
    EXPECT_TRUE(isGrey(kChallenge));
    touch(kChallenge);
    EXPECT_TRUE(shows(text("Arena_Warning_2")));
    // 3725 seconds are 1:02:05, so the text awaited below appears only after the countdown has
    // really run for two seconds.
    player().arena.coolDownEnd = wallClock().seconds() + 3725;
    tell();
    playScript("until \"Next fight in 1:02:03\"");
    // While the countdown shows, the number of fights sits higher; it sinks back once the rest is
    // over.
    const float raised = boxOf("4/5").y;
    touch(kReset);
    // The rest runs out while the player is still being asked to pay. The OK that follows must
    // then cost nothing: the gold stays at 1200, and the button goes away with the popup.
    wallClock().advance(3725), run(1.1f);  // in the background, with the question open
    touch("OK"), run(0.3f);
    EXPECT_EQ(player().purse[Gold], 1200);
    EXPECT_EQ(popup(), Index::none);
    EXPECT_FALSE(shows(kReset));
    EXPECT_LT(boxOf("4/5").y, raised);

    // This time the rest is still running when OK is touched, so it is paid for with 20 gold, from
    // 1200 to 1180.
    player().arena.coolDownEnd = wallClock().seconds() + 200;
    tell();
    touch(kReset), touch("OK");
    EXPECT_EQ(player().purse[Gold], 1180);
    EXPECT_FALSE(shows(kReset));
    touch(kChallenge);
    // The way to the formation is open again at once, without waiting for the countdown.
    EXPECT_EQ(views().back(), Index::emBattle);
}

TEST_F(ArenaTest, FightsAreBoughtUpToTheVipLimitAndComeBackAtMidnight) {
    prepare(20);
    // Enough for the first purchase at 50 but not for the second at 80, so both outcomes can be
    // seen in one test.
    player().purse[Gold] = 100;
    open();
    // The server counts the fights that were used, so 5 there shows as "0/5" on the screen.
    const auto useUp = [&] { player().arena.fights = 5, tell(); };
    useUp();
    touch(kChallenge);
    EXPECT_TRUE(shows("0/5") && isGrey(kChallenge) && shows(text("Arena_Warning_1")));
    run(1.5f), shot("used_up");
    touch(kBuy), shot("buy");
    // The question names the price, the fights it brings and how often they were bought before.
    EXPECT_TRUE(shows(text("Arena_Info_3", 50, 5, 0)));
    touch("OK");
    EXPECT_TRUE(shows("5/5") && !shows(kBuy) && !isGrey(kChallenge));
    EXPECT_EQ(player().purse[Gold], 50);

    useUp();
    touch(kBuy);
    // With one purchase made the limit is reached, so another question comes, with no price to
    // accept.
    EXPECT_TRUE(shows(text("Arena_Info_5", 1)));
    touch(text("CANCEL"));
    // Keeps the display of a new VIP level from covering the arena. Other popups that the gift
    // opens are taken off below before the test goes on.
    features().vipLevelUp = [](int) {};
    server::give(session(), player(), {{VIPExp, 300}}), run(1);
    while (popup() != Index::none) scenes().popPopupLayer();
    touch(kBuy);
    // The higher VIP level allows a second purchase, now at 80. Only 50 gold are left, so OK leads
    // to another question instead of buying.
    EXPECT_TRUE(shows(text("Arena_Info_3", 80, 5, 1)));
    touch("OK");
    EXPECT_TRUE(shows(text("Arena_Info_2")));
    touch(text("CANCEL"));

    wallClock().advance(86400), run(1.1f);
    EXPECT_TRUE(shows("5/5"));
    // A day later the price is back at that of a first purchase, and not only the fights are full
    // again.
    EXPECT_EQ(arena().getnBuyCost(), 50);
}

TEST_F(ArenaTest, BothPickersSetTheDefenceAndLeaveTheAttackAlone) {
    open();
    // A copy, so that the attack can be compared with what it was before the pickers were used.
    const server::Formation attack = player().formation;
    touch(kSoldiers), run(0.4f);
    // The commander's form is changed first, then one soldier is taken out, so form and number
    // both differ from the attack when the defence is saved.
    touch("i18n/Image/EmBattle/EmChangeText_N.png"), touch("[Air, light]"), touch("Choose"), run(0.4f);
    touch("Public_V2_EM_JianHao.png"), run(0.4f);
    refuseNext(ARENA_CTS_SETFORMATION, Formation_DataError);
    // The second question does not come with each choice, so it is answered only if it is there.
    const auto confirm = [&] {
        touch("OK");
        if (popup() == Index::selectBox) touch("OK");
    };
    confirm();
    // A refused defence must leave the picker open with its choice, for the same confirm() to
    // succeed a moment later.
    EXPECT_TRUE(scenes().isLayerExist(Index::armsSub));
    run(1.5f);
    confirm();
    ASSERT_EQ(popup(), Index::none);
    touch(kSkills), run(0.4f);
    touch("Public_V2_EM_JianHao.png"), run(0.4f);
    confirm();
    ASSERT_EQ(popup(), Index::none);
    shot("defence");

    // A reference, so the comparison after the new level below uses the defence as the server has
    // it by then.
    const server::Formation& defence = player().arena.defence;
    EXPECT_EQ(std::tuple(defence.form, defence.soldiers.size(), defence.skills.size()),
              std::tuple(LIFE_SKY, attack.soldiers.size() - 1, attack.skills.size() - 1));
    EXPECT_TRUE(shows(server::fightOf(player(), defence)));
    EXPECT_EQ(std::tuple(player().formation.form, player().formation.soldiers, player().formation.skills),
              std::tuple(attack.form, attack.soldiers, attack.skills));
    EXPECT_GT(boxOf("Public_V2_Icon_ZhiHuiGuan.png").y, boxOf(kSoldiers).y + 40) << "she stands in the air";
    // The client has to get the defence back from the server after a new login, and then find the
    // form that fits LIFE_SKY at the new level.
    reconnect(), levelUp(36);
    EXPECT_EQ(arena().getDefence().form, server::formId(player(), LIFE_SKY));
    EXPECT_TRUE(shows(server::fightOf(player(), defence)));
}

TEST_F(ArenaTest, RecordsAreNewestFirstCappedAndMarkedUntilSeen) {
    open();
    touch(text("Arena_Format_1")), shot("none");  // by its caption
    // Builds a message of records, each from a name, an age in seconds and a change of rank. The
    // result is set just where the player's rank fell.
    const auto logs = [](int update, std::vector<std::tuple<std::string, int, int>> entries) {
        CMD_ARENA_STC_CHALLENGELOG message;
        message.set_isupdate(update);
        for (const auto& [name, age, rise] : entries) {
            ArenaLog& log = *message.add_logs();
            log.set_type(0), log.set_battlevideo(""), log.set_challengericon(rise < 0 ? "Head_tank" : "Head_boy");
            log.set_challengername(name), log.set_time(age), log.set_rankchange(rise), log.set_result(rise < 0);
        }
        return message;
    };
    // Nineteen equal records of 40 days each, which read as "1 mo ago".
    push(logs(0, {19, {"Old", 40 * 86400, 0}}));
    // An update is added to the list. 19 + 2 makes 21, so one old record falls out at the cap of
    // 20. The record of two hours comes second in the message but must be sorted to the top.
    push(logs(1, {{"", 3 * 86400, 120}, {"<b>5%", 7200, -37}}));
    shot("records");
    // The name must appear letter for letter, neither taken as markup nor as a format, and the
    // loss of 37 ranks appears without its sign.
    EXPECT_TRUE(shows("<b>5%") && shows("2 h ago") && shows(37) && shows("1 mo ago") &&
                !shows(text("Arena_NoRecords")));
    EXPECT_GT(boxOf("2 h ago").y, boxOf("3 d ago").y);
    EXPECT_EQ(arena().getvRecords().size(), 20u);
    // The record of three days is second by age. It came without a name, so the client has to put
    // something in its place.
    EXPECT_NE(arena().getvRecords()[1].sName, "");
    // The pushed records exist only in the client. The new connection brings the server's own
    // list, which is empty and must replace them in the open popup.
    reconnect();
    EXPECT_TRUE(shows(text("Arena_NoRecords")));
    touch(kClose);

    // Makes the server's next attack on the player due at once, so that the news comes from
    // someone else's fight.
    player().arena.nextAttack = wallClock().seconds();
    run(0.5f);
    EXPECT_TRUE(hasRedDot(kRecords));
    shot("news");
    touch(kRecords), touch(kClose);
    // Looking at the records clears the mark on both sides; on the server too, or it would come
    // back with the next login.
    EXPECT_FALSE(hasRedDot(kRecords) || player().arena.hasNews);
}

TEST_F(ArenaTest, ListsOfRivalsPatchByRankAndUnknownIdsAreLeftOut) {
    open();
    // Builds a list with a single rival, whose type decides what the client does with it.
    const auto list = [](int type, int rank, const char* name) {
        CMD_ARENA_STC_REFRESH message;
        message.set_type(type);
        ArenaMemberInfo& member = *message.add_members();
        member.set_rank(rank), member.set_name(name), member.set_character_guid("x"), member.set_icon("Head_boy");
        member.set_level(12), member.set_fight(345), member.set_wontimes(6), member.set_spaceargu(0);
        member.set_gender(1), member.set_commanderform(MACHINE_SKY);
        return message;
    };
    const std::string old = farthest().sName;
    touch(old);
    // Type 1 replaces the rival of the same rank, so "Patch" takes the farthest place, while
    // "Stray" has a rank that is not on the list and is dropped. The type 2 list changes nothing.
    push(list(1, farthest().nRank, "Patch")), push(list(1, 5, "Stray")), push(list(2, farthest().nRank, "Odd"));
    EXPECT_TRUE(shows(old)) << "the open popup keeps its rival";
    tapAt({100, 320});
    EXPECT_TRUE(shows("Patch") && !shows("Stray") && !shows("Odd") && !shows(old));

    // Type 0 replaces the whole list, so a single rival leaves the other cards blank. The unknown
    // skill costs only a warning, which must be announced before the push.
    CMD_ARENA_STC_REFRESH one = list(0, 7, "<Lone> 100%");
    one.mutable_members(0)->add_skills(42);
    expectWarning("unknown skill 42");
    push(one);
    shot("one_rival");
    EXPECT_LT(boxOf(kChallenge).x, boxOf("<Lone> 100%").x) << "a blank card offers no fight";
    touch("<Lone> 100%"), shot("flying");
    // This rival's form flies, so the closed place is looked for well below the button of the air
    // units.
    EXPECT_LT(boxOf("Public_V2_CannotSetup.png").y, boxOf("Public_V2_Func_EM_TianKongDanWei.png").y - 40);
}

TEST_F(ArenaTest, RefusalsAndALostLineLeaveAScreenThatWorks) {
    open();
    touch(kChallenge);
    // One refusal is ordered for the next challenge only. The player stays at the formation and
    // can try again from there.
    refuseNext(ARENA_CTS_CHALLENGE, Arena_InFight);
    touch(kFight);
    EXPECT_TRUE(shows("This rival is in a fight right now."));
    EXPECT_EQ(views().back(), Index::emBattle);
    run(1.5f);

    const KovArenaEnemy moved = farthest();
    // The ranks change on the server alone, so the client challenges with a list that is out of
    // date. It must return to the arena and show a new one.
    server::swapRanks(server->players.world, moved.sId, server::madeCommander(server->players, 3).guid);
    touch(kFight);
    EXPECT_TRUE(shows("The ranks have changed. Pick again."));
    EXPECT_EQ(views(), kInArena);
    EXPECT_FALSE(shows(moved.sName));
    run(1.5f);

    touch(kReturn);
    // The line breaks at the very request for the list. The old rivals are emptied first, so that
    // a filled list proves that the client has asked again by itself after connecting.
    cutNext(ARENA_CTS_REFRESH);
    arena().setvEnemies({});
    touch("Challenge_Arena_N.png");
    until([] { return !arena().getvEnemies().empty(); }, 20), run(1.1f);
    touch(farthest().sName);
    EXPECT_EQ(popup(), Index::arenaEnemyDetail);
}

TEST_F(ArenaTest, LeadsToItsShopAndRankingAndLeavesNothingAtALogOut) {
    prepare(20);
    player().purse[ArenaCoin] = 12345;
    open();
    touch("Arena_Reward.png");
    ASSERT_TRUE(shows(12345));
    playScript("tap 240 400 \n wait 0.4 \n tap \"OK\" \n wait 2");
    EXPECT_LT(player().purse[ArenaCoin], 12345);
    EXPECT_TRUE(shows(player().purse[ArenaCoin]));
    touch(kReturn);
    int list = 0;
    // Stands in for the ranking screen and only notes which list was asked for.
    features().ranking = [&](int type) { list = type; };
    touch("Arena_Rank.png");
    EXPECT_EQ(list, 1);

    touch(kReturn);
    // The flag must be set before the arena is entered again, for its buttons are checked right
    // after that.
    scenes().setbIsAppstoreAudit(true);
    // A rest is running at the log-out, so there is a countdown that could outlive the screen or
    // reach the next account.
    player().arena.coolDownEnd = wallClock().seconds() + 200;
    tell();
    touch("Challenge_Arena_N.png"), shot("review");
    EXPECT_TRUE(shows("Arena_Rule.png") && !shows("Arena_Rank.png"));
    touch(kRecords);
    // Weak references do not keep the nodes alive, so they turn false only if nothing else holds
    // on to them either.
    const Weak<Node> view = scenes().getCurrentView(), records = scenes().getCurrentPopupLayer();
    // Another account has no history in the arena, so a number left at the end could only come
    // from the player before.
    phone.settings["account"] = "other";
    scenes().backToLoginScene();
    awaitScene(Index::login), run(2);
    EXPECT_FALSE(view || records) << "and with them go their observers and clocks";
    EXPECT_FALSE(KovArenaManager::exists() || frames().contains("Arena_Title.png") || frames().contains(kRecords));
    walkIntoCity("other");
    EXPECT_EQ(arena().getnRank() + arena().getnArenaCoin() + arena().getnCountDown(), 0);
}

TEST_F(ArenaTest, ALogOutFromTheBestRankLeavesNothingOfTheArenaBelowTheBattle) {
    open();
    const Weak<Node> view = scenes().getCurrentView();
    // There is no comeBack() here: the log-out comes from the popup over the battle, while the
    // arena still waits below it and has to be cleared away without being shown again.
    fight();
    ASSERT_EQ(popup(), Index::arenaReward);
    scenes().backToLoginScene();
    awaitScene(Index::login), run(2);
    EXPECT_FALSE(view || KovArenaManager::exists());
    EXPECT_FALSE(frames().contains("Arena_Title.png") || frames().contains(kRecords));
}

}  // namespace
