/*
 * Checks the monthly sign-in calendar, in which the place of a gift depends on how often the
 * player has signed, not on the date. The fixture sets the wall clock to the last of January,
 * gives the server's player a number of sign-ins and enters the city, so a day is due at once. The
 * tests then tap that day or push server messages, and compare the calendar as a string with one
 * digit a day. The clock is moved on to cross midnight and the end of a month.
 */
#include <ctime>

#include "Classes/economy/signin/KovSignManager.h"
#include "Classes/framework/text/Text.h"
#include "character.pb.h"
#include "engine/base/Clock.h"
#include "server/Time.h"
#include "server/player/Goods.h"
#include "system.pb.h"
#include "tests/support/CityTest.h"

using namespace engine;
using namespace RuvEntity;
using Index = KovLayerIndex;

namespace {

class SignInTest : public CityTest {
protected:
    static constexpr const char *kButton = "Main_Sign_N.png", *kDue = "Sign_State_Bg_2.png",
                                *kSecondDue = "Sign_State_Bg_3.png";
    static constexpr int kYear = 130, kSteel = 105021, kVip2 = 300, kDay = 24 * 60 * 60;

    // Months count from 0 and years from 1900, as in std::tm, so 130 is 2030 and noonOf(3, 1) is
    // the first of April. Noon in local time stays on the same date even if the clock is shifted
    // by an hour.
    static int64_t noonOf(int month, int day) {
        std::tm noon{};
        noon.tm_year = kYear, noon.tm_mon = month, noon.tm_mday = day, noon.tm_hour = 12;
        return std::mktime(&noon);
    }
    // On the last of January.
    void enterAfter(int signIns, int vipExp = 0, Size screen = {1136, 640}) {
        // The clock comes first, because the server's day is read below. The sign-ins are stored
        // with a month number, 130 * 12 + 0 = 1560 for January, and with yesterday as the last day
        // signed, which leaves today due.
        wallClock().set(static_cast<double>(noonOf(0, 31)));
        prepare(20);
        player().vipExp = vipExp;
        player().signIns = {kYear * 12, signIns, server::today() - 1};
        enterCity(screen);
    }
    // Taps the middle of the first cell found with that background, so a test need not know where
    // the day lies. The wait gives the server's answer time to open the reward.
    void sign(const char* day = kDue) {
        const Rect cell = boxOf(day);
        playScript(formatText("tap %g %g \n wait 0.6", {cell.x + cell.width / 2, cell.y + cell.height / 2}));
    }
    void confirm() { touch("OK"), run(0.3f); }
    static Index popup() { return scenes().getCurrentPopupLayerIndex(); }

