// The bars of the main scene: the commander, what he owns, and his stamina.
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/KovProtagonistManager.h"
#include "engine/base/Clock.h"
#include "server/State.h"
#include "server/player/Goods.h"
#include "server/player/Levels.h"
#include "server/player/Units.h"
#include "tests/support/CityTest.h"

using namespace engine;
using namespace RuvEntity;
using Index = KovLayerIndex;

namespace {

// Checks the bars against what the server sends. The tests enter the city with a known player,
// push changed messages or touch the bars, and read the texts and views that result. `pulses`
// takes a number to be pulsing while it is drawn larger than its normal size, so that number must
// be on the screen. `holdStamina` leaves the finger down, and the test has to lift or drag it.
class HubBarsTest : public CityTest {
protected:
    static bool pulses(const std::string& number) { return find(number).value().node->scaleX() > 1; }

    void holdStamina() {
        const Rect counter = boxOf("Main_Oil_N.png");
        press(counter.x + 100, counter.y + 25);
    }
};

TEST_F(HubBarsTest, ShowWhatTheServerTells) {
    enterAt(12);
    EXPECT_TRUE(shows("Lv.12") && shows("1200") && shows("50000") && shows("30") && shows("Head_girl.png"));
    EXPECT_TRUE(shows("/" + std::to_string(server::stamina(player()).currmaxstamina())));

    // 1200 and 34 make the 1234 awaited below. The pulse is looked for after 0.1 seconds and must
    // be over 0.5 seconds later.
    server::give(session(), player(), {{Gold, 34}});
    until([] { return shows("1234"); });
    run(0.1f);
    EXPECT_TRUE(pulses("1234"));
    run(0.5f);
    EXPECT_FALSE(pulses("1234"));

    player().vipExp = 100000000;
    push(server::vip(player()));
    EXPECT_TRUE(shows(std::to_string(server::vip(player()).viplevel())));

    // Over another view the wealth stays, but the commander's level goes.
    scenes().pushView(createView(Index::pack));
    playScript("shot wealth.png");
    EXPECT_TRUE(shows("1234"));
    EXPECT_FALSE(pulses("1234") || shows("Lv.12"));
}

TEST_F(HubBarsTest, TheStrengthIsThatOfTheFormationWithItsSkills) {
    prepare(12, {kRifleman, kDrone, kTank});
    // One of three soldiers leaves the formation, so the sum below takes in only the first two. It
    // would come out too high if the bar counted everyone he owns.
    player().formation.soldiers.pop_back();
    player().formation.skills = {server::learnSkills(player()).back()};
    enterCity();
    const int skill = Table("Cmad_CommanderSkillConfig").find("Id", player().formation.skills[0]).i("Fight");
    // A skill worth 0 would leave the sum the same with or without it and prove nothing.
    ASSERT_GT(skill, 0);
    int fight = server::abilityOf(player()).fight() + skill;
    for (const size_t soldier : {0, 1}) fight += server::infoOf(player().soldiers[soldier]).fight();
    EXPECT_TRUE(shows(std::to_string(fight)));

    // The ability alone fills an int, so the expected total fits only in 64 bits and shows that
    // the bar doesn't overflow.
    constexpr int kMost = std::numeric_limits<int>::max();
    auto ability = server::abilityOf(player());
    const int others = fight - ability.fight();
    ability.set_fight(kMost);
    push(ability);
    push(server::formation(player()));
    EXPECT_TRUE(shows(std::to_string(int64_t{kMost} + others)));
}

TEST_F(HubBarsTest, StaminaPulsesOnlyWhenAPointComesBack) {
    enterAt(12);
    for (int i = 0; i < 90; ++i, frame()) ASSERT_FALSE(pulses("30"));
    // A point takes 360 seconds, so the remainder is the time to the next one. A total of 6000
    // gives 240, after which 30 becomes 31.
    wallClock().advance(KovProtagonistManager::sharedInstance()->getpStamina()->getnTotalCoolTime() % 360);
    until([] { return shows("31"); });
    run(0.1f);
    EXPECT_TRUE(pulses("31"));
}

TEST_F(HubBarsTest, AFingerOnTheStaminaTellsWhenItComesBack) {
    enterAt(12);
    auto info = server::stamina(player());
    // With 12 points missing and the next in 100 seconds, the last comes after 100 + 11 * 360 =
    // 4060 seconds, or 01:07:40. When the first clock shows 00:01:37, three seconds have gone,
    // hence 01:07:37.
    info.set_currstamina(info.currmaxstamina() - 12);
    info.set_nextaddtime(100);
    info.set_hasbuycount(1);
    info.set_totalcount(4);
    push(info);
    holdStamina();
    playScript(R"(until "00:01:37" 5
                  shot stamina.png)");
    EXPECT_TRUE(shows("01:07:37") && shows("1/4") && shows("6 min") && shows("Time"));
    release(0, 0);
    run(1.5f);
    EXPECT_FALSE(shows("Time"));

    // At full stamina there is nothing to count down, so a message replaces the times, here with
    // another view open.
    info.set_currstamina(info.currmaxstamina());
    push(info);
    scenes().pushView(createView(Index::pack));
    holdStamina();
    playScript("wait 1.6 \n shot full.png");
    EXPECT_TRUE(shows("Stamina is full."));
    EXPECT_FALSE(shows("Next in"));
    drag(500, 300);
    EXPECT_FALSE(shows("Time"));
}

TEST_F(HubBarsTest, DollarsLeadToTheFactoryOnlyOnce) {
    enterAt(12);
    touch("Main_Cash_N.png");
    touch("Main_Cash_N.png");
    EXPECT_EQ(views(), (std::vector{Index::mainView, Index::dollarFactory}));
    // From another view the factory takes its place; stacked on top, it would make three views.
    scenes().switchView(createView(Index::recharge));
    touch("Main_Cash_N.png");
    EXPECT_EQ(views(), (std::vector{Index::mainView, Index::dollarFactory}));
}

TEST_F(HubBarsTest, TheWayBackClosesAPopupFirst) {
    enterAt(12);
    scenes().pushView(createView(Index::pack));
    scenes().pushPopupLayer(make<KovBasePopupLayer>(Index::packDetail));
    scenes().setReturnVisible(true);
    // The same button is touched twice: first only the popup goes and the pack stays, then the
    // pack goes too.
    touch("Public_Btn_FanHui_N.png");
    EXPECT_FALSE(scenes().getCurrentPopupLayer());
    EXPECT_EQ(scenes().getCurrentViewIndex(), Index::pack);
    touch("Public_Btn_FanHui_N.png");
    EXPECT_EQ(views(), std::vector{Index::mainView});
}

}  // namespace
