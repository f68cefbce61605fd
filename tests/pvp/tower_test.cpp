// The tower as a player climbs it, by its own buttons and with real battles.
#include <algorithm>

#include "Classes/battle/FormationStore.h"
#include "Classes/economy/tasks/GoTo.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/pvp/tower/KovPvpTowerManager.h"
#include "chapter.pb.h"
#include "engine/base/Clock.h"
#include "engine/draw/FrameCache.h"
#include "server/player/Goods.h"
#include "server/pvp/TowerHolders.h"
#include "tests/battle/BattleTest.h"
#include "tests/support/Grey.h"

using namespace engine;
using namespace RuvEntity;

namespace {

using Index = KovLayerIndex;
using Status = TowerFieldStatus;

// A field's id is this base plus its floor, so floor 1 is 1260001 and floor 15 is 1260015.
constexpr int kBeforeFirst = 1260000, kFloors = 15;
constexpr const char *kReset = "i18n/Image/Tower/Tower_Restart_N.png", *kFog = "Image/Tower/Tower_WarFog.png",
                     *kNormalSign = "Image/Dungeons/Resource/Dung_Level_2_N.png",
                     *kSeniorSign = "Image/Dungeons/Resource/Dung_Level_3_N.png",
                     *kByHand = "i18n/Image/BattleUI/BUAutoBattle_N.png",
                     *kSeniorBadge = "i18n/Image/Tower/Tower_Senior.png";

// Two records of the same climb are at hand: climb() is the server's, while field() and pvpTower()
// are the client's. Tests set up the first before login and judge the second by what stands on the
// stage. Where a figure is walking, awaitArrival has to come before a check of the arrow, since
// that check looks at one moment only.
class TowerTest : public BattleTest {
protected:
    // A reference into the server's player, so a test can also change the climb behind the
    // client's back, as the lost answers below need.
    server::Climb& climb() { return player().tower.climb; }
    // The pointer is used unchecked: the client must have its fields already, and the floor must
    // be one of them.
    static const KovTowerFieldData& field(int floor) { return *pvpTower().GetFieldDataFromId(kBeforeFirst + floor); }
    static KovProtagonistManager& game() { return *KovProtagonistManager::sharedInstance(); }

    void openTower() { touch("Main_Challenge_N.png"), touch("Challenge_Tower_N.png"); }
    // The climb is written before the login, so the client gets it as if it had been played. A
    // beaten floor above the opened one leaves a box waiting: (1, 0) starts at the box of floor 1,
    // (3, 3) at the building of floor 4.
    void enterTower(int beaten = 0, int opened = 0, Size screen = {1136, 640}) {
        climb() = server::newClimb(server->players, player(), false);
        climb().beaten = beaten, climb().opened = opened;
        enterCity(screen);
        openTower();
    }
    void shot(const std::string& name) { playScript("wait 0.4 \n shot " + name + ".png"); }

