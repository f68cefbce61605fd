// What opens over a fight: talks, close-ups and the pause panel.
#include "Classes/battle/BattleStage.h"
#include "Classes/battle/KovStoryData.h"
#include "Classes/player/skills/KovSkillManager.h"
#include "engine/audio/Audio.h"
#include "engine/base/Notifications.h"
#include "engine/base/Value.h"
#include "tests/battle/BattleTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr int kAirStrike = 960201001, kGrumsLine = 13800001, kOwnLine = 13800002, kMiasLine = 13800009;
constexpr int kLongSound = 136000006;
const std::string kPortraits = "Image/Dungeons/Story/";
constexpr const char* kPause = "Battle_Pause_N.png";

// The tests open an overlay straight through the stage or by a cast, then check what it shows and
// what it posts when it closes. Where the commander is the observer, he merely lends his name to
// the test's own callback.
class BattleOverlaysTest : public BattleTest {
protected:
    // Fights against another commander by default, since rival() needs one to find.
    void fight(BattleSourceType source = BST_Mining) {
        startBattle(pvpStart(source, {kBoy, kTough}, {{kTank, kTough}}));
        awaitFight();
    }

    // Call it only after fight(), which puts a commander among the rivals; the search result is
    // used without a check for the end.
    static KovCommanderUnit& rival() {
        const auto& rivals = battle().getvAllRivalUnits();
        const auto isCommander = [](const KovBattleUnit* unit) { return unit->isCommander(); };
        return static_cast<KovCommanderUnit&>(**std::find_if(rivals.begin(), rivals.end(), isCommander));
    }

    // Its close-up lasts a second.
    static void cast(KovCommanderUnit& caster) {
        caster.castScienceSkill(*KovSkillManager::sharedInstance()->GetScienceTempSkillFromId(kAirStrike));
    }

    // Answers the voice that the line has, since sounds are numbered as they begin.
    static int tell(int line, int index) {
        features().storyVoice = [](const KovStoryData&) { return kLongSound; };
        const int last = audio().play("Sound/won.wav");
        battle().stage().showStory(*features().storyLine(line), index);
        return last + 1;
    }

    // Counts over the whole test, not since the last call.
    size_t cancels() const {
        const auto isCancel = [](const Frame& frame) { return frame.code == BATTLE_CTS_CANCLEBATTLE; };
        return std::count_if(requests.begin(), requests.end(), isCancel);
    }
};

}  // namespace

TEST_F(BattleOverlaysTest, ATalkTakesATapOnceItsSpeakerHasArrivedAndEndsItsVoice) {
    // A talk posts the index after its own when it closes, 0 giving 1 and 4 giving 5, while -1
    // comes back as -1.
    const struct {
        int line, index, next;
        const char *name, *portrait;
    } cases[] = {{kGrumsLine, 0, 1, "General Grum", "st_3.png"},
                 {kOwnLine, 4, 5, "Ada", "st_2.png"},
                 {kMiasLine, -1, -1, "Major Mia", "st_4.png"}};
    for (const Size screen : {Size{1136, 640}, Size{2400, 1080}, Size{2048, 1536}}) {
        enterCity(screen);
        fight();
        std::vector<int64_t> asked;
        // The battle would answer this message itself, so it is taken off and the test listens in
        // its place.
        notifications().remove(&battle(), "MSG_BATTLE_PushStory");
        notifications().observe(&commander(), "MSG_BATTLE_PushStory",
                                [&](Object* next) { asked.push_back(static_cast<Value*>(next)->integer()); });
        for (const auto& one : cases) {
            const int voice = tell(one.line, one.index);
            run(0.1f);
            // Too early, 0.1 seconds in: the speaker is still arriving, so the talk must stay
            // open. The same tap after another 0.3 closes it.
            tap(screen.width / 2, screen.height / 2);
            playScript("wait 0.3 \n shot " + std::to_string(one.line) + "_" + std::to_string(int(screen.width)) +
                       ".png");
            EXPECT_TRUE(shows(one.name) && shows(kPortraits + one.portrait)) << one.name;
            EXPECT_NEAR(boxOf("Image/Public/BG/Public_StoryTalkBG.png").width, wholeScreen().width, 1);
            EXPECT_TRUE(audio().isPlaying(voice));

            tap(screen.width / 2, screen.height / 2);
            EXPECT_FALSE(shows(one.name) || audio().isPlaying(voice));
            // Exactly one message, so the early tap posted nothing. The exchange empties the list
            // for the next line.
            EXPECT_EQ(std::exchange(asked, {}), std::vector<int64_t>{one.next});
        }
    }
}

