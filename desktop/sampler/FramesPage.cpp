/*
 * Fills a sampler page with frames stretched to several sizes, pictures cut out by three kinds of
 * windows, and bars and clocks that run. The frames stand still and the windows move by actions of
 * their own. The bars share one timer, whose single time drives the bar, the segments, the
 * percentage and both skill shades, so that they stay in step.
 */
#include <cmath>
#include <string>

#include "Classes/framework/time/KovCDLabel.h"
#include "Classes/ui/widgets/KovProgressBar.h"
#include "Classes/ui/widgets/KovScanLineLayer.h"
#include "desktop/sampler/Pages.h"
#include "desktop/sampler/Parts.h"
#include "engine/actions/Action.h"
#include "engine/base/Scheduler.h"
#include "engine/nodes/ClipNode.h"
#include "engine/nodes/ProgressNode.h"

using namespace engine;

namespace sampler {

constexpr Rect kFrames{0, 218, 522, 250}, kWindows{534, 218, 522, 250}, kBars{0, 0, 1056, 206};
constexpr const char* kFrame = "Image/Public/BG/Public_V2_ErJiMianBanDi02.png";
// Left and bottom, then width and height. The two small frames, 60 each with 10 between, are as
// wide as the one above them, and both columns end at a height of 202.
constexpr Rect kFrameSizes[] = {{20, 16, 104, 186}, {134, 116, 130, 86}, {134, 16, 60, 90}, {204, 16, 60, 90}};

constexpr const char* kOrnate = "Image/Public/BG/Public_V2_DiBan_KuangJianHua.png";
constexpr Rect kOrnateMiddle{184, 152, 105, 80};  // its corners are drawn for these insets
constexpr Size kOrnateSize{456, 372};
// Laid out at 456 by 372 and then halved, so it covers 228 by 186 and its corners are halved too.
constexpr float kOrnateScale = 0.5f;
constexpr Point kOrnateAt{388, 109};
// A little less than the ornate frame's 228 by 186, so that the lines stay within its border.
constexpr Size kScanned{212, 168};

constexpr Size kWindow{190, 186};
constexpr Point kWindowAt{20, 16}, kTurningAt{290, 109}, kSilhouetteAt{437, 109};

constexpr Point kBarAt{380, 126}, kPercentAt{380, 92}, kSegmentsAt{30, 44}, kClockAt{730, 44};
constexpr float kSegmentsWidth = 580;
// One hour, two minutes and five seconds, so that each part of the clock has something to show.
constexpr int kClockSeconds = 3725;
constexpr Point kFirstSkillAt{837, 82};
constexpr float kSkillStep = 112, kRound = 4;  // seconds from empty to full

static void frames(Node* page) {
    Node* part = panel(page, kFrames, "ONE PICTURE, ANY SIZE");
    for (const Rect& size : kFrameSizes)
        placeNineSlice(part, kFrame, {size.width, size.height}, {{size.x, size.y}, {0, 0}});
    // Without its picture the ornate frame is left out, and the rest of the panel still stands.
    if (NineSlice* ornate = NineSlice::create(kOrnate, kOrnateMiddle)) {
        ornate->setContentSize(scaled(kOrnateSize));
        ornate->setScale(kOrnateScale);
        place(part, ornate, {kOrnateAt});
    }
    place(part, KovScanLineLayer::create(scaled(kScanned)), {kOrnateAt});
}

// `middle` is in the coordinates of the window that is passed in, which becomes the parent.
static Sprite* landscape(Node* window, Point middle) {
    Sprite* picture = placePicture(window, "Image/Login/Login_BG.png", {middle});
    picture->setScale(0.36f);
    return picture;
}

static void windows(Node* page) {
    Node* part = panel(page, kWindows, "SEEN THROUGH A WINDOW");
    ClipNode* window = ClipNode::create(scaled(kWindow));
    place(part, window, {kWindowAt, {0, 0}});
    const Point middle{kWindow.width / 2, kWindow.height / 2}, aside{130, 0};
    Sprite* view = landscape(window, middle - aside);
    // The middle is at 95, so the picture starts at -35, moves 260 to 225 in six seconds and comes
    // back in six. The two moves cancel out, so it doesn't drift however long it runs.
    view->run(forever(sequence({moveBy(6, scaled(aside * 2)), moveBy(6, scaled(aside * -2))})));

    // By the stencil's outline, whatever is drawn in it.
    Sprite* square = createPicture("Public_V2_Icon_Lan_di.png");
    // The square is a child of its own window too; at opacity 0 it shapes the view without being
    // seen in it.
    square->setOpacity(0);
    square->setScale(1.1f);
    square->run(forever(rotateBy(8, 360)));
    ClipNode* turning = ClipNode::create(square);
    place(part, turning, {kTurningAt, {0, 0}});
    turning->addChild(square);
    landscape(turning, {0, 0});

    // By the picture itself.
    Sprite* tank = createPicture("Head_tank.png");
    tank->setScale(1.45f);
    ClipNode* silhouette = ClipNode::create(tank);
    // Cuts by the picture's alpha: where the tank is less than half opaque, the landscape doesn't
    // show.
    silhouette->setAlphaThreshold(0.5f);
    place(part, silhouette, {kSilhouetteAt, {0, 0}});
    landscape(silhouette, {0, 0});
}

// The node comes back, so that the caller can set its percentage later.
static ProgressNode* progress(Node* parent, Sprite* picture, ProgressNode::Kind kind, Point at) {
    ProgressNode* node = ProgressNode::create(picture, kind);
    place(parent, node, {at});
    return node;
}

static void bars(Node* page) {
    Node* part = panel(page, kBars, "BARS AND CLOCKS");
    placePicture(part, "Image/Public/Public_LoadingBG.png", {kBarAt});
    ProgressNode* bar =
        progress(part, createPicture("Image/Public/Public_LoadingBar.png"), ProgressNode::Kind::fromLeft, kBarAt);
    Label* percent = caption(part, "", kPercentAt, 22, kGold);

    KovProgressBar* segments =
        KovProgressBar::create("Public_Segment_On.png", "Public_Segment_Off.png", scaled(kSegmentsWidth));
    place(part, segments, {kSegmentsAt, {0, 0.5f}});
    // The clock is optional: if it can't be made, the other bars go on without it.
    if (KovCDLabel* clock = KovCDLabel::create("", textStyle({28, kPale}))) {
        place(part, clock, {kClockAt, {1, 0.5f}});
        clock->start(kClockSeconds);
    }

    ProgressNode* shades[2];
    for (int i = 0; i < 2; ++i) {
        // The second skill stands at 837 + 112 = 949.
        const Point at = kFirstSkillAt + Point{kSkillStep * static_cast<float>(i), 0};
        placePicture(part, i == 0 ? "Skill_Rocket.png" : "Skill_FirstAid.png", {at});
        // The same shade uncovers its skill in one direction for the first and in the other for
        // the second.
        shades[i] = progress(part, createPicture("Public_V2_EM_BingZhongHeiSeMengBan.png"),
                             i == 0 ? ProgressNode::Kind::radial : ProgressNode::Kind::radialReversed, at);
    }

    // Pointers and the array of shades are copied into the callback, as these locals are gone when
    // it runs. `time` is its own and carries over from frame to frame. The timer belongs to the
    // page, which holds the nodes that it changes.
    scheduler().everyFrame(page, "bars", [=, time = 0.0f](float seconds) mutable {
        // Keeps the remainder when a round ends: 3.9 and a frame of 0.2 seconds give 0.1, not 0,
        // so no time is lost.
        time = std::fmod(time + seconds, kRound);
        const float full = 100 * time / kRound;
        bar->setPercentage(full);
        if (segments) segments->setValue(time / kRound);
        // The shades shrink while the bar grows: after one second the bar is at 25 and the shades
        // are at 75.
        for (ProgressNode* shade : shades) shade->setPercentage(100 - full);
        // The cast cuts off the fraction, so the label runs from 0 to 99 and then begins again.
        percent->setText(std::to_string(static_cast<int>(full)) + " %");
    });
}

void framesPage(Node* page) {
    frames(page);
    windows(page);
    bars(page);
}

}  // namespace sampler
