// Text fields, typed into as a player does.
#include "Classes/ui/fields/KovMNTextFieldTTFLayer.h"
#include "Classes/ui/fields/KovSNTextFieldTTFLayer.h"
#include "engine/input/Input.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

constexpr float kFontSize = 26;
// A field of this size with its middle at x 500 reaches from 400 to 600, the limits that the tests
// below compare with.
constexpr Size kSize{200, 40};

class TextFieldTest : public EngineTest {
protected:
    // On the stage, with its middle at x 500.
    KovSNTextFieldTTFCursor* line(HAlign align = HAlign::left, float y = 300) {
        auto* const field = KovSNTextFieldTTFLayer::create("", kGameFont, kFontSize, kSize, align);
        field->setPosition(500, y);
        scene->addChild(field);
        // Tests work with the text inside the field, not the field itself, since it holds the
        // string, the rules and the caret.
        return field->getpTTFCursor();
    }

    // Hands over the text as one input, which matters because the rules accept or refuse an input
    // as a whole. The frame lets the field catch up before anything is checked.
    void type(const std::string& text) {
        input().textTyped(text);
        frame();
    }
    void backspace() {
        input().keyReleased(Key::backspace);
        frame();
    }

    // The caret's position is relative to the text, which shifts when it outgrows the box. Only in
    // world space can it be compared with the box.
    static Point caretOf(const TypedText* text) { return text->convertToWorldSpace(text->getpCursorTTF()->position()); }
};

