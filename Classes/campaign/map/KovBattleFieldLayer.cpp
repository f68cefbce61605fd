/*
 * Shows one chapter on the campaign map and moves between chapters. switchToChapter() sets
 * chapter_, records the selection, places the strip for a slide if one is wanted, and leaves the
 * drawing to rebuild(), which makes a new scenery and new controls. News goes through
 * onDataUpdate(), which turns the page or rebuilds, or through onErrandUpdate(), which renews just
 * the line about the errand. News that comes while the layer is hidden is put off until
 * willShow(). An errand also decides which of the two selections in the campaign is read and
 * written.
 */
#include "Classes/campaign/map/KovBattleFieldLayer.h"

#include <algorithm>

#include "Classes/campaign/KovDungeonsManager.h"
#include "Classes/campaign/map/ChapterLook.h"
#include "Classes/campaign/map/ChapterScenery.h"
#include "Classes/campaign/map/DestinationLine.h"
#include "Classes/campaign/map/Errand.h"
#include "Classes/campaign/map/KovBFDetailLayer.h"
#include "Classes/campaign/map/StarPanel.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "engine/actions/Action.h"
#include "engine/base/Notifications.h"
#include "engine/nodes/ClipNode.h"

using namespace engine;
using Type = KovChapterType;

constexpr Size kMap{1110, 570};
constexpr float kRim = 7;  // of the landscape, hidden so that its corners don't stick out of the round frame
constexpr Spot kMapSpot{{568, 0}, {0.5f, 0}}, kTitle{{555, 553}, {0.5f, 1}}, kStarPanel{{555, 10}, {0.5f, 0}},
    kDestination{{555, 483}};
constexpr float kTitleWidth = 400;
constexpr Point kNormal{858, 505}, kElite{970, 505}, kLeft{2, 330}, kRight{1036, 330};
constexpr float kSlideSeconds = 0.5f;

constexpr int kPageSound = 136200045, kFieldSound = 136200027;

void openBattleFieldMap(const MapTarget& target) {
    // An unknown chapter ends here with a message, before the selection is touched.
    KovChapter* const chapter = campaign().getChapterById(target.chapterId);
    if (!chapter) return sayNotOpen();
    // Must come before create(): init() writes the errand's chapter into this same selection
    // through select().
    campaign().resetSelected_V2(*chapter);
    scenes().pushView(KovBattleFieldLayer::create(*chapter, target));
}

KovBattleFieldLayer* KovBattleFieldLayer::create(KovChapter& chapter, std::optional<MapTarget> errand) {
    return make<KovBattleFieldLayer>(chapter, std::move(errand));
}

bool KovBattleFieldLayer::init(KovChapter& chapter, std::optional<MapTarget> errand) {
    KovBaseView::init(KovLayerIndex::battleField);
    errand_ = std::move(errand);
    pUILayer = KovRootUILayer::drawPanel(true);
    map_ = placeNineSlice(pUILayer, "Image/Public/BG/Public_V2_Diban_TouMingDi.png", kMap, kMapSpot);
    // Cuts off 7 on each side, which leaves a window of 1096 by 556. The strip slides inside it,
    // so that a landscape on its way in or out isn't seen beyond the frame.
    ClipNode* const window = ClipNode::create(scaled(Size{kMap.width - 2 * kRim, kMap.height - 2 * kRim}));
    place(map_, window, middle());
    place(window, strip_ = Node::create(), {});
    placeBigFrame(map_, "Image/Public/BG/Public_V2_DiBan_KuangJianHua.png", kMap, middle());
    place(map_, controls_ = Node::create(), {});
    // Needs strip_ and controls_, which it fills, and comes before the observers, whose handlers
    // read chapter_.
    switchToChapter(chapter);

    for (const char* news : {"MSG_Chapter_DataUpdated", "MSG_LEVEL_Update"})
        notifications().observe(this, news, [this](Object*) { onDataUpdate(); });
    // Neither a task nor an item changes the landscape, so this news renews just the line.
    for (const char* news : {"MSG_Task_TaskUpdated", "MSG_PROP_DataUpdated"})
        notifications().observe(this, news, [this](Object*) { onErrandUpdate(); });
    return true;
}

void KovBattleFieldLayer::willShow() {
    bars = kReturnBar | kResourceBar | (sendsOnErrand(getnPrevIndex()) ? 0u : kMenuBar);
    KovBaseView::willShow();
    select();  // a second map may have lain over this one
    // Makes up for the news that was put off while the layer was hidden.
    if (isStale_) onDataUpdate();
}

