// What the renderer leaves on the screen. Screens and pictures are small and written as letters: a pixel each.
#include <fstream>
#include <map>

#include "desktop/Surface.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/Renderer.h"
#include "engine/files/Files.h"
#include "engine/nodes/ClipNode.h"
#include "engine/nodes/Layer.h"
#include "engine/nodes/NineSlice.h"
#include "engine/nodes/ProgressNode.h"
#include "engine/nodes/Sprite.h"
#include "engine/text/Label.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

using Rows = std::vector<std::string>;

// 'R' is half red: the colour that red at opacity 128 leaves on the black screen, and itself half
// transparent when used in a picture.
const std::map<char, Color> kPaints = {{'.', {0, 0, 0, 0}},     {'r', {255, 0, 0}},     {'g', {0, 255, 0}},
                                       {'b', {0, 0, 255}},      {'w', {255, 255, 255}}, {'y', {255, 255, 0}},
                                       {'R', {128, 0, 0, 128}}, {'m', {255, 0, 255}}};

// The top row comes first. The width is taken from the first row, so there must be one and the
// others must be as long; a letter without a paint makes at() throw.
Image imageOf(const Rows& rows) {
    Image image{static_cast<int>(rows[0].size()), static_cast<int>(rows.size()), false, {}};
    for (const std::string& row : rows) {
        for (const char letter : row) {
            const Color paint = kPaints.at(letter);
            image.pixels.insert(image.pixels.end(), {paint.r, paint.g, paint.b, paint.a});
        }
    }
    return image;
}

// The letter of the nearest paint; '?' for what is none. On the screen nothing is transparent.
char letterOf(const uint8_t* pixel) {
    for (const auto& [letter, paint] : kPaints) {
        // Leaves room for rounding in the blending. The closest paints, such as 'R' and 'r', lie
        // 127 apart, so no pixel can match two of them. Alpha is left out, and black therefore
        // reads as '.'.
        if (std::abs(pixel[0] - paint.r) + std::abs(pixel[1] - paint.g) + std::abs(pixel[2] - paint.b) < 12)
            return letter;
    }
    return '?';
}

class DrawTest : public EngineTest {
protected:
    static constexpr int kSide = 8;

    void SetUp() override {
        EngineTest::SetUp();
        std::string error;
        // The surface comes before the renderer that draws on it, and TearDown lets them go the
        // other way round, so that the renderer never outlives what it draws on.
        surface = openOffscreen(kSide, kSide, {}, error);
        ASSERT_TRUE(surface) << error;
        renderer = std::make_unique<Renderer>(kSide, kSide, true);
    }
    void TearDown() override {
        renderer = nullptr;
        surface = nullptr;
        EngineTest::TearDown();
    }

    // Draws the scene and spells out the result, top row first: the pixel at byte 36 is number 9
    // and goes to row 1. Nodes count y from the bottom, so back() is the row at y = 0.
    Rows screen() {
        renderer->draw(*scene);
        const Image image = renderer->read();
        Rows rows(kSide);
        for (size_t i = 0; i < image.pixels.size(); i += 4) rows[i / 4 / kSide] += letterOf(&image.pixels[i]);
        return rows;
    }

    // With the anchor in the lower left corner, x and y name the pixel where the picture's lower
    // left pixel lands. The scene takes the node as its child; the returned pointer keeps its own
    // type for further calls.
    template <class T>
    T* add(T* node, float x, float y, int z = 0) {
        node->setAnchor(0, 0);
        node->setPosition(x, y);
        scene->addChild(node, z);
        return node;
    }
    Sprite* add(const Rows& rows, float x, float y, int z = 0) {
        return add(Sprite::createWithTexture(Texture::create(imageOf(rows))), x, y, z);
    }

    std::unique_ptr<Surface> surface;
    std::unique_ptr<Renderer> renderer;
};

// Without any symmetry, so each flip and quarter turn gives a different pattern.
const Rows kFlag = {"rrg", "bwg"};

