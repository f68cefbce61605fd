// What the game tells and asks its player, answered with real taps.
#include "Classes/framework/Features.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/boxes/KovErrorBox.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/boxes/Panel.h"
#include "Classes/ui/boxes/PanelButton.h"
#include "Classes/ui/boxes/ShowErrcode.h"
#include "Classes/ui/guide/KovGuideMenuItem.h"
#include "Classes/ui/widgets/KovLabelMoving.h"
#include "desktop/Stage.h"
#include "errorcode.pb.h"
#include "tests/support/GameTest.h"
#include "tests/support/PlayScript.h"

using namespace engine;

namespace {

// Puts a plain scene and view under the boxes and keeps a log of their answers. Tests tap through
// playScript and compare the log, where order and missing words show which handlers ran.
class BoxesTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        scenes().pushScene(make<KovBaseScene>(KovLayerIndex::mainScene));
        scenes().pushView(make<KovBaseView>(KovLayerIndex::mainView));
    }

    // Bound to the scene, so the word is written as long as that lives. The space after it keeps
    // answers apart.
    GuardedCall write(const std::string& what) {
        return {scene, [=] { log += what + " "; }};
    }
    static int shown(const std::string& words) {
        int count = 0;
        for (const StageItem& item : readStage()) count += item.text == words;
        return count;
    }

    std::string log;
};

TEST_F(BoxesTest, AnAnswerClosesTheBoxAndMayOpenTheNext) {
    // Runs as the first box's answer and opens another from there, so one box closes while the
    // next opens.
    const auto again = [&] {
        log += "yes ";
        KovSelectBox::create("Really?", write("really"), write("no"));
    };
    KovSelectBox::create("Sell the tank?", {scene, again});
    playScript(R"(
        until "Sell the tank?"
        tap "OK"
        gone "Sell the tank?"
        wait 0.5
        shot next.png
        tap "Cancel"
        gone "Really?"
    )");
    EXPECT_EQ(log, "yes no ");
    EXPECT_FALSE(scenes().getCurrentPopupLayer());
    EXPECT_FALSE(scenes().IsBlockState());
}

TEST_F(BoxesTest, NoMessageCanBreakItsBox) {
    // Left is what is sent, right what must be read. Markup, entities and format signs stay as
    // typed, and a cut UTF-8 character doesn't spoil the rest. A null character drops out; without
    // the explicit length 3 it would end the string before the test began.
    const std::string cases[][2] = {
        {"Anna <3 Bert & Co", "Anna <3 Bert & Co"},
        {"</Label></Menu>", "</Label></Menu>"},
        {"100%s %d %n", "100%s %d %n"},
        {"two\nlines", "two\nlines"},
        {"]]> &nothing;", "]]> &nothing;"},
        {"a &lt; b", "a &lt; b"},
        {"cut \xE4\xB8", "cut \xE4\xB8"},
        {std::string("a\0b", 3), "ab"},
        {"a&#0;b&#65;\x01", "a&#0;b&#65;\x01"},
    };
    for (const auto& [message, words] : cases) {
        KovErrorBox::show(message, write("ok"));
        run(0.5f);
        EXPECT_EQ(shown(words), 1) << words;
        playScript("tap \"OK\"\ngone \"OK\"");
    }
    EXPECT_EQ(log, "ok ok ok ok ok ok ok ok ok ");
}

TEST_F(BoxesTest, NoWordStandsAloneInTheLastLine) {
    const std::string others = "The server doesn't answer (12). Please log in", all = others + " again.";
    KovErrorBox::show(all, {});
    run(0.5f);
    for (const StageItem& item : readStage()) {
        if (item.text != all) continue;
        const Label& words = dynamic_cast<const Label&>(*item.node);
        EXPECT_EQ(words.lineCount(), 2);
        // If the second line held just "again.", the message without it would fit on one line and
        // count 1.
        EXPECT_EQ(Label::create(others, words.style())->lineCount(), 2);
        return;
    }
    FAIL() << "no words";
}

TEST_F(BoxesTest, NothingCoversAnError) {
    // A load, a click blocker and the network wait are up before the error, and its button must
    // still take a tap. "loaded" is missing from the log even a second later: the error has ended
    // the load.
    scenes().StartLoading(scene, write("loaded"), {"Image/Login/Login_BG.png"}, false, true);
    scenes().pushModalLayer(KovBaseModalLayer::create(KovLayerIndex::clickBlocker, true));
    scenes().SetWaitNetLayer(true);
    run(0.2f);
    KovErrorBox::show("The server is closed.", write("ok"));
    playScript("until \"The server is closed.\"\nwait 1\nshot error.png\ntap \"OK\"\nwait 1");
    EXPECT_EQ(log, "ok ");
}

TEST_F(BoxesTest, NewsEndsNoLoad) {
    scenes().StartLoading(scene, write("loaded"), {"Image/Login/Login_BG.png"}, true, true);
    run(0.2f);
    // Unlike `show`, `inform` lets the load go on, so "loaded" is written before the news is
    // answered.
    KovErrorBox::inform("You have received gold.", write("ok"));
    playScript("tap \"OK\"\ngone \"OK\"");
    EXPECT_EQ(log, "loaded ok ");
}

TEST_F(BoxesTest, AnEndlessMessageLeavesItsButtonOnTheScreen) {
    // Makes 41 lines; the tap can reach the button only if it is still on the screen.
    KovErrorBox::show("a" + std::string(40, '\n') + "z", write("ok"));
    playScript("tap \"OK\"\ngone \"OK\"");
    EXPECT_EQ(log, "ok ");
}

