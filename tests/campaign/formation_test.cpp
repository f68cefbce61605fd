// The formation screen in each of its modes, and the commander's forms.
#include "Classes/battle/KovBattleManager.h"
#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/campaign/formation/KovInitCommanderSelLayer.h"
#include "Classes/campaign/map/KovBFDetailLayer.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/pvp/mining/KovMiningManager.h"
#include "battle.pb.h"
#include "server/Veteran.h"
#include "tests/campaign/FormationScreenTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kAirStrike = 960201001, kRepairCrew = 960202001;
constexpr const char *kNew = "Login_NEWS.png", *kHealth = "Image/Public/Public_ShuBar.png";

// The player's formation on the server names skills by template id, a lineup in a store by index.
// This translates the first into the second.
int indexOf(int skill) { return KovCommandManager::sharedInstance()->getSkillIndexByTemplateId(skill); }
// Works only for a skill that skillAt finds, since the result is used at once.
int fightOf(int skill) { return skillAt(indexOf(skill))->getpTempSkill()->getnFight(); }

TEST_F(FormationScreenTest, TheWholeRoadThroughBothPickersAndTheForms) {
    for (const Size screen : {Size{1136, 640}, Size{2048, 1536}}) {
        const std::string size = std::to_string(static_cast<int>(screen.width));
        // The veteran and his small formation are made anew for each screen size, because the
        // round before has saved a full one.
        server::makeVeteran(player());
        player().formation = {0, {"Ada-102001", "Ada-102003", "Ada-102004"}, {}};
        enterCity(screen);
        open(Mode::chapter);
        // board() reads the screen as text: skills if there are any, then the sky row, then the
        // ground row, with a bar between them. An empty row is left out.
        EXPECT_EQ(board(), "drone | girl medic rifleman");
        playScript("shot few_" + size + ".png");

        openSoldiers();
        for (const char* name : {"gunship", "heavytank", "howitzer"}) pick(name);
        playScript("shot soldiers_" + size + ".png");
        touch(kForm);
        // An air form moves the commander from the ground to the sky, so she changes both her row
        // and her picture on the board below.
        touch("[Air, armoured]");
        playScript("shot forms_" + size + ".png");
        touch("Choose"), touch("OK"), run(0.5f);
        EXPECT_EQ(player().formation.form, MACHINE_SKY);

        openSkills();
        for (const char* name : {"RailGun", "AirStrike", "BattleCry", "RepairCrew"}) pick(name);
        playScript("shot skills_" + size + ".png");
        touch("OK"), run(0.5f);
        // Skills stand in the order of picking. Soldiers don't: the heavytank was picked before
        // the howitzer but ends up behind it.
        EXPECT_EQ(
            board(),
            "RailGun AirStrike BattleCry RepairCrew | girlPilot drone gunship | howitzer medic rifleman heavytank");
        EXPECT_EQ(count(kFull), 8);
        playScript("shot full_" + size + ".png");
        // The counter runs on through the loop, so it starts again at 0 for each screen size.
        fights = 0;
        touch(kFight);
        EXPECT_EQ(fights, 1);
    }
}

TEST_F(FormationScreenTest, FromAFieldsDetailItSlidesBackOrFightsAlsoAfterARefusal) {
    constexpr int kField = 1410003;
    constexpr const char* kOpen = "i18n/Image/PublicUI/Public_V2_EmBattle_N.png";
    enterCity();
    scenes().pushView(KovBFDetailLayer::create(*campaign().getBattleFieldById(kField)));
    touch(kOpen), run(0.3f);
    // The check follows the tap without a run in between, which catches the screen while it still
    // slides away. The button is then tapped again to see that the screen can come back.
    tapOn(boxOf("Public_Btn_FanHui_N.png"));
    EXPECT_TRUE(shows("i18n/Image/EmBattle/EmHeadBG.png")) << "on its way out";
    touch(kOpen), run(0.3f);

    // A refused challenge must leave the formation on top and ready, so that the second tap on the
    // same button starts the fight.
    refuseNext(CHAPTER_CTS_CHALLENGE, Fail);
    touch(kFight), run(1.5f);
    scenes().popToRootView();
    EXPECT_EQ(scenes().getCurrentViewIndex(), KovLayerIndex::emBattle);
    touch(kFight);
    awaitScene(KovLayerIndex::battleScene);
    EXPECT_EQ(player().battle.subject, kField);
}