TEST_F(DrawTest, ALargePictureIsDecodedBesideTheFramesAndStillShowsInTheFirst) {
    for (const char* name : {"shown.png", "unused.png"})
        ASSERT_TRUE(writePng(imageOf(Rows(300, std::string(300, 'g'))), folder() + name));
    director().setRenderer(renderer.get());
    add(Sprite::create(folder() + "shown.png"), 0, 0);
    textures().get(folder() + "unused.png");
    // Asked for and given up within one frame, so its decoding may still be under way when nobody
    // wants it any more.
    textures().remove(folder() + "unused.png");  // it ends with this frame, decoded or not
    frame();
    EXPECT_EQ(letterOf(renderer->read().pixels.data()), 'g');
    // The director must let go of the renderer before TearDown destroys it.
    director().setRenderer(nullptr);
    EXPECT_EQ(screen(), Rows(kSide, std::string(kSide, 'g')));
}

TEST_F(DrawTest, PicturesStandWhereTheirNodesSay) {
    add(kFlag, 0, 6);
    add(kFlag, 5, 6)->setFlippedX(true);
    add(kFlag, 0, 3)->setFlippedY(true);
    Sprite* turned = add(kFlag, 4, 6);
    turned->setRotation(90);  // clockwise around its lower left corner
    Sprite* large = add({"y"}, 0, 0);
    large->setScale(3, 2);
    Sprite* cut = add(kFlag, 6, 0);
    cut->setTextureRect({0, 0, 2, 2});
    EXPECT_EQ(cut->contentSize(), (Size{2, 2}));
    // The turned flag covers x 4 to 5 and y 3 to 5: its left column, b over r, has become the row
    // "br" on top, and its green right column the row "gg" below. The cut one counts its rectangle
    // from the picture's upper left corner, which leaves "rr" over "bw".
    EXPECT_EQ(screen(),
              (Rows{"rrg..grr", "bwg..gwb", "....br..", "bwg.wr..", "rrg.gg..", "........", "yyy...rr", "yyy...bw"}));
}

TEST_F(DrawTest, APictureThatWasDecodedElsewhereIsNotDecodedAgain) {
    const std::string path = folder() + "known.png";
    ASSERT_TRUE(writePng(imageOf({"r"}), path));
    textures().add(path);  // only measured so far
    add(Sprite::create(path), 0, 0);
    // The file holds red and this picture green, so a green pixel proves that the sprite made
    // before took the given picture and did not read the file.
    textures().add(path, imageOf({"g"}));
    EXPECT_EQ(screen().back(), "g.......");
    textures().remove(path);
}

TEST_F(DrawTest, WhatIsOnTheStageKeepsItsPictureWhenTheFileChanges) {
    const std::string path = folder() + "changing.png";
    ASSERT_TRUE(writePng(imageOf({"r"}), path));
    add(Sprite::create(path), 0, 0);
    // Forgetting the pictures must not touch the first sprite, which stays red; the second finds
    // nothing remembered and reads the file anew.
    textures().clear();
    ASSERT_TRUE(writePng(imageOf({"g"}), path));
    add(Sprite::create(path), 1, 0);
    EXPECT_EQ(screen().back(), "rg......");
}

TEST_F(DrawTest, LaterAndHigherNodesCoverOthers) {
    Sprite* parent = add({"ggg", "ggg", "ggg"}, 0, 0);
    // Twice as wide as its one pixel and placed by its middle, a child covers the pixels x - 1 and
    // x of the bottom row.
    const auto child = [&](const char* paint, float x, int z) {
        Sprite* sprite = Sprite::createWithTexture(Texture::create(imageOf({{paint}})));
        sprite->setScale(2, 1);
        sprite->setPosition(x, 0.5f);
        parent->addChild(sprite, z);
    };
    child("r", 1, 1);
    child("b", 2, 0);
    child("y", 3, -1);
    // Red covers pixels 0 and 1, blue 1 and 2, yellow 2 and 3. Red has the highest z and wins
    // pixel 1, blue wins pixel 2, and yellow, behind the parent, shows just where it sticks out at
    // 3.
    EXPECT_EQ(screen().back(), "rrby....");
    parent->setVisible(false);
    EXPECT_EQ(screen().back(), "........");
}

