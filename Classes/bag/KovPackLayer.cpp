/*
 * Runs the bag screen: the function of the current tab yields the items, a grid shows them, and a
 * pane beside it shows the selected one with its buttons. Tab switches, clicks and bag messages
 * meet in switchToProp, which rebuilds the pane from nothing. items_ is refilled before the grid
 * reloads, because the grid's callbacks read it by index. The handlers of the pane's buttons work
 * on selected_, which is not null as long as those buttons exist.
 */
#include "Classes/bag/KovPackLayer.h"

#include "Classes/bag/ItemPane.h"
#include "Classes/bag/KovComposeSubLayer.h"
#include "Classes/bag/KovPackSellLayer.h"
#include "Classes/bag/feeding/KovPackUseLayer.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovPropManager.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/boxes/KovWarningBox.h"
#include "Classes/ui/icons/KovIcon.h"
#include "Classes/ui/lists/Grid.h"
#include "Classes/ui/lists/Tabs.h"
#include "engine/actions/Action.h"

using namespace engine;

constexpr Point kListPanelAt{480, 15}, kFirstTab{968, 445}, kTabStep{0, -70};
constexpr Size kListPanel{480, 540}, kListFrame{500, 560}, kListBox{444, 500};
constexpr Grid::Layout kGrid{{440, 488}, 4, {105, 105}, {17.5f, 7.5f}};
constexpr TabLook kSideTabs{
    {"Public_V2_Btn_YeQian_ShuPai_N.png", {30, {255, 255, 255}}, {0, 2}},
    {"Public_V2_Btn_YeQian_ShuPai_S_2.png", {30, {24, 0, 0}}, {0, 2}, "Public_V2_Btn_YeQian_ShuPai_S_1.png"},
    static_cast<int>(UiSound::tab)};

constexpr Point kPaneAt{20, 15};
constexpr float kSlideSeconds = 0.4f;
constexpr Point kFirstFact{144, 433}, kSecondFact{144, 390}, kFragmentPrice{42, 122};
constexpr Point kSellButton{118, 52}, kDetailButton{307, 52}, kSellBesideMenu{146, 52};
constexpr Lettering kEmptyWords{26, kDimBlue}, kInvitation{26, kDimBlue, 0, {}, 0, {300, 0}, HAlign::center, 34};
constexpr Lettering kFragmentDescription{24, {75, 255, 247}, 0, {}, 0, {340, 0}};

constexpr const char *kBagChanged = "MSG_PROP_DataUpdated", *kLevelChanged = "MSG_LEVEL_Update";
constexpr int kLastUse = 5;  // of the use types

static KovPropManager& bag() { return *KovPropManager::sharedInstance(); }

namespace {

// An item in the list.
class KovPackTableCell : public KovIcon {
public:
    // The mark is placed once and afterwards only shown or hidden, as the grid refills the same
    // cell for other items.
    bool init() override {
        KovIcon::init();
        mark_ = placePicture(this, "Public_V2_Icon_SelectEffect.png", middle({}, kUnderCount));
        return true;
    }
    void setData(const KovProp& item) {
        setProp(&item);
        setCountVisible(item.getnCount() > 1);
    }
    // Compares addresses, not ids, so the selection must point at the very object that the list
    // holds.
    void updateSelectEffect(const KovProp* selected) { mark_->setVisible(selected == getpProp()); }

private:
    static constexpr int kUnderCount = 15;
    Node* mark_ = nullptr;
};

}  // namespace

// --- the list ---

KovPackLayer* KovPackLayer::create() { return make<KovPackLayer>(); }

bool KovPackLayer::init() {
    using Type = PropType;
    // Both helpers return a function instead of a list, so that each reload of a tab asks the bag
    // anew.
    const auto only = [](Type type) { return [type] { return bag().getPropByType(type); }; };
    // Strikes the given types from the full list. An item whose type has no tab of its own
    // therefore still turns up under "Pack_Tab_Other".
    const auto allBut = [](std::vector<Type> types) {
        return [types] {
            Items items = bag().getPropByType(Type::any);
            for (const Type type : types) Bag::removePropByType(type, items);
            return items;
        };
    };
    return initWithTabs(
        KovLayerIndex::pack,
        {{"Pack_Tab_All", allBut({Type::fragment})},
         {"Pack_Tab_Equip", only(Type::equipment)},
         {"Pack_Tab_Consumable", only(Type::consumable)},
         {"Pack_Tab_Training", only(Type::training)},
         {"Pack_Tab_Compose", [] { return bag().getFragmentByType(Type::any); }},
         {"Pack_Tab_Other", allBut({Type::equipment, Type::consumable, Type::fragment, Type::training})}});
}