    // The status of each day.
    static std::string calendar() {
        // In the string 1 is a day already signed, 2 the one due, 3 one whose VIP gift is still
        // open and 0 a day to come.
        std::string days;
        for (const KovSignDayData& day : KovSignManager::sharedInstance()->getvDayList())
            days += std::to_string(static_cast<int>(day.getnStatus()));
        return days;
    }
    // Fills up with days to come: "111112" gets 25 zeros for a month of 31. The first part must
    // not be longer than the month, as the difference is unsigned.
    static std::string days(const std::string& first, size_t all = 31) {
        return first + std::string(all - first.size(), '0');
    }
};

TEST_F(SignInTest, DaysCountBySignInsAndMonthsFromZero) {
    enterAfter(5);
    const struct {
        uint32_t month, total;
        SignInRewardStatus status;
        // After five sign-ins the sixth day is due, but an open VIP gift belongs to the fifth,
        // which was already counted. Month 12 does not exist and gives an empty calendar; the row
        // after it shows that the next good message repairs that.
        std::string expected;
    } kStates[] = {
        {0, 5, CanGetReward, days("111112")}, {0, 5, NoReward, days("11111")}, {0, 5, CanGetVipReward, days("11113")},
        {1, 0, CanGetReward, days("2", 29)},  {12, 0, CanGetReward, ""},       {0, 5, NoReward, days("11111")}};
    for (const auto& state : kStates) {
        CMD_SIGNIN_STC_SENDSIGNININFO info;
        info.set_month(state.month), info.set_totalsignindays(state.total), info.set_status(state.status);
        push(info);
        EXPECT_EQ(calendar(), state.expected);
        EXPECT_EQ(hasRedDot(kButton), state.status == CanGetReward);
    }

    CMD_GLOB_STC_NEWDAY day;
    // A new day in the same month keeps the five sign-ins and makes the sixth due. The first of
    // April starts again at one, in a month of 30.
    day.set_servertime(static_cast<uint32_t>(noonOf(0, 15)));
    push(day);
    EXPECT_EQ(calendar(), days("111112"));
    day.set_servertime(static_cast<uint32_t>(noonOf(3, 1)));
    push(day);
    EXPECT_EQ(calendar(), days("2", 30));
}

TEST_F(SignInTest, TheDayThatIsDueIsSignedOnceAndOthersTellWhatTheyHold) {
    for (const Size screen : {Size{1136, 640}, Size{2048, 1536}}) {
        const auto shot = [&](const char* name) { playScript(formatText("shot %s_%g.png", {name, screen.width})); };
        enterAfter(6, 0, screen);
        touch(kButton);
        shot("calendar");
        EXPECT_TRUE(shows("Public_V2_Resourse_4.png")) << "stamina is no gold";
        // Emptied so that the check below sees only what the two taps on other days cause: they
        // explain a gift and must not ask the server.
        requests.clear();
        playScript(
            "tap \"3000\" \n until \"Dollars pay\" \n tap 50 50 \n tap \"40\" \n until \"rare currency\" \n tap 50 50");
        EXPECT_TRUE(requests.empty());

        sign();
        shot("dollars");
        EXPECT_TRUE(shows("X8000"));
        EXPECT_EQ(player().purse[Coin], 58000);
        confirm();
        EXPECT_EQ(calendar(), days("1111111"));
        // Asks again without the screen, when the day is already signed. No reward may open and
        // the dollars stay at 50000 + 8000.
        KovSignManager::sharedInstance()->onDoSign_Req();
        run(0.5f);
        EXPECT_EQ(popup(), Index::none);
        EXPECT_EQ(player().purse[Coin], 58000);

        touch("Sign_LingQu_N.png");
        shot("rules");
        playScript(
            "until \"A gift a day\" 0 \n tap 50 50 \n gone \"A gift a day\" \n tap \"Public_Btn_FanHui_N.png\" \n wait "
            "0.3");
        EXPECT_FALSE(hasRedDot(kButton));
    }
}

TEST_F(SignInTest, AVipGetsBothGiftsAtOnce) {
    enterAfter(2, kVip2);
    touch(kButton);
    sign();
    playScript("until \"Once more for VIP 2\" 0 \n shot both.png");
    // The gift is 5 steel, paid twice in one go for a player who has already reached VIP 2.
    EXPECT_EQ(player().bag[kSteel], 10);
    EXPECT_EQ(calendar(), days("111"));
}

TEST_F(SignInTest, TheSecondGiftWaitsUntilThePlayerHasRisenAlsoOverARestart) {
    enterAfter(2);
    touch(kButton);
    sign();
    playScript("until \"Reach VIP 2 today\" 0 \n shot first.png");
    confirm();
    playScript("shot second_due.png");
    sign(kSecondDue);
    // The day stays open for its second gift, but the rank is too low: the tap explains this and
    // pays nothing, so the bag still holds 5.
    EXPECT_TRUE(shows(text("Sign_Vip_Error", 2)));
    playScript(std::string("shot too_low.png \n tap \"OK\" \n until \"") + kNotOpen + "\"");
    EXPECT_EQ(player().bag[kSteel], 5);

    player().vipExp = kVip2;
    // The server and the city are started anew with the higher rank, so the open second gift must
    // come from what was stored, not from the memory of the old session.
    startServer();
    enterCity();
    touch(kButton);
    sign(kSecondDue);
    playScript("until \"Once more for VIP 2\" 0 \n shot second.png");
    EXPECT_FALSE(shows("Day"));
    EXPECT_EQ(player().bag[kSteel], 10);
    EXPECT_EQ(calendar(), days("111"));
}

TEST_F(SignInTest, ALateDayIsInSightAndItsSoldierShowsHisCardOverTheReward) {
    enterAfter(28);
    playScript("tap \"Main_Sign_N.png\" \n wait 0.3 \n shot last_rows.png");
    const Rect day = boxOf(kDue);
    sign();
    playScript(
        "until \"A new soldier!\" \n wait 4 \n tap \"OK\" \n gone \"A new soldier!\" \n wait 0.4 \n shot soldier.png");
    // The soldier's card was on top and is closed first; the reward must still be waiting beneath
    // it.
    EXPECT_EQ(popup(), Index::signRewardPop);
    confirm();
    EXPECT_TRUE(shows("Sign_State_Bg_0.png")) << "the days that are left are still in sight";
    EXPECT_EQ(popup(), Index::none);
    EXPECT_EQ(player().soldiers.size(), 3u);

    wallClock().advance(kDay);  // February begins at the top
    until([] { return shows(kDue); });
    // Heights grow upwards, so the first day of February lies above the place where the 29th of
    // January was.
    EXPECT_GT(boxOf(kDue).y, day.y);
}

TEST_F(SignInTest, TheOpenCalendarFollowsMidnightAndANewMonth) {
    enterAfter(9);
    touch(kButton);
    // The month turns between the tap and its answer.
    const Rect due = boxOf(kDue);
    // Pressed and released by hand, because sign() would let 0.6 seconds pass and the answer would
    // arrive before the clock is moved. The reward is then that of February's first day, 3000
    // dollars, not January's tenth.
    press(due.x + due.width / 2, due.y + due.height / 2);
    release(due.x + due.width / 2, due.y + due.height / 2);
    wallClock().advance(kDay);
    run(0.8f);
    EXPECT_TRUE(shows("X3000"));
    confirm();
    EXPECT_EQ(calendar(), days("1", 29));

    wallClock().advance(3 * kDay);
    until([] { return shows(kDue); });
    // Three days later only the second day is due: days on which nobody signed move nothing
    // forward.
    EXPECT_EQ(calendar(), days("12", 29));

    playScript("background");
    wallClock().advance(28 * kDay);  // past the first of March
    playScript("foreground");
    until([] { return calendar() == days("2"); }, 20);
}

TEST_F(SignInTest, WhatGoesWrongLeavesTheDayToBeSigned) {
    enterAfter(0);
    touch(kButton);
    const std::string before = describeStage(readStage());
    refuseNext(SIGNIN_CTS_GETREWARD, SignIn_RewardItemNotExist);
    sign();
    // After a refusal the whole stage must look as it did before the tap, with no reward and no
    // leftover layer.
    EXPECT_EQ(describeStage(readStage()), before);

    withholdNext(SIGNIN_CTS_GETREWARD);
    sign();
    reconnect();
    cutNext(SIGNIN_CTS_GETREWARD);
    sign();
    run(5);
    // One answer was held back and one line was cut, yet the day is still due. The sign-in that
    // follows pays once: 50000 + 3000 = 53000.
    EXPECT_EQ(calendar(), days("2"));
    sign();
    EXPECT_EQ(popup(), Index::signRewardPop);
    EXPECT_EQ(player().purse[Coin], 53000);

    phone.settings["account"] = "other";
    scenes().backToLoginScene();
    awaitScene(Index::login);
    walkIntoCity("other");
    // The first account has signed its day by now, so a first day still due shows that nothing of
    // its calendar was carried over.
    EXPECT_EQ(calendar(), days("2"));
}

}  // namespace