    // A point of the map, wherever that has scrolled to.
    static Point onScreen(Point at) {
        // The map is laid out in tiles of 828 units, and one tile on the stage is enough to place
        // a point, even one outside it. The fifth character from the end is the digit before
        // ".png": tile 1 starts at 0, tile 2 at 828. With tile 2 found, a point at x 1000 lies 172
        // units right of that tile's edge, times the scale at which it is drawn.
        constexpr float kTile = 828;
        for (const StageItem& item : readStage()) {
            if (item.picture.find("Tower_MoveBG") == std::string::npos) continue;
            const float scale = item.box.width / kTile, left = kTile * static_cast<float>(item.picture.end()[-5] - '1');
            return {item.box.x + (at.x - left) * scale, item.box.y + at.y * scale};
        }
        // The failure doesn't stop the test. The comma only lets one statement both report it and
        // return the origin.
        return ADD_FAILURE() << "no map", Point{};
    }
    // The position in the data is where the thing stands, so the tap goes 36 map units above it,
    // onto its body. The half second afterwards gives a popup time to open.
    void tapMap(Point foot) {
        const Point at = toScreen(onScreen(foot + Point{0, 36}));
        tap(at.x, at.y);
        run(0.5f);
    }
    void tapBuilding(int floor) { tapMap(field(floor).gettBuildPos()); }
    void tapBox(int floor) { tapMap(field(floor).gettRewardPos()); }
    // Searching backwards from position 0 can match only at the start, so this finds whichever
    // frame of the animation is showing at the moment.
    static std::optional<StageItem> frameOf(const std::string& animation) {
        for (const StageItem& item : readStage()) {
            if (item.picture.rfind(animation, 0) == 0) return item;
        }
        return std::nullopt;
    }
    // The height is added in map units before the conversion, so it scales with the map. The arrow
    // must be centred over the point and stand at that height, each to within one unit; with no
    // arrow on the stage the answer is false.
    static bool pointsAt(Point foot, float above) {
        const std::optional<StageItem> arrow = frameOf("Dung_Arrow_Normal");
        const Point at = onScreen(foot + Point{0, above});
        return arrow && std::abs(arrow->box.x + arrow->box.width / 2 - at.x) < 1 && std::abs(arrow->box.y - at.y) < 1;
    }
    static bool pointsAtBuilding(int floor) { return pointsAt(field(floor).gettBuildPos(), 130); }
    static bool pointsAtBox(int floor) { return pointsAt(field(floor).gettRewardPos(), 92); }
    static bool isWaiting() { return frameOf("Public_JuHua").has_value(); }
    // The walking figure has frames of its own, so the walk is over as soon as none of them is on
    // the stage.
    void awaitArrival() {
        until([] { return !frameOf("Tower_player"); });
    }

