/*
 * Drives the detail screen of a battle field through taps and checks what it shows, what it
 * refuses and what it sends. A test sets up the player or the campaign's own field objects, enters
 * the city, opens the detail and then finds its targets by picture name or label. When the
 * player's data changes while the screen is open, tellChanges, levelUp or nextDay has to follow
 * before the next check, or the screen would still show the old state. Results are read from the
 * visible nodes, the view stack, the open popup and the number of requests sent, which is how a
 * refusal on the spot is told from one by the server.
 */
#include "Classes/framework/data/KovJsonManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "tests/campaign/DetailTest.h"
#include "tests/support/Grey.h"

using namespace engine;
using namespace RuvEntity;

namespace {

using Index = KovLayerIndex;

constexpr const char *kStar = "Public_V2_Func_XingXing_1.png", *kNoStar = "Public_V2_Func_XingXing_2.png",
                     *kBoss = "Public_V2_Func_Boss.png", *kNobody = "Public_V2_Icon_WeiAnZhuangBingZhong_An.png",
                     *kBuy = "Public_V2_Btn_JiaHao_Xiao_N.png";
// With kVip1 the player may refill the elite tries once a day, with kVip2 twice. kVip2 is also
// enough for sweeping a series.
constexpr int kVip1 = 60, kVip2 = 300;  // experience

TEST_F(DetailTest, ShowsTheLastWaveTheDropsAndOnlyWithThreeStarsTheSweep) {
    constexpr int kTwoStars = 1410009, kOneTime = 1410007;
    player().passed[kTwoStars].stars = 2;
    // The width goes into the picture names, so the second round doesn't overwrite the shots of
    // the first.
    for (const Size screen : {Size{1136, 640}, Size{2048, 1536}}) {
        enterCity(screen);
        const std::string size = std::to_string(static_cast<int>(screen.width));
        openDetail(kNormal);
        playScript("until \"The picnic\" \n shot normal_" + size + ".png");
        EXPECT_EQ(count(kStar), 3);
        EXPECT_TRUE(shows("Sweep") && shows("Sweep ×10") && shows("Reports") && shows("60"));
        EXPECT_FALSE(shows("Tries"));
        EXPECT_GT(boxOf("Head_drone.png").y, boxOf("Head_rifleman.png").y + 90);
        // There are ten places, five to a row. The last wave fills two of them, with the drone and
        // the rifleman, so 10 - 2 = 8 stay empty.
        EXPECT_EQ(count(kNobody), 8);
        EXPECT_EQ(count(kBoss), 1);
        EXPECT_EQ((std::vector{guideMenuOf(kFight), guideMenuOf(kFormation), guideMenuOf("Public_V2_Btn_Huang_N.png")}),
                  (std::vector{1340033, 1340030, 1340072}));
        playScript("tap \"Head_drone.png\" \n until \"" + text("Tips_Format_3") + "\" \n shot boss_" + size + ".png");
        playScript("tap 900 500 \n tap \"" + std::string(kReturn) + "\"");
    }

    openDetail(kTwoStars);
    EXPECT_EQ(count(kStar), 2);
    EXPECT_EQ(count(kNoStar), 1);
    EXPECT_FALSE(shows("Sweep") || shows("Sweep ×10") || shows("Reports"));
    playScript("shot two_stars.png");
    touch(kReturn);

    // This is the campaign's own field and not a copy, so the detail opened next shows the changed
    // waves and drops. Seven drones go into a row of five places, hence the five heads expected
    // below.
    KovBattleField& crowded = *campaign().getBattleFieldById(kOneTime);
    crowded.skyWaves.back().assign(7, KovProtagonistManager::sharedInstance()->GetSoldierById(kDrone));
    // The drop is copied before it grows, which leaves kNormal's own drop as it was. The props of
    // the other field are added back to front, so its first one ends up last, out of sight until
    // the list is dragged. The field gets a pointer to this local, so it has to outlive the screen
    // that reads it.
    KovBFDrop plenty = *campaign().getBattleFieldById(kNormal)->getpDrop();
    plenty.props.insert(plenty.props.end(), crowded.getpDrop()->props.rbegin(), crowded.getpDrop()->props.rend());
    crowded.setpDrop(&plenty);
    openDetail(kOneTime);
    EXPECT_FALSE(shows("Item_Report.png")) << "the last drop";
    playScript("drag 620 75 200 75 0.2 \n wait 1");
    EXPECT_TRUE(shows("Item_Report.png"));
    EXPECT_EQ(count("Head_drone.png"), 5);
    EXPECT_EQ(count(kStar) + count(kNoStar), 0);
    playScript("shot crowded.png");
    touch(kReturn);

    // Taking the drop away again also ends the field's use of the local above. With no waves and
    // no drop the detail must still open, and all ten places are empty.
    crowded.skyWaves.clear(), crowded.groundWaves.clear(), crowded.setpDrop(nullptr);
    openDetail(kOneTime);
    EXPECT_EQ(count(kNobody), 10);
}

TEST_F(DetailTest, TheBadgeTellsOfANewSoldierUntilHeHasBeenSeen) {
    enterCity();
    KovProtagonistManager& army = *KovProtagonistManager::sharedInstance();
    army.GetArmsByInstanceId(player().soldiers[0].guid)->setbShowNew(true);
    openDetail(kNormal);
    EXPECT_TRUE(shows("Login_NEWS.png"));
    playScript("shot badge.png");
    // Neither tellChanges nor a new openDetail follows, so the open screen has to drop the badge
    // by itself.
    army.ResetAllArmsNonew();
    EXPECT_FALSE(shows("Login_NEWS.png"));
}

// The view below the battle fields decides: opened from the main chapter the detail has the menu
// button, opened from an activity it has not. The way back and the oil stand there in both cases.
TEST_F(DetailTest, HasNoMenuForWhoIsOnAnErrand) {
    enterCity();
    for (const Index opener : {Index::mainChapter, Index::activity}) {
        scenes().pushView(createView(opener));
        scenes().pushView(createView(Index::battleField));
        openDetail(kNormal);
        EXPECT_EQ(shows("Menu_Show_N.png"), opener == Index::mainChapter);
        EXPECT_TRUE(shows(kReturn) && shows("Main_Oil_N.png"));
    }
}

// The player starts at level 7, one below what the field needs. Grey buttons still answer a tap
// with the reason but send nothing, and levelUp must take the grey away without the detail being
// opened again.
TEST_F(DetailTest, AFieldWaitsForItsLevelAndOpensUnderThePlayersEyes) {
    constexpr int kLevel = 8;
    player().level = kLevel - 1;
    enterCity();
    openDetail(kElite);
    for (const char* button : {kFight, kFormation}) {
        EXPECT_TRUE(isGrey(button)) << button;
        touch(button);
        // Waiting until the words are gone matters, since the second button gives the same message
        // and would otherwise pass on what the first one left.
        playScript("until \"Opens at commander level 8.\" 1 \n shot too_early.png \n gone \"Opens at\"");
    }
    EXPECT_EQ(sent(CHAPTER_CTS_CHALLENGE), 0);
    levelUp(kLevel);
    EXPECT_FALSE(isGrey(kFight));
}

// The player lacks all at first, and gets one thing after the other.
TEST_F(DetailTest, EachButtonRefusesInItsOwnOrder) {
    const std::string noTries = "No tries left today.", noStamina = "Not enough stamina",
                      noSeries = "Sweeping a series needs VIP 2.", noGoldSweep = "From VIP 1 on";
    // Taps a button, waits for the words and clears them away, so that each call starts with a
    // free screen. Some refusals come as a box that needs Cancel, the others as a message that
    // fades on its own.
    const auto hear = [this](const std::string& button, const std::string& words, const std::string& picture = "") {
        touch(button);
        playScript("until \"" + words + "\" 1" + (picture.empty() ? "" : "\n shot " + picture));
        popup() == Index::selectBox ? touch("Cancel") : playScript("gone \"" + words + "\"");
    };
    // Stars come first, then the tries used, so {3, 3} means three stars and no try left. One
    // fight costs 12 stamina: 11 is too little for one, 23 is enough for one but not for two, and
    // 24 pays for two.
    player().passed[kElite] = {3, 3};
    player().stamina = {11, wallClock().seconds()};
    player().vipExp = player().bag[kReport] = 0;
    player().purse[Gold] = 1;
    enterCity();
    openDetail(kElite);
    for (const char* button : {kFight, kFormation, "Sweep"}) {
        EXPECT_TRUE(isGrey(button)) << button;
        hear(button, noTries);
    }
    // Tries are missing as well, but the series button asks for the VIP level first. The same tap
    // further down, with kVip2, names the tries.
    hear("No tries", noSeries, "series_needs_vip.png");

    // One try used of three leaves two, which is why the series button reads "Sweep ×2" from here
    // on.
    player().passed[kElite].tries = 1;
    tellChanges();
    for (const char* button : {kFight, kFormation, "Sweep"}) {
        EXPECT_FALSE(isGrey(button)) << button << ": stamina is for sale";
        hear(button, noStamina);
    }

    player().stamina.points = 23;
    tellChanges();
    hear("Sweep", noGoldSweep, "gold_needs_vip.png");

    player().vipExp = kVip2;
    tellChanges();
    // 23 points cover a single sweep only. So the series is refused for stamina, while the single
    // sweep gets as far as the offer for gold.
    hear("Sweep ×2", noStamina);
    touch("Sweep");
    playScript("until \"Sweep for 2 gold?\" \n shot gold_offer.png");
    hear("OK", text("LACK_OF_GOLD"));

    player().stamina.points = 24;
    // A sweep without a report costs 2 gold. One report doesn't cover a series of two, and the
    // price is the full 2 × 2 = 4 gold, one more than the purse holds.
    player().bag[kReport] = 1;
    player().purse[Gold] = 3;
    tellChanges();
    touch("Sweep ×2");
    playScript("until \"Sweep for 4 gold?\"");
    hear("OK", text("LACK_OF_GOLD"));

    // Tries and stamina are both missing now, and the tries must be named first.
    player().passed[kElite].tries = 3;
    player().stamina.points = 0;
    tellChanges();
    hear("No tries", noTries);
    // Every refusal above came before any sweep or challenge was sent, and the detail is still on
    // top.
    EXPECT_EQ(sent(CHAPTER_CTS_SWEEP) + sent(CHAPTER_CTS_CHALLENGE), 0);
    EXPECT_EQ(views().back(), Index::bfDetail);
}

TEST_F(DetailTest, EliteTriesAreUsedUpBoughtAndComeBackWithANewDay) {
    player().passed[kElite] = {3, 1};
    player().vipExp = kVip2;  // who may buy twice
    // 59 gold is one short of both refills: the first costs 20 and leaves 39, the second costs 40
    // and fails.
    player().purse[Gold] = 59;
    // Sweeps all that is left, taps the result away and waits until the series button has run out.
    // Only then can the buy button be tapped, as it is hidden while tries remain.
    const auto useUp = [this](const std::string& button) {
        touch(button);
        playScript("wait 0.1 \n tap 100 320 \n tap \"OK\" \n until \"No tries\" \n wait 0.3");
    };
    enterCity();
    openDetail(kElite);
    EXPECT_FALSE(shows(kBuy));
    useUp("Sweep ×2");
    playScript("shot used_up.png");

    touch(kBuy);
    playScript(R"(until "for 20 gold?"
                  until "Bought today: 0."
                  shot offer.png
                  tap "OK"
                  until "Sweep ×3")");
    EXPECT_EQ(player().purse[Gold], 39);
    useUp("Sweep ×3");
    touch(kBuy);
    playScript(
        "until \"for 40 gold?\" \n until \"Bought today: 1.\" \n tap \"OK\" \n until \"Not enough gold\" \n tap "
        "\"Cancel\"");

    // One refill has been bought today and kVip1 allows one, so the same button now explains the
    // limit instead of making an offer.
    player().vipExp = kVip1;
    tellChanges();
    touch(kBuy);
    playScript(R"(until "Refills used up: 1."
                  shot allowance.png
                  tap "Cancel")");

    player().vipExp = kVip2;
    tellChanges();
    // The day changes while the offer is open. OK must then buy nothing, because the three tries
    // have come back for free: the count of purchase requests stays at the one from before.
    touch(kBuy);
    nextDay();
    touch("OK");
    EXPECT_TRUE(shows("Sweep ×3"));
    EXPECT_EQ(popup(), Index::none);
    EXPECT_EQ(sent(CHAPTER_CTS_BUYCHALLENGETIMES), 1);
}

// One try is left when the offer opens, so it asks for 1 × 2 gold. The new day brings back three
// tries, and OK on the old offer must not sweep at a price the player hasn't seen. A second offer
// over 3 × 2 = 6 gold comes instead, and only its OK starts the three fights.
TEST_F(DetailTest, ASeriesThatANewDayHasMadeDearerIsOfferedAnew) {
    player().passed[kElite] = {3, 2};
    player().bag[kReport] = 0;
    enterCity();
    openDetail(kElite);
    open("Sweep ×1");
    nextDay();
    open("OK");
    EXPECT_EQ(sent(CHAPTER_CTS_SWEEP), 0);
    playScript("until \"Sweep for 6 gold?\" 1 \n tap \"OK\" \n until \"Fight 3\"");
}

TEST_F(DetailTest, ASecondFingerDoesNothingWhileTheAnswerIsAwaited) {
    enterCity();
    openDetail(kNormal);
    for (const auto& [button, request] : {std::pair{"Sweep", CHAPTER_CTS_SWEEP}, {kFight, CHAPTER_CTS_CHALLENGE}}) {
        withholdNext(request);
        // A finger rests on the series button while another sends the first request, whose answer
        // is held back. Lifting the first finger must not send a second one. The count stays at 1
        // in the second round too, as that one asks for a challenge and adds no sweep.
        holdDuring("Sweep ×10", [this, first = button] { touch(first); });
        EXPECT_EQ(sent(CHAPTER_CTS_SWEEP), 1) << button;
        reconnect();
    }
}

// Each request fails in three ways: refused by the server, left without an answer until a
// reconnect, and cut off with the line. After each the same taps must work again, which makes
// three requests per case, so none may be repeated unasked.
TEST_F(DetailTest, WorksOnAfterARequestHasFailed) {
    player().passed[kElite] = {3, 3};
    enterCity();
    const struct {
        int field;
        int32_t request;
        std::vector<std::string> taps;
    } cases[] = {{kNormal, CHAPTER_CTS_CHALLENGE, {kFight}},
                 {kNormal, CHAPTER_CTS_SWEEP, {"Sweep"}},
                 {kElite, CHAPTER_CTS_BUYCHALLENGETIMES, {kBuy, "OK"}}};
    for (const auto& c : cases) {
        const auto ask = [&] {
            for (const std::string& what : c.taps) touch(what);
        };
        openDetail(c.field);
        refuseNext(c.request, Chapter_NoBattleField);
        ask();
        playScript("until \"" + KovJsonManager::getGlobalErrcode(Chapter_NoBattleField) + "\" \n wait 1.5");
        // An error may come as a box or as a passing message. Only the box has to be closed before
        // the next tap.
        if (popup() == Index::errorBox) touch("OK");

        withholdNext(c.request);
        ask();
        reconnect();

        cutNext(c.request);
        ask();
        run(13);  // until the new line counts as steady
        EXPECT_EQ(sent(c.request), 3);
        // The way back doubles as a test for leftovers, because a layer that still blocked the
        // screen would swallow this tap.
        touch(kReturn);
        EXPECT_EQ(views().back(), Index::mainView) << "no spinner has stayed";
    }
    // None of the failed requests may have used a report or counted as a purchase.
    EXPECT_EQ(player().bag[kReport], 60);
    EXPECT_EQ(player().passed[kElite].purchases, 0);
}

}  // namespace
