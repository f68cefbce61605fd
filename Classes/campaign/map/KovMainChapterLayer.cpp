/*
 * Lays the chapters of the selected type out along a horizontal scroll view and derives all else
 * from its offset. Showing the view goes through switchToLevel to reloadData, which empties the
 * carousel, sets the offset and hooks up the scroll handlers. From then on relocation places the
 * cards, makes each one when it first comes into sight, and writes the middle one into the
 * campaign's selected index. The enter button and the card both read that index back, so they open
 * the same chapter. The scroll handler is also the sign that the view is shown: willHide clears
 * it, and data updates rebuild the cards only while it is set.
 */
#include "Classes/campaign/map/KovMainChapterLayer.h"

#include <algorithm>
#include <cmath>

#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/campaign/map/ChapterLook.h"
#include "Classes/campaign/map/KovBattleFieldLayer.h"
#include "Classes/campaign/map/KovMainChapterSprite.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/guide/GuideSteps.h"
#include "Classes/ui/guide/KovGuideManager.h"
#include "Classes/ui/guide/KovGuideMenuItem.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "engine/app/Director.h"
#include "engine/widgets/ScrollView.h"

using namespace engine;
using Type = KovChapterType;

// The middle card moves away from its neighbours by one more pitch, so before scaling the cards to
// its right lie at 400, 600, 800.
constexpr float kPitch = 200;                   // of scrolling, from one card to the next
constexpr float kSideScale = 0.6f, kTilt = 30;  // of all cards but the one in the middle
constexpr float kReach = 200;                   // of such a card, from its middle
constexpr float kDeceleration = 0.7f, kSnapSeconds = 0.2f;
constexpr Spot kEnter{{0, -304}, {0.5f, 0}, 0, Node::kNoTag, {0.5f, 0.5f}};
constexpr Point kNormalFromCorner{-240, -65}, kEliteFromCorner{-125, -65};

constexpr int kEnterGuide = 1340028, kEliteGuide = 1340055;

// Goes by the selected type at each call, so after a change of type cards_ fits this list again
// only once reloadData has run.
static const std::vector<KovChapter*>& chapters() { return campaign().chaptersOf(campaign().getSelectedType()); }

KovMainChapterLayer* KovMainChapterLayer::create() { return make<KovMainChapterLayer>(); }

bool KovMainChapterLayer::init() {
    KovBaseView::init(KovLayerIndex::mainChapter);
    bars = kReturnBar;
    const Size screen = director().frameSize();
    pUILayer = KovRootUILayer::DrawRootUILayer(screen.width, screen.height, 0, 0, kBottomLeft, true);
    carousel_ = ScrollView::create(screen, ScrollView::Direction::horizontal);
    carousel_->setDeceleration(kDeceleration);
    pUILayer->addChild(carousel_);
    enter_ = placeButton(pUILayer, lookOf(Type::normal).enterButton, kEnter, [this] { onEnterButton(); });
    addSwitch();
    // Has to come before the first willShow, which takes the type and the index to begin with from
    // the campaign.
    campaign().resetSelected();
    return true;
}

void KovMainChapterLayer::addSwitch() {
    Menu* const menu = Menu::create();
    pUILayer->addChild(menu);
    const Size screen = pUILayer->contentSize();
    const auto add = [&](Type type, const char* picture, const char* chosen, Point fromCorner) {
        // The chosen picture also serves for the disabled state: switchToLevel disables the item
        // of the current type, which thereby looks selected and can't be tapped again.
        KovGuideMenuItem* const item = KovGuideMenuItem::create(createPicture(picture), createPicture(chosen),
                                                                createPicture(chosen), [this, type](MenuItem*) {
                                                                    play(UiSound::ok);
                                                                    switchToLevel(type);
                                                                });
        item->setAnchor(0, 0);
        item->setPosition(Point{screen.width, screen.height} + scaled(fromCorner));
        menu->addChild(item);
        return item;
    };
    normal_ = add(Type::normal, "Dung_NormalN.png", "Dung_NormalS.png", kNormalFromCorner);
    KovGuideMenuItem* const elite = add(Type::elite, "Dung_EliteN.png", "Dung_EliteS.png", kEliteFromCorner);
    elite->SetMenuId(kEliteGuide, pUILayer);
    elite_ = elite;
    follow(this, {"MSG_Chapter_DataUpdated", "MSG_LEVEL_Update"}, [this] {
        // Both items go together, since without elite chapters there is nothing to choose between.
        for (Node* item : {normal_.get(), elite_.get()}) item->setVisible(isEliteOpen());
        if (carousel_->onScroll) reloadData();  // while the map covers it, that can wait
    });
}

void KovMainChapterLayer::willShow() {
    // The cards are built anew at each showing, so that a selection the map has moved on meanwhile
    // stands in the middle on return.
    switchToLevel(campaign().getSelectedType());
    KovBaseView::willShow();
}

// A carousel that still turns must not select behind the map's back.
void KovMainChapterLayer::willHide() {
    carousel_->onScroll = carousel_->onSettled = nullptr;
    KovBaseView::willHide();
}

void KovMainChapterLayer::switchToLevel(Type type) {
    // Must come first: reloadData asks the campaign for the list and for the place to begin at.
    campaign().setSelectedType(type);
    normal_->setEnabled(type != Type::normal);
    elite_->setEnabled(type != Type::elite);
    enter_->setImage(createPicture(lookOf(type).enterButton), createPicture(lookOf(type).enterPressed));
    enter_->SetMenuId(kEnterGuide, pUILayer);
    reloadData();
}