    // The healthiest of those who still stand.
    void lineUp(size_t soldiers = Lineup::kMostSoldiers) {
        std::vector<KovArms*> army;
        for (const server::Soldier& soldier : player().soldiers)
            army.push_back(game().GetArmsByInstanceId(soldier.guid));
        // Health is a share from 0 to 1, so a strong unit with little left can rank below a weaker
        // one in full health, and a fallen one is worth 0.
        const auto worth = [](KovArms* unit) { return unit->getfPreTowerHp() * static_cast<float>(unit->getnFight()); };
        std::stable_sort(army.begin(), army.end(), [&](KovArms* a, KovArms* b) { return worth(a) > worth(b); });
        // Starting from the general formation keeps its skills, which are saved for the tower
        // below; only the rows are filled anew.
        Lineup lineup = generalFormation()->read();
        // The commander goes into the ground row first, by the player's own guid.
        lineup.ground = {player().guid}, lineup.sky = {};
        for (KovArms* const unit : army) {
            const bool flies = unit->getpBaseData()->getnSpace() == UnitTemplate::kSky;
            std::vector<std::string>& row = flies ? lineup.sky : lineup.ground;
            // The commander already takes a place on the ground, so that row may grow by one more
            // than the sky. A unit whose row is full is passed over without ending the search,
            // because a later one may still fit in the other row.
            if (worth(unit) > 0 && lineup.soldiers().size() < soldiers && row.size() < Lineup::kMostInRow + !flies)
                row.push_back(unit->getsInstanceID());
        }
        towerFormation()->saveUnits(lineup, [](bool) {});
        towerFormation()->saveSkills(lineup.skills, [](bool) {});
    }
    // The first button belongs to the field's popup, the second to the choice of units that
    // follows it. What lineUp saved before is what gets sent.
    void attack(int floor) {
        tapBuilding(floor);
        touch("Public_V2_Btn_FIGHT_N.png"), touch("i18n/Image/PublicUI/Public_V2_Fight_N.png");
    }
    // No orders are given in the fight, so if the button shows that it is played by hand, a touch
    // hands it over. The result is then left on the screen for goBack or a picture.
    void fightOut() {
        awaitScene(Index::battleScene), awaitFight();
        if (shows(kByHand)) touch(kByHand);
        awaitResult(), run(1);
    }
    // Needs the result on the screen, since it leaves by that screen's OK.
    void goBack() { playScript("tap \"OK\""), awaitScene(Index::mainScene); }
    void choose(const char* sign) { touch(sign), run(0.4f); }
    void confirm() { playScript("tap \"OK\" \n wait 0.5"); }
};

TEST_F(TowerTest, IsClimbedToTheTopAndThenOpensTheHardOne) {
    enterTower();
    shot("start");
    const int coins = player().purse[TowerCoin];
    for (int floor = 1; floor <= kFloors; ++floor) {
        SCOPED_TRACE(floor);
        // Asserted rather than expected, because each floor starts from where the last one ended
        // and a climb that went wrong would only fail again and again.
        ASSERT_TRUE(pointsAtBuilding(floor));
        lineUp();
        attack(floor), fightOut();
        if (floor == 1) run(1), shot("result");
        goBack();
        // Winning isn't the end of a floor: the field first holds a reward, and the next building
        // gets the arrow only after the box has been opened.
        ASSERT_EQ(field(floor).getnStatus(), Status::hasReward);
        EXPECT_EQ(scenes().getCurrentViewIndex(), Index::pvpTower);
        if (floor == 1) playScript("shot walk.png");
        EXPECT_TRUE(frameOf("Tower_player"));
        awaitArrival();
        ASSERT_TRUE(pointsAtBox(floor));
        if (floor % 4 == 1) shot("box_" + std::to_string(floor));

        // Measured before the box is opened, since the map scrolls on the walk that follows.
        const float scrolled = onScreen({}).x;
        tapBox(floor);
        if (floor == 1) shot("reward");
        confirm();
        awaitArrival();
        run(0.3f);
        // A smaller x means that the map has moved left. That happens after floors 3, 6, 9 and 12,
        // but not after 15, where nothing lies ahead.
        EXPECT_EQ(onScreen({}).x < scrolled, floor % 3 == 0 && floor < kFloors);
    }
    // The last box brings up this popup by itself, and it has to be confirmed before the top can
    // be seen.
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), Index::towerPass);
    shot("cleared");
    confirm();
    shot("top");
    EXPECT_FALSE(frameOf("Dung_Arrow_Normal") || shows(kFog));
    // The sum of all fifteen boxes on the normal tower, 34 coins a floor on average.
    EXPECT_EQ(pvpTower().getnTowerCoin(), coins + 510);

    touch(kReset), confirm();
    shot("difficulty");
    choose(kSeniorSign);
    shot("senior");
    EXPECT_TRUE(shows(kSeniorBadge) && pointsAtBuilding(1) && shows(kFog));
    // The climb has worn the army down, so full health here shows that the reset healed those who
    // fell too.
    for (const server::Soldier& soldier : player().soldiers)
        EXPECT_EQ(game().GetArmsByInstanceId(soldier.guid)->getfPreTowerHp(), 1);
    EXPECT_EQ(features().towerDifficulty(), 1);
    tapBox(1);
    // The hard tower's first box holds 26 coins, twice the 13 that the normal one gives in the
    // shop test at the end.
    EXPECT_TRUE(shows("x26"));
    // Closes the preview, which would otherwise lie over the next button.
    tap(568, 20);

    touch("To normal"), confirm();
    EXPECT_FALSE(shows(kSeniorBadge) || shows("To normal") || climb().isSenior);
}

// Its rivals grow with the player, so no training would help if their shares were too high.
TEST_F(TowerTest, TheHardOneIsWithinReachOfWhoHasReserves) {
    constexpr int kSure = 12;  // floors; the last ones take a little luck
    climb() = server::newClimb(server->players, player(), true);
    enterCity();
    // Fifteen fights for twelve floors leave room for three defeats. A lost floor is tried again
    // with whoever is healthiest then.
    for (int fights = 0; fights < kFloors && climb().beaten < kSure; ++fights) {
        lineUp();
        // Goes straight to the manager with the field's id and so needs no open tower or tap on
        // the map.
        pvpTower().challenge(kBeforeFirst + climb().beaten + 1);
        fightOut(), goBack();
        // The box is marked as opened on the server alone, which frees the next floor without the
        // walk to the box.
        climb().opened = climb().beaten;
    }
    EXPECT_EQ(climb().beaten, kSure);
}

