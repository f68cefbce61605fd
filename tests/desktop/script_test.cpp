// Scripts: what they may say, and that they do to the game what a player would.
#include "desktop/Script.h"

#include <filesystem>
#include <fstream>

#include "Classes/framework/GameApplication.h"
#include "engine/actions/Action.h"
#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/nodes/ClipNode.h"
#include "engine/nodes/Layer.h"
#include "engine/text/TextField.h"
#include "engine/widgets/ScrollView.h"
#include "tests/support/EngineTest.h"
#include "tests/support/PlayScript.h"

using namespace engine;

namespace {

// Checks both halves of the scripts: readScript, which turns a text into commands or returns an
// error, and the player that carries them out on a scene. The reader's tests need no engine.
// ScriptTest builds small scenes whose listeners write their touches into one string, plays a
// script with playScript or failureOf, and then compares what the scene received, how far the
// clock has moved or what the failure says.
TEST(ScriptReaderTest, SaysWhatIsWrongWithALine) {
    const std::pair<const char*, const char*> cases[] = {
        {"jump", "line 1, jump: there is no command jump"},
        {"\n# fine\n  wait", "line 3, wait: write wait SECONDS"},
        {"wait soon", "write wait SECONDS"},
        {"wait nan", "write wait SECONDS"},
        {"tap START", "write tap \"TEXT\" or tap X Y"},
        {"tap 1", "write tap"},
        {"until \"a\" \"b\"", "write until"},
        {"type \"abc", "no closing quote"},
        {"key enter", "write key back"},
        {"quit now", "write quit [CODE]"},
    };
    for (const auto& [script, error] : cases) {
        std::vector<ScriptCommand> commands;
        EXPECT_NE(readScript(script, commands).find(error), std::string::npos) << readScript(script, commands);
    }
}

TEST(ScriptReaderTest, ReadsTextsNumbersAndComments) {
    std::vector<ScriptCommand> commands;
    ASSERT_EQ(readScript("until \"say \\\"#1\\\"\" 2.5  # a comment\r\n\nshot my.png\n", commands), "");
    ASSERT_EQ(commands.size(), 2u);
    EXPECT_EQ(commands[0].text, "say \"#1\"");
    EXPECT_EQ(commands[0].numbers, std::vector<float>{2.5f});
    EXPECT_EQ(commands[1].text, "my.png");
    EXPECT_EQ(commands[1].line, 3);
}

class ScriptTest : public EngineTest {
protected:
    // A button that writes down its touches, with the time in frames of 1/60 s.
    Layer* button(const std::string& text, Point at) {
        Layer* layer = Layer::create({200, 60});
        layer->setPosition(at);
        layer->listenToTouches(
            {[=](Touch& touch) { return layer->containsWorldPoint(touch.location()) && note("down"); },
             [=](Touch&) { note("move"); }, [=](Touch&) { note("up"); }, [=](Touch&) { note("cancel"); }});
        Label* label = Label::create(text);
        label->setPosition(100, 30);
        layer->addChild(label);
        scene->addChild(layer);
        return layer;
    }

    // Returns true so that a down listener can write down a touch and claim it in one expression.
    bool note(const std::string& what) {
        touches += what + " ";
        return true;
    }