TEST_F(DrawTest, ColourAndOpacityTintThePictureNotTheChildren) {
    Sprite* parent = add({"wwww"}, 0, 0);
    parent->setColor({255, 0, 0});
    Sprite* child = Sprite::createWithTexture(Texture::create(imageOf({"w"})));
    child->setPosition(3.5f, 0.5f);
    parent->addChild(child);
    EXPECT_EQ(screen().back(), "rrrw....");
    // The child in pixel 3 stays white through all of this: a parent's colour and opacity are its
    // own until setPassesOpacity hands the opacity down.
    parent->setOpacity(128);
    EXPECT_EQ(screen().back(), "RRRw....");
    parent->setOpacity(0);
    EXPECT_EQ(screen().back(), "...w....");
    parent->setPassesOpacity(true);
    EXPECT_EQ(screen().back(), "........");
}

TEST_F(DrawTest, AdditiveLightAddsUp) {
    add({"rrrr"}, 0, 0);
    add({"gg"}, 1, 0)->setBlend(Blend::additive);
    // Where green lies over red, in pixels 1 and 2, the two add up to yellow instead of one hiding
    // the other.
    EXPECT_EQ(screen().back(), "ryyr....");
}

TEST_F(DrawTest, SizesAreExactBeforeAnythingIsDrawn) {
    ASSERT_TRUE(writePng(imageOf(kFlag), folder() + "flag.png"));
    files().setSearchPaths({folder()});
    // At half a pixel to the unit the flag of 3 by 2 pixels measures 6 by 4 units. The rectangle
    // given to create counts pixels, so 2 by 1 becomes 4 by 2, while textureRect answers in units.
    director().setContentScale(0.5f);
    Sprite* sprite = Sprite::create("flag.png");
    EXPECT_EQ(sprite->contentSize(), (Size{6, 4}));
    EXPECT_EQ(sprite->textureRect(), (Rect{0, 0, 6, 4}));
    EXPECT_EQ(Sprite::create("flag.png", {1, 0, 2, 1})->contentSize(), (Size{4, 2}));
    EXPECT_EQ(NineSlice::create("flag.png")->contentSize(), (Size{6, 4}));
}

TEST_F(DrawTest, SheetsGiveBackWhatWasPackedUntilTheirLastUserLeaves) {
    // The flag lies turned clockwise, without the empty rows that it had above and on its left.
    ASSERT_TRUE(writePng(imageOf({"..y", "br.", "wr.", "gg."}), folder() + "sheet.png"));
    // A frame gives its size as it was before turning, so 3 by 2 takes up 2 by 3 pixels of the
    // sheet. The offset runs from the middle of the 4 by 4 source to the middle of the packed
    // part: (2, 2) plus (0.5, -1) is (2.5, 1), which puts the flag at x 1 to 3 and y 0 to 1. The
    // frame beyond.png reaches past the sheet's width of 3 and is warned about.
    std::ofstream(folder() + "sheet.plist") << R"(<?xml version="1.0"?><plist version="1.0"><dict>
        <key>frames</key><dict>
            <key>flag.png</key><dict><key>frame</key><string>{{0,1},{3,2}}</string><key>offset</key><string>{0.5,-1}</string>
                <key>rotated</key><true/><key>sourceSize</key><string>{4,4}</string></dict>
            <key>dot.png</key><dict><key>frame</key><string>{{2,0},{1,1}}</string><key>rotated</key><false/></dict>
            <key>beyond.png</key><dict><key>frame</key><string>{{2,0},{2,1}}</string></dict>
        </dict>
        <key>metadata</key><dict><key>textureFileName</key><string>sheet.png</string></dict></dict></plist>)";
    files().setSearchPaths({folder()});
    expectWarning("beyond.png");
    frames().addSheet("sheet.plist");
    // The second call counts as a second user, so the names stay until removeSheet has been called
    // twice.
    frames().addSheet("sheet.plist");

    Sprite* flag = add(Sprite::createWithFrameName("flag.png"), 0, 0);
    EXPECT_EQ(flag->contentSize(), (Size{4, 4}));
    add(Sprite::createWithFrameName("dot.png"), 7, 7);
    const Rows expected = {".......y", "........", "........", "........",
                           "........", "........", ".rrg....", ".bwg...."};
    EXPECT_EQ(screen(), expected);
    flag->setFlippedX(true);
    // The flip mirrors the whole source size of 4, not just the packed part: the empty column
    // moves from the left to the right, and the flag starts at 0.
    EXPECT_EQ(screen().back(), "gwb.....");

    frames().addSheet("./sheet.plist");  // another sheet with the same names
    frames().removeSheet("./sheet.plist");
    frames().removeSheet("sheet.plist");
    EXPECT_TRUE(frames().contains("flag.png"));
    frames().removeSheet("sheet.plist");
    EXPECT_FALSE(frames().contains("flag.png"));
    EXPECT_EQ(screen().back(), "gwb.....");  // what is on the stage stays whole
}

