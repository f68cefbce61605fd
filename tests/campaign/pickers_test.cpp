// Choosing a formation's soldiers and skills, and saving them.
#include <sstream>

#include "Classes/battle/KovBattleManager.h"
#include "Classes/player/KovCommandManager.h"
#include "Classes/pvp/arena/KovArenaManager.h"
#include "Classes/pvp/mining/KovMiningManager.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "battle.pb.h"
#include "server/player/Units.h"
#include "tests/campaign/FormationScreenTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

// Opens a picker either alone, with a mode and a store of the test's choice, or from the formation
// screen with open and openSoldiers. The board is compared as a text of names in the order they
// stand. The waits after each step let slides and flights end, since touches in between are
// ignored.
class PickersTest : public FormationScreenTest {
protected:
    void pickSoldiers(Mode mode = Mode::chapter, std::shared_ptr<FormationStore> store = generalFormation()) {
        features().soldierPicker(mode, store), run(0.5f);
    }
    void pickSkills(Mode mode = Mode::chapter, std::shared_ptr<FormationStore> store = generalFormation()) {
        features().skillPicker(mode, store), run(0.5f);
    }
    // The minus belongs to the icon in the list, not to the one on the board, and sits in its
    // corner: 7 in from the right edge and 9 from the edge at y + height.
    void tapMinusOf(const std::string& name) {
        const Rect box = icon(name, true);
        tapAt({box.x + box.width - 7, box.y + box.height - 9}), run(0.35f);
    }
    // The board must be the same before and after. The second at the end keeps this message from
    // being taken for that of the next refusal.
    void expectRefusal(const std::string& name, const char* why) {
        const std::string before = board();
        pick(name);
        EXPECT_TRUE(shows(text(why))) << name;
        EXPECT_EQ(board(), before);
        run(1);
    }
};

TEST_F(PickersTest, RowsStaySortedCloseTheirGapsAndTakeNoTapMeanwhile) {
    enlist({kRifleman, kTank, kMedic, kDrone}, 2);
    // The levels are 1, 7, 13 and 19, so the soldier enlisted last is the strongest and leads the
    // list.
    for (size_t number = 0; number < 4; ++number) player().soldiers[number].level = 1 + 6 * static_cast<int>(number);
    enterCity();
    pickSoldiers();
    const float second = icon("tank", false).x;
    EXPECT_EQ(list().substr(0, 5), "drone") << "the strongest first";

    tapOn(icon("medic", true));
    // Both taps come while the medic is still flying. Neither may count: the drone isn't chosen
    // and the picker stays open.
    tapOn(icon("drone", true)), tapOn(boxOf(kClose));
    run(0.35f);
    EXPECT_EQ(board(), "girl medic rifleman tank");
    EXPECT_TRUE(shows("4/7"));
    EXPECT_EQ(count(kMinus), 3);
    pick("rifleman");
    EXPECT_EQ(board(), "girl medic rifleman tank") << "the list only describes who is chosen";
    EXPECT_TRUE(shows("Rifleman"));
    EXPECT_EQ(count("Public_V2_Icon_BingZhongXuanZhongKuang.png"), 1);

    takeOff("medic");
    // With the medic gone the tank moves back to exactly the place it had at first.
    EXPECT_EQ(icon("tank", false).x, second);
    tapMinusOf("rifleman");
    EXPECT_EQ(board(), "girl tank");
    EXPECT_EQ(count(kMinus), 1);
    // The commander counts as one of the seven, and the total strength is hers and the tank's.
    EXPECT_TRUE(shows("2/7") && shows(std::to_string(army().GetCommander()->getnFight() + soldier(1).getnFight())));

    touch(kClose), run(0.3f);
    // The commander and the two soldiers from the start are still there, although the board had
    // come down to one soldier.
    EXPECT_EQ(battle().getvSelfLandDatas().size(), 3u) << "closing saves nothing";
}