TEST_F(BoxesTest, APanelThatCannotBeBuiltCanBeLeftAndBuysNothing) {
    const auto closing = [this](const char* what) { return Panel::closing(UiSound::ok, write(what)); };
    // The markup lacks its closing tag, so a box with an OK button stands in for the panel. That
    // button calls the handler of closeButton or okButton; with buyButton and sellButton alone it
    // closes the box and calls neither.
    const struct {
        Panel::Handlers handlers;
        const char* expected;
    } cases[] = {
        {{{"buyButton", closing("buy")}, {"closeButton", closing("close")}}, "close "},
        {{{"buyButton", closing("buy")}, {"sellButton", closing("sell")}}, ""},
        {{{"okButton", closing("ok")}}, "ok "},
    };
    for (const auto& test : cases) {
        expectWarning("markup can't be read");
        openPanel(KovLayerIndex::reward, {"<Layer>"}, test.handlers);
        playScript("tap \"OK\"\ngone \"OK\"");
        EXPECT_EQ(std::exchange(log, {}), test.expected);
        EXPECT_FALSE(scenes().getCurrentPopupLayer());
    }
}

TEST_F(BoxesTest, APanelHearsOfItsButtonsAndOfTapsAroundIt) {
    expectWarning("misspelt");
    openPanel(KovLayerIndex::reward,
              markup(R"(<Layer width="400" height="300">%s</Layer>)", centredButton("go", kGoldButton, "GO")),
              {{"go", [this](Panel&) { log += "go "; }}, {"misspelt", {}}, {Panel::kOutside, Panel::closing()}});
    // Centred on 1136 x 640, the panel spans 368 to 768 across and 170 to 470 up. The tap at 380
    // 460 is just inside and closes nothing, so "GO" can be tapped again; 360 is outside and
    // closes it.
    playScript("tap \"GO\"\ntap 380 460\nwait 1\ntap \"GO\"\ntap 360 460\ngone \"GO\"");
    EXPECT_EQ(log, "go go ");
}

TEST_F(BoxesTest, NobodyIsCalledWhoHasGone) {
    Ref<Node> owner = Node::create();
    KovSelectBox::create("Sell the tank?", {owner, write("yes")});
    // Drops the last reference. The scene, to which the inner call is bound, still lives, so the
    // lost owner alone silences the answer; the box closes all the same.
    owner = nullptr;
    playScript("until \"Sell the tank?\"\ntap \"OK\"\ngone \"Sell the tank?\"");
    EXPECT_EQ(log, "");
}

TEST_F(BoxesTest, ACaptionRisesAndIsGone) {
    // Waits 0.5 s, then rises by 100 within 1 s. At 0.4 it can't be seen, at 1.0 it is halfway,
    // near 50, and at 1.6, past its end at 1.5, it is gone. The weak reference shows that without
    // keeping it alive.
    const Weak<Label> caption = KovLabelMoving::create("+120", {}, 0.5f, 100, 1);
    scene->addChild(caption.get());
    run(0.4f);
    EXPECT_EQ(caption->opacity(), 0);
    run(0.6f);
    EXPECT_EQ(caption->opacity(), 255);
    EXPECT_NEAR(caption->position().y, 50, 4);
    run(0.6f);
    EXPECT_FALSE(caption);
}

TEST_F(BoxesTest, TheTutorialCanPointAtTheYesButton) {
    const Panel* const box = KovSelectBox::create("Fight?", {});
    run(1);
    EXPECT_EQ(box->content().get<KovGuideMenuItem>("okButton")->getnMenuId(), 1340095);
}

TEST_F(BoxesTest, RefusalsShowTheWayToWhatIsMissing) {
    // With these hooks replaced, the log shows where a refusal leads: OK on missing coins calls
    // the first, while showGoToStamina calls the second at once, with no tap between.
    features().dollarFactory = write("factory");
    features().buyStamina = write("stamina");
    EXPECT_EQ(showErrcode(RuvEntity::Character_LessCoin), RuvEntity::Character_LessCoin);
    playScript("until \"" + text("Lack_Of_Coin") + "\"\ntap \"OK\"\ngone \"OK\"");
    KovSelectBox::showGoToStamina();
    EXPECT_EQ(log, "factory stamina ");

    showErrcode(RuvEntity::Character_LessGold);
    playScript("wait 0.5\nshot gold.png\ntap \"Recharge\"\nuntil \"尚未开放\"\ngone \"Recharge\"");
    KovSelectBox::showGoToVIP("VIP 5 can.");
    playScript("tap \"See VIP\"\nuntil \"尚未开放\"\ngone \"VIP 5 can.\"");
}

TEST_F(BoxesTest, OtherRefusalsPassByThemselves) {
    showErrcode(static_cast<RuvEntity::ErrorCode>(2));
    showErrcode(static_cast<RuvEntity::ErrorCode>(987654));
    KovWarningBox::show("Your bag is full.");
    const std::vector<std::string> messages = {"This player is offline.", "Something went wrong (987654).",
                                               "Your bag is full."};
    // All three are there at 0.9 s and gone at 1.1 s, so a later one doesn't push out an earlier.
    // The code 987654 has no text of its own and is shown by its number.
    run(0.9f);
    for (const std::string& message : messages) EXPECT_EQ(shown(message), 1) << message;
    run(0.2f);
    for (const std::string& message : messages) EXPECT_EQ(shown(message), 0) << message;
}

}  // namespace
