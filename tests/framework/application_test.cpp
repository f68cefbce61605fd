// How the game fits itself to a screen, and what it does when the player leaves and comes back.
#include "Classes/framework/GameApplication.h"
#include "engine/app/Platform.h"
#include "engine/base/Notifications.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

// Runs the game application on a platform whose network can be changed, and checks how it scales
// to a screen and what it does on the way to the background and back. The engine is given the
// address of phone, so TearDown takes it back before the fixture ends.
class ApplicationTest : public EngineTest {
protected:
    struct Phone : Platform {
        int networkType() override { return network; }
        int network = 1;
    } phone;

    void SetUp() override {
        EngineTest::SetUp();
        setPlatform(&phone);
        gameApplication().setFirstScene(Node::create);
    }
    void TearDown() override {
        setPlatform(nullptr);
        EngineTest::TearDown();
    }
};

TEST_F(ApplicationTest, FitsTheGameAreaIntoEveryScreen) {
    struct Case {
        Size screen, game;
        float scale;
    };
    for (const Case& c : {Case{{2048, 1536}, {2048, 1153.8028f}, 0.5546875f},
                          Case{{2560, 1440}, {2556, 1440}, 0.4444444f}, Case{{2272, 1280}, {2272, 1280}, 0.5f}}) {
        // The scale is the larger of 1136 / width and 640 / height, and the game area is 1136 x
        // 640 divided by it. For 2048 x 1536 that is 0.5547 against 0.4167: full width, and 640 /
        // 0.5547 = 1153.8 in height.
        director().setFrameSize(c.screen);
        ASSERT_TRUE(application().launched());
        EXPECT_FLOAT_EQ(director().getgSceneSize().width, c.game.width);
        EXPECT_FLOAT_EQ(director().getgSceneSize().height, c.game.height);
        EXPECT_FLOAT_EQ(director().contentScale(), c.scale);
    }
}

TEST_F(ApplicationTest, ANewNetworkOnTheReturnBreaksTheConnection) {
    int broken = 0;
    notifications().observe(scene, "network_connection_error", [&](Object*) { ++broken; });
    application().enteredBackground();
    EXPECT_TRUE(director().isStopped());
    application().willEnterForeground();
    EXPECT_FALSE(director().isStopped());
    EXPECT_EQ(broken, 0);
    application().enteredBackground();
    // The network changes while the game is away; returning on the same one reported nothing.
    phone.network = 2;
    application().willEnterForeground();
    EXPECT_EQ(broken, 1);
}

}  // namespace