TEST_F(DrawTest, WhatIsMissingIsNamedOnceAndHarmless) {
    std::ofstream(folder() + "broken.png") << "\x89PNG, or so it says, but it goes on quite differently";
    files().setSearchPaths({folder()});
    for (const char* name : {"nowhere.png", "broken.png", "nowhere.plist"}) expectWarning(name);
    expectWarning("nobody.png");
    // The second round asks for the same names again; each warning is expected for both rounds
    // together.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(Sprite::create("nowhere.png"), nullptr);
        EXPECT_EQ(NineSlice::create("broken.png"), nullptr);
        EXPECT_EQ(Sprite::createWithFrameName("nobody.png"), nullptr);
        frames().addSheet("nowhere.plist");
    }
    // This sheet never loaded, and taking it away must still do no harm.
    frames().removeSheet("nowhere.plist");
    Sprite* empty = add(Sprite::create(), 0, 0);
    empty->setFrameName("nobody.png");
    empty->setFlippedX(true);
    EXPECT_EQ(screen().back(), "........");
}

TEST_F(DrawTest, NineSlicesStretchTheirMiddle) {
    ASSERT_TRUE(writePng(imageOf({"rgb", "ywm", "bgr"}), folder() + "box.png"));
    files().setSearchPaths({folder()});
    NineSlice* box = add(NineSlice::create("box.png"), 1, 1);
    box->setContentSize({4, 5});
    // The corners keep their one pixel, so a size of 4 by 5 leaves 2 by 3 for the white middle;
    // the edges stretch along their own direction.
    EXPECT_EQ(screen(),
              (Rows{"........", "........", ".rggb...", ".ywwm...", ".ywwm...", ".ywwm...", ".bggr...", "........"}));
    box->setContentSize({2, 2});  // less than its corners
    EXPECT_EQ(screen(),
              (Rows{"........", "........", "........", "........", "........", ".rb.....", ".br.....", "........"}));

    scene->removeAllChildren();
    // Here the stretching part is the first column, with nothing to its left. Of the 8 pixels the
    // other two columns keep one each, and the bottom row "bgr" becomes six b, then g and r.
    add(NineSlice::create("box.png", {0, 0, 1, 3}), 0, 0)->setContentSize({8, 3});
    EXPECT_EQ(screen().back(), "bbbbbbgr");
}

