// The two battles that follow a script: a new player's first, and the lesson on weapons and armour.
#include <random>
#include <set>

#include "Classes/ui/guide/KovGuideManager.h"
#include "server/machinery/Tables.h"
#include "server/player/Units.h"
#include "tests/battle/BattleTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kIronDuke = 102101, kSkyBaron = 102102;
constexpr unsigned kSeeds = 3;
using Kinds = std::multiset<int>;

// Units of that side without the flag are left out. The multiset keeps doubles, so two helicopters
// give a count of 2, size() is the number of units, and == compares two armies whatever their
// order.
Kinds fighting(bool isOwn) {
    Kinds kinds;
    for (KovBattleUnit* const unit : battle().unitsOf(isOwn)) {
        if (unit->getbIsEnterFight_Course()) kinds.insert(unit->record().getnTemplateId());
    }
    return kinds;
}

class TutorialTest : public BattleTest {
protected:
    static bool isTalking() { return scenes().getCurrentPopupLayer() != nullptr; }
    void awaitTalk() { until(isTalking, 30); }
    // Waits for a talk, then taps until no popup is left, so the number of lines needn't be known.
    // The pictures are numbered from 1. When a tap fails, ASSERT_TRUE leaves only this helper; the
    // calling test goes on with its next statement.
    void hearOut(const std::string& picture) {
        awaitTalk();
        for (int line = 1; isTalking(); ++line) {
            run(0.35f);
            shot(picture + "-line" + std::to_string(line));
            ASSERT_TRUE(tapTalk());
        }
    }
    void shot(const std::string& name) {
        if (takesPictures) playScript("shot " + name + ".png");
    }

    // Off by default, because the rounds of a test use the same picture names again.
    bool takesPictures = false;
};

// --- the first battle ---

const struct {
    const char *icon, *hint;
    int cost;
} kCasts[] = {{"Skill_AirStrike.png", "Tap here for an air strike!", 15},
              {"Skill_ShockGrenade.png", "Throw the shock grenade!", 15},
              {"Skill_RepairCrew.png", "Call the repair crew!", 20},
              {"Skill_RailGun.png", "Fire the rail gun!", 20}};

class FirstBattleTest : public TutorialTest {
protected:
    // Empties the player's record and turns the tutorial on before the launch, so that the start
    // leads to commanderScene and from there into the battle. Nothing is tapped for the girl,
    // since she is the choice unless the boy is picked.
    void createCommander(bool isMale, Size screen = {1136, 640}) {
        player() = {};
        skipsTutorial = false;
        pressStart(screen);
        awaitScene(KovLayerIndex::commanderScene);
        if (isMale) playScript("tap 241 345 \n wait 2");
        playScript(R"(tap "Comm_Btn_Start_N.png")");
        awaitScene(KovLayerIndex::battleScene);
    }

    void pressStart(Size screen = {1136, 640}) {
        launch(screen);
        playScript(R"(until "Home beach"
                      tap "Login_GO_N.png")");
    }

    void cast(int step) {
        hearOut(std::to_string(step + 1) + "a");
        tapSkill(step);
    }

    // Apart from cast() so that a test can put something between the end of the talk and the tap,
    // as the one with the breaking line does.
    void tapSkill(int step) {
        const auto& skill = kCasts[step];
        const std::string picture = std::to_string(step + 1);
        frame();
        EXPECT_TRUE(shows(skill.hint)) << skill.hint;
        shot(picture + "b-hint");
        ASSERT_TRUE(battle().getpCommanderUnit());
        EXPECT_FALSE(commander().values().bIsVertigo || commander().values().bIsSilence);
        const int energy = commander().getnCurEnergy();
        const Rect icon = boxOf(skill.icon);
        const Point at = toScreen({icon.x + icon.width / 2, icon.y + icon.height / 2});
        tap(at.x, at.y);
        // Compared before run() lets time pass, so the difference is the cost alone: from an
        // energy of 40 the first skill must leave 25.
        EXPECT_EQ(commander().getnCurEnergy(), energy - skill.cost) << skill.hint;
        run(2.3f);
        shot(picture + "c-cast");
    }