TEST_F(FormationScreenTest, ShowsTheGeneralFormationForArenaAndRobbery) {
    enlist({kRifleman, kMedic, kDrone}, 3);
    player().formation.skills = {kRepairCrew, kAirStrike};
    enterCity();
    // The strength shown is the sum over the commander, the three soldiers and both skills.
    // Leaving out any of them would give another number.
    const int fight = army().GetCommander()->getnFight() + soldier(0).getnFight() + soldier(1).getnFight() +
                      soldier(2).getnFight() + fightOf(kRepairCrew) + fightOf(kAirStrike);
    for (const auto& [mode, picture] : {std::pair(Mode::arena, "5"), {Mode::miningRob, "6"}}) {
        features().formation({mode, generalFormation(), picture, [](KovBaseView&) { scenes().popView(); }});
        frame();
        EXPECT_EQ(board(), "RepairCrew AirStrike | drone | girl medic rifleman");
        EXPECT_EQ(icon("drone", false).x, icon("medic", false).x) << "the first place of either row is the commander's";
        EXPECT_TRUE(shows(std::to_string(fight)));
        // Health bars belong to other modes and must not show up here.
        EXPECT_EQ(count(kHealth) + count(kFull), 0);
        playScript(std::string("shot mode_") + picture + ".png");
        touch(kFight);
        EXPECT_EQ(views(), std::vector{KovLayerIndex::mainView});
    }
}

TEST_F(FormationScreenTest, TheTowerRaisesItsCommanderAndLeavesTheFallenBehind) {
    enlist({kRifleman, kRifleman, kMedic, kDrone}, 4);
    enterCity();
    KovCommander& commander = *army().GetCommander();
    commander.setnTemplateId_BPvpTower(1005);
    // The commander can't stay behind like a fallen soldier, so opening the tower lifts health 0
    // to 0.2. The tower's own lists start out empty, and the screen enters the commander in the
    // sky list, as form 1005 flies.
    commander.setfPreTowerHp(0);
    open(Mode::pvpTower, towerFormation(), "2");
    EXPECT_EQ(board(), "girlFlight");
    EXPECT_EQ(battle().getvSelfSkyDatas_pvp_tower(), Guids{commander.getsInstanceID()});
    EXPECT_FLOAT_EQ(commander.getfPreTowerHp(), 0.2f);

    // In the order of enlisting: two riflemen with 0.9 and 0.4, the medic with 0, the drone with
    // 1. The medic is in the ground list set below, yet the board must leave her out.
    const float health[] = {0.9f, 0.4f, 0, 1};
    for (int number = 0; number < 4; ++number) soldier(number).setfPreTowerHp(health[number]);
    battle().setvSelfLandDatas_pvp_tower({"soldier0", "soldier1", "soldier2"});
    // The lists were changed behind the screen's back, and this message makes it read them again.
    notifications().post("MSG_BATTLE_UpdateFormation");
    EXPECT_EQ(board(), "girlFlight | rifleman rifleman");

    openSoldiers();
    pick("medic");
    EXPECT_TRUE(shows(text("EM_Desc16")));
    EXPECT_TRUE(shows("Medic")) << "she is described all the same";
    run(1), pick("drone");
    playScript("shot picker.png");
    // Forgets what was sent before, so that the loop below sees only what OK causes. The tower has
    // its own lists and must not overwrite the general formation on the server.
    requests.clear();
    touch("OK"), run(0.5f);
    // soldier1 with 0.4 comes before soldier0 with 0.9.
    EXPECT_EQ(battle().getvSelfLandDatas_pvp_tower(), (Guids{"soldier1", "soldier0"})) << "the more wounded first";
    EXPECT_EQ(board(), "girlFlight drone | rifleman rifleman");
    // One bar each for the commander, the drone and the two riflemen.
    EXPECT_EQ(count(kHealth), 4);
    for (const Frame& sent : requests) EXPECT_NE(sent.code, BATTLE_CTS_SETFORMATIONSOLDIER);
    playScript("shot tower.png");
    touch(kFight);
    EXPECT_EQ(fights, 1);
}

