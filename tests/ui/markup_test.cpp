/*
 * Builds nodes from small markup documents and compares their places, measures, text styles and
 * pictures with values written beside the documents. A test hands its document to the fixture's
 * build, which keeps the resulting layer alive, and then finds nodes in that layer by id. Layouts
 * come from a table that runs once per content scale; the other tests take one subject each.
 * Picture sheets and the table of markup elements are reached through global accessors, so a test
 * that adds to them also takes its addition away. Where a warning is expected, it is announced
 * before the call that raises it.
 */
#include <map>

#include "Classes/framework/Features.h"
#include "Classes/ui/guide/KovGuideMenuItem.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/icons/UnitNodes.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "Classes/ui/widgets/KovProgressBar.h"
#include "engine/draw/FrameCache.h"
#include "engine/widgets/TableView.h"
#include "tests/support/EngineTest.h"

using namespace engine;

namespace {

class MarkupTest : public EngineTest {
protected:
    // The plain pointer stays valid through layer_, until the next build or the end of the
    // fixture. A document that can't be read gives nullptr.
    KovRichLayer* build(const std::string& document) {
        layer_ = KovRichLayer::createWithContent({document});
        return layer_;
    }

private:
    // Replaced by each build, which gives up the hold on the layer before. A test that needs two
    // layers at once has to keep a Ref to the first itself.
    Ref<KovRichLayer> layer_;
};

// Where nodes end up on their parents: x, y, width, height.
using Places = std::map<std::string, Rect>;

// The name turns up in failure messages. Ids that are left out of places aren't checked, so a
// document may hold helpers without an expectation.
struct Layout {
    const char *name, *document;
    Places places;
};

// All numbers are in markup units, with y counted upwards. In the first case the height is 5 + 30
// + 20 + 5 = 60: the last child, b, stands on the padding at 5 and a on top of it at 35. Where y
// begins anew, b stands at 5 + 50 = 55 and a follows at 75, while c is only lifted from 25 to 28
// by its margin. In the scaled case a is seen 40 * 0.5 = 20 high, a quarter of it below its place,
// so b starts at 15.
const Layout kLayouts[] = {
    {"a list without a height grows upwards from its last child",
     R"(<Layer id="list" width="100" padding="5"><Layer id="a" width="10" height="20"/><Layer id="b" width="90" height="30"/></Layer>)",
     {{"list", {0, 0, 100, 60}}, {"a", {5, 35, 10, 20}}, {"b", {5, 5, 90, 30}}}},
    {"a row without a width grows to the right from its first",
     R"(<Layer id="row" height="40" padding="5"><Layer id="a" width="10" height="20"/><Layer id="b" width="90" height="30"/></Layer>)",
     {{"row", {0, 0, 110, 40}}, {"a", {5, 5, 10, 20}}, {"b", {15, 5, 90, 30}}}},
    {"what has both measures keeps them, and its first child is lowest",
     R"(<Layer id="box" width="100" height="40"><Layer id="a" width="10" height="30"/><Layer id="b" width="10" height="30"/></Layer>)",
     {{"box", {0, 0, 100, 40}}, {"a", {0, 0, 10, 30}}, {"b", {0, 30, 10, 30}}}},
    {"without measures it is a row from the last child on, and stays flat",
     R"(<Layer id="row"><Layer id="a" width="10" height="20"/><Layer id="b" width="30" height="20"/></Layer>)",
     {{"row", {0, 0, 40, 0}}, {"a", {30, 0, 10, 20}}, {"b", {0, 0, 30, 20}}}},
    {"y begins the list anew, an empty y and margins don't",
     R"(<Layer id="list" width="100" paddingY="5">
          <Layer id="a" width="1" height="20" y=""/>
          <Layer id="b" width="1" height="20" y="50" x="7"/>
          <Layer id="c" width="1" height="20" marginBottom="3" marginLeft="2"/>
          <Layer id="d" width="1" height="20"/>
        </Layer>)",
     {{"list", {0, 0, 100, 100}},
      {"a", {0, 75, 1, 20}},
      {"b", {7, 55, 1, 20}},
      {"c", {2, 28, 1, 20}},
      {"d", {0, 5, 1, 20}}}},
    {"x and adjustX begin a row anew, also from a style",
     R"(<Layer height="10"><Style name="far" x="30"/>
          <Layer id="a" width="20" height="1"/><Layer id="b" width="20" height="1" style="far"/>
          <Layer id="c" width="20" height="1"/><Layer id="d" width="20" height="1" adjustX="0"/>
        </Layer>)",
     {{"a", {0, 0, 20, 1}}, {"b", {30, 0, 20, 1}}, {"c", {50, 0, 20, 1}}, {"d", {0, 0, 20, 1}}}},
    {"parts of the parent count within its padding",
     R"(<Layer width="200" height="100" paddingX="20" paddingY="10">
          <Layer id="middle" width="40" height="10" anchor="0.5,0.5" adjustX="0.5" adjustY="0.5"/>
          <Layer id="above" width="40" height="10"/>
        </Layer>)",
     {{"middle", {100, 50, 40, 10}}, {"above", {20, 55, 40, 10}}}},
    {"a neighbour follows what is seen of a scaled and anchored one",
     R"(<Layer width="100" height="100">
          <Layer id="a" width="10" height="40" scale="3" scaleY="0.5" anchor="0,0.25"/><Layer id="b" width="10" height="10"/>
        </Layer>)",
     {{"a", {0, 0, 10, 40}}, {"b", {0, 15, 10, 10}}}},
    {"what has no measures fills its parent's width, else its height",
     R"(<Layer width="100" padding="10"><Layer id="line"/><Layer height="30"><Layer id="post"/></Layer></Layer>)",
     {{"line", {10, 40, 80, 0}}, {"post", {0, 0, 0, 30}}}},
    {"a menu stands outside the list, its buttons around its place",
     R"(<Layer width="100" height="90"><Layer id="a" width="10" height="20"/>
          <Menu id="menu" adjustX="0.5" y="5"><Button id="ok" normaltp="Public_Btn_Huang_N.png" x="3" y="4" adjustX="0.5"/><Label/></Menu>
          <Layer id="b" width="10" height="10"/>
        </Layer>)",
     {{"a", {0, 0, 10, 20}}, {"menu", {50, 5, 0, 0}}, {"b", {0, 20, 10, 10}}}},
    {"an empty label keeps the room that it is promised",
     R"(<Layer height="30"><Label id="count" size="20" width="60"/><Layer id="b" width="10" height="10"/></Layer>)",
     {{"count", {0, 0, 60, 0}}, {"b", {60, 0, 10, 10}}}},
    {"a style gives what the element lacks, the first one of its name, and nothing of the content",
     R"(<Layer width="100" height="90">
          <Style name="s" width="10" height="20" padding="4" tag="7"/><Style name="s" width="99"/>
          <Layer id="a" style="s"/><Layer id="b" style="s" width="30"/>
          <Layer style="s" height="0" paddingX="1"><Style name="t" width="1"/><Layer id="c" style="t" height="2"/></Layer>
        </Layer>)",
     {{"a", {0, 0, 10, 20}}, {"b", {0, 20, 30, 20}}, {"c", {1, 4, 0, 2}}}},
    {"an element's padding overrules the more special one of its style",
     R"(<Layer width="100" height="90"><Style name="s" paddingX="1" paddingY="2"/>
          <Layer width="50" height="50" padding="8" paddingY="6" style="s"><Layer id="a" width="5" height="5"/></Layer>
        </Layer>)",
     {{"a", {8, 6, 5, 5}}}},
    {"of two equal ids the one placed first wins, which is the last in a growing list",
     R"(<Layer width="100"><Layer id="a" width="1" height="1"/><Layer id="a" width="2" height="2"/></Layer>)",
     {{"a", {0, 0, 2, 2}}}},
    {"unknown elements are passed over",
     R"(<Layer width="100" height="90"><Button id="b"/><Nonsense id="n" height="50"/><Layer id="a" width="1" height="1"/></Layer>)",
     {{"a", {0, 0, 1, 1}}}},
};