// A refused input leaves the text as it was, without keeping the part that would have fitted.
TEST_F(TextFieldTest, RulesRefuseWholeInputs) {
    using Cursor = KovSNTextFieldTTFCursor;
    const struct {
        const char* name;
        // Lambdas that capture nothing turn into plain function pointers, so each row can carry
        // its own rule. The byte limit counts UTF-8: six Chinese characters take 18 bytes, so "ab"
        // fills 20 exactly and one more character would make 21. The number rule lets "1a" pass
        // but not "a1".
        void (*setRule)(Cursor* text);
        const char *before, *typed, *after;
    } cases[] = {
        {"the last character that fits", [](Cursor* text) { text->setnLimitFontCount(8); }, "七个字的人名字", "八",
         "七个字的人名字八"},
        {"one character too many", [](Cursor* text) { text->setnLimitFontCount(8); }, "七个字的人名字", "八九",
         "七个字的人名字"},
        {"the last byte that fits", [](Cursor* text) { text->setnLimitFontCount1(20); }, "六个字的名字", "ab",
         "六个字的名字ab"},
        {"one byte too many", [](Cursor* text) { text->setnLimitFontCount1(20); }, "六个字的名字", "七",
         "六个字的名字"},
        {"an emoji", [](Cursor*) {}, "hi", " \U0001F600", "hi"},
        {"a number", [](Cursor* text) { text->setbIsNumber(true); }, "4", "1a", "41a"},
        {"no number", [](Cursor* text) { text->setbIsNumber(true); }, "4", "a1", "4"},
        {"letters and digits over two lines", [](Cursor* text) { text->setbIsSimple(true); }, "", "ab\n12", "ab12"},
        {"letters with a space", [](Cursor* text) { text->setbIsSimple(true); }, "ab", "c d", "ab"},
        {"a password of other letters", [](Cursor* text) { text->setbIsPassword(true); }, "ab", "é", "ab"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        Cursor* const text = line();
        c.setRule(text);
        text->setString(c.before);
        // Each round adds another field at the same place, so the keyboard has to be given to the
        // new one.
        text->attachWithIME();
        type(c.typed);
        EXPECT_EQ(text->getString(), c.after);
    }
}

// An offer is text that the first accepted input replaces.
TEST_F(TextFieldTest, TheFirstThingTypedReplacesAnOfferButNothingElse) {
    KovSNTextFieldTTFCursor* const text = line();
    text->setnLimitFontCount(8);
    text->attachWithIME();
    text->offer("Ann Lees");
    // Neither refused input uses up the offer: one is an emoji, the other has nine characters
    // where eight are allowed.
    for (const char* refused : {"\U0001F600", "nine long"}) type(refused);
    EXPECT_EQ(text->getString(), "Ann Lees");
    // The offer already fills the limit, so "B" can only be accepted if the offer isn't counted.
    // After that, "ob" is appended as usual.
    type("B"), type("ob");
    EXPECT_EQ(text->getString(), "Bob");

    text->offer("Ann Lee");
    // Backspace turns the offer into ordinary text and shortens it to "Ann Le", so the letters
    // that follow are added to it.
    backspace(), type("e"), type("s");
    EXPECT_EQ(text->getString(), "Ann Lees");
}

TEST_F(TextFieldTest, TheKeyboardComesWithATapAndGoesInFourWays) {
    KovSNTextFieldTTFCursor *const text = line(), *const other = line(HAlign::left, 100);
    text->getpDefultFont()->setText("Your name");
    const Ref<Node> panel = Node::create();
    std::string heard;
    text->setpCallFuncND(panel, [&](bool isOpen) { heard += isOpen ? "open " : "closed "; });

    // A tap beside a field whose keyboard is closed must not report a closing.
    tap(100, 100);
    EXPECT_EQ(heard, "");
    const auto expectOpen = [&](bool isOpen) {
        // The exchange empties the record as it is read, so each check sees only what came since
        // the last one, and a callback that ran twice would fail.
        EXPECT_EQ(std::exchange(heard, ""), isOpen ? "open " : "closed ");
        EXPECT_EQ(text->getpCursorTTF()->isVisible(), isOpen);
        EXPECT_EQ(text->getpDefultFont()->isVisible(), !isOpen);
    };
    // The last way takes the field off the stage and has to stay last, as the loop taps the field
    // again for each round.
    const std::function<void()> closings[] = {[&] { tap(100, 100); }, [&] { type("\n"); },
                                              [&] { other->attachWithIME(); }, [&] { scene->removeAllChildren(); }};
    for (const auto& close : closings) {
        tap(590, 310);
        expectOpen(true);
        close();
        expectOpen(false);
    }
}

// The newline closes the keyboard, and the callback then removes the field while that field is
// still handling the input. The text must not be used after that.
TEST_F(TextFieldTest, AKeyboardCallbackMayCloseTheScreen) {
    KovSNTextFieldTTFCursor* const text = line();
    text->setpCallFuncND(scene, [&](bool isOpen) {
        if (!isOpen) scene->removeAllChildren();
    });
    text->attachWithIME();
    type("a\n");
    EXPECT_TRUE(scene->children().empty());
}

TEST_F(TextFieldTest, TheCaretBlinksButNotWhileSomebodyTypes) {
    KovSNTextFieldTTFCursor* const text = line();
    text->attachWithIME();
    run(0.4f);
    EXPECT_FALSE(text->getpCursorTTF()->isVisible());
    // Ten rounds of 0.15 seconds last far longer than the 0.4 after which an idle caret was
    // hidden, so each letter has to start the blinking anew.
    for (int i = 0; i < 10; ++i) {
        type("a");
        run(0.15f);
        EXPECT_TRUE(text->getpCursorTTF()->isVisible());
    }
}

TEST_F(TextFieldTest, TheCaretStandsBehindTheLastLetterAndInsideTheBox) {
    // Margins and tolerances are divided by the scale: a margin of 10 becomes 22.5 at 640 / 1440.
    for (const float scale : {1.0f, 640.0f / 1440}) {
        director().setContentScale(scale);
        for (const HAlign align : {HAlign::left, HAlign::center, HAlign::right}) {
            KovSNTextFieldTTFCursor* const text = line(align);
            text->attachWithIME();
            for (const char* added : {"", "W", "名字", "i ", "a longer", " text than the box holds"}) {
                type(added);
                SCOPED_TRACE(text->getString());
                // The right edge of the text, where the caret belongs for all three alignments.
                const float end = text->convertToWorldSpace({text->contentSize().width, 0}).x;
                EXPECT_NEAR(caretOf(text).x, end, 3 / scale);
                EXPECT_GT(caretOf(text).x, 400);
                EXPECT_LT(caretOf(text).x, 600 - 10 / scale);
                EXPECT_NEAR(caretOf(text).y, 300, 0.5f);
            }
            // The text is now wider than the box, so its beginning has moved out on the left while
            // the caret stayed inside.
            EXPECT_LT(text->convertToWorldSpace({0, 0}).x, 400);
            while (!text->getString().empty()) backspace();
            // With nothing typed, the caret waits at the margin of its side or in the middle: at
            // scale 1 that is 410, 500 or 590.
            const float empty = align == HAlign::left     ? 400 + 10 / scale
                                : align == HAlign::center ? 500
                                                          : 600 - 10 / scale;
            EXPECT_NEAR(caretOf(text).x, empty, 5 / scale);
        }
    }
}

// text is what is shown and getString what was typed. A letter is still readable after 0.8 seconds
// and hidden 0.3 later.
TEST_F(TextFieldTest, APasswordShowsOnlyTheLetterJustTyped) {
    KovSNTextFieldTTFCursor* const text = line();
    text->setbIsPassword(true);
    text->attachWithIME();
    type("a");
    run(0.8f);
    type("b");
    run(0.8f);
    EXPECT_EQ(text->text(), "*b");
    run(0.3f);
    EXPECT_EQ(text->text(), "**");
    type("c");
    backspace();
    // Removing the newest letter must not uncover the one before it.
    EXPECT_EQ(text->text(), "**");
    type("c");
    text->detachWithIME();
    // Losing the keyboard hides the last letter at once, without the wait.
    EXPECT_EQ(text->text(), "***");
    EXPECT_EQ(text->getString(), "abc");
}

TEST_F(TextFieldTest, SeveralLinesWrapAndScrollWithTheCaret) {
    // The edges of a box 100 high with its middle at y 300.
    constexpr float kBottom = 250, kTop = 350;
    auto* const field = KovMNTextFieldTTFLayer::create("", {200, 100}, kFontSize);
    field->setPosition(500, 300);
    scene->addChild(field);
    KovMNTextFieldTTFCursor* const text = field->getpTTFCursor();
    tap(500, 300);
    const float firstLine = caretOf(text).y;
    EXPECT_GT(firstLine, kTop - kFontSize);
    for (int i = 0; i < 40; ++i) {
        type("字");
        const Point caret = caretOf(text);
        EXPECT_TRUE(caret.x > 410 && caret.x < 590 && caret.y > kBottom && caret.y < kTop) << i;
    }
    EXPECT_GT(text->contentSize().height, 100);
    // The width leaves 10 free on either side, which is also why the caret has to stay between 410
    // and 590.
    EXPECT_LE(text->contentSize().width, 180);

    // Dragged back to its beginning, where a tap puts the caret between the nearest letters.
    press(500, 300);
    // Pulls down much further than the text is long, so that it stops at its beginning, 8 below
    // the upper edge.
    drag(500, -900);
    EXPECT_NEAR(text->convertToWorldSpace({0, text->contentSize().height}).y, kTop - 8, 0.5f);
    release(500, -900);
    const float letter = measureText("字", text->style()).width;
    // Scrolls back to the beginning first, as typing may have moved the text, and then lifts the
    // finger at the wanted spot. The place of the release decides where the caret goes.
    const auto tapFirstLine = [&](float letters) {
        press(500, 300);
        drag(500, -900);
        release(410 + letters * letter, firstLine);
    };
    tapFirstLine(2.4f);
    type("b");
    tapFirstLine(0.6f);
    type("a");
    // 2.4 letters round to the gap after the second and 0.6 to the gap after the first. The count
    // is in bytes: 3 + 1 + 3 + 1 = 8.
    EXPECT_EQ(text->getString().substr(0, 8), "字a字b");
    backspace();
    backspace();
    // The first two remove the "a" and the character before it; this one finds the caret at the
    // very beginning and changes nothing.
    backspace();
    EXPECT_EQ(text->getString().substr(0, 4), "字b");

    field->SetString("x");
    field->ResetStartCursor();
    type("a");
    EXPECT_EQ(field->getsAllText(), "ax");
    field->SetString("x");
    // SetString leaves the caret behind the new text, so this empties the field, and the hint can
    // show once the keyboard is gone.
    backspace();
    EXPECT_EQ(caretOf(text).y, firstLine);
    tap(100, 100);
    EXPECT_TRUE(text->getpDefultFont()->isVisible());
}

}  // namespace