    // The mean over the whole list of own units. With an empty list it would be 0 / 0, which is
    // NaN and fails both comparisons in fight().
    static float ownHealth() {
        float sum = 0;
        for (const KovBattleUnit* const unit : battle().getvAllSelfUnits()) sum += unit->health();
        return sum / static_cast<float>(battle().getvAllSelfUnits().size());
    }

    // Up to the last talk, and sees that what the lines say is so.
    void fight() {
        hearOut("0");
        const Kinds own = fighting(true);
        awaitTalk();
        EXPECT_EQ(fighting(false).size(), 7u);
        cast(0);
        awaitTalk();
        EXPECT_EQ(fighting(false).count(kRifleman) + fighting(false).count(kRocketeer), 0u);
        EXPECT_EQ(fighting(false).count(kHelicopter), 2u);
        cast(1);
        awaitTalk();
        EXPECT_EQ(fighting(false).count(kHelicopter), 0u);
        // Taken before the repair crew comes. With a mean of 0.6 here, it must be above 0.75 after
        // the cast.
        const float beaten = ownHealth();
        EXPECT_LT(beaten, 0.8f);
        cast(2);
        EXPECT_GT(ownHealth(), beaten + 0.15f);
        awaitTalk();
        EXPECT_EQ(fighting(false), (Kinds{kIronDuke, kSkyBaron}));
        cast(3);
        awaitTalk();
        EXPECT_EQ(fighting(false), Kinds{});
        EXPECT_EQ(fighting(true), own);
    }

    // Taps exactly two lines and doesn't wait for the talk, so awaitTalk() has to come first;
    // fight() ends with it.
    void hearLastTalk() {
        for (int line = 1; line <= 2; ++line) {
            run(0.35f);
            shot("5-line" + std::to_string(line));
            EXPECT_TRUE(tapTalk());
        }
    }

    void takeCardsIntoCity() {
        for (const std::string name : {"Medic", "Gunner"}) {
            playScript("until \"A new soldier!\" 20 \n until \"" + name + "\"");
            shot("6-" + name);
            playScript(R"(tap "OK")");
        }
        awaitScene(KovLayerIndex::mainScene);
        shot("7-city");
        EXPECT_FALSE(scenes().getCurrentPopupLayer());
        EXPECT_EQ(player().soldiers.size(), 5u);
        EXPECT_FALSE(server::ownsKind(player(), server::setting("ActivityContinuous_Soldier"))) << "day 2 brings him";
        EXPECT_EQ(battle().getvSelfLandDatas().size() + battle().getvSelfSkyDatas().size(), 5u);
        playScript(R"(tap "Main_Chapter_N.png")");  // where the tutorial goes on
    }

    void playThrough(bool isMale, Size screen) {
        takesPictures = true;
        createCommander(isMale, screen);
        EXPECT_EQ(commander().record().getnTemplateId(), isMale ? kBoy : kBoy + 1);
        fight();
        hearLastTalk();
        takeCardsIntoCity();
        EXPECT_TRUE(reports().empty());
    }
};

TEST_F(FirstBattleTest, HersOnAPhone) { playThrough(false, {1136, 640}); }
TEST_F(FirstBattleTest, HisOnAWideScreen) { playThrough(true, {2400, 1080}); }