TEST_F(BattleOverlaysTest, ATalkEndsWithTheBattle) {
    fight(BST_Area);
    const int voice = tell(kGrumsLine, 0);
    // A copy, because units may leave the battle's own list while the loop is still walking
    // through it.
    const BattleRoster::Units army = battle().getvAllSelfUnits();
    for (KovBattleUnit* const unit : army) unit->UnitTowerTimeOutDead();  // as poison might
    until([] { return scenes().isLayerExist(KovLayerIndex::battleResult); });
    playScript("wait 0.5 \n shot lost_in_talk.png");
    EXPECT_FALSE(shows("General Grum") || audio().isPlaying(voice));
}

TEST_F(BattleOverlaysTest, ATechStepLeavesOutTheLinesThatItLacks) {
    player().gender = 1;
    enterCity();
    fight();
    notifications().remove(&battle(), "MSG_BATTLE_PushTechStep");
    int asked = 0;
    notifications().observe(&commander(), "MSG_BATTLE_PushTechStep", [&](Object*) { ++asked; });
    // A copy again, so the texts changed below don't alter the step that the battle holds.
    KovTechStepData step = *battle().GetTechDataFromId(137000001);
    step.setsText3("Last");
    const auto expectLastLineAt = [&](float y) {
        battle().stage().showTechStep(step);
        // asked grows by one with each talk that is closed, so the pictures are numbered step0,
        // step1 and step2.
        playScript("wait 0.4 \n shot step" + std::to_string(asked) + ".png");
        EXPECT_NEAR(boxOf("Last").y, y, 1);
        EXPECT_TRUE(shows(kPortraits + "st_1.png") && shows("Tap to go on"));
        tapTalk();
    };
    // A text of "0" is a line that isn't there. With each one left out, the last line moves up,
    // from 22 to 42 and then to 56.
    expectLastLineAt(22);
    step.setsText2("0");
    expectLastLineAt(42);
    step.setsText1("0");
    expectLastLineAt(56);
    EXPECT_EQ(asked, 3);
}

TEST_F(BattleOverlaysTest, TheFieldGoesOnWhenBothCloseUpsAreOver) {
    for (const Size screen : {Size{1136, 640}, Size{2048, 1536}}) {
        enterCity(screen);
        fight();
        const std::string size = std::to_string(static_cast<int>(screen.width));
        int ends = 0;
        notifications().observe(&commander(), "MSG_BATTLE_FSShowLayerRemove", [&](Object*) { ++ends; });
        cast(commander());
        run(0.4f);
        cast(commander());  // his side is taken, so this one gets none
        // This one starts 0.4 seconds after the first, so it ends at 1.4, when the first has been
        // over since 1.0.
        cast(rival());
        playScript("wait 0.3 \n shot both" + size + ".png \n wait 0.4 \n shot rival" + size + ".png");
        // 1.1 seconds in: the first close-up is over and the rival's isn't, so the field must
        // still stand.
        EXPECT_EQ(ends, 0);
        EXPECT_FALSE(commander().isTicking());
        // On to 1.45, past the end of the second one. A single message is posted for both.
        run(0.35f);
        EXPECT_EQ(ends, 1);
        EXPECT_TRUE(commander().isTicking());
        // Long enough for a close-up of the refused cast to end as well, had there been one.
        run(2);
        EXPECT_EQ(ends, 1);
    }
}

TEST_F(BattleOverlaysTest, ThePauseHoldsEverythingAndEndsBeforeTheSceneHearsTheChoice) {
    enterCity({2400, 1080});
    fight();
    std::string heard;
    notifications().observe(&commander(), "MSG_BATTLE_PausePush", [&](Object* choice) {
        // Notes the choice and whether time still stood still when it was heard. A plain "1" below
        // therefore proves one message, sent after the pause had ended.
        heard += static_cast<Value*>(choice)->text() + (director().isPaused() ? " paused" : "");
    });
    touch(kPause);
    const int energy = commander().getnCurEnergy();
    // The tap beside the buttons must not close the panel, and three seconds of waiting must bring
    // him no energy.
    playScript("wait 3 \n tap 100 300 \n shot paused.png");
    EXPECT_EQ(commander().getnCurEnergy(), energy);
    playScript("tap \"Battle_Continue_N.png\" \n gone \"Paused\" \n wait 2");
    EXPECT_EQ(heard, "1");
    EXPECT_GT(commander().getnCurEnergy(), energy);
    EXPECT_EQ(cancels(), 0u);
}