TEST_F(TowerTest, LossLeavesBothSidesAsTheyFellAlsoAfterANewLogin) {
    climb() = server::newClimb(server->players, player(), false);
    // Puts a fixed rival on floor 1, so that the outcome doesn't hang on whom newClimb picked.
    climb().holders[0] = "made-1";
    enterCity({2048, 1536});
    openTower();
    shot("wide_start");
    // Three soldiers at most are too few to win, but enough to leave wounds on the other side.
    lineUp(3);
    // Noted before the fight, to know later whose health to look up.
    const std::vector<std::string> sent = towerFormation()->read().soldiers();
    attack(1), fightOut(), goBack();
    EXPECT_TRUE(pointsAtBuilding(1) && !isWaiting());

    // A second login makes the client take its numbers from the server again, so what it
    // remembered from the fight can't pass the checks below.
    enterCity({2048, 1536});
    for (const std::string& guid : sent) EXPECT_EQ(game().GetArmsByInstanceId(guid)->getfPreTowerHp(), 0);
    // The commander is the exception: even after a defeat he is back with a fifth of his health,
    // while his soldiers stay at 0.
    EXPECT_NEAR(game().GetCommander()->getfPreTowerHp(), 0.2, 0.001);
    const std::vector<KovTowerSoldierData>& rivals = field(1).getvSoldierList();
    EXPECT_TRUE(std::any_of(rivals.begin(), rivals.end(), [](auto& rival) { return rival.nCurHp < rival.nMaxHp; }));
    openTower();
    tapBuilding(1);
    shot("wide_wounded");
    touch("Public_V2_Btn_FIGHT_N.png"), touch("Public_V2_Func_EM_DiMianDanWei.png");
    shot("wide_picker");
}

TEST_F(TowerTest, WhenTimeRunsOutTheFloorIsTakenAndOnlyTheCommanderGetsUpAgain) {
    enterTower();
    lineUp(2);
    const std::vector<std::string> sent = towerFormation()->read().soldiers();
    // With these two facing each other neither side wins, so only the clock can end the battle.
    const auto stalemate = pvpStart(BST_Tower, {kBoy, kTough}, {});
    // No challenge was sent for this battle, so the server's record of it is written by hand. It
    // carries the same battle guid and the soldiers whose health is checked afterwards.
    player().battle = {stalemate.battleinfo().battleguid(), BST_Tower, 0, {}, sent, {}};
    startBattle(stalemate), awaitFight();
    while (battle().isFighting()) director().step(0.25f);
    awaitResult(), goBack(), awaitArrival();
    // The arrow at the box means that running out of time counts as a win here, although the
    // soldiers sent are lost.
    EXPECT_TRUE(pointsAtBox(1) && !isWaiting());
    for (const std::string& guid : sent) EXPECT_EQ(game().GetArmsByInstanceId(guid)->getfPreTowerHp(), 0);
    EXPECT_NEAR(game().GetCommander()->getfPreTowerHp(), 0.2, 0.001);
}

TEST_F(TowerTest, ShowsWhatLiesAheadAndOpensOnlyTheNextField) {
    enterTower(3, 3);
    EXPECT_TRUE(pointsAtBuilding(4));
    tapBuilding(5);
    // Floor 5 comes after the next one, so its building opens nothing.
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), Index::none);
    // Emptied just before the tap, so that whatever is in it afterwards was sent because of the
    // box. Box 3 is open already and must not be asked for again.
    requests.clear();
    tapBox(3);
    EXPECT_TRUE(requests.empty());
    tapBuilding(4);
    shot("field");
    EXPECT_TRUE(shows("Floor 4/15") && shows(field(4).getsCommanderName()));
    tap(60, 300);

    tapBox(4);
    shot("preview");
    // Worked out in whole numbers: 284 * 35 + 4000 is 13940, times 11 is 153340, and divided by
    // 100 it becomes 1533, with the rest cut off.
    const std::string dollars = "x" + std::to_string(11 * (284 * 35 + 4000) / 100);
    EXPECT_TRUE(shows(dollars) && shows("x22"));
    // The preview opens to the right of box 4 but to the left of box 6.
    EXPECT_GT(boxOf(dollars).x, onScreen(field(4).gettRewardPos()).x);
    tap(568, 20);
    tapBox(6);
    shot("preview_left");
    EXPECT_LT(boxOf("A surprise").x, onScreen(field(6).gettRewardPos()).x);
    tap(568, 20);

    // The drag begins on a box on purpose: it must scroll the map by more than 500 units and not
    // count as a tap, so no popup may be open afterwards.
    const Point box = toScreen(onScreen(field(6).gettRewardPos() + Point{0, 30}));
    const float before = onScreen({}).x;
    playScript(formatText("drag %f %f 200 %f 0.5 \n wait 2", {double{box.x}, double{box.y}, double{box.y}}));
    EXPECT_LT(onScreen({}).x, before - 500);
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), Index::none);
    shot("dragged");
    touch("Rules");
    shot("rules");
}

