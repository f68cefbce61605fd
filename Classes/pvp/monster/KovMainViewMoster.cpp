/*
 * Places the visiting monster on the main view, with its name and its speech bubbles, and opens
 * its popup on a tap. Everything is built once in init from the manager's visitor and its model;
 * size and anchor are chosen so that wide monsters keep clear of what stands to the right.
 * Afterwards a per-frame timer alone is at work, showing one bubble at a time with a pause between
 * two lines.
 */
#include "Classes/pvp/monster/KovMainViewMoster.h"

#include <algorithm>

#include "Classes/battle/DisplayModels.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/main/HubSounds.h"
#include "Classes/player/units/UnitTemplates.h"
#include "Classes/pvp/monster/KovRandomMoster.h"
#include "Classes/pvp/monster/KovRandomMosterManager.h"
#include "Classes/ui/Place.h"
#include "Classes/ui/icons/UnitNodes.h"
#include "engine/base/Notifications.h"
#include "engine/base/Random.h"
#include "engine/base/Scheduler.h"

using namespace engine;

constexpr float kHeadroom = 100;  // that takes taps above its model

// Right of its place begin the city's buttons: a wide monster reaches to the left instead, and the widest shrink.
constexpr float kRoomOnGround = 170, kRoomInSky = 140, kWidest = 220;
constexpr float kForward = 26;  // on the ground, so that it stands before the crates

constexpr float kNameSize = 22, kNameAboveHead = 26;
constexpr float kNameFromEdge = 24;  // of the figure, or the tutorial's ring would cross it
constexpr Point kTipFromName{-74, -8};
constexpr Point kTipBesideFlyer{4, 24};  // below the balloon with the gift
constexpr Point kTipOfBubble{1, 0.3f}, kWordsInBubble{-13, 0};
constexpr Lettering kSpeech{22, {72, 92, 97}, 0, {}, 0, {216, 0}, HAlign::center};
constexpr float kLongestLine = 5, kLongestSilence = 3, kShorterBy = 2;  // seconds
constexpr int kBoss = 3;                                                // a template's `nHide`; it casts no shadow

static void onClickEvent() {
    play(HubSound::popup);
    scenes().pushPopupLayer(KovRandomMoster::create());
}

KovMainViewMoster* KovMainViewMoster::create() { return make<KovMainViewMoster>(); }

bool KovMainViewMoster::init() {
    const SolrBaseSoldier* const kind = monsters().visitor();
    const KovBUModelData* const model = kind ? displayModels().GetModelDataFromId(kind->getnSkeletonArgId()) : nullptr;
    // With no visitor, or no model for it, nothing is built and no message is posted.
    if (!model) return false;
    // Only models wider than 220 shrink: one of 440 gets 0.5, one of 180 stays at 1.
    const float scale = scaled(kWidest) / std::max(scaled(kWidest), model->getsModelSize().width);
    // The headroom is added after scaling, so a shrunken monster keeps all of it.
    const Size size{model->getsModelSize().width * scale, model->getsModelSize().height + scaled(kHeadroom)};
    MainViewFigure::init(*kind, size, {size.width / 2, 0}, scale, onClickEvent);
    // The anchor leaves at most 170 on the ground, or 140 in the sky, to the right of the place. A
    // figure 220 wide on the ground gets 1 - 170 / 220, about 0.23, and so reaches 50 to the left;
    // one of 150 gets 0 and lies wholly to the right. The vertical part puts a ground monster 26
    // below its place.
    setAnchor(1 - std::min(1.f, scaled(isOnGround() ? kRoomOnGround : kRoomInSky) / size.width),
              isOnGround() ? scaled(kForward) / size.height : 0);
    // The negative horizontal scale mirrors the model, so both parts must be set together.
    if (skeleton_) skeleton_->setScale(-scale, scale);
    if (isOnGround() && kind->getnHide() != kBoss) addShadow(kind->getnArmorType());

    // Divided by scaled(1) to get back to design pixels, in which the name is placed.
    const float head = model->getsShowModelSize().height * scale / scaled(1.f);
    const Size whole = designSize(this);
    Point name{whole.width / 2, head + kNameAboveHead};
    // A name too close to the figure's top edge moves above it. With a head at 200 the name would
    // stand at 226; in a figure 220 high that is just 6 from the edge, so it goes to 244.
    if (std::abs(name.y - whole.height) < kNameFromEdge) name.y = whole.height + kNameFromEdge;
    Node* const plate = placePicture(this, "RandomMoster_NamePlate.png", {name, {0.5f, 0.5f}, 1});
    place(plate, createQualityName(kind->getsName(), monsters().getQuality(), kNameSize), middle());
    // Uses the final place of the name, so that a ground monster's bubble moves along with it.
    addBubbles(isOnGround() ? name + kTipFromName : kTipBesideFlyer);

    notifications().post("MSG_RandomMoster_UpdateRight");
    notifications().post("MSG_RandomMoster_UpdateLift");
    return true;
}

// Makes one hidden bubble for each line in advance; talking then only switches them on and off.
void KovMainViewMoster::addBubbles(Point tip) {
    for (const int line : monsters().getTalkContainList()) {
        Node* const bubble = placePicture(this, "RandomMoster_Bubble.png", {tip, kTipOfBubble, 1});
        placeLabel(bubble, monsters().getTalkInfoById(line), kSpeech, middle(kWordsInBubble));
        bubble->setVisible(false);
        bubbles_.push_back(bubble);
    }
    // No timer without lines: talk() would index an empty list, and the step to the next line
    // would divide by zero.
    if (bubbles_.empty()) return;
    addTalkInfo();
    scheduler().everyFrame(this, "talk", [this](float seconds) { talk(seconds); });
}

void KovMainViewMoster::talk(float seconds) {
    // Frames differ in length, so the time left is counted down by the seconds that have passed.
    // Once it is used up, a visible bubble goes and a hidden one appears, and either step sets the
    // next wait.
    if ((untilChange_ -= seconds) > 0) return;
    bubbles_[nTalkIndex]->isVisible() ? removeTackInfo() : addTalkInfo();
}

void KovMainViewMoster::addTalkInfo() {
    bubbles_[nTalkIndex]->setVisible(true);
    // Varies how long a line stays: a random fraction of 0.5 gives 5 - 2 * 0.5 = 4 seconds, and
    // the same fraction gives a silence of 2.
    untilChange_ = kLongestLine - kShorterBy * randomFraction();
}

void KovMainViewMoster::removeTackInfo() {
    bubbles_[nTalkIndex]->setVisible(false);
    // Moves on only after hiding, so that the old bubble isn't left visible. After the last line
    // it returns to the first: with three lines, index 2 is followed by 0.
    nTalkIndex = (nTalkIndex + 1) % bubbles_.size();
    untilChange_ = kLongestSilence - kShorterBy * randomFraction();
}