    std::string touches;
};

TEST_F(ScriptTest, ATapWaitsForWhatLiesOverItsTarget) {
    button("START", {100, 100});
    // Held by a Ref because removeSelf takes it off the scene, and the test still asks for its
    // parent afterwards.
    const Ref<Layer> spinner = Layer::create({1136, 640});
    std::string spinnerTouches;
    // It claims every touch, so a tap made during its one second would leave an up here instead of
    // reaching the button.
    spinner->listenToTouches({[&](Touch&) { return true; }, {}, [&](Touch&) { spinnerTouches += "up"; }, {}});
    spinner->run(sequence({delay(1), removeSelf()}));
    scene->addChild(spinner);
    playScript("tap \"START\"");
    EXPECT_EQ(touches, "down up ");
    EXPECT_EQ(spinnerTouches, "");
    EXPECT_EQ(spinner->parent(), nullptr);
}

TEST_F(ScriptTest, ATapWaitsUntilItsTargetStands) {
    Layer* moving = button("START", {0, 500});
    // The text is in sight from the start, so the final position shows that the tap waited out the
    // half second of movement.
    moving->run(moveTo(0.5f, {800, 100}));
    playScript("tap \"START\"");
    EXPECT_EQ(touches, "down up ");
    EXPECT_EQ(moving->position(), (Point{800, 100}));
}

TEST_F(ScriptTest, AFailureTellsTheCommandTheReasonAndTheScreen) {
    button("START", {100, 100});
    // Added after the button and as large as the screen, this layer claims every touch and is
    // never removed, so the tap cannot get through.
    scene->addChild(Layer::create({1136, 640}));
    scene->children().back()->listenToTouches({[](Touch&) { return true; }, {}, {}, {}});
    const std::string failure = failureOf("wait 1\ntap \"START\"");
    EXPECT_EQ(failure.find("line 2, tap \"START\": it lies under a Layer; on the screen: START; picture: "), 0u)
        << failure;
    // The message ends with the picture's path, which is all that follows the last space.
    const std::string picture = failure.substr(failure.rfind(' ') + 1);
    EXPECT_TRUE(std::filesystem::exists(picture)) << picture;
    EXPECT_NE(failureOf("until \"VICTORY\" 1").find("it did not come"), std::string::npos);
    EXPECT_NE(failureOf("gone \"START\" 1").find("it stayed"), std::string::npos);
    EXPECT_NE(failureOf("type \"a\"").find("no text field is open"), std::string::npos);
}

TEST_F(ScriptTest, PositionsAreDesignPixelsOnEveryScreen) {
    // A design of 1136 by 640 at this scale covers 2048 by 1153.8, as 1136 / 0.5546875 = 2048, and
    // lies in the middle of the frame's height. So 568, 0 lands at 568 / 0.5546875 = 1024 across
    // and (1536 - 1153.8) / 2 = 191.1 up.
    director().setFrameSize({2048, 1536});
    director().setContentScale(0.5546875f);
    director().setgSceneSize({2048, 1153.8028f});
    Point landed;
    scene->listenToTouches({[&](Touch& touch) {
                                landed = touch.location();
                                return false;
                            },
                            {},
                            {},
                            {}});
    playScript("tap 568 0");
    EXPECT_NEAR(landed.x, 1024, 0.1f);
    EXPECT_NEAR(landed.y, 191.1f, 0.1f);
}

TEST_F(ScriptTest, DragAndHoldTakeTheirTime) {
    Point last;
    scene->listenToTouches({[&](Touch&) { return note("down"); },
                            [&](Touch& touch) { last = touch.location(); },
                            [&](Touch&) { note("up"); },
                            {}});
    const double before = wallClock().now();
    playScript("drag 100 100 500 300 0.5\nhold 50 50 1");
    EXPECT_NEAR(wallClock().now() - before, 1.5, 0.1);
    EXPECT_EQ(last, (Point{500, 300}));
    EXPECT_EQ(touches, "down up down up ");
}

TEST_F(ScriptTest, TimeGoesOnWhileTheGameRests) {
    director().pause();
    const double before = wallClock().now();
    // The 2 s under pause and the 3 s in the background both have to pass, which makes 5.
    playScript("wait 2\nbackground\nwait 3\nforeground");
    EXPECT_NEAR(wallClock().now() - before, 5, 0.1);
    EXPECT_FALSE(director().isStopped());
}

TEST_F(ScriptTest, OnlyWhatCanBeReadCounts) {
    ScrollView* list = ScrollView::create({200, 100});
    list->setInnerSize({200, 1000});
    for (auto [text, y] : {std::pair{"in sight", 950.f}, {"far below", 500.f}}) {
        Label* row = Label::create(text);
        row->setPosition(100, y);
        list->container()->addChild(row);
    }
    scene->addChild(list);
    // The window now shows the heights 900 to 1000 of the inner 1000: the row at 950 is in its
    // middle, the one at 500 far below it.
    list->setContentOffset({0, -900});
    ClipNode* window = ClipNode::create(Size{100, 50});
    Label* passing = Label::create("gone by");
    // Its centre is 200 to the left of the clipping window but at 400, 425 on the screen, so only
    // the clipping hides it.
    passing->setPosition(-200, 25);
    window->addChild(passing);
    window->setPosition(600, 400);
    scene->addChild(window);
    // This text is hidden by its parent, the next by its own opacity.
    button("hidden", {500, 100})->setVisible(false);
    button("faded", {500, 200})->children()[0]->setOpacity(0);
    // The 0 gives gone no time to wait, so these texts must count as unreadable at once.
    playScript("until \"in sight\"\ngone \"far below\" 0\ngone \"gone by\" 0\ngone \"hidden\" 0\ngone \"faded\" 0");
}

TEST_F(ScriptTest, TypesAndGoesBack) {
    TextField* field = TextField::create("your name", {});
    field->setPosition(300, 300);
    scene->addChild(field);
    // type fails while no field is open, so the tap on the placeholder has to open this one first.
    scene->listenToTouches({[&](Touch&) { return field->attachWithIME(); }, {}, {}, {}});
    int back = 0;
    input().listenToKeys(scene, [&](Key key) { back += key == Key::back; });
    playScript("tap \"your name\"\ntype \"Anna\\n\"\nuntil \"Anna\"\nkey back");
    EXPECT_EQ(field->getString(), "Anna");
    EXPECT_TRUE(input().hasKeyboard(nullptr));
    EXPECT_EQ(back, 1);
}

TEST_F(ScriptTest, DumpsTheStageInDrawingOrder) {
    button("A \"b\"", {100, 100});
    // Order -1 draws it before the scene itself, so it comes first in the dump although its depth
    // is 1 and the scene's is 0.
    scene->addChild(Layer::create({30, 40}), -1);
    const std::string path = folder() + "stage.txt";
    playScript("dump " + path);
    std::ifstream file(path);
    std::string line, lines;
    // Three lines are compared in full. Of the label's line only the depth, the kind and the text
    // with its escaped quotes are checked, not the numbers after them.
    for (int i = 0; i < 3 && std::getline(file, line); ++i) lines += line + "\n";
    EXPECT_EQ(lines, "1 Layer \"\" 0 0 30 40\n0 Node \"\" 0 0 1136 640\n1 Layer \"\" 100 100 200 60\n");
    EXPECT_TRUE(std::getline(file, line) && line.find("2 Label \"A \\\"b\\\"\" ") == 0) << line;
}

}  // namespace
