/*
 * Shows what a step says and plays its sound. init builds either a box or a speaker with a bubble,
 * and notes in words_ the area that they cover; pointAt needs that area to keep them on the
 * screen. The sound starts when the layer comes onto the stage, or at a message if it must wait,
 * and lasts at most as long as the layer itself.
 */
#include "Classes/ui/guide/KovNFGuideTextLayer.h"

#include <algorithm>

#include "Classes/framework/device/KovSoundManager.h"
#include "Classes/ui/Place.h"
#include "engine/app/Director.h"
#include "engine/base/Notifications.h"

using namespace engine;

// Design pixels, but for the insets, which are the picture's own.
constexpr float kTextSize = 24;
constexpr const char* kBox = "Image/Public/BG/Public_XiaoShuoMingKuang.png";
constexpr Rect kBoxInsets{25, 50, 264, 5};
constexpr Color kBoxText{249, 125, 54};
constexpr float kBoxMargins = 60, kBoxTextShift = 5;

constexpr const char *kBubble = "Public_V2_Guid_DuiHuaKuang.png", *kSpeaker = "Image/Public/Public_GuideAvatarNew.png";
constexpr Color kBubbleText{73, 25, 15};
constexpr Size kSpeech{450, 315};
constexpr float kBubbleTextWidth = 224, kBubbleTextX = 48, kBubbleBelowMiddle = 60;
constexpr float kBubbleOverSpeaker = 30, kBubbleAtLeft = -10, kSpeechToLeft = 160;

KovNFGuideTextLayer* KovNFGuideTextLayer::create(const KovGuideStepData& step) {
    return make<KovNFGuideTextLayer>(step);
}

bool KovNFGuideTextLayer::init(const KovGuideStepData& step) {
    soundId_ = step.getnSoundId();
    waitsForDoors_ = step.getbIsSoundDelay();
    if (!step.hasText()) return true;
    if (step.getnShowType() == 1) {
        writeBox(step);
    } else {
        speak(step);
    }
    return true;
}

// --- words ---

void KovNFGuideTextLayer::writeBox(const KovGuideStepData& step) {
    NineSlice* box = NineSlice::create(kBox, kBoxInsets);
    // Without its picture the box is empty, but the text still shows.
    if (!box) box = NineSlice::create();
    Label* const label = placeLabel(box, step.getsGuideText(), {kTextSize, kBoxText}, {});
    // The width follows the text, so the label has to be made first; the height stays the
    // picture's.
    const Size size{label->contentSize().width + scaled(kBoxMargins), box->contentSize().height};
    const float shift = scaled(kBoxTextShift);
    box->setContentSize(size);
    label->setPosition(size.width / 2 + shift, size.height / 2);
    // Here the flag turns the box upside down and the label with it, so the label is turned back.
    if (step.getbDescFlipX()) {
        box->setFlipped(false, true);
        label->setScale(1, -1);
        label->setPosition(label->position() + Point{0, shift});
    }
    const Point at = step.gettOffsetPos();
    box->setAnchor(0, 0);
    box->setPosition(at);
    addChild(box);
    words_ = {at.x, at.y, size.width, size.height};
}

void KovNFGuideTextLayer::speak(const KovGuideStepData& step) {
    const bool isFromRight = step.getbDescFlipX();
    Node* const panel = Node::create();
    panel->setContentSize(scaled(kSpeech));
    addChild(panel);

    Sprite* const speaker = placePicture(panel, kSpeaker, {{}, {0, 0}});
    Sprite* const bubble = placePicture(panel, kBubble, {{}, {0, 0.5f}, 1});
    speaker->setFlippedX(!isFromRight);
    bubble->setFlippedX(!isFromRight);
    const Size speakerSize = speaker->contentSize(), bubbleSize = bubble->contentSize();
    const float panelWidth = panel->contentSize().width;
    speaker->setPosition(isFromRight ? panelWidth - speakerSize.width : 0, 0);
    // Before scaling, the bubble overlaps the speaker by 30; from the right, it starts 10 left of
    // the panel instead.
    const float bubbleX = isFromRight ? scaled(kBubbleAtLeft) : speakerSize.width - scaled(kBubbleOverSpeaker);
    bubble->setPosition(bubbleX, scaled(kSpeech.height / 2 - kBubbleBelowMiddle));

    Lettering lettering{kTextSize, kBubbleText};
    lettering.box = {kBubbleTextWidth, 0};
    Label* const label = placeLabel(bubble, step.getsGuideText(), lettering, {{}, {0, 0.5f}});
    label->setPosition(scaled(kBubbleTextX), bubbleSize.height / 2);

    // Moves the panel left of the point by 160, and also by the speaker's width when that stands
    // on the left.
    const float left = -scaled(kSpeechToLeft) - (isFromRight ? 0 : speakerSize.width);
    panel->setPosition(step.gettOffsetPos() + Point{left, 0});
    // From the right the bubble begins at -10, so the area does too; its height is the speaker's
    // alone.
    const float from = std::min(bubbleX, 0.0f), to = std::max(bubbleX + bubbleSize.width, panelWidth);
    words_ = {panel->position().x + from, panel->position().y, to - from, speakerSize.height};
}

void KovNFGuideTextLayer::pointAt(Point inWorld) {
    if (!parent()) return;  // it may end before the button does
    const Transform around = parent()->toWorld();
    // Takes the origin off again, which leaves turning and scale without the shift: right for
    // sizes and offsets.
    const auto measured = [&](Point way) { return around * way - around * Point{}; };
    const Point low = inWorld + measured({words_.x, words_.y}), size = measured({words_.width, words_.height});
    const Size screen = director().visibleSize();
    // On a screen 960 wide, words from 900 to 1000 move by -40, and words that begin at -30 move
    // by 30.
    const auto inwards = [](float from, float to, float end) { return from < 0 ? -from : std::min(end - to, 0.0f); };
    const Point shift{inwards(low.x, low.x + size.x, screen.width), inwards(low.y, low.y + size.y, screen.height)};
    const Point at = around.inverse() * (inWorld + shift);
    // Called in each frame, so a position that hasn't changed is left alone.
    if (at != position()) setPosition(at);
}

// --- sound ---

void KovNFGuideTextLayer::onEnter() {
    Layer::onEnter();
    if (!waitsForDoors_) return play();
    notifications().observe(this, "MSG_NewerGuide_PlaySound", [this](Object*) { play(); });
}

void KovNFGuideTextLayer::play() {
    // playing_ is not reset, so coming onto the stage again doesn't start the sound a second time.
    if (soundId_ == 0 || playing_ != 0) return;
    KovSoundManager& sounds = *KovSoundManager::sharedInstance();
    playing_ = sounds.PlaySoundEffect(soundId_);
    sounds.FinishSoundCallBack(playing_, soundId_);
}

void KovNFGuideTextLayer::onExit() {
    notifications().removeAll(this);
    Layer::onExit();
}

KovNFGuideTextLayer::~KovNFGuideTextLayer() {
    // The sound goes on after onExit and is stopped only here.
    if (soundId_ == 0) return;
    KovSoundManager& sounds = *KovSoundManager::sharedInstance();
    sounds.StopSoundEffect(playing_);
    sounds.UnloadStorySoundFile(soundId_);
}