// The sheet has to be there before the first build, since the menu's button takes its picture from
// it by name.
TEST_F(MarkupTest, PlacesAndMeasures) {
    frames().addSheet("Image/Public/Public_Pre.plist");
    // Nodes measure in units that grow as the scale shrinks: at 0.5 a markup padding of 5 becomes
    // a position of 10. Multiplying by the scale brings both rounds back to the same expected
    // numbers.
    for (const float scale : {1.0f, 0.5f}) {
        director().setContentScale(scale);
        for (const Layout& layout : kLayouts) {
            SCOPED_TRACE(layout.name);
            KovRichLayer* const layer = build(layout.document);
            ASSERT_TRUE(layer);
            // Places is a map, so the ids come in alphabetical order, whatever their order in the
            // document.
            for (const auto& [id, place] : layout.places) {
                SCOPED_TRACE(id);
                Node* const node = layer->getNodeByString(id);
                // Stops here, as the lines below would read through a null pointer if the id
                // weren't found.
                ASSERT_TRUE(node);
                EXPECT_FLOAT_EQ(node->position().x * scale, place.x);
                EXPECT_FLOAT_EQ(node->position().y * scale, place.y);
                EXPECT_FLOAT_EQ(node->contentSize().width * scale, place.width);
                EXPECT_FLOAT_EQ(node->contentSize().height * scale, place.height);
            }
        }
    }
    frames().removeSheet("Image/Public/Public_Pre.plist");
}