// --- the carousel ---

static int chapterToBeginWith() {
    if (campaign().getSelectedIndex() >= 0) return campaign().getSelectedIndex();
    // With no selection, which is a negative index, it begins at the first chapter that isn't
    // clear, or at the last if all are. Clear, clear, not clear gives 2; an empty list gives 0.
    int index = 0;
    while (index + 1 < static_cast<int>(chapters().size()) && chapters()[static_cast<size_t>(index)]->isClear())
        ++index;
    return index;
}

void KovMainChapterLayer::reloadData() {
    const float middle = static_cast<float>(chapterToBeginWith());
    carousel_->onScroll = nullptr;  // or the way there would select the cards that it passes
    carousel_->container()->removeAllChildren();
    // The pointers don't own the cards, so they have to be dropped together with the container's
    // children.
    cards_.assign(chapters().size(), nullptr);
    // Five cards need four steps, 800 before scaling. The inner size is wider than the view by
    // just this way, so that the first and the last card can both reach the middle. The lower
    // bound keeps an empty list from making it negative.
    const float way = scaled(kPitch) * std::max(static_cast<float>(cards_.size()) - 1, 0.f);
    carousel_->setInnerSize({carousel_->viewSize().width + way, carousel_->viewSize().height});
    carousel_->setContentOffset({-middle * scaled(kPitch), 0});
    carousel_->onScroll = [this] { relocation(); };
    carousel_->onSettled = [this] { snap(); };
    // The offset was set without a handler, so the first cards are made and the chapter is
    // selected here.
    relocation();
}

// The inverse of the offset set in reloadData: -400 at a pitch of 200 is card 2, -500 is halfway
// from 2 to 3.
float KovMainChapterLayer::position() const { return -carousel_->contentOffset().x / scaled(kPitch); }

// Within one place of the middle a card grows, stands up, and moves twice as fast to make room for itself.
void KovMainChapterLayer::relocation() {
    const Size view = carousel_->viewSize();
    // The middle of the view in the container's coordinates, which move along with the offset.
    const float middle = view.width / 2 - carousel_->contentOffset().x;
    for (size_t i = 0; i < cards_.size(); ++i) {
        KovMainChapterSprite*& card = cards_[i];
        // At position 2.5 card 3 has places and aside 0.5: it lies 200 right of the middle, at
        // scale 0.8 and tilted by 15. Card 4 has places 1.5, but aside stops at 1, so it lies at
        // 500 with the full tilt of 30.
        const float places = static_cast<float>(i) - position(), aside = std::clamp(places, -1.f, 1.f);
        const float x = scaled(kPitch) * (places + aside);
        const bool isInSight = std::abs(x) < view.width / 2 + scaled(kReach);
        if (card) card->setVisible(isInSight);
        // A card that has never been in sight isn't made; one that has been is only hidden.
        if (!isInSight) continue;
        if (!card) place(carousel_->container(), card = KovMainChapterSprite::create(*chapters()[i]), {});

        card->setPosition(middle + x, view.height / 2);
        card->setScale(1 - (1 - kSideScale) * std::abs(aside));
        card->setRotation(kTilt * aside);
        const int z = -static_cast<int>(std::lround(std::abs(places)));  // halfway between two, neither is in front
        if (card->z() != z) card->setZ(z);
        // Only the middle card gets a target, because onEnterButton goes by the selected index and
        // not by the card that was tapped.
        card->setClickEvent(z == 0 ? this : nullptr, [this] { onEnterButton(); });
        // Exactly halfway no card has z 0, and the chapter selected last stays selected.
        if (z != 0) continue;
        campaign().setSelectedIndex(static_cast<int>(i));
        // Grey is only a look here: a tap must still reach onEnterButton, which tells why the
        // chapter is closed.
        setGrey(*enter_, !chapters()[i]->isOpen());
    }
}

void KovMainChapterLayer::snap() {
    // Stops between two cards go to the nearer one: position 2.6 becomes 3, an offset of -600
    // before scaling.
    carousel_->setContentOffset({-std::round(position()) * scaled(kPitch), 0}, kSnapSeconds);
}

void KovMainChapterLayer::onEnterButton() {
    // A negative index turns into a huge one, so the check below catches a missing selection as
    // well as an empty list.
    const auto index = static_cast<size_t>(campaign().getSelectedIndex());
    if (index >= chapters().size()) return;
    KovChapter& chapter = *chapters()[index];
    // The required chapter is named only while it isn't clear; the level is asked for after that.
    if (!chapter.isRequiredChapterCleard())
        return KovWarningBox::show(text("Dung_Locked_PreChapter", chapter.getpRequiredChapter()->getsName()));
    if (!chapter.isRequiredLevelReached())
        return KovWarningBox::show(text("Dung_Locked_CommandLv", chapter.getnRequiredLevel()));
    play(UiSound::ok);
    // The tutorial points at the button, and the card does as well.
    if (KovGuideManager::sharedInstance()->CheckStepIdActive(GuideStep::enterChapter)) enter_->OptGuideStep();
    scenes().pushView(KovBattleFieldLayer::create(chapter));
}
