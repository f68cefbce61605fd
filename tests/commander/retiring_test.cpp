/*
 * Checks how soldiers retire, one from his own view or several from a choice, and that the game
 * and the server agree on who has gone and what was paid. Soldiers are enlisted on the server
 * before enterCity loads them, and the mining mark is set on the game's army afterwards. Refused,
 * withheld and cut answers are armed before the request they are meant for. After such a failure
 * the game must follow what the server has, which retireUnheard brings about with a reconnect.
 */
#include "Classes/commander/retiring/RetireReward.h"
#include "Classes/commander/soldiers/SoldierLists.h"
#include "tests/commander/SoldiersTest.h"
#include "tests/support/Grey.h"

using namespace engine;
using namespace RuvEntity;

namespace {

// The script ends in a line break, so that further commands can be appended to it.
constexpr const char *kTick = "Public_V2_Func_GouZi.png", *kOpenChoice = "tap \"Army_RetiredBtnN.png\" \n wait 0.1 \n";

class RetiringTest : public SoldiersTest {
protected:
    // Marks him in the game's army alone, so he must have been loaded by enterCity first.
    void sendToMine(const std::string& guid) { army().GetArmsByInstanceId(guid)->setbIsInMining(true); }

    // The server retires him, but the line breaks before the game hears of it.
    void retireUnheard(const std::string& guid) {
        auto& all = player().soldiers;
        // The address of the soldier less the start of the vector gives his index. This holds
        // because soldier() refers into this same vector; references to him and those behind him
        // are void afterwards.
        all.erase(all.begin() + (&soldier(guid) - all.data()));
        reconnect();
    }

    // The offers stand in rows of eight, 103 apart and 102 below each other. Index 2 is at 414
    // 456, and index 8 starts the second row at 208 354.
    static std::string tapOffer(int index) {
        return "tap " + std::to_string(208 + 103 * (index % 8)) + " " + std::to_string(456 - 102 * (index / 8)) + "\n";
    }
};

TEST_F(RetiringTest, TheRewardIsWhatTheServerGives) {
    // The first group takes levels 4 to 40 in one request; levels 1 to 3 get a group each, so
    // single rewards are compared as well as a sum.
    std::vector<Texts> groups(1);
    for (int level = 1; level <= 40; ++level) {
        server::Soldier& one = enlist(kRifleman + level % 3, "r" + std::to_string(level), level);
        // The remainders mix kinds, stars and qualities: level 40 gives the second kind with 1
        // star and quality 13.
        one.star = 1 + level % 5, one.quality = 1 + level % 14;
        if (level <= 3) groups.emplace_back();  // alone
        (level <= 3 ? groups.back() : groups.front()).push_back(one.guid);
    }
    enterCity();
    for (const Texts& guids : groups) {
        // Worked out before the request, while the soldiers are still in the army. Bag and purse
        // are then emptied, so what they hold afterwards is the server's reward alone.
        const RetireReward reward = getRetireReward(guids);
        player().bag.clear();
        player().purse[Coin] = 0;
        army().onDeleteSoldier_Req(guids);
        until([&] { return hasRetired(guids.front()); });
        EXPECT_EQ(reward.mapRewardItems, player().bag) << guids.front();
        EXPECT_EQ(reward.nCoin, player().purse[Coin]) << guids.front();
    }
}

TEST_F(RetiringTest, TheStrongestOfAKindAndMinersAreNotOffered) {
    enlist(kRifleman, "best", 20), enlist(kRifleman, "miner", 10), enlist(kRifleman, "spare", 5);
    enlist(kDrone, "mining drone", 5);
    enterCity();
    sendToMine("miner"), sendToMine("mining drone");
    // A miner still counts as the strongest of his kind: the mining drone is kept back, and so
    // soldier1, the other Drone, may go.
    EXPECT_EQ(getAllCanRetiredArms(), (Texts{"spare", "soldier0", "soldier1"}));
}

TEST_F(RetiringTest, OneRetiresFromHisOwnView) {
    enlist(kRifleman, "old", 20).star = 2;
    enterCity({2400, 1080});
    openList();
    playScript(R"(tap "Drone"
                  tap "Retire"
                  until "Your only Drone can't retire."
                  wait 1.1)");
    // The same Drone is still in view, and now the mine is given as the reason instead of his
    // being the only one.
    sendToMine("soldier1");
    // The tap at 60 300 lies beside the question and must leave it open, since the next "Retire"
    // already leads on to "for good?". The waits of 1.1 let a notice pass before the next one.
    playScript(R"(tap "Retire"
                  until "at work in a mine"
                  wait 1.1
                  tap 650 349
                  until "Lv.20"
                  tap "Retire"
                  until "The boots stay on"
                  tap "Cancel"
                  gone "The boots stay on"
                  tap "Retire"
                  wait 0.4
                  tap 60 300
                  wait 0.4
                  shot confirm.png
                  tap "Retire"
                  until "for good?"
                  tap "OK"
                  until "Your Rifleman has retired"
                  wait 0.4
                  shot retired.png)");
    EXPECT_TRUE(hasRetired("old"));
    EXPECT_TRUE(shows("15"));
    EXPECT_EQ(player().bag[handbookOf(kRifleman)], 15);

    give(handbookOf(kMedic));  // the view below has no soldier any more
    touch("OK");
    EXPECT_EQ(scenes().getCurrentViewIndex(), KovLayerIndex::soldierRecruit);
    EXPECT_FALSE(shows("Lv.20"));
}

TEST_F(RetiringTest, OneWhoseAnswerFailsStaysOrGoesAsTheServerHasIt) {
    enlist(kRifleman, "old", 20);
    enterCity();
    features().soldierInfo("old");
    const std::string retire = "tap \"Retire\" \n wait 0.4 \n tap \"Retire\" \n tap \"OK\" \n wait 0.6";
    // A refusal leaves him in the army, and the reconnect after it must clear the popup away.
    refuseNext(SOLR_CTS_DELETESOLDIER, Solr_LackSoldierInfo);
    playScript(retire + "\n until \"isn't in your army\"");
    reconnect();
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);

