// The tree, its spaces and who gets a touch.
#include "engine/input/Input.h"
#include "engine/nodes/Layer.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

class NodeTest : public EngineTest {
protected:
    // A node that writes down what happens to it.
    struct Watched : Layer {
        bool init(std::string* log, std::string name) {
            this->log = log;
            setName(std::move(name));
            setContentSize({100, 100});
            return true;
        }
        void onEnter() override { *log += "+" + name(); }
        void onExit() override { *log += "-" + name(); }
        std::string* log = nullptr;
    };

    Node* watched(const char* name) { return make<Watched>(&log, name); }

    TouchListener listener(const char* name, bool claims, bool swallows) {
        return {[=](Touch&) {
                    log += name;
                    return claims;
                },
                [=](Touch&) { log += std::string(name) + "m"; }, [=](Touch&) { log += std::string(name) + "e"; },
                [=](Touch&) { log += std::string(name) + "c"; }, swallows};
    }

    std::string log;
};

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
    const Point tip = child->convertToWorldSpace({10, 0});
    EXPECT_NEAR(tip.x, 200, 0.001f);
    EXPECT_NEAR(tip.y, 110, 0.001f);
    const Point back = child->convertToNodeSpace(tip);
    EXPECT_NEAR(back.x, 10, 0.001f);
    EXPECT_NEAR(back.y, 0, 0.001f);
    parent->setScale(0);
    EXPECT_FALSE(child->containsWorldPoint({200, 100}));
}

TEST_F(NodeTest, TouchesGoFromTheTopDownToWhoSwallows) {
    for (auto [name, claims, swallows] :
         {std::tuple{"a", true, true}, {"b", true, true}, {"c", true, false}, {"d", false, true}}) {
        Node* node = watched(name);
        node->listenToTouches(listener(name, claims, swallows));
        scene->addChild(node);
    }
    log.clear();
    press(10, 10);
    EXPECT_EQ(log, "dcb");
    log.clear();
    drag(20, 20);
    release(20, 20);
    EXPECT_EQ(log, "cmbmcebe");
}

TEST_F(NodeTest, HiddenNodesGetNoTouchButKeepTheirEnd) {
    Node* parent = watched("p");
    Node* node = watched("n");
    parent->addChild(node);
    scene->addChild(parent);
    node->listenToTouches(listener("n", true, true));
    log.clear();
    press(10, 10);
    parent->setVisible(false);
    release(10, 10);
    EXPECT_EQ(log, "nne");
    press(10, 10);
    EXPECT_EQ(log, "nne");
}

TEST_F(NodeTest, ATouchIsCancelledWhenItsNodeLeaves) {
    Node* node = watched("n");
    scene->addChild(node);
    node->listenToTouches(listener("n", true, true));
    log.clear();
    press(10, 10);
    node->removeFromParent();
    release(10, 10);
    EXPECT_EQ(log, "nnc-n");
}

TEST_F(NodeTest, AListenerMayRemoveItself) {
    Node* node = watched("n");
    scene->addChild(node);
    node->listenToTouches({[=](Touch&) {
                               node->removeFromParent();
                               return true;
                           },
                           {},
                           {},
                           {}});
    press(10, 10);
    release(10, 10);
    EXPECT_TRUE(scene->children().empty());
}

}  // namespace
