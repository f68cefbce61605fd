// Measures of texts, which every screen's layout stands on, and typing.
#include <cmath>

#include "desktop/Surface.h"
#include "engine/draw/Renderer.h"
#include "engine/input/Input.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/TextField.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

class TextTest : public EngineTest {
protected:
    // A width of zero sets no limit, so lines then break only where the text says so.
    static TextStyle style(float size, float width = 0) {
        TextStyle style;
        style.size = size;
        style.box.width = width;
        return style;
    }
};

TEST_F(TextTest, EverySetterLeavesTheSizeRight) {
    Label* label = Label::create("Guild", style(22));
    const Size small = label->contentSize();
    EXPECT_GT(small.width, 30);
    EXPECT_GE(small.height, 22);
    // Layout code may measure without making a label, so both ways must agree exactly.
    EXPECT_EQ(measureText("Guild", style(22)), small);

    label->setText("Guild war");
    EXPECT_GT(label->contentSize().width, small.width);
    label->setText("Guild\nGuild");
    // Two equal lines are as wide as one and twice as high.
    EXPECT_EQ(label->contentSize(), (Size{small.width, 2 * small.height}));
    label->setText("Guild");
    label->setStyle(style(44));
    EXPECT_NEAR(label->contentSize().width, 2 * small.width, 2);
    // A box replaces the measured size, whatever the text needs. Emptying it brings the measured
    // size back, which for an empty text is zero in both directions.
    label->setBox({300, 100});
    EXPECT_EQ(label->contentSize(), (Size{300, 100}));
    label->setBox({});
    label->setText("");
    EXPECT_EQ(label->contentSize(), Size{});
}

// At a content scale of 0.5 a design pixel is two units. Kerning of 3 adds 6 at each of the four
// gaps in "abcde", and two lines of 50 make 200.
TEST_F(TextTest, KerningAndLineHeightAreDesignPixels) {
    TextStyle spaced = style(40);
    spaced.kerning = 3;
    spaced.lineHeight = 50;
    director().setContentScale(0.5f);
    const Size plain = measureText("abcde", style(40)), wide = measureText("abcde\nf", spaced);
    EXPECT_NEAR(wide.width - plain.width, 4 * 6, 1);  // between the letters, not behind the last
    EXPECT_EQ(wide.height, 200);
}

// The outline goes round the text, so 3 on either side adds 6 to both width and height.
TEST_F(TextTest, OutlinesTakeRoom) {
    TextStyle outlined = style(30);
    outlined.outline = 3;
    const Size plain = measureText("i", style(30)), rimmed = measureText("i", outlined);
    EXPECT_NEAR(rimmed.width, plain.width + 6, 1);
    EXPECT_EQ(rimmed.height, plain.height + 6);
}

TEST_F(TextTest, WhereLinesBreak) {
    // The spare unit keeps rounding from breaking a line of six figures, yet is too little for a
    // seventh.
    const float wide = measureText("000000", style(20)).width + 1;  // six figures
    struct Case {
        const char* text;
        int lines;
    };
    // A space at the end of a line takes no room, so "000000 " stays whole. A word too long for
    // the box is cut, 13 figures into 6, 6 and 1. An empty line counts, also behind a last line
    // break, but an empty text has none.
    for (const auto& [text, lines] : {Case{"000000", 1},
                                      {"000 000", 2},
                                      {"000000 ", 1},
                                      {"000 000 00000", 3},
                                      {"0000000000000", 3},
                                      {"0\n\n0", 3},
                                      {"0\n", 2},
                                      {"", 0}}) {
        const Label* label = Label::create(text, style(20, wide));
        EXPECT_EQ(label->lineCount(), lines) << text;
        // With a box width set, the label is as wide as the box, however short its lines are.
        EXPECT_EQ(label->contentSize().width, wide);
    }
    // Between Chinese characters, but no line begins with a full stop.
    const float three = measureText("战战战", style(20)).width;
    EXPECT_EQ(Label::create("战战战战战战", style(20, three))->lineCount(), 2);
    // Three characters fit in a line, so the full stop would begin the second. The character
    // before it moves down too, which makes lines of two, three and one.
    EXPECT_EQ(Label::create("战战战。战战", style(20, three))->lineCount(), 3);
    // A text fits into the width that it was measured at; the narrowest box still takes a letter a line.
    const std::string sentence = "The tower holds twelve floors.";
    EXPECT_EQ(Label::create(sentence, style(21.3f, measureText(sentence, style(21.3f)).width))->lineCount(), 1);
    EXPECT_EQ(Label::create("abc", style(20, 1))->lineCount(), 3);
}