TEST_F(DrawTest, ClipsShowWhatLiesInside) {
    const Rows sheet(8, "gggggggg");
    // The red pixel is added after the clip and outside it, so it shows that the clipping ends
    // with its node.
    const auto clipped = [&](Node* clip, float x, float y) {
        scene->removeAllChildren();
        add(clip, x, y);
        Sprite* picture = Sprite::createWithTexture(Texture::create(imageOf(sheet)));
        picture->setAnchor(0, 0);
        clip->addChild(picture);
        add({"r"}, 7, 0);
        return screen();
    };
    EXPECT_EQ(clipped(ClipNode::create(Size{3, 2}), 1, 1),
              (Rows{"........", "........", "........", "........", "........", ".ggg....", ".ggg....", ".......r"}));

    // Fully transparent, yet it clips by its shape: without an alpha threshold the stencil's
    // colour does not matter.
    ColorLayer* invisible = ColorLayer::create({0, 0, 0, 0}, {4, 1});
    invisible->setPosition(1, 2);
    ClipNode* byStencil = ClipNode::create(invisible);
    EXPECT_EQ(clipped(byStencil, 0, 0)[5], ".gggg...");
    // A stencil without any area lets nothing through, rather than everything.
    invisible->setScale(1, 0);
    EXPECT_EQ(screen()[5], "........");

    // Turned anticlockwise about its lower corner at (4, 0.8), the square stands on its tip. Its
    // diagonal is about 6.4, so it reaches up to 7.2 and sideways from 0.8 to 7.2.
    ColorLayer* turned = ColorLayer::create({0, 0, 0, 0}, {4.5f, 4.5f});
    turned->setPosition(4, 0.8f);
    turned->setRotation(-45);
    EXPECT_EQ(clipped(ClipNode::create(turned), 0, 0),
              (Rows{"........", "...gg...", "..gggg..", ".gggggg.", ".gggggg.", "..gggg..", "...gg...", ".......r"}));
}

TEST_F(DrawTest, AMaskCutsByItsPicture) {
    const auto mask = [](const Rows& rows) {
        Sprite* sprite = Sprite::createWithTexture(Texture::create(imageOf(rows)));
        sprite->setAnchor(0, 0);
        return sprite;
    };
    add(Rows(8, "bbbbbbbb"), 0, 0);
    ClipNode* clip = add(ClipNode::create(mask({"w.w", "RRw"})), 1, 1);
    // The half transparent pixels have an alpha of 128 / 255, about 0.5. They fall short of 0.6
    // and are cut away, but pass the threshold of 0.05 set below.
    clip->setAlphaThreshold(0.6f);
    clip->addChild(ColorLayer::create({0, 255, 0}, {8, 8}));
    EXPECT_EQ(screen(),
              (Rows{"bbbbbbbb", "bbbbbbbb", "bbbbbbbb", "bbbbbbbb", "bbbbbbbb", "bgbgbbbb", "bbbgbbbb", "bbbbbbbb"}));
    clip->setAlphaThreshold(0.05f);
    EXPECT_EQ(screen()[6], "bgggbbbb");

    ClipNode* inner = ClipNode::create(mask({".ww"}));
    inner->setAlphaThreshold(0.05f);
    inner->addChild(ColorLayer::create({255, 0, 0}, {8, 8}));
    clip->addChild(inner);
    // A pixel must pass both masks: the inner one leaves out pixel 1, which keeps the outer green,
    // and lets red into 2 and 3.
    EXPECT_EQ(screen()[6], "bgrrbbbb");
}

