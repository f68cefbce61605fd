/*
 * Shows twelve treatments of the same sprite, each on a card of its own with a caption. The table
 * kCards pairs a caption with a function that draws on a card; picturesPage makes the cards in a
 * grid and calls these functions in turn. Most of them start from tank, which places the picture
 * and returns it to be changed.
 */
#include <iterator>

#include "desktop/sampler/Pages.h"
#include "desktop/sampler/Parts.h"
#include "engine/actions/Action.h"

using namespace engine;

namespace sampler {

// The grid fills the page exactly: 6 * 166 + 5 * 12 = 1056 across and 2 * 228 + 12 = 468 down. A
// thirteenth card would begin a row below the page.
constexpr int kColumns = 6;
constexpr Size kCard{166, 228};
constexpr float kGap = 12;
constexpr Point kPictureAt{83, 132}, kCaptionAt{83, 36};

// Four numbers form a column, the share that one channel of the source gives to red, green, blue
// and alpha. Pure red turns into 0.30 in all three colours, and the last column keeps alpha as it
// was.
constexpr float kGrey[] = {0.30f, 0.30f, 0.30f, 0, 0.59f, 0.59f, 0.59f, 0, 0.11f, 0.11f, 0.11f, 0, 0, 0, 0, 1};
// The sums may pass 1: opaque white gives 1.35, 1.21 and 0.93, shown as 1, 1 and 0.93, a light
// yellow.
constexpr float kSepia[] = {0.39f, 0.35f, 0.27f, 0, 0.77f, 0.69f, 0.53f, 0, 0.19f, 0.17f, 0.13f, 0, 0, 0, 0, 1};

static Sprite* tank(Node* card) { return placePicture(card, "Head_tank.png", {kPictureAt}); }

static void filtered(Node* card, const float* matrix) {
    // Static, so both filtered cards share one program and differ only in the matrix. The matrices
    // are constants of the file, so the pointer stays valid for as long as the sprite lives.
    static const Program* const program =
        Canvas::program("colour matrix", "colours", "gl_FragColor = colours * texel * tint;");
    tank(card)->setProgram(program, matrix);
}

static void glowing(Node* card) {
    tank(card);
    Sprite* light = placePicture(card, "Main_Halo_1.png", {kPictureAt});
    light->setScale(0.55f);
    // Additive light brightens the tank beneath it instead of covering it, which is why the tank
    // is placed first.
    light->setBlend(Blend::additive);
    light->run(forever(sequence({fadeTo(0.8f, 60), fadeTo(0.8f, 255)})));
}

static void cut(Node* card) {
    Sprite* picture = tank(card);
    Rect part = picture->textureRect();
    // Only the width shrinks; the origin stays, so the cut comes off one side.
    part.width *= 0.6f;
    picture->setTextureRect(part);
}

static void shaded(Node* card) {
    Sprite* picture = tank(card);
    const Size size = picture->contentSize();
    Sprite* behind = createPicture("Image/Public/Public_Light_Rotation.png");
    // Not passed through scaled(), because contentSize is already in the engine's units.
    behind->setPosition(size.width / 2, size.height / 2);
    behind->setScale(0.42f);
    behind->run(forever(rotateBy(6, 360)));
    // The negative order puts the child behind its own parent's picture.
    picture->addChild(behind, -1);
}

const struct {
    const char* caption;
    void (*draw)(Node* card);
} kCards[] = {
    {"as it is", [](Node* card) { tank(card); }},
    {"flipped", [](Node* card) { tank(card)->setFlippedX(true); }},
    {"upside down", [](Node* card) { tank(card)->setFlippedY(true); }},
    {"turned", [](Node* card) { tank(card)->setRotation(-30); }},
    {"stretched", [](Node* card) { tank(card)->setScale(1.4f, 0.8f); }},
    {"cut", cut},
    {"tinted",
     [](Node* card) {
         tank(card)->setColor({255, 130, 110});
     }},
    {"half clear", [](Node* card) { tank(card)->setOpacity(110); }},
    {"without colour", [](Node* card) { filtered(card, kGrey); }},
    {"an old photo", [](Node* card) { filtered(card, kSepia); }},
    {"with light", glowing},
    {"before its child", shaded},
};

void picturesPage(Node* page) {
    for (int i = 0; i < static_cast<int>(std::size(kCards)); ++i) {
        const auto column = static_cast<float>(i % kColumns), row = static_cast<float>(i / kColumns);
        // Rows are counted from the top while y grows upwards: card 7 has column 1 and row 1, so x
        // = 178 and y = 468 - 228 - 240 = 0.
        const Point at{column * (kCard.width + kGap), kPageHeight - kCard.height - row * (kCard.height + kGap)};
        Node* card = placeNineSlice(page, "Image/Public/BG/Public_V2_XinXiKuang02.png", kCard, {at, {0, 0}});
        kCards[i].draw(card);
        caption(card, kCards[i].caption, kCaptionAt, 18);
    }
}

}  // namespace sampler