// The default font and "ZhunYuan" must measure alike. A font file that can't be found gives no
// label and a size of zero, not a substitute.
TEST_F(TextTest, FontsByName) {
    EXPECT_EQ(measureText("x", style(20)), measureText("x", [] {
                  TextStyle s = style(20);
                  s.font = "ZhunYuan";
                  return s;
              }()));
    expectWarning("Data/NoSuchFont.ttf");
    TextStyle missing;
    missing.font = "Data/NoSuchFont.ttf";
    EXPECT_EQ(Label::create("x", missing), nullptr);
    EXPECT_EQ(Label::create("x", missing), nullptr);  // told once
    EXPECT_EQ(measureText("x", missing), Size{});
}

// Texts may be cut within a character or hold stray bytes and control characters; a label must
// come of them all the same.
TEST_F(TextTest, DamagedTextHarmsNothing) {
    for (const char* text : {"\xE6\x88", "\xFF\xFE", "a\x80z", "\xF0\x9F\x98\x80", "\r\t\x01"}) {
        EXPECT_NE(Label::create(text, style(20, 50)), nullptr);
    }
}

class DrawnTextTest : public TextTest {
protected:
    void SetUp() override {
        TextTest::SetUp();
        std::string error;
        // The renderer draws into this surface, so the surface is opened first, and a failure to
        // open it ends the setup before a renderer is made.
        surface = openOffscreen(80, 60, {}, error);
        ASSERT_TRUE(surface) << error;
        renderer = std::make_unique<Renderer>(80, 60, true);

        TextStyle look = style(30);
        // Pure green letters with a pure red outline let a test tell the two apart by colour
        // channel.
        look.color = {0, 255, 0};
        look.outline = 2;
        look.outlineColor = {255, 0, 0};
        label = Label::create("gap", look);
        scene->addChild(label);
    }
    // The renderer goes before the surface it needs, and both go before the engine.
    void TearDown() override {
        renderer = nullptr;
        surface = nullptr;
        TextTest::TearDown();
    }
    Image drawAt(float x, float y) {
        label->setPosition(x, y);
        renderer->draw(*scene);
        return renderer->read();
    }

    std::unique_ptr<Surface> surface;
    std::unique_ptr<Renderer> renderer;
    Ref<Label> label;
};

TEST_F(DrawnTextTest, LettersAreSharpAndWhole) {
    const Image whole = drawAt(40, 30);
    // Both positions round to the same whole pixel, (40, 30), so the pictures must be equal to the
    // byte. Drawn in between, the letters would blur.
    EXPECT_EQ(whole.pixels, drawAt(40.3f, 29.8f).pixels);
    const Size size = label->contentSize();
    int green = 0, red = 0, outside = 0;
    for (int i = 0; i < 80 * 60; ++i) {
        const uint8_t* pixel = &whole.pixels[static_cast<size_t>(i) * 4];
        // The remainder is the column and the quotient the row. 39.5 and 29.5 measure from the
        // middle of each pixel to the label's centre at (40, 30), with a small margin for the rim.
        const bool isInside =
            std::abs(i % 80 - 39.5f) < size.width / 2 + 2 && std::abs(i / 80 - 29.5f) < size.height / 2 + 1;
        // The bound of 250 leaves out the blended edges and counts only pixels of full colour.
        green += pixel[1] > 250;
        red += pixel[0] > 250;
        outside += !isInside && (pixel[0] || pixel[1]);
    }
    EXPECT_GT(green, 100);
    EXPECT_GT(red, green);
    EXPECT_EQ(outside, 0);
}