TEST_F(FormationScreenTest, DiggingShowsItsOwnFormAndOutputAndRefusesTheBusyAndTheYoung) {
    enlist({kRifleman, kMedic, kDrone}, 3);
    // Digging asks for level 10. The rifleman just reaches it, the drone with 9 just misses it,
    // and the medic is old enough or not but already busy in a mine.
    player().soldiers[0].level = 10;
    player().soldiers[2].level = 9;
    enterCity();
    soldier(1).setbIsInMining(true);
    const KovCommander& commander = *army().GetCommander();
    const auto store = mining().newDigFormation();
    // The digging formation lives in a store of its own, with its own form: 1003 gives the
    // armoured commander whatever the general formation says. The lineup holds ground, sky, skills
    // and form, in this order.
    store->saveUnits({{commander.getsInstanceID()}, {}, {}, 1003}, [](bool) {});
    open(Mode::miningDig, store, "6");
    EXPECT_EQ(board(), "girlArmor");

    openSoldiers();
    EXPECT_EQ(count("Mining_KaiCaiZhong.png"), 1);
    for (const auto& [name, why] :
         {std::pair("medic", text("Mining_Format_48")), {"drone", text("Mining_Format_28", 10)}}) {
        pick(name);
        EXPECT_TRUE(shows(why)) << name;
        // Unlike in the tower, a refused soldier isn't described here. The wait at the end lets
        // the message go before the next one is checked.
        EXPECT_EQ(count("Public_V2_EM_XiaoJianTou.png"), 0) << "nobody is described";
        run(1);
    }
    pick("rifleman");
    playScript("shot picker.png");
    touch("OK"), run(0.5f);
    EXPECT_EQ(board(), "girlArmor rifleman");
    // The output is a tenth of the strength of the commander and the rifleman together.
    EXPECT_TRUE(shows(text("Mining_Format_15", (commander.getnFight() + soldier(0).getnFight()) / 10)));
    EXPECT_EQ(guideIds(), (std::vector{1340031, 1340032}));
    playScript("shot digging.png");
    touch("Mining_Begin_N.png");
    EXPECT_EQ(fights, 1);
}

TEST_F(FormationScreenTest, SkipsWhatASavedListNamesInVain) {
    enlist({kRifleman, kDrone}, 0);
    enterCity();
    const auto store = std::make_shared<TestStore>();
    // "retired" is no soldier of the army and 999 no skill, and the commander is in neither row.
    // The board skips the unknown ones and shows the rest instead of failing.
    store->lineup = {{"retired", "soldier0"}, {}, {999, indexOf(kAirStrike)}, 1005};
    open(Mode::arena, store);
    EXPECT_EQ(board(), "AirStrike | rifleman");
    // This picker's board holds the skills alone, so the rows of soldiers are not expected in it.
    openSkills();
    EXPECT_EQ(board(), "AirStrike");
    touch(kClose), run(0.3f);
    openSoldiers();
    EXPECT_EQ(board(), "girlFlight | rifleman") << "the missing commander stands in the row of his form";
    pick("drone"), touch("OK");
    // Saving cleans the list: the unknown name is gone, and the commander now stands first in the
    // sky row, where form 1005 belongs.
    EXPECT_EQ(store->lineup.ground, Guids{"soldier0"});
    EXPECT_EQ(store->lineup.sky, (Guids{army().GetCommander()->getsInstanceID(), "soldier1"}));
}

