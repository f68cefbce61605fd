// Frame animations by name, and where tips go.
#include "Classes/framework/loading/KovAnimationManager.h"
#include "Classes/framework/screens/ScreenHelpers.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

class ScreenHelpersTest : public EngineTest {};

TEST_F(ScreenHelpersTest, AnimationsAreSharedAndTheTableSetsTheirPace) {
    auto* const animations = KovAnimationManager::sharedInstance();
    // The table knows this animation, so its 0.08 wins over the 5 asked for here.
    Animation* const own = animations->animationWithName("Public_JuHua", 5);
    ASSERT_TRUE(own);
    EXPECT_EQ(own->frames().size(), 12u);
    EXPECT_FLOAT_EQ(own->delay(), 0.08f);
    Animation* const callers = animations->animationWithName("Main_Smoke_1", 5);
    ASSERT_TRUE(callers);
    EXPECT_EQ(callers->delay(), 5);
    // One object serves all callers, so asking with another delay changes the pace for those who
    // already hold it.
    EXPECT_EQ(animations->animationWithName("Main_Smoke_1", 6), callers);
    EXPECT_EQ(callers->delay(), 6);
    EXPECT_EQ(animations->spriteWithAnimationName("Guide_Effect")->frame()->name(), "Guide_Effect_1.png");
    expectWarning("NoSuchAnimation");
    EXPECT_EQ(animations->animationWithName("NoSuchAnimation", 1), nullptr);
}

TEST_F(ScreenHelpersTest, TipsGoWhereTheScreenHasRoom) {
    const Ref<Node> icon = Node::create(), tips = Node::create();
    icon->setContentSize({90, 90});
    const struct {
        Point icon;
        Size tips;
        Point expected;
    } cases[] = {
        {{600, 100}, {300, 200}, {300, 210}}, {{100, 100}, {300, 200}, {190, 210}},
        {{600, 500}, {300, 200}, {300, 280}}, {{100, 500}, {300, 200}, {190, 280}},
        {{600, 300}, {300, 500}, {300, 0}},   {{100, 300}, {300, 500}, {190, 0}},
    };
    // Tips stand left of an icon at 600 - 300 = 300, or right of it at 100 + 90 = 190. They go
    // above at 100 + 90 + 20 = 210, or below at 500 - 200 - 20 = 280. At a height of 500 neither
    // fits, and they start at 0.
    for (const auto& c : cases) {
        icon->setPosition(c.icon);
        tips->setContentSize(c.tips);
        AdjustTipsPosition(tips, icon);
        EXPECT_EQ(tips->position(), c.expected) << c.icon.x << " " << c.icon.y;
    }
    // Progress is capped at 1 but has no lower bound.
    EXPECT_EQ(G_GetProgressScale(150, 100), 1);
    EXPECT_EQ(G_GetProgressScale(-5, 100), -0.05f);
}

}  // namespace
