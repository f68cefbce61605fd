/*
 * Checks the screen on which skills are raised with points that come back over time or are bought.
 * study prepares the level, skills and points on the server, and must run before open, which
 * enters the city and goes to the screen. setPoints changes the points while the screen is open,
 * whereas setSkill alters the server's list without telling the game. Prices, limits and texts are
 * then read from the stage, and the skills from the server.
 */
#include <algorithm>

#include "Classes/framework/GameConstants.h"
#include "Classes/framework/text/Text.h"
#include "engine/base/Clock.h"
#include "engine/text/Label.h"
#include "server/State.h"
#include "server/player/Levels.h"
#include "tests/support/ChangeSetting.h"
#include "tests/support/CityTest.h"
#include "tests/support/GuideMenus.h"

using namespace engine;
using namespace RuvEntity;

namespace {

// Adding to an id gives a higher level of the same skill: kRepairCrew + 1 is the next one, and
// kAirStrike + 7 is the last.
constexpr int kAirStrike = 960201001, kRepairCrew = 960202001;
constexpr const char *kRaise = "i18n/Image/PublicUI/Pulic_LevelUp_N.png", *kBuy = "Public_V2_Btn_JiaHao_ShengJi_N.png";

class ScienceTest : public CityTest {
protected:
    void study(int level, int points) {
        prepare(level);
        server::learnSkills(player());
        // The time stored with the points is where the count-down starts, so the next point is a
        // full interval away.
        player().skillPoints = {points, wallClock().seconds()};
    }
    void open(Size screen = {1136, 640}) {
        enterCity(screen);
        touch("Menu_Show_N.png");
        touch("Menu_Science_N.png");
    }
    // Sends the new points and waits until the screen shows them, so a check that follows doesn't
    // read the old number.
    void setPoints(int points) {
        player().skillPoints = {points, wallClock().seconds()};
        session().push(server::skillPoints(player()));
        until([&] { return shows(count(points)); });
    }
    // Does nothing if the skill isn't there in the level given by "from".
    void setSkill(int from, int to) { std::replace(player().skills.begin(), player().skills.end(), from, to); }
    // Must be found exactly once, so a raise that leaves a double fails too.
    bool knows(int skill) { return std::count(player().skills.begin(), player().skills.end(), skill) == 1; }

