/*
 * Shows the visible events as a list beside the page of the chosen one, which is built from the
 * event's own markup. init collects and sorts the events, then switchToActivity chooses one: it
 * marks it read, refills the rows and calls showPage, which replaces the page, adds its panels and
 * wires its buttons by name. Whether the page was built as a preview or for an ended event is kept
 * in showsPreview_ and showsEnd_; the clock and the task message compare these with the present
 * state and rebuild the page when it has changed.
 */
#include "Classes/economy/events/KovActivityLayer.h"

#include <algorithm>

#include "Classes/economy/events/KovActivityCell.h"
#include "Classes/economy/events/KovActivityManager.h"
#include "Classes/economy/events/panels/EventPanels.h"
#include "Classes/economy/events/panels/KovActivityDrawCard.h"
#include "Classes/economy/tasks/GoTo.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/GameConstants.h"
#include "Classes/framework/device/Device.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/fields/KeyboardLift.h"
#include "Classes/ui/fields/KovSNTextFieldTTFLayer.h"
#include "Classes/ui/lists/Grid.h"
#include "Classes/ui/markup/KovRichLayer.h"
#include "Classes/ui/widgets/KovFilterSprite.h"
#include "engine/actions/Action.h"
#include "engine/base/Clock.h"
#include "engine/base/Notifications.h"

using namespace engine;
using Type = KovActivityType;

constexpr Size kListFrame{400, 560}, kDateBar{244, 44};
constexpr Point kList{710, 5}, kTable{10, 10}, kDate{200, 528};
constexpr Grid::Layout kRows{{390, 490}, 1, {390, 117}};
// The page rises by the first at most, or by the panel's own height above the screen's edge plus
// the second if that is less: a panel at 20 gives 92, one at 50 gives 100.
constexpr float kKeyboardLift = 100, kBarsHeight = 72;
constexpr Lettering kEndedLetters{30, kDimBlue};

constexpr const char* kDateWords = R"(
<Layer height="44">
  <Style name="text" color="169,223,235" size="22" anchor="0,0.5" adjustY="0.5"/>
  <Style name="number" color="255,234,172" size="22" anchor="0,0.5" adjustY="0.5"/>
  <Label style="text">%s</Label><Label style="number" marginLeft="8">%d</Label>
  <Label style="text">%s</Label><Label style="number">%02d</Label>
  <Label style="text">%s</Label><Label style="number">%02d</Label>
  <Label style="text">%s</Label>
</Layer>)";

// The buttons of a page that lead to another screen.
constexpr struct {
    Type type;
    const char* button;
    KovTaskPlayType where;
} kGoTos[] = {
    {Type::totalLottery, "gotoDrawCard", KovTaskPlayType::draw},
    {Type::doubleNormalChapter, "goto", KovTaskPlayType::normalChapter},
    {Type::doubleSeniorChapter, "goto", KovTaskPlayType::eliteChapter},
    {Type::doubleArena, "goto", KovTaskPlayType::arena},
    {Type::doubleForwardBattle, "goto", KovTaskPlayType::trainingDungeon},
    {Type::doubleLeaderDungeon, "goto", KovTaskPlayType::supplyDungeon},
    {Type::doubleTower, "goto", KovTaskPlayType::tower},
};
// The pages of these types must hold a button named gotoRecharge, as its lookup is used without a
// check.
constexpr Type kWithRechargeButton[] = {Type::totalRecharge, Type::totalRechargeDay, Type::dayTotalRecharge,
                                        Type::rechargeOnce};

static KovActivityManager& manager() { return *KovActivityManager::sharedInstance(); }

// An event without a text for the time before it begins shows its ordinary page from the start.
static bool isPreviewed(const KovActivity& event) {
    return !event.isValid() && !event.isExpired() && !event.getsPrediction().empty();
}

KovActivityLayer* KovActivityLayer::create(const KovActivity* event) { return make<KovActivityLayer>(event); }

KovActivityLayer* KovActivityLayer::createForFirstRecharge() {
    return create(manager().getActivityByType(Type::firstRecharge));
}

void KovActivityLayer::show(int eventId, std::optional<int> day) {
    KovActivityLayer* const view = create(manager().getActivityById(eventId));
    // init has built the page by now, so loginDays_ is set if the page has such a panel; without
    // one the day is ignored.
    if (day) view->switchContinuousLogin(*day);
    scenes().pushView(view);
}