TEST_F(DrawTest, ProgressGrowsFromTheLeftOrAsAHandSweeps) {
    // The picture's four quarters differ in colour, so the rows tell which of them are shown. It
    // fills the lower left quarter of the screen, hence the last four rows.
    const auto progress = [&](ProgressNode::Kind kind, float percentage) {
        scene->removeAllChildren();
        Sprite* picture = Sprite::createWithTexture(Texture::create(imageOf({"rrgg", "rrgg", "bbyy", "bbyy"})));
        add(ProgressNode::create(picture, kind), 0, 0)->setPercentage(percentage);
        Rows rows = screen();
        return Rows(rows.begin() + 4, rows.end());
    };
    using Kind = ProgressNode::Kind;
    EXPECT_EQ(progress(Kind::fromLeft, 75), (Rows{"rrg.....", "rrg.....", "bby.....", "bby....."}));
    // The hand starts at the top and goes clockwise, so the first quarter is the upper right one;
    // reversed, it is the upper left one. More than 100 percent shows the whole picture.
    EXPECT_EQ(progress(Kind::radial, 25), (Rows{"..gg....", "..gg....", "........", "........"}));
    EXPECT_EQ(progress(Kind::radial, 75), (Rows{"..gg....", "..gg....", "bbyy....", "bbyy...."}));
    EXPECT_EQ(progress(Kind::radialReversed, 25), (Rows{"rr......", "rr......", "........", "........"}));
    EXPECT_EQ(progress(Kind::radialReversed, 130), (Rows{"rrgg....", "rrgg....", "bbyy....", "bbyy...."}));
    EXPECT_EQ(progress(Kind::radial, 0), Rows(4, "........"));
}

TEST_F(DrawTest, TheGamesOwnProgramsDrawItsSprites) {
    // Exchanges red and blue and leaves green and alpha alone. The matrix is symmetric, so it
    // reads the same by rows and by columns.
    static constexpr float kSwapped[16] = {0, 0, 1, 0, 0, 1, 0, 0, 1, 0, 0, 0, 0, 0, 0, 1};
    Sprite* const filtered = add({"rgbw"}, 4, 0);
    // Drawn after the filtered sprite, with the same colours but the usual program, so a filter
    // that stayed on would show here.
    add({"rgbw"}, 0, 0);
    filtered->setProgram(Canvas::program("filter", "filter", "gl_FragColor = filter * (texel * tint);"), kSwapped);
    EXPECT_EQ(screen().back(), "rgbwbgrw");
    filtered->setProgram(nullptr);
    EXPECT_EQ(screen().back(), "rgbwrgbw");
}

TEST_F(DrawTest, NeighboursShareACall) {
    Texture* texture = Texture::create(imageOf(kFlag));
    for (float x = 0; x < 5; ++x) add(Sprite::createWithTexture(texture), x, 0);
    screen();
    EXPECT_EQ(renderer->stats().quads, 5);
    EXPECT_EQ(renderer->stats().calls, 1);
    add({"r"}, 0, 0);
    add(Sprite::createWithTexture(texture), 0, 0);
    screen();
    // A call ends where the picture changes: the five flags, the red pixel and the last flag make
    // three, though the first and the last share a texture.
    EXPECT_EQ(renderer->stats().calls, 3);
}

TEST_F(DrawTest, AFrameWithoutAChangeWalksNothing) {
    // Counts how often the scene is walked, since its draw runs on each walk that reaches it.
    class Counter : public Node {
    public:
        int drawn = 0;

    protected:
        void draw(Canvas&, const Transform&, float) override { ++drawn; }
    };
    Counter* counter = add(make<Counter>(), 0, 0);
    Sprite* sprite = add(kFlag, 0, 0);
    const Rows before = screen();
    EXPECT_EQ(screen(), before);
    EXPECT_EQ(counter->drawn, 1);
    sprite->setPosition(1, 0);
    EXPECT_NE(screen(), before);
    EXPECT_EQ(counter->drawn, 2);

    // A covered screen goes on moving, and costs nothing until it is uncovered.
    Node* covered = add(Node::create(), 0, 0);
    // Hiding the sprite's new parent changes the screen and costs the third walk. Moving the
    // sprite beneath it does not, yet the new place must show once the parent is visible again.
    covered->addChild(sprite);
    covered->setVisible(false);
    screen();
    sprite->setPosition(0, 0);
    screen();
    EXPECT_EQ(counter->drawn, 3);
    covered->setVisible(true);
    EXPECT_EQ(screen(), before);
}

