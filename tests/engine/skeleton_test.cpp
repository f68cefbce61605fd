// Figures: what their files say, and how their animations follow each other.
#include "engine/skeleton/Skeleton.h"

#include "engine/draw/Image.h"
#include "engine/files/Files.h"
#include "engine/skeleton/Figure.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

// The picture's name comes first, then a line for each part with its left, top, width and height.
// The two parts fill the 8 by 4 picture that SetUp writes.
const char* const kAtlas = "figure.png\nhand 0 0 4 4\nfist 4 0 4 4\n";
// The first slot has no name and is addressed by that of its bone, as "arm" in the animation's
// slots shows. "flash" starts without a part and unseen.
const std::string kJson = R"({
"bones":[{"name":"root"},{"name":"arm","parent":"root","x":10,"y":5,"rotation":20}],
"slots":[{"bone":"arm","part":"hand"},{"name":"flash","bone":"arm","part":"","opacity":0}],
"animations":{
 "hit":{"duration":0.1,"bones":{"arm":{"rotate":[[0,0],[0.1,90]],"move":[[0,2,0],[0.1,4,8]],"scale":[[0.05,1,1],[0.1,2,0]]}},
        "slots":{"arm":{"part":[[0,"hand"],[0.06,"fist"]]},"flash":{"opacity":[[0,0],[0.1,1]]}}},
 "wait":{"duration":0.1,"bones":{}}}})";

// 0.05 is halfway through "hit". Rotation adds half of 90 to 20, and the move adds (2 + 4) / 2 = 3
// to x and 8 / 2 = 4 to y. Scale is at its first key, and the fist isn't due before 0.06.
TEST(FigureTest, KeysAddToThePoseAndRunEvenly) {
    std::string problem;
    const auto figure = Figure::read(kJson, kAtlas, problem);
    ASSERT_TRUE(figure) << problem;
    Pose pose = figure->setup;
    figure->apply(*figure->animation("hit"), 0.05f, pose);
    EXPECT_FLOAT_EQ(pose.bones[1].rotation, 20 + 45);
    EXPECT_FLOAT_EQ(pose.bones[1].x, 10 + 3);
    EXPECT_FLOAT_EQ(pose.bones[1].y, 5 + 4);
    EXPECT_FLOAT_EQ(pose.bones[1].scaleX, 1);
    EXPECT_FLOAT_EQ(pose.slots[1].opacity, 0.5f);
    EXPECT_EQ(pose.slots[0].part, 0);  // parts don't blend
    // Time 1 is past the last keys, whose values then hold. The pose still carries what the first
    // call added, so only scale and part are compared here.
    figure->apply(*figure->animation("hit"), 1, pose);
    EXPECT_FLOAT_EQ(pose.bones[1].scaleX, 2);
    EXPECT_EQ(pose.slots[0].part, 1);
}

// From 350 to 10 the short way is 20 degrees forward, and a quarter of it gives 355; the plain
// difference of -340 would give 265. The part stays that of the first pose at this weight.
TEST(FigureTest, ABlendTurnsTheShortWay) {
    Pose pose{{{0, 0, 350}}, {{1, 0}}};
    pose.blend({{{8, 0, 10}}, {{0, 1}}}, 0.25f);
    EXPECT_FLOAT_EQ(pose.bones[0].rotation, 355);
    EXPECT_FLOAT_EQ(pose.bones[0].x, 2);
    EXPECT_FLOAT_EQ(pose.slots[0].opacity, 0.75f);
    EXPECT_EQ(pose.slots[0].part, 0);
}

TEST(FigureTest, DamagedTextsAreRefusedWithAReason) {
    // Changes the first match in a copy of the good text. The old text must occur in it, since
    // replace throws when find comes back empty-handed.
    const auto with = [](const std::string& old, const std::string& text) {
        return std::string(kJson).replace(kJson.find(old), old.size(), text);
    };
    // Each reason is a word that the message must contain, so a refusal for some other cause fails
    // the test too.
    const struct {
        std::string json, atlas, reason;
    } cases[] = {
        {"", kAtlas, "JSON"},
        {kJson.substr(0, kJson.size() / 2), kAtlas, "JSON"},
        {"[]", kAtlas, "JSON"},
        {kJson, "", "picture"},
        {kJson, "figure.png\nhand 0 0 4", "hand"},
        {kJson, "figure.png\nhand 0 0 4 4\n", "fist"},
        {with("\"parent\":\"root\"", "\"parent\":\"arm\""), kAtlas, "arm"},  // its own parent
        {with("\"bone\":\"arm\"", "\"bone\":\"leg\""), kAtlas, "leg"},
        {with("\"flash\":{\"op", "\"smoke\":{\"op"), kAtlas, "smoke"},
        {with("[0.1,90]", "[0.1]"), kAtlas, "key"},
        {with("[0.1,90]", "\"x\""), kAtlas, "key"},
    };
    for (const auto& each : cases) {
        std::string problem;
        EXPECT_FALSE(Figure::read(each.json, each.atlas, problem)) << each.reason;
        EXPECT_NE(problem.find(each.reason), std::string::npos) << problem;
    }
}