// --- which chapter ---

void KovBattleFieldLayer::select() const {
    // Chapters count from 1, the selection from 0. An errand writes to the V2 pair, so it leaves
    // the player's ordinary place on the map as it was.
    const Type type = chapter_->getnType();
    const int index = chapter_->getnIndex() - 1;
    if (errand_) {
        campaign().setSelectedType_V2(type);
        campaign().setSelectedIndex_V2(index);
    } else {
        campaign().setSelectedType(type);
        campaign().setSelectedIndex(index);
    }
}

// Null outside the list. This covers the ends, where a chapter has no neighbour, and a remembered
// index that doesn't fit the list of this type.
static KovChapter* chapterAt(Type type, int index) {
    const auto& chapters = campaign().chaptersOf(type);
    return index >= 0 && index < static_cast<int>(chapters.size()) ? chapters[static_cast<size_t>(index)] : nullptr;
}

KovChapter* KovBattleFieldLayer::neighbour(int step) const {
    // From chapter 3, step -1 gives place 1 in the list, which is chapter 2, and step 1 gives
    // place 3, chapter 4.
    return chapterAt(chapter_->getnType(), chapter_->getnIndex() - 1 + step);
}

// Where the player has work to do, or the last chapter that he could enter.
static KovChapter* frontOf(const std::vector<KovChapter*>& chapters) {
    const auto first = std::find_if(chapters.begin(), chapters.end(), [](auto* each) { return !each->isClear(); });
    if (first != chapters.end() && (*first)->isOpen()) return *first;
    return first == chapters.begin() ? chapters.back() : first[-1];
}

void KovBattleFieldLayer::switchToLevel(Type type) {
    const auto& chapters = campaign().chaptersOf(type);
    // Left before the selection changes; it also keeps frontOf() from an empty list, which it
    // couldn't handle.
    if (chapters.empty()) return;
    // The type is set before the index is read, and the index is then looked up in the list of
    // that type. If that chapter is missing or closed, frontOf() chooses.
    errand_ ? campaign().setSelectedType_V2(type) : campaign().setSelectedType(type);
    KovChapter* const last =
        chapterAt(type, errand_ ? campaign().getSelectedIndex_V2() : campaign().getSelectedIndex());
    switchToChapter(last && last->isOpen() ? *last : *frontOf(chapters));
}

// An assignment, not a comparison: it answers whether the layer is hidden and remembers it in the
// same step.
bool KovBattleFieldLayer::putsOffNews() { return isStale_ = !pUILayer->isVisible(); }

void KovBattleFieldLayer::onErrandUpdate() {
    // The errand is tested first, so that a hidden map without one isn't marked stale by news that
    // doesn't concern it.
    if (errand_ && !putsOffNews()) showDestination();
}

// A chapter's last win turns the page.
void KovBattleFieldLayer::onDataUpdate() {
    if (putsOffNews()) return;
    KovChapter* const next = neighbour(1);
    // wasClear_ holds the state at the last rebuild(), so the page turns just when the chapter has
    // become clear since then. Coming back to a chapter won long ago doesn't push the player on.
    // Put-off news leaves wasClear_ alone, so a win while the map was hidden still counts.
    if (!wasClear_ && chapter_->isClear() && next && next->isOpen()) return switchToChapter(*next);
    rebuild();
}

void KovBattleFieldLayer::switchToChapter(KovChapter& chapter, Arrival arrival) {
    chapter_ = &chapter;
    select();
    // Stops a slide that is still running; its last step would otherwise remove the landscape that
    // is about to become the leaving one.
    strip_->stopAllActions();
    strip_->removeChild(leaving_);
    const Point rest = scaled(Point{-kRim, -kRim});
    strip_->setPosition(rest);
    if (arrival != Arrival::atOnce) {
        // From the right, the strip starts one map's width, 1110, to the right of its rest, and
        // the old landscape stands at -1110 inside it. The old one is therefore still where it
        // was, and the new one, at 0 in the strip, waits just outside on the right. As the strip
        // returns to rest, both move left together.
        const Point way{scaled(arrival == Arrival::fromRight ? kMap.width : -kMap.width), 0};
        // Clearing scenery_ keeps rebuild() from removing the old landscape, which has to stay
        // until the slide is over.
        leaving_ = std::exchange(scenery_, nullptr);
        // A tap during the slide must not open a field of the chapter that is being left.
        leaving_->retire();
        leaving_->setPosition(Point{} - way);
        strip_->setPosition(rest + way);
        strip_->run(sequence({easeExponentialOut(moveTo(kSlideSeconds, rest)),
                              call([this] { strip_->removeChild(std::exchange(leaving_, nullptr)); })}));
    }
    rebuild();
}

