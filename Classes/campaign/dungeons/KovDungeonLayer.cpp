/*
 * Shows the dungeons of one type as buildings on a board, each a button with its name. The board
 * and its frame are drawn once in init(); the buttons sit in buttons_ and are thrown away and made
 * anew at each dungeon update, as a dungeon that opens or closes changes its picture. A tap leads
 * to the difficulties of an open dungeon, or to the tips of a closed one.
 */
#include "Classes/campaign/dungeons/KovDungeonLayer.h"

#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/campaign/dungeons/KovDungeonDifficulty.h"
#include "Classes/campaign/dungeons/KovDungeonTips.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/PanelParts.h"

using namespace engine;

constexpr Size kSize{1030, 560};
constexpr Point kBoardAt{568, 6}, kNamePlate{172, 522};
constexpr float kPressed = 10, kPlateWidth = 0.6f, kNameWidth = 190;
constexpr float kWords = 44;  // the height of a line above or below a building
constexpr Lettering kNameLetters{26, {255, 255, 255}, 2, kNightBlue, -2},
    kOutputLetters{24, {255, 255, 255}, 2, {31, 31, 31}, -2};

KovDungeonLayer* KovDungeonLayer::create(DungeonType type) { return make<KovDungeonLayer>(type); }

bool KovDungeonLayer::init(DungeonType type) {
    KovBaseView::init(KovLayerIndex::dungeon);
    bars = kReturnBar | kResourceBar | kMenuBar;
    type_ = type;
    const bool isResource = type == DungeonType::resource;
    pUILayer = KovRootUILayer::drawPanel(true);
    Node* const board =
        placeNineSlice(pUILayer, "Image/Public/BG/Public_V2_Diban_TouMingDi.png", kSize, {kBoardAt, {0.5f, 0}});
    placePicture(
        board,
        isResource ? "Image/Dungeons/Resource/Dung_LandResource.png" : "Image/Dungeons/Resource/Dung_LandChallenge.png",
        middle());
    placeBigFrame(board, "Image/Public/BG/Public_BG_3.png", kSize, middle());
    placeNamePlate(board, isResource ? "Dung_TitleResource.png" : "Dung_TitleChallenge.png", {kNamePlate});
    buttons_ = Node::create();
    board->addChild(buttons_);
    // type_ and buttons_ must be set by now, as onDungeonUpdate() reads both.
    follow(this, {"MSG_Dungeon_DataUpdated"}, [this] { onDungeonUpdate(); });
    return true;
}

// Words and building are one button.
static Node* createFace(const std::string& building) {
    Sprite* const picture = createPicture(building);
    const Size size = designSize(picture);
    Node* const face = Node::create();
    // A strip of 44 stays free above and below the building for addWords(), so a picture 200 high
    // gives a face of 288 before scaling.
    face->setContentSize(scaled(Size{size.width, size.height + 2 * kWords}));
    place(face, picture, middle());
    return face;
}

// The line below a resource dungeon tells what it yields, so its name stands above it.
static void addWords(Node* button, const KovDungeon& dungeon) {
    // Half of kWords, 22, leads from the edge to the middle of the strip that createFace() has
    // left there.
    const Spot above{{0, -kWords / 2}, {0.5f, 0.5f}, 0, Node::kNoTag, {0.5f, 1}};
    const Spot below{{0, kWords / 2}, {0.5f, 0.5f}, 0, Node::kNoTag, {0.5f, 0}};
    const bool isResource = dungeon.getnType() == DungeonType::resource;
    const Spot& name = isResource ? above : below;
    placePicture(button, "Public_V2_Frame_LanSeMingZiKuang.png", name)->setScale(kPlateWidth, 1);
    fitWidth(placeLabel(button, dungeon.getsName(), kNameLetters, name), kNameWidth);
    // A dungeon of the other type has its name below and leaves the upper strip empty.
    if (isResource) placeLabel(button, dungeon.getsOutput(), kOutputLetters, below);
}

void KovDungeonLayer::onDungeonUpdate() {
    buttons_->removeAllChildren();
    for (KovDungeon& dungeon : campaign().dungeonsOf(type_)) {
        const std::string picture =
            "Image/Dungeons/Resource/" + std::to_string(dungeon.getnId()) + (dungeon.getbOpen() ? "_N" : "_D") + ".png";
        KovMovableSprite* const button = KovMovableSprite::create();
        // Each state needs a face of its own, as a node can hang below only one parent.
        button->setImage(createFace(picture), createFace(picture));
        button->getSelectSprite()->setPosition(0, -scaled(kPressed));
        // The button holds a reference into the campaign's list, so the dungeon must stay where it
        // is as long as the button lives. Whether it is open is read at the tap, not now.
        button->setClickEvent(this, [&dungeon] { onEnterButton(dungeon); });
        // The table gives the top of the building, but the button is placed by its own top, which
        // is 44 higher: an OffsetY of 300 becomes 344.
        const Point at{static_cast<float>(dungeon.getnOffsetX()), static_cast<float>(dungeon.getnOffsetY()) + kWords};
        place(buttons_, button, {at, {0.5f, 1}});
        addWords(button, dungeon);
    }
}

void KovDungeonLayer::onEnterButton(KovDungeon& dungeon) {
    // A closed dungeon returns here, so the sound below is heard only for an open one.
    if (!dungeon.getbOpen()) return scenes().pushPopupLayer(KovDungeonTips::create(dungeon), KovAnimationType::grow);
    play(UiSound::ok);
    scenes().pushPopupLayer(KovDungeonDifficulty::create(dungeon), KovAnimationType::grow);
}