bool KovPackLayer::initWithTabs(KovLayerIndex index, std::vector<Tab> tabs) {
    KovBaseView::init(index);
    bars = kReturnBar | kResourceBar;
    tabs_ = std::move(tabs);
    pUILayer = KovRootUILayer::drawPanel();

    std::vector<std::string> titles;
    for (const Tab& tab : tabs_) titles.push_back(text(tab.title));
    tabButtons_ = Tabs::create(kSideTabs, titles, kTabStep, [this](int) { switchToTab(); });
    buildList();
    place(pUILayer, tabButtons_, {kFirstTab, {0, 0}});

    // The invitation lies in a frame of its own at the same place as detailLayer_. It was added
    // earlier, so an item's pane slides in over it.
    Node* const emptyPane = createPaneFrame();
    invitation_ = placeLabel(emptyPane, "", kInvitation, middle());
    place(pUILayer, emptyPane, {kPaneAt, {0, 0}});
    detailLayer_ = Node::create();
    detailLayer_->setVisible(false);
    place(pUILayer, detailLayer_, {kPaneAt, {0, 0}});
    // Comes last, because switchToTab, the callback of the tabs, needs the grid, the labels and
    // detailLayer_ made above.
    tabButtons_->open(0);
    return true;
}

void KovPackLayer::buildList() {
    Node* const panel =
        placeNineSlice(pUILayer, "Image/Public/BG/Public_V2_Diban_JianBianDi.png", kListPanel, {kListPanelAt, {0, 0}});
    placeBigFrame(panel, "Image/Public/BG/Public_BG_3.png", kListFrame, middle());
    const auto itemAt = [this](int index) { return items_.at(static_cast<size_t>(index)); };
    // The click handler is set once for a cell, but the cell shows different items over time. It
    // therefore looks up the item only when clicked, by the tag, which must hold the index that
    // the cell shows at that moment.
    const auto createCell = [this, itemAt] {
        KovPackTableCell* const cell = make<KovPackTableCell>();
        cell->setClickEvent(this, [this, itemAt, cell] { onPropClick(*itemAt(cell->tag())); });
        return cell;
    };
    const auto fillCell = [this, itemAt](KovPackTableCell& cell, int index) {
        cell.setData(*itemAt(index));
        cell.updateSelectEffect(selected_);
    };
    grid_ = Grid::create<KovPackTableCell>(kGrid,
                                           {[this] { return static_cast<int>(items_.size()); }, createCell, fillCell});
    Node* const box = placeNineSlice(panel, "Image/Public/BG/Public_V2_YeQianDiChen.png", kListBox, middle());
    place(box, grid_, middle());
    emptyWords_ = placeLabel(box, text("Pack_Empty"), kEmptyWords, middle());
}

// While another screen covers it, the bag may change as often as it likes.
void KovPackLayer::willShow() {
    KovBaseView::willShow();
    // The level matters too, as isTooEarly decides by it how the use button looks.
    follow(this, {kBagChanged, kLevelChanged}, [this] { onPropUpdate(); });
}

void KovPackLayer::willHide() {
    for (const char* news : {kBagChanged, kLevelChanged}) notifications().remove(this, news);
    KovBaseView::willHide();
}

void KovPackLayer::reloadPropList() {
    // Renews only items_ and the words that depend on it. The caller must reload the grid
    // afterwards, or its cells would no longer match the list.
    items_ = tabs_.at(static_cast<size_t>(tabButtons_->current())).items();
    emptyWords_->setVisible(items_.empty());
    invitation_->setText(text(items_.empty() ? "Pack_HowToFill" : "Pack_Choose"));
}

void KovPackLayer::switchToTab() {
    reloadPropList();
    // With a pane open, the first item of the new tab takes it over, and an empty tab closes it;
    // with nothing selected, nothing gets selected. This precedes the reload because fillCell
    // marks the cell of selected_.
    if (selected_) switchToProp(items_.empty() ? nullptr : items_.front());
    grid_->reload();
}

void KovPackLayer::onPropUpdate() {
    reloadPropList();
    // Showing the same item again refreshes its numbers and buttons, and a count of 0 closes the
    // pane. The count is read after the bag has changed, so the item's object must still exist
    // when its last piece is gone.
    if (selected_) switchToProp(selected_->getnCount() > 0 ? selected_ : nullptr);
    grid_->reloadKeepingOffset();
}

void KovPackLayer::onPropClick(const KovProp& item) {
    if (soundsOnChoice) play(UiSound::ok);
    switchToProp(&item);
    // The reload moves the selection mark to the new cell, and the list stays where the player had
    // scrolled it.
    grid_->reloadKeepingOffset();
}

// --- the pane ---

