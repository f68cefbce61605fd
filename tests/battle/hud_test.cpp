// The buttons and counters of a battle, as a player uses them.
#include "Classes/battle/BattleStage.h"
#include "Classes/framework/data/Table.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "tests/battle/BattleTest.h"
#include "tests/support/Grey.h"

using namespace engine;
using namespace RuvEntity;

namespace {

// The tests find a button by the picture it shows, so two names can stand for one button in its
// two states: a change begun on kOnLand ends with kInSky in its place, and kSlow gives way to
// kFast.
constexpr const char *kPause = "Battle_Pause_N.png", *kSpecial = "Battle_SpSkillBG.png";
constexpr const char *kBare = "Battle_CT_Blood.png", *kInArmour = "Battle_CT_Machine.png";
constexpr const char *kOnLand = "Battle_CT_Land.png", *kInSky = "Battle_CT_Sky.png";
constexpr const char *kSlow = "i18n/Image/BattleUI/BUAddSpeed_N.png", *kFast = "i18n/Image/BattleUI/BUAddSpeed_S.png";
constexpr const char *kByHand = "i18n/Image/BattleUI/BUAutoBattle_N.png",
                     *kAutomatic = "i18n/Image/BattleUI/BUAutoBattle_S.png";
constexpr const char* kDead = "Your commander is out of the fight.";
constexpr Size kTablet{2048, 1536}, kWidePhone{2400, 1080};

// Each test starts a fight with spar() or with waves of its own, presses buttons by their pictures
// and then reads the stage and battle() for the effect. Speed and automatic battle are kept by
// battle(), so within one test they pass from a fight that was left into the next one.
class Hud : public BattleTest {
protected:
    // Against rivals who neither fall nor harm.
    void spar(BattleSourceType source = BST_Chapter) {
        // The second value is health; the attack stays at its default.
        const Rival wall{kRifleman, kTough};
        // These three types are fought against another commander and his army, so they need
        // pvpStart. The others get one wave of two rivals: {{wall, wall}} is a single wave, while
        // {{wall}, {wall}} would be two waves of one.
        if (source == BST_Area || source == BST_Tower || source == BST_Mining)
            startBattle(pvpStart(source, {kBoy, kTough}, {wall}));
        else
            startBattle(pveStart(source, {{wall, wall}}));
        // Skills are refused while the army is still on its way, so a test may press buttons only
        // after this.
        awaitFight();
    }
    void leave() {
        battle().stage().ExitBattle();
        awaitScene(KovLayerIndex::mainScene);
    }

    // Slots count from 0, and at() throws for one that isn't there.
    static const KovScienceTempSkill& skill(size_t slot) { return *battle().ownSkills().at(slot).skill; }
    static std::string iconOf(size_t slot) { return skill(slot).getsIconId() + ".png"; }
    static std::string energyWords() {
        return std::to_string(commander().getnCurEnergy()) + "/" + std::to_string(commander().getnMaxEnergy());
    }
    static Point middleOf(Rect box) { return {box.x + box.width / 2, box.y + box.height / 2}; }

    // Also where a button is switched off.
    void press(const std::string& picture) {
        // boxOf answers in the stage's own units and tap wants those of the screen; the two differ
        // on kTablet and kWidePhone.
        const Point at = toScreen(middleOf(boxOf(picture)));
        tap(at.x, at.y);
    }
    // An accepted cast starts the public cool-down afresh, so its time rises. A refused press
    // leaves it equal or lower, which also tells the two apart while an earlier cool-down is still
    // running.
    bool casts(const std::string& picture) {
        const float before = battle().skills().getfPublicCoolTime();
        press(picture);
        return battle().skills().getfPublicCoolTime() > before;
    }
    // Only the public cool-down is over after this; the skill that was cast may still be waiting
    // for its own.
    void awaitPublicCoolDown() {
        until([] { return battle().skills().getfPublicCoolTime() <= 0; });
        run(0.1f);
    }
    // What its cool-down says; 0 is nothing.
    static int secondsOn(const std::string& picture) {
        // The number is a separate text laid over the icon, so it is found by its place: its
        // middle must lie less than 2 units from the picture's. One that is off by 1 both ways is
        // 1.4 away and counts. The text there has to be a number, or stoi throws.
        const Point middle = middleOf(boxOf(picture));
        for (const StageItem& item : readStage()) {
            const Point off = middleOf(item.box) - middle;
            if (!item.text.empty() && std::hypot(off.x, off.y) < 2) return std::stoi(item.text);
        }
        return 0;
    }
    void fillEnergy() {
        // Asks for the whole maximum whatever he has already; the tests count on exactly 100
        // afterwards. The short run lets the counter and the buttons follow.
        commander().gainEnergy(commander().getnMaxEnergy());
        run(0.15f);
    }