    // Here no answer comes, but the server no longer has him. The game must learn this from the
    // reconnect, report him as retired and close his view.
    withholdNext(SOLR_CTS_DELETESOLDIER);
    playScript(retire);
    retireUnheard("old");
    playScript("until \"has retired\" \n tap \"OK\" \n wait 0.1");
    EXPECT_EQ(views(), std::vector{KovLayerIndex::mainView});
}

TEST_F(RetiringTest, TheArrowsPassOverOneWhoHasGoneMeanwhile) {
    enlist(kRifleman, "first", 20), enlist(kRifleman, "second", 15), enlist(kRifleman, "third", 10);
    enterCity();
    openList();
    touch("Lv.20");
    retireUnheard("second");
    playScript("tap 650 349 \n wait 0.1");
    // By level the next would be the one of 15. He has gone, so the arrow goes on to the one of
    // 10.
    EXPECT_TRUE(shows("Lv.10"));
}

TEST_F(RetiringTest, SeveralRetireAtOnce) {
    // Levels fall from 28 to 4 in steps of 3. With the two soldiers already there that makes
    // eleven, and as the strongest of both kinds stay, nine are offered, at 0 to 8.
    for (int number = 0; number < 9; ++number)
        enlist(number < 5 ? kRifleman : kDrone, "s" + std::to_string(number), 28 - 3 * number).star = 1 + number % 3;
    for (const Size screen : {Size{2048, 1536}, Size{1136, 640}}) {
        enterCity(screen);
        const std::string size = std::to_string(static_cast<int>(screen.width)) + ".png \n";
        openList();
        playScript(std::string(kOpenChoice) + "tap \"Retire\" \n until \"Choose who\" \n wait 1.1");
        // The button is grey while nobody is chosen, yet a tap on it still tells what is missing.
        EXPECT_TRUE(isGrey("Retire"));
        // Offer 0 is tapped twice and so taken off again, which leaves 1, 2 and 8. "Cancel" must
        // keep these three ticks.
        playScript(tapOffer(0) + tapOffer(1) + tapOffer(8) + tapOffer(2) + tapOffer(0) + "wait 0.1 \n shot choice_" +
                   size + "tap 620 100 \n wait 0.1 \n tap 620 100 \n until \"never return\" \n shot reward_" + size +
                   "tap \"Cancel\" \n wait 0.1");
        EXPECT_EQ(shown(kTick), 3);
        EXPECT_FALSE(isGrey("Retire"));
    }
    // Kept from before, because the list moves up once some have retired and the indexes would no
    // longer fit.
    const Texts offered = getAllCanRetiredArms();
    const int dollars = player().purse[Coin];

    refuseNext(SOLR_CTS_DELETESOLDIER, Solr_LackSoldierInfo);
    // The first request is refused, but the question stays open with its choice, so a second
    // "Retire" is enough.
    playScript(R"(tap "Retire"
                  until "X 600"
                  tap "Retire"
                  until "isn't in your army"
                  wait 1.1
                  until "never return"
                  tap "Retire"
                  until "gone home"
                  shot notice.png
                  until "X 600"
                  tap "OK"
                  gone "gone home")");
    EXPECT_EQ(player().purse[Coin], dollars + 600);
    for (size_t index = 0; index < offered.size(); ++index)
        EXPECT_EQ(hasRetired(offered[index]), index == 1 || index == 2 || index == 8) << index;
    EXPECT_EQ(shown(kTick), 0);

    std::string all;
    // Nine offers less three leave six, now at 0 to 5. When they go too, the strongest of each
    // kind remain, two in all.
    for (int index = 0; index < 6; ++index) all += tapOffer(index);
    playScript(all + "tap \"Retire\" \n wait 0.1 \n tap \"Retire\" \n until \"gone home\" \n shot long_notice.png \n" +
               "tap 20 300 \n until \"Nobody can be spared\" \n shot nobody.png \n tap \"Public_V2_Btn_GuanBi_N.png\" "
               "\n wait 0.1");
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
    EXPECT_EQ(player().soldiers.size(), 2u);
}

TEST_F(RetiringTest, AReconnectKeepsTheChoiceAndTellsWhoHasGone) {
    enlist(kRifleman, "a", 9), enlist(kRifleman, "b", 5);
    enterCity();
    openList();
    // "a" is the stronger Rifleman and stays, so the first offer is "b".
    playScript(kOpenChoice + tapOffer(0));
    reconnect();
    EXPECT_EQ(shown(kTick), 1);

    // The line breaks with the request, and the question must still be open afterwards so that it
    // can be sent again.
    cutNext(SOLR_CTS_DELETESOLDIER);
    playScript("tap \"Retire\" \n wait 0.1 \n tap \"Retire\" \n wait 5");
    EXPECT_TRUE(shows("Cancel"));

    withholdNext(SOLR_CTS_DELETESOLDIER);
    playScript("tap \"Retire\" \n wait 0.2");
    retireUnheard("b");
    playScript("until \"gone home\" \n tap \"OK\" \n wait 0.1");
    EXPECT_EQ(shown(kTick), 0);
    // One offer is left, as "b" has gone from the list.
    EXPECT_EQ(shown("Public_V2_Frame_LevelBg.png"), 1);
}

}  // namespace