TEST_F(TowerTest, ResetsAreCountedByDayAndVipLevel) {
    player().vipExp = 0;
    enterTower(2, 2);
    touch(kReset), confirm();
    shot("difficulty_locked");
    // The hard tower has its disabled picture as long as the normal one isn't cleared, but a touch
    // still gets an answer.
    touch("Image/Dungeons/Resource/Dung_Level_3_D.png");
    EXPECT_TRUE(shows("Clear the normal tower first."));
    choose(kNormalSign);
    // Without VIP experience there is one reset a day, and it has just been used.
    EXPECT_TRUE(shows("Resets left: 0") && isGrey(kReset) && pointsAtBuilding(1));
    touch(kReset);
    EXPECT_TRUE(shows("No resets left today."));

    // Both hooks are replaced by empty ones, so that the gain in VIP level puts nothing of theirs
    // over the tower.
    features().vipLevelUp = features().traderHint = [](int) {};
    server::give(session(), player(), {{VIPExp, 1'000'000}});
    run(1.5f);
    // The allowance has risen to three, and the reset already used today still counts, which
    // leaves two.
    ASSERT_TRUE(shows("Resets left: 2") && !isGrey(kReset));
    touch(kReset), confirm(), choose(kNormalSign);
    tapBox(1);
    shot("preview_without_coins");
    EXPECT_FALSE(shows("Public_Func_PaTaBi_Xiao.png"));
    tap(568, 20);

    // A whole day passes on the wall clock. Two resets were used by then, so three left shows that
    // the count started afresh.
    wallClock().advance(24 * 3600);
    run(1);
    EXPECT_TRUE(shows("Resets left: 3"));
}

TEST_F(TowerTest, WorksOnAfterRefusalsAndBrokenLines) {
    enterTower(1, 0);
    // Has to be set before the tap, since it applies to the next request of this kind.
    refuseNext(TOWER_CTS_FETCHREWARD, Tower_CantFetch);
    tapBox(1);
    EXPECT_TRUE(shows("Win on this floor first.") && !isWaiting());
    refuseNext(TOWER_CTS_RESETTOWER, Tower_MaxTimes);
    touch(kReset), confirm(), choose(kNormalSign);
    EXPECT_TRUE(shows("No tower resets left today.") && !isWaiting());

    climb().opened = 1;  // the box is opened, and the answer lost
    cutNext(TOWER_CTS_FETCHREWARD);
    tapBox(1);
    // With no answer to go by, the client must find out by itself that the box is open and walk on
    // to floor 2.
    until([] { return pointsAtBuilding(2); });
    EXPECT_FALSE(isWaiting());

    lineUp();
    refuseNext(TOWER_CTS_CHALLENGETOWER, Tower_CantChallenge);
    attack(2);
    EXPECT_TRUE(shows("You can't fight on this floor yet.") && !isWaiting());
    // The choice of units stays open after a refusal, so the second button alone is enough to try
    // again.
    touch("i18n/Image/PublicUI/Public_V2_Fight_N.png");
    // Set while the battle is still on, so the server counts floor 2 as beaten although the report
    // of it gets lost.
    climb().beaten = 2;  // and the same with a report
    cutNext(BATTLE_CTS_END);
    fightOut(), goBack();
    EXPECT_TRUE(pointsAtBox(2) && !isWaiting());
}