TEST_F(BattleOverlaysTest, ABrokenLineWaitsForTheEndOfThePause) {
    fight();
    touch(kPause);
    bool isBack = false;
    observe(&commander(), CRT_STC_SendInfoFinish, [&] { isBack = true; });
    // Posted while the panel is open. Continue must still work, and the new connection is awaited
    // after it, with the fight going on.
    notifications().post("network_connection_error");  // as after a return on another network
    run(1);
    touch("Battle_Continue_N.png");
    EXPECT_FALSE(director().isPaused());
    until([&] { return isBack; });
    EXPECT_TRUE(battle().isFighting());
}

TEST_F(BattleOverlaysTest, AFingerThatWasDownBeforeThePauseDoesNothingInIt) {
    fight();
    // One finger rests on the skill while another opens the pause. Lifting the first one inside
    // the pause must cast nothing, so no public cool-down starts.
    holdDuring("Battle_SpSkillBG.png", [this] { touch(kPause); });
    EXPECT_EQ(battle().skills().getfPublicCoolTime(), 0);
    touch("Battle_Continue_N.png");

    // A talk ends the tap on the pause: its next line would open over the panel, and take no tap while time stands
    // still.
    holdDuring(kPause, [this] {
        tell(kGrumsLine, 0);
        run(0.4f);
    });
    EXPECT_FALSE(director().isPaused());
    EXPECT_TRUE(tapTalk());
}

TEST_F(BattleOverlaysTest, OnlyWhoHasPassedTheFirstFieldsMayLeave) {
    prepare(5);
    fight(BST_Area);
    touch(kPause);
    playScript("shot paused.png \n tap \"Battle_Exit_N.png\" \n wait 0.5 \n shot refused.png");
    // The refused exit closes the panel and lets the fight go on, and nothing is sent to the
    // server.
    EXPECT_TRUE(battle().isFighting() && !director().isPaused());
    EXPECT_EQ(cancels(), 0u);

    const auto known = features().fieldById;
    // Wraps the earlier function, which is captured by value; calling features().fieldById in here
    // would call itself without end. The comma sets the flag first and then returns the field.
    features().fieldById = [known](int id) {
        std::optional<FieldFacts> field = known(id);
        return field->isPassed = true, field;
    };
    run(3);
    touch(kPause);
    touch("Battle_Exit_N.png");
    awaitScene(KovLayerIndex::mainScene);
    EXPECT_EQ(cancels(), 1u);
    // Leaving sends the cancel alone, with no report of a result.
    EXPECT_TRUE(reports().empty());
}

TEST_F(BattleOverlaysTest, AReturnToLoginLeavesNothingBehind) {
    int voice = Audio::kNone;
    const std::pair<const char*, std::function<void()>> moments[] = {
        {"fight", [] {}},
        {"talk", [&] { voice = tell(kGrumsLine, 0); }},
        {"close-up", [] { cast(commander()); }},
        {"pause", [this] { cast(rival()), touch(kPause); }}};
    // Goes back to login and lists the types of the layers left there, in order, for comparison
    // with a visit that had no fight.
    const auto layersAtLogin = [this] {
        scenes().backToLoginScene();
        awaitScene(KovLayerIndex::login);
        run(2);
        std::vector<std::string> kinds;
        for (const Node* layer : scenes().getpDeviceLayer()->children()) kinds.push_back(typeid(*layer).name());
        return kinds;
    };
    RoadTest::enterCity();  // through the doors, whose layer stays once it is made
    const std::vector<std::string> layers = layersAtLogin();
    // Each moment leaves something else open: nothing, a voice, a close-up, or a close-up under
    // the pause. The voice stays Audio::kNone until the talk sets it, and later rounds check that
    // old voice again.
    for (const auto& [name, reach] : moments) {
        SCOPED_TRACE(name);
        fight();
        run(2);
        reach();
        run(0.1f);
        EXPECT_EQ(layersAtLogin(), layers);
        EXPECT_FALSE(director().isPaused() || scenes().IsBlockState() || audio().isPlaying(voice));
    }
}
