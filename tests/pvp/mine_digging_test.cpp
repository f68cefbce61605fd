// The player's own mines: slots, the offer, digging and fetching.
#include "Classes/framework/data/KovJsonManager.h"
#include "engine/files/Files.h"
#include "server/State.h"
#include "server/Veteran.h"
#include "tests/pvp/MineScreenTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr const char *kSelected = "Mining_Slot_Select.png", *kDig = "Mining_Begin_N.png", *kGet = "Mining_Get_N.png";

class MineDiggingTest : public MineScreenTest {
protected:
    static std::vector<StageItem> named(const std::string& start) {
        std::vector<StageItem> found;
        for (const StageItem& item : readStage()) {
            // Looking from position 0 finds only names that begin with the text, not those that
            // have it further on.
            if (item.picture.rfind(start, 0) == 0) found.push_back(item);
        }
        return found;
    }
    static std::vector<StageItem> arrows() { return named("Dung_SwitchArrow"); }
    // Taps the middle of one certain box. Equal pictures can be on the stage several times, where
    // a touch by name could not choose between them.
    static void tapOn(const Rect& box) {
        playScript(formatText("tap %f %f \n wait 0.5", {box.x + box.width / 2., box.y + box.height / 2.}));
    }
    // Needs a free slot on the screen; without one, at() throws and the test ends there.
    static void openOffer() { tapOn(named("Mine_Empty").at(0).box); }
    void openFormation(int kind) { openOffer(), choose(pictureOf(kind)), choose("Mining_SetFormation_N.png"); }
    // The order in which the client keeps the slots, which can differ from that of their ids.
    static std::vector<int> slotOrder() {
        std::vector<int> ids;
        for (const KovMineSlot* slot : mining().getSlots()) ids.push_back(slot->nId);
        return ids;
    }
};

TEST_F(MineDiggingTest, AMineIsChosenDugWatchedAndFetched) {
    for (const Size screen : {Size{1136, 640}, Size{2048, 1536}}) {
        // Each round starts from a renewed player, so what the first has earned does not reach the
        // second.
        server::makeVeteran(player());
        open(screen);
        shot("1-empty");
        openOffer();
        shot("2-offer");
        choose(pictureOf(kOreValley));
        EXPECT_TRUE(shows("Titanium ore") && shows("8 hours") && shows("25%"));
        shot("3-kind");
        touch(kClose), choose(pictureOf(kSmallBank)), choose("Mining_SetFormation_N.png");
        choose("Public_V2_Func_EM_DiMianDanWei.png");
        choose("Head_rifleman.png"), choose("Head_drone.png"), touch("OK"), choose("OK");
        shot("4-formation");
        choose(kDig);
        ASSERT_EQ(scenes().getCurrentViewIndex(), Index::mining);
        EXPECT_EQ(top(), Index::none);
        server::Mine& mine = player().mining.mines.at(1);
        EXPECT_EQ(mine.formation.soldiers, (std::vector<std::string>{"Ada-102001", "Ada-102003"}));
        // The sums below expect the whole gain of the mine, so no raid may take a part of it.
        mine.raidAt = 0;
        run(2);
        const int perHour = MineYield{}.perHour(mine.fight);
        // About two seconds of two hours have passed, and the open last digit accepts 01:59:50 to
        // 01:59:59.
        EXPECT_TRUE(shows("0") && shows(std::to_string(perHour)) && showsPart("01:59:5"));

        choose(pictureOf(kSmallBank));
        EXPECT_TRUE(shows("Head_rifleman.png") && shows("Head_drone.png") && shows(std::to_string(mine.fight)));
        shot("5-diggers");
        touch(kClose);
        // From here on only the requests of the two absences below are counted.
        requests.clear();
        stayAway(60);
        EXPECT_TRUE(shows(std::to_string(perHour / 60)));
        stayAway(kHour / 2);
        // 60 + 1800 seconds make 31 minutes. The product comes before the division, so no
        // remainder is lost too early. Of two hours 1:29:00 is left, less the few seconds that the
        // test itself takes.
        EXPECT_TRUE(shows(std::to_string(perHour * 31 / 60)) && showsPart("01:28:"));
        EXPECT_EQ(sent(MINING_CTS_CURRENTOUTPUT), 2) << "once for each time that a gain was due";
        shot("6-digging");

        // Two and a half hours have now gone by, but the mine stops after two, so the reward below
        // is twice the hourly gain and no more.
        stayAway(2 * kHour);
        EXPECT_TRUE(shows("Mining_Finished.png"));
        shot("7-finished");
        const int dollars = player().purse[Coin];
        choose(kGet);
        EXPECT_TRUE(shows("Your reward"));
        EXPECT_EQ(player().purse[Coin], dollars + 2 * perHour);
        choose("OK");
        // The slot is free again after the fetching, as the second round needs it.
        EXPECT_EQ(named("Mine_Empty").size(), 1u);
    }
}