void KovPackLayer::switchToProp(const KovProp* item) {
    // Set first, because fillPane and switchToComposeProp take the item from here and not from a
    // parameter.
    selected_ = item;
    invitation_->setVisible(!item);
    detailLayer_->removeAllChildren();
    if (!item) return detailLayer_->setVisible(false);

    Node* const pane = createItemPane(*item);
    place(detailLayer_, pane, {{0, 0}, {0, 0}});
    placeButton(pane, "Public_Btn_Lan_N.png", {bars & kMenuBar ? kSellBesideMenu : kSellButton},
                text("Pack_Detail_Sell"), kOnBlueButton, [this] { onSellButton(); });
    if (item->getnType() == PropType::fragment)
        switchToComposeProp(pane);
    else
        fillPane(pane);

    // Only a pane that was closed slides in; if one was already open, its content has just been
    // replaced where it stands.
    if (detailLayer_->isVisible()) return;
    detailLayer_->setVisible(true);
    // A pane closed during its slide may still have that move running, which would compete with
    // the new one.
    detailLayer_->stopAllActions();
    // Starts one pane's width to the left of its place.
    detailLayer_->setPosition(scaled(kPaneAt - Point{kItemPane.width, 0}));
    detailLayer_->run(easeExponentialOut(moveTo(kSlideSeconds, scaled(kPaneAt))));
}

// Use types 1 to 5 can be used from the pane. For others, 0 included, the same button opens the
// item's details instead.
static bool isUsable(const KovProp& item) { return item.getnUseType() >= 1 && item.getnUseType() <= kLastUse; }

// Only the experience use is bound to a level here, and it is the commander's that counts. With a
// use level of 10, level 9 is too early and level 10 is enough.
static bool isTooEarly(const KovProp& item) {
    return item.getnUseType() == kExperienceUse && player().GetCommander()->getnLevel() < item.getnUseLevel();
}
static bool canCombine(const KovProp& fragment) { return fragment.getnCount() >= fragment.getnComposeCount(); }

void KovPackLayer::fillPane(Node* pane) {
    placeFact(pane, text("Pack_Detail_Count"), selected_->getnCount(), kFirstFact);
    placeFact(pane, text("Pack_Detail_Price"), selected_->getnPrice(), kSecondFact, true);
    placeItemInfo(pane, *selected_, kItemInfo);
    // One button serves both purposes, and onDetailButton makes the same distinction again, so its
    // caption and its effect must rest on the same test.
    placeButton(
        pane, "Public_V2_Btn_Huang_N.png", {kDetailButton},
        text(isUsable(*selected_) ? "Pack_Detail_Use" : "Pack_Detail"), kOnGoldButton, [this] { onDetailButton(); },
        isTooEarly(*selected_));
}

void KovPackLayer::switchToComposeProp(Node* pane) {
    const KovProp& fragment = *selected_;
    Label* const count = placeFact(pane, text("Compose_Count_Prefix"), fragment.getnCount(), kFirstFact);
    // The colour tells the player that the count is still below the need shown under it.
    if (!canCombine(fragment)) count->setTextColor(kOrange);
    placeFact(pane, text("Compose_Detail_Need"), fragment.getnComposeCount(), kSecondFact);
    placeLabel(pane, fragment.getsDesc(), kFragmentDescription, {kItemInfo, {0.5f, 1}});
    placeFact(pane, text("Compose_Price_Prefix"), fragment.getnPrice(), kFragmentPrice, true);
    placeButton(
        pane, "Public_V2_Btn_Huang_N.png", {kDetailButton}, text("Compose"), kOnGoldButton,
        [this] { onComposeButton(); }, !canCombine(fragment));
}

static void open(KovBasePopupLayer* popup) {
    play(UiSound::ok);
    scenes().pushPopupLayer(popup, KovAnimationType::grow);
}

void KovPackLayer::onSellButton() { open(KovPackSellLayer::createWithProp(*selected_)); }

// An item that is not usable opens its details, and a usable one without experience is used at
// once, one piece per press. An experience item needs the level first, and then opens the popup
// for feeding unless awaitFeeding returns true, in which case the press does nothing more.
void KovPackLayer::onDetailButton() {
    const KovProp& item = *selected_;
    if (!isUsable(item)) {
        play(UiSound::ok);
        features().itemDetail(item.getnId());
    } else if (item.getnUseType() != kExperienceUse) {
        bag().useNormalProp(item.getnId(), 1);
    } else if (isTooEarly(item)) {
        KovWarningBox::show(text("Pack_Detail_UseLevel", item.getnUseLevel()));
    } else if (!bag().awaitFeeding()) {
        open(KovPackUseLayer::createWithProp(item));
    }
}

// Fragments are checked before coins, so a player who lacks both hears of the fragments first.
// With 8 pieces of 10 needed it ends at the warning; with 10 it goes on to the price.
void KovPackLayer::onComposeButton() {
    const KovProp& fragment = *selected_;
    if (!canCombine(fragment)) return KovWarningBox::show(text("Compose_LackOfFragment"));
    if (player().getnCoin() < fragment.getnComposePrice())
        return KovSelectBox::showGoToDollarFactory(text("Lack_Of_Coin"));
    open(KovComposeSubLayer::createWithProp(fragment));
}
