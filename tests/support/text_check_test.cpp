// The check that every picture's texts go through: it finds what a player would, and nothing else.
#include <gtest/gtest-spi.h>

#include <functional>

#include "Classes/framework/screens/KovDeviceLayer.h"
#include "Classes/framework/screens/Mask.h"
#include "engine/actions/Action.h"
#include "engine/nodes/ClipNode.h"
#include "engine/nodes/NineSlice.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"
#include "tests/support/EngineTest.h"
#include "tests/support/PlayScript.h"
#include "tests/support/TextCheck.h"

using namespace engine;

namespace {

// By the left end of its middle line.
template <class Kind>
Kind* put(Node* parent, Kind* node, float x, float y, int z = 0) {
    node->setAnchor(0, 0.5f);
    node->setPosition(x, y);
    parent->addChild(node, z);
    return node;
}

Label* say(Node* parent, const std::string& words, float x = 100, float y = 100) {
    return put(parent, Label::create(words), x, y);
}

BitmapLabel* digits(Node* parent, const std::string& number, float x, float y) {
    return put(parent, BitmapLabel::create("Image/Public/HurtNumber/shuzi5.fnt", number), x, y);
}

// Over the place where `say` writes.
void panel(Node* parent, int z) {
    // The ground spans 80 to 380 across and 50 to 150 up, and "Tips" at 20, 50 within it lands on
    // 100, 100, where `say` writes by default. Its letters cross those below, and the ground alone
    // can excuse that.
    NineSlice* const ground = NineSlice::create("Image/Public/BG/Public_ShuoMingKuang.png");
    ground->setContentSize({300, 100});
    say(put(parent, ground, 80, 100, z), "Tips", 20, 50);
}

template <class Kind>
Kind* added(Node* parent, Kind* node) {
    return parent->addChild(node), node;
}

// Cuts each sentence before " at ", because the place of a letter hangs on the font. A sentence
// without a place stays whole, since a failed find gives npos. The words a test writes mustn't
// contain " at " themselves.
std::string faults() {
    std::string all;
    for (const TextFault& fault : findTextFaults()) all += fault.what.substr(0, fault.what.find(" at ")) + ";";
    return all;
}

using TextCheckTest = EngineTest;

TEST_F(TextCheckTest, KnowsIdsAndPlaceholdersFromWords) {
    // Null stands for words that must pass. Some of them come close to a fault: "Compose" has one
    // capital, and the percent signs in "10% faster, 5% damage" are followed by spaces.
    const char *const id = "is a bare text id", *const place = "holds an unfilled placeholder";
    const std::pair<std::string, const char*> cases[] = {
        {"PDL_Text4", id},      {"Owned: Tips_Format_2", id},
        {"NoSuchText", id},     {"CONFIRM", id},
        {"Lv.%d", place},       {"%s is closed", place},
        {"in %02d min", place}, {"%.1f MB", place},
        {"10%% more", place},   {"VIP", nullptr},
        {"Compose", nullptr},   {"10% faster, 5% damage", nullptr},
        {"100%", nullptr},      {"尚未开放", nullptr},
    };
    for (const auto& [words, fault] : cases) {
        // The cases share one scene; a text left over would add its fault to the next.
        scene->removeAllChildren();
        say(scene, words);
        EXPECT_EQ(faults(), fault ? '"' + words + "\" " + fault + ";" : "");
    }
}

TEST_F(TextCheckTest, JudgesByTheInkOfWhatRestsOnTop) {
    const char *const cut = R"("Tank" is cut by the screen's edge;)", *const both = R"("Drone" overlaps "Tank";)";
    const auto pair = [](Node* on) { say(on, "Tank"), say(on, "Drone", 120, 104); };
    const struct {
        const char* name;
        std::function<void(Node*)> build;
        const char* faults;
    } cases[] = {
        {"over the right edge", [](Node* on) { say(on, "Tank", 1110); }, cut},
        {"under the lower edge", [](Node* on) { say(on, "Tank", 100, 2); }, cut},
        {"only the box over the edge",
         [](Node* on) {
             // The box reaches from 1000 to 1400, past the edge, while the letters stay on the
             // screen.
             say(on, "Tank", 1000)->setBox({400, 0});
         },
         ""},
        {"scaled over the edge", [](Node* on) { say(on, "Tank", 1000)->setScale(4); }, cut},
        {"two labels", pair, both},
        {"only their boxes",
         [](Node* on) {
             // The box of "Tank" runs on to 500 and so over "Drone" at 200; their letters stay
             // apart.
             say(on, "Tank")->setBox({400, 0}), say(on, "Drone", 200);
         },
         ""},
        {"lines set close", [](Node* on) { say(on, "Tank"), say(on, "Drone", 100, 121); }, ""},
        {"digits", [](Node* on) { say(on, "Tank"), digits(on, "88", 110, 100); }, R"("88" overlaps "Tank";)"},
        {"only the digits' boxes", [](Node* on) { digits(on, "88", 100, 100), digits(on, "99", 100, 138); }, ""},
        {"hidden", [](Node* on) { say(on, "Tank"), say(on, "PDL_Text4")->setVisible(false); }, ""},
        {"pale for good", [](Node* on) { say(on, "Tank"), say(on, "Drone")->setOpacity(128); }, both},
        {"clipped by a list",
         [](Node* on) {
             // The list's window spans 950 to 1050. Its text starts at 960 and would run on over
             // "Drone" at 1060, but letters past 1050 leave no ink.
             say(on, "Drone", 1060, 100);
             Node* const list = put(on, ClipNode::create(Size{100, 100}), 950, 100);
             say(list, "A tank that is too long for its list", 10, 50);
         },
         ""},
        {"within a list",
         [&](Node* on) {
             pair(added(on, ClipNode::create(Size{400, 400})));
         },
         both},
        {"flying",
         [](Node* on) {
             say(on, "Tank", 1000), digits(on, "8888888", 1000, 100)->run(moveBy(1, {0, 90}));
         },
         ""},
        {"on something that fades",
         [&](Node* on) {
             // The labels run nothing themselves. Their parent does, and as an empty node it can't
             // cover the game area, so it counts as under way even during the delay.
             Node* const banner = added(on, Node::create());
             pair(banner);
             banner->run(sequence({delay(1), fadeOut(1)}));
         },
         ""},
        {"an id that flies", [](Node* on) { say(on, "EM_Desc9")->run(fadeOut(1)); },
         R"("EM_Desc9" is a bare text id;)"},
        {"on a screen that keeps time",
         [&](Node* on) {
             // This one runs an action too, but it covers the game area at full opacity, so its
             // texts are at rest.
             Node* const screen = added(on, Layer::create({1136, 640}));
             pair(screen);
             screen->run(delay(3));
         },
         both},
        {"below a popup", [&](Node* on) { pair(on), added(on, createMask(true)), say(on, "Medic"); }, ""},
        {"in a popup", [&](Node* on) { say(on, "Medic"), added(on, createMask(true)), pair(on); }, both},
        {"below a clear mask", [&](Node* on) { pair(on), added(on, createMask(false)); }, both},
        {"below a raised panel", [](Node* on) { say(on, "Tank"), panel(on, 1); }, ""},
        {"below tips",
         [](Node* on) {
             // The panel has the same z as "Tank"; its ground excuses the overlap because both are
             // children of a KovDeviceLayer. The last case does the same in the plain scene and is
             // blamed.
             Node* const device = added(on, KovDeviceLayer::create(1136, 640));
             say(device, "Tank"), panel(device, 0);
         },
         ""},
        {"into its neighbour", [](Node* on) { say(on, "Tank"), panel(on, 0); }, R"("Tips" overlaps "Tank";)"},
    };
    // No time passes between building and judging: an action counts because it runs, not by how
    // far it has come.
    for (const auto& one : cases) {
        scene->removeAllChildren();
        one.build(scene);
        EXPECT_EQ(faults(), one.faults) << one.name;
    }
}

TEST_F(TextCheckTest, APictureFailsTheTestUnlessItsFaultWasAnnounced) {
    say(scene, "Lv.%d");
    // Expects exactly one failure, with these words in it; the same shot passes once a piece of
    // the text has been announced.
    EXPECT_NONFATAL_FAILURE(playScript("shot level.png"), R"(level.png: "Lv.%d" holds)");
    allowText("Lv.");
    playScript("shot level.png");
}

}  // namespace