TEST_F(TowerTest, WaitsForALateFieldAndBearsWithOddOnes) {
    enterTower();
    // As if the field's news hadn't come yet, so the return from battle has to wait for it.
    battle().setbTowerFieldUpdate(false);
    features().backFromTower(true);
    EXPECT_TRUE(isWaiting());

    CMD_TOWER_STC_FIELDINFO news;
    news.set_isupdate(true);
    // The list holds its messages by pointer, so this reference stays good when another field is
    // added, and again when that one is removed.
    TowerFieldInfo& odd = *news.add_towers();
    odd.set_id(kBeforeFirst + 1), odd.set_status(TowerFieldInfo::Able);
    // Markup and a format sign in a name must come out on the screen letter by letter.
    odd.set_commandername("<b>%s"), odd.set_commanderlevel(1), odd.set_commandericonid("Head_boy");
    // With a greatest health of 0, a share of health can't be had by plain division.
    odd.set_commandermaxhp(0), odd.set_commandercurrenthp(0);
    odd.set_commandertempleteid(7), odd.set_commandertype(LIFE_SKY);
    SoldierIconInfo& stranger = *odd.add_soldiers();
    stranger.set_prototype_id(8), stranger.set_level(1), stranger.set_star(1), stranger.set_quality(1);
    (*news.add_towers() = odd).set_id(9);
    // An unexpected warning fails the test, so the three that these fields cause are announced
    // before the push.
    for (const char* warning : {"ID为 : 9", "unknown commander 7", "unknown soldier 8"}) expectWarning(warning);
    push(news);
    EXPECT_FALSE(isWaiting());
    tapBuilding(1);
    EXPECT_TRUE(shows("<b>%s"));
    tap(60, 300);

    // The client's field is const for the tests, but here it has to lose its path, so that no walk
    // is possible.
    const_cast<KovTowerFieldData&>(field(1)).setpRewardPaths(nullptr);
    news.mutable_towers()->RemoveLast();
    odd.set_status(TowerFieldInfo::HasReward);
    push(news);
    EXPECT_TRUE(pointsAtBox(1)) << "without a path he is there at once";
}

TEST_F(TowerTest, AReturnToLoginInMidWalkOrFromAFieldLeavesNothingBehind) {
    enterTower(1, 0);
    tapBox(1);
    ASSERT_TRUE(frameOf("Tower_player"));
    // The references are weak and don't keep the nodes alive, so they turn empty only if nothing
    // else holds on to them. Both a view and a popup must be there at the start, or the check
    // would prove nothing.
    const auto leave = [&] {
        const Weak<Node> view = scenes().getCurrentView(), popup = scenes().getCurrentPopupLayer();
        ASSERT_TRUE(view && popup);
        scenes().backToLoginScene();
        awaitScene(Index::login), run(2);
        EXPECT_FALSE(view || popup) << "and with them go their observers and clocks";
        EXPECT_FALSE(KovPvpTowerManager::exists() || frames().contains("Tower_Box1.png"));
    };
    leave();
    walkIntoCity(phone.settings["account"]), openTower();
    tapBuilding(2);
    // Changed while the first player's field is still open, so that leaving and the next login
    // happen under another account.
    phone.settings["account"] = "other";
    leave();
    walkIntoCity("other");
    // Neither a current field nor coins may be left over from the first player.
    EXPECT_EQ(pvpTower().GetFieldIdFromCurStatus() + pvpTower().getnTowerCoin(), 0);
}

TEST_F(TowerTest, LeavingAFightChangesNothing) {
    enterTower();
    attack(1), awaitScene(Index::battleScene), awaitFight();
    // The fight is given up from the pause menu, so there is no result to confirm.
    touch("Battle_Pause_N.png"), touch("Battle_Exit_N.png");
    awaitScene(Index::mainScene);
    EXPECT_TRUE(pointsAtBuilding(1) && !isWaiting());
    EXPECT_EQ(scenes().getCurrentPopupLayerIndex(), Index::none);
}

TEST_F(TowerTest, ATaskLeadsHereAndTheShopTakesTheCoinsOfABox) {
    prepare(20);
    // Box 1 adds 13 to these 987, which makes the 1000 that the shop shows; a purchase for 320
    // then leaves 680.
    player().purse[TowerCoin] = 987;
    player().bag.clear();
    climb() = server::newClimb(server->players, player(), false);
    climb().beaten = 1;
    enterCity();
    // The task's way leads to the tower without the two buttons that openTower touches.
    goTo(KovTaskPlayType::tower);
    run(0.5f);
    tapBox(1), confirm();
    touch("Shop");
    shot("shop");
    EXPECT_TRUE(shows("1000"));
    touch("320"), run(0.3f), confirm();
    EXPECT_TRUE(shows("680"));
}

}  // namespace
