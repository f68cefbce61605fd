// The rankings as the player meets them: the lists with his own bar, the menu, the cards and the rules.
#include <algorithm>

#include "Classes/framework/data/Table.h"
#include "Classes/framework/text/Text.h"
#include "Classes/pvp/ranking/KovRankingListManager.h"
#include "Classes/pvp/ranking/RankingLists.h"
#include "engine/base/Clock.h"
#include "engine/draw/FrameCache.h"
#include "league.pb.h"
#include "server/pvp/Arena.h"
#include "server/pvp/Ladder.h"
#include "server/pvp/Rivals.h"
#include "tests/support/CityTest.h"

using namespace engine;
using namespace RuvEntity;
using Index = KovLayerIndex;

namespace {

constexpr const char *kRise = "Public_V2_Func_JianTouIncrease.png", *kFall = "Public_V2_Func_JianTouDecrease.png";
constexpr const char *kClose = "Public_V2_Btn_GuanBi_N.png", *kYesterday = "Since yesterday:";
// The own bar lies between this height and 550. Names and pictures also occur in the rows of the
// list, so tests ask for the place as well as the text.
constexpr float kOwnBarFoot = 420;

class RankingTest : public CityTest {
protected:
    void open(Size screen = {1136, 640}) {
        enterCity(screen);
        playScript("tap \"Menu_Show_N.png\" \n wait 0.6 \n tap \"Menu_Ranking_N.png\" \n until \"Rules\" \n wait 0.6");
    }
    // The two commanders swap places, so no rank is doubled or left empty. The game isn't told and
    // learns of it with its next request or a push.
    void takeRank(int rank) {
        server::swapRanks(server->players.world, player().guid, server::holderOf(server->players, rank)->guid);
    }
    // The next attack by others is put off by 100000 s, more than the 86400 s of a day. It must be
    // done before the clock moves, or the rank could change on the way.
    void passMidnight() {
        player().arena.nextAttack = wallClock().seconds() + 100'000;  // nobody takes her rank
        wallClock().advance(86400), run(1);
    }

    static bool isInOwnBar(const std::string& what) {
        const std::vector<StageItem> stage = readStage();
        return std::any_of(stage.begin(), stage.end(), [&](const StageItem& item) {
            return (item.text == what || item.picture == what) && item.box.y > kOwnBarFoot && item.box.y < 550;
        });
    }
    static long countOf(const std::string& picture) {
        const std::vector<StageItem> stage = readStage();
        return std::count_if(stage.begin(), stage.end(),
                             [&](const StageItem& item) { return item.picture == picture; });
    }
    static void tapFirstRow() { playScript("tap 760 350 \n wait 0.6"); }
    static void tapBeside() { playScript("tap 20 320 \n wait 0.5"); }
    static void shot(const std::string& name) { playScript("shot " + name + ".png"); }
    static Index top() { return scenes().getCurrentPopupLayerIndex(); }
    long sent(int32_t code) const {
        return std::count_if(requests.begin(), requests.end(), [=](const Frame& frame) { return frame.code == code; });
    }

