/*
 * Puts together the recurring parts of views and popups: frames, titles, headings, close buttons,
 * arrows, red dots and fight values. The parts are built from the placing calls, which turn design
 * pixels into points. What belongs on an upper right corner goes through fromCorner(), so it
 * follows the size of its parent. Functions that start with "place" add to a parent, while those
 * that start with "create" leave that to the caller.
 */
#include "Classes/ui/PanelParts.h"

#include "Classes/ui/Written.h"
#include "Classes/ui/widgets/Looping.h"
#include "engine/nodes/ClipNode.h"

using namespace engine;

constexpr const char* kHeadingBar = "Public_V2_Frame_MingChengTiaoDiKuang_LiangLan.png";
constexpr Spot kHeadingPicture{{20, 23}, {0, 0.5f}};
// The part of the picture that may stretch, x from 184 to 289 and y from 152 to 232; the ornaments
// must lie outside it.
constexpr Rect kBigFrameMiddle{184, 152, 105, 80};
constexpr Point kNameOnPlate{142, 47}, kHeadingWords{24, 23}, kCloseSocket{-19, -26}, kClose{-26, -26}, kRedDot{-6, -6};
constexpr float kTitleWidth = 300, kArrowFrameSeconds = 0.5f, kBehindSign = 5, kDigitKerning = -5;
constexpr int kOverPanel = 100, kRedDotTag = 7001;
constexpr Lettering kTitleLetters{26, {201, 254, 255}}, kHeadingLetters{26, {168, 240, 255}, 2, {44, 66, 85}, -2};

// Counts from the parent's upper right corner, so negative offsets lead inwards: {-6, -6} on a
// parent of 200x100 design pixels is {194, 94}. The parent needs its size before this is used.
static Spot fromCorner(Point offset) { return {offset, {0.5f, 0.5f}, kOverPanel, Node::kNoTag, {1, 1}}; }

NineSlice* placeBigFrame(Node* parent, const std::string& picture, Size size, const Spot& spot) {
    return placeNineSlice(parent, picture, size, spot, kBigFrameMiddle);
}

Sprite* placeNamePlate(Node* parent, const std::string& titlePicture, const Spot& spot) {
    Sprite* const plate = placePicture(parent, "Public_V2_Frame_MingPai.png", spot);
    placePicture(plate, titlePicture, {kNameOnPlate});
    return plate;
}

Sprite* placeTitle(Node* parent, const std::string& words, const Spot& spot) {
    Sprite* const plate = placePicture(parent, "Public_V2_Frame_LanSeMingZiKuang.png", spot);
    placeWritten(plate, words, kTitleLetters, middle(), kTitleWidth);
    return plate;
}

Sprite* createHeading(const std::string& words) {
    Sprite* const bar = createPicture(kHeadingBar);
    placeLabel(bar, words, kHeadingLetters, {kHeadingWords, {0, 0.5f}});
    return bar;
}

void placeHeading(Node* parent, const std::string& titlePicture, const Spot& spot) {
    // The inner call returns the bar, which becomes the parent of the painted title.
    placePicture(placePicture(parent, kHeadingBar, spot), titlePicture, kHeadingPicture);
}

KovMovableSprite* placeCloseButton(Node* panel, KovMovableSprite::Handler clicked) {
    placePicture(panel, "Public_V2_Dec_GuanBiAnNiuDiKuang.png", fromCorner(kCloseSocket));
    return placeButton(panel, "Public_V2_Btn_GuanBi_N.png", fromCorner(kClose), std::move(clicked));
}

KovMovableSprite* placePageArrow(Node* parent, int step, const Spot& spot, KovMovableSprite::Handler clicked) {
    Sprite* const beckoning = createLooping("Dung_SwitchArrow", kArrowFrameSeconds);
    Sprite* const pressed = createPicture("Public_V2_Func_ZuoYouQieHuanJianTou_S.png");
    // One set of pictures serves both directions: a step of -1 mirrors both looks, a step of 1
    // leaves them as they are.
    for (Sprite* look : {beckoning, pressed}) look->setFlippedX(step < 0);
    KovMovableSprite* const button = KovMovableSprite::create();
    button->setImage(beckoning, pressed);
    button->setClickEvent(parent, std::move(clicked));
    place(parent, button, spot);
    return button;
}

void placeRedDot(Node* parent, bool isShown) {
    // Looks for the dot of an earlier call. If there is none and none is wanted, nothing is
    // created.
    Node* dot = parent->childByTag(kRedDotTag);
    if (!dot && isShown) {
        dot = placePicture(parent, "Public_Func_HongDian.png", fromCorner(kRedDot));
        // fromCorner() gives no tag, so it is set here; without it the next call wouldn't find
        // this dot and would add another.
        dot->setTag(kRedDotTag);
    }
    if (dot) dot->setVisible(isShown);
}

// Moves the children of both looks from where they stand now, so two calls with {10, 0} add up to
// 20. The looks and their words must be in place before.
void moveCaption(KovMovableSprite& button, Point by) {
    for (Node* const look : {button.getNormalSprite(), button.getSelectSprite()}) {
        for (Node* const words : look->children()) words->setPosition(words->position() + scaled(by));
    }
}

void setStretchedImage(KovMovableSprite& button, const std::string& picture, Size size) {
    const auto look = [size](const std::string& file) {
        NineSlice* const slices = NineSlice::create(file);
        if (slices) slices->setContentSize(scaled(size));
        return slices;
    };
    // Puts "_S" before the last dot, so "a/b.png" has the twin "a/b_S.png". The name must have a
    // dot, or insert() throws.
    button.setImage(look(picture), look(std::string(picture).insert(picture.rfind('.'), "_S")));
}

Node* createCutOut(const std::string& picture, const std::string& mask) {
    constexpr float kSolid = 0.05f;
    Sprite* const stencil = createPicture(mask);
    // With its anchor at the corner the mask covers just the area that the content size below
    // claims, so middle() centres the picture on it.
    stencil->setAnchor(0, 0);
    ClipNode* const cutOut = ClipNode::create(stencil);
    cutOut->setAlphaThreshold(kSolid);
    cutOut->setContentSize(stencil->contentSize());
    placePicture(cutOut, picture, middle());
    return cutOut;
}

// The digits start 5 design pixels behind the sign, at half its height. A sign of 60x30 and digits
// 80 wide put them at {65, 15} and make the group 145x30 before scaling.
Node* createFightValue(int fight, float scale) {
    Node* const group = Node::create();
    const Size sign = designSize(placePicture(group, "i18n/Image/PublicUI/Public_V2_Func_ZhanLi.png", {{}, {0, 0}}));
    BitmapLabel* const digits = placeDigits(group, "Image/Public/HurtNumber/shuzi5.fnt", std::to_string(fight),
                                            {{sign.width + kBehindSign, sign.height / 2}, {0, 0.5f}});
    // Has to come before the digits are measured, since it changes their width and so that of the
    // group.
    digits->setKerning(kDigitKerning);
    group->setContentSize(scaled(Size{sign.width + kBehindSign + designSize(digits).width, sign.height}));
    group->setScale(scale);
    return group;
}
