// The small widgets that panels are made of.
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/markup/KovEasyRichLabel.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "Classes/ui/widgets/KovMenu.h"
#include "Classes/ui/widgets/KovProgressBar.h"
#include "Classes/ui/widgets/KovScanLineLayer.h"
#include "desktop/Surface.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/Renderer.h"
#include "engine/text/Label.h"
#include "tests/support/GameTest.h"

using namespace engine;

namespace {

class SmallWidgetsTest : public GameTest {};

// The place is half the stage both ways, (568, 320), and the type tells which point of the layer
// stands on it. The expected position is the layer's lower left corner: for kTopRight that is 568
// - 100 = 468 and 320 - 50 = 270.
TEST_F(SmallWidgetsTest, ARootLayerStandsWhereItsPlaceSays) {
    const struct {
        ROOTACHTYPE type;
        Point at;
    } cases[] = {{kBottomLeft, {568, 320}},  {kTopLeft, {568, 270}},    {kTopRight, {468, 270}},
                 {kBottomRight, {468, 320}}, {kCenter, {518, 295}},     {kBottomCenter, {518, 320}},
                 {kTopCenter, {518, 270}},   {kLeftCenter, {568, 295}}, {kRightCenter, {468, 295}}};
    for (const auto& c : cases) {
        EXPECT_EQ(KovRootUILayer::DrawRootUILayer(100, 50, 0.5f, 0.5f, c.type, false)->position(), c.at) << c.type;
    }
}

// Centred, the layer covers x from 518 to 618 and y from 295 to 345. The tap at 520 is therefore
// inside and the one at 500 just outside.
TEST_F(SmallWidgetsTest, ARootLayerKeepsTouchesFromWhatItCovers) {
    int taps = 0;
    scene->listenToTouches({[&](Touch&) { return ++taps, true; }, {}, {}, {}, true});
    KovRootUILayer* const layer = KovRootUILayer::DrawRootUILayer(100, 50, 0.5f, 0.5f, kCenter, true);
    tap(520, 300);
    EXPECT_EQ(taps, 0);
    tap(500, 300);
    layer->setVisible(false);
    tap(520, 300);
    // One tap missed the layer and one came after it was hidden; the covered tap never reached the
    // scene.
    EXPECT_EQ(taps, 2);
}

// Room for 10.5 segments gives 10 whole ones, and the bar is only as wide as those.
TEST_F(SmallWidgetsTest, ABarLightsEverySegmentThatHasBegun) {
    const std::string fore = "Public_V2_Icon_Hong_di.png", back = "Public_V2_Icon_Bai_di.png";
    const float width = frames().get(back)->sourceSize().width;
    KovProgressBar* const bar = KovProgressBar::create(fore, back, width * 10.5f);
    // Sets the value before it counts, so each call changes the bar. The cast relies on every
    // child being a Sprite with a frame.
    const auto lit = [&](float value) {
        bar->setValue(value);
        return std::count_if(bar->children().begin(), bar->children().end(), [&](const Ref<Node>& segment) {
            return static_cast<Sprite&>(*segment).frame()->name() == fore;
        });
    };
    EXPECT_EQ(bar->contentSize().width, width * 10);
    EXPECT_EQ(lit(0.5f), 5);
    // 0.55 of 10 segments is 5.5, and the sixth lights up because it has begun. The final 0 comes
    // after a full bar and so shows that segments go out again.
    EXPECT_EQ(lit(0.55f), 6);
    EXPECT_EQ(lit(1), 10);
    EXPECT_EQ(lit(0), 0);
}

// A bar separates the pieces and stars separate a text from its red, green and blue. The empty
// piece between two bars makes no label, and a piece without numbers has the default colour.
TEST_F(SmallWidgetsTest, TextsOfSeveralColoursStandInOneLine) {
    const Node& line = *KovEasyRichLabel::create("Red*255*0*0|green*0*255*0||plain", 20);
    const char* const words[] = {"Red", "green", "plain"};
    const Color colors[] = {{255, 0, 0}, {0, 255, 0}, {}};
    // Stops on a wrong count, since the loop indexes the children without a check.
    ASSERT_EQ(line.children().size(), 3u);
    float x = 0;
    for (size_t i = 0; i < 3; ++i) {
        const auto& label = static_cast<Label&>(*line.children()[i]);
        EXPECT_EQ(label.text(), words[i]);
        EXPECT_EQ(label.style().color, colors[i]);
        EXPECT_EQ(label.position().x, x);
        x += label.contentSize().width;
    }
    EXPECT_EQ(line.contentSize().width, x);
}

// Draws one green pixel through the filter and reads the result back.
TEST_F(SmallWidgetsTest, AFilteredPictureIsGrey) {
    std::string error;
    const auto surface = openOffscreen(4, 4, {}, error);
    ASSERT_TRUE(surface) << error;
    Image green;
    green.width = green.height = 1;
    green.pixels = {0, 255, 0, 255};
    const Ref<Node> stage = Node::create();
    KovFilterSprite* const sprite = KovFilterSprite::createWithTexture(Texture::create(green));
    // Enlarged to 8 by 8, the pixel fills the 4 by 4 target whether it grows from its corner or
    // its middle.
    sprite->setScale(8);
    stage->addChild(sprite);
    Renderer renderer(4, 4, true);
    renderer.draw(*stage);
    const Image picture = renderer.read();
    // Reads the first pixel's red, green and blue. Equal values make it grey, and a tolerance of 1
    // allows for rounding.
    for (int channel = 0; channel < 3; ++channel) EXPECT_NEAR(picture.pixels[static_cast<size_t>(channel)], 150, 1);
    EXPECT_EQ(KovFilterSprite::createWithSpriteFrame(nullptr), nullptr);
}

// The finger goes down on the first item and is lifted over the second, yet the first one is
// chosen.
TEST_F(SmallWidgetsTest, AMenuKeepsTheItemThatWasPressed) {
    int chosen = 0;
    const auto item = [&](float x, int number) {
        // The number is captured by value because the callback runs after this lambda has
        // returned.
        MenuItem* const result = MenuItem::create(ColorLayer::create({}, {50, 50}), nullptr, nullptr,
                                                  [&chosen, number](MenuItem*) { chosen = number; });
        result->setPosition(x, 0);
        return result;
    };
    scene->addChild(KovMenu::create({item(0, 1), item(100, 2)}), 9);
    press(20, 20);
    drag(120, 20);
    release(120, 20);
    EXPECT_EQ(chosen, 1);
}

TEST_F(SmallWidgetsTest, AScanLineSweepsForever) {
    KovScanLineLayer* const layer = KovScanLineLayer::create({300, 200});
    scene->addChild(layer);
    const Node& line = *layer->children()[0];
    run(1.5f);
    // Kept as the mark for the second look: a line that had sunk to the bottom and stayed there
    // would be below it.
    const float half = line.position().y;
    EXPECT_TRUE(half > 50 && half < 150) << half;
    run(2.7f);  // the next sweep has begun
    EXPECT_GT(line.position().y, half);
}

}  // namespace