TEST_F(MineDiggingTest, TheOfferIsRenewedForNothingForDollarsAndForGoldUntilMidnight) {
    // The server counts the renewals used, so two of three leave "1/3".
    player().mining.emptyRefreshes = 2;
    open();
    openOffer();
    EXPECT_TRUE(shows("1/3"));
    const auto purse = player().purse;
    // Each text is the price of the next renewal. The first is free, then 1000, 2000 and 5000
    // dollars are paid, 8000 in all, and from there on it costs 5 gold.
    for (const char* next : {"1000", "2000", "5000", "5"}) {
        choose("Refresh");
        EXPECT_TRUE(top() == Index::miningSelect && shows("Price:") && shows(next)) << next;
    }
    EXPECT_EQ(player().purse[Coin], purse.at(Coin) - 8000);
    for (const int kind : player().mining.offer) EXPECT_TRUE(shows(pictureOf(kind))) << kind;
    shot("gold");
    // A renewal for gold asks first, and Cancel must leave the gold alone.
    choose("Refresh"), choose("Cancel");
    EXPECT_EQ(player().purse[Gold], purse.at(Gold));
    choose("Refresh");
    EXPECT_TRUE(shows(text("Mining_Format_49", 5)));
    choose("OK");
    EXPECT_EQ(player().purse[Gold], purse.at(Gold) - 5);
    stayAway(24 * kHour);
    EXPECT_TRUE(shows("3/3"));

    CMD_MINING_STC_EMPTYMINES offer;
    // Kind 77 is in no table. It is left out with a warning, and as nothing else is on offer the
    // text for an empty offer appears.
    expectWarning("77");
    offer.add_emptymines(77);
    push(offer);
    EXPECT_TRUE(shows(text("Mining_Format_7")));
    shot("none");
    for (const int kind : {kRoyalBank, kAlloyValley, kOreValley}) {
        // The message keeps growing, so one, two and three kinds are shown in turn, with 77 still
        // among them and still left out.
        offer.add_emptymines(static_cast<uint32_t>(kind));
        push(offer);
        shot("some" + std::to_string(kind));
    }
    // The kinds fill rows of two: the second stands beside the first and the third below it.
    EXPECT_EQ(boxOf(pictureOf(kOreValley)).x, boxOf(pictureOf(kRoyalBank)).x);
    EXPECT_EQ(boxOf(pictureOf(kAlloyValley)).y, boxOf(pictureOf(kRoyalBank)).y);
}