    // Bought points may go past the ten, as in "109/10".
    static std::string count(int points) { return std::to_string(points) + "/10"; }
    static Color pointPriceColor() {
        const auto icon = find("Public_Func_JiNengDian.png");
        for (const StageItem& item : readStage()) {
            const auto* const label = dynamic_cast<Label*>(item.node.get());
            // The price is the label level with the icon and to its right. Without one the default
            // colour is returned.
            if (icon && label && label->position().y == icon->node->position().y && item.box.x > icon->box.x)
                return label->style().color;
        }
        return {};
    }
};

TEST_F(ScienceTest, OnlyShowsUntilSkillsCanBeRaised) {
    study(5, 10);
    open();
    playScript("until \" to raise skills.\" \n until \"Next\" \n shot closed.png");
    EXPECT_TRUE(shows("6"));
    EXPECT_FALSE(shows(kRaise) || shows(kBuy));

    touch("Skill_RepairCrew.png");
    // The level rises while another view covers this one, so the buttons must have caught up when
    // it shows again.
    scenes().pushView(createView(KovLayerIndex::bfDetail));
    levelUp(6);
    scenes().popView();
    playScript("shot opened.png");
    EXPECT_TRUE(shows(kRaise) && shows(kBuy));
    // The guide's number belongs to the button for the air strike alone; for another skill it must
    // be 0.
    EXPECT_EQ(guideMenuOf(kRaise), 0);
    touch("Skill_AirStrike.png");
    EXPECT_EQ(guideMenuOf(kRaise), 1340015);
}

TEST_F(ScienceTest, RaisesASkillAsFarAsTheLevelAllows) {
    for (const Size screen : {Size{1136, 640}, Size{2400, 1080}}) {
        const std::string size = std::to_string(static_cast<int>(screen.width));
        study(6, 10);
        open(screen);
        touch("Skill_RepairCrew.png");
        playScript("shot open_" + size + ".png");
        EXPECT_TRUE(shows(text("CMAD_SKILL_POINT_FULL")));
        EXPECT_FLOAT_EQ(find(count(10))->node->scaleX(), 1);

        touch(kRaise);
        EXPECT_TRUE(knows(kRepairCrew + 1));
        ASSERT_TRUE(shows(count(9)));
        // The count swells when a point is spent, so this is read before any more time runs.
        EXPECT_GT(find(count(9))->node->scaleX(), 1.2f);
        EXPECT_TRUE(shows("Healing +30.0"));
        // The gains appear one after another: healing at once, the shield within the next 0.4
        // seconds.
        EXPECT_FALSE(shows("Shield +15.0"));
        run(0.4f);
        EXPECT_TRUE(shows("Shield +15.0"));
        playScript("shot raised_" + size + ".png \n wait 1.2 \n shot limit_" + size + ".png");
        // At level 6 one raise is allowed. The next needs 8, so the button gives way to that text.
        EXPECT_FALSE(shows(kRaise));
        EXPECT_TRUE(shows("8") && shows(" to raise this skill."));

        touch("Skill_RailGun.png");
        playScript("until \" to learn this skill.\" \n shot unknown_" + size + ".png");
        EXPECT_TRUE(shows("13"));
        EXPECT_FALSE(shows("Next") || shows("Price"));
    }
}

TEST_F(ScienceTest, PointsCountDownComeBackAndAreBought) {
    study(6, 0);
    open();
    EXPECT_EQ(pointPriceColor(), kOrange);
    setPoints(0);
    playScript("until \"in 09:57\" 4 \n shot counting.png");
    // About 3 seconds have passed, so 600 more bring one point and leave 3 seconds of the next
    // interval used. The count-down therefore goes on near 09:57 instead of starting at 10:00.
    wallClock().advance(10 * 60);
    playScript("until \"1/10\" 2 \n until \"in 09:5\" 0");
    EXPECT_EQ(pointPriceColor(), kCream);

    setPoints(0);
    EXPECT_TRUE(shows(text("CMAD_SKILL_POINT_REGAIN", 10, 0)));
    // Without points the button offers to buy some. "OK" pays for ten points but doesn't raise the
    // skill, which is still at its old level.
    touch(kRaise);
    playScript("until \"Too few skill points.\" \n tap \"OK\" \n until \"10/10\" \n gone \"OK\"");
    EXPECT_TRUE(knows(kAirStrike));

    // The limit is checked before buying: from 99 ten more are given, which makes 109, while at
    // 100 the purchase is turned down without a popup.
    setPoints(99);
    EXPECT_TRUE(shows(text("CMAD_SKILL_POINT_FULL")));
    touch(kBuy);
    playScript("tap \"OK\" \n until \"109/10\" \n gone \"OK\"");
    setPoints(100);
    touch(kBuy);
    EXPECT_TRUE(shows(text("CMAD_SKILL_POINT_BUY_FULL")));
    EXPECT_EQ(scenes().getCurrentPopupLayer(), nullptr);
}

TEST_F(ScienceTest, WithoutAnIntervalNothingCountsDown) {
    study(6, 3);
    open();
    changeSetting("Cmad_GetSkillPointTime", "0");
    // Pushed after the setting has changed, so the screen is drawn with the interval of 0. Four
    // points are not full, so neither the count-down nor the full text may show.
    setPoints(4);
    playScript("wait 1.1 \n gone \"Next point\" 0");
    EXPECT_FALSE(shows(text("CMAD_SKILL_POINT_FULL")));
}

TEST_F(ScienceTest, StaysTrueAfterARefusalALostAnswerAndAReturnToTheLogin) {
    study(30, 10);
    setSkill(kAirStrike, kAirStrike + 7);
    open();
    EXPECT_TRUE(shows("0") && !shows("Next"));
    touch(kRaise);  // the last level keeps its button
    playScript("shot last_level.png");
    EXPECT_TRUE(shows(KovJsonManager::getGlobalErrcode(Character_LackSkillConfig)));
    // The refused raise must not cost a point.
    EXPECT_TRUE(shows(count(10)));

    touch("Skill_RepairCrew.png");
    withholdNext(CRT_CTS_UpSkillLevel);
    touch(kRaise);
    // Moves the server on as if the raise had gone through, while the game has heard nothing.
    // After the reconnect the next raise must start from there and reach + 2.
    setSkill(kRepairCrew, kRepairCrew + 1);
    reconnect();
    EXPECT_TRUE(shows("6000"));
    touch(kRaise);
    EXPECT_TRUE(knows(kRepairCrew + 2));

    // A weak pointer doesn't keep the view alive, so it shows whether the return to the login has
    // really freed it.
    const Weak<Node> view = scenes().getCurrentView();
    scenes().backToLoginScene();
    playScript("until \"Home beach\" \n wait 1.5");
    EXPECT_FALSE(view);
    EXPECT_FALSE(scenes().IsBlockState());
}

}  // namespace