TEST_F(DrawTest, AFrameIsDrawnWhenItLooksNewOrTheLastOneIsLost) {
    Sprite* const sprite = add(kFlag, 0, 0);
    Label* const label = Label::create("10", {});
    scene->addChild(label);
    Renderer another(kSide, kSide, true);
    // The cases build on each other, so their order matters: each starts from the state that the
    // ones before it left.
    const struct {
        const char* what;
        std::function<void()> happens;
        bool isDrawn;
    } cases[] = {
        {"a renderer", [&] { director().setRenderer(renderer.get()); }, true},
        {"nothing", [] {}, false},
        {"the same look", [&] { sprite->setRotation(0), sprite->setColor({}), label->setText("10"); }, false},
        {"other letters, as wide", [&] { label->setText("01"); }, true},
        {"a node that goes", [&] { sprite->setVisible(false); }, true},
        {"and turns unseen", [&] { sprite->setRotation(90); }, false},
        {"and comes back", [&] { sprite->setVisible(true); }, true},
        {"the background", [] { director().stopAnimation(); }, false},
        {"the foreground", [] { director().startAnimation(); }, true},
        {"another renderer", [&] { director().setRenderer(&another); }, true},
        {"a picture for somebody else", [&] { another.draw(*scene), director().redraw(); }, true},
    };
    for (const auto& each : cases) {
        each.happens();
        EXPECT_EQ(director().step(0), each.isDrawn) << each.what;
    }
    // The director still holds the second renderer, which ends with this test.
    director().setRenderer(nullptr);
}

TEST(Image, ReadsPngAndJpegAndNothingElse) {
    const std::string folder = testing::TempDir() + "kov_image/";
    ASSERT_TRUE(writePng(imageOf({"rR.", "gbw"}), folder + "a.png"));
    const std::string png = files().read(folder + "a.png");
    EXPECT_EQ(imageSize(png), (Size{3, 2}));
    const Image image = decodeImage(png);
    // Equal bytes, also for the half transparent pixel, show that colours are not multiplied by
    // alpha on the way through the file.
    EXPECT_EQ(image.pixels, imageOf({"rR.", "gbw"}).pixels);
    EXPECT_FALSE(image.opaque);

    const std::string hex =
        "ffd8ffe000104a46494600010100000100010000ffdb004300140e0f120f0d14121012171514181e32211e1c1c1e3d2c2e243249404c4b"
        "4740464550"
        "5a736250556d5645466488656d777b8182814e608d978c7d96737e817cffc0000b080008001001011100ffc40015000101000000000000"
        "0000000000"
        "0000000005ffc40014100100000000000000000000000000000000ffda0008010100003f00ba3fffd9";
    std::string jpeg;
    for (size_t i = 0; i < hex.size(); i += 2) jpeg += static_cast<char>(std::stoi(hex.substr(i, 2), nullptr, 16));
    EXPECT_EQ(imageSize(jpeg), (Size{16, 8}));
    const Image photo = decodeImage(jpeg);
    ASSERT_EQ(photo.pixels.size(), 16u * 8 * 4);
    // JPEG does not keep exact values, hence the tolerance.
    EXPECT_NEAR(photo.pixels[0], 200, 3);
    EXPECT_TRUE(photo.opaque);

    for (const std::string& whole : {png, jpeg}) {
        // Cut off in or soon after their headers, both files must give an empty picture instead of
        // a partial one.
        for (const size_t length : {0, 3, 8, 20, 40}) EXPECT_TRUE(decodeImage(whole.substr(0, length)).empty());
    }
    // A PNG holds its width in bytes 16 to 19, highest byte first, so 3 becomes 0x7f000003. Such a
    // size must be refused before memory is asked for.
    std::string huge = png;
    huge[16] = 0x7f;  // two thousand million pixels wide
    EXPECT_EQ(imageSize(huge), Size{});
    EXPECT_TRUE(decodeImage(huge).empty());
}

}  // namespace