TEST_F(PickersTest, RefusesAFullBoardBeforeAFullRowAndThatBeforeTheFallen) {
    enlist({kRifleman, kRocketeer, kMedic, kGunner, kTank, kDrone, kHelicopter, kGunship, kJet, kDrone}, 0);
    enterCity();
    // Only the tank has fallen. It is then picked three times, and as the obstacles before it are
    // cleared away, each refusal gives the next reason.
    for (KovArms* own : army().GetArms()) own->setfPreTowerHp(own == &soldier(4) ? 0 : 1);
    const auto store = std::make_shared<TestStore>(towerFormation());
    // These four fill the ground row, so the tank is refused for the row although he has also
    // fallen.
    store->lineup = {{"soldier0", "soldier1", "soldier2", "soldier3"}, {}, {}, 1001};
    pickSoldiers(Mode::pvpTower, store);
    expectRefusal("tank", "EM_Desc4");
    touch(kForm), touch("[Air, light]"), touch("Choose");
    expectRefusal("tank", "EM_Desc4");  // the commander's place is nobody else's

    // Jet and gunship bring the board to seven with the commander. A full board is now named
    // before the full row.
    pick("jet");
    tapOn(icon("gunship", true));
    EXPECT_EQ(count(kFull), 0) << "not before the last one has landed";
    run(0.35f);
    EXPECT_EQ(count(kFull), 8);
    expectRefusal("tank", "EM_Desc3");
    // Without the medic there is room on the board and in the row, so what is left is that the
    // tank has fallen.
    takeOff("medic");
    EXPECT_EQ(count(kFull), 0);
    expectRefusal("tank", "EM_Desc16");
    touch(kClose), run(0.3f);

    // Four flyers fill the other row, which has a message of its own.
    store->lineup = {{}, {"soldier5", "soldier6", "soldier7", "soldier9"}, {}, 1001};
    pickSoldiers(Mode::pvpTower, store);
    expectRefusal("jet", "EM_Desc5");
}

TEST_F(PickersTest, ASoldierFliesFromWhereHeStandsInAScrolledList) {
    std::vector<int> soldiers(40, kRifleman);
    soldiers.push_back(kDrone);
    enlist(soldiers, 0);
    // The riflemen are raised and the drone is not, which puts him at the far end of the list, out
    // of sight until it has been scrolled.
    for (size_t number = 0; number < 40; ++number) player().soldiers[number].level = 15;
    enterCity({2400, 1080});
    pickSoldiers();
    for (int swipe = 0; swipe < 4; ++swipe) playScript("drag 720 360 720 620 0.2 \n wait 0.8");
    const Rect inList = icon("drone", true);
    const Point at = toScreen({inList.x + 45, inList.y + 45});
    // A bare tap, without the usual wait, so that the icon is caught at the start of its flight.
    // It must be near its place in the scrolled list and not where it would be unscrolled.
    tap(at.x, at.y);
    EXPECT_NEAR(icon("drone", false).x, inList.x, 25);
    EXPECT_NEAR(icon("drone", false).y, inList.y, 25);
    run(0.35f);
    playScript("shot scrolled.png");
    takeOff("drone");
    // Taking him off again must not scroll the list back.
    EXPECT_EQ(icon("drone", true).y, inList.y);
    EXPECT_EQ(count(kMinus), 0);
}

TEST_F(PickersTest, AsksBeforeSavingABoardWithRoomForSomebodyWhoIsThere) {
    const std::vector<int> all = {kRifleman, kMedic, kDrone, kJet, kTank, kGunship, kSniper, kGunner},
                           onFoot = {kDrone, kRifleman, kMedic, kTank, kSniper, kGunner};
    // The number offered is how many soldiers could stand there: at most six beside the commander,
    // at most four of them on the ground. Of the six in onFoot, one flies and five walk, so 1 + 4
    // = 5 fit. With four chosen the question comes; with five it doesn't, though one soldier is
    // left over. Owning nobody raises no question either.
    const struct {
        const std::vector<int>& army;
        size_t owned, chosen;
        int offered;  // 0: no question
    } cases[] = {{all, 0, 0, 0}, {all, 4, 4, 0},    {all, 4, 3, 4},   {all, 8, 3, 6},
                 {all, 8, 6, 0}, {onFoot, 6, 4, 5}, {onFoot, 6, 5, 0}};  // the ground takes four
    for (const auto& [army, owned, chosen, offered] : cases) {
        enlist({army.begin(), army.begin() + static_cast<long>(owned)}, chosen);
        enterCity();
        pickSoldiers();
        touch("OK"), run(0.3f);
        if (offered != 0) {
            EXPECT_TRUE(shows(text("EM_Desc12", offered))) << owned << " " << chosen;
            touch("Cancel");
        }
        // Cancel leads back to the open picker, whereas a save without a question closes it.
        EXPECT_EQ(popup(), offered != 0 ? KovLayerIndex::armsSub : KovLayerIndex::none) << owned << " " << chosen;
    }
}

