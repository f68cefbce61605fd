/*
 * Shows soldiers as a table of reused two-card rows and starts recruiting. listSoldiers() sorts
 * them into three lists for the open tab, and the table's callbacks turn a row and column into an
 * index into these. So lists_ must be replaced before the table reloads. A tap on an owned soldier
 * opens his view; a tap on a kind leads to a question if it can be recruited, else to its details.
 * The kind asked for is kept in recruit_ until the success message comes.
 */
#include "Classes/commander/soldiers/KovSoldierRecruitLayer.h"

#include <utility>

#include "Classes/commander/retiring/KovLotsSoldierRetiredLayer.h"
#include "Classes/commander/soldiers/KovForbearLayer.h"
#include "Classes/commander/soldiers/KovNewSoldierInfoLayer.h"
#include "Classes/commander/soldiers/KovSoldierInfoLayer.h"
#include "Classes/commander/soldiers/SoldierCard.h"
#include "Classes/framework/Features.h"
#include "Classes/framework/Follow.h"
#include "Classes/framework/device/UiSound.h"
#include "Classes/framework/screens/KovSceneManager.h"
#include "Classes/framework/text/Text.h"
#include "Classes/player/KovProtagonistManager.h"
#include "Classes/player/items/KovProp.h"
#include "Classes/ui/KovRootUILayer.h"
#include "Classes/ui/PanelParts.h"
#include "Classes/ui/boxes/KovSelectBox.h"
#include "Classes/ui/lists/Tabs.h"
#include "engine/base/Notifications.h"
#include "engine/widgets/TableView.h"

using namespace engine;

constexpr Size kPanel{1096, 556}, kFrame{1108, 568}, kTable{948, 420};
constexpr Spot kPanelAt{{20, 9}, {0, 0}}, kPlate{{175, 508}, {0, 0}}, kTableAt{{26, 84}, {0, 0}}, kForbear{{1030, 360}},
    kRetire{{1030, 235}};
constexpr Point kFirstTab{128, 22}, kTabStep{196, 0};

// The heading takes the first tag after the columns, 2, so removing it by tag can't hit a card
// with tag 0 or 1.
constexpr int kColumns = 2, kTitleTag = kColumns;  // a card's tag is its column
// Cards are 458 by 195, so a step of 474 leaves 16 between the columns and a row of 207 leaves 12
// between the rows. The second card ends at 6 + 474 + 458 = 938, within the table's 948.
constexpr float kCardRow = 207, kTitleRow = 56, kCardStep = 474;
constexpr Point kFirstCard{6, 4};
constexpr Spot kTitleBar{{6, 4}, {0, 0}, 0, kTitleTag};

constexpr int kFirstOwnedGuide = 1340020, kFirstRecruitGuide = 1340021;
constexpr int kRetireSound = 136200010;

// Rounds up, so an odd last card gets a row of its own: 5 cards give (5 + 1) / 2 = 3 rows, and
// none give 1 / 2 = 0.
static int rowsFor(size_t cards) { return (static_cast<int>(cards) + kColumns - 1) / kColumns; }

KovSoldierRecruitLayer* KovSoldierRecruitLayer::create() { return make<KovSoldierRecruitLayer>(); }

bool KovSoldierRecruitLayer::init() {
    KovBaseView::init(KovLayerIndex::soldierRecruit);
    bars = kReturnBar | kResourceBar | kMenuBar;
    pUILayer = KovRootUILayer::drawPanel(true);
    initBG();

    // The tab's index is cast to SoldierTab, so the captions have to stand in the order of that
    // enum. The table must exist by now, because onTabBtnClick() reloads it.
    Tabs* const tabs = Tabs::create(
        kKeyTabs, {text("SREC_ALL"), text("SREC_OLD_SOLDIER"), text("SREC_AIR_MAC"), text("SREC_LAND_ARMY")}, kTabStep,
        [this](int tab) { onTabBtnClick(static_cast<SoldierTab>(tab)); });
    place(pUILayer, tabs, {kFirstTab});
    tabs->open(static_cast<int>(SoldierTab::all));

    for (const char* news : {"MSG_SLOR_ListUpdate", "MSG_SLOR_Delete"})
        notifications().observe(this, news, [this](Object*) { refresh(); });
    observeWhileShown(this, "MSG_SLOR_Add_Success", [this](Object*) { onAddSoliderSuccess(); });
    return true;
}