// The root's viewSize becomes the size of the whole layer, while the list inside keeps its own
// width of 80 and grows to 70 + 30 = 100.
TEST_F(MarkupTest, AScrollViewShowsTheTopOfItsList) {
    KovRichLayer* const layer = build(R"(<ScrollView id="view" width="80" viewSize="90,50">
        <Layer id="first" width="10" height="70"/><Layer width="10" height="30"/></ScrollView>)");
    const auto* view = layer->get<ScrollView>("view");
    EXPECT_EQ(layer->contentSize(), (Size{90, 50}));
    EXPECT_EQ(view->innerSize(), (Size{80, 100}));
    // The window is 50 high and the list 100, so the list has to sink by 50 - 100 = -50 for its
    // top edge to meet that of the window. An offset of 0 would show the bottom.
    EXPECT_EQ(view->contentOffset(), (Point{0, -50}));
    EXPECT_EQ(layer->getNodeByString("first")->position(), (Point{0, 30}));
}

// Covers odd numbers, incomplete colours, styles and escaped text in one document pattern, into
// which only the label's attributes are put.
TEST_F(MarkupTest, LettersLookAsTheirAttributesSay) {
    // Colour parts wrap around at 256, so 300 becomes 44 and -1 becomes 255, and an outline of 3.9
    // loses its fraction. A colour with two parts counts as the default Color, which for the
    // outline isn't the same case as leaving the attribute out: that gives {0, 0, 0}. An empty
    // colour lets the style's through, and an outline too large for an int ends as 0.
    const struct {
        const char* attributes;
        Color color;
        int outline;
        Color outlineColor;
    } kLetters[] = {
        {R"(size="20")", {}, 0, {0, 0, 0}},
        {R"(size="20" color="300,2,-1,7" outlineSize="3.9")", {44, 2, 255, 7}, 3, {0, 0, 0}},
        {R"(size="20" color="1,2" outlineColor="1,2" outlineSize="1")", {}, 1, {}},
        {R"(size="20" style="loud" color="" outlineColor="9,8,7")", {1, 2, 3}, 2, {9, 8, 7}},
        {R"(size="20" outlineSize="1e38" kerning="nan")", {}, 0, {0, 0, 0}},
    };
    for (const auto& letters : kLetters) {
        SCOPED_TRACE(letters.attributes);
        // The style stands in every document but takes effect only where the attributes name it.
        auto* layer = build("<Layer><Style name='loud' color='1,2,3' outlineSize='2'/><Label id='words' " +
                            std::string(letters.attributes) + "> 1 &lt; 2 &amp; 3</Label></Layer>");
        const auto* label = layer->get<Label>("words");
        // The leading blank is kept and the two entities are decoded.
        EXPECT_EQ(label->text(), " 1 < 2 & 3");
        EXPECT_EQ(label->style().size, 20);
        EXPECT_EQ(label->style().color, letters.color);
        EXPECT_EQ(label->style().outline, letters.outline);
        EXPECT_EQ(label->style().outlineColor, letters.outlineColor);
    }
}