TEST_F(PickersTest, SkillsKeepTheOrderOfChoosingAndTravelAsTemplates) {
    // Level 35 gives enough skills to overfill the board. One of them is then raised by one, which
    // puts SmokeScreen first in the list.
    enlist({kRifleman}, 1, 35);
    *std::find(player().skills.begin(), player().skills.end(), 960203001) += 1;
    enterCity();
    pickSkills();
    EXPECT_EQ(list().substr(0, 21), "SmokeScreen AirStrike") << "the highest first, then the earliest";
    // The second SmokeScreen changes nothing, since it is already chosen, and RailGun comes fifth
    // when four places are taken.
    for (const char* name : {"RepairCrew", "SmokeScreen", "SmokeScreen", "AirStrike", "BattleCry", "RailGun"})
        pick(name);
    EXPECT_EQ(board(), "RepairCrew SmokeScreen AirStrike BattleCry");
    EXPECT_TRUE(shows(
        KovCommandManager::sharedInstance()->GetScienceSkillByTempleteId(960206001)->getpTempSkill()->getsSkillDesc()))
        << "a fifth one is only described";

    const float first = icon("RepairCrew", false).x;
    takeOff("RepairCrew"), tapMinusOf("AirStrike");
    EXPECT_EQ(board(), "SmokeScreen BattleCry");
    // The skills close up like the soldiers do, and SmokeScreen takes the place that RepairCrew
    // had.
    EXPECT_EQ(icon("SmokeScreen", false).x, first);
    EXPECT_EQ(count(kMinus), 2);
    touch("OK");
    EXPECT_TRUE(shows(text("EM_Desc13", 4)));
    playScript("wait 0.3 \n shot question.png");
    touch("OK"), run(0.5f);
    // The saved numbers are template ids, so the raised skill goes out as 960203002 and not as the
    // 960203001 it began with.
    EXPECT_EQ(player().formation.skills, (std::vector{960203002, 960205001}));
}

TEST_F(PickersTest, EachModeClosesInItsOwnWay) {
    // Without soldiers and skills an empty board has nobody to add, so OK saves at once and the
    // question never gets in the way.
    enlist({}, 0, 1);
    player().skills.clear();
    enterCity();
    listen();
    using News = std::vector<std::string>;
    const std::string changed = "UpdateFormation", armsSeen = "ResetAllArmsNonew", skillsSeen = "ResetAllSkillNonew";
    const struct {
        Mode mode;
        std::shared_ptr<FormationStore> kind;
        bool accepts;
        News soldiers, skills;
    } cases[] = {
        // A server announces the units itself.
        {Mode::chapter, generalFormation(), true, {armsSeen}, {changed, skillsSeen}},
        {Mode::miningRob, generalFormation(), false, {armsSeen}, {skillsSeen}},
        {Mode::pvpTower, towerFormation(), true, {changed, armsSeen}, {changed, skillsSeen}},
        {Mode::miningDig, mining().newDigFormation(), true, {changed}, {changed}},
        {Mode::arenaDefence, KovArenaManager::defenceStore(), true, {}, {}},
        {Mode::arenaDefence, KovArenaManager::defenceStore(), false, {}, {}},
    };
    const auto store = std::make_shared<TestStore>();
    for (const auto& [mode, kind, accepts, soldiers, skills] : cases) {
        for (const bool isSkills : {false, true}) {
            SCOPED_TRACE(std::to_string(static_cast<int>(mode)) + (isSkills ? " skills" : " soldiers"));
            // The arena's defence differs from the rest: it posts nothing, and when refused it
            // stays open without the message. The other modes close even then, and say that the
            // save has failed.
            const bool isDefence = mode == Mode::arenaDefence;
            store->kind = kind;
            store->accepts = accepts;
            isSkills ? pickSkills(mode, store) : pickSoldiers(mode, store);
            if (isDefence && accepts) playScript(isSkills ? "shot no_skills.png" : "shot no_soldiers.png");
            // Opening the picker may have posted something itself; only what OK causes is
            // compared.
            news.clear();
            tapOn(boxOf("OK"));
            EXPECT_EQ(news, isSkills ? skills : soldiers);
            EXPECT_EQ(popup() != KovLayerIndex::none, isDefence && !accepts);
            EXPECT_EQ(scenes().IsBlockState(), !isDefence) << "it slides";
            EXPECT_EQ(shows(text("EM_Desc2")), !isDefence && !accepts);
            scenes().popToRootView();
            // Lets the slide and any message end, so that the next case doesn't see them.
            run(1.1f);
        }
    }
}