TEST_F(FormationScreenTest, BadgesGoOnceAPickerHasShownWhatIsNewAndTheTutorialWaitsForTheSlide) {
    enlist({kRifleman, kDrone}, 1);
    enterCity();
    soldier(1).setbShowNew(true);
    KovCommandManager::sharedInstance()->GetScienceSkillByTempleteId(kAirStrike)->setbShowNew(true);
    // Opened directly and without a handler for the fight, so the test can look in 0.15 seconds
    // later, while the screen still slides. At that point only one guide id may be there; the
    // other two join once it stands still.
    features().formation({Mode::chapter, generalFormation(), "1", {}});
    run(0.15f);
    EXPECT_EQ(guideIds(), std::vector{1340035});
    run(0.5f);
    EXPECT_EQ(guideIds(), (std::vector{1340031, 1340032, 1340035}));
    EXPECT_EQ(count(kNew), 2);
    playScript("shot new.png");

    openSoldiers();
    EXPECT_EQ(count(kNew), 1);
    EXPECT_EQ(guideIds(), (std::vector{1340043, 1340087}));
    // Closing is enough to count the soldier as seen, even with nothing picked. The badge that
    // remains is the one for the skill, and it goes the same way.
    touch(kClose), run(0.3f);
    EXPECT_EQ(count(kNew), 1);
    EXPECT_FALSE(army().IsHaveNewArms());
    openSkills();
    EXPECT_EQ(count(kNew), 1);
    playScript("shot new_skill.png");
    touch(kClose), run(0.3f);
    EXPECT_EQ(count(kNew), 0);
    EXPECT_FALSE(KovCommandManager::sharedInstance()->IsHaveNewSkill());
}

TEST_F(FormationScreenTest, ASecondFingerClicksNothingBehindWhatTheFirstHasOpened) {
    enlist({kRifleman, kDrone}, 1);
    enterCity();
    open(Mode::chapter);
    // The first finger is already on the fight button when the second opens the picker. Letting go
    // must not start a fight behind it.
    holdDuring(kFight, [this] { openSoldiers(); });
    EXPECT_EQ(fights, 0);
    // The same one layer up: the forms open over the picker, and the finger lifted from its close
    // button must not close it. "Choose" then closes the forms, and the picker has to be in front
    // again.
    holdDuring(kClose, [this] { touch(kForm); });
    touch("Choose");
    EXPECT_EQ(popup(), KovLayerIndex::armsSub);
}

TEST_F(FormationScreenTest, FormsOpenWithTheLevelArmourFirst) {
    // Level 8 is one below the level at which forms open, so the picker has no form button yet.
    enlist({kRifleman}, 1, 8);
    player().gender = 1;
    player().icon = "Head_boy";
    enterCity();
    open(Mode::chapter);
    EXPECT_TRUE(shows("At Lv.9"));
    playScript("shot locked.png");
    openSoldiers();
    EXPECT_FALSE(shows(kForm));
    playScript("shot locked_picker.png");
    touch(kClose), run(0.3f);

    levelUp(9);
    EXPECT_FALSE(shows("At Lv.9"));
    openSoldiers();
    touch(kForm);
    EXPECT_EQ(count("Image/Public/Public_EmICNCShare.png"), 2);
    playScript("shot two_forms.png");
    // The tap on the closed card selects nothing. "Choose" then shuts the forms without a change,
    // which is why the form button is touched again in the next step.
    tapOn(boxOf("[Air, light]")), touch("Choose");
    EXPECT_EQ(board(), "boy rifleman") << "a closed card can't be chosen";
    touch(kForm), touch("[Land, armoured]"), touch(kClose);
    EXPECT_EQ(board(), "boy rifleman") << "closing keeps the form";
    touch(kForm), touch("[Land, armoured]"), touch("Choose");
    EXPECT_EQ(board(), "boyArmor rifleman");

    // Opened directly, with no card chosen beforehand, to reach a state the steps above don't
    // produce.
    scenes().pushPopupLayer(KovInitCommanderSelLayer::create(0, true));
    touch("Choose");
    EXPECT_EQ(board(), "boyArmor rifleman") << "without a chosen card it only closes";
}

}  // namespace