TEST_F(FirstBattleTest, GoesAsItsLinesSayWithAnySeed) {
    prepare(1);
    enterCity();
    for (unsigned seed = 1; seed <= kSeeds; ++seed) {
        SCOPED_TRACE(seed);
        scenes().switchScene(make<KovBaseScene>(KovLayerIndex::login));
        // Removing the step and adding it again puts the guide back to its start, so one login can
        // play the battle once for each seed. The random source is set before firstBattle(), so
        // that the seed covers the battle from its beginning.
        KovGuideManager::sharedInstance()->RemoveGuideStep(133001001);
        KovGuideManager::sharedInstance()->AddActiveStepId(133001001);
        battle().setRandomSource(std::mt19937(seed));
        features().firstBattle();
        awaitScene(KovLayerIndex::battleScene);
        fight();
    }
}

TEST_F(FirstBattleTest, WhoQuitsInItGetsItAgain) {
    createCommander(false);
    // The player's record is kept from round to round, and guides ends each round with a single
    // id: after two casts it holds just 133001003. The battle nevertheless begins with its first
    // talk after each restart.
    for (const int casts : {1, 2, 3, 4}) {
        hearOut("0");
        for (int step = 0; step < casts; ++step) cast(step);
        EXPECT_EQ(player().guides, std::set<int>{133001001 + casts});
        pressStart();
        awaitScene(KovLayerIndex::battleScene);
    }
    hearOut("0");
    cast(0);
}

TEST_F(FirstBattleTest, ALineThatKeepsBreakingStrandsNobody) {
    createCommander(false);
    awaitTalk();
    reconnect();
    hearOut("0");
    cutNext(CRT_CTS_FINISHGUIDE);  // from here on the server is behind
    cast(0);
    awaitTalk();
    run(10);
    // This is cast(1) taken apart, since the line has to break after the talk and before the tap.
    // The first step must not become active again through it.
    hearOut("2");
    reconnect();  // while the step is forced
    EXPECT_FALSE(KovGuideManager::sharedInstance()->CheckStepIdActive(133001001));
    tapSkill(1);
    cast(2);
    cast(3);
    awaitTalk();

    cutNext(CRT_CTS_FINISHGUIDE);
    hearLastTalk();
    playScript(R"(until "Medic" 20)");
    reconnect();
    takeCardsIntoCity();
}

// --- the lesson ---

class TechBattleTest : public TutorialTest {
protected:
    void attend(unsigned seed) {
        SCOPED_TRACE(seed);
        battle().setRandomSource(std::mt19937(seed));
        battle().NativeStartTechBattle();
        awaitScene(KovLayerIndex::battleScene);
        const Kinds army{kRifleman, kTank, kRocketeer};
        const struct {
            Kinds own, rivals;
        } kAtTalk[] = {{{kRifleman}, {kTank}},
                       {{kRifleman}, {kTank}},
                       {{kRifleman, kTank}, {kTank, kGunner}},
                       {{kRifleman, kTank}, {kTank, kGunner}},
                       {army, {kTank, kGunner, kRifleman, kDrone}},
                       {army, {}}};
        int talk = 0;
        // One entry for each talk, in order. Units join in between: the own tank and the rival
        // gunner are there from the third talk on, and at the last one no rival is left. The
        // comparison comes before hearOut(), because that ends the talk the entry belongs to.
        for (const auto& seen : kAtTalk) {
            awaitTalk();
            EXPECT_EQ(fighting(true), seen.own) << talk;
            EXPECT_EQ(fighting(false), seen.rivals) << talk;
            hearOut(std::to_string(talk++));
        }
        awaitScene(KovLayerIndex::mainScene);
        EXPECT_TRUE(reports().empty());
    }
};

TEST_F(TechBattleTest, ShowsWhatItsLinesSayAndLeadsBack) {
    enterCity();
    unsigned returns = 0;
    features().backFromTechBattle = [&] { ++returns; };
    for (unsigned seed = 1; seed <= kSeeds; ++seed) {
        takesPictures = seed == 1;
        attend(seed);
        // Seeds start at 1, so the count must equal the seed: one call for each lesson, neither
        // missing nor doubled.
        EXPECT_EQ(returns, seed);
    }
}

}  // namespace