    // Rank 0 stands for someone who isn't in the list, and the level is then 0 as well.
    static void fill(FightCharacter& one, uint32_t rank, const std::string& name) {
        one.set_rank(rank), one.set_changerank(0), one.set_icon("Head_girl"), one.set_level(rank > 0 ? 12 : 0);
        one.set_name(name), one.set_total(4321), one.set_guid(name);
    }
    // The reply is copied into the answer, because it is sent later, when the game asks.
    template <class Reply>
    void answerWith(int32_t request, const Reply& reply) {
        answerNext(request, [reply](server::Session& asking) { asking.push(reply); });
    }
};

TEST_F(RankingTest, FiveListsWithTheirCardsAndRules) {
    open();
    const std::string best = server::madeCommander(server->players, 1).name;
    EXPECT_TRUE(isInOwnBar("1001") && isInOwnBar("Ada") && shows(best) && shows("RL_3.png"));
    shot("1-arena");
    tapFirstRow();
    ASSERT_EQ(top(), Index::arenaEnemyDetail);
    shot("2-defence");
    tapBeside();
    touch("Rules");
    ASSERT_EQ(top(), Index::arenaRule);
    shot("2-rules");
    touch(kClose);

    playScript("drag 760 60 760 400 0.3 \n wait 2");
    // Two thirds of the matter is that the medals of the first ranks have scrolled away; the other
    // is that rows further down are drawn in their place.
    EXPECT_TRUE(!shows("RL_1.png") && !shows("RL_3.png") && countOf("RL_Guang.png") > 3);
    shot("3-scrolled");

    touch("Army");
    for (const RankingListType type : {Fight_All, Fight_Sky, Fight_Ground, Fight_TotalStar}) {
        const RankingList& list = rankingList(type);
        const std::string name = std::to_string(type);
        // Opening the group "Army" has already chosen its first list, so only the others need a
        // tap on their title.
        if (type != Fight_All) touch(text(list.title));
        EXPECT_TRUE(shows("RL_1.png") && isInOwnBar(text(list.valueTitle)) &&
                    isInOwnBar(std::to_string(rankings().getcSelfFight().total())));
        shot("4-list" + name);
        tapFirstRow();
        // Only the lists for air and land have a card. In the other two a tap on a row opens
        // nothing, so there is nothing to close either.
        ASSERT_EQ(top(), type == Fight_Sky || type == Fight_Ground ? Index::rankingListTips : Index::none);
        if (top() != Index::none) shot("5-card" + name), tapBeside();
        touch("Rules");
        EXPECT_TRUE(shows("Rank 1:") && shows("Ranks 4-10:"));
        shot("6-rules" + name);
        // The rules can be closed by a tap beside them or with their button, and the loop uses
        // both ways.
        type == Fight_All ? tapBeside() : touch(kClose);
        ASSERT_EQ(top(), Index::none);
    }

    const long asked = sent(RANKINGLIST_CTS_GETRANK);
    touch("Army");
    EXPECT_TRUE(!shows("Stars") && shows("In all:"));
    // Folding the group only changes the menu. The list stays on the stage and isn't asked for
    // again.
    EXPECT_EQ(sent(RANKINGLIST_CTS_GETRANK), asked);
    shot("7-folded");
    touch("Army");
    EXPECT_TRUE(shows("Stars") && shows("Total power:"));
    touch("Guilds");
    EXPECT_TRUE(shows("Nobody is in this list yet.") && !shows("Rules"));
    shot("8-guilds");
    touch("Public_Btn_FanHui_N.png");
    EXPECT_EQ(views(), std::vector{Index::mainView});
}

TEST_F(RankingTest, GuildsStandWithEmblemsAndCards) {
    server->bringsGuilds = true;
    open();
    touch("Guilds");
    ASSERT_EQ(rankings().getvGuildList().size(), 8u);
    const Rank_LeagueInfo best = rankings().getvGuildList()[0];
    EXPECT_TRUE(shows(best.leaguename()) && isInOwnBar("RL_1.png") && !shows("Rules"))
        << "without a guild, the list has the bar's place";
    shot("guilds");
    tapFirstRow();
    ASSERT_EQ(top(), Index::rankingListGuildTips);
    // Without the own bar the list begins higher, so the usual tap on the first row meets the
    // second guild here.
    const Rank_LeagueInfo second = rankings().getvGuildList()[1];
    EXPECT_TRUE(shows(second.leadername()) && shows(std::to_string(second.memberscount())) && shows(second.logan()));
    shot("card");
    tapBeside();
    ASSERT_EQ(top(), Index::none);

    // The player is made a member directly on the server. The game knows nothing of it until she
    // goes to the arena and back, which asks for the guilds again.
    server->players.world.guilds.rbegin()->second.members[player().guid] = NormalMember;
    touch("Arena");
    EXPECT_TRUE(isInOwnBar("Ada") && shows("Rules"));
    touch("Guilds");
    const Rank_LeagueInfo own = rankings().getcSelfGuild();
    EXPECT_TRUE(isInOwnBar(own.leaguename()) && isInOwnBar(std::to_string(own.vatality())) && !shows("Rules"));
    shot("member");
}

TEST_F(RankingTest, WhatAGuildWritesStaysInItsPlace) {
    open();
    const std::string wide(8, 'W'), markup = "<b>&amp;%s%n</b>";
    // The guilds try what may break a label: names of 2000 letters, markup with format signs, line
    // breaks and broken UTF-8 such as a first byte without its follower. The emblems have too many
    // parts, a negative one, one beyond 32 bits, and no numbers at all.
    const struct {
        std::string name, leader, emblem, slogan;
    } guilds[] = {{std::string(2000, 'M'), std::string(2000, 'M'), "1|2|3|4|5|6", std::string(2000, 'M')},
                  {markup, wide, "0|-1|99999999999|x", markup + " " + markup},
                  {"\xC3(two\nlines", "\xFF", "%s%n", "\xE2\x82" + std::string(5, '\n') + "below"}};
    CMD_RANKINGLIST_STC_SENDRANKLEAGUEVATALITY list;
    for (const auto& [name, leader, emblem, slogan] : guilds) {
        Rank_LeagueInfo& one = *list.add_leaguelist();
        one.set_rank(list.leaguelist_size()), one.set_memberscount(30), one.set_vatality(INT32_MAX);
        one.set_leaguename(name), one.set_leadername(leader), one.set_icon(emblem), one.set_logan(slogan);
    }
    *list.mutable_myleague() = list.leaguelist(0);
    allowText(markup);
    answerWith(RANKINGLIST_CTS_GETRANK, list);
    touch("Guilds");
    shot("list");
    // The rows are tapped at 350, 218 and 86, from the top down.
    constexpr float kRowPitch = 132;
    for (int row = 0; row < 3; ++row) {
        playScript("tap 760 " + std::to_string(350 - row * kRowPitch) + " \n wait 0.6");
        ASSERT_EQ(top(), Index::rankingListGuildTips);
        shot("card" + std::to_string(row));
        // The bound applies to each text on the stage and not just to the card, so a long name
        // can't spill over from the list behind it.
        for (const StageItem& item : readStage()) EXPECT_TRUE(item.text.empty() || item.box.width < 800) << item.text;
        tapBeside();
    }
}

TEST_F(RankingTest, ATabletShowsTheSame) {
    open({2048, 1536});
    touch("Army"), touch("Air power");
    shot("list");
    tapFirstRow();
    ASSERT_EQ(top(), Index::rankingListTips);
    shot("card");
    tapBeside();
    touch("Rules");
    EXPECT_TRUE(shows("Ranks 201-1000:"));
    shot("rules");
}

TEST_F(RankingTest, TheOwnBarFollowsAReconnectAndANewDay) {
    open();
    takeRank(2);
    passMidnight();
    // She already held rank 2 at midnight, so there is no change to show since yesterday.
    EXPECT_TRUE(isInOwnBar("RL_2.png") && !shows(kYesterday));
    shot("second");

    takeRank(12);
    // The tap folds the open group and the drag leaves the top of the list, so the reconnect has
    // something to preserve. From rank 2 at midnight to 12 now she has fallen by 10.
    playScript("tap \"Arena\" \n drag 760 60 760 400 0.3 \n wait 2");
    reconnect();
    EXPECT_TRUE(isInOwnBar("12") && !isInOwnBar("RL_2.png") && isInOwnBar(kFall) && isInOwnBar("10"));
    EXPECT_FALSE(shows("RL_1.png") || shows("Live ladder")) << "list and menu stay as he has left them";
    shot("fallen");

    touch("Main_Cash_N.png");
    const long asked = sent(RANKINGLIST_CTS_GETRANK);
    // Midnight now records rank 12, and rank 9 makes a rise of 3. While another view lies on top
    // the list must not ask; it does so when it is uncovered.
    passMidnight();
    takeRank(9);
    EXPECT_EQ(sent(RANKINGLIST_CTS_GETRANK), asked) << "while it is covered";
    playScript("tap \"Public_Btn_FanHui_N.png\" \n wait 1");
    EXPECT_TRUE(isInOwnBar("9") && isInOwnBar(kRise) && isInOwnBar("3"));
    shot("risen");
}

TEST_F(RankingTest, TheLadderAndItsOpenRulesFollowAnAttack) {
    open();
    touch("Rules");
    for (const int rank : {2, 40}) {
        takeRank(rank);
        // The push arrives while the rules are open, so their text has to change in place and the
        // former rank must be gone. Rank 40 then falls into the reward for 10-50.
        push(server::arenaInfo(server->players, player()));
        EXPECT_TRUE(shows("Your rank: " + std::to_string(rank)) && !shows("Your rank: 1001"));
    }
    EXPECT_TRUE(shows("The daily reward for ranks 10-50") && !shows("Your rank: 2"));
    shot("rules");
    playScript("drag 568 120 568 520 0.2 \n wait 2 \n drag 568 120 568 520 0.2 \n wait 2");
    takeRank(41);
    reconnect();
    EXPECT_TRUE(shows("Rank 9:")) << "he reads on where he was";
    touch(kClose);
    EXPECT_TRUE(isInOwnBar("41"));

    // Midnight records rank 41, so the swap to 42 makes a difference to show. The next midnight
    // records 42, and the line goes again.
    passMidnight();
    takeRank(42);
    push(server::arenaInfo(server->players, player()));
    EXPECT_TRUE(isInOwnBar("42") && isInOwnBar(kYesterday));
    passMidnight();
    EXPECT_FALSE(shows(kYesterday));
}

TEST_F(RankingTest, AListOpensWithItsLevel) {
    prepare(9);
    open();
    playScript("tap \"Army\" \n until \"opens at level 10\" \n gone \"opens at level 10\"");
    EXPECT_TRUE(shows("Live ladder") && !shows("Stars"));
    // This comes in past the menu, and the level is checked here too. No view is added, and the
    // one request so far is that of the arena list.
    features().ranking(League_Vitality);
    playScript("until \"opens at level 12\"");
    EXPECT_EQ(views(), (std::vector{Index::mainView, Index::rankingList}));
    EXPECT_EQ(sent(RANKINGLIST_CTS_GETRANK), 1);

    levelUp(10);
    EXPECT_TRUE(isInOwnBar("Lv.10"));
    touch("Army");
    EXPECT_TRUE(isInOwnBar("Total power:"));
}

TEST_F(RankingTest, OddRepliesShowNothingWrong) {
    open();
    touch("Army");
    allowText("100%s");
    CMD_RANKINGLIST_STC_SENDRANKFIGHT list;
    list.set_type(Fight_Sky);
    fill(*list.mutable_myfightcharacter(), 0, "");
    fill(*list.add_ranklist(), 123456, "<b>100%s & a name that is far too long");
    answerWith(RANKINGLIST_CTS_GETRANK, list);
    // The list for air power arrives unasked while the list of the whole army is open. It must not
    // replace what is shown, nor her own bar.
    push(list);
    EXPECT_TRUE(isInOwnBar("Ada")) << "her entry of the same list stays";
    touch("Air power");
    EXPECT_TRUE(!isInOwnBar("Ada") && isInOwnBar("You are not in this list yet."));
    shot("not-listed");

    CMD_RANKINGLIST_STC_SENDFIGHTFORMATION card;
    card.set_type(Fight_Sky);
    // Soldier 77 is in no table, the tank is of the other type, and there are six drones. The card
    // shows five drones and no tank.
    for (const int id : {77, kTank, kDrone, kDrone, kDrone, kDrone, kDrone, kDrone}) {
        RanklistSoldier& soldier = *card.mutable_soldierlist()->add_soldiers();
        soldier.set_templeteid(static_cast<uint32_t>(id)), soldier.set_soldiertype(id == kTank);
        soldier.set_quality(1), soldier.set_star(1), soldier.set_level(1);
    }
    expectWarning("77");
    answerWith(RANKINGLIST_CTS_GETFORMATION, card);
    tapFirstRow();
    const Table soldiers("Solr_Soldier");
    EXPECT_EQ(countOf(soldiers.find("Id", kDrone).s("Icon") + ".png"), 5);
    EXPECT_EQ(countOf(soldiers.find("Id", kTank).s("Icon") + ".png"), 0);
    shot("card");
    tapBeside();

    // The new list reaches the game before the card that was asked for, so the card belongs to a
    // row that may have changed and isn't opened.
    answerNext(RANKINGLIST_CTS_GETFORMATION, [&](server::Session& asking) { asking.push(list), asking.push(card); });
    tapFirstRow();
    EXPECT_EQ(top(), Index::none) << "the list has changed since the tap";

    takeRank(1);
    touch("Arena");
    server->players.world.ladder.clear();  // whom the server doesn't know has no card
    expectWarning("commander");
    tapFirstRow();
    EXPECT_EQ(top(), Index::none);
}

TEST_F(RankingTest, LostRequestsLeaveItUsableAndALogoutLeavesNothing) {
    enterCity();
    withholdNext(RANKINGLIST_CTS_GETRANK);
    features().ranking(Fight_Ground);
    run(0.5f);
    // The tap has to fail, and its message names the layer that covers the stage while an answer
    // is awaited. After the reconnect the list arrives without another tap.
    EXPECT_NE(failureOf("tap \"Stars\"").find("under a KovWaitNetLayer"), std::string::npos);
    reconnect();
    EXPECT_TRUE(isInOwnBar("Land power:"));

    answerNext(RANKINGLIST_CTS_GETRANK, [](server::Session& asking) {
        // Both bytes announce that another follows, so the first field of the message never ends
        // and it can't be parsed. The former list has to stay.
        asking.connection.send(packFrame(RANKINGLIST_STC_SENDRANKFIGHT, "\xff\xff"));
    });
    expectWarning("damaged");
    touch("Stars");
    run(2);
    EXPECT_TRUE(isInOwnBar("Land power:"));

    // The line breaks at the request for the card. That tap is lost, but the next one must open
    // it, so nothing may be left waiting.
    cutNext(RANKINGLIST_CTS_GETFORMATION);
    tapFirstRow();
    run(4);
    EXPECT_EQ(top(), Index::none);
    tapFirstRow();
    EXPECT_EQ(top(), Index::rankingListTips);

    const Weak<Node> view = scenes().getCurrentView();
    scenes().backToLoginScene();
    run(2);
    EXPECT_FALSE(view || KovRankingListManager::exists() || frames().contains("RL_Tab.png"));
}

}  // namespace
