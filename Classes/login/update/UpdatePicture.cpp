/*
 * Builds the screen of a running update and keeps it moving. init lays a centred area over black
 * and puts the bar, two labels and the phone on it; it must have run before a setter is called, as
 * the setters use the labels and the bar untested. Progress comes from outside through
 * setProgress, while the message and the finger run on scheduler entries of their own.
 */
#include "Classes/login/update/UpdatePicture.h"

#include "Classes/framework/text/Text.h"
#include "Classes/ui/Place.h"
#include "engine/app/Director.h"
#include "engine/base/Random.h"
#include "engine/base/Scheduler.h"

using namespace engine;

constexpr Size kArea{1136, 640};
constexpr Point kBar{568, 106}, kFigures{568, 64}, kTitle{568, 147}, kMessage{670, 572}, kFinger{371, 319};
constexpr Color kBlue{32, 192, 255};
constexpr float kFiguresSize = 36, kTitleSize = 28;

constexpr const char* kMessages[] = {"Image/AutoUpdate/AUMessage1.png", "Image/AutoUpdate/AUMessage2.png"};
constexpr const char* kFingers[] = {"Image/AutoUpdate/AUFinger1.png", "Image/AutoUpdate/AUFinger2.png"};  // up, down
constexpr float kMessageBeat = 0.4f, kShortestRest = 0.1f;                                                // seconds
constexpr uint32_t kMostTaps = 3;

constexpr double kMegabyte = 1 << 20;

UpdatePicture* UpdatePicture::create() { return make<UpdatePicture>(); }

bool UpdatePicture::init() {
    ColorLayer::init({0, 0, 0}, director().visibleSize());
    Layer* const area = Layer::create(scaled(kArea));
    place(this, area, middle());
    placePicture(area, "Image/AutoUpdate/AUPhoneGirl.png", middle());
    placeBar(area);
    pProgressLabel = placeLabel(area, text("AutoU_Text11"), {kFiguresSize, kBlue}, {kFigures});
    pTitleLabel = placeLabel(area, text("AutoU_Text10"), {kTitleSize, kBlue}, {kTitle});
    placeDecorations(area);
    return true;
}

// --- the bar ---

void UpdatePicture::placeBar(Node* area) {
    Sprite* const track = placePicture(area, "Image/Public/Public_LoadingBG.png", {kBar});
    pLoadingProgress =
        ProgressNode::create(createPicture("Image/Public/Public_LoadingBar.png"), ProgressNode::Kind::fromLeft);
    place(track, pLoadingProgress, middle());
    // The glow is a child of the bar, so its x is measured from the bar's left end. middle() gives
    // it the right height, and the next line moves it to the start.
    pShareDian = placePicture(pLoadingProgress, "Public_loading_Guang.png", middle());
    pShareDian->setPosition(0, pShareDian->position().y);
}

void UpdatePicture::setProgress(double downloaded, double total) {
    setStatus(text("AutoU_Text12", downloaded / kMegabyte, total / kMegabyte));
    // An unknown total counts as 0 percent, which also avoids a division by 0. With 25 of 100 MB,
    // a bar 400 wide puts the glow at 100.
    pLoadingProgress->setPercentage(total > 0 ? static_cast<float>(downloaded / total * 100) : 0);
    const float end = pLoadingProgress->contentSize().width * pLoadingProgress->percentage() / 100;
    pShareDian->setPosition(end, pShareDian->position().y);
}

// --- the phone ---

void UpdatePicture::placeDecorations(Node* area) {
    pMessageSpr = placePicture(area, kMessages[0], {kMessage});
    // shown is the lambda's own copy, hence mutable, and flips between 0 and 1.
    scheduler().every(this, "message", kMessageBeat,
                      [this, shown = 0](float) mutable { pMessageSpr->setTexture(kMessages[shown ^= 1]); });
    pFingerSpr = placePicture(area, kFingers[0], {kFinger});
    letFingerRest();
}

void UpdatePicture::letFingerRest() {
    // The finger comes here from its own tapping, which has to end before the rest begins.
    scheduler().cancel(this, "tap");
    scheduler().once(this, "rest", kShortestRest + randomFraction(), [this] {
        // One to three taps, each of two moves: 2, 4 or 6.
        fingerMoves_ = 2 * static_cast<int>(1 + randomNumber() % kMostTaps);
        scheduler().everyFrame(this, "tap", [this](float) { moveFinger(); });
    });
}

void UpdatePicture::moveFinger() {
    // Counts down first: from 4 the indices are 1, 0, 1, 0, so the finger goes down first and ends
    // up.
    pFingerSpr->setTexture(kFingers[--fingerMoves_ % 2]);
    if (fingerMoves_ == 0) letFingerRest();
}