    // Takes the first buff of the wanted type from the game's own table, so the tests name an
    // effect and no id.
    static void strike(KovBattleUnit& unit, BuffType type) {
        for (const TableRow& row : Table("Skill_BaseBuffer")) {
            const KovSkillBaseBuff& buff = *KovSkillManager::sharedInstance()->GetBaseSkillBuffFromId(row.i("Id"));
            if (typeOf(buff) == type) return unit.AddSkillBuffer(row.i("Id"), {0, kTough, 0, 100 * kTough, 1, 0});
        }
        // FAIL returns from this function only, so the test that called it runs on.
        FAIL() << "no buff is of that type";
    }
    void kill(KovBattleUnit& unit) {
        // The battle may let go of a unit once it falls, and the condition below still has to read
        // it.
        const Ref<KovBattleUnit> held(&unit);
        strike(unit, BuffType::bullet);
        until([&] { return held->getbIsDead(); });
    }
};

TEST_F(Hud, ASkillCostsEnergyAndWaitsForBothCoolDowns) {
    spar();
    EXPECT_FALSE(casts(iconOf(0))) << "without energy";
    playScript("shot short.png");

    fillEnergy();
    EXPECT_TRUE(shows("100/100"));
    EXPECT_TRUE(shows("Skill_CanUse_1.png") || shows("Skill_CanUse_2.png"));
    playScript("wait 0.1\n shot ready.png");
    ASSERT_TRUE(casts(iconOf(0)));
    // The counter was full at 100, so what is missing now is the price of this one skill.
    EXPECT_EQ(commander().getnCurEnergy(), 100 - skill(0).getnConEnergy());
    EXPECT_TRUE(shows(energyWords()));
    EXPECT_EQ(secondsOn(iconOf(0)), skill(0).getnCoolTime());
    EXPECT_FALSE(casts(iconOf(2))) << "during the public cool-down";
    playScript("wait 0.3\n shot cast.png");

    // The buttons have counted on through the close-up, and the field has not.
    run(0.8f);
    // 0.3 and 0.8 seconds have passed since the cast, 1.1 together, so the label has gone down by
    // one.
    EXPECT_EQ(secondsOn(iconOf(0)), skill(0).getnCoolTime() - 1);
    EXPECT_FALSE(casts(iconOf(2)));

    awaitPublicCoolDown();
    EXPECT_FALSE(casts(iconOf(0))) << "during its own cool-down";
    EXPECT_TRUE(casts(iconOf(2)));
    playScript("wait 2.5\n shot cooling.png");
    until([] { return secondsOn(iconOf(0)) == 1; }, 20);
    // With full energy again, a refusal below could come only from a cool-down.
    fillEnergy();
    run(1);
    EXPECT_EQ(secondsOn(iconOf(0)), 0);
    EXPECT_TRUE(casts(iconOf(0)));
}

TEST_F(Hud, AStunnedOrSilencedCommanderCastsNothing) {
    spar();
    fillEnergy();
    // One effect at a time, each with its own words. The toggle is tried as well, since it is
    // refused just like a skill.
    for (const auto& [type, words] : {std::pair{BuffType::stun, "Your commander is stunned."},
                                      std::pair{BuffType::silence, "Your commander can't use skills now."}}) {
        strike(commander(), type);
        run(0.2f);
        EXPECT_FALSE(casts(iconOf(0)));
        EXPECT_TRUE(shows(words));
        EXPECT_FALSE(casts(kOnLand));
        // The first effect must have worn off before the second is tried, and both before the last
        // cast. That one needs no new energy, because the refused casts took none.
        until([] { return !commander().values().bIsVertigo && !commander().values().bIsSilence; }, 10);
    }
    EXPECT_TRUE(casts(iconOf(0)));
}

TEST_F(Hud, DoubleSpeedOpensAtItsLevelAndLasts) {
    enterAt(4);
    spar();
    press(kSlow);
    EXPECT_TRUE(shows("Double speed opens at level 5."));
    EXPECT_EQ(battle().speed(), 1);
    playScript("wait 0.3\n shot refused.png");
    leave();

    // One level higher the same press is accepted, so levels 4 and 5 mark both sides of the limit.
    prepare(5);
    enterCity(kWidePhone);
    spar();
    press(kSlow);
    // At double speed 2.1 seconds take 4.2 from the clock, from 01:29 to 01:25. At normal speed it
    // would still read 01:27.
    playScript(R"(until "01:29"
                  wait 2.1
                  until "01:25" 0
                  shot fast.png)");
    leave();

    spar();
    EXPECT_EQ(battle().speed(), 2);
    // A finger that slides off leaves it lit.
    const Point at = middleOf(boxOf(kFast));
    // The script takes the stage's own units, so the point goes in without toScreen. Had the drag
    // switched the button off, the lit picture that the next press looks for would be gone.
    playScript("drag " + std::to_string(at.x) + " " + std::to_string(at.y) + " 568 320 0.2");
    press(kFast);
    EXPECT_EQ(battle().speed(), 1);
    EXPECT_FALSE(shows("Battle_SpAddTitle.png"));
}

TEST_F(Hud, TheAutomaticBattleTakesOverTheCoolDownsAndLasts) {
    enterCity(kTablet);
    spar();
    fillEnergy();
    ASSERT_TRUE(casts(kSpecial));
    awaitPublicCoolDown();
    ASSERT_TRUE(casts(iconOf(0)));
    awaitPublicCoolDown();
    fillEnergy();
    // Both were cast by hand and are counting down. If the automatic battle cast either again, its
    // number would jump above the one noted here.
    const int special = secondsOn(kSpecial), first = secondsOn(iconOf(0));

    press(kByHand);
    until([] { return secondsOn(iconOf(1)) > 0; });
    // Energy was full before the switch, so at most the price of the second skill may be missing.
    EXPECT_GE(commander().getnCurEnergy(), 100 - skill(1).getnConEnergy()) << "the first one must not come again";
    EXPECT_LE(secondsOn(kSpecial), special);
    EXPECT_LE(secondsOn(iconOf(0)), first);
    run(1.1f);
    press(iconOf(2));
    EXPECT_TRUE(shows("Switch off auto battle first."));
    playScript("wait 1.2\n shot auto.png");
    leave();

    spar();
    // Nobody has pressed anything in this fight, so a cool-down here shows that the automatic
    // battle is still on.
    until([] { return secondsOn(kSpecial) > 0; });
    press(kAutomatic);
    EXPECT_FALSE(shows("Dung_Arrow_Normal_1.png") || shows("Dung_Arrow_Normal_2.png"));
    fillEnergy();
    run(2);
    // Full energy left untouched for two seconds means that nothing casts by itself any more.
    EXPECT_EQ(commander().getnCurEnergy(), 100);
    EXPECT_FALSE(battle().getbIsAutoBattle());
}

TEST_F(Hud, TheTowersCoolDownsHoldUpTheAutomaticBattleToo) {
    getReady();
    // Set before the fight starts, as if the skill had been used in an earlier one; its button
    // must begin at 9.
    KovCommandManager::sharedInstance()->GetScienceSkillByIndex(battle().getvSelScienceSkills()[0])->setnCurCD(9);
    battle().setbIsAutoBattle(true);
    spar(BST_Tower);
    EXPECT_EQ(secondsOn(iconOf(0)), 9);
    EXPECT_EQ(secondsOn(iconOf(1)), 0);
    fillEnergy();
    // After 3 of the 9 seconds the second skill is ready and paid for, yet it isn't cast ahead of
    // the first.
    run(3);
    EXPECT_EQ(commander().getnCurEnergy(), 100);
    // The label can rise above 9 only when the first skill is cast and starts its full cool-down.
    until([] { return secondsOn(iconOf(0)) > 9; }, 8);
}

TEST_F(Hud, TheTogglesChangeHisFormAndHisSkill) {
    spar();
    // No fillEnergy() before it: unlike the skills, the toggles are cast without it.
    ASSERT_TRUE(casts(kOnLand));
    // While the change is under way the button shows neither of its two states.
    EXPECT_FALSE(shows(kOnLand) || shows(kInSky));
    for (int frame = 1; frame <= 8; ++frame) playScript("shot change" + std::to_string(frame) + ".png\n wait 0.1");
    until([] { return shows("Skill_Strafe.png"); });
    EXPECT_TRUE(shows(kInSky));
    EXPECT_FALSE(casts(kInSky)) << "during its cool-down";

    awaitPublicCoolDown();
    ASSERT_TRUE(casts(kBare));
    until([] { return shows("Skill_MissileSalvo.png"); });
    playScript("wait 0.5\n shot changed.png");
    EXPECT_TRUE(shows(kInArmour) && shows(kInSky));
    // The second change must keep the first: he is both in the sky and in armour.
    EXPECT_EQ(commander().kind().getnSpace(), UnitTemplate::kSky);
    EXPECT_EQ(commander().kind().getnArmorType(), kArmoured);
}

TEST_F(Hud, AToggleGoesBackWhenItsCastIsInterrupted) {
    spar();
    ASSERT_TRUE(casts(kOnLand));
    // The stun comes right after the cast, before the change is complete, so both the button and
    // his form must return to the ground.
    strike(commander(), BuffType::stun);
    run(1.5f);
    EXPECT_TRUE(shows(kOnLand));
    EXPECT_EQ(commander().kind().getnSpace(), UnitTemplate::kGround);
}

TEST_F(Hud, AChangeThatTheNextWaveOvertakes) {
    const Rival wall{kRifleman, kTough};
    startBattle(pveStart(BST_Chapter, {{wall}, {wall}}));
    awaitFight();
    EXPECT_TRUE(shows("1/2"));
    ASSERT_TRUE(casts(kOnLand));
    // He is the only rival of the first wave, so his fall brings on the second while the change is
    // still running.
    kill(*battle().getvAllRivalUnits()[0]);
    playScript("until \"2/2\"\n wait 0.3\n shot overtaken.png");
    EXPECT_TRUE(shows("01:30"));
    EXPECT_FALSE(casts(kBare)) << "on the way";
    awaitFight();
    EXPECT_TRUE(shows(kInSky));
    EXPECT_EQ(commander().getnGridsAreaIndex(), Area::of(true, true));
    EXPECT_TRUE(casts(kBare));
}

TEST_F(Hud, TheCommandersDeathGreysAllThatIsHis) {
    spar();
    commander().gainEnergy(60);
    run(0.15f);
    // Cast first so that a cool-down is running when he dies; its number must vanish with him.
    ASSERT_TRUE(casts(kOnLand));
    kill(commander());
    playScript("wait 1\n shot dead.png");
    for (const std::string& button :
         {iconOf(0), iconOf(3), std::string(kBare), std::string(kOnLand), std::string(kByHand)})
        EXPECT_TRUE(isGrey(button)) << button;
    EXPECT_EQ(secondsOn(kOnLand), 0);
    for (const std::string& button : {iconOf(0), std::string(kOnLand), std::string(kByHand)}) {
        // The words from the press before must be gone, or they would pass for the answer to this
        // one.
        playScript(std::string("gone \"") + kDead + "\"");
        EXPECT_FALSE(casts(button));
        EXPECT_TRUE(shows(kDead)) << button;
    }
}

TEST_F(Hud, LevelsOpenItsParts) {
    // Level 3 has no automatic battle, but the same level with 2000 vipExp has it. Level 9 has it
    // without any, along with the special skill and the armour, while flight is still closed
    // there.
    const struct {
        int level, vipExp;
        bool hasAuto, flies, suitsUp;
    } kCases[] = {{3, 0, false, false, false}, {3, 2000, true, false, false}, {9, 0, true, false, true}};
    for (const auto& [level, vipExp, hasAuto, flies, suitsUp] : kCases) {
        SCOPED_TRACE(level);
        prepare(level);
        player().vipExp = vipExp;
        enterCity();
        startBattle(pveStart(BST_Chapter, {{{kRifleman, kTough}}}));
        EXPECT_EQ(shows(kByHand), hasAuto);
        // The decoration fills the gap exactly when the button is missing.
        EXPECT_EQ(shows("Battle_RBDecorate.png"), !hasAuto);
        EXPECT_EQ(shows(kOnLand), flies);
        EXPECT_EQ(shows(kSpecial), suitsUp);
        EXPECT_EQ(shows(kBare), suitsUp);
        playScript("shot level" + std::to_string(level) + (vipExp ? "vip.png" : ".png"));
        leave();
    }
}

TEST_F(Hud, EachTypeHasItsOwnParts) {
    getReady();
    // Switched on beforehand, so the arrows of the automatic battle must show although its button
    // is grey.
    battle().setbIsAutoBattle(true);
    spar(BST_Area);
    EXPECT_FALSE(shows(kSpecial));
    EXPECT_TRUE(shows("Dung_Arrow_Normal_1.png") || shows("Dung_Arrow_Normal_2.png"));
    // Each mark exists twice, and the player's own must stand to the left of the rival's.
    for (const std::string mark : {"BloodBG.png", "Share2.png"}) {
        EXPECT_LT(boxOf("Image/BattleUI/BU" + mark).x, boxOf("Image/BattleUI/BURival" + mark).x) << mark;
    }
    EXPECT_TRUE(isGrey(kByHand));
    playScript("shot arena.png");
    for (const std::string& button : {iconOf(3), std::string(kByHand)}) {
        playScript("gone \"Arena fights run by themselves.\"");
        press(button);
        EXPECT_TRUE(shows("Arena fights run by themselves.")) << button;
    }
    leave();

    spar(BST_Random);
    EXPECT_FALSE(shows(kByHand) || shows(kAutomatic));
    EXPECT_TRUE(casts(kSpecial));
    leave();

    // Started directly and not through spar(), as this battle brings its own set-up; of the usual
    // parts checked here only the pause is left.
    battle().NativeStartTechBattle();
    awaitScene(KovLayerIndex::battleScene);
    EXPECT_TRUE(shows(kPause));
    EXPECT_FALSE(shows(kSlow) || shows("Battle_UIBG.png") || shows("01:30"));
}

TEST_F(Hud, FallenRivalsFillTheCounters) {
    constexpr int kReport = 105001, kManual = 105002;
    const Rival wall{kRifleman, kTough}, carrier{kRifleman, kTough, 0, {kReport, kManual, kReport}};
    // The 1001 is shared among the three rivals: 1001 / 3 gives 333 for each of the first two, and
    // the last brings the rest, so the counter reads 333, 666 and 1001.
    startBattle(pveStart(BST_Chapter, {{carrier}, {wall, carrier}}, 1001));
    awaitFight();
    kill(*battle().getvAllRivalUnits()[0]);
    EXPECT_TRUE(shows("333"));
    playScript("wait 0.8\n shot dropped.png\n wait 1.7\n shot flying.png\n wait 0.3");
    // The field has scrolled on meanwhile.
    EXPECT_NEAR(middleOf(boxOf("Item_Manual1.png")).x, middleOf(boxOf("Public_Func_DaoJu_Xiao.png")).x, 120);
    // The items are still in flight 2.8 seconds after the fall (0.8, 1.7 and 0.3). A quarter of a
    // second later all three are counted and their pictures gone.
    playScript("wait 0.25\n shot counted.png");
    EXPECT_TRUE(shows("3"));
    EXPECT_FALSE(shows("Item_Manual1.png"));

    awaitFight();
    kill(*battle().getvAllRivalUnits()[0]);
    EXPECT_TRUE(shows("666"));
    run(0.2f);
    // The first of the list once more, which is the other rival, since the fallen one has left it.
    kill(*battle().getvAllRivalUnits()[0]);
    EXPECT_TRUE(shows("1001"));

    // Nothing answers after the end, and it all goes with the scene, also what still flies.
    run(0.2f);
    press(kSlow);
    press(kByHand);
    EXPECT_FALSE(battle().getbIsAddSpeed() || battle().getbIsAutoBattle());
    EXPECT_FALSE(casts(kSpecial));
    run(1);
    leave();
    EXPECT_FALSE(shows(kPause) || shows("Battle_UIBG.png") || shows("Item_Manual1.png"));
}

TEST_F(Hud, TheFrontRowStandsAboveTheSkills) {
    spar();
    const Rect slot = boxOf(iconOf(1));
    // The rivals' first grid on land stands for the height of the front row.
    const float front = BattleGridManager::GetPointFromGrid(0, *grid().GetGridFromIndex(Area::rivalLand, 0)).y;
    for (const char* const table : {"Solr_Soldier", "Cmad_Commander"}) {
        for (const TableRow& row : Table(table)) {
            if (row.i("Space") != UnitTemplate::kGround) continue;
            const KovBUModelData& model = *battle().GetModelDataFromId(row.i("SkeletonArg"));
            // The check below takes half the height off the middle, which holds only if the model
            // is anchored there. One 80 high with its middle at 200 reaches down to 160, and that
            // may not be below the top of the skill button.
            EXPECT_EQ(model.gettAnPoint().y, 0.5f) << "or it stands beside its shadow: " << row.i("Id");
            EXPECT_GE(front - model.getsModelSize().height / 2, slot.y + slot.height) << row.i("Id");
        }
    }
}

TEST_F(Hud, ABattleWithoutTheCommander) {
    getReady();
    std::vector<std::string> land = battle().getvSelfLandDatas();
    // The commander stands in this list under the player's guid. erase needs an element that
    // exists, so getReady() must have filled the list first.
    land.erase(std::find(land.begin(), land.end(), player().guid));
    battle().setvSelfLandDatas(land);
    spar();
    EXPECT_FALSE(casts(kOnLand));
    EXPECT_FALSE(casts(iconOf(0)));
    press(kByHand);
    EXPECT_TRUE(shows(kDead));
}

}  // namespace
