// What nodes do over time, in frames of any length.
#include "engine/actions/Action.h"

#include "engine/actions/Animation.h"
#include "engine/nodes/Sprite.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

class ActionTest : public EngineTest {
protected:
    Sprite* add() {
        Sprite* node = Sprite::create();
        scene->addChild(node);
        return node;
    }
    ActionRef note(const char* text) {
        return call([=] { log += text; });
    }
    std::string log;
};

TEST_F(ActionTest, SequencesPassTheirRestOn) {
    Node* node = add();
    node->run(
        sequence({moveTo(0.1f, {10, 0}), call([&] { log += "a"; }), moveBy(0.1f, {10, 5}), call([&] { log += "b"; })}));
    // The first move takes 0.1 s of the step and hands on 0.05 s, half of the second move: 10 + 5
    // = 15.
    director().step(0.15f);
    EXPECT_EQ(log, "a");
    EXPECT_NEAR(node->position().x, 15, 0.001f);
    director().step(0.05f);
    EXPECT_EQ(log, "ab");
    EXPECT_EQ(node->position(), (Point{20, 5}));
    EXPECT_FALSE(node->isRunningActions());
}

TEST_F(ActionTest, AnActionMayStopOrRemoveItsNode) {
    Node* stops = add();
    stops->run(sequence({call([&] {
                             log += "s";
                             stops->stopAllActions();
                         }),
                         call([&] { log += "!"; })}));
    Node* leaves = add();
    leaves->run(sequence({call([&] { log += "r"; }), removeSelf(), call([&] { log += "!"; })}));
    Node* ends = add();
    ends->run(forever(call([&] { log += "."; })));
    run(0.05f);
    // Three frames fit into 0.05 s and give three dots: an instant action repeated for ever runs
    // once a frame instead of hanging it. Both exclamation marks are missing because stopping or
    // removing the node cuts its sequence off.
    EXPECT_EQ(log, "sr...");
    EXPECT_EQ(scene->children().size(), 2u);
}

TEST_F(ActionTest, ActionsReachTheirTargets) {
    Node* node = add();
    node->setOpacity(100);
    node->run(together(
        {easeExponentialOut(moveTo(0.4f, {100, 50})), scaleTo(0.3f, 2, 3), rotateBy(0.2f, 90), fadeOut(0.4f)}));
    run(0.2f);
    EXPECT_EQ(node->rotation(), 90);
    EXPECT_GT(node->position().x, 90);
    EXPECT_EQ(node->opacity(), 50);
    run(0.2f);
    EXPECT_EQ(node->position(), (Point{100, 50}));
    EXPECT_EQ(node->scaleY(), 3);
    EXPECT_EQ(node->opacity(), 0);
}

TEST_F(ActionTest, CurvesPassTheirMiddleAndLandExactly) {
    const auto way = [] { return moveBy(1, {100, 0}); };
    // All start at (10, 0). Exponential out covers 1 - 2^-5 = 0.96875 of the way by the middle,
    // hence 106.875; easing in at a rate of 2 covers 0.25, hence 35.
    const struct {
        ActionRef action;
        Point halfway;
    } cases[] = {
        {easeExponentialOut(way()), {106.875f, 0}},
        {easeExponentialIn(way()), {13.125f, 0}},
        {easeIn(way(), 2), {35, 0}},
        {easeOut(way(), 2), {80.711f, 0}},
        {bezierBy(1, {0, 80}, {100, 80}, {100, 0}), {60, 60}},
        {bezierTo(1, {10, 80}, {110, 80}, {110, 0}), {60, 60}},
    };
    for (const auto& [action, halfway] : cases) {
        Node* node = add();
        node->setPosition(10, 0);
        node->run(action);
        director().step(0.5f);
        EXPECT_NEAR((node->position() - halfway).length(), 0, 0.01f) << halfway.x;
        director().step(0.6f);
        EXPECT_EQ(node->position(), (Point{110, 0}));
    }
}

TEST_F(ActionTest, TwoSlidesAtOnceBothCountAndOneCanBeStopped) {
    Node* node = add();
    node->run(moveBy(1, {100, 0}));
    Action* rise = node->run(sequence({moveBy(1, {0, 100}), note("!")}));
    run(0.5f);
    // The rise ends halfway at 50 and its note is never reached, while the slide goes on to 100.
    node->stop(rise);
    run(1);
    EXPECT_NEAR(node->position().x, 100, 0.01f);
    EXPECT_NEAR(node->position().y, 50, 0.01f);
    EXPECT_EQ(log, "");
}

TEST_F(ActionTest, EndlessActionsLoseNoTimeAlsoWhileHidden) {
    Node* node = add();
    node->setVisible(false);
    node->run(forever(sequence({rotateBy(0.25f, 15), note(".")})));
    run(0.9f);
    // 2 s in all make 8 rounds of 0.25 s, so 8 dots and 8 * 15 = 120 degrees. The first stretch
    // ends inside the fourth round, and this one long step has to finish it and play the rest.
    director().step(1.1f);
    EXPECT_EQ(log, "........");
    EXPECT_NEAR(node->rotation(), 120, 0.01f);
}

TEST_F(ActionTest, ACallThatPausesHoldsUpTheRestOfItsSequence) {
    Node* node = add();
    // Though a note takes no time, it must wait when the call before it has paused the node or the
    // director.
    node->run(sequence({call([=] { node->pauseTree(); }), note("a"), call([] { director().pause(); }), note("b")}));
    run(1);
    EXPECT_EQ(log, "");
    node->resumeTree();
    run(1);
    EXPECT_EQ(log, "a");
    director().resume();
    frame();
    EXPECT_EQ(log, "ab");
}

TEST_F(ActionTest, FramesFollowTheirSharedPaceAndTheLastOneStays) {
    Texture* texture = Texture::create({3, 1, false, std::vector<uint8_t>(12)});
    std::vector<Ref<SpriteFrame>> pictures;
    for (const float x : {0, 1, 2}) pictures.push_back(SpriteFrame::create(texture, {x, 0, 1, 1}));
    Animation* animation = Animation::create(pictures, 1, 2);
    Sprite* sprite = add();
    sprite->run(sequence({animate(animation), animate(nullptr), note("!")}));
    // Changed after the start: the running action has to take its pace from the shared animation,
    // not from a copy.
    animation->setDelay(0.2f);
    // Sampling begins 0.1 s in, the middle of a 0.2 s frame, to keep clear of the borders. Two
    // loops of three give 012012 up to 1.1 s; the step to 1.3 s passes the end, so the note comes
    // and picture 2 stays.
    director().step(0.1f);
    for (int i = 0; i < 7; ++i) {
        log += std::to_string(std::lround(sprite->frame()->rect().x));
        director().step(0.2f);
    }
    EXPECT_EQ(log, "012012!2");
}

}  // namespace
