// The tree, its hooks and its spaces.
#include "engine/nodes/Layer.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

class NodeTest : public EngineTest {
protected:
    // A node that writes down what happens to it.
    struct Watched : Layer {
        // The pointer leads to the fixture's log, so all watched nodes write into one string and
        // their order shows. The size of 100 by 100 is what the sums in the tests below rest on.
        bool init(std::string* log, std::string name) {
            this->log = log;
            setName(std::move(name));
            setContentSize({100, 100});
            return true;
        }
        void onEnter() override { *log += "+" + name(); }
        void onExit() override {
            *log += "-" + name();
            // The hook is emptied before it runs, so one that makes this node leave again isn't
            // called a second time.
            if (leaves) std::exchange(leaves, nullptr)();
        }
        std::function<void()> leaves;
        std::string* log = nullptr;
    };

    Watched* watched(const char* name) { return make<Watched>(&log, name); }

    std::string log;
};

// Children enter before their parent but leave after it. Adding to a parent that is off the stage
// runs no hook; adding to one on the stage runs it at once.
TEST_F(NodeTest, HooksRunWithTheTree) {
    const Ref<Node> parent(watched("p")), child(watched("c"));
    parent->addChild(child);
    EXPECT_EQ(log, "");
    scene->addChild(parent);
    EXPECT_EQ(log, "+c+p");
    parent->addChild(watched("d"));
    parent->removeFromParent();
    EXPECT_EQ(log, "+c+p+d-p-c-d");
}

// Lower z comes first, and equal z keeps the order of adding: c, b, e, a, d. Setting the same z
// again moves a behind d.
TEST_F(NodeTest, DrawingOrder) {
    for (auto [name, z] : {std::pair{"a", 1}, {"b", 0}, {"c", -1}, {"d", 1}, {"e", 0}})
        scene->addChild(watched(name), z);
    scene->childByName("a")->setZ(1);  // to the top of its height
    std::string order;
    for (const auto& child : scene->children()) order += child->name();
    EXPECT_EQ(order, "cbeda");
}

TEST_F(NodeTest, SpacesGoThroughScaleRotationAndAnchor) {
    const Ref<Node> parent(watched("p")), child(watched("c"));
    scene->addChild(parent);
    parent->addChild(child);
    parent->setPosition(200, 100);
    parent->setAnchor(0.5f, 0.5f);
    parent->setScale(2, -1);
    child->setPosition(50, 50);
    child->setRotation(90);  // clockwise: what points right now points down, and the mirrored parent turns that up
    // (10, 0) turns to (0, -10), which lands at (50, 40) in the parent. That is (0, -10) from the
    // parent's centre, scaled by (2, -1) to (0, 10), and so (200, 110) in the world.
    const Point tip = child->convertToWorldSpace({10, 0});
    EXPECT_NEAR(tip.x, 200, 0.001f);
    EXPECT_NEAR(tip.y, 110, 0.001f);
    const Point back = child->convertToNodeSpace(tip);
    EXPECT_NEAR(back.x, 10, 0.001f);
    EXPECT_NEAR(back.y, 0, 0.001f);
    // A scale of zero can't be inverted, so the way back from the world has no answer and the node
    // must contain no point.
    parent->setScale(0);
    EXPECT_FALSE(child->containsWorldPoint({200, 100}));
}

TEST_F(NodeTest, ABoundingBoxHoldsTheTurnedAndMirroredNode) {
    Node* node = watched("n");
    node->setPosition(200, 100);
    node->setScale(-2, 0.5f);
    // Width 100 times -2 reaches left from 200 to 0, and height 100 times 0.5 gives 50. Turned by
    // 90 degrees, the 200 stands upright from y 100.
    EXPECT_EQ(node->boundingBox(), (Rect{0, 100, 200, 50}));
    node->setRotation(90);
    EXPECT_NEAR(node->boundingBox().x, 200, 0.001f);
    EXPECT_NEAR(node->boundingBox().y, 100, 0.001f);
    EXPECT_NEAR(node->boundingBox().height, 200, 0.001f);
}

TEST_F(NodeTest, AnExitHookMayRearrangeTheTree) {
    Watched *parent = watched("p"), *first = watched("a"), *second = watched("b");
    parent->addChild(first);
    parent->addChild(second);
    scene->addChild(parent);
    log.clear();
    // The parent is still telling its children to leave when the second one is moved away. That
    // child must leave once and enter once, and not be told again by the parent's walk.
    first->leaves = [&] { scene->addChild(second); };
    parent->removeFromParent();
    EXPECT_EQ(log, "-p-a-b+b");
    EXPECT_TRUE(second->isOnStage());

    // Here the node adds itself again from within its own removal; it must end up in the scene
    // once, not twice or lost.
    second->leaves = [&] { scene->addChild(second); };
    second->removeFromParent();
    EXPECT_EQ(second->parent(), scene);
    EXPECT_EQ(scene->children().size(), 1u);
}

}  // namespace