// Two labels with long texts share a panel; only the one marked multiline may wrap.
TEST_F(MarkupTest, ABlockOfTextWrapsInItsPanel) {
    auto* layer = build(R"(<Layer width="600" paddingX="25">
        <Label id="block" size="20" lineHeight="10" multiline="true" HAlignment="CENTER">The quick brown fox jumps over the lazy dog, and
            then it jumps back again, for the grass is greener there.</Label>
        <Label id="line" size="20" VAlignment="TOP">The quick brown fox jumps over the lazy dog, and then it jumps back again, for good.</Label>
    </Layer>)");
    const auto* block = layer->get<Label>("block");
    // The block has no width of its own, so it gets what the padding leaves: 600 - 2 * 25 = 550.
    EXPECT_EQ(block->contentSize().width, 550);
    EXPECT_GT(block->lineCount(), 1);
    // The number of lines depends on the font, so the height is worked out from the count: two
    // lines give 2 * 30 + 5 = 65.
    EXPECT_EQ(block->contentSize().height, static_cast<float>(block->lineCount()) * 30 + 5);
    EXPECT_EQ(block->style().align, HAlign::center);
    EXPECT_EQ(layer->get<Label>("line")->lineCount(), 1);
}

// Gives the frame name of a button's look. A null look, one that isn't a Sprite and a sprite
// without a frame all give an empty string, so a wrong look fails the comparison instead of
// crashing the test.
std::string pictureOf(const Node* look) {
    const auto* const sprite = dynamic_cast<const Sprite*>(look);
    return sprite && sprite->frame() ? sprite->frame()->name() : "";
}

// Looks can come from attributes or from child elements, and these cases settle which one counts
// when both are given.
TEST_F(MarkupTest, ButtonsTakeTheirLooksFromAttributesAndChildren) {
    frames().addSheet("Image/Public/Public_Pre.plist");
    auto* layer = build(R"(<Layer width="900" height="600">
        <KovMovableSprite id="one" normaltp="Public_Btn_Lan_N.png"><Label id="words" size="20">OK</Label></KovMovableSprite>
        <KovMovableSprite id="two" normaltp="Public_Btn_Lan_N.png" selecttp="Public_Btn_Lan_S.png">
            <SelectSprite tpsrc="Public_Btn_Hong_S.png"/><NormalScale9Sprite src="Image/Public/BG/Public_BG_TouMingDi.png" width="9" height="9"/>
        </KovMovableSprite>
        <KovMovableSprite id="frame">
            <NormalScale9Sprite src="Image/Public/BG/Public_BG_TouMingDi.png" width="70" height="50"/>
        </KovMovableSprite>
        <Menu>
            <Button id="item" normal="Image/Public/Public_ShuBar.png" normaltp="Public_Btn_Lan_N.png"/>
            <GuildButton id="guided" normaltp="Public_Btn_Lan_N.png"><DisableSprite tpsrc="Public_Btn_Lan_D.png"/></GuildButton>
        </Menu>
    </Layer>)");
    // Without a look for the selected state, the normal picture serves for it too.
    EXPECT_EQ(pictureOf(layer->get<KovMovableSprite>("one")->getSelectSprite()), "Public_Btn_Lan_N.png");
    EXPECT_EQ(layer->getNodeByString("words")->parent(), layer->getNodeByString("one"));
    // The two states differ: for the normal look the attribute wins over the child, for the
    // selected look the child wins over selecttp.
    EXPECT_EQ(pictureOf(layer->get<KovMovableSprite>("two")->getNormalSprite()), "Public_Btn_Lan_N.png");
    EXPECT_EQ(pictureOf(layer->get<KovMovableSprite>("two")->getSelectSprite()), "Public_Btn_Hong_S.png");
    // With no picture attribute, the stretched child becomes the look and gives the button its
    // size.
    EXPECT_EQ(layer->get<KovMovableSprite>("frame")->contentSize(), (Size{70, 50}));
    // When both are given, the frame from the sheet wins over the picture file.
    EXPECT_EQ(pictureOf(layer->get<MenuItem>("item")->normalLook()), "Public_Btn_Lan_N.png");
    EXPECT_EQ(pictureOf(layer->get<KovGuideMenuItem>("guided")->disabledLook()), "Public_Btn_Lan_D.png");
    frames().removeSheet("Image/Public/Public_Pre.plist");
}