// --- what is on the map ---

// Leaves the strip alone, so that news in the middle of a slide don't disturb it.
void KovBattleFieldLayer::rebuild() {
    // Set first, because the arrow to the next chapter depends on it further down.
    wasClear_ = chapter_->isClear();
    strip_->removeChild(scenery_);
    scenery_ = ChapterScenery::create(*chapter_, errand_ ? errand_->fieldId : 0, pUILayer,
                                      [this](KovBattleField& field) { onDetailButton(field); });
    strip_->addChild(scenery_);

    controls_->removeAllChildren();
    const ChapterLook& look = lookOf(chapter_->getnType());
    Sprite* const plate = placePicture(controls_, look.titlePlate, kTitle);
    fitWidth(placeLabel(plate, titleOf(*chapter_), look.title, middle()), kTitleWidth);
    place(controls_, StarPanel::create(*chapter_), kStarPanel);
    if (isEliteOpen()) addSwitch();
    if (neighbour(-1)) addPageButton(-1);
    // The way forward appears once this chapter is clear, even if the next one is still closed;
    // the arrow is then grey, and a tap on it tells why.
    if (neighbour(1) && wasClear_) addPageButton(1);
    showDestination();
}

void KovBattleFieldLayer::addSwitch() {
    const auto add = [this](Type type, const char* picture, const char* chosen, Point at) {
        KovMovableSprite* const button = KovMovableSprite::create();
        button->setImage(createPicture(picture), createPicture(chosen));
        // Shows which of the two levels is on the map; a switch rebuilds the controls and with
        // them this mark.
        button->setSelected(type == chapter_->getnType());
        button->setClickEvent(this, [this, type] {
            play(UiSound::ok);
            switchToLevel(type);
        });
        place(controls_, button, {at, {0, 0}});
    };
    add(Type::normal, "Dung_NormalN.png", "Dung_NormalS.png", kNormal);
    add(Type::elite, "Dung_EliteN.png", "Dung_EliteS.png", kElite);
}

// Expects that the neighbour exists, which rebuild() tests before it calls. The button handlers
// rely on the same.
void KovBattleFieldLayer::addPageButton(int step) {
    Node* const arrow = placePageArrow(controls_, step, {step < 0 ? kLeft : kRight, {0, 0}}, [this, step] {
        KovSoundManager::sharedInstance()->PlaySoundEffect(kPageSound);
        step < 0 ? onLeftButton() : onRightButton();
    });
    setGrey(*arrow, !neighbour(step)->isOpen());
}

void KovBattleFieldLayer::showDestination() {
    if (!errand_) return;
    // The line hangs on map_ and not on controls_, so it can be renewed without a rebuild but has
    // to be removed by hand. The new one may be null when the target has neither a task nor an
    // item to show.
    map_->removeChild(destination_);
    place(map_, destination_ = createDestinationLine(*errand_), kDestination);
}

// --- buttons ---

void KovBattleFieldLayer::onLeftButton() { switchToChapter(*neighbour(-1), Arrival::fromLeft); }

void KovBattleFieldLayer::onRightButton() {
    KovChapter& chapter = *neighbour(1);
    // The chapter that has to be won first is told before the level. Passing both tests starts the
    // slide.
    if (!chapter.isRequiredChapterCleard()) return KovWarningBox::show(text("Dung_Format_10", chapter_->getsName()));
    if (!chapter.isRequiredLevelReached())
        return KovWarningBox::show(text("Dung_Locked_CommandLv", chapter.getnRequiredLevel()));
    switchToChapter(chapter, Arrival::fromRight);
}

void KovBattleFieldLayer::onDetailButton(KovBattleField& field) {
    KovSoundManager::sharedInstance()->PlaySoundEffect(kFieldSound);
    // Without an errand the detail gets an empty wanted item.
    scenes().pushView(KovBFDetailLayer::create(field, errand_ ? errand_->item : WantedItem{}));
}