class SkeletonTest : public EngineTest {
protected:
    // The files must be there before the skeleton is created from them. The picture is plain
    // white, with four bytes for each of its 8 by 4 pixels.
    void SetUp() override {
        EngineTest::SetUp();
        ASSERT_TRUE(writePng({8, 4, false, std::vector<uint8_t>(8 * 4 * 4, 255)}, folder() + "figure.png"));
        ASSERT_TRUE(writeFile(folder() + "figure.atlas", kAtlas));
        ASSERT_TRUE(writeFile(folder() + "figure.json", kJson));
        figure = Skeleton::create(folder() + "figure.json", folder() + "figure.atlas");
        ASSERT_TRUE(figure);
        scene->addChild(figure);
        // During the callback the track must still answer with the name of the animation that
        // ended.
        figure->onEnd = [this](int track, const std::string& name) {
            EXPECT_EQ(figure->animationName(track), name);
            log += name + std::to_string(track) + " ";
        };
    }
    // The fixture's reference goes before the engine is taken down, so the figure doesn't outlive
    // what it was made with.
    void TearDown() override {
        figure = nullptr;
        EngineTest::TearDown();
    }
    Ref<Skeleton> figure;
    std::string log;
};

// "hit" on track 0 is replaced halfway, so its end isn't told, and "wait" loops and has none to
// tell. A name the figure lacks returns false and leaves the track as it was. Only "hit" on track
// 1 runs out by itself.
TEST_F(SkeletonTest, OnlyNaturalEndsAreTold) {
    EXPECT_TRUE(figure->setAnimation(0, "hit", false));
    run(0.05f);
    EXPECT_TRUE(figure->setAnimation(0, "wait", true));
    EXPECT_TRUE(figure->setAnimation(1, "hit", false));
    EXPECT_FALSE(figure->setAnimation(0, "dance", false));
    run(1);
    EXPECT_EQ(log, "hit1 ");
    EXPECT_EQ(figure->animationName(0), "wait");
    EXPECT_FALSE(figure->isPlaying(1));
}

TEST_F(SkeletonTest, TheNextAnimationStartsWithoutAGap) {
    figure->onEnd = [this](int, const std::string& name) {
        log += name + " ";
        if (name == "hit") figure->setAnimation(0, "wait", false);
    };
    figure->setAnimation(0, "hit", false);
    frame();  // a new timer's first
    // "hit" takes 0.1 of the 0.15, and the remaining 0.05 must already count for "wait". That is
    // why another 0.05 completes its 0.1.
    director().step(0.15f);
    EXPECT_EQ(log, "hit ");
    director().step(0.05f);
    EXPECT_EQ(log, "hit wait ");
}

TEST_F(SkeletonTest, AnEndMayDestroyTheFigure) {
    figure->onEnd = [this](int, const std::string&) {
        figure->removeFromParent();
        figure = nullptr;
        log += "gone";
    };
    // Both tracks end in the same step. The first callback destroys the figure, so the second
    // track must not be told: "gone" appears once.
    figure->setAnimation(0, "hit", false);
    figure->setAnimation(1, "hit", false);
    run(1);
    EXPECT_EQ(log, "gone");
}

// Time off the stage doesn't count. A whole second passes there without an end, though the
// animation lasts 0.1, and it plays out once the figure is back.
TEST_F(SkeletonTest, ItPlaysOnWhenItsPopupComesBack) {
    figure->setAnimation(0, "hit", false);
    figure->removeFromParent();
    run(1);
    EXPECT_EQ(log, "");
    scene->addChild(figure);
    run(0.2f);
    EXPECT_EQ(log, "hit0 ");
}

TEST_F(SkeletonTest, TheGameMayDeliverTheText) {
    Skeleton::setTextSource([](const std::string& name) { return name == "loaded.json" ? kJson : ""; });
    EXPECT_TRUE(Skeleton::create("loaded.json", folder() + "figure.atlas"));
    // The source is shared by all skeletons, so it is taken away again before it can serve a later
    // test.
    Skeleton::setTextSource(nullptr);
}

TEST_F(SkeletonTest, AnUnreadableFigureIsNull) {
    ASSERT_TRUE(writeFile(folder() + "bad.json", "{"));
    expectWarning("bad.json, damaged");
    expectWarning("gone.json");
    // The damaged file is asked for twice though one warning is announced for it; each attempt
    // must still give null.
    for (const char* name : {"bad.json", "bad.json", "gone.json"}) {
        EXPECT_FALSE(Skeleton::create(folder() + name, folder() + "figure.atlas"));
    }
}

}  // namespace
