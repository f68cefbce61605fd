/*
 * Lays out a talk strip and decides when a tap may close it. A derived layer calls openStrip()
 * first, which creates pUILayer, and then writes its words on that panel. The portrait slides in
 * while a timer on the battle's clock runs equally long; after that a tap closes the layer and
 * askForNext() lets the derived class request what follows.
 */
#include "Classes/battle/overlays/BattleTalkLayer.h"

#include "Classes/battle/KovBattleManager.h"
#include "Classes/battle/hud/Taps.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/Place.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"

using namespace engine;

constexpr float kPanelHeight = 430, kStripHeight = 154;
constexpr int kPortraitZ = 0, kPlateZ = 1, kStripZ = 2;
// From the speaker's edge of the screen.
constexpr float kOwnPortraitStart = -366, kRivalPortraitStart = 364, kSlide = 500, kSlideSeconds = 0.3f;
constexpr Point kOwnName{128, 18}, kRivalName{169, 18};
constexpr float kNameWidth = 230;

BattleTalkLayer::Speaker BattleTalkLayer::commander() {
    KovCommander& own = *KovProtagonistManager::sharedInstance()->GetCommander();
    // Without base data the second portrait is used.
    const bool isMale = own.getpBaseData() && own.getpBaseData()->getnGender() == KovGender::male;
    return {isMale ? "st_1" : "st_2", own.getsName(), true};
}

void BattleTalkLayer::openStrip(KovLayerIndex index, const Speaker& speaker) {
    KovBasePopupLayer::init(index, true);
    const float width = director().frameSize().width;
    pUILayer = KovRootUILayer::DrawRootUILayer(width, scaled(kPanelHeight), 0.5f, 0, kBottomCenter, false);
    Sprite* const strip = placePicture(pUILayer, "Image/Public/BG/Public_StoryTalkBG.png", {{}, {0, 0}, kStripZ});
    // Stretches the strip in width alone; a picture without width is left unscaled, since it would
    // mean a division by zero.
    if (strip->contentSize().width > 0) strip->setScale(width / strip->contentSize().width, 1);
    addSpeaker(speaker);

    // Whether a tap counts decides when the fight goes on, so the battle's clock tells it.
    const auto onMoveEnd = [this] { bMoving = false; };
    battle().clock().once(this, BattleTimer::talk, kSlideSeconds, onMoveEnd);
}

void BattleTalkLayer::addSpeaker(const Speaker& speaker) {
    // Serves as anchor and as reference point on the panel: 0 is the left edge for the player's
    // side, 1 the right edge for the rival's.
    const Point side{speaker.isOwn ? 0.0f : 1.0f, 0};
    // The player's portrait starts at -366 and slides 500 to 134 inside the left edge; a rival's
    // starts 364 beyond the right edge and ends 136 inside it.
    const Point start{speaker.isOwn ? kOwnPortraitStart : kRivalPortraitStart, kStripHeight};
    placePicture(pUILayer, "Image/Dungeons/Story/" + speaker.portrait + ".png",
                 {start, {0.5f, 0}, kPortraitZ, kNoTag, side})
        ->run(moveBy(kSlideSeconds, scaled(Point{speaker.isOwn ? kSlide : -kSlide, 0})));

    Sprite* const plate = placePicture(pUILayer, "Image/Public/BG/Public_StoryNameBG.png",
                                       {{0, kStripHeight}, side, kPlateZ, kNoTag, side});
    plate->setFlippedX(!speaker.isOwn);
    fitWidth(placeLabel(plate, speaker.name, {kWordsSize, kWordsColor}, {speaker.isOwn ? kOwnName : kRivalName}),
             kNameWidth);
}

void BattleTalkLayer::didTouched() {
    if (bMoving || !takesTaps()) return;
    // Closing may release the last reference to this layer, and askForNext() still needs its
    // members.
    const Ref<BattleTalkLayer> held(this);
    close();
    askForNext();
}