void KovSoldierRecruitLayer::initBG() {
    Node* const panel = placeNineSlice(pUILayer, "Image/Public/BG/Public_BG_TouMingDi.png", kPanel, kPanelAt);
    placeNineSlice(panel, "Image/Public/BG/Public_BG_JianBianDi.png", kPanel, middle());
    placeNamePlate(placeBigFrame(panel, "Image/Public/BG/Public_BG_3.png", kFrame, middle()), "Army.png", kPlate);

    pTableView = TableView::create(scaled(kTable));
    // The source holds no rows itself: count, height and cell are worked out from lists_ at the
    // time of asking.
    pTableView->setSource({[this] { return numberOfCellsInTableView(); },
                           [this](int row) {
                               return scaled(Size{kTable.width, row == titleRow() ? kTitleRow : kCardRow});
                           },
                           [this](TableView&, int row) { return tableCellAtIndex(row); }});
    place(panel, pTableView, kTableAt);

    placeButton(panel, "Army_GongFanKeZhi.png", kForbear, onForbearBtnClick);
    placeButton(panel, "Army_RetiredBtnN.png", kRetire, onRetiredBtnClick)
        ->setImage(createPicture("Army_RetiredBtnN.png"), createPicture("Army_RetiredBtnS.png"));
}

void KovSoldierRecruitLayer::willShow() {
    KovBaseView::willShow();
    if (isStale_) refresh();
}

// --- the list ---

void KovSoldierRecruitLayer::onTabBtnClick(SoldierTab tab) {
    lists_ = listSoldiers(tab_ = tab);
    pTableView->reload();
}

void KovSoldierRecruitLayer::refresh() {
    // While hidden, the old lists stay in place. Their guids may have retired meanwhile, which
    // fillAboveTitle() allows for.
    isStale_ = !pUILayer->isVisible();
    if (isStale_) return;
    const SoldierLists before = std::exchange(lists_, listSoldiers(tab_));
    // Both sizes must match, not just their sum: going from 1 kind and 2 soldiers to 0 and 3
    // leaves the title in its row but shifts the cards above it. With equal sizes the scroll
    // position still fits.
    if (before.has.size() == lists_.has.size() && before.canGet.size() == lists_.canGet.size())
        pTableView->reloadKeepingOffset();
    else
        pTableView->reload();
}

// Recruitable kinds and owned soldiers share rows without a gap, and the number of their rows is
// also the index of the title: 1 + 4 cards fill rows 0 to 2, so the title is row 3.
int KovSoldierRecruitLayer::titleRow() const { return rowsFor(lists_.canGet.size() + lists_.has.size()); }

// The title row counts even if nothing follows it. With the title at row 3 and 3 kinds below, this
// gives 3 + 1 + 2 = 6.
int KovSoldierRecruitLayer::numberOfCellsInTableView() const { return titleRow() + 1 + rowsFor(lists_.notGet.size()); }

TableCell* KovSoldierRecruitLayer::initCell() {
    TableCell* const cell = TableCell::create();
    for (int column = 0; column < kColumns; ++column) {
        const Point at = kFirstCard + Point{kCardStep * static_cast<float>(column), 0};
        place(cell, SoldierCard::create(), {at, {0, 0}, 0, column});
    }
    return cell;
}

TableCell* KovSoldierRecruitLayer::tableCellAtIndex(int row) {
    TableCell* cell = pTableView->dequeue();
    if (!cell) cell = initCell();

    // A reused cell may have been the title row before, so its heading goes first.
    cell->removeChildByTag(kTitleTag);
    if (row == titleRow())
        placeHeading(cell, tab_ == SoldierTab::old ? "Army_LaoBinZhaoMu.png" : "Army_XinBinZhaoMu.png", kTitleBar);
    for (int column = 0; column < kColumns; ++column) {
        auto& card = static_cast<SoldierCard&>(*cell->childByTag(column));
        // Both cards start hidden and without a guide id, whatever the cell showed last. They stay
        // so in the title row and where an odd number of cards leaves a place empty.
        card.setVisible(false);
        card.SetMenuId(0);
        if (row < titleRow()) {
            fillAboveTitle(card, static_cast<size_t>(row * kColumns + column));
        } else if (row > titleRow()) {
            // Counting starts anew below the title: with the title at row 3, row 5 and column 1
            // give (5 - 3 - 1) * 2 + 1 = 3.
            const auto index = static_cast<size_t>((row - titleRow() - 1) * kColumns + column);
            if (index < lists_.notGet.size()) fillWithRecruit(card, *lists_.notGet[index], 0);
        }
    }
    return cell;
}