bool KovActivityLayer::init(const KovActivity* event) {
    KovBaseView::init(KovLayerIndex::activity);
    bars = kReturnBar | kResourceBar;
    pUILayer = KovRootUILayer::drawPanel(true);
    // The bars make way for the page, which rises no further than to the screen's edge.
    highest_ = std::min(kKeyboardLift, pUILayer->position().y / scaled(1) + kBarsHeight);
    lift_ = KeyboardLift::create(pUILayer);
    lift_->setTurned([this](bool isRising) {
        // Another view may be the current one by then, and the bars would be switched under it.
        if (scenes().getCurrentView() != this) return;
        scenes().setReturnVisible(!isRising);
        scenes().setResourceVisible(!isRising);
    });
    buildList();
    showDate();
    reloadData();
    const auto wanted = std::find(events_.begin(), events_.end(), event);
    // An event that is null or not visible falls back to the first row. With no visible event at
    // all, nothing is selected and no page is built.
    if (!events_.empty()) switchToActivity(wanted == events_.end() ? 0 : static_cast<int>(wanted - events_.begin()));
    notifications().observe(this, "MSG_Task_TaskUpdated", [this](Object*) { onTaskUpdate(); });
    // Not when it ends: it may begin anew at once, and the server's word of that comes later than the clock.
    followClock(this, [this] {
        // showPage sets showsPreview_ to false once the event has begun, so the clock makes this
        // swap a single time.
        if (showsPreview_ && !isPreviewed(*selected_)) showPage();
    });
    return true;
}

// --- the list ---

void KovActivityLayer::buildList() {
    Node* const frame =
        placeNineSlice(pUILayer, "Image/Public/BG/Public_V2_Diban_TouMingDi.png", kListFrame, {kList, {0, 0}});
    placePicture(frame, "Activity_DateBg.png", {kDate});
    dateBar_ = placeNineSlice(frame, "Public_V2_Frame_ShuZhiKuang_HongSeGaoLiang.png", kDateBar, {kDate});
    const auto createCell = [this] {
        KovActivityCell* const cell = KovActivityCell::create();
        // The tag is read at the click, because a cell isn't tied to a row when it is made: fill
        // is given the row later.
        cell->setClickEvent(this, [this, cell] { onCellClick(cell->tag()); });
        return cell;
    };
    const auto fill = [this](KovActivityCell& cell, int index) {
        const KovActivity* const event = events_[static_cast<size_t>(index)];
        cell.setData(*event);
        cell.setSelected(event == selected_);
    };
    table_ =
        Grid::create<KovActivityCell>(kRows, {[this] { return static_cast<int>(events_.size()); }, createCell, fill});
    place(frame, table_, {kTable, {0, 0}});
}

// Appends to events_, so it expects the list to be empty. The pointers lead to the manager's own
// records. Events of equal order keep the manager's sequence: orders 2, 1, 2 come out as the
// second, the first, the third.
void KovActivityLayer::reloadData() {
    for (const KovActivity& event : manager().getvActivities()) {
        if (event.isVisible()) events_.push_back(&event);
    }
    std::stable_sort(events_.begin(), events_.end(),
                     [](const KovActivity* a, const KovActivity* b) { return a->getnOrder() < b->getnOrder(); });
    table_->reload();
}

void KovActivityLayer::refillRows() {
    for (int index = 0; index < static_cast<int>(events_.size()); ++index) table_->refill(index);
}

void KovActivityLayer::showDate() {
    const std::tm now = wallClock().local(manager().getnSystemTime());
    // std::tm counts years from 1900 and months from 0, so 124 and 0 become 2024 and 01.
    const Markup words = markup(kDateWords, text("Activity_Format_3"), now.tm_year + 1900, text("Activity_Format_4"),
                                now.tm_mon + 1, text("Activity_Format_5"), now.tm_mday, text("Activity_Format_6"));
    dateBar_->removeAllChildren();
    place(dateBar_, KovRichLayer::createWithContent(words), middle());
}

// The panels on a page follow their tasks by themselves. A new day comes with new tasks, too.
void KovActivityLayer::onTaskUpdate() {
    showDate();
    refillRows();
    // Rebuilt just on a change of state, since a new page would lose what has been typed into the
    // gift code field.
    if (selected_ && (showsPreview_ != isPreviewed(*selected_) || showsEnd_ != selected_->isExpired())) showPage();
}

// --- the page ---

