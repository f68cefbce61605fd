// The commander's skills, their points, his talents and his levels, against the practice server.
#include <climits>

#include "Classes/framework/Features.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovCommandManager.h"
#include "engine/base/Clock.h"
#include "server/State.h"
#include "server/player/Goods.h"
#include "tests/player/ManagerTest.h"
#include "tests/support/PlayScript.h"

using namespace engine;
using namespace RuvEntity;

namespace {

// Drives the commander's manager through its requests and compares what it then holds with what
// the server was told to hold. Tests change the server's player() directly; the client learns of
// it through resend(), a pushed message or the answer to a request. raise() and learn() send one
// request and return the refusals that came back, so an accepted result also covers a request that
// the client stopped itself with a text on the screen. Time is moved by advancing the wall clock,
// and run() lets messages arrive.
constexpr int kAirStrike = 960201001, kTakeOff = 960010000, kSuitUp = 960020000;
constexpr int kAim = 980101, kPower = 980111, kSkin = 980201;  // talents at their first level

class CommanderTest : public ManagerTest {
protected:
    static KovCommandManager& commander() { return *KovCommandManager::sharedInstance(); }

    Refusals raise(int id) {
        return ask([&] { commander().onCMDSkillUp_Req(id); });
    }
    Refusals learn(int id) {
        return ask([&] { commander().onCMDTalentSkillUp_Req(id); });
    }
};

TEST_F(CommanderTest, SkillsStandInTheOrderInWhichLevelsOpenThem) {
    for (const auto& skills : {commander().GetBaseScienceSkill(), commander().GetCmadScienceSkill()}) {
        std::vector<std::pair<int, int>> order;
        for (const KovScienceSkill* skill : skills) {
            const KovScienceTempSkill& base = *skill->getpTempSkill();
            // Pairs compare by level first and by id second, so is_sorted below also checks the
            // order of skills that open at the same level.
            order.emplace_back(base.getnActivateLevel(), base.getnTempSkillId());
            EXPECT_NE(base.getnGender(), KovGender::female);
            EXPECT_EQ(skill->getbIsActivate(), base.getnActivateLevel() == 1);
        }
        // An empty list would count as sorted, so the size is checked too.
        EXPECT_GT(order.size(), 2u);
        EXPECT_TRUE(std::is_sorted(order.begin(), order.end()));
    }
    EXPECT_EQ(commander().getSkillIndexByTemplateId(kTakeOff), 1);  // by the table, whatever the order
    // The id of a higher level finds the same skill: the one held here is at its first level, two
    // ids lower.
    EXPECT_EQ(commander().GetCanUseScienceSkill(),
              std::vector{commander().GetScienceSkillByTempleteId(kAirStrike + 2)});
    EXPECT_FALSE(commander().IsHaveNewSkill());
}

// One grant of experience crosses eight levels, from 1 to 9, and is announced by a single
// LEVEL_Update.
TEST_F(CommanderTest, ALevelBringsSkillsThatAreNewUntilSeen) {
    features().levelUp = [](const LevelNews&) {};  // no scene has loaded its pictures
    listen({"MSG_LEVEL_Update", "MSG_BATTLE_ResetAllSkillNonewFinish"});
    const KovScienceSkill* const suitUp = commander().GetScienceSkillByTempleteId(kSuitUp);
    const int health = me().GetCommander()->getnMaxHp(), stamina = me().getpStamina()->getnCurrStamina();
    // The 7 is what must be left over once the needs of levels 1 to 8 are paid. Stamina is added
    // for the level reached, hence level + 1, which covers 2 to 9.
    int experience = 7, refreshment = 0;
    for (int level = 1; level < 9; ++level) {
        experience += commander().getCurLevelMaxExp(level);
        refreshment += me().getStamainaAddByLevel(level + 1);
    }
    server::give(server->sessions.back(), player(), {{CharacterExp, experience}});
    run(0.3f);
    EXPECT_EQ(me().GetCommander()->getnLevel(), 9);
    EXPECT_EQ(me().GetCommander()->getnExp(), 7);
    EXPECT_EQ(me().GetCommander()->getnCurLvMaxExp(), commander().getCurLevelMaxExp(9));
    EXPECT_GT(me().GetCommander()->getnMaxHp(), health);
    EXPECT_EQ(me().getpStamina()->getnCurrStamina(), stamina + refreshment);
    EXPECT_EQ(commander().getCurrentSoldierMaxLevel(), 9);
    EXPECT_EQ(commander().getnTacticalPoint(), 9);
    // The pointer was taken before the level rose: skills are changed in place, so those who hold
    // one see the new state.
    EXPECT_TRUE(suitUp->getbIsActivate() && suitUp->getbShowNew());
    EXPECT_TRUE(commander().IsHaveNewSkill());

    commander().ResetAllSkillNonew();
    EXPECT_FALSE(commander().IsHaveNewSkill());
    EXPECT_EQ(posted, "LEVEL_Update BATTLE_ResetAllSkillNonewFinish ");
}

// The first id is wholly unknown. The second belongs to the family of the air strike but to no
// level in the table, and must not displace the level that is already held.
TEST_F(CommanderTest, ASkillThatNoTableHoldsHarmsNoList) {
    const auto usable = commander().GetCanUseScienceSkill();
    expectWarning("模版ID为:5001");
    expectWarning("模版ID为:960201999");
    push(server::skills({5001, 960201999}, server::SkillUpdate::changed));
    EXPECT_EQ(commander().GetCanUseScienceSkill(), usable);
    EXPECT_EQ(usable[0]->getpTempSkill()->getnTempSkillId(), kAirStrike);
    EXPECT_EQ(commander().GetScienceSkillByTempleteId(5001), nullptr);
    EXPECT_FALSE(commander().IsHaveNewSkill());
}

TEST_F(CommanderTest, ASkillRisesForPointsAndDollars) {
    EXPECT_EQ(raise(kAirStrike), Refusals{Character_LessOpenUpSkillLevel});
    player().level = 6;
    player().purse[Coin] = 5000;
    resend();
    listen(CRT_STC_SKILL, "skill");
    listen({"MSG_CMD_ScienceSkillUp"});
    const KovScienceSkill* const skill = commander().GetScienceSkillByTempleteId(kAirStrike);
    // Raising gives the skill another template, while this reference stays with the first level,
    // whose price is the one paid.
    const KovScienceTempSkill& first = *skill->getpTempSkill();
    const int points = commander().getnSkillPoint(), dollars = me().getnCoin();
    EXPECT_EQ(raise(kAirStrike), accepted);
    // The message names the id that was asked for, not that of the level reached, and goes out
    // after the server's packet.
    EXPECT_EQ(posted, "skill CMD_ScienceSkillUp=960201001 ");
    EXPECT_EQ(skill->getpTempSkill()->getnLevel(), 2);
    EXPECT_FALSE(skill->getbShowNew());
    EXPECT_EQ(commander().getnSkillPoint(), points - first.getnLvUpPoint());
    EXPECT_EQ(me().getnCoin(), dollars - first.getnLvupCoin());
    playScript("until \"Skill raised!\"");

    // The player now holds the second level, so the server no longer finds the first one among his
    // skills.
    EXPECT_EQ(raise(kAirStrike), Refusals{Character_LackSkillInfo});
    // No refusal comes because the client answers by itself: the next level needs commander level
    // 7 and he is at 6.
    EXPECT_EQ(raise(kAirStrike + 1), accepted);  // has words of its own
    EXPECT_EQ(posted, "");
    playScript("until \"Reach level 7 to raise this skill.\"");
}

// Without points the request turns into an offer to buy some, and the price rises with the
// purchases of the day.
TEST_F(CommanderTest, WhoLacksPointsIsOfferedMore) {
    player().level = 6;
    player().skillPoints.points = 0;
    player().purse = {{Coin, 5000}, {Gold, 50}};
    resend();
    const int gold = me().getnDiamond();
    EXPECT_EQ(raise(kAirStrike), accepted);
    playScript("until \"Too few skill points. Pay 10 gold for 10 skill points?\"\nwait 1\ntap \"OK\"\nwait 1");
    EXPECT_EQ(commander().getnSkillPoint(), 10);
    EXPECT_EQ(me().getnDiamond(), gold - 10);
    EXPECT_EQ(commander().getGoldToBuySkill(), 20);

    // Seven purchases exceed the price table, yet a price of 100 still applies. With 99 gold the
    // player is one short of it.
    player().skillPoints.bought = 7;  // beyond the table
    player().purse[Gold] = 99;
    // This request refreshes the figures in the background, so no spinner may block the screen.
    commander().onCMDSkillPointUp_Req();
    EXPECT_FALSE(spinner);
    run(0.1f);
    EXPECT_EQ(commander().getGoldToBuySkill(), 100);
    EXPECT_EQ(ask([] { commander().onCMDBuySkillPoint_Req(); }), Refusals{Character_LessGold});

    // A day later the price is back at 10, and 99 - 10 leaves the 89 gold checked below.
    wallClock().advance(86400);
    run(0.2f);
    EXPECT_EQ(commander().getGoldToBuySkill(), 10);
    EXPECT_EQ(ask([] { commander().onCMDBuySkillPoint_Req(); }), accepted);
    EXPECT_EQ(me().getnDiamond(), 89);
}

TEST_F(CommanderTest, SkillPointsComeBack) {
    listen({"MSG_CMD_ScienceSkillPoint"});
    CMD_CRT_STC_SKILL_POINT points = server::skillPoints(player());
    points.set_currpoint(3);
    points.set_cooldowntime(120);
    push(points);
    EXPECT_EQ(posted, "CMD_ScienceSkillPoint ");
    // The time runs until the points are full, not until the next one, which is due after 120
    // seconds. So 720 + 3000 seconds later the maximum is reached.
    EXPECT_NEAR(commander().getnCooldownTime(), 3720, 1);
    // No message arrives in between: the count follows from the clock when it is read.
    wallClock().advance(720);
    EXPECT_EQ(commander().getnSkillPoint(), 5);
    wallClock().advance(3000);
    EXPECT_EQ(commander().getnSkillPoint(), commander().getnMaxSkillPoint());

    // The time until full is capped at INT_MAX, and the points gained meanwhile must still come
    // out right. The push starts the count again from 3.
    points.set_maxpoint(INT_MAX);  // more seconds than an int holds
    push(points);
    wallClock().advance(720);
    EXPECT_EQ(commander().getnSkillPoint(), 5);
    EXPECT_EQ(commander().getnCooldownTime(), INT_MAX);

    // A cooldown of zero means that no point is coming, even with the count below the maximum.
    points.set_cooldowntime(0);  // none is on its way
    push(points);
    wallClock().advance(3000);
    EXPECT_EQ(commander().getnSkillPoint(), 3);
    EXPECT_EQ(commander().getnCooldownTime(), 0);
}

// Level 4 gives four points. The two levels of aim cost three of them and the skin one, which
// leaves none.
TEST_F(CommanderTest, TalentsAreLearnedInTheirOrderAndReset) {
    const auto reset = [this] { return ask([] { commander().onCMDTalentSkillReset_Req(); }); };
    const KovTalentSkill* const aim = commander().GetTalentSkillByIndex(1, 0);
    ASSERT_TRUE(aim && aim->getbIsZero());
    EXPECT_EQ(commander().GetCmadTalentSkillByType(0).size(), 3u);
    player().level = 4;
    // The order of the rows matters, as a success changes what the next attempt meets. Power is
    // refused three times for different reasons: first aim is missing, then too few points have
    // been spent, and at last none is left to spend.
    const std::pair<int, int> attempts[] = {
        {kAim + 1, Character_LackPreLevelTalentSkill},
        {kPower, Character_LackPreTalentSkill},
        {kAim, Success},
        {kAim, Character_AlreadyHaveTalentSkill},
        {kPower, Character_LessTalentTotalPoint},
        {kAim + 1, Success},
        {kSkin, Success},
        {kPower, Character_LessTalentPoint},
        {7, Character_LackTalentConfig},
    };
    // Success must be zero here, since it selects the empty list of refusals.
    for (const auto& [id, result] : attempts) EXPECT_EQ(learn(id), result ? Refusals{result} : accepted) << id;
    playScript("until \"Talent learned!\"");
    EXPECT_EQ(aim->getpTempSkill()->getnLevel(), 2);
    EXPECT_EQ(commander().getnTacticalPoint(), 0);
    EXPECT_EQ(commander().getnTacticalAttackPoint(), 3);
    EXPECT_EQ(commander().getnTacticalDefensePoint(), 1);

    const int gold = me().getnDiamond(), price = commander().getGoldByCount_Tactical();
    EXPECT_EQ(reset(), accepted);
    playScript("until \"All talent points are back.\"");
    // The talent object outlives the reset and goes back to its unlearned state.
    EXPECT_TRUE(aim->getbIsZero() && !aim->getbIsActivate());
    EXPECT_EQ(commander().getnTacticalPoint(), 4);
    EXPECT_EQ(me().getnDiamond(), gold - price);
    EXPECT_GT(commander().getGoldByCount_Tactical(), price);
    // With nothing learned there is nothing to give back, so a second reset is refused.
    EXPECT_EQ(reset(), Refusals{Character_LackTalentInfo});

    wallClock().advance(86400);
    run(0.2f);
    EXPECT_EQ(commander().getGoldByCount_Tactical(), price);
}

// Both answers are pushed without a request before them, so their handlers may not rely on one
// being under way. The pair of them refreshes the panel once.
TEST_F(CommanderTest, WhatTheServerSaysOfTalentsIsHeardUnasked) {
    listen({"MSG_CMD_PANEL_REFRESH"});
    CMD_CRT_STC_UpTalentSkillLevel learned;
    learned.set_result(Success);
    push(learned);
    playScript("until \"Talent learned!\"");

    CMD_CRT_STC_ResetTalentPoint reset;
    reset.set_result(Success);
    reset.set_resetcount(1);
    push(reset);
    playScript("until \"All talent points are back.\"");
    EXPECT_EQ(posted, "CMD_PANEL_REFRESH ");
}

TEST_F(CommanderTest, LevelsAndFormsAreLookedUp) {
    const int highest = commander().getCommandMaxLevel();
    // The highest level leads nowhere and needs 0, as do levels outside the table. INT_MIN would
    // overflow if the lookup subtracted from it before checking the range.
    for (const auto& [level, need] :
         {std::pair{0, 0}, {1, 35}, {2, 55}, {highest, 0}, {highest + 1, 0}, {INT_MIN, 0}}) {
        EXPECT_EQ(commander().getCurLevelMaxExp(level), need) << level;
    }
    EXPECT_EQ(commander().getSoldierMaxLevelByLevel(highest + 1), -1);

    EXPECT_EQ(commander().GetCTempIdFromCType(LIFE_SKY, KovGender::male), 1004);
    EXPECT_EQ(commander().GetCTempIdFromCType(MACHINE_GROUND, KovGender::female), 1003);
    EXPECT_EQ(commander().GetCTempIdFromCType(static_cast<CommanderFormType>(4), KovGender::male), 0);
    EXPECT_EQ(commander().GetCTypeFromCTempId(1006), MACHINE_SKY);
    // To a female commander 1003 is MACHINE_GROUND, as seen above. For this one the id is foreign,
    // and the lookup falls back to LIFE_GROUND.
    EXPECT_EQ(commander().GetCTypeFromCTempId(1003), LIFE_GROUND);  // of the other gender
}

TEST_F(CommanderTest, ARandomNameHasTwoParts) {
    std::set<std::string> names;
    for (int n = 0; n < 20; ++n) names.insert(commander().GetNickNameFromRandom());
    // The draws are random and may repeat, so half of the twenty being different is enough.
    EXPECT_GT(names.size(), 10u);
    for (const std::string& name : names) {
        const size_t gap = name.find(text("CMAD_Name_Interval"));
        // A missing separator fails here as well: find then returns npos, which is larger than the
        // length of a name.
        EXPECT_TRUE(gap > 0 && gap < name.size() - 1) << name;
    }
}

}  // namespace