TEST_F(MineDiggingTest, SlotsOpenByLevelAndVipWhileTheChoiceAndTheStripStay) {
    prepare(22);
    dig(1, kRoyalBank, kHour);
    // This screen is wide enough for the strip, and only one slot is open, so no arrow is needed.
    open({2400, 1080});
    EXPECT_TRUE(arrows().empty());
    shot("locked");
    playScript("tap \"24\" \n until \"This slot opens at Lv.24.\" \n gone \"This slot opens\"");
    choose("3");
    EXPECT_TRUE(shows("This slot opens at VIP 3."));
    choose("Cancel");

    player().vipExp = 1000;
    session().push(server::vip(player()));
    run(1), scenes().popToRootView();
    // Open slots come before closed ones, each group by id. VIP has opened slot 4, which therefore
    // moves up behind slot 1; at level 30 slots 2 and 3 open as well and the order is plain again.
    EXPECT_EQ(slotOrder(), (std::vector{1, 4, 2, 3, 5}));
    // From the first open slot there is only one way to go, and it leads to slot 4.
    ASSERT_EQ(arrows().size(), 1u);
    tapOn(arrows()[0].box);
    // Slot 4 is chosen and stands second. Its place is noted to see the choice move along when the
    // slots are sorted anew.
    const float second = boxOf(kSelected).x;
    levelUp(30);
    EXPECT_EQ(slotOrder(), (std::vector{1, 2, 3, 4, 5}));
    EXPECT_GT(boxOf(kSelected).x, second) << "the choice has moved with its slot";
    ASSERT_EQ(arrows().size(), 1u) << "the next slot is closed";

    playScript("drag 800 90 300 90 0.4 \n wait 1.5");
    // A reconnect brings the mines anew, and the rebuilt strip must stay where the player has
    // dragged it.
    const float scrolledTo = boxOf(kSelected).x;
    // Nine hours are more than the eight of this kind, so the chosen slot 4 is finished and offers
    // its reward.
    dig(4, kOreValley, 9 * kHour);
    reconnect();
    EXPECT_TRUE(shows(kGet));
    EXPECT_FLOAT_EQ(boxOf(kSelected).x, scrolledTo);
    shot("scrolled");
    // Three steps back from slot 4 lead to slot 1, beyond the part to which the strip was dragged.
    for (int step = 0; step < 3; ++step) tapOn(arrows().at(0).box);
    EXPECT_TRUE(shows(pictureOf(kRoyalBank)) && shows("8547") && shows("+2137"));
    EXPECT_LT(boxOf(kSelected).x, second);
    EXPECT_GT(boxOf(kSelected).x, boxOf("Image/Mining/Mining_Bg.png").x) << "the strip has followed the arrow";
}

TEST_F(MineDiggingTest, RefusedLostAndCutOffRequestsLeaveTheScreensWorking) {
    open();
    openFormation(kSmallBank);
    choose("Public_V2_Func_EM_JiNeng.png"), choose("Skill_AirStrike.png"), touch("OK"), choose("OK");
    choose("Public_V2_Func_EM_DiMianDanWei.png"), choose("Head_rifleman.png"), touch("OK"), choose("OK");
    // The refusal must show its text and leave the formation screen usable. Opened again, it has
    // kept the skills but not the soldiers.
    refuseNext(MINING_CTS_BEGINMINEDIGGING, Mining_NoSuchMine);
    choose(kDig);
    EXPECT_TRUE(shows(KovJsonManager::getGlobalErrcode(Mining_NoSuchMine)));
    choose(kReturn), choose("Mining_SetFormation_N.png");
    EXPECT_TRUE(shows("Skill_AirStrike.png") && !shows("Head_rifleman.png")) << "only the skills are kept";
    // The request gets no answer, so the screen is still waiting when the line is renewed. The
    // second touch must be able to dig, and with the skill that was kept.
    withholdNext(MINING_CTS_BEGINMINEDIGGING);
    choose(kDig);
    reconnect();
    choose(kDig);
    EXPECT_EQ(player().mining.mines.at(1).formation.skills.size(), 1u);
    choose(pictureOf(kSmallBank));
    EXPECT_TRUE(shows("Skill_AirStrike.png"));
    // One skill is set, and the other three places show the empty picture.
    EXPECT_EQ(all("Public_V2_Icon_WeiAnZhuangJiNeng.png").size(), 3u);
    touch(kClose);

    player().mining.mines.at(1).raidAt = 0;
    // Three hours are past the end of the mine, but the answer that would say so is held back, so
    // the clock stands at zero and the mine still counts as digging.
    withholdNext(MINING_CTS_CURRENTOUTPUT);
    stayAway(3 * kHour);
    EXPECT_TRUE(shows("Digging") && shows("00:00:00")) << "only the server ends it";
    reconnect();
    // The line breaks at the fetch. After four seconds to connect again, a second touch must still
    // get the reward.
    cutNext(MINING_CTS_FETCHMINE);
    choose(kGet), run(4);
    choose(kGet);
    EXPECT_TRUE(player().mining.mines.empty() && shows("Your reward"));
}

TEST_F(MineDiggingTest, ADigWhoseAnswerIsLostLeadsBackToTheMines) {
    open();
    openFormation(kSmallBank);
    // Here the server does dig, and only its answer is lost. The client has to learn of the mine
    // after connecting again, and leave the formation screen although its own request was not
    // answered.
    answerNext(MINING_CTS_BEGINMINEDIGGING, [this](server::Session& to) {
        dig(1, kSmallBank, 0);
        to.connection.close();
    });
    choose(kDig), run(2);
    EXPECT_EQ(scenes().getCurrentViewIndex(), Index::mining);
    EXPECT_EQ(top(), Index::none);
    EXPECT_TRUE(shows("Digging"));
}