TEST_F(DrawnTextTest, NoLengthIsTooWild) {
    const TextStyle plain = label->style();
    const Image before = drawAt(40, 30);
    for (const float wild : {NAN, INFINITY, -INFINITY, 1e38f, -1e38f}) {
        TextStyle looks[] = {plain, plain, plain, plain};
        // Each look has one wild field and is otherwise plain, so a failure names the field by its
        // index.
        looks[0].kerning = looks[1].lineHeight = looks[2].size = wild;
        looks[3].box = {wild, wild};
        for (TextStyle& look : looks) {
            look.align = HAlign::center;
            label->setStyle(look);
            const Size size = label->contentSize();
            // The product catches sizes that are finite but far too large: 1e38 times 1e38
            // overflows a float to infinity, so the box must have been limited.
            EXPECT_TRUE(std::isfinite(size.width * size.height)) << wild << " in look " << &look - looks;
            drawAt(40, 30);
        }
    }
    label->setStyle(plain);
    // The wild looks must leave nothing behind: with the plain style back, the picture is the same
    // to the byte.
    EXPECT_EQ(drawAt(40, 30).pixels, before.pixels);
}

TEST_F(DrawnTextTest, LettersOutliveALongSession) {
    const Image before = drawAt(40, 30);
    // Fifteen sizes, from 340 to 396, each need letters of their own, so the atlas can't keep them
    // all and the small label's letters lose their place. Each large label is removed again and
    // doesn't show in the last picture.
    for (float size = 340; size < 400; size += 4) {  // each fills most of a page of the atlas
        Label* large = Label::create("ABCDEFGHMN", style(size));
        scene->addChild(large);
        renderer->draw(*scene);
        large->removeFromParent();
    }
    const Image after = drawAt(40, 30);  // from another place of the atlas, which the eye can't tell
    int difference = 0;
    for (size_t i = 0; i < before.pixels.size(); ++i) {
        difference = std::max(difference, std::abs(before.pixels[i] - after.pixels[i]));
    }
    // The letters may lie elsewhere in the atlas now, so a difference of up to 8 in 255 per
    // channel is allowed.
    EXPECT_LE(difference, 8);
}

TEST_F(TextTest, DrawnDigits) {
    const char* const font = "Image/Public/HurtNumber/shuzi5.fnt";
    BitmapLabel* label = BitmapLabel::create(font, "+1");
    const Size one = label->contentSize();
    label->setText("+1+1");
    EXPECT_EQ(label->contentSize(), (Size{2 * one.width, one.height}));
    // Four characters have three gaps, and -5 at each makes the label 15 narrower. At a content
    // scale of 0.5 the same digits then measure twice as much.
    label->setKerning(-5);
    EXPECT_EQ(label->contentSize().width, 2 * one.width - 15);
    director().setContentScale(0.5f);
    EXPECT_EQ(BitmapLabel::create(font, "+1")->contentSize(), one * 2);

    expectWarning("none.fnt");
    EXPECT_EQ(BitmapLabel::create("none.fnt", "1"), nullptr);
}

TEST_F(TextTest, Typing) {
    TextField* field = TextField::create("Your name", style(20));
    scene->addChild(field);
    const auto type = [&](const std::string& text) {
        input().textTyped(text);
        frame();
    };
    // Text typed while no field has the keyboard is dropped, not kept for the next one that takes
    // it.
    type("lost");  // nobody has the keyboard
    EXPECT_TRUE(field->attachWithIME());
    type("Li");
    type("战");
    EXPECT_EQ(field->text(), "Li战");
    // text() is what the field shows, stars or the placeholder, while getString() is what was
    // typed. The Chinese character takes three bytes but gets one star, and one backspace removes
    // it whole.
    field->setPassword(true);
    EXPECT_EQ(field->text(), "***");
    input().keyReleased(Key::backspace);
    frame();
    EXPECT_EQ(field->getString(), "Li");
    // The line break ends the typing: it isn't added to the text, and the field gives up the
    // keyboard.
    type("u\n");
    EXPECT_EQ(field->getString(), "Liu");
    EXPECT_FALSE(input().hasKeyboard(field));
    field->setString("");
    EXPECT_EQ(field->text(), "Your name");

    field->attachWithIME();
    // Leaving the tree must release the keyboard too, or typing would go on into a field that
    // nobody sees.
    field->removeFromParent();
    EXPECT_FALSE(input().hasKeyboard(field));
}

}  // namespace