TEST_F(PickersTest, ARefusedSaveClosesAndALostOneKeepsTheChoice) {
    enlist({kRifleman, kMedic, kDrone}, 1);
    enterCity();
    open(Mode::chapter);
    openSoldiers();
    pick("medic"), pick("drone");
    // The server says no, so the picker closes and the formation screen is back at the board from
    // before.
    refuseNext(BATTLE_CTS_SETFORMATIONSOLDIER, Formation_DataError);
    touch("OK");
    EXPECT_TRUE(shows(text("EM_Desc2")));
    run(1);
    EXPECT_EQ(popup(), KovLayerIndex::none);
    EXPECT_EQ(board(), "girl rifleman");

    openSoldiers();
    pick("medic"), pick("drone");
    withholdNext(BATTLE_CTS_SETFORMATIONSOLDIER);
    touch("OK");
    reconnect();
    // An answer that is lost leaves the picker open with all three still chosen, so OK can simply
    // be touched again.
    EXPECT_EQ(board(), "drone | girl medic rifleman");
    touch("OK"), run(0.5f);
    // The ground row goes first, in the order of the board, and the flyer after it: medic,
    // rifleman, drone.
    EXPECT_EQ(player().formation.soldiers, (Guids{"soldier1", "soldier0", "soldier2"}));
}

TEST_F(PickersTest, AReconnectLosesNoChoiceButThatOfASoldierWhoHasGone) {
    enlist({kRifleman, kMedic, kDrone}, 0);
    enterCity();
    pickSoldiers();
    pick("medic"), pick("drone");
    // The drone is exchanged on the server while he is chosen. The reconnect tells the client,
    // which has to drop him and keep the medic.
    player().soldiers.back() = server::recruit(kTank, "newcomer");
    reconnect();
    pick("medic"), pick("tank");
    EXPECT_EQ(board(), "girl medic tank");
    touch(kClose), run(0.3f);

    pickSkills();
    pick("RepairCrew");
    reconnect();
    pick("RepairCrew"), pick("AirStrike");
    EXPECT_EQ(board(), "RepairCrew AirStrike");
}

TEST_F(PickersTest, TheTutorialPointsAtAnIconOfTheListHoweverOftenThatIsFilled) {
    constexpr int kReserve = 133042006, kSpareSkill = 133018002;
    std::vector<int> soldiers(30, kRocketeer);
    soldiers.insert(soldiers.end(), {kRifleman, kMedic, kDrone});
    enlist(soldiers, 0, 35);
    player().formation.soldiers = {"soldier30"};
    player().soldiers[30].level = 30, player().soldiers[31].level = 25;
    enterCity();
    KovGuideManager& guide = *KovGuideManager::sharedInstance();
    // The step is set for the server's player as well as in the client's guide, so that it is
    // still active after a reconnect.
    const auto begin = [&](int step) { player().guides = {step}, guide.AddActiveStepId(step); };

    begin(kReserve);
    pickSoldiers();
    const std::string words = guide.GetStepDataFromId(kReserve)->getsGuideText();
    EXPECT_TRUE(shows(words));
    // Rifleman and medic are the strongest, and the rifleman is already chosen.
    EXPECT_EQ(marked(), "medic") << "the first who isn't chosen";
    playScript("shot soldier.png");
    player().soldiers[32].level = 35;
    // The list is filled and sorted again, so the mark has to move to another icon instead of
    // staying at the old one.
    reconnect();
    EXPECT_TRUE(shows(words));
    EXPECT_EQ(marked(), "drone") << "he is the strongest now";
    playScript("drag 720 360 720 620 0.2 \n wait 0.8");
    // Once its icon is scrolled out of sight the mark goes away, and it returns when the list is
    // scrolled back.
    EXPECT_EQ(marked(), "");
    playScript("drag 720 360 720 100 0.2 \n wait 0.8");
    EXPECT_EQ(marked(), "drone");
    pick("drone");
    EXPECT_FALSE(guide.CheckStepIdActive(kReserve));
    scenes().popToRootView();

    begin(kSpareSkill);
    pickSkills();
    std::string fourth;
    // Each word overwrites the one before, so the fourth remains. The list must have at least four
    // skills.
    std::istringstream(list()) >> fourth >> fourth >> fourth >> fourth;
    EXPECT_EQ(marked(), fourth);
    pick(fourth);
    EXPECT_FALSE(guide.CheckStepIdActive(kSpareSkill));
}

TEST_F(PickersTest, TheWayBackToTheLoginLeavesNothingBehind) {
    enlist({kRifleman, kMedic}, 0);
    for (const bool isAsking : {false, true}) {
        enterCity();
        open(Mode::chapter);
        openSoldiers();
        // The screen is left at two awkward moments: with the question open, and with a soldier in
        // flight while touches are blocked. Neither the screens nor the block may reach the login.
        isAsking ? touch("OK") : tapOn(icon("medic", true));
        scenes().backToLoginScene();
        playScript("until \"Home beach\" \n wait 1");
        EXPECT_FALSE(shows(kFight) || shows(kClose) || scenes().IsBlockState());
    }
}

}  // namespace