TEST_F(MineDiggingTest, WhatNoTableKnowsIsLeftOut) {
    open();
    CMD_MINING_STC_SELFMINES list;
    // There is no slot 9 and no kind 77, so two of the three mines are dropped and just the one in
    // slot 1 is shown.
    for (const auto& [slot, kind] : {std::pair(9u, kSmallBank), {2u, 77}, {1u, kAlloyValley}}) {
        SelfMineinfo& mine = *list.add_mines();
        mine.set_id("mine" + std::to_string(slot));
        mine.set_slotid(slot);
        mine.set_prototypeid(static_cast<uint32_t>(kind));
        mine.set_status(MineStatus_Digging);
        mine.set_originalfigthability(10000);
        mine.set_commandertype(LIFE_SKY);
        mine.mutable_currentoutput()->set_type(Item);
        mine.mutable_currentoutput()->set_itemid(0);
        mine.mutable_currentoutput()->set_amount(4);
        // Unknown soldiers and skills are left out one by one, without losing the mine or the
        // known soldier between them.
        mine.add_soldiers("retired"), mine.add_soldiers("Ada-102001"), mine.add_skills(123);
    }
    // Each gap in the tables gives a warning of its own, and these have to be announced before the
    // push.
    for (const char* what : {"mine slot", "77", "retired", "123"}) expectWarning(what);
    push(list);
    EXPECT_EQ(all("Mining_Slot_Mining.png").size(), 1u);
    shot("item");
    choose(pictureOf(kAlloyValley));
    EXPECT_TRUE(shows("Head_rifleman.png"));
    stayAway(kHour);
    // The message set neither a start nor an end, so no gain can become due and the client must
    // not ask for one.
    EXPECT_EQ(sent(MINING_CTS_CURRENTOUTPUT), 0) << "it has no times";
    // An empty list takes the mine away while its popup is open, and the popup has to close with
    // it.
    push(CMD_MINING_STC_SELFMINES());
    EXPECT_EQ(top(), Index::none);
}

TEST_F(MineDiggingTest, AMineThatHasYieldedNothingSaysSo) {
    // With a fight of 1 even the full time gives nothing. The mine is dug before open(), so the
    // first list already shows it as finished.
    dig(1, kAlloyValley, 9 * kHour).fight = 1;
    open();
    choose(kGet);
    EXPECT_TRUE(shows("Your reward"));
    // Exactly one of the two texts must be there: not both, and not neither.
    EXPECT_NE(showsPart("X 0"), showsPart("X 1")) << "unless there was an extra, which comes by chance";
    shot("nothing");
}

TEST_F(MineDiggingTest, TablesWithoutSlotsAndRationPeriodGiveAnEmptyStripAndNoRefill) {
    // The second text ends just before the value in the settings, so the position after it is the
    // first digit.
    const std::string tables = "i18n/Data/JsonData/", period = R"("Mining_RationsRestorePeriod", "Value": ")";
    player().rations = {3, wallClock().seconds()};
    enterCity();
    std::string settings = files().read(tables + "Glob_GlobalConfig.json");
    const size_t value = settings.find(period) + period.size();
    // Only the digits up to the closing quote are replaced, so the period becomes 0 and the rest
    // of the table stays as it was read.
    writeFile(folder() + tables + "Glob_GlobalConfig.json",
              settings.replace(value, settings.find('"', value) - value, "0"));
    writeFile(folder() + tables + "Mining_SlotConfig.json", R"({"data": []})");
    files().addSearchPath(folder());
    // The tables are read again from the new folder, and the log-out after it makes the next login
    // build its screens from them.
    KovJsonManager::sharedInstance()->readGlobalTables();
    scenes().backToLoginScene();
    awaitScene(Index::login), walkIntoCity(phone.settings["account"]), walkToMines();

    EXPECT_TRUE(named("Mining_Slot").empty() && named("Mine_Empty").empty() && arrows().empty());
    choose("Mining_Rob.png");
    stayAway(kHour);
    // With a period of 0 there is no next ration to count down to: the three stay three after an
    // hour, and no "(+1" is announced.
    EXPECT_TRUE(shows("3/10") && !showsPart("(+1"));
}

}  // namespace
