// The same seed and the same taps give the same fight, however it is shown.
#include <random>

#include "Classes/battle/overlays/KovStoryTalkLayer.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "tests/battle/BattleTest.h"

using namespace engine;
using namespace RuvEntity;

namespace {

constexpr float kBeat = 0.5f;  // seconds; all kinds of frames meet there, and the player taps

struct Device {
    const char* name;
    // Counted per beat of half a second, so 30 means 60 a second.
    int framesInBeat;  // 0: each of another length
    Size screen{1136, 640};
    bool draws = false;
};

// fight() plays a whole battle on one device and writes it down as text; the tests then compare
// the texts of different devices. Whatever differs between them may affect only the looks.
class RepeatTest : public BattleTest {
protected:
    // Everybody's health and the commander's energy at each beat, and the report.
    std::string fight(BattleSourceType source, uint32_t seed, const Device& device) {
        enterCity(device.screen);
        getReady();
        FieldFacts field;
        field.stories = {{features().storyLine(13800001)}, {features().storyLine(13800002)}};
        field.music = 136000006;
        features().currentField = [field] { return field; };
        // The engine's random numbers get another seed in each fight, while the battle's own
        // source gets the given one. Anything in the fight that drew from the engine's would make
        // the texts differ.
        seedRandom(++looks_);
        battle().setRandomSource(std::mt19937(seed));
        // At level 5 this gives an attack of 30 and 125 health, and 1000 for the rival commander
        // below.
        const int attack = player().level * 6, hp = player().level * 25;
        const Wave wave{{kTank, hp, attack}, {kRocketeer, hp, attack, {105002}}, {kGunship, hp, attack}};
        if (source == BST_Chapter)
            session().push(pveStart(source, {wave, wave}));
        else
            session().push(pvpStart(source, {kBoy, hp * 8, attack}, wave, {960204001, 960201001}));
        until([] { return scenes().getCurrentSceneIndex() == KovLayerIndex::battleScene; }, 20);

        std::string story;
        for (int beat = 0; beat < 400 && !scenes().isLayerExist(KovLayerIndex::battleResult); ++beat) {
            // The tap comes before the beat is played, at a moment that all devices reach alike.
            tapAt(beat);
            playBeat(device, beat);
            for (const bool isOwn : {true, false}) {
                for (const KovBattleUnit* unit : battle().unitsOf(isOwn))
                    story += std::to_string(unit->values().nHp) + " ";
            }
            story += battle().getpCommanderUnit() ? std::to_string(commander().getnCurEnergy()) + "\n" : "\n";
        }
        // The count after the previous fight, and not the present one: this fight's report may
        // already have come during the loop, and would then be waited for in vain.
        const size_t before = reported_;
        until([&] { return (reported_ = reports().size()) > before; });
        return story + reports().back().SerializeAsString();
    }

    int casts = 0;

private:
    // A talk that has stood for a beat, or else each skill in turn.
    void tapAt(int beat) {
        const bool talks = dynamic_cast<KovStoryTalkLayer*>(scenes().getCurrentPopupLayer());
        // The first beat that finds a talk only remembers it. If one is open at beats 10 and 11,
        // it is tapped at 11, when its speaker has arrived.
        const bool hasTalked = std::exchange(talked_, talks);
        if (talks ? !hasTalked : !battle().isFighting()) return;
        const auto& skills = battle().ownSkills();
        // With four skills, beat 6 taps slot 2. Whether the skill is ready doesn't matter, as a
        // refusal must be the same on all devices too.
        const Rect icon = boxOf(skills[static_cast<size_t>(beat) % skills.size()].skill->getsIconId() + ".png");
        const Point at = toScreen(talks ? Point{568, 320} : Point{icon.x + icon.width / 2, icon.y + icon.height / 2});
        input().touchBegan(0, at);
        input().touchEnded(0, at);
    }

    void playBeat(const Device& device, int beat) {
        // Fixed before the picture is taken, so any time the shot uses comes off this beat for the
        // uneven device.
        const double end = wallClock().now() + kBeat;
        if (device.draws && beat % 8 == 7) playScript("shot beat" + std::to_string(beat) + ".png");
        for (int i = 0; i < device.framesInBeat; ++i) director().step(kBeat / static_cast<float>(device.framesInBeat));
        // Steps of 3 to about 150 milliseconds, mostly short ones because two fractions are
        // multiplied. The last is cut to what is left, so the beat ends on time; the small limit
        // keeps rounding from adding another step.
        for (double left; device.framesInBeat == 0 && (left = end - wallClock().now()) > 1e-5;)
            director().step(static_cast<float>(std::min(left, 0.003 + 0.15 * randomFraction() * randomFraction())));
        // Counts beats that end during a public cool-down, not single casts; it only has to show
        // that there were some.
        casts += battle().skills().getfPublicCoolTime() > 0;
    }

    uint32_t looks_ = 0;
    size_t reported_ = 0;
    bool talked_ = false;
};

const Device kUsual{"60 a second", 30};
const Device kOthers[] = {
    {"30 a second", 15},
    {"144 a second, on a tablet", 72, {2048, 1536}},
    {"uneven and drawn, on a wide phone", 0, {1600, 720}, true},
};

}  // namespace

TEST_F(RepeatTest, WavesWithTalksAndCasts) {
    const std::string usual = fight(BST_Chapter, 5, kUsual);
    EXPECT_GT(casts, 0);
    for (const Device& device : kOthers) EXPECT_EQ(fight(BST_Chapter, 5, device), usual) << device.name;
    // Another seed must change the text, or the equal ones above would prove nothing.
    EXPECT_NE(fight(BST_Chapter, 6, kUsual), usual);
}

TEST_F(RepeatTest, ARivalWhoCastsToo) {
    const std::string usual = fight(BST_Tower, 5, kUsual);
    for (const Device& device : kOthers) EXPECT_EQ(fight(BST_Tower, 5, device), usual) << device.name;
}