void KovSoldierRecruitLayer::fillAboveTitle(SoldierCard& card, size_t index) {
    if (index < lists_.canGet.size())
        return fillWithRecruit(card, *lists_.canGet[index], index == 0 ? kFirstRecruitGuide : 0);

    // Past the recruitable kinds the index continues in the owned ones: with 2 kinds, card 3 is
    // has[1].
    index -= lists_.canGet.size();
    if (index >= lists_.has.size()) return;
    const std::string& guid = lists_.has[index];
    KovArms* const soldier = KovProtagonistManager::sharedInstance()->GetArmsByInstanceId(guid);
    // The card is still hidden here, so a soldier who has gone since the list was made leaves a
    // blank place.
    if (!soldier) return;
    card.setVisible(true);
    card.initOldSoldierUnit(*soldier);
    // Captures a copy of the guid, although `guid` is a reference into lists_, which the next
    // refresh replaces.
    card.setClickEvent(this, [guid] { onSoldierLayerClick_Has(guid); });
    if (index == 0 && SoldierCard::CheckIsActive(kFirstOwnedGuide)) card.SetMenuId(kFirstOwnedGuide, pUILayer);
}

void KovSoldierRecruitLayer::fillWithRecruit(SoldierCard& card, const SolrBaseSoldier& kind, int guideMenu) {
    card.setVisible(true);
    card.initNewSoldierUnit(kind);
    // The row is captured by reference, so it has to outlive the card's click handler.
    card.setClickEvent(this, [this, &kind] { onSoldierLayerClick_Not(kind); });
    card.SetMenuId(guideMenu, pUILayer);
}

// --- taps ---

void KovSoldierRecruitLayer::onSoldierLayerClick_Has(const std::string& guid) {
    play(UiSound::ok);
    // The arrows there get the owned soldiers of the tab for all, even if a narrower tab is open
    // here.
    scenes().pushView(KovSoldierInfoLayer::create(guid, listSoldiers(SoldierTab::all).has));
}

void KovSoldierRecruitLayer::onSoldierLayerClick_Not(const SolrBaseSoldier& kind) {
    play(UiSound::ok);
    const Handbooks books(kind);
    // Asked again at the tap, because the bag may have changed since the card was filled. The
    // question below reads books.row and books.item, so it must come after this test.
    if (!books.checkCanGet())
        return scenes().pushPopupLayer(KovNewSoldierInfoLayer::create(kind), KovAnimationType::grow);
    KovSelectBox::create(
        text("SREC_GET_MSG", books.row->getnItemCount(), books.item->getsFullName(), books.row->getnMoney()),
        {this, [this, id = kind.getnSoldierId()] { onAddSoliderConfirm_Ok(id); }});
}

void KovSoldierRecruitLayer::onAddSoliderConfirm_Ok(int templateId) {
    // The assignment inside the argument notes the template before the request goes out.
    KovProtagonistManager::sharedInstance()->onAddSoldier_Req(recruit_ = templateId);
}

void KovSoldierRecruitLayer::onAddSoliderSuccess() {
    // Taking the template resets it to 0, so a success message that no request from here led to
    // shows no card.
    if (recruit_ != 0) features().soldierCard(std::exchange(recruit_, 0));
}

void KovSoldierRecruitLayer::onForbearBtnClick() {
    play(UiSound::ok);
    scenes().pushPopupLayer(KovForbearLayer::create(), KovAnimationType::grow);
}

void KovSoldierRecruitLayer::onRetiredBtnClick() {
    KovSoundManager::sharedInstance()->PlaySoundEffect(kRetireSound);
    scenes().pushPopupLayer(KovLotsSoldierRetiredLayer::create(getAllCanRetiredArms()));
}