// Screens are meant to survive broken documents and absent ids with no more than a warning.
TEST_F(MarkupTest, WhatIsMissingDoesNoHarm) {
    expectWarning("markup can't be read");
    // A bare < inside text makes the XML malformed, so nothing at all is built.
    EXPECT_EQ(build("<Layer><Label>A < B</Label></Layer>"), nullptr);
    expectWarning("markup can't be read");
    EXPECT_EQ(build(""), nullptr);
    expectWarning("no element that can be built: Layr");
    // An unknown element as the root leaves nothing to return, whereas an unknown child is merely
    // passed over.
    EXPECT_EQ(build("<Layr/>"), nullptr);

    expectWarning("missing");
    auto* layer = build(
        R"(<Layer height="50"><Sprite id="gone" src="Image/Gone.png" width="40" height="30"/><Layer id="b" width="9"/></Layer>)");
    // The size in the markup holds even though the picture is absent, so b still starts at x 40
    // and the row doesn't close up.
    EXPECT_EQ(layer->get<Sprite>("gone")->contentSize(), (Size{40, 30}));
    EXPECT_EQ(layer->getNodeByString("b")->position(), (Point{40, 0}));

    // A screen may go on with what was never there.
    expectWarning("nobody");
    auto* label = layer->get<Label>("nobody");
    label->setText("words");
    EXPECT_FALSE(label->isShown());
    // Asking again gives the same substitute, and just one warning is expected for both calls.
    EXPECT_EQ(layer->get<Label>("nobody"), label);
    // Each of the four calls below asks for a different type under an id that isn't there, and
    // then uses the result without a check.
    for (const char* id : {"table", "item", "button", "bar"}) expectWarning(id);
    layer->get<TableView>("table")->reload();
    layer->get<KovGuideMenuItem>("item")->activate();
    layer->get<KovMovableSprite>("button")->setSelected(true);
    layer->get<KovProgressBar>("bar")->setValue(1);

    layer->getNodeByString("b")->removeFromParent();
    frame();
    // Unlike get, getNodeByString answers with nullptr for an id that is gone. A frame runs in
    // between, so nothing is settled here about a lookup right after the removal.
    EXPECT_EQ(layer->getNodeByString("b"), nullptr);
}

// A registered element takes measures, an id and children from markup just as the built-in ones
// do.
TEST_F(MarkupTest, FeaturesAddElements) {
    // The key is the element's name and the value makes a new node for it; it must be registered
    // before the document is built.
    features().markupElements["Flag"] = [] { return NineSlice::create(); };
    auto* layer =
        build(R"(<Layer width="90"><Flag id="7" height="20" width="30"><Layer id="07" height="5"/></Flag></Layer>)");
    // Read as numbers, 7 and 07 are equal, so the size shows that the outer node was found and not
    // the inner one. By string the two stay apart.
    EXPECT_EQ(layer->getNodeById(7)->contentSize(), (Size{30, 20}));
    EXPECT_EQ(layer->getNodeByString("07")->parent(), layer->getNodeById(7));
    features().markupElements.erase("Flag");
}

// The function returns markup, not plain text, so its result is put into a document and built
// before the label is examined.
TEST_F(MarkupTest, ASoldiersQualityIsAPieceOfMarkup) {
    auto* layer = build(markup("<Layer height='30'>%s</Layer>", getSoldierQualityXML(10, 22)).source);
    // The first child is the Layer element, and its own first child is the label. The cast gives
    // null if something else was built there.
    const auto* label = dynamic_cast<const Label*>(layer->children().at(0)->children().at(0).get());
    ASSERT_TRUE(label);
    EXPECT_EQ(label->text(), "+3");
    EXPECT_EQ(label->style().color, (Color{92, 25, 142}));
    // No bonus means an empty piece, not an element with empty text.
    EXPECT_EQ(getSoldierQualityXML(4, 24).source, "");
    // The brackets tie the search to the whole text of an element, so +30 wouldn't pass.
    EXPECT_NE(getSoldierQualityXML(14, 24).source.find(">+3<"), std::string::npos) << "the soldiers' best";
}

}  // namespace