void KovActivityLayer::onCellClick(int index) {
    play(UiSound::tab);
    switchToActivity(index);
}

void KovActivityLayer::switchToActivity(int index) {
    selected_ = events_[static_cast<size_t>(index)];
    // Before the rows are refilled, so that a notice's red dot is gone from its row at once.
    selected_->setRead();
    table_->bringIntoView(index);
    refillRows();
    showPage();
}

void KovActivityLayer::showPage() {
    if (page_) page_->removeFromParent();
    // It came with the page just removed and mustn't be used after it. It stays null for a preview
    // or a page that couldn't be built.
    loginDays_ = nullptr;
    showsPreview_ = isPreviewed(*selected_);
    showsEnd_ = selected_->isExpired();
    page_ = KovRichLayer::createWithContent({showsPreview_ ? selected_->getsPrediction() : selected_->getsContent()});
    if (!page_) return;
    place(pUILayer, page_, {{0, 0}, {0, 0}});
    if (showsPreview_) return;
    loginDays_ = addEventPanels(*selected_, *page_);
    wireButtons();
}

void KovActivityLayer::wire(const char* button, std::function<void()> clicked) {
    page_->get<KovMovableSprite>(button)->setClickEvent(this, std::move(clicked));
}

// An event that is over sends nobody anywhere.
void KovActivityLayer::wireWayOut(const char* button, std::function<void()> clicked) {
    if (!showsEnd_) return wire(button, std::move(clicked));
    Node* const way = page_->get<KovMovableSprite>(button);
    // The box is in the parent's coordinates, and so the label is added to the parent: a box at x
    // 100 with a width of 80 puts it at 140.
    const Rect box = way->boundingBox();
    Node* const ended = createLabel(text("Activity_Format_7"), kEndedLetters);
    ended->setPosition(box.x + box.width / 2, box.y + box.height / 2);
    way->parent()->addChild(ended);
    // Hidden rather than removed, as wireButtons looks it up by name again right after.
    way->setVisible(false);
}

void KovActivityLayer::wireButtons() {
    const Type type = selected_->getnType();
    if (type == Type::redeem) wireRedeem();
    for (const auto& way : kGoTos) {
        if (way.type != type) continue;
        // way refers to an element of kGoTos, which lives as long as the program, so the callback
        // may keep it after the loop.
        wireWayOut(way.button, [&way] { goTo(way.where); });
        KovMovableSprite* const button = page_->get<KovMovableSprite>(way.button);
        // Grey while whyNotTo() gives a reason, and asked anew as levels and chapters change. The
        // click stays wired meanwhile.
        follow(button, {"MSG_LEVEL_Update", "MSG_Chapter_DataUpdated"},
               [button, &way] { setGrey(*button, !whyNotTo(way.where).empty()); });
    }
    if (std::count(std::begin(kWithRechargeButton), std::end(kWithRechargeButton), type) > 0)
        wireWayOut("gotoRecharge", [] { play(UiSound::money), sayNotOpen(); });
}

void KovActivityLayer::switchContinuousLogin(int day) {
    if (loginDays_) loginDays_->switchToIndex(day);
}

// --- gift codes ---

static void onRedeemPaste(TypedText& field) {
    play(UiSound::ok);
    std::string copied = GetPasteboardText();
    // The field has one line, and a copied one often brings its end along.
    copied.erase(std::remove_if(copied.begin(), copied.end(), [](char c) { return c == '\n' || c == '\r'; }),
                 copied.end());
    if (copied.empty()) return;
    field.setString(copied);
    field.detachWithIME();
}

static void onRedeemConfirm(TypedText& field) {
    // The keyboard goes first, so that it is away when the empty field is refused as well.
    field.detachWithIME();
    if (field.getString().empty()) return KovWarningBox::refuse(text("Activity_Format_10"));
    play(UiSound::ok);
    manager().sendRedeemCode(field.getString());
}

void KovActivityLayer::wireRedeem() {
    // Both callbacks hold a Ref, so the field lives as long as they do. init must have set lift_
    // and highest_ before the first page is shown, as that may be this one.
    const Ref<TypedText> field = page_->get<KovSNTextFieldTTFLayer>("redeemInput")->getpTTFCursor();
    lift_->add(*field, highest_);
    wire("redeemPaste", [field] { onRedeemPaste(*field); });
    wire("redeemConfirm", [field] { onRedeemConfirm(*field); });
}
